"""Which includes the check of the floors refuses."""
import sys
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parents[2] / "tools"))
from check_floors import faults_of

# The file, a line of it, and whether that is refused.
CASES = [
    ("engine/frame.h", '#include "base/json.h"', False),
    ("engine/frame.h", '#include "framework/core/n_logger.h"', True),
    ("framework/core/ticker.h", '#include "framework/ui/ui_manager.h"', True),
    ("framework/core/ticker.cpp", '#include "framework/ui/ui_manager.h"', False),
    ("data/job.h", '#include "net/requests/call.h"', False),
    ("data/db/mail.cpp", '#include "game/base/module_refer.h"', True),
    ("data/db/mail.schema", 'include "game/base/mail_constant.h"', True),
    ("net/requests/mail.schema", 'include "game/base/mail_constant.h"', True),
    ("game/ui/toast.h", '#include "game/features/mail/mail_module.h"', True),
    ("game/ui/toast.cpp", '#include "game/features/mail/mail_module.h"', False),
    ("game/features/mail/mail_module.h", '#include "game/shell/goto_utils.h"', True),
    ("game/loose/file.h", "", True),
]


class FloorsTest(unittest.TestCase):
    def test_only_includes_that_go_up_are_refused(self):
        for path, line, is_refused in CASES:
            with self.subTest(path=path, line=line):
                self.assertEqual(any(faults_of(path, f"// A file.\n{line}\n")), is_refused)


if __name__ == "__main__":
    unittest.main()
