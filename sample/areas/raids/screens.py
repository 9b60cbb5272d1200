"""What lies over a raided city, the result, and the records on the social screen."""

from art import GOLD, WHITE, Drawing, gradient, group, kit, label, rect, title
from packer import layout, picture, stretchable

FOLDER = "ui/layers/PlunderLayer"
CORNER = "anchor=bottom-left"


def add(name, drawing):
    picture(f"{FOLDER}/{name}.png", drawing)


def record_ground(light, dark):
    return lambda width, height: Drawing(width, height, rect(1, 1, width - 2, height - 2, gradient(light, dark), 10, 2),
                                         rect(4, 4, width - 8, height - 8, None, 7, 1.2, GOLD, opacity=0.7))


def seal(text, colour):
    return Drawing(120, 56, group(rect(8, 11, 104, 34, colour, 5, 2, "#FFE7B0"), label(text, 60, 28, 22),
                                  turn=-7, about=(60, 28)))


stretchable(f"{FOLDER}/player_info_bkg.png", record_ground("#33608F", "#142B47"), 60, 60)
stretchable(f"{FOLDER}/player_info_bkg2.png", record_ground("#7A3526", "#2B120E"), 60, 60)
SEALS = {"you_win": ("掠夺得手", "#2F8560"), "you_fail": ("攻城失利", "#6B655B"),
         "you_defence_win": ("守城成功", "#2F8560"), "you_defence_fail": ("城池失守", "#B4371F")}
for name, (words, colour) in SEALS.items():
    add(name, seal(words, colour))
add("result", title("掠夺战果", 50))
add("clash", kit("hud-war").scaled(1.2))
for name, colour in (("BuildActBkg", "#4CD36A"), ("BuildConfilictBkg", "#E23B22")):
    picture(f"ui/layers/HomeLayer/{name}.png", Drawing(48, 48, rect(1.5, 1.5, 45, 45, colour + "78", 5, 2, WHITE + "90")))


def tips():
    for index in range(8):
        x, anchor = (104, "left") if index < 4 else (856, "right")
        yield f"""
    tip_panel_{index + 1} veil size=260,66 at={x},{466 - 96 * (index % 4)} anchor={anchor}
      - light "拖到城边的绿色格子" font=18 at=50%,46
      tip_label_{index + 1} gold font=18 at=50%,20"""


def side(name, x, role, goods):
    return f"""
    {name} tray size=290,236 at={x},286
      head_panel place size=84,84 at=66,100%-62
      - light left "{role}" font=18 at=120,100%-42
      name_label gold left at=120,100%-74
      - rule size=250,6 at=50%,120
      - sprite image=wood scale=0.8 at=38,98
      - light left "{goods}木材" at=58,98
      wood_number_label world right outline=none at=100%-26,98
      - sprite image=stone scale=0.8 at=38,66
      - light left "{goods}石料" at=58,66
      stone_number_label world right outline=none at=100%-26,66
      - sprite image={FOLDER}/cup.png scale=0.8 at=38,34
      - light left "掠夺积分" at=58,34
      cup_label gold right at=100%-26,34"""


EMPTY_SEATS = "".join(f"""
      - sprite image=cell_empty scale=0.9 at=50%,{54 + 96 * seat}""" for seat in range(4))
STARS = "".join(f"""
    stars{kind}_{star} sprite image={FOLDER}/stars{kind}.png scale=0.42 at={528 + 32 * star},42"""
                for kind in ("", "2") for star in (1, 2, 3))
MARKS = "".join(f"""
    {name} sprite image={FOLDER}/{name}.png at=592,94""" for name in SEALS)

layout(f"""
{FOLDER}/plunder_fight_layer.json
  root place origin size=960,640
    - veil size=230,60 at=124,100%-36 anchor=left
      - light "城中可掠夺" font=18 at=50%,46
      - sprite image=wood at=24,19
      - sprite image=stone at=136,19
    wood_number_label light left font=22 at=168,593
    stone_number_label light left font=22 at=280,593
    - plaque size=190,70 at=480,100%-36
    info_title_label_1 light "布兵时间" font=18 at=480,621
    info_number_label_1 heading "%d秒" font=22 at=480,596
    info_title_label_2 light "攻城" font=18 at=480,621
    info_number_label_2 heading "第%d回合" font=22 at=480,596
    - veil size=230,60 at=606,100%-36 anchor=left
      - gold "攻城方已掠得" font=18 at=50%,46
    wood_image sprite image=wood at=630,593
    wood_resource_label gold left "0" at=650,593
    stone_image sprite image=stone at=742,593
    stone_resource_label gold left "0" at=762,593

{FOLDER}/plunder_select_hero_fight_layer.json
  root place origin size=960,640
    - veil size=96,396 at=52,322{EMPTY_SEATS}
    hero_select_panel_1 place size=84,384 at=52,322
    - veil size=96,396 at=908,322{EMPTY_SEATS}
    hero_select_panel_2 place size=84,384 at=908,322
    - veil "把两侧的武将拖到城边的绿色格子" font=20 color=cream size=360,40 at=50%,34
    end_fight_button walnut "撤军" at=92,42
    begin_fight_button cinnabar "开战" font=28 size=170,64 at=100%-97,44{"".join(tips())}

ui/layers/FightResultLayer/plunder_result_layer.json
  root shade origin
    - panel size=740,470 at=50%,300
    - sprite image=glow scale=2.2 at=50%,470
    - sprite image={FOLDER}/result.png at=50%,536
    stars_panel place size=216,72 at=50%,456
    - sprite image={FOLDER}/clash.png at=50%,290{side("attack_panel", 290, "攻城方", "掠得")}{side("defence_panel", 670, "守城方", "可掠")}
    ok_button cinnabar "回城" font=28 size=200,64 at=50%,122

{FOLDER}/plunder_record_layer.json
  root place origin size=850,470
    - inset size=816,370 at=17,18 {CORNER}
      - sprite image=pale_hills at=50%,4 anchor=bottom
    empty_hint sprite image=quiet_pavilion at=425,266
      - stress "城池安宁，还没有战报" font=24 at=50%,-20
      - caption "从军帐出兵掠夺，或城池遭袭之后，战况都会记在这里" at=50%,-52
    tableview_panel place size=820,360 at=15,23 {CORNER}

{FOLDER}/plunder_record_cell.json
  root place origin size=820,145
    background_panel slice image={FOLDER}/player_info_bkg.png size=804,140
    - strip size=64,30 at=50,118
    type_label gold font=20 at=50,118
    title_panel place size=300,30 at=92,118 anchor=left
    time_label light right font=18 at=510,118
    head_panel place size=740,88 scale=0.64 at=18,44 {CORNER}
    - sprite image=wood scale=0.7 at=32,24
    wood_number_label light left font=18 at=48,24
    - sprite image=stone scale=0.7 at=152,24
    stone_number_label light left font=18 at=168,24
    - sprite image={FOLDER}/cup.png scale=0.7 at=272,24
    - light left "积分" font=18 at=288,24
    cup_label light left font=18 at=330,24
    modify_cup_label gold left font=18 at=386,24{STARS}{MARKS}
    watch_video_button walnut "回放" size=130,54 at=732,102
    revenge_button cinnabar "复仇" size=130,54 at=732,42
""")
