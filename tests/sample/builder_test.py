"""Runs the pack builder on small sources of its own."""

import csv
import json
import plistlib
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

BUILDER = Path(__file__).resolve().parents[2] / "sample" / "build.py"
IMPORTS = "from art import *; from art import widgets; from art.instruments import *; from packer import *\n"
LIBRARY = IMPORTS + """
for name in ("panel", "cinnabar", "cinnabar_down", "dim", "input", "bar_own"):
    stretchable(f"ui/kit/{name}.png", widgets.row, 48, 48)
"""


class BuilderTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.root = Path(folder.name)
        self.out = self.root / "pack"

    def run_builder(self, sources):
        for name, content in sources.items():
            path = self.root / "areas" / name
            path.parent.mkdir(parents=True, exist_ok=True)
            path.write_text(content, encoding="utf-8")
        command = [sys.executable, BUILDER, "--areas", "areas", "--out", self.out]
        return subprocess.run(command, cwd=self.root, capture_output=True, text=True)

    def build(self, sources):
        result = self.run_builder(sources)
        self.assertEqual((result.returncode, result.stderr), (0, ""))

    def table(self, name):
        text = (self.out / "config" / name).read_bytes().decode("gbk")
        names, _, *rows = [line.split("\t") for line in text.splitlines()]
        return {int(cells[0]): dict(zip(names, cells, strict=True)) for cells in rows}

    def assert_cells(self, row, **expected):
        self.assertEqual({name: row[name] for name in expected}, {name: str(cell) for name, cell in expected.items()})

    def png_size(self, name):
        content = (self.out / name).read_bytes()
        return int.from_bytes(content[16:20], "big"), int.from_bytes(content[20:24], "big")


class Formats(BuilderTest):
    def test_rows_of_several_areas_meet_in_one_table_with_defaults(self):
        self.build({
            "a/rows.rows": "[hero] grade=2\nid | name | grade | defaultSkill | cardIcon\n"
                           "7 | 关羽 | | 11 12 | face.png\n5 | 张飞 | 3\n",
            "b/more.py": IMPORTS + "row('hero', id=6, relation=[4, 9]); picture('face.png', kit('dot'))\n"
                                   "row('bingzhong', id=1, attackRange=[1, 10000])",
        })
        heroes = self.table("hero.txt")
        self.assertEqual(list(heroes), [5, 6, 7])
        self.assert_cells(heroes[7], name="关羽", grade=2, defaultSkill0=11, defaultSkill1=12, defaultSkill2=-1)
        self.assert_cells(heroes[5], grade=3, footprint=1, cardIcon=-1)
        self.assert_cells(heroes[6], relation0=4, relation1=9)
        self.assert_cells(self.table("bingzhong.txt")[1], attackRange="1,10000")
        self.assert_cells(self.table("IconInfo.txt")[int(heroes[7]["cardIcon"])], path="face.png")
        self.assertEqual(len(list(self.out.glob("config/*.txt"))), 57)

    def test_texts_survive_their_file_formats(self):
        self.build({"a/a.texts": '\ufeff12 = 说"好",\\n再来\n13 = " 级"\nkey = <甲> & %d\n'})
        dictionary = (self.out / "Dictionary.csv").read_bytes().decode("gbk").splitlines(keepends=True)
        self.assertEqual(list(csv.reader(dictionary, strict=True))[1:], [["12", '说"好",\n再来'], ["13", " 级"]])
        self.assertEqual(plistlib.loads((self.out / "config/stringtable.xml").read_bytes()), {"key": "<甲> & %d"})

    def test_a_number_of_the_rules_is_told_by_its_name(self):
        self.build({
            "a/rules.rows": "[constant]\nid | value\nkArenaLockSeconds | 540",
            "a/a.texts": "12 = {kArenaLockSeconds}秒\n14 = {kLongestName:words}字",
            "a/a.py": IMPORTS + "text(13, f'{rule(\"kArenaLockSeconds\") // 60}分钟')",
        })
        self.assertEqual(self.table("ConstValue.txt")[21]["value"], "540")
        self.assertEqual((self.out / "Dictionary.csv").read_bytes().decode("gbk"),
                         'Id,Text\n12,"540秒"\n13,"9分钟"\n14,"六字"\n')
        self.assertIn("a.texts:1: error: no header of the rules gives a number to kNoSuchRule",
                      self.run_builder({"a/a.texts": "12 = {kNoSuchRule}秒"}).stderr)

    def test_a_screen_lists_only_the_children_that_code_does_not_build(self):
        self.build({"kit/kit.py": LIBRARY, "a/a.screen": """
1 panel size=400,300
  2 cinnabar "走 吧" at=50%+10,100%-40 on=Page::go  # built by the page
    +3 body "x"
  +4 caption right "y" size=200,0
5 cinnabar item "好" size=150,50
"""})
        rows = self.table("UIComponent.txt")
        self.assert_cells(rows[1], type=9, children=4, width=400, scale=1, soundId=-1)
        self.assert_cells(rows[2], type=7, children=3, text="走 吧", xPercent=0.5, xOffset=10, yPercent=1, yOffset=-40,
                          handler="Page::go", soundId=3, image2="ui/kit/cinnabar_down.png", strokeSize=2)
        self.assert_cells(rows[3], width=-1, height=-1, colorR=85, colorG=37, colorB=29)
        self.assert_cells(rows[4], anchorX=1, hAlign=2, width=200, height=0)
        self.assertEqual([self.png_size(rows[5][image]) for image in ("image", "image2")], [(150, 50)] * 2)
        self.assert_cells(rows[int(rows[5]["children"])], type=2, text="好")

    def test_a_layout_resolves_shares_against_its_parents(self):
        self.build({"kit/kit.py": LIBRARY,
                    "a/a.layout": 'ui/a.json\n  root panel size=400,200\n    ok cinnabar "好" at=25%,100%-30\n'})
        root = json.loads((self.out / "ui/a.json").read_text(encoding="utf-8"))
        button = root["children"][0]
        self.assertEqual((root["at"], button["name"], button["at"]), ([480, 320], "ok", [100, 170]))
        self.assertEqual((button["text"], button["size"]), ("好", [160, 58]))

    def test_frames_of_a_sheet_lie_apart_and_inside_its_picture(self):
        self.build({"a/a.py": IMPORTS + "sheet('s.plist', {f'f{n}': Drawing(9 + 7 * n, 60 - 5 * n) for n in range(9)})"})
        frames = plistlib.loads((self.out / "s.plist").read_bytes())["frames"]
        width, height = self.png_size("s.png")
        free = {(x, y) for x in range(width) for y in range(height)}
        for n in range(9):
            left, top, *size = map(int, frames[f"f{n}"].split())
            self.assertEqual(size, [9 + 7 * n, 60 - 5 * n])
            pixels = {(left + x, top + y) for x in range(size[0]) for y in range(size[1])}
            self.assertLessEqual(pixels, free)
            free -= pixels

    def test_notes_sound_at_their_pitch_and_time(self):
        self.build({"a/a.py": IMPORTS + "sound(8, 'a.ogg', Voice(Instrument(decay=9, ring=0), \"1 0_ 0_ 5' -\"),\n"
                                       "      key=200, loudness=-18)"})
        self.assert_cells(self.table("soundinfo.txt")[8], fileName="a", extension="ogg")
        decoded = subprocess.run(["oggdec", "--quiet", "--raw", "-o", "-", self.out / "sound_android/a.ogg"],
                                 capture_output=True, check=True).stdout
        samples = memoryview(decoded).cast("h")
        beat = len(samples) // 4
        self.assertEqual(beat, 22050 // 2)
        for index, hertz in enumerate((200, 0, 599, 599)):
            loud = [sample > 0 for sample in samples[index * beat:(index + 1) * beat] if abs(sample) > 3000]
            self.assertAlmostEqual(sum(a != b for a, b in zip(loud, loud[1:])), hertz, delta=8)


    def test_a_loop_is_decoded_at_its_exact_length(self):
        """Otherwise it would stumble each time that it begins anew."""
        self.build({"a/a.py": IMPORTS + "for kind in ('ogg', 'mp3'):\n"
                                        "  sound((), 'a.' + kind, Voice(ZITHER, '1 3 5 6'), tempo=130, loop=True)"})
        for kind, decoder in {"ogg": "oggdec --quiet --raw -o - {}", "mp3": "lame --quiet --decode -t {} -"}.items():
            command = decoder.format(self.out / f"sound_android/a.{kind}").split()
            decoded = subprocess.run(command, capture_output=True, check=True).stdout
            with self.subTest(kind):
                self.assertEqual(len(decoded) // 2, round(4 * 60 / 130 * 22050))


class Mistakes(BuilderTest):
    def assert_reported(self, cases):
        """Each case is a file, the line of its one mistake and a part of the message."""
        result = self.run_builder({"kit/kit.py": LIBRARY} | {f"a/{name}": text for name, text, _, _ in cases})
        self.assertEqual(result.returncode, 1)
        for name, _, line, message in cases:
            with self.subTest(name):
                self.assertRegex(result.stderr, f"(?m)^areas/a/{name}:{line}: error: .*{message}")
        self.assertEqual(len(result.stderr.splitlines()), len(cases), result.stderr)

    def test_all_mistakes_are_reported_in_one_run_with_file_and_line(self):
        self.assert_reported([
            ("table.rows", "[heros]\nid\n1", 1, "did you mean hero"),
            ("column.rows", "# heroes\n[hero]\nid | nmae\n1 | a\n2 | b", 3, "did you mean name"),
            ("number.rows", "[hero]\nid | grade\n3 | high", 3, "grade takes int"),
            ("wide.rows", "[hero]\nid\n4 | 1", 3, "2 cells under 1"),
            ("list.rows", "[bingzhong]\nid | attackRange\n1 | 1,2,", 3, "takes list"),
            ("twice.rows", "[item]\nid\n1\n\n1", 5, "already defined at areas/a/twice.rows:3"),
            ("gbk.texts", "1 = 😀", 1, "GBK has no"),
            ("twice.texts", "a = x\na = y", 2, "already defined"),
            ("style.screen", "1 pannel\n  - body", 1, "no style pannel"),
            ("dead.screen", "3 panel\n  - cinnabar item", 2, "only in a menu"),
            ("orphan.screen", "4 place\n  - body", 2, "nothing would build"),
            ("input.screen", "5 input", 1, "needs size"),
            ("scale.screen", "6 body scale=0", 1, "cannot be seen"),
            ("handler.screen", "7 body on=A::b", 1, "needs a button"),
            ("bar.screen", "8 sprite image=bar_own", 1, "anchor=left"),
            ("share.layout", "a.json\n  root place\n    x body", 3, "parent has no size"),
            ("arrange.layout", "b.json\n  root place arrange=round", 2, "cannot read arrange=round"),
            ("helper.py", IMPORTS + "def bag(id): row('bag', id=id)\nbag(1)\nbag(1)", 4, "defined at .*helper.py:3"),
            ("syntax.py", "\n(", 2, "never closed"),
            ("part.py", IMPORTS + "kit('item-none')", 2, "kit has no item-none"),
            ("shadow.py", IMPORTS + "file('x.txt', '')\nfile('iphone/x.txt', '')", 3, "already defined"),
            ("region.py", IMPORTS + "Skeleton(atlas('a.atlas', a=kit('dot'))).part('p', 'b')", 2, "no region b"),
            ("map.py", IMPORTS + "tile_map('m.tmx', {'g': kit('dot')}, {'ground': 'gg g'})", 2, "one size"),
            ("loop.py", IMPORTS + "sound(1, 'a.ogg', Voice(BELL, '1 2 3'), Voice(BELL, '1 2'), loop=True)", 2, "together"),
            ("stray.row", "", 1, "sources end in"),
        ])

    def test_a_module_that_others_import_fails_once(self):
        sources = {f"{area}/user.py": "from ..m import broken, cut" for area in "az"}
        sources |= {"m/broken.py": IMPORTS + "row('bag', id=1)\nrow('bag')", "m/cut.py": "(",
                    "b/b.py": "from ..m.cut import x", "b/b.screen": "1 sprite image=of/cut.png size=9,9"}
        reported = [line.partition(": error")[0] for line in self.run_builder(sources).stderr.splitlines()]
        self.assertEqual(reported, ["areas/m/broken.py:3", "areas/m/cut.py:1"])

    def test_rows_need_the_pictures_that_they_name(self):
        self.assert_reported([("icon.rows", "[item]\nid | icon\n1 | none.png", 3, "has no none.png"),
                              ("picture.screen", "2 sprite image=ui/none.png", 1, "has no ui/none.png")])

    def test_a_sound_must_suit_a_phone_and_music_must_not_pause(self):
        voice = "Voice(Instrument(decay=0.1), '1,, 0 0 0')"
        self.assert_reported([("dull.py", IMPORTS + f"sound(1, 'a.ogg', {voice})", 2, "needs overtones"),
                              ("gap.py", IMPORTS + f"sound(2, 'b.ogg', {voice}, loop=True)", 2, "stops at")])

    def test_a_picture_that_cannot_be_drawn_fails_every_run(self):
        self.assert_reported([("broken.py", IMPORTS + "picture('a.png', Drawing(4, 4, '<g>'))", 2, "a.png")])
        self.assertEqual(self.run_builder({}).returncode, 1)


class Rebuilding(BuilderTest):
    def written(self):
        return {str(path.relative_to(self.out)): path.stat().st_mtime_ns for path in self.out.rglob("*") if path.is_file()}

    def test_only_what_changed_is_written_and_what_is_gone_is_removed(self):
        self.build({"a/a.py": IMPORTS + "picture('kept.png', kit('dot')); picture('new.png', kit('dot'))\n"
                                        "picture('old/gone.png', kit('dot'))", "a/files/lost.txt": "x"})
        (self.out / "foreign.bin").write_text("made by another tool")
        before = self.written()
        (self.out / "lost.txt").unlink()
        self.build({})
        self.build({"a/a.py": IMPORTS + "picture('kept.png', kit('dot')); picture('new.png', kit('lock'))"})
        after = self.written()
        self.assertEqual({name for name in before | after if before.get(name) != after.get(name)},
                         {"new.png", "old/gone.png", "lost.txt"})
        self.assertIn("lost.txt", after)
        self.assertFalse((self.out / "old").exists())

    def test_two_builds_give_the_same_bytes(self):
        sources = {"a/a.py": IMPORTS + "picture('a.jpg', kit('building-06')); picture_font('f.fnt', *digit_glyphs(20))\n"
                                       "for kind in ('ogg', 'mp3'): sound((), 'a.' + kind, Voice(BELL, '1_'))"}
        packs = []
        for self.out in (self.root / "first", self.root / "second"):
            self.build(sources)
            packs.append({name: (self.out / name).read_bytes() for name in self.written()})
        self.assertEqual(*packs)


if __name__ == "__main__":
    unittest.main()
