"""Picture fonts, and strips of digit cells in the order of their character codes."""

from art import WHITE, Drawing, digit_glyphs, glyph, gradient, paint
from packer import cells, picture, picture_font

DIGITS = "0123456789"
HARM_RIM = "#7A1408"
# The battlefield centres a number on its unit. It stands this much higher, so that the face stays in view.
RISE = 16


def floating(size, fill, rim=HARM_RIM):
    glyphs, overlap = digit_glyphs(size, fill, rim, bold=True)
    return {sign: Drawing(glyph.width, glyph.height + 2 * RISE, glyph) for sign, glyph in glyphs.items()}, overlap


picture_font("Number/Number-20.fnt", *digit_glyphs(20, WHITE, bold=True))
picture_font("Number/Number-24.fnt", *digit_glyphs(24, WHITE, bold=True))
picture_font("Number/shuzi.fnt", *digit_glyphs(20, paint("goldText"), bold=True))
picture_font("ui/layers/FightLayer/normal.fnt", *floating(26, paint("numHit")))
# It flies at 1.8 times its size, and comes to rest at 1.17 times.
picture_font("ui/layers/FightLayer/critical.fnt", *floating(28, paint("numCrit")))
picture_font("ui/layers/FightLayer/health.fnt", *floating(26, paint("numHeal"), "#0E4A22"))
picture_font("ui/layers/FightResultLayer/effect_shengji_number.fnt",
             *digit_glyphs(64, paint("goldText"), HARM_RIM, bold=True))

picture("Number/Number_White_13_14.png", cells(glyph(sign, 13, 14, 18, WHITE, bold=True) for sign in DIGITS))
for colour, fill in (("blue", gradient("#E4F6FF", "#8AD2FA", "#3E97DE")), ("green", paint("numHeal")),
                     ("yellow", paint("goldText"))):
    picture(f"ui/layers/CommonRes/number_{colour}.png",
            cells(glyph(sign, 27, 39, 36, fill, bold=True) for sign in f"/{DIGITS}:"))
# The cell of ":" stands for a level that is not told.
picture("ui/layers/HeroSelectLayer/shuzi.png",
        cells(glyph(sign, 27, 33, 34, paint("goldText"), bold=True) for sign in f"/{DIGITS}?"))
