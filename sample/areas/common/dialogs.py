"""Pictures that the shared dialogs, pop-ups and the web window name in their code."""

from art import Drawing, widgets
from packer import picture

for ending, pressed in (("", False), ("2", True)):
    picture(f"ui/layers/FightResultLayer/ok{ending}.png", widgets.button(150, 56, pressed=pressed, text="确定"))
    # The search paths find these with and without "iphone/".
    picture(f"iphone/ui/layers/CommonRes/close{ending}.png", widgets.round_button("close", "cinnabar", pressed))

picture("ui/layers/FightResultLayer/number_bk.png", widgets.strip(96, 28))
picture("ui/layers/HomeLayer/HouseFavOpen.png", widgets.check_box(True).fitted(44, 44))
picture("ui/layers/HomeLayer/HouseFavClose.png", widgets.check_box(False).fitted(44, 44))
picture("CommonRes/notice.png", widgets.strip(720, 44))
picture("iphone/ui/layers/CommonRes/bk.png", widgets.panel(96, 96))
picture("iphone/ui/layers/HomeLayer/home_title.png", Drawing(370, 66, widgets.plaque(260, 66).at(55, 0)))
