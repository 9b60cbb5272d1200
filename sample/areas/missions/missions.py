"""The story's missions, the growth awards and the daily missions.

The server counts a mission by its progress kind. The goal is always the last of its targets:
FLAG (a flag, which may stand for a building's level), COUNTER (index into the extra data, count; for a daily mission,
the rise since midnight), LEVEL (the player's), STAGE (stage, wins) and CHAPTER_STARS (chapter).
"""

from itertools import count

from packer import row, rule

from ..campaign.stages import CHAPTERS, STAGES_A_CHAPTER, experience
from ..city import buildings as city
from ..heroes import portraits
from ..items import ids
from ..items.cards import STAGES
from ..items.catalogue import award, item_icon, rounded
from ..story.stories import LESSON_AFTER_STAGE

STORY, GROWTH, DAILY = rule("kStoryMissionType"), rule("kGrowthAwardType"), 6
FLAG, COUNTER, LEVEL, STAGE, CHAPTER_STARS = map(rule, (
    "kGoalFlagOrBuilding", "kGoalCounter", "kGoalPlayerLevel", "kGoalStage", "kGoalChapterStars"))
TO_STAGE, TO_CITY, TO_FRIENDS, TO_DAILY_HUB, TO_MAIN_SCREEN = map(rule, (
    "kToStage", "kToCity", "kToFriendSearch", "kToDailyHub", "kToMainScreen"))
LEVIES, CASTS, STRENGTHENINGS, LADDER_FIGHTS, LADDER_WINS, GIFTS = 6, 8, 11, 12, 13, 14
FEASTS, SKILL_LESSONS, STAGE_WINS, HARVESTS = 23, 25, 27, 31
TEAS, RAIDS, GOLD_CASTS = 30, 47, 9
FIRST_AWARD, FIRST_DONE_FLAG = 1000, 1200
BUILDING_NAMES = {kind.type: kind.name for kind in city.KINDS}
ADVISER = "诸葛亮"
# The lessons after the first stage use these.
LESSON_PRIZES = {0: {ids.gear(ids.ARMOUR, ids.WHITE): 1, ids.RECRUIT: 1}}
# The main screen offers to open the city once this flag is set.
CITY_UNLOCKED, STAGE_THAT_UNLOCKS_THE_CITY = rule("kCityUnlocked"), 1
# Fights carry the player's levels; missions only help.
WINS_A_MISSION_IS_WORTH = 2
# Counted within each chapter
STAGES_THAT_PAY_GOLD = (1, 5)

for id, name in ((STORY, "主线"), (GROWTH, "成长"), (DAILY, "日常")):
    row("missionType", id=id, name=name)
_ids = count(1)
_ids_by_name = {}


def goal(text, kind, *targets, jump=(-1, -1)):
    return dict(goalText=text, progressKind=kind, targets=targets, targetIndex=len(targets) - 1, jumpKind=jump[0],
                jumpTarget=jump[1])


def build(type, level=1):
    text = f"把{BUILDING_NAMES[type]}升到{level}级" if level > 1 else f"建造{BUILDING_NAMES[type]}"
    return goal(text, FLAG, city.mission_flag(type, level), jump=(TO_CITY, -1))


def counted(text, counter, times, jump=(TO_CITY, -1)):
    return goal(text.format(times), COUNTER, counter, times, jump=jump)


def chain(type, missions):
    """Missions of (name, description, goal, bundle, icon), each offered when the one before is handed in."""
    previous = None
    for name, description, cells, bundle, icon in missions:
        id = next(_ids)
        row("mission", id=id, name=name, type=type, description=description, previous=previous, icon=icon,
            award=award(FIRST_AWARD + id, bundle), **dict(doneFlag=None if type == DAILY else FIRST_DONE_FLAG + id) | cells)
        previous = _ids_by_name[name] = id


# What the adviser asks for at home once a stage is won
ERRANDS = {
    # The city may still be closed, and then the way to it leads nowhere.
    1: ("广纳贤才", "独木难支。先开启城池，再点右下的“建造”，添一座酒馆，好招揽天下豪杰。", build(city.TAVERN) | dict(jumpKind=TO_MAIN_SCREEN)),
    2: ("伐木丁丁", "筑城先备料，木材是头一件。在城中点“建造”，选伐木场。", build(city.LUMBER_YARD)),
    3: ("开山取石", "有木无石，城墙立不起来。在城中点“建造”，选采石场。", build(city.QUARRY)),
    4: ("炉火初红", "工欲善其事，必先利其器。在城中点“建造”，选铁匠铺。", build(city.SMITHY)),
    5: ("磨砺锋刃", "把兵器交给铁匠，战阵上便多一分胜算。在城中点铁匠铺，进入后点“强化装备”。", counted("强化装备{}次", STRENGTHENINGS, 1)),
    7: ("扩建帅府", "帅府气派了，四方百姓才肯来投。在城中点帅府，再点“升级”。", build(city.HALL, 2)),
    9: ("安营扎寨", "兵营越大，能上阵的名将越多。在城中点兵营，再点“升级”；还没有的话，先用“建造”添一座。", build(city.BARRACKS, 2)),
    11: ("以武会友", "看看各路诸侯的本事。在城中点“建造”，选擂台。", build(city.ARENA)),
    13: ("操练三军", "武艺不进则退。在城中点“建造”，选校场。", build(city.DRILL_GROUND)),
    15: ("更上层楼", "招式要勤练才会凌厉。在城中点校场，进入后点“研习技能”。", counted("升级技能{}次", SKILL_LESSONS, 1)),
    17: ("高筑城防", "树大招风，须防别家来抢。在城中点“建造”，选箭塔。", build(city.ARROW_TOWER)),
    19: ("礼尚往来", "多一个朋友，多一路援军。先加几位好友，再在好友名单里点“赠送体力”。", counted("赠送好友体力{}次", GIFTS, 1, (TO_FRIENDS, -1))),
    21: ("因粮于敌", "有了军帐，便可向别家城池借些木石。在城中点“建造”，选军帐。", build(city.TENT)),
}


def story_missions():
    for id, stage in enumerate(STAGES):
        bundle = {ids.EXPERIENCE: WINS_A_MISSION_IS_WORTH * experience(id), ids.SILVER: 1000 + 300 * id}
        prize = LESSON_PRIZES.get(id, {ids.GOLD: 100} if id % STAGES_A_CHAPTER in STAGES_THAT_PAY_GOLD else {})
        cells = goal(f"通关{stage.name}", STAGE, id, 1, jump=(TO_STAGE, id))
        if id == STAGE_THAT_UNLOCKS_THE_CITY:
            cells["doneFlag"] = CITY_UNLOCKED
        if id - 1 not in ERRANDS:
            cells["acceptStory"] = LESSON_AFTER_STAGE.get(id - 1)
        yield (stage.name, f"探马来报，{stage.foe}已在前方列阵。请主公点齐兵马破敌！",
               cells, bundle | prize, portraits.face(stage.foe))
        if id in ERRANDS:
            name, description, cells = ERRANDS[id]
            yield (name, description, cells | dict(acceptStory=LESSON_AFTER_STAGE.get(id)),
                   bundle | dict.fromkeys((ids.WOOD, ids.STONE), rounded(300 + 60 * id)), portraits.face(ADVISER))


def growth(name, description, icon, goals, gift):
    chain(GROWTH, [(name, description, each, {ids.GOLD: 20 * step, ids.SILVER: 3000 * step, gift: step},
                    item_icon(icon))
                   for step, each in enumerate(goals, 1)])


chain(STORY, story_missions())
growth("声名鹊起", "主公的威名传得越远，来投的人就越多。", ids.EXPERIENCE,
       [goal(f"主公达到{level}级", LEVEL, level) for level in (5, 10, 15, 20, 30, 40, 50)], ids.VETERAN)
growth("大兴土木", "帅府是一城之本。", ids.BUILDER_STRENGTH, [build(city.HALL, level) for level in (3, 4, 6, 8, 10)],
       ids.TIMBER)
growth("兵强马壮", "军帐越高，攻守之术越精。", ids.TALLY, [build(city.TENT, level) for level in (2, 5, 8)], ids.MASONRY)
growth("百战百胜", "每一关都赢得漂亮，才算名将。", ids.MANUAL,
       [goal(f"集齐“{chapter.name}”的星", CHAPTER_STARS, id) for id, chapter in enumerate(CHAPTERS)], ids.MANUAL)
growth("千锤百炼", "好兵器是一锤一锤打出来的。", ids.IRON,
       [counted("强化装备{}次", STRENGTHENINGS, times) for times in (20, 100, 300)], ids.JADE)
growth("擂台称雄", "文无第一，武无第二。", ids.LEAGUE_SCORE,
       [counted("擂台获胜{}次", LADDER_WINS, times) for times in (5, 30, 100)], ids.BLUE_SOUL)

def daily(*missions):
    """Any six fill the day's activity bar. The list shows only their names, so these say what to do."""
    for name, cells, points, icon in missions:
        # A mission that a fight fulfils pays in goods. The server would push silver and experience as new totals, to
        # which the client then adds the fight's award a second time.
        bundle = {ids.COINS: 1} if cells["targets"][0] in (STAGE_WINS, RAIDS) else {ids.SILVER: 2000, ids.EXPERIENCE: 200}
        chain(DAILY, [(name, cells["goalText"], cells | dict(completeValue=points), bundle, item_icon(icon))])


daily(
    ("在酒馆招募武将", counted("酒馆招募{}次", FEASTS, 1), 20, ids.WINE),
    ("出征并获胜", counted("关卡获胜{}次", STAGE_WINS, 5), 18, ids.STAMINA),
    ("在帅府征收银两", counted("征收{}次", LEVIES, 3), 18, ids.SILVER),
    ("收取木材或石料", counted("收取资源{}次", HARVESTS, 3), 16, ids.WOOD),
    ("在铁匠铺强化装备", counted("强化装备{}次", STRENGTHENINGS, 3), 16, ids.IRON),
    ("在擂台挑战对手", counted("擂台挑战{}次", LADDER_FIGHTS, 2), 16, ids.LEAGUE_SCORE),
    ("在鱼塘用银饵垂钓", counted("银饵垂钓{}次", CASTS, 1), 16, ids.COINS))

# A side errand, which leads to the daily hub.
_id = next(_ids)
row("mission", id=_id, name="千金买骨", type=STORY, description="多征战，多升级。手下若缺良将，名将商店里正有人等着明主。",
    previous=_ids_by_name["因粮于敌"], icon=portraits.face(ADVISER), award=award(FIRST_AWARD + _id, {ids.GOLD: 100}),
    doneFlag=FIRST_DONE_FLAG + _id, **goal("主公达到35级", LEVEL, 35, jump=(TO_DAILY_HUB, -1)))

# A refresh exchanges all six for others.
daily(
    ("在凉亭品茶", counted("品茶{}次", TEAS, 1), 18, ids.BUN),
    ("给好友赠送体力", counted("赠送体力{}次", GIFTS, 1), 18, ids.STAMINA),
    ("在校场升级技能", counted("升级技能{}次", SKILL_LESSONS, 1), 18, ids.MANUAL),
    ("掠夺别家的城池", counted("掠夺{}次", RAIDS, 1), 18, ids.TALLY),
    ("在鱼塘用金饵垂钓", counted("金饵垂钓{}次", GOLD_CASTS, 1), 18, ids.GOLD))
