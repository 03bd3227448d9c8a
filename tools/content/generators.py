"""Runs the scripts that derive content: a file generate*.py of a content folder, with a function
generate(out).

Each runs in a process of its own, where it can import the modules beside it and templates.py. What it gives
to `out` becomes a content folder in the build folder, which is packed like one that was written by hand.
"""
import pathlib
import runpy
import subprocess
import sys

from folders import LAYOUT, ContentError, Folder, Names
from output import Output, made

TOOLS = pathlib.Path(__file__).resolve().parent


class Generated:
    """The `out` of a script."""

    def __init__(self, script):
        self._script = script
        self._rows = {}
        self._texts = Names("the text")
        self._files = Names("the file")

    def rows(self, table, rows):
        """Rows are dictionaries. A value is what a cell of a CSV file would hold, or a number, list or
        dictionary."""
        self._rows.setdefault(table, []).extend(rows)

    def text(self, key, english):
        """Gives the key back, for the cell that names the text."""
        self._texts.add(key, english, self._script)
        return key

    def sprites(self, atlas, description):
        self.file(f"sprites/{atlas}.json", description)

    def asset(self, path, content):
        self.file(f"assets/{path}", content)

    def file(self, path, content):
        """Any file of a content folder, as bytes, text or JSON."""
        self._files.add(path, content, self._script)

    def write(self, output):
        tables = {f"tables/{table}.json": rows for table, rows in self._rows.items()}
        for path, content in {**self._files, **tables, "texts/en.json": self._texts}.items():
            output.write(path, content)


def scripts_of(folder):
    scripts = sorted(folder.path.glob("generate*.py"))
    if not scripts and (unread := folder.own_files()):
        raise ContentError(f"{unread[0]}: nothing reads this file; "
                           f"a content folder holds {', '.join(LAYOUT)}")
    return scripts


def run(folder, script, output):
    """The content folder that a script makes. It runs again when one of its folder's own files has
    changed."""
    def make(target):
        if subprocess.run([sys.executable, "-B", __file__, script, target]).returncode != 0:
            raise ContentError(f"{script} has failed")

    inputs = folder.own_files() + sorted(TOOLS.glob("*.py"))
    return Folder(made(output / folder.owner / script.stem, inputs, make), folder.owner)


def main(script, target):
    sys.path.insert(0, str(script.parent))
    out = Generated(script)
    runpy.run_path(str(script))["generate"](out)
    out.write(Output(target))


if __name__ == "__main__":
    main(*map(pathlib.Path, sys.argv[1:]))
