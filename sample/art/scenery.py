"""The view over the city wall that stands behind the boot and the start screen, and the game's name."""

from .drawing import Drawing, kit
from .lettering import label, title
from .shapes import LAND_INK, line, paint, path
from .widgets import pill

WALL_TOP = 536
BRICK = (46, 22)
# Kit part, left, top, scale; from the back to the front.
TOWN = (("building-09", 96, 372, 1.45), ("building-08", 446, 420, 1.15), ("building-00", 196, 276, 1.75),
        ("building-01", 10, 404, 1.35), ("tree-pine", 176, 452, 1.3), ("tree-pine", 414, 462, 1.2),
        ("building-18", 536, 470, 1.3))


def _wall():
    width, height = BRICK
    battlements = path(f"M-6 650 V{WALL_TOP}" + " h14 v-14 h20 v14" * 29 + " V650 Z", paint("wallG"), 2.2, LAND_INK)
    joints = ""
    for course, y in enumerate(range(WALL_TOP + height, 640, height)):
        joints += f"M0 {y} H960" + "".join(f"M{x} {y} v{height}" for x in range(course % 2 * width // 2, 960, width))
    return battlements + line(joints, LAND_INK, 1.2, opacity=0.28)


def city_wall():
    return kit("login-landscape").plus([kit(part).at(x, y, scale) for part, x, y, scale in TOWN], _wall(),
                                       kit("login-tower").at(858, 440))


def game_title():
    """The name above the motto, 320 x 200; it belongs before the sun, its top left at (560, 108)."""
    return Drawing(320, 200, title("城", 110, turn=-3).centred(77, 71), title("与", 68, turn=-3).centred(162, 88),
                   title("阵", 110, turn=-3).centred(247, 71), pill(244, 44).centred(160, 175),
                   label("筑城 · 点将 · 布阵", 160, 173, 22, "#FFE7B0"))
