"""The boot screen, the loading bar with its two runners, and the waiting overlay."""

import math

from art import INK, Drawing, circle, gradient, group, kit, paint, path, rect, scenery, widgets
from packer import picture, sheet

FOLDER = "ui/layers/NoTouchLayer_Dialog"
# The bar's code puts the fill this far inside the frame.
BAR_LEFT, BAR_BOTTOM = 60, 6
BAR_WIDTH, BAR_HEIGHT = 600, 18

# The status line is plain white, so a band of ink lies behind it and the wall is in shadow.
dusk = rect(0, 450, 960, 190, gradient(INK + "00", INK + "60", INK + "78", INK + "80"))
band = rect(0, 490, 960, 60, gradient(INK + "00", *[INK + "B0"] * 3, INK + "00", towards=(1, 0)))
picture("background/mainBK.jpg", scenery.city_wall().plus(scenery.game_title().at(560, 108), dusk, band))


def bar_frame():
    """Bronze around a window for the fill, with a spearhead at each end."""
    width, height = BAR_WIDTH + 2 * BAR_LEFT, BAR_HEIGHT + 2 * BAR_BOTTOM
    head = [path("M4 15 L30 4 L40 11 H58 V19 H40 L30 26 Z", widgets.BRONZE, 2),
            circle(31, 15, 4, paint("cinnabar"), 1.4)]
    rim = (BAR_LEFT - 1, BAR_BOTTOM - 1, BAR_WIDTH + 2, BAR_HEIGHT + 2, None, BAR_HEIGHT / 2 + 1)
    return Drawing(width, height, head, group(head, x=width, scale=(-1, 1)),
                   rect(*rim, 8), rect(*rim, 4, widgets.BRONZE))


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


def spinner(beads=10):
    """Beads that grow towards the head of a clockwise turn."""
    def bead(index):
        angle, share = math.tau * index / beads, (index + 1) / beads
        return circle(40 + 29 * math.sin(angle), 40 - 29 * math.cos(angle), 2.5 + 4.5 * share, paint("goldText"),
                      opacity=0.25 + 0.75 * share)
    return Drawing(80, 80, map(bead, range(beads)))


picture(f"{FOLDER}/loading.png", spinner())
picture(f"{FOLDER}/loading_bk.png", Drawing(112, 112, circle(56, 56, 52, widgets.BRONZE, 2),
                                            circle(56, 56, 47, paint("lacquer"), 1.5),
                                            kit("hud-war").centred(56, 56, 0.56)))
