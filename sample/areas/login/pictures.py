"""The small pictures of the server list, the naming screen and the system menu."""

from art import (CREAM, GOLD, INK, Drawing, circle, group, kit, label, line, paint, path, radial, rect, scenery,
                 widgets)
from art.busts import bust
from art.looks import look
from art.weapons import rod
from packer import picture, row

SERVERS, NAMING, MENU = "ui/layers/ServerListLayer", "ui/layers/NameLayer", "ui/layers/MenuLayer"
SHU, WU = 1, 2
CARD_WIDTH, CARD_HEIGHT = 168, 186

ribbon = Drawing(32, 34, path("M2 2 H30 V32 L16 26 L2 32 Z", paint("cinnabar"), 1.8), label("荐", 16, 14, 20, CREAM))
for id, name, drawing in ((2588, "recommended", ribbon), (2589, "open", widgets.lamp("#4CB36A")),
                          (2590, "closed", widgets.lamp("#8A8178"))):
    picture(f"{SERVERS}/{name}.png", drawing)
    row("icon", id=id, path=f"{SERVERS}/{name}.png")
picture(f"{SERVERS}/divider.png", Drawing(16, 228, line("M8 2 V226", "#B48A50", 1.6, opacity=0.7),
                                          path("M8 107 l7 7 l-7 7 l-7 -7 Z", paint("bronze"), 1.3)))


def tick(size):
    return widgets.disc(48, "jade").plus(rod("M16 27 l7 7 l13 -15", CREAM, 4.5, 1.6)).fitted(size, size)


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
                                        tick(46).at(CARD_WIDTH + 6, 4)))
picture(f"{MENU}/bound.png", tick(36))
picture(f"{MENU}/adviser.png", Drawing(160, 190, group(bust(look("scholar goatee robe in-teal", SHU)), x=80, y=112,
                                                       scale=1.15)))


def menu_entry(icon, ground):
    """A line of the system menu's list; its word stands in the middle."""
    return ground(240, 44).plus(kit(icon).fitted(42, 42).at(12, 1), line("M214 14 l8 8 l-8 8", "#94601F", 3))


for name, icon in (("help", "item-book"), ("heroes", "item-helm"), ("account", "item-key"), ("arms", "item-sword")):
    picture(f"{MENU}/{name}.png", menu_entry(icon, widgets.row))
    picture(f"{MENU}/{name}_down.png", menu_entry(icon, widgets.inset))
