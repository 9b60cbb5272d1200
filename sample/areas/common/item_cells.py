"""What item tiles and bag cells are put together from, and the light around an icon that waits to be tapped."""

import math

from art import INK, Drawing, circle, kit, label, paint, path, radial, rect, rod, widgets
from packer import Skeleton, atlas, icon, picture, pose, sheet

TILE = widgets.TILE
TICK = "M25 48 L40 63 L68 31"
QUALITY_NAMES = ("gray", "white", "green", "blue", "purple", "gold")


def number_strip(word=""):
    """The cell writes its number from x 52, after the word."""
    return widgets.strip(TILE, 24).plus(word and label(word, 28, 12, 18, "#D9B878"))


sheet("ui/layers/BagLayer/bag_item_bks.plist", {
    "bag_item_bk.png": widgets.empty_tile(),
    "bag_item_lock.png": widgets.locked_tile(),
    **{f"bag_quality_{name}_frame.png": widgets.quality_tile(grade) for grade, name in enumerate(QUALITY_NAMES)},
    "bag_item_chosen_bk.png": widgets.highlight(TILE + 10, TILE + 10),
    "bag_item_gray.png": Drawing(TILE, TILE, rect(1, 1, TILE - 2, TILE - 2, INK, 10, opacity=0.62)),
    "bag_number_bk.png": number_strip("数量"),
    "bag_level_bk.png": number_strip("等级"),
    "bag_text_bk.png": number_strip(),
    "bag_equiped.png": widgets.mark("worn"),
    "bag_head.png": widgets.mark("main"),
    "bag_guard.png": widgets.mark("guard"),
    "bag_embattle.png": widgets.mark("line_up"),
    "bag_group.png": widgets.mark("group"),
    "bag_nosell.png": widgets.mark("no_sale").scaled(1.5),
    # The cell turns this one clockwise by a quarter.
    "bag_money_icon.png": Drawing(32, 32, kit("res-silver").centred(11, 16, 0.8, -90)),
})

picture("ui/icon/formula_paper.png", Drawing(
    80, 80, rect(11, 10, 62, 66, INK, 4, opacity=0.3), rect(9, 7, 62, 66, paint("paper"), 4, edge=2),
    rect(14, 12, 52, 56, None, 2, 1.2, "#B48A50"), rect(56, 58, 12, 12, "#CB3F28", 2)))
icon(444, "ui/icon/piece_mark.png", Drawing(80, 80, path(
    "M5 9 h6 a4.5 4.5 0 1 1 7 0 h6 v6 a4.5 4.5 0 1 1 0 7 v6 h-19 Z", paint("bronze"), 1.6)))
picture("ui/icon/hero_selected.png", Drawing(
    TILE, TILE, rect(1, 1, TILE - 2, TILE - 2, INK, 10, opacity=0.4), widgets.highlight(TILE, TILE).at(0, 0),
    rod(TICK, "#6FD052", 9, 2.5)))

picture("ui/icon/badge.png", widgets.badge().fitted(32, 32))

RING_RADIUS = 44
TURN_SECONDS = 2.4
STEPS = 16
ring = Drawing(120, 120, circle(60, 60, 60, radial(*["#FFE9A000"] * 6, "#FFE9A0C0", "#FFB54540", "#FFB54500")))
call = Skeleton(atlas("itemeffect/effect_tubiao_01.atlas", ring=ring, spark=widgets.spark(32)))
call.part("ring", "ring", pose(0, opacity=0.5), pose(TURN_SECONDS / 2, opacity=1, scale=1.06),
          pose(TURN_SECONDS, opacity=0.5, scale=1))
for index in range(3):
    angles = [math.tau * (index / 3 - step / STEPS) for step in range(STEPS + 1)]
    call.part(f"spark{index}", "spark", *(
        pose(TURN_SECONDS * step / STEPS, x=RING_RADIUS * math.cos(angle), y=RING_RADIUS * math.sin(angle),
             scale=0.8 + 0.25 * math.sin(3 * angle)) for step, angle in enumerate(angles)))
call.save("itemeffect/effect_tubiao_01.json")
