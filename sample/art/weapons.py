"""What fighters hold. Each thing points up, with the hand at the origin, at the size of a unit on the battlefield."""

from .shapes import BRONZE, INK, STEEL, WHITE, circle, ellipse, line, paint, path, rect, rod

SHAFT, TASSEL = "#A8733C", "#E2452C"


def _shaft(top, bottom=18):
    return rod(f"M0 {bottom} V{top}", SHAFT, 2.3)


def _tassel(y):
    return path(f"M-4.5 {y} q4.5 4 9 0 l-1 8 l-3.5 -2 l-3.5 2 Z", TASSEL, 1.3)


def _hilt():
    return [rod("M0 7 V-4", "#7A3320", 2.6), circle(0, 8, 2.4, BRONZE, 1.2), rect(-6.5, -7, 13, 4, BRONZE, 2, 1.3)]


def spear(metal=STEEL):
    return [_shaft(-27), _tassel(-27), path("M0 -43 l5 9 l-5 9 l-5 -9 Z", metal, 1.6)]


def serpent(metal=STEEL):
    return [_shaft(-22), _tassel(-22),
            path("M-3 -21 q-4 -4 -1 -8 q3 -3 -.5 -7 L1 -45 l3 8 q3 4 0 8 q-2 3 -1 8 Z", metal, 1.6)]


def halberd(metal=STEEL):
    blade = "M{a} -27 H{b} Q{b} -33 {c} -36 Q{d} -25 {c} -14 Q{b} -17 {b} -23 H{a} Z"
    return [_shaft(-30), [path(blade.format(a=0, b=6 * s, c=12 * s, d=8 * s), metal, 1.5) for s in (-1, 1)],
            path("M0 -45 l3.5 9 l-3.5 8 l-3.5 -8 Z", metal, 1.5), circle(0, -25, 2.4, TASSEL, 1.1)]


def glaive(metal=STEEL):
    return [_shaft(-14), path("M-3 -13 L-3.5 -21 L-10 -25 L-4 -28 Q-3.5 -38 -9 -45 Q13 -41 12 -25 Q10.5 -17 4 -13 Z",
                                metal, 1.7),
            line("M2 -18 Q9 -27 3 -37", WHITE, 1, opacity=0.7), rect(-5, -15, 10, 4.4, BRONZE, 1.5, 1.3)]


def sword(metal=STEEL):
    return [path("M-3.4 -6 V-29 L0 -36 L3.4 -29 V-6 Z", metal, 1.6), line("M0 -9 V-29", INK, 0.8, opacity=0.4), _hilt()]


def sabre(metal=STEEL):
    return [path("M-3 -6 Q-2 -22 -5 -35 Q9 -29 7 -18 L3.5 -6 Z", metal, 1.6),
            line("M1 -10 Q3 -20 0 -28", WHITE, 1, opacity=0.7), _hilt()]


def axe(metal=STEEL):
    return [_shaft(-34, 14), path("M-6 -28 H2 Q8 -29 10 -36 Q20 -24 10 -12 Q8 -19 2 -20 H-6 Z", metal, 1.6),
            rect(-2.5, -30, 5, 12, BRONZE, 1.5, 1.2)]


def mace(metal=STEEL):
    return [_shaft(-20, 10), path("M-2 -33 L0 -39 L2 -33 Z", metal, 1.3), circle(0, -25, 9, metal, 1.7),
            ellipse(0, -25, 4, 9, None, 1, opacity=0.5)]


def bow(metal="#B5482C"):
    return [line("M-5 -25 V17", "#FFF6DC", 1.1),
            rod("M-6 -27 Q-5 -22 0 -19 Q9 -12 3 -4 Q9 4 0 11 Q-5 14 -6 19", metal, 2.6),
            rect(1, -7, 5, 6, BRONZE, 1.5, 1.1)]


def crossbow(metal=STEEL):
    return [line("M-15 -14 L0 -5 L15 -14", "#FFF6DC", 1.1), rect(-3, -26, 6, 36, paint("wood"), 2, 1.5),
            rod("M-15 -14 Q0 -30 15 -14", metal, 2.6), line("M0 -6 V-28", INK, 1.3),
            path("M0 -36 l3.5 8 h-7 Z", metal, 1.2)]


def fan(metal="#FBFAF4"):
    return [_shaft(-6, 6), path("M0 -4 L-11 -15 Q-14 -24 -7 -26 Q0 -34 7 -26 Q14 -24 11 -15 Z", metal, 1.6),
            line("M0 -5 L-6.5 -25 M0 -5 V-28 M0 -5 L6.5 -25", INK, 0.9, opacity=0.4), circle(0, -5, 2.6, BRONZE, 1.1)]


def round_fan(metal="#FFE3E6"):
    return [_shaft(-8, 6), circle(0, -17, 10, metal, 1.6), line("M-5 -11 Q0 -14 2 -20", "#7A4C22", 1),
            circle(2, -20, 2.6, "#E0506A"), circle(-3, -15, 1.7, "#E0506A")]


def staff(metal=BRONZE):
    return [_shaft(-24), rod("M-7 -31 a7 7 0 1 0 14 0 a7 7 0 1 0 -14 0", metal, 2), circle(0, -31, 3.4, "#7FD0FF", 1.1),
            path("M2 -21 l6 1 l-1 11 l-5 -1 Z", "#F6DE6A", 1.1)]


def gourd(metal=paint("roofGold")):
    return [rod("M0 18 V-26 q0 -7 8 -6", SHAFT, 2.3), circle(8, -25, 3.6, metal, 1.3), circle(8, -17, 5.4, metal, 1.4),
            line("M5 -21.5 h6", TASSEL, 1.6)]


def mallet(metal=paint("wood")):
    return [_shaft(-18, 8), rect(-10, -28, 20, 12, metal, 3, 1.6), line("M-6 -28 v12 M6 -28 v12", INK, 1, opacity=0.5)]


WEAPONS = {each.__name__: each for each in (spear, serpent, halberd, glaive, sword, sabre, axe, mace, bow, crossbow,
                                            fan, round_fan, staff, gourd, mallet)}
