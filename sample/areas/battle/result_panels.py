"""The award panel after a fight, and the advice after a defeat."""

from art import Drawing, kit, label, paint, title, widgets
from packer import layout, picture

from .result_effects import ribbon

FOLDER = "ui/layers/FightResultLayer"

for name, words in (("awardtitle", "战利品"), ("awardtitle2", "擂台奖励")):
    picture(f"{FOLDER}/{name}.png", ribbon(480, paint("cinnabar"), "#84200F").plus(
        title(words, 50).centred(240, 42)).scaled(0.84))
picture(f"{FOLDER}/stars.png", widgets.rating_star(True, 44))
picture(f"{FOLDER}/result_line.png", widgets.rule(256, 2))

ADVICE = {"qianghua": ("item-helm", "强化武将"), "zhuangbei": ("item-sword", "强化装备"),
          "choujiang": ("item-wine", "酒馆招募"), "zhenxing": ("item-token", "调整阵容")}
for name, (part, words) in ADVICE.items():
    for ending, pressed in (("", False), ("2", True)):
        picture(f"{FOLDER}/{name}{ending}.png", Drawing(
            112, 124, widgets.disc(88, pressed=pressed).at(10, 0), kit(part).centred(56, 45 + 2 * pressed, 0.85),
            label(words, 56, 108, 22, "#A3281A" if pressed else "#55251D")))

# The award panel is laid out for one row, and grows upwards.
layout(f"""
{FOLDER}/fight_result_layer.json
  root place origin size=340,290
    # The panel grows from nothing, and the gloom must fill the screen from the first moment.
    - gloom size=60000,60000
    background_relativeContentSize panel origin size=340,290
    title_image_relativePosition sprite image={FOLDER}/awardtitle.png at=170,278
    title_label_relativePosition body font=26 color=stress at=170,216
    item_container place anchor=bottom-left at=34,100 size=272,40 arrange=vertical
    ok_button cinnabar "确定" size=170,60 at=170,56
    stars_paneltitle_label_relativePosition place size=200,44 at=170,174
{FOLDER}/fight_fail_guide_layer.json
  root place origin size=960,640
    root_panel panel anchor=bottom-left size=420,226 at=290,96
      title_label heading "胜败乃兵家常事，主公不妨：" font=26 at=210,184
      button_panel place anchor=bottom-left size=360,130 at=30,26
    - world "点击空白处返回" at=500,60
""")
