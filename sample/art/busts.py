"""A fighter from the chest up: as an item's icon, and as the picture on his card."""

from .drawing import Drawing
from .heads import LINEN, RED, back_hair, both, head
from .lettering import label
from .shapes import BRONZE, GOLD, INK, WHITE, circle, ellipse, gradient, group, line, path, radial, rect
from .weapons import WEAPONS

CARD = (336, 400)
HIDE = gradient("#B4B9C0", "#7B828C")
SHOULDERS = "M-48 84 Q-52 42 -22 36 H22 Q52 42 48 84 Z"


def _seams(outline):
    return line(outline, INK, 1.2, opacity=0.45)


def _armour(look):
    return [path(SHOULDERS, look.dye.middle), path("M-27 84 L-22 38 Q0 30 22 38 L27 84 Z", look.metal),
            _seams("M-23 50 Q0 44 23 50 M-24 60 Q0 54 24 60 M-25 70 Q0 64 25 70 M-12 38 V84 M0 36 V84 M12 38 V84"),
            circle(0, 60, 8, BRONZE), circle(0, 60, 3.4, look.dye.middle, 1.2),
            both(path("M50 66 Q54 40 30 36 Q16 38 17 52 Q20 64 34 68 Z", BRONZE), _seams("M47 56 Q34 46 20 53")),
            path("M-22 36 Q0 50 22 36 Q16 28 0 28 Q-16 28 -22 36 Z", look.dye.light)]


def _robe(look):
    return [path(SHOULDERS, look.dye.middle), path("M-17 32 H17 L0 62 Z", look.dye.dark),
            path("M-18 33 L4 62 L-3 70 L-27 38 Z", LINEN), path("M18 33 L-14 84 H-3 L27 38 Z", LINEN),
            both(_seams("M36 52 Q32 66 34 84"), line("M30 42 Q42 46 44 60", look.dye.light, 2))]


def _bare(look):
    return [path(SHOULDERS, look.skin), _seams("M0 50 V66 M-24 64 Q-10 72 0 66 Q10 72 24 64 M-32 56 V84 M32 56 V84"),
            path("M-34 38 L-20 35 L34 84 H14 Z", look.dye.middle),
            [circle(x, y, 3, BRONZE, 1.2) for x, y in ((-16, 47), (-2, 60), (12, 73))]]


GARBS = {"armour": _armour, "robe": _robe, "bare": _bare}
# An armour's scarf hides the neck.
NECKS = {"robe": "M-10 26 V42 L0 55 L10 42 V26 Z", "bare": "M-17 37 Q-12 35 -12 26 H12 Q12 35 17 37"}


def neck(look):
    shadow = path("M-9 30 V37 Q0 44 9 37 V30 Z", "#9A5535", 0.1, opacity=0.3)
    return look.garb in NECKS and [path(NECKS[look.garb], look.skin), shadow]


def _elephant():
    return [path(SHOULDERS, HIDE), both(path("M22 -26 Q62 -44 60 0 Q56 36 24 26 Z", HIDE),
                                        path("M30 -16 Q53 -28 51 0 Q48 22 30 18 Z", "#D9A6A0", 0.1)),
            ellipse(0, -2, 32, 36, HIDE), both(path("M14 22 Q18 48 38 46 Q28 38 25 16 Z", LINEN)),
            path("M-13 12 Q-12 60 -2 70 Q14 76 18 62 Q8 62 9 50 L13 12", HIDE),
            _seams("M-9 26 h18 M-8 36 h16 M-7 46 h13"),
            path("M-25 -26 Q0 -46 25 -26 L0 2 Z", RED), circle(0, -22, 6, BRONZE),
            both(circle(17, 0, 3, INK, 0.1), line("M25 -8 L12 -4", INK, 3))]


def bust(look):
    """A shape with the head's middle at the origin."""
    if look.mount == "elephant":
        return group(_elephant(), stroke=INK, stroke_width=2.2)
    body = [back_hair(look), GARBS[look.garb](look), neck(look)]
    return group(body, stroke=INK, stroke_width=2.2, scale=(look.girth, 1)) + head(look, with_back_hair=False)


def face(look):
    return Drawing(80, 80, rect(0, 0, 80, 80, look.silk, 8), circle(40, 40, 39, radial("#FFFFFF70", "#FFFFFF00")),
                   group(bust(look), x=40, y=43, scale=0.62))


def head_only(look):
    return Drawing(80, 80, group(head(look), x=40, y=44, scale=0.78))


def held_weapon(look):
    """The fist is at the origin."""
    sleeve = look.skin if look.garb == "bare" else look.dye.middle
    return group(WEAPONS[look.weapon](), path("M-6 3 H5 L7 24 H-12 Z", sleeve, 1.3),
                 rect(-7, 2.5, 13, 3.6, BRONZE, 1.6, 1.2), rect(-5, -4.5, 9.5, 8, look.skin, 3.4, 1.2),
                 line("M0 -2 h4 M0 0.6 h4", INK, 0.6, opacity=0.6))


def card(look, sign):
    """`sign` is brushed on the silk. The card's frame, flag and foot are laid over this by the screens."""
    width, height = CARD
    brushed = [label(sign, 0, 0, 186, "#FFF3D0", stroke="#FFF3D0", stroke_width=4),
               line("M-86 56 L19 -78 M-56 84 L60 -67 M-4 88 L88 -26", look.cloth.middle, 2.2, opacity=0.55)]
    weapon = look.mount != "elephant" and group(held_weapon(look), x=272, y=350, scale=3.5, turn=4)
    return Drawing(width, height, rect(0, 0, width, height, look.silk),
                   line("".join(f"M{x} 0 L0 {x}" for x in range(36, 340, 36)), WHITE, 1.4, opacity=0.1),
                   circle(196, 240, 170, radial(GOLD + "66", GOLD + "00")),
                   line("M208 78 q21 -27 45 -6 q27 -15 36 12 M250 128 q18 -21 39 -6 q21 -9 27 12", WHITE, 3.4,
                        opacity=0.22),
                   group(brushed, x=104, y=108, turn=-4), group(bust(look), x=162, y=236, scale=2.25), weapon)
