"""The frames of the buildings that come in pairs, one for wood and one for stone."""

from packer import screen

HEADING = """
  - stress "升级之后" font=26 at=220,50%+62
  - rule size=456,6 at=220,50%+34
  - caption left "升级立即完成，之后工匠需要休息" at=0,50%-140"""
PICTURE = "sprite anchor=bottom at=166,140 scale=1.15"
MAIN, BESIDE = "size=180,60 at=734,60", "size=180,60 at=534,60"

for resource, handler, rows in (
        ("wood", "LumberYardBuilding::ControlButtonCallBackLumberYard", (570, 571, 572, 574, 576, 577, 578, 580, 582)),
        ("stone", "MinesBuilding::ControlButtonCallBackMines", range(561, 570))):
    picture, description, output, stock, collect, level_up, next_output, next_capacity, confirm = rows
    screen(f"""
{picture} {PICTURE}
{description} body paragraph at=344,410
  - row size=480,84 at=228,100%-130
  - sprite image={resource} size=52,52 at=36,100%-130
  - row size=480,84 at=228,100%-230
  - sprite image=ui/layers/HomeLayer/{resource}_stock.png at=36,100%-230
{output} body left font=24 at=430,280
{stock} body left font=24 at=430,180
{collect} cinnabar "收取" {MAIN} on={handler}Collect
  - caption left "存满之后便会停工，请及时收取" at=-610,50%
{level_up} walnut "升级" {BESIDE} on={handler}LvlUp
{next_output} body left at=352,326{HEADING}
{next_capacity} body left at=352,278
{confirm} cinnabar "升级" {MAIN} on={handler}LvlUpConfirm""")

for resource, name, handler, rows in (
        ("wood", "木材", "WoodsBuilding::ControlButtonCallBackWoodWareHouse", range(589, 598)),
        ("stone", "石料", "StonesBuilding::ControlButtonCallBackStoneWareHouse", (*range(599, 606), 607, 608))):
    picture, description, caption, trough, fill, figures, level_up, next_capacity, confirm = rows
    screen(f"""
{picture} {PICTURE}
{description} body paragraph at=344,410
{caption} row size=480,190 at=572,232
  - sprite image={resource} size=52,52 at=66,140
  - body left "本仓存放的{name}" font=24 at=104,140
  - caption "{name}先存入帅府，余下的分存各仓" at=50%,32
{trough} trough size=400,34 at=572,218
{fill} sprite image=ui/layers/HomeLayer/{resource}_gauge.png at=572,218
{figures} world outline=ink,2 at=572,218
{level_up} cinnabar "升级" {MAIN} on={handler}LvlUp
{next_capacity} body left at=352,326{HEADING}
{confirm} cinnabar "升级" {MAIN} on={handler}LvlUpConfirm""")
