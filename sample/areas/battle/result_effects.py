"""The shows of victory, defeat and a new level, and the maid who cheers or weeps beside them."""

import math
import random

from art import (CREAM, GOLD, INK, Drawing, busts, circle, gradient, group, heads, label, line,
                 paint, path, polygon, rect, title, widgets, word)
from art.looks import look
from packer import Skeleton, atlas, pose

from ..city import opening
from ..missions import effects as claimed

WU = 2
ASH = gradient("#E4E8EC", "#A9B2BC", "#6B7480")


def ribbon(width, cloth, dark):
    tail = path("M70 36 H2 L24 70 L2 104 H84 V88 Z", dark, 2.4)
    band = f"M50 16 Q{width / 2} -6 {width - 50} 16 V90 Q{width / 2} 68 50 90 Z"
    trim = f"M56 23 Q{width / 2} 2 {width - 56} 23 M56 81 Q{width / 2} 60 {width - 56} 81"
    return Drawing(width, 108, tail, group(tail, x=width, scale=(-1, 1)), path(band, cloth, 2.4), line(trim, GOLD, 2))


def standard(cloth, torn=False):
    """Its pole's foot is the middle of the canvas, so that it turns about that."""
    fly = "L196 60 L212 72 L186 84 L204 104 L170 100 L160 122 L122 116" if torn else "Q222 64 236 104 Q180 126 122 112"
    return Drawing(240, 440, path(f"M122 28 Q170 12 226 36 {fly} Z", cloth, 2.4),
                   not torn and [line("M128 36 Q170 21 218 42 Q216 66 226 100 Q180 116 128 105", GOLD, 2),
                                 circle(170, 68, 23, CREAM, 1.6), label("王", 170, 68, 30, "#9C2618", bold=True)],
                   rect(116, 22, 8, 200, paint("wood"), 3, 2), path("M120 1 L128 22 H112 Z", paint("steel"), 2))


def rays():
    wedges = [polygon([(256, 256), *((256 + 256 * math.cos(angle + side), 256 + 256 * math.sin(angle + side))
                                     for side in (-0.11, 0.11))], "url(#sunburst)")
              for angle in (math.tau * index / 14 for index in range(14))]
    fade = ('<radialGradient id="sunburst" gradientUnits="userSpaceOnUse" cx="256" cy="256" r="250"><stop offset="0" '
            'stop-color="#FFF3C4" stop-opacity="0.9"/><stop offset="1" stop-color="#FFC02E" stop-opacity="0"/>'
            '</radialGradient>')
    return Drawing(512, 512, fade, wedges)


PARTS = atlas(
    "effect_hit/skeleton.atlas", rays=rays(), glow=widgets.glow(128), spark=widgets.spark(32),
    ribbon=ribbon(520, paint("cinnabar"), "#84200F"), grey_ribbon=ribbon(480, gradient("#5E6672", "#3B414B"), "#2A2E36"),
    standard=standard(paint("cinnabar")), torn_standard=standard(gradient("#77808C", "#4A515C"), torn=True),
    victory=title("大获全胜", 74), defeat=title("战斗失败", 66, ASH), promotion=title("恭喜升级", 68),
    helm=Drawing(160, 220, group(heads.head(look("general gilt goatee fierce", WU)), x=80, y=112, scale=1.5)), lord_level=word("主公等级", 34, edge=2.4),
    medal=widgets.disc(124, "lacquer"), tap=widgets.strip(220, 36).plus(label("点击空白处继续", 110, 18, 20)),
    notes=widgets.tray(380, 278).plus(label("新的成长", 190, 25, 20, "#FFDF8C"),
                                      line("M30 25 H138 M242 25 H350", widgets.DULL_BRONZE, 1.4)),
    **opening.REGIONS, **claimed.REGIONS)
opening.save_opening(PARTS)


def slammed(start, y, x=0):
    return (pose(0, x=x, y=y, scale=3, opacity=0), pose(start), pose(start + 0.18, scale=0.92, opacity=1),
            pose(start + 0.28, scale=1))


def unrolled(start, y):
    return pose(0, y=y, scale=(0, 1)), pose(start), pose(start + 0.2, scale=(1.08, 1)), pose(start + 0.3, scale=1)


def faded_in(start, y):
    return pose(0, y=y, opacity=0), pose(start), pose(start + 0.2, opacity=1)


def raise_standards(show, region, y, lean):
    for side in (-1, 1):
        show.part(f"standard{side}", region, pose(0, x=20 * side, y=y, scale=(side, 1), opacity=0), pose(0.1),
                  pose(0.4, turn=(lean + 6) * side, opacity=1), pose(0.55, turn=lean * side))


def burst(show, start, y):
    dice = random.Random(start)
    for index in range(14):
        angle, reach = math.tau * index / 14, dice.uniform(200, 330)
        show.part(f"spark{index}", "spark", pose(0, y=y, opacity=0), pose(start), pose(start + 0.02, opacity=1, scale=1.6),
                  pose(start + 0.7, x=reach * math.cos(angle), y=y + 0.7 * reach * math.sin(angle), scale=0.6, turn=120,
                       opacity=0))


TURN_SECONDS = 3
shine = Skeleton(PARTS)
shine.part("rays", "rays", pose(0, y=30, scale=1.5, opacity=0.7), pose(TURN_SECONDS, turn=360 / 14))
shine.part("glow", "glow", pose(0, y=30, scale=4, opacity=0.5), pose(TURN_SECONDS / 2, opacity=0.8),
           pose(TURN_SECONDS, opacity=0.5))
shine.save("effect_hit/effect_shengji_03_hit.json")

victory = Skeleton(PARTS)
victory.part("glow", "glow", pose(0, y=40, scale=0), pose(0.5, scale=5, opacity=0.8), pose(2, opacity=0.5))
raise_standards(victory, "standard", 0, 24)
victory.part("helm", "helm", *slammed(0.25, 120)).part("ribbon", "ribbon", *unrolled(0.15, 10))
victory.part("words", "victory", *slammed(0.5, 21))
burst(victory, 0.68, 26)
victory.save("effect_hit/effect_shengli_02_hit.json")

defeat = Skeleton(PARTS)
raise_standards(defeat, "torn_standard", 90, 40)
defeat.part("ribbon", "grey_ribbon", *unrolled(0.1, 100))
defeat.part("words", "defeat", *slammed(0.35, 114), pose(1), pose(1.15, turn=2, y=110), pose(1.6))
defeat.save("effect_hit/effect_shibai.json")

# The code writes the level at 70, 60 and lists its notes from y -30 down.
for number, with_notes in ((1, False), (2, True)):
    promotion = Skeleton(PARTS)
    if with_notes:
        promotion.part("notes", "notes", *faded_in(0.1, -127))
    promotion.part("ribbon", "ribbon", *unrolled(0, 54))
    promotion.part("caption", "lord_level", pose(0, x=-82, y=62, opacity=0), pose(0.2), pose(0.35, opacity=1))
    promotion.part("medal", "medal", *slammed(0.02, 59, 70)).part("words", "promotion", *slammed(0.3, 176))
    promotion.part("tap", "tap", *faded_in(1, -232 if with_notes else -60))
    burst(promotion, 0.3, 60)
    promotion.save(f"effect_hit/effect_shengji_0{number}_hit.json")

MAID_SCALE, MAID_X, NECK_Y = 2.3, 30, 118


def maid(name, mood, words):
    girl = look(f"robe buns fine pale in-pink round_fan {words}", WU)
    body = group(busts.GARBS["robe"](girl), busts.neck(girl), stroke=INK, stroke_width=2.2)
    parts = atlas(f"npc/{name}.atlas", body=Drawing(260, 150, group(body, x=130, y=-46, scale=MAID_SCALE)),
                  head=Drawing(280, 400, group(heads.head(girl, mood=mood), x=140, y=132, scale=MAID_SCALE)),
                  fan=Drawing(200, 440, group(busts.held_weapon(girl), x=100, y=190, scale=3)),
                  tear=Drawing(20, 28, path("M10 2 Q20 18 16 23 Q10 29 4 23 Q0 18 10 2 Z", "#BFE6FA", 1.6, "#2F5F93")),
                  spark=widgets.spark(32))
    return Skeleton(parts).part("body", "body", pose(0, x=MAID_X, y=68))


cheering = maid("girl_daxiao", "shout", "smiling")
cheering.part("head", "head", pose(0, x=MAID_X, y=NECK_Y, turn=-4), pose(0.3, y=NECK_Y + 6, turn=0),
              pose(0.6, y=NECK_Y, turn=4), pose(0.9, y=NECK_Y + 6, turn=0), pose(1.2, y=NECK_Y, turn=-4))
cheering.part("fan", "fan", pose(0, x=MAID_X + 96, y=24, turn=4), pose(0.6, turn=20), pose(1.2, turn=4))
for index, (x, y) in enumerate(((-66, 280), (130, 300))):
    cheering.part(f"spark{index}", "spark", pose(0, x=x, y=y, scale=0.6 + index), pose(0.6, scale=1.6 - index),
                  pose(1.2, scale=0.6 + index))
cheering.save("npc/girl_daxiao.json")

weeping = maid("girl_daku", "hurt", "worried")
weeping.part("head", "head", *(pose(0.15 * beat, x=MAID_X, y=NECK_Y - 4 * (beat % 2), turn=3) for beat in range(7)))
for side in (-1, 1):
    weeping.part(f"tear{side}", "tear", pose(0, x=MAID_X + 36 * side, y=NECK_Y + 42, scale=0.6),
                 pose(0.45, x=MAID_X + 62 * side, y=NECK_Y + 20, scale=1.1),
                 pose(0.9, x=MAID_X + 80 * side, y=NECK_Y - 50, opacity=0))
weeping.save("npc/girl_daku.json")

claimed.save_claimed(PARTS)
