"""The activity centre's hall, and the hanging banner of each activity."""

from art import (BRONZE, CREAM, GOLD, INK, WHITE, Drawing, busts, circle, ellipse, emblems, goods, gradient, group, kit,
                 label, line, paint, path, rect, rod, title, weapons, widgets)
from packer import icon, in_words, picture, rule

from ..heroes.roster import BY_NAME

FOLDER = "ui/activity"
WIDTH, HEIGHT = 176, 448
# The scenes are drawn about their middle.
SCENE = (152, 240)
CLOTH = "M6 16 H170 V412 L88 442 L6 412 Z"


def bust(name, y, scale, x=0):
    return group(busts.bust(BY_NAME[name].appearance), x=x, y=y, scale=scale)


def ground(y, fill):
    return ellipse(0, y + 60, 150, 60, fill, 2)


def notice_board():
    def poster(x, y, width, height, turn):
        columns = "".join(f"M{x + column} {y + 12} v{height - 26}" for column in range(9, width - 4, 9))
        return group(rect(x, y, width, height, paint("paper"), 2, 1.6), line(columns, INK, 2, opacity=0.55,
                     stroke_dasharray="5 4"), circle(x + width - 10, y + height - 9, 6, emblems.SEAL_RED),
                     turn=turn, about=(x + width / 2, y))

    return [ground(84, paint("sand")), [rect(x, -50, 11, 150, paint("redWood"), 2, 2) for x in (-58, 47)],
            rect(-62, -40, 124, 100, paint("wood"), 3, 2.2), poster(-54, -30, 58, 80, -3), poster(9, -26, 45, 62, 4),
            path("M-74 -50 Q-52 -54 -42 -82 H42 Q52 -54 74 -50 Q70 -38 58 -38 H-58 Q-70 -38 -74 -50 Z",
                 paint("roofSlate"), 2.2), rect(-48, -88, 96, 9, BRONZE, 4, 1.8)]


def podium():
    steps = [[rect(x - 24, top, 48, 122 - top, paint("stone"), 3, 2), circle(x, top + 24, 16, colour, 1.8),
              label(sign, x, top + 24, 20, edge=1.5, bold=True)]
             for x, top, sign, colour in ((-48, 54, "2", paint("steel")), (48, 72, "3", paint("roofBrown")),
                                          (0, 30, "1", paint("cinnabar")))]
    gold = paint("roofGold")
    return [steps, rod("M-34 -62 Q-62 -64 -52 -38 Q-46 -26 -28 -24 M34 -62 Q62 -64 52 -38 Q46 -26 28 -24", GOLD, 5),
            path("M-8 -8 L-10 14 L-24 20 V30 H24 V20 L10 14 L8 -8 Z", gold, 2.2),
            path("M-38 -74 H38 Q40 -14 0 -4 Q-40 -14 -38 -74 Z", gold, 2.4), rect(-42, -80, 84, 9, BRONZE, 4, 2),
            widgets.rating_star(True, 38).centred(0, -43), widgets.spark(30).centred(44, -90)]


def calendar():
    days = [(-39 + 26 * (day % 4), -8 + 28 * (day // 4)) for day in range(12)]
    return [rect(-58, -72, 120, 152, INK, 8, opacity=0.3), rect(-60, -78, 120, 152, paint("paper"), 8, 2.4),
            path("M-60 -34 V-70 Q-60 -78 -52 -78 H52 Q60 -78 60 -70 V-34 Z", paint("cinnabar"), 2.4),
            label("正月", 0, -53, 26, edge=1.5), [rod(f"M{x} -90 v18", GOLD, 5) for x in (-38, 38)],
            [rect(x - 10, y - 11, 20, 22, paint("paperIn"), 3, 1, "#B48A50") for x, y in days],
            [line(f"M{x - 6} {y} l5 6 l9 -13", emblems.SEAL_RED, 3.4) for x, y in days[:6]],
            widgets.tick_disc(62).centred(42, 74)]


def dipper():
    places = [(48 - 96 * across, -98 + 150 * along) for along, across in emblems.DIPPER]
    return [group(emblems.stars(*SCENE, 40), x=-76, y=-120),
            line("M" + " L".join(f"{x:.0f} {y:.0f}" for x, y in places), GOLD, 2, opacity=0.7),
            [[widgets.glow(52).centred(x, y), widgets.rating_star(True, 26).centred(x, y)] for x, y in places],
            ground(100, "#141A38"), emblems.lantern(-48, 72, 0.9), emblems.lantern(52, 80, 0.7)]


def armillary():
    rings = [group(ellipse(0, 0, 56, flat, None, 8.5), ellipse(0, 0, 56, flat, None, 5, GOLD), y=-4, turn=turn)
             for flat, turn in ((56, 0), (20, -28), (20, 62))]
    return [group(emblems.stars(*SCENE, 34, 2), x=-76, y=-120), emblems.crescent(46, -92, 17), ground(98, "#2A1745"),
            path("M-7 52 L-12 84 L-38 98 V108 H38 V98 L12 84 L7 52 Z", BRONZE, 2.2),
            widgets.glow(110, "#BFE6FF").centred(0, -4), circle(0, -4, 19, paint("q3"), 2), rings,
            widgets.spark(26).centred(-50, -78)]


def stall():
    stripes = [path(f"M{-54 + 18 * index} -84 h18 L{-48 + 24 * index} -44 q-12 20 -24 0 Z",
                    paint("cinnabar") if index % 2 else CREAM, 1.8) for index in range(6)]
    cards = [group(rect(-22, -31, 44, 62, paint("q4"), 4, 2), busts.face(BY_NAME[name].appearance).centred(0, 0, 0.48),
                   x=x, y=12, turn=x / 5) for name, x in (("吕布", -28), ("赵云", 28))]
    return [ground(90, paint("sand")), [rect(x, -50, 8, 110, paint("redWood"), 2, 2) for x in (-64, 56)], stripes, cards,
            rect(-66, 52, 132, 52, paint("wood"), 3, 2.2), rect(-72, 44, 144, 11, paint("walnut"), 3, 2),
            [kit("res-gold").centred(x, y, 1.4) for x, y in ((-24, 88), (24, 88), (0, 72))]]


def sage():
    return [circle(34, -66, 34, "#FFE9A0", opacity=0.8), kit("bamboo").at(-84, -122), bust("诸葛亮", 24, 1.16),
            group(weapons.fan(), x=44, y=112, scale=2.1, turn=8)]


def chieftain():
    return [[emblems.flame(x, y, scale) for x, y, scale in ((-44, 60, 3.4), (48, 50, 3.8), (4, 10, 3))],
            group(weapons.axe(), x=-46, y=40, scale=2.6, turn=-8), bust("孟获", 36, 1.04, 6)]


def parcel():
    return [goods.present("礼").centred(0, -14, 2), group(rect(-58, -19, 116, 38, paint("paper"), 6, 2),
            label("＊＊＊＊", 0, 0, 24, "#A3281A", bold=True), y=80, turn=-5), widgets.spark(30).centred(54, -84),
            widgets.spark(22).centred(-56, -66)]


def banner(name, motto, light, dark, scene):
    width, height = SCENE
    window = Drawing(width, height, rect(0, 0, width, height, gradient(light, dark)),
                     emblems.rays(width / 2, height / 2 - 14, 190, opacity=0.09), group(scene, x=width / 2, y=height / 2))
    return Drawing(WIDTH, HEIGHT, group(path(CLOTH, INK), x=2, y=5, opacity=0.4),
                   path(CLOTH, gradient(light, dark, dark), 2.2), path(CLOTH, INK, opacity=0.22),
                   line("M12 280 V408 L88 435 L164 408 V280", GOLD, 1.5, opacity=0.75), window.clipped(12, 28),
                   rect(12, 28, width, height, None, 3, 5), rect(12, 28, width, height, None, 3, 2.4, GOLD),
                   title(name, 34).centred(88, 302), label(motto, 88, 340, 17, "#FFE7B0", 1.2),
                   rect(1, 8, 174, 13, BRONZE, 6.5, 2), line("M10 12 H166", WHITE, 1.6, opacity=0.6))


# The ids of the normal and the pressed picture, the words, the two colours of the silk, and the scene.
BANNERS = (
    (2481, 2508, "活动公告", "城中新事早知道", "#8FC3D9", "#2F5F93", notice_board()),
    (2482, 2509, "天下排行", "上榜每日领赏", "#EC6A45", "#8E2114", podium()),
    (2483, 2510, "世界首领", "群雄合力讨伐", "#B7A46A", "#4A3A22", bust("南蛮战象", 16, 1.26)),
    (2484, 2511, "每月签到", "天天都有好礼", "#7FCB9C", "#1D6146", calendar()),
    (2487, 2514, "七星续灯", f"{in_words(rule('kStarsInRow'))}日点亮得宝物", "#2C4A86", "#101C3A", dipper()),
    (2488, 2515, "观星台", "占星收集碎片", "#8A55BE", "#35195C", armillary()),
    (2489, 2516, "名将商店", "名将明码标价", "#F2B84B", "#9A5416", stall()),
    (2486, 2513, "招贤纳士", "名将举荐同袍", "#9CCFC4", "#27696B", sage()),
    (2493, 2517, "八卦寻宝", f"每日{in_words(rule('kGossipCards'))}选{in_words(rule('kGossipPicks'))}", "#7C93A6", "#27394A", emblems.trigrams(146).centred(0, 0)),
    (2485, 2512, "南蛮入侵", "平乱可得武将", "#6C9A48", "#233F1C", chieftain()),
    (2586, 2587, "礼包兑换", "凭码领取礼包", "#F08FA0", "#8E2446", parcel()),
)
for normal, pressed, *look in BANNERS:
    drawing = banner(*look)
    icon(normal, f"{FOLDER}/banner_{normal}.png", drawing)
    icon(pressed, f"{FOLDER}/banner_{pressed}.png", drawing.plus(path(CLOTH, INK, opacity=0.3)))

# The wall that the banners hang on, below its beam.
HALL = (880, 502)
lattice = "".join(f"M{x} 50 l452 452 M{x + 452} 50 l-452 452" for x in range(-452, 880, 44))
# Banners that don't fit pass behind the posts, which stand beside the strip.
picture(f"{FOLDER}/hall.png", Drawing(
    *HALL, rect(0, 20, 880, 482, gradient("#2B120E", "#55291E", "#2B120E")), line(lattice, GOLD, 1, opacity=0.08),
    [[rect(x, 44, 16, 470, paint("redWood"), 0, 2), rect(edge, 44, 3, 470, BRONZE, 0, 1)]
     for x, edge in ((-6, 6), (867, 867))],
    rect(-4, 4, 888, 42, paint("redWood"), 0, 2), [rect(-4, y, 888, 5, BRONZE, 0, 1.4) for y in (2, 43)],
    [line(f"M{x} 32 v-15 h22 v15 h-14 v-8 h7", GOLD, 1.8, opacity=0.5) for x in range(268, 880, 36)]))
