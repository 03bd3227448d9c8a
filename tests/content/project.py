"""A tiny project in a temporary folder, for the tests of the content packer."""
import pathlib
import sys
import tempfile
import unittest

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[2] / "tools/content"))

from folders import ContentError  # noqa: E402
from output import Output  # noqa: E402
from pack import Content  # noqa: E402

SCHEMA = """
table Item 2
  Name string
  Icon string

table Offer 3
  Item int -> Item
  Price map<int,long> -> Item
"""


class ProjectTest(unittest.TestCase):
    def setUp(self):
        self.root = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        self.output = self.root / "build"
        Output(self.root).write("src/data/config/sample.schema", SCHEMA)

    def read(self, files, code=""):
        """The content after these files below content/features have been written or changed."""
        Output(self.root).write("src/window.cpp", code)
        for path, content in files.items():
            Output(self.root / "content/features").write(path, content)
        return Content(self.root, self.output)

    def problem(self, files, code=""):
        """What the packer says about a new project with these files."""
        self.setUp()
        with self.assertRaises(ContentError) as raised:
            self.read(files, code)
        return str(raised.exception)
