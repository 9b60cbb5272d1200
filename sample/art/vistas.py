"""Painted country in mineral blue and green: the campaign's maps, and the scenes behind stories."""

import math
import random
from typing import NamedTuple

from .buildings import flag
from .drawing import Drawing, kit
from .landscape import RIPPLE, SAND, VIGNETTE, boat
from .lettering import label
from .shapes import (INK, LAND_INK, WHITE, circle, ellipse, gradient, group, line, paint, path, polygon, radial, rect)

WIDTH, HEIGHT = 960, 640
HORIZON = 176
MIST = "#FFF8E2"


class Season(NamedTuple):
    """Each is a run of colours, from the top down."""
    sky: tuple
    far: tuple
    rock: tuple
    ground: tuple
    water: tuple = ("#8CCAC6", "#5FA6AE")


SPRING = Season(("#7DB8C4", "#D9E8CC", "#FBF0CE"), ("#A5C8BE", "#7FB3A6"), ("#2F6F9A", "#3F9A8E", "#86BE7E", "#C9CF8A"),
                ("#D8DF9E", "#B4CB7A", "#8FB260"))
LOESS = Season(("#D9A86A", "#F2D9A0", "#FBF0CE"), ("#D2B98E", "#B99C74"), ("#3F6E86", "#6F9484", "#BFA56E", "#DDBF82"),
               ("#EEDDA8", "#DDC283", "#C4A264"), ("#A9C9B4", "#7FAFA6"))
SUMMER = Season(("#5F9FC4", "#B5DAD6", "#EEF3D4"), ("#9CC4C4", "#6FA8A8"), ("#24558C", "#2C8592", "#4FA878", "#A5C783"),
                ("#C3DA9E", "#93BF76", "#69A060"))
AUTUMN = Season(("#8FB0BE", "#F0DDB0", "#FBE9BC"), ("#C4BFA4", "#A8A888"), ("#3B6484", "#6A8E7E", "#C29A54", "#E0C072"),
                ("#EDDB94", "#DCBF6A", "#BF9C4E"), ("#C9C99A", "#8FB4A4"))
DUSK = Season(("#5A3560", "#D4604A", "#F8C070"), ("#A8666A", "#80505E"), ("#7A2E2A", "#B04E34", "#D4824E", "#D9A868"),
              ("#E2C184", "#BFA866", "#8F9256"), ("#E0A06E", "#4F8C9C", "#356C88"))
NIGHT = Season(("#101C38", "#23406A", "#4A6E8C"), ("#3A5878", "#2C4666"), ("#142444", "#1C3C58", "#285860", "#34645C"),
               ("#34645C", "#21443F", "#142C2C"), ("#4A6E8C", "#23406A"))


def _arcs(points):
    """The cubic pieces of a smooth curve through the points."""
    padded = [points[0], *points, points[-1]]
    for before, start, end, after in zip(padded, padded[1:], padded[2:], padded[3:]):
        yield (start, tuple(s + (e - b) / 5 for s, e, b in zip(start, end, before)),
               tuple(e - (a - s) / 5 for e, a, s in zip(end, after, start)), end)


def curve(points):
    return "M{:.1f} {:.1f}".format(*points[0]) + "".join(
        " C{:.1f} {:.1f} {:.1f} {:.1f} {:.1f} {:.1f}".format(*first, *second, *end)
        for _, first, second, end in _arcs(points))


def along(points, steps=12):
    """Places on the curve through the points, with as many coordinates as these have."""
    return [tuple((1 - t) ** 3 * a + 3 * (1 - t) ** 2 * t * b + 3 * (1 - t) * t * t * c + t ** 3 * d
                  for a, b, c, d in zip(*arc))
            for arc in _arcs(points) for t in (step / steps for step in range(steps))] + [points[-1]]


def _peak(dice, x, foot, width, height, colours):
    def flank(side):
        return [(x + side * width / 2 * out * dice.uniform(0.9, 1.1), foot - height * up * dice.uniform(0.94, 1.06))
                for out, up in ((1, 0), (0.74, 0.26), (0.6, 0.5), (0.42, 0.58), (0.3, 0.86))]

    left, right, top = flank(-1), flank(1)[::-1], (x + dice.uniform(-0.05, 0.05) * width, foot - height)
    outline = curve([*left, top, *right])
    spine = [top, *((x + width * dice.uniform(0.02, 0.16), foot - height * up) for up in (0.72, 0.45, 0.2, 0))]
    folds = "".join(curve([(u, v), (u + (x - u) * 0.22, v + height * 0.14), (u + (x - u) * 0.1, v + height * 0.3)])
                    for u, v in (left[3], left[4], right[0], right[1]))
    moss = [ellipse(u + dice.uniform(-5, 5), v + dice.uniform(0, 6), 3.4, 1.9, "#1F4A3A", opacity=0.6)
            for u, v in (left[2], left[4], right[1], right[2], spine[1]) for _ in range(2)]
    return [path(outline + " Z", gradient(*colours, colours[-1] + "00")),
            path(curve([top, *right]) + " L" + curve(spine[::-1])[1:] + " Z",
                 gradient(INK + "38", INK + "28", INK + "00")),
            line(folds + curve(spine[:-1]), LAND_INK, 1.2, opacity=0.35),
            line(curve([(u + 4, v + 4) for u, v in left[2:]]), "#FFF0B8", 2, opacity=0.5),
            path(outline, None, 1.8, gradient(*[LAND_INK + "E0"] * 3, LAND_INK + "00")), moss]


def massif(dice, x, foot, width, height, colours):
    """A summit with its lesser peaks before it."""
    lesser = ((-0.3, 0.68, 0.52, 2), (0.3, 0.76, 0.5, 0), (0, 1, 0.6, 4), (-0.16, 0.46, 0.46, 12), (0.24, 0.38, 0.42, 16))
    return [_peak(dice, x + width * shift, foot + nearer, width * wide, height * high * dice.uniform(0.92, 1.08), colours)
            for shift, high, wide, nearer in lesser]


def cloud(x, y, scale=1, opacity=0.8):
    return group(rect(-90, 0, 150, 13, MIST, 6.5), rect(-40, 9, 140, 12, MIST, 6), rect(-66, -9, 70, 12, MIST, 6),
                 x=x, y=y, scale=scale, opacity=opacity)


def _skyline(dice, foot, rise, colour):
    ridge = [(x, foot - rise * (dice.uniform(0.55, 1) if index % 2 else dice.uniform(0.1, 0.35)))
             for index, x in enumerate(range(-dice.randint(20, 70), WIDTH + 90, 52))]
    return path(curve(ridge) + f" V{foot + 30} H-80 Z", gradient(colour, colour, colour + "00"))


def _heavens(dice, season, horizon, sun):
    colour = "#FFF3C4" if season is NIGHT else "#EC5A35"
    return [rect(0, 0, WIDTH, horizon + 30, gradient(*season.sky)),
            circle(*sun, 110, radial(colour + "70", colour + "20", colour + "00")), circle(*sun, 34, colour),
            _skyline(dice, horizon - 22, horizon * 0.5, season.far[0]),
            _skyline(dice, horizon, horizon * 0.4, season.far[1])]


def _meadows(dice, season, horizon):
    """Ground that rolls towards the viewer."""
    land = [rect(0, horizon - 14, WIDTH, 44, gradient(season.ground[0] + "00", season.ground[0], season.ground[0])),
            rect(0, horizon + 20, WIDTH, HEIGHT - horizon, gradient(*season.ground))]
    for y in range(horizon + 50, HEIGHT, 74):
        crest = curve([(x, y + dice.uniform(-26, 26)) for x in range(-dice.randint(20, 120), WIDTH + 200, 170)])
        land += [path(crest + f" V{y + 96} H-130 Z", gradient("#FFFBD850", "#FFFBD800", "#2C401400")),
                 line(crest, LAND_INK, 1.2, opacity=0.14)]
    tufts = "".join(f"M{dice.randint(0, WIDTH)} {dice.randint(horizon + 50, HEIGHT)} l-3 -5 m3 5 v-7 m0 7 l3 -5"
                    for _ in range(90))
    return [land, line(tufts, "#4A5F28", 1.2, opacity=0.35)]


def _banks(course, more):
    """The outline of a river whose course is (x, y, width)."""
    places = along(course)
    sides = ([], [])
    for before, (x, y, width), after in zip([places[0], *places], places, [*places[1:], places[-1]]):
        angle = math.atan2(after[1] - before[1], after[0] - before[0])
        for side, sign in zip(sides, (1, -1)):
            reach = sign * (width / 2 + more)
            side.append((x - reach * math.sin(angle), y + reach * math.cos(angle)))
    return sides[0] + sides[1][::-1]


def _river(dice, course, colours):
    ripples = "".join(f"M{x - 9 + dice.uniform(-0.25, 0.25) * width:.0f} {y + dice.uniform(-0.3, 0.3) * width:.0f} "
                      "q4.5 -4 9 0 t9 0" for x, y, width in along(course, 5) for _ in range(int(width // 34)))
    return [polygon(_banks(course, 7), SAND), polygon(_banks(course, 0), gradient(*colours), 1.6, "#6B5A44"),
            polygon(_banks(course, -5), None, 2, WHITE, opacity=0.25), line(ripples, RIPPLE, 1.8, opacity=0.8)]


def _road(points):
    outline = curve(points)
    return [line(outline, "#8A6A3A", 24, opacity=0.55), line(outline, "#F4E4B8", 20),
            line(outline, "#B4371F", 4, stroke_dasharray="1 12", opacity=0.85)]


def _bridges(road, course):
    """A plank bridge wherever the road runs over the water."""
    water = along(course, 40)
    wet = [any(math.dist((x, y), (u, v)) < width / 2 + 9 for u, v, width in water) for x, y in road]
    outline = "".join(f"{'L' if before else 'M'}{x:.1f} {y:.1f}"
                      for (x, y), here, before in zip(road, wet, [False, *wet]) if here)
    flat = dict(stroke_linecap="butt")
    return outline and [group(line(outline, INK, 32, opacity=0.25, **flat), y=6), line(outline, LAND_INK, 33, **flat),
                        line(outline, "#C4442C", 30, **flat), line(outline, LAND_INK, 23, **flat),
                        line(outline, "#DDB274", 21, **flat),
                        line(outline, "#8D5B32", 21, stroke_dasharray="1.4 6", **flat)]


def fields(x, y, colours=("#E9CF62", "#9CC25A", "#C8D46E")):
    """Six plots with their furrows."""
    plots = [group(rect(0, 0, 40, 19, colours[(row + column) % len(colours)], 3, 1.2, "#7F6A34"),
                   line("M5 5 h30 M5 10 h30 M5 15 h30", "#6B5A24", 1, opacity=0.4), x=column * 43, y=row * 22)
             for row in range(2) for column in range(3)]
    return f'<g transform="translate({x - 50} {y - 20}) skewX(-28)">{group(plots)}</g>'


def fortress(name, cloth, roof="roofSlate", lord=None):
    """A gate tower on its wall, with the town's name over the gate; its lord may stand on the battlements."""
    hall = kit("building-00").recoloured({paint("roofGold"): paint(roof)})
    battlements = "M6 136 L10 88" + " v-7 h9 v7 h5" * 11 + " v-7 h8 v7 L176 136 Z"
    return Drawing(182, 144, ellipse(91, 136, 90, 8, INK, opacity=0.22), kit("building-11").at(6, 40, 0.5),
                   kit("building-12").at(128, 40, 0.5), hall.at(42, 0, 0.68),
                   flag(13, 84, 38, -1, cloth), flag(169, 84, 38, 1, cloth), lord and lord.centred(91, 62, 0.9),
                   path(battlements, paint("wallG"), 2, LAND_INK),
                   line("M10 100 H172 M9 112 H173 M8 124 H174 M30 100 v12 M52 112 v12 M130 112 v12 M152 100 v12",
                        LAND_INK, 1, opacity=0.3),
                   path("M75 136 V124 Q91 104 107 124 V136 Z", "#4A2412", 2, LAND_INK),
                   rect(69, 92, 44, 18, paint("indigo"), 3, 1.4, "#DDAE54"), label(name, 91, 101, 14, "#FFDF8C"))


def fire_ship():
    flames = [path("M0 0 Q-12 -10 -5 -22 Q-3 -15 1 -17 Q-1 -28 7 -36 Q7 -24 13 -16 Q17 -4 6 0 Z", paint("fire"), 1.2,
                   "#9C2618", transform=f"translate({x} 76) scale({scale})")
              for x, scale in ((30, 0.9), (50, 1.4), (72, 0.8))]
    return Drawing(110, 100, circle(55, 58, 52, radial("#FFC04090", "#FF7A3000")), boat().at(15, 28), flames)


class Land(NamedTuple):
    """Places count y downwards, and name where a thing stands on the ground."""
    season: Season
    sun: tuple
    road: list
    river: list  # x, y, width
    mountains: list  # x, y, width, height
    groves: list  # x, y, reach, count, drawings
    sights: list  # x, y, scale, drawing
    farms: list = ()


def _standing(drawing, x, y, scale):
    return y, drawing.at(x - drawing.width * scale / 2, y - drawing.height * scale, scale)


def _groves(dice, land, road):
    taken = [(x, y + 12, 32) for x, y in road] + [(x, y + 4, width / 2 + 14) for x, y, width in along(land.river, 30)]
    taken += [(x, y - 12, drawing.width * scale * 0.55) for x, y, scale, drawing in land.sights]
    taken += [(x + shift, y + 8, 38) for x, y in land.farms for shift in (-30, 30)]
    for x, y, reach, count, kinds in land.groves:
        for _ in range(count * 12):
            u, v = dice.gauss(x, reach / 2), dice.gauss(y, reach / 4)
            if count and v > HORIZON + 16 and all(math.dist((u, v), (a, b)) > room for a, b, room in taken):
                count -= 1
                taken.append((u, v, 16))
                yield _standing(dice.choice(kinds), u, v, (0.3 + v / 1100) * dice.uniform(0.9, 1.15))


def chapter_map(land):
    dice = random.Random(str(land.road))
    road = along(land.road, 30)
    things = [(y, massif(dice, x, y, width, height, land.season.rock)) for x, y, width, height in land.mountains]
    things += [(y + 17, cloud(x + width * dice.uniform(-0.3, 0.3), y - height * 0.12, width / 300, 0.6))
               for x, y, width, height in land.mountains if height > 110]
    things += [_standing(drawing, x, y, scale) for x, y, scale, drawing in land.sights]
    things += _groves(dice, land, road)
    return Drawing(WIDTH, HEIGHT, _heavens(dice, land.season, HORIZON, land.sun), _meadows(dice, land.season, HORIZON),
                   [fields(*farm) for farm in land.farms], _river(dice, land.river, land.season.water),
                   _road(land.road), _bridges(road, land.river),
                   [shape for _, shape in sorted(things, key=lambda thing: thing[0])], VIGNETTE)


def pale_hills(width, height):
    """A faint range for the foot of an empty page: high at its ends, low where the words are."""
    dice = random.Random(width)
    wash = ("#3F7F86", "#6FA088", "#A9BC8A")
    ranges = ((0.3, 0.22, 0.3), (0.71, 0.24, 0.36), (0.12, 0.22, 0.7), (0.87, 0.24, 0.86))
    return Drawing(width, height, group(
        [massif(dice, width * x, height - 14, width * wide, height * high, wash) for x, wide, high in ranges],
        opacity=0.2))


def quiet_pavilion():
    """What stands above the words of an empty list."""
    birds = line("M150 24 q6 -7 12 0 q6 -7 12 0 M176 44 q4 -5 9 0 q5 -5 9 0", "#7A4C22", 1.8)
    return Drawing(230, 130, circle(66, 40, 26, "#F2A070", opacity=0.6), ellipse(115, 118, 96, 10, "#C9C98A"), birds,
                   [_standing(kit(part), x, 122, scale)[1]
                    for part, x, scale in (("tree-pine", 52, 0.95), ("tree-pine", 180, 0.75), ("building-08", 115, 1))])


def backdrop(season, veil, sights=()):
    """A valley between mountains, darkened by `veil` so that words stand out on it. Sights are as a land's."""
    dice = random.Random(str(season))
    horizon = 400
    ranges = ((640, 420, 300, 170), (330, 430, 300, 150), (90, 500, 460, 360), (880, 520, 440, 330))
    pines = [_standing(kit("tree-pine"), x + dice.randint(-12, 12), dice.randint(590, 660), dice.uniform(1.1, 1.7))
             for x in (*range(0, 220, 34), *range(760, 980, 34))]
    return Drawing(WIDTH, HEIGHT, _heavens(dice, season, horizon, (700, 120)), _meadows(dice, season, horizon),
                   _river(dice, [(490, 410, 8), (430, 460, 34), (540, 530, 70), (420, 700, 190)], season.water),
                   [massif(dice, *each, season.rock) for each in ranges],
                   [cloud(*each, 0.15 if season is NIGHT else 0.55)
                    for each in ((200, 400, 1.6), (760, 440, 1.8), (520, 170, 1.2))],
                   [_standing(drawing, x, y, scale)[1] for x, y, scale, drawing in sights],
                   [shape for _, shape in sorted(pines)],
                   rect(0, 0, WIDTH, HEIGHT, gradient(*["#1A0C08"] * 4, "#1A0C0840"), opacity=veil), VIGNETTE)
