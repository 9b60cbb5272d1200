"""The pictures of everybody in the roster: a face, a card and a sheet of poses."""

from art import busts, figures
from packer import cells, picture, sheet

from .roster import BY_NAME

SHEET_COLUMNS = 6
STANDING = 10
SECONDS_PER_BREATH = 0.36


def face(name):
    return f"ui/icon/hero/{BY_NAME[name].number}.png"


def head(name):
    return busts.head_only(BY_NAME[name].appearance)


def figure(name):
    return figures.frames(BY_NAME[name].appearance)[STANDING]


def columns(name):
    """The picture cells of a hero's row."""
    number = BY_NAME[name].number
    return dict(itemIcon=face(name), cardIcon=f"hero/card/{number}.jpg", figureIcon=f"hero/figure/{number}.png")


for hero in BY_NAME.values():
    paths = columns(hero.name)
    picture(paths["itemIcon"], busts.face(hero.appearance))
    picture(paths["cardIcon"], busts.card(hero.appearance, hero.name[0]))
    poses = figures.frames(hero.appearance)
    picture(paths["figureIcon"], cells(poses, SHEET_COLUMNS).scaled(hero.size))
    # A board of standing heroes reads only these two frames of each.
    standing = [pose.scaled(hero.size) for pose in poses[STANDING:STANDING + 2]]
    sheet(f"hero/figure/{hero.number}_stay_front.plist",
          animations={f"{hero.number}_stay_front_stay_front": (SECONDS_PER_BREATH, standing)})
