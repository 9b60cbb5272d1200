"""The hero card, 360 x 504: the portrait lies in its upper part, and the frame with the foot over it."""

from art import BRONZE, INK, WHITE, Drawing, gradient, label, line, paint, path, radial, rect, widgets
from art.busts import CARD as PORTRAIT
from packer import picture, screen

WIDTH, HEIGHT = 360, 504
RIM, FOOT = 12, 92
FOLDER = "ui/layers/HeroCard"
NAME_COLOURS = {218: "#FFF6DC", 4000: "#8CF06A", 4001: "#6CCBFF", 4002: "#F08CFF"}
GROWTH_NAMES = "八阶 七阶 六阶 五阶 四阶 三阶 二阶 一阶".split()
GROWTH_QUALITIES = (5, 5, 5, 4, 4, 3, 2, 0)
# The first of four rows, and where the card stands on the screen that uses them.
PLACES = {
    2020: "anchor=bottom-left at=22,172 scale=0.58",
    # The strengthening show lays its own card over the hero screen's, from a parent of another size.
    2034: "at=47.5%-254,21.6%+154 scale=0.6",
    2040: "at=176,240 scale=0.74",
    2050: "at=124,262 scale=0.5",
    2060: "at=370,262 scale=0.5",
}


def frame(quality):
    enamel = paint(f"q{quality}")
    top = HEIGHT - FOOT
    gems = [path(f"M{x - 13} {y} l13 -13 l13 13 l-13 13 Z", enamel, 2.4)
            for x in (15, WIDTH - 15) for y in (15, HEIGHT - 15)]
    return Drawing(WIDTH, HEIGHT, rect(RIM, top, WIDTH - 2 * RIM, FOOT - RIM, paint("lacquer")),
                   rect(RIM, top - 3, WIDTH - 2 * RIM, 6, BRONZE, 0, 2),
                   rect(8, 8, WIDTH - 16, HEIGHT - 16, None, 10, 12, enamel),
                   rect(1.5, 1.5, WIDTH - 3, HEIGHT - 3, None, 15, 3), rect(14, 14, WIDTH - 28, HEIGHT - 28, None, 5, 2.4),
                   line(f"M24 6.5 H{WIDTH - 24}", WHITE, 2.6, opacity=0.7), quality >= 4 and gems)


def growth_badge(name, quality):
    return Drawing(48, 92, path("M3 3 H45 V76 L24 89 L3 76 Z", paint(f"q{quality}"), 3),
                   [label(sign, 24, 22 + 32 * index, 30, edge=2.4) for index, sign in enumerate(name)])


picture(f"{FOLDER}/back.png", Drawing(WIDTH, HEIGHT, rect(2, 2, WIDTH - 4, HEIGHT - 4, INK, 15)))
picture(f"{FOLDER}/silk.png", Drawing(*PORTRAIT, rect(0, 0, *PORTRAIT, radial("#5D8FBE", "#1B3C66"))))
picture(f"{FOLDER}/piece.png", Drawing(150, 56, widgets.strip(150, 56), label("武 魂", 75, 28, 36, "#FFDF8C", 2)))
# The card draws its bar three times as high.
picture("ui/layers/HeroSelectLayer/progess.png", Drawing(
    190, 7, rect(2, 0.8, 186, 5.4, gradient(*widgets.BAR_COLOURS["own"]), 2)))
picture("ui/layers/HeroSelectLayer/progressBK.png", Drawing(190, 7, rect(0, 0, 190, 7, "#8A5A26", 2.5),
                                                            rect(1.5, 0.5, 187, 6, "#1E0B06", 2)))

for first, place in PLACES.items():
    for grade in range(4):
        screen(f"{first + grade} sprite image={FOLDER}/back.png {place}")
for grade, (name_row, colour) in enumerate(NAME_COLOURS.items()):
    picture(f"{FOLDER}/frame_{grade}.png", frame(grade + 1))
    screen(f"""
{2509 + grade} sprite image={FOLDER}/frame_{grade}.png anchor=bottom at=50%,-{FOOT}
{name_row} label font=22 scale=1.56 color={colour} outline=ink,2 at=50%,68
{2505 + grade} sprite image=banner_{grade} size=62,68 anchor=top-right at=100%-20,100%-16""")
for index in range(7):
    screen(f"{2024 + index} sprite image=troop_{101 + index} size=60,60 at=50,{FOOT + 42}")
for index, (name, quality) in enumerate(zip(GROWTH_NAMES, GROWTH_QUALITIES)):
    picture(f"{FOLDER}/growth_{index + 1}.png", growth_badge(name, quality))
    screen(f"{273 + index} sprite image={FOLDER}/growth_{index + 1}.png anchor=top at=100%-51,100%-92")

screen(f"""
8080 sprite image={FOLDER}/silk.png anchor=bottom at=50%,{FOOT}
  8090 sprite image={FOLDER}/piece.png scale=0.6 at=50%,-62
2513 light "Lv" font=18 scale=1.56 anchor=bottom-left at=22,16
2039 place anchor=left at=146,32
443 label "满级" font=16 scale=1.56 color=gold outline=ink,2 at=241,32
""")
