"""The numbers of the game's rules, by the names that they have in Classes/Rules."""

import functools
import re
from pathlib import Path

from .sources import SourceError

HEADERS = Path(__file__).resolve().parents[2] / "Classes" / "Rules"
_CONSTANT_ROWS = re.compile(r"enum Constant \{(.*?)\}", re.DOTALL)
_NUMBER = re.compile(r"\b(k[A-Z]\w*) = (-?\d[\d']*)(?=\s*[,;}])")
_NAME = re.compile(r"k[A-Z]\w*")

# The constant table's values by row, as the sources give them.
constants = {}


@functools.cache
def _headers():
    return "\n".join(path.read_text() for path in sorted(HEADERS.glob("*.h")))


@functools.cache
def _numbers():
    return {name: int(value.replace("'", "")) for name, value in _NUMBER.findall(_headers())}


@functools.cache
def _constant_rows():
    return dict(_NUMBER.findall(_CONSTANT_ROWS.search(_headers())[1] + "}"))


def is_name(word):
    return _NAME.fullmatch(word)


def number(name):
    """What the code's name stands for; for a constant, its row."""
    if name not in _numbers():
        raise SourceError(f"the headers of Classes/Rules give no number to {name}")
    return _numbers()[name]


def rule(name):
    """A number of the rules, for a text that tells it."""
    if name not in _constant_rows():
        return number(name)
    if number(name) not in constants:
        raise SourceError(f"the constant table has no row {name}")
    return constants[number(name)]


def filled(text):
    """The text with "{kName}" replaced by that number."""
    return re.sub(r"\{(k[A-Z]\w*)\}", lambda match: str(rule(match[1])), text)
