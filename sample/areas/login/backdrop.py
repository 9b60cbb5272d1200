"""The start screen's pictures and the two skeletons that bring its backdrop to life."""

from art import GOLD, LAND_INK, Drawing, line, polygon, rect, scenery, widgets
from packer import Skeleton, atlas, picture, pose

FOLDER = "ui/layers/LoginLayer"
MIST = "#FFF8E2"

picture(f"{FOLDER}/background.jpg", scenery.city_wall())
picture(f"{FOLDER}/title.png", scenery.game_title())
picture("ui/layers/LoginByAccountLayer/showSelectServer.png",
        widgets.button(266, 62, "lacquer").plus(polygon([(234, 24), (250, 24), (242, 35)], GOLD, 1.5)))
# A server's name keeps its colour when it is chosen, so the chosen row stays paper, in a cinnabar rim.
picture("ui/layers/ServerListLayer/ServerIcondone.png",
        Drawing(225, 50, rect(2, 2, 221, 46, "#FFE6B8", 8, 4, "#CB3F28"), rect(5.5, 5.5, 214, 39, None, 5, 1.4, GOLD)))


def bird(wing):
    tip, elbow = 12 + wing, 2 + wing / 2
    return Drawing(36, 20, line(f"M2 {tip} Q11 {elbow} 18 13 Q25 {elbow} 34 {tip}", LAND_INK, 2.4, opacity=0.7))


parts = atlas(f"{FOLDER}/LoginLayer.atlas", wings_up=bird(-4), wings_down=bird(4),
              cloud=Drawing(240, 22, rect(0, 0, 240, 14, MIST, 7), rect(50, 10, 160, 12, MIST, 6)),
              **{f"banner{faction}": widgets.banner(faction) for faction in range(4)})

# Positions count from the screen's centre. Once: the four banners unroll from the wall.
opening = Skeleton(parts)
BANNER_TOP, BANNER_HEIGHT = -228, 84
for faction in range(4):
    start = 0.2 + 0.18 * faction
    opening.part(f"banner{faction}", f"banner{faction}",
                 pose(0, x=-381 + 162 * faction, y=BANNER_TOP, scale=(1, 0), opacity=0), pose(start),
                 *(pose(start + time, y=BANNER_TOP - BANNER_HEIGHT * share / 2, scale=(1, share), opacity=1)
                   for time, share in ((0.25, 1.08), (0.4, 1))))
opening.save(f"{FOLDER}/effect_denglu_01_hit.json")

# For ever: clouds drift and birds pass the sun.
LOOP_SECONDS = 16
WING_BEATS = 40
sky = Skeleton(parts)
for index, (x, y, drift, scale) in enumerate(((-330, 230, 70, 1), (-90, 170, -60, 0.75), (-250, 110, 40, 0.55))):
    sky.part(f"cloud{index}", "cloud", pose(0, x=x, y=y, scale=scale, opacity=0.45), pose(LOOP_SECONDS / 2, x=x + drift),
             pose(LOOP_SECONDS, x=x))
for index, (x, y, scale) in enumerate(((40, 240, 1), (80, 264, 0.85), (300, 262, 0.75), (334, 240, 0.75))):
    sky.part(f"bird{index}", "wings_up", *(
        pose(LOOP_SECONDS * beat / WING_BEATS, x=x + 3 * beat, y=y + beat * 0.6 + 2 * (beat % 2), scale=scale,
             opacity=min(1, beat / 4, (WING_BEATS - beat) / 4), region=("wings_up", "wings_down")[(beat + index) % 2])
        for beat in range(WING_BEATS + 1)))
sky.save(f"{FOLDER}/effect_denglu_02_hit.json")
