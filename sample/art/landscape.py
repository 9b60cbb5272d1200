"""Battlefields, and the stages' markers on the campaign's maps."""

import random
from typing import NamedTuple

from .buildings import flag
from .drawing import Drawing, kit
from .lettering import label
from .shapes import INK, LAND_INK, WHITE, circle, ellipse, gradient, group, line, paint, path, polygon, radial, rect, rod

TILE = 64
WATER, RIPPLE, SAND, ROAD, RUT = "#6DB1B4", "#D5EFEA", "#E6D39C", "#DFC794", "#B9995F"
VIGNETTE = rect(0, 0, 960, 640, radial(*[INK + "00"] * 4, INK + "18"))


class Climate(NamedTuple):
    """The colours of a battlefield. Pairs run from light to dark."""
    ground: tuple
    tuft: str
    flower: str
    crown: tuple  # of the broad-leaved trees
    hill: tuple
    water: str = WATER


CLIMATES = {
    "spring": Climate(("#C2D184", "#9FB766"), "#6F8F45", "#FFD9E0", ("#FFD9E0", "#EC849F"), ("#5FA3A0", "#86B47E")),
    "loess": Climate(("#E3CF98", "#C9AB6E"), "#9A8446", "#FFF6DC", ("#FBE070", "#D9A02A"), ("#6F9484", "#BFA56E"), "#86B5AA"),
    "summer": Climate(("#A9CC82", "#7BAE68"), "#4F8444", "#FFF6DC", ("#A9C96A", "#44702F"), ("#2C7592", "#5FAE7C"), "#5FAABA"),
    "autumn": Climate(("#DCCB7C", "#BBA354"), "#8F7A34", "#E2672E", ("#F2A04A", "#C8402A"), ("#5A8484", "#C29A54"), "#7FB0A8"),
    "dusk": Climate(("#CDAE78", "#9C9460"), "#73683A", "#F8C070", ("#E2783C", "#9C2E22"), ("#9A4230", "#D4824E"), "#4F8C9C"),
}


def blossom(light, dark):
    return kit("building-18").recoloured({paint("leaf"): gradient(light, dark)})


def tuft(x, y, colour="#6C9A48"):
    return line(f"M{x - 5} {y - 7} L{x} {y} L{x + 5} {y - 7} M{x} {y} v-10", colour, 1.8, opacity=0.8)


def flowers(x, y, dice, colour):
    return [[circle(u, v, 3.4, colour), circle(u, v, 1.3, "#DB9C36")]
            for u, v in ((x + dice.uniform(-14, 14), y + dice.uniform(-8, 8)) for _ in range(3))]


def pebble(x, y):
    return [ellipse(x + 1, y + 4, 10, 3, INK, opacity=0.18),
            polygon([(x - 8, y + 4), (x - 5, y - 4), (x + 4, y - 6), (x + 9, y + 4)], paint("rock"), 1.5, LAND_INK)]


def crag():
    return Drawing(TILE, TILE, ellipse(33, 58, 32, 6, INK, opacity=0.2),
                   polygon([(0, 59), (7, 24), (17, 19), (22, 28), (27, -4), (40, -9), (48, 26), (56, 20), (64, 59)],
                           paint("stone"), 2, LAND_INK),
                   polygon([(40, -8), (47.5, 27), (56, 21), (63, 58), (36, 58), (40, 34), (34, 22)], LAND_INK,
                           opacity=0.2),
                   line("M22 28 L19 46 M48 27 L50 44 M9 40 h6 M27 46 h7", LAND_INK, 1.2, opacity=0.45),
                   line("M29 2 L26 22 M10 27 L7 42", WHITE, 2, opacity=0.6))


def _ripple(x, y):
    return line(f"M{x} {y} q5 -5 10 0 t10 0", RIPPLE, 2, opacity=0.8)


def _ribbon(grid, signs, *layers):
    """The cells that hold one of `signs`, joined into one rounded shape that runs on beyond the edges."""
    def holds(row, column):
        return grid[min(max(row, 0), len(grid) - 1)][min(max(column, 0), len(grid[0]) - 1)] in signs

    outline = ""
    for row in range(-1, len(grid) + 1):
        for column in range(-1, len(grid[0]) + 1):
            if holds(row, column):
                start = f"M{(column + 0.5) * TILE} {(row + 0.5) * TILE}"
                right, below = holds(row, column + 1), holds(row + 1, column)
                block = right and below and holds(row + 1, column + 1)
                square, links = f"h{TILE} v{TILE} h-{TILE} Z", f"h{TILE * right} {start} v{TILE * below}"
                outline += f"{start} {square if block else links}"
    return [path(outline, colour, width, colour) for colour, width in layers if outline]


def _camps(grid):
    """Where a road crosses the field, each side has a tent beside its end, and a palisade with its flag across it."""
    def camp(tent, silk):
        stakes = [path(f"M{x} 118 v-20 l4 -7 l4 7 v20 Z", paint("wood"), 1.5, LAND_INK) for x in range(-30, 18, 9)]
        return [kit(tent).centred(0, -32, 0.62), ellipse(-4, 118, 32, 5, INK, opacity=0.2),
                flag(-14, 112, 44, 1, paint(silk)), stakes, rod("M-32 108 H24", "#A8733C", 2.4)]

    right = (len(grid[0]) - 0.5) * TILE
    return [group(camp(tent, silk), x=x, y=row * TILE, scale=(side, 1))
            for row, signs in enumerate(grid) if signs[0] == signs[-1] == "="
            for tent, silk, x, side in (("building-17-wei", "wei", TILE / 2, 1), ("building-17-shu", "shu", right, -1))]


def _ground(dice, cells, width, height, climate):
    """Quiet enough for figures to stand out; a faint chequer shows the cells."""
    def spots(count):
        return [(dice.randint(0, width), dice.randint(0, height)) for _ in range(count)]

    def patch(x, y, colour):
        reach = dice.randint(60, 150)
        return ellipse(x, y, reach, reach * 0.42, radial(colour + "48", colour + "30", colour + "00"))

    return [rect(0, 0, width, height, gradient(*climate.ground)),
            [patch(*spot, dice.choice(("#FFF8C8", climate.tuft))) for spot in spots(36)],
            [rect(x, y, TILE, TILE, WHITE, opacity=0.07) for x, y, _ in cells if (x + y) // TILE % 2],
            [[tuft(x + 11 * blade, y + 4 * (blade % 2), climate.tuft) for blade in range(dice.randint(1, 3))]
             for x, y in spots(52)],
            [flowers(*spot, dice, climate.flower) for spot in spots(13)],
            [group(pebble(0, 0), x=x, y=y, scale=dice.uniform(0.6, 1), opacity=0.8) for x, y in spots(9)]]


def battlefield(grid, climate):
    """Rows of signs: "," grass, "=" road, "#" bridge, "~" water, "T" forest, "n" hill, "A" crag."""
    dice = random.Random("".join(grid) + climate.tuft)
    width, height = len(grid[0]) * TILE, len(grid) * TILE
    cells = [(column * TILE, row * TILE, sign) for row, signs in enumerate(grid) for column, sign in enumerate(signs)]
    pine, tree = kit("tree-pine"), blossom(*climate.crown)
    woods = [kit("tile-forest"), Drawing(TILE, TILE, pine.at(26, -18, 0.8), tree.centred(24, 32, 0.95)),
             Drawing(TILE, TILE, tree.centred(18, 14, 0.8), tree.centred(42, 34, 0.9))]
    scenery = {"T": [woods[0], *woods], "n": [kit("tile-hill").recoloured({paint("hill"): gradient(*climate.hill)})],
               "A": [crag(), Drawing(TILE, TILE, crag().at(14, 6, 0.85), crag().at(-4, 24, 0.62)),
                     crag().plus(pine.at(36, 26, 0.52))]}
    shores = [(x, y) for x, y, sign in cells if sign != "~"]

    def open_water(x, y):
        return all(max(abs(x - u), abs(y - v)) > TILE for u, v in shores)

    def detail(x, y, sign):
        if sign == "~":
            return [(x + y) // TILE % 2 and open_water(x, y) and rect(x, y, TILE, TILE, WHITE, opacity=0.05),
                    _ripple(x + dice.randint(14, 30), y + dice.randint(18, 48))]
        if sign == "=":
            return line(f"M{x + dice.randint(4, 40)} {y + 22} h9 M{x + dice.randint(4, 50)} {y + 42} h8", RUT, 2.4,
                        opacity=0.7)
        if sign == "#":
            return kit("tile-bridge").at(x, y)
        size = (dice.uniform(1, 1.15), dice.uniform(0.78, 1.15))
        return sign in scenery and dice.choice(scenery[sign]).at(x + dice.randint(-5, 5), y + dice.randint(-5, 3), size,
                                                                 about=(TILE / 2, TILE))

    return Drawing(width, height, _ground(dice, cells, width, height, climate), _ribbon(grid, "=#", (RUT, 59), ("#EBD8A8", 54)),
                   _ribbon(grid, "~#", (SAND, TILE + 2), ("#6B5A44", 50), (climate.water, 47)),
                   [detail(*cell) for cell in cells], _camps(grid), VIGNETTE)


def boat():
    return Drawing(80, 70, path("M38 4 Q64 14 60 44 H38 Z", paint("paper"), 2, LAND_INK),
                   line("M38 16 H54 M38 26 H59 M38 35 H60", LAND_INK, 1.2, opacity=0.5),
                   rod("M38 2 V50", "#A8733C", 2.4),
                   path("M2 42 Q40 56 78 42 Q70 66 54 66 H26 Q10 66 2 42 Z", paint("wood"), 2, LAND_INK),
                   line("M12 54 Q40 62 68 54", "#CB3F28", 3))


LANDMARKS = {"plain": kit("building-17").scaled(0.72), "forest": Drawing(64, 84, kit("tile-forest").at(0, 20)),
             "pass": kit("building-15").scaled(0.78),
             "river": kit("building-09").scaled(0.75), "cliffs": boat()}


def _dais(ground):
    return [ellipse(66, 97, 62, 17, INK, opacity=0.3), ellipse(66, 93, 60, 17, paint("bronze"), 2),
            ellipse(66, 91, 54, 13, paint(ground), 1.2)]


def stage_marker(field, foe):
    """The foe's figure before a landmark of the field."""
    landmark = LANDMARKS[field]
    return Drawing(132, 116, _dais("leaf"), landmark.at(44 - landmark.width / 2, 94 - landmark.height),
                   foe.centred(84, 62, (-1.2, 1.2)))


def boss_marker(sign, cloth):
    """The headquarters of a chapter's last foe: tents around his banner, guards beside it."""
    tent = kit("building-17")
    banner = [rod("M66 2 V92", "#A8733C", 3), rod("M46 12 H86", "#A8733C", 2.6),
              path("M49 12 H83 V62 L66 54 L49 62 Z", paint(cloth), 2.2, LAND_INK),
              path("M53 16 H79 V55 L66 49 L53 55 Z", None, 1.4, "#FFD65A"),
              label(sign, 66, 33, 25, "#FFE7A0"), circle(66, 2, 4, paint("bronze"), 1.4)]
    return Drawing(132, 116, _dais("cinnabar"), flag(16, 90, 70, -1, paint(cloth)), flag(116, 90, 70, 1, paint(cloth)),
                   tent.at(14, 34, 0.62), tent.at(68, 34, 0.62), banner)
