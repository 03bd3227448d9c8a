"""The folders that content comes from, and the rule that no two files give the same name. docs/content.md has
the layout."""
import dataclasses
import json
import pathlib

# A folder's place in this list decides the numbers of its rows, which stored worlds keep: only ever add at
# the end.
OWNERS = ("common", "startup", "player", "economy", "hud", "city", "buildings", "kingdom", "map_actions",
          "march",
          "battle", "military", "hero", "beast", "alliance", "chat", "mail", "inventory", "equipment", "shop",
          "guidance", "activity", "daily", "dungeon", "dungeon_run", "alliance_economy", "alliance_territory",
          "throne",
          "expedition", "drawn")
LAYOUT = ("tables", "texts", "loading_texts", "sprites", "pictures", "windows", "resources", "assets",
          "bundles",
          "package", "served", "sounds.txt")


class ContentError(Exception):
    pass


@dataclasses.dataclass(frozen=True)
class Folder:
    path: pathlib.Path
    owner: str  # one of OWNERS

    def files(self, kind, pattern="*"):
        """Path below the sub-folder `kind` -> file."""
        top = self.path / kind
        return {path.relative_to(top).as_posix(): path for path in sorted(top.rglob(pattern))
                if path.is_file() and not path.name.startswith(".")}

    def own_files(self):
        """The files that the packer doesn't read itself: generator scripts and what they read."""
        return [file for path, file in self.files(".").items() if path.split("/")[0] not in LAYOUT]


def sub_folders(path):
    return sorted(child for child in path.glob("*") if child.is_dir())


def written_folders(content):
    """The folders that people write."""
    paths = [content / "common", content / "startup", *sub_folders(content / "features")]
    for path in paths:
        if path.name not in OWNERS:
            raise ContentError(f"{path}: no feature has this name; a new one joins OWNERS in {__file__}")
    return sorted((Folder(path, path.name) for path in paths), key=lambda folder: OWNERS.index(folder.owner))


def drawn_folders(output):
    """The folders that other tools of the build have written."""
    return [Folder(path, "drawn") for path in sub_folders(output / "drawn")]


class Names(dict):
    """Name -> value, where each name is given once."""

    def __init__(self, kind):
        super().__init__()
        self._kind = kind
        self._places = {}

    def add(self, name, value, place):
        if name in self:
            raise ContentError(f"{self._kind} {name} is given twice: in {self._places[name]} and in {place}")
        self[name] = value
        self._places[name] = place

    def place_of(self, name):
        return self._places[name]


def read_json(path):
    def members(pairs):
        names = Names("the name")
        for name, value in pairs:
            names.add(name, value, path)
        return dict(names)

    try:
        return json.loads(path.read_text(encoding="utf-8"), object_pairs_hook=members)
    except json.JSONDecodeError as problem:
        raise ContentError(f"{path}:{problem.lineno}: {problem.msg}") from None


def strings_of(value):
    """All texts among the values of a JSON document."""
    if isinstance(value, str):
        yield value
    elif isinstance(value, (dict, list)):
        for item in value.values() if isinstance(value, dict) else value:
            yield from strings_of(item)
