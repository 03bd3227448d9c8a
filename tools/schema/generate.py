#!/usr/bin/env python3
"""Writes the data classes that the schema files describe.

    generate.py config|database|requests SCHEMA_FOLDER OUTPUT_FOLDER

The output folder mirrors the source tree, so generated headers are included like written ones:
"data/config/shop.h" holds the tables of src/data/config/shop.schema. Unchanged files are left alone.
"""
import pathlib
import sys

import config_classes
import database_classes
import request_classes
import schema

WRITERS = {"config": config_classes.write, "database": database_classes.write, "requests": request_classes.write}


def main(kind, source, output):
    files = [schema.read(path) for path in sorted(pathlib.Path(source).glob("*.schema"))]
    folder = pathlib.Path(output)
    folder.mkdir(parents=True, exist_ok=True)
    for name, text in WRITERS[kind](files).items():
        path = folder / name
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.write_text(text, encoding="utf-8")


if __name__ == "__main__":
    if len(sys.argv) != 4 or sys.argv[1] not in WRITERS:
        sys.exit(__doc__)
    try:
        main(*sys.argv[1:])
    except schema.SchemaError as error:
        sys.exit(str(error))
