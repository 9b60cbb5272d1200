"""Reads services.txt, the table of all remote methods."""

import re
from dataclasses import dataclass, field

CPP_TYPES = {
    "int32": "int",
    "uint32": "unsigned int",
    "int64": "long long",
    "uint64": "unsigned long long",
    "float": "float",
    "bool": "bool",
    "string": "std::string",
}
ERROR_CODES = "ErrorCodes"
MARKS = ["changes", "silent"]

SERVICE_LINE = re.compile(r"service (\w+)")
METHOD_LINE = re.compile(
    r"(\d+) +(call|oneway|push) +(\w+)\((\w+ \w+(?:, \w+ \w+)*)\)(?: -> (\w+))?"
    rf"((?: +(?:{'|'.join(MARKS)}))*)"
)


class TableError(Exception):
    """A line of the table is wrong; the text names it."""


def is_record(type_name):
    return type_name not in CPP_TYPES and type_name != ERROR_CODES


@dataclass
class Parameter:
    type: str
    name: str


@dataclass
class Method:
    service: str
    row: int  # its index in net::allMethods()
    id: int
    kind: str
    name: str
    parameters: list
    result: str | None
    marks: list  # of MARKS

    @property
    def argument_envelope(self):
        parameters = "_".join(f"{p.type}_{p.name}" for p in self.parameters)
        return f"__RPC_{self.service}_{self.name}_ARG_{parameters}__"

    @property
    def result_envelope(self):
        """None unless the result is a single value: a record travels as it is."""
        if self.result is None or is_record(self.result):
            return None
        return f"__RPC_{self.service}_{self.name}_RET_{self.result}__"


@dataclass
class Service:
    name: str
    methods: list = field(default_factory=list)

    @property
    def pushes(self):
        return [method for method in self.methods if method.kind == "push"]

    @property
    def requests(self):
        return [method for method in self.methods if method.kind != "push"]

    @property
    def records(self):
        """The records that its methods take or give, sorted."""
        types = {p.type for method in self.methods for p in method.parameters}
        types |= {method.result for method in self.methods if method.result}
        return sorted(filter(is_record, types))


def parse_method(line, service, row, records):
    match = METHOD_LINE.fullmatch(line)
    if not match:
        raise TableError(
            "expected 'id call|oneway|push Name(type name, ...)', for a call ' -> result', then any marks"
        )
    number, kind, name, parameters, result, marks = match.groups()
    parameters = [Parameter(*pair.split()) for pair in parameters.split(", ")]
    if (kind == "call") != (result is not None):
        raise TableError("a call has a result, and nothing else has")
    types = [p.type for p in parameters] + ([result] if result not in (None, ERROR_CODES) else [])
    for type_name in types:
        if type_name not in CPP_TYPES and type_name not in records:
            raise TableError(f"{type_name} is neither a plain type nor a record")
    if service.methods and int(number) <= service.methods[-1].id:
        raise TableError(f"id {number} must be greater than the one before it")
    if any(method.name == name for method in service.methods):
        raise TableError(f"{service.name} already has a method {name}")
    return Method(service.name, row, int(number), kind, name, parameters, result, marks.split())


def load(path):
    """The services of the table at `path`, whose records stand in the schemas beside it."""
    schemas = "".join(schema.read_text() for schema in path.parent.glob("*.proto"))
    records = set(re.findall(r"^message (\w+)", schemas, re.MULTILINE))
    services = []
    for number, text in enumerate(path.read_text().splitlines(), start=1):
        line = text.partition("#")[0].strip()
        try:
            if heading := SERVICE_LINE.fullmatch(line):
                services.append(Service(heading[1]))
            elif line and not services:
                raise TableError("expected 'service Name' first")
            elif line:
                row = sum(len(service.methods) for service in services)
                services[-1].methods.append(parse_method(line, services[-1], row, records))
        except TableError as error:
            raise TableError(f"{path}:{number}: {error}") from None
    return services
