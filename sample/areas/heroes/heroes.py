"""The rows of hero.txt, and the relations between heroes.

A card evolves three times; each evolution adds 1000 to its id and takes its growth grade one lower. A hero that a
stage sets against the player is a row of its own, 2000 + its number.
"""

from art import goods
from art import skills as skill_art
from packer import picture, row, rule

from ..common.conditions import mask
from ..items import ids
from ..skills import effects as fx
from ..skills.skills import FIRST_LEVEL, LEVELS
from . import portraits
from .roster import BOW, BY_NAME, ENGINE, FOES, FOOT, HEALER, HEROES, HORSE, SAGE, SPEAR

FIRST_CARD, FIRST_OPPONENT, IDS_PER_EVOLUTION = rule("kFirstHeroCard"), 2000, rule("kEvolutionStep")
NEW_CARD_GROWTH = rule("kUnevolvedGrowth")
MAX_LEVEL_BY_EVOLUTION = (30, 45, 60, 80)
LEADERSHIP_BY_GRADE = (6, 8, 10, 13)
BLUE = 2
SKILL_UNLOCK_LEVELS = (1, 5, 15, 25, 35, 45, 55)
# The drill ground shows so many levels of a skill.
TAUGHT_LEVELS = 3
ATTRIBUTES_PER_EVOLUTION = 3
FRIEND_SIDE, ENEMY_SIDE = 0, 1
FIRST_CALL, CALLS = 300, 12

ARMOUR_KINDS, ASSIST_KINDS = mask([ids.ARMOUR, ids.HAT]), mask([ids.HORSE, ids.BOOK, ids.TREASURE])
# By troop: the weapons that it carries and the sound of its attack.
ARMS = {
    FOOT: ([ids.KNIFE, ids.SWORD, ids.HAMMER, ids.AXE], 30),
    HORSE: ([ids.KNIFE, ids.SPEAR, ids.SWORD, ids.WHIP], 30),
    SPEAR: ([ids.SPEAR, ids.AXE], 31),
    BOW: ([ids.BOW, ids.SWORD], 32),
    SAGE: ([ids.FAN, ids.SWORD], 40),
    HEALER: ([ids.FAN, ids.WHIP], 40),
    ENGINE: ([ids.CROSSBOW, ids.FAN], 33),
}

VALUE_NAMES = {fx.MAXHP: "生命", fx.DAMAGE: "攻击", fx.SPIRITS: "智谋", fx.EXPLOSIVE: "爆发"}
RELATION_GROUNDS = {fx.MAXHP: "green", fx.DAMAGE: "red", fx.SPIRITS: "blue", fx.EXPLOSIVE: "violet"}
# Each of these heroes has the bonus when all of them stand in the formation.
RELATIONS = [
    ("桃园结义", "刘备 关羽 张飞", fx.DAMAGE, 18),
    ("万人之敌", "关羽 张飞", fx.MAXHP, 10),
    ("五虎上将", "关羽 张飞 赵云 马超 黄忠", fx.EXPLOSIVE, 30),
    ("鱼水之情", "刘备 诸葛亮", fx.MAXHP, 14),
    ("神机巧匠", "诸葛亮 黄月英", fx.SPIRITS, 14),
    ("蜀中先锋", "赵云 廖化", fx.DAMAGE, 12),
    ("古之恶来", "曹操 典韦", fx.MAXHP, 14),
    ("夏侯兄弟", "夏侯惇 夏侯渊", fx.DAMAGE, 14),
    ("魏之智囊", "郭嘉 司马懿 刘晔", fx.SPIRITS, 18),
    ("镇守一方", "张辽 曹仁", fx.MAXHP, 14),
    ("总角之好", "孙策 周瑜", fx.EXPLOSIVE, 20),
    ("孙氏一门", "孙策 孙权 孙尚香", fx.DAMAGE, 18),
    ("琴瑟和鸣", "周瑜 小乔", fx.SPIRITS, 14),
    ("江表虎臣", "甘宁 黄盖", fx.DAMAGE, 14),
    ("社稷之臣", "孙权 陆逊", fx.MAXHP, 14),
    ("英雄美人", "吕布 貂蝉", fx.EXPLOSIVE, 20),
    ("西凉军团", "董卓 华雄 贾诩", fx.MAXHP, 18),
    ("河北雄兵", "袁绍 颜良", fx.DAMAGE, 14),
    ("方外之人", "华佗 张角", fx.SPIRITS, 14),
]
# A hero has the bonus while he wears his famous piece, the best of its kind. By the relation's id.
FAMOUS_PIECES = dict(enumerate([
    ("青龙在手", "关羽", ids.KNIFE, fx.DAMAGE, 12),
    ("一身是胆", "赵云", ids.SPEAR, fx.EXPLOSIVE, 16),
    ("马中赤兔", "吕布", ids.HORSE, fx.MAXHP, 12),
], len(RELATIONS) + 1))


def card_id(name, evolution=0):
    """Also the id under which the hero fights on the player's side of a stage."""
    return FIRST_CARD + BY_NAME[name].number + IDS_PER_EVOLUTION * evolution


def enemy_id(name):
    hero = BY_NAME[name]
    return hero.number if hero in FOES else FIRST_OPPONENT + hero.number


def colour(hero):
    """Of his card: 0 white, 1 green, 2 blue, 3 violet.

    A famous hero is blue at least. The automatic choice of materials leaves blue cards alone, and the game asks before
    it feeds one to another.
    """
    return max(hero.grade, BLUE) if hero.grade and hero in HEROES else hero.grade


def evolutions(hero):
    return range(len(MAX_LEVEL_BY_EVOLUTION) if hero.grade > 0 else 1)


def hero_row(hero, hero_id, side, evolution=0, **columns):
    skills = [FIRST_LEVEL[name] for name in hero.skills.split()]
    weapons, attack_sound = ARMS[hero.troop]
    gain = ATTRIBUTES_PER_EVOLUTION * evolution
    row("hero", id=hero_id, name=hero.name, side=side, group=hero.faction, grade=colour(hero), troopType=hero.troop,
        force=hero.force + gain, command=hero.command + gain, intelligence=hero.intelligence + gain,
        agility=hero.agility + gain, hpBase=hero.health + gain, footprint=hero.size,
        growthGrade=NEW_CARD_GROWTH - evolution, maxLevel=MAX_LEVEL_BY_EVOLUTION[evolution],
        defaultSkill=skills, topSkill=[first + min(LEVELS, TAUGHT_LEVELS) - 1 for first in skills],
        skillUnlockLevel=SKILL_UNLOCK_LEVELS[:len(skills)], leadership=LEADERSHIP_BY_GRADE[hero.grade] + evolution,
        weaponKinds=mask(weapons), armorKinds=ARMOUR_KINDS, assistKinds=ASSIST_KINDS, attackSound=attack_sound,
        voiceSound=FIRST_CALL + hero.number % CALLS, **portraits.columns(hero.name, side == FRIEND_SIDE), **columns)


def evolution_materials(hero, evolution):
    needs = {ids.HERB: 3 * (evolution + 1) * hero.grade, ids.MANUAL: (evolution + 1) * (hero.grade - 1) + evolution,
             ids.TALLY: evolution * (hero.grade - 1)}
    return {material: count for material, count in needs.items() if count}


def card_rows(hero, evolution):
    hero_id = card_id(hero.name, evolution)
    relations = [number for number, (_, members, _, _) in enumerate(RELATIONS, 1) if hero.name in members.split()]
    relations += [number for number, (_, name, *_) in FAMOUS_PIECES.items() if name == hero.name]
    evolved = card_id(hero.name, evolution + 1) if evolution + 1 in evolutions(hero) else None
    materials = evolution_materials(hero, evolution) if evolved else {}
    hero_row(hero, hero_id, FRIEND_SIDE, evolution, relation=relations, evolvedCard=evolved, materialsWordedOr=1,
             evolveMaterial=materials.keys(), evolveCount=materials.values(), decomposable=hero.grade >= 2)


def relation_rows(number, title, members, value, percent):
    names = members.split()
    icon = f"ui/icon/relation/{number}.png"
    picture(icon, skill_art.companions(RELATION_GROUNDS[value], [portraits.head(name) for name in names]))
    row("modifier", id=number, attr0=value, mode0=1, value0=percent * 100)
    row("relation", id=number, title=title, icon=icon, requiredClass=[BY_NAME[name].number for name in names],
        bonus=number, description=f"{'、'.join(names)}同时上阵，{VALUE_NAMES[value]}提高{percent}%")


def famous_piece_rows(number, title, name, kind, value, percent):
    piece, icon = ids.gear(kind, ids.VIOLET), f"ui/icon/relation/{number}.png"
    picture(icon, skill_art.framed(RELATION_GROUNDS[value], goods.gear(kind, ids.VIOLET).centred(44, 44, 0.9)))
    row("modifier", id=number, attr0=value, mode0=1, value0=percent * 100)
    row("relation", id=number, title=title, icon=icon, requiredEquip=piece, bonus=number,
        description=f"{name}得其成名之物，{VALUE_NAMES[value]}提高{percent}%")


for each in HEROES:
    for step in evolutions(each):
        card_rows(each, step)
    row("heroClass", id=each.number, heroes=[card_id(each.name, step) for step in evolutions(each)])
for each in HEROES + FOES:
    hero_row(each, enemy_id(each.name), ENEMY_SIDE)
for relation_number, relation in enumerate(RELATIONS, 1):
    relation_rows(relation_number, *relation)
for relation_number, relation in FAMOUS_PIECES.items():
    famous_piece_rows(relation_number, *relation)

# The skill editor shows hero 0. A self fight draws its enemies from 13001 to 13015, and the first has no card.
hero_row(HEROES[0], 0, FRIEND_SIDE)
hero_row(HEROES[0], card_id(HEROES[0].name, 3), ENEMY_SIDE, evolution=3)
