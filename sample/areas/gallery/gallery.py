"""One file of every kind that the engine reads, for its gallery scene."""

from art import Drawing, circle, digit_glyphs, kit, paint, widgets
from art.instruments import BELL
from packer import Skeleton, Voice, atlas, picture, picture_font, pose, prop, sheet, sound, tile_map

picture("gallery/backdrop.jpg", kit("login-landscape"))
for part in ("item-wine", "item-sword", "item-chest2", "skill-fire", "face-guan"):
    picture(f"gallery/{part.partition('-')[2]}.png", kit(part))
picture("gallery/disc.png", Drawing(92, 92, circle(46, 46, 45, "#FFFFFF")))
picture("gallery/medal.png", Drawing(108, 108, circle(54, 54, 52, paint("bronze"), edge=2),
                                     circle(54, 54, 46, paint("jade"), edge=2)))

POSES = {"walk": (33, 34), "attack": (25, 27, 28, 29, 30, 26)}
sheet("gallery/unit.plist",
      {f"unit_{cell}.png": kit(f"unit-guan-{cell}") for cells in POSES.values() for cell in cells},
      {f"unit_{name}": (0.16, [f"unit_{cell}.png" for cell in cells]) for name, cells in POSES.items()})

picture_font("gallery/digits.fnt", *digit_glyphs(30, paint("numHit"), rim="#7A1408", bold=True))

treasure = Skeleton(atlas("gallery/treasure.atlas", glow=widgets.glow(128), chest=kit("item-chest2"),
                          rare_chest=kit("item-chest3"), spark=widgets.spark(32)))
treasure.part("glow", "glow", pose(0, opacity=0.6), pose(0.8, scale=1.25, opacity=1), pose(1.6, scale=1, opacity=0.6))
treasure.part("chest", "chest", pose(0), pose(0.4, y=12, turn=-6), pose(0.8, y=0, turn=0), pose(1.2, y=12, turn=6),
              pose(1.6, y=0, turn=0))
treasure.part("spark", "spark", pose(0, x=26, y=22, scale=0.2), pose(0.8, turn=90, scale=1.2),
              pose(1.6, turn=180, scale=0.2), parent="chest")
treasure.skin("rare", chest="rare_chest")
treasure.save("gallery/treasure.json")

tile_map("gallery/map.tmx",
         {"g": kit("tile-grass0"), "f": kit("tile-grass1"), "=": kit("tile-road"), "^": kit("tile-hill"),
          "T": Drawing(64, 64, kit("tree-pine").fitted(64, 64))},
         {"ground": "gfgg ==== ggfg", "scenery": "T.^T .... .T..", "props": [prop("guard", 128, 64, 64, 64)]})

sound((), "gallery.ogg", Voice(BELL, "5_ 1'_ 3'"), tempo=300, key=587)
