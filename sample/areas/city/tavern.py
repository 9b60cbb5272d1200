"""The tavern: its taproom, the three feasts, and the toast after which the guests' cards are turned over."""

import math

from art import (BRONZE, CREAM, GOLD, INK, WHITE, Drawing, circle, ellipse, gradient, group, kit, label, line, paint, path,
                 radial, rect, rod, star, widgets)
from art.busts import bust
from art.looks import look
from packer import Skeleton, atlas, picture, pose, screen

from ..heroes.roster import WU
from .interior import HEIGHT, WIDTH, framed, sway

FOLDER = "jiuguaneffect"
COUNTER = 372
WINE = gradient("#FFF3B0", "#F7C544")


def jar(sealed=True):
    """Its middle is the origin; it is 200 high."""
    return [path("M-34 -78 Q-92 -56 -84 8 Q-78 66 -48 96 H48 Q78 66 84 8 Q92 -56 34 -78 Z", paint("clay"), 3),
            line("M-62 -34 Q-72 -8 -66 20", WHITE, 6, opacity=0.45), rect(-42, -92, 84, 18, paint("clay"), 8, 3),
            group(rect(-36, -36, 72, 72, paint("cinnabar"), 4, 2.4), rect(-30, -30, 60, 60, None, 2, 1.4, GOLD), y=12, turn=45),
            label("酒", 0, 12, 50, CREAM, 1.5, bold=True), sealed and stopper()]


def stopper():
    return [path("M-34 -96 Q0 -128 34 -96 L54 -64 L26 -74 L0 -60 L-26 -74 L-54 -64 Z", paint("cinnabar"), 2.6),
            rod("M-38 -88 H38", GOLD, 4)]


def bowl(full=True):
    """The middle of its rim is the origin; it is 140 wide."""
    return [rect(-28, 44, 56, 14, "#DCE6EA", 4, 2.6), path("M-70 0 Q-62 50 0 52 Q62 50 70 0 Z", gradient(WHITE, "#C5D6DE"), 2.6),
            line("M-56 22 Q0 44 56 22", "#2F5F93", 4), ellipse(0, 0, 70, 15, "#EDF3F5", 2.6), full and ellipse(0, 2, 58, 10, WINE)]


def taproom():
    boards = line("".join(f"M{x} 0 V{COUNTER}" for x in range(30, WIDTH, 60)), INK, 1.4, opacity=0.25)
    lattice = "".join(f"M{x} 104 V296 M34 {x + 70} H226" for x in (70, 100, 160, 190))
    window = [circle(130, 200, 104, paint("redWood"), 2.4), circle(130, 200, 92, gradient("#27406B", "#6C7FA6"), 2),
              circle(166, 158, 20, "#FFF3C4"), line(lattice, "#8E2C1E", 4), circle(130, 200, 99, None, 13, "#A5392A"),
              circle(130, 200, 106, None, 2.4)]
    shelves = [[[group(jar(), x=x, y=y - 29, scale=0.3) for x in range(290 + y % 40, 930, 64)],
                rect(250, y, 700, 11, paint("wood"), 2, 2)] for y in (170, 262, 354)]
    return framed(rect(0, 0, WIDTH, HEIGHT, gradient("#4A2616", "#8D5B32", "#633C1E")), boards, window, shelves,
                  rect(240, 0, WIDTH, HEIGHT, INK, opacity=0.25), rect(228, 0, 24, HEIGHT, paint("redWood"), edge=2),
                  rect(0, 8, WIDTH, 30, paint("redWood"), edge=2), line("M0 31 H960", GOLD, 2, opacity=0.8))


def counter():
    width, height = WIDTH - 18, HEIGHT - COUNTER - 9
    panels = [rect(x, y, wide, height - y - 12, paint("lacquerDeep"), 8, 1.6, widgets.DULL_BRONZE)
              for x, y, wide in ((18, 44, 212), (250, 99, 670))]
    sign = label("以酒会友", 124, 98, 40, paint("goldText"), 2)
    return Drawing(width, height, rect(0, 20, width, height - 20, paint("lacquer")), panels, sign,
                   rect(-4, 1, width + 8, 26, paint("wood"), edge=2), line(f"M0 6 H{width}", WHITE, 2, opacity=0.4))


def lantern():
    """It hangs from the middle of its canvas."""
    return Drawing(120, 240, circle(60, 168, 58, radial("#FFD65AAA", "#FFD65A00")), line("M60 120 V142", INK, 2),
                   rod("M60 196 V222", "#E23B22", 5), ellipse(60, 168, 30, 27, radial("#FFC56A", "#EC6A45", "#CB3F28"), 2),
                   [ellipse(60, 168, reach, 27, None, 1.1, "#84200F", opacity=0.6) for reach in (10, 21)],
                   [rect(47, y, 26, 7, BRONZE, 2, 1.5) for y in (138, 191)])


room = Skeleton(atlas(f"{FOLDER}/effect_jiuguan.atlas", room=taproom(), counter=counter(), lantern=lantern(),
                      hostess=Drawing(240, 290, group(bust(look("lady pale robe in-pink", WU)), x=120, y=160, scale=1.7)),
                      cups=Drawing(190, 96, group(jar(), x=44, y=52, scale=0.4), group(bowl(), x=140, y=68, scale=0.42)),
                      steam=Drawing(24, 44, line("M12 42 q-12 -10 0 -20 t0 -20", WHITE, 3.4))))
room.part("room", "room", pose(0, y=HEIGHT / 2 - 320))
room.part("hostess", "hostess", *sway(4, 1, 0, x=-352, y=(-24, 2.5), turn=(0, 1.2)))
room.part("counter", "counter", pose(0, y=9 + counter().height / 2 - 320))
room.part("cups", "cups", pose(0, x=-356, y=-116))
room.part("steam", "steam", pose(0, x=-311, y=-116, opacity=0), pose(1.5, y=-102, opacity=0.8), pose(4, y=-78, opacity=0))
for index, x in enumerate((-430, -225, 0, 225)):
    room.part(f"lantern{index}", "lantern", *sway(4, 1, index / 3, x=x, y=196, scale=0.8, turn=(0, 6)))
room.save(f"{FOLDER}/effect_jiuguan.json")


def rays(radius, points=16):
    return star(0, 0, radius, radius / 4, radial(CREAM, GOLD + "B0", GOLD + "00"), points=points)


def toast(frame):
    """The jar is unsealed and poured, and light breaks from the full bowl."""
    x, y, turn = ((480, 250, -7), (480, 240, 8), (450, 210, 0), (390, 170, 45), (350, 150, 92), (350, 150, 104),
                  (350, 150, 108), (290, 170, 60), (230, 240, 10), (220, 290, 0))[frame]
    light = max(frame - 5, 0)
    pouring = 4 <= frame <= 6
    drops = [circle(510 + (20 + 16 * (frame - 3)) * side, 330 - (44 - 20 * side**2) * (frame - 3) * 0.7, 7, WINE, 1.6)
             for side in (-1.2, -0.6, 0.5, 1.1)]
    sparks = [star(500 + 54 * light * math.cos(angle) * 1.5, 250 + 48 * light * math.sin(angle), 16, 3.5, WHITE, points=4)
              for angle in range(12)]
    return Drawing(960, 460, group(rays(56 * light + 4), x=500, y=330 - 25 * light, turn=9 * frame),
                   group(jar(sealed=frame < 2), x=x, y=y, turn=turn, scale=1.3, opacity=1 if frame < 9 else 0.5),
                   frame in (2, 3) and group(stopper(), x=400 + 70 * frame, y=310 - 60 * frame, turn=25 * frame - 30),
                   frame >= 3 and group(bowl(frame >= 5), x=500, y=350, scale=1.5),
                   pouring and [rod(f"M464 {140 + 9 * (frame - 3)} Q506 180 504 348", "#F7C544", 17, 2),
                                line("M486 190 Q500 230 500 330", CREAM, 4), drops],
                   light > 0 and [circle(500, 330 - 25 * light, 34 * light, radial(WHITE, CREAM + "C0", CREAM + "00")), sparks])


for frame in range(10):
    picture(f"{FOLDER}/choujiang_{frame:05}.png", toast(frame))

clouds = [group(line("M0 0 q-20 -4 -16 -20 q8 -14 22 -4 q14 -16 28 0 q16 6 4 22 q-10 6 -18 -4", GOLD, 3, opacity=0.7),
                x=150 + 92 * right, y=210 + 140 * down, scale=(-right, -down)) for right in (-1, 1) for down in (-1, 1)]
picture(f"{FOLDER}/card_back.png", Drawing(
    300, 420, rect(2, 2, 296, 416, BRONZE, 20, 3), rect(13, 13, 274, 394, gradient("#AE3527", "#701B16"), 12, 2.4),
    rect(25, 25, 250, 370, None, 8, 2, GOLD), clouds, star(150, 210, 112, 88, BRONZE, 2.4, points=16),
    circle(150, 210, 78, paint("lacquer"), 2.4), label("将", 150, 208, 100, paint("goldText"), 3, bold=True)))

picture(f"{FOLDER}/small_feast.png", Drawing(170, 140, widgets.glow(140, "#F2C230").at(6, 0), group(jar(), x=68, y=74, scale=0.52),
                                             group(bowl(), x=122, y=106, scale=0.42)))
picture(f"{FOLDER}/great_feast.png", Drawing(
    170, 140, widgets.glow(140, "#F29A2E").at(15, 0), [group(jar(), x=x, y=72, scale=0.42) for x in (40, 130)],
    group(jar(), x=85, y=64, scale=0.54), kit("item-bun").centred(85, 114, 0.62),
    [group(bowl(), x=x, y=114, scale=0.34) for x in (34, 136)]))


def feast(row, x, look, word, handler, *on_card):
    """The button, and above it the card that tells what it buys."""
    return "\n".join([f'{row} {look} "{word}" font=26 size=196,64 at={x},122 on=WineHouseBuilding::ControlButtonCallBack{handler}',
                      "  - panel size=214,272 at=50%,208", "    - strip size=170,36 at=50%,44",
                      *(f"    - {each}" for each in on_card)])


screen(feast(611, 368, "walnut", "招募一次", "WineLottery_1", 'stress font=28 "小宴" at=50%,234',
             f"sprite image={FOLDER}/small_feast.png at=50%,142"))
screen(feast(614, 594, "cinnabar", "招募十次", "WineLottery_10", 'stress font=28 "大宴" at=50%,234',
             f"sprite image={FOLDER}/great_feast.png at=50%,142"))
screen(feast(618, 820, "walnut", "赴宴招募", "ActivityLottory", "sprite image=glow at=50%,152") + """
  619 sprite image=gold scale=0.42 at=50%-62,116""")
screen(f"""
8083 slice image=clear size=960,640
612 sprite image=gold scale=0.42 at=306,206
613 gold font=20 at=384,206
615 sprite image=gold scale=0.42 at=532,206
616 gold font=20 at=610,206
620 gold font=20 at=836,206
621 stress font=28 at=820,396
622 sprite image=clear scale=1.3 at=820,316
624 caption font=18 at=820,243
617 place at=594,50
856 place scale=0.6 at=50%,34
8086 sprite image={FOLDER}/card_back.png scale=0.92
62201 pill "点击任意处继续" color=light size=640,56 at=50%,50
""")
