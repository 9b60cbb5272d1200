"""The numbers of the game's rules, by the names that they have in the code."""

import functools
import re
from pathlib import Path

from .sources import SourceError

_CODE = Path(__file__).resolve().parents[2] / "Classes"
HEADERS = [_CODE / "Rules", _CODE / "Object" / "Fight"]
_CONSTANT_ROWS = re.compile(r"enum (?:Server)?Constant : uint8_t (\{.*?\})", re.DOTALL)
_NUMBER = re.compile(r"\b(k[A-Z]\w*) = (-?\d[\d']*)(?=\s*[,;}])")
_NAME = re.compile(r"k[A-Z]\w*")
_NUMERALS = "零一二三四五六七八九"

# The constant table's values by row, as the sources give them.
constants = {}


@functools.cache
def _headers():
    return "\n".join(path.read_text() for folder in HEADERS for path in sorted(folder.glob("*.h")))


@functools.cache
def _numbers():
    numbers = {}
    for name, digits in _NUMBER.findall(_headers()):
        value = int(digits.replace("'", ""))
        if numbers.setdefault(name, value) != value:
            raise SourceError(f"the headers of the rules give {name} two values")
    return numbers


@functools.cache
def _constant_rows():
    return dict(_NUMBER.findall("".join(_CONSTANT_ROWS.findall(_headers()))))


def is_name(word):
    return _NAME.fullmatch(word)


def number(name):
    """What the code's name stands for; for a constant, its row."""
    if name not in _numbers():
        raise SourceError(f"no header of the rules gives a number to {name}")
    return _numbers()[name]


def rule(name):
    """A number of the rules, for a text that tells it."""
    if name not in _constant_rows():
        return number(name)
    if number(name) not in constants:
        raise SourceError(f"the constant table has no row {name}")
    return constants[number(name)]


def in_words(number):
    """A number below 100 in the numerals of running text."""
    if number == 2:
        return "两"
    tens, units = divmod(number, 10)
    return ("" if tens < 2 else _NUMERALS[tens]) + "十" * (tens > 0) + (_NUMERALS[units] if units or not tens else "")


def filled(text):
    """The text with "{kName}" replaced by that number, and "{kName:words}" by its numeral."""
    return re.sub(r"\{(k[A-Z]\w*)(:words)?\}", lambda match: (in_words if match[2] else str)(rule(match[1])), text)
