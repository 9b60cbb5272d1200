"""The lessons that lead a new player: line-up and first stage, strengthening and equipment, the city and its tavern.

A step ends when the screen under its hole reports that the player has acted. The code knows some steps by number:
2 shows the dragging hand, 21 lets a hero's card open, 38 leaves a new building only its tick, and 14 and 27 follow
the first wins of stages 4 and 8.
"""

from art import BRONZE, GOLD, INK, Drawing, busts, circle, path, rect, widgets
from packer import picture, row

from ..combat.roster import BY_NAME
from .guides import FIRST_POINTER, tip

FOLDER = "ui/guide"
DOWN, UP = FIRST_POINTER, FIRST_POINTER + 1
ARROW = widgets.arrow().scaled(1.6).width
BUBBLE, ADVISER = f"{FOLDER}/bubble.png", f"{FOLDER}/adviser.png"
picture(BUBBLE, widgets.panel(400, 124))
picture(ADVISER, Drawing(116, 116, circle(58, 58, 56, BRONZE, 2), circle(58, 58, 51, "#2F5F93", 1.5),
                         busts.face(BY_NAME["诸葛亮"].appearance).centred(58, 56, 1)))


def spotlight(id, left, bottom, width, height):
    """A light shade with a window, so that the player still sees where he is."""
    top = 640 - bottom - height
    name = f"{FOLDER}/spot_{id}.png"
    picture(name, Drawing(960, 640,
                          path(f"M0 0 H960 V640 H0 Z M{left} {top} v{height} h{width} v{-height} Z", INK, opacity=0.4),
                          rect(left, top, width, height, None, 6, 4, GOLD)))
    return name


def lesson(*steps):
    """Each step is its id, its words, the centre and size of its hole, and maybe further cells. Gives the first id."""
    for (id, text, (x, y, width, height), *more), following in zip(steps, (*steps[1:], None)):
        left, bottom = x - width // 2, y - height // 2
        above = y < 400
        arrow_y = bottom + height + 24 if above else bottom - ARROW - 24
        words_x, words_y = 120 if x > 560 else 530, 330 if y < 260 else 150 if y > 400 else 400
        cells = dict(background=spotlight(id, left, bottom, width, height), framePicture=BUBBLE, frameX=words_x,
                     frameY=words_y, text=text, holeX=left, holeY=bottom, holeWidth=width, holeHeight=height,
                     pictures=(ADVISER, DOWN if above else UP), pictureX=(words_x - 104, round(x - ARROW / 2)),
                     pictureY=(words_y + 6, round(arrow_y)), nextStep=following and following[0])
        row("guide", id=id, **cells | (more[0] if more else {}))
    return steps[0][0]


BIG_BUTTON, CLOSE_PAGE = (884, 84, 104, 104), (925, 533, 56, 56)
MARCH, BUILD = (721, 141, 190, 66), (756, 43, 72, 78)
# Such a step waits for the line-up screen to open.
HIDDEN = dict(startHidden=1)
HEROES, FIRST_LISTED, SECOND_LISTED = (681, 43, 72, 78), (608, 330, 108, 140), (727, 330, 108, 140)

FIRST_STAGE = lesson(
    (1, "出征之前先点兵。请主公打开武将名册。", HEROES),
    (2, "有位义勇兵前来投效。把他横着拖进左边的阵中。", SECOND_LISTED, dict(frameX=530, frameY=20, pictureX=(426, 690), pictureY=(26, 420))),
    (3, "阵势已成，收起名册吧。", CLOSE_PAGE),
    (4, "黄巾贼就在涿郡，请主公下令出征！", BIG_BUTTON),
    (5, "这便是第一关。", (112, 184, 130, 110)),
    (6, "每战消耗体力，得胜便有经验和银两。", MARCH),
    (7, "将士们会自行厮杀，主公只管擂鼓开战！", BIG_BUTTON, HIDDEN))

STRENGTHENING = lesson(
    (15, "得胜归来，正好犒赏将士。打开武将名册。", HEROES),
    (16, "武将靠强化提升等级。", (250, 509, 132, 52)),
    (17, "先选出要强化的武将。", FIRST_LISTED),
    (18, "陪练和闲置的武将都可以当作材料。", (737, 66, 186, 54)),
    (19, "材料齐了，强化！", (483, 87, 110, 64)),
    (20, "果然更威风了。接下来为他披甲，先收起名册。", CLOSE_PAGE),
    (22, "再打开名册。", HEROES),
    (21, "点一下武将，就能看到他的详情。", FIRST_LISTED),
    (23, "防具一格还空着。", (319, 312, 80, 84)),
    (24, "这是刚得的铠甲，给他穿上。", (861, 337, 116, 58)),
    (25, "披挂整齐了。", (921, 537, 56, 56)),
    (26, "回到地图，乘胜追击。", CLOSE_PAGE),
    (28, "程远志正在大兴山下叫阵。", (245, 350, 130, 120)),
    (29, "达成右边的条件，还能多得两颗星。", MARCH),
    (30, "开战！", BIG_BUTTON, HIDDEN))

CITY = lesson(
    (33, "百姓为主公留出了一座城池，回去看看吧。", BIG_BUTTON),
    (34, "请主公入城！", (480, 170, 240, 76)),
    (36, "城中还很冷清，先添一座建筑。", BUILD),
    (37, "豪杰都爱往酒馆去，就建它。", (760, 312, 264, 168)),
    (38, "这块地正合适，动工吧。", (366, 316, 48, 48)),
    (39, "酒馆落成了，点它一下。", (346, 254, 76, 76)),
    (40, "进去坐坐。", (480, 174, 146, 64)),
    (42, "头一席酒不要钱，看看哪位豪杰会来。", (368, 122, 196, 64)))

tip(14, "后面的敌人越来越强。兵器和铠甲可以送到铁匠铺强化。")
tip(27, "集齐一章的星，就能打开地图上方的宝箱；满星的关卡还可以扫荡。")
tip(77, "遇到难关，不妨邀一位好友的武将助战。")
