"""The land on which every city stands, and what moves on it."""

import math
import random

from art import INK, LAND_INK, WHITE, Drawing, circle, ellipse, gradient, group, kit, line, paint, path, polygon, rect, rod
from art.buildings import flag
from art.landscape import RIPPLE, ROAD, RUT, SAND, blossom, boat, crag, flowers, pebble, tuft
from packer import picture, prop, screen, sheet, tile_map

WIDTH, HEIGHT, TILE, CELL = 1920, 1280, 64, 48
MAP = "scene/map/home.jpg"
# The grid lies a little right of and below the middle, so that the first view has its top rows clear of the bar.
SHIFT = (24, 32)
GRID = (240 + SHIFT[0], 160 + SHIFT[1])
# The wall's inner edges: left, top, right, bottom. A raid's grid, which lies in the very middle, fits inside too.
LEFT, TOP, RIGHT, BOTTOM = 236, 196, 1712, 1130
SHORE = ("M-40 690 C70 680 150 740 160 850 C168 950 120 1010 170 1110 C215 1200 330 1222 470 1216 "
         "C620 1210 720 1240 760 1320 H-40 Z")
# Tiles that lie wholly in the lake, as rows from the first one.
FIRST_SEA_ROW, SEA = 12, ("~", "~~", "~~", "~~", "~~", "~~", "~~~", "~~~~~")


def at(row, column):
    return GRID[0] + column * CELL, GRID[1] + row * CELL


def across(row, first, last):
    return (*at(row + 0.5, first), *at(row + 0.5, last))


AVENUE = at(0, 15.5)[0]
ROADS = [(AVENUE, TOP, AVENUE, HEIGHT + 30), across(5, 3, 28), (LEFT, at(8.5, 0)[1], WIDTH + 30, at(8.5, 0)[1]),
         across(12, 8, 28)]


def on_road(x, y, margin):
    return any(left - margin < x < right + margin and top - margin < y < bottom + margin
               for left, top, right, bottom in ROADS)


def roads(dice):
    course = "".join("M{} {} L{} {}".format(*road) for road in ROADS)
    stones = []
    for left, top, right, bottom in ROADS:
        for step in range(14, int(right - left + bottom - top), 24):
            aside = dice.uniform(-7, 7)
            x, y = (left + step, top + aside) if top == bottom else (left + aside, top + step)
            stones.append(rect(x - 7, y - 4, dice.uniform(10, 17), dice.uniform(6, 9), dice.choice(("#F0E2B8", "#CDB27C")),
                               3, opacity=0.75))
    return [line(course, "#7E9448", 42, opacity=0.45), line(course, RUT, 35), line(course, ROAD, 31), stones]


def square(dice):
    """The paved ground before the hall."""
    x, y = at(7.95, 12.75)
    width, height, kerb, courses = 5.5 * CELL, 4.9 * CELL, 10, 9
    slab, course = (width - 2 * kerb) / 6, (height - 2 * kerb) / courses
    slabs = [rect(slab * (column - row % 2 / 2) + 1, course * row + 1, slab - 2, course - 2,
                  dice.choice(("#EDE2C2", "#E6D9B6", "#E0D2AE")), 3) for row in range(courses) for column in range(7)]
    return [rect(x + 2, y + 4, width, height, INK, 8, opacity=0.16), rect(x, y, width, height, "#D3C7AE", 8, 2, "#8A7654"),
            rect(x + kerb, y + kerb, width - 2 * kerb, height - 2 * kerb, "#C4B28A", 0, 2, "#A8946A"),
            Drawing(width - 2 * kerb, height - 2 * kerb, slabs).clipped(x + kerb, y + kerb),
            [rect(u - 8, v - 8, 16, 16, paint("stone"), 3, 1.6, LAND_INK)
             for u in (x + 6, x + width - 6) for v in (y + 6, y + height - 6)]]


def meadow(dice):
    def spots(count, margin):
        places = ((dice.randint(0, WIDTH), dice.randint(TOP, HEIGHT)) for _ in range(count))
        return [place for place in places if not on_road(*place, margin)]

    patches = [ellipse(x, y, dice.randint(50, 130), dice.randint(12, 28), *dice.choice(((WHITE,), ("#5E8A3C",))),
                       opacity=0.09) for x, y in spots(150, 0)]
    lawn = [rect(*at(row, column), CELL, CELL, WHITE, opacity=0.05)
            for row in range(2, 18) for column in range(2, 28) if (row + column) % 2]
    border = rect(*at(2, 2), 26 * CELL, 16 * CELL, "#FFFFFF0C", 10, 2.5, "#7E9448", stroke_dasharray="10 9", opacity=0.7)
    return [rect(0, 0, WIDTH, HEIGHT, gradient("#BCCB7E", "#AEC272", "#9FB766")), patches, lawn, border,
            [tuft(*place) for place in spots(330, 28)],
            [flowers(*place, dice, dice.choice(("#FFF6DC", "#F7A8B4", "#FFE27A"))) for place in spots(70, 38)],
            [pebble(*place) for place in spots(26, 32)]]


def mountains(dice):
    def ridge(foot, colours, rise):
        peaks = "".join(f" q{width * 0.3} {-up} {width * 0.5} {-up} t{width * 0.5} {up}"
                        for width, up in ((dice.randint(130, 240), dice.randint(*rise)) for _ in range(15)))
        return path(f"M{-dice.randint(10, 90)} {foot}{peaks} v60 H-90 Z", gradient(*colours, colours[-1] + "00"))

    return [rect(0, 0, WIDTH, 150, gradient("#F8EBC8", "#E9E6BE", "#E9E6BE00")),
            ridge(78, ("#9DBDB4", "#B5CDB6"), (35, 75)), ridge(122, ("#5F9A8E", "#8DB692"), (40, 85))]


def lake(dice):
    lilies = [[ellipse(x, y, 13, 8, paint("leaf"), 1.5, LAND_INK), bloom and circle(x + 3, y - 4, 4.5, "#F7A8B4", 1.2)]
              for x, y, bloom in ((112, 800, 1), (92, 778, 0), (112, 1090, 0), (128, 1116, 1), (380, 1250, 1),
                                  (412, 1262, 0), (590, 1256, 0))]
    return [line(SHORE, LAND_INK, 34, opacity=0.5), line(SHORE, SAND, 30),
            path(SHORE, gradient("#8CC6C0", "#5CA3AC"), 2.5, "#6B5A44"), lilies, boat().centred(74, 980, 1.1)]


def fields():
    def plot(x, y, width, colour):
        furrows = "".join(f"M{x + 10} {y + step} h{width - 20}" for step in range(12, 62, 11))
        return [rect(x, y, width, 68, colour, 8, 2, "#8A7440"),
                line(furrows, "#5E8A3C", 4, stroke_dasharray="1 8", opacity=0.8)]

    return [plot(1070 + 166 * index, 1202, 154, colour)
            for index, colour in enumerate(("#E6CB72", "#C9D37E", "#D9B97A", "#E6CB72"))]


def rampart(left, right, foot):
    """A stretch of wall that runs across the picture."""
    count = round((right - left) / 30)
    step = (right - left) / count
    merlons = f" h{step / 4} v-10 h{step / 2} v10 h{step / 4}" * count
    joints = "".join(f"M{left} {foot - rise} H{right}" + "".join(f"M{x} {foot - rise} v12"
                                                                  for x in range(int(left) + 8 + rise, int(right), 30))
                     for rise in (12, 24))
    return [rect(left, foot - 2, right - left, 9, INK, opacity=0.2),
            path(f"M{left} {foot} V{foot - 36}{merlons} V{foot} Z", paint("stone"), 2, LAND_INK),
            line(joints, LAND_INK, 1.1, opacity=0.28)]


def side_wall(x, top, bottom):
    merlons = [rect(x + edge, y, 8, 14, "#DCD6CA", 1, 1.4, LAND_INK)
               for y in range(int(top), int(bottom) - 14, 26) for edge in (0, 22)]
    return [rect(x + 30, top, 8, bottom - top, INK, opacity=0.18),
            rect(x, top, 30, bottom - top, "#B7AE9F", 0, 2, LAND_INK), merlons]


def tower(x, foot, gate=False):
    half = 58 if gate else 32
    roof = f"M{-half - 12} -78 Q{-half + 10} -80 {-half * 0.5} -108 H{half * 0.5} Q{half - 10} -80 {half + 12} -78 " \
           f"Q{half} -68 {half - 8} -70 H{-half + 8} Q{-half} -68 {-half - 12} -78 Z"
    return group(ellipse(4, 2, half + 10, 7, INK, opacity=0.22),
                 gate and [flag(side * (half + 6), -30, 78, side, paint("cinnabar")) for side in (-1, 1)],
                 polygon([(-half - 3, 0), (-half + 3, -50), (half - 3, -50), (half + 3, 0)], paint("stone"), 2, LAND_INK),
                 line(f"M{-half} -16 H{half} M{-half + 2} -33 H{half - 2}", LAND_INK, 1.1, opacity=0.3),
                 rect(-half + 10, -72, 2 * half - 20, 22, paint("plaster"), 0, 1.8, LAND_INK),
                 [rect(post - 2.5, -72, 5, 22, paint("redWood"), 0, 1.2, LAND_INK)
                  for post in (-half + 12, 0, half - 12)],
                 path(roof, paint("roofGold" if gate else "roofSlate"), 2, LAND_INK),
                 rod(f"M{-half * 0.55} -109 H{half * 0.55}", "#DDAE54", 3),
                 gate and [path("M-20 0 V-22 Q-20 -42 0 -42 Q20 -42 20 -22 V0 Z", paint("redWood"), 2, LAND_INK),
                           line("M0 -42 V0", LAND_INK, 1.4), [circle(u, -18, 2.4, "#F6CF6E", 1) for u in (-6, 6)]],
                 x=x, y=foot)


def walls():
    gap = at(8.5, 0)[1]
    foot = BOTTOM + 50
    return [rampart(LEFT - 16, RIGHT + 16, TOP), side_wall(LEFT - 30, TOP, foot - 30),
            side_wall(RIGHT, TOP, gap - 30), side_wall(RIGHT, gap + 30, foot - 30), rampart(LEFT - 16, RIGHT + 16, foot),
            [tower(x, y + 4) for x in (LEFT - 15, RIGHT + 15) for y in (TOP, foot)],
            tower(RIGHT + 15, gap - 24), tower(AVENUE, TOP + 4, True), tower(AVENUE, foot + 4, True)]


def woods(dice, count, left, top, right, bottom, kinds):
    trees = []
    for _ in range(count * 6):
        x, y = dice.randint(left, right), dice.randint(top, bottom)
        if len(trees) < count and not on_road(x, y - 20, 50) and all(math.hypot(x - u, y - v) > 38 for v, u in trees):
            trees.append((y, x))
    return [dice.choice(kinds).centred(x, y - 32, dice.uniform(0.95, 1.3)) for y, x in sorted(trees)]


def land():
    dice = random.Random(15)
    pine, tree = kit("tree-pine"), kit("building-18")
    peach = blossom("#FFD9DE", "#E58AA2")
    return Drawing(WIDTH, HEIGHT, meadow(dice), mountains(dice), roads(dice), square(dice), lake(dice), fields(),
                   woods(dice, 46, 0, 138, WIDTH, 168, [pine, pine, pine, kit("tile-hill")]),
                   woods(dice, 34, 10, 220, 170, 560, [pine, pine, tree, crag()]),
                   woods(dice, 60, RIGHT + 74, 220, WIDTH - 10, 1270, [pine, pine, tree, peach]),
                   walls(), woods(dice, 4, 810, 1240, 950, 1276, [peach]))


def glitter(frame):
    """A tile of the lake's moving light; the water itself is in the picture of the land."""
    def ripple(x, y, phase):
        turn = 2 * math.pi * (frame / 8 + phase)
        return line(f"M{x + 3 * math.sin(turn):.1f} {y} q5 -5 10 0 t10 0", RIPPLE, 2, opacity=0.45 + 0.4 * math.cos(turn))

    return Drawing(TILE, TILE, ripple(8, 18, 0), ripple(34, 48, 0.5))


def campfire(frame):
    sway = 3 * math.sin(math.pi * frame / 3)
    flame = f"M14 40 Q8 26 {20 + sway:.1f} 16 Q21 22 24 20 Q{24 - sway:.1f} 10 {27 + sway:.1f} {3 + frame % 2 * 4} Q42 24 34 40 Z"
    return Drawing(48, 52, ellipse(24, 45, 21, 5, INK, opacity=0.25), rod("M8 46 L40 39 M8 39 L40 46", "#94642F", 4),
                   path(flame, paint("fire"), 1.6, LAND_INK), ellipse(24, 34, 5, 6 + frame % 2, "#FFF3B0"))


def surf(frame):
    swell = math.sin(math.pi * frame / 8)
    return Drawing(96, 24, line(f"M6 {18 - 9 * swell:.1f} q11 -7 21 0 t21 0 t21 0 t21 0", WHITE, 2.6, opacity=0.85 * swell))


def butterfly(colour, spread):
    wing = [path("M0 0 Q6 -15 14 -10 Q16 -2 3 1 Q13 3 10 10 Q3 12 0 2 Z", colour, 1.3), circle(9, -6, 2, WHITE)]
    return Drawing(36, 32, [group(wing, x=18, y=16, scale=(side * spread, 1)) for side in (-1, 1)],
                   line("M18 10 V22", INK, 2.4))


def frog(puff):
    return Drawing(40, 32, ellipse(10, 19, 3 + puff, 2 + puff, "#FFF6DC", 1.2),
                   path("M6 14 Q8 6 18 8 Q34 10 34 26 H12 Q14 20 6 14 Z", paint("leaf"), 1.6),
                   ellipse(28, 23, 7, 5, paint("leaf"), 1.4), circle(14, 8, 3.6, WHITE, 1.3), circle(13, 8, 1.5, INK))


def geese(frame):
    """A skein seen from above, heading down."""
    def goose(x, y, phase):
        beat = math.cos(2 * math.pi * (frame / 11 + phase))
        reach, sweep = 19 + 6 * beat, -9 - 4 * beat
        wing = path(f"M0 4 Q{reach * 0.6:.1f} 7 {reach:.1f} {sweep:.1f} Q{reach * 0.5:.1f} -3 0 -5 Z", "#F4F0E6", 1.3, LAND_INK)
        return group(wing, group(wing, scale=(-1, 1)), rod("M0 4 V16", "#8A7A66", 2.2, 1),
                     ellipse(0, -2, 4, 10, "#DCD6CA", 1.3, LAND_INK), path("M-2 17 H2 L0 23 Z", "#F29A2E", 1), x=x, y=y)

    return Drawing(170, 120, [goose(85 + 29 * place, 92 - 34 * abs(place), 0.13 * place) for place in range(-2, 3)])


picture(MAP, land())
# The anchor serves the picture and the smaller grid alike, and so shifts one against the other.
anchor = (0.5 + SHIFT[0] / 480, 0.5 - SHIFT[1] / 320)
offset = (round(WIDTH * (anchor[0] - 0.5)), round(HEIGHT * (anchor[1] - 0.5)))
screen(f"500 sprite image={MAP} scale=0.8 anchor={anchor[0]},{anchor[1]} at=50%{offset[0]:+},50%{offset[1]:+}")
screen(f"501 place at=50%{SHIFT[0]:+},50%{-SHIFT[1]:+}")

sea_rows = [""] * FIRST_SEA_ROW + list(SEA)
tile_map("scene/map/home.tmx", dict(zip("~1234567", map(glitter, range(8)))), {
    "Till-Sea": "\n".join(row.ljust(WIDTH // TILE, ".") for row in sea_rows),
    "props": [prop("gouhuo", AVENUE + side * 96 - 24, BOTTOM + 46, 48, 52) for side in (-1, 1)] + [
        prop("gouhuo", 110, 590, 48, 52), prop("wave", 20, 716, 96, 24), prop("wave", 450, 1236, 96, 24),
        prop("wave", 112, 850, 24, 96, rotation=90), prop("leftqingwa", 94, 1066, 35, 28),
        prop("feihonghudie", *at(9, 9), 190, 130, scale=0.7), prop("feilanhudie", *at(14, 16), 260, 120, scale=0.7),
        prop("feilanhudie", *at(2, 19), 160, 120, scale=0.7)]})

sheet("scene/animate/gouhuo.plist", animations={"gouhuo_animate": (0.12, [campfire(frame) for frame in range(6)])})
sheet("scene/animate/wave.plist", animations={"wave_animate": (0.2, [surf(frame) for frame in range(8)])})
sheet("scene/animate/qingwa.plist", animations={"qingwa_left": (0.2, [frog(puff) for puff in (0, 1.5, 3.5, 1.5)])})
sheet("scene/animate/hudie.plist", animations={
    f"hudie_{name}fei_animate": (0.08, [butterfly(colour, spread) for spread in (1, 0.65, 0.3, 0.65)])
    for name, colour in (("hong", "#F2774A"), ("lan", "#5DB4F2"))})
sheet("ui/layers/HomeLayer/animation/dayan.plist", {f"0100{10 + frame}.png": geese(frame) for frame in range(11)})
