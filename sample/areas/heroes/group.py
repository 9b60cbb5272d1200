"""The pictures and the repeating rows of the hero screen; group.screen has the rest."""

from art import BRONZE, Drawing, circle, gradient, group, line, polygon, radial, rect, widgets
from packer import picture, rule, screen

from ..player.levels import FIRST_SLOTS, LEVELS_WITH_NEW_SLOT
from .cards import GROWTH_NAMES

FOLDER = "ui/layers/GroupLayer"
CELL, COLUMNS, ROWS = 110, rule("kFormationColumns"), rule("kFormationRows")
# A figure on the board is scaled by 2.15, and its plate with it.
ON_FIGURE = "scale=0.465"
ORDERS = ("默认", "品质", "等级", "品阶")
QUALITIES = (("紫色", "#F08CFF"), ("蓝色", "#6CCBFF"), ("绿色", "#8CF06A"), ("白色", "#FFF6DC"))
FILTERS = [("全部", "light"), *QUALITIES, *((name, "light") for name in GROWTH_NAMES),
           *((name, "light") for name in "步兵 骑兵 枪兵 弓兵 谋士 医师 器械".split())]
# By number of places: the player's level that opens it.
PLACE_LEVELS = dict(enumerate((1, *LEVELS_WITH_NEW_SLOT), FIRST_SLOTS))
# The lines of the previews, from the top.
PREVIEW_LINES = {426: ("品阶", 0), 2112: ("等级上限", 1), 2129: ("统御", 2), 420: ("等级", 2), 422: ("生命", 3),
                 423: ("攻击", 4), 424: ("智谋", 5), 425: ("爆发", 6)}


def board():
    """Its arrows point at the enemy, who comes from the left of every battlefield."""
    width, height = CELL * COLUMNS, CELL * ROWS

    def cell(row, column):
        x, y = CELL * column, CELL * row
        return [rect(x, y, CELL, CELL, "#BCCB7E" if (row + column) % 2 else "#ABC070"),
                rect(x + 6, y + 6, CELL - 12, CELL - 12, "#FFFFFF", 10, 1.4, "#6C8A40", fill_opacity=0.12, opacity=0.8),
                line(f"M{x + 52} {y + 42} l-14 13 l14 13 M{x + 66} {y + 42} l-14 13 l14 13", "#6C8A40", 4, opacity=0.3)]

    return Drawing(width, height, [cell(row, column) for row in range(ROWS) for column in range(COLUMNS)],
                   rect(1.5, 1.5, width - 3, height - 3, None, 5, 3), rect(4, 4, width - 8, height - 8, None, 3, 2, BRONZE),
                   widgets.corners(width, height))


def card_slot():
    return Drawing(216, 302, rect(1, 1, 214, 300, widgets.SUNK_LACQUER, 10, 2),
                   rect(8, 8, 200, 286, None, 7, 2, widgets.DULL_BRONZE, stroke_dasharray="9 8", opacity=0.8),
                   circle(108, 120, 44, None, 2.5, widgets.DULL_BRONZE),
                   rect(103, 94, 10, 52, BRONZE, 3), rect(82, 115, 52, 10, BRONZE, 3))


def rays():
    beam = polygon([(300, 300), (272, 0), (328, 0)], gradient("#FFE9A000", "#FFE9A0A0", "#FFF6DC"))
    return Drawing(600, 600, [group(beam, turn=30 * index, about=(300, 300)) for index in range(12)],
                   circle(300, 300, 260, radial("#FFE9A0F0", "#FFB54580", "#FFB54500")))


picture(f"{FOLDER}/board.png", board())
picture(f"{FOLDER}/card_slot.png", card_slot())
picture(f"{FOLDER}/material_slots.png", Drawing(175, 256, [
    [rect(5, y + 5, 165, 54, None, 7, 1.6, widgets.DULL_BRONZE, stroke_dasharray="7 7", opacity=0.5),
     line(f"M78 {y + 32} h20 m-10 -10 v20", widgets.DULL_BRONZE, 3, opacity=0.5)] for y in range(0, 256, 64)]))
picture(f"{FOLDER}/rays.png", rays())
picture(f"{FOLDER}/figure_ground.png", Drawing(70, 28, rect(0, 0, 70, 28, "#3A1A12", 7)))
picture(f"{FOLDER}/number.png", widgets.disc(26, "lacquer"))

for index, name in enumerate(ORDERS):
    screen(f"""
{1700 + index if index else 429} walnut "排序：{name}" size=174,48 font=20 at=572,389 on=GroupLayer::Click_Paixu
{1400 + index} light "按{name}排序" font=24
  - rule size=270,6 at=50%,50%-30""")
screen(f'62340 light "{{kEvolutionLevel}}级后可按{ORDERS[-1]}排序" font=18 color=#B79A7A at=50%,40')
for index, (name, colour) in enumerate(FILTERS):
    for identity in (430, 1800) if index == 0 else (1800 + index,):
        screen(f'{identity} walnut "筛选：{name}" size=174,48 font=20 at=753,389 on=GroupLayer::Click_Shaixuan')
    screen(f"""
{1500 + index} light left "{name}" font=24 color={colour} at=96,50%
  - rule size=270,6 at=54,50%-30""")

# Paler than the qualities' own colours, since these names are small and stand on grass.
for index, colour in enumerate(("cream", "#D2FFB0", "#C4ECFF", "#FBD0FF")):
    screen(f"{2131 + index} label font=21 color={colour} outline=ink,3 {ON_FIGURE} at=50%+1,4")
screen(f"""
2140 sprite image={FOLDER}/number.png {ON_FIGURE} at=8,100%-8
  9005 gold "友" font=16 at=50%,50%+1""")
for index in range(8):
    screen(f'{2141 + index} gold "{index + 1}" font=17 at=50%,50%+1')

for places, level in PLACE_LEVELS.items():
    at = f"at=44,{214 - 35 * (places - 3)}"
    screen(f"""
{2149 + places} body left "第{places}位    已开启" font=20 color=green {at}
{2159 + places} body left "第{places}位    主公{level}级开启" font=20 color=off {at}""")

for identity, (name, place) in PREVIEW_LINES.items():
    screen(f"""
{identity} row size=492,50 anchor=left at=338,{404 - 54 * place}
  - body left "{name}" at=20,50%""")
for grade, name in enumerate(GROWTH_NAMES, 1):
    screen(f"""
{2112 + grade} label right "{name}" font=28 color=#8AD2FA outline=ink,2 at=268,25
{2120 + grade} label left "{name}" font=28 color=#9BF07A outline=ink,2 at=332,25""")
