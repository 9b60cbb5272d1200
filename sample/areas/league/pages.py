"""The league's pages, which lie in a building's frame."""

from packer import screen

from ..social.pictures import FOLDER
from ..social.styles import CORNER, GROUP, HILLS, TAB, art, empty_hint

INFO_TOP, INFO_STEP = 332, 28


def tab(row, text, place, step=142, width=136, font=24):
    """The first of a row of tabs carries the line on which they stand."""
    base = f"\n  - rule size=800,6 at=-3,-4 {CORNER}" if place == 0 else ""
    screen(f'{row} {TAB} "{text}" font={font} size={width},48 at={28 + step * place},364{base}')


def captions(first_row, texts, x, top, step, style="caption left"):
    for place, text in enumerate(texts):
        screen(f'{first_row + place} {style} "{text}" at={x},{top - step * place}')


for row, text, place in ((1103, "联盟排行", 0), (1104, "查找联盟", 1), (1108, "创建联盟", 2), (1105, "我的联盟", 2),
                         (1106, "入盟申请", 3), (1161, "联盟科技", 4)):
    tab(row, text, place)

# The beacon's own page, the list of leagues and the search.
screen(f"""
1100 sprite anchor=bottom at=166,140 scale=1.15
1101 body paragraph at=344,410
  - row size=480,210 at=228,100%-176
  - {art("standard")} scale=0.66 at=76,100%-176
  - body left "结盟：与各路主公同进退" at=174,100%-126
  - body left "捐献：提升科技，全盟受益" at=174,100%-176
  - body left "商店：用联盟贡献换取物资" at=174,100%-226
1102 cinnabar "进入联盟" size=180,60 at=734,60 on=BeaconBuilding::ControlButtonCallBackAlliance
1191 walnut "联盟商店" size=180,60 at=534,60 on=BeaconBuilding::ControlButtonCallBackAllianceShop
803 plaque "联盟"
  - {HILLS} at=50%,-406
10102 place at=584,406

10091 place size=800,330 at=25,24
10092 place size=800,276 at=25,24
10090 place size=800,58
1248 strip size=800,36 at=0,100% anchor=top-left
  - light left "排名" at=14,50%
1249 light left "联盟" at=100,100%-18
1250 light left "盟主" at=235,100%-18
1251 light left "等级" at=375,100%-18
1252 light left "人数" at=460,100%-18
1111 row size=800,54
1127 body left font=20 size=132,0
1114 toggle image={FOLDER}/apply.png pressed={FOLDER}/withdraw.png at=614,28
1115 walnut "详情" font=22 size=112,46 at=736,28
{empty_hint(62305, "400,180", "天下还没有联盟", "点“创建联盟”，做第一位盟主")}
{empty_hint(62306, "400,150", "输入联盟名或盟主名，点“查找”", "只记得其中几个字也可以")}
{empty_hint(62343, "400,150", "没有找到这样的联盟", "换个词，或只输入其中几个字")}
1234 caption left "联盟名" at=30,330
1253 caption left "盟主名" at=280,330
1119 input font=20 size=164,42 at=180,330
1120 cinnabar "查找" font=22 size=130,48 at=602,329

1113 panel size=560,350 origin
  - plaque "联盟详情"
  - {art("standard")} scale=0.62 at=454,224
1112 close item
1118 inset size=430,96 at=102,28 {CORNER}
1304 body paragraph font=20 size=406,78 at=114,115
1265 caption left "宣言" at=40,104
""")
captions(1260, ("联盟", "等级", "排名", "盟主", "人数"), 40, 292, 35)
for place in range(5):
    screen(f"{10096 + place} body left size=260,0 at=110,{292 - 35 * place}")

# Founding one.
screen(f"""
1266 {GROUP}
  - inset size=260,330 at=25,24 {CORNER}
    - {art("standard")} at=50%,50%
  - caption left "联盟名称" font=22 at=308,318
1124 input "请输入名称" size=240,46 at=530,318
1125 caption left "最多{{kLongestName}}个字" at=664,318
1267 {GROUP}
  - caption left "联盟宣言" font=22 at=308,256
  - slice image=input size=412,160 at=410,116 {CORNER}
1123 place size=388,140 at=422,126
1268 caption left "创建花费" font=22 at=308,62
1302 place at=432,62 scale=0.55
1303 stress left font=26 at=462,62
1126 cinnabar "创建联盟" size=180,60 at=732,60
""")

# The player's own league.
captions(1254, ("名称", "等级", "排名", "成员", "经验", "宣言"), 38, INFO_TOP, INFO_STEP)
screen(f"""
1128 inset size=262,330 at=25,24 {CORNER}
  - {art("question")} at=238,{INFO_TOP - INFO_STEP - 25}
  - caption right "按住" font=18 at=220,{INFO_TOP - INFO_STEP - 24}
1129 body left font=20 size=186,0 at=92,{INFO_TOP}
1221 place size=150,46 at=136,{INFO_TOP - INFO_STEP - 23} {CORNER}
1130 slice image=clear size=226,88 at=43,84 {CORNER}
  - row size=242,98
1307 body paragraph font=18 at=43,172
1131 walnut "修改宣言" font=20 size=140,44 at=156,53

1213 place at=268,176
1214 tray size=560,176 origin
1215 gold left "本级 Lv" font=20 at=20,142
1216 gold left "下级 Lv" font=20 at=20,108
1217 light left "人数 " font=18 at=132,0
1218 light left "科技上限 " font=18 at=214,0
1219 light left "各职名额 " font=18 at=330,0
1220 light left "商店等级 " font=18 at=440,0
10109 light left "现有经验 " at=20,66
10110 light left "升级所需 " at=20,34

1136 row size=522,114 at=0,3 {CORNER}
  - strip size=92,32 at=464,88
1308 body left font=24 size=190,0 at=122,91
1319 stress left font=20 size=84,0 at=320,91
1138 gold font=20 at=464,91
1137 rule size=390,6 at=316,68
1320 caption left font=18 size=190,0 at=122,50
1322 caption left font=18 size=195,0 at=320,50
1321 caption left font=18 size=190,0 at=122,23
1323 caption left font=18 size=195,0 at=320,23
1301 place size=410,120 at=115,0

1132 panel size=520,310 origin
1133 plaque "联盟宣言"
1269 {GROUP}
  - slice image=input size=460,152 at=30,108 {CORNER}
  - caption left "最多{{kLongestDeclaration}}个字" at=34,62
1270 place size=436,132 at=42,118
1134 cinnabar "确定" at=410,60

1147 tray size=180,108 origin
10095 place size=0,8
1310 gold font=20 size=160,0
1311 walnut "加为好友" font=22 size=152,46 at=90,33
1312 walnut "私聊" font=22 size=152,46
1313 walnut "禅让盟主" font=22 size=152,46
1314 walnut "晋升" font=22 size=152,46
1315 walnut "逐出联盟" font=22 size=152,46
1316 walnut "降职" font=22 size=152,46
1148 cinnabar "退出联盟" font=22 size=152,46
1317 place at=410,60
1318 {art("pointer")} at=314,60
""")

# Applications.
screen(f"""
10108 place size=840,350
10105 place size=398,100 at=25,232
10106 place at=25,118
10107 place at=427,232
1140 cinnabar "同意" font=20 size=104,44 at=338,73
1141 walnut "忽略" font=20 size=104,44 at=338,27
1143 button image=previous pressed=previous_down size=52,52 at=345,58
1144 button image=next pressed=next_down size=52,52 at=505,58
1146 body font=24 at=425,60
{empty_hint(62302, "425,270", "暂时无人申请", "写一句响亮的宣言，好招揽各路主公")}
1145 walnut "全部忽略" at=742,58
1305 place at=155,50
1149 walnut "私聊" at=170,58
1150 cinnabar "加为好友" at=370,58
""")

# Technologies and donations.
captions(1240, ("联盟", "等级", "盟主", "银两", "元宝"), 38, 326, 38)
for place in range(5):
    screen(f"{1185 + place} body left font=20 size=146,0 at=90,{326 - 38 * place}")
screen(f"""
1184 inset size=220,330 at=25,24 {CORNER}
  - caption "捐献可提升科技，并获得联盟贡献" size=150,0 font=18 at=50%,100
1190 walnut "捐献" size=150,50 at=135,60
10094 place size=572,330 at=253,24
10093 place size=178,330
1154 row size=172,330 origin
1236 sprite image=glow at=86,274
1155 place size=80,80 at=86,274
1237 stress size=160,0 at=86,216
1238 caption left "等级" font=18 at=14,186
1157 body left font=20 at=58,186
62341 stress right "满级" font=18 at=161,186
62342 stress right "盟级所限" font=18 at=161,186
1239 caption left "效果" font=18 at=14,160
1159 body paragraph font=18 size=156,26 at=6,146
1162 trough size=150,18 at=86,82
  - caption left "升级进度" font=18 at=3,32
1163 sprite image=bar_own size=144,12 anchor=left at=14,82
1160 cinnabar "捐献" font=22 size=130,50 at=86,38

1164 panel size=560,390 origin
1246 plaque "联盟捐献"
1166 close
1168 body left "我的职位：" font=20 at=40,332
1169 caption left "每日上限：" at=40,302
1170 caption left "今日可捐：" at=40,272
1247 inset size=500,140 at=30,108 {CORNER}
1175 place at=74,212 scale=0.6
1176 place at=74,146 scale=0.6
1182 place at=112,186
1183 place at=112,120
1171 body left "可得贡献" at=40,60
1174 stress left font=28 size=190,0 at=140,60
1173 cinnabar "捐献" at=450,60
1177 minus at=26,25
1178 slice image=input size=180,46 at=148,26
1309 input image=clear size=180,46
1179 plus at=270,25
1180 walnut "最大" font=22 size=96,50 at=356,25
""")

# The shop. Its panel covers the alcove of the frame.
for place, text in enumerate("一二三四五"):
    tab(1192 + place, f"{text}级货架", place, step=122, width=118, font=22)
screen(f"""
806 panel size=850,460 origin
  - plaque "联盟商店"
  - {HILLS} at=50%,20
1208 pill size=180,44 at=734,388
  - sprite image=leadership scale=0.8 at=24,24
  - light left "贡献" font=18 at=42,24
1209 gold right size=84,0 at=810,390
1210 body "主公尚未加入联盟" font=28 at=425,210
1211 caption left "联盟商店" font=22 at=36,46
  - caption right "商店科技每升一级，多开一排货架" font=18 at=778,50%
1212 stress left at=124,46
1198 button image=previous pressed=previous_down size=52,52 at=355,47
1199 button image=next pressed=next_down size=52,52 at=495,47
1201 body font=24 at=425,49
1202 slice image=clear size=240,122 origin
  - row size=258,122 at=-19,8 {CORNER}
1204 place at=38,69
1203 body left size=142,0 at=92,108
1205 caption left "×" font=18 at=92,80
1206 stress right "贡献" font=18 at=228,80
1207 cinnabar "兑换" font=22 size=138,46 at=161,39
""")
