"""The pictures of everybody in the roster: a face, a card and a sheet of poses."""

from art import busts, figures
from art.looks import look
from packer import cells, picture

from .roster import BOW, ENGINE, FOES, FOOT, HEALER, HEROES, HORSE, SAGE, SPARRING_PARTNERS, SPEAR

# What a troop looks like unless the roster says otherwise
TROOP_LOOKS = {FOOT: "sabre", HORSE: "horse spear", SPEAR: "spear", BOW: "bow", SAGE: "robe fan", HEALER: "robe gourd",
               ENGINE: "robe engine mallet"}
SHEET_COLUMNS = 6
STANDING = 10

_everybody = HEROES + FOES + SPARRING_PARTNERS
_looks = {hero.name: look(f"{TROOP_LOOKS[hero.troop]} {hero.look}", hero.faction) for hero in _everybody}
_numbers = {hero.name: hero.number for hero in _everybody}


def face(name):
    return f"ui/icon/hero/{_numbers[name]}.png"


def head(name):
    return busts.head_only(_looks[name])


def figure(name):
    return figures.frames(_looks[name])[STANDING]


def columns(name):
    """The picture cells of a hero's row."""
    return dict(itemIcon=face(name), cardIcon=f"hero/card/{_numbers[name]}.jpg",
                figureIcon=f"hero/figure/{_numbers[name]}.png")


for hero in _everybody:
    appearance, paths = _looks[hero.name], columns(hero.name)
    picture(paths["itemIcon"], busts.face(appearance))
    picture(paths["cardIcon"], busts.card(appearance, hero.name[0]))
    picture(paths["figureIcon"], cells(figures.frames(appearance), SHEET_COLUMNS).scaled(hero.size))
