"""The arena building's buttons, and the signs in its bubbles."""

from art import kit
from packer import icon, screen

icon(2477, "ui/icon/can_challenge.png", kit("hud-war").fitted(80, 80))
icon(2494, "ui/icon/ladder_prize.png", kit("item-chest2"))
screen("""
772 cinnabar "打擂" size=180,60 at=734,60 on=ChanllengeBuilding::ControlButtonCallBackChallenge
773 walnut "升级" size=180,60 at=534,60 on=ChanllengeBuilding::ControlButtonCallChallengeLvlUp
774 cinnabar "升级" size=180,60 at=734,60 on=ChanllengeBuilding::ControlButtonCallBackChallengeLvlUpConfirm
  - stress "升级之后" font=26 at=-72,358
  - rule size=456,6 at=-72,330
""")
