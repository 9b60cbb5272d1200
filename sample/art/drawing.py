"""A drawing of a fixed size, and the finished parts in kit/."""

import functools
import math
import re
from pathlib import Path
from xml.etree import ElementTree

from .shapes import group, markup, paints, tag

KIT = Path(__file__).parents[1] / "kit"
FONT = "WenQuanYi Micro Hei"
NAMESPACE = "http://www.w3.org/2000/svg"


class Drawing:
    """Shapes and other drawings, the first at the back, on a canvas of whole pixels."""

    def __init__(self, width, height, *parts):
        self.width = math.ceil(width)
        self.height = math.ceil(height)
        self.body = markup(parts)

    def at(self, x, y, scale=1, **more):
        """As a shape, with its top left corner at (x, y)."""
        return group(self, x=x, y=y, scale=scale, **more)

    def centred(self, x, y, scale=1, turn=0, **more):
        """As a shape, with its centre at (x, y); a scale of (-1, 1) mirrors it."""
        half = (self.width / 2, self.height / 2)
        return group(self, x=x - half[0], y=y - half[1], scale=scale, turn=turn, about=half, **more)

    def clipped(self, x, y):
        """As a shape at (x, y), without what reaches over its canvas."""
        return tag("svg", self.body, x=x, y=y, width=self.width, height=self.height)

    def plus(self, *parts):
        return Drawing(self.width, self.height, self, parts)

    def scaled(self, factor):
        return Drawing(self.width * factor, self.height * factor, self.at(0, 0, factor))

    def fitted(self, width, height):
        """As large as fits, in the middle of a new canvas."""
        scale = min(width / self.width, height / self.height)
        return Drawing(width, height, self.centred(width / 2, height / 2, scale))

    def recoloured(self, replacements):
        """With colours or paints replaced: {"#2E7552": "#2F5F93", paint("shu"): paint("wei")}."""
        pattern = "|".join(map(re.escape, replacements))
        return Drawing(self.width, self.height, re.sub(pattern, lambda found: replacements[found[0]], self.body))

    def svg(self):
        return tag("svg", tag("defs", _definitions(self.body)) + self.body, xmlns=NAMESPACE, width=self.width,
                   height=self.height, font_family=FONT, stroke_linejoin="round", stroke_linecap="round")


@functools.cache
def _kit_elements():
    elements = {}
    for file in sorted(KIT.glob("*.svg")):
        root = ElementTree.fromstring(file.read_text(encoding="utf-8").replace(f' xmlns="{NAMESPACE}"', ""))
        elements |= {element.get("id"): element for element in root.iter() if element.get("id")}
    return elements


def _kit_element(name):
    if name not in _kit_elements():
        raise LookupError(f"the kit has no {name}")
    return _kit_elements()[name]


@functools.cache
def kit(name):
    """The part <g id="name" data-size="w h"> of a file in kit/."""
    part = _kit_element(name)
    width, height = map(int, part.get("data-size").split())
    return Drawing(width, height, [ElementTree.tostring(child, encoding="unicode").strip() for child in part])


@functools.cache
def _kit_definition(name):
    element = _kit_element(name)
    if element.get("data-size"):
        return tag("g", kit(name).body, id=name)
    return ElementTree.tostring(element, encoding="unicode").strip()


def _definitions(body):
    """The gradients and kit parts that `body` names, directly or through each other."""
    own = set(re.findall(r' id="([^"]+)"', body))
    found = {}
    unread = [body]
    while unread:
        for name in sorted(set(re.findall(r'(?:url\(|href=")#([\w-]+)', unread.pop())) - own - found.keys()):
            found[name] = paints.get(name) or _kit_definition(name)
            unread.append(found[name])
    return "".join(found.values())
