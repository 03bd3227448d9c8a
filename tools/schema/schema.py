"""Reads schema files: what every table, database and request of the game looks like.

    # Shop tables                              comment; straight before a declaration it becomes its doc comment
    include "data/config/reward.h"             into the generated header
    code { struct Price { int amount; }; }     into the generated header, as it stands

    table ShopMain 238                         configuration table and the block of its row numbers: leave it out, and the
                                               build names the next free one; `-` for a table without an accessor
      Group   int -> ShopLink                  column; `->` adds a link: ShopLinkConfigCell* Group2Cell() const
      Name    string loc LocName               `loc` adds the text in the player's language: std::string LocName() const
      row : IPriced { int Sum() const; }       members written by hand, defined in an ordinary .cpp; `:` adds bases
      table { void OnRegister() override; }

    database hero                              client database; one with `-` is registered by hand
      uid     long key 1                       parts of the primary key, in order
      state   enum EnumState { idle busy }     the members may go on over several lines
      titles  json view Titles map<int,long>   decoded once, until the column changes; `in _name` names the cache
      size    int = 1  # tiles                 a comment behind a column stands behind its field

    record HealUnits                           what a JSON column holds: a struct that reads itself by field name
      total   long
      day     date                             sent as "2021-03-04T05:06:07"
      units   map<int,nullable<BuffData>>      `nullable` lets a value be null
      row { bool IsEmpty() const; }

    service Player                             server operations: `call` changes state, `query` only reads
      call Mute(opp_uid long, time long)
    variant Item:UseItem                       the same operation with further arguments
      ItemUseSpeedup(job_id long)

The local server's own schemas (server/**/*.schema) declare the tables, databases and records that only it knows, and:

    extend city_ext                            a client's database, or an operation (City:HealTroop), as the server sees it
      city_troop map<int,long>                 gives a `json` column or argument its type, or adds a column
      i_beast signed                           an argument that may be negative
"""
import re
from dataclasses import dataclass, field


@dataclass
class Column:
    name: str
    type: str
    link: str = ""
    text: str = ""
    key: int = 0
    default: str = ""
    members: list = field(default_factory=list)  # of an enumeration
    view: str = ""
    view_type: str = ""
    view_cache: str = ""
    comment: str = ""
    place: str = ""  # file and line


@dataclass
class Block:
    bases: list = field(default_factory=list)
    code: str = ""


@dataclass
class Table:
    name: str
    number: str
    doc: str
    columns: list = field(default_factory=list)
    row: Block = field(default_factory=Block)
    table: Block = field(default_factory=Block)
    place: str = ""  # file and line


@dataclass
class Operation:
    service: str
    method: str
    is_call: bool
    arguments: list  # of (name, type)
    place: str  # file and line
    variant: str = ""  # class name of a variant


@dataclass
class File:
    stem: str
    doc: str = ""
    includes: list = field(default_factory=list)
    code: list = field(default_factory=list)
    tables: list = field(default_factory=list)
    databases: list = field(default_factory=list)
    records: list = field(default_factory=list)
    operations: list = field(default_factory=list)
    extensions: list = field(default_factory=list)


class SchemaError(Exception):
    pass


TYPES = {"int", "long", "signed", "float", "double", "bool", "string", "date", "json", "list", "map", "nullable"}


def _checked(kind):
    """A type as it is written, without blanks. Names of records begin with a capital."""
    for name in re.findall(r"\w+", kind):
        if name not in TYPES and not name[0].isupper():
            raise SchemaError(f"there is no type `{name}`")
    return kind.replace(" ", "")


def _arguments(text):
    """`a int, b list<int>` as pairs of name and type."""
    parts = re.split(r",(?![^<]*>)", text) if text.strip() else []
    pairs = [re.match(r"\s*(\w+)\s+(\w+(?:<.*>)?)\s*$", part) for part in parts]
    if None in pairs:
        raise SchemaError("expected `name type, name type` between the brackets")
    return [(pair[1], _checked(pair[2])) for pair in pairs]


def _column(line):
    line, _, comment = (part.strip() for part in line.partition("#"))
    match = re.match(r"(\w+)\s+(enum\s+(\w+)\s*\{([^}]*)\}|\w+(?:<[^>]*>+)?)\s*(.*)$", line)
    if not match:
        raise SchemaError("expected `name type`")
    if match[3]:
        column = Column(match[1], match[3], members=match[4].split(), view_type="enum", comment=comment)
    else:
        column = Column(match[1], _checked(match[2]), comment=comment)
    rest = match[5]
    while rest:
        option = re.match(r"(->\s*(\w+)|loc\s+(\w+)|key\s+(\d)|=\s*(\S+)|view\s+(\w+)\s+([\w:]+(?:<.*>)?)"
                          r"|in\s+(\w+))\s*", rest)
        if not option:
            raise SchemaError(f"unknown option `{rest}`")
        column.link = option[2] or column.link
        column.text = option[3] or column.text
        column.key = int(option[4] or column.key)
        column.default = option[5] or column.default
        column.view_cache = option[8] or column.view_cache
        if option[6]:
            column.view, column.view_type = option[6], option[7].replace(" ", "")
        rest = rest[option.end():]
    return column


def read(path):
    """The declarations of one schema file. Raises SchemaError with file and line."""
    lines = path.read_text(encoding="utf-8").splitlines()
    result = File(path.stem)
    current, service, variant, comment = None, "", None, []
    place = 0
    while place < len(lines):
        line, where = lines[place].strip(), f"{path}:{place + 1}"
        place += 1
        try:
            if line.startswith("#"):
                comment.append(line.lstrip("# "))
                continue
            if not line:
                if comment and not result.doc:
                    result.doc = " ".join(comment)
                comment = []
                continue
            doc, comment = " ".join(comment), []

            opening = re.match(r"(code|row|table)\s*(?::\s*([\w:, <>]+?))?\s*\{(.*)$", line)
            if opening:
                text = opening[3]
                while text.count("{") >= text.count("}"):  # the block's own brace is the one too many
                    if place == len(lines):
                        raise SchemaError(f"`{opening[1]}` has no end")
                    text += "\n" + lines[place]
                    place += 1
                text = text.rstrip()[:-1]
                if opening[1] == "code":
                    result.code.append(text.strip("\n"))
                else:
                    bases = [base.strip() for base in (opening[2] or "").split(",") if base.strip()]
                    setattr(current, opening[1], Block(bases, text.strip("\n")))
            elif match := re.match(r'include\s+([<"].*[>"])$', line):
                result.includes.append(match[1])
            elif match := re.match(r"(table|database)\s+(\w+)(?:\s+(\d+|-))?$", line):
                current = Table(match[2], match[3] or "", doc, place=where)
                (result.tables if match[1] == "table" else result.databases).append(current)
            elif match := re.match(r"record\s+([A-Z]\w*)$", line):
                current = Table(match[1], "-", doc, place=where)
                result.records.append(current)
            elif match := re.match(r"extend\s+([\w:]+)$", line):
                current = Table(match[1], "-", doc, place=where)
                result.extensions.append(current)
            elif match := re.match(r"service\s+(\w+)$", line):
                current, service, variant = None, match[1], None
            elif match := re.match(r"variant\s+(\w+):(\w+)$", line):
                current, variant = None, (match[1], match[2])
            elif variant and (match := re.match(r"(\w+)\((.*)\)$", line)):
                result.operations.append(Operation(*variant, True, _arguments(match[2]), where, match[1]))
            elif service and (match := re.match(r"(call|query)\s+(\w+)\((.*)\)$", line)):
                result.operations.append(Operation(service, match[2], match[1] == "call", _arguments(match[3]), where))
            elif current:
                while line.count("{") > line.count("}") and place < len(lines):
                    line += " " + lines[place].strip()
                    place += 1
                current.columns.append(_column(line))
                current.columns[-1].place = where
            else:
                raise SchemaError("expected a declaration")
        except SchemaError as error:
            raise SchemaError(f"{where}: {error}") from None
    return result


def snake(name):
    """ShopMain as shop_main; digits and underscores stay as they are."""
    return re.sub(r"(?<!^)(?<!_)([A-Z])", r"_\1", name).lower()


def camel(name):
    return "".join(word.capitalize() for word in name.split("_"))


# Types of the schema in C++, and the column type that the row reader knows.
SIMPLE = {
    "int": ("int32_t", "Int"), "long": ("int64_t", "Long"), "double": ("double", "Double"), "bool": ("bool", "Bool"),
    "string": ("std::string", "String"), "json": ("Json", "Json"),
}


def cpp_type(kind):
    """The C++ type of a schema type: `map<int,list<long>>` and so on; other names are records."""
    if kind in SIMPLE:
        return SIMPLE[kind][0]
    if match := re.match(r"list<(.*)>$", kind):
        return f"std::vector<{cpp_type(match[1])}>"
    if match := re.match(r"map<(\w+),(.*)>$", kind):
        return f"OrderedMap<{cpp_type(match[1])}, {cpp_type(match[2])}>"
    if match := re.match(r"nullable<(.*)>$", kind):
        return f"std::shared_ptr<{cpp_type(match[1])}>"
    return {"float": "float", "date": "Brimwork::DateTime"}.get(kind, f"::{kind}")


def column_type(column):
    """(column type of the row reader, record name or "")."""
    kind = column.type
    if column.members:
        return "Enum", ""
    if kind in SIMPLE:
        return SIMPLE[kind][1], ""
    if match := re.match(r"list<(\w+)>$", kind):
        return (SIMPLE[match[1]][1] + "List", "") if match[1] in SIMPLE else ("RecordList", match[1])
    if (match := re.match(r"map<(\w+),(\w+)>$", kind)) and match[1] in SIMPLE and match[2] in SIMPLE:
        return SIMPLE[match[1]][1] + SIMPLE[match[2]][1] + "Map", ""
    if not re.match(r"[A-Z]\w*$", kind):
        raise SchemaError(f"{column.place}: no column holds `{kind}`")
    return "Record", kind


def indent(text, by="  "):
    """A copied block, moved to the indent of a class's members."""
    lines = text.split("\n")

    def is_label(line):
        return re.match(r"\s*(public|protected|private):$", line)

    depth = min((len(line) - len(line.lstrip()) for line in lines if line.strip() and not is_label(line)), default=0)
    return "\n".join(" " + line.strip() if is_label(line) else (by + line[depth:] if line.strip() else "")
                     for line in lines).strip("\n").rstrip()


def named_rows(code):
    """Declares the rows that the code of a header names, its own and other files'."""
    names = sorted(set(re.findall(r"\b[A-Z]\w*[a-z0-9](?:Config|Database)Cell\b", code)))
    return "".join(f"class {name};\n" for name in names) + "\n"


def accessors(registry, classes):
    """Declares how the classes of a header are reached: ConfigRefer::ItemlistConfig()."""
    functions = "".join(f"::{name}& {name}();\n" for name in classes)
    return f"\nnamespace {registry} {{\n\n{functions}\n}}  // namespace {registry}\n" if classes else ""
