"""Client databases: one header and one .cpp for each schema file, the registry DBRefer and DatabaseRegister."""

import schema


def _names(database):
    name = schema.camel(database.name) + "Database"
    return name, name + "Cell"


def _parameter(column):
    kind = schema.cpp_type(column.type)
    return f"const {kind}& {column.name}" if kind == "std::string" else f"{kind} {column.name}"


def _keys(database):
    return sorted((column for column in database.columns if column.key), key=lambda column: column.key)


def _class(name, bases, members, block):
    text = f"class {name} : {', '.join('public ' + base for base in bases)} {{\n public:\n" + "\n".join(members) + "\n"
    if block.code.strip():
        starts_private = block.code.strip().split("\n")[0].strip() in ("protected:", "private:")
        needs_public = " protected:" in members and not starts_private
        text += ("\n public:\n" if needs_public else "\n") + schema.indent(block.code) + "\n"
    return text + "};\n"


def _declare(database):
    name, row = _names(database)
    members = ["  using Key = Brimwork::IDatabaseKey;", ""]
    views, fields = [], []
    for column in database.columns:
        if column.members:
            members.insert(1, f"  enum class {column.type} : int32_t {{ {', '.join(column.members)} }};")
            members.append(f"  {column.type} {column.name}{{}};")
            continue
        kind = schema.cpp_type(column.type)
        start = f" = {column.default or '0'}" if kind in ("int32_t", "int64_t", "double") else ""
        members.append(f"  {kind} {column.name}{start};")
        if column.view:
            view = schema.cpp_type(column.view_type)
            views.append(f"  /// `{column.name}` decoded, null without a value. It never changes once handed out.")
            views.append(f"  std::shared_ptr<const {view}> {column.view}() const;")
            fields.append(f"  mutable Brimwork::JTokenField<{view}> _{column.name}Field;")
    if views:
        members += ["", *views]
    members += ["", "  const Brimwork::RowLayout& Layout() const override;", "", " protected:",
                "  Brimwork::IDatabaseKey MakeKey() const override;"]
    if fields:
        members += ["", " private:", *fields]
    own = [f'  static constexpr const char* NAME = "{database.name}";', "",
           "  const std::string& Name() const override;",
           f"  std::shared_ptr<{row}> FindCell({', '.join(_parameter(key) for key in _keys(database))}) const;"]
    doc = f"/// {database.doc}\n" if database.doc else ""
    return (doc + _class(row, ["Brimwork::BaseDatabaseCellV2", *database.row.bases], members, database.row) + "\n" +
            _class(name, [f"Brimwork::BaseDatabaseV2<{row}>", *database.table.bases], own, database.table))


def _define(database):
    name, row = _names(database)
    text, columns = "", []
    for column in database.columns:
        extra = ""
        if column.members:
            label = f"k{name}_{column.name}"
            members = ", ".join(f'"{member}"' for member in column.members)
            text += f"constexpr std::string_view {label}Members[] = {{{members}}};\n"
            text += f'constexpr EnumLayout {label}{{"{column.type}", {label}Members}};\n'
            extra = f", nullptr, &{label}"
        kind = "Enum" if column.members else schema.column_type(column.type)[0]
        columns.append(f'    {{"{column.name}", ColumnType::{kind}, offsetof({row}, {column.name}){extra}}},')
    text += f"constexpr Column k{name}Columns[] = {{\n" + "\n".join(columns) + "\n};\n"
    text += f'constexpr RowLayout k{name}Row{{"{row}", k{name}Columns}};\n'
    keys = _keys(database)
    members = [f"const RowLayout& {row}::Layout() const {{ return k{name}Row; }}",
               f"IDatabaseKey {row}::MakeKey() const {{ return IDatabaseKey({', '.join(key.name for key in keys)}); }}",
               f"const std::string& {name}::Name() const {{\n  static const std::string name = NAME;\n  return name;\n}}",
               f"std::shared_ptr<{row}> {name}::FindCell({', '.join(_parameter(key) for key in keys)}) const {{\n"
               f"  return Find(IDatabaseKey({', '.join(key.name for key in keys)}));\n}}"]
    for column in database.columns:
        if column.view:
            view = schema.cpp_type(column.view_type)
            members.append(f"std::shared_ptr<const {view}> {row}::{column.view}() const {{\n"
                           f"  return _{column.name}Field.GetValue({column.name}, &DataUtils::ToObject<std::shared_ptr<{view}>>);\n}}")
    return text, "\n".join(members) + "\n"


def _file(file):
    header = f"// Generated from src/data/db/{file.stem}.schema. {file.doc}.\n#pragma once\n\n"
    header += '#include "base/ordered_map.h"\n#include "data/config/config_refer.h"\n#include "data/db/db_refer.h"\n#include "framework/service/database_base.h"\n'
    header += "".join(f"#include {include}\n" for include in file.includes) + "\n"
    header += "".join(code + "\n\n" for code in file.code)
    header += "\n".join(_declare(database) for database in file.databases)
    body = f'// Generated from src/data/db/{file.stem}.schema.\n#include "data/db/{file.stem}.h"\n\n'
    body += '#include <cstddef>\n\n#include "framework/core/data_utils.h"\n\nusing namespace Brimwork;\n\n'
    body += "// Row classes have virtual functions; the compilers we build with still lay them out plainly.\n"
    body += '#pragma GCC diagnostic ignored "-Winvalid-offsetof"\n\n'
    layouts, members = zip(*(_define(database) for database in file.databases))
    return header, body + "namespace {\n\n" + "\n".join(layouts) + "\n}  // namespace\n\n" + "\n".join(members)


def _registry(files):
    entries = [(database, file.stem) for file in files for database in file.databases]
    entries.sort(key=lambda entry: (entry[0].number == "-", int(entry[0].number) if entry[0].number != "-" else 0,
                                    entry[0].name))
    shown = [(database, stem) for database, stem in entries if database.number != "-"]
    header = ("// Generated from the schemas. The registry of client databases: DBRefer::CityDatabase().FindCell(uid).\n"
              "// Each database's class stands in the header named beside it.\n#pragma once\n\n")
    header += "".join("class {};\nclass {};\n".format(*_names(database)) for database, _ in entries)
    header += """
/// Every accessor creates its database on the first use. Main thread only; keep no reference across a restart.
class DBRefer {
 public:
"""
    header += "".join(f"  static ::{_names(database)[0]}& {_names(database)[0]}();  // data/db/{stem}.h\n"
                      for database, stem in shown)
    header += """
  /// Forgets the databases, after the database manager has dropped them.
  static void Reset();
};

/// Tells the database manager which class holds which of the server's data sets.
class DatabaseRegister {
 public:
  static void RegisterAllDatabase();

 private:
  static void RegisterManual();
};
"""
    body = "// Generated from the schemas.\n#include \"data/db/db_refer.h\"\n\n"
    body += "".join(f'#include "data/db/{stem}.h"\n' for stem in sorted({stem for _, stem in entries}))
    body += '#include "framework/service/database_manager.h"\n\nusing namespace Brimwork;\n\nnamespace {\n\n'
    body += f"IDatabase* databases[{len(shown)}];\n"
    body += """
template <class T>
T& Database(int place) {
  if (databases[place] == nullptr) databases[place] = DatabaseManager::Instance().RetrieveDatabase<T>().get();
  return static_cast<T&>(*databases[place]);
}

}  // namespace

"""
    for place, (database, _) in enumerate(shown):
        name = _names(database)[0]
        body += f"::{name}& DBRefer::{name}() {{ return Database<::{name}>({place}); }}\n"
    body += "\nvoid DBRefer::Reset() { std::fill(std::begin(databases), std::end(databases), nullptr); }\n"
    body += ("\nvoid DatabaseRegister::RegisterAllDatabase() {\n  DatabaseManager& manager = DatabaseManager::Instance();\n"
             "  manager.UnRegisterAllDatabaseMap();\n")
    body += "".join(f"  manager.RegisterDatabaseMap(\"{database.name}\", DatabaseType::Of<{_names(database)[0]}>());\n"
                    for database, _ in shown)
    return header, body + "  RegisterManual();\n}\n"


def write(files):
    result = {}
    result["db_refer.h"], result["db_refer.cpp"] = _registry(files)
    for file in files:
        for database in file.databases:
            if not _keys(database):
                raise schema.SchemaError(f"{file.stem}.schema: {database.name} has no key")
        result[f"{file.stem}.h"], result[f"{file.stem}.cpp"] = _file(file)
    return result
