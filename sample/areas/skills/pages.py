"""The drill ground's two pages for skills. They fill a building's frame of 850 x 460."""

from art import Drawing, group, rect, widgets
from packer import layout, picture

FOLDER = "ui/layers/SkillLayer"
GROUND = 82


def ground(fill, rim, width=2):
    return Drawing(GROUND, GROUND, rect(2, 2, GROUND - 4, GROUND - 4, fill, 11, width, rim))


picture(f"{FOLDER}/skill_noexist_bk.png", ground("#1E0B06", "#5A381C"))
picture(f"{FOLDER}/skill_normal_bk.png", ground("#5A381C", "#C8923F"))
picture(f"{FOLDER}/skill_canup_bk.png", ground("#2C7A26", "#9BF07A", 3.5))
picture(f"{FOLDER}/skill_nocanup_bk.png", ground("#3B3430", "#6B665F"))
picture(f"{FOLDER}/skill_arrow.png", Drawing(27, 27, group(widgets.arrow(90).at(0, 0, 0.56), opacity=0.5)))


def material_panel(index):
    return f"""
    hero_panel_{index + 1} place size=100,140 anchor=bottom-left at={352 + 104 * (index % 3)},{186 - 138 * (index // 3)}
      info_1 sprite image=plus scale=0.8 at=50,80
      info_2 light "添加" font=18 at=50,42
      info_3 sprite image=cell_locked at=50,70
        - light "校场{index + 1}级" font=18 at=50%,-12"""


layout(f"""
ui/layers/CommonRes/skill_layer.json
  root place size=850,460 origin
    - plaque "技能研习" at=50%,100%-2
    - sprite image=ui/layers/GroupLayer/card_slot.png size=186,260 anchor=bottom-left at=26,160
      - light "点击选择武将" at=50%,72
    card_panel place size=186,260 anchor=bottom-left at=26,160
    - inset size=186,122 anchor=bottom-left at=26,28
      - caption paragraph "点击绿框的技能，以会同一技能的武将为材料来升级。点击卡牌可换人。" font=18 size=166,0 at=11,100%-12
    - tray size=608,400 anchor=bottom-left at=220,24
    container_panel place size=595,362 anchor=bottom-left at=226,48

ui/layers/CommonRes/skill_details_layer.json
  root place size=850,460 origin
    - plaque "技能升级" at=50%,100%-2
    card_panel place size=190,224 anchor=bottom-left at=26,198
    - inset size=190,162 anchor=bottom-left at=26,28
      - stress left "升级后" font=20 at=10,100%-19
    skill_description_panel place size=172,120 anchor=bottom-left at=36,34
    skill_description_label body font=18 anchor=bottom-left at=36,34
    - tray size=108,400 anchor=bottom-left at=224,24
    skill_icon_panel place size=84,362 anchor=bottom-left at=236,48
    - tray size=332,400 anchor=bottom-left at=340,24
      - gold "研习材料" font=24 at=50%,100%-32
      - light "无论成败，材料都会消失" font=18 at=50%,100%-66{"".join(map(material_panel, range(6)))}
    - inset size=146,318 anchor=bottom-left at=680,104
      - caption "成功率" at=50%,100%-28
      - rule size=126,6 at=50%,214
      - rule size=126,6 at=50%,108
      - caption "消耗银两" at=50%,80
      - sprite image=silver at=28,40
    success_rate stress font=30 at=753,354
    success_rate_vip caption at=753,288
    success_rate_vip_add body color=green font=26 at=753,248
    money_cost body left font=24 at=730,144
    up_button cinnabar "升级" size=146,62 font=26 at=753,60
""")
