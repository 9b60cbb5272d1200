"""The choice of the first hero, and the page for the default hero."""

from art import INK, Drawing, kit, label, paint, rect, title
from packer import picture, screen

FOLDER = "ui/layers/SelectFirstHeroLayer"
CARD = (200, 280)
# In the order of the three constants that name the heroes.
VERSES = (("青龙偃月，义薄云天", "骑兵 · 一刀横扫"), ("威震逍遥津，止儿夜啼", "骑兵 · 疾驰奇袭"), ("江东小霸王，锐不可当", "枪兵 · 愈战愈勇"))

picture(f"{FOLDER}/backdrop.jpg", kit("login-landscape").plus(rect(0, 0, 960, 640, INK, opacity=0.62)))
picture(f"{FOLDER}/title.png", title("请主公点将", 52))

for index, (couplet, role) in enumerate(VERSES):
    x = 200 + 280 * index
    picture(f"{FOLDER}/verse_{index}.png", Drawing(264, 36, label(couplet, 132, 18, 25, paint("goldText"), 2.5)))
    picture(f"{FOLDER}/role_{index}.png", Drawing(264, 32, label(role, 132, 16, 21, edge=2)))
    screen(f"""
{1005 + index} place size={CARD[0]},{CARD[1]} at={x},290
{10025 + 2 * index} sprite image={FOLDER}/verse_{index}.png at={x},194
{10026 + 2 * index} sprite image={FOLDER}/role_{index}.png at={x},158""")

screen(f"""
1004 place at=0,0
1010 sprite image={FOLDER}/backdrop.jpg
1000 veil size=880,410 at=50%,322
1003 sprite image={FOLDER}/title.png at=50%,592
1008 world "三位豪杰来投，请选一位随您起兵" at=50%,546
1009 light left "先点选一位，听他自报家门" font=18 at=48,62
1001 cinnabar item "就是他了" size=220,68 font=28 at=50%,62
# The card travels 1.8 times as far.
10031 place at=0,42
10032 slice image=shade size={CARD[0]},{CARD[1]} at=50%+3,50%-6
10033 slice image=highlight size={CARD[0] + 14},{CARD[1] + 14}

# The code scales this page by 1.1 and moves it by 40,-48.
1074 panel size=800,460 anchor=bottom-left at=40,103
  - tray size=636,336 anchor=bottom-left at=146,88
  - sprite image=mark_main size=60,60 at=82,386
  - sprite image=bamboo scale=0.7 anchor=bottom at=76,18
  1277 plaque "设置主将" at=50%,100%-2
  21037 body paragraph font=19 at=26,346
  1075 close item
  1279 place size=624,318 anchor=bottom-left at=152,99
  1278 place size=104,142
  1076 walnut "查看详情" at=514,50
  1077 cinnabar "设为主将" at=696,50
""")
