"""The dictionary (texts by number), the string table (texts by key) and the game's configuration."""

import re

from . import pack, pictures, rules
from .sources import Definitions, SourceError, caller, lines, reading, to_gbk

# Texts that only tables refer to get their numbers from here up.
FIRST_FREE_NUMBER = 100000

_dictionary = Definitions("text")
_strings = Definitions("text")
_settings = Definitions("setting")
_free_numbers = {}


def text(key, value, origin=None):
    """Adds a text: to the dictionary when the key is a number, else to the string table."""
    if isinstance(key, int):
        _dictionary.define(key, to_gbk(value), origin or caller())
    else:
        _strings.define(key, value, origin or caller())


def setting(key, value):
    _settings.define(key, str(value), caller())


def dictionary_number(value, origin=None):
    """Puts a text into the dictionary under a free number."""
    if value not in _free_numbers:
        number = FIRST_FREE_NUMBER + len(_free_numbers)
        text(number, value, origin)
        _free_numbers[value] = number
    return _free_numbers[value]


def dictionary_reference(value, origin=None):
    """What a table cell holds to show `value` through the dictionary."""
    return f"#{{Dictionary,{dictionary_number(value, origin)}}}"


def unquoted(value):
    r"""A text as sources write it: "\n" ends a line, "{kName}" is a number, quotes around it keep blanks at its ends."""
    if len(value) > 1 and value[0] == value[-1] == '"':
        value = value[1:-1]
    return rules.filled(value.replace("\\n", "\n"))


def read(path):
    for origin, line in lines(path):
        with reading(origin):
            match = re.fullmatch(r"([\w.-]+)\s*=\s*(.*)", line)
            if not match:
                raise SourceError("expected: number or key = text")
            key, value = match.groups()
            text(int(key) if key.isdecimal() else key, unquoted(value), origin)


def write():
    rows = [b'%d,"%s"\n' % (number, value.replace(b'"', b'""')) for number, value in sorted(_dictionary.items())]
    pack.file("Dictionary.csv", b"Id,Text\n" + b"".join(rows))
    pictures.property_list("config/stringtable.xml", dict(sorted(_strings.items())))
    pictures.property_list("config/gameconfig.xml", dict(sorted(_settings.items())))
