"""The bag with its details panel and dialogs, and the two collection books."""

from art import CREAM, WHITE, Drawing, gradient, label, line, rect, star, widgets
from packer import layout, picture, screen, stretchable

FOLDER = "ui/layers/BagLayer"


def art(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)
    return f"{FOLDER}/{name}.png"


def two_looks(name, off, on):
    return f"image={art(name, off)} pressed={art(name + '_on', on)}"


def side_tab(name, word, width, height):
    """The chosen tab reaches further out."""
    return two_looks(name, Drawing(width, height, widgets.side_tab(width - 8, height, False, word).at(8, 0)),
                     widgets.side_tab(width, height, True, word))


def mode(name, word):
    return two_looks(name, widgets.button(80, 58, "walnut", text=word, font=22),
                     widgets.button(80, 58, text=f"{word}中", font=21))


def worded(name, word, colour="cinnabar"):
    return two_looks(name, *(Drawing(140, 64, widgets.button(140, 54, colour, down, word).at(0, 10)) for down in (False, True)))


def card(width, height):
    """Ink blue, to stand out from the lacquer tray that it lies on; its rim is thin, since texts come close to it."""
    return Drawing(width, height, rect(1, 1, width - 2, height - 2, gradient("#FFEFB5", "#DDAE54"), 10, 2),
                   rect(4.5, 4.5, width - 9, height - 9, gradient("#1E3450", "#142438", "#142438", "#0E1A2A"), 7, 1.2))


stretchable("ui/layers/CommonRes/frame.png", widgets.tray, 96, 96)
stretchable(f"{FOLDER}/details.png", card, 96, 96)
stretchable("ui/layers/FightResultLayer/addfriendbk.png", card, 96, 96)
picture("ui/layers/GroupLayer/hero_bk1.png", widgets.strip(135, 140))
art("bag_item_count_bk", widgets.pill(124, 38))
for name, word in (("useitem2", "使用"), ("hecheng0", "合成")):
    art(name, Drawing(140, 64, widgets.button(140, 54, "dim", text=word).at(0, 10)))

# The code shows the bag at 1.1 times this size, and lays its tray over x 51 to 751, up to y 392.
screen(f"""
101 slice image=clear origin size=850,464
  - gloom size=1200,900
  - panel size=822,502 anchor=bottom-left at=30,-34
    - plaque "背 包" size=220,52 at=50%,100%-8
    - caption left "点击物品查看详情；打开“出售”后，点击要卖的物品" at=36,100%-48
    - sprite image=bamboo scale=0.7 at=766,124
106 toggle {mode("sell", "出售")} at=795,290
107 walnut item "整理" font=22 size=80,58 at=795,356
108 close item at=826,452
110 toggle {mode("decompose", "分解")} at=795,224
""")
for index, word in enumerate(("武将", "道具", "装备", "武魂")):
    screen(f"{102 + index} toggle {side_tab(f'tab{index}', word, 60, 92)} anchor=right at=52,{338 - 96 * index}")

# The details panel is at most as high as row 120.
counter = Drawing(196, 40, rect(18, 3, 160, 34, None, 17, 1.6, WHITE), label("万能", 68, 20, 18, WHITE))
screen(f"""
120 slice image={FOLDER}/details.png size=330,400
121 slice image=clear anchor=bottom-left at=6,6
124 label left font=24 outline=ink,2 at=112,100%-26
125 sprite image=clear size=96,120 anchor=top-left at=4,100%-2
  126 light paragraph at=108,78
119 light paragraph color=#8FE08A
153 light paragraph color=#D9B878 font=18
116 gold paragraph "说明" font=20
123 light paragraph
122 sprite image={art("divider", Drawing(100, 12, line("M0 6 H100", widgets.DULL_BRONZE, 1.4, opacity=0.7)))}
112 item {worded("use", "使用")} anchor=bottom at=50%,4
136 item {worded("compose", "合成")} anchor=bottom at=50%+80,4
137 item {worded("sources", "获取途径", "walnut")} anchor=bottom at=50%-85,4
135 close item at=100%-4,100%-4
114 sprite image={art("counter", counter)} anchor=left at=110,100%-100
  117 light at=122,50%
  115 minus item size=44,44 at=18,50%
  118 plus item size=44,44 at=100%-18,50%
129 strip size=295,376 anchor=bottom-left at=100%+10,6
  127 gold "所需材料" at=50%,100%-22
  113 label "材料尚未集齐" font=20 color=#FF8A70 at=50%,20
""")

surprise = art("surprise", Drawing(48, 48, star(24, 24, 23, 16, "#E23B22", 1.8, points=10), label("惊喜", 24, 24, 15, CREAM, 1)))
layout(f"""
ui/layers/BagSellLayer/bag_sell_layer.json
  root place origin size=500,384
    - shade size=1920,1280
    - panel size=500,384
      - plaque "出售物品" at=50%,100%-2
      - inset size=448,182 at=50%,244
    name_label stress font=26 at=50%,304
    - caption right "出售数量" font=22 at=146,254
    - row size=130,46 at=290,254
    number_label body "1" font=26 at=290,254
    reduce_button minus at=192,253
    add_button plus at=388,253
    - caption right "可得银两" font=22 at=146,190
    - sprite image=silver at=188,190
    money_label stress left "0" font=26 at=214,190
    prompt_label stress "此物颇为珍贵，请主公三思" font=20 at=50%,126
    cancel_button walnut "取消" size=180,64 font=26 at=140,62
    ok_button cinnabar "确定出售" size=180,64 font=26 at=360,62
fenjie.json
  root place origin size=560,330
    - shade size=1920,1400
    bk panel size=560,330
      - plaque "分解所得" at=50%,100%-2
      - tray size=504,184 at=50%,196
    Button cinnabar "确定" size=180,62 at=50%,58
""" + "".join(f"""    itemcell_{number} place size=100,140 at={118 * number - 15},198
    bao_{number} sprite image={surprise} at={118 * number + 24},232
""" for number in range(1, 5)))

# A book's grid covers x 105 to 765 and y 40 to 474 of its page. Its first tab brings the tray and the title.
for first, title, words in ((5040, "武将图鉴", ("魏国", "蜀国", "吴国", "群雄")), (5046, "装备图鉴", ("武器", "防具", "宝物"))):
    for index, word in enumerate(words):
        screen(f"{first + index} toggle {side_tab(f'book{first + index}', word, 68, 100)} anchor=right at=92,{416 - 106 * index}"
               + (f"""
  - tray size=684,456 anchor=top-left at=100%-2,100%+16
  - plaque "{title}" at=376,100%+46""" if index == 0 else ""))
