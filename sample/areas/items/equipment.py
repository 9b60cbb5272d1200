"""Equipment in four qualities, and the formulas that raise a piece to the next."""

from art import goods
from packer import row

from ..skills.effects import DAMAGE, EXPLOSIVE, MAXHP, SPIRITS
from . import ids
from .catalogue import ARMOR, ASSIST, EQUIP, FORMULA, WEAPON, item, item_icon

FIRST_MODIFIER = 8000
# A white piece gives this much of its main attribute, and half as much of the other.
# None gives defence, which in a fight only counts the blows that a hero may return.
BASE_BONUS = {MAXHP: 120, DAMAGE: 20, SPIRITS: 20, EXPLOSIVE: 20}
STRENGTH = {ids.WHITE: 1, ids.GREEN: 1.5, ids.BLUE: 2.5, ids.VIOLET: 4}
BONUS_PER_LEVEL = 0.15
GOLD_PRICES = {ids.BLUE: 120, ids.VIOLET: 480}

# Kind: slot, main and other attribute, the names from white to violet, what is said of it.
LINES = {
    ids.KNIFE: (WEAPON, DAMAGE, MAXHP, "朴刀 环首刀 古锭刀 青龙偃月刀", "刀沉力猛，一往无前。"),
    ids.SPEAR: (WEAPON, DAMAGE, EXPLOSIVE, "白蜡枪 点钢枪 丈八蛇矛 龙胆亮银枪", "一寸长，一寸强。"),
    ids.SWORD: (WEAPON, DAMAGE, SPIRITS, "铁剑 松纹剑 青釭剑 倚天剑", "百兵之君，文武皆宜。"),
    ids.AXE: (WEAPON, DAMAGE, MAXHP, "柴斧 宣花斧 开山斧 贯石斧", "一斧下去，盾甲俱裂。"),
    ids.BOW: (WEAPON, DAMAGE, EXPLOSIVE, "猎弓 铁胎弓 宝雕弓 麒麟弓", "百步之外，取敌性命。"),
    ids.FAN: (WEAPON, SPIRITS, DAMAGE, "蒲扇 鹅毛扇 白鹤扇 朱雀羽扇", "谈笑之间，樯橹灰飞烟灭。"),
    ids.CROSSBOW: (WEAPON, DAMAGE, EXPLOSIVE, "木弩 蹶张弩 大黄弩 诸葛连弩", "机括一响，箭如飞蝗。"),
    ids.ARMOUR: (ARMOR, MAXHP, DAMAGE, "皮甲 锁子甲 明光铠 兽面吞头铠", "披坚执锐，刀枪难入。"),
    ids.HAT: (ARMOR, MAXHP, SPIRITS, "皮盔 镔铁盔 亮银盔 狮蛮金盔", "护住头颅，方能再战。"),
    ids.HORSE: (ASSIST, EXPLOSIVE, MAXHP, "黄骠马 大宛马 的卢 赤兔", "日行千里，渡水登山如履平地。"),
    ids.BOOK: (ASSIST, SPIRITS, EXPLOSIVE, "论语 六韬 孟德新书 孙子兵法", "运筹帷幄，决胜千里。"),
    ids.TREASURE: (ASSIST, MAXHP, SPIRITS, "铜印 银印 金印 传国玉玺", "印信在手，三军用命。"),
}


def piece(kind, quality, name):
    slot, main, other, _, saying = LINES[kind]
    id = ids.gear(kind, quality)
    values = [round(STRENGTH[quality] * amount) for amount in (BASE_BONUS[main], BASE_BONUS[other] / 2)]
    bonuses = 1 if quality == ids.WHITE else 2
    top_level = 20 * quality
    row("modifier", id=FIRST_MODIFIER + id, attr=[main, other][:bonuses], value=values[:bonuses],
        perLevel=[round(value * BONUS_PER_LEVEL) for value in values[:bonuses]])
    row("equipment", id=id, kind=kind, maxEnhance=top_level, bonus0=FIRST_MODIFIER + id,
        enhanceBaseCost=100 * quality, enhanceStepCost=30 * quality, description=saying)
    item(id, name, goods.gear(kind, quality), f"可在铁匠铺强化至{top_level}级。", bag=EQUIP, type=slot, linkId=id, quality=quality,
         price=200 * quality**2, gold=GOLD_PRICES.get(quality, 0))


def formula(kind, quality, name):
    product = ids.gear(kind, quality)
    id = ids.formula_for(product)
    stuff = ids.IRON if LINES[kind][0] == WEAPON else ids.SILK
    materials = {ids.gear(kind, quality - 1): 1} | ({stuff: 5} if quality == ids.BLUE else {stuff: 12, ids.JADE: 4})
    row("formula", id=id, product=product, material=materials.keys(), materialCount=materials.values())
    item(id, f"{name}图", item_icon(product), f"集齐材料，即可合成{name}。", type=FORMULA, linkId=id,
         quality=quality, price=100 * quality**2, gold=GOLD_PRICES[quality] // 3)


for kind, (_, _, _, names, _) in LINES.items():
    for quality, name in enumerate(names.split(), ids.WHITE):
        piece(kind, quality, name)
        if quality >= ids.BLUE:
            formula(kind, quality, name)
