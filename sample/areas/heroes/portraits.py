"""The pictures of everybody in the roster: a face, a card and a sheet of poses."""

from functools import cache

from art import Drawing, busts, figures
from packer import cells, picture, sheet

from .roster import BY_NAME

SHEET_COLUMNS = 6
STANDING = 10
SECONDS_PER_BREATH = 0.36
BOARD_DETAIL, BOARD_SHARE, BOARD_LIFT = 2, 0.84, 2
# Where the name does not begin with it.
SURNAMES = {"小乔": "乔", "南蛮战象": "象"}


def face(name):
    return f"ui/icon/hero/{BY_NAME[name].number}.png"


def head(name):
    return busts.head_only(BY_NAME[name].appearance)


def figure(name):
    return figures.frames(BY_NAME[name].appearance)[STANDING]


@cache
def poses_file(name, leftwards):
    hero = BY_NAME[name]
    base = f"{hero.number}_left" if leftwards else str(hero.number)
    poses = figures.frames(hero.appearance, leftwards)
    picture(f"hero/figure/{base}.png", cells(poses, SHEET_COLUMNS).scaled(hero.size))
    # A board of standing heroes reads only these two frames of each. It enlarges them, and writes below their feet.
    standing = [Drawing(pose.width, pose.height, pose.centred(pose.width / 2, pose.height / 2 - BOARD_LIFT, BOARD_SHARE))
                .scaled(BOARD_DETAIL * hero.size) for pose in poses[STANDING:STANDING + 2]]
    sheet(f"hero/figure/{base}_stay_front.plist", animations={f"{base}_stay_front_stay_front": (SECONDS_PER_BREATH, standing)})
    return f"hero/figure/{base}.png"


def card(name):
    return f"hero/card/{BY_NAME[name].number}.jpg"


def columns(name, friendly):
    """The picture cells of a hero's row. The player's mounts look to the left, where the enemy stands."""
    leftwards = friendly and bool(BY_NAME[name].appearance.mount)
    return dict(itemIcon=face(name), cardIcon=card(name), figureIcon=poses_file(name, leftwards))


for each in BY_NAME.values():
    picture(face(each.name), busts.face(each.appearance))
    picture(card(each.name), busts.card(each.appearance, SURNAMES.get(each.name, each.name[0])))
