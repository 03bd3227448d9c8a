"""The numbers of rows that stored worlds know: content/numbers.csv notes them, and none may change.

A row's number comes from its place among the rows of its folder and table (tables.py), so a new row before
others would give each of them its neighbour's, and every stored world would hold other things.
"""
import csv

from folders import ContentError
from tables import BLOCK, RANGE

FILE = "content/numbers.csv"
HEADER = ["table", "Id", "InternalId"]


def _noted(path):
    if not path.is_file():
        return {}
    with open(path, newline="", encoding="utf-8") as file:
        return {(table, row): int(number) for table, row, number in list(csv.reader(file))[1:]}


def _given(tables):
    return {(table, row["Id"]): row["InternalId"] for table, rows in tables.rows.items() for row in rows}


def _free_number_near(number, taken):
    """The last one of its folder and table that no row has."""
    place = number % BLOCK
    last = number - place + ((place - 1) // RANGE + 1) * RANGE
    return next((free for free in range(last, number, -1) if free not in taken), "one of another folder")


def check(path, tables):
    given = _given(tables)
    # A row whose Id is another row's number moves along with that one, which has to be named.
    for (table, row), number in sorted(_noted(path).items(), key=lambda noted: noted[0][1].isdigit()):
        if (table, row) not in given:
            raise ContentError(f"{table}: {row} is gone, but stored worlds know it. Keep it, or take out its line in "
                               f"{FILE}, `{table},{row},{number}`, if no world needs it")
        if given[table, row] != number:
            taken = {taken for (owner, _), taken in given.items() if owner == table}
            raise ContentError(
                f"{table}: stored worlds know {row} by the number {number}, not {given[table, row]}. A new row "
                f"before others needs a free InternalId of its own, such as {_free_number_near(number, taken)}")


def check_all_noted(path, tables, command):
    """Whoever pulls a new row plays with it at once, so it may not wait for its note."""
    if new := _given(tables).keys() - _noted(path).keys():
        table, row = min(new)
        raise ContentError(f"{path} lacks new rows, such as {row} of {table}. This notes them: {command}")


def note(path, tables):
    """Notes all rows that there are now."""
    with open(path, "w", newline="", encoding="utf-8") as file:
        writer = csv.writer(file, lineterminator="\n")
        writer.writerow(HEADER)
        writer.writerows(sorted(([*name, number] for name, number in _given(tables).items()),
                                key=lambda row: (row[0], row[2])))
