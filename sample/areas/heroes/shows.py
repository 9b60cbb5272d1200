"""The effects of strengthening, evolution and raising a skill."""

import math

from art import Drawing, circle, kit, label, paint, radial, widgets
from packer import Skeleton, atlas, picture, pose

from .heroes import card_id, evolutions
from .roster import HEROES

# The evolution that reaches growth grade 6 is celebrated with two verses.
CELEBRATED_EVOLUTION = 2
PARTS = dict(
    glow=widgets.glow(160), spark=widgets.spark(40),
    ring=Drawing(200, 200, circle(100, 100, 100, radial(*["#FFE9A000"] * 5, "#FFF6DCF0", "#FFB54580", "#FFB54500"))))


def burst(skeleton, start, seconds, reach, x=0, y=0, sparks=10):
    """A flash, a widening ring and sparks that fly apart."""
    end, size = start + seconds, reach / 100
    skeleton.part("flash", "glow", pose(0, x=x, y=y, opacity=0, scale=size / 3), pose(start),
                  pose(start + seconds / 4, opacity=1, scale=1.6 * size), pose(end, opacity=0))
    skeleton.part("ring", "ring", pose(0, x=x, y=y, opacity=0, scale=size / 5), pose(start), pose(start + 0.03, opacity=1),
                  pose(end, opacity=0, scale=1.3 * size))
    for index in range(sparks):
        angle, far = math.tau * index / sparks, reach * (1.2 if index % 2 else 0.85)
        skeleton.part(f"spark{index}", "spark", pose(0, x=x, y=y, opacity=0), pose(start), pose(start + 0.03, opacity=1),
                      pose(end - seconds / 4, x=x + far * math.cos(angle), y=y + far * math.sin(angle), turn=90),
                      pose(end, opacity=0, scale=0.4))
    return skeleton


feeding = atlas("qinghuaeffect/effect_kapai.atlas", **PARTS)
burst(Skeleton(feeding), 0, 0.45, 55, sparks=6).save("qinghuaeffect/effect_xiaokuangkapai_start.json")
burst(Skeleton(feeding), 0, 0.7, 170, x=14, y=50, sparks=14).save("qinghuaeffect/effect_kapai_start.json")
comet = Skeleton(feeding)
for index in range(4):
    comet.part(f"tail{index}", "glow", pose(0, x=26 * index, scale=0.6 - 0.12 * index), pose(0.3, x=34 * index))
comet.part("head", "spark", pose(0, scale=1.4), pose(0.3, turn=180)).save("qinghuaeffect/effect_xiaokuangkapai_fly.json")

# The skeleton stands a little off the middle between the two cards.
MIDDLE, CARD_Y, CARD_REACH = -36, 28, 135
MEETING = 0.8
union = Skeleton(atlas("jinjieeffect/effect_kapaijinjie.atlas", **PARTS))
for side in (-1, 1):
    union.part(f"card{side}", "glow", pose(0, x=MIDDLE + side * CARD_REACH, y=CARD_Y, opacity=0, scale=(1.6, 2.2)),
               pose(0.4, opacity=1, scale=(2.2, 2.8)), pose(MEETING, x=MIDDLE, scale=1), pose(MEETING + 0.1, opacity=0))
burst(union, MEETING, 0.8, 230, MIDDLE, CARD_Y, sparks=18).save("jinjieeffect/effect_kapaijinjie.json")

LESSON = "ui/layers/SkillLayer/effect_jinengshengji"
lesson = atlas(f"{LESSON}/skeleton.atlas", smoke=kit("effect-smoke").scaled(2), **PARTS)
burst(Skeleton(lesson), 0, 0.6, 60, sparks=8).save(f"{LESSON}/effect_jinengshengji_chengong.json")
failure = Skeleton(lesson)
for index, (x, y) in enumerate(((-22, -16), (20, -20), (0, 6), (-18, 22), (24, 18))):
    failure.part(f"smoke{index}", "smoke", pose(0, x=x / 2, y=y / 2, opacity=0, scale=0.4),
                 pose(0.45, x=x, y=y, opacity=1, scale=1.2), pose(0.9, x=1.4 * x, y=y + 36, opacity=0, scale=1.6))
failure.save(f"{LESSON}/efffect_jinengshengji_shibai.json")


def verse(text, x):
    """A column of signs; the code lays the two verses nearly on each other, so each has its own margin."""
    return Drawing(x + 30, 220, [label(sign, x, 28 + 52 * index, 46, paint("goldText"), 3) for index, sign in enumerate(text)])


for hero in HEROES:
    if CELEBRATED_EVOLUTION in evolutions(hero):
        stem = f"ui/layers/SelectFirstHeroLayer/{card_id(hero.name, CELEBRATED_EVOLUTION)}"
        picture(f"{stem}_1.png", verse(hero.name, 30))
        picture(f"{stem}_2.png", verse("威震天下", 70))
