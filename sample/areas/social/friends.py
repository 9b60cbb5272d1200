"""The social screen: friends, their cards, letters, invitations and the players nearby."""

from packer import screen

from .styles import CORNER, GROUP, HILLS, SWITCH, TAB, art, empty_hint, network

# The frame, with its tabs and their badges.
screen(f"""
1289 place size=850,470 at=58,100
1020 panel size=850,470 origin
  - plaque "社交" at=50%,100%
1021 close item at=834,456
1022 {TAB} "好友" at=28,386
1023 {TAB} "信件" at=164,386
6016 {TAB} "附近" at=300,386
10120 {TAB} "战报" at=436,386
1332 sprite image=dot scale=1.3 at=286,428
1335 sprite image=dot scale=1.3 at=422,428
10121 place at=558,428
1272 inset size=816,370 at=17,18 {CORNER}
  - {HILLS} at=50%,4
""")

# A player's card, and the pop-up around it. A label's width is where other people's texts are cut.
# The percentages place the whole card in a friend's city; within the card, which has no size, they are nothing.
screen(f"""
1029 row size=398,100 at=1.875%,2.8125% anchor=bottom-left
1300 place at=52,50 scale=0.9
1083 {art("male")} at=18,84
1084 {art("female")} at=18,84
1044 world right font=18 at=88,22
1042 body left font=24 size=180,0 at=106,72
1271 caption left "等级" at=106,32
1043 stress left size=52,0 at=152,32
10131 place at=240,32

1046 panel size=540,330 origin
  - plaque "主公名帖"
  - row size=484,104 at=50%,232
  - {art("bamboo")} scale=0.4 at=474,232
1294 place at=32,182
1288 close item at=524,316
1048 caption paragraph at=36,160
1047 caption paragraph size=250,0 at=260,160
1290 place at=155,64
1051 walnut "删除" size=112,54 at=84,58
1064 walnut "写信" size=112,54 at=208,58
1049 walnut "私聊" size=112,54 at=332,58
1050 cinnabar "拜访" size=112,54 at=456,58
""")

# The friends' tab.
screen(f"""
1045 caption left "好友" font=22 at=32,360
1293 stress left at=82,360
1298 rule size=800,6 at=425,334
1032 {SWITCH} "邀请有礼" at=226,359
1033 {SWITCH} "添加好友" at=356,359
1034 {SWITCH} "好友申请" at=486,359
1331 sprite image=dot scale=1.3 at=542,376
1035 cinnabar "全部领取" font=22 size=150,46 at=750,359
1281 place size=800,306 at=25,24
1282 place at=25,24
1283 place at=25,24
1285 place size=804,102
{empty_hint(10117, "400,222", "这里暂时无人", "在“添加好友”里结识各路主公，每日可互赠体力")}
1030 walnut "赠送体力" font=20 size=104,44 at=338,73
1031 cinnabar "领取体力" font=20 size=104,44 at=338,27
1038 cinnabar "加好友" font=22 size=104,50 at=338,50
1039 input "输入主公名号" font=20 size=168,42 at=620,336
1040 walnut "搜索" font=22 size=90,46 at=755,335
1041 cinnabar "同意" font=20 size=104,44 at=338,73
10101 walnut "拒绝" font=20 size=104,44 at=338,27
""")

# Letters.
screen(f"""
1276 inset size=816,370 at=17,18 {CORNER}
  - {HILLS} at=50%,4
1053 caption left "信件" font=22 at=32,360
1054 stress left at=82,360
10119 rule size=800,6 at=425,334
{empty_hint(62300, "425,246", "信箱是空的", "好友的来信和各处的犒赏都会送到这里")}
1286 place size=800,306 at=25,24 {CORNER}
1287 place size=800,64
1057 row size=800,60 origin
  - {art("letter")} at=38,30
1055 body left font=24 size=490,0 at=76,30
1056 caption right at=780,30
1058 {art("unread")} at=620,30

1295 place at=25,24
1296 place at=0,246 {CORNER}
1060 row size=800,242 origin
  - {art("bamboo")} scale=0.6 at=744,150
1297 place size=760,112 at=20,118 {CORNER}
1059 body paragraph size=760,0
1299 place size=440,104 at=14,8 {CORNER}
10126 place at=52,52
1063 cinnabar "领取附件" at=690,46
62330 caption font=18 at=690,92
1086 walnut "回信" font=22 size=110,46 at=505,335
1062 walnut "删除" font=22 size=110,46 at=625,335
1061 walnut "返回" font=22 size=110,46 at=745,335
1306 place at=180,50 {CORNER}
1065 slice image=clear size=440,220 origin
  - panel size=440,220 origin
1068 body "附件尚未领取，删除后无法找回。" at=220,160
  - body "确定删除这封信？" at=50%,-18
1067 walnut "取消" at=124,58
1066 cinnabar "删除" at=316,58

1291 place size=560,322 at=120,6
1069 slice image=clear size=560,322 origin
  - panel size=560,322 origin
    - plaque "写信"
1070 close item at=544,308
1073 body left size=490,0 at=32,270
1233 slice image=clear size=476,140 at=42,100 {CORNER}
  - slice image=input size=500,158
1292 place size=476,140
1072 walnut "取消" size=150,54 at=280,54
1071 cinnabar "寄出" size=150,54 at=454,54
""")

# Invitations, and the players nearby.
screen(f"""
1275 {GROUP}
  - row size=800,80 at=25,248 {CORNER}
  - caption left "分享给好友，对方填写即算邀请" font=18 at=38,268
1052 stress left font=24 at=38,302
1078 {network("sina", 60)} at=334,287
1079 {network("tencent", 60)} at=400,287
1080 {network("wechat", 60)} at=466,287
1081 input "填写好友的邀请码" font=20 size=196,44 at=618,288
1082 walnut "确定" font=22 size=92,48 at=770,287
10118 slice image=clear size=800,220 at=25,24 {CORNER}
1280 place size=800,220 at=25,24 {CORNER}
1284 place size=800,104
1273 row size=800,100 origin
1151 body left size=230,72 at=24,50
1274 place at=270,0 {CORNER}
1152 cinnabar "领取" font=22 size=120,52 at=724,50

7026 caption left "附近的主公 · 有新留言的排在最前" font=22 at=32,360
{empty_hint(62301, "425,246", "附近暂时没有别的主公", "换个地方，或稍后再来看看")}
6018 strip origin
7001 cinnabar "留言" font=22 size=110,54 at=712,42 on=NearFriendTableViewCell::OpenMessage
1336 sprite image=dot scale=1.3 at=762,66
""")
