"""The resource bar, the places that gained items fly to, and the bar's two tooltips.

The bar's rows count from its own corner, 512 above the screen's; the ends of flights count from the screen's.
The main screen's portrait lies left of x 92 and its VIP badge between x 248 and 296.
"""

from art import Drawing, goods, gradient, label, paint, rect, widgets
from packer import picture, rule, screen

from ..city.main_screen import BUTTONS, RING_X

BAR_Y = 100
FOLDER = "ui/layers/ValueLayer"


def trough(width, height):
    """Rimmed with bronze, so that it shows on dark lacquer even when it is empty."""
    return Drawing(width, height, rect(1, 1, width - 2, height - 2, "#5A3423", height / 2 - 1, 1.4, widgets.DULL_BRONZE))


# The figures lie on the experience bar, so its fill is dark.
picture(f"{FOLDER}/experience_trough.png", trough(144, 24))
picture(f"{FOLDER}/experience.png", Drawing(138, 18, rect(0, 0, 138, 18, gradient("#4CB36A", "#2E8A50", "#1D6146"), 9)))
picture(f"{FOLDER}/level_plate.png", widgets.strip(62, 24).plus(label("Lv", 16, 12, 16, "#FFDF8C")))
picture(f"{FOLDER}/store_trough.png", trough(108, 11))
screen(f"""
333 strip sprite size=156,58 at=92,{BAR_Y - 36} anchor=bottom-left
  334 sprite image={FOLDER}/experience_trough.png at=6,16 anchor=left
    335 sprite image={FOLDER}/experience.png at=3,50% anchor=left
  336 world font=18 outline=ink,2 at=78,16
332 light left at=102,{BAR_Y + 6}
# The code begins the level 10 to the right of this row's edge, so the plate with its caption reaches further left.
330 sprite image=clear size=46,24 at=56,50
  - sprite image={FOLDER}/level_plate.png at=100%-31,50%
""")

PLUS, PLUS_DOWN = f"{FOLDER}/plus.png", f"{FOLDER}/plus_down.png"
for path in (PLUS, PLUS_DOWN):
    picture(path, widgets.round_button("plus", "jade", path == PLUS_DOWN).fitted(44, 44))


def pill(frame, x, width, ground, icon, resource):
    """The rows of a resource up to its ground, into which the caller's rows go."""
    return f"""
{frame} sprite image=clear size={width},48 at={x},{BAR_Y - 2} anchor=left
  {icon} sprite image={resource} at=25,26
  {ground} pill sprite size={width},48"""


def plus(row, handler):
    return f"{row} plus image={PLUS} pressed={PLUS_DOWN} size=44,44 at=100%-23,25 on=ValueLayer::ControlButtonCall{handler}"


screen(pill(343, 298, 148, 344, 345, "silver") + f"""
    346 light color=cream at=74,26
    {plus(347, "BuyMoney")}""")
screen(pill(338, 448, 114, 339, 340, "gold") + """
    341 light color=cream at=74,26""")
for first, x, resource in ((348, 564, "wood"), (356, 761, "stone")):
    screen(pill(first, x, 195, first + 1, first + 2, resource) + f"""
    {first + 3} sprite image={FOLDER}/store_trough.png at=44,16 anchor=left
      {first + 4} sprite image=bar_{resource} size=104,7 at=2,50% anchor=left
      {first + 5} light font=18 color=cream at=50%,21
    {plus(first + 6, "Buy" + resource.title())}""")

# The gift is a tag under the lord's name, above the upper edge of pages. The code lights up the button's point 40, 32.
for index in range(rule("kLevelGifts")):
    level = rule("kLevelsPerGift") * (index + 1)
    picture(f"{FOLDER}/gift{index + 1}.png", goods.present(level).fitted(32, 32))
    picture(f"{FOLDER}/gift_tag{index + 1}.png", Drawing(
        124, 26, rect(1, 1, 122, 24, paint("cinnabar"), 12, 1.8), label(f"{level}级礼包", 74, 13, 18, edge=1.2)))
    screen(f"""
{21047 + index} button image=clear size=152,46 at=88,19 anchor=bottom-left on=ValueLayer::ControlButtonCallOpenAward
  - sprite image={FOLDER}/gift_tag{index + 1}.png anchor=left at=24,32
  {21057 + index} sprite image={FOLDER}/gift{index + 1}.png at=40,33""")
screen("21067 sprite image=arrow_left scale=0.6 at=180,32")


def above_title(button):
    x, y = BUTTONS[button]
    return x, y + 7


FLIGHT_ENDS = {10083: above_title("bag"), 10084: (RING_X, 22), 10085: (323, 612), 10086: (589, 612), 10087: (786, 612),
               10088: (170, 591), 10089: (473, 612), 10127: (268, 604), 10128: above_title("build")}
for row, (x, y) in FLIGHT_ENDS.items():
    screen(f"{row} place at={x},{y}")

LINE_HEIGHT = 36
picture(f"{FOLDER}/level.png", goods.medal("级", "jade").fitted(40, 40))
picture(f"{FOLDER}/score.png", goods.medal("功", "indigo").fitted(40, 40))
picture(f"{FOLDER}/raids.png", goods.medal("掠", "cinnabar").fitted(40, 40))
LEVEL, SCORE, RAIDS = (f"{FOLDER}/{name}.png" for name in ("level", "score", "raids"))


def tooltip(panel, lines):
    """A line is its word, its picture, and the rows of picture, word, figure and remark."""
    height = LINE_HEIGHT * len(lines) + 32
    rows = [f"{panel} tray size=470,{height} at=50%+120,{BAR_Y - 26} anchor=top"]
    for index, (word, image, icon, caption, figure, remark) in enumerate(lines):
        y = height - 14 - LINE_HEIGHT * (index + 0.5)
        rows += [f"  {icon} sprite image={image} scale=0.9 at=38,{y}",
                 f'  {caption} gold left font=20 "{word}" at=62,{y}',
                 f"  {figure} light left color=cream at=160,{y}"]
        if remark:
            rows.append(f"  {remark} light right font=18 color=#D9B878 at=100%-24,{y}")
    screen("\n".join(rows))


tooltip(20000, [("等级", LEVEL, 20007, 20015, 20060, None),
                ("银两", "silver", 20001, 20008, 20050, None),
                ("元宝", "gold", 20002, 20009, 20051, None),
                ("木材", "wood", 20003, 20010, 20052, 20056),
                ("石料", "stone", 20004, 20011, 20053, 20057),
                ("体力", "stamina", 20006, 20013, 20055, 20059),
                ("功勋", SCORE, 20014, 20016, 20061, None),
                ("掠夺积分", RAIDS, 20005, 20012, 20054, None)])
screen('19999 light font=18 color=#D9B878 "帅府升至{kHallLevelForRaids}级后开放掠夺" at=50%,36')
tooltip(20500, [("等级", LEVEL, 20501, 20506, 20560, None),
                ("银两", "silver", 20502, 20507, 20550, None),
                ("元宝", "gold", 20503, 20508, 20551, None),
                ("体力", "stamina", 20504, 20509, 20555, 20559),
                ("功勋", SCORE, 20505, 20510, 20561, None)])
