"""The content packer's bundles: their bytes, their tables, and content that the client could not load."""
import json
import pathlib
import tempfile
import unittest

from project import ContentError

from bundles import Bundle, dependences, files_of


class BundlesTest(unittest.TestCase):
    def bundle(self, name, files):
        """`files`: file name -> the assets that it names."""
        folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        for file, names in files.items():
            (folder / file).write_text(json.dumps({"fields": names}))
        return Bundle(name, {file: folder / file for file in files})

    def test_a_bundle_lists_all_that_it_needs_deepest_first(self):
        needs = dependences([self.bundle("ota+city", {"House.prefab": ["Roofs/sp_red"]}),
                             self.bundle("ota+atlas", {"roofs.atlas": ["paint"]}),
                             self.bundle("static+paint", {"paint.png": []})])
        self.assertEqual(needs, {"ota+city": ["static+paint", "ota+atlas"], "ota+atlas": ["static+paint"],
                                 "static+paint": []})

    def test_the_same_files_give_the_same_bytes_and_are_found_as_the_game_asks_for_them(self):
        first, second = (self.bundle("ota+a", {"House.prefab": [], "windows.csv": []}) for _ in range(2))
        self.assertEqual(first.content(), second.content())
        table = json.loads(files_of([first], dependences([first]), "G")["bundle_assets_G.json"])
        self.assertEqual(sorted(table), ["house", "windows", "windows.csv"])

    def test_what_the_client_could_not_load_is_refused(self):
        cases = {"need each other": [("ota+a", {"hen.prefab": ["egg"]}), ("ota+b", {"egg.prefab": ["hen"]})],
                 "given twice": [("ota+a", {"hen.prefab": []}), ("ota+b", {"Hen.txt": []})],
                 "no name for a bundle": [("hens", {"hen.prefab": []})]}
        for problem, bundles in cases.items():
            with self.subTest(problem), self.assertRaisesRegex(ContentError, problem):
                dependences([self.bundle(*bundle) for bundle in bundles])
