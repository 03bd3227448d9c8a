#!/usr/bin/env python3
"""Packs content/ into what the application is delivered with and what the content server offers.

    pack.py OUTPUT [--sprites FOLDER] [--script-key FILE]

OUTPUT/package  the application's package: Resources/ (built-in assets) and GameAssets/ (tables, texts, bundles)
OUTPUT/server   the content server's files, and versions.json for the game server's manifest

Bundles of type R are part of the package; those of type G are downloaded on the first start, and again whenever they
have changed: "static+" ones while the player waits, "ota+" ones in the background. A bundle is a folder below
content/bundles/<type>/. Files that stay the same are left alone.
"""
import argparse
import json
import pathlib
import shutil
import subprocess
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent.parent
sys.path.insert(0, str(ROOT / "tools/schema"))

import schema  # noqa: E402
import scripts  # noqa: E402
import sounds  # noqa: E402
import texts  # noqa: E402
from bundles import Bundle, dependences, files_of, md5  # noqa: E402
from tables import ContentError, Tables, fail  # noqa: E402

CONTENT = ROOT / "content"
# What windows need before the first download; the others come in a bundle.
BUILT_IN_SPRITES = ("skin", "icons", "sp_screen")
BUILT_IN_SOUNDS = ("bgm_loading", "sfx_ui_click")  # heard before any bundle is known
VERSION = {"version": "1.0.0", "buildnumber": "1", "url": "", "channel": "tav_googleplay"}


class Output:
    """Writes only what has changed, and removes what is no longer written."""

    def __init__(self, folder):
        self.folder = folder
        self._written = set()

    def write(self, path, content):
        if isinstance(content, str):
            content = content.encode()
        target = self.folder / path
        self._written.add(target)
        if not target.is_file() or target.read_bytes() != content:
            target.parent.mkdir(parents=True, exist_ok=True)
            target.write_bytes(content)

    def write_json(self, path, value):
        self.write(path, json.dumps(value, ensure_ascii=False, indent=1) + "\n")

    def copy(self, source, path):
        self.write(path, source.read_bytes())

    def finish(self):
        for path in sorted(self.folder.rglob("*"), reverse=True):
            if path.is_file() and path not in self._written:
                path.unlink()
            elif path.is_dir() and not any(path.iterdir()):
                path.rmdir()


def files_below(*folders):
    """Path relative to its folder -> file; later folders win."""
    return {path.relative_to(folder).as_posix(): path
            for folder in folders for path in sorted(folder.rglob("*")) if path.is_file()}


def version_of(files):
    """A short text that changes with any of the files."""
    return md5("".join(f"{name}:{md5(content)}\n" for name, content in sorted(files.items())).encode())[:8]


def is_built_in(path):
    """Of the drawn atlases (`name.atlas`, `name_picture.png`) and single pictures."""
    return path.stem.removesuffix("_picture").startswith(BUILT_IN_SPRITES)


def write_resources(package, files):
    """Built-in assets, and the list by which they are found."""
    paths = {}
    for name, path in files.items():
        package.copy(path, f"Resources/{name}")
        file = pathlib.PurePath(name)
        for key in {file.stem.lower(), file.name.lower()}:  # asked for with their extension: tables of windows
            if key in paths and key == file.stem.lower():
                continue
            paths[key] = file.with_suffix("").as_posix()
    paths["audio"] = "TextAsset/Audio"
    package.write_json("Resources/ResourcesPath.json", paths)


def write_tables(package, server, city):
    tables = Tables([schema.read(path) for path in sorted((ROOT / "src/data/config").glob("*.schema"))], schema)
    for path in sorted(city.glob("config/*.json")):
        tables.add_json(path)
    for path in sorted((CONTENT / "config").glob("*.csv")):
        tables.add_csv(path)
    tables.resolve()
    files = {f"{name}.json": json.dumps(rows, ensure_ascii=False, separators=(",", ":")).encode()
             for name, rows in tables.rows.items()}
    version = version_of(files)
    files["VersionList.json"] = json.dumps({name: md5(content) for name, content in files.items()}, indent=1).encode()
    for name, content in files.items():
        package.write(f"GameAssets/Config/{name}", content)
        server.write(f"assets/config/{version}/{name}", content)
    package.write_json("GameAssets/Config/__config_version__.json", {"config_version": version})
    return version, tables


def write_texts(package, server, city, written_in_tables):
    """Two sets for each language: what the loading screen needs, and everything."""
    loading = texts.read(CONTENT / "languages/loading")
    more = json.loads((city / "texts.json").read_text(encoding="utf-8")) if (city / "texts.json").is_file() else {}
    written = {code: {**loading.get(code, {}), **found}
               for code, found in texts.read(CONTENT / "languages/ingame").items()}
    in_game = texts.complete(written, {**more, **written_in_tables}, [ROOT / "src"])
    versions = {}
    for kind, folder, languages in (("loading", "Loading", loading), ("ingame", "InGame", in_game)):
        files = {f"language_{code}.json": json.dumps({**languages["en"], **found}, ensure_ascii=False, indent=1).encode()
                 for code, found in languages.items()}
        versions[kind] = version_of(files)
        for name, content in files.items():
            package.write(f"GameAssets/Languages/{folder}/{name}", content)
            server.write(f"lang{'_loading' if kind == 'loading' else ''}/{versions[kind]}/{name}", content)
        package.write(f"GameAssets/Languages/{kind}_version.txt", versions[kind])
    return versions


def play_sounds(folder):
    """The sounds, played anew only when their notes have changed."""
    stamp = folder / "notes.txt"
    notes = (CONTENT / "sounds.txt").read_text(encoding="utf-8")
    if not stamp.is_file() or stamp.read_text(encoding="utf-8") != notes:
        shutil.rmtree(folder, ignore_errors=True)
        sounds.main(CONTENT / "sounds.txt", folder / "Sound")
        stamp.write_text(notes, encoding="utf-8")
    return sorted((folder / "Sound").glob("*.wav"))


def write_sound_list(package, files):
    configs = [{"name": file.stem, "looping": file.stem.startswith("bgm_")} for file in files]
    package.write_json("Resources/TextAsset/Audio.json", configs)


def write_scripts(package, key):
    """The scripts are built in, and the server offers them too: later ones replace those of older packages."""
    package.write("Resources/TextAsset/ScriptKey.txt", scripts.public_key(key))
    built_in = files_below(CONTENT / "resources")
    return scripts.signed_files({name: path for name, path in built_in.items() if name.startswith("LuaScript/")}, key)


def collect_bundles(sprites, city, sound_files):
    """Bundle type -> its bundles."""
    sound = {f"Sound/{file.name}": file for file in sound_files if file.stem not in BUILT_IN_SOUNDS}
    music = {name: file for name, file in sound.items() if file.stem.startswith("bgm_")}
    drawn = {name: path for name, path in files_below(sprites / "resources").items() if not is_built_in(path)}
    types = {"R": [Bundle("static+sounds", {name: file for name, file in sound.items() if name not in music})],
             "G": [Bundle("static+prefab_city", files_below(city / "resources")),
                   Bundle("static+atlas_sprites", {**drawn, **files_below(sprites / "assets")}),
                   Bundle("ota+music", music)]}
    for bundle_type, bundles in types.items():
        bundles += [Bundle(folder.name, files_below(folder))
                    for folder in sorted((CONTENT / "bundles" / bundle_type).glob("*"))]
    return types


def write_listed(output, folder, files):
    """Files, and the list of their digests."""
    for name, content in files.items():
        output.write(f"{folder}/{name}", content)
    output.write_json(f"{folder}/bundle_list.json", {name: md5(content) for name, content in files.items()})


def write_bundles(package, server, types, script_files):
    needs = dependences([bundle for bundles in types.values() for bundle in bundles])
    versions = {}
    for bundle_type, bundles in types.items():
        files = files_of(bundles, needs, bundle_type) | (script_files if bundle_type == "G" else {})
        versions[bundle_type] = version_of(files)
        write_listed(server, f"assets/bundle/{versions[bundle_type]}/{bundle_type}/Android", files)
        write_listed(package, f"GameAssets/AssetBundle/{bundle_type}/Android",
                     files if bundle_type == "R" else files_of([], {}, bundle_type))
    package.write_json("GameAssets/AssetBundle/bundle_version.json", {"R": versions["R"], "G": "none"})
    return versions


def write_first_city(target, layout, tables):
    """What a new player owns, for the game server: the city's layout and amounts by the rows' numbers."""
    owned = json.loads((CONTENT / "first_city.json").read_text(encoding="utf-8"))
    city = json.loads(layout.read_text(encoding="utf-8")) if layout.is_file() else {}
    for kind, table in (("resources", "resource_main"), ("items", "itemlist"), ("troops", "unit_stats")):
        city[kind] = {str(tables.id(table, name)): amount for name, amount in owned[kind].items()}
    target.write_text(json.dumps(city, indent=1) + "\n", encoding="utf-8")


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("output", type=pathlib.Path)
    parser.add_argument("--sprites", type=pathlib.Path, help="what the sprite packer has written")
    parser.add_argument("--script-key", type=pathlib.Path, help="private Ed25519 key that signs scripts, as PEM")
    options = parser.parse_args()
    sprites = options.sprites or options.output / "sprites"
    city = options.output / "city"
    shutil.rmtree(city, ignore_errors=True)
    for script in ("city.py", "kingdom.py"):
        subprocess.run([sys.executable, "-B", ROOT / "tools/content" / script, city], check=True)

    package, server = Output(options.output / "package"), Output(options.output / "server")
    package.write_json("GameAssets/version.json", VERSION)
    for name, path in files_below(CONTENT / "package").items():  # files that go into the package as they are
        package.copy(path, name)
    drawn = {name: path for name, path in files_below(sprites / "resources").items() if is_built_in(path)}
    sound_files = play_sounds(options.output / "sounds")
    early_sounds = {f"Sound/{file.name}": file for file in sound_files if file.stem in BUILT_IN_SOUNDS}
    write_resources(package, {**drawn, **early_sounds, **files_below(CONTENT / "resources")})
    config, tables = write_tables(package, server, city)
    languages = write_texts(package, server, city, tables.english)
    write_sound_list(package, sound_files)
    script_files = write_scripts(package, options.script_key or scripts.own_key(options.output / "script_key.pem"))
    bundles = write_bundles(package, server, collect_bundles(sprites, city, sound_files), script_files)
    for name, path in files_below(CONTENT / "icons").items() if (CONTENT / "icons").is_dir() else ():
        server.copy(path, f"assets/icon/{name}")
    server.write_json("versions.json", {"config_version": config, "bundle_version_r": bundles["R"],
                                        "bundle_version_g": bundles["G"], "loading_version": languages["loading"],
                                        "game_version": languages["ingame"]})
    package.finish()
    server.finish()
    write_first_city(options.output / "first_city.json", city / "first_city.json", tables)


if __name__ == "__main__":
    try:
        main()
    except (ContentError, schema.SchemaError) as problem:
        fail(problem)
