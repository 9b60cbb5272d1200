"""Widget layouts (.layout): the path of each file, with its root widget indented below it."""

import json

from . import outline, pack, pictures
from .sources import SourceError, inline_lines, lines, reading

SCREEN_SIZE = (960, 640)
WIDGET_KINDS = {"place": "panel", "slice": "panel", "sprite": "image", "button": "button", "item": "button",
                "toggle": "check", "label": "label", "input": "input"}
SLICED_KINDS = ("slice", "button", "input")
PLAIN_OPTIONS = ("anchor", "scale", "z", "tag", "visible", "enabled", "touchable", "fill", "margin", "arrange")

_sources = []


def layout(text):
    """Adds layouts that code has put together, for widgets that repeat."""
    _sources.append(inline_lines(text))


def read(path):
    _sources.append(lines(path))


def write():
    for head in (head for source in _sources for head in outline.parse(source) if not head.has_unreadable_child):
        with reading(head.origin):
            if not head.name.endswith(".json") or len(head.children) != 1:
                raise SourceError("expected the layout's path, ending in .json, with one root widget below it")
            root = _widget(head.children[0], SCREEN_SIZE)
            pack.file(head.name, json.dumps(root, ensure_ascii=False), head.origin)


def _widget(node, parent_size):
    with reading(node.origin):
        kind = node["kind"]
        if kind not in WIDGET_KINDS:
            raise SourceError(f"a widget needs a style of one of the kinds {', '.join(WIDGET_KINDS)}")
        outline.refuse(node, ("on", "flow"), "is for screens; the code finds a widget by its name")
        size = node["size"] or pictures.size_of(node["image"])
        widget = {"kind": WIDGET_KINDS[kind], "name": "" if node.name == outline.UNNAMED else node.name,
                  "at": _position(node, parent_size)}
        if size:
            widget["size"] = size
        widget |= {option: node[option] for option in PLAIN_OPTIONS if option in node.options}
        widget |= _pictures(node)
        children = [_widget(child, size) for child in node.children]
        if kind in ("label", "input") or widget["kind"] == "button":
            widget |= _lettering(node)
        elif node["text"]:
            if not size:
                raise SourceError("a widget that carries a text needs a size")
            centre = [extent / 2 for extent in size]
            children.insert(0, {"kind": "label", "name": "", "at": centre} | _lettering(node))
        return widget | {"children": children}


def _position(node, parent_size):
    if not parent_size and any(share for share, _ in node["at"]):
        raise SourceError("the parent has no size: give it one, or write at= in points")
    return [round(share * extent + points, 2) for (share, points), extent in zip(node["at"], parent_size or (0, 0))]


def _pictures(node):
    kind = node["kind"]
    if kind in SLICED_KINDS:
        found = {"image": node["image"], "pressed": node["pressed"], "disabled": node["disabled"], "slice": True}
    else:
        first, second = outline.pictures_at_size(node)
        found = {"checked": first, "image": second} if kind == "toggle" else {"image": first, "pressed": second}
    return {key: value for key, value in found.items() if value}


def _lettering(node):
    lettering = {"text": node["text"], "font": node["font"], "color": node["color"][:3],
                 "align": [node["align"], node["valign"]]}
    if node["outline"][-1]:
        lettering["outline"] = node["outline"]
    return lettering
