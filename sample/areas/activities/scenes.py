"""The pictures of the activities' pages."""

from art import (BRONZE, GOLD, INK, WHITE, Drawing, circle, ellipse, emblems, goods, gradient, group, kit, label,
                 line, paint, path, radial, rect, star, title, vistas, weapons, widgets)
from art.emblems import framed, ridge
from packer import icon, in_words, layout, picture, rule, screen

from ..city.draws import STAR_PRICES
from ..heroes import portraits
from .banners import FOLDER, bust

WIDE, HIGH = 644, 290


def save(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def headline(text, x=322, y=40):
    return title(text, 36).centred(x, y)


# Notices: each is as wide as the list's window, which shows ten points less than two cells. Ten are free at either end
# of a cell, so that two notices are whole at the top of the list and at its end.
def notice(name, heading, lines, light, dark, *things):
    scene = framed(620, 160, rect(0, 0, 620, 160, gradient(light, dark, towards=(1, 0.3))),
                   emblems.rays(100, 85, 700, 16, opacity=0.08), things, title(heading, 40).at(196, 16),
                   [label(text, 204, 98 + 32 * index, 22, edge=2, anchor="start") for index, text in enumerate(lines)])
    save(f"notice_{name}", Drawing(640, 180, scene.at(20, 10)))


notice("gift", "开服大礼", ("在“礼包兑换”输入 TAOYUAN", "即得元宝、银两与杜康酒"), "#EC6A45", "#8E2114",
       goods.present("礼").centred(100, 82, 1.7), kit("res-gold").centred(40, 132, 1.5),
       kit("res-silver").centred(158, 136, 1.3))
notice("stars", "七星续灯", (f"连续{in_words(rule('kStarsInRow'))}日点亮星灯", "必得名将或稀世宝物"), "#33508F", "#101C3A", emblems.stars(620, 170, 70),
       emblems.lantern(62, 92, 1.5), emblems.lantern(138, 72, 1.2), emblems.crescent(560, 44, 20))
notice("lore", "名将列传", ("温酒斩华雄，千里走单骑", "读懂他们，方能用好他们"), "#5FA97C", "#174B36", bust("关羽", 88, 1, 100))

# Recruiting
save("recruit", framed(
    WIDE, HIGH, rect(0, 0, WIDE, HIGH, gradient("#BFE0D8", "#F4EBC8")), circle(540, 60, 40, "#FFE9A0"),
    ridge(WIDE, HIGH, 110, "#8DB5A6", 4), ridge(WIDE, HIGH, 190, paint("leaf"), 3, 5), kit("building-08").at(274, 168),
    kit("tree-pine").at(14, 130, 1.9), kit("tree-pine").at(548, 140, 1.8), headline("招贤纳士")))
save("joined", emblems.seal("来投", 96, 72, 26))

# Seven stars
STAR_PLACES = [(round(78 + 480 * x), round(84 + 160 * y)) for x, y in emblems.DIPPER]
save("sky", framed(
    WIDE, HIGH, rect(0, 0, WIDE, HIGH, emblems.NIGHT), emblems.stars(WIDE, HIGH, 130), emblems.crescent(590, 44, 20),
    ridge(WIDE, HIGH, 256, "#141A38", 6), line("M" + " L".join(f"{x} {y}" for x, y in STAR_PLACES), GOLD, 2.5,
                                               opacity=0.6, stroke_dasharray="2 7"), headline("七星续灯"),
    [label(f"第{day}日", x, y + (62 if day == "七" else 42), 18, "#FFE7B0", 2)
     for day, (x, y) in zip("一二三四五六七", STAR_PLACES)]))
save("star", widgets.glow(96).plus(widgets.rating_star(True, 54).centred(48, 47)))
save("star_chest", widgets.quality_tile(5).plus(kit("item-chest3").centred(46, 46)))
# The sky's lower left corner is at (24, 146) of the page.
*lamps, chest = [f"at={24 + x},{146 + HIGH - y}" for x, y in STAR_PLACES]
stars = "\n".join(f"    star_{index} sprite image={FOLDER}/star.png {place}" for index, place in enumerate(lamps))
layout(f"""
ui/Activity_SevenStar.json
  root place origin size=692,452
    - sprite image={FOLDER}/sky.png at=24,146 anchor=bottom-left
{stars}
    itembk sprite image={FOLDER}/star_chest.png {chest}
    - inset size=440,112 at=24,26 anchor=bottom-left
    jieshao body paragraph size=412,92 at=38,126
    - caption right "已点亮" at=580,116
    count stress left font=26 at=588,116
    juxing cinnabar "点 灯" size=180,64 font=28 at=572,58
""")

# The invasion
save("invasion", framed(
    WIDE, HIGH, rect(0, 0, WIDE, HIGH, gradient("#7A2A1C", "#E58A3C", "#F6CF6E")), circle(250, 150, 60, "#FFE9A0"),
    ridge(WIDE, HIGH, 130, "#5A5A2E", 5, 3), [kit("tree-pine").at(x, y, 1.5) for x, y in ((4, 96), (70, 110), (330, 100))],
    ridge(WIDE, HIGH, 200, "#3F6A2C", 3, 8), portraits.figure("南蛮战象").centred(190, 180, 1.9),
    [portraits.figure("蛮兵").centred(x, y, 1.2) for x, y in ((66, 226), (300, 218), (366, 236))],
    emblems.flame(606, 230, 4), emblems.flame(440, 270, 3), group(weapons.axe(), x=428, y=220, scale=3.4, turn=-10),
    bust("孟获", 180, 1.34, 516), headline("南蛮入侵", 110)))
save("pacified", emblems.seal("已平定", 200, 130, 48))
CARD = (240, 336)
icon(2506, f"{FOLDER}/card_back.png", Drawing(
    *CARD, rect(2, 2, 236, 332, BRONZE, 14, 3), rect(11, 11, 218, 314, paint("wu"), 8, 2),
    Drawing(210, 306, emblems.rays(105, 153, 240, 16, GOLD, 0.16)).clipped(15, 15), rect(20, 20, 200, 296, None, 5, 2, GOLD),
    widgets.corners(*CARD), widgets.disc(128).centred(120, 169), title("将", 78).centred(120, 168)).scaled(0.87))
icon(2507, f"{FOLDER}/card_glow.png", Drawing(520, 520, widgets.glow(520), star(
    260, 260, 256, 130, radial("#FFF3C4", "#FFF3C4E0", "#FFF3C400"), points=18)))
save("choose_card", title("论功行赏", 56))

# The eight cards
save("trigrams", emblems.trigrams(220))
save("ring", framed(430, 420, rect(0, 0, 430, 420, radial("#4E6A80", "#27394A")), emblems.stars(430, 420, 50, 4),
                    [circle(215, 210, radius, None, 1.6, GOLD, opacity=0.5) for radius in (128, 160, 192)]))
save("ring_chest", Drawing(180, 76, kit("item-jade").centred(38, 44, 0.7), kit("item-coins").centred(142, 44, 0.7),
                           kit("item-chest2").centred(90, 38, 0.95)))
save("ring_title", title("八卦寻宝", 36))
icon(2490, f"{FOLDER}/trigram_back.png", widgets.disc(96, "cinnabar").plus(
    circle(50, 49, 33, None, 1.6, GOLD), title("卦", 42).centred(50, 50)))
icon(2491, f"{FOLDER}/trigram_mine.png", Drawing(120, 120, rect(0, 20, 100, 100, "#FFE04A", 13),
                                                 widgets.tick_disc(40).centred(101, 20)))
icon(2492, f"{FOLDER}/trigram_other.png", Drawing(100, 100, rect(2, 2, 96, 96, INK, 12, opacity=0.5)))

# Astrology. Ten results lie in two rows, from x 72 to 452 at y 303 and 210.
save("observatory", framed(
    676, 448, rect(0, 0, 676, 448, gradient("#1A1140", "#35246E", "#6A4A9E")), emblems.stars(676, 448, 190, 6),
    emblems.crescent(470, 44, 18), ridge(676, 448, 330, "#1C1238", 5, 2),
    group([ellipse(0, 0, 56, flat, None, 5, GOLD, transform=f"rotate({turn})") for flat, turn in
           ((56, 0), (20, -28), (20, 62))], widgets.glow(90, "#BFE6FF").centred(0, 0), circle(0, 0, 17, paint("q3"), 2),
          path("M-6 58 L-10 76 L-34 88 V96 H34 V88 L10 76 L6 58 Z", BRONZE, 2), x=588, y=92),
    rect(18, 90, 488, 202, "#120A2C", 10, 1.5, GOLD, fill_opacity=0.55, stroke_opacity=0.6)))
save("observatory_title", title("观星台", 40))
save("free", Drawing(64, 30, rect(1, 1, 62, 28, paint("jade"), 14, 2), label("免费", 32, 15, 19, edge=1.5)))
PLANETS = (("辰星", "#9FD8F2"), ("岁星", "#8BE08A"), ("荧惑", "#FF8560"), ("太白", "#FFF0B8"), ("紫微", "#E6A0FF"))
for place, ((name, colour), price) in enumerate(zip(PLANETS, STAR_PRICES)):
    x = 72 + 95 * place
    save(f"planet_{place}", Drawing(
        96, 96, rect(1, 1, 94, 94, BRONZE, 3, 2), rect(6, 6, 84, 84, paint("indigo"), 2, 1.4),
        widgets.glow(84, colour).centred(48, 48), star(48, 48, 30 + 2 * place, 11 + place, colour, points=4 + 2 * place),
        circle(48, 48, 12 + 2 * place, gradient(WHITE, colour, colour, towards=(1, 1)), 2)))
    screen(f"""
{8004 + place} sprite image={FOLDER}/planet_{place}.png at={x},104
{8009 + place} world font=18 "{name}" at={x},50
{8015 + place} gold font=18 "{price}" outline=ink,2 at={x + 11},25
""")

# The rankings' tabs: the ids of the normal and the selected picture
for name, normal, selected in (("等级榜", 2525, 2524), ("战力榜", 2527, 2526), ("繁荣榜", 2523, 2522), ("掠夺榜", 2560, 2561)):
    icon(normal, f"{FOLDER}/tab_{normal}.png", widgets.button(150, 52, "walnut", text=name))
    icon(selected, f"{FOLDER}/tab_{selected}.png", widgets.button(150, 52, "cinnabar", text=name))

save("signed", Drawing(84, 84, rect(5, 5, 74, 74, INK, 8, opacity=0.4), emblems.seal("已签", 66, 44, 18, -14).at(0, 0)))
save("hub_hills", vistas.pale_hills(916, 150))
GIFTS = ((kit("item-chest2"), 170, 236, 1.4), (kit("item-wine"), 474, 232, 1.4), (goods.present("礼"), 322, 204, 2.3),
         (kit("res-gold"), 236, 274, 1.9), (kit("res-silver"), 410, 274, 1.9))
save("login_gifts", framed(
    WIDE, 372, rect(0, 0, WIDE, 372, radial("#F29A4A", "#C23A24", "#7A1C12")), emblems.rays(322, 210, 520, 18, GOLD, 0.16),
    widgets.glow(340).centred(322, 210), emblems.lantern(64, 70, 1.4), emblems.lantern(580, 70, 1.4),
    title("日日有礼", 52).centred(322, 62), [gift.centred(x, y, scale) for gift, x, y, scale in GIFTS]))
save("parcel", goods.present("礼").scaled(1.5))
save("hub_lanterns", Drawing(250, 50, line("M0 0 Q125 16 250 0", "#7A4C22"),
                             [emblems.lantern(x, y, 0.55) for x, y in ((45, 24), (125, 27), (205, 24))]))
