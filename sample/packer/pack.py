"""The files that the pack will hold, each as a recipe that runs only when it has changed."""

import functools
import hashlib
import inspect
from pathlib import Path
from typing import Callable, NamedTuple

from .sources import Definitions, SourceError, caller, stopped_modules, to_gbk

SEARCH_FOLDERS = ("common/", "iphone/", "config/")

recipes = Definitions("the file")


class Recipe(NamedTuple):
    path: str
    make: Callable[..., bytes]
    arguments: tuple

    def fingerprint(self):
        described = f"{_module_digest(self.make)} {self.make.__name__} {self.arguments!r}"
        return hashlib.sha1(described.encode()).hexdigest()


@functools.cache
def _module_digest(function):
    return hashlib.sha1(Path(inspect.getfile(function)).read_bytes()).hexdigest()


def _search_name(path):
    """The shortest name that finds `path`: of two files with the same one, the client sees only one."""
    for folder in SEARCH_FOLDERS:
        if path.startswith(folder):
            return path.removeprefix(folder)
    return path


def add(path, make, *arguments, origin=None):
    """Adds the file whose bytes are make(*arguments). The arguments must print all that they hold."""
    if path.startswith("/") or ".." in path.split("/"):
        raise SourceError(f"{path} lies outside the pack")
    recipes.define(_search_name(path), Recipe(path, make, arguments), origin or caller())


def has(name):
    return _search_name(name) in recipes


def require(name):
    """Fails when the file is missing, unless a module that was stopped may have made it."""
    if not has(name) and not stopped_modules:
        raise SourceError(f"the pack has no {name}")


def _as_bytes(content):
    return content.encode() if isinstance(content, str) else content


def _read(source, _changed):
    return Path(source).read_bytes()


def file(path, content, origin=None):
    """Adds bytes, a text as UTF-8, or the copy of the file at a Path."""
    if not isinstance(content, Path):
        add(path, _as_bytes, content, origin=origin)
    elif content.is_file():
        add(path, _read, str(content), content.stat().st_mtime_ns, origin=origin)
    else:
        raise SourceError(f"there is no file {content}")


def gbk_file(path, text):
    file(path, to_gbk(text))
