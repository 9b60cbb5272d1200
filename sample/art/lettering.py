"""Words and digits inside pictures."""

from xml.sax.saxutils import escape

from .drawing import Drawing
from .shapes import CREAM, INK, group, paint, tag

# From the middle of a line of text down to its baseline, in font sizes.
BASELINE = 0.365
# Advances in font sizes; Chinese characters are square.
NARROW_SIGNS = {" ": 0.26, ".": 0.27, ",": 0.27, ":": 0.27, "!": 0.27, "I": 0.3, "-": 0.33, "/": 0.38, "%": 0.83}
DIGIT_WIDTH = 0.56
LETTER_WIDTH = 0.62
DIGIT_EDGE = 0.08


def text_width(text, size):
    """About how wide `text` is."""
    def advance(sign):
        if not sign.isascii():
            return 1
        return NARROW_SIGNS.get(sign, LETTER_WIDTH if sign.isalpha() else DIGIT_WIDTH)
    return size * sum(map(advance, text))


def label(text, x, y, size, fill=CREAM, edge=0, ink=INK, anchor="middle", bold=False, **more):
    """A shape: one line of text whose middle is at height y, with an outline `edge` wide around the letters."""
    outline = {"stroke": ink, "stroke_width": 2 * edge, "paint_order": "stroke"} if edge else {}
    return tag("text", escape(text), x=x, y=y + size * BASELINE, font_size=size, fill=fill, text_anchor=anchor,
               font_weight="bold" if bold else None, **outline, **more)


def word(text, size, fill=CREAM, edge=2, ink=INK, bold=False):
    """A drawing just large enough for the text."""
    width, height = text_width(text, size) + 2 * edge + 4, size * 1.1 + 2 * edge + 2
    return Drawing(width, height, label(text, width / 2, height / 2, size, fill, edge, ink, bold=bold))


def title(text, size, fill=paint("goldText"), turn=0):
    """A drawing of the text in gilded display letters with a heavy line and a shadow."""
    edge = max(2.5, size * 0.055)
    margin = 2 * edge + size * 0.08
    width, height = text_width(text, size) + 2 * margin, size + 2 * margin
    x, y = width / 2, height / 2 - edge / 2
    return Drawing(width, height, group(
        label(text, x + edge / 3, y + edge * 0.8, size, INK, edge, opacity=0.35),
        label(text, x, y, size, INK, edge),
        label(text, x, y, size, fill, stroke="#FFF3C4", stroke_width=size * 0.024),
        turn=turn, about=(x, y)))


def glyph(sign, width, height, size, fill=CREAM, rim=None, bold=False):
    """A drawing of one sign in the middle of its cell, edged in ink; a `rim` colour lies between the two."""
    place = (sign, width / 2, height / 2, size)
    return Drawing(width, height, label(*place, INK, _reach(size, rim), bold=bold),
                   rim and label(*place, rim, size * DIGIT_EDGE, rim, bold=bold), label(*place, fill, bold=bold))


def digit_glyphs(size, fill=CREAM, rim=None, bold=False, signs="0123456789+-*/.:%x "):
    """The glyphs and their overlap, as picture_font takes them."""
    reach = _reach(size, rim)
    margin = round(reach + 1)
    glyphs = {sign: glyph(sign, round(text_width(sign, size)) + 2 * margin, size + 2 * margin - 2, size, fill, rim, bold)
              for sign in signs}
    # A glyph's outline may cover its neighbour's outline, but not its face.
    return glyphs, 2 * margin - round(reach * 0.6)


def _reach(size, rim):
    return size * DIGIT_EDGE * (1.9 if rim else 1)
