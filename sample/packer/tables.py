"""The data tables: rows with named cells, from .rows files and from code, written as GBK."""

import difflib
import re

import columns

from . import pack, pictures, rules, texts
from .sources import Definitions, SourceError, caller, lines, reading, to_gbk

# Pictures that tables name by their path get their icon ids from here up.
FIRST_FREE_ICON = 100000
_INTEGER = r"-?\d+"
_LIST = rf"{_INTEGER}(,{_INTEGER})*"
CELL_PATTERNS = {"int": _INTEGER, "real": r"-?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?", "list": f"({_LIST})?",
                 "lists": f"({_LIST}(;{_LIST})*)?", "text": r"[^\t\r\n]*"}


class _Table:
    def __init__(self, declared):
        self.file = declared.file
        self.columns = declared.columns
        self.by_name = {column.name: column for column in self.columns}
        self.arrays = {}
        for column in sorted(self.columns, key=lambda column: column.indices):
            if column.indices:
                self.arrays.setdefault(column.field, []).append(column)
        self.rows = Definitions(f"{self.file} row")

    def check_name(self, name):
        if name not in self.by_name and name not in self.arrays:
            raise SourceError(f"{self.file} has no column {name}{_suggestion(name, [*self.by_name, *self.arrays])}")

    def spread(self, name, value):
        """(column, value) for a column's name, or for each element when an array is named as a whole."""
        self.check_name(name)
        if name in self.by_name:
            return [(self.by_name[name], value)]
        values = value.split() if isinstance(value, str) else list(value)
        if len(values) > len(self.arrays[name]):
            raise SourceError(f"{name} takes at most {len(self.arrays[name])} values")
        return zip(self.arrays[name], values)


_tables = {}
for _declared in columns.load():
    _tables[_declared.member] = _tables[_declared.file.removesuffix(".txt")] = _Table(_declared)
_free_icons = {}


def _suggestion(name, known):
    close = difflib.get_close_matches(name, known)
    return f"; did you mean {' or '.join(close)}?" if close else "; see Classes/Data/tables.txt"


def _table(name):
    if name not in _tables:
        raise SourceError(f"there is no table {name}{_suggestion(name, _tables)}")
    return _tables[name]


def row(table, /, **cells):
    """Adds a row to a table, named by its member or its file without ".txt"; other columns take their defaults."""
    add_row(table, cells, caller())


def icon(id, path, drawing):
    """Adds a picture that the code asks for by its icon id."""
    pictures.picture(path, drawing)
    row("icon", id=id, path=path)


def add_row(table_name, named_cells, origin):
    table = _table(table_name)
    if "id" not in named_cells:
        raise SourceError("a row needs its id")
    cells = [column.default for column in table.columns]
    for name, given in named_cells.items():
        for column, value in table.spread(name, given):
            if value is not None:
                cells[column.position] = _cell(column, value, origin)
    table.rows.define(int(cells[0]), to_gbk("\t".join(cells)), origin)
    if table is _tables["constant"]:
        rules.constants[int(cells[0])] = int(cells[1])


def _cell(column, value, origin):
    cell = _spelled(value)
    if column.kind == "int" and rules.is_name(cell):
        cell = str(rules.number(cell))
    is_number = re.fullmatch(_INTEGER, cell)
    if column.target == "content" and not cell.isascii():
        cell = texts.dictionary_reference(cell, origin)
    elif column.target == "dictionary" and column.kind == "int" and not is_number:
        cell = str(texts.dictionary_number(cell, origin))
    elif column.target == "icon" and column.kind == "int" and not is_number:
        cell = str(_icon_id(cell, origin))
    if not re.fullmatch(CELL_PATTERNS[column.kind], cell):
        raise SourceError(f"{column.name} takes {'one line of ' * (column.kind == 'text')}{column.kind}, not {cell!r}")
    if column.kind == "int" and not -2**31 <= int(cell) < 2**31:
        raise SourceError(f"{column.name}: {cell} does not fit 32 bits")
    return cell


def _spelled(value):
    if isinstance(value, (list, tuple, range)):
        nested = any(isinstance(element, (list, tuple)) for element in value)
        return (";" if nested else ",").join(map(_spelled, value))
    if isinstance(value, float):
        return f"{value:.7g}"
    return str(int(value) if isinstance(value, bool) else value)


def _icon_id(path, origin):
    if path not in _free_icons:
        _free_icons[path] = FIRST_FREE_ICON + len(_free_icons)
        add_row("icon", {"id": _free_icons[path], "path": path}, origin)
    return _free_icons[path]


def read(path):
    """Reads blocks of: "[table] column=value..." for what all rows share, a line of column names, the rows."""
    blocks = []
    for origin, line in lines(path):
        if line.startswith("[") or not blocks:
            blocks.append([])
        blocks[-1].append((origin, line))
    for (origin, heading), *body in blocks:
        with reading(origin):
            match = re.fullmatch(r"\[(\w+)\](.*)", heading)
            if not match or not body:
                raise SourceError("expected [table] and, below it, a line of column names")
            _read_block(match[1], _shared_cells(_table(match[1]), match[2]), body)


def _read_block(table, shared, body):
    (heading_origin, heading), *rows = body
    names = _split(heading)
    with reading(heading_origin):
        for name in names:
            _table(table).check_name(name)
        for origin, line in rows:
            with reading(origin):
                add_row(table, shared | _named_cells(names, _split(line)), origin)


def _shared_cells(table, text):
    if not all("=" in word for word in text.split()):
        raise SourceError("expected column=value after the table's name")
    cells = dict(word.split("=", 1) for word in text.split())
    for name in cells:
        table.check_name(name)
    return cells


def _split(line):
    return [cell.strip() for cell in line.split("|")]


def _named_cells(names, cells):
    if len(cells) > len(names):
        raise SourceError(f"{len(cells)} cells under {len(names)} column names")
    return {name: texts.unquoted(cell) for name, cell in zip(names, cells) if cell}


def write():
    for path, id in _free_icons.items():
        with reading(_tables["icon"].rows.origins[id]):
            pack.require(path)
    for table in dict.fromkeys(_tables.values()):
        headers = ["\t".join(getattr(column, part) for column in table.columns).encode() for part in ("name", "kind")]
        rows = [table.rows[key] for key in sorted(table.rows)]
        pack.file(f"config/{table.file}", b"\n".join(headers + rows) + b"\n")
