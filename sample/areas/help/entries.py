"""The help page's categories and their entries. A text is rich text: what stands in 【】 is stressed."""

from itertools import count

from art import BRONZE, Drawing, paint, rect, widgets
from packer import picture, row, rule, text

from ..activities.awards import FEAST_HOURS
from ..campaign.stages import BOSS_ENTRIES, CHEST_STARS
from ..city import buildings as city
from ..heroes.heroes import MAX_LEVEL_BY_EVOLUTION, SKILL_UNLOCK_LEVELS
from ..items.gifts import LEVEL_GIFTS
from ..items.supplies import STAMINA_CAP
from ..league.league import FOUNDING_GOLD
from ..player.levels import FIRST_SLOTS, LEVELS_WITH_NEW_SLOT

text(1918, "{#0055251d没有找到相关的条目，请换个词试试。}")

# A hero of the roster has at most so many skills.
MOST_SKILLS = 4


def listed(numbers):
    return "、".join(map(str, numbers))


def minutes(name):
    return f"{rule(name) / 60:g}分钟"


def activities_by_level():
    names = {}
    for name, level in (("天下排行", "kRankingLevel"), ("七星续灯", "kSaveStarLevel"), ("观星台", "kAstrologyLevel"),
                        ("名将商店", "kHeroStoreLevel"), ("招贤纳士", "kRecruitLevel"), ("八卦寻宝", "kGossipLevel"),
                        ("南蛮入侵", "kInvasionLevel")):
        names.setdefault(rule(level), []).append(name)
    first, *later = (f"{'和'.join(names[level])}{level}级" for level in sorted(names))
    return "，".join([f"{first}开放", *later])


def once_built(type):
    """The building's name, with the level of the hall that allows it."""
    kind = next(kind for kind in city.KINDS if kind.type == type)
    level = city.requirement(kind, 1)["requireLevel"]
    return f"【{kind.name}】" + (f"（帅府{level}级可建）" if level > 1 else "")


CATEGORIES = {
    "新手入门": {
        "从哪里开始": "点击右下角的【征】字出兵征战，获得经验、银两和物品。不知该做什么时，跟着【任务】走即可。",
        "银两与元宝": "【银两】用于强化武将和装备，来自征战、任务和帅府的征收。\n【元宝】用于招募武将、购买体力和唤醒工匠。\n"
                 "按住顶部的资源栏，可以查看准确的数目。",
        "体力": f"征战得胜才扣体力，战败不扣。体力随时间恢复到【{STAMINA_CAP}点】为止，也可以用元宝购买，"
              f"每日购买的次数随贵宾等级增加。{rule('kTeaHour')}点到{rule('kTeaEndHour')}点之间，还能去{once_built(city.PAVILION)}品茶。",
        "等级礼包": f"主公每升【{rule('kLevelsPerGift')}级】可打开一个礼包，直到{rule('kLevelsPerGift') * len(LEVEL_GIFTS)}级。"
                "礼包可以打开时，会在资源栏下方闪光。",
    },
    "武将养成": {
        "招募武将": f"在{once_built(city.TAVERN)}可以招募武将，头一次免费；每天{FEAST_HOURS.start}点到{FEAST_HOURS.stop}点"
                "另有一个阵营的盛宴。集齐武魂，也能在背包中合成他。",
        "强化武将": f"武将不会在战斗中升级，要在武将页的【强化】中花银两、用材料来提升。【陪练】是最好的材料；“自动选择”只取陪练和白色的士卒，不动名将，每个兵种也至少留下一人。武将最多比主公高{rule('kLevelsAbovePlayer')}级。",
        "武将进阶": f"名将升到满级（起初是{MAX_LEVEL_BY_EVOLUTION[0]}级）后可以【进阶】，"
                "需要另一名同名、同阶的满级武将和一些材料。进阶提高属性和等级上限，也多占统御。",
        "武将技能": f"武将在{listed(SKILL_UNLOCK_LEVELS[1:MOST_SKILLS])}级开启后续的技能。在{once_built(city.DRILL_GROUND)}"
                "可以升级技能：要花银两，并消耗会同一技能的武将，未必一次成功。",
        "装备": f"每名武将可以佩带武器、防具和宝物各一件，武器须合他的兵种。装备可在{once_built(city.SMITHY)}强化，"
              "强化等级不超过主公的等级。",
    },
    "布阵征战": {
        "上阵武将": f"起初可上阵{FIRST_SLOTS}名武将，主公到{listed(LEVELS_WITH_NEW_SLOT)}级时各多一名，同名的不能同时上阵。"
                "每人都要占用【统御】，主公升级或扩建兵营可以提高上限。",
        "兵种与地形": "各兵种的行动力与攻击距离不同，山林、河流会拖慢行军。敌人从左边来：让耐打的武将在左，弓手和谋士在右。",
        "关卡与星": f"通过一关、主公等级也够，才能挑战下一关；得胜常有陪练武将和材料。每关有三颗星，一章攒到{listed(CHEST_STARS)}颗时，可在地图上方各领一名武将。"
                f"每章的末关每日限胜{BOSS_ENTRIES}次。",
        "援军": "再战已通的关卡，敌人会更强，一次争取一颗星。回合之间可以花【援军令】，把没上阵的武将拖上战场。",
        "扫荡": f"取得【第三颗星】的关卡可以扫荡：照常花体力，不必战斗便得战利品。贵宾{rule('kVipLevelThatSweeps')}级起，通关即可扫荡。",
    },
    "城池经营": {
        "帅府": "【帅府】的等级决定能建造哪些建筑、各建几座、升到几级；帅府自己要等主公升级。每天记得来帅府征收银两。",
        "木材与石料": "伐木场和采石场会不断产出，存满便停工，记得及时收取。放不下时，请建造或升级【木仓】和【石仓】来存放。",
        "工匠": "每座民居住着一名工匠。建造和升级立即完成，之后工匠需要休息；多花元宝建民居，就能接连开工。"
              "有些建筑还要花【工匠精力】，它会自行恢复。",
        "掠夺": f"建起{once_built(city.TENT)}，先攻下五座山寨，把它升到{rule('kRaidTentLevel')}级，就能掠夺其他主公的木材和石料。",
        "防守": "箭塔和石塔要装填弹药才会还击，还可以各派一名武将驻守。在军帐开启【护盾】，别人便不能来犯；自己出兵则护盾解除。",
    },
    "擂台活动": {
        "擂台": f"在{once_built(city.ARENA)}挑战别家主公，胜了便夺其名次。无论胜负都得银两，获胜加倍，擂台等级越高给得越多；每日还可按名次领奖。每战添{minutes('kArenaSecondsPerChallenge')}【冷却】，积满{minutes('kArenaLockSeconds')}，就要等它走完，或花元宝清除。",
        "世界首领": f"首领每天【{rule('kFirstBossHour')}点】和【{rule('kSecondBossHour')}点】现身，从活动进入。各路主公合力讨伐，他倒下或退去后，犒赏按伤害随信送到。",
        "活动": f"签到奖励每日进城或出征归来时送到；{activities_by_level()}。",
        "日常任务": f"主公【{rule('kDailyMissionLevel')}级】起，任务中多出日常一页。做完便得活跃度，攒够可以打开宝箱，每天重新来过。",
    },
    "联盟好友": {
        "联盟": f"建起{once_built(city.BEACON)}就能加入联盟，或花{FOUNDING_GOLD}元宝自建一个。"
              "捐献银两或元宝可以提升【联盟科技】，全体盟友都会受益；所得的贡献可在联盟商店换取物品。",
        "好友助战": "开战之前，可以邀请一位好友或等级相近的主公，派他的主将助战。助战之后，他要歇一阵才能再来。",
        "聊天与信件": f"主公{rule('kChatLevel')}级起，点击左下角的聊天按钮即可发言。背包放不下的物品会寄到社交的【信件】中，请及时查收。",
    },
}
STRESS = "{#00a3281a"
# The page breaks a line wherever it is full.
LINE, LETTER, DIGIT = 429, 20, 11
NEVER_FIRST, MARKS = "，。、；：！？）", "【】"


def broken(body):
    """Ends a line earlier where the next would begin with a closing sign."""
    width = 0
    signs = []
    for sign in body:
        step = 0 if sign in MARKS else LETTER if ord(sign) > 255 else DIGIT
        if sign == "\n" or width + step > LINE:
            width = 0
            if sign in NEVER_FIRST:
                cut = len(signs) - 1
                while signs[cut] in NEVER_FIRST + MARKS:
                    cut -= 1
                signs.insert(cut, "\n")
                width = LETTER * sum(each not in MARKS for each in signs[cut + 1:])
        signs.append(sign)
        width += 0 if sign == "\n" else step
    return "".join(signs)


entry_ids = count(1)
for category, (name, entries) in enumerate(CATEGORIES.items()):
    normal, selected = (f"ui/layers/HelpLayer/category{category}{ending}.png" for ending in ("", "_chosen"))
    picture(normal, widgets.button(200, 50, "walnut", text=name))
    picture(selected, widgets.button(200, 50, "cinnabar", text=name))
    for title, body in entries.items():
        row("help", id=next(entry_ids), category=category, categoryPicture=normal, categoryPictureSelected=selected,
            titleText=title, bodyText=broken(body).replace("【", STRESS).replace("】", "}"))

picture("ui/layers/HelpLayer/title.png",
        Drawing(24, 24, rect(0.5, 0.5, 23, 23, BRONZE, 6, edge=1), rect(2, 2, 20, 20, paint("indigo"), 4.5)))
