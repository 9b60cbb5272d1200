"""The skills, each with five levels, and the buffs and areas that they use."""

from typing import NamedTuple

from packer import row

from . import effects as fx
from . import visuals
from .effects import buff

LEVELS = 5
LEVEL_MARKS = ("", "·二", "·三", "·四", "·五")
# A family has ten ids: its levels as skills and as their buffs, then the second buff of each level.
IDS_PER_FAMILY = 10
FIRST_FAMILY = 3000

# How the skill panel files a skill
CAST, COMMAND, REVENGE, AURA, TERRAIN, ASSAULT, PASSIVE, MATCHUP = range(8)
# Whom a skill picks, and in which order
SELF, ENEMIES, ALLIES, WOUNDED, FALLEN = 1, 2, 3, 4, 5
RANDOM, CASTERS_FIRST, WEAKEST, MOST_WOUNDED, MOST_SPIRITS, STRONGEST = 0, 2, 4, 5, 8, 9
# Areas 0 to 5 are everything within that many steps.
WHOLE_FIELD = 9
# Rows of the sound table
SWORD, SPEAR, ARROW, BOULDER, FIRE, THUNDER, HEAL, BLESSING, HEX, SORCERY = 30, 31, 32, 33, 35, 36, 37, 38, 39, 40

FOREST_AND_HILLS, WATER = 1 << 2 | 1 << 3, 1 << 13
CAVALRY = 1 << 3

for steps in range(6):
    row("area", id=steps, icon=visuals.area_icon(steps),
        cells=[r * 10000 + c for r in range(steps + 1) for c in range(steps + 1 - r)])
row("area", id=WHOLE_FIELD, cells=[-1])

# The record names buff 0 when a unit was immune.
buff(0, "免疫")
for attack, attack_name in {2002: "射击", 2003: "计策", 2004: "法术", 2005: "攻击", 2006: "投石"}.items():
    row("skill", id=attack, family=attack, name=attack_name, passive=1, targetBuff0=buff(attack, attack_name))
row("skill", id=2007, family=2007, name="塔楼齐射", category=fx.CAST_CATEGORY, targetSide=ENEMIES, range=4, targetCount=2,
    coolDown=3, castSound=ARROW, targetBuff0=buff(2007, "齐射", fx.blow(60)))

# By name: the id of a skill's first level.
FIRST_LEVEL = {}


class Lasting(NamedTuple):
    """What a skill leaves on its targets for some of their turns."""

    name: str
    turns: int
    category: int
    effects: tuple


def lasting(name, turns, category, *effects):
    return Lasting(name, turns, category, effects)


def _family(name, kind, text, power, columns_of_level):
    """`power` is the number in the text at level 1 and what each further level adds."""
    family = FIRST_LEVEL[name] = FIRST_FAMILY + IDS_PER_FAMILY * len(FIRST_LEVEL)
    for level in range(LEVELS):
        number = power[0] + power[1] * level
        row("skill", id=family + level, family=family, level=level + 1, kind=kind, name=name + LEVEL_MARKS[level],
            icon=visuals.skill_icon(name), description=text.format(number), **columns_of_level(family + level, number))


def _lasting_buff(buff_id, state, announced):
    """The levels of a skill replace each other instead of adding up."""
    return buff(buff_id, state.name, *state.effects, duration=state.turns, category=state.category,
                exclusionGroup=buff_id // IDS_PER_FAMILY, exclusiveAnyCaster=1,
                **visuals.state_columns(state.name, state.category == fx.BOON, announced))


def cast(name, text, power, *, hit=None, leaves=None, side=ENEMIES, reach, count=1, order=WEAKEST, splash=0, wait,
         sound, card=False):
    """A skill cast at the start of the turn. `hit` and `leaves` turn its number into effects and a Lasting."""

    def columns(skill_id, number):
        buffs = [buff(skill_id, name, *hit(number), effectAnim=visuals.impact(name))] if hit else []
        buffs += [_lasting_buff(skill_id + LEVELS, leaves(number), announced=True)] if leaves else []
        # The fallen take no buffs, so what raises them goes on the caster.
        carried = {"casterBuffAfter": buffs[0]} if side == FALLEN else {"targetBuff": buffs}
        around = {"splash": 1, "splashCount": splash + 1, "splashBuff": buffs} if splash else {}
        return dict(category=fx.CAST_CATEGORY, targetSide=side, range=reach, targetCount=count, priority=order,
                    coolDown=wait, castSound=sound, castCard=visuals.skill_card(name) if card else "-1",
                    castScript=visuals.SHAKE if sound == BOULDER else "", **carried, **around)

    _family(name, CAST, text, power, columns)


def trait(name, kind, text, power, effects, grants=None, category=fx.PLAIN):
    """A skill that is always at work. With `grants`, `effects` gets that buff's id instead of the number."""

    def columns(skill_id, number):
        argument = _lasting_buff(skill_id + LEVELS, grants(number), announced=kind != AURA) if grants else number
        return dict(passive=1,
                    passiveBuff=buff(skill_id, name, *effects(argument), duration=fx.PERMANENT, category=category))

    _family(name, kind, text, power, columns)


def talent(name, text, power, value):
    """A skill that raises one of the hero's values, on its card too."""

    def columns(skill_id, percent):
        row("modifier", id=skill_id, unused1=name, attr0=value, mode0=1, value0=percent * 100)
        return dict(passive=1, attrBonus=skill_id)

    _family(name, PASSIVE, text, power, columns)


def blow(percent):
    return [fx.blow(percent)]


def spell(percent):
    return [fx.spell(percent)]


cast("猛击", "对两格内最虚弱的敌人造成{}%的物理伤害", (90, 10), hit=blow, reach=2, wait=3, sound=SWORD)
cast("突刺", "对三格内最虚弱的敌人造成{}%的物理伤害", (110, 12), hit=blow, reach=3, wait=3, sound=SPEAR)
cast("青龙斩", "对两格内一名敌人及其身旁两人造成{}%的物理伤害", (120, 15), hit=blow, reach=2, splash=2, wait=4, sound=SWORD,
     card=True)
cast("当阳怒吼", "对两格内三名敌人造成{}%的物理伤害，并使其一回合无法行动", (50, 10), hit=blow, reach=2, count=3, order=STRONGEST,
     leaves=lambda _: lasting("震慑", 1, fx.CONTROL, fx.disabled(fx.ROOTED | fx.DISARMED | fx.SILENCED)), wait=5,
     sound=THUNDER, card=True)
cast("无双乱舞", "对两格内四名敌人造成{}%的物理伤害", (100, 12), hit=blow, reach=2, count=4, wait=4, sound=SWORD, card=True)
cast("破甲", "对两格内一名敌人造成{}%的物理伤害，两回合内其受到的伤害提高25%", (80, 10), hit=blow, reach=2, order=STRONGEST,
     leaves=lambda _: lasting("破甲", 2, fx.CURSE, fx.damage_taken(25)), wait=3, sound=SPEAR)
cast("连射", "向四格内两名敌人放箭，各造成{}%的物理伤害", (60, 8), hit=blow, reach=4, count=2, order=RANDOM, wait=3, sound=ARROW)
cast("百步穿杨", "狙击五格内的一名敌人，谋士优先，造成{}%的物理伤害", (150, 18), hit=blow, reach=5, order=CASTERS_FIRST, wait=4,
     sound=ARROW, card=True)
cast("火计", "对四格内一名敌人造成{}%的计策伤害，并使其燃烧两回合", (70, 10), hit=spell, reach=4, order=RANDOM,
     leaves=lambda percent: lasting("燃烧", 2, fx.CURSE, fx.spell(percent // 3, fx.TURN_END)), wait=3, sound=FIRE)
cast("火烧连营", "对五格内两名敌人及其身旁两人造成{}%的计策伤害，并使其燃烧两回合", (60, 8), hit=spell, reach=5, count=2, splash=2,
     leaves=lambda percent: lasting("燃烧", 2, fx.CURSE, fx.spell(percent // 3, fx.TURN_END)), order=RANDOM, wait=5,
     sound=FIRE, card=True)
cast("落雷", "对五格内最虚弱的敌人造成{}%的计策伤害", (150, 18), hit=spell, reach=5, wait=4, sound=THUNDER, card=True)
cast("水淹", "对四格内两名敌人造成{}%的计策伤害，两回合内其移动力降低2", (65, 8), hit=spell, reach=4, count=2, order=STRONGEST,
     leaves=lambda _: lasting("泥泞", 2, fx.CURSE, fx.changed(fx.MOVES, plus=-2)), wait=3, sound=SORCERY)
cast("毒计", "使四格内三名敌人中毒三回合，每回合受到{}%的计策伤害", (30, 4), reach=4, count=3, order=RANDOM,
     leaves=lambda percent: lasting("中毒", 3, fx.CURSE, fx.spell(percent, fx.TURN_END)), wait=4, sound=HEX)
cast("离间", "对四格内攻击最高的敌人造成{}%的计策伤害，并使其混乱一回合", (40, 10), hit=spell, reach=4, order=STRONGEST,
     leaves=lambda _: lasting("混乱", 1, fx.CONTROL, fx.CONFUSED), wait=5, sound=HEX, card=True)
cast("封计", "对五格内智谋最高的敌人造成{}%的计策伤害，并封住其技能两回合", (80, 10), hit=spell, reach=5, order=MOST_SPIRITS,
     leaves=lambda _: lasting("封计", 2, fx.CONTROL, fx.disabled(fx.SILENCED)), wait=4, sound=HEX)
cast("落石", "对五格内一名敌人及其身旁两人造成{}%的计策伤害", (60, 8), hit=spell, reach=5, splash=2, order=RANDOM, wait=4,
     sound=BOULDER)
cast("急救", "为四格内伤势最重的友军恢复{}%智谋的生命", (110, 15), hit=lambda percent: [fx.healing(percent)], side=WOUNDED,
     reach=4, order=MOST_WOUNDED, wait=2, sound=HEAL)
cast("青囊", "为四格内三名友军恢复{}%智谋的生命，并解除其不利状态", (90, 12), side=WOUNDED, reach=4, count=3, order=MOST_WOUNDED,
     hit=lambda percent: [fx.healing(percent), fx.cure(fx.CURSE, fx.CONTROL)], wait=3, sound=HEAL, card=True)
cast("续命", "令一名阵亡的友军带着{}%的生命重返战场", (30, 5), hit=lambda percent: [fx.revival(percent, fx.PUT_ON)], side=FALLEN,
     reach=WHOLE_FIELD, wait=9, sound=HEAL, card=True)
cast("鼓舞", "三回合内，三格内四名友军造成的伤害提高{}%", (15, 3), side=ALLIES, reach=3, count=4, order=STRONGEST,
     leaves=lambda percent: lasting("鼓舞", 3, fx.BOON, fx.damage_dealt(percent)), wait=5, sound=BLESSING)
cast("铁壁", "三回合内，自身受到的伤害降低{}%", (25, 4), side=SELF, reach=0,
     leaves=lambda percent: lasting("铁壁", 3, fx.BOON, fx.damage_taken(-percent)), wait=5, sound=BLESSING)

trait("贯穿", ASSAULT, "攻击同时命中目标身后的敌人，伤害提高{}%", (2, 2), lambda percent: [fx.PIERCE, fx.damage_dealt(percent)])
trait("追击", ASSAULT, "击杀后再攻击一名敌人，伤害提高{}%", (2, 2), lambda percent: [fx.CHASE, fx.damage_dealt(percent)])
trait("奇袭", ASSAULT, "攻击不会遭到反击，伤害提高{}%", (2, 2), lambda percent: [fx.NOT_COUNTERED, fx.damage_dealt(percent)])
trait("嗜血", ASSAULT, "造成物理伤害时，恢复其{}%的生命", (15, 3), lambda percent: [fx.lifesteal(percent)])
trait("刚烈", REVENGE, "反击伤害提高{}%，遭到反击时还能再还一手", (30, 10),
      lambda percent: [fx.counter_damage(percent), fx.COUNTERS_COUNTERS])
trait("背水", REVENGE, "生命低于一半时，造成的伤害提高{}%", (25, 5), lambda granted: [fx.below_health(50, granted)],
      grants=lambda percent: lasting("背水", fx.PERMANENT, fx.BOON, fx.damage_dealt(percent)))
trait("龙魂", REVENGE, "每战一次：阵亡时，一名阵亡的我军（可以是自己）带着{}%的生命再起", (40, 5),
      lambda percent: [fx.revival(percent, fx.DIED), fx.cure(fx.SECOND_LIFE, when=fx.DIED)], category=fx.SECOND_LIFE)
trait("仁德", AURA, "两格内的友军受到的伤害降低{}%", (10, 2), lambda granted: [fx.aura(granted, 2)],
      grants=lambda percent: lasting("仁德", fx.PERMANENT, fx.BOON, fx.damage_taken(-percent)))
trait("霸气", AURA, "两格内的友军造成的伤害提高{}%", (10, 2), lambda granted: [fx.aura(granted, 2)],
      grants=lambda percent: lasting("霸气", fx.PERMANENT, fx.BOON, fx.damage_dealt(percent)))
trait("山地战", TERRAIN, "身处树林或丘陵时，造成的伤害提高{}%", (25, 5),
      lambda percent: [fx.damage_dealt(percent, terrains=FOREST_AND_HILLS)])
trait("水战", TERRAIN, "身处水上时，造成的伤害提高{}%", (30, 6), lambda percent: [fx.damage_dealt(percent, terrains=WATER)])
trait("拒马", MATCHUP, "对骑兵造成的伤害提高{}%", (25, 5), lambda percent: [fx.damage_dealt(percent, against=CAVALRY)])
trait("镇定", COMMAND, "不会被震慑、混乱或封计，受到的伤害降低{}%", (2, 2),
      lambda percent: [fx.immunity(fx.CONTROL), fx.damage_taken(-percent)])

talent("武勇", "攻击提高{}%", (8, 3), fx.DAMAGE)
talent("睿智", "智谋提高{}%", (8, 3), fx.SPIRITS)
talent("体魄", "生命提高{}%", (10, 4), fx.MAXHP)
talent("迅捷", "爆发提高{}%，更容易暴击和连击", (15, 5), fx.EXPLOSIVE)
