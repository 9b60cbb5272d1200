"""The battlefield's own pictures: bars, banners, the menu, the gates before a fight and the developers' sliders."""

from art import (BRONZE, CREAM, GOLD, INK, WHITE, Drawing, circle, ellipse, gradient, group, kit, label, line, paint,
                 path, polygon, rect, title, widgets)
from packer import Skeleton, atlas, picture, pose, row

from ..heroes import portraits
from ..skills import visuals

FIGHT = "ui/layers/FightLayer/"
WIDTH, HEIGHT = 960, 640


def bar(width, height, light, dark):
    return Drawing(width, height, rect(0, 0, width, height, gradient(light, dark), height / 2),
                   rect(height / 3, height * 0.14, width - height * 2 / 3, height / 4, WHITE, height / 8, opacity=0.55))


picture(FIGHT + "hp_frame.png", Drawing(56, 10, rect(0, 0, 56, 10, INK, 5)))
for side, colours in (("player", ("#8BE59A", "#35A055")), ("friend", ("#FFE680", "#E0A516")),
                      ("enemy", ("#FF8460", "#D02A14"))):
    picture(f"{FIGHT}hp_{side}.png", bar(52, 6, *colours))

# It is drawn in front of the figure's legs, at the size of the unit.
picture(FIGHT + "ship.png", Drawing(
    96, 96, ellipse(48, 86, 47, 8, WHITE, opacity=0.45),
    path("M2 58 Q14 70 26 70 H70 Q82 70 94 58 Q90 86 70 88 H26 Q6 86 2 58 Z", paint("wood"), 2.5),
    line("M9 72 Q18 79 28 79 H68 Q78 79 87 72", INK, 1.5, opacity=0.5)))


def banner(text, cloth, sign):
    """A streamer across the field, with a weapon's badge at both ends."""
    outline = "M2 14 H518 L486 58 L518 102 H2 L34 58 Z"
    return Drawing(524, 116, group(path(outline, INK, opacity=0.3), x=2, y=6), path(outline, paint(cloth), 3),
                   line("M22 23 H498 M22 93 H498", GOLD, 2.5), title(text, 52).centred(260, 58),
                   [sign.centred(x, 58) for x in (88, 432)])


picture(FIGHT + "player_round.png", banner("我方行动", "shu", kit("hud-war").fitted(56, 56)))
picture(FIGHT + "enemy_round.png", banner("敌方行动", "wu", kit("hud-war").fitted(56, 56)))
picture(FIGHT + "zengyuan_round.png", banner("派遣援军", "wei", kit("hud-hero").fitted(52, 52)))
# A tray whose lower rim is cut off: it rises from the screen's edge.
picture(FIGHT + "reserve.png", Drawing(690, 126, widgets.tray(690, 160)))
picture(FIGHT + "points.png", Drawing(88, 34, widgets.strip(88, 34), label("援军令", 44, 17, 20, "#FFDF8C")))
picture("ui/layers/HomeLayer/progess.png", bar(180, 22, "#FFD65A", "#E08A16"))
picture("ui/layers/HomeLayer/progressBK.png", widgets.trough(180, 22))
picture(FIGHT + "speech_rim.png", widgets.quality_frame(5))

for id, speaker in ((700, "周瑜"), (785, "张飞"), (1718, "赵云")):
    row("icon", id=id, path=portraits.face(speaker))


def menu_button(size, sign):
    middle = size / 2 + 2
    return widgets.disc(size, "walnut").plus(group(sign, x=middle, y=middle - 1, scale=size / 56))


PLAY = polygon([(-8, -13), (14, 0), (-8, 13)], CREAM, 2)
picture("ui/layers/FightMenuLayer/pause.png", menu_button(56, [rect(x, -12, 8, 24, CREAM, 2, 2) for x in (-11, 3)]))
picture("ui/layers/FightMenuLayer/continue.png", menu_button(56, PLAY))
picture("ui/layers/FightMenuLayer/paused.png", menu_button(124, PLAY))


def gate_leaf():
    """The left leaf of a city gate: red planks, rows of studs, and half of the seal where the leaves meet."""
    half = WIDTH // 2
    studs = [[circle(x + 2, y + 4, 15, INK, opacity=0.3), circle(x, y, 14, BRONZE, 2),
              circle(x - 4, y - 5, 4, WHITE, opacity=0.7)]
             for x in range(60, half - 30, 84) for y in (100, 180, 460, 540)]
    return Drawing(half, HEIGHT, rect(0, 0, half, HEIGHT, gradient("#B23A24", "#8E2517", "#66160E")),
                   [line(f"M{x} 0 V{HEIGHT}", INK, 2, opacity=0.3) for x in range(18, half, 84)],
                   [rect(-4, y, half + 8, 26, BRONZE, 0, 2) for y in (22, HEIGHT - 48)],
                   rect(-4, 262, half + 8, 116, paint("lacquer"), 0, 2), line(f"M0 272 H{half} M0 368 H{half}", GOLD, 2),
                   studs, rect(half - 12, -4, 16, HEIGHT + 8, BRONZE, 0, 2))


GATES = atlas("ui/layers/NoTouchLayer_Dialog/effect_zhuangchang.atlas", leaf=gate_leaf(),
              seal=widgets.disc(200, "cinnabar").plus(title("战", 116).centred(102, 101)))
SHUT, OPEN = WIDTH / 4, WIDTH * 3 / 4
closing, opening = Skeleton(GATES), Skeleton(GATES)
for side in (-1, 1):
    mirror = (-side, 1)
    closing.part(f"leaf{side}", "leaf", pose(0, x=side * OPEN, scale=mirror), pose(0.12, x=side * (OPEN - 110)),
                 pose(0.3, x=side * SHUT))
    opening.part(f"leaf{side}", "leaf", pose(0, x=side * SHUT, scale=mirror), pose(0.15), pose(0.5, x=side * OPEN))
closing.part("seal", "seal", pose(0, opacity=0, scale=2), pose(0.28), pose(0.42, opacity=1, scale=1), pose(0.55))
opening.part("seal", "seal", pose(0), pose(0.18, opacity=0, scale=1.5))
closing.save("ui/layers/NoTouchLayer_Dialog/effect_zhuangchang_01.json")
opening.save("ui/layers/NoTouchLayer_Dialog/effect_zhuangchang_02.json")

EDITOR = "ui/layers/SkillEditorLayer/"
picture(EDITOR + "sliderTrack.png", widgets.trough(160, 12))
picture(EDITOR + "sliderProgress.png", bar(160, 8, "#FFD65A", "#E08A16"))
picture(EDITOR + "sliderThumb.png", Drawing(24, 24, circle(12, 12, 10, BRONZE, 2)))
# The buff test shows the card of skill 0.
row("skill", id=0, name="当阳怒吼", icon=visuals.skill_icon("当阳怒吼"), castCard=visuals.skill_card("当阳怒吼"))
