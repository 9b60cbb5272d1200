"""How a row of Fight.txt is written, and the fights outside the campaign."""

from packer import row

from ..heroes.heroes import card_id, enemy_id
from ..story.stories import OPENING
from .battlefields import terrain_columns

PLAYER_ORIGIN, OPPONENT_ORIGIN = (3, 10), (3, 1)
ROUND_LIMIT = 20
# Where units stand, in the order in which they are named. A unit with two places draws one of them.
LEADER_PLACES = ([(4, 2)], [(5, 2)])
ENEMY_PLACES = ([(4, 5), (4, 4)], [(5, 5), (5, 4)], [(3, 5), (3, 4)], [(3, 3)], [(5, 3)], [(6, 4), (6, 5)],
                [(2, 4), (2, 5)], [(4, 3)], [(6, 2)], [(2, 2)], [(3, 1)], [(5, 1)])
# Too far for a blow in the first round, even when both sides march at each other.
REAR_PLACE = [(7, 0)]
ALLY_PLACES = ([(6, 10)], [(2, 10)], [(6, 12)], [(2, 12)])


def fight(fight_id, name, field, level, leaders="", troops="", allies="", leader_level=None, rear="", climate="spring",
          **columns):
    """Units are named with blanks between them; "a/b" is one of the two. They are numbered in the order named."""
    slots = [([enemy_id(choice) for choice in unit.split("/")], places)
             for unit, places in zip(troops.split(), ENEMY_PLACES)]
    slots += [([enemy_id(rear)], REAR_PLACE)] if rear else []
    slots += [([card_id(ally)], places) for ally, places in zip(allies.split(), ALLY_PLACES)]
    for number, (leader, places) in enumerate(zip(leaders.split(), LEADER_PLACES), 1):
        columns = {f"boss{number}": enemy_id(leader), f"boss{number}Positions": places} | columns
    leader_level = leader_level or level + 1
    row("fight", id=fight_id, unused1=name, **terrain_columns(field, climate), playerOrigin=PLAYER_ORIGIN,
        altOrigin=OPPONENT_ORIGIN, slotHeroes=[heroes for heroes, _ in slots],
        slotPositions=[places for _, places in slots], bossLevelMin=leader_level, bossLevelMax=leader_level,
        slotLevelMin=level, slotLevelMax=level + 1 + level // 10, **{"maxRounds": ROUND_LIMIT} | columns)


# A server adds the other side, or the level, to these.
fight(900, "竞技场", "plain", 1)
fight(901, "世界首领", "forest", 1, "南蛮战象", leader_level=30, maxRounds=5)
fight(902, "南蛮入侵", "forest", 0, "孟获", "蛮兵 蛮兵 蛮兵/黄巾弓手")
# A self fight ends when one of its first two units falls.
fight(903, "两军对垒", "plain", 10, "董卓", leader_level=40, boss2=card_id("刘备"), boss2Positions=[(4, 13)], maxRounds=30)

# The introduction. Its speeches belong to units by number: 6 of the first fight, 2 and 3 of the second and 2 of the
# third. sample/CMakeLists.txt records each with a seed in which they cast, or rise again.
fight(800, "虎牢关", "pass", 30, "吕布 华雄", "西凉铁骑 西凉铁骑", "刘备 张飞 关羽", leader_level=26, climate="loess")
fight(801, "长坂坡", "river", 30, "张辽 夏侯惇", allies="张飞 赵云", leader_level=34, climate="autumn")
fight(802, "赤壁", "cliffs", 30, "曹操 蔡瑁", allies="周瑜 黄盖 诸葛亮", leader_level=34, climate="dusk")
fight(803, "群英会", "plain", 30, "曹操 典韦", "夏侯渊", "孙策 孙尚香 关羽")

# The film plays only where a pack brings one.
for step in range(3):
    row("opening", id=step, playVideo=step == 0, fightFile=f"opening/fight_{800 + step}.bin", storyBefore=OPENING[step])
