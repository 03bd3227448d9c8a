"""Requests to the game server: one header for each service, one .cpp for each schema file."""
import schema


def _field(name, kind):
    # A text that is left out travels as null, which an empty text is not.
    return ("std::optional<std::string>" if kind == "string" else schema.cpp_type(kind)), name


def _name(operation):
    return (operation.variant or operation.service + operation.method) + "Parameter"


def _declare(operation, base):
    own = [_field(*argument) for argument in operation.arguments]
    inherited = [_field(*argument) for argument in base.arguments] if base else []
    parameters = ", ".join(f"{kind} {name}" for kind, name in inherited + own)
    parent = _name(base) if base else "Brimwork::ServiceParameter"
    lines = [f"class {_name(operation)} : public {parent} {{", " public:"]
    if not base:
        event = f"{operation.service}:{operation.method}"
        lines += [f'  static constexpr const char* SERVICE = "{operation.service}";',
                  f'  static constexpr const char* METHOD = "{operation.method}";',
                  f'  static constexpr const char* SERVICE_EVENT_NAME = "{event}";', ""]
    lines += [f"  {kind} {name};" for kind, name in own]
    lines += [""] if own else []
    lines.append(f"  {'explicit ' if len(inherited + own) == 1 else ''}{_name(operation)}({parameters});")
    if not base:
        lines += ["  std::string GetServiceEventName() const override;",
                  "  Brimwork::ServiceType GetServiceType() const override;"]
    if own:
        lines += ["", " protected:", "  void WriteArguments(Json& arguments) const override;"]
    return "\n".join(lines) + "\n};\n"


def _define(operation, base):
    name = _name(operation)
    own = [_field(*argument) for argument in operation.arguments]
    inherited = [_field(*argument) for argument in base.arguments] if base else []
    parameters = ", ".join(f"{kind} {field}" for kind, field in inherited + own)

    def moved(kind, field):
        return f"std::move({field})" if not kind.endswith("_t") and kind not in ("bool", "double") else field

    start = (f"{_name(base)}({', '.join(moved(*field) for field in inherited)})" if base else
             "ServiceParameter(SERVICE, METHOD, IOConstant::SERVER_URL())")
    start = ", ".join([start] + [f"{field}({moved(kind, field)})" for kind, field in own])
    text = f"{name}::{name}({parameters}) : {start} {{}}\n"
    if not base:
        kind = "REQUEST" if operation.is_call else "LOADER"
        text += f"std::string {name}::GetServiceEventName() const {{ return SERVICE_EVENT_NAME; }}\n"
        text += f"ServiceType {name}::GetServiceType() const {{ return ServiceType::{kind}; }}\n"
    if own:
        text += f"void {name}::WriteArguments(Json& arguments) const {{\n"
        text += "".join(f'  arguments.Set("{field}", Argument({field}));\n' for _, field in own)
        text += f"  {_name(base)}::WriteArguments(arguments);\n" if base else ""
        text += "}\n"
    return text


def _header(service, stem, operations, bases):
    text = (f"// Generated from src/net/requests/{stem}.schema. Operations of the server's service \"{service}\".\n"
            "#pragma once\n\n#include <optional>\n#include <string>\n#include <vector>\n\n"
            '#include "base/json.h"\n#include "framework/service/service_parameter.h"\n\n')
    return text + "\n".join(_declare(operation, bases.get(_name(operation))) for operation in operations)


# What the test of all requests passes and expects.
SAMPLES = {
    "int": ("{n}", "{n}"), "long": ("-{n}", "-{n}"), "bool": ("true", "true"), "string": ('"t{n}"', '"t{n}"'),
    "json": ("Json::Array({{{n}}})", "[{n}]"), "list<int>": ("std::vector<int32_t>{{{n}}}", "[{n}]"),
}


def _sample(operation, base):
    """One line for tests/data/requests_test.cpp: the request, its event, its kind and its arguments as JSON."""
    inherited = base.arguments if base else []
    values = {name: SAMPLES[kind][0].format(n=n) for n, (name, kind) in enumerate(inherited + operation.arguments, 1)}
    texts = {name: SAMPLES[kind][1].format(n=n) for n, (name, kind) in enumerate(inherited + operation.arguments, 1)}
    order = [name for name, _ in operation.arguments + inherited]
    json = "{" + ",".join(f'"{name}":{texts[name]}' for name in order) + "}"
    kind = "REQUEST" if operation.is_call else "LOADER"
    return (f'SAMPLE({_name(operation)}({", ".join(values.values())}), "{operation.service}:{operation.method}", '
            f'{kind}, R"({json})")\n')


def _check(files, plain):
    """Raises SchemaError for a service in two files, a variant of nothing, and an argument that no request takes."""
    first = {}
    for file in files:
        for operation in file.operations:
            start, home = first.setdefault(operation.service, (operation.place, file))
            if home is not file:
                raise schema.SchemaError(f"{operation.place}: the service {operation.service} stands in another file "
                                         f"already, see {start}: add its operations there")
            if (operation.service, operation.method) not in plain:
                raise schema.SchemaError(
                    f"{operation.place}: there is no operation {operation.service}:{operation.method}")
            for name, kind in operation.arguments:
                if kind not in SAMPLES:
                    raise schema.SchemaError(f"{operation.place}: `{name} {kind}`: arguments are {', '.join(SAMPLES)}")


def write(files):
    every = [operation for file in files for operation in file.operations]
    plain = {(o.service, o.method): o for o in every if not o.variant}
    _check(files, plain)
    bases = {_name(o): plain[(o.service, o.method)] for o in every if o.variant}
    result = {"samples.inc": "".join(_sample(o, bases.get(_name(o))) for o in every)}
    for file in files:
        services = {}
        for operation in file.operations:
            services.setdefault(operation.service, []).append(operation)
        body = f"// Generated from src/net/requests/{file.stem}.schema.\n"
        for service, operations in services.items():
            operations.sort(key=lambda operation: bool(operation.variant))  # bases first
            header = f"{schema.snake(service)}.h"
            result[header] = _header(service, file.stem, operations, bases)
            body += f'#include "net/requests/{header}"\n'
        body += '\n#include "game/base/io_constant.h"\n#include "net/requests/argument.h"\n\nusing namespace Brimwork;\n\n'
        body += "\n".join(_define(o, bases.get(_name(o))) for operations in services.values() for o in operations)
        result[f"{file.stem}_requests.cpp"] = body
    headers = sorted(name for name in result if name.endswith(".h"))
    result["all.h"] = ("// Generated from the schemas. Every request: for tests only.\n#pragma once\n\n" +
                       "".join(f'#include "net/requests/{name}"\n' for name in headers))
    return result
