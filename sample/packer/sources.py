"""Where something was written, and the mistakes found there."""

import contextlib
import os
import sys
from typing import NamedTuple

TOP_LEVEL = "<module>"

problems = []
# The names of the modules that a mistake has stopped before their end.
stopped_modules = set()


class Origin(NamedTuple):
    path: str
    line: int

    def __str__(self):
        return f"{os.path.relpath(self.path)}:{self.line}"


class SourceError(Exception):
    """A mistake in the sources; `reading` adds where it stands."""


def report(origin, message):
    problems.append(f"{origin}: error: {message}")


def caller():
    """The statement of a module that is running: the entry itself, not the helper that it calls."""
    frame = sys._getframe()
    while frame.f_code.co_name != TOP_LEVEL:
        frame = frame.f_back
    return Origin(frame.f_code.co_filename, frame.f_lineno)


@contextlib.contextmanager
def reading(origin):
    """Reports a mistake made at `origin` and lets the build go on to find the others."""
    try:
        yield
    except SourceError as error:
        report(origin, error)


def lines(path):
    """Each line of a text source with its origin, but for empty ones and comments."""
    for number, raw in enumerate(path.read_bytes().splitlines(), 1):
        origin = Origin(str(path), number)
        try:
            line = raw.decode("utf-8-sig").rstrip()
        except UnicodeDecodeError:
            report(origin, "the line is not UTF-8")
            continue
        if _counts(line):
            yield origin, line


def inline_lines(text):
    """The lines of a source that a module has put together, all with the module's line as their origin."""
    origin = caller()
    return [(origin, line.rstrip()) for line in text.splitlines() if _counts(line)]


def _counts(line):
    return line.strip() and not line.lstrip().startswith("#")


def to_gbk(text):
    try:
        return text.encode("gbk")
    except UnicodeEncodeError as error:
        raise SourceError(f"GBK has no character {text[error.start]!r}") from None


class Definitions(dict):
    """Values by key, each of which may be defined only once."""

    def __init__(self, what):
        super().__init__()
        self.what = what
        self.origins = {}

    def define(self, key, value, origin):
        if key in self:
            report(origin, f"{self.what} {key} is already defined at {self.origins[key]}")
            return
        self[key] = value
        self.origins[key] = origin
