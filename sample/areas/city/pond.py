"""The fish pond: its scene with the angler and the animals, the three baits, and the chest that a catch comes in."""

import math
import random

from art import (BRONZE, CREAM, GOLD, INK, LAND_INK, WHITE, Drawing, circle, ellipse, gradient, group, kit, line, paint,
                 path, polygon, radial, rect, rod, star)
from packer import Skeleton, atlas, picture, pose, screen

from .interior import HEIGHT, WIDTH, framed, sway

FOLDER = "FishingEffect"
SHORE = 176


def leaf(radius):
    return Drawing(2 * radius + 6, radius + 8, group(
        path(f"M0 0 L{radius * 0.95} {-radius * 0.3} A{radius} {radius} 0 1 0 {radius * 0.98} {radius * 0.18} Z",
             paint("leaf"), 2.6, LAND_INK),
        line("".join(f"M0 0 L{radius * 0.8 * math.cos(a):.1f} {radius * 0.8 * math.sin(a):.1f}" for a in range(1, 6)),
             "#44702F", 1.6, opacity=0.6), x=radius + 3, y=radius / 2 + 4, scale=(1, 0.5)))


def lotus():
    petal = path("M0 0 C-13 -10 -10 -28 0 -36 C10 -28 13 -10 0 0 Z", gradient("#F27FA0", "#FFF0F2"), 1.6, LAND_INK)
    return Drawing(80, 52, [group(petal, x=40, y=44, turn=turn) for turn in (-72, 72, -38, 38, 0)])


def reeds(x, y, dice):
    tips = [(dice.uniform(-30, 30), dice.uniform(60, 104)) for _ in range(7)]
    return group([[rod(f"M{dx / 3:.0f} 0 Q{dx / 3:.0f} {-h / 2:.0f} {dx:.0f} {-h:.0f}", "#6C9A48", 2.4, 1),
                   index % 2 == 0 and ellipse(dx, -h, 4, 11, paint("walnut"), 1.4)]
                  for index, (dx, h) in enumerate(tips)], x=x, y=y)


def backdrop():
    dice = random.Random(14)
    bank = f"M0 {SHORE - 40} Q240 {SHORE - 66} 480 {SHORE - 44} T960 {SHORE - 52} V{HEIGHT} H0 Z"
    water = f"M0 {SHORE + 14} Q200 {SHORE - 16} 460 {SHORE} T960 {SHORE - 8} V{HEIGHT} H0 Z"
    glints = "".join(f"M{dice.randrange(20, 920)} {dice.randrange(SHORE + 24, HEIGHT)} q12 -5 24 0 t24 0" for _ in range(26))
    pier = [[rect(x, 290, 13, 66, paint("walnut"), 3, 2), ellipse(x + 6, 356, 17, 5, None, 1.6, WHITE, opacity=0.6)]
            for x in (36, 136, 236)]
    planks = [polygon([(-10, 262), (256, 262), (276, 302), (-10, 302)], paint("wood"), 2.2, LAND_INK),
              line("".join(f"M{x} 262 l{x / 14:.0f} 40" for x in range(20, 250, 28)), LAND_INK, 1.2, opacity=0.5),
              rect(-10, 302, 286, 10, paint("walnut"), 2, 2)]
    return framed(rect(0, 0, WIDTH, HEIGHT, "#8DB8B4"), kit("login-landscape").at(0, -300),
                  path(bank, gradient("#BCCB7E", "#9FB766"), 2, LAND_INK), kit("building-08").at(700, 22, 1.25),
                  [kit("tree-pine").at(x, y, 1.15) for x, y in ((610, 66), (652, 78), (836, 62), (250, 58))],
                  kit("building-18").at(310, 76, 1.1), line(water, "#E6D39C", 18),
                  path(water, gradient("#8CC8C2", "#5AA3AC", "#3C8496"), 2, LAND_INK),
                  line(glints, WHITE, 2, opacity=0.35), pier, planks, reeds(920, 300, dice), reeds(40, 530, dice),
                  reeds(925, 535, dice), kit("item-wine").at(22, 226, 0.72))


def carp(colour):
    return Drawing(76, 34, path("M18 17 L2 4 Q8 17 2 30 Z", colour), path("M44 8 l-10 -7 v9 M44 26 l-10 7 v-9", colour),
                   path("M12 17 Q44 -2 74 17 Q44 36 12 17 Z", colour), ellipse(48, 16, 9, 5, CREAM, opacity=0.8))


def willow():
    """It hangs from the middle of its canvas."""
    leaves = [group(ellipse(0, 9, 3.6, 11, paint("leaf"), 1.1, LAND_INK), x=24, y=y, turn=32 * (-1) ** index)
              for index, y in enumerate(range(154, 280, 10))]
    return Drawing(48, 300, line("M24 150 V284", "#44702F", 2), leaves)


def ripple():
    return Drawing(100, 36, ellipse(50, 18, 47, 15, None, 2.4, WHITE))


def ripples(skeleton, x, y, seconds, name="ripple"):
    skeleton.part(name, "ripple", pose(0, x=x, y=y, scale=0.1), pose(seconds * 0.8, scale=1.1, opacity=0), pose(seconds))


def save_scene():
    """Its root is the middle of the screen."""
    scene = Skeleton(atlas(f"{FOLDER}/effect_diaoyujiemian.atlas", backdrop=backdrop(), leaf=leaf(44), lotus=lotus(),
                           red=carp("#E8623A"), gold=carp("#F7C544"), willow=willow(), ripple=ripple()))
    scene.part("backdrop", "backdrop", pose(0, y=HEIGHT / 2 - 320))
    for name, x, y, way in (("red", -40, -92, 300), ("gold", 330, 2, -280)):
        ahead = math.copysign(1, way)
        scene.part(name, name, pose(0, x=x, y=y, scale=(ahead, 1), opacity=0), pose(1.5, x=x + way * 0.2, opacity=0.75),
                   pose(6.5, x=x + way * 0.8, y=y - 18), pose(8, x=x + way, opacity=0))
    for index, (x, y, scale) in enumerate(((250, -66, 1.1), (330, -40, 0.8), (366, -92, 1), (-130, 22, 0.7),
                                           (-186, 12, 0.55), (-390, -130, 0.9))):
        scene.part(f"leaf{index}", "leaf", *sway(8, 2, index / 3, scale=scale, x=(x, 3), y=(y, 1.5)))
    for index, (x, y) in enumerate(((332, -20), (-384, -112))):
        scene.part(f"lotus{index}", "lotus", *sway(8, 2, index / 2, x=x, y=y, turn=(0, 4)))
    ripples(scene, 150, 16, 8)
    for index in range(6):
        scene.part(f"willow{index}", "willow", *sway(8, 3, index / 9, x=-452 + 27 * index, y=220, turn=(0, 5),
                                                     scale=1 - index * 0.09))
    scene.save(f"{FOLDER}/effect_diaoyujiemian.json")


def angler():
    straw = line("".join(f"M{x} 70 l{(x - 56) * 0.5:.0f} 44" for x in range(36, 78, 7)), "#8A6428", 1.3, opacity=0.7)
    return Drawing(130, 150, ellipse(58, 124, 46, 7, INK, opacity=0.25), rod("M62 114 H92 V136", "#2F5F93", 15, 2),
                   ellipse(97, 142, 11, 5, INK), path("M36 62 H78 L94 118 l-10 -4 l-8 8 l-9 -6 l-9 7 l-10 -7 l-9 6 "
                                                      "l-8 -7 l-12 3 Z", paint("roofThatch"), 2), straw,
                   rod("M70 82 L100 92", "#2F5F93", 12, 2), circle(106, 93, 7, paint("skin"), 1.8),
                   circle(62, 48, 22, paint("skin"), 2), path("M56 60 Q72 54 82 58 Q82 78 70 88 Q58 76 56 60 Z", WHITE, 1.6),
                   line("M68 47 q4 -4 8 0", INK, 2), ellipse(62, 54, 5, 3, "#F29A8A", opacity=0.6),
                   path("M12 40 L60 4 L112 38 Q62 48 12 40 Z", paint("roofThatch"), 2.2),
                   line("M60 5 L36 42 M60 5 L62 43 M60 5 L88 41", "#8A6428", 1.3))


def tackle(bend, tip_y, line_end):
    """Rod and line; the hand is the middle of the canvas."""
    return Drawing(560, 320, line(f"M530 {tip_y} L{line_end}", WHITE, 1.5),
                   rod(f"M262 168 Q{bend} 530 {tip_y}", "#D9B25E", 3.6, 1.4))


def save_anglers():
    """Both have their root in the angler's hand."""
    drop = Drawing(16, 22, path("M8 2 Q16 14 8 20 Q0 14 8 2 Z", "#D5F2FF", 1.2, "#1B5FA5"))
    bobber = Drawing(14, 30, rod("M7 3 V26", CREAM, 2, 1), ellipse(7, 18, 5, 7, paint("cinnabar"), 1.4))
    waiting = Skeleton(atlas(f"{FOLDER}/effect_diaoyu_01.atlas", angler=angler(), bobber=bobber, ripple=ripple(),
                             tackle=tackle("420 84", 74, "530 222")))
    ripples(waiting, 250, -78, 3)
    waiting.part("tackle", "tackle", *sway(3, 1, 0, turn=(0, 0.8)))
    waiting.part("bobber", "bobber", *sway(3, 1, 0, x=250, y=(-68, -3.5)))
    waiting.part("angler", "angler", *sway(3, 1, 0, x=-41, y=(18, 0.8)))
    waiting.save(f"{FOLDER}/effect_diaoyu_01.json")

    pulling = Skeleton(atlas(f"{FOLDER}/effect_diaoyu_02.atlas", angler=angler(), drop=drop, ripple=ripple(),
                             tackle=tackle("440 -30", 120, "530 232")))
    ripples(pulling, 250, -78, 0.6)
    pulling.part("tackle", "tackle", *sway(0.6, 2, 0, turn=(-2, 2.5)))
    pulling.part("angler", "angler", *sway(0.6, 2, 0, x=-43, y=18, turn=(-8, 3)))
    for index in range(7):
        side = (index - 3) * 20
        pulling.part(f"drop{index}", "drop", pose(0, x=250, y=-78, turn=side), pose(0.3, x=250 + side * 0.7, y=-abs(side) / 2),
                     pose(0.6, x=250 + side * 1.3, y=-70, opacity=0))
    pulling.save(f"{FOLDER}/effect_diaoyu_02.json")


def save_butterfly(name, colour, reach):
    wings = Drawing(36, 28, [group(path("M0 0 C4 -16 20 -14 15 -2 C20 10 4 14 0 2 Z", colour, 1.3), circle(9, -5, 2.4, CREAM),
                                   x=18, y=14, scale=(side, 1)) for side in (1, -1)], line("M18 7 V21", INK, 2.6))
    flight = Skeleton(atlas(f"{FOLDER}/{name}.atlas", wings=wings))
    angles = [math.tau * step / 48 for step in range(49)]
    flight.part("wings", "wings", *(pose(step / 8, x=reach * math.sin(angle), y=22 * math.sin(2 * angle),
                                         turn=30 * math.cos(angle), scale=(0.3 if step % 2 else 1, 1))
                                    for step, angle in enumerate(angles)))
    flight.save(f"{FOLDER}/{name}.json")


def save_frog(name, side, *poses):
    frog = Drawing(52, 42, [ellipse(x, 33, 9, 6, "#5C9A3C", 1.6) for x in (11, 41)], ellipse(26, 25, 17, 13, "#7DBE4E", 1.8),
                   [[circle(x, 12, 6.5, "#7DBE4E", 1.6), circle(x, 12, 3.8, WHITE), circle(x + 1, 12, 2, INK)]
                    for x in (18, 34)], line("M17 22 Q26 28 35 22", INK, 1.5))
    sitting = Skeleton(atlas(f"{FOLDER}/{name}.atlas", frog=frog, throat=Drawing(24, 16, ellipse(12, 8, 10, 6, CREAM, 1.2))))
    sitting.part("frog", "frog", pose(0, scale=(side, 1)), *poses)
    sitting.part("throat", "throat", *sway(4, 4, 0, y=-11, scale=(0.8, 0.3)), parent="frog")
    sitting.save(f"{FOLDER}/{name}.json")


def save_bird():
    body = Drawing(64, 30, path("M20 15 L2 8 L10 16 L2 24 Z", paint("indigo"), 1.4), path("M52 10 L63 14 L52 17 Z", GOLD, 1.2),
                   path("M14 16 Q34 4 46 6 Q58 10 52 18 Q36 30 14 16 Z", gradient("#33608F", "#33608F", CREAM), 1.6),
                   circle(48, 11, 1.6, WHITE))
    wing = Drawing(36, 56, path("M30 28 Q26 6 2 2 Q10 16 12 28 Z", "#5D8FBE", 1.4))
    flight = Skeleton(atlas(f"{FOLDER}/xiaoniao.atlas", body=body, wing=wing))
    flight.part("body", "body", pose(0, x=-260, opacity=0), pose(0.6, x=-200, y=-8, opacity=1), pose(3, x=40, y=-26),
                pose(5.4, x=280, y=4), pose(6, x=340, y=10, opacity=0), pose(9))
    flight.part("wing", "wing", *(pose(step / 6, scale=(1, -0.7 if step % 2 else 1)) for step in range(55)), parent="body")
    flight.save(f"{FOLDER}/xiaoniao.json")


save_scene()
save_anglers()
save_butterfly("hudie01", "#FFB545", 70)
save_butterfly("hudie02", "#D07BEE", -54)
save_frog("qingwa1", 1, pose(4))
save_frog("qingwa2", -1, pose(2.6), pose(2.8, scale=(-1.1, 0.8), y=-3), pose(3.05, scale=(-0.9, 1.15), y=34),
          pose(3.3, scale=(-1, 1), y=0), pose(4))
save_bird()


def chest(is_open):
    """Weed still hangs from it."""
    body = [ellipse(110, 176, 92, 12, INK, opacity=0.35), rect(26, 104, 168, 70, paint("redWood"), 6, 2.6)]
    bands = lambda top, height: [rect(x, top, 16, height, BRONZE, 2, 1.8) for x in (46, 158)]
    if is_open:
        lid = [path("M30 96 L18 30 Q110 4 202 30 L190 96 Z", paint("redWood"), 2.6),
               path("M42 92 L34 40 Q110 20 186 40 L178 92 Z", gradient("#7A1408", GOLD), 1.6),
               polygon([(34, 90), (186, 90), (194, 106), (26, 106)], "#FFF3B0", 2.2)]
    else:
        lid = [path("M24 108 V84 Q24 48 62 48 H158 Q196 48 196 84 V108 Z", paint("redWood"), 2.6), bands(49, 58),
               line("M70 58 H146", WHITE, 3, opacity=0.5), rod("M136 50 q10 16 0 30 t2 26", "#6C9A48", 5)]
    return Drawing(220, 192, body, bands(105, 68), lid, rect(22, 102, 176, 10, BRONZE, 3, 1.8), circle(110, 118, 17, BRONZE, 2),
                   path("M110 110 a4 4 0 0 1 3 7 l2 9 h-10 l2 -9 a4 4 0 0 1 3 -7", INK))


def spray(t):
    puffs = [(math.cos(index * math.tau / 9), math.sin(index * math.tau / 9)) for index in range(9)]
    return Drawing(128, 128, group([circle(64 + (12 + 32 * t) * x, 64 + (10 + 28 * t) * y, 19 - 8 * t, "#EAF9FF", 1.2, "#6FC3F5")
                                    for x, y in puffs], circle(64, 64, 26 * (1 - t), WHITE), opacity=1 - 0.7 * t))


def radiance(t):
    glints = [(index * 2.4, (t + index / 9) % 1) for index in range(9)]
    return Drawing(128, 128, group(star(64, 64, 62, 16, radial(CREAM + "E0", GOLD + "70", GOLD + "00"), points=12),
                                   turn=30 * t, about=(64, 64)),
                   [star(64 + 54 * far * math.cos(angle), 64 + 54 * far * math.sin(angle), 3, 0.7, WHITE, points=4,
                         opacity=1 - far) for angle, far in glints])


picture(f"{FOLDER}/box_1.png", chest(False))
# The catch hovers over the open chest, in the middle of the picture.
picture(f"{FOLDER}/box_2.png", Drawing(264, 560, chest(True).at(0, 330, 1.2)))
for frame in range(5):
    picture(f"{FOLDER}/smoke_{frame + 1}.png", spray(frame / 4))
for frame in range(18):
    picture(f"{FOLDER}/guangdian_{frame + 1}.png", radiance(frame / 18))


def hook(metal):
    return Drawing(72, 72, line("M44 0 V12", WHITE, 1.6), rod("M44 18 V46 Q44 64 29 64 Q14 64 14 44 l8 7", metal, 5, 1.8),
                   circle(44, 14, 5, None, 6, INK), circle(44, 14, 5, None, 2.8, metal),
                   rod("M34 28 q22 -2 18 7 t-16 5 t16 10", "#E8826A", 5, 1.4), star(16, 20, 9, 2, WHITE, points=4))


def net():
    mesh = "".join(f"M36 8 L{x} 62" for x in range(8, 66, 11)) + "M25 28 Q36 34 47 28 M16 45 Q36 55 56 45"
    return Drawing(72, 72, carp("#E8623A").centred(37, 50, 0.66, -14), line(mesh, INK, 3.4), line(mesh, "#F0D488", 1.6),
                   rod("M6 61 Q36 72 66 61", "#D9B25E", 3), circle(36, 8, 5, BRONZE, 1.6))


screen("""
950 slice image=clear size=960,640
951 close at=926,516 on=BuildCommonFrameLayerManager::ControlButtonCallBackCloseFrame
952 back at=34,516
955 place
956 place at=330,400
957 place at=770,350
958 place at=730,272
959 place at=846,246
961 place at=500,506
962 place at=230,318
989 light font=18 anchor=right align=right at=8,0
990 light font=18 left "后免费" at=12,0
991 light color=#9BF07A "本次免费" at=0,0
""")
for index, (name, drawing, handler) in enumerate((("银饵垂钓", hook("#CBD6DE"), "Silver"), ("金饵垂钓", hook("#F7C544"), "Gold"),
                                                  ("撒网捕捞", net(), "Net"))):
    x, button = 226 + 254 * index, 977 + 3 * index
    picture(f"{FOLDER}/bait_{index}.png", drawing)
    screen(f"""
{button} {"cinnabar" if index == 1 else "walnut"} size=232,100 at={x},112 on=FishBuilding::ControlButtonCallBackFishUse{handler}
  - sprite image={FOLDER}/bait_{index}.png at=50,52
  - label lettered font=24 "{name}" at=142,68
  - strip size=200,32 at=50%,-18
{button + 1} sprite image=silver scale=0.42 at={x - 4},98
{button + 2} gold left outline=ink,2 at={x + 18},98
{986 + index} place at={x},44""")
