"""Everybody who fights. heroes.py makes the table rows of them."""

from dataclasses import dataclass

from art.looks import look
from packer import SourceError, rule

from ..skills.skills import FIRST_LEVEL

WEI, SHU, WU, QUN = range(4)
FOOT, HORSE, SPEAR, BOW, SAGE, HEALER, ENGINE = map(rule, (
    "kFootmen", "kRiders", "kSpearmen", "kArchers", "kSages", "kHealers", "kEngineers"))
# What a troop looks like unless the hero's line says otherwise
TROOP_LOOKS = {FOOT: "sabre", HORSE: "horse spear", SPEAR: "spear", BOW: "bow", SAGE: "robe fan", HEALER: "robe gourd",
               ENGINE: "robe engine mallet"}

BY_NAME = {}


@dataclass
class Hero:
    """Checks itself when it is made, so that a mistake is reported at its own line."""

    number: int
    name: str
    faction: int
    grade: int
    troop: int
    force: int
    command: int
    intelligence: int
    agility: int
    health: int
    skills: str
    look: str  # in the words of art/looks.py
    size: int = 1

    def __post_init__(self):
        for other in BY_NAME.values():
            if other.name == self.name or other.number == self.number:
                raise SourceError(f"the roster already has {other.name} with the number {other.number}")
        for skill in self.skills.split():
            if skill not in FIRST_LEVEL:
                raise SourceError(f"there is no skill {skill}; see sample/areas/skills/skills.py")
        self.appearance = look(f"{TROOP_LOOKS[self.troop]} {self.look}", self.faction)
        BY_NAME[self.name] = self


# Those whom a player can own. The card's id is 10000 + number.
HEROES = [
    Hero(1, "义勇兵", QUN, 0, FOOT, 52, 45, 25, 40, 40, "猛击", "straw leather"),
    Hero(2, "关羽", SHU, 3, HORSE, 97, 95, 75, 78, 60, "青龙斩 追击 武勇 水战",
         "turban long red fierce narrow glaive sorrel"),
    Hero(3, "张辽", WEI, 3, HORSE, 93, 94, 78, 88, 59, "突刺 奇袭 迅捷 追击", "winged goatee fierce halberd raven"),
    Hero(4, "孙策", WU, 3, SPEAR, 94, 92, 69, 86, 62, "突刺 背水 武勇 霸气", "headband gilt fierce auburn"),
    Hero(5, "赵云", SHU, 3, SPEAR, 95, 90, 76, 94, 58, "突刺 龙魂 贯穿 迅捷", "general in-white"),
    Hero(6, "张飞", SHU, 3, SPEAR, 98, 85, 35, 66, 66, "当阳怒吼 刚烈 体魄 拒马",
         "tufted iron wild dark fierce glaring stout serpent in-black"),
    Hero(7, "刘备", SHU, 2, FOOT, 76, 82, 75, 68, 60, "鼓舞 仁德 体魄", "crown goatee gilt sword"),
    Hero(8, "诸葛亮", SHU, 3, SAGE, 38, 96, 100, 76, 48, "落雷 睿智 续命 镇定", "scholar goatee"),
    Hero(9, "黄忠", SHU, 2, BOW, 90, 84, 60, 80, 47, "百步穿杨 山地战 武勇", "general gilt full hoary tan in-yellow"),
    Hero(10, "马超", SHU, 2, HORSE, 92, 86, 44, 84, 54, "突刺 贯穿 迅捷", "lion fierce pale snow in-teal"),
    Hero(11, "黄月英", SHU, 1, ENGINE, 28, 60, 82, 58, 43, "落石 睿智", "maiden fine auburn in-yellow"),
    Hero(12, "廖化", SHU, 1, FOOT, 72, 70, 58, 58, 54, "猛击 体魄", "turban moustache tan leather in-yellow"),
    Hero(13, "曹操", WEI, 3, FOOT, 86, 99, 92, 80, 66, "鼓舞 霸气 镇定 体魄",
         "emperor full narrow fierce robe in-red sword"),
    Hero(14, "司马懿", WEI, 3, SAGE, 55, 97, 98, 72, 52, "封计 睿智 水淹 镇定",
         "official whiskers narrow fierce pale lean in-violet"),
    Hero(15, "夏侯惇", WEI, 2, SPEAR, 88, 86, 58, 68, 60, "破甲 刚烈 背水", "general iron moustache patch fierce"),
    Hero(16, "典韦", WEI, 2, FOOT, 93, 58, 35, 66, 64, "猛击 嗜血 体魄",
         "bald wild dark fierce glaring stout bare axe"),
    Hero(17, "郭嘉", WEI, 2, SAGE, 18, 62, 95, 78, 42, "水淹 睿智 迅捷", "topknot fine pale lean smiling in-teal"),
    Hero(18, "夏侯渊", WEI, 2, BOW, 86, 84, 54, 88, 48, "连射 迅捷 奇袭", "crescent full tan"),
    Hero(19, "曹仁", WEI, 1, FOOT, 74, 86, 58, 54, 58, "铁壁 体魄", "horned iron goatee stout mace"),
    Hero(20, "刘晔", WEI, 1, ENGINE, 32, 44, 84, 52, 42, "落石 睿智", "scholar moustache worried"),
    Hero(21, "周瑜", WU, 3, SAGE, 68, 97, 97, 82, 49, "火烧连营 睿智 水战 迅捷", "crown fine pale in-white sword"),
    Hero(22, "孙权", WU, 2, FOOT, 76, 84, 80, 70, 60, "鼓舞 镇定 仁德", "emperor full auburn gilt sword"),
    Hero(23, "陆逊", WU, 2, SAGE, 62, 94, 93, 76, 46, "火计 睿智 山地战", "topknot in-yellow"),
    Hero(24, "甘宁", WU, 2, HORSE, 90, 82, 70, 86, 53, "猛击 奇袭 水战", "feathers tan fierce bare sabre"),
    Hero(25, "孙尚香", WU, 2, BOW, 84, 70, 66, 92, 46, "连射 迅捷 追击", "ponytail fine gilt"),
    Hero(26, "小乔", WU, 1, HEALER, 14, 22, 76, 72, 44, "急救 睿智", "buns fine pale in-pink round_fan"),
    Hero(27, "黄盖", WU, 1, SPEAR, 76, 78, 64, 54, 56, "破甲 背水", "tufted long grey tan fierce axe"),
    Hero(28, "吕布", QUN, 3, HORSE, 100, 88, 30, 92, 64, "无双乱舞 武勇 追击 刚烈 迅捷 体魄 霸气",
         "pheasant fierce narrow gilt in-red halberd sorrel"),
    Hero(29, "貂蝉", QUN, 2, HEALER, 26, 30, 84, 88, 45, "离间 急救 迅捷", "lady fine pale in-violet round_fan"),
    Hero(30, "华佗", QUN, 2, HEALER, 20, 30, 90, 64, 50, "青囊 续命 睿智", "topknot long hoary smiling in-teal"),
    Hero(31, "张角", QUN, 2, SAGE, 30, 86, 87, 62, 48, "落雷 睿智 毒计",
         "taoist long grey fierce glaring in-yellow staff"),
    Hero(32, "董卓", QUN, 2, FOOT, 85, 76, 66, 48, 68, "破甲 嗜血 体魄",
         "official wild stout narrow fierce tan in-red"),
    Hero(33, "袁绍", QUN, 1, BOW, 73, 82, 70, 62, 50, "连射 霸气", "winged gilt goatee in-yellow"),
    Hero(34, "华雄", QUN, 1, HORSE, 82, 76, 52, 62, 52, "猛击 武勇", "horned full dark fierce in-red glaive raven"),
    Hero(35, "颜良", QUN, 1, SPEAR, 84, 80, 42, 62, 53, "突刺 拒马", "crescent iron wild fierce in-violet halberd"),
    Hero(36, "贾诩", QUN, 2, SAGE, 44, 84, 96, 70, 44, "毒计 离间 睿智", "hood whiskers narrow lean in-black"),
    Hero(41, "轻骑兵", WEI, 0, HORSE, 56, 44, 24, 50, 35, "猛击", "tufted leather"),
    Hero(42, "长枪兵", SHU, 0, SPEAR, 54, 46, 24, 42, 38, "拒马", "soldier"),
    Hero(43, "弓箭手", WU, 0, BOW, 52, 40, 28, 52, 30, "连射", "straw moustache leather"),
    Hero(44, "方士", QUN, 0, SAGE, 18, 34, 54, 44, 29, "火计", "taoist whiskers lean in-teal staff"),
    Hero(45, "军医", SHU, 0, HEALER, 16, 30, 50, 42, 32, "急救", "hood smiling in-white"),
    Hero(46, "霹雳车", WEI, 0, ENGINE, 20, 40, 56, 30, 30, "落石", "turban full tan"),
]

# Those who only ever stand on the other side. The number is the id.
FOES = [
    Hero(101, "黄巾兵", QUN, 0, FOOT, 30, 28, 15, 28, 22, "", "turban tan fierce bare in-yellow"),
    Hero(102, "黄巾枪兵", QUN, 0, SPEAR, 34, 30, 15, 30, 23, "", "headband moustache leather in-yellow"),
    Hero(103, "黄巾弓手", QUN, 0, BOW, 32, 24, 18, 36, 18, "", "straw lean narrow leather in-yellow"),
    Hero(104, "黄巾术士", QUN, 0, SAGE, 12, 22, 36, 32, 18, "火计", "hood worried lean in-yellow staff"),
    Hero(105, "程远志", QUN, 1, FOOT, 48, 44, 22, 38, 34, "猛击",
         "turban wild stout fierce glaring iron in-yellow axe"),
    Hero(106, "张宝", QUN, 1, SAGE, 40, 60, 62, 50, 38, "水淹", "taoist goatee narrow in-yellow sword"),
    Hero(107, "张梁", QUN, 1, SPEAR, 62, 62, 40, 48, 44, "突刺", "headband full red fierce iron in-yellow"),
    Hero(111, "西凉铁骑", QUN, 0, HORSE, 54, 46, 20, 48, 33, "", "horned iron tan fierce in-black raven"),
    Hero(112, "刀盾兵", WEI, 0, FOOT, 46, 52, 20, 38, 40, "", "soldier iron moustache fierce"),
    Hero(113, "大戟士", WEI, 0, SPEAR, 52, 48, 20, 42, 36, "拒马", "tufted fierce halberd"),
    Hero(114, "强弩手", WEI, 0, BOW, 50, 38, 24, 50, 28, "", "soldier leather narrow crossbow"),
    Hero(115, "文丑", QUN, 1, HORSE, 85, 78, 28, 64, 52, "猛击 追击", "lion iron wild dark glaring in-violet"),
    Hero(116, "蔡瑁", WEI, 1, BOW, 68, 76, 70, 56, 48, "连射 水战", "general leather whiskers worried narrow in-teal"),
    Hero(117, "虎卫军", WEI, 1, FOOT, 42, 80, 20, 40, 110, "铁壁 体魄", "crescent gilt stout fierce in-black mace"),
    Hero(121, "蛮兵", QUN, 0, FOOT, 58, 36, 10, 46, 38, "山地战", "headband dark fierce bare in-red mace"),
    Hero(122, "孟获", QUN, 2, FOOT, 86, 76, 42, 56, 70, "猛击 龙魂 山地战",
         "feathers wild dark stout fierce glaring bare axe"),
    Hero(131, "南蛮战象", QUN, 3, FOOT, 110, 90, 20, 40, 3000, "无双乱舞 镇定",
         "elephant feathers dark bare spear", size=2),
]

# Cards that only give experience
SPARRING_PARTNERS = [
    Hero(3000 + grade, name, QUN, grade, FOOT, 10, 10, 10, 10, 10, "", f"robe mallet smiling {words}")
    for grade, (name, words) in enumerate((("陪练新兵", "topknot in-white"), ("陪练老兵", "turban moustache in-teal"),
                                           ("陪练校尉", "headband goatee in-red"), ("陪练教头", "bald long hoary in-violet")))
]
