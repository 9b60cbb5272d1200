"""generate.py TABLE FOLDER: writes the envelopes, requesters, providers and the method list of services.txt.

The generated methods only move values into and out of envelopes; Protocol/Stub.h does the rest.
"""

import sys
from pathlib import Path

from table import CPP_TYPES, ERROR_CODES, MARKS, TableError, is_record, load

NOTICE = "// Generated from Protocol/src/services.txt; change that file, not this one.\n"
KINDS = {"call": "Call", "oneway": "OneWay", "push": "Push"}


def joined(parts):
    return "".join(parts)


def includes(names):
    return joined(f'#include "{name}"\n' for name in names)


def in_namespace(code):
    return f"\nnamespace net {{\n{code}\n}}  // namespace net\n"


# ---- Envelopes


def envelopes(method):
    text = ""
    if method.result_envelope:
        default = " [default = ERR_OK]" if method.result == ERROR_CODES else ""
        text += f"\nmessage {method.result_envelope} {{\n  optional {method.result} ReturnValue = 1{default};\n}}\n"
    fields = joined(f"  optional {p.type} {p.name} = {n};\n" for n, p in enumerate(method.parameters, start=1))
    return text + f"\nmessage {method.argument_envelope} {{\n{fields}}}\n"


def schema(service):
    # Like the peers' schemas, each imports the records, although protoc remarks on it where none is used.
    head = 'syntax = "proto2";\n\npackage DataContract;\n\nimport "DataContract.proto";\n'
    return head + joined(map(envelopes, service.methods))


# ---- Pieces of C++


def cpp_type(type_name):
    # Qualified, because some methods bear the name of a record.
    return CPP_TYPES.get(type_name, f"::{type_name}")


def argument_class(method):
    return f"DataContract::{method.argument_envelope}"


def reply_class(method):
    return f"DataContract::{method.result_envelope}" if method.result_envelope else cpp_type(method.result)


def return_type(method):
    return cpp_type(method.result) if method.result else "void"


def parameter_list(method):
    return ", ".join(f"const {cpp_type(p.type)}& {p.name}" for p in method.parameters)


def sender_signature(method, timeout_default=""):
    parameters = parameter_list(method)
    if method.kind == "call":
        parameters += f", const OnResult<{cpp_type(method.result)}>& onResult, OnTimeout onTimeout{timeout_default}"
    return f"{method.name}({parameters})"


def table_row(method):
    return f"allMethods()[{method.row}]"


def fill_field(parameter):
    name, accessor = parameter.name, parameter.name.lower()
    if not is_record(parameter.type):
        return f"  envelope.set_{accessor}({name});\n"
    return (
        f"  const stub::Loan {name}Loan(envelope, {name}, &Arguments::unsafe_arena_set_allocated_{accessor},\n"
        f"      &Arguments::unsafe_arena_release_{accessor});\n"
    )


def sender(owner, method):
    """The definition of a method that sends: a requester's call or a provider's push."""
    common = f"stub::proxyOf(*this), {table_row(method)}, envelope"
    if method.kind == "call":
        send = f"call({common}, stub::deliverTo<{reply_class(method)}>(onResult), std::move(onTimeout))"
    else:
        send = f"{'push' if method.kind == 'push' else 'send'}({common})"
    return (
        f"\nvoid {owner}::{sender_signature(method)} {{\n"
        f"  using Arguments = {argument_class(method)};\n"
        f"  Arguments envelope;\n{joined(map(fill_field, method.parameters))}  stub::{send};\n}}\n"
    )


def receiver(method):
    """The statement of Init that leads a received method to its virtual function."""
    fields = ", ".join(f"envelope.{p.name.lower()}()" for p in method.parameters)
    action = f"{method.name}({fields})"
    if method.kind == "call":
        action = f"return stub::replyOf<{reply_class(method)}>({action})"
    elif method.kind == "oneway":
        action += ";\n    return nullptr"
    register = "listen" if method.kind == "push" else "serve"
    return (
        f"  stub::{register}(proxy, {table_row(method)}, [this](const Message& received) {{\n"
        f"    const auto& envelope = static_cast<const {argument_class(method)}&>(received);\n"
        f"    {action};\n  }});\n"
    )


# ---- Files


def stub_header(service, name, purpose, sent, received):
    declarations = f"enum {ERROR_CODES} : int;\n" + joined(f"class {record};\n" for record in service.records)
    virtuals = joined(f"  virtual {return_type(m)} {m.name}({parameter_list(m)}) = 0;\n" for m in received)
    senders = joined(f"  void {sender_signature(m, ' = {}')};\n" for m in sent)
    return f'#pragma once\n\n#include <string>\n\n#include "Protocol/Callbacks.h"\n\n{declarations}' + in_namespace(
        f"\n// The {purpose} half of the {service.name} service, as a base of a class that also derives from ProxyBase.\n"
        f"class {name} {{\n public:\n  virtual ~{name}() = default;\n{virtuals}\n"
        f"  // Call it once, in the body of the proxy's constructor.\n  void Init();\n\n{senders}}};\n"
    )


def stub_source(service, name, sent, received):
    return includes([f"{name}.h", "Common.pb.h", f"{service.name}KwType.pb.h", "Protocol/Stub.h"]) + in_namespace(
        f"\nvoid {name}::Init() {{\n  ProxyBase& proxy = stub::proxyOf(*this);\n"
        f'  stub::addService(proxy, "{service.name}");\n{joined(map(receiver, received))}}}\n'
        + joined(sender(name, method) for method in sent)
    )


def default_result(method):
    if method.result is None:
        return ""
    if is_record(method.result):
        return f" return leastRecord<{cpp_type(method.result)}>(); "
    return " return true; " if method.result == "bool" else " return {}; "


def defaults_header(service):
    provider = f"{service.name}KwServiceProvider"
    overrides = joined(
        f"  {return_type(m)} {m.name}({parameter_list(m)}) override {{ noteDefaultReply(\"{m.name}\");{default_result(m)}}}\n"
        for m in service.requests
    )
    headers = includes(["Common.pb.h", "DataContract.pb.h", f"{provider}.h", "Protocol/DefaultReply.h"])
    return f"#pragma once\n\n{headers}" + in_namespace(
        "\n// A provider that gives every call its default reply: a server overrides only what it knows better.\n"
        f"class {service.name}KwServiceDefaults : public {provider} {{\n public:\n{overrides}}};\n"
    )


def method_entry(method):
    reply = f"empty<{reply_class(method)}>" if method.result else "nullptr"
    marks = joined(f", {str(mark in method.marks).lower()}" for mark in MARKS)
    return (
        f'    {{"{method.service}", {method.id}, "{method.name}", MethodKind::{KINDS[method.kind]},\n'
        f"     empty<{argument_class(method)}>, {reply}{marks}}},\n"
    )


def method_list(services):
    headers = ["Protocol/Method.h", "Common.pb.h"] + [f"{service.name}KwType.pb.h" for service in services]
    entries = joined(method_entry(method) for service in services for method in service.methods)
    return includes(headers) + in_namespace(
        "namespace {\n\ntemplate <class Type>\nconst Message& empty() {\n  return Type::default_instance();\n}\n\n"
        f"constexpr Method kMethods[] = {{\n{entries}}};\n\n}}  // namespace\n\n"
        "std::span<const Method> allMethods() { return kMethods; }\n"
    )


def files(services):
    yield "AllMethods.cpp", method_list(services)
    for service in services:
        yield f"{service.name}KwType.proto", schema(service)
        yield f"{service.name}KwServiceDefaults.h", defaults_header(service)
        for role, purpose, sent, received in (
            ("Requester", "client's", service.requests, service.pushes),
            ("Provider", "server's", service.pushes, service.requests),
        ):
            name = f"{service.name}KwService{role}"
            yield f"{name}.h", stub_header(service, name, purpose, sent, received)
            yield f"{name}.cpp", stub_source(service, name, sent, received)


def write_if_changed(path, text):
    """An unchanged file keeps its date, so that nothing is compiled again for it."""
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


def main(table, folder):
    try:
        services = load(Path(table))
    except TableError as error:
        sys.exit(str(error))
    Path(folder).mkdir(parents=True, exist_ok=True)
    for name, text in files(services):
        write_if_changed(Path(folder, name), NOTICE + text)


if __name__ == "__main__":
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    main(*sys.argv[1:])
