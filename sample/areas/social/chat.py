"""The chat window, its strip, and the talk with a player nearby."""

from packer import screen

from .pictures import CHANNELS, FOLDER
from .styles import CORNER

TAB_HANDLERS = ("AllCallBack", "WordCallBack", "GuildCallBack", "MiyuCallBack")

for place, ((name, text), handler) in enumerate(zip(CHANNELS.items(), TAB_HANDLERS)):
    screen(f'{287 + place} tab "{text}" pressed=tab_off {CORNER} at={62 + 136 * place},452 on=ChatLayer::{handler}')
    screen(f"{8033 + place} sprite image=ui/layers/ChatLayer/{name}.png origin")

screen(f"""
285 slice image=clear size=870,346 at=45,108 {CORNER}
  - panel size=920,538 at=-25,-100 {CORNER}
    - plaque "聊天"
  - tray size=874,354 at=-2,-6 {CORNER}
62307 light "还没有私聊" font=24 at=50%,50%+20
  - light "在世界或联盟频道里点一位主公的名字，就能与他私聊" font=18 at=50%,-20
286 input "点此输入，最多{{kLongestChatLine}}字" image=strip font=24 color=white size=700,46 at=48,28 {CORNER}
291 cinnabar "发送" size=152,56 at=836,52 on=ChatLayer::shuru
292 close at=922,530 on=ChatLayer::closechat
298 veil size=340,42 at=68,10 {CORNER}
62331 light left font=18 "四海尚静，点左侧聊上一句" at=14,50%

294 plaque size=380,132 at=480,290
  295 cinnabar "私聊" size=150,50 at=104,42 on=AdFriend::Miyu
  296 walnut "加为好友" size=150,50 at=276,42 on=AdFriend::Addfriend
  297 close at=100%-6,100%-6 on=AdFriend::close

7000 panel size=600,470 at=480,276
  - inset size=520,347 at=40,74 {CORNER}
  - plaque size=500,56
  7007 heading font=24 size=450,0 at=50%,100%-4
  7008 close on=AreaMessageLayer::CloseSelf
  7003 caption left "留言" at=40,46
  7002 input "点此输入" size=340,44 at=90,24 {CORNER}
  7004 cinnabar "发送" size=120,50 at=500,45 on=AreaMessageLayer::OK
7005 place font=22 at=86,18 {CORNER}
7006 place font=22 at=400,18 anchor=bottom-right
8074 slice image={FOLDER}/sent.png at=74,18 {CORNER}
8075 slice image={FOLDER}/received.png at=412,18 anchor=bottom-right
""")
