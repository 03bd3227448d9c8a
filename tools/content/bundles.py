"""Bundles: zip files of assets, with the tables that say which asset lies where and which bundles belong
together."""
import hashlib
import io
import json
import pathlib
import re
import zipfile

from folders import ContentError, Names, read_json, strings_of

PACKED_ALREADY = (".png", ".jpg", ".webp")


def md5(content):
    return hashlib.md5(content).hexdigest()


class Bundle:
    """`files`: path inside the bundle -> file on disk."""

    def __init__(self, name, files):
        if not re.fullmatch(r"(static|ota)\+\w+", name):
            raise ContentError(f"{name} is no name for a bundle: it begins with static+ or ota+")
        self.name = name
        self.files = files

    def assets(self):
        """Name that the game asks for -> file. Names have no extension; .csv files are known with theirs,
        too."""
        paths = {pathlib.PurePath(path.lower()): file for path, file in self.files.items()}
        return ({path.stem: file for path, file in paths.items()} |
                {path.name: file for path, file in paths.items() if path.suffix == ".csv"})

    def names_used(self):
        """Whatever could be the name of an asset elsewhere."""
        names = set()
        for path in self.files.values():
            if path.suffix in (".prefab", ".atlas", ".mat", ".controller"):
                for text in strings_of(read_json(path)):
                    text = text.lower()
                    # "atlas/sprite" names an atlas.
                    names.update((text, text.removesuffix(".glb"), text.split("/")[0]))
        return names

    def content(self):
        """The same files always give the same bytes: their digest tells clients what has changed."""
        buffer = io.BytesIO()
        with zipfile.ZipFile(buffer, "w", zipfile.ZIP_DEFLATED) as archive:
            for path, source in sorted(self.files.items()):
                method = zipfile.ZIP_STORED if path.endswith(PACKED_ALREADY) else zipfile.ZIP_DEFLATED
                archive.writestr(zipfile.ZipInfo(path), source.read_bytes(), method, 6)
            archive.comment = self.name.encode()
        return buffer.getvalue()


def owners(bundles):
    """Asset -> the one bundle that holds it."""
    owner = Names("the asset")
    for bundle in bundles:
        for asset, file in bundle.assets().items():
            owner.add(asset, bundle.name, file)
    return owner


def dependences(bundles):
    """Bundle -> all bundles that it needs, directly or through others, the deepest first."""
    owner = owners(bundles)
    direct = {bundle.name: sorted({owner[name] for name in bundle.names_used() if name in owner}
                                  - {bundle.name})
              for bundle in bundles}

    def visit(name, path, found):
        for needed in direct[name]:
            if needed in path:
                raise ContentError(f"bundles that need each other are never unloaded: {', '.join(path)}")
            if needed not in found:
                visit(needed, path + [needed], found)
                found.append(needed)
        return found

    return {name: visit(name, [name], []) for name in direct}


def files_of(bundles, all_dependences, bundle_type):
    """File name -> bytes of one bundle type: its bundles and its two tables."""
    files = {bundle.name: bundle.content() for bundle in bundles}
    assets = {asset: bundle.name for bundle in bundles for asset in sorted(bundle.assets())}
    needs = {bundle.name: all_dependences[bundle.name] for bundle in bundles}
    files[f"bundle_assets_{bundle_type}.json"] = json.dumps(assets, indent=1).encode()
    files[f"bundle_dependences_{bundle_type}.json"] = json.dumps(needs, indent=1).encode()
    return files
