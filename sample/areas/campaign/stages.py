"""The campaign: five chapters of six stages, each opened by clearing the one before."""

from typing import NamedTuple

from art import landscape, vistas
from packer import icon, picture, row, rule

from ..battle.fights import fight
from ..heroes import portraits
from ..heroes.heroes import card_id
from ..items import ids
from ..items.catalogue import rounded
from ..story.stories import AFTER_STAGE, BEFORE_STAGE
from . import lands
from .tales import TALES

# The player's flags and extra data that keep his progress.
FIRST_STAR_FLAG, FIRST_CHEST_FLAG = 700, 900
# The first stage's second star: until the client finds this flag, it explains reinforcements there. It asks for a
# second violet hero, so that the first win leaves it open and the hero whom the lesson lends wins it.
REINFORCEMENTS_TAUGHT = rule("kReinforcementsTaught")
FIRST_CHAPTER_STARS, FIRST_DAILY_ENTRIES = 120, 160
# Condition CLEARED + n holds once stage n is cleared, and ALL_STARS + n once it has its third star.
CLEARED, ALL_STARS = 500, 600
FIRST_FIGHT = 1

ORDINARY, BOSS = 0, 1
STAMINA = {ORDINARY: 5, BOSS: 8}
BOSS_ENTRIES, ENTRY_PRICE = 3, 20
# Where a stage has one of these icons, the client plays the duel's music.
BOSS_ICONS = (173, 175)
CHEST_STARS = (9, 18)
STAGES_A_CHAPTER = 6

EQUAL, LESS, GREATER = range(3)
# name: (what the player reads, the fight's counter, comparison, value)
STAR_CONDITIONS = {
    "win": ("战斗胜利", 4, GREATER, 0),
    "unhurt": ("我方无人阵亡", 1, LESS, 1),
    "one_loss": ("我方阵亡不超过1人", 1, LESS, 2),
    "healthy": ("我方全员生命高于30%", 2, GREATER, 30),
    "in_3": ("3回合内获胜", 4, LESS, 4),
    "in_4": ("4回合内获胜", 4, LESS, 5),
    "in_5": ("5回合内获胜", 4, LESS, 6),
    "2_arms": ("上阵至少2个兵种", 3, GREATER, 1),
    "3_arms": ("上阵至少3个兵种", 3, GREATER, 2),
    "5_arms": ("上阵至少5个兵种", 3, GREATER, 4),
    "no_horse": ("不上阵骑兵", 6, EQUAL, 0),
    "spear": ("上阵枪兵", 7, GREATER, 0),
    "2_bows": ("上阵至少2名弓兵", 8, GREATER, 1),
    "sage": ("上阵谋士", 10, GREATER, 0),
    "2_violet": ("2名紫色武将参战", 12, GREATER, 1),
}
STAR_IDS = {name: number for number, name in enumerate(STAR_CONDITIONS, 1)}


class Stage(NamedTuple):
    name: str
    field: str
    level: int
    stars: str
    leaders: str
    troops: str
    allies: str = ""
    rear: str = ""

    @property
    def foe(self):
        """Who stands for the stage."""
        return (self.leaders or self.troops).split()[0]


class Chapter(NamedTuple):
    name: str
    player_levels: tuple  # what each stage asks of the player
    chest_heroes: str
    stages: list


CHAPTERS = [
    Chapter("黄巾之乱", (1, 1, 1, 1, 1, 1), "廖化 刘备", [
        # Reinforcements are taught after the first round, which the man in the rear outlasts.
        Stage("涿郡起兵", "plain", 1, "2_violet in_3", "", "黄巾兵", "义勇兵", rear="黄巾兵"),
        Stage("大兴山", "forest", 1, "unhurt 2_arms", "程远志", "黄巾兵 黄巾兵", "义勇兵"),
        Stage("青州解围", "plain", 4, "in_4 healthy", "", "黄巾枪兵 黄巾兵 黄巾兵 黄巾弓手"),
        Stage("长社火攻", "forest", 6, "unhurt in_4", "张梁", "黄巾兵 黄巾枪兵 黄巾弓手"),
        Stage("下曲阳", "river", 8, "one_loss 3_arms", "张宝", "黄巾枪兵 黄巾兵 黄巾兵 黄巾弓手"),
        Stage("广宗决战", "pass", 10, "in_5 unhurt", "张角", "黄巾枪兵 黄巾兵 黄巾枪兵 黄巾术士"),
    ]),
    Chapter("讨伐董卓", (6, 7, 8, 9, 10, 12), "华雄 貂蝉", [
        Stage("陈留会盟", "plain", 13, "unhurt in_4", "", "西凉铁骑 刀盾兵 西凉铁骑 强弩手"),
        Stage("汜水关", "pass", 15, "spear one_loss", "华雄", "西凉铁骑 刀盾兵 强弩手"),
        Stage("荥阳追击", "forest", 17, "in_5 3_arms", "贾诩", "刀盾兵 西凉铁骑 强弩手"),
        Stage("洛水之畔", "river", 19, "no_horse unhurt", "", "大戟士 刀盾兵 西凉铁骑 强弩手 方士"),
        Stage("虎牢关", "pass", 21, "one_loss in_5", "吕布", "西凉铁骑 西凉铁骑 强弩手", "刘备"),
        Stage("郿坞", "plain", 21, "sage unhurt", "董卓", "刀盾兵 西凉铁骑 刀盾兵 强弩手"),
    ]),
    Chapter("群雄逐鹿", (13, 14, 15, 17, 18, 20), "黄盖 孙尚香", [
        Stage("界桥", "river", 21, "one_loss in_5", "颜良", "大戟士 大戟士 强弩手 强弩手"),
        Stage("濮阳", "plain", 24, "3_arms unhurt", "张辽", "西凉铁骑 刀盾兵 强弩手 方士"),
        Stage("神亭岭", "forest", 26, "in_5 healthy", "孙策", "长枪兵 刀盾兵 弓箭手 军医"),
        Stage("宛城", "plain", 27, "2_bows one_loss", "贾诩", "西凉铁骑 大戟士 西凉铁骑 强弩手 强弩手"),
        Stage("寿春", "pass", 28, "in_5 unhurt", "", "刀盾兵 大戟士 轻骑兵 强弩手 霹雳车 刀盾兵 方士"),
        Stage("白门楼", "river", 29, "one_loss in_5", "吕布 貂蝉", "西凉铁骑 大戟士 强弩手"),
    ]),
    Chapter("官渡之战", (21, 22, 24, 25, 27, 29), "刘晔 郭嘉", [
        Stage("白马", "plain", 30, "spear in_4", "颜良", "轻骑兵 大戟士 轻骑兵 强弩手 强弩手 刀盾兵"),
        Stage("延津", "river", 31, "one_loss no_horse", "文丑", "轻骑兵 大戟士 刀盾兵 强弩手 方士 轻骑兵"),
        Stage("阳武", "forest", 32, "5_arms in_5", "", "大戟士 刀盾兵 大戟士 强弩手 军医 轻骑兵 轻骑兵 霹雳车"),
        Stage("乌巢", "forest", 35, "sage unhurt", "文丑", "刀盾兵 刀盾兵 大戟士 弓箭手 弓箭手 军医"),
        Stage("仓亭", "pass", 36, "in_5 one_loss", "颜良 文丑", "大戟士 刀盾兵 大戟士 强弩手 霹雳车"),
        Stage("官渡", "plain", 38, "one_loss unhurt", "袁绍 颜良", "大戟士 文丑 刀盾兵 强弩手 方士"),
    ]),
    Chapter("赤壁之战", (30, 32, 34, 36, 38, 40), "陆逊 周瑜", [
        Stage("博望坡", "forest", 40, "sage in_5", "夏侯惇", "刀盾兵 轻骑兵 大戟士 强弩手 强弩手 轻骑兵 军医"),
        Stage("新野", "plain", 44, "one_loss 5_arms", "曹仁 刘晔", "刀盾兵 大戟士 刀盾兵 强弩手 霹雳车 轻骑兵"),
        Stage("长坂坡", "river", 47, "in_5 unhurt", "张辽 夏侯渊", "轻骑兵 轻骑兵 大戟士 强弩手 方士"),
        Stage("三江口", "cliffs", 50, "2_bows one_loss", "蔡瑁", "刀盾兵 大戟士 刀盾兵 弓箭手 弓箭手 大戟士 军医"),
        Stage("火烧赤壁", "cliffs", 52, "sage in_5", "曹操 蔡瑁", "典韦 刀盾兵 大戟士 强弩手 弓箭手 刀盾兵"),
        # ./bench measures this one.
        Stage("华容道", "pass", 41, "5_arms one_loss", "曹操 曹仁",
              "虎卫军 虎卫军 虎卫军 军医 军医 虎卫军 虎卫军 方士 霹雳车 军医"),
    ]),
]


def cleared(stage_id):
    """The condition that stage `stage_id` is cleared; before the first stage, none."""
    return CLEARED + stage_id if stage_id >= 0 else None


def experience(stage_id):
    """What a win pays: about a fifth of the way to the next level, at the level that the stage asks for."""
    return rounded(15 + 3 * stage_id + 1.3 * stage_id**2)


def silver(stage_id):
    return 200 + 60 * stage_id + 5 * stage_id**2


def star_awards(stage_id, chapter_id, kind):
    material = (ids.HERB, ids.IRON, ids.SILK, ids.HERB, ids.MANUAL, ids.JADE)[stage_id % STAGES_A_CHAPTER]
    first = ids.WOOD_CHEST if kind == BOSS else ids.RECRUIT + (chapter_id + 1) // 2
    return {first: 1, material: 1 + chapter_id // 2, ids.GOLD: 30 if kind == BOSS else 10}


def stage_rows(stage_id, chapter_id, place, stage):
    kind = BOSS if place == STAGES_A_CHAPTER - 1 else ORDINARY
    flags = [FIRST_STAR_FLAG + 3 * stage_id + star for star in range(3)]
    if stage_id == 0:
        flags[1] = REINFORCEMENTS_TAUGHT
    x, y = lands.stages(lands.LANDS[chapter_id])[place]
    entries = dict(dailyEntries=BOSS_ENTRIES, entryPrice=ENTRY_PRICE, entriesExData=FIRST_DAILY_ENTRIES + chapter_id)
    marker = BOSS_ICONS[chapter_id % len(BOSS_ICONS)]
    if kind != BOSS:
        marker = f"ui/icon/stage/{stage_id}.png"
        picture(marker, landscape.stage_marker(stage.field, portraits.figure(stage.foe)))
    awards = star_awards(stage_id, chapter_id, kind)
    fight(FIRST_FIGHT + stage_id, stage.name, stage.field, stage.level, stage.leaders, stage.troops, stage.allies,
          rear=stage.rear, climate=lands.CLIMATES[chapter_id])
    row("condition", id=CLEARED + stage_id, requiredFlags0=flags[0])
    row("condition", id=ALL_STARS + stage_id, requiredFlags0=flags[2])
    row("stage", id=stage_id, sceneId=chapter_id, code=stage.name, name=TALES[stage.name], kind=kind, icon=marker,
        mapPosition=x * 100000 + y, fightId=FIRST_FIGHT + stage_id, minLevel=CHAPTERS[chapter_id].player_levels[place],
        openCondition=cleared(stage_id - 1), sweepCondition=ALL_STARS + stage_id, staminaCost=STAMINA[kind],
        panelValue1=experience(stage_id), panelValue2=silver(stage_id),
        starCondition=[STAR_IDS[name] for name in ["win", *stage.stars.split()]], starFlag=flags,
        starAwardItem=awards.keys(), starAwardCount=awards.values(), storyBefore=BEFORE_STAGE.get(stage.name),
        storyAfter=AFTER_STAGE.get(stage.name),
        **entries if kind == BOSS else {})


def chapter_rows(chapter_id, chapter):
    first_stage = chapter_id * STAGES_A_CHAPTER
    background = f"background/chapter_{chapter_id}.jpg"
    picture(background, vistas.chapter_map(lands.LANDS[chapter_id]))
    row("chapter", id=chapter_id, name=chapter.name, background=background, openCondition=cleared(first_stage - 1),
        starExData=FIRST_CHAPTER_STARS + chapter_id, boxStars=CHEST_STARS,
        boxFlag=[FIRST_CHEST_FLAG + 5 * chapter_id + chest for chest in range(len(CHEST_STARS))],
        boxItem=[card_id(name) for name in chapter.chest_heroes.split()])
    for place, stage in enumerate(chapter.stages):
        stage_rows(first_stage + place, chapter_id, place, stage)


for boss_icon, sign, cloth in zip(BOSS_ICONS, "帅霸", ("cinnabar", "indigo")):
    icon(boss_icon, f"ui/icon/stage/boss_{boss_icon}.png", landscape.boss_marker(sign, cloth))
for star_name, (text, counter, compare, value) in STAR_CONDITIONS.items():
    row("star", id=STAR_IDS[star_name], text=text, counterIndex=counter, compare=compare, value=value)
for number, each in enumerate(CHAPTERS):
    chapter_rows(number, each)
