#!/usr/bin/env python3
"""Writes ModuleRefer: one accessor for each module that a .cpp of the game registers.

    module_refer.py SOURCE_FOLDER HEADER

It finds the lines `REGISTER_MODULE(X...)`, and accessors of another name than their module's, which are
defined by hand: `X& ModuleRefer::Y() {`. An unchanged header is left alone.
"""
import pathlib
import re
import sys

REGISTERED = re.compile(r"^REGISTER_MODULE\((\w+)", re.MULTILINE)
BY_HAND = re.compile(r"^(\w+)& ModuleRefer::(\w+)\(\) \{", re.MULTILINE)

HEADER = """\
// ModuleRefer: one accessor for each feature module. The module is made and registered when it is first asked
// for. Written by tools/module_refer.py from the modules' REGISTER_MODULE.
//
//   ModuleRefer::PlayerModule().GetUid();     // include the module's own header for its operations
#pragma once

{classes}

struct ModuleRefer {{
{accessors}
}};
"""


def accessors_in(source):
    """The module's class by the accessor's name."""
    found = {}
    for path in sorted(pathlib.Path(source).rglob("*.cpp")):
        text = path.read_text(encoding="utf-8")
        found.update((name, name) for name in REGISTERED.findall(text))
        found.update((name, module) for module, name in BY_HAND.findall(text))
    return found


def main(source, output):
    accessors = accessors_in(source)
    text = HEADER.format(
        classes="\n".join(f"class {module};" for module in sorted(set(accessors.values()))),
        accessors="\n".join(f"  static ::{module}& {name}();" for name, module in sorted(accessors.items())))
    header = pathlib.Path(output)
    if not header.exists() or header.read_text(encoding="utf-8") != text:
        header.parent.mkdir(parents=True, exist_ok=True)
        header.write_text(text, encoding="utf-8")


if __name__ == "__main__":
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    main(*sys.argv[1:])
