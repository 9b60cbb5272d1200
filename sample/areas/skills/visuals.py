"""What skills and buffs look like: icons, effects, missiles and the cards of the great skills."""

from functools import cache
from itertools import count

from art import (GOLD, INK, WHITE, Drawing, circle, effects, group, kit, paint, radial, rect, skills, star,
                 widgets)
from packer import Skeleton, atlas, cells, picture, pose, property_list, row, sheet

BODY = 1
CELLS_OF_96 = 4
# At this scale a cell covers a unit's figure exactly.
FIGURE_SCALE = 0.75
# The star of a blow must not hide whom it hits.
BLOW_SCALE = 0.5
SHAKE = "skillEffect/shake2.plist"
SCREEN = (960, 640)
CARD_SECONDS = 1.2

# A skill's sign and ground (art/skills.py), and the effect on whom it hits (art/effects.py)
SKILLS = {
    "猛击": "burst red slash", "突刺": "thrust red thrust", "青龙斩": "slash green slash", "当阳怒吼": "roar red roar",
    "无双乱舞": "whirl red slash", "破甲": "broken red thrust", "连射": "arrows red volley",
    "百步穿杨": "target red volley",
    "火计": "fire red blaze", "火烧连营": "fire violet blaze", "落雷": "storm blue thunder", "水淹": "wave blue flood",
    "毒计": "skull violet", "离间": "rift violet curse", "封计": "seal blue curse", "落石": "rocks gold rubble",
    "急救": "heal green healing", "青囊": "gourd green healing", "续命": "lamp green revival", "鼓舞": "army gold",
    "铁壁": "guard gold", "贯穿": "thrust violet", "追击": "chase violet", "奇袭": "moon violet", "嗜血": "blood red",
    "刚烈": "counter red", "背水": "wave red", "龙魂": "rise gold", "仁德": "heart gold", "霸气": "crown gold",
    "山地战": "peaks green", "水战": "boat blue", "拒马": "stakes gold", "镇定": "balance blue", "武勇": "swords red",
    "睿智": "book blue", "体魄": "heart green", "迅捷": "swift violet",
}
# The loop on a unit in this state
STATES = {"震慑": effects.stunned, "破甲": effects.weakened, "燃烧": effects.burning, "泥泞": effects.mired,
          "中毒": effects.poisoned, "混乱": effects.confused, "封计": effects.sealed, "鼓舞": effects.inspired,
          "铁壁": effects.shielded, "背水": effects.inspired, "仁德": effects.aura, "霸气": effects.aura}
# The battlefield plays these by id.
FIXED_EFFECTS = {effects.casting: 77, effects.hit: 78, effects.rubble: 79, effects.critical: 102}
_effect_ids = count(1)


@cache
def effect(draw, loops):
    id = FIXED_EFFECTS.get(draw) or next(_effect_ids)
    path = f"buffEffect/{draw.__name__}.png"
    picture(path, cells(effects.frames(draw), 4))
    row("effect", id=id, file=path, attach=loops, placement=BODY, frameSize=CELLS_OF_96,
        scale=FIGURE_SCALE if loops else BLOW_SCALE if draw is effects.hit else 0.9,
        duration=1.0 if loops else 0.4 if draw is effects.hit else 0.6)
    return id


@cache
def skill_icon(name):
    sign, ground, *_ = SKILLS[name].split()
    path = f"ui/icon/skill/{sign}_{ground}.png"
    picture(path, skills.icon(sign, ground))
    return path


def impact(name):
    return effect(getattr(effects, SKILLS[name].split()[2]), False)


def state_columns(name, good, announced):
    """The cells of a lasting buff's row; an announced one floats its name when it is put on."""
    kind = "sheng" if good else "jiang"
    return dict(effectAnim=effect(STATES[name], True), description=f"{kind}|{name}|{kind}" if announced else "")


def area_icon(steps):
    path = f"ui/icon/area/{steps}.png"
    reach = range(-5, 6)
    squares = [rect(41.5 + 6.6 * x, 41.5 + 6.6 * y, 5.4, 5.4,
                    WHITE if x == y == 0 else "#FFD65A" if abs(x) + abs(y) <= steps else INK + "40")
               for x in reach for y in reach]
    picture(path, skills.framed("blue", squares))
    return path


@cache
def skill_card(name):
    """The animation behind a great skill's card: a wheel of rays, and the skill's sign flying in from both sides."""
    sign, ground, *_ = SKILLS[name].split()
    stem = f"cardEffect/{sign}_{ground}"
    rays = Drawing(640, 640, circle(320, 320, 220, paint("s" + ground.capitalize()), opacity=0.4),
                   star(320, 320, 320, 80, radial(WHITE, GOLD, GOLD + "00"), points=16, opacity=0.7))
    parts = atlas(f"{stem}.atlas", veil=Drawing(16, 16, rect(0, 0, 16, 16, INK, opacity=0.7)), rays=rays,
                  sign=Drawing(148, 148, skills.icon(sign, ground).centred(74, 74, 1.6)))
    x, y = SCREEN[0] / 2, SCREEN[1] / 2
    card = Skeleton(parts).part("veil", "veil", pose(0, x=x, y=y, scale=80))
    card.part("rays", "rays", pose(0, x=x, y=y), pose(0.2, scale=1.7, turn=8), pose(CARD_SECONDS, turn=40))
    for side in (-1, 1):
        card.part(f"sign{side}", "sign", pose(0, x=x + side * 560, y=y, turn=side * 40),
                  pose(0.2, x=x + side * 280, turn=side * 8),
                  pose(CARD_SECONDS, x=x + side * 300))
    card.save(f"{stem}.armature.json")
    return f"{stem}.json"


def card_animation(name, seconds, draw, size, count):
    sheet(f"cardEffect/{name}.plist",
          animations={f"{name}_animate": (seconds / count, effects.frames(draw, size, count))})


def glints(colour):
    """Lights that run round the card, which is shown at twice this size."""
    def on_edge(way):
        side, part = divmod(way % 1 * 4, 1)
        across = 2 * part - 1
        x, y = ((across, -1), (1, across), (-across, 1), (-1, -across))[int(side)]
        return 78 * x, 92 * y
    return lambda t: [[widgets.glow(36, colour).centred(*on_edge(way)), widgets.spark(26).centred(*on_edge(way))]
                      for way in (t / 2, t / 2 + 0.5)]


def flash(t):
    return group(circle(0, 0, 40 + 110 * t, radial(WHITE, GOLD + "00")),
                 star(0, 0, 60 + 100 * t, 8 + 16 * t, WHITE, points=8))


for fixed in FIXED_EFFECTS:
    effect(fixed, False)

picture("buffEffect/gongjian_01.png", Drawing(12, 48, group(effects.arrow(), x=6, y=24)))
for file, missile, size in (("ShiKuai_fly_01", effects.flying_stone, (32, 32)),
                            ("pugong_guangqiu", effects.light_ball, (48, 48)),
                            ("pugong_huoqiu", effects.fire_ball, (48, 48)), ("jianta_02", effects.beam, (64, 128)),
                            ("JianTaJianShi", effects.tower_bolt, (64, 128))):
    picture(f"buffEffect/{file}.png", cells(effects.frames(missile, size)))
picture("showEffect/sheng.png", kit("effect-up").scaled(0.5))
picture("showEffect/jiang.png", kit("effect-down").scaled(0.5))
property_list(SHAKE, {"type": 2, "attachTime": 0.0, "count": 3, "time": 0.08, "xlength": 12.0, "pre": 0.6})

card_animation("card_effect_bk", 0.2, flash, (320, 320), 4)
for file, colour in (("weiguo", "#6FC3F5"), ("shuguo", "#9BF07A"), ("wuguo", "#FF7A50"), ("qunying", "#FFD65A")):
    card_animation(f"{file}_kapai", CARD_SECONDS, glints(colour), (196, 224), 16)
# Wei and Wu share the first.
for file, cloth in (("weiguo_kapai_bk", "#45201A"), ("shuguo_kaipai_bk", "#174B36"), ("qunying_kapai_bk", "#51401F")):
    picture(f"cardEffect/{file}.png",
            Drawing(326, 382, rect(2, 2, 322, 378, paint("bronze"), 12, 2.4), rect(11, 11, 304, 360, cloth, 4, 2)))
