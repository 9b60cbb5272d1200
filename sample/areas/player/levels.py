"""The player's levels, the notes shown on reaching one, and the VIP levels."""

from packer import row, rule

from ..city.buildings import PLAYER_LEVEL_FOR_HALL
from ..items import ids
from ..items.catalogue import rounded

TOP_LEVEL = 80
OUT_OF_REACH = 2_000_000_000
FIRST_SLOTS = 3
LEVELS_WITH_NEW_SLOT = (4, 8, 14, 22, 32)
LEVELS_WITH_NEW_SPEED = (5, 20)
NOTES = {rule("kLevelsPerGift"): "可以打开第一个等级礼包", rule("kHeroStoreLevel"): "名将商店开张"}


def reached(levels, level):
    return sum(level >= each for each in levels)


def unlocked(level):
    hall = reached(PLAYER_LEVEL_FOR_HALL, level)
    found = {f"可上阵{FIRST_SLOTS + reached(LEVELS_WITH_NEW_SLOT, level)}名武将": level in LEVELS_WITH_NEW_SLOT,
             f"战斗可用{1 + reached(LEVELS_WITH_NEW_SPEED, level)}倍速": level in LEVELS_WITH_NEW_SPEED,
             f"帅府可升至{hall}级": level in PLAYER_LEVEL_FOR_HALL, NOTES.get(level): level in NOTES}
    return [note for note, applies in found.items() if applies]


def notes(level):
    """What the level brings, and what to look forward to."""
    coming = [f"{later}级时：{note}" for later in range(level + 1, TOP_LEVEL + 1) for note in unlocked(later)]
    return ["统御上限提高", *unlocked(level), *coming[:2]]


for level in range(1, TOP_LEVEL + 1):
    row("level", id=level, expToNext=rounded(30 * level + 4 * level**2) if level < TOP_LEVEL else OUT_OF_REACH,
        leadershipCap=30 + level + 3 * reached(LEVELS_WITH_NEW_SLOT, level), friendCap=min(10 + level, 60),
        formationSlots=FIRST_SLOTS + reached(LEVELS_WITH_NEW_SLOT, level),
        fightSpeedCap=1 + reached(LEVELS_WITH_NEW_SPEED, level))
    if level > 1:
        row("levelGuide", id=level, level=level, lines=notes(level))

# Gold recharged in all that completes each VIP level.
VIP_THRESHOLDS = (60, 300, 1000, 2000, 5000, 10000, 20000, 50000, 100000, 200000, 500000)
# Daily counter: what the text calls it, and how much a VIP level adds.
VIP_ADDITIONS = {43: ("购买体力", 1), 3: ("强征", 1), 28: ("擂台挑战", 0.5), 49: ("重置关卡", 0.5), 54: ("纳贤", 0.5),
                 45: ("免费刷新黑市", 0.4), 44: ("优惠唤醒工匠", 0.4), 48: ("品茶", 0.2), 46: ("连续强化", 1)}
FAST_FIGHTS_FROM, FREE_LADDER_FROM, FREE_LEVY_FROM, FASTEST_FIGHTS_FROM = 1, 3, 5, 6
VIP_PRIVILEGES = ((FAST_FIGHTS_FROM, "战斗可以加速"), (FREE_LADDER_FROM, "擂台挑战没有冷却"),
                  (rule("kVipLevelThatSweeps"), "一星即可扫荡"), (FREE_LEVY_FROM, "征收无需等待"))
FIRST_RECHARGE = {ids.SILVER: 5000, ids.BUN: 2, ids.HERB: 2, ids.VETERAN: 1}

for vip, threshold in enumerate(VIP_THRESHOLDS):
    additions = {counter: int(vip * step) for counter, (_, step) in VIP_ADDITIONS.items()}
    lines = [text for level, text in VIP_PRIVILEGES if vip >= level]
    lines += [f"{VIP_ADDITIONS[counter][0]}次数 +{count}" for counter, count in additions.items() if count]
    box = {ids.SILVER: 10000 * vip, ids.WINE: vip, ids.JADE: vip,
           (ids.WOOD_CHEST, ids.LACQUER_CHEST, ids.VIOLET_CHEST)[min(vip // 3, 2)]: 1 + vip // 8} if vip else FIRST_RECHARGE
    row("vip", id=vip, title=f"贵宾{vip}级特权", claimLevel=vip, threshold=threshold,
        privilegeText="\n".join(lines) or "充值即可成为贵宾", levyWithoutCooldown=vip >= FREE_LEVY_FROM,
        skillRateBonus=100 * vip or -1, releasePkCooldown=vip >= FREE_LADDER_FROM,
        fightSpeed=reached((FAST_FIGHTS_FROM, FASTEST_FIGHTS_FROM), vip), exDataKey=additions.keys(),
        exDataAddition=additions.values(), awardTitle=f"贵宾{vip}级礼包" if vip else "首充礼包",
        awardItem=box.keys(), awardCount=box.values())
