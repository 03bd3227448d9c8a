"""The columns that stored worlds know: server/columns.csv notes them, and none may go or change its type.

What a row lacks is left empty, so a renamed column would silently take away what players have in it.
"""
import csv
import re

import schema

FILE = "server/columns.csv"
HEADER = ["type", "column", "client", "server"]  # the last two are its types there; the client lacks some
SAME = {"int": "long", "signed": "long", "float": "double", "date": "string"}  # are stored alike


def _kind(column):
    return f"enum {' '.join(column.members)}" if column.members else re.sub(
        r"\w+", lambda name: SAME.get(name[0], name[0]), column.type)


def of(declarations):
    """(type, column) -> how the column is stored."""
    return {(declaration.name, column.name): _kind(column)
            for declaration in declarations for column in declaration.columns}


def _noted(path):
    if not path.is_file():
        return {}
    with open(path, newline="", encoding="utf-8") as file:
        return {(owner, column): kinds for owner, column, *kinds in list(csv.reader(file))[1:]}


def _fits(old, new):
    """Values are stored by their place in an enumeration, so it may only grow."""
    return old == new or old.startswith("enum ") and new.startswith(old + " ")


def check(path, client, server):
    for name, kinds in _noted(path).items():
        for side, old, columns in zip(HEADER[2:], kinds, (client, server)):
            new = columns.get(name, "")
            if old and not _fits(old, new):
                raise schema.SchemaError(
                    f"Stored worlds have {'.'.join(name)} as `{old}`, and the {side} now "
                    f"{f'reads it as `{new}`' if new else 'has no such column'}: players would lose what they have "
                    f"there. Keep it, or take out its line in {FILE} if nobody needs what is stored")


def _as_noted(client, server):
    return {name: [client.get(name, ""), kind] for name, kind in server.items()}


def check_all_noted(path, client, server, command):
    """Whoever pulls a new column, or a new value of an enumeration, plays with it at once, so it may not wait for
    its note: until then, nothing would keep another value from taking its place."""
    noted = _noted(path)
    if new := [name for name, kinds in _as_noted(client, server).items() if noted.get(name) != kinds]:
        raise schema.SchemaError(f"{FILE} lacks new columns or values, such as those of {'.'.join(min(new))}. "
                                 f"This notes them: {command}")


def note(path, client, server):
    with open(path, "w", newline="", encoding="utf-8") as file:
        writer = csv.writer(file, lineterminator="\n")
        writer.writerow(HEADER)
        writer.writerows([*name, *kinds] for name, kinds in sorted(_as_noted(client, server).items()))
