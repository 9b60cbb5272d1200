"""The city's buildings as they grow, and their ruins. They are drawn at twice their size in the city."""

from .drawing import Drawing, kit
from .shapes import GOLD, INK, LAND_INK, circle, ellipse, group, line, paint, path, polygon, rect, rod

# Plain; on a bronze-bound terrace with lanterns; with flags too; under gold tiles.
RANKS = 4
DETAIL = 2
HUMBLE_ROOFS = ("roofSlate", "roofGreen", "roofBrown", "roofThatch", "roofRed")
SMOKE = (48, 64)
SMOKE_FRAMES = 8


def flag(x, foot, height, side, cloth):
    """A pole whose pennant flies to the left (-1) or right (1)."""
    return group(path("M0 3 Q7 0 15 4 L10 9 L15 15 Q7 12 0 15 Z", cloth, 1.5, LAND_INK),
                 rod(f"M0 0 V{height}", "#A8733C", 1.8, 1),
                 circle(0, -1, 2.4, paint("bronze"), 1.1), x=x, y=foot - height, scale=(side, 1))


def _lantern(x, foot):
    return group(rod("M0 0 V-14", "#8E2C1E", 1.8, 1), ellipse(0, -19, 4.8, 5.6, paint("cinnabar"), 1.4),
                 ellipse(0, -19, 1.8, 4.4, "#FFD65A", opacity=0.8),
                 rect(-3, -26.5, 6, 2.6, paint("bronze"), 1, 1), x=x, y=foot)


def _terrace(width, ground):
    return [rect(1.5, ground - 3, width - 3, 6, paint("bronze"), 2, 1.5, LAND_INK),
            [circle(x, ground, 1, LAND_INK, opacity=0.6) for x in range(8, width, 10)]]


def building(type, rank):
    body = kit(f"building-{type:02}")
    width, ground = body.width, body.height - 4
    if rank == RANKS - 1:
        body = body.recoloured({paint(roof): paint("roofGold") for roof in HUMBLE_ROOFS})
    cloth = paint("roofGold" if rank == RANKS - 1 else "cinnabar")
    flags = rank >= 2 and [flag(x, ground, ground - 8, side, cloth) for x, side in ((4, 1), (width - 4, -1))]
    ornaments = rank >= 1 and [_lantern(7, ground - 2), _lantern(width - 7, ground - 2), _terrace(width, ground)]
    return Drawing(width, body.height, flags, body, ornaments).scaled(DETAIL)


def smoke():
    """The frames of a wisp that rises from the middle of the lower edge."""
    def puff(rise):
        return circle(24 + 10 * rise**2, 58 - 44 * rise, 5 + 8 * rise, "#F4F0E6", opacity=0.85 * (1 - rise))
    return [Drawing(*SMOKE, [puff((index + frame / SMOKE_FRAMES) / 3) for index in range(3)])
            for frame in range(SMOKE_FRAMES)]


def ruins():
    def block(x, y, turn):
        return group(rect(-6, -4, 12, 8, paint("stone"), 1.5, 1.5, LAND_INK), x=x, y=y, turn=turn)
    return Drawing(96, 96, ellipse(48, 80, 45, 13, INK, opacity=0.35),
                   rod("M70 76 L74 38 M30 70 L58 46", "#5A3018", 4, 1.5),
                   polygon([(12, 82), (12, 46), (22, 42), (26, 54), (36, 52), (40, 66), (52, 70), (52, 82)],
                           paint("plaster"), 2, LAND_INK),
                   line("M22 43 L20 58 L27 66 L24 78", LAND_INK, 1.3, opacity=0.6),
                   path("M48 84 L58 62 Q74 70 88 66 L84 86 Z", paint("roofSlate"), 2, LAND_INK),
                   line("M64 66 L57 84 M72 68 L66 85 M80 68 L75 85", LAND_INK, 1.1, opacity=0.45),
                   [block(*place) for place in ((14, 85, -10), (30, 84, 20), (44, 87, -5), (37, 77, -30),
                                                (82, 88, 12))],
                   circle(73, 38, 2.2, GOLD), kit("effect-smoke").centred(76, 22)).scaled(DETAIL)
