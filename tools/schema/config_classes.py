"""Configuration tables: one header and one .cpp for each schema file, and the registry ConfigRefer."""
import schema

# Records that columns hold, with their fields as tables write them.
RECORDS = {
    "Reward": [("i_id", "Int"), ("num", "Int")],
    "RandomReward": [("i_id", "Int"), ("max_num", "Int"), ("probability", "Double")],
    "Benefit": [("benefit_id", "Int"), ("benefit_value", "Double")],
}


def _doc(text):
    return f"/// {text}\n" if text else ""


def _class(name, bases, members, block):
    lines = [f"class {name} : {', '.join('public ' + base for base in bases)} {{", " public:", *members]
    if block.code.strip():
        lines += ["", schema.indent(block.code)]
    return "\n".join(lines) + "\n};\n"


def _declare(table):
    row, config = f"{table.name}ConfigCell", f"{table.name}Config"
    members = []
    for column in table.columns:
        kind = schema.cpp_type(column.type)
        start = f" = {column.default or 'false'}" if kind == "bool" else ""
        if kind in ("int32_t", "int64_t", "double"):
            start = f" = {column.default or '0'}"
        members.append(f"  {kind} {column.name}{start};")
    links = [f"  {c.link}ConfigCell* {c.name}2Cell() const;" for c in table.columns if c.link]
    texts = [f"  std::string {c.text}() const;" for c in table.columns if c.text]
    if links or texts:
        members += ["", *links, *texts]
    own = [f'  static constexpr const char* NAME = "{config}";', f"  {config}();"]
    return (_doc(table.doc) + _class(row, ["Brimwork::ConfigRow", *table.row.bases], members, table.row) + "\n" +
            _class(config, [f"Brimwork::BaseConfig<{row}>", *table.table.bases], own, table.table))


def _define(table):
    row, config = f"{table.name}ConfigCell", f"{table.name}Config"
    columns = [f'    {{"{name}", ColumnType::{kind}, offsetof({row}, {name})}},'
               for name, kind in (("InternalId", "Int"), ("Id", "String"))]
    for column in table.columns:
        kind, record = schema.column_type(column.type)
        extra = f", &k{record}" if record else ""
        columns.append(f'    {{"{column.name}", ColumnType::{kind}, offsetof({row}, {column.name}){extra}}},')
    text = f"constexpr Column k{table.name}Columns[] = {{\n" + "\n".join(columns) + "\n};\n"
    text += f'constexpr RowLayout k{table.name}Row{{"{row}", k{table.name}Columns}};\n'
    text += (f'constexpr TableLayout k{table.name}{{"{config}", "{schema.snake(table.name)}.json", &k{table.name}Row, '
             f"&MakeRow<{row}>}};\n")
    members = [f"{config}::{config}() : BaseConfig(k{table.name}) {{}}"]
    for column in table.columns:
        if column.link:
            target = f"{column.link}Config"
            members.append(f"{target}Cell* {row}::{column.name}2Cell() const {{ "
                           f"return Table<{target}>().FindLinked({column.name}); }}")
        if column.text:
            members.append(f"std::string {row}::{column.text}() const {{ return Utils::I18N({column.name}); }}")
    return text, "\n".join(members) + "\n"


def _file(file, home):
    header = f"// Generated from src/data/config/{file.stem}.schema. {file.doc}.\n#pragma once\n\n"
    header += '#include "base/ordered_map.h"\n#include "data/config/config_refer.h"\n#include "data/config/records.h"\n'
    header += '#include "framework/service/config_base.h"\n'
    header += "".join(f"#include {include}\n" for include in file.includes) + "\n"
    header += "".join(code + "\n\n" for code in file.code)
    header += "\n".join(_declare(table) for table in file.tables)

    used = sorted({column.link for table in file.tables for column in table.columns if column.link})
    includes = sorted({home[link] for link in used} | {file.stem})
    body = f"// Generated from src/data/config/{file.stem}.schema.\n"
    body += "".join(f'#include "data/config/{include}.h"\n' for include in includes)
    body += '#include "data/config/table_support.h"\n\n'
    layouts, members = zip(*(_define(table) for table in file.tables))
    body += "namespace {\n\n" + "\n".join(layouts) + "\n}  // namespace\n\n" + "\n".join(members)
    return header, body


def _records():
    text = ""
    for name, fields in RECORDS.items():
        columns = ", ".join(f'{{"{field}", ColumnType::{kind}, offsetof({name}, {field})}}' for field, kind in fields)
        text += (f"inline constexpr Column k{name}Columns[] = {{{columns}}};\n"
                 f"inline constexpr RecordLayout k{name}{{k{name}Columns, &AppendRecord<{name}>}};\n")
    return text


def _support():
    return ("// Generated. What the generated table files share.\n#pragma once\n\n#include <cstddef>\n\n"
            '#include "data/config/records.h"\n#include "framework/service/config_manager.h"\n'
            '#include "framework/service/row_layout.h"\n#include "util/localization/i18n.h"\n\n'
            "using namespace Brimwork;\n\n"
            "// Row classes have virtual functions; the compilers we build with still lay them out plainly.\n"
            '#pragma GCC diagnostic ignored "-Winvalid-offsetof"\n\n'
            "template <class T>\nT& Table() {\n  return ConfigManager::Instance().RetrieveConfig<T>();\n}\n\n" + _records())


def _registry(files):
    tables = [(table, file.stem) for file in files for table in file.tables]
    tables.sort(key=lambda entry: (entry[0].number == "-", int(entry[0].number) if entry[0].number != "-" else 0))
    blocks = [(table, stem) for table, stem in tables if table.number != "-"]
    header = ("// Generated from the schemas. The registry of configuration tables: ConfigRefer::ItemlistConfig().Find(id).\n"
              "// Each table's class stands in the header named beside it.\n#pragma once\n\n#include <cstdint>\n#include <string_view>\n#include <vector>\n\n"
              "namespace Brimwork {\nclass IConfig;\n}\n\n")
    header += "".join(f"class {table.name}Config;\nclass {table.name}ConfigCell;\n" for table, _ in tables)
    header += """
/// Every accessor loads its table on the first use. Main thread only; keep no reference across a restart.
class ConfigRefer {
 public:
"""
    header += "".join(f"  static ::{table.name}Config& {table.name}Config();  // data/config/{stem}.h\n"
                      for table, stem in blocks)
    header += """
  /// The table that holds the row of this number, whether or not the row exists; null when no table does.
  static Brimwork::IConfig* GetConfig(int32_t internalId);
  /// The table of that class name ("ItemlistConfig"), null when there is none.
  static Brimwork::IConfig* GetConfig(std::string_view name);
  static bool IsResource(int32_t internalId);
  /// The class names of all tables, also of those without an accessor.
  static std::vector<std::string_view> Names();
  /// Forgets the tables, after the configuration manager has dropped them.
  static void Reset();
};
"""
    body = "// Generated from the schemas.\n#include \"data/config/config_refer.h\"\n\n"
    body += "".join(f'#include "data/config/{stem}.h"\n' for stem in sorted({stem for _, stem in tables}))
    body += '#include "framework/service/config_manager.h"\n#include "framework/core/n_logger.h"\n\n'
    body += """using namespace Brimwork;

namespace {

constexpr int kBlockSize = 100000;
IConfig* tables[%d];  // by block

template <class T>
IConfig* Retrieve() {
  return &ConfigManager::Instance().RetrieveConfig<T>();
}

template <class T>
T& Table(int block) {
  if (tables[block] == nullptr) tables[block] = Retrieve<T>();
  return static_cast<T&>(*tables[block]);
}

struct Entry {
  std::string_view name;
  int block;
  IConfig* (*retrieve)();
};

constexpr Entry kEntries[] = {
""" % (max(int(table.number) for table, _ in blocks) + 1)
    body += "".join(f'    {{"{t.name}Config", {t.number if t.number != "-" else -1}, &Retrieve<{t.name}Config>}},\n'
                    for t, _ in tables)
    body += "};\n\n}  // namespace\n\n"
    body += "".join(f"::{t.name}Config& ConfigRefer::{t.name}Config() {{ return Table<::{t.name}Config>({t.number}); }}\n"
                    for t, _ in blocks)
    body += """
IConfig* ConfigRefer::GetConfig(int32_t internalId) {
  const int32_t block = internalId / kBlockSize;
  if (block > 0 && block < static_cast<int32_t>(std::size(tables))) {
    if (tables[block] != nullptr) return tables[block];
    for (const Entry& entry : kEntries)
      if (entry.block == block) return tables[block] = entry.retrieve();
  }
  NLogger::Error("Can't Find Config for id:{0}", internalId);
  return nullptr;
}

IConfig* ConfigRefer::GetConfig(std::string_view name) {
  for (const Entry& entry : kEntries)
    if (entry.name == name) return entry.retrieve();
  return nullptr;
}

std::vector<std::string_view> ConfigRefer::Names() {
  std::vector<std::string_view> names;
  for (const Entry& entry : kEntries) names.push_back(entry.name);
  return names;
}

bool ConfigRefer::IsResource(int32_t internalId) {
  const IConfig* config = GetConfig(internalId);
  return config != nullptr && config->Name() == ResourceMainConfig::NAME;
}

void ConfigRefer::Reset() { std::fill(std::begin(tables), std::end(tables), nullptr); }
"""
    return header, body


def write(files):
    home = {table.name: file.stem for file in files for table in file.tables}
    result = {"table_support.h": _support()}
    result["config_refer.h"], result["config_refer.cpp"] = _registry(files)
    for file in files:
        for table in file.tables:
            for column in table.columns:
                if column.link and column.link not in home:
                    raise schema.SchemaError(f"{file.stem}.schema: {table.name}.{column.name} links to no table")
        result[f"{file.stem}.h"], result[f"{file.stem}.cpp"] = _file(file, home)
    return result
