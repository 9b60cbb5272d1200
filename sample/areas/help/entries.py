"""The help page's categories and their entries. A text is rich text: what stands in 【】 is stressed."""

from itertools import count

from art import BRONZE, Drawing, paint, rect, widgets
from packer import picture, row

CATEGORIES = {
    "新手入门": {
        "从哪里开始": "点击右下角的【征】字出兵征战，获得经验、银两和武将。不知该做什么时，跟着【任务】走即可。",
        "银两与元宝": "【银两】用于强化武将和装备，来自征战与征收。\n【元宝】用于招募武将、购买体力和唤醒工匠。\n"
                 "按住顶部的资源栏，可以查看准确的数目。",
        "体力": "每次征战都要消耗体力。体力随时间自行恢复，也可以用元宝购买，每日购买的次数随【贵宾等级】增加。",
        "等级礼包": "主公每升【5级】可打开一个礼包，直到30级。礼包可以打开时，会在资源栏下方闪光。",
    },
    "武将养成": {
        "招募武将": "在【酒馆】可以招募武将。集齐一名武将的武魂，也能在背包中合成他。",
        "强化与进阶": "消耗其他武将可以提升一名武将的等级。武将升到最高等级后，备齐材料即可【进阶】。",
        "武将技能": "武将达到一定等级会领悟新的技能，技能可以在【校场】继续升级。",
        "装备": "每名武将可以佩带武器、防具和辅助装备各一件，种类须与他相合。装备可在【铁匠铺】强化。",
    },
    "布阵征战": {
        "上阵武将": "每名上阵的武将都要占用【统御力】。主公升级或扩建兵营可以提高上限，能上阵的人数也随等级增加。",
        "兵种与地形": "各兵种的行动力与攻击距离不同，山林、河流会影响行军。让耐打的武将在前，弓手和谋士在后。",
        "关卡": "通过一关才能挑战下一关。获得【三星】的关卡可以扫荡，直接领取战利品。",
    },
    "城池经营": {
        "帅府": "【帅府】的等级决定能建造哪些建筑、各建几座，应当优先升级。",
        "木材与石料": "伐木场和采石场会不断产出，记得及时收取。仓库存满后请先升级【仓库】。",
        "工匠": "每座民居住着一名工匠。建造或升级之后工匠需要休息，多建民居可以同时开工。",
        "掠夺与防守": "可以掠夺其他主公的城池，获得木材和石料。修建箭塔、派武将驻守或开启【护盾】，能保住自己的积蓄。",
    },
    "联盟好友": {
        "联盟": "加入联盟后可以捐献资源、提升【联盟科技】，全体盟友都会受益。",
        "好友助战": "征战前可以邀请一位好友的武将助战。",
        "聊天与邮件": "点击左下角的聊天按钮即可发言。放不下的奖励会寄到【邮件】中，请及时查收。",
    },
}
STRESS = "{#00a3281a"

entry_ids = count(1)
for category, (name, entries) in enumerate(CATEGORIES.items()):
    normal, selected = (f"ui/layers/HelpLayer/category{category}{ending}.png" for ending in ("", "_chosen"))
    picture(normal, widgets.button(200, 56, "walnut", text=name))
    picture(selected, widgets.button(200, 56, "cinnabar", text=name))
    for title, body in entries.items():
        row("help", id=next(entry_ids), category=category, categoryPicture=normal, categoryPictureSelected=selected,
            titleText=title, bodyText=body.replace("【", STRESS).replace("】", "}"))

picture("ui/layers/HelpLayer/title.png",
        Drawing(24, 24, rect(0.5, 0.5, 23, 23, BRONZE, 6, edge=1), rect(2, 2, 20, 20, paint("indigo"), 4.5)))
