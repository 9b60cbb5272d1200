"""The grounds and signs of toasts and message boxes."""

from art import Drawing, circle, line, paint, rect
from packer import picture, row

CREAM = "#FFF6DC"
INK = "#2E1100"


def ribbon(width, height):
    """Bright paper in a bronze rim: a toast's text is pure red."""
    return Drawing(width, height,
                   rect(1, 4, width - 2, height - 5, INK, 12, opacity=0.3),
                   rect(1, 1, width - 2, height - 6, paint("bronze"), 12, edge=2),
                   rect(5, 5, width - 10, height - 14, "#FFFAEC", 8, edge=1, ink="#94601F"))


def seal(colour, sign):
    return Drawing(88, 92,
                   circle(44, 48, 42, INK, opacity=0.3),
                   circle(44, 44, 42, paint("bronze"), edge=2),
                   circle(44, 44, 35, paint(colour), edge=1.5),
                   line("M17 38 A28 28 0 0 1 38 17", "#FFFFFF", 2, opacity=0.55),
                   line(sign, INK, 12), line(sign, CREAM, 8))


picture("ui/layers/CommonRes/toast.png", ribbon(57, 56))
picture("ui/layers/CommonRes/success.png", seal("jade", "M28 45 L40 57 L61 33"))
picture("ui/layers/CommonRes/failure.png", seal("cinnabar", "M44 26 V47 M44 62 V62.5"))
row("icon", id=2473, path="ui/kit/panel.png")
