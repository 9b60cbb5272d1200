"""Attributes, materials and what is used up from the bag."""

from art import goods, kit
from packer import row, rule

from . import ids
from .catalogue import CARRY, EQUIP, HERO, HERO_USED, PIECE, STORE, gift, item

STAMINA_CAP = 60
# A bag's first bought cell costs what its number exceeds this by.
SLOT_PRICE_OFFSETS = {CARRY: 20, STORE: 20, HERO: 20, HERO_USED: 0, EQUIP: 20, PIECE: 20}

for bag, offset in SLOT_PRICE_OFFSETS.items():
    row("bag", id=bag, slotPriceOffset=offset)


def attribute(id, name, drawing, description, **cells):
    item(id, name, drawing, description, bag=-1, **cells)


attribute(ids.SILVER, "银两", goods.named(goods.resource("silver"), "银两"), "通行天下的钱财，强化武将和装备都少不了它。", quality=1)
attribute(ids.GOLD, "元宝", goods.named(goods.resource("gold"), "元宝"), "贵重的金锭，可以招募名将、购买珍品。", quality=4)
attribute(ids.STAMINA, "体力", goods.resource("stamina"), "出征时消耗，会随时间慢慢恢复。", quality=2,
          linkId=STAMINA_CAP)
attribute(ids.LEVEL, "等级", goods.medal("级", "indigo"), "主公的等级。")
attribute(ids.EXPERIENCE, "经验", goods.named(goods.medal("验", "jade").scaled(0.76), "经验"), "积满之后，主公的等级就会提升。", quality=2)
attribute(ids.RECHARGED, "累计充值", goods.medal("充", "cinnabar"), "至今充值所得的元宝。")
attribute(ids.SPENT, "累计消费", goods.medal("用", "walnut"), "至今花费的元宝。")
attribute(ids.VIP, "贵宾等级", goods.medal("贵", "cinnabar"), "等级越高，特权越多。", quality=5)
attribute(ids.LEAGUE_SCORE, "联盟贡献", goods.resource("leadership"), "捐献所得，可在联盟商店换取物品。", quality=3)
attribute(ids.WOOD, "木材", goods.resource("wood"), "伐木场出产，用于建造和升级建筑。", quality=1)
attribute(ids.STONE, "石料", goods.resource("stone"), "采石场出产，用于建造和升级建筑。", quality=1)
attribute(ids.BUILDER_STRENGTH, "工匠精力", goods.named(goods.mallet().scaled(0.92), "精力"), "工匠干活的力气，民居越多上限越高。", quality=1)


def material(id, name, drawing, description, stages, **cells):
    row("dropList", id=id, stage=stages)
    item(id, name, drawing, description, dropList=id, **cells)


material(ids.IRON, "精铁", kit("item-ore"), "百炼而成的好铁，打造兵器的材料。", range(1, 30, 6), quality=2, price=200)
material(ids.SILK, "蜀锦", kit("item-silk"), "成都织造的锦缎，缝制衣甲的材料。", range(2, 30, 6), quality=2, price=300)
material(ids.HERB, "灵芝草", kit("item-herb"), "深山采来的仙草，武将进阶时服用。", range(0, 30, 3), quality=2,
         price=250)
material(ids.JADE, "玉璧", kit("item-jade"), "温润无瑕的美玉，打造名器的材料。", range(11, 30, 6), quality=3, price=800,
         gold=30)
material(ids.MANUAL, "兵法残卷", kit("item-scroll"), "前人用兵的心得，武将进阶时研读。", range(10, 30, 6), quality=3,
         price=800, gold=30)
material(ids.TALLY, "将军令", kit("item-token"), "拜将的信物，名将进阶必不可少。", range(17, 30, 6), quality=4,
         price=2000, gold=80)

# Drawn larger, as the observatory shows each at three times an icon's size.
for id, name, colour, quality in ((ids.SUN_SHARD, "日曜碎片", "#FFB545", 4), (ids.MOON_SHARD, "月华碎片", "#6FC3F5", 3),
                                  (ids.STAR_SHARD, "星辰碎片", "#7FD868", 2)):
    item(id, name, goods.shard(colour).scaled(2), "占星所得，集齐后可在观星台兑换奖励。", quality=quality, price=50 * quality)

item(ids.PAIRS_GAME, "翻牌令", goods.playing_cards(), "使用后翻牌配对，配成的武将归你所有。", type=rule("kPairsGameItem"),
     quality=3, price=500, gold=60, linkId=ids.PAIRS_DRAW)
item(ids.KITE_GAME, "飞鸢令", goods.kite(), "使用后放飞纸鸢，抓到的武将归你所有。", type=rule("kKiteGameItem"),
     quality=3, price=500, gold=60, linkId=ids.KITE_DRAW)

gift(ids.BUN, "肉包", kit("item-bun"), "热腾腾的包子，恢复{}点体力。", {ids.STAMINA: 10}, quality=1, price=500)
gift(ids.WINE, "杜康酒", kit("item-wine"), "何以解忧？恢复{}点体力。", {ids.STAMINA: 30}, quality=3, price=1000,
     gold=25)
gift(ids.COINS, "一贯铜钱", kit("item-coins"), "可兑换{}银两。", {ids.SILVER: 2000}, quality=1, price=2000, gold=5)
gift(ids.PURSE, "钱袋", goods.purse("silver"), "装着{}银两。", {ids.SILVER: 10000}, quality=2, price=10000, gold=20)
gift(ids.INGOTS, "元宝袋", goods.purse("gold"), "装着{}元宝。", {ids.GOLD: 50}, quality=4, price=10000, gold=50)
gift(ids.TIMBER, "一车木材", goods.cart("wood"), "可得{}木材。", {ids.WOOD: 500}, quality=2, price=400)
gift(ids.MASONRY, "一车石料", goods.cart("stone"), "可得{}石料。", {ids.STONE: 500}, quality=2, price=400)
gift(ids.TONIC, "壮力丹", kit("item-gourd"), "恢复{}点工匠精力。", {ids.BUILDER_STRENGTH: 100}, quality=2, price=300)
