"""Battlefields, and the stages' markers on the campaign's maps."""

import random

from .buildings import flag
from .drawing import Drawing, kit
from .shapes import INK, LAND_INK, WHITE, ellipse, line, paint, path, polygon, radial, rect, rod

TILE = 64
WATER, RIPPLE, SAND, ROAD, RUT = "#6DB1B4", "#D5EFEA", "#E6D39C", "#DFC794", "#B9995F"
ORNAMENTS = ("0", "0", "0", "1", "1", "2", "3", "0")
VIGNETTE = rect(0, 0, 960, 640, radial(*[INK + "00"] * 4, INK + "18"))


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
    """Where a road crosses the field, each side has a tent beside its end."""
    right = (len(grid[0]) - 0.5) * TILE
    return [kit(part).centred(x, (row - 0.5) * TILE, 0.62)
            for row, signs in enumerate(grid) if signs[0] == signs[-1] == "="
            for part, x in (("building-17-wei", TILE / 2), ("building-17-shu", right))]


def battlefield(grid):
    """Rows of signs: "," grass, "=" road, "#" bridge, "~" water, "T" forest, "n" hill, "A" crag."""
    dice = random.Random("".join(grid))
    cells = [(column * TILE, row * TILE, sign) for row, signs in enumerate(grid) for column, sign in enumerate(signs)]
    grass = [kit(f"tile-grass{dice.choice(ORNAMENTS)}{'b' * ((x + y) // TILE % 2)}").at(x, y) for x, y, _ in cells]
    scenery = {"T": kit("tile-forest"), "n": kit("tile-hill"), "A": crag()}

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
        return sign in scenery and scenery[sign].at(x + dice.randint(-4, 4), y, size, about=(TILE / 2, TILE))

    return Drawing(len(grid[0]) * TILE, len(grid) * TILE, grass, _ribbon(grid, "=#", (RUT, 58), (ROAD, 55)),
                   _ribbon(grid, "~#", (SAND, TILE + 2), ("#6B5A44", 50), (WATER, 47)),
                   [detail(*cell) for cell in cells], _camps(grid))


def boat():
    return Drawing(80, 70, path("M38 4 Q64 14 60 44 H38 Z", paint("paper"), 2, LAND_INK),
                   line("M38 16 H54 M38 26 H59 M38 35 H60", LAND_INK, 1.2, opacity=0.5),
                   rod("M38 2 V50", "#A8733C", 2.4),
                   path("M2 42 Q40 56 78 42 Q70 66 54 66 H26 Q10 66 2 42 Z", paint("wood"), 2, LAND_INK),
                   line("M12 54 Q40 62 68 54", "#CB3F28", 3))


def sunlit_patches(dice, top):
    """For a land that fills the screen below `top`."""
    return [ellipse(dice.randint(0, 960), dice.randint(top, 640), dice.randint(40, 110), dice.randint(10, 24), WHITE,
                    opacity=0.1) for _ in range(24)]


LANDMARKS = {"plain": kit("building-17").scaled(0.72), "forest": Drawing(64, 84, kit("tile-forest").at(0, 20)),
             "pass": kit("building-15").scaled(0.78),
             "river": kit("building-09").scaled(0.75), "cliffs": boat()}


def stage_marker(field, foe, last):
    """The foe's figure before a landmark of the field; the last stage of a chapter has a red ground and flags."""
    landmark = LANDMARKS[field]
    return Drawing(132, 116, ellipse(66, 97, 62, 17, INK, opacity=0.3), ellipse(66, 93, 60, 17, paint("bronze"), 2),
                   ellipse(66, 91, 54, 13, paint("cinnabar" if last else "leaf"), 1.2),
                   last and [flag(116, 90, 82, 1, paint("cinnabar"))],
                   landmark.at(44 - landmark.width / 2, 94 - landmark.height), foe.centred(84, 62, (-1.2, 1.2)))
