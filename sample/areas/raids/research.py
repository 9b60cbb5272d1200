"""The technologies that the tent researches, for raids and against them."""

from ..items.catalogue import rounded
from ..items.ids import STONE, WOOD
from ..league.league import technology

ATTACK, DEFENCE = 1, 2


def raid_science(branch, slot, name, sign, ground, effect):
    technology(name, sign, ground, effect, 10,
               lambda level: dict(costAmount=rounded(500 * 1.6**level), upgradeValue=level + 1, upgradeHours=level + 1),
               branch=branch, tecType=slot, costType=WOOD if branch == ATTACK else STONE)


raid_science(ATTACK, 1, "利刃", "slash", "red", "掠夺时攻击和智谋提高{percent}")
raid_science(ATTACK, 2, "坚甲", "guard", "red", "掠夺时生命提高{percent}")
raid_science(ATTACK, 3, "疾行", "swift", "violet", "掠夺时爆发提高{percent}")
raid_science(DEFENCE, 1, "强弩", "arrows", "blue", "守城时攻击和智谋提高{percent}")
raid_science(DEFENCE, 2, "高垒", "guard", "blue", "守城时生命提高{percent}")
raid_science(DEFENCE, 3, "伏兵", "wave", "blue", "守城时爆发提高{percent}")
