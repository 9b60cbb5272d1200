"""The gates that open when a lord first enters his city."""

import math

from art import CREAM, GOLD, Drawing, radial, star, title, widgets
from packer import Skeleton, pose

from ..battle.pictures import gate_leaf

REGIONS = dict(gate_leaf=gate_leaf(), gate_light=widgets.glow(128), gate_spark=widgets.spark(40),
               gate_seal=widgets.disc(200, "cinnabar").plus(title("城", 116).centred(102, 101)),
               gate_rays=Drawing(256, 256, star(128, 128, 128, 30, radial(CREAM, GOLD + "99", GOLD + "00"), points=14)),
               gate_words=title("开门建城", 84))


def save_opening(shared_atlas):
    """Two leaves close over the screen, the seal between them bursts, and they draw apart before the light."""
    opening = Skeleton(shared_atlas)
    opening.part("light", "gate_light", pose(0, scale=4, opacity=0), pose(1, opacity=0), pose(1.8, scale=12, opacity=1), pose(2.6))
    opening.part("rays", "gate_rays", pose(0, scale=1, opacity=0), pose(1, opacity=0), pose(1.6, scale=3.4, turn=30, opacity=1),
                 pose(2.6, scale=4, turn=70))
    for name, side in (("left", -1), ("right", 1)):
        opening.part(name, "gate_leaf", pose(0, x=720 * side, scale=(-side, 1)), pose(0.35, x=240 * side), pose(1.05),
                     pose(1.9, x=730 * side), pose(2.6))
    opening.part("seal", "gate_seal", pose(0, scale=3, opacity=0), pose(0.35), pose(0.5, scale=1, opacity=1), pose(0.7, turn=-6),
                 pose(0.8, turn=6), pose(0.95, turn=0, scale=1.1), pose(1.2, scale=2.4, opacity=0), pose(2.6))
    for index in range(12):
        angle = math.tau * index / 12
        opening.part(f"spark{index}", "gate_spark", pose(0, opacity=0), pose(1, opacity=0), pose(1.05, opacity=1, scale=1.6),
                     pose(2, x=400 * math.cos(angle), y=280 * math.sin(angle), turn=180, opacity=0), pose(2.6))
    opening.part("words", "gate_words", pose(0, scale=0.3, opacity=0), pose(1.3), pose(1.6, scale=1.12, opacity=1),
                 pose(1.75, scale=1), pose(2.6))
    opening.save("effect_hit/effect_jiayuanopen_hit.json")
