"""A fighter's appearance, said in a few words: look("turban long red fierce glaive", faction)."""

from typing import NamedTuple

from .heads import BEARDS, BROWS, EYES, HATS
from .shapes import gradient, paint
from .weapons import WEAPONS


class Cloth(NamedTuple):
    light: str
    middle: str
    dark: str


FACTION_SILKS = ("wei", "shu", "wu", "qun")
FACTION_CLOTHS = (Cloth("#5D8FBE", "#2F5F93", "#1B3C66"), Cloth("#5FA97C", "#2E7552", "#174B36"),
                  Cloth("#DC6B52", "#AE3527", "#701B16"), Cloth("#B79A5C", "#84683A", "#51401F"))
DYES = {"in-white": Cloth("#FFFBF0", "#E4DECF", "#A9A291"), "in-black": Cloth("#5E5A66", "#3B3742", "#24212A"),
        "in-violet": Cloth("#A879C9", "#75459B", "#492668"), "in-yellow": Cloth("#FBDB55", "#DDA722", "#96690F"),
        "in-pink": Cloth("#FFC2CF", "#EC849F", "#B04D6C"), "in-red": Cloth("#EC6A45", "#C23622", "#801C12"),
        "in-teal": Cloth("#86D3CF", "#3C9A9C", "#1F6066")}


def _shaded(light, dark):
    return gradient(light, dark, towards=(0.4, 1))


# The words for each trait, and what they stand for.
WORDS = {
    "skin": {"tan": paint("skinDark"), "red": _shaded("#EE8F6E", "#C2553C"), "dark": _shaded("#C28D63", "#8E5B38"),
             "pale": _shaded("#FFF4E6", "#F5D5B8")},
    "hair": {"hoary": _shaded("#FFFFFF", "#C4C2BE"), "grey": _shaded("#9C9894", "#625D5A"),
             "auburn": _shaded("#B9602F", "#73301A")},
    "metal": {"gilt": _shaded("#FFE9A0", "#C8923F"), "iron": _shaded("#8B949C", "#3F464F"),
              "leather": paint("roofBrown")},
    "coat": {"snow": ("#F1ECE2", "#9AA3A8"), "sorrel": ("#D2452C", "#3A1D0E"), "raven": ("#54494A", "#241D1E")},
    "girth": {"stout": 1.13, "lean": 0.92},
    "dye": DYES,
} | {trait: {word: word for word in words} for trait, words in (
    ("hat", HATS), ("beard", BEARDS), ("brows", BROWS), ("eyes", EYES), ("weapon", WEAPONS),
    ("garb", ("armour", "robe", "bare")), ("mount", ("horse", "engine", "elephant")))}


class Look(NamedTuple):
    silk: str
    cloth: Cloth  # the faction's
    dye: Cloth  # of hat and robe
    hat: str = "soldier"
    beard: str = "shaven"
    brows: str = "calm"
    eyes: str = "round"
    skin: str = paint("skin")
    hair: str = paint("hair")
    girth: float = 1
    garb: str = "armour"
    metal: str = paint("steel")
    weapon: str = "sword"
    mount: str = ""
    coat: tuple = ("#A9653A", "#5B3320")


def look(words, faction):
    """Later words win."""
    traits = {"dye": FACTION_CLOTHS[faction]}
    for word in words.split():
        trait = next((trait for trait, known in WORDS.items() if word in known), None)
        if not trait:
            raise LookupError(f"no look is called {word}; see sample/art/looks.py")
        traits[trait] = WORDS[trait][word]
    return Look(paint(FACTION_SILKS[faction]), FACTION_CLOTHS[faction], **traits)
