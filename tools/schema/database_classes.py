"""Client databases: one header and one .cpp for each schema file, and the code of DBRefer and DatabaseRegister."""

import schema


def _names(database):
    name = schema.camel(database.name) + "Database"
    return name, name + "Cell"


def _private(name):
    return f"_{name[0].lower()}{name[1:]}"


def _registered(database):
    return database.number != "-"


def _keys(database):
    return sorted((column for column in database.columns if column.key), key=lambda column: column.key)


def _key_parameters(database):
    return ", ".join(f"const std::string& {key.name}" if key.type == "string"
                     else f"{schema.cpp_type(key.type)} {key.name}" for key in _keys(database))


def _views(database):
    """(column, C++ type of the decoded value, name of its cache) for each JSON column that has a view."""
    return [(column, schema.cpp_type(column.view_type), column.view_cache or _private(column.view) + "Field")
            for column in database.columns if column.view]


def _doc(declaration):
    return f"/// {declaration.doc}\n" if declaration.doc else ""


def _field(column):
    if column.members:
        text = f"{column.type} {column.name}{{}};"
    elif column.type in ("int", "long", "float", "double"):
        text = f"{schema.cpp_type(column.type)} {column.name} = {column.default or '0'};"
    else:
        text = f"{schema.cpp_type(column.type)} {column.name};"
    return f"  {text}  // {column.comment}" if column.comment else f"  {text}"


def _class(name, bases, members, block):
    text = f"class {name} : {', '.join('public ' + base for base in bases)} {{\n public:\n" + "\n".join(members) + "\n"
    if block.code.strip():
        starts_private = block.code.strip().split("\n")[0].strip() in ("protected:", "private:")
        needs_public = " protected:" in members and not starts_private
        text += ("\n public:\n" if needs_public else "\n") + schema.indent(block.code) + "\n"
    return text + "};\n"


def _declare_record(record):
    members = [*map(_field, record.columns), "", "  void ReadJson(const Json& token);"]
    if record.row.code.strip():
        members += ["", schema.indent(record.row.code)]
    return _doc(record) + f"struct {record.name} {{\n" + "\n".join(members) + "\n};\n"


def _define_record(record):
    fields = "".join(f'  JsonColumn::ReadField(token, "{column.name}", {column.name});\n' for column in record.columns)
    return f"void {record.name}::ReadJson(const Json& token) {{\n{fields}}}\n"


def _declare_row(database):
    members = ["  using Key = Brimwork::IDatabaseKey;"]
    members += [f"  enum class {column.type} : int32_t {{ {', '.join(column.members)} }};"
                for column in database.columns if column.members]
    members += ["", *map(_field, database.columns), ""]
    for column, view, _ in _views(database):
        members += [f"  /// `{column.name}` decoded, null without a value. It never changes once handed out.",
                    f"  std::shared_ptr<const {view}> {column.view}() const;"]
    members += ["  const Brimwork::RowLayout& Layout() const override;", "", " protected:",
                "  Brimwork::IDatabaseKey MakeKey() const override;"]
    if _views(database):
        members += ["", " private:"]
        members += [f"  mutable Brimwork::JTokenField<{view}> {cache};" for _, view, cache in _views(database)]
    return _class(_names(database)[1], ["Brimwork::BaseDatabaseCellV2", *database.row.bases], members, database.row)


def _declare(database):
    name, row = _names(database)
    members = [f'  static constexpr const char* NAME = "{database.name}";', "",
               "  const std::string& Name() const override;",
               f"  RowPointer FindCell({_key_parameters(database)}) const;"]
    return (_doc(database) + _declare_row(database) + "\n" +
            _class(name, [f"Brimwork::BaseDatabaseV2<{row}>", *database.table.bases], members, database.table))


def _layout(database):
    """The constants that tell the row reader where the columns lie."""
    name, row = _names(database)
    text, columns = "", []
    for column in database.columns:
        kind, extra = schema.column_type(column)[0], ""
        if column.members:
            label = f"{name}_{column.name}"
            members = ", ".join(f'"{member}"' for member in column.members)
            text += f"constexpr std::string_view {label}Members[] = {{{members}}};\n"
            text += f'constexpr EnumLayout {label}{{"{row}.{column.type}", {label}Members}};\n'
            extra = f", nullptr, &{label}"
        columns.append(f'    {{"{column.name}", ColumnType::{kind}, offsetof({row}, {column.name}){extra}}},')
    text += f"constexpr Column {name}Columns[] = {{\n" + "\n".join(columns) + "\n};\n"
    return text + f'constexpr RowLayout {name}Row{{"{row}", {name}Columns}};\n'


def _define(database):
    name, row = _names(database)
    key = f"IDatabaseKey({', '.join(key.name for key in _keys(database))})"
    members = [f"const RowLayout& {row}::Layout() const {{ return {name}Row; }}",
               f"IDatabaseKey {row}::MakeKey() const {{ return {key}; }}",
               f"const std::string& {name}::Name() const {{\n  static const std::string name = NAME;\n  return name;\n}}",
               f"std::shared_ptr<{row}> {name}::FindCell({_key_parameters(database)}) const {{ return Find({key}); }}"]
    members += [f"std::shared_ptr<const {view}> {row}::{column.view}() const {{\n"
                f"  return {cache}.GetValue({column.name}, &JsonColumn::Decode<{view}>);\n}}"
                for column, view, cache in _views(database)]
    return "\n".join(members) + "\n"


def _header(file):
    includes = ['"base/ordered_map.h"', '"data/db/db_refer.h"', '"framework/service/database_base.h"', *file.includes]
    if any(_views(database) for database in file.databases):
        includes.append('"framework/service/j_token_field.h"')
    if any(column.type == "date" for record in file.records for column in record.columns):
        includes.append('"framework/core/time_utils.h"')
    declarations = "\n".join([*map(_declare_record, file.records), *(code + "\n" for code in file.code),
                              *map(_declare, file.databases)])
    reached = [_names(database)[0] for database in file.databases if _registered(database)]
    return (f"// Generated from src/data/db/{file.stem}.schema. {file.doc}\n#pragma once\n\n" +
            "".join(f"#include {include}\n" for include in sorted(includes)) + "\n" +
            schema.named_rows(declarations) + declarations + schema.accessors("DBRefer", reached))


def _body(file):
    return (f'// Generated from src/data/db/{file.stem}.schema.\n#include "data/db/{file.stem}.h"\n\n'
            '#include <cstddef>\n\n#include "data/db/json_columns.h"\n\nusing namespace Brimwork;\n\n'
            "// Row classes have virtual functions; the compilers we build with still lay them out plainly.\n"
            '#pragma GCC diagnostic ignored "-Winvalid-offsetof"\n\n'
            "namespace {\n\n" + "\n".join(map(_layout, file.databases)) + "\n}  // namespace\n\n" +
            "\n".join([*map(_define_record, file.records), *map(_define, file.databases)]))


def _registry_body(registered):
    def each(line):
        return "".join(line.format(type=_names(database)[0], field=_private(_names(database)[0])) + "\n"
                       for database, _ in registered)

    includes = "".join(f'#include "data/db/{stem}.h"\n' for stem in sorted({stem for _, stem in registered}))
    return f"""\
// Generated from the schemas.
#include "data/db/db_refer.h"

{includes}#include "framework/service/database_manager.h"

using namespace Brimwork;

namespace {{

// Owning: after the manager has dropped a database, closing windows still reach it here, emptied, until Reset.
{each("std::shared_ptr<{type}> {field};")}
template <class T>
T& Cached(std::shared_ptr<T>& database) {{
  if (database == nullptr) database = DatabaseManager::Instance().RetrieveDatabase<T>();
  return *database;
}}

}}  // namespace

{each("::{type}& DBRefer::{type}() {{ return Cached({field}); }}")}
void DBRefer::Reset() {{
{each("  {field} = nullptr;")}}}

void DatabaseRegister::RegisterAllDatabase() {{
  DatabaseManager& manager = DatabaseManager::Instance();
  manager.UnRegisterAllDatabaseMap();
{each("  manager.RegisterDatabaseMap({type}::NAME, DatabaseType::Of<{type}>());")}  RegisterManual();
}}
"""


def write(files):
    databases = [(database, file.stem) for file in files for database in file.databases]
    for database, _ in databases:
        if not _keys(database):
            raise schema.SchemaError(f"{database.place}: {database.name} has no key")
    registered = [entry for entry in databases if _registered(entry[0])]
    result = {"db_refer.cpp": _registry_body(registered)}
    for file in files:
        result[f"{file.stem}.h"], result[f"{file.stem}.cpp"] = _header(file), _body(file)
    return result
