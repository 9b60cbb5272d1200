"""The shower of coins after the sign-in award is claimed. It lives in the atlas of the other full-screen effects."""

import math

from art import kit, title, widgets
from packer import Skeleton, pose

REGIONS = dict(claimed_glow=widgets.glow(128), claimed_coin=kit("res-gold"), claimed_words=title("领取成功", 64))
COINS = 14


def save_claimed(atlas):
    burst = Skeleton(atlas)
    burst.part("glow", "claimed_glow", pose(0, scale=1), pose(0.3, scale=(6, 4)), pose(1.1, opacity=0))
    for index in range(COINS):
        x, y = math.cos(2 * math.pi * index / COINS), math.sin(2 * math.pi * index / COINS)
        reach = 240 + 70 * (index % 2)
        burst.part(f"coin{index}", "claimed_coin", pose(0, scale=0.5),
                   pose(0.5, x=x * reach, y=y * reach * 0.6 + 30, scale=1.6, turn=40 * x),
                   pose(1.1, x=x * reach * 1.2, y=y * reach * 0.6 - 90, opacity=0))
    burst.part("words", "claimed_words", pose(0, scale=0.3), pose(0.2, scale=1.15), pose(0.3, scale=1), pose(0.9),
               pose(1.1, opacity=0))
    burst.save("effect_hit/effect_lingquover_hit.json")
