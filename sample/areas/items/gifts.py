"""Chests and the gifts for the player's levels."""

from art import goods, kit
from packer import rule

from . import equipment, ids, supplies  # noqa: F401 (what gifts hold is defined first)
from .catalogue import gift

FIRST_LEVEL_GIFT = 43
CHEST_KINDS = (ids.KNIFE, ids.SPEAR, ids.BOW, ids.FAN, ids.ARMOUR, ids.HORSE)

for id, name, look, quality, colour in ((ids.WOOD_CHEST, "木宝箱", 1, ids.GREEN, "绿"),
                                        (ids.LACQUER_CHEST, "朱漆宝箱", 2, ids.BLUE, "蓝"),
                                        (ids.VIOLET_CHEST, "紫檀宝箱", 3, ids.VIOLET, "紫")):
    gift(id, name, kit(f"item-chest{look}"), f"随机开出一件{colour}色装备。",
         {ids.gear(kind, quality): 1 for kind in CHEST_KINDS}, weights=[2, 2, 2, 2, 3, 3], quality=quality,
         price=200 * quality**2, gold=equipment.GOLD_PRICES.get(quality, 0) * 3 // 4)

LEVEL_GIFTS = (
    {ids.SILVER: 5000, ids.GOLD: 50, ids.WOOD_CHEST: 1},
    {ids.SILVER: 10000, ids.GOLD: 80, ids.WINE: 1, ids.gear(ids.ARMOUR, ids.GREEN): 1},
    {ids.SILVER: 15000, ids.GOLD: 100, ids.HERB: 5, ids.PAIRS_GAME: 1},
    {ids.SILVER: 20000, ids.GOLD: 120, ids.LACQUER_CHEST: 1, ids.KITE_GAME: 1},
    {ids.SILVER: 30000, ids.GOLD: 150, ids.MANUAL: 3, ids.JADE: 2},
    {ids.SILVER: 50000, ids.GOLD: 200, ids.TALLY: 1, ids.VIOLET_CHEST: 1},
)
# Each holds the next, which is therefore defined before it.
for index, bundle in reversed(list(enumerate(LEVEL_GIFTS))):
    level = rule("kLevelsPerGift") * (index + 1)
    if index + 1 < len(LEVEL_GIFTS):
        bundle = bundle | {FIRST_LEVEL_GIFT + index + 1: 1}
    gift(FIRST_LEVEL_GIFT + index, f"{level}级礼包", goods.present(level), f"主公升到{level}级即可打开。", bundle,
         quality=2 + index // 2, useLevel=level, sellPrice=-1)
