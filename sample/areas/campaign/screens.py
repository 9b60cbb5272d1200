"""The campaign's screens: the chapter map with its star bar, the stage panel and the line-up."""

import math

from art import (BRONZE, CREAM, GOLD, INK, LAND_INK, Drawing, circle, ellipse, goods, gradient, group, kit, label, line,
                 paint, path, rect, widgets)
from packer import picture, screen, stretchable

from ..city.main_screen import RING_X, RING_Y

FOLDER = "ui/layers/Tollgate"
# Where the main screen has its own large button.
RING = f"{RING_X},{RING_Y}"


def art(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)
    return f"image={FOLDER}/{name}.png"


def pushed(name, draw):
    picture(f"{FOLDER}/{name}_down.png", draw(True))
    return f"{art(name, draw(False))} pressed={FOLDER}/{name}_down.png"


def tag(words, colour):
    width = 20 * len(words) + 16
    return Drawing(width, 28, rect(1, 1, width - 2, 26, paint(colour), 13, 1.8), label(words, width / 2, 14, 18, edge=1.2))


def pointer(words):
    return Drawing(76, 60, widgets.arrow(90).centred(38, 38, 0.85), tag(words, "cinnabar").centred(38, 14))


def stars(lit, size, of=3):
    return Drawing(size * of, size, [widgets.rating_star(index < lit, size).at(size * index, 0) for index in range(of)])


def goose(beat):
    """Seen from above, flying to the left."""
    reach = 9 + 4 * math.cos(beat)
    wing = path(f"M-3 0 Q-3 {-reach * 0.7} {5 + 2 * math.sin(beat):.1f} {-reach:.1f} Q4 -4 4 0 Z", CREAM, 1, LAND_INK)
    return [wing, group(wing, scale=(1, -1)), ellipse(1, 0, 7, 2.2, CREAM, 1, LAND_INK), line("M-6 0 h-5", LAND_INK, 2)]


GOOSE_FRAMES = 11
for frame in range(GOOSE_FRAMES):
    art(f"dayan_{frame:05}", Drawing(96, 96, [
        group(goose(math.tau * frame / GOOSE_FRAMES + abs(place)), x=18 + 26 * abs(place), y=48 + 17 * place, opacity=0.92)
        for place in range(-2, 3)]))

# The code edges the names of open chapters in orange, which needs a dark ground.
art("topbtn", widgets.button(169, 50, "lacquer").fitted(175, 48))
art("topbtn2", widgets.button(169, 50, "lacquer", pressed=True).plus(kit("lock").centred(26, 23, 0.5)).fitted(175, 48))
art("topbtn3", Drawing(175, 48, widgets.button(169, 50).fitted(175, 48), rect(6, 2, 163, 42, None, 10, 3, "#FFF0A8"),
                       path("M79 47 L87.5 38 L96 47 Z", "#FFF0A8", 1.5)))
stretchable(f"{FOLDER}/frame.png", lambda width, height: Drawing(
    width, height, rect(1, 1, width - 2, height - 2, None, 0, 7, "#45201A"),
    rect(4.5, 4.5, width - 9, height - 9, None, 4, 2, GOLD)), 96, 96)

BAR_WIDTH = 330
screen(f"""
258 place
259 slice image={FOLDER}/frame.png origin size=960,640
  8076 tray size=790,62 at=50%,100%-36
  8047 button image=previous pressed=previous_down size=52,52 at=50,100%-36 on=TollGate1::tableviewMoveRight
  8048 button image=next pressed=next_down size=52,52 at=100%-50,100%-36 on=TollGate1::tableviewMoveLeft
8095 sprite {art("newest", widgets.badge().plus(label("新", 14, 14, 16)))} at=154,32
8092 sprite image={FOLDER}/dayan_00000.png at=50%,100%+50
241 item {pushed("home", lambda down: widgets.disc(96, "jade", down).plus(
    kit("building-00").centred(50, 38 + down, 0.38), label("回城", 50, 76, 22, edge=2.5)))} at={RING} on=TollGate1::close
236 item {art("plate", widgets.pill(120, 34))} on=TollGate1::openTollGate2
272 light color=cream
237 sprite image=star scale=0.75 at=50%-30,100%+2
  - sprite image=star_off scale=1.13 at=50%+40,50%+10.7
  - sprite image=star_off at=50%+80,50%
238 sprite image=star scale=0.85 at=50%,100%+10
239 sprite image=star scale=0.75 at=50%+30,100%+2
8094 sprite {art("unplayed", pointer("出征"))} anchor=bottom at=50%+16,100%-12
# The mission's pointer blinks in the same place, so that only one is seen at a time.
299 sprite {art("mission_stage", pointer("任务"))} anchor=bottom at=50%+16,100%-12
7019 sprite {art("for_sale", tag("可重置", "jade"))} at=24,36
7020 sprite {art("sold_out", tag("已用完", "dim"))} at=24,36
7021 sprite image={FOLDER}/for_sale.png at=100%-22,100%-2
7024 sprite image={FOLDER}/sold_out.png at=100%-22,100%-2

9000 sprite {art("star_total", widgets.rating_star(True, 62))} at=50,538
9001 sprite {art("star_trough", Drawing(BAR_WIDTH, 22, rect(1, 1, BAR_WIDTH - 2, 20, "#5A3423", 10, 2, widgets.DULL_BRONZE)))} at=66,524
9002 sprite {art("star_fill", Drawing(BAR_WIDTH, 16, widgets.bar(BAR_WIDTH - 6, 16, "friend").at(3, 0)))}
9003 sprite image=star anchor=bottom-left at=0,-34
9004 sprite {art("received", Drawing(92, 92, rect(1, 1, 90, 90, INK, 10, opacity=0.4), widgets.tick_disc(72).centred(46, 46)))}
""")

# The pages lie at 15, 20 of row 242, so the panel reaches below that for its buttons.
screen(f"""
242 slice image=clear size=720,340 at=50%,334
  - shade size=1920,1400
  - panel size=750,440 at=50%,138
  - walnut "观看战报" size=160,58 at=104,-24 on=TollGate2::WatchMovie
  243 plaque size=300,56 at=50%,354
    244 heading at=50%,50%+2
  254 cinnabar item "出 征" font=30 size=190,66 at=100%-118,-24 on=TollGate2::opengate3
  266 walnut item "扫 荡" size=160,58 at=100%-312,-24 on=TollGate2::saodang
  21039 item {art("sweep_locked", widgets.button(160, 58, "dim").plus(kit("lock").centred(34, 27, 0.55)))} at=100%-312,-24 on=TollGate2::NoSaodang
    - label lettered "扫 荡" at=50%+12,50%+2
  255 close item at=100%-2,344 on=TollGate2::opengate1
8049 slice image=clear origin size=690,300
  - inset size=316,122 anchor=top-left at=4,300
  - inset size=360,292 anchor=top-left at=328,300
  - stress left "星级挑战" font=24 at=344,268
  - caption right "达成奖励" font=18 at=676,226
  - caption left "达成条件，逐星领奖" font=18 at=344,226
  - sprite {art("rating0", stars(0, 44))} at=608,268
  245 body paragraph size=288,0 at=18,288
  262 rule size=312,6 at=162,54
  8051 sprite image=stamina at=26,152
  263 body left at=50,152
  8052 sprite {art("entries", goods.medal("次", "cinnabar").fitted(34, 34))} at=26,116
  264 body left at=50,116
  8053 sprite {art("level", goods.medal("级", "indigo").fitted(34, 34))} at=26,80
  265 body left at=50,80
  8054 sprite image=bamboo scale=0.46 at=286,114
  246 caption left "经验" at=50,26
    - sprite {art("experience", goods.medal("验", "jade").fitted(34, 34))} at=-24,50%
  248 stress left at=96,26
  247 caption left "银两" at=200,26
    - sprite image=silver at=-22,50%
  249 stress left at=246,26
  7023 row size=344,58 anchor=bottom-left at=336,144
    250 slice image=clear size=220,50 anchor=left at=58,0
      253 body left font=20 at=0,50%
      283 sprite {art("won", widgets.tick_disc(26))} at=-14,14
""")
for index, (badge, rating) in enumerate(((8050, 8087), (8103, 8088), (8104, 8089)), 1):
    screen(f"""
{badge} sprite {art(f"tier{index}", widgets.rating_star(True, 46).plus(label(str(index), 23, 26, 20, "#7A1408", bold=True)))} at=28,0
{rating} sprite {art(f"rating{index}", stars(index, 44))} at=608,268""")

# A slot of the board is 96 apart from the next, a cell of the battlefield 64. The board is larger than the place
# that it stands for, so that the names on it can be read.
BOARD = (414, 316)
board = Drawing(*BOARD, rect(1, 1, BOARD[0] - 2, BOARD[1] - 2, BRONZE, 14, 2),
                rect(7, 5, BOARD[0] - 14, BOARD[1] - 12, gradient("#5C8A54", "#3F6B45"), 9, 1.6))
slot = Drawing(96, 96, rect(4, 4, 88, 88, CREAM, 10, 2, CREAM, fill_opacity=0.14, stroke_opacity=0.6),
               circle(48, 48, 4, CREAM, opacity=0.4))
# The code turns the panel's title and its folding button by a quarter.
screen(f"""
21000 item {pushed("fight", lambda down: widgets.disc(96, "cinnabar", down).plus(
    kit("hud-war").centred(50, 38 + down, 0.9), label("开战", 50, 76, 22, edge=2.5)))} at={RING} on=TollGate3::enter_fuben
260 back item at=920,600 on=TollGate3::close
8055 sprite image=clear size=2,2 anchor=top-left
  240 sprite {art("board", board)} scale=0.79 anchor=top-left at=-11,0
    - veil size=414,50 anchor=bottom at=50%,100%+4
      - world "拖动武将，调整站位" font=28 outline=none
    - walnut "邀请助战" font=30 size=196,68 at=104,-36 on=TollGate3::Showfrined
    - walnut "缩放阵图" font=30 size=196,68 at=100%-104,-36 on=TollGate3::MiniBk
256 sprite {art("slot", slot)} origin
8057 tray size=310,606 anchor=top-left at=8,620
  8058 sprite {art("guests", Drawing(52, 220, widgets.plaque(220, 52, "邀请助战").centred(26, 110, turn=90)))} at=50%,100%-12
  8059 button image=lower pressed=lower_down size=52,52 at=100%-4,100%-14 on=TollGate3::Showfrined
8062 slice image=highlight origin size=284,75
2019 row origin size=284,75
  8082 body left at=76,55
  8151 world font=18 outline=ink,2 at=37,13
  8152 caption left font=18 at=76,21
  8091 sprite {art("friend", tag("好友", "jade"))} at=100%-72,21
""")
for index in range(7):
    screen(f"{8201 + index} sprite image=troop_{101 + index} at=100%-23,22")
