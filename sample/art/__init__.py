"""Drawing for the sample game: shapes, the kit's finished parts, lettering, and the interface's widgets."""

from .drawing import Drawing, kit
from .lettering import digit_glyphs, glyph, label, text_width, title, word
from .shapes import (BRONZE, CREAM, GOLD, INK, LAND_INK, WHITE, circle, ellipse, gradient, group, line, paint, path,
                     polygon, radial, rect, rod, star)
