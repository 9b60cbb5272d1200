"""The main scene: a view of the city, the lord's emblem and the button for the system menu."""

import random

from art import CREAM, LAND_INK, Drawing, gradient, kit, label, landscape, line, path, rect, widgets
from art.buildings import building
from packer import picture, screen

FOLDER = "ui/layers/MainLayer"
HORIZON = 250
ROADS = "M480 330 V660 M-20 478 Q240 456 480 470 T980 462"
# Building type, rank, and the middle of its foot.
TOWN = ((0, 3, 480, 372), (9, 1, 312, 330), (15, 1, 650, 330), (1, 2, 200, 436), (3, 1, 330, 444), (4, 2, 640, 444),
        (10, 1, 780, 436), (6, 1, 76, 420), (5, 1, 892, 410), (7, 0, 130, 590), (13, 1, 340, 592), (8, 1, 620, 592),
        (14, 1, 748, 596))
PINES = ((30, 300), (74, 290), (150, 306), (226, 296), (730, 300), (800, 292), (850, 306), (930, 296), (26, 570),
         (236, 616), (414, 560), (546, 560))


def _standing(drawing, x, foot, scale):
    return foot, drawing.at(x - drawing.width * scale / 2, foot - drawing.height * scale, scale)


def city_view():
    dice = random.Random(1)
    patches = landscape.sunlit_patches(dice, HORIZON + 34)
    things = [_standing(building(type, rank), x, foot, 0.68 if type == 0 else 0.58) for type, rank, x, foot in TOWN]
    things += [_standing(kit("tree-pine"), x, foot, dice.uniform(1, 1.25)) for x, foot in PINES]
    meadow = f"M-10 {HORIZON + 14} Q240 {HORIZON - 16} 480 {HORIZON} T970 {HORIZON - 4} V650 H-10 Z"
    return Drawing(960, 640, rect(0, 0, 960, 640, "#8DB8B4"), kit("login-landscape").at(0, -150),
                   line(meadow, LAND_INK, 3, opacity=0.5), path(meadow, gradient("#BCCB7E", "#9FB766")), patches,
                   line(ROADS, "#B79A5C", 46), line(ROADS, "#E6D39C", 41), [shape for _, shape in sorted(things)],
                   landscape.VIGNETTE)


picture(f"{FOLDER}/city_view.jpg", city_view())
picture(f"{FOLDER}/emblem.png", widgets.disc(78, "cinnabar").plus(label("帅", 41, 39, 42, CREAM, 2, bold=True)))
screen(f"5400 sprite image={FOLDER}/city_view.jpg")
screen(f"331 sprite image={FOLDER}/emblem.png at=48,594")
screen("311 button image=hud_gear pressed=hud_gear_down size=72,78 at=912,50 on=MainLayer::ControlButtonCallBackMenu")
