"""The small pictures of the server list, the naming screen and the system menu."""

from art import (CREAM, GOLD, INK, Drawing, circle, group, kit, label, line, paint, path, radial, rect, scenery,
                 widgets)
from art.busts import bust
from art.looks import look
from packer import icon, picture

from ..heroes.roster import SHU, WU

SERVERS, NAMING, MENU = "ui/layers/ServerListLayer", "ui/layers/NameLayer", "ui/layers/MenuLayer"
CARD_WIDTH, CARD_HEIGHT = 168, 186

ribbon = Drawing(32, 34, path("M2 2 H30 V32 L16 26 L2 32 Z", paint("cinnabar"), 1.8), label("荐", 16, 14, 20, CREAM))
icon(2588, f"{SERVERS}/recommended.png", ribbon)
icon(2589, f"{SERVERS}/open.png", widgets.lamp("ready"))
icon(2590, f"{SERVERS}/closed.png", widgets.lamp("off"))
picture(f"{SERVERS}/divider.png", Drawing(16, 228, line("M8 2 V226", "#B48A50", 1.6, opacity=0.7),
                                          path("M8 107 l7 7 l-7 7 l-7 -7 Z", paint("bronze"), 1.3)))


def lord(person, text):
    """A card to choose a gender by."""
    width, height = CARD_WIDTH, CARD_HEIGHT
    return Drawing(width, height, rect(0, 0, width, height, person.silk),
                   circle(width / 2, 76, 78, radial(GOLD + "88", GOLD + "00")),
                   group(bust(person), x=width / 2, y=86, scale=1.2),
                   rect(0, height - 36, width, 36, paint("lacquer"), edge=1.6),
                   label(text, width / 2, height - 18, 22, "#FFE7B0"))


picture(f"{NAMING}/backdrop.jpg", scenery.city_wall().plus(rect(0, 0, 960, 640, INK, opacity=0.35)))
picture(f"{NAMING}/male.png", lord(look("general gilt", SHU), "少年英雄"))
picture(f"{NAMING}/female.png", lord(look("lady pale robe in-pink", WU), "巾帼红颜"))
picture(f"{NAMING}/ground.png", widgets.tray(CARD_WIDTH + 14, CARD_HEIGHT + 20))
picture(f"{NAMING}/chosen.png", Drawing(CARD_WIDTH + 56, CARD_HEIGHT + 56,
                                        widgets.highlight(CARD_WIDTH + 22, CARD_HEIGHT + 24).at(17, 15),
                                        widgets.tick_disc(46).at(CARD_WIDTH + 6, 4)))
picture(f"{MENU}/bound.png", widgets.tick_disc(36))
picture(f"{MENU}/adviser.png", Drawing(160, 190, group(bust(look("scholar goatee robe in-teal", SHU)), x=80, y=112,
                                                       scale=1.15)))


def menu_entry(part, ground):
    """A line of the system menu's list; its word stands in the middle."""
    return ground(240, 44).plus(kit(part).fitted(42, 42).at(12, 1), line("M214 14 l8 8 l-8 8", "#94601F", 3))


for name, part in (("help", "item-book"), ("heroes", "item-helm"), ("account", "item-key"), ("arms", "item-sword")):
    picture(f"{MENU}/{name}.png", menu_entry(part, widgets.row))
    picture(f"{MENU}/{name}_down.png", menu_entry(part, widgets.inset))
