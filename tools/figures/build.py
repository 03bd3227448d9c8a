#!/usr/bin/env python3
"""Makes the cast: runs `cast(stage)` of every file in content/figures, then has the painter draw."""
import argparse
import importlib
import pathlib
import shutil
import subprocess
import sys
import tempfile

from stage import Stage

FIGURES = pathlib.Path(__file__).resolve().parents[2] / "content/figures"


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("painter", help="the program figure_painter")
    parser.add_argument("output", type=pathlib.Path, help="gets bundles/, pictures/ and sprites/ anew")
    parser.add_argument("files", nargs="*", help="only these, as `beasts`: for a quick look while modelling")
    options = parser.parse_args()
    for folder in ("bundles", "pictures", "sprites"):
        shutil.rmtree(options.output / folder, ignore_errors=True)
    sys.path.append(str(FIGURES))
    with tempfile.TemporaryDirectory() as scratch:
        stage = Stage(options.output, pathlib.Path(scratch))
        for name in options.files or sorted(path.stem for path in FIGURES.glob("*.py")):
            importlib.import_module(name).cast(stage)
        return subprocess.run([options.painter, stage.finish()]).returncode


if __name__ == "__main__":
    sys.exit(main())
