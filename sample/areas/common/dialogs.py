"""Pictures that the shared dialogs, pop-ups and the web window name in their code."""

from art import Drawing, label, widgets
from packer import picture

for ending, pressed in (("", False), ("2", True)):
    picture(f"ui/layers/FightResultLayer/ok{ending}.png", widgets.button(150, 56, pressed=pressed, text="确定"))
    # The search paths find these with and without "iphone/".
    picture(f"iphone/ui/layers/CommonRes/close{ending}.png", widgets.round_button("close", "cinnabar", pressed))

picture("ui/layers/FightResultLayer/number_bk.png", widgets.strip(96, 28))
# The award pop-up grows after its row is built, so its title is in the picture, above the first award and within the
# upper third. The picture is as wide as the pop-up and is only stretched upwards.
picture("ui/layers/AwardLayer/panel.png", Drawing(
    300, 120, widgets.panel(300, 117).at(0, 3), widgets.plaque(250, 52).centred(150, 13.5, 0.53),
    label("获得奖励", 150, 12.5, 18, "#FFDF8C", 1.5)))
picture("ui/layers/HomeLayer/HouseFavOpen.png", widgets.check_box(True).fitted(44, 44))
picture("ui/layers/HomeLayer/HouseFavClose.png", widgets.check_box(False).fitted(44, 44))
picture("CommonRes/notice.png", widgets.strip(720, 44))
picture("iphone/ui/layers/CommonRes/bk.png", widgets.panel(96, 96))
picture("iphone/ui/layers/HomeLayer/home_title.png", Drawing(370, 66, widgets.plaque(260, 66).at(55, 0)))
