"""The generator, run as the build runs it, on small tables."""

import os
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

GENERATOR = Path(__file__).parents[2] / "Protocol/gen/generate.py"
TABLE = "service Shop\n1 call Buy(int32 item) -> Receipt\nservice Bank\n1 push Paid(uint64 amount)\n"


class GeneratorTest(unittest.TestCase):
    def setUp(self):
        self.folder = Path(self.enterContext(tempfile.TemporaryDirectory()))
        (self.folder / "Records.proto").write_text("message Receipt {}\n")
        self.output = self.folder / "out"

    def generate(self, table):
        path = self.folder / "services.txt"
        path.write_text(table)
        return subprocess.run([sys.executable, "-B", GENERATOR, path, self.output], capture_output=True, text=True)

    def test_a_wrong_line_is_named(self):
        for line, complaint in [
            ("2 call Ask(int32 a)", "a call has a result"),
            ("2 push Tell(int32 a) -> bool", "a call has a result"),
            ("2 oneway Tell()", "expected"),
            ("2 oneway Tell(Reciept a)", "Reciept is neither"),
            ("2 call Ask(int32 a) -> int", "int is neither"),
            ("1 oneway Tell(int32 a)", "id 1 must be greater"),
            ("2 oneway Paid(int32 a)", "already has a method Paid"),
        ]:
            with self.subTest(line):
                result = self.generate(TABLE + line)
                self.assertEqual(result.returncode, 1)
                self.assertRegex(result.stderr, f"services.txt:5: .*{complaint}")

    def test_a_new_method_leaves_unchanged_files_alone(self):
        self.generate(TABLE)
        for path in self.output.iterdir():
            os.utime(path, (0, 0))
        self.generate(TABLE + "2 oneway Close(int32 placeholder)")
        touched = {path.name for path in self.output.iterdir() if path.stat().st_mtime > 0}
        self.assertIn("BankKwServiceRequester.h", touched)
        self.assertEqual([name for name in touched if name.startswith("Shop")], [])
