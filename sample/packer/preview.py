"""A contact sheet of built pictures, to look at them side by side at their real size."""

import base64
import fnmatch

from art import Drawing, label, rect

from . import pictures, render

WIDTH = 1400
CAPTION = 16
CAPTION_FONT = 11
GROUND = "#A9B48A"


def show(out, pattern, target):
    paths = [path for path in sorted(out.rglob("*")) if path.suffix in render.FORMATS]
    cards = {path: _card(path) for path in paths if fnmatch.fnmatch(str(path.relative_to(out)), pattern)}
    if not cards:
        raise SystemExit(f"no picture of the pack matches {pattern}")
    packed, _ = pictures.shelves(cards, WIDTH)
    whole = Drawing(packed.width, packed.height, rect(0, 0, packed.width, packed.height, GROUND), packed)
    target.write_bytes(render.render(whole.svg(), ".png"))


def _card(path):
    content = path.read_bytes()
    width, height = _measure(content)
    kind = "png" if path.suffix == ".png" else "jpeg"
    link = f"data:image/{kind};base64,{base64.b64encode(content).decode()}"
    return Drawing(max(width, len(path.stem) * 6) + 6, height + CAPTION,
                   f'<image href="{link}" width="{width}" height="{height}"/>',
                   label(path.stem, 0, height + CAPTION / 2, CAPTION_FONT, "#2E1100", anchor="start"))


def _measure(content):
    if content.startswith(b"\x89PNG"):
        return int.from_bytes(content[16:20], "big"), int.from_bytes(content[20:24], "big")
    frame = content.index(b"\xff\xc0")
    return int.from_bytes(content[frame + 7:frame + 9], "big"), int.from_bytes(content[frame + 5:frame + 7], "big")
