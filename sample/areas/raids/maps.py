"""The maps on which a raid's targets lie, and a target's marker."""

import random

from art import INK, LAND_INK, Drawing, circle, ellipse, gradient, kit, landscape, line, paint, path, rect, widgets
from packer import layout, picture, property_list

FOLDER = "ui/layers/PlunderLayer"
MARKER = (196, 214)
# The centres of the markers, from the lower left.
LANDS = {
    "plains": (("#BCCB7E", "#9FB766"), ((130, 432), (362, 452), (596, 428), (830, 448), (150, 186), (376, 168), (600, 190), (822, 200))),
    "steppe": (("#E2D08E", "#C4B56E"), ((146, 446), (370, 424), (590, 452), (818, 430), (128, 196), (356, 190), (586, 170), (828, 196))),
}
CAMPS = ((130, 190), (300, 420), (484, 190), (664, 420), (836, 200))


def land(ground, sites, trail=False):
    dice = random.Random(str(sites))
    spots = [(x, 640 - y) for x, y in sites]
    river = "M-20 340 C120 300 220 362 360 332 S620 352 720 322 S900 340 980 312"
    route = "M" + " L".join(f"{x} {y + 4}" for x, y in spots)
    growth = [kit("tree-pine"), kit("tree-pine"), kit("building-18"), kit("tile-hill"), landscape.crag()]
    strewn = []
    for _ in range(900):
        x, y = dice.randint(0, 960), dice.randint(70, 640)
        clear = all(abs(x - u) > 92 or not -96 < y - v < 118 for u, v in spots) and abs(y - 330) > 44
        if clear and all((x - u) ** 2 + (y - v) ** 2 > 38**2 for v, u, _ in strewn):
            strewn.append((y, x, dice.choice(growth).centred(x, y, dice.uniform(0.6, 0.85))))
    peaks = "".join(f" q{width * 0.3} {-rise} {width / 2} {-rise} t{width / 2} {rise}"
                    for width, rise in ((dice.randint(80, 140), dice.randint(26, 58)) for _ in range(13)))
    return Drawing(960, 640, rect(0, 0, 960, 640, gradient(*ground)), landscape.sunlit_patches(dice, 110),
                   rect(0, 0, 960, 110, gradient("#F8EBC8", "#F8EBC8", "#F8EBC800")),
                   path(f"M-30 82{peaks} v40 H-30 Z", gradient("#7BA79A", "#7BA79A", "#7BA79A00")),
                   [line(river, colour, width) for colour, width in (("#E6D39C", 38), ("#6B5A44", 27), ("#6DB1B4", 24))],
                   line(river, "#D5EFEA", 2, stroke_dasharray="16 44", opacity=0.8),
                   trail and [line(route, LAND_INK, 22, opacity=0.5), line(route, "#F1E0B4", 18),
                              line(route, "#A3281A", 3, stroke_dasharray="2 11")],
                   [ellipse(x, y + 4, 74, 24, "#E6D39C", 1.5, "#B9995F") for x, y in spots],
                   [shape for *_, shape in sorted(strewn)])


def add_map(name, drawing, sites):
    picture(f"{FOLDER}/{name}.jpg", drawing)
    panels = "".join(f"    Panel_{number} place size={MARKER[0]},{MARKER[1]} at={x},{y}\n"
                     for number, (x, y) in enumerate(sites, 1))
    layout(f"{FOLDER}/{name}.json\n  root sprite image={FOLDER}/{name}.jpg origin\n{panels}")
    return f"{FOLDER}/{name}.json"


def cup():
    """The sign of raid points: a bronze wine vessel."""
    return Drawing(32, 32, path("M3 5 Q16 11 29 5 Q25 10 24 18 Q16 25 8 18 Q7 10 3 5 Z", paint("bronze"), 1.6),
                   path("M11 21 L7 30 H10 L16 23 L22 30 H25 L21 21 Z", paint("bronze"), 1.4),
                   line("M10 14 H22", INK, 1.2, opacity=0.6), circle(16, 5, 2.4, paint("cinnabar"), 1.1))


property_list(f"{FOLDER}/plunder_map_config.plist",
              {"maps": [add_map(f"map_{name}", land(ground, sites), sites) for name, (ground, sites) in LANDS.items()]})
add_map("lueduo_PVE", land(LANDS["plains"][0], CAMPS, trail=True), CAMPS)
picture(f"{FOLDER}/cup.png", cup())
picture(f"{FOLDER}/level.png", widgets.disc(36, "cinnabar"))
picture(f"{FOLDER}/stars.png", widgets.rating_star(True, 72))
picture(f"{FOLDER}/stars2.png", widgets.rating_star(False, 72))

layout(f"""
{FOLDER}/plunder_layer.json
  root place origin size=960,640
    - plaque "出兵掠夺" at=50%,100%-34
    back_button back at=40,100%-36
    - pill size=210,45 at=100%-12,100%-34 anchor=right
      - sprite image={FOLDER}/cup.png at=28,50%+2
      - light left "掠夺积分" at=48,50%+2
    cup_label gold left at=872,608
    - veil "点击一座城池，察看虚实后再布兵" font=20 color=cream size=360,40 at=50%,34
    next_button walnut "换一批" size=160,58 at=100%-92,42

{FOLDER}/plunder_building_button.json
  root place origin size={MARKER[0]},{MARKER[1]}
    Button button image=clear size={MARKER[0]},{MARKER[1]}
    build_image sprite anchor=bottom scale=0.25 at=50%,88
    - veil size=188,86 at=50%,46
      - sprite image=wood scale=0.7 at=20,42
      - sprite image=stone scale=0.7 at=110,42
    - sprite image={FOLDER}/level.png at=20,80
    level_label world font=18 outline=ink,2 at=20,81
    name_label gold font=20 at=110,73
    wood_label light left font=18 at=38,45
    stone_label light left font=18 at=128,45
    ImageView_450 sprite image={FOLDER}/cup.png scale=0.7 at=72,19
    cup_label gold left font=18 at=88,19
    ImageView_StarBK place size=90,26 at=50%,19
""" + "".join(f"      ImageView_Star{star} sprite image={FOLDER}/stars.png scale=0.34 at={30 * star - 15},50%\n"
              for star in (1, 2, 3)))
