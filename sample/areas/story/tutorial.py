"""The lessons that lead a new player: line-up and first stage, strengthening and equipment, the city and its tavern,
and reinforcements.

A step ends when the screen under its hole reports that the player has acted. Classes/Rules/GuideSteps.h says what the
code does at some of them.
"""

from typing import NamedTuple

from art import GOLD, INK, Drawing, path, rect, widgets
from packer import picture, row, rule

from ..campaign import lands
from ..city import main_screen
from .guides import FIRST_POINTER, GO_ON, SHADE_OPACITY, adviser_beside, tip

FOLDER = "ui/guide"
# Where the arrow lies, seen from the hole: its picture, and the way to it.
ABOVE, BELOW, LEFT, RIGHT = ((FIRST_POINTER + n, way) for n, way in enumerate(((0, 1), (0, -1), (-1, 0), (1, 0))))
ARROW = widgets.arrow().scaled(1.6).width
# The arrow bobs this far towards the hole.
ARROW_GAP = 24
# By the lines of its words.
BUBBLES = {1: (f"{FOLDER}/bubble_low.png", 88), 2: (f"{FOLDER}/bubble.png", 116)}
for name, height in BUBBLES.values():
    picture(name, widgets.panel(400, height))

# The steps that the code knows.
DRAGGING, BAG_OPEN, HERO_CARD, FIRST_BUILDING = map(rule, (
    "kDraggingStep", "kBagStep", "kHeroCardStep", "kFirstBuildingStep"))
REINFORCEMENTS, REINFORCEMENT_DRAGGING, LAST_REINFORCEMENTS = map(rule, (
    "kFirstReinforcementStep", "kReinforcementDraggingStep", "kLastReinforcementStep"))


class Step(NamedTuple):
    id: int
    text: str  # two lines of at most 14 characters
    hole: tuple  # centre and size
    bubble: tuple  # lower left corner of one with two lines, clear of what the words are about
    arrow: tuple = ABOVE
    # Such a step waits for the line-up screen to open.
    hidden: bool = False
    # The hole is only to be looked at, and a button ends the step.
    only_shown: bool = False
    # Where the hero or the building is to be dragged.
    target: tuple = None


def box(x, y, width, height):
    return x - width // 2, y - height // 2, width, height


def spotlight(step):
    """A light shade with a window, so that the player still sees where he is."""
    windows = [(left, 640 - bottom - height, width, height)
               for left, bottom, width, height in (box(*each) for each in (step.hole, step.target) if each)]
    cuts = " ".join(f"M{left} {top} v{height} h{width} v{-height} Z" for left, top, width, height in windows)
    name = f"{FOLDER}/spot_{step.id}.png"
    picture(name, Drawing(960, 640, path(f"M0 0 H960 V640 H0 Z {cuts}", INK, opacity=SHADE_OPACITY),
                          *(rect(*window, None, 6, 4, GOLD) for window in windows)))
    return name


def pointer(place, side):
    (x, y, width, height), (arrow, (across, up)) = place, side
    reach = ARROW_GAP + ARROW / 2
    return (arrow, round(x + across * (width / 2 + reach) - ARROW / 2), round(y + up * (height / 2 + reach) - ARROW / 2))


def lesson(*steps):
    """Gives the first step's id."""
    for step, following in zip(steps, (*steps[1:], None)):
        x, y = step.bubble
        middle = y + BUBBLES[2][1] // 2
        bubble, height = BUBBLES[1 + step.text.count("\n")]
        figures = [adviser_beside(x, middle), pointer(step.hole, step.arrow)]
        if step.target:
            figures.append(pointer(step.target, LEFT if step.target[0] > step.hole[0] else ABOVE))
        if step.only_shown:
            ending = dict(buttonPicture=GO_ON, buttonX=x + 262, buttonY=y - 66)
        else:
            ending = dict(zip(("holeX", "holeY", "holeWidth", "holeHeight"), box(*step.hole)))
        row("guide", id=step.id, background=spotlight(step), text=step.text,
            framePicture=bubble, frameX=x, frameY=middle - height // 2,
            startHidden=int(step.hidden), nextStep=following and following.id, **ending,
            **dict(zip(("pictures", "pictureX", "pictureY"), zip(*figures))))
    return steps[0].id


BAG, HEROES, BUILD, MISSIONS = (
    (*main_screen.BUTTONS[icon], main_screen.BUTTON_WIDTH + 2, main_screen.BUTTON_HEIGHT + 2)
    for icon in ("bag", "hero", "build", "task"))
# Without the stamina below it.
BIG_BUTTON = (main_screen.RING_X, main_screen.RING_Y + 10, 120, 108)
CITY_GATE = (480, main_screen.GATE_Y, main_screen.GATE_WIDTH + 8, main_screen.GATE_HEIGHT + 4)
# With their names.
FIRST_STAGE_MARKER, SECOND_STAGE_MARKER = ((x + 2, y - 22, 140, 124) for x, y in lands.stages(lands.LANDS[0])[:2])
# The code scales and moves the pages, so their holes are measured. The tour names one that lies beside its button.
CLOSE_PAGE, MARCH = (925, 533, 60, 60), (721, 141, 190, 66)
FIRST_LISTED, SECOND_LISTED = (612, 333, 116, 156), (737, 333, 116, 156)
OVER_THE_BUTTONS, BESIDE_THE_BIG_BUTTON, UNDER_THE_ROSTER, UNDER_THE_STAGE = (400, 190), (400, 24), (540, 20), (204, 4)
# Clear of the button that skips the guide.
OVER_THE_PAGE = (278, 520)
# Where every new building appears. The first one leaves it, and so keeps it free for the next.
SITE, FIRST_PLACE = (346, 254, 92, 84), (230, 254, 92, 84)

FIRST_STAGE = lesson(
    Step(1, "出征之前先点兵。\n请主公打开武将名册。", HEROES, OVER_THE_BUTTONS),
    Step(DRAGGING, "有位义勇兵前来投效。\n把他横着拖进左边的阵中。", SECOND_LISTED, UNDER_THE_ROSTER),
    Step(3, "阵势已成，收起名册吧。", CLOSE_PAGE, UNDER_THE_ROSTER, LEFT),
    Step(4, "黄巾贼就在涿郡，\n请主公下令出征！", BIG_BUTTON, OVER_THE_BUTTONS),
    Step(5, "这便是第一关，点它一下。", FIRST_STAGE_MARKER, (330, 150)),
    Step(6, "出征要有体力，\n得胜便有经验和银两。", MARCH, UNDER_THE_STAGE, RIGHT),
    Step(7, "将士们会自行厮杀，\n主公只管擂鼓开战！", BIG_BUTTON, BESIDE_THE_BIG_BUTTON, hidden=True))

STRENGTHENING = lesson(
    Step(8, "战利品都收在背包里，\n请主公过目。", BAG, OVER_THE_BUTTONS),
    Step(BAG_OPEN, "陪练新兵是强化武将的材料。\n收起背包，这就去用。", CLOSE_PAGE, (330, 120), LEFT),
    Step(15, "打开武将名册。", HEROES, OVER_THE_BUTTONS),
    Step(16, "武将的等级靠强化来提升。", (250, 509, 140, 56), UNDER_THE_ROSTER, BELOW),
    Step(17, "先选出要强化的武将。", FIRST_LISTED, (120, 20), LEFT),
    Step(18, "再点“自动选择”来选材料：\n只取陪练和士卒，不动名将。", (737, 66, 190, 58), (120, 20)),
    Step(19, "材料齐了。\n花些银两，强化！", (483, 87, 116, 68), OVER_THE_PAGE),
    Step(20, "果然更威风了！回到阵容，\n接下来为他披甲。", (109, 509, 140, 56), UNDER_THE_ROSTER, BELOW),
    Step(HERO_CARD, "点一下武将，\n就能看到他的详情。", FIRST_LISTED, UNDER_THE_ROSTER),
    Step(23, "防具一格还空着，点它一下。", (319, 312, 88, 88), OVER_THE_PAGE, RIGHT),
    Step(24, "这是刚得的皮甲，给他穿上。", (861, 337, 120, 60), OVER_THE_PAGE, LEFT),
    Step(25, "穿好了。武器和宝物，\n日后也照此佩带。", (921, 537, 60, 60), OVER_THE_PAGE, LEFT),
    Step(26, "回到地图，乘胜追击。", CLOSE_PAGE, UNDER_THE_ROSTER, LEFT),
    Step(28, "程远志正在大兴山下叫阵。", SECOND_STAGE_MARKER, (470, 150), RIGHT),
    Step(29, "达成右边的条件，\n还能多得两颗星。", MARCH, UNDER_THE_STAGE, RIGHT),
    Step(30, "日后可以从左边请人助战。\n这一仗还用不着，开战！", BIG_BUTTON, BESIDE_THE_BIG_BUTTON, hidden=True))

CITY = lesson(
    Step(33, "百姓为主公留出了一座城池，\n回去看看吧。", BIG_BUTTON, (420, 330)),
    Step(34, "请主公入城！", CITY_GATE, (180, 330)),
    Step(35, "往后不知该做什么，\n就来看看任务。", MISSIONS, (230, 400), RIGHT),
    Step(43, "当前的任务，是建一座酒馆。\n点“前往”，这就去办。", (154, 140, 138, 48), (540, 12), RIGHT),
    Step(36, "新建筑都从“建造”里挑选。", BUILD, (250, 96)),
    Step(37, "豪杰都爱往酒馆去，就建它。", (760, 312, 268, 172), (300, 490)),
    Step(FIRST_BUILDING, "建筑要放在空地上。按住它，\n拖到左边的框里。", SITE, (330, 70), RIGHT, target=FIRST_PLACE),
    Step(44, "这块地正合适。\n点绿色的勾，动工吧。", (250, 316, 52, 52), (330, 70)),
    Step(39, "酒馆转眼就好。\n等它落成，点它一下。", (230, 254, 80, 80), (330, 90)),
    Step(40, "进去坐坐。", (480, 174, 150, 68), (220, 420), RIGHT),
    Step(42, "头一席酒不要钱。\n招来的豪杰，记得让他上阵。", (368, 122, 200, 68), (330, 470), LEFT))

# The code opens it in the first pause of the first stage, when that is fought again.
OVER_THE_FIELD = (300, 500)
lesson(
    Step(REINFORCEMENTS, "再战已通的关卡，每回合都得\n援军令，一令可调一员武将。", (146, 145, 284, 44), OVER_THE_FIELD, only_shown=True),
    Step(REINFORCEMENT_DRAGGING, "赵云愿助主公这一阵。\n把他拖到右边的绿格里。", (344, 58, 96, 112), OVER_THE_FIELD, LEFT,
         target=(864, 320, 188, 508)),
    Step(LAST_REINFORCEMENTS, "援军已经就位，继续战斗！", (610, 158, 158, 64), OVER_THE_FIELD))

FIGHT_AGAIN = tip("kStepBeforeReinforcements", "涿郡起兵还差一颗星。\n再去打一场，我教主公调遣援军。")
# These two follow the first wins of stages 4 and 8.
tip("kForgeTip", "后面的敌人越来越强。\n有了铁匠铺，就能强化武器和防具。")
tip("kStarsTip", "攒够星星，就能领取地图上方的武将。\n取得第三颗星的关卡还可以扫荡。")
# It follows a fight when a server asks for it.
tip("kFriendsTip", "遇到难关，\n开战之前不妨邀一位别家的武将助战。")
