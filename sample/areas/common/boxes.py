"""The grounds and signs of toasts and message boxes."""

from art import CREAM, INK, Drawing, circle, gradient, line, paint, rect, rod, widgets
from packer import icon, picture

YELLOW_SILK = gradient("#FBE9B4", "#F6DE9E", "#ECCB80")


def scroll(width, height):
    """A toast's text is always red, so it is an edict: vermilion on yellow silk, between two rollers."""
    def roller(x):
        return [rect(x + 3, 1, 8, height - 5, paint("bronze"), 4, edge=2),
                rect(x, 7, 14, height - 17, paint("lacquer"), 3, edge=2),
                line(f"M{x + 4} 11 V{height - 14}", "#FFFFFF", 2, opacity=0.45)]
    return Drawing(width, height,
                   rect(8, 13, width - 16, height - 19, INK, opacity=0.3),
                   rect(8, 9, width - 16, height - 21, "#56291F", edge=2),
                   rect(8, 14, width - 16, height - 31, YELLOW_SILK, edge=1.5, ink="#C8923F"),
                   roller(1), roller(width - 15))


def box(side):
    """Of dark lacquer, since the code writes on it in bright red and in white."""
    body = side - 4
    return Drawing(side, side, rect(1, 5, side - 2, body - 2, INK, 12, opacity=0.3),
                   rect(1, 1, side - 2, body - 2, "#56291F", 12, edge=2),
                   rect(4.5, 4.5, side - 9, body - 9, None, 9, edge=2, ink="#DDAE54"),
                   rect(10, 10, side - 20, body - 20, "#2A110D", 6, edge=1.6), widgets.corners(side, body))


def seal(colour, sign):
    return Drawing(88, 92,
                   circle(44, 48, 42, INK, opacity=0.3),
                   circle(44, 44, 42, paint("bronze"), edge=2),
                   circle(44, 44, 35, paint(colour), edge=1.5),
                   line("M17 38 A28 28 0 0 1 38 17", "#FFFFFF", 2, opacity=0.55),
                   rod(sign, CREAM, 8, 2))


picture("ui/layers/CommonRes/toast.png", scroll(57, 72))
picture("ui/layers/CommonRes/success.png", seal("jade", "M28 45 L40 57 L61 33"))
picture("ui/layers/CommonRes/failure.png", seal("cinnabar", "M44 26 V47 M44 62 V62.5"))
icon(2473, "ui/layers/CommonRes/box.png", box(96))
