"""Decides where each asset goes: into the package's built-in resources, or into a bundle."""
import collections

from bundles import Bundle
from folders import ContentError, Names, read_json

BUILT_IN_SOUNDS = ("bgm_loading", "sfx_ui_click")  # heard before any bundle is known
SPRITE_BUNDLE = ("G", "static+atlas_sprites")
TEMPLATES = (".window", ".prefab", ".controller", ".mat")


class Assets:
    def __init__(self, folders):
        self.built_in = {}  # path below Resources/ -> file
        self._bundled = collections.defaultdict(dict)  # type and name of a bundle -> path inside it -> file
        self._files = Names("the asset")
        for folder in folders:
            self.add(folder.files("resources"))
            self.add({f"UI/{path}": file for path, file in folder.files("windows").items()})
            self.add(folder.files("assets"), ("G", f"static+prefab_{folder.owner}"))
            for path, file in folder.files("bundles").items():
                *bundle, inside = path.split("/", 2)
                if len(bundle) != 2 or bundle[0] not in ("R", "G"):
                    raise ContentError(f"{file} lies in no bundle: bundles/<R or G>/<name of the bundle>/")
                self.add({inside: file}, tuple(bundle))

    def add(self, files, bundle=None):
        """The game finds an asset by its file's name alone, in any letter case."""
        for path, file in files.items():
            self._files.add(file.name.lower(), file, file)
            (self._bundled[bundle] if bundle else self.built_in)[path] = file

    def add_sound(self, file):
        bundle = ("G", "ota+music") if file.stem.startswith("bgm_") else ("R", "static+sounds")
        self.add({f"Sound/{file.name}": file}, None if file.stem in BUILT_IN_SOUNDS else bundle)

    def templates(self):
        return [file for file in self._files.values() if file.suffix in TEMPLATES]

    def sprite_names(self):
        """The sprites that come finished, as whole pictures or in atlases."""
        files = self._files.values()
        return ({file.stem for file in files if file.suffix in (".png", ".jpg")} |
                {name for file in files if file.suffix == ".atlas" for name in read_json(file)["sprites"]})

    def bundles(self, bundle_type):
        return [Bundle(name, files) for (kind, name), files in sorted(self._bundled.items())
                if kind == bundle_type]
