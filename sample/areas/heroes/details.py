"""The pictures and the repeating rows of a hero's detail card; details.screen has the rest."""

from art import BRONZE, INK, Drawing, kit, label, paint, path, rect, skills, widgets
from packer import picture, row, screen

FOLDER = "ui/layers/HeroSelectLayer"
PAGE = (495, 262)
TAB = (116, 44)
SECRET = "ui/icon/skill/wenhao.png"
SLOTS = ("武器", "防具", "宝物")
# By row: the label's place on the attribute page, and its colour there.
ATTRIBUTES = {210: (0, 0, "enemy"), 211: (0, 1, "stone"), 212: (0, 2, "own"),
              214: (1, 0, "enemy"), 215: (1, 1, "stone"), 216: (1, 2, "stamina")}
TROOP_BADGES = {7011: 101, 7012: 102, 7013: 103, 7017: 104, 7016: 105, 7015: 106, 7014: 107}


def page():
    width, height = PAGE
    return widgets.row(width, height).plus(
        path(f"M1 42 V10 Q1 1 10 1 H{width - 10} Q{width - 1} 1 {width - 1} 10 V42 Z", paint("walnut"), 2))


def attribute_grounds():
    def ground(column, line, colour):
        x, y = 14 + 238 * column, 52 + 46 * line
        return [widgets.inset(229, 40).at(x, y),
                path(f"M{x + 12} {y + 20} l9 -9 l9 9 l-9 9 Z", widgets.BAR_COLOURS[colour][1], 1.6)]

    return Drawing(*PAGE, [ground(*each) for each in ATTRIBUTES.values()])


picture(f"{FOLDER}/page.png", page())
picture(f"{FOLDER}/attributes.png", attribute_grounds())
picture(f"{FOLDER}/skillBK.png", Drawing(104, 125, rect(1, 1, 102, 123, "#4A241A", 8, 1.2, "#8A5A26")))
picture(f"{FOLDER}/lock.png", Drawing(78, 78, rect(0, 0, 78, 78, INK, 9, opacity=0.55), kit("lock").centred(39, 38, 0.8)))
picture(SECRET, skills.framed("violet", label("?", 44, 44, 60, edge=2.5, bold=True)))
row("skill", id=1800, family=1800, kind=6, passive=1, name="未知绝技", icon=SECRET, description="武将达到开启等级后，方见分晓。")

for index, name in enumerate(SLOTS):
    picture(f"{FOLDER}/slot_{index}.png", widgets.empty_tile().fitted(76, 76).plus(
        rect(35, 14, 6, 26, BRONZE, 2, opacity=0.8), rect(25, 24, 26, 6, BRONZE, 2, opacity=0.8),
        label(name, 38, 55, 18, "#D9B878")))
    heading = '\n  - plaque "装备" size=76,34 font=18 at=50%,100%+22' if index == 0 else ""
    screen(f"""
{8030 + index} sprite image={FOLDER}/slot_{index}.png anchor=bottom-left at=240,{320 - 80 * index}{heading}
  {8063 + index} button image=clear size=76,76 on=HeroSelectLayer::Equip{index + 1}MenuCallback
{8070 + index} item image=tab_on size={TAB[0]},{TAB[1]} "{name}" color=stress font=22 sound=-1 anchor=bottom at=70,138""")
for identity, (column, line, _) in ATTRIBUTES.items():
    screen(f"{identity} body left at={54 + 238 * column},{190 - 46 * line}")
for identity, troop in TROOP_BADGES.items():
    screen(f"{identity} sprite image=troop_{troop} at=82,38")
