"""The outline in which screens and widget layouts are written: one node a line, children indented.

    NAME STYLE... ["text"] option=value...
"""

import re
from dataclasses import dataclass, field

from art.styles import ANCHORS, COLOURS, DEFAULTS, STYLES

from . import pack, pictures, texts
from .sources import Origin, SourceError, report

UNNAMED = "-"


@dataclass
class Node:
    origin: Origin
    name: str
    options: dict
    children: list = field(default_factory=list)
    has_unreadable_child: bool = False

    def __getitem__(self, option):
        return self.options.get(option, DEFAULTS.get(option))


def parse(lines):
    """The nodes that are not indented, from (origin, line) pairs."""
    top = Node(None, UNNAMED, {})
    open_nodes = []
    for origin, line in lines:
        depth = len(line) - len(line.lstrip())
        while open_nodes and open_nodes[-1][0] >= depth:
            open_nodes.pop()
        parent = open_nodes[-1][1] if open_nodes else top
        try:
            node = _node(origin, line)
            parent.children.append(node)
        except SourceError as error:
            report(origin, error)
            parent.has_unreadable_child = True
            # The lines below it are still read, and go nowhere.
            node = Node(origin, UNNAMED, {})
        open_nodes.append((depth, node))
    return top.children


def _node(origin, line):
    if line.count('"') % 2:
        raise SourceError("a quote is not closed")
    name, *words = re.findall(r'(?:"[^"]*"|[^\s"])+', line)
    options = {}
    for word in words:
        if word == "#":
            break
        options |= _options_of(word)
    return Node(origin, name, options)


def _options_of(word):
    if word.startswith('"'):
        return {"text": texts.unquoted(word)}
    key, is_option, value = word.partition("=")
    if not is_option:
        if word not in STYLES:
            raise SourceError(f"there is no style {word}; see sample/art/styles.py")
        return {key: value for part in STYLES[word].split() for key, value in _options_of(part).items()}
    if key not in _OPTIONS:
        raise SourceError(f"there is no option {key}; there are {', '.join(_OPTIONS)}")
    try:
        return {key: _OPTIONS[key](value)}
    except (ValueError, KeyError):
        raise SourceError(f"cannot read {word}") from None


def _pair(read_one):
    def read_both(value):
        first, second = value.split(",")
        return read_one(first), read_one(second)
    return read_both


def _number(value):
    number = float(value)
    return int(number) if number.is_integer() else number


def _coordinate(value):
    """ "25%+10" as (0.25, 10): a share of the parent's size, and points."""
    share, has_share, points = value.partition("%")
    return (float(share) / 100, _number(points or "0")) if has_share else (0, _number(value))


def _anchor(value):
    return ANCHORS[value] if value in ANCHORS else _pair(_number)(value)


def _colour(value):
    """A name, #RRGGBB or #RRGGBBAA; "own" leaves a picture font its colours."""
    if value == "own":
        return -1, -1, -1
    digits = COLOURS.get(value, value).removeprefix("#")
    if len(digits) not in (6, 8):
        raise ValueError(value)
    return tuple(bytes.fromhex(digits))


def _outline(value):
    if value == "none":
        return 0, 0, 0, 0
    colour, width = value.split(",")
    return *_colour(colour)[:3], int(width)


def _file(value):
    """A file of the pack; a bare word is a picture of the shared library."""
    path = value if "." in value else f"ui/kit/{value}.png"
    pack.require(path)
    return path


def _one_of(*names):
    return names.index


def _arrangement(value):
    if value != "vertical":
        raise ValueError(value)
    return value


def _flag(value):
    return bool(_one_of("no", "yes")(value))


_OPTIONS = {
    "kind": str, "at": _pair(_coordinate), "anchor": _anchor, "size": _pair(int), "scale": _number,
    "image": _file, "pressed": _file, "font": int, "color": _colour, "outline": _outline,
    "align": _one_of("left", "center", "right"), "valign": _one_of("top", "center", "bottom"),
    # Screens only.
    "on": str, "sound": int, "flow": int,
    # Layouts only.
    "disabled": _file, "fill": _colour, "z": int, "tag": int, "visible": _flag, "enabled": _flag,
    "touchable": _flag, "margin": _pair(int), "arrange": _arrangement,
}


def refuse(node, options, reason):
    """Fails when the node sets one of `options`."""
    for option in options:
        if option in node.options:
            raise SourceError(f"{option}= {reason}")


def pictures_at_size(node):
    """The node's image and pressed image, drawn at its size if it has one."""
    return [pictures.resized(path, node["size"]) if path and node["size"] and pack.has(path) else path
            for path in (node["image"], node["pressed"])]
