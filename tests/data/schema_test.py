"""What the generator of data classes refuses, and whether it says where."""
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

GENERATOR = Path(__file__).parents[2] / "tools/schema/generate.py"
CITY = "service City\n  call Burn(i_slot long)\n"

# Whose classes, the files by name, and the start of what is said below their folder.
CASES = [
    ("requests", {"city": CITY, "war": "service City\n  call Siege()\n"}, "war.schema:2: the service City stands"),
    ("requests", {"city": CITY + "  call Siege(time double)\n"}, "city.schema:3: `time double`: arguments are int,"),
    ("requests", {"city": CITY + "  call Siege(time lnog)\n"}, "city.schema:3: there is no type `lnog`"),
    ("requests", {"city": CITY + "  call Siege(time, uid long)\n"}, "city.schema:3: expected `name type"),
    ("requests", {"city": CITY + "variant City:Brun\n  BurnAll(all bool)\n"}, "city.schema:4: there is no operation"),
    ("config", {"shop": "table Shop 1\n  Price map<int,Reward>\n"}, "shop.schema:2: no column holds `map<int,Reward>`"),
    ("config", {"shop": "table Shop 1\n\ntable Lantern\n"}, "shop.schema:3: write `table Lantern 2`"),
    ("config", {"shop": "table Shop 1\n  Next int -> Shpo\n"}, "shop.schema:2: there is no table Shpo"),
    ("database", {"hero": "database hero\n  uid lnog key 1\n"}, "hero.schema:2: there is no type `lnog`"),
    ("database", {"hero": "# Heroes\n\ndatabase hero\n  uid long\n"}, "hero.schema:3: hero has no key"),
]


class SchemaTest(unittest.TestCase):
    def test_mistakes_are_told_with_their_place(self):
        for kind, files, problem in CASES:
            with self.subTest(problem), tempfile.TemporaryDirectory() as folder:
                for name, text in files.items():
                    (Path(folder) / f"{name}.schema").write_text(text, encoding="utf-8")
                run = subprocess.run([sys.executable, "-B", GENERATOR, kind, folder, f"{folder}/out"], text=True,
                                     capture_output=True, check=False)
                self.assertEqual(run.returncode, 1)
                self.assertTrue(run.stderr.startswith(f"{folder}/{problem}"), run.stderr)


if __name__ == "__main__":
    unittest.main()
