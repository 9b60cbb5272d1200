"""What the league's shop sells for the score that donations earn."""

from itertools import count

from packer import row

from ..items import ids

FIRST_LEAGUE_COUNTER = 200

# By shop level: item and price in league score
LEAGUE_SHELVES = (
    {ids.BUN: 15, ids.HERB: 25, ids.IRON: 20, ids.SILK: 30, ids.TIMBER: 15, ids.MASONRY: 15, ids.VETERAN: 40},
    {ids.WINE: 50, ids.JADE: 70, ids.MANUAL: 70, ids.WOOD_CHEST: 80},
    {ids.BLUE_SOUL: 50, ids.CAPTAIN: 140, ids.LACQUER_CHEST: 240},
    {ids.VIOLET_SOUL: 80, ids.TALLY: 180, ids.PAIRS_GAME: 140},
    {ids.INSTRUCTOR: 500, ids.VIOLET_CHEST: 900},
)

_goods = count()
for level, shelf in enumerate(LEAGUE_SHELVES):
    for item, price in shelf.items():
        id = next(_goods)
        row("store", id=id, itemId=item, shop=level, currency=ids.LEAGUE_SCORE, price=price,
            buyExData=FIRST_LEAGUE_COUNTER + id)
