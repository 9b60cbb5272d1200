"""The interface's parts at any size. Ornaments stay within 32 of the corners, so they can be cut in thirds."""

from .drawing import Drawing, kit
from .lettering import label
from .shapes import (BRONZE, CREAM, GOLD, INK, WHITE, circle, ellipse, gradient, group, line, paint, path, polygon,
                     radial, rect, rod, star)

SUNK_LACQUER = paint("lacquerDeep")
DULL_BRONZE = "#C08A35"
PRESSED = {"cinnabar": paint("cinnabarDown"), "walnut": paint("walnutDown"), "lacquer": SUNK_LACQUER,
           "jade": gradient("#17503A", "#2F7D58"), "dim": paint("dim")}
BAR_COLOURS = {
    "own": ("#9DD5AD", "#4CB36A", "#43824A"), "friend": ("#F8DD8D", "#F2C230", "#B78D22"),
    "enemy": ("#EF9385", "#E23B22", "#AC2E18"), "wood": ("#D6B595", "#B5793F", "#8C5A2C"),
    "stone": ("#B9C0C3", "#7F8C92", "#676766"), "stamina": ("#FFD493", "#FFB13B", "#C08129"),
}
SIGNS = {"close": "M17.4 16.4 L34.6 33.6 M34.6 16.4 L17.4 33.6", "plus": "M17.4 25 H34.6 M26 16.4 V33.6",
         "back": "M34.6 17.2 Q36.4 25 19.1 25 M25.1 17.2 L16.5 25 L25.1 32.8", "minus": "M17.4 25 H34.6",
         "left": "M29 16 L20 25 L29 34", "right": "M23 16 L32 25 L23 34", "up": "M17 29 L26 20 L35 29",
         "down": "M17 22 L26 31 L35 22"}
MARKS = {"worn": ("装", "#2F8560"), "main": ("主", "#C9862B"), "guard": ("守", "#2F5F93"),
         "line_up": ("阵", "#CB3F28"), "group": ("队", "#6B4FA0"), "no_sale": ("禁", "#6B655B"),
         "strongest": ("强", "#C05A12")}
LAMPS = {"ready": "#4CB36A", "off": "#8A8178"}
TICK = "M11 21 L18 28 L30 12"
TILE = 92


def _box(width, height, inset, fill, radius, edge=0, ink=INK, down=0, **more):
    return rect(inset, inset + down, width - 2 * inset, height - 2 * inset, fill, radius, edge, ink, **more)


def _stroke_sign(outline, colour="#FFF0C4"):
    return rod(outline, colour, 4.8, 1.7)


def corners(width, height):
    """The bronze fittings of a frame."""
    return [kit("corner").at(x, y, (mirror_x, mirror_y))
            for x, mirror_x in ((0, 1), (width, -1)) for y, mirror_y in ((0, 1), (height, -1))]


def panel(width, height):
    inner_width, inner_height = width - 4, height - 6
    return Drawing(width, height, rect(0, 4, width, height - 4, INK, 15, opacity=0.16),
                   rect(2, 4, width - 4, height - 5, INK, 13, opacity=0.25), group(
        _box(inner_width, inner_height, 1, paint("lacquer"), 12, 2),
        _box(inner_width, inner_height, 4.5, None, 9, 2, BRONZE),
        _box(inner_width, inner_height, 10, paint("paper"), 6, 1.6),
        _box(inner_width, inner_height, 12, None, 4.5, 1.2, WHITE, opacity=0.6),
        corners(inner_width, inner_height), x=2))


def _rimmed(width, height, fill, radius, rim, rim_fill=BRONZE, shadow=True):
    """A face in a bronze rim above its shadow."""
    body = height - 4
    return Drawing(width, height, shadow and _box(width, body, 1, INK, radius, down=4, opacity=0.33),
                   _box(width, body, 1, rim_fill, radius, 2),
                   _box(width, body, 1 + rim, fill, max(radius - rim, 0), 1.5))


def tray(width, height):
    return _rimmed(width, height, SUNK_LACQUER, 12, 5)


def pill(width, height):
    return _rimmed(width, height, SUNK_LACQUER, (height - 6) / 2, 3)


def button(width, height, colour="cinnabar", pressed=False, text="", font=24):
    """`colour` is cinnabar, walnut, lacquer or dim."""
    face = _rimmed(width, height, PRESSED[colour] if pressed else paint(colour), 10, 4,
                   "#9A9186" if colour == "dim" else BRONZE, shadow=not pressed)
    if pressed:
        light = rect(6, 6, width - 12, 5, INK, 2.5, opacity=0.3)
    else:
        light = rect(8, 7, width - 16, (height - 18) * 0.42, paint("gloss"), 5)
    return face.plus(light, text and label(text, width / 2, height / 2 - 2 + pressed, font, edge=2))


def plaque(width, height, text=""):
    def outline(inset):
        right, bottom = width - 1, height - 4
        return (f"M{1 + inset} 13 Q13 13 13 {1 + inset} H{right - 12} Q{right - 12} 13 {right - inset} 13 "
                f"V{bottom - 12} Q{right - 12} {bottom - 12} {right - 12} {bottom - inset} H13 "
                f"Q13 {bottom - 12} {1 + inset} {bottom - 12} Z")
    return Drawing(width, height, group(path(outline(0), INK), y=4, opacity=0.3), path(outline(0), BRONZE, 2),
                   path(outline(4.5), paint("indigo"), 1.6),
                   text and label(text, width / 2, height / 2 - 2, 28, "#FFDF8C", 2))


def inset(width, height):
    return Drawing(width, height, _box(width, height, 1, paint("paperIn"), 8, 1.6, "#B48A50"))


def row(width, height):
    return Drawing(width, height, _box(width, height, 1, "#FFFAEC", 8, 1.5, "#CDAA74"))


def chosen_row(width, height):
    return Drawing(width, height, _box(width, height, 1, paint("cinnabar"), 8, 2),
                   _box(width, height, 4, None, 6, 1.8, GOLD),
                   rect(7, 5, width - 14, height * 0.36, paint("gloss"), 5))


def input_box(width, height):
    return Drawing(width, height, _box(width, height, 1, paint("paperIn"), 8, 1.8),
                   line(f"M9 5 H{width - 9}", "#8A6236", opacity=0.45))


def strip(width, height, opacity=1):
    """Dark lacquer with a thin bronze line: behind numbers, hints and text over the world."""
    return Drawing(width, height, _box(width, height, 1, "#2A110D", min(8, height / 4), 1.4, DULL_BRONZE,
                                       fill_opacity=opacity))


def shade(width, height, opacity=0.6):
    """What lies behind questions."""
    return Drawing(width, height, rect(0, 0, width, height, INK, opacity=opacity))


def highlight(width, height):
    """The frame around the chosen cell."""
    return Drawing(width, height, _box(width, height, 3, None, 12, 6),
                   _box(width, height, 3, None, 12, 3.4, "#FFDF8C"))


def rule(width, height):
    return Drawing(width, height, line(f"M1 {height / 2} H{width - 1}", "#B48A50", 1.6, opacity=0.7))


def tab(width, height, on, text=""):
    right = width - 1
    body = path(f"M1 {height} V11 Q1 1 11 1 H{right - 10} Q{right} 1 {right} 11 V{height} Z",
                paint("paper" if on else "lacquer"), 2)
    if on:
        trim = line(f"M9 6 H{width - 9}", "#CB3F28", 4)
    else:
        trim = line(f"M5 {height - 2} V12 Q5 5 12 5 H{width - 12} Q{width - 5} 5 {width - 5} 12 V{height - 2}",
                    DULL_BRONZE, 1.4, opacity=0.8)
    return Drawing(width, height, body, trim,
                   text and label(text, width / 2, height / 2 + 3, 24, "#A3281A" if on else "#F2D9A4", bold=on))


def side_tab(width, height, on, text=""):
    """A tab on a panel's left edge; its word runs downwards."""
    def outline(inset):
        bottom = height - inset
        return (f"M{width} {inset} H{inset + 10} Q{inset} {inset} {inset} {inset + 10} V{bottom - 10} "
                f"Q{inset} {bottom} {inset + 10} {bottom} H{width}")
    top = height / 2 - 15 * (len(text) - 1)
    return Drawing(width, height, path(outline(1) + " Z", paint("cinnabar" if on else "lacquer"), 2),
                   line(outline(5), GOLD if on else DULL_BRONZE, 1.6),
                   [label(sign, width / 2, top + 30 * index, 26, CREAM if on else "#F2D9A4", 1.5)
                    for index, sign in enumerate(text)])


def trough(width, height):
    return Drawing(width, height, _box(width, height, 1, "#3A1A12", height / 2 - 1, 2))


def bar(width, height, colour="own"):
    """The fill alone; it lies 3 inside its trough."""
    return Drawing(width, height, rect(0, 0, width, height, gradient(*BAR_COLOURS[colour]), height / 2),
                   rect(height / 4, height * 0.09, width - height / 2, height / 4, WHITE, height / 9, opacity=0.5))


def disc(size, colour="lacquer", pressed=False):
    """A round button without its sign, on a canvas 4 larger than `size`."""
    radius = size / 2
    x, y = radius + 2, radius + 1
    return Drawing(size + 4, size + 4, not pressed and circle(x + 1, y + 3, radius, INK, opacity=0.35),
                   circle(x, y, radius, BRONZE, 2),
                   circle(x, y, radius - 4, PRESSED[colour] if pressed else paint(colour), 1.5),
                   not pressed and ellipse(x, y - radius * 0.36, radius * 0.53, radius * 0.26, paint("gloss")))


def round_button(sign, colour, pressed=False):
    """A disc of 48 with one of SIGNS."""
    return disc(48, colour, pressed).plus(_stroke_sign(SIGNS[sign]))


def tick_disc(size):
    return disc(48, "jade").plus(rod("M16 27 l7 7 l13 -15", CREAM, 4.5, 1.6)).fitted(size, size)


def head_up_button(icon, text, pressed=False):
    """A disc of 62 with a drawing on it and its word on the lower rim."""
    return Drawing(72, 78, disc(62, pressed=pressed).at(3, 0), icon.fitted(44, 44).at(14, 7 + pressed),
                   label(text, 36, 62, min(20, 66 / len(text)), edge=3))


def check_box(checked):
    return input_box(40, 40).plus(checked and _stroke_sign(TICK, "#6FD052"))


def mark(name):
    sign, colour = MARKS[name]
    return Drawing(32, 32, circle(16, 17, 15, INK, opacity=0.35), circle(16, 16, 15, BRONZE, 1.8),
                   circle(16, 16, 11.5, colour, 1.2), label(sign, 16, 16, 16, edge=1))


def badge():
    return Drawing(28, 28, circle(14, 14, 13, "#E23B22", 1.8), circle(14, 14, 10.6, None, 1.2, "#FFD9B0"))


def lamp(state):
    return Drawing(22, 22, circle(11, 11, 9, LAMPS[state], 1.8), circle(8, 8, 2.6, WHITE, opacity=0.7))


def rating_star(lit, size=40):
    fill = gradient("#FFF6A0", "#FFC02E", "#E08A1E") if lit else paint("dim")
    return Drawing(40, 40, star(20, 21.5, 19, 9.5, fill, 2),
                   line("M11 17.5 L16.5 16.5 L19.5 9.5", WHITE, 1.8, opacity=0.6)).scaled(size / 40)


def arrow(turn=0):
    """A bronze arrow; it points right until it is turned clockwise."""
    outline = [(4, 17), (24, 17), (24, 7), (45, 24), (24, 41), (24, 31), (4, 31)]
    return Drawing(48, 48, group(polygon(outline, paint("goldText"), 2), turn=turn, about=(24, 24)))


def tile(fill=paint("walnut")):
    return Drawing(TILE, TILE, _box(TILE, TILE, 1, fill, 10, 2))


def empty_tile():
    return tile(SUNK_LACQUER).plus(_box(TILE, TILE, 5, None, 7, 1.2, DULL_BRONZE, opacity=0.45))


def locked_tile():
    return empty_tile().plus(kit("lock").centred(46, 45))


def quality_tile(quality):
    return tile().plus(_box(TILE, TILE, 5, paint(f"qb{quality}"), 7), quality_frame(quality))


def quality_frame(quality):
    """The hollow rim of quality 0 to 5."""
    enamel = paint(f"q{quality}")
    gems = [path(f"M{x - 6} {y} l6 -6 l6 6 l-6 6 Z", enamel, 1.3) for x in (7, 85) for y in (7, 85)]
    return Drawing(TILE, TILE, _box(TILE, TILE, 4.5, None, 7, 6, enamel), _box(TILE, TILE, 1, None, 10, 2),
                   _box(TILE, TILE, 8, None, 5, 1.4, opacity=0.75), line("M11 4 H81", WHITE, 1.8, opacity=0.75),
                   quality >= 4 and gems)


def banner(faction):
    """The hanging silk of faction 0 to 3."""
    silk, sign = (("wei", "魏"), ("shu", "蜀"), ("wu", "吴"), ("qun", "群"))[faction]
    return Drawing(76, 84, path("M9 8 h58 v62 l-29 12 l-29 -12 Z", paint(silk), 2.2),
                   line("M14 8 v58 l24 10 l24 -10 V8", GOLD, 1.6, opacity=0.8), rect(2, 2, 72, 8, BRONZE, 4, 1.8),
                   label(sign, 38, 39, 34, edge=1.2))


def glow(size, colour="#FFE9A0"):
    """A round light that fades outwards."""
    return Drawing(size, size, circle(size / 2, size / 2, size / 2, radial(colour + "E0", colour + "60", colour + "00")))


def spark(size):
    """A four-pointed glint."""
    half = size / 2
    return glow(size).plus(star(half, half, half, half / 5, CREAM, points=4))
