"""The boot screen, the loading bar with its two runners, and the waiting overlay."""

import math

from art import BRONZE, INK, Drawing, circle, gradient, group, kit, label, line, paint, path, rect, scenery, widgets
from packer import picture, sheet

FOLDER = "ui/layers/NoTouchLayer_Dialog"
# The bar's code puts the fill this far inside the frame.
BAR_LEFT, BAR_BOTTOM = 60, 6
BAR_WIDTH, BAR_HEIGHT = 600, 18
# The radius on which the waiting flame runs.
GROOVE = 42

# The status line is plain white, so dusk falls over the foot of the city and its wall.
dusk = rect(0, 380, 960, 260, gradient(*[INK + alpha for alpha in ("00", "20", "68", "A0", "A8", "98", "90", "90")]))
picture("background/mainBK.jpg", scenery.city_wall().plus(scenery.game_title().at(560, 108), dusk))


def bar_frame():
    """Bronze around a window for the fill, with a spearhead at each end."""
    width, height = BAR_WIDTH + 2 * BAR_LEFT, BAR_HEIGHT + 2 * BAR_BOTTOM
    head = [path("M4 15 L30 4 L40 11 H58 V19 H40 L30 26 Z", BRONZE, 2),
            circle(31, 15, 4, paint("cinnabar"), 1.4)]
    rim = (BAR_LEFT - 1, BAR_BOTTOM - 1, BAR_WIDTH + 2, BAR_HEIGHT + 2, None, BAR_HEIGHT / 2 + 1)
    return Drawing(width, height, head, group(head, x=width, scale=(-1, 1)),
                   rect(*rim, 8), rect(*rim, 4, BRONZE))


picture(f"{FOLDER}/loading_progerss_bar_frame.png", bar_frame())
picture(f"{FOLDER}/loading_progerss_bar_bk.png",
        Drawing(BAR_WIDTH, BAR_HEIGHT, rect(0, 0, BAR_WIDTH, BAR_HEIGHT, "#3A1A12", BAR_HEIGHT / 2)))
picture(f"{FOLDER}/loading_progerss_bar.png", widgets.bar(BAR_WIDTH, BAR_HEIGHT, "stamina"))


def runner(part, lift, lean):
    """A unit with its feet on the frame's lower edge."""
    return Drawing(64, 64, kit(part).centred(30, 35 - lift, 0.72, lean))


STRIDE = ((0, 0), (3, -4), (1, 0), (2, 4))
runners = {}
for index, (lift, lean) in enumerate(STRIDE):
    runners[f"loading_brisan_{index:02}.png"] = runner(f"unit-guan-{33 + index // 2}", lift, lean)
    runners[f"loading_tarvek_{index:02}.png"] = runner("unit-zhao-25", lift, lean)
sheet(f"{FOLDER}/loading_animate.plist", runners)


def spinner(steps=36):
    """A flame that chases its own tail, clockwise, in the groove of the seal."""
    def point(step):
        angle = math.radians(300) * step / steps
        return 56 + GROOVE * math.sin(angle), 56 - GROOVE * math.cos(angle)

    def stretch(step):
        share = (step + 1) / steps
        (x0, y0), (x1, y1) = point(step), point(step + 1)
        colour = "#" + "".join(f"{round(tail + (head - tail) * share):02X}"
                               for tail, head in zip((0x6B, 0x1E, 0x10), (0xFF, 0xD8, 0x62)))
        return line(f"M{x0:.2f} {y0:.2f} L{x1:.2f} {y1:.2f}", colour, 2 + 7 * share)
    head_x, head_y = point(steps)
    return Drawing(112, 112, map(stretch, range(steps)), widgets.spark(28).at(head_x - 14, head_y - 14))


def waiting_seal():
    return Drawing(124, 124, circle(62, 66, 57, INK, opacity=0.33),
                   circle(62, 62, 56, BRONZE, 2), circle(62, 62, 51, "#2A110D", 1.5),
                   circle(62, 62, 33, BRONZE, 1.5), circle(62, 62, 29.5, paint("cinnabar"), 1.5),
                   label("候", 62, 62, 34, edge=2, bold=True))


picture(f"{FOLDER}/loading.png", spinner())
picture(f"{FOLDER}/loading_bk.png", waiting_seal())
