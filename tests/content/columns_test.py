"""Columns that stored worlds know: what the build refuses."""
import pathlib
import sys
import tempfile
import unittest

import project  # noqa: F401  finds the tools

import server_classes
from schema import SchemaError

CLIENT = """
record Patients
  total int

database city
  uid long key 1
  state enum State { calm burning }
  wounded json
"""
SERVER = """
extend city
  wounded map<int,Patients>
"""


class ColumnsTest(unittest.TestCase):
    def setUp(self):
        self.root = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        for folder in ("src", "server", "generated"):
            (self.root / folder).mkdir()
        self.write(CLIENT, SERVER)
        server_classes.main(self.root, "--note-columns")

    def write(self, client, server):
        (self.root / "src/city.schema").write_text(client)
        (self.root / "server/city.schema").write_text(server)

    def test_a_column_that_players_have_something_in_stays_as_it_is(self):
        cases = [
            (CLIENT.replace("wounded", "ill"), SERVER.replace("wounded", "ill"), "city.wounded"),
            (CLIENT.replace("wounded", "ill"), SERVER, "city.wounded"),  # which the server alone would add
            (CLIENT, SERVER.replace("Patients", "long"), "city.wounded"),
            (CLIENT.replace("total int", "total string"), SERVER, "Patients.total"),
            (CLIENT.replace("calm burning", "burning calm"), SERVER, "city.state"),
            (CLIENT.replace("total int", "total long").replace("burning", "burning ruined") + "  ill json\n", SERVER, ""),
        ]
        for client, server, refused in cases:
            with self.subTest(refused):
                self.write(client, server)
                if refused:
                    for order in (self.root / "generated", "--note-columns"):
                        with self.assertRaisesRegex(SchemaError, refused):
                            server_classes.main(self.root, order)
                else:
                    server_classes.main(self.root, self.root / "generated")
                    with self.assertRaisesRegex(SchemaError, "city.ill"):
                        server_classes.main(self.root, "--check-columns")

    def test_a_new_value_is_noted_before_another_can_take_its_place(self):
        self.write(CLIENT.replace("burning", "burning ruined"), SERVER)
        with self.assertRaisesRegex(SchemaError, "city.state"):
            server_classes.main(self.root, "--check-columns")
        server_classes.main(self.root, "--note-columns")
        server_classes.main(self.root, "--check-columns")
        self.write(CLIENT.replace("burning", "burning flooded ruined"), SERVER)
        with self.assertRaisesRegex(SchemaError, "city.state"):
            server_classes.main(self.root, self.root / "generated")
