"""The activity shop, the exchange of star shards, and whom a hero can recruit."""

from packer import row, rule

from ..heroes.heroes import card_id, enemy_id, evolutions
from ..heroes.roster import HEROES
from ..items import ids
from ..items.cards import BOSS, cards_of

ACTIVITY_SHOP, SHARD_EXCHANGE = rule("kHeroShop"), rule("kPieceExchange")
HEROES_ON_SALE = (("赵云", ids.GOLD, 1880), ("诸葛亮", ids.GOLD, 1880), ("吕布", ids.GOLD, 2280),
                  ("华佗", ids.GOLD, 480),
                  ("孙尚香", ids.GOLD, 480), ("小乔", ids.SILVER, 80000), ("黄月英", ids.SILVER, 80000))
for id, (name, currency, price) in enumerate(HEROES_ON_SALE, 400):
    row("store", id=id, name=name, itemId=card_id(name), shop=ACTIVITY_SHOP, currency=currency, price=price)

# The exchange lists the ids from 500 to 999.
SHARD_OFFERS = dict(enumerate(((ids.HERB, ids.STAR_SHARD, 2), (ids.WOOD_CHEST, ids.STAR_SHARD, 7),
                               (ids.MANUAL, ids.MOON_SHARD, 3), (card_id("郭嘉"), ids.MOON_SHARD, 40),
                               (ids.VIOLET_CHEST, ids.SUN_SHARD, 20), (card_id("司马懿"), ids.SUN_SHARD, 60)), 500))
for id, (item, shard, price) in SHARD_OFFERS.items():
    row("store", id=id, itemId=item, shop=SHARD_EXCHANGE, currency=shard, price=price)

# Whom a hero of that grade brings out of his faction. The violet ones come to feasts, or for the shop's price.
GRADES_OF_FRIENDS = {1: (1,), 2: (1, 2), 3: (2,)}
for hero in (hero for hero in HEROES if hero.grade in GRADES_OF_FRIENDS):
    friends = [card for grade in GRADES_OF_FRIENDS[hero.grade] for card in cards_of(grade, hero.faction)
               if card != card_id(hero.name)]
    for evolution in evolutions(hero):
        row("heroExchange", id=card_id(hero.name, evolution), heroes=friends[:9])

row("worldBoss", id=0, name=BOSS, heroId=enemy_id(BOSS))
