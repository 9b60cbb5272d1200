"""The tutorial's pointers, and what it says when a building first stands."""

from art import Drawing, line, paint, path, widgets
from packer import icon, picture, row, screen

from . import stage

FIRST_POINTER = 2302
SHADE, FRAME, GO_ON = (f"ui/guide/{name}.png" for name in ("shade", "frame", "go_on"))

for id, (direction, turn) in enumerate((("down", 90), ("up", 270), ("right", 0), ("left", 180)), FIRST_POINTER):
    icon(id, f"ui/guide/{direction}.png", widgets.arrow(turn).scaled(1.6))
picture(SHADE, widgets.shade(960, 640))
picture(FRAME, widgets.panel(460, 170))
picture(GO_ON, widgets.button(120, 54, text="知道了").fitted(120, 100))
picture("ui/guide/hand.png", Drawing(
    64, 80, path("M18 44 V10 Q24 -1 30 10 V30 Q37 23 41 32 Q48 27 51 36 Q60 32 61 43 Q62 62 52 70 H24 Q12 60 4 44 "
                 "Q9 35 18 44 Z", paint("skin"), 2.2), line("M30 30 v10 M41 32 v9 M51 36 v7", width=1.4),
    path("M21 68 H55 V78 H21 Z", paint("cinnabar"), 2)))

screen("""
471 walnut "跳过引导" font=20 size=124,46 at=892,614 on=YindaoLayer::Skip
477 place font=24 color=body at=30,-30
21003 sprite image=ui/guide/hand.png anchor=0.38,0.95
""")

NEW_BUILDINGS = {
    41: "铁匠铺开炉了！放入一件装备，花些银两就能强化。",
    46: "凉亭落成。每天来喝一盏茶，可以恢复体力。",
    48: "又多了一位工匠，可以同时照看更多工程了。",
    52: "有了仓库，才存得下升级帅府所需的木石。",
    53: "鱼塘里藏着装备和材料，隔一阵就能免费钓一次。",
    64: "派一名武将驻守箭塔，来犯之敌便讨不到便宜。",
    69: "军帐已立，可以出兵掠夺别家的木石了。",
}


def tip(id, text):
    """A word from the adviser, which a button ends."""
    row("guide", id=id, background=SHADE, framePicture=FRAME, frameX=380, frameY=60, text=text, buttonPicture=GO_ON,
        buttonX=694, buttonY=56, pictures0=stage.figure("诸葛亮"), pictureX0=90, pictureY0=0)
    return id


for building_tip in NEW_BUILDINGS.items():
    tip(*building_tip)
