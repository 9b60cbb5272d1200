"""Reads tables.txt, the one declaration of every data table's columns."""

import re
from dataclasses import dataclass, field, replace
from pathlib import Path

DECLARATION = Path(__file__).resolve().parent.parent / "tables.txt"
OTHER_TARGETS = {"dictionary", "content", "file", "map", "handler", "exFlag", "exData"}

_TABLE = re.compile(r"table (\w+) (\S+) (\w+) (\d+)")
_REPEAT = re.compile(r"repeat (\d+)(?:\.\.(\d+))?")
_COLUMN = re.compile(r"(\d+) (\w+) (int|real|text|lists|list)(?: = (\S+))?(?: -> (\w+)( required)?)?")


@dataclass(frozen=True)
class Column:
    """One column of a table file. `default` is the text of its cell."""

    position: int
    field: str
    kind: str
    default: str
    target: str
    required: bool
    comment: str
    indices: tuple = ()

    @property
    def name(self):
        return self.field + "_".join(map(str, self.indices))


@dataclass
class Table:
    """One table file; `columns` are in file order."""

    member: str
    file: str
    record: str
    progress: int
    comment: str
    columns: list = field(default_factory=list)


def _default(kind, target):
    if kind == "int" and target:
        return "-1"
    return "0" if kind in ("int", "real") else ""


def _repeat_indices(first, last):
    if last is None:
        return range(int(first))
    step = 1 if int(first) <= int(last) else -1
    return range(int(first), int(last) + step, step)


def _repeat(columns, start, indices):
    """Replaces columns[start:] by one copy of them for each index."""
    group = columns[start:]
    del columns[start:]
    for index in indices:
        for column in group:
            columns.append(replace(column, position=len(columns), indices=(index, *column.indices)))


def load(path=DECLARATION):
    """Returns the tables in load order. Raises ValueError, naming the line, for a wrong declaration."""
    tables, repeats, heading = [], [], ""
    for number, line in enumerate(Path(path).read_text(encoding="utf-8").splitlines(), 1):
        code, _, comment = (" ".join(part.split()) for part in line.partition("#"))
        if not code:
            heading = comment
        elif (match := _TABLE.fullmatch(code)) and not repeats:
            tables.append(Table(match[1], match[2], match[3], int(match[4]), heading))
        elif match := _REPEAT.fullmatch(code):
            repeats.append((len(tables[-1].columns), _repeat_indices(match[1], match[2])))
        elif code == "end" and repeats:
            _repeat(tables[-1].columns, *repeats.pop())
        elif match := _COLUMN.fullmatch(code):
            position, name, kind, default, target, required = match.groups("")
            columns = tables[-1].columns
            if int(position) != len(columns):
                raise ValueError(f"{path}:{number}: {name} is column {len(columns)}, not {position}")
            default = default or _default(kind, target)
            columns.append(Column(len(columns), name, kind, default, target, bool(required), comment))
        else:
            raise ValueError(f"{path}:{number}: cannot read '{code}'")
    _check_targets(path, tables)
    return tables


def _check_targets(path, tables):
    known = OTHER_TARGETS | {table.member for table in tables}
    for table in tables:
        for column in table.columns:
            if column.target and column.target not in known:
                raise ValueError(f"{path}: {table.member}.{column.name} refers to unknown '{column.target}'")
