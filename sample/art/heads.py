"""One head, changed by hat, beard, brows and eyes. Its middle is the origin, and the face is 50 wide.

Shapes without an edge of their own take the outline of the group, which is heavier on small figures.
"""

from functools import cache

from .shapes import BRONZE, GOLD, INK, WHITE, circle, ellipse, group, line, paint, path, rect, rod

RED, JADE, ROSE, LINEN, GAUZE, DARK_HAIR = "#DC4A32", "#5FD0B0", "#E0506A", "#F6EBD3", "#34303A", "#2C1C16"
FACE = "M-25 -6 Q-27 22 -13 31 Q0 38 13 31 Q27 22 25 -6 Q24 -24 0 -24 Q-24 -24 -25 -6 Z"


def both(*parts):
    """With their mirror image."""
    return [parts, group(parts, scale=(-1, 1))]


def _fold(outline):
    return line(outline, INK, 1.5, opacity=0.5)


def _hair(look):
    return path("M-27 2 Q-32 -30 0 -33 Q32 -30 27 2 Q23 -12 12 -15 Q0 -18 -12 -15 Q-23 -12 -27 2 Z", look.hair)


def _fringe(look):
    return path("M-27 4 Q-33 -30 0 -34 Q33 -30 27 4 Q26 -8 16 -14 Q4 -8 -4 -18 Q-12 -8 -22 -8 Q-26 -4 -27 4 Z",
                look.hair)


def _band(fill):
    return path("M-28 -9 Q0 -19 28 -9 L27 -19 Q0 -29 -27 -19 Z", fill)


def _helmet(look, *crest):
    return [crest, both(path("M29 -2 Q33 14 25 26 L18 24 Q23 10 20 -4 Z", look.dye.middle)),
            path("M-30 -3 Q-32 -38 0 -44 Q32 -38 30 -3 Q16 -12 0 -12 Q-16 -12 -30 -3 Z", look.metal),
            line("M-22 -18 Q-20 -32 -7 -37", WHITE, 2.2, opacity=0.7),
            path("M-31 -2 Q-31 -8 -29 -11 Q-14 -20 0 -20 Q14 -20 29 -11 Q31 -8 31 -2 Q16 -11 0 -11 Q-16 -11 -31 -2 Z",
                 BRONZE),
            path("M0 -28 l6 8 l-6 8 l-6 -8 Z", look.dye.light)]


def _plume(colour):
    return path("M-2 -42 Q-14 -62 -2 -72 Q0 -64 8 -66 Q20 -66 26 -54 Q16 -56 12 -50 Q8 -46 3 -42 Z", colour)


def _coronet():
    return [rod("M-25 -38 H25", "#F0C25A", 2.2),
            path("M-15 -28 L-18 -52 L-9 -45 L0 -58 L9 -45 L18 -52 L15 -28 Q0 -34 -15 -28 Z", BRONZE),
            circle(0, -40, 4, RED)]


def _blossom(x, y, colour):
    return [[circle(x + dx, y + dy, 4.4, colour) for dx, dy in ((0, -5), (5, -1), (3, 5), (-3, 5), (-5, -1))],
            circle(x, y, 2.6, GOLD, 1)]


def _spikes(look):
    return path("M-27 4 L-37 -8 L-31 -13 L-39 -27 L-27 -28 L-29 -44 L-16 -38 L-9 -54 L1 -42 L13 -53 L17 -38 L31 -42 "
                "L28 -28 L39 -25 L31 -13 L37 -7 L27 4 Q20 -14 0 -14 Q-20 -14 -27 4 Z", look.hair)


HATS = {
    "soldier": lambda look: [path("M-5 -36 Q0 -54 5 -36 Z", RED),
                             both(path("M29 -6 L32 16 L22 14 L21 -6 Z", look.dye.middle)),
                             path("M-29 -8 Q-30 -36 0 -39 Q30 -36 29 -8 Z", look.metal),
                             _fold("M0 -38 V-16 M-15 -34 V-16 M15 -34 V-16"),
                             rect(-31, -16, 62, 8, look.dye.light, 3)],
    "general": lambda look: _helmet(look, _plume(RED)),
    "tufted": lambda look: _helmet(look, rod("M0 -42 V-66", GOLD, 2.5),
                                   path("M0 -60 Q16 -56 15 -38 H-15 Q-16 -56 0 -60 Z", look.dye.light)),
    "horned": lambda look: _helmet(look, both(path("M22 -20 Q50 -26 40 -60 Q36 -40 16 -36 Z", LINEN))),
    "winged": lambda look: _helmet(look, _plume(look.dye.light)) + both(
        path("M25 -4 Q44 -8 47 -40 L39 -31 L38 -42 L32 -30 L29 -36 Q22 -20 25 -4 Z", BRONZE)),
    "crescent": lambda look: _helmet(look) + [
        path("M-24 -62 Q-28 -26 0 -25 Q28 -26 24 -62 Q18 -37 0 -37 Q-18 -37 -24 -62 Z", BRONZE)],
    "lion": lambda look: _helmet(look, path(
        "M-30 14 L-43 6 L-37 -4 L-47 -17 L-37 -23 L-41 -39 L-27 -40 L-23 -55 L-10 -51 L0 -62 L10 -51 L23 -55 L27 -40 "
        "L41 -39 L37 -23 L47 -17 L37 -4 L43 6 L30 14 L26 -10 H-26 Z", LINEN)),
    "pheasant": lambda look: [both(rod("M6 -44 Q14 -76 40 -68 Q54 -60 52 -36", RED, 3.6)), _hair(look),
                              _band(look.dye.middle), _coronet()],
    "crown": lambda look: [_hair(look), _coronet()],
    "emperor": lambda look: [_hair(look), path("M-17 -27 L-14 -50 H14 L17 -27 Q0 -33 -17 -27 Z", GAUZE),
                             rect(-17, -35, 34, 6, BRONZE, 2),
                             both([circle(x, y, 2.2, JADE if y % 2 else RED, 1) for x in (24, 32)
                                   for y in (-45, -40, -35, -30)]),
                             path("M-37 -49 L-31 -58 H31 L37 -49 Z", GAUZE), line("M-34 -50 H34", GOLD, 2)],
    "scholar": lambda look: [_hair(look),
                             path("M-27 -12 Q-28 -46 -20 -54 Q0 -62 20 -54 Q28 -46 27 -12 Q0 -22 -27 -12 Z",
                                  look.dye.light),
                             _fold("M-9 -28 V-56 M9 -28 V-56"), _band(LINEN), circle(0, -19, 4, JADE)],
    "official": lambda look: [both(path("M20 -28 Q48 -38 49 -27 Q48 -17 20 -23 Z", GAUZE)),
                              rect(-16, -56, 32, 30, GAUZE, 11), _hair(look),
                              path("M-27 -10 Q-28 -38 0 -38 Q28 -38 27 -10 Q0 -20 -27 -10 Z", GAUZE),
                              rect(-5, -29, 10, 9, look.dye.light, 2)],
    "topknot": lambda look: [rod("M6 -36 Q30 -44 38 -16", look.dye.light, 3), _fringe(look),
                             path("M-11 -31 Q-16 -54 0 -54 Q16 -54 11 -31 Z", look.dye.light),
                             rod("M-20 -36 H18", GOLD, 2)],
    "turban": lambda look: [path("M-28 -2 Q-32 -34 0 -38 Q32 -34 28 -2 Q0 -16 -28 -2 Z", look.dye.light),
                            _fold("M-28 -6 Q-4 -14 16 -34 M-24 -18 Q-8 -24 4 -37 M28 -6 Q14 -14 4 -14"),
                            path("M22 -20 Q36 -30 40 -18 Q34 -18 32 -12 Q38 -8 34 0 Q26 -6 24 -14 Z", look.dye.middle)],
    "headband": lambda look: [_spikes(look), path("M26 -16 L44 -8 L36 -4 L40 8 L26 -8 Z", look.dye.middle),
                              _band(look.dye.light)],
    "straw": lambda look: [_hair(look), path("M-46 -10 Q-20 -26 0 -48 Q20 -26 46 -10 Q0 -20 -46 -10 Z",
                                             paint("roofThatch")),
                           _fold("M0 -47 L-20 -14 M0 -47 V-16 M0 -47 L20 -14"), circle(0, -48, 4, look.dye.middle)],
    "hood": lambda look: [path("M0 -46 Q38 -36 35 10 Q36 26 26 34 Q30 -10 0 -17 Q-30 -10 -26 34 Q-36 26 -35 10 "
                               "Q-38 -36 0 -46 Z", look.dye.middle),
                          line("M-27 14 Q-27 -14 0 -21 Q27 -14 27 14", look.dye.light, 3)],
    "taoist": lambda look: [_hair(look), path("M-15 -26 L-19 -52 L0 -64 L19 -52 L15 -26 Z", look.dye.light),
                            _band(look.dye.light),
                            circle(0, -43, 8, WHITE),
                            path("M0 -51 A8 8 0 0 1 0 -35 A4 4 0 0 1 0 -43 A4 4 0 0 0 0 -51 Z", INK, 0.1)],
    "feathers": lambda look: [[group(path("M0 -20 Q-12 -46 0 -64 Q12 -46 0 -20 Z", colour), turn=turn)
                               for turn, colour in ((-44, JADE), (44, JADE), (-22, GOLD), (22, GOLD), (0, RED))],
                              _hair(look), _band(RED), both(circle(29, 17, 5.5, None, 2.6, GOLD))],
    "bald": lambda look: [path("M-25.5 -6 Q-27 -34 0 -35 Q27 -34 25.5 -6", look.skin),
                          line("M-16 -22 Q-13 -28 -6 -29", WHITE, 2.4, opacity=0.7),
                          path("M-27 -8 Q0 -17 27 -8 L26 -14 Q0 -23 -26 -14 Z", BRONZE)],
    "buns": lambda look: [both(circle(22, -33, 11, look.hair), rod("M29 -26 q8 8 5 22", look.dye.light, 2.4)),
                          _fringe(look),
                          both(circle(16, -28, 3.4, look.dye.light))],
    "lady": lambda look: [both(ellipse(11, -46, 9, 14, look.hair), rod("M14 -34 L35 -42", GOLD, 1.8),
                               line("M35 -42 V-26", GOLD, 1.8),
                               circle(35, -24, 2.8, ROSE, 1.1)), _fringe(look), _blossom(0, -33, look.dye.light)],
    "maiden": lambda look: [ellipse(8, -40, 15, 12, look.hair), rod("M-10 -50 L30 -34", JADE, 2), _fringe(look),
                            _blossom(-21, -23, look.dye.light)],
    "ponytail": lambda look: [path("M2 -34 Q10 -62 32 -50 Q50 -34 40 10 Q34 -10 30 -24 Z", look.hair), _fringe(look),
                              rod("M5 -39 L17 -32", GOLD, 4),
                              path("M-27 -14 Q0 -28 27 -14 L25 -21 Q0 -34 -25 -21 Z", look.dye.light)],
}
WOMEN = {"buns", "lady", "maiden", "ponytail"}
HELMETS = {"soldier", "general", "tufted", "horned", "winged", "crescent", "lion"}
LONG_HAIRED = {"lady", "maiden", "taoist", "feathers"}


def _moustache(look):
    return both(path("M0 16 Q10 12 18 24 Q8 22 0 19.5 Z", look.hair, 1))


BEARDS = {
    "shaven": lambda look: [],
    "moustache": _moustache,
    "goatee": lambda look: [path("M-7 27 Q0 31 7 27 Q6 40 0 48 Q-6 40 -7 27 Z", look.hair), _moustache(look)],
    "whiskers": lambda look: [both(rod("M3 18 Q14 16 15 40", look.hair, 2, 0.7)),
                              path("M-3 30 H3 L0 50 Z", look.hair, 1.2)],
    "full": lambda look: [path("M-26 4 Q-29 36 0 42 Q29 36 26 4 Q22 20 12 18 Q0 12 -12 18 Q-22 20 -26 4 Z", look.hair)],
    "long": lambda look: [path("M-21 14 Q-20 24 -14 26 Q-17 48 -5 61 Q0 66 5 61 Q17 48 14 26 Q20 24 21 14 "
                               "Q14 22 6 17 Q0 14 -6 17 Q-14 22 -21 14 Z", look.hair),
                          line("M-6 32 Q-8 46 -3 58 M6 32 Q8 46 3 58", "#8A6A5A", 1.4, opacity=0.7)],
    "wild": lambda look: [path("M-27 2 L-33 12 L-28 14 L-33 24 L-26 24 L-27 35 L-18 32 L-15 42 L-6 37 L0 45 L6 37 "
                               "L15 42 L18 32 L27 35 L26 24 L33 24 L28 14 L33 12 L27 2 "
                               "Q22 18 12 17 Q0 11 -12 17 Q-22 18 -27 2 Z", look.hair)],
}
# The right brow, and its weight
BROWS = {"calm": ("M18 -4 Q12 -8 5 -4", 1.45), "fierce": ("M19 -7 L5 -1", 1.8), "fine": ("M18 -4 Q12 -8 6 -5", 0.9),
         "worried": ("M19 -2 Q12 -3 6 -7", 1.3)}


def _round_eye():
    return [ellipse(0, 5, 3.3, 4.7, INK), circle(1.1, 3.4, 1.2, WHITE)]


def _pair(eye):
    return [group(eye, x=x) for x in (-11, 11)]


EYES = {
    "round": _pair(_round_eye()),
    "narrow": both(path("M5 6 Q11 1 19 2 Q13 9 5 6 Z", WHITE, 1.5), circle(11, 4.6, 2.4, INK)),
    "glaring": _pair([circle(0, 5, 5.4, WHITE, 1.5), circle(0, 5, 2.5, INK)]),
    "smiling": both(line("M6 6 Q11 0 16 6", INK, 2.6)),
    "patch": [group(_round_eye(), x=-11), line("M-20 -12 L25 10", INK, 2.4), ellipse(11, 5, 7, 6.4, GAUZE, 1.4)],
}
SHUT_EYES = both(line("M6 5 Q11 9 16 5", INK, 3.2))
WINCING_EYES = both(line("M16 1 L7 5 L16 9", INK, 3.2))


def _mouth(look, mood):
    if mood in ("shout", "hurt"):
        return ellipse(0, 24, 5.5, 4.5, "#8E2C1E", 1.6)
    if look.beard in ("wild", "full"):
        return path("M-6 23 Q0 20 6 23 Q0 28 -6 23 Z", WHITE, 1.5)
    if look.hat in WOMEN:
        return path("M-4.5 22.5 Q0 21 4.5 22.5 Q0 28 -4.5 22.5 Z", "#D6404A")
    if look.beard == "long":
        return line("M-4 21 Q0 23 4 21", "#D08868", 1.8)
    return line("M-5 24.5 Q0 22.5 5 24.5" if look.brows == "fierce" else "M-5 23 Q0 26.5 5 23", "#7A3320", 2)


def _features(look, mood, edge):
    outline, weight = BROWS[look.brows]
    eyes = {"tired": SHUT_EYES, "hurt": WINCING_EYES}.get(mood, EYES[look.eyes])
    lashes = look.hat in WOMEN and both(line("M14.5 3 l4 -2.4", INK, 2))
    return [eyes, lashes, both(line(outline, DARK_HAIR, weight * edge)), line("M0 9 q3 4 -1 5", "#9A5535", 1.6),
            _mouth(look, mood)]


def back_hair(look):
    return look.hat in LONG_HAIRED and path("M-27 -6 Q-38 20 -30 44 Q0 52 30 44 Q38 20 27 -6 Z", look.hair)


def _nape(look):
    """The head from behind, below its hat."""
    if look.hat in HELMETS:
        return [path("M-29 -14 L-32 24 Q0 38 32 24 L29 -14 Z", look.metal),
                line("M-29 2 Q0 10 29 2 M-30 14 Q0 24 30 14 M-11 -10 V28 M11 -10 V28", INK, 2.4, opacity=0.5)]
    return path(FACE, {"hood": look.dye.middle, "bald": look.skin}.get(look.hat, look.hair))


@cache
def head(look, facing="front", mood="", edge=2.2, with_back_hair=True):
    """`facing` is front, right or back, and `mood` none, shout, hurt or tired."""
    def outlined(*parts, **more):
        return group(*parts, stroke=INK, stroke_width=edge, **more)

    long_hair = with_back_hair and back_hair(look)
    ears = both(circle(26, 6, 5, look.skin))
    hat = HATS[look.hat](look)
    if facing == "back":
        return outlined(ears, _nape(look), long_hair, hat, scale=(look.girth, 1))
    turned = 5 if facing == "right" else 0
    return group(outlined(long_hair, ears, path(FACE, look.skin)), both(ellipse(15, 14, 5, 3, "#E0603C", opacity=0.25)),
                 outlined(BEARDS[look.beard](look), x=turned / 2), group(_features(look, mood, edge), x=turned),
                 outlined(hat), scale=(look.girth, 1))
