"""A fighter on the battlefield: the 35 poses of his sheet, each in a cell of 96."""

from functools import cache
from typing import NamedTuple

from .busts import HIDE
from .drawing import Drawing, kit
from .goods import wheel
from .heads import LINEN, RED, head
from .shapes import BRONZE, GOLD, INK, WHITE, circle, ellipse, group, line, paint, path, rect, rod, star
from .weapons import SHAFT, WEAPONS

CELL = 96
BOOT = "#4A2A1C"
FEET = (48, 81)


class Pose(NamedTuple):
    facing: str
    hand: tuple = (64, 64)
    turn: int = 6  # of the weapon
    sink: int = 0
    lean: int = 0
    step: int = 0  # -1 and 1: the left and the right foot is lifted
    mood: str = ""
    sign: str = ""  # one of SIGNS


SIGNS = {
    "": "",
    "blow": star(30, 36, 11, 5, "#FFF3B0", 1.8, "#E23B22"),
    "sweat": path("M68 26 q6 9 0 11 q-6 -2 0 -11 Z", "#BFE6FA", 1.3),
    "stars": [star(x, y, size, size * 0.45, "#FFE27A", 1.3) for x, y, size in ((22, 26, 8), (82, 70, 5))],
    "speed": line("M12 48 h14 M8 57 h16 M12 66 h12", WHITE, 2.4),
    "magic": [circle(76, 34, 10, "#BFF0FF", opacity=0.5), star(76, 34, 11, 3, WHITE, 1.2, "#3A9BE0", points=4)],
    "arc right": kit("effect-slash").centred(82, 50, 0.45, 125),
    "arc front": kit("effect-slash").centred(66, 74, 0.45, 185),
    "arc back": kit("effect-slash").centred(48, 14, 0.45, 45),
}
# By the way a weapon is used and the facing: hand and turn as it winds up, swings, strikes and comes back.
STROKES = {
    "swing": {"right": (((56, 58), -30), ((61, 58), 35), ((58, 63), 100), ((60, 65), 60)),
              "front": (((64, 54), -14), ((65, 60), 45), ((60, 62), 140), ((63, 64), 55)),
              "back": (((64, 62), 50), ((63, 56), 10), ((61, 54), -35), ((63, 60), -5))},
    "thrust": {"right": (((52, 64), 65), ((46, 63), 86), ((58, 62), 90), ((56, 64), 55)),
               "front": (((65, 58), 60), ((64, 50), 165), ((61, 58), 175), ((64, 62), 60)),
               "back": (((65, 68), 0), ((64, 70), -6), ((62, 50), -8), ((64, 60), 0))},
    "shoot": {"right": (((64, 62), 8), ((68, 60), 0), ((72, 60), -6), ((66, 62), 4)),
              "front": (((60, 64), 40), ((52, 66), 85), ((52, 70), 90), ((60, 64), 40)),
              "back": (((64, 56), -30), ((60, 34), -80), ((60, 30), -85), ((64, 56), -30))},
    "cast": dict.fromkeys(("right", "front", "back"), (((64, 60), -8), ((66, 52), 5), ((68, 54), 32), ((66, 60), 18))),
}
USES = {"spear": "thrust", "serpent": "thrust", "crossbow": "thrust", "bow": "shoot", "fan": "cast",
        "round_fan": "cast", "staff": "cast", "gourd": "cast"}


def poses(weapon):
    use = USES.get(weapon, "swing")

    def stand(facing):
        return [Pose(facing), Pose(facing, turn=9, sink=1)]

    def attack(facing):
        flourish = {"swing": f"arc {facing}", "cast": "magic",
                    "thrust": "speed" if facing == "right" else ""}.get(use, "")
        leans = (-5, -2, 6, 2) if facing == "right" else (0,) * 4
        return [Pose(facing, hand, turn, lean=lean, **(dict(mood="shout", sign=flourish, step=1) if index == 2 else {}))
                for index, ((hand, turn), lean) in enumerate(zip(STROKES[use][facing], leans))]

    def tired(facing):
        return [Pose(facing, (65, 60), 14, sink, 4, mood="tired", sign=sign) for sink, sign in ((5, "sweat"), (7, ""))]

    def walk(facing):
        return [Pose(facing, turn=10 + 5 * step, sink=-(step > 0) * 2, lean=2 * step, step=step) for step in (-1, 1)]

    hit = [Pose("front", turn=22, lean=-9, mood="hurt", sign="blow"),
           Pose("front", turn=28, lean=-4, sink=2, mood="hurt")]
    win = [Pose("front", (66, 58), 4), Pose("front", (67, 50), 8, sink=-3, mood="shout", sign="stars")]
    dodge = [Pose("front", turn=16, lean=12, sign="speed")]
    back = stand("back") + attack("back") + tired("back") + walk("back")
    front = stand("front") + hit + attack("front") + win + dodge + tired("front") + walk("front")
    return back + front + stand("right") + attack("right") + tired("right") + walk("right")


@cache
def _torso(look):
    if look.garb == "robe":
        return group(path("M38 53 H58 L64 78 Q48 82 32 78 Z", look.dye.middle, 1.9),
                     line("M42 54 L48 63 L54 54", LINEN, 3),
                     line("M34 76 Q48 79.5 62 76", look.cloth.light, 2),
                     rect(35.5, 64, 25, 4, look.cloth.dark, 1.6, 1.4))
    return group(path("M37 64 H59 L63 75 Q48 80 33 75 Z", look.cloth.middle, 1.9),
                 line("M41 66 L39 76 M48 66 V78 M55 66 L57 76", INK, 1.1, opacity=0.5),
                 rect(36, 53, 24, 14, look.skin if look.garb == "bare" else look.metal, 5, 1.9),
                 rect(35.5, 63.5, 25, 4, BRONZE, 1.6, 1.4))


@cache
def _arm(look, shoulder, hand):
    sleeve = "#D9A070" if look.garb == "bare" else look.dye.light
    return group(rod("M{} {} L{} {}".format(*shoulder, *hand), sleeve, 4.8, 1.8), circle(*hand, 3.5, look.skin, 1.5))


@cache
def _weapon(name):
    return group(WEAPONS[name]())


def _rider(look, pose):
    """All of a fighter but his legs."""
    armed = [group(_weapon(look.weapon), x=pose.hand[0], y=pose.hand[1], turn=pose.turn),
             _arm(look, (53 if pose.facing == "right" else 58, 58), pose.hand)]
    free_arm = _arm(look, (38, 57), (30, 48) if pose.sign == "stars" else (33, 66))
    top = group(head(look, pose.facing, pose.mood, 3.5), x=48, y=42 + (pose.mood == "tired") * 2, scale=0.53)
    cloaked = look.garb == "armour"
    if pose.facing == "back":
        cloak = cloaked and path("M38 54 Q30 66 32 77 Q48 82 64 77 Q66 66 58 54 Z", look.cloth.middle, 1.9)
        return [armed, free_arm, _torso(look), cloak, top]
    if pose.facing == "right":
        cloak = cloaked and path(f"M42 54 Q28 60 {26 - 3 * pose.step} 76 Q36 77 44 68 Z", look.cloth.dark, 1.8)
        return [cloak, _torso(look), top, armed]
    return [free_arm, _torso(look), top, armed]


def _upper(look, pose, **more):
    return group(group(_rider(look, pose), y=pose.sink, turn=pose.lean, about=(48, 76)), **more)


def _on_foot(look, pose):
    stride = 3 * pose.step if pose.facing == "right" else 0
    legs = [rect(x - side * stride, 70 - 3 * (pose.step == side), 8, 11, BOOT, 3, 1.8)
            for x, side in ((38, -1), (50, 1))]
    return [legs, _upper(look, pose)]


def _horse(coat, mane, pose):
    kick = 5 * pose.step
    return group(rod(f"M30 66 L{26 - kick} 80 M38 68 L{40 + kick} 80 M58 68 L{56 - kick} 80 M66 66 L{70 + kick} 80",
                     coat, 4.6, 1.7),
                 path("M22 56 Q10 58 12 74 Q18 72 20 64 Z", mane, 1.7),
                 path("M20 60 Q20 50 34 50 L58 52 Q66 46 72 34 L76 30 L79 35 Q90 42 91 48 Q90 53 84 52 L77 49 "
                      "Q76 64 68 70 Q44 74 26 70 Q20 68 20 60 Z", coat, 2),
                 path("M60 52 Q64 40 73 31 L68 30 Q58 38 55 51 Z", mane, 1.4),
                 circle(80, 41, 1.8, INK), line("M76 46 H88 M77 36 L74 49", GOLD, 2),
                 path("M31 50 H53 L55 66 Q42 70 29 66 Z", "#CB3F28", 1.6), line("M30 64 Q42 68 54 64", GOLD, 2))


def _on_horse(look, pose):
    """The horse is always seen from the side, by which riders are known; only the rider turns."""
    return [_horse(*look.coat, pose), rect(38, 60, 8, 10, BOOT, 3, 1.8),
            _upper(look, pose._replace(sink=min(pose.sink, 3)), x=-6, y=-14, scale=0.9, about=(48, 76))]


def _with_engine(look, pose):
    throw = 25 if pose.mood == "shout" else -28
    arm = group(rod("M0 8 V-34", SHAFT, 3.4), path("M-2 -42 q-12 7 0 13 Z", paint("walnut"), 1.6),
                throw < 0 and circle(3, -36, 5, paint("rock"), 1.5), x=74, y=58, turn=throw + 22)
    engine = [arm, rod("M60 74 L74 54 L88 74", SHAFT, 3.6), rect(52, 69, 42, 6, paint("wood"), 2, 1.7),
              wheel(61, 77, 7), wheel(85, 77, 7)]
    return [engine, group(_on_foot(look, pose._replace(sign="")), x=-16)]


def _on_elephant(look, pose):
    kick = 3 * pose.step
    trunk = "M80 46 Q96 44 92 24" if pose.mood == "shout" else "M80 46 Q92 56 87 72"
    return [rod(f"M22 62 L{20 - kick} 78 M34 62 L{35 + kick} 78 M52 62 L{51 - kick} 78 M63 62 L{65 + kick} 78",
                "#8C939C", 9, 1.6),
            rod("M12 48 Q4 54 6 64", "#8C939C", 2), ellipse(41, 52, 31, 20, HIDE, 1.8),
            group(_upper(look, pose._replace(sign="")), x=15, y=-7, scale=0.55),
            path("M24 34 H56 L58 60 Q41 66 23 60 Z", RED, 1.6), line("M24 56 Q41 62 57 56", GOLD, 2.4),
            circle(40, 46, 5, BRONZE, 1.2),
            rod(trunk, "#9AA0A9", 7, 1.6), circle(72, 42, 15, HIDE, 1.8),
            path("M68 30 Q50 26 53 46 Q58 60 68 50 Z", HIDE, 1.6),
            path("M76 51 Q84 60 96 52 Q86 54 82 47 Z", LINEN, 1.3), circle(78, 39, 1.7, INK),
            path("M68 27 Q80 26 85 36 L74 34 Z", RED, 1.3)]


# How a mount is drawn, at what scale, and half the width of its shadow
MOUNTS = {"": (_on_foot, 0.88, 16), "horse": (_on_horse, 0.86, 28), "engine": (_with_engine, 0.8, 36),
          "elephant": (_on_elephant, 0.86, 36)}


def frames(look, leftwards=False):
    """A mount shows its side even from the front; `leftwards` turns it, and its rider, to the left there."""
    draw, scale, shadow = MOUNTS[look.mount]
    return [Drawing(CELL, CELL, group(ellipse(*FEET, shadow, 4.6, INK, opacity=0.28), draw(look, pose),
                                      SIGNS[pose.sign], y=-3, about=FEET,
                                      scale=(-scale if leftwards and pose.facing != "right" else scale, scale)))
            for pose in poses(look.weapon)]
