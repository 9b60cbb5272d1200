"""The words in which buffs are written. Percentages are whole percent; Classes/Object/Fight/Buff.h has the rules."""

from packer import row

# Events, as bits of a mask
PUT_ON, REMOVED = 1 << 0, 1 << 1
MOVE_BEGIN, MOVE_END, TURN_END = 1 << 5, 1 << 6, 1 << 9
WILL_DIE, DEALT_BLOW, HP_CHANGE, DIED = 1 << 12, 1 << 14, 1 << 19, 1 << 20
NEVER = ANY = -1

# A hero's values
MAXHP, DAMAGE, DEFENSE, SPIRITS, EXPLOSIVE, MOVES = range(8, 14)
PHYSICAL, MAGIC = 0, 1

# Buff categories, which immunities and cures name
PLAIN, BOON, CURSE, CONTROL, SECOND_LIFE = range(5)
PERMANENT = -1

# What disabled() takes away. Every cast skill is of the category that SILENCED blocks.
CAST_CATEGORY = 2
ROOTED, DISARMED, SILENCED = 1 << 0, 1 << 1, 1 << CAST_CATEGORY

CHASE, PIERCE, CONFUSED, COUNTERS_COUNTERS, NOT_COUNTERED = ((kind, NEVER) for kind in (21, 22, 37, 38, 40))


def blow(percent):
    return 12, PUT_ON, PHYSICAL, DAMAGE, percent * 100


def spell(percent, when=PUT_ON):
    return 12, when, MAGIC, SPIRITS, percent * 100


def healing(percent):
    return 7, PUT_ON, SPIRITS, percent * 100


def changed(value, percent=0, plus=0):
    return 0, PUT_ON | REMOVED, ANY, value, plus, percent * 100


def damage_dealt(percent, terrains=ANY, against=ANY):
    return 18, NEVER, ANY, terrains, against, percent * 100


def damage_taken(percent):
    return 19, NEVER, ANY, ANY, ANY, percent * 100


def disabled(what):
    return 23, NEVER, what


def lifesteal(percent):
    return 24, DEALT_BLOW, percent * 100, 0


def aura(buff_id, area):
    return 28, MOVE_BEGIN | MOVE_END | WILL_DIE, buff_id, area, 1


def revival(percent, when):
    return 33, when, percent * 100, 0


def immunity(category):
    return 36, NEVER, 1 << category


def counter_damage(percent):
    return 39, NEVER, percent * 100


def cure(*categories, when=PUT_ON):
    return 41, when, sum(1 << category for category in categories)


def below_health(percent, buff_id):
    """Gives a buff below a share of the hit points, and takes it back above. The kind only has to be unused."""
    return 99, HP_CHANGE, 0, percent * 100, buff_id


def buff(buff_id, name, *effects, **columns):
    """Adds a row of Buff.txt and returns its id."""
    for slot, (kind, mask, *parameters) in enumerate(effects):
        columns |= {f"effectKind{slot}": kind, f"eventMask{slot}": mask}
        columns |= {f"effectParam{slot}_{index}": value for index, value in enumerate(parameters)}
    row("buff", id=buff_id, name=name, **columns)
    return buff_id
