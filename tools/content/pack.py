"""Packs content/ into what the application is delivered with and what the content server offers.

OUTPUT/package  the application's package: Resources/ has the built-in assets, GameAssets/ the tables, texts
                and bundles
OUTPUT/server   the content server's files, and versions.json for the game server's manifest
OUTPUT/rules    the tables that only the game server has

Bundles of type R are part of the package; those of type G are downloaded on the first start, and again
whenever they have changed: "static+" ones while the player waits, "ota+" ones in the background.
docs/content.md says what goes where.
"""
import argparse
import concurrent.futures
import functools
import json
import os
import pathlib
import shutil
import sys

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools/schema"))

import generators  # noqa: E402
import look_alikes  # noqa: E402
import mentions  # noqa: E402
import numbers_of_rows  # noqa: E402
import recordings  # noqa: E402
import schema  # noqa: E402
import scripts  # noqa: E402
import sounds  # noqa: E402
import sprites  # noqa: E402
import texts  # noqa: E402
from assets import SPRITE_BUNDLE, Assets  # noqa: E402
from bundles import dependences, files_of, md5  # noqa: E402
from folders import ContentError, drawn_folders, read_json, sub_folders, written_folders  # noqa: E402
from output import Output, as_bytes, made  # noqa: E402
from tables import Tables  # noqa: E402

VERSION = {"version": "1.0.0", "url": "", "channel": "tav_googleplay"}


def in_parallel(work, items):
    """For work that waits on another process."""
    with concurrent.futures.ThreadPoolExecutor(4) as pool:
        return list(pool.map(work, items))


class Content:
    """All folders of a project, read and checked against each other and against the code."""

    def __init__(self, root, output):
        self._output = output
        written = written_folders(root / "content")
        generated = in_parallel(lambda job: generators.run(*job, output / "generated"),
                                [(folder, script) for folder in written
                                 for script in generators.scripts_of(folder)])
        self.folders = written + generated + drawn_folders(output)
        self.loading_texts = texts.read(self.folders, "loading_texts")
        self.texts = texts.read(self.folders, "loading_texts", "texts")
        server_schemas = sorted((root / "server").rglob("*.schema"))
        self.server_tables = {schema.snake(table.name) for path in server_schemas
                              for table in schema.read(path).tables}
        self.tables = Tables(schema, sorted((root / "src/data/config").glob("*.schema")) + server_schemas,
                             self.folders,
                             self.texts["en"])
        numbers_of_rows.check(root / numbers_of_rows.FILE, self.tables)
        self.sprites = sprites.Sprites(self.folders)
        look_alikes.check(self.tables.rows.get("itemlist", []), self.sprites)
        self.assets = Assets(self.folders)
        self._check_mentions(root / "src")
        texts.check_translations(self.texts)

    def _check_mentions(self, sources):
        files = sorted([*sources.rglob("*.cpp"), *sources.rglob("*.h")]) + self.assets.templates()
        found = [mention for file in files for mention in mentions.in_file(file)]
        found += filter(None, (mentions.of_value(text, place) for text, place in self.tables.words))
        for mention in found:
            if mention.name.startswith(texts.CAPTION) and not mention.is_start:
                self.texts["en"].setdefault(mention.name, texts.caption(mention.name))
        mentions.check(found, {"text": self.texts["en"],
                               "sprite": self.assets.sprite_names().union(self.sprites.names)})

    def draw_sprites(self, packer):
        atlases = self.sprites.atlases
        for folder in sub_folders(self._output / "sprites"):
            if folder.name not in atlases:
                shutil.rmtree(folder)
        drawn = in_parallel(lambda atlas: atlas.draw(self.sprites.pictures, packer, self._output / "sprites"),
                            atlases.values())
        for name, files in zip(atlases, drawn):
            self.assets.add(files, None if name in sprites.BUILT_IN else SPRITE_BUNDLE)
        self.assets.add(self.sprites.write_templates(Output(self._output / "sprite_templates")),
                        SPRITE_BUNDLE)

    def play_sounds(self):
        """Gives the list of sounds that the game reads."""
        files = []
        for folder in self.folders:
            if (notes := folder.path / "sounds.txt").is_file():
                target = self._output / "sounds" / folder.owner / folder.path.name
                made(target, [notes, pathlib.Path(sounds.__file__)], functools.partial(sounds.write, notes))
                files += sorted(target.iterdir())
        for file in files:
            self.assets.add_sound(file)
        return [{"name": file.stem, "looping": file.stem.startswith("bgm_")} for file in files]


def version_of(files):
    """A short text that changes with any of the files."""
    return md5("".join(f"{name}:{md5(content)}\n" for name, content in sorted(files.items())).encode())[:8]


def build_number(versions):
    """Short, as the loading screen shows it."""
    return str(int(md5(as_bytes(versions)), 16) % 1000000)


def write_resources(package, files):
    """Built-in assets, and the list by which they are found."""
    paths = {}
    for name, path in sorted(files.items()):
        package.write(f"Resources/{name}", path.read_bytes())
        file = pathlib.PurePath(name)
        paths.setdefault(file.stem.lower(), file.with_suffix("").as_posix())
        # Tables of windows are asked for with their extension.
        paths[file.name.lower()] = file.with_suffix("").as_posix()
    paths["audio"] = "TextAsset/Audio"
    paths["localserverconfig"] = "TextAsset/LocalServerConfig"
    package.write("Resources/ResourcesPath.json", paths)


def write_tables(package, server, tables, left_out):
    files = {f"{name}.json": json.dumps(rows, ensure_ascii=False, separators=(",", ":")).encode()
             for name, rows in tables.rows.items() if name not in left_out}
    version = version_of(files)
    files["VersionList.json"] = as_bytes({name: md5(content) for name, content in files.items()})
    for name, content in files.items():
        package.write(f"GameAssets/Config/{name}", content)
        server.write(f"assets/config/{version}/{name}", content)
    package.write("GameAssets/Config/__config_version__.json", {"config_version": version})
    return version


def write_texts(package, server, languages, name, server_folder):
    """One set of texts. What a language lacks is English."""
    files = {f"language_{code}.json": as_bytes({key: texts.with_whole_figures(text)
                                               for key, text in {**languages["en"], **found}.items()})
             for code, found in languages.items()}
    version = version_of(files)
    for file, content in files.items():
        package.write(f"GameAssets/Languages/{name}/{file}", content)
        server.write(f"{server_folder}/{version}/{file}", content)
    package.write(f"GameAssets/Languages/{name.lower()}_version.txt", version)
    return version


def write_scripts(package, built_in, key):
    """The scripts are built in, and the server offers them too: later ones replace those of older
    packages."""
    package.write("Resources/TextAsset/ScriptKey.txt", scripts.public_key(key))
    return scripts.signed_files({name: path for name, path in built_in.items()
                                 if name.startswith("LuaScript/")}, key)


def write_listed(output, folder, files):
    """Files, and the list of their digests."""
    for name, content in files.items():
        output.write(f"{folder}/{name}", content)
    output.write(f"{folder}/bundle_list.json", {name: md5(content) for name, content in files.items()})


def write_bundles(package, server, assets, script_files):
    types = {bundle_type: assets.bundles(bundle_type) for bundle_type in ("R", "G")}
    needs = dependences([bundle for bundles in types.values() for bundle in bundles])
    versions = {}
    for bundle_type, bundles in types.items():
        files = files_of(bundles, needs, bundle_type) | (script_files if bundle_type == "G" else {})
        versions[bundle_type] = version_of(files)
        write_listed(server, f"assets/bundle/{versions[bundle_type]}/{bundle_type}/Android", files)
        write_listed(package, f"GameAssets/AssetBundle/{bundle_type}/Android",
                     files if bundle_type == "R" else files_of([], {}, bundle_type))
    package.write("GameAssets/AssetBundle/bundle_version.json", {"R": versions["R"], "G": "none"})
    return versions


def write_rules(output, tables, names):
    """The tables that only the game server has."""
    for name in names:
        output.write(f"{name}.json", tables.rows[name])
    output.finish()


def write_recordings(package, output, tables, game_server):
    """What answers a new player during the first steps of the tutorial. They need the packed tables."""
    if game_server is None:
        package.write("Resources/TextAsset/LocalServerConfig.json", {"Records": []})
        return
    made_of = [json.dumps(tables.rows, sort_keys=True), game_server, pathlib.Path(recordings.__file__)]
    folder = made(output / "recordings", made_of,
                  lambda target: recordings.make(game_server, output, tables.rows["tutorial_order"], target))
    package.write("Resources/TextAsset/LocalServerConfig.json",
                  (folder / "LocalServerConfig.json").read_bytes())


def pack(content, output, sprite_packer, script_key, game_server=None):
    package, server = Output(output / "package"), Output(output / "server", keeps_former=True)
    for folder in content.folders:
        for name, path in folder.files("package").items():
            package.write(name, path.read_bytes())
        for name, path in folder.files("served").items():
            server.write(name, path.read_bytes())
    content.draw_sprites(sprite_packer)
    package.write("Resources/TextAsset/Audio.json", content.play_sounds())
    write_resources(package, content.assets.built_in)
    bundles = write_bundles(package, server, content.assets,
                            write_scripts(package, content.assets.built_in, script_key))
    versions = {
        "config_version": write_tables(package, server, content.tables, content.server_tables),
        "bundle_version_r": bundles["R"], "bundle_version_g": bundles["G"],
        "loading_version": write_texts(package, server, content.loading_texts, "Loading", "lang_loading"),
        "game_version": write_texts(package, server, content.texts, "InGame", "lang")}
    server.write("versions.json", versions)
    # The client keeps copies of the package's lists for each build, so another content is another build.
    package.write("GameAssets/version.json", VERSION | {"buildnumber": build_number(versions)})
    write_rules(Output(output / "rules"), content.tables, content.server_tables)
    write_recordings(package, output, content.tables, game_server)
    package.finish()
    server.finish()


def main():
    parser = argparse.ArgumentParser(
        description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("output", type=pathlib.Path)
    parser.add_argument("--sprite-packer", type=pathlib.Path,
                        help="the program; without it the content is only checked")
    parser.add_argument("--game-server", type=pathlib.Path,
                        help="the local one, which the tutorial is recorded from")
    parser.add_argument("--script-key", type=pathlib.Path,
                        help="private Ed25519 key that signs scripts, as PEM")
    parser.add_argument("--note-numbers", action="store_true",
                        help="from now on, no row may change its number")
    parser.add_argument("--check-numbers", action="store_true",
                        help="fails if a row isn't noted yet")
    options = parser.parse_args()
    output = options.output.resolve()
    content = Content(ROOT, output)
    if options.note_numbers:
        numbers_of_rows.note(ROOT / numbers_of_rows.FILE, content.tables)
    if options.check_numbers:
        numbers_of_rows.check_all_noted(
            ROOT / numbers_of_rows.FILE, content.tables,
            f"python3 -B tools/content/pack.py {os.path.relpath(output, ROOT)} --note-numbers")
    if options.sprite_packer:
        pack(content, output, options.sprite_packer,
             options.script_key or scripts.own_key(output / "script_key.pem"),
             options.game_server)


if __name__ == "__main__":
    try:
        main()
    except (ContentError, schema.SchemaError) as problem:
        sys.exit(f"content: {problem}")
