"""Skeleton animations and the atlases that hold their pictures."""

import json

from . import pack, pictures
from .sources import SourceError

DEFAULT_ANIMATION = "animation"
OPAQUE = 255


def atlas(path, **regions):
    """Adds "x.atlas" and "x.png" from drawings by region name; returns what Skeleton takes."""
    image, places = pictures.packed_beside(path, regions)
    pack.file(path, f"image {image}\n" + "".join(f"{name} {place}\n" for name, place in places.items()))
    return path, set(regions)


def pose(time, **changes):
    """A part at `time`: x, y (up), turn (clockwise), scale (one number or two), opacity (0 to 1), region ("" hides).

    What a pose leaves out stays as in the pose before it.
    """
    unknown = changes.keys() - {"x", "y", "turn", "scale", "opacity", "region"}
    if unknown:
        raise SourceError(f"a pose has no {', '.join(sorted(unknown))}")
    return {"time": time, **changes}


class Skeleton:
    """Parts, each a bone with one picture on it, drawn in the order they are added."""

    def __init__(self, atlas):
        self._atlas_path, self._regions = atlas
        self._bones = [{"name": "root", "at": [0, 0, 0, 1, 1]}]
        self._slots = []
        self._skins = []
        self._animations = {}
        self._rest = {}

    def part(self, name, region, *poses, parent="root"):
        """Adds a part that rests in its first pose and takes all of them in the animation "animation"."""
        if parent != "root" and parent not in self._rest:
            raise SourceError(f"part {name} needs its parent {parent} before it")
        rest = {"x": 0, "y": 0, "turn": 0, "scale": 1, "opacity": 1, "region": region} | (poses[0] if poses else {})
        self._rest[name] = rest
        self._bones.append({"name": name, "parent": parent, "at": _placement(rest)})
        self._slots.append({"name": name, "bone": name, "region": self._known(rest["region"])})
        return self.animate(DEFAULT_ANIMATION, **{name: poses}) if poses else self

    def animate(self, animation, loop=False, **poses_by_part):
        """Adds the parts' poses to an animation, which lasts until the last of them."""
        entry = self._animations.setdefault(animation, {"name": animation, "length": 0, "bones": {}, "slots": {}})
        if loop:
            entry["loop"] = True
        for name, poses in poses_by_part.items():
            state = self._rest[name] | {"time": 0}
            bone, slot = entry["bones"].setdefault(name, []), entry["slots"].setdefault(name, [])
            for step in poses:
                if step["time"] < state["time"]:
                    raise SourceError(f"the poses of {name} go back in time")
                state = state | step
                time = round(state["time"], 3)
                bone.append([time, *_placement(state)])
                slot.append([time, round(state["opacity"] * OPAQUE), self._known(state["region"])])
                entry["length"] = max(entry["length"], time)
        return self

    def skin(self, name, **region_by_part):
        self._skins.append({"name": name, "regions": {part: self._known(to) for part, to in region_by_part.items()}})
        return self

    def save(self, path):
        """Adds "x.json"; "x.armature.json" also names its atlas, which lies beside it."""
        content = {"bones": self._bones, "slots": self._slots, "skins": self._skins,
                   "animations": list(self._animations.values())}
        if path.endswith(".armature.json"):
            content["atlas"] = self._atlas_path.rpartition("/")[2]
        pack.file(path, json.dumps(content, separators=(",", ":")))

    def _known(self, region):
        if region and region not in self._regions:
            raise SourceError(f"{self._atlas_path} has no region {region}")
        return region


def _placement(state):
    scale = state["scale"] if isinstance(state["scale"], tuple) else (state["scale"],) * 2
    return [round(value, 3) for value in (state["x"], state["y"], state["turn"], *scale)]
