"""Everything drawn by lot: the tavern, the pond, the black market's goods and the stars."""

from itertools import count

from packer import row

from ..items import ids
from ..items.cards import FACTIONS, cards_of

ENTRIES_PER_POOL = 6
ONE_DRAW, TEN_DRAWS, SILVER_BAIT, GOLD_BAIT, NET, SILVER_MARKET, GOLD_MARKET = range(7)
FIRST_STAR_DRAW, FIRST_WINE, FIRST_FACTION_DRAW = 10, 17, 19
_pool_ids = count(1000)


def draw(id, name, currency, price, *chances):
    """Each chance is a percentage and the items that share it evenly.

    A draw gives one item of one of them, since the pages show no count.
    """
    pools, weights = [], []
    for percent, items in chances:
        for start in range(0, len(items), ENTRIES_PER_POOL):
            some = items[start:start + ENTRIES_PER_POOL]
            pools.append(next(_pool_ids))
            weights.append(100 * percent * len(some) // len(items))
            row("giftContents", id=pools[-1], entryItem=some, entryCount=[1] * len(some))
    row("card", id=id, name=name, costType=currency, costAmount=price, pool=pools, poolWeight=weights)


def arms(quality, *kinds):
    return [ids.gear(kind, quality) for kind in kinds or (ids.KNIFE, ids.SPEAR, ids.SWORD, ids.BOW, ids.FAN,
                                                          ids.ARMOUR)]


def outfit(quality):
    return arms(quality, ids.AXE, ids.CROSSBOW, ids.HAT, ids.HORSE, ids.BOOK, ids.TREASURE)


def plans(quality):
    return [ids.formula_for(piece) for piece in arms(quality) + outfit(quality)]


# A draw has five pools of six, so the tavern offers a part of the roster; the faction feasts offer the rest.
TAVERN = ((55, cards_of(1)[:6]), (35, cards_of(2)[:12]), (10, cards_of(3)))
draw(ONE_DRAW, "小宴", ids.GOLD, 100, *TAVERN)
draw(TEN_DRAWS, "大宴", ids.GOLD, 900, *TAVERN)
draw(FIRST_WINE, "接风宴", ids.GOLD, 0, (100, cards_of(2)[:6]))
for faction, name in enumerate(FACTIONS):
    draw(FIRST_FACTION_DRAW + faction, f"{name}盛宴", ids.GOLD, 150,
         *((percent, cards_of(grade, faction)) for grade, percent in ((1, 40), (2, 45), (3, 15))))
draw(ids.PAIRS_DRAW, "翻牌", ids.GOLD, 0, (75, cards_of(1)[:6]), (25, cards_of(2)[:12]))
draw(ids.KITE_DRAW, "飞鸢", ids.GOLD, 0, (40, cards_of(1)[:6]), (40, cards_of(2)[:12]), (20, cards_of(3)))

MATERIALS = [ids.IRON, ids.SILK, ids.HERB]
RARITIES = [ids.JADE, ids.MANUAL, ids.TALLY]
draw(SILVER_BAIT, "银饵", ids.SILVER, 2000, (45, arms(ids.WHITE) + outfit(ids.WHITE)),
     (45, MATERIALS + [ids.RECRUIT, ids.BUN]),
     (10, arms(ids.GREEN)))
draw(GOLD_BAIT, "金饵", ids.GOLD, 30, (55, arms(ids.GREEN) + outfit(ids.GREEN)), (30, RARITIES + [ids.VETERAN]),
     (15, plans(ids.BLUE)))
draw(NET, "撒网", ids.GOLD, 270, (55, arms(ids.BLUE) + outfit(ids.BLUE)), (25, RARITIES + [ids.CAPTAIN]),
     (20, plans(ids.VIOLET)))
draw(SILVER_MARKET, "杂货", ids.GOLD, 10, (35, MATERIALS + [ids.BUN, ids.TIMBER, ids.MASONRY]),
     (25, [ids.RECRUIT, ids.VETERAN, ids.TONIC, ids.WOOD_CHEST]), (25, arms(ids.GREEN) + outfit(ids.GREEN)),
     (15, cards_of(0)[1:]))
draw(GOLD_MARKET, "珍品", ids.GOLD, 30, (40, RARITIES + [ids.WINE, ids.BLUE_SOUL, ids.VIOLET_SOUL]),
     (35, plans(ids.BLUE)), (20, arms(ids.BLUE)), (5, arms(ids.VIOLET)))

# The five stars, from the dimmest to the brightest. The page says what ten draws take on average.
STAR_PRICES = (2000, 4000, 6000, 10000, 20000)
for star, price in enumerate(STAR_PRICES):
    draw(FIRST_STAR_DRAW + star, "占星", ids.SILVER, price, (70 - 15 * star, [ids.STAR_SHARD]),
         (25 + 5 * star, [ids.MOON_SHARD]), (5 + 10 * star, [ids.SUN_SHARD]))
    row("astrology", id=star, priceCard=FIRST_STAR_DRAW + star)

SEVENTH_STAR, EIGHT_CARDS, INVASION = range(60, 63)
draw(SEVENTH_STAR, "七星灯", ids.GOLD, 0, (60, [ids.VIOLET_CHEST, ids.TALLY, ids.INSTRUCTOR]), (40, cards_of(2)[:12]))
# The item 0 would mean that a card lies face down.
draw(EIGHT_CARDS, "八卦阵", ids.GOLD, 0, (45, MATERIALS + [ids.BUN, ids.PURSE, ids.VETERAN]),
     (40, RARITIES + [ids.WINE, ids.WOOD_CHEST, ids.CAPTAIN]),
     (15, [ids.INGOTS, ids.LACQUER_CHEST, ids.PAIRS_GAME, ids.KITE_GAME]))
draw(INVASION, "平定南蛮", ids.GOLD, 0, *TAVERN)
