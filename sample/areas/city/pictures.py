"""What the city's screens are drawn with: bubbles, arrows, building sites, cards, and the builder himself."""

import math

from art import (BRONZE, CREAM, INK, LAND_INK, WHITE, Drawing, circle, ellipse, gradient, group, kit, label, line, paint,
                 path, rect, rod, star, vistas, widgets)
from art.figures import frames
from art.looks import look
from packer import cells, icon, picture, row, sheet

from ..heroes.roster import QUN

FOLDER = "ui/layers/HomeLayer"
CARD = (240, 160)
BAMBOO = "#D9B36A"


def bubble(fill):
    outline = "M22 50.5 A24 24 0 1 1 34 50.5 L28 60 Z"
    return Drawing(56, 64, group(path(outline, INK), y=2.5, opacity=0.3), path(outline, BRONZE, 2),
                   circle(28, 27, 20, fill, 1.3))


def clock():
    return Drawing(32, 32, circle(16, 16, 14, BRONZE, 1.8), circle(16, 16, 10.5, paint("paper"), 1.2),
                   line("M16 9.5 V16 L20.5 19", INK, 2))


def resting_sign():
    """The code writes the time along its lower edge."""
    return Drawing(124, 50, widgets.strip(124, 26, 0.85).at(0, 24),
                   [label("z", x, y, size, CREAM, 2, bold=True) for x, y, size in ((52, 16, 15), (64, 12, 19), (78, 9, 22))])


def hammer():
    return Drawing(80, 80, group(rod("M0 34 V-12", "#D2A268", 9, 3), rect(-25, -32, 50, 25, paint("steel"), 5, 3.5),
                                 line("M-18 -26 H12", WHITE, 3, opacity=0.8), x=38, y=42, turn=35))


def alcove():
    """The ground on which a frame shows its building."""
    width, height = 280, 318
    scene = Drawing(width - 8, height - 8, rect(0, 0, width, height, gradient("#BFDCD2", "#F8EBC8", "#F8EBC8")),
                    circle(222, 56, 26, "#FFF6DC", opacity=0.85),
                    path("M-10 200 Q30 96 70 132 Q110 70 160 140 Q215 84 290 170 V240 H-10 Z", "#A9C4B4"),
                    path("M-10 214 Q40 150 96 196 Q190 140 290 206 V250 H-10 Z", "#86B09C"),
                    path("M-10 226 Q136 204 290 226 V320 H-10 Z", gradient("#BCCB7E", "#9FB766")),
                    kit("tree-pine").centred(18, 204, 0.8), kit("tree-pine").centred(256, 208, 0.7),
                    ellipse(136, 276, 124, 22, "#E6D39C", 2, "#B9995F"))
    return Drawing(width, height, scene.clipped(4, 4), rect(3, 3, width - 6, height - 6, None, 7, 6),
                   rect(3, 3, width - 6, height - 6, None, 7, 3.2, "#DDAE54"))


def site(stage):
    """A building site, from the first stones to walls under rafters."""
    top = (232, 176, 122)[stage]
    poles = "".join(f"M{x} 282 V{top - 34}" for x in (30, 150, 270))
    ledgers = "".join(f"M16 {y} H284" for y in range(236, top - 30, -54))
    courses = "".join(f"M52 {y} H248" for y in range(240, top, -20))
    return Drawing(300, 300, ellipse(150, 278, 146, 20, "#B9995F", opacity=0.8),
                   rect(52, top, 196, 262 - top, paint("plaster"), 3, 5, LAND_INK), line(courses, LAND_INK, 2.5, opacity=0.25),
                   stage == 2 and rod("M36 124 L96 40 H204 L264 124 M124 40 L100 122 M176 40 L200 122", "#B5793F", 9, 3),
                   rect(34, 256, 232, 28, paint("stone"), 5, 5, LAND_INK),
                   rod(poles + ledgers + f"M30 280 L150 {top + 4}", BAMBOO, 7, 3),
                   path(f"M270 {top - 34} l-44 12 l44 16 Z", paint("cinnabar"), 4),
                   kit("res-wood").centred(236, 272, 1.7), kit("res-stone").centred(66, 274, 1.5))


def dust(frame):
    def puff(x, phase):
        age = (frame / 6 + phase) % 1
        return circle(x + 8 * math.sin(6 * phase), 116 - 30 * age, 8 + 12 * age, "#F4EBD2", opacity=0.8 * (1 - age))

    struck = frame % 2
    x = (36, 84, 60)[frame // 6]
    return Drawing(128, 128, [puff(x, phase) for x, phase in ((24, 0), (50, 0.6), (80, 0.3), (104, 0.8))],
                   struck and star(x - 12, 74, 14, 5, "#FFF3B0", 1.5, "#E08A1E"),
                   hammer().centred(x + 10, 54, 0.55, -85 if struck else -10))


def card():
    return widgets.row(*CARD).plus(rect(5, 5, 230, 150, paint("paper"), 5),
                                   rect(1, 1, 238, 158, None, 8, 2, "#94601F"))


def lock():
    """Its band covers the price, and carries the reason."""
    return Drawing(*CARD, rect(1, 1, 238, 158, INK, 8, opacity=0.3), widgets.strip(232, 34).at(4, 122),
                   kit("lock").centred(58, 70))


picture(f"{FOLDER}/bubble.png", bubble(paint("paper")))
picture(f"{FOLDER}/bubble_full.png", bubble(paint("cinnabar")))
picture(f"{FOLDER}/resting.png", resting_sign())
picture(f"{FOLDER}/alcove.png", alcove())
picture(f"{FOLDER}/hills.png", vistas.pale_hills(490, 78))
picture(f"{FOLDER}/clockIcon.png", clock())
picture(f"{FOLDER}/buildingDirLeft.png", widgets.arrow(180).fitted(28, 28))
picture(f"{FOLDER}/buildingDirDown.png", widgets.arrow(90).fitted(28, 28))
picture(f"{FOLDER}/health.png", widgets.bar(90, 16))
picture(f"{FOLDER}/health_trough.png", widgets.trough(96, 22))
for name in ("wood", "stone"):
    picture(f"{FOLDER}/{name}_gauge.png", widgets.bar(394, 28, name))
    picture(f"{FOLDER}/{name}_stock.png", Drawing(64, 56, [kit(f"res-{name}").centred(x, y) for x, y in ((18, 38), (46, 38), (32, 18))]))
for ending, pressed in (("", False), ("_down", True)):
    picture(f"{FOLDER}/about{ending}.png",
            widgets.disc(48, "walnut", pressed).plus(label("?", 26, 25, 30, CREAM, 2, bold=True)).fitted(44, 44))
for stage in range(3):
    picture(f"building/buildProcess_{stage + 1}.png", site(stage))
picture("building/JianZao.png", cells(map(dust, range(18)), 6))

icon(2425, f"{FOLDER}/card.png", card())
icon(2426, f"{FOLDER}/card_price.png", widgets.strip(232, 34))
icon(2427, f"{FOLDER}/card_lock.png", lock())
icon(2475, f"{FOLDER}/levy.png", kit("res-silver").fitted(80, 80))
icon(2562, f"{FOLDER}/idle.png", hammer())
icon(2579, f"{FOLDER}/fell.png", widgets.button(60, 54, "walnut"))
icon(2580, f"{FOLDER}/fell_down.png", widgets.button(60, 54, "walnut", pressed=True))
icon(2581, f"{FOLDER}/fell_dim.png", widgets.button(60, 54, "dim"))

# The builder takes his poses from a fighter's sheet: standing, striking, walking and resting, by facing.
poses = frames(look("turban moustache tan robe mallet", QUN))
FACINGS = {"back": (0, 2, 8, 6), "front": (10, 14, 23, 18), "right": (25, 27, 33, 31)}
motions = {}
for facing, (stand, strike, walk, rest) in FACINGS.items():
    for kind, first, count, delay in (("stay", stand, 2, 0.4), ("hit", strike, 4, 0.18), ("move", walk, 2, 0.18),
                                      ("leisure", rest, 2, 0.5)):
        motions[f"worker_{kind}_{facing}"] = (delay, poses[first:first + count])
sheet("building/worker.plist", animations=motions)
row("icon", id=1408, path="building/worker.png")
picture(f"{FOLDER}/builder.png", poses[FACINGS["front"][0]].fitted(190, 190))
