"""The shields that keep raiders away: their signs, and the cards on which the tent sells them."""

from art import BRONZE, CREAM, INK, WHITE, Drawing, group, kit, label, line, paint, path, rect
from packer import icon

from ..city.service_pictures import CARD, FOLDER, cards, on_card

SHIELD = "M40 5 Q56 15 72 14 Q74 58 40 76 Q6 58 8 14 Q24 15 40 5 Z"


def shield(face, sign):
    return Drawing(80, 80, path(SHIELD, BRONZE, 2), group(path(SHIELD, paint(face), 2), scale=0.8, about=(40, 39)),
                   line("M20 23 Q20 40 25 49", WHITE, 2, opacity=0.5), label(sign, 40, 38, 28, CREAM, 1.5, bold=True))


icon(2538, "ui/icon/bubble_shield.png", shield("indigo", "免"))
icon(2535, f"{FOLDER}/shield_locked.png", Drawing(*CARD, rect(1, 1, CARD[0] - 2, CARD[1] - 2, INK, 8, opacity=0.5),
                                                  kit("lock").centred(CARD[0] / 2, 128, 1.5)))
cards(735, 1, "shield", [on_card(shield(face, "免").centred(100, 88, scale))
                         for face, scale in (("jade", 1.4), ("indigo", 1.6), ("cinnabar", 1.8))], "", rise=202,
      remark="点击护盾购买；免战期间，别家不能掠夺本城")
