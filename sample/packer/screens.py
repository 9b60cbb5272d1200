"""Screens (.screen): outlines that become rows of the component table.

A line's name says who builds its node. The code builds "381" itself, so its indentation only shows where it goes.
The factory builds "+334" and the unnumbered "-" along with their parent.
"""

import itertools
import re

from . import outline, tables
from .sources import SourceError, inline_lines, lines, reading

# Unnumbered rows get their ids from here up.
FIRST_FREE_ID = 900000
TYPES = {"item": 0, "text-item": 1, "label": 2, "sprite": 3, "place": 4, "toggle": 5, "button": 7, "input": 8,
         "slice": 9, "digits": 10, "field": 11, "rich": 12}
MENU_KINDS = ("item", "text-item", "toggle")
# These take their size from their picture, so a size makes a picture of that size.
PICTURE_KINDS = ("item", "sprite", "toggle")
# These show no text of their own, so a text makes a label on them.
WORDLESS_KINDS = (*PICTURE_KINDS, "slice")
LETTERING = ("text", "font", "color", "outline")
LAYOUT_OPTIONS = ("fill", "z", "tag", "visible", "enabled", "touchable", "margin", "arrange")

_free_ids = itertools.count(FIRST_FREE_ID)
_sources = []


def screen(text):
    """Adds lines that code has put together, for rows that repeat."""
    _sources.append(inline_lines(text))


def read(path):
    _sources.append(lines(path))


def write():
    for source in _sources:
        for node in outline.parse(source):
            _add(node, None)


def _is_listed(node):
    return node.name[0] in "+-"


def _add(node, parent):
    """Adds the rows of a node and of all below it; returns its id."""
    with reading(node.origin):
        _check(node)
        _check_place(node, parent)
        identity = next(_free_ids) if node.name == outline.UNNAMED else int(node.name)
        children = list(node.children)
        cells = _cells(node)
        if node["text"] and node["kind"] in WORDLESS_KINDS:
            children.insert(0, _caption(node))
            cells["text"] = ""
        added = [(child, _add(child, node)) for child in children]
        listed = [child_id for child, child_id in added if child_id is not None and _is_listed(child)]
        tables.add_row("component", {"id": identity, "children": listed} | cells, node.origin)
        return identity


def _caption(node):
    lettering = {option: node[option] for option in LETTERING}
    return outline.Node(node.origin, outline.UNNAMED, {"kind": "label", "at": ((0.5, 0), (0.5, 2))} | lettering)


def _check(node):
    kind, size = node["kind"], node["size"] or (0, 0)
    if not re.fullmatch(r"\+?\d+|-", node.name):
        raise SourceError(f"a line begins with its id, +id or -, not {node.name}")
    if kind not in TYPES:
        raise SourceError("the line needs a style that says what it is, such as panel, body or sprite")
    outline.refuse(node, LAYOUT_OPTIONS, "is for layouts; a component row cannot hold it")
    if node["scale"] <= 0:
        raise SourceError("at this scale the node cannot be seen")
    if kind in ("button", "toggle", "input", "slice", "digits") and not node["image"]:
        raise SourceError(f"a {kind} needs image=")
    if kind == "input" and min(size) <= 0:
        raise SourceError("an input needs size=width,height")
    if kind == "rich" and (size[0] <= 0 or node["text"]):
        raise SourceError("rich text needs size=width,0 to wrap in, and gets its text from the code")
    if kind in ("button", "slice") and node["size"] and min(size) < 1:
        raise SourceError("the size counts only when width and height are both 1 or more")
    if kind not in (*MENU_KINDS, "button"):
        outline.refuse(node, ("on",), "needs a button, item or toggle")
    if node["on"] and not re.fullmatch(r"\w+::\w+", node["on"]):
        raise SourceError("a handler is written on=Class::member")
    if kind == "sprite" and (node["image"] or "").startswith("ui/kit/bar_") and node["anchor"][0] != 0:
        raise SourceError("a bar grows from its anchor: write anchor=left")


def _check_place(node, parent):
    if not _is_listed(node):
        return
    if parent is None or parent["kind"] == "place":
        raise SourceError("nothing would build this row: give it an id for the code, or a parent that is a node")
    if node["kind"] in MENU_KINDS:
        raise SourceError("items and toggles react only in a menu, so the code must build them; or use a button")
    if node["kind"] in ("place", "rich"):
        raise SourceError(f"a {node['kind']} row shows nothing when it is built with its parent")


def _cells(node):
    (x_share, x), (y_share, y) = node["at"]
    width, height = node["size"] or (-1, -1)
    kind = node["kind"]
    image, pressed = outline.pictures_at_size(node) if kind in PICTURE_KINDS else (node["image"], node["pressed"])
    reacts = kind in (*MENU_KINDS, "button")
    return {
        "type": TYPES[kind], "text": node["text"], "image": image, "image2": (pressed or image) if reacts else None,
        "xPercent": x_share, "yPercent": y_share, "xOffset": x, "yOffset": y,
        "anchorX": node["anchor"][0], "anchorY": node["anchor"][1], "scale": node["scale"],
        "fontSize": node["font"], "width": width, "height": height,
        "handler": node["on"], "soundId": node["sound"] if reacts else -1,
        "hAlign": node["flow"] if kind == "rich" else node["align"], "vAlign": node["valign"],
        **dict(zip(("colorR", "colorG", "colorB"), node["color"])),
        **dict(zip(("strokeR", "strokeG", "strokeB", "strokeSize"), node["outline"])),
    }
