"""Turns the game's tables from CSV files into the JSON files that the client reads.

A folder's tables/shop_link.csv holds rows of the table ShopLink, whose columns src/data/config/*.schema
describe. A link is the text id of a row of the linked table:

    # a comment has a line of its own
    Id,            Itemid,          Price, SaleType
    shop_hammer,   item_hammer,     20,    normal
    shop_food,     item_food,       10,    normal

One line stands for many rows if the first column is a counter; {...} is worked out for each of its values:

    for L, Id,         Level, BuildTime
    1..10, house_{L},  {L},   {round(30 * 1.5 ** L)}

Lists are `a b c`, maps `key:value key:value`, random rewards `item:most:chance`; where a column has no link,
`table/id` names a row. A cell `=Hammer` of a column that names a text gives the English text itself; `\\n` in it
begins a new line.

InternalId is the table's block, the folder's range in it and the row's place in that folder, unless a column
of that name gives it.
"""
import collections
import csv
import json
import re

from folders import OWNERS, ContentError, Names, read_json

BLOCK = 100000  # numbers of one table
RANGE = 3000  # numbers of one folder in one table
RANGES = BLOCK // RANGE  # the folders behind these share the ranges of the first ones, from the middle on


def _worked_out(text, names):
    return re.sub(r"\{([^}]*)\}", lambda match: str(eval(match[1], names)), text)


def _expand(path, header, lines):
    """The place of each row, and its cells as a dictionary of texts."""
    for number, cells in lines:
        place = f"{path}:{number}"
        row = dict(zip(header, cells))
        counter = header[0].removeprefix("for ") if header[0].startswith("for ") else ""
        if not counter or not row[header[0]]:
            yield place, {name: text for name, text in row.items() if name != header[0] or not counter}
            continue
        try:
            first, last = map(int, row.pop(header[0]).split(".."))
            for value in range(first, last + 1):
                # The expressions are this project's own files, evaluated when it is built.
                names = {counter: value, "__builtins__": {}, "round": round, "int": int, "min": min, "max": max}
                yield place, {name: _worked_out(text, names) for name, text in row.items()}
        except Exception as problem:  # an expression can fail in any way
            raise ContentError(f"{place}: {problem}") from None


def _read_csv(path):
    with open(path, newline="", encoding="utf-8") as file:
        lines = [(number, cells) for number, cells in enumerate(csv.reader(file, skipinitialspace=True), 1)
                 if cells and not cells[0].startswith("#")]
    if not lines:
        return []
    header = [cell.strip() for cell in lines[0][1]]
    for number, cells in lines:
        if any(cells[len(header):]):
            raise ContentError(f"{path}:{number}: more cells than columns; a cell with a comma needs quotes")
    return list(_expand(path, header, lines[1:]))


def _read(path):
    """The place and the cells of each row. Generator scripts write JSON."""
    return _read_csv(path) if path.suffix == ".csv" else [(str(path), cells) for cells in read_json(path)]


class Tables:
    """The rows of all folders, by their table's file name."""

    def __init__(self, schema, schema_files, folders, english):
        """Texts that stand in cells are added to `english`."""
        self._snake = schema.snake
        self._layouts = {schema.snake(table.name): table for path in schema_files
                         for table in schema.read(path).tables}
        self._english = english
        self._ids = {table: Names(f"in {table}, the row") for table in self._layouts}
        self._numbers = {table: Names(f"in {table}, the number") for table in self._layouts}
        self._counts = collections.Counter()
        self.words = []  # text and place of the cells that may name a text or a sprite
        written = [(path.stem, place, self._numbered(path.stem, folder.owner, place, cells))
                   for folder in folders for path in folder.files("tables").values()
                   for place, cells in _read(path)]
        self.rows = {table: [] for table in self._layouts}
        for table, place, cells in written:
            self.rows[table].append(self._resolved(table, place, cells))

    def id(self, table, text):
        if text not in self._ids.get(table, ()):
            raise ValueError(f"{table} has no row {text}")
        return self._ids[table][text]

    def _numbered(self, table, owner, place, cells):
        if table not in self._layouts:
            raise ContentError(f"{place}: no schema has the table {table}")
        if cells.get("Id", "") == "":
            raise ContentError(f"{place}: the row has no Id")
        cells = {**cells, "Id": str(cells["Id"]),
                 "InternalId": int(cells.get("InternalId") or self._next_number(table, owner, place))}
        self._ids[table].add(cells["Id"], cells["InternalId"], place)
        self._numbers[table].add(cells["InternalId"], cells["Id"], place)
        return cells

    def _next_number(self, table, owner, place):
        self._counts[table, owner] += 1
        turn, index = divmod(OWNERS.index(owner), RANGES)
        start, room = (0, RANGE) if turn == 0 else (RANGE // 2, RANGE // 2)
        if turn > 1 or self._counts[table, owner] > room:
            raise ContentError(f"{place}: {owner} has no number left for this row; it has room for "
                               f"{room if turn < 2 else 0} rows of one table")
        block = self._layouts[table].number
        return ((int(block) if block.isdigit() else 0) * BLOCK + index * RANGE + start
                + self._counts[table, owner])

    def _resolved(self, table, place, cells):
        """The row as the client reads it, now that the numbers of all rows are known."""
        columns = {column.name: column for column in self._layouts[table].columns}
        row = {"InternalId": cells["InternalId"]}
        for name, cell in cells.items():
            try:
                if name == "Id":
                    row[name] = str(self._number(cell, "")) if "/" in cell else cell
                elif name in row:
                    continue
                elif name not in columns:
                    raise ValueError(f"{table} has no such column")
                elif isinstance(cell, str) and cell.startswith("="):
                    row[name] = f"{table}_{cells['Id']}_{name.lower()}"
                    self._english.add(row[name], cell[1:].replace("\\n", "\n"), place)
                else:
                    row[name] = self._value(columns[name].type, columns[name].link, cell)
                    if isinstance(row[name], str):
                        self.words.append((row[name], place))
            except ValueError as problem:
                raise ContentError(f"{place}: {name}: {problem}") from None
        return row

    def _number(self, cell, link):
        if not isinstance(cell, str) or re.fullmatch(r"-?\d+", cell):
            return int(cell)
        if "/" in cell:
            return self.id(*cell.split("/", 1))
        if not link:
            raise ValueError(f"{cell} is no number and the column has no link: write table/{cell}")
        return self.id(self._snake(link), cell)

    def _value(self, kind, link, cell):
        if kind in ("int", "long"):
            return self._number(cell or 0, link)
        if kind == "double":
            return float(cell or 0)
        if kind == "bool":
            return str(cell).lower() in ("1", "true", "yes")
        if kind == "string":
            return str(cell)
        is_text = isinstance(cell, str)
        if match := re.fullmatch(r"list<(\w+)>", kind):
            return [self._value(match[1], link, part) for part in (cell.split() if is_text else cell)]
        if match := re.fullmatch(r"map<(\w+),(\w+)>", kind):
            pairs = (part.rsplit(":", 1) for part in cell.split()) if is_text else cell.items()
            return {str(self._value(match[1], link, key)): self._value(match[2], "", value)
                    for key, value in pairs}
        if not is_text:
            return cell
        if kind in ("Reward", "Benefit") and cell:
            names = ("i_id", "num") if kind == "Reward" else ("benefit_id", "benefit_value")
            key, value = cell.rsplit(":", 1)
            return {names[0]: self._number(key, link), names[1]: json.loads(value)}
        if kind == "RandomReward" and cell:
            key, most, chance = cell.rsplit(":", 2)
            return {"i_id": self._number(key, link), "max_num": int(most), "probability": float(chance)}
        return json.loads(cell) if cell else None
