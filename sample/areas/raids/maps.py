"""The maps on which a raid's targets lie, and a target's marker."""

from art import INK, Drawing, circle, line, paint, path, rect, vistas, widgets
from art.vistas import Land
from packer import layout, picture, property_list

from ..campaign.lands import BOAT, CRAG, GINKGO, MAPLE, PEACH, PINE, RED_TENT, TREE, camp

FOLDER = "ui/layers/PlunderLayer"
MARKER = (196, 214)
# From a marker's centre down to where its hall stands on the road.
FOOT = 14
# The centres of the markers, from the lower left.
LANDS = {
    "plains": (vistas.SPRING, [TREE, PINE, PEACH],
               ((130, 422), (362, 436), (596, 420), (830, 434), (150, 182), (376, 172), (600, 184), (822, 190))),
    "steppe": (vistas.AUTUMN, [GINKGO, PINE, MAPLE],
               ((146, 434), (370, 420), (590, 438), (818, 424), (128, 190), (356, 182), (586, 172), (828, 190))),
}
CAMPS = ((130, 190), (300, 410), (484, 190), (664, 410), (836, 200))
RIVER = [(-30, 372, 40), (170, 350, 36), (400, 362, 34), (620, 348, 38), (800, 360, 40), (990, 340, 44)]
MOUNTAINS = [(20, 196, 220, 130), (250, 186, 230, 116), (480, 190, 210, 96), (716, 184, 240, 124), (950, 196, 200, 130)]


def land(season, trees, road, sights=()):
    groves = [(x, y, 70, 6, trees) for x in range(20, 960, 230) for y in (250, 470)]
    groves += [(x, 630, 130, 11, trees) for x in range(60, 960, 210)]
    return vistas.chapter_map(Land(season, (250, 48), road, RIVER, MOUNTAINS, groves, [(700, 368, 0.5, BOAT), *sights]))


def feet(sites):
    return [(x, vistas.HEIGHT - y + FOOT) for x, y in sites]


def round_trip(sites):
    """Along the far row of cities, over the river, and back along the near row."""
    far, near = feet(sites[:4]), feet(sites[4:])
    return [(-20, 250), *far, (930, 270), (936, 420), *near[::-1], (-20, 440)]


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
              {"maps": [add_map(f"map_{name}", land(season, trees, round_trip(sites)), sites)
                        for name, (season, trees, sites) in LANDS.items()]})
# Tents mark the camps that are still closed; the hall of an open one covers them.
tents = [tent for x, y in feet(CAMPS) for tent in camp(x, y - 4, RED_TENT)]
add_map("lueduo_PVE", land(vistas.LOESS, [PINE, PINE, CRAG], [(-20, 500), *feet(CAMPS)], tents), CAMPS)
picture(f"{FOLDER}/cup.png", cup())
picture(f"{FOLDER}/level.png", widgets.disc(36, "cinnabar"))
# What a lord's points and a camp's stars lie on; without either, the words below show.
picture(f"{FOLDER}/cover.png", Drawing(172, 24, rect(0, 0, 172, 24, "#2A110D")))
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
    - strip size=188,86 at=50%,46
      - sprite image=wood scale=0.7 at=20,42
      - sprite image=stone scale=0.7 at=110,42
    - sprite image={FOLDER}/level.png at=20,80
    level_label world font=18 outline=ink,2 at=20,81
    name_label gold font=20 at=110,73
    wood_label light left font=18 at=38,45
    stone_label light left font=18 at=128,45
    - caption "尚未攻破" font=18 color=#B79A5C at=94,19
    ImageView_450 place size=80,26 at=8,19 anchor=left
      - sprite image={FOLDER}/cover.png at=86,50%
      - sprite image={FOLDER}/cup.png scale=0.7 at=16,50%
      - light left "积分" font=18 at=32,50%
    cup_label gold left font=18 at=84,19
    ImageView_StarBK place size=90,26 at=50%,19
      - sprite image={FOLDER}/cover.png
""" + "".join(f"      ImageView_Star{star} sprite image={FOLDER}/stars.png scale=0.34 at={30 * star - 15},50%\n"
              for star in (1, 2, 3)))
