"""The main screen: its buttons and the stamina ring."""

from art import BRONZE, CREAM, INK, Drawing, circle, kit, label, paint, widgets
from packer import picture, rule, screen

FOLDER = "ui/layers/MainLayer"
RING, RING_X, RING_Y = 132, 884, 84
# The centres of the buttons along the edges, by their pictures.
BUTTONS = {"gift": (42, 470), "task": (42, 388), "social": (456, 43), "gear": (531, 43), "bag": (606, 43),
           "hero": (681, 43), "build": (756, 43)}
BUTTON_WIDTH, BUTTON_HEIGHT = 72, 78
# The way into the city lies in the middle, at this height.
GATE_WIDTH, GATE_HEIGHT, GATE_Y = 240, 76, 170

for row, icon, handler in ((303, "build", "ControlButtonCallBackBuildList"),
                           (304, "gift", "ControlButtonCallBackOpenActiveLayer"),
                           (305, "task", "ControlButtonCallBackOpenMissionLayer"),
                           (306, "social", "ControlButtonCallBackOpenFriendLayer"),
                           (308, "bag", "ControlButtonCallBackOpenBag"),
                           (309, "hero", "ControlButtonCallBackOpenGroupLayer"),
                           (310, "gear", "ControlButtonCallBackMenu")):
    x, y = BUTTONS[icon]
    screen(f"{row} button image=hud_{icon} pressed=hud_{icon}_down size={BUTTON_WIDTH},{BUTTON_HEIGHT} at={x},{y} "
           f"on=MainLayer::{handler}")
# The four kinds of news share one place on the social button.
for row in (1232, 1330, 1337, 10122):
    screen(f"{row} sprite image=dot scale=1.3 at=100%-12,100%-12")
for level in range(rule("kTopVipLevel") + 1):
    picture(f"{FOLDER}/vip_{level}.png", widgets.disc(56, "cinnabar" if level else "lacquer").plus(
        label("VIP", 30, 19, 15, "#FFDF8C", 1), label(str(level), 30, 38, 23, CREAM, 1.5, bold=True)))
    screen(f"{10038 + level} button image={FOLDER}/vip_{level}.png size=60,60 at=270,605 on=MainLayer::ControlButtonCallVip")

for ending, pressed in (("", False), ("_down", True)):
    picture(f"{FOLDER}/chat{ending}.png", widgets.disc(46, pressed=pressed).plus(kit("hud-chat").centred(25, 26, 0.6)))
    picture(f"{FOLDER}/buy{ending}.png", Drawing(44, 44, widgets.round_button("plus", "jade", pressed).centred(22, 22, 0.66)))
# The face, 80 wide, covers the emblem.
picture(f"{FOLDER}/avatar.png", Drawing(92, 92, circle(46, 46, 44.5, BRONZE, 2), circle(46, 46, 40, paint("cinnabar"), 1.5),
                                        label("帅", 46, 44, 42, CREAM, 2, bold=True)))

middle = RING / 2
picture(f"{FOLDER}/ring.png", Drawing(RING, RING, circle(middle, middle + 2, 63, INK, opacity=0.35),
                                      circle(middle, middle, 62.5, BRONZE, 2), circle(middle, middle, 58.5, "#2A110D", 1.5)))
picture(f"{FOLDER}/arc.png", Drawing(RING, RING, circle(middle, middle, 53, None, 8, "#FFB13B"),
                                     circle(middle, middle, 54.6, None, 2, "#FFE0A8")))
picture(f"{FOLDER}/stamina.png", widgets.pill(118, 36).plus(kit("res-stamina").centred(18, 16, 0.68)))

screen(f"""
307 cinnabar "开启城池" font=32 size={GATE_WIDTH},{GATE_HEIGHT} at=50%,{GATE_Y} on=MainLayer::ControlButtonCallBackOpenHomeLayer
311 button image={FOLDER}/chat.png pressed={FOLDER}/chat_down.png size=50,50 at=34,32 on=MainLayer::CallBackOpenChatLayer
312 button image=hud_war pressed=hud_war_down size=100,100 at={RING_X},{RING_Y - 1} on=MainLayer::open_tollgate1
317 sprite image={FOLDER}/avatar.png at=48,592
331 button image=clear size=92,92 at=48,592 on=MainLayer::ControlButtonCallBackSelDefaultHeroLayer
314 sprite image={FOLDER}/ring.png at={RING_X},{RING_Y}
  315 sprite image={FOLDER}/arc.png
  5065 sprite image={FOLDER}/stamina.png at=50%-6,2
  313 light font=18 color=cream at=50%-2,4
  316 button image={FOLDER}/buy.png pressed={FOLDER}/buy_down.png size=44,44 at=50%+53,3 on=MainLayer::OnBuyStrengthClicked
""")
