"""The pair-matching game and the kite flight."""

from art import (BRONZE, GOLD, INK, LAND_INK, Drawing, circle, ellipse, goods, gradient, group, kit, label,
                 line, paint, path, rect, title, widgets)
from packer import icon, picture, screen

FOLDER = "ui/layers/MiniGames"
BODY, STRESS = "#55251D", "#A3281A"


def card_back():
    scroll = line("M16 30 v-14 h14 v8 h-7", GOLD, 1.6)
    corners = [group(scroll, scale=(x, y), about=(45, 63)) for x in (1, -1) for y in (1, -1)]
    return Drawing(90, 126, rect(1, 1, 88, 124, BRONZE, 9, 2), rect(6, 6, 78, 114, paint("cinnabar"), 5, 1.4),
                   rect(11, 11, 68, 104, None, 3, 1.2, GOLD), corners, circle(45, 63, 25, BRONZE, 1.6),
                   circle(45, 63, 21, paint("lacquer"), 1), label("将", 45, 63, 28, GOLD, bold=True))


def table():
    """A green cloth on a lacquer table, with a place for each card. Its lower left corner lies at 40, 60."""
    places = [rect(100 + 150 * column - 51, y - 69, 102, 138, INK, 12, 1.5, GOLD, opacity=0.3)
              for column in range(5) for y in (110, 320)]
    return Drawing(880, 440, widgets.tray(880, 440), rect(14, 14, 772, 406, gradient("#3F8F6C", "#27664C"), 8, 2),
                   rect(24, 24, 752, 386, None, 5, 1.4, GOLD, opacity=0.6), places, widgets.corners(880, 436),
                   goods.playing_cards().centred(830, 350, 1.05))


def leaflet(width, height, name, figure, lines):
    """The rules of a game on paper: its name, a picture, and lines of text from the middle down."""
    text = [label(words, width / 2, 212 + 32 * index, 22, STRESS if words.startswith("点") else BODY)
            for index, words in enumerate(lines)]
    return Drawing(width, height, widgets.panel(width, height), title(name, 40).centred(width / 2, 52), figure, text)


picture(f"{FOLDER}/card_back.png", card_back())
picture(f"{FOLDER}/table.png", table())
fan = [card_back().centred(300 + 52 * step, 128 + 4 * step * step, 0.64, 9 * step) for step in (-2, 2, -1, 1, 0)]
icon(2376, f"{FOLDER}/pairs_rules.png", leaflet(600, 400, "玩 法", fan, (
    "十张牌里藏着五对武将，每次翻开两张。", "亲手翻牌：配成几对，就得几位武将。", "听天由命：依次翻开，只得最先配成的一位。")))

screen(f"""
21002 sprite image={FOLDER}/card_back.png
21010 sprite image=ui/story/night.jpg
  - sprite image={FOLDER}/table.png at=40,60 anchor=bottom-left
  - plaque "翻牌点将" at=440,508
21011 strip size=76,132 at=870,360
  - light "还可翻" at=50%,100%-24
  - light "张" at=50%,22
  21012 heading font=40
21013 cinnabar "收 下" size=220,62 at=440,285 on=ActivityHeroDoubleLayer::close
21014 cinnabar "亲手翻牌" size=190,60 at=590,148 on=ActivityHeroDoubleLayer::selefchoose
21015 walnut "听天由命" size=190,60 at=370,148 on=ActivityHeroDoubleLayer::chooseone
""")


def sky():
    """The flyer stays between the thunderclouds, which end at y 100, and the stockade, which begins at y 560."""
    def clouds(y, radius, colour, shift):
        puffs = [(x, y + 7 * (x // 70 % 2), radius) for x in range(shift - 70, 1030, 70)]
        return [[ellipse(x, at, r * 1.3, r, colour, 2, LAND_INK) for x, at, r in puffs],
                rect(0, 0, 960, y + 8, colour)]
    bolts = [path(f"M{x} 34 l-13 30 h11 l-7 28 l24 -38 h-12 l9 -20 Z", GOLD, 1.6) for x in (90, 270, 700, 880)]
    stakes = [path(f"M{x} 650 V{584 + x // 30 % 2 * 6} l15 -24 l15 24 V650 Z", paint("walnut"), 2, LAND_INK)
              for x in range(0, 960, 30)]
    haze = rect(0, 0, 960, 640, "#EAF6F2", opacity=0.3)
    return kit("login-landscape").plus(haze, clouds(62, 30, "#5B7A87", 0), clouds(26, 30, "#3D5864", 35), bolts,
                                       stakes, rect(-4, 606, 968, 9, "#CFA552", 0, 2, LAND_INK))


picture(f"{FOLDER}/sky.jpg", sky())
icon(2373, f"{FOLDER}/kite.png", Drawing(240, 120, goods.kite().centred(56, 60, 1.35)))
gusts = [line(f"M{x} {y} q20 -10 40 0 t40 0", "#B48A50", 2.5) for x, y in ((66, 122), (84, 150), (262, 136))]
icon(2374, f"{FOLDER}/flight_rules.png", leaflet(406, 378, "飞鸢寻将", [gusts, goods.kite().centred(203, 136, 1.4)], (
    "张飞乘鸢：轻点一下，上升一段。", "碰到哪位武将，就得到哪位。", "飞得越远，武将越好。", "点击屏幕起飞")))

picture(f"{FOLDER}/wings.png", goods.kite().scaled(3.2))

screen(f"""
62310 sprite image={FOLDER}/wings.png at=50%,50%-6
21016 sprite image={FOLDER}/sky.jpg
  - pill size=250,56 at=50%,100%-38
    - light "已飞" at=48,50%+2
    - light "丈" at=100%-36,50%+2
  21017 heading at=50%+10,100%-36
""")
