"""What the scenes of the pond and the tavern share. Both fill the screen below the resource bar."""

import math

from art import BRONZE, Drawing, group, paint, rect, widgets
from packer import pose

WIDTH, HEIGHT = 960, 548
POSES_PER_SWING = 8


def framed(*parts):
    return Drawing(WIDTH, HEIGHT, Drawing(WIDTH, HEIGHT, parts).clipped(0, 0),
                   rect(4, 4, WIDTH - 8, HEIGHT - 8, None, 0, 9, paint("lacquer")),
                   rect(6, 6, WIDTH - 12, HEIGHT - 12, None, 4, 2.4, BRONZE),
                   group(widgets.corners(WIDTH - 2, HEIGHT - 2), x=1, y=1))


def sway(seconds, swings, phase, **values):
    """The poses of a loop. A value is a number, or its middle and how far it swings to either side."""
    steps = swings * POSES_PER_SWING

    def at(step):
        wave = math.sin(math.tau * (step / POSES_PER_SWING + phase))
        return {name: value[0] + value[1] * wave if isinstance(value, tuple) else value for name, value in values.items()}
    return [pose(seconds * step / steps, **at(step)) for step in range(steps + 1)]
