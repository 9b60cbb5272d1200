"""The battlefield's effects. Each draws one moment t, from 0 to 1, on a cell of 96 whose middle is the origin."""

import math

from .drawing import Drawing, kit
from .lettering import label
from .shapes import INK, WHITE, circle, ellipse, gradient, group, line, paint, path, polygon, radial, rect, rod, star
from .skills import SHIELD

CELL = 96
FRAMES = 8
CORE, EDGE, GREEN, VIOLET, BLUE, RED = "#FFF3B0", "#F29A2E", "#9BF07A", "#B56BE0", "#6FC3F5", "#E23B22"
FEET = 26
FLAME = "M0 0 C-16 0 -14 -14 -5 -19 Q-4 -25 1 -31 Q4 -22 10 -19 C16 -11 14 0 0 0 Z"


def frames(draw, size=(CELL, CELL), count=FRAMES):
    width, height = size
    return [Drawing(width, height, group(draw((index + 0.5) / count), x=width / 2, y=height / 2))
            for index in range(count)]


def _fading(t, *parts, **more):
    return group(*parts, opacity=min(1.0, 2.6 * (1 - t)), **more)


def _around(count, radius, phase=0, squash=1):
    angles = (2 * math.pi * (index / count + phase) for index in range(count))
    return [(radius * math.cos(angle), radius * math.sin(angle) * squash) for angle in angles]


def _sparks(t, colour=CORE, count=8):
    ends = zip(_around(count, 14 + 26 * t, 0.06), _around(count, 26 + 18 * t, 0.06))
    return line("".join(f"M{a:.1f} {b:.1f} L{c:.1f} {d:.1f}" for (a, b), (c, d) in ends), colour, 3.5 - 2 * t)


def _glow(radius, colour):
    return circle(0, 0, radius, radial(colour + "DD", colour + "00"))


def _flame(x, y, scale):
    return group(path(FLAME, paint("fire"), 1.4, "#B4371F"), group(path(FLAME, "#FFF0A0"), scale=0.5), x=x, y=y,
                 scale=scale)


def _rising(t, draw, places=(-22, 4, 22, -8)):
    """draw(x, y) for things that rise from the feet one after the other, for ever."""
    heights = ((t + index / len(places)) % 1 for index in range(len(places)))
    return [group(draw(x, FEET - 56 * height), opacity=min(1.0, 2 * math.sin(math.pi * height)))
            for x, height in zip(places, heights)]


def _pulse(t):
    return 0.5 + 0.5 * math.sin(2 * math.pi * t)


# Played once

def hit(t):
    return _fading(t, _sparks(t), kit("effect-hit").centred(0, 0, 0.3 + 0.5 * math.sin(math.pi * t**0.6), 30 * t))


def rubble(t):
    dust = [circle(x, y + 10, 8 + 7 * t, "#E6D9BC", 1.2, "#A8946C") for x, y in _around(7, 8 + 22 * t, squash=0.5)]
    stones = [kit("effect-stone").centred(x, y - 30 * t * (1 - t), 0.45) for x, y in _around(5, 6 + 34 * t, 0.15)]
    return _fading(t, dust, t < 0.4 and star(0, 0, 30, 12, CORE, 2, EDGE, points=7), stones)


def casting(t):
    return _fading(t, kit("effect-cast").centred(0, 0, (0.6 + 0.45 * t**0.5,) * 2),
                   _rising(t, lambda x, y: star(1.4 * x, y, 6, 1.6, WHITE, points=4)))


def critical(t):
    return _fading(t, _glow(46, "#FFB545"), group(star(0, 0, 26 + 20 * t, 9, CORE, 1.5, RED, points=8, opacity=0.75),
                                                  turn=50 * t), _sparks(t, WHITE))


def slash(t):
    def cut(progress, turn):
        return progress > 0 and kit("effect-slash").centred(0, 0, 0.5 + 0.45 * min(1, progress),
                                                            turn + 30 * min(1, progress))
    return _fading(t, cut(3 * t, -30), cut(3 * t - 1, 70), t > 0.4 and _sparks(t))


def thrust(t):
    reach = min(1, 2.4 * t)
    return _fading(t, group(polygon([(-46, 0), (-46 + 66 * reach, -9), (-46 + 92 * reach, 0), (-46 + 66 * reach, 9)],
                                    CORE, 2, EDGE), turn=-25),
                   t > 0.3 and group(ellipse(0, 0, 10 * t, 38 * t, None, 3, WHITE), turn=-25), t > 0.3 and _sparks(t))


def volley(t):
    def arrow(x, delay):
        fall = min(1, 2.4 * (t - delay))
        return fall > 0 and [kit("effect-arrow").centred(x - 20 * (1 - fall), -36 + 40 * fall, 0.9, 65),
                             fall == 1 and star(x + 9, 22, 11, 4, CORE, 1.5, EDGE)]
    return _fading(t, arrow(-18, 0), arrow(14, 0.15), arrow(-3, 0.3))


def blaze(t):
    height = math.sin(math.pi * t**0.7)
    return _fading(t, _glow(44, "#FF8A30"),
                   [_flame(x, 34, size * height + 0.2) for x, size in ((-22, 1.1), (22, 1.2), (0, 2.1))])


def thunder(t):
    bolt = polygon([(4, -48), (-14, -12), (-2, -12), (-12, 28), (18, -20), (5, -20), (20, -48)], "#FFFBD0", 2.4,
                   "#3A9BE0")
    return _fading(t, _glow(46, BLUE), group(bolt, scale=(-1 if int(t * FRAMES) % 3 == 1 else 1, 1)),
                   ellipse(0, FEET, 42 * t, 14 * t, None, 3, WHITE), _sparks(t, "#D5F2FF"))


def flood(t):
    wave = path("M-42 0 Q-36 -52 4 -56 Q30 -56 30 -34 Q18 -44 8 -34 Q4 -10 42 0 Z", gradient(WHITE, BLUE, "#2F7FC0"), 2,
                "#1B5FA5")
    return _fading(t, ellipse(0, 30, 30 + 14 * t, 11, BLUE, 2, WHITE),
                   group(wave, x=-8 + 14 * t, y=32, scale=(0.85, 0.2 + math.sin(math.pi * t))),
                   [circle(x, y, 3.5, "#D5F2FF", 1, "#1B5FA5") for x, y in _around(7, 42 * t) if t > 0.4])


def curse(t):
    wisps = [[circle(x, y, 10 - 4 * t, radial(WHITE, VIOLET, VIOLET + "00"))] for lag in (0, 0.04, 0.08)
             for x, y in _around(4, 38 * (1 - t) + 4, t / 2 - lag)]
    return _fading(t, _glow(20 + 24 * t, "#7A2BA3"), wisps)


def roar(t):
    return _fading(t, [circle(0, 0, radius, None, 5 - 3 * t, colour)
                       for radius, colour in ((8 + 37 * t, EDGE), (4 + 28 * t, CORE), (18 * t, WHITE))],
                   _sparks(t, WHITE, 12))


def healing(t):
    return _fading(t, _glow(40, GREEN), kit("effect-heal").centred(0, 8 - 14 * t, 0.6 + 0.35 * t),
                   _rising(t, lambda x, y: star(1.3 * x, y, 7, 2, WHITE, points=4)))


def revival(t):
    width = 6 + 44 * math.sin(math.pi * t)
    return _fading(t, rect(-width / 2, -48, width, 78, gradient(CORE + "00", CORE + "CC", WHITE), 6),
                   ellipse(0, FEET + 4, 20 + 22 * t, 7 + 7 * t, None, 3, "#FFD65A"),
                   _rising(t, lambda x, y: star(x, y, 8, 2, WHITE, points=4)))


# Looped for as long as a buff lasts; they leave the face free.

def burning(t):
    return [_flame(x, FEET + 4, 0.5 + 0.3 * _pulse(t + index / 3)) for index, x in enumerate((-20, 20, 0))]


def poisoned(t):
    return _rising(t, lambda x, y: circle(x, y, 5, "#8FD14A", 1.5, "#492668"), (-24, 20, -16, 26))


def stunned(t):
    return [ellipse(0, -26, 22, 7, None, 1.5, CORE, opacity=0.7),
            [star(x, y - 26, 7, 3, "#FFE27A", 1.3) for x, y in _around(3, 22, t / 3, 0.32)]]


def confused(t):
    return [label("?", x, y - 28, 20, "#E9B8FF", 2, bold=True) for x, y in _around(3, 22, t / 3, 0.3)]


def sealed(t):
    return group(rect(-9, -13, 18, 26, "#F6DE6A", 1, 1.5), label("封", 0, 0, 14, RED, bold=True), x=-24,
                 y=-12 - 4 * _pulse(t), turn=-12)


def mired(t):
    return [ellipse(0, FEET, 16 + 14 * phase, 5 + 5 * phase, None, 3, "#3A8FD0", opacity=1 - phase)
            for phase in (t, (t + 0.5) % 1)]


def weakened(t):
    return kit("effect-down").centred(-25, -8 + 18 * t, 0.5, opacity=min(1.0, 2 * math.sin(math.pi * t)))


def inspired(t):
    return _rising(t, lambda x, y: kit("effect-up").centred(x, y, 0.38), (-25, 25))


def shielded(t):
    return [circle(0, 0, 33, radial(CORE + "00", CORE + "00", CORE + "99"), 1.5, CORE, opacity=0.5 + 0.5 * _pulse(t)),
            group(group(path(SHIELD, paint("bronze"), 5), x=-44, y=-44), x=-24, y=14, scale=0.3)]


def aura(t):
    return [ellipse(0, FEET, 27, 9, None, 2, CORE, opacity=0.8),
            [circle(x, y + FEET, 2.6, WHITE, 1, EDGE) for x, y in _around(4, 27, t / 4, 1 / 3)]]


# Missiles point up.

def arrow():
    return kit("effect-arrow").centred(0, 0, 1, -90)


def flying_stone(t):
    return kit("effect-stone").centred(0, 0, 0.95, 360 * t)


def light_ball(t):
    return kit("effect-light").centred(0, 0, 0.85 + 0.15 * _pulse(2 * t), 90 * t)


def fire_ball(t):
    return kit("effect-fire").centred(0, 0, (0.9 + 0.1 * _pulse(2 * t), 1 if int(t * FRAMES) % 2 else -1), 90)


def beam(t):
    half = 6 + 4 * _pulse(2 * t)
    return [rect(-2 * half, -64, 4 * half, 128, gradient(EDGE + "00", EDGE, EDGE + "00", towards=(1, 0))),
            rect(-half / 2, -64, half, 128, CORE)]


def tower_bolt(t):
    return [polygon([(-6, -20), (6, -20), (0, 40 + 20 * _pulse(2 * t))], gradient(CORE, EDGE + "00")),
            rod("M0 -24 V16", "#A8733C", 3),
            polygon([(0, -40), (7, -22), (-7, -22)], paint("steel"), 1.6),
            polygon([(0, 10), (7, 22), (0, 18), (-7, 22)], RED, 1.3, INK)]
