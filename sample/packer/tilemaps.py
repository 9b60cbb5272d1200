"""Tile maps, drawn as rows of characters."""

from pathlib import PurePosixPath
from xml.etree.ElementTree import Element, SubElement, indent, tostring

from . import pack, pictures
from .sources import SourceError

EMPTY = "."
TILESET_COLUMNS = 8


def prop(name, x, y, width=0, height=0, **properties):
    """An object on a map; x and y are its top left corner, counted from the map's top left."""
    element = _element("object", name=name, x=x, y=y, width=width, height=height)
    if properties:
        SubElement(element, "properties").extend(
            _element("property", name=key, value=value) for key, value in properties.items())
    return element


def tile_map(path, tiles, layers, tileset=None):
    """Adds "x.tmx" and its picture.

    `tiles` maps a character to a drawing; they get the ids from 1 in this order. `layers` maps names, from the
    ground up, to rows of those characters ("." for none) or to lists of props. Maps in one folder that give the
    same `tiles` may share one picture, `tileset`.
    """
    tile = next(iter(tiles.values()))
    strip = pictures.cells(tiles.values(), min(len(tiles), TILESET_COLUMNS))
    image = PurePosixPath(path).with_name(tileset or PurePosixPath(path).stem + "_tiles.png")
    if not (tileset and pack.has(str(image))):
        pictures.picture(str(image), strip)

    grids = {name: content.split() for name, content in layers.items() if isinstance(content, str)}
    sizes = {(len(line), len(grid)) for grid in grids.values() for line in grid}
    if len(sizes) != 1:
        raise SourceError(f"{path}: all rows and layers must have one size, not {sorted(sizes)}")
    ids = {name: _tile_ids("".join(grid), [EMPTY, *tiles]) for name, grid in grids.items()}
    _write(path, sizes.pop(), (tile.width, tile.height), image, strip, layers | ids)


def painted_map(path, drawing, tile, **props):
    """Adds "x.tmx" whose ground is one drawing, cut into squares of side `tile`; `props` are lists by layer name."""
    image = PurePosixPath(path).with_suffix(".png")
    pictures.picture(str(image), drawing)
    width, height = drawing.width // tile, drawing.height // tile
    ground = ",".join(str(id) for id in range(1, width * height + 1))
    _write(path, (width, height), (tile, tile), image, drawing, {"ground": ground} | props)


def _write(path, size, tile, image, drawing, layers):
    """A layer is its tile ids as a text, or a list of props."""
    width, height = size
    root = _element("map", width=width, height=height, tilewidth=tile[0], tileheight=tile[1])
    root.append(_element("tileset", firstgid=1, tilewidth=tile[0], tileheight=tile[1]))
    root[0].append(_element("image", source=image.name, width=drawing.width, height=drawing.height))
    for name, content in layers.items():
        if isinstance(content, str):
            layer = _element("layer", name=name, width=width, height=height)
            SubElement(layer, "data", encoding="csv").text = content
        else:
            layer = _element("objectgroup", name=name)
            layer.extend(content)
        root.append(layer)
    indent(root)
    pack.file(path, tostring(root, encoding="unicode") + "\n")


def _tile_ids(signs, known):
    unknown = set(signs) - set(known)
    if unknown:
        raise SourceError(f"no tile is drawn for {' '.join(sorted(unknown))}")
    return ",".join(str(known.index(sign)) for sign in signs)


def _element(tag, **attributes):
    return Element(tag, {key: str(value) for key, value in attributes.items()})
