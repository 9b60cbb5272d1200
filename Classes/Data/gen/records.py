"""Writes TableRecords.h and TableRecords.cpp, the row records of tables.txt, into the folder given."""

import sys
from pathlib import Path

import columns

NOTICE = "// Generated from Classes/Data/tables.txt: change that file."
TYPES = {"int": "int", "real": "float", "text": "Text", "list": "IntList", "lists": "IntLists"}
READERS = {"int": "integer", "real": "real", "text": "text", "list": "list", "lists": "lists"}


def fields(table):
    """The table's columns grouped by the field that they fill."""
    grouped = {}
    for column in table.columns:
        grouped.setdefault(column.field, []).append(column)
    return grouped.values()


def element(column):
    return column.field + "".join(f"[{index}]" for index in column.indices)


def extents(group):
    return [max(indices) + 1 for indices in zip(*(column.indices for column in group))]


def initialiser(group):
    first = group[0]
    if first.kind not in ("int", "real") or first.default == "0":
        return "{}"
    if not first.indices:
        return f" = {first.default}"
    values = ["0"] * min(column.indices[0] for column in group) + [first.default] * len(group)
    return "{" + ", ".join(values) + "}"


def field_line(group):
    first = group[0]
    cpp_type = TYPES[first.kind]
    for extent in reversed(extents(group)):
        cpp_type = f"std::array<{cpp_type}, {extent}>"
    positions = ", ".join(str(column.position) for column in group)
    notes = filter(None, [f"column {positions}", first.target and f"-> {first.target}", first.comment])
    return f"  {cpp_type} {first.field}{initialiser(group)};  // {'; '.join(notes)}"


def record(table):
    return [
        f"// {table.file}, GetTable().{table.member}: {table.comment}",
        f"struct {table.record} {{",
        "  static const TableLayout kLayout;",
        f"  {table.record}() = default;",
        f"  explicit {table.record}(RowReader& row);",
        "",
        *map(field_line, fields(table)),
        "};",
        "",
    ]


def header(tables):
    return [
        NOTICE,
        "#pragma once",
        "",
        "#include <array>",
        "",
        '#include "Classes/Data/CTableInstance.h"',
        "",
        "namespace game {",
        "",
        *(line for table in tables for line in record(table)),
        "// The rows of every table.",
        "struct TableSet {",
        *(f"  CTableInstance<{table.record}> {table.member};" for table in tables),
        "",
        "  // In load order.",
        f"  std::array<TableBase*, {len(tables)}> all();",
        "};",
        "",
        "}  // namespace game",
    ]


def offset(table, column, sizes):
    """Where the column's value lies in its record, as a C++ expression."""
    flat = 0
    for index, extent in zip(column.indices, sizes[column.field]):
        flat = flat * extent + index
    return f"offsetof({table.record}, {column.field}) + {flat} * sizeof({TYPES[column.kind]})"


def definitions(table):
    sizes = {group[0].field: extents(group) for group in fields(table)}
    return [
        f"constexpr Column {table.member}Columns[] = {{",
        *(
            f'  {{"{column.name}", CellKind::{READERS[column.kind].capitalize()}, '
            f'{offset(table, column, sizes)}, "{column.target}", {str(column.required).lower()}, '
            f'"{column.default}"}},'
            for column in table.columns
        ),
        "};",
        f'constinit const TableLayout {table.record}::kLayout{{"{table.member}", "{table.file}", '
        f'"{table.record}", {table.progress}, {table.member}Columns}};',
        f"{table.record}::{table.record}(RowReader& row) {{",
        *(f"  {element(column)} = row.{READERS[column.kind]}();" for column in table.columns),
        "}",
        "",
    ]


def source(tables):
    members = ", ".join(f"&{table.member}" for table in tables)
    return [
        NOTICE,
        '#include "TableRecords.h"',
        "",
        '#include "Classes/Data/RowReader.h"',
        "",
        "namespace game {",
        "",
        *(line for table in tables for line in definitions(table)),
        f"std::array<TableBase*, {len(tables)}> TableSet::all() {{ return {{{members}}}; }}",
        "",
        "}  // namespace game",
    ]


def write_if_changed(path, lines):
    """Nearly everything includes the header, so an unchanged one keeps its date."""
    text = "\n".join(lines) + "\n"
    if not path.exists() or path.read_text(encoding="utf-8") != text:
        path.write_text(text, encoding="utf-8")


def main(folder):
    tables = columns.load()
    write_if_changed(Path(folder) / "TableRecords.h", header(tables))
    write_if_changed(Path(folder) / "TableRecords.cpp", source(tables))


if __name__ == "__main__":
    main(*sys.argv[1:])
