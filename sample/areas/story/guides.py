"""The tutorial's pointers, and what it says when a building first stands."""

from art import BRONZE, INK, Drawing, busts, line, paint, path, rect, widgets
from packer import icon, picture, row, rule, screen

from ..heroes.roster import BY_NAME

FIRST_POINTER = 2302
SHADE, FRAME, GO_ON, ADVISER = (f"ui/guide/{name}.png" for name in ("shade", "frame", "go_on", "adviser"))
SHADE_OPACITY = 0.4
# It covers the main screen's lower buttons whole, with their titles.
FRAME_HEIGHT = 124
# A new building's page lies open under its tip, which may name one of the buttons at the page's foot.
OVER_PAGE_BUTTONS = 112

for id, (direction, turn) in enumerate((("down", 90), ("up", 270), ("right", 0), ("left", 180)), FIRST_POINTER):
    icon(id, f"ui/guide/{direction}.png", widgets.arrow(turn).scaled(1.6))
picture(SHADE, Drawing(960, 640, rect(0, 0, 960, 640, INK, opacity=SHADE_OPACITY)))
picture(FRAME, widgets.panel(836, FRAME_HEIGHT))
picture(ADVISER, Drawing(104, 104, rect(2, 2, 100, 100, BRONZE, 13, 2),
                         busts.face(BY_NAME["诸葛亮"].appearance).centred(52, 52, 1.12)))
picture(GO_ON, widgets.button(120, 54, text="知道了").fitted(120, 100))
picture("ui/guide/hand.png", Drawing(
    64, 80, path("M18 44 V10 Q24 -1 30 10 V30 Q37 23 41 32 Q48 27 51 36 Q60 32 61 43 Q62 62 52 70 H24 Q12 60 4 44 "
                 "Q9 35 18 44 Z", paint("skin"), 2.2), line("M30 30 v10 M41 32 v9 M51 36 v7", width=1.4),
    path("M21 68 H55 V78 H21 Z", paint("cinnabar"), 2)))

screen("""
# Beside the place of a story's skip button, since a lesson often follows a story at once.
471 walnut "跳过引导" font=20 size=116,42 at=787,565 on=YindaoLayer::Skip
477 place font=24 color=body at=30,-30
21003 sprite image=ui/guide/hand.png anchor=0.38,0.95
""")

NEW_BUILDINGS = {
    "kSmithyTip": "铁匠铺开炉了！\n点“强化装备”，花些银两就能让装备更强。",
    "kPavilionTip": f"凉亭落成。\n每天{rule('kTeaHour')}点到{rule('kTeaEndHour')}点之间来品茶，可以恢复体力。",
    "kHouseTip": "又多了一位工匠。\n一位歇着的时候，另一位可以接着开工。",
    "kStoneStoreTip": "有了石仓和木仓，\n才存得下升级帅府所需的木石。",
    "kPondTip": "鱼塘里藏着装备和材料，\n隔一阵就能免费钓一次。",
    "kArrowTowerTip": "派一名武将驻守箭塔，再备足弹药，\n来犯之敌便讨不到便宜。",
    "kTentTip": "军帐已立。先攻下五座山寨，\n军帐升级之后，就能掠夺别家的木石。",
}


def adviser_beside(x, middle):
    """His picture and its place, for a frame that begins at that x and has its middle at that height."""
    return ADVISER, x - 102, middle - 52


def tip(id, text, y=0):
    """A word from the adviser, which a button ends. It lies below a mission's notice, which may come with it."""
    x = 116
    middle = y + FRAME_HEIGHT // 2
    figure, figure_x, figure_y = adviser_beside(x, middle)
    row("guide", id=id, background=SHADE, framePicture=FRAME, frameX=x, frameY=y, text=text, buttonPicture=GO_ON,
        buttonX=804, buttonY=middle - 50, pictures0=figure, pictureX0=figure_x, pictureY0=figure_y)
    return id


for building_tip in NEW_BUILDINGS.items():
    tip(*building_tip, y=OVER_PAGE_BUTTONS)
