"""Turns the game's tables from CSV files into the JSON files that the client reads.

content/config/shop_link.csv holds the rows of the table ShopLink, whose columns src/data/config/*.schema describe:

    Id,            Itemid,          Price, SaleType
    shop_hammer,   item_hammer,     20,    normal          # a link is the text id of a row of the linked table
    shop_food,     item_food,       10,    normal

    for L, Id,         Level, BuildTime                    # one line for many rows: {...} is worked out for each L
    1..10, house_{L},  {L},   {round(30 * 1.5 ** L)}

Lists are `a b c`, maps `key:value key:value`; where a column has no link, `table/id` names a row. A cell `=Hammer` of
a column that names a text gives the English text itself. InternalId is the table's block and the row's place, unless a
column of that name gives it.
"""
import csv
import json
import re
import sys


class ContentError(Exception):
    pass


def _expand(header, lines):
    """Rows as dictionaries of texts."""
    for number, cells in lines:
        row = dict(zip(header, cells))
        counter = header[0].removeprefix("for ") if header[0].startswith("for ") else ""
        if not counter or not row[header[0]]:
            yield number, {name: text for name, text in row.items() if name != header[0] or not counter}
            continue
        first, last = map(int, row.pop(header[0]).split(".."))
        for value in range(first, last + 1):
            # The expressions are this project's own files, evaluated when it is built.
            names = {counter: value, "__builtins__": {}, "round": round, "int": int, "min": min, "max": max}
            yield number, {name: re.sub(r"\{([^}]*)\}", lambda m: str(eval(m[1], names)), text)
                           for name, text in row.items()}


def read_csv(path):
    with open(path, newline="", encoding="utf-8") as file:
        lines = [(number, cells) for number, cells in enumerate(csv.reader(file, skipinitialspace=True), 1)
                 if cells and not cells[0].startswith("#")]
    return list(_expand([cell.strip() for cell in lines[0][1]], lines[1:])) if lines else []


class Tables:
    """All tables of the game by file name, with the rows that there are."""

    def __init__(self, schemas, schema):
        self._schema = schema
        self.layouts = {schema.snake(table.name): table for file in schemas for table in file.tables}
        self.rows = {name: [] for name in self.layouts}
        self.english = {}  # texts that stand in cells
        self._texts = {}
        self._ids = {}

    def add_json(self, path):
        """A table that a script has written already."""
        self.rows[path.stem] = json.loads(path.read_text(encoding="utf-8"))
        self._ids[path.stem] = {row["Id"]: row["InternalId"] for row in self.rows[path.stem]}

    def add_csv(self, path):
        if path.stem not in self.layouts:
            raise ContentError(f"{path}: no schema has this table")
        block = self.layouts[path.stem].number
        rows = read_csv(path)
        for place, (_, row) in enumerate(rows, 1):
            row["InternalId"] = int(row.get("InternalId") or int(block if block != "-" else 0) * 100000 + place)
        self._texts[path.stem] = (path, rows)
        self._ids[path.stem] = {row["Id"]: row["InternalId"] for _, row in rows}

    def resolve(self):
        """Makes rows of the texts, now that all ids are known."""
        for name in self.rows:
            self._resolve_written(name)
        for name, (path, rows) in self._texts.items():
            columns = {column.name: column for column in self.layouts[name].columns}
            for number, texts in rows:
                id = str(self._number(texts["Id"], "")) if "/" in texts["Id"] else texts["Id"]
                row = {"InternalId": texts["InternalId"], "Id": id}
                for column, text in texts.items():
                    if column in row:
                        continue
                    if text.startswith("="):
                        text = self._write_text(f"{texts['Id']}_{column.lower()}", text[1:])
                    try:
                        row[column] = self._value(columns[column].type, columns[column].link, text)
                    except (KeyError, ValueError) as problem:
                        raise ContentError(f"{path}:{number}: {column}: {problem}") from None
                self.rows[name].append(row)

    def _resolve_written(self, name):
        """Rows that a script has written may name other rows the same way."""
        for column in self.layouts[name].columns:
            for row in self.rows[name]:
                if column.type != "string" and isinstance(row.get(column.name), str):
                    row[column.name] = self._value(column.type, column.link, row[column.name])

    def _write_text(self, key, english):
        if self.english.setdefault(key, english) != english:
            raise ContentError(f"two texts for {key}: {english} and {self.english[key]}")
        return key

    def id(self, table, text):
        if table not in self._ids or text not in self._ids[table]:
            raise ValueError(f"{table} has no row {text}")
        return self._ids[table][text]

    def _number(self, text, link):
        if re.fullmatch(r"-?\d+", text):
            return int(text)
        if "/" in text:
            return self.id(*text.split("/", 1))
        if not link:
            raise ValueError(f"{text} is no number and the column has no link: write table/{text}")
        return self.id(self._schema.snake(link), text)

    def _value(self, kind, link, text):
        if kind in ("int", "long"):
            return self._number(text, link) if text else 0
        if kind == "double":
            return float(text) if text else 0.0
        if kind == "bool":
            return text.lower() in ("1", "true", "yes")
        if kind == "string":
            return text
        if kind in ("Reward", "Benefit"):
            names = ("i_id", "num") if kind == "Reward" else ("benefit_id", "benefit_value")
            key, value = text.rsplit(":", 1)
            return {names[0]: self._number(key, link), names[1]: json.loads(value)}
        if match := re.fullmatch(r"list<(\w+)>", kind):
            return [self._value(match[1], link, part) for part in text.split()]
        if match := re.fullmatch(r"map<(\w+),(\w+)>", kind):
            pairs = (part.rsplit(":", 1) for part in text.split())
            return {str(self._value(match[1], link, key)): self._value(match[2], "", value) for key, value in pairs}
        return json.loads(text) if text else None


def fail(problem):
    print(f"content: {problem}", file=sys.stderr)
    sys.exit(1)
