"""Joins the folders' sprites/<atlas>.json into atlases, and has tools/sprites draw those that have
changed."""
import json
import pathlib
import subprocess

from folders import ContentError, Names, read_json, strings_of
from output import made
from templates import component, node

PAINTER_SOURCES = sorted((pathlib.Path(__file__).resolve().parents[1] / "sprites").glob("*"))
BUILT_IN = ("skin", "icons", "screens")  # what windows need before the first download
DEFAULTS = ("size", "border", "pivot", "pixelsPerUnit")


class Atlas:
    """All files of one name. They share colours and styles; the first one's defaults hold unless a file has
    its own."""

    def __init__(self, name, first):
        self.name = name
        self.is_single = first.get("single", False)
        self.sprites = {}
        self._defaults = _defaults_of(first)
        self._shared = {"colors": Names("the colour"), "styles": Names("the style")}

    def add(self, description, path):
        for kind, names in self._shared.items():
            for name, value in description.get(kind, {}).items():
                names.add(name, value, path)
        for name, sprite in description.get("sprites", {}).items():
            sprite = {"layers": [{"picture": sprite}]} if isinstance(sprite, str) else sprite
            self.sprites[name] = {**self._defaults, **_defaults_of(description), **sprite}

    def draw(self, pictures, packer, output):
        """File name -> file of the drawn pictures and their atlas."""
        description = {"name": self.name, "single": self.is_single, **self._shared, "sprites": self.sprites}
        used = {name: pictures[name] for name in strings_of(description) if name in pictures}
        text = json.dumps({**description, "pictures": {name: str(path) for name, path in used.items()}})

        def make(folder):
            if subprocess.run([packer, folder], input=text.encode()).returncode != 0:
                raise ContentError(f"the atlas {self.name} can't be drawn")

        folder = made(output / self.name, [text, *used.values(), *PAINTER_SOURCES], make)
        return {path.name: path for path in sorted(folder.iterdir())}


def _defaults_of(description):
    return {name: description[name] for name in DEFAULTS if name in description}


class Sprites:
    def __init__(self, folders):
        self.atlases = {}
        self.names = Names("the sprite")
        self.pictures = Names("the picture")
        for folder in folders:
            for path in folder.files("pictures").values():
                self.pictures.add(path.stem, path, path)
            for path in folder.files("sprites", "*.json").values():
                description = read_json(path)
                for name in description.get("sprites", {}):
                    self.names.add(name, path.stem, path)
                self.atlases.setdefault(path.stem, Atlas(path.stem, description)).add(description, path)

    def description(self, name):
        """A text that is the same for sprites that look alike."""
        for atlas in self.atlases.values():
            if sprite := atlas.sprites.get(name):
                return json.dumps({key: value for key, value in sprite.items() if key not in DEFAULTS})
        return name

    def write_templates(self, output):
        """File name -> file of the templates through which the sprite manager finds a sprite by its name."""
        packed = [atlas for atlas in self.atlases.values() if not atlas.is_single]
        templates = [node(f"atlas_{atlas.name}", component("SpriteList", allSprites=[
            {"spriteName": name, "sprite": f"{atlas.name}/{name}"} for name in atlas.sprites]))
            for atlas in packed]
        templates.append(node("SpriteNameMap", component("SpriteNameMap", allSprites=[
            {"spriteName": name, "prefabPath": f"atlas_{atlas.name}"} for atlas in packed
            for name in atlas.sprites])))
        files = {f"{template['name']}.prefab": template for template in templates}
        for name, template in files.items():
            output.write(name, template)
        output.finish()
        return {name: output.folder / name for name in files}
