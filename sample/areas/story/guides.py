"""The tutorial's pointers, and what it says when a building first stands."""

from art import widgets
from packer import icon, picture, row

FIRST_POINTER = 2302
SHADE, FRAME, GO_ON = (f"ui/guide/{name}.png" for name in ("shade", "frame", "go_on"))

for id, (direction, turn) in enumerate((("down", 90), ("up", 270), ("right", 0), ("left", 180)), FIRST_POINTER):
    icon(id, f"ui/guide/{direction}.png", widgets.arrow(turn).scaled(1.6))
picture(SHADE, widgets.shade(960, 640))
picture(FRAME, widgets.panel(460, 170))
picture(GO_ON, widgets.button(120, 54, text="知道了").fitted(120, 100))

NEW_BUILDINGS = {
    41: "铁匠铺开炉了！放入一件装备，花些银两就能强化。",
    46: "凉亭落成。每天来喝一盏茶，可以恢复体力。",
    48: "又多了一位工匠，可以同时照看更多工程了。",
    52: "有了仓库，才存得下升级帅府所需的木石。",
    53: "鱼塘里藏着装备和材料，隔一阵就能免费钓一次。",
    64: "派一名武将驻守箭塔，来犯之敌便讨不到便宜。",
    69: "军帐已立，可以出兵掠夺别家的木石了。",
}
for id, text in NEW_BUILDINGS.items():
    row("guide", id=id, background=SHADE, framePicture=FRAME, frameX=480, frameY=200, text=text, buttonPicture=GO_ON,
        buttonX=620, buttonY=120)
