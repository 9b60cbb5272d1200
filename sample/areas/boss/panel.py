"""The world boss's panel in the activity centre's frame, and the encouragement's pop-up."""

from art import Drawing, circle, gradient, group, kit, label, line, paint, path, rect, rod, widgets
from packer import SourceError, in_words, picture, rule, screen, text

FOLDER = "ui/layers/WorldBoss"
# The code puts the boss's card at 40,400 of the container, so the container lies that much lower.
DROP = 268
ENCOURAGEMENT_SILVER = f"{rule('kEncouragementSilver') / 10000:g}万银两"
TENTHS, REST = divmod(rule("kEncouragedPercent") - 100, 10)
if REST not in (0, 5):
    raise SourceError("the words for kEncouragedPercent need a multiple of 5")
STRONGER = f"{in_words(TENTHS)}成{'半' if REST else ''}"


def add(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def drum(coin):
    return Drawing(130, 130, widgets.glow(130), rod("M34 118 L58 70 M96 118 L72 70", "#A8733C", 6),
                   circle(65, 60, 42, paint("cinnabar"), 2.2), circle(65, 60, 33, paint("paper"), 2),
                   [group(circle(65, 22.5, 2, "#FFDF8C"), turn=turn, about=(65, 60)) for turn in range(0, 360, 30)],
                   kit(coin).centred(65, 60, 1.5))


add("lair", Drawing(232, 412, rect(1, 1, 230, 410, gradient("#2A110D", "#5A1A10", "#9C2618"), 10, 2),
                    path("M2 330 q20 -70 36 -20 q14 -60 36 -6 q20 -50 40 0 q22 -64 42 -4 q16 -46 34 6 q20 -60 40 10 V404 H2 Z",
                         gradient("#FFB13B90", "#E23B2200")),
                    rect(4, 4, 224, 404, None, 8, 1.4, widgets.DULL_BRONZE)))
add("health_trough", widgets.trough(400, 28))
add("health", Drawing(400, 28, widgets.bar(394, 22, "enemy").at(3, 3)))
add("figures", Drawing(200, 24))
add("drum_gold", drum("res-gold"))
add("drum_silver", drum("res-silver"))
add("encouraged", Drawing(170, 90, group(rect(12, 20, 146, 50, "#A3281A", 6, 3, "#FFE7B0"), label("已鼓舞", 85, 45, 34),
                                         line("M20 27 H150 M20 63 H150", "#FFE7B0", 1, opacity=0.6),
                                         turn=-10, about=(85, 45))))

screen(f"""
6000 slice image=clear size=692,720 at=0,-{DROP} anchor=bottom-left
  - sprite image={FOLDER}/lair.png at=28,{DROP + 24} anchor=bottom-left
  - inset size=400,196 at=266,{DROP + 148} anchor=bottom-left
6001 slice image=clear size=692,460 origin
  - shade size=1400,1000
  - panel size=692,460 at=0,0 anchor=bottom-left
6015 close at=100%-4,100%-4 on=WorldBossLayer::Close
6002 caption paragraph font=18 size=400,0 at=268,{DROP + 432}
6003 heading font=24 at=144,{DROP + 110}
6004 light left font=18 at=48,{DROP + 62}
  8038 slice image=clear size=100,28 at=100%+16,50% anchor=left
    - row size=100,30 at=50%-9,50%-1
6005 button image={FOLDER}/health.png pressed={FOLDER}/health_trough.png at=266,{DROP + 366} anchor=left
8039 sprite image={FOLDER}/figures.png at=466,{DROP + 366}
  6006 world font=18 outline=ink,2
6007 stress font=20 at=466,{DROP + 326}
8045 strip size=400,40 at=266,{DROP + 122} anchor=left
  6011 light left font=18 at=14,50%
  8102 gold left "我的名次：" font=18 at=260,50%
6012 caption left at=268,{DROP + 82} font=18
8046 slice image=clear size=64,26 at=313,{DROP + 83} anchor=left
  - row size=64,26 at=50%-4,50%-1
6013 cinnabar "出战" font=28 size=150,64 at=591,{DROP + 60} on=WorldBossLayer::Enterfight
6014 walnut "加速" font=20 size=106,44 at=319,{DROP + 45} on=WorldBossLayer::BuyBossCd
6512 walnut "鼓舞" size=116,58 at=446,{DROP + 60} on=WorldBossLayer::BuyGuwu

6025 body left font=18 at=26,50%
6026 slice image=strip size=216,26 at=156,50% anchor=left
  6024 light left font=18 at=8,50%
  6027 gold right font=18 at=100%-8,50%

6513 panel size=560,380 at=50%,290
  - plaque "鼓 舞" at=50%,100%-2
  - tray size=230,196 at=156,186
  - tray size=230,196 at=404,186
6514 body at=50%,100%-64
6515 sprite image={FOLDER}/drum_gold.png at=156,208
6516 sprite image={FOLDER}/drum_silver.png at=404,208
6520 gold "{{kEncouragementGold}}元宝" at=156,120
6521 gold "{ENCOURAGEMENT_SILVER}" at=404,120
6517 cinnabar "元宝鼓舞" size=190,58 at=156,54 on=BuyEncourage::BuyUseGold
6518 walnut "银两鼓舞" size=190,58 at=404,54 on=BuyEncourage::BuyUseBaiying
6519 close on=BuyEncourage::Close
6522 sprite image={FOLDER}/encouraged.png at=50%,196
""")
text("buyencourage", f"鼓舞士气，本次讨伐的伤害提高{STRONGER}")
text("buyencouragefinish", f"士气正旺，本次讨伐的伤害已提高{STRONGER}")
text("buyencourageusebaiying", f"花费{ENCOURAGEMENT_SILVER}鼓舞士气？")
for place in range(5):
    screen(f"{6019 + place} stress font=20 at=284,{DROP + 294 - 31 * place}")
