"""The pop-up that offers to tell the player's friends of a success."""

from packer import screen

from .styles import CORNER, art, network

screen(f"""
1231 place size=720,440 at=120,34
1223 panel size=720,412 origin
  - plaque "捷报分享" at=50%,100%-4
10080 {art("rays")} at=26,28 {CORNER}
10081 inset size=402,166 at=292,204 {CORNER}
1224 close item at=692,404
1230 place font=24 color=body size=370,0 anchor=top-left at=308,358
1333 caption at=493,180
1226 {network("sina")} at=373,116
1227 {network("tencent")} at=493,116
1328 {network("wechat")} at=613,116
1228 body "新浪微博" font=20 at=373,60
1229 body "腾讯微博" font=20 at=493,60
1329 body "微信" font=20 at=613,60
10129 sprite image=ui/layers/LoginLayer/title.png scale=0.7 at=493,112

1222 place at=50,58 {CORNER}
10078 place at=154,214
10076 pill size=124,40 at=50%,-14
  - light "等级" at=40,22
10077 gold at=50%+24,-12
10079 place size=200,0 at=154,204
10082 place at=154,204
""")
