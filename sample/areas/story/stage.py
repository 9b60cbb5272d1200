"""What a story is played on: its backdrops, the speakers' portraits and the boxes of their words."""

from functools import cache

from art import BRONZE, GOLD, INK, Drawing, busts, circle, group, paint, polygon, radial, vistas
from packer import picture, screen

from ..campaign import lands
from ..heroes import portraits
from ..heroes.roster import BY_NAME

FOLDER = "ui/story"
FACE, MASK = 168, 80
# By a story's frame style. The first lets the scene show through.
SCENES = ("shade", "night", "dusk", "spring", "summer", "autumn", "loess")
SCENE_ROWS = (450, 461, 458, 466, 467, 468, 469)
# What the introduction tells of: the camps before the pass, the lone rider, and the burning fleet.
RIDERS = [(x, y, 1.2, portraits.figure("轻骑兵")) for x, y in ((250, 560), (320, 584), (236, 618))]
SIGHTS = {
    "night": [(690, 560, 1.25, vistas.fortress("虎牢", paint("cinnabar"))), (262, 560, 0.7, lands.RED_TENT),
              (352, 548, 0.6, lands.BLUE_TENT), (300, 622, 0.9, lands.GREEN_TENT), (404, 560, 0.6, lands.BEACON)],
    "autumn": [*RIDERS, (660, 630, 1.9, portraits.figure("赵云"))],
    "dusk": [(446, 476, 0.55, lands.BURNING), (540, 548, 0.9, lands.BURNING), (456, 636, 1.3, lands.BURNING),
             *lands.camp(680, 560, lands.RED_TENT)],
}


@cache
def face(name):
    path = f"{FOLDER}/face_{BY_NAME[name].number}.png"
    picture(path, busts.face(BY_NAME[name].appearance).scaled(FACE / 80))
    return path


@cache
def figure(name):
    """From the chest up, to stand on the screen's lower edge."""
    path = f"{FOLDER}/figure_{BY_NAME[name].number}.png"
    picture(path, Drawing(320, 420, group(busts.bust(BY_NAME[name].appearance), x=160, y=204, scale=2.6)))
    return path


screen(f"{SCENE_ROWS[0]} shade")
for scene, identity in zip(SCENES[1:], SCENE_ROWS[1:]):
    veil = 0.15 if scene in ("night", "spring") else 0.5
    picture(f"{FOLDER}/{scene}.jpg", vistas.backdrop(getattr(vistas, scene.upper()), veil, SIGHTS.get(scene, ())))
    # A speaker's box says it for the other stories.
    hint = '\n  - world "点击继续" font=20 at=886,34' if scene in SIGHTS else ""
    screen(f"{identity} sprite image={FOLDER}/{scene}.jpg{hint}")

picture(f"{FOLDER}/ring.png", Drawing(196, 198, circle(99, 102, 95, INK, opacity=0.35), circle(98, 98, 95, BRONZE, 2.4),
                                      circle(98, 98, 85, "#2A110D", 2)))
picture(f"{FOLDER}/onward.png", Drawing(18, 22, polygon([(2, 2), (16, 11), (2, 20)], GOLD, 2)))
picture(f"{FOLDER}/halo.png", Drawing(460, 460, circle(230, 230, 230, radial(GOLD + "70", GOLD + "20", GOLD + "00"))))

screen(f"""
470 walnut "跳过" size=112,52 at=888,598 on=StoryLayer::SkipClick
# Two speakers: the first above at the left, the second below at the right.
476 panel size=750,150 at=525,386
  - plaque size=190,50 at=196,100%-2
473 sprite image={FOLDER}/ring.png at=136,394
452 place at=136,395 scale={FACE / MASK}
463 heading font=24 at=346,461
454 place font=26 color=body anchor=top-left at=262,418
475 panel size=750,150 at=435,164
  - plaque size=190,50 at=100%-196,100%-2
472 sprite image={FOLDER}/ring.png at=824,172
453 place at=824,173 scale={FACE / MASK}
462 heading font=24 at=614,239
455 place font=26 color=body anchor=top-left at=104,196
451 sprite image=clear size=150,30 at=480,48
  21004 world "点" at=12,50%
  21005 world "击" at=38,50%
  21006 world "继" at=64,50%
  21007 world "续" at=90,50%
  21008 sprite image={FOLDER}/onward.png at=118,50%
  21009 sprite image={FOLDER}/onward.png at=136,50%
# One speaker, whose words hide the titles of the buttons behind them.
474 panel size=690,206 at=600,104
  - plaque size=190,50 at=170,100%-2
  - caption right "点击继续" font=18 at=100%-36,38
  - sprite image={FOLDER}/halo.png at=-90,190
456 place anchor=bottom at=160,0
464 heading font=24 at=425,207
457 place font=26 color=body anchor=top-left at=330,164
# Told without a speaker: typed slowly, or rising from the lower edge.
460 place font=30 color=cream anchor=top-left at=192,420
459 place font=30 color=cream anchor=top-left at=192,120
""")
