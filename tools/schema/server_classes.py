#!/usr/bin/env python3
"""Writes the local server's plain structs from the client's schemas and its own.

    server_classes.py REPOSITORY OUTPUT_FOLDER
    server_classes.py REPOSITORY --note-columns     from now on, no column may go or change its type
    server_classes.py REPOSITORY --check-columns    fails if one isn't noted yet

Each type has a header: table::UnitStats in "server/table/unit_stats.h", db::CityTile in "server/db/city_tile.h", the
record HealUnits in "server/record/heal_units.h"; op::CityTrainTroop stands with its service in "server/op/city.h".
Every whole number is an int64_t. Unchanged files are left alone.
"""
import dataclasses
import pathlib
import re
import sys

import columns
import schema

PLAIN = {"int": "int64_t", "long": "int64_t", "signed": "int64_t", "float": "double", "double": "double",
         "bool": "bool", "string": "std::string", "date": "std::string", "json": "Json"}

# The records of tables, which the client has written by hand in data/config/records.h.
TABLE_RECORDS = {"Reward": {"i_id": "int", "num": "int"},
                 "RandomReward": {"i_id": "int", "max_num": "int", "probability": "double"},
                 "Benefit": {"benefit_id": "int", "benefit_value": "double"}}


def cpp_type(kind):
    if match := re.match(r"list<(.*)>$", kind):
        return f"std::vector<{cpp_type(match[1])}>"
    if match := re.match(r"map<(\w+),(.*)>$", kind):
        return f"OrderedMap<{cpp_type(match[1])}, {cpp_type(match[2])}>".replace("OrderedMap<int64_t, int64_t>", "Amounts")
    if match := re.match(r"nullable<(.*)>$", kind):
        return f"std::optional<{cpp_type(match[1])}>"
    return PLAIN.get(kind, f"server::{kind}")


def records_in(kind):
    return re.findall(r"\b[A-Z]\w*", kind)


class Writer:
    def __init__(self, client, own):
        self.files = {}
        self.records = {name: schema.Table(name, "-", "", [schema.Column(*column) for column in columns.items()],
                                           place="src/data/config/records.h")
                        for name, columns in TABLE_RECORDS.items()}
        self.tables, self.databases, self.operations = {}, {}, {}
        self.own = {declaration.name for file in own for declaration in file.tables + file.databases}
        for file in client + own:
            for known, declarations in ((self.records, file.records), (self.tables, file.tables),
                                        (self.databases, file.databases)):
                for declaration in declarations:
                    if known.setdefault(declaration.name, declaration) is not declaration:
                        raise schema.SchemaError(f"{declaration.place}: {declaration.name} is declared already, see "
                                                 f"{known[declaration.name].place}")
            for operation in file.operations:
                self._add_operation(operation)
        for database in self.databases.values():
            self._use_views(database)
        for file in own:
            for extension in file.extensions:
                self._extend(extension)

    def _add_operation(self, operation):
        """An operation takes the arguments of all its variants."""
        name = f"{operation.service}:{operation.method}"
        columns = self.operations.setdefault(name, schema.Table(name, "-", "")).columns
        columns += [schema.Column(argument, kind, place=operation.place) for argument, kind in operation.arguments
                    if all(column.name != argument for column in columns)]

    def _use_views(self, database):
        """A JSON column that the client decodes has that type here."""
        for column in database.columns:
            if column.view and all(record in self.records for record in records_in(column.view_type)):
                column.type = f"nullable<{column.view_type}>" if column.view_type in self.records else column.view_type

    def _extend(self, extension):
        target = self.databases.get(extension.name) or self.operations.get(extension.name)
        if not target:
            raise schema.SchemaError(f"{extension.place}: there is no database or operation {extension.name}")
        for column in extension.columns:
            known = next((known for known in target.columns if known.name == column.name), None)
            if not known:
                target.columns.append(column)
            elif known.type in ("json", column.type) or (column.type == "signed" and known.type in ("int", "long")):
                known.type, known.comment = column.type, column.comment
            else:
                raise schema.SchemaError(f"{column.place}: {target.name}.{column.name} is a {known.type} already")

    def _struct(self, space, name, declaration, label, constant=""):
        """`label` is what the other side or the file calls the type."""
        columns = declaration.columns
        lines = [f"/// {declaration.doc}"] if declaration.doc else []
        lines.append(f"struct {name} {{")
        lines += [f'  static constexpr std::string_view {constant} = "{label}";'] if constant else []
        lines += [f"  enum class {c.type} {{ {', '.join(c.members)} }};" for c in columns if c.members]
        lines += [f"  {c.type if c.members else cpp_type(c.type)} {c.name}{{{c.default}}};" +
                  (f"  // {c.comment}" if c.comment else "") for c in columns]
        keys = sorted((c for c in columns if c.key), key=lambda c: c.key)
        lines += ["", "  static const server::Layout& StructLayout() {"]
        if columns:
            lines += [f"    using Self = struct {space}::{name};", "    static constexpr server::Field fields[] = {"]
            lines += [f'        {{"{c.name}", offsetof(Self, {c.name}), &CodecOf<decltype(Self::{c.name})>'
                      f'{", true" if c.type == "signed" else ""}}},' if c.name != name else
                      f'        {{"{c.name}", offsetof(Self, {c.name}), &CodecOf<{cpp_type(c.type)}>}},'
                      for c in keys + [c for c in columns if not c.key]]
            lines.append("    };")
        lines += [f'    static constexpr server::Layout layout{{"{label}", {"fields" if columns else "{}"}, {len(keys)}}};',
                  "    return layout;", "  }", "};"]
        return "\n".join(lines) + "\n"

    def _header(self, path, space, declarations, structs):
        used = {(record, column.place) for declaration in declarations for column in declaration.columns
                if not column.members for record in records_in(column.type)}
        for record, place in sorted(used):
            if record not in self.records:
                raise schema.SchemaError(f"{place}: there is no record {record}")
        includes = sorted({f"record/{schema.snake(record)}" for record, _ in used} | {"rules/codec"})
        self.files[f"{path}.h"] = (
            "// Generated from the schemas.\n#pragma once\n\n" +
            "".join(f'#include "server/{include}.h"\n' for include in includes) +
            '\n#pragma GCC diagnostic push\n#pragma GCC diagnostic ignored "-Winvalid-offsetof"\n' +
            f"namespace {space} {{\n\n" + "\n".join(structs) + f"\n}}  // namespace {space}\n#pragma GCC diagnostic pop\n")

    def _catalogue(self):
        def key_of(database):
            keys = sorted((column for column in database.columns if column.key), key=lambda column: column.key)
            if not keys:
                raise schema.SchemaError(f"{database.place}: {database.name} has no key")
            return " ".join(key.name for key in keys)

        databases = "".join(f'    {{"{name}", "{key_of(database)}", {str(name in self.own).lower()}}},\n'
                            for name, database in self.databases.items())
        self.files["catalogue.inc"] = ("// Generated from the schemas.\n"
                                       f"constexpr CataloguedDatabase Databases[] = {{\n{databases}}};\n")

    def write(self):
        for name, record in self.records.items():
            self._header(f"record/{schema.snake(name)}", "server", [record], [self._struct("server", name, record, name)])
        for name, table in self.tables.items():
            table = dataclasses.replace(
                table, columns=[schema.Column("InternalId", "int"), schema.Column("Id", "string"), *table.columns])
            self._header(f"table/{schema.snake(name)}", "server::table", [table],
                         [self._struct("server::table", name, table, schema.snake(name))])
        for name, database in self.databases.items():
            self._header(f"db/{name}", "server::db", [database],
                         [self._struct("server::db", schema.camel(name), database, name, "Table")])
        for service in {name.split(":")[0] for name in self.operations}:
            operations = [operation for name, operation in self.operations.items() if name.startswith(service + ":")]
            self._header(f"op/{schema.snake(service)}", "server::op", operations,
                         [self._struct("server::op", o.name.replace(":", ""), o, o.name) for o in operations])
        self._catalogue()
        return self.files


def main(repository, output):
    root, folder = pathlib.Path(repository), pathlib.Path(output)
    client, own = ([schema.read(path) for path in sorted((root / part).rglob("*.schema"))] for part in ("src", "server"))
    seen_by_client = columns.of([stored for file in client for stored in file.databases + file.records])
    writer = Writer(client, own)
    stored = root / columns.FILE, seen_by_client, columns.of([*writer.databases.values(), *writer.records.values()])
    columns.check(*stored)
    if output == "--note-columns":
        return columns.note(*stored)
    if output == "--check-columns":
        return columns.check_all_noted(*stored, "python3 -B tools/schema/server_classes.py . --note-columns")
    files = {folder / name: text for name, text in writer.write().items()}
    for path in list(folder.rglob("*.h")):
        if path not in files:
            path.unlink()
    for path, text in files.items():
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(text, encoding="utf-8")


if __name__ == "__main__":
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    try:
        main(*sys.argv[1:])
    except schema.SchemaError as error:
        sys.exit(str(error))
