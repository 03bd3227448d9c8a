"""What the packer leaves in its folders for those who still read them."""
import fcntl
import os
import pathlib
import tempfile
import unittest

import project  # noqa: F401  finds the packer

from output import Output
from scripts import own_key, public_key


class OutputTest(unittest.TestCase):
    def test_what_a_server_may_still_offer_stays_until_the_next_change(self):
        folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()), "server")
        for version, left in [("1", "1"), ("2", "12"), ("2", "12"), ("3", "23"), ("2", "23"), ("4", "24")]:
            output = Output(folder, keeps_former=True)
            output.write(f"tables/{version}/item.json", version)
            output.write("versions.json", version)
            output.finish()
            self.assertEqual("".join(sorted(path.name for path in (folder / "tables").iterdir())), left)
            self.assertEqual((folder / "versions.json").read_text(), version)

    def test_what_a_running_server_offers_stays_until_it_has_ended(self):
        folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()), "server")
        server = None
        for version, left in [("1", "1"), ("2", "12"), ("3", "123"), ("4", "1234"), ("5", "12345"), ("6", "56")]:
            if version == "5":
                os.close(server)
            output = Output(folder, keeps_former=True)
            output.write(f"tables/{version}/item.json", version)
            output.finish()
            self.assertEqual("".join(sorted(path.name for path in (folder / "tables").iterdir())), left)
            if version == "1":
                server = os.open(folder, os.O_RDONLY)
                fcntl.flock(server, fcntl.LOCK_SH)

    def test_what_a_full_disk_has_left_empty_is_written_anew(self):
        folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        for name in ["key.pem", "server.former"]:
            (folder / name).touch()
        self.assertIn(b"PUBLIC KEY", public_key(own_key(folder / "key.pem")))
        (folder / "server").mkdir()
        Output(folder / "server", keeps_former=True).finish()
