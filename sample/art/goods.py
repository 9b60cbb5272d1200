"""Icons of the things in a bag: 80 x 80, without a background."""

from . import weapons, widgets
from .drawing import Drawing, kit
from .lettering import label
from .shapes import (BRONZE, CREAM, GOLD, INK, STEEL, WHITE, circle, ellipse, gradient, group, line, paint, path,
                     polygon, rect, rod, star)

SIZE = 80
# By quality, from white to violet
METALS = (paint("rock"), STEEL, gradient("#E4F6FF", "#7FC0EA", "#3A78B5"), gradient("#FFF6C4", "#F7C544", "#C0801E"))
CLOTHS = ("#8D5B32", "#2E7552", "#2F5F93", "#AE3527")
COATS = (("#D3A45C", "#7A5428"), ("#A9653A", "#5B3320"), ("#F1ECE2", "#9AA3A8"), ("#D2452C", "#3A1D0E"))
FEATHERS = (paint("roofThatch"), "#FBFAF4", gradient("#7FC0EA", WHITE, WHITE), gradient("#E2452C", "#FFC060", CREAM))
BOOK_TITLES = ("论语", "六韬", "新书", "兵法")


def icon(*parts):
    return Drawing(SIZE, SIZE, parts)


def resource(name):
    return icon(kit(f"res-{name}").centred(40, 40, 2.1))


def medal(sign, colour):
    return icon(widgets.disc(60, colour).centred(40, 41), label(sign, 40, 38, 30, CREAM, 2))


def named(thing, name):
    """With its name on a tag: some lists show only icons, and at half this size."""
    return icon(thing.centred(40, 56, 0.95), rect(2.5, 1, 75, 37, "#45201A", 6, 1.6, widgets.DULL_BRONZE),
                label(name, 40, 19, 34.5, "#FFE7B0", bold=True))


def _slanted(shapes, middle, scale):
    return group(group(shapes, y=-middle), x=40, y=40, scale=scale, turn=45)


def mallet():
    return icon(_slanted(weapons.mallet(), -12, 1.6))


def shard(colour):
    return icon(widgets.glow(76, colour).centred(40, 40),
                polygon([(44, 8), (63, 32), (55, 64), (32, 72), (17, 44), (26, 20)], gradient(WHITE, colour, colour),
                        2.4),
                polygon([(44, 8), (63, 32), (55, 64), (32, 72), (44, 40)], INK, opacity=0.2),
                line("M17 44 L44 40 L63 32 M44 8 V40 L32 72", INK, 1.3, opacity=0.45),
                widgets.spark(22).centred(60, 17))


def playing_cards():
    def card(face, sign, colour, turn):
        return group(rect(23, 12, 34, 50, face, 4, 2.2), rect(27, 16, 26, 42, None, 2, 1.2, colour),
                     label(sign, 40, 37, 20, colour, bold=True), x=turn / 5, y=2, turn=turn, about=(40, 62))
    return icon(card(paint("cinnabar"), "将", GOLD, -18), card(paint("paper"), "将", "#A3281A", 16))


def kite():
    return icon(line("M40 44 Q30 74 10 72", CREAM, 1.6),
                path("M34 46 L26 72 L40 58 L54 72 L46 46 Z", paint("indigo"), 2),
                path("M40 24 Q20 12 5 24 Q12 46 40 44 Q68 46 75 24 Q60 12 40 24 Z", paint("cinnabar"), 2.2),
                [circle(x, 30, 5, GOLD, 1.3) for x in (21, 59)], ellipse(40, 34, 8, 19, paint("paper"), 2),
                [circle(x, 24, 1.8, INK) for x in (36.5, 43.5)], path("M37 28 h6 l-3 5 Z", "#F29A2E", 1))


def purse(contents):
    cloth = paint("cinnabar" if contents == "gold" else "wei")
    return icon(path("M31 26 L24 12 Q32 16 38 10 Q44 16 53 12 L47 26 Q70 42 62 62 Q58 70 38 70 Q18 70 15 62 "
                     "Q8 42 31 26 Z",
                     cloth, 2.4), line("M21 48 Q22 39 30 33", WHITE, 2.2, opacity=0.5),
                rect(27, 23, 24, 6, BRONZE, 3, 1.6),
                kit(f"res-{contents}").centred(48, 54, 1.4))


def cart(load):
    return icon([kit(f"res-{load}").centred(x, y, 1.2) for x, y in ((24, 34), (48, 34), (36, 22))],
                rod("M60 48 L75 40", weapons.SHAFT, 3), path("M7 40 H65 L61 58 H11 Z", paint("wood"), 2.2),
                line("M10 49 H62", INK, 1.2, opacity=0.45), wheel(36, 60, 12))


def wheel(x, y, radius):
    return [circle(x, y, radius, paint("walnut"), 2), circle(x, y, radius * 0.68, "#4A2A1C", 1),
            star(x, y, radius * 0.75, radius * 0.15, "#D2A268", points=6), circle(x, y, radius * 0.24, BRONZE, 1)]


def present(number):
    return icon(rect(14, 32, 52, 38, paint("cinnabar"), 3, 2.4), rect(10, 23, 60, 13, paint("cinnabar"), 3, 2.4),
                rect(35, 23, 10, 47, BRONZE, 0, 1.6),
                path("M40 23 Q18 24 22 11 Q32 6 40 23 Q48 6 58 11 Q62 24 40 23 Z", BRONZE, 2),
                circle(40, 53, 13, paint("paper"), 1.8), label(str(number), 40, 53, 18, "#A3281A", bold=True))


def soul(face, colour):
    """A face, or any other drawing, in a spirit's flame."""
    return icon(path("M40 77 C4 77 4 42 17 24 Q18 32 23 33 Q22 14 42 3 Q40 17 53 24 Q58 20 58 13 C78 36 78 77 40 77 Z",
                     gradient(WHITE, colour, colour), 2.2), face.centred(40, 48, 0.72))


def _seal(tier):
    stuff = (paint("roofBrown"), STEEL, METALS[3], gradient("#E2F7E4", "#7FCB9C", "#348A62"))[tier]
    return [path("M28 40 Q20 22 30 13 Q40 6 50 13 Q60 22 52 40 H45 Q50 24 40 21 Q30 24 35 40 Z", stuff, 2.2),
            path("M22 35 H58 L66 44 H14 Z", stuff, 2.2), rect(14, 44, 52, 25, stuff, 2, 2.4),
            rect(14, 64, 52, 6, "#CB3F28", 2, 1.8),
            line("M22 59 v-9 h9 v5 h-4 M36 50 h8 v9 h-8 Z M58 59 v-9 h-9 v5 h4", INK, 1.4, opacity=0.55)]


def _book(tier):
    title = BOOK_TITLES[tier]
    return kit("item-book").recoloured({"#2F5F93": CLOTHS[tier], "兵": title[0], "法": title[1]})


def _horse(tier):
    return kit("item-horse").recoloured(dict(zip(COATS[1], COATS[tier])) | ({"#CB3F28": GOLD} if tier == 3 else {}))


def _plated(name):
    return lambda tier: kit(name).recoloured({STEEL: METALS[tier] if tier else paint("roofBrown")})


def _armed(shapes, middle, scale, finishes=METALS):
    """`shapes` names one weapon, or one for each tier."""
    names = shapes.split()
    return lambda tier: _slanted(weapons.WEAPONS[names[tier % len(names)]](finishes[tier]), middle, scale)


# By EquipType
_GEAR = {
    0: lambda tier: (_armed("sabre", -13, 1.65) if tier < 3 else _armed("glaive", -12, 1.4))(tier),
    1: _armed("spear spear serpent halberd", -13, 1.4),
    2: _armed("sword", -13, 1.75),
    4: _armed("axe", -11, 1.45),
    6: lambda tier: kit("item-bow").recoloured({"#B5552B": CLOTHS[tier], STEEL: METALS[tier]}),
    7: _armed("fan", -14, 1.85, FEATHERS),
    8: _armed("crossbow", -13, 1.6),
    9: _plated("item-armor"),
    10: _horse,
    11: _book,
    12: _seal,
    13: _plated("item-helm"),
}


def gear(kind, quality):
    """Better pieces are of nobler stuff, and glint."""
    glints = [widgets.spark(size).centred(x, y) for x, y, size in ((16, 16, 22), (66, 62, 16))[:max(0, quality - 2)]]
    return icon(_GEAR[kind](quality - 1), glints)
