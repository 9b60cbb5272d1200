"""SVG shapes as text. y runs down. Further attributes go by keyword, with _ for -: opacity=0.3, stroke_dasharray=4."""

import hashlib
import math

INK = "#2E1100"
LAND_INK = "#3A1D0E"
CREAM = "#FFF6DC"
GOLD = "#F6CF6E"
WHITE = "#FFFFFF"

# The gradients made in code, by id.
paints = {}


def number(value):
    return f"{round(value, 3):g}" if isinstance(value, float) else str(value)


def markup(parts):
    """Shapes, drawings and any nesting of lists of them as one text; None and False stand for nothing."""
    if isinstance(parts, str):
        return parts
    if hasattr(parts, "body"):
        return parts.body
    return "".join(markup(part) for part in parts if part)


def tag(name, content="", **attributes):
    listed = "".join(f' {key.replace("_", "-")}="{number(value)}"' for key, value in attributes.items()
                     if value is not None)
    return f"<{name}{listed}>{content}</{name}>" if content else f"<{name}{listed}/>"


def _shape(name, fill, edge, ink, **attributes):
    return tag(name, fill=fill or "none", stroke=ink if edge else None, stroke_width=edge or None, **attributes)


def rect(x, y, width, height, fill, radius=0, edge=0, ink=INK, **more):
    """Every shape has a `fill` (None for none) and an outline `edge` wide in the colour `ink`."""
    return _shape("rect", fill, edge, ink, x=x, y=y, width=width, height=height, rx=radius or None, **more)


def circle(x, y, radius, fill, edge=0, ink=INK, **more):
    return _shape("circle", fill, edge, ink, cx=x, cy=y, r=radius, **more)


def ellipse(x, y, radius_x, radius_y, fill, edge=0, ink=INK, **more):
    return _shape("ellipse", fill, edge, ink, cx=x, cy=y, rx=radius_x, ry=radius_y, **more)


def path(outline, fill, edge=0, ink=INK, **more):
    return _shape("path", fill, edge, ink, d=outline, **more)


def line(outline, ink=INK, width=2, **more):
    return path(outline, None, width, ink, **more)


def rod(outline, colour, width, edge=1.25):
    """A line with an ink edge."""
    return [line(outline, INK, width + 2 * edge), line(outline, colour, width)]


def polygon(points, fill, edge=0, ink=INK, **more):
    return path("M" + " L".join(f"{number(x)} {number(y)}" for x, y in points) + " Z", fill, edge, ink, **more)


def star(x, y, outer, inner, fill, edge=0, ink=INK, points=5, **more):
    corners = [((inner if index % 2 else outer), math.pi * index / points) for index in range(2 * points)]
    return polygon([(x + reach * math.sin(angle), y - reach * math.cos(angle)) for reach, angle in corners],
                   fill, edge, ink, **more)


def group(*parts, x=0, y=0, scale=1, turn=0, about=(0, 0), **more):
    """Scales (one number or two) and turns the parts (degrees, clockwise) about a point, then moves them."""
    scale_x, scale_y = scale if isinstance(scale, tuple) else (scale, scale)
    moves = f"translate({number(x + about[0])} {number(y + about[1])})"
    if turn or scale != 1:
        moves += f" rotate({number(turn)}) scale({number(scale_x)} {number(scale_y)})"
    if about != (0, 0):
        moves += f" translate({number(-about[0])} {number(-about[1])})"
    return tag("g", markup(parts), transform=moves, **more)


def paint(name):
    """A material of kit/paints.svg, such as "bronze"."""
    return f"url(#{name})"


BRONZE, STEEL = paint("bronze"), paint("steel")


def gradient(*colours, towards=(0, 1)):
    """Evenly spread colours, downwards by default; "#RRGGBBAA" is see-through."""
    return _gradient("linearGradient", colours, x1=0, y1=0, x2=towards[0], y2=towards[1])


def radial(*colours):
    """Evenly spread colours from the centre outwards."""
    return _gradient("radialGradient", colours)


def _gradient(kind, colours, **attributes):
    stops = "".join(tag("stop", offset=index / (len(colours) - 1), stop_color=colour)
                    for index, colour in enumerate(colours))
    name = "g" + hashlib.sha1(f"{kind}{stops}{attributes}".encode()).hexdigest()[:10]
    paints[name] = tag(kind, stops, id=name, **attributes)
    return paint(name)
