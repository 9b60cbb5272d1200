"""The country of each chapter. Its road passes through the six stages, which `stages` gives as the map's places."""

from art import kit, landscape, paint, vistas
from art.landscape import blossom
from art.vistas import Land, fortress

from ..heroes.portraits import figure

# From a stage's place on the road up to the middle of its marker.
MARKER_RISE = 34

TREE, PINE, COTTAGE, TOWER = kit("building-18"), kit("tree-pine"), kit("building-07"), kit("building-09")
PAVILION, BEACON, BOAT, CRAG = kit("building-08"), kit("building-15"), landscape.boat(), landscape.crag()
BLUE_TENT, GREEN_TENT, RED_TENT = kit("building-17-wei"), kit("building-17-shu"), kit("building-17")
PEACH, MAPLE, GINKGO = blossom("#FFD9E0", "#EC849F"), blossom("#F2A04A", "#C8402A"), blossom("#FBE070", "#D9A02A")
BURNING = vistas.fire_ship()


def camp(x, y, tent):
    return [(x - 26, y - 8, 0.4, tent), (x + 24, y - 12, 0.36, tent), (x + 2, y + 8, 0.48, tent)]


def village(x, y):
    return [(x - 24, y - 6, 0.36, COTTAGE), (x + 22, y - 10, 0.33, COTTAGE), (x + 2, y + 10, 0.42, COTTAGE)]


# Of each chapter's battlefields.
CLIMATES = ("spring", "loess", "summer", "autumn", "dusk")
# A road begins at the map's edge; every second point after that is a stage.
LANDS = [
    Land(vistas.SPRING, (690, 96),
         road=[(-20, 500), (110, 462), (176, 392), (240, 300), (330, 360), (390, 468), (482, 430), (540, 310),
               (640, 360), (700, 462), (780, 446), (846, 388), (872, 250)],
         river=[(470, 170, 6), (420, 230, 18), (440, 320, 26), (490, 420, 36), (560, 520, 52), (470, 690, 84)],
         mountains=[(90, 226, 300, 150), (330, 196, 220, 100), (590, 196, 240, 112), (985, 470, 150, 120)],
         groves=[(50, 380, 90, 14, [PEACH]), (230, 520, 110, 10, [PEACH, PEACH, TREE]), (340, 236, 70, 9, [PINE]),
                 (700, 262, 90, 14, [PINE, TREE]), (60, 262, 100, 10, [PINE]), (740, 580, 200, 14, [TREE, PINE]),
                 (110, 610, 160, 10, [TREE, PEACH])],
         sights=[(868, 252, 0.85, fortress("广宗", paint("roofGold"), "roofThatch", lord=figure("张角"))),
                 *village(100, 322), *village(268, 440), (548, 540, 0.55, BOAT), (752, 226, 0.4, TOWER)],
         farms=[(350, 570), (720, 340)]),
    Land(vistas.LOESS, (590, 100),
         road=[(-20, 300), (104, 318), (170, 410), (250, 472), (330, 410), (380, 306), (462, 370), (540, 468),
               (618, 400), (672, 304), (742, 390), (818, 440), (870, 320)],
         river=[(-30, 570, 60), (200, 566, 56), (420, 540, 46), (640, 556, 54), (990, 590, 70)],
         mountains=[(70, 214, 260, 120), (470, 206, 300, 140), (750, 200, 280, 150), (250, 300, 170, 110),
                    (530, 312, 150, 96), (960, 230, 200, 120), (20, 490, 170, 110)],
         groves=[(350, 222, 60, 6, [PINE]), (620, 226, 70, 7, [PINE]), (390, 480, 60, 5, [PINE, CRAG]),
                 (690, 490, 70, 6, [GINKGO, CRAG]), (110, 500, 60, 5, [GINKGO]), (400, 636, 400, 16, [PINE, GINKGO])],
         sights=[(870, 322, 0.9, fortress("郿坞", paint("roofViolet"), "roofGold", lord=figure("董卓"))),
                 (762, 274, 0.5, BEACON), *camp(66, 411, RED_TENT), (330, 566, 0.55, BOAT), (440, 250, 0.42, BEACON)]),
    Land(vistas.SUMMER, (520, 92),
         road=[(-20, 440), (100, 466), (190, 420), (230, 306), (320, 350), (400, 470), (480, 410), (530, 300),
               (610, 380), (690, 472), (770, 452), (830, 392), (872, 256)],
         river=[(-30, 300, 34), (90, 340, 34), (190, 410, 36), (270, 520, 44), (520, 566, 56), (780, 548, 60),
                (990, 470, 70)],
         mountains=[(120, 220, 320, 160), (400, 230, 260, 150), (660, 204, 240, 116), (670, 330, 130, 84)],
         groves=[(60, 270, 90, 10, [PINE]), (400, 286, 80, 12, [PINE]), (550, 470, 70, 8, [TREE]),
                 (760, 240, 60, 8, [PINE, TREE]), (90, 570, 150, 16, [TREE, PINE]), (920, 380, 60, 7, [TREE]),
                 (700, 640, 300, 14, [TREE, PINE]), (270, 226, 50, 5, [PINE])],
         sights=[(872, 258, 0.85, fortress("下邳", paint("cinnabar"), "roofGreen", lord=figure("吕布"))),
                 (400, 352, 0.5, PAVILION), (470, 574, 0.6, BOAT), (800, 556, 0.55, BOAT), *village(60, 398)]),
    Land(vistas.AUTUMN, (490, 100),
         road=[(-20, 340), (106, 330), (180, 410), (256, 474), (340, 420), (400, 326), (470, 400), (548, 474),
               (620, 410), (680, 322), (750, 400), (822, 440), (874, 320)],
         river=[(-30, 222, 46), (200, 214, 44), (420, 200, 36), (640, 206, 38), (990, 232, 54)],
         mountains=[(360, 164, 240, 90), (640, 166, 280, 110), (900, 180, 240, 110), (30, 620, 260, 170)],
         groves=[(240, 300, 80, 10, [MAPLE, GINKGO]), (560, 280, 70, 8, [MAPLE]), (400, 540, 120, 12, [MAPLE, GINKGO]),
                 (60, 420, 70, 7, [GINKGO, MAPLE]), (760, 600, 200, 14, [MAPLE, PINE]), (780, 270, 40, 4, [GINKGO])],
         sights=[(874, 322, 0.85, fortress("官渡", paint("wei"), lord=figure("袁绍"))), *camp(256, 366, BLUE_TENT),
                 *camp(540, 346, RED_TENT), *camp(690, 490, BLUE_TENT), (250, 226, 0.45, BOAT), (530, 208, 0.4, BOAT),
                 (764, 310, 0.45, TOWER)],
         farms=[(250, 570), (570, 570)]),
    Land(vistas.DUSK, (560, 112),
         road=[(-20, 470), (96, 452), (150, 380), (200, 296), (280, 360), (330, 466), (420, 420), (490, 322),
               (570, 380), (650, 456), (750, 400), (830, 316), (980, 270)],
         river=[(-60, 600, 110), (220, 596, 120), (480, 580, 130), (740, 570, 150), (1020, 520, 190)],
         mountains=[(70, 216, 280, 140), (340, 236, 260, 160), (690, 290, 260, 190), (900, 214, 260, 140)],
         groves=[(60, 300, 80, 9, [PINE]), (350, 290, 60, 7, [PINE]), (540, 226, 70, 7, [PINE, MAPLE]),
                 (210, 480, 60, 5, [MAPLE]), (920, 370, 60, 7, [PINE]), (660, 330, 50, 4, [PINE])],
         sights=[(250, 590, 0.8, BOAT), (380, 570, 0.7, BOAT), (520, 566, 0.9, BURNING), (640, 570, 1, BURNING),
                 (760, 540, 0.9, BURNING), (860, 500, 0.8, BURNING), *camp(490, 476, GREEN_TENT),
                 (944, 262, 0.5, BEACON), (906, 258, 0.85, figure("曹操"))]),
]


def stages(land):
    """Drawings count y downwards, the screen upwards."""
    return [(x, vistas.HEIGHT - y + MARKER_RISE) for x, y in land.road[1:12:2]]
