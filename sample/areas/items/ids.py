"""The items that other tables name. A player attribute travels as the item of its own number."""

from packer import rule

SILVER, GOLD, STAMINA, LEVEL, EXPERIENCE, RECHARGED, SPENT, VIP, LEAGUE_SCORE, WOOD, STONE, BUILDER_STRENGTH = range(12)

IRON, SILK, JADE, HERB, TALLY, MANUAL = range(301, 307)
BUN, WINE, COINS, PURSE, TIMBER, MASONRY, TONIC, INGOTS = range(201, 209)
WOOD_CHEST, LACQUER_CHEST, VIOLET_CHEST = range(211, 214)
SUN_SHARD, MOON_SHARD, STAR_SHARD = 405, 406, 407
RECRUIT, VETERAN, CAPTAIN, INSTRUCTOR = range(3000, 3004)
PAIRS_GAME, KITE_GAME = 5000, 5001
# The draws that their heroes come from.
PAIRS_DRAW, KITE_DRAW = 50, 51
BLUE_SOUL, VIOLET_SOUL = rule("kBlueUniversalPiece"), rule("kVioletUniversalPiece")

# EquipType
KNIFE, SPEAR, SWORD, HAMMER, AXE, WHIP, BOW, FAN, CROSSBOW, ARMOUR, HORSE, BOOK, TREASURE, HAT, DRUM = range(15)
WHITE, GREEN, BLUE, VIOLET = range(1, 5)


def gear(kind, quality):
    """The id of a piece of equipment, as item and as equipment row. The collection book lists 500 to 999."""
    return 500 + 10 * kind + quality


def formula_for(gear_id):
    return gear_id + 3600


def soul_of(hero):
    """The piece that composes a hero's card."""
    return hero + 10000
