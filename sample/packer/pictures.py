"""Pictures, and the files that cut one picture into many: sheets, cell strips and picture fonts."""

import math
import plistlib
from pathlib import PurePosixPath

from art import Drawing

from . import pack, render
from .sources import SourceError

LARGEST_SIDE = 4096
# Free pixels between frames, so that a scaled frame takes no colour from its neighbour.
FRAME_GAP = 2

_drawings = {}
_stretchers = {}


def picture(path, drawing):
    """Adds a .png or .jpg."""
    suffix = PurePosixPath(path).suffix
    if suffix not in render.FORMATS:
        raise SourceError(f"{path}: pictures end in {' or '.join(render.FORMATS)}")
    if not (0 < drawing.width <= LARGEST_SIDE and 0 < drawing.height <= LARGEST_SIDE):
        raise SourceError(f"{path} is {drawing.width} x {drawing.height}; the client takes 1 to {LARGEST_SIDE}")
    pack.add(path, render.render, drawing.svg(), suffix)
    _drawings[path] = drawing


def stretchable(path, draw, width, height):
    """Adds the nine-slice picture draw(width, height); screens may ask for it drawn at other sizes."""
    picture(path, draw(width, height))
    _stretchers[path] = draw


def size_of(path):
    drawing = _drawings.get(path)
    return drawing and (drawing.width, drawing.height)


def resized(path, size):
    """The name of picture `path` drawn at `size`, for nodes that take their size from their picture."""
    if path not in _drawings:
        raise SourceError(f"only drawn pictures can be given a size, and {path} is none")
    if size == size_of(path):
        return path
    name = PurePosixPath(path)
    sized = str(name.with_stem(f"{name.stem}_{size[0]}x{size[1]}"))
    if sized not in _drawings:
        picture(sized, _stretchers.get(path, _drawings[path].fitted)(*size))
    return sized


def shelves(drawings, width):
    """Packs named drawings into one, row by row; returns it and the top left corner of each."""
    corners = {}
    x = y = right = bottom = 0
    for name, drawing in sorted(drawings.items(), key=lambda entry: -entry[1].height):
        if x and x + drawing.width > width:
            x, y = 0, bottom + FRAME_GAP
        corners[name] = (x, y)
        right, bottom = max(right, x + drawing.width), max(bottom, y + drawing.height)
        x += drawing.width + FRAME_GAP
    return Drawing(right, bottom, [drawings[name].clipped(*corner) for name, corner in corners.items()]), corners


def _stacked(drawings, width):
    """Lets each drawing, the highest first, rise as far as it can; returns the size and the top left corners."""
    corners, boxes = {}, []
    for name, drawing in sorted(drawings.items(), key=lambda entry: -entry[1].height):
        wide, high = drawing.width + FRAME_GAP, drawing.height + FRAME_GAP
        starts = {0} | {right for _, right, _ in boxes if right + drawing.width <= width}
        y, x = min((max((bottom for left, right, bottom in boxes if left < x + wide and x < right), default=0), x)
                   for x in starts)
        corners[name] = (x, y)
        boxes.append((x, x + wide, y + high))
    return (max(box[1] for box in boxes) - FRAME_GAP, max(box[2] for box in boxes) - FRAME_GAP), corners


def _packed(drawings):
    """The tightest of a few tries: empty room takes nearly as long to decode as the drawings do."""
    side = math.sqrt(sum((each.width + FRAME_GAP) * (each.height + FRAME_GAP) for each in drawings.values()))
    size, corners = min((_stacked(drawings, side * stretch) for stretch in (0.8, 0.9, 1, 1.1, 1.2, 1.3, 1.4)),
                        key=lambda attempt: math.prod(attempt[0]))
    return Drawing(*size, [drawings[name].clipped(*corner) for name, corner in corners.items()]), corners


def packed_beside(path, drawings):
    """Adds the picture that the file `path` cuts up; returns its name and each drawing's "x y w h"."""
    image = PurePosixPath(path).with_suffix(".png")
    packed, corners = _packed(drawings)
    picture(str(image), packed)
    return image.name, {name: "{} {} {} {}".format(*corners[name], each.width, each.height)
                        for name, each in drawings.items()}


def sheet(path, frames=None, animations=None):
    """Adds "x.plist" and "x.png" from drawings by frame name.

    `animations` maps a name to (seconds per frame, frames) and makes "x_animate.plist". Its frames are names
    out of `frames`, or drawings.
    """
    frames = dict(frames or {})
    stem = path.removesuffix(".plist")
    listed = {}
    for name, (delay, steps) in (animations or {}).items():
        listed[name] = {"delay": float(delay), "frames": []}
        for index, step in enumerate(steps):
            if isinstance(step, Drawing):
                # Frame names are shared by all loaded sheets.
                frame = f"{PurePosixPath(stem).name}_{name}_{index:02}.png"
                frames[frame], step = step, frame
            elif step not in frames:
                raise SourceError(f"animation {name} names no frame of the sheet: {step}")
            listed[name]["frames"].append(step)
    image, places = packed_beside(path, frames)
    property_list(path, {"image": image, "frames": places})
    if listed:
        property_list(f"{stem}_animate.plist", listed)


def property_list(path, value):
    """Adds dictionaries, lists, texts, numbers and flags as a property list."""
    whole = plistlib.dumps(value, sort_keys=False).decode()
    pack.file(path, whole[whole.index("<plist"):])


def cells(drawings, columns=None):
    """One drawing of equal cells, row by row from the top left; a single row without `columns`."""
    drawings = list(drawings)
    columns = columns or len(drawings)
    width, height = drawings[0].width, drawings[0].height
    if any((each.width, each.height) != (width, height) for each in drawings):
        raise SourceError("the cells differ in size")
    return Drawing(width * columns, height * math.ceil(len(drawings) / columns),
                   [each.clipped(i % columns * width, i // columns * height) for i, each in enumerate(drawings)])


def picture_font(path, glyphs, overlap=0):
    """Adds "x.fnt" and "x.png" from a drawing for each character; neighbours share `overlap` pixels."""
    image, places = packed_beside(path, glyphs)
    lines = [f"image {image}", f"line {max(glyph.height for glyph in glyphs.values())}"]
    lines += [f"char {ord(sign)} {places[sign]} {glyph.width - overlap}" for sign, glyph in glyphs.items()]
    pack.file(path, "\n".join(lines) + "\n")
