"""Refuses includes that go up the floors of docs/architecture.md. Usage: check_floors.py SOURCE_FOLDER"""
import os
import re
import sys

# From the bottom. Folders of one line may include each other.
FLOORS = [
    ["base"],
    ["engine"],
    ["framework/core"],
    ["framework/assets", "util"],
    ["framework/ui"],
    ["framework/service", "framework/realtime"],
    ["sdk"],
    ["data", "net"],
    ["game/base", "game/ui", "game/precompiled.h"],
    ["game/features"],
    ["game/shell", "game/startup"],
    ["game/driver"],
    ["main"],
]
HEIGHTS = {folder: height for height, folders in enumerate(FLOORS) for folder in folders}
# Here not even a .cpp includes the game.
BELOW_THE_GAME = ("base/", "engine/", "framework/", "sdk/", "data/")
INCLUDE = re.compile(r'^#include "([^"]+)"', re.MULTILINE)
# Schemas name the headers that their generated headers include.
SCHEMA_INCLUDE = re.compile(r'^\s*include "?([\w/]+\.h)', re.MULTILINE)


def floor_of(path):
    """The height of the nearest folder of the path that is a floor; None when there is none."""
    while path and path not in HEIGHTS:
        path = path.rpartition("/")[0]
    return HEIGHTS.get(path)


def faults_of(path, text):
    floor = floor_of(path)
    if floor is None:
        yield f"{path}: its folder is on no floor"
        return
    for include in (SCHEMA_INCLUDE if path.endswith(".schema") else INCLUDE).finditer(text):
        header = include[1]
        if header.startswith("game/") and path.startswith(BELOW_THE_GAME):
            rule = "this floor never includes the game"
        elif not path.endswith(".cpp") and (floor_of(header) or 0) > floor:
            rule = "a header never includes a higher floor"
        else:
            continue
        line = text.count("\n", 0, include.start(1)) + 1
        yield f"{path}:{line}: error: {rule}: {header}"


def main(source):
    faults = []
    for folder, _, names in os.walk(source):
        below = os.path.relpath(folder, source)
        for name in names:
            if name.endswith((".h", ".cpp", ".schema")):
                with open(f"{folder}/{name}", encoding="utf-8") as file:
                    faults += faults_of(f"{below}/{name}", file.read())
    return "\n".join(f"{source}/{fault}" for fault in sorted(faults)) or None


if __name__ == "__main__":
    sys.exit(main(sys.argv[1]))
