"""The grounds and signs of toasts and message boxes."""

from art import Drawing, circle, line, paint, rect
from packer import picture, row

CREAM = "#FFF6DC"
INK = "#2E1100"


def scroll(width, height):
    """Bright paper, since a toast's text is pure red, between two rollers and edged with indigo silk."""
    def roller(x):
        return [rect(x + 3, 1, 8, height - 5, paint("bronze"), 4, edge=2),
                rect(x, 7, 14, height - 17, paint("cinnabar"), 3, edge=2),
                line(f"M{x + 4} 11 V{height - 14}", "#FFFFFF", 2, opacity=0.45)]
    return Drawing(width, height,
                   rect(8, 13, width - 16, height - 19, INK, opacity=0.3),
                   rect(8, 9, width - 16, height - 21, "#1F4168", edge=2),
                   rect(8, 14, width - 16, height - 31, "#FFFAEC", edge=1, ink="#DDAE54"),
                   roller(1), roller(width - 15))


def seal(colour, sign):
    return Drawing(88, 92,
                   circle(44, 48, 42, INK, opacity=0.3),
                   circle(44, 44, 42, paint("bronze"), edge=2),
                   circle(44, 44, 35, paint(colour), edge=1.5),
                   line("M17 38 A28 28 0 0 1 38 17", "#FFFFFF", 2, opacity=0.55),
                   line(sign, INK, 12), line(sign, CREAM, 8))


picture("ui/layers/CommonRes/toast.png", scroll(57, 72))
picture("ui/layers/CommonRes/success.png", seal("jade", "M28 45 L40 57 L61 33"))
picture("ui/layers/CommonRes/failure.png", seal("cinnabar", "M44 26 V47 M44 62 V62.5"))
row("icon", id=2473, path="ui/kit/panel.png")
