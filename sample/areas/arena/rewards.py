"""What a place on the ladder pays each day. The server finds a band's goods in the award table."""

from packer import row

from ..items import ids
from ..items.catalogue import award

FIRST_AWARD = 950
# A newcomer joins below some forty lords.
BANDS = ((1, 1, 200, 50000), (2, 3, 150, 40000), (4, 10, 100, 30000), (11, 20, 60, 20000), (21, 30, 30, 10000),
         (31, -1, 10, 5000))

for id, (best, worst, gold, silver) in enumerate(BANDS):
    row("ladderReward", id=id, rankFrom=best, rankTo=worst, text=f"每日奖励 {gold}元宝，{silver}银两")
    award(FIRST_AWARD + id, {ids.GOLD: gold, ids.SILVER: silver})
