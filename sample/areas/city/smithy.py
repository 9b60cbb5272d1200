"""The smithy's hammer blow with its critical marks, and the pictures of its pages."""

import math

from art import (BRONZE, CREAM, GOLD, INK, WHITE, Drawing, circle, ellipse, goods, gradient, group, kit, line, paint, path,
                 radial, rect, rod, star, title, widgets)
from packer import Skeleton, atlas, icon, picture, pose

from ..items import ids

FOLDER = "SmithyBuildingEffect"
# The code shows the critical mark at this second, and takes everything away at 1.
BLOW, END = 0.4, 1.1
IRON = gradient("#8C979C", "#4F595E", "#30383C")


def anvil():
    return Drawing(300, 190, ellipse(156, 174, 116, 13, INK, opacity=0.4), rect(72, 128, 168, 48, paint("walnut"), 8, 2.6),
                   rect(70, 144, 172, 9, BRONZE, 2, 1.6),
                   path("M4 14 H284 V48 Q204 52 200 88 Q202 112 232 116 V132 H80 V116 Q110 112 112 88 Q110 58 70 52 Q24 44 4 14 Z",
                        IRON, 3), line("M40 21 H274", WHITE, 3, opacity=0.55))


def blade(heat):
    return Drawing(290, 50, path("M4 25 L34 10 H214 V40 H34 Z", heat, 2.4), line("M22 25 H212", WHITE, 2, opacity=0.7),
                   rect(224, 18, 52, 14, paint("redWood"), 4, 2), rect(212, 3, 14, 44, BRONZE, 5, 2), circle(278, 25, 9, BRONZE, 2))


def hammer():
    """It swings about the middle of its canvas, where the smith holds it."""
    return Drawing(480, 120, rod("M40 60 H244", "#A8733C", 15, 2.4), rod("M196 60 H244", "#CB3F28", 17, 2.4),
                   rect(6, 6, 68, 108, IRON, 10, 3), [rect(4, y, 72, 11, BRONZE, 3, 1.8) for y in (22, 87)],
                   line("M17 40 V80", WHITE, 3, opacity=0.5))


def workshop():
    """The ground of the forge's figures, which stand in its dark upper half."""
    width, height = 538, 286
    bricks = "".join(f"M0 {y} H{width}" + "".join(f"M{x} {y} v24" for x in range(y % 48, width, 48)) for y in range(10, 250, 24))
    furnace = [path("M18 262 V206 Q18 168 84 168 Q150 168 150 206 V262 Z", gradient("#8A7466", "#54423A"), 2.4),
               path("M44 262 V220 Q44 192 84 192 Q124 192 124 220 V262 Z", "#2A110D", 2),
               path("M52 262 Q48 236 66 222 Q68 234 76 230 Q76 210 90 202 Q92 222 104 228 Q120 244 116 262 Z", paint("fire"), 1.4),
               ellipse(84, 250, 13, 12, "#FFF3B0")]
    rack = [[goods.gear(kind, 1).centred(x, 220, 0.85, -45) for x, kind in ((424, ids.SWORD), (462, ids.SPEAR), (500, ids.KNIFE))],
            rod("M400 236 H524 M404 226 V264 M520 226 V264", "#A8733C", 6, 1.6)]
    scene = Drawing(width, height, line(bricks, "#C08A35", 1.2, opacity=0.1), circle(84, 236, 190, radial("#FF8A3070", "#FF8A3000")),
                    rect(0, 258, width, 28, gradient("#6B4630", "#3A2216"), 6), furnace, rack, anvil().at(186, 172, 0.56),
                    blade(gradient("#FFF3B0", "#FF9A30", "#E2481E")).at(212, 162, 0.44))
    return Drawing(width, height, scene.clipped(0, 0))


start = Skeleton(atlas(f"{FOLDER}/effect_zhuangbeiqianghua_start.atlas", anvil=anvil(), hammer=hammer(),
                       hot=blade(gradient("#FFF3B0", "#FF9A30", "#E2481E")), bright=blade(paint("steel")),
                       fire=widgets.glow(128, "#FF8A30")))
start.part("fire", "fire", pose(0, scale=3, opacity=0.6), pose(BLOW, scale=3.6), pose(BLOW + 0.06, scale=5.4, opacity=1),
           pose(END, scale=4, opacity=0.7))
start.part("anvil", "anvil", pose(0, y=-100), pose(BLOW), pose(BLOW + 0.04, y=-108), pose(BLOW + 0.14, y=-100), pose(END))
start.part("blade", "hot", pose(0, y=-8, scale=(1, 0.7)), pose(BLOW), pose(BLOW + 0.1, region="bright", y=-12),
           pose(BLOW + 0.35, y=50, turn=14, scale=1.15), pose(END, y=60))
start.part("hammer", "hammer", pose(0, x=190, y=62, turn=25), pose(0.26, turn=68), pose(BLOW, turn=0), pose(BLOW + 0.05),
           pose(BLOW + 0.2, turn=30), pose(BLOW + 0.35, turn=45, opacity=0), pose(END))
start.save(f"{FOLDER}/effect_zhuangbeiqianghua_start.json")

hit = Skeleton(atlas(f"{FOLDER}/effect_zhuangbeiqianghua_hit.atlas", glint=widgets.spark(48),
                     flash=Drawing(200, 200, star(100, 100, 100, 26, radial(WHITE, CREAM, "#F29A2E"), points=9)),
                     ring=Drawing(200, 200, circle(100, 100, 94, None, 7, CREAM)),
                     spark=Drawing(14, 60, path("M7 0 L13 14 L7 60 L1 14 Z", gradient(WHITE, GOLD, "#F29A2E00")))))
hit.part("flash", "flash", pose(0, scale=0.2, opacity=0), pose(BLOW - 0.01), pose(BLOW, opacity=1), pose(BLOW + 0.08, scale=1.5),
         pose(BLOW + 0.25, scale=1.8, turn=25, opacity=0), pose(END))
hit.part("ring", "ring", pose(0, scale=0.2, opacity=0), pose(BLOW - 0.01), pose(BLOW, opacity=1),
         pose(BLOW + 0.4, scale=(3, 1.3), opacity=0), pose(END))
for index in range(18):
    angle, reach = -105 + 210 * index / 17, 190 + 46 * (index * 7 % 4)
    x, y = reach * math.sin(math.radians(angle)), reach * math.cos(math.radians(angle))
    hit.part(f"spark{index}", "spark", pose(0, turn=angle, opacity=0), pose(BLOW - 0.01), pose(BLOW, opacity=1),
             pose(BLOW + 0.22, x=0.7 * x, y=0.7 * y), pose(BLOW + 0.55, x=x, y=y - 50, scale=0.5, opacity=0), pose(END))
hit.part("glint", "glint", pose(0, x=70, y=36, opacity=0), pose(0.7), pose(0.75, opacity=1, scale=1.4),
         pose(1, x=-140, y=92, turn=120), pose(END, opacity=0))
hit.save(f"{FOLDER}/effect_zhuangbeiqianghua_hit.json")

picture(f"{FOLDER}/CritChar_1.png", title("暴击", 40, paint("numCrit"), turn=-6))
for gain in range(2, 6):
    picture(f"{FOLDER}/CritNumber_{gain}.png", title(f"+{gain}", 76, paint("numCrit"), turn=-6))

icon(2474, "ui/icon/bubble_forge.png", Drawing(80, 80, anvil().centred(40, 56, 0.24),
                                               group(hammer().at(0, 0, 0.2), x=18, y=4, turn=18)))
icon(2428, f"{FOLDER}/goods_ground.png", widgets.row(340, 110))
picture(f"{FOLDER}/slot.png", widgets.empty_tile().plus(kit("item-sword").centred(46, 46, 0.9, opacity=0.3),
                                                        widgets.round_button("plus", "jade").centred(46, 46, 0.8)))
picture(f"{FOLDER}/workshop.png", workshop())
for index, word in enumerate(("武器", "防具", "宝物")):
    for state in ("on", "off"):
        picture(f"{FOLDER}/tab_{index}_{state}.png", widgets.side_tab(64, 100, state == "on", word))
