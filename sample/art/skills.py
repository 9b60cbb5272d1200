"""Skill icons: one cream sign on a coloured ground in a bronze rim."""

from .drawing import Drawing, kit
from .lettering import label
from .shapes import INK, WHITE, circle, group, line, paint, path, polygon, rect, rod, star
from .weapons import WEAPONS

SIZE = 88
RIM = 6
PALE, YELLOW, RED = "#FFF8E0", "#FFD65A", "#CB3F28"


def _from_kit(name):
    """The sign of a finished icon: what lies between its two grounds and its gloss."""
    *_, rest = kit(f"skill-{name}").body.split("/>", 2)
    return rest[:rest.rindex("<path")]


def _stroke(outline, colour=PALE, width=4.6):
    return rod(outline, colour, width, 1.8)


def _weapon(name, turn=45, x=44):
    return group(group(WEAPONS[name](PALE), y=13), x=x, y=44, scale=1.3, turn=turn)


def _arrow(x, y, scale=1):
    return group(_stroke("M-24 0 H14", width=3.2), path("M12 -8 L30 0 L12 8 Z", PALE, 2),
                 path("M-30 -7 H-22 L-16 0 L-22 7 H-30 L-25 0 Z", YELLOW, 1.6), x=x, y=y, turn=-45, scale=scale)


def _drop(x, y, scale, colour):
    return group(path("M0 -28 Q22 0 20 10 Q17 28 0 28 Q-17 28 -20 10 Q-22 0 0 -28 Z", colour, 2.2 / scale), x=x, y=y,
                 scale=scale)


HEART = "M44 73 Q10 50 15 30 Q22 12 44 29 Q66 12 73 30 Q78 50 44 73 Z"
SHIELD = "M44 12 L72 22 Q74 56 44 76 Q14 56 16 22 Z"
SIGNS = {name: _from_kit(name) for name in ("thrust", "slash", "fire", "guard", "heal", "storm", "army", "swift")} | {
    "burst": [star(44, 44, 33, 15, PALE, 2.2, points=8), star(44, 44, 17, 8, YELLOW, 1.5, points=8)],
    "arrows": [_arrow(34, 36, 0.9), _arrow(54, 54, 0.9)],
    "target": [circle(40, 48, 26, PALE, 2.2), circle(40, 48, 17, RED, 1.5), circle(40, 48, 9, PALE, 1.5),
               group(_arrow(0, 0, 0.75), x=56, y=32, turn=180)],
    "roar": [star(44, 44, 37, 26, PALE, 2.2, points=12), label("喝", 44, 44, 36, RED, bold=True)],
    "whirl": _stroke("M44 44 q7 -3 5 -9 q-9 -8 -17 3 q-5 15 11 19 q20 1 21 -19 q-4 -22 -26 -20 q-24 7 -21 30 "
                     "q5 25 33 24", width=5.4),
    "broken": [path(SHIELD, PALE, 2.4),
               polygon([(47, 13), (36, 34), (47, 44), (37, 58), (44, 76), (45, 59), (57, 43), (46, 33), (54, 16)],
                       INK)],
    "wave": [path("M12 60 Q14 22 46 18 Q68 18 68 36 Q58 28 50 36 Q46 54 76 56 V62 Z", PALE, 2.2),
             _stroke("M14 71 q7.5 -7 15 0 t15 0 t15 0 t15 0", "#9ADCF5", 3.6)],
    "skull": [path("M30 58 Q16 52 18 36 Q22 14 44 14 Q66 14 70 36 Q72 52 58 58 V72 H30 Z", PALE, 2.2),
              [circle(x, 40, 7, INK) for x in (33, 55)], path("M44 48 l4 8 h-8 Z", INK),
              line("M39 63 v9 M49 63 v9", INK, 1.8)],
    "rift": [path(HEART, PALE, 2.2), line("M44 29 L37 41 L50 50 L41 60 L44 73", INK, 4)],
    "heart": [path(HEART, PALE, 2.2), group(path(HEART, RED, 3.4), scale=0.5, about=(44, 45))],
    "seal": [group(rect(28, 12, 32, 64, PALE, 2, 2.2), rect(32, 16, 24, 56, None, 0, 1.2, RED),
                   label("封", 44, 44, 23, RED, bold=True), turn=12, about=(44, 44))],
    "rocks": [_stroke("M14 26 L26 38 M26 14 L38 26 M46 13 L53 20", YELLOW, 3),
              polygon([(32, 42), (48, 28), (68, 35), (74, 56), (58, 73), (36, 66)], PALE, 2.2),
              line("M48 28 L50 48 L74 56 M50 48 L36 66", INK, 1.4, opacity=0.5)],
    "gourd": kit("item-gourd").centred(44, 44, 0.92),
    "lamp": [path("M44 10 Q60 30 52 42 Q44 48 36 42 Q28 30 44 10 Z", YELLOW, 2),
             path("M18 46 H70 Q66 60 49 62 V68 L60 75 H28 L39 68 V62 Q22 60 18 46 Z", PALE, 2.2)],
    "blood": [_drop(38, 46, 1, PALE), _drop(38, 51, 0.5, RED), _drop(66, 26, 0.4, YELLOW)],
    "swords": [_weapon("sword"), _weapon("sword", -45)],
    "stakes": [[_weapon("spear", 20, x) for x in (28, 44, 60)], _stroke("M14 60 H70", YELLOW, 4)],
    "counter": [_stroke("M26 68 H48 Q70 66 68 48 Q66 32 48 32 H32", width=8),
                path("M36 15 L12 32 L36 49 Z", PALE, 2.2)],
    "chase": [path(f"M{x} 20 h13 l20 24 l-20 24 h-13 l20 -24 Z", colour, 2.2)
              for x, colour in ((15, YELLOW), (41, PALE))],
    "moon": [path("M50 14 A30 30 0 1 0 74 54 A25 25 0 0 1 50 14 Z", PALE, 2.2), star(64, 28, 11, 4.5, YELLOW, 1.6)],
    "crown": [path("M20 64 L13 26 L31 41 L44 16 L57 41 L75 26 L68 64 Z", PALE, 2.2), rect(19, 62, 50, 9, YELLOW, 3, 2),
              circle(44, 48, 5, RED, 1.5)],
    "peaks": [path("M40 70 L60 30 L78 70 Z", YELLOW, 2.2), path("M10 70 L36 16 L62 70 Z", PALE, 2.2),
              line("M26 38 l6 6 l5 -7 l5 7 l5 -5", INK, 1.6)],
    "boat": [path("M42 12 Q68 26 64 50 H42 Z", PALE, 2.2), path("M37 22 Q22 34 22 50 H37 Z", YELLOW, 2),
             path("M12 55 H76 Q70 73 56 73 H32 Q18 73 12 55 Z", PALE, 2.2)],
    "balance": [circle(44, 44, 29, PALE, 2.2),
                path("M44 15 A29 29 0 0 1 44 73 A14.5 14.5 0 0 1 44 44 A14.5 14.5 0 0 0 44 15 Z", INK),
                circle(44, 29.5, 4.5, INK), circle(44, 58.5, 4.5, PALE)],
    "book": [path("M44 26 Q28 16 12 22 V64 Q28 58 44 68 Q60 58 76 64 V22 Q60 16 44 26 Z", PALE, 2.2),
             line("M44 26 V68", INK, 1.8),
             line("M20 30 v24 M28 29 v24 M36 32 v16 M52 32 v24 M60 29 v24 M68 30 v14", INK, 1.6, opacity=0.5)],
    "coin": [circle(44, 44, 29, PALE, 2.2), circle(44, 44, 22, YELLOW, 1.4), rect(36, 36, 16, 16, INK, 1)],
    "stall": [line("M19 42 V74 M69 42 V74", INK, 7), line("M19 42 V74 M69 42 V74", YELLOW, 3.5),
              rect(12, 56, 64, 12, YELLOW, 2, 2), path("M18 16 H70 L78 40 H10 Z", PALE, 2.2),
              [path(f"M{x} 40 h13.6 v3 a6.8 6.8 0 0 1 -13.6 0 Z", colour, 2)
               for x, colour in ((10, PALE), (23.6, RED), (37.2, PALE), (50.8, RED), (64.4, PALE))]],
    "rise": [path("M44 12 L72 42 H56 V60 H32 V42 H16 Z", PALE, 2.2), rect(32, 65, 24, 8, YELLOW, 1, 2)],
}


def framed(ground, *parts):
    """`ground` is red for harm, blue for weather, green for healing, gold for command or violet for speed."""
    return Drawing(SIZE, SIZE, rect(1, 1, 86, 86, paint("bronze"), 11, 2),
                   rect(5.5, 5.5, 77, 77, paint("s" + ground.capitalize()), 8, 1.6), parts,
                   line("M12 8.5 H76", WHITE, 1.8, opacity=0.5))


def icon(sign, ground):
    return framed(ground, SIGNS[sign])


# By the number of heads: their scale and places
HUDDLES = {2: (0.72, ((29, 38), (59, 51))), 3: (0.62, ((44, 30), (26, 56), (62, 56))),
           5: (0.5, ((31, 27), (57, 27), (22, 56), (66, 56), (44, 59)))}


def companions(ground, heads):
    scale, places = HUDDLES[len(heads)]
    huddle = Drawing(SIZE - 2 * RIM, SIZE - 2 * RIM,
                     [head.centred(x - RIM, y - RIM, scale) for head, (x, y) in zip(heads, places)])
    return framed(ground, huddle.clipped(RIM, RIM))
