"""Configuration tables: one header and one .cpp for each schema file, and the catalogue of them all."""
import schema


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
        kind, record = schema.column_type(column)
        extra = f", &{record}Layout" if record else ""
        columns.append(f'    {{"{column.name}", ColumnType::{kind}, offsetof({row}, {column.name}){extra}}},')
    text = f"constexpr Column {table.name}Columns[] = {{\n" + "\n".join(columns) + "\n};\n"
    text += f'constexpr RowLayout {table.name}Row{{"{row}", {table.name}Columns}};\n'
    text += (f'constexpr TableLayout {table.name}Table{{"{config}", "/Config/{schema.snake(table.name)}.json", '
             f"&{table.name}Row, sizeof({row}), &ConstructRow<{row}>}};\n")
    members = [f"{config}::{config}() : BaseConfig({table.name}Table) {{}}"]
    for column in table.columns:
        if column.link:
            target = f"{column.link}Config"
            members.append(f"{target}Cell* {row}::{column.name}2Cell() const {{ "
                           f"return Linked<{target}>({column.name}); }}")
        if column.text:
            members.append(f"std::string {row}::{column.text}() const {{ return Utils::I18N({column.name}); }}")
    return text, "\n".join(members) + "\n"


def _file(file, home):
    header = f"// Generated from src/data/config/{file.stem}.schema. {file.doc}.\n#pragma once\n\n"
    header += '#include "base/ordered_map.h"\n#include "data/config/config_refer.h"\n#include "data/config/records.h"\n'
    header += '#include "framework/service/config_base.h"\n'
    header += "".join(f"#include {include}\n" for include in file.includes) + "\n"
    declarations = "".join(code + "\n\n" for code in file.code)
    declarations += "\n".join(_declare(table) for table in file.tables)
    header += schema.named_rows(declarations) + declarations
    header += schema.accessors("ConfigRefer", [f"{table.name}Config" for table in file.tables if _block(table)])

    used = sorted({column.link for table in file.tables for column in table.columns if column.link})
    includes = sorted({home[link] for link in used} | {file.stem})
    body = f"// Generated from src/data/config/{file.stem}.schema.\n"
    body += "".join(f'#include "data/config/{include}.h"\n' for include in includes)
    body += '#include "data/config/table_support.h"\n\n'
    layouts, members = zip(*(_define(table) for table in file.tables))
    body += "namespace {\n\n" + "\n".join(layouts) + "\n}  // namespace\n\n" + "\n".join(members)
    return header, body


CATALOGUE = """\
// Generated from the schemas.
#include "data/config/table_catalogue.h"

{includes}
std::span<const CataloguedTable> TableCatalogue() {{
  static constexpr CataloguedTable Tables[] = {{
{entries}  }};
  return Tables;
}}

{accessors}"""


def _block(table):
    return int(table.number) if table.number.isdigit() else 0


def _catalogue(tables, home):
    return CATALOGUE.format(
        includes="".join(f'#include "data/config/{stem}.h"\n' for stem in sorted(set(home.values()))),
        entries="".join(f"      {{{_block(t)}, ConfigType::Of<{t.name}Config>()}},\n" for t in tables),
        accessors="".join(f"::{t.name}Config& ConfigRefer::{t.name}Config() {{ "
                          f"return static_cast<::{t.name}Config&>(*TableOfBlock({_block(t)})); }}\n"
                          for t in tables if _block(t)))


def _check(tables, home):
    """Raises SchemaError for a block with no table's or two tables' numbers, and for a link to no table."""
    for table in tables:
        if not table.number:
            raise schema.SchemaError(f"{table.place}: write `table {table.name} {_block(tables[-1]) + 1}`: "
                                     "this is the next free block of row numbers")
    for table, following in zip(tables, tables[1:]):
        if _block(table) and _block(table) == _block(following):
            raise schema.SchemaError(f"{following.place}: {following.name} takes the block of {table.name}")
    for table in tables:
        for column in table.columns:
            if column.link and column.link not in home:
                raise schema.SchemaError(f"{column.place}: there is no table {column.link} to link to")


def write(files):
    home = {table.name: file.stem for file in files for table in file.tables}
    tables = sorted((table for file in files for table in file.tables), key=_block)
    _check(tables, home)
    result = {"table_catalogue.cpp": _catalogue(tables, home)}
    for file in files:
        result[f"{file.stem}.h"], result[f"{file.stem}.cpp"] = _file(file, home)
    return result
