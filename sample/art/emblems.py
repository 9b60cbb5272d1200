"""Things of the activities that more than one picture shows: trigrams, the Dipper, seals and night skies."""

import math
import random

from . import widgets
from .drawing import Drawing
from .lettering import label
from .shapes import BRONZE, CREAM, GOLD, INK, WHITE, circle, gradient, group, line, paint, path, radial, rect

NIGHT = gradient("#101C3A", "#1F3566", "#4A4A86")
SEAL_RED = "#C8281A"
# From the bowl to the end of the handle, in a box of 1 by 1.
DIPPER = ((0, 0.08), (0.05, 0.66), (0.29, 0.86), (0.37, 0.38), (0.58, 0.26), (0.76, 0.14), (1, 0.5))


def taiji(x, y, radius):
    half = radius / 2
    return group(circle(0, 0, radius, CREAM),
                 path(f"M0 {-radius} A{radius} {radius} 0 0 1 0 {radius} A{half} {half} 0 0 1 0 0 "
                      f"A{half} {half} 0 0 0 0 {-radius} Z", INK),
                 circle(0, -half, radius / 7, INK), circle(0, half, radius / 7, CREAM), circle(0, 0, radius, None, 2),
                 x=x, y=y)


def trigrams(size):
    """The eight trigrams on a bronze-rimmed disc."""
    def bar(whole, y):
        return [rect(x, y, width, 5, "#7A1408", 1) for x, width in (((-15, 30),) if whole else ((-15, 12), (3, 12)))]

    signs = [group([bar(number >> place & 1, -82 + 9 * place) for place in range(3)], turn=45 * index)
             for index, number in enumerate((7, 3, 2, 1, 0, 4, 5, 6))]
    return Drawing(200, 200, group(circle(0, 0, 98, BRONZE, 2), circle(0, 0, 91, paint("paper"), 1.4), signs,
                                   circle(0, 0, 50, BRONZE, 1.4), taiji(0, 0, 44), x=100, y=100)).scaled(size / 200)


def seal(text, width, height, size, turn=-12):
    """A red stamp on a scrap of paper."""
    box = (8, height * 0.2, width - 16, height * 0.6)
    return Drawing(width, height, group(rect(*box, "#FFF3DA", 6, 3.5, SEAL_RED, fill_opacity=0.92),
                                        label(text, width / 2, height / 2, size, SEAL_RED, bold=True),
                                        turn=turn, about=(width / 2, height / 2)))


def stars(width, height, count, seed=1):
    dice = random.Random(seed)
    return [circle(round(dice.uniform(6, width - 6), 1), round(dice.uniform(6, height - 6), 1),
                   round(dice.uniform(0.7, 1.8), 1), WHITE, opacity=round(dice.uniform(0.3, 0.9), 2))
            for _ in range(count)]


def ridge(width, height, top, fill, peaks=5, seed=1, **more):
    """Hills from `top` down to the lower edge."""
    dice = random.Random(seed)
    step = width / peaks
    swing = (height - top) * 0.5
    curves = "".join(f" Q{step * (peak + 0.5):.0f} {top - swing * dice.uniform(0.2, 1):.0f} "
                     f"{step * (peak + 1):.0f} {top + swing * dice.uniform(0.5, 1):.0f}" for peak in range(peaks))
    return path(f"M0 {height} V{top + swing:.0f}{curves} V{height} Z", fill, **more)


def crescent(x, y, radius):
    return [circle(x, y, 2 * radius, radial("#FFF3C470", "#FFF3C400")),
            group(path("M0 -10 A10 10 0 1 0 10 3 A8.5 8.5 0 0 1 0 -10 Z", "#FFF3C4"), x=x, y=y, scale=radius / 10)]


def rays(x, y, reach, count=12, colour=WHITE, opacity=0.12):
    wide = reach * math.tan(math.pi / count / 2)
    return group([group(path(f"M0 0 L{-wide:.1f} {-reach} H{wide:.1f} Z", colour), turn=360 * index / count)
                  for index in range(count)], x=x, y=y, opacity=opacity)


def framed(width, height, *parts):
    """A scene, cut to its size, in a bronze frame."""
    return Drawing(width, height, Drawing(width - 8, height - 8, group(parts, x=-4, y=-4)).clipped(4, 4),
                   rect(4, 4, width - 8, height - 8, None, 6, 8), rect(4, 4, width - 8, height - 8, None, 6, 4.5, BRONZE))


def lantern(x, y, scale=1):
    return group(widgets.glow(90, "#FFC060").centred(0, 0), line("M0 -34 V-22 M0 22 V38", GOLD, 2.5),
                 path("M-9 -20 Q-24 0 -9 20 H9 Q24 0 9 -20 Z", paint("cinnabar"), 2),
                 line("M-3 -20 Q-9 0 -3 20 M3 -20 Q9 0 3 20", GOLD, 1.2, opacity=0.7),
                 [rect(-10, top, 20, 5, BRONZE, 2, 1.4) for top in (-24, 19)], x=x, y=y, scale=scale)


def flame(x, foot, scale):
    return group(path("M0 0 C-16 0 -14 -16 -9 -25 Q-8 -19 -4 -18 Q-6 -31 3 -40 Q2 -28 9 -23 Q11 -25 11 -29 "
                      "C17 -16 16 0 0 0 Z", gradient("#E2452C", "#FFA53A", "#FFF0B0")), x=x, y=foot, scale=scale)
