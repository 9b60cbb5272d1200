"""League levels, the rights of each post, and the league's technologies."""

from itertools import count

from art import skills
from packer import picture, row, rule

from ..items.catalogue import rounded
from ..items.ids import GOLD, SILVER

TOP_LEAGUE_LEVEL = 10
FIRST_MEMBER_LIMIT = 20
SHELVES = rule("kLeagueShelves")
FOUNDING_GOLD = 200

# The experience is counted from the founding on. The four figures: members, technology level, holders of each
# post, shop level.
for level in range(TOP_LEAGUE_LEVEL + 1):
    row("league", id=level, name=f"{level}级联盟", levelUpExp=rounded(1000 * 1.6**level), foundCostType=GOLD,
        foundCostAmount=FOUNDING_GOLD, levelValue1=FIRST_MEMBER_LIMIT + level, levelValue2=level + 1,
        levelValue3=2 + level // 3, levelValue4=min(1 + level // 2, SHELVES))

# Each right is held by the posts up to this one.
CHIEF, DEPUTY, ELDER, ELITE, MEMBER = 0, 1, 2, 3, 10
RIGHTS = dict(canModifyDeclaration=DEPUTY, canAcceptMember=ELDER, canSignupFight=DEPUTY, canPromoteMember=ELDER,
              canPromoteElite=DEPUTY, canPromoteElder=CHIEF, canPromoteDeputyChief=CHIEF, canDemoteMember=ELDER,
              canDemoteElite=ELDER, canDemoteElder=DEPUTY, canDemoteDeputyChief=CHIEF)
for post, name, share in ((CHIEF, "盟主", 5), (DEPUTY, "副盟主", 4), (ELDER, "长老", 3), (ELITE, "精英", 2),
                          (MEMBER, "成员", 1)):
    row("leagueRights", id=post, name=name, daySilverDonation=100000 * share, dayGoldDonation=100 * share,
        **{right: post <= lowest for right, lowest in RIGHTS.items()})

BONUS_PER_LEVEL = 200
_technology_ids = count()


def technology(name, sign, ground, effect, levels, step, first_level=0, **cells):
    """Rows for the levels from 0 to `levels`; step(level) gives the cells of the way to the next."""
    icon = f"ui/icon/technology/{sign}_{ground}.png"
    picture(icon, skills.icon(sign, ground))
    for level in range(levels + 1):
        bonus = BONUS_PER_LEVEL * level
        onward = step(level) if level < levels else dict(costAmount=-1, upgradeHours=-1)
        row("technology", id=next(_technology_ids), name=name, icon=icon, level=first_level + level, bonus=bonus,
            description=effect.format(percent=f"{bonus // 100}%", shelves=level + 1), **cells, **onward)


def league_science(kind, name, sign, ground, effect, levels=10, first_level=0):
    technology(name, sign, ground, effect, levels, lambda level: dict(costAmount=rounded(500 * 1.6**level)),
               first_level, tecType=kind, costType=SILVER)


# A shop has as many open shelves as levels, so it begins at 1.
league_science(1, "联盟商店", "stall", "violet", "开放{shelves}排货架", levels=SHELVES - 1, first_level=1)
league_science(2, "轻徭薄赋", "coin", "gold", "征收所得 +{percent}")
league_science(3, "论功行赏", "army", "red", "出征银两 +{percent}")
league_science(4, "讲武论道", "book", "blue", "出征经验 +{percent}")
league_science(5, "厉兵秣马", "rise", "gold", "强化经验 +{percent}")
league_science(6, "屯田兴业", "heal", "green", "木石收成 +{percent}")
