"""The ladder screen's pages. They lie in a building frame, whose paper reaches from 26,22 to 824,424."""

from art import (BRONZE, CREAM, GOLD, INK, Drawing, circle, ellipse, gradient, kit, label, line, paint, path, polygon, rect,
                 widgets, word)
from packer import layout, picture, rule

FOLDER = "ui/layers/ChallengeLayer"
CORNER = "anchor=bottom-left"


def add(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def standard(width, height, silk, margin=8):
    """A lord's banner on its rod, with a disc for his rank."""
    middle, right, hem = width / 2, width - margin, height - 26
    def cloth(inset):
        return f"M{margin + inset} 12 V{hem - inset / 2} L{middle} {height - 6 - inset} L{right - inset} {hem - inset / 2} V12"
    return Drawing(width, height, path(cloth(0) + " Z", INK, opacity=0.25, transform="translate(2 4)"),
                   path(cloth(0) + " Z", paint(silk), 2), line(cloth(4), GOLD, 1.5, opacity=0.8),
                   rect(1, 6, width - 2, 9, BRONZE, 4, 1.8),
                   circle(middle, 26, 23, BRONZE, 2), circle(middle, 26, 19, paint("lacquerDeep"), 1.2))


def ring():
    """The red carpet and the ropes before which the opponents hang."""
    return Drawing(560, 290, rect(1, 1, 558, 288, gradient("#2A110D", "#472219"), 10, 2),
                   ellipse(280, 262, 270, 24, paint("cinnabar"), 1.5, GOLD, opacity=0.75),
                   [line(f"M2 {y} Q280 {y + 22} 558 {y}", "#C08A35", 2.5, opacity=0.45) for y in (150, 186)],
                   rect(4, 4, 552, 282, None, 8, 1.4, widgets.DULL_BRONZE))


def trend(sign, colour, text):
    return Drawing(84, 28, rect(1, 1, 82, 26, "#2A110D", 13, 1.4, colour), sign, label(text, 53, 14, 18, colour))


for name, text in (("own", "我的擂台"), ("top", "天下排名"), ("records", "擂台战报")):
    for state, on in (("off", False), ("on", True)):
        add(f"tab_{name}_{state}", widgets.button(150, 50, "cinnabar" if on else "lacquer", text=text))
add("opponent", standard(108, 226, "indigo", 3))
add("place", standard(146, 320, "indigo"))
add("ring", ring())
add("fame", Drawing(140, 140, widgets.glow(140), kit("hud-war").centred(70, 70, 1.7)))
add("prize", kit("item-chest2").fitted(30, 30))
add("stage", Drawing(780, 250, ellipse(390, 226, 330, 20, GOLD, opacity=0.06), kit("building-10").centred(390, 130, 2, opacity=0.13)))
add("trend_1", trend(polygon([(11, 20), (20, 7), (29, 20)], "#9BF07A"), "#9BF07A", "上升"))
add("trend_2", trend(polygon([(11, 8), (20, 21), (29, 8)], "#FF9A85"), "#FF9A85", "下降"))
add("trend_3", trend(rect(11, 11, 18, 6, "#FFE7B0", 2), "#FFE7B0", "持平"))
add("trend_4", trend(widgets.rating_star(True, 20).at(10, 3), "#FFDF8C", "新晋"))
for name, pressed in (("watch_fight_button_bk", False), ("watch_fight_button_bk2", True)):
    add(name, widgets.button(126, 50, "walnut", pressed).plus(polygon([(19, 14), (35, 23), (19, 32)], CREAM, 1.6),
                                                              label("回放", 76, 23 + pressed, 22, edge=2)))

# The code writes the award of a rank above every page.
AWARD_GROUND = f"""\
    - row size=796,34 at=27,399 anchor=left
      - sprite image={FOLDER}/prize.png at=18,50%"""
OPPONENTS = "".join(f"""
    Panel_{number} place size=108,226 at={268 + 110 * (number - 1)},128 {CORNER}
      - sprite image={FOLDER}/opponent.png
      rank_panel gold at=50%,100%-26
      head_panel place size=80,80 at=50%,132
      name_panel world font=18 outline=ink,2 at=50%,78
      - cinnabar sprite "挑战" font=20 size=84,42 at=50%,45""" for number in range(1, rule("kArenaOpponents") + 1))

layout(f"""
ui/layers/CommonRes/challenge_myrange_layer.json
  root place origin size=850,460
{AWARD_GROUND}
    - inset size=228,346 at=28,30 {CORNER}
      - sprite image=glow scale=1.4 at=50%,100%-68
      - rule size=196,6 at=50%,168
    myhead_panel place size=92,92 at=142,310
    myname stress at=142,242
    myrank body left "我的排名：" at=46,174
    myfight body left "战力：" font=20 at=46,138
    mylietai body left "%d级擂台每战%d银两起" font=18 at=46,104
    myawardtime caption left "下次发奖：" font=18 at=46,60
    - sprite image={FOLDER}/ring.png at=262,86 {CORNER}
      - light "胜者夺其名次；冷却积满{rule('kArenaLockSeconds') / 60:g}分钟，须等它走完" font=18 at=50%,24 outline=ink,2
    - strip size=256,44 at=262,54 anchor=left
    myleftcount light left "今日剩余挑战：" at=276,54
    add_leftcount_button plus at=508,54
    - row size=230,44 at=548,54 anchor=left
    mylefttime body font=20 left "冷却：" at=562,54
    clear_lefttime_button walnut "清除" font=22 size=92,50 at=776,52{OPPONENTS}

ui/layers/CommonRes/challenge_allrange_Layer.json
  root place origin size=850,460
{AWARD_GROUND}
    - tray size=798,354 at=26,24 {CORNER}
    tableview_panel place size=780,336 at=35,34 {CORNER}

ui/layers/CommonRes/challenge_allrange_cell.json
  root place origin size=150,320
    - sprite image={FOLDER}/place.png
    rank gold at=50%,100%-26
    head_panel place size=92,92 at=50%,216
    name world font=20 outline=ink,2 at=50%,152
    - light left "等级" font=18 at=24,120
    level gold right font=20 at=126,120
    - light left "战力" font=18 at=24,92
    fight gold right font=20 at=126,92
    trend_1 sprite image={FOLDER}/trend_1.png at=50%,54 visible=no
    trend_2 sprite image={FOLDER}/trend_2.png at=50%,54 visible=no
    trend_3 sprite image={FOLDER}/trend_3.png at=50%,54 visible=no
    trend_4 sprite image={FOLDER}/trend_4.png at=50%,54 visible=no

ui/layers/CommonRes/challenge_record_layer.json
  root place origin size=850,460
{AWARD_GROUND}
    - tray size=798,354 at=26,24 {CORNER}
      - sprite image={FOLDER}/stage.png at=50%,12 anchor=bottom
      - gold left "最近的十场较量" font=20 at=22,100%-26
      - rule size=760,6 at=50%,100%-46
    empty_hint light "还没有战报，去“我的擂台”挑战一位对手吧" font=22 at=425,280
    tableview_panel place size=768,294 at=48,34 {CORNER}

ui/layers/CommonRes/challenge_near_award_layer.json
  root panel origin size=460,270
    - plaque "邻近名次的奖励" font=24 at=50%,100%
""" + "".join(f"    - row size=412,38 at=50%,{256 - 41 * number}\n"
              f"    Label_{number} body left font=20 at=40,{256 - 41 * number}\n" for number in range(1, 6)))

# The pop-up with a lord's line-up
picture("ui/layers/SelectFirstHeroLayer/bk.png", widgets.panel(96, 96))
picture("ui/layers/GroupLayer/title2.png", widgets.plaque(200, 54))
picture("ui/layers/GroupLayer/title_zhenrong.png", word("出战阵容", 26, "#FFDF8C"))
