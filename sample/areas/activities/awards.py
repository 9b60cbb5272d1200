"""What signing in, inviting, sharing and a day's activity pay, and the tavern's faction feasts."""

from art import widgets
from packer import picture, row, rule

from ..city.draws import FIRST_FACTION_DRAW
from ..common.conditions import condition, mask
from ..heroes.heroes import card_id
from ..items import ids
from ..items.cards import FACTIONS
from ..items.catalogue import award

DAILY, INVITATION, MONTHLY, FEAST = map(rule, ("kDailySignIn", "kInvitation", "kMonthlySignIn", "kTavernFeast"))
FIRST_ACTIVITY_CHEST, FIRST_SHARE, FIRST_SIGN_AWARD = 2, rule("kFirstShareAward"), 700
FIRST_MONTH_ROW, FIRST_INVITATION_ROW, FIRST_FEAST_ROW = 10, 100, 117
FIRST_RECEIVED_FLAG = 1400
INVITED_FRIENDS, INVITED_AT_LEVEL_30, INVITED_AT_LEVEL_50 = 103, 38, 39
DAYS_SIGNED_IN_THIS_MONTH = rule("kDaysSignedInThisMonth")
FEAST_HOURS = range(12, 23)

for id, bundle in enumerate(({ids.SILVER: 3000, ids.RECRUIT: 2}, {ids.SILVER: 5000, ids.HERB: 1},
                             {ids.GOLD: 10, ids.BUN: 2}, {ids.GOLD: 20, ids.VETERAN: 1},
                             {ids.GOLD: 30, ids.MANUAL: 1, ids.BLUE_SOUL: 1}), FIRST_ACTIVITY_CHEST):
    award(id, bundle)
for id, bundle in enumerate(({ids.GOLD: 20}, {ids.SILVER: 3000}, {ids.GOLD: 10}, {ids.SILVER: 5000}), FIRST_SHARE):
    award(id, bundle)


def sign_award(id, name, kind, bundle, when, card=None, **cells):
    row("signAward", id=id, name=name, kind=kind, award=award(FIRST_SIGN_AWARD + id, bundle, card=card), condition=when,
        **cells)


def once(id, name, kind, bundle, **tests):
    """The server clears the flags of the login awards every night."""
    flag = FIRST_RECEIVED_FLAG + id
    sign_award(id, name, kind, bundle, condition(forbiddenFlags0=flag, **tests), receivedFlag=flag)


WEEKDAY_GIFTS = (ids.WINE, ids.IRON, ids.SILK, ids.HERB, ids.TIMBER, ids.MASONRY, ids.WOOD_CHEST)
for weekday, gift in enumerate(WEEKDAY_GIFTS):
    bundle = {ids.SILVER: 3000, ids.GOLD: 10, ids.RECRUIT: 1, gift: 1}
    once(weekday, f"周{'日一二三四五六'[weekday]}登录", DAILY, bundle, weekdayMask=mask([weekday]))

MONTH_GIFTS = ((ids.SILVER, 5000), (ids.HERB, 2), (ids.GOLD, 20), (ids.VETERAN, 1), (ids.BLUE_SOUL, 2))
MONTH_HIGHLIGHTS = {7: ids.PAIRS_GAME, 10: card_id("小乔"), 14: ids.KITE_GAME, 20: ids.LACQUER_CHEST, 25: ids.TALLY,
                    28: card_id("黄忠")}
for day in range(1, 32):
    item, count = (MONTH_HIGHLIGHTS[day], 1) if day in MONTH_HIGHLIGHTS else MONTH_GIFTS[(day - 1) % len(MONTH_GIFTS)]
    row("monthDay", id=day, day=day, itemId=item, itemCount=count, showDetails=item > ids.BUILDER_STRENGTH)
    once(FIRST_MONTH_ROW + day, f"本月第{day}次签到", MONTHLY, {item: count}, exDataIndex0=DAYS_SIGNED_IN_THIS_MONTH,
         exDataMin0=day - 1, exDataMax0=day - 1)

INVITATIONS = (("邀请{}位好友", INVITED_FRIENDS, 1, {ids.GOLD: 50, ids.SILVER: 10000}),
               ("邀请{}位好友", INVITED_FRIENDS, 5, {ids.GOLD: 150, ids.LACQUER_CHEST: 1}),
               ("{}位好友升到30级", INVITED_AT_LEVEL_30, 1, {ids.GOLD: 200, ids.TALLY: 1}),
               ("{}位好友升到50级", INVITED_AT_LEVEL_50, 3, {ids.GOLD: 500, ids.VIOLET_CHEST: 1}))
for id, (name, counter, needed, bundle) in enumerate(INVITATIONS, FIRST_INVITATION_ROW):
    once(id, name.format(needed), INVITATION, bundle, exDataIndex0=counter, exDataMin0=needed)

# A feast is announced all day and served from noon.
for faction, weekdays in enumerate(((1, 5), (2, 6), (3, 0), (4,))):
    icon = f"ui/icon/feast_{faction}.png"
    picture(icon, widgets.banner(faction))
    sign_award(FIRST_FEAST_ROW + faction, f"{FACTIONS[faction]}盛宴", FEAST, {},
               condition(weekdayMask=mask(weekdays), hourMask=mask(FEAST_HOURS)), card=FIRST_FACTION_DRAW + faction,
               showCondition=condition(weekdayMask=mask(weekdays)), icon=icon)

# The rankings pay daily: the first, the next two, the first ten, and all others.
for id, bundle in enumerate(({ids.GOLD: 30, ids.SILVER: 10000, ids.WOOD_CHEST: 1}, {ids.GOLD: 20, ids.SILVER: 6000},
                             {ids.GOLD: 10, ids.SILVER: 4000}, {ids.SILVER: 2000}), 6600):
    award(id, bundle)
