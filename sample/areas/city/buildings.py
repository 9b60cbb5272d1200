"""The 19 building types, level by level: prices, limits, what they do and how they look."""

from typing import Callable, NamedTuple

from art import buildings as art
from packer import SourceError, cells, picture, row, rule

from ..heroes.roster import QUN
from ..items.catalogue import rounded
from ..items.ids import BUILDER_STRENGTH, GOLD, SILVER, STONE, WOOD

(HALL, TAVERN, DRILL_GROUND, SMITHY, BARRACKS, QUARRY, LUMBER_YARD, HOUSE, PAVILION, ARROW_TOWER, ARENA, WOOD_STORE,
 STONE_STORE, BLACK_MARKET, POND, BEACON, STONE_TOWER, TENT, TREE) = range(19)
GOVERNMENT, RESOURCES, MILITARY, DEFENCE, LEISURE = range(5)
NEEDS_HALL_LEVEL, NEEDS_PLAYER_LEVEL = rule("kNeedsHallLevel"), rule("kNeedsPlayerLevel")

PLAYER_LEVEL_FOR_HALL = (1, 6, 10, 15, 20, 26, 32, 40, 50, 60)
HALL_LEVELS = len(PLAYER_LEVEL_FOR_HALL)
# Prices and storage grow alike, so that one store of the hall's level always holds the next price.
GROWTH = 1.7
# A price has room for two things. Where it asks for only one material, the builders' strength is the other.
STRENGTH_A_LEVEL = 40
FIRST_MISSION_FLAG = 1000
RUINS_LOOK = 200
FIRST_FIGHTER = 15000
ARROW_TOWER_TROOP, PLAIN_TROOP, STONE_TOWER_TROOP = 140, 141, 142
TOWER_VOLLEY = 2007
SMOKE = "building/smoke.png"
# Where smoke leaves the picture, from its lower left
CHIMNEYS = {SMITHY: (146, 200), BEACON: (96, 206), HOUSE: (96, 166)}
SOUNDS = dict(soundOpen=50, soundLevelUp=51, soundCollect=52)

# A level's two figures, by what they are for the building's type
PRODUCT = SILVER_A_CHALLENGE = CHEAP_SHOP_HOURS = "param1"
OUTPUT = DISCOUNT = LEADERSHIP = REST_CUT = STAMINA = RARE_SHOP_HOURS = "param2"


def grown(amount, level, growth=GROWTH):
    return rounded(amount * growth ** (level - 1))


def hall(level):
    # The first halls have room for what the first missions pay.
    room = max(grown(2500, level, 1.19), grown(1000, level, 1.5))
    return {PRODUCT: SILVER, OUTPUT: grown(2000, level, 1.3), "storeType": [WOOD, STONE], "storeAmount": [room] * 2}


def producer(resource):
    def function(level):
        per_minute = grown(4, level, 1.4)
        return {PRODUCT: resource, OUTPUT: per_minute, "storeType0": resource, "storeAmount0": per_minute * 240}
    return function


def store(resource):
    return lambda level: dict(storeType0=resource, storeAmount0=grown(1500, level))


def tower(level):
    return dict(towerBonus=500 * level, ammoCapacity=10 + 5 * level)


def one_from(hall_level):
    return "0" * (hall_level - 1) + "1" * (HALL_LEVELS - hall_level + 1)


class Kind(NamedTuple):
    type: int
    name: str
    levels: int
    category: int
    counts: str  # how many may stand, one digit for each level of the hall
    price: tuple  # wood and stone, before they grow with the level
    description: str
    function: Callable = lambda level: {}
    size: int = 2


# In the order of their ids.
KINDS = (
    Kind(TREE, "树", 1, LEISURE, "0000000000", (0, 0), "占着空地的老树，砍掉可得木材。",
         lambda level: dict(storeType=[SILVER, WOOD], storeAmount=[200, 50]), size=1),
    Kind(HALL, "帅府", HALL_LEVELS, GOVERNMENT, "1111111111", (400, 400), "城池的中枢，可以征收银两。升级后能建造更多建筑。",
         hall, size=3),
    Kind(DRILL_GROUND, "校场", 10, MILITARY, "0011111111", (300, 200), "武将在此研习技能，等级越高花费越少。",
         lambda level: {DISCOUNT: 300 * level, "drillValue": 3 * level}),
    Kind(SMITHY, "铁匠铺", 10, MILITARY, "1111111111", (150, 200), "强化装备。等级越高，越容易连升。"),
    Kind(BARRACKS, "兵营", 10, MILITARY, "1111222222", (200, 150), "提高统御上限，让更多名将同时上阵。",
         lambda level: {LEADERSHIP: 2 * level}),
    Kind(QUARRY, "采石场", 10, RESOURCES, "1122233344", (120, 0), "不断开采石料，记得常来收取。", producer(STONE)),
    Kind(LUMBER_YARD, "伐木场", 10, RESOURCES, "1122233344", (0, 120), "不断出产木材，记得常来收取。", producer(WOOD)),
    Kind(WOOD_STORE, "木仓", 10, RESOURCES, "1111222233", (60, 180), "提高木材的储量上限。", store(WOOD)),
    Kind(STONE_STORE, "石仓", 10, RESOURCES, "1111222233", (180, 60), "提高石料的储量上限。", store(STONE)),
    Kind(TAVERN, "酒馆", 1, GOVERNMENT, "1111111111", (100, 100), "豪杰云集之处，摆下酒宴便能招募武将。"),
    Kind(ARROW_TOWER, "箭塔", 10, DEFENCE, "0011222334", (300, 150), "派武将驻守，向来犯之敌放箭。", tower),
    Kind(STONE_TOWER, "石塔", 10, DEFENCE, "0000111222", (200, 400), "派武将驻守，向远处的敌人投石。", tower),
    Kind(ARENA, "擂台", 10, MILITARY, "0111111111", (250, 250), "与各路主公一较高下，按名次领取奖励。",
         lambda level: {SILVER_A_CHALLENGE: 500 * level}),
    Kind(HOUSE, "民居", 5, GOVERNMENT, "4444444444", (100, 100), "每座民居住着一位工匠。等级越高，工匠歇得越短。",
         lambda level: {REST_CUT: 400 * level}),
    Kind(PAVILION, "凉亭", 1, LEISURE, "0111111111", (200, 200), "每天来此品茶，可以恢复体力。",
         lambda level: {STAMINA: 20}),
    Kind(POND, "鱼塘", 1, LEISURE, "0111111111", (150, 300), "闲来垂钓，常有意外的收获。"),
    Kind(BLACK_MARKET, "黑市", 5, LEISURE, "0011111111", (350, 450), "行商云集。等级越高，换货越勤。",
         lambda level: {CHEAP_SHOP_HOURS: 7 - level, RARE_SHOP_HOURS: 14 - 2 * level}),
    Kind(TENT, "军帐", 10, MILITARY, one_from(rule("kHallLevelForRaids")), (350, 350), "出兵掠夺别家城池，并研究攻守之术。"),
    Kind(BEACON, "烽火台", 1, GOVERNMENT, "0011111111", (300, 600), "点起烽火，与天下英雄结为联盟。"),
)

_first_ids = {kind.type: sum(earlier.levels for earlier in KINDS[:index]) for index, kind in enumerate(KINDS)}


def building_id(type, level=1):
    return _first_ids[type] + level - 1


def mission_flag(type, level=1):
    return FIRST_MISSION_FLAG + building_id(type, level)


def price(kind, level):
    """A new building asks for one thing, as its card has room for one price."""
    if kind.type == HOUSE and level == 1:
        # The game fills in the gold, by the number of houses that stand.
        return {GOLD: 0}
    wood, stone = kind.price
    if level == 1:
        return {STONE if stone > wood else WOOD: wood + stone}
    costs = {resource: grown(amount, level) for resource, amount in ((WOOD, wood), (STONE, stone)) if amount}
    return costs if len(costs) > 1 else costs | {BUILDER_STRENGTH: STRENGTH_A_LEVEL * level}


def rest(kind, level):
    """The seconds that its builder sleeps afterwards. Houses are put up by those who live in them."""
    return 0 if kind.type == HOUSE else grown(30, level, 2.1)


def requirement(kind, level):
    if kind.type == HALL:
        return dict(requireKind=NEEDS_PLAYER_LEVEL, requireLevel=PLAYER_LEVEL_FOR_HALL[level - 1])
    unlocked_at = min(kind.counts.count("0") + 1, len(kind.counts))
    steps = len(kind.counts) // kind.levels
    return dict(requireKind=NEEDS_HALL_LEVEL, requireLevel=max(unlocked_at, (level - 1) * steps + 1))


def rank_of(kind, level):
    return (level - 1) * art.RANKS // kind.levels


def picture_of(kind, rank):
    return f"building/{kind.type:02}_{rank}.png"


def smoke_at(x, y):
    width, height = art.SMOKE
    return dict(effectImage0=SMOKE, effectX0=x - width // 2, effectY0=y + height, effectColumns0=art.SMOKE_FRAMES,
                effectFrames0=art.SMOKE_FRAMES, effectDelay0=0.12)


def add_look(kind, rank):
    id = kind.type * art.RANKS + rank
    path = picture_of(kind, rank)
    smoke = smoke_at(*CHIMNEYS[kind.type]) if kind.type in CHIMNEYS else {}
    # The hall's frames show its picture at half its size.
    picture(path, art.building(kind.type, rank).scaled(1.5 if kind.type == HALL else 1))
    row("buildingLook", id=id, name=kind.name, picture=path, **SOUNDS, **smoke)
    return id


def add_fighter(kind, level):
    """What stands for the building when the city is raided."""
    id = building_id(kind.type, level)
    troop = {ARROW_TOWER: ARROW_TOWER_TROOP, STONE_TOWER: STONE_TOWER_TROOP}.get(kind.type, PLAIN_TROOP)
    strength = 0 if troop == PLAIN_TROOP else 60 + 6 * level
    row("hero", id=FIRST_FIGHTER + id, name=kind.name, side=1, group=QUN, troopType=troop, force=strength,
        intelligence=strength, command=30 + 4 * level, hpBase=(25 + 9 * level) * kind.size, growthGrade=8, maxLevel=80,
        leadership=6, footprint=kind.size, figureBuilding=id, itemIcon=picture_of(kind, rank_of(kind, level)),
        defaultSkill0=TOWER_VOLLEY if kind.type == ARROW_TOWER else None)
    return FIRST_FIGHTER + id


def add_kind(kind):
    row("buildingRules", id=kind.type, name=kind.name, maxCount=list(kind.counts), category=kind.category)
    ranks = [rank_of(kind, level) for level in range(1, kind.levels + 1)]
    looks = {rank: add_look(kind, rank) for rank in dict.fromkeys(ranks)}
    for level, rank in enumerate(ranks, 1):
        id = building_id(kind.type, level)
        costs = price(kind, level)
        row("buildingFunction", id=id, name=f"{level}级{kind.name}", **kind.function(level))
        name = f"{kind.name}{level}级" if kind.levels > 1 else kind.name
        row("building", id=id, name=name, buildType=kind.type, level=level, maxLevel=kind.levels,
            nextLevelId=id + 1 if level < kind.levels else -1, size=kind.size, description=kind.description,
            costType=costs.keys(), costAmount=costs.values(), prosperity=level * kind.size**2, funcId=id,
            resId=looks[rank], fightResId=RUINS_LOOK, missionFlag=mission_flag(kind.type, level),
            fighterHeroId=add_fighter(kind, level), builderRestTime=rest(kind, level), **requirement(kind, level))


for type, name in ((SMITHY, "kSmithyWithTip"), (STONE_STORE, "kStoneStoreWithTip"), (ARROW_TOWER, "kArrowTowerWithTip"),
                   (HOUSE, "kHouseWithTip"), (PAVILION, "kPavilionWithTip"), (POND, "kPondWithTip"),
                   (TENT, "kTentWithTip")):
    if building_id(type) != rule(name):
        raise SourceError(f"{name} is {rule(name)}, but that building has the id {building_id(type)}")

picture(SMOKE, cells(art.smoke()))
picture("building/ruins.png", art.ruins())
row("buildingLook", id=RUINS_LOOK, name="废墟", picture="building/ruins.png")
for kind in KINDS:
    add_kind(kind)

# The odds that one strengthening gains two to five levels, at the best smithy.
BEST_ODDS = (3000, 1200, 500, 200)
for level in range(1, 11):
    lucky = [odds * max(0, level - step) // (10 - step) // 100 * 100 for step, odds in enumerate(BEST_ODDS)]
    row("enhanceRule", id=level - 1, hitRate=[10000 - sum(lucky), *lucky])
