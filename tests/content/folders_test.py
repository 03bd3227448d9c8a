"""Merging the features' folders: rows, texts, generator scripts, and names that are given twice or not at
all."""
import unittest.mock

from project import Output, ProjectTest

import numbers_of_rows
from folders import ContentError
from pack import pack
from scripts import own_key


class MergingTest(ProjectTest):
    def test_rows_keep_their_numbers_when_other_features_add_rows(self):
        before = self.read({"mail/tables/item.csv": "Id\nstamp\nquill"}).tables
        after = self.read({"hero/tables/item.csv": "Id\nbook", "shop/tables/item.csv": "Id\nticket"}).tables
        self.assertEqual([row["Id"] for row in after.rows["item"]], ["book", "stamp", "quill", "ticket"])
        self.assertEqual(after.rows["item"][1:3], before.rows["item"])
        self.assertEqual({row["InternalId"] // 100000 for row in after.rows["item"]}, {2})

    def test_a_row_that_stored_worlds_know_keeps_its_number(self):
        known = "Id, InternalId\nitem_axe,\nitem_bow,"
        content = self.read({"hero/tables/item.csv": known})
        numbers_of_rows.note(self.root / numbers_of_rows.FILE, content.tables)
        for rows, problem in (("Id\nitem_new\nitem_axe\nitem_bow", "a free InternalId .* such as 239000"),
                              ("Id\nitem_axe\nitem_new", "bow is gone.* content/numbers.csv, `item,item_bow,236002`")):
            with self.assertRaisesRegex(ContentError, problem):
                self.read({"hero/tables/item.csv": rows})
        content = self.read({"hero/tables/item.csv": known + "\nitem_new"})
        with self.assertRaisesRegex(ContentError, "lacks new rows, such as item_new of item.* --note"):
            numbers_of_rows.check_all_noted(self.root / numbers_of_rows.FILE, content.tables, "pack --note")
        way_out = known.replace("\nitem_bow", "\nitem_new, 239000\nitem_bow")
        self.assertEqual(len(self.read({"hero/tables/item.csv": way_out}).tables.rows["item"]), 3)

    def test_the_row_that_has_moved_is_named_before_those_that_are_numbered_after_it(self):
        files = {"hero/tables/item.csv": "Id\nitem_axe\nitem_bow", "shop/tables/offer.csv": "Id\nitem/item_bow"}
        numbers_of_rows.note(self.root / numbers_of_rows.FILE, self.read(files).tables)
        with self.assertRaisesRegex(ContentError, "^item: .* item_axe by the number"):
            self.read({"hero/tables/item.csv": "Id\nitem_new\nitem_axe\nitem_bow"})

    def test_folders_beyond_the_last_range_share_the_first_ones(self):
        owners = ("hero", *(f"folder_{n}" for n in range(1, 33)), "mail")
        with unittest.mock.patch("tables.OWNERS", owners):
            rows = self.read({"hero/tables/item.csv": "Id\nbook", "mail/tables/item.csv": "Id\nstamp"}).tables.rows
            self.assertEqual([row["InternalId"] for row in rows["item"]], [200001, 201501])
            self.assertIn("room for 1500 rows", self.problem({"mail/tables/item.csv": "for L, Id\n1..1501, stamp_{L}"}))

    def test_written_and_generated_rows_link_to_each_other(self):
        content = self.read({
            "hero/tables/offer.csv": "Id, Item\nsale, gem_2",
            "shop/tables/item.csv": "Id, Name\ncoin, =Coin",
            "shop/generate.py": "def generate(out):\n"
                                "  out.rows('item', [{'Id': f'gem_{n}', 'Name': f'=Gem {n}'} "
                                 "for n in (1, 2)])\n"
                                "  out.rows('offer', [{'Id': 'bargain', 'Price': {'coin': 5}}])"})
        coin, _, gem = content.tables.rows["item"]
        sale, bargain = content.tables.rows["offer"]
        self.assertEqual(sale["Item"], gem["InternalId"])
        self.assertEqual(bargain["Price"], {str(coin["InternalId"]): 5})
        self.assertEqual(content.texts["en"][gem["Name"]], "Gem 2")

    def test_the_servers_own_tables_never_reach_the_client(self):
        Output(self.root).write("server/features/shop/shop.schema", "table Odds -\n  Item int -> Item\n")
        content = self.read({"shop/tables/odds.csv": "Id, Item\nlucky, coin",
                             "shop/tables/item.csv": "Id\ncoin"})
        pack(content, self.output, sprite_packer=None, script_key=own_key(self.root / "key.pem"))
        self.assertEqual(list(self.output.rglob("odds.json")), [self.output / "rules/odds.json"])

    def test_a_script_runs_again_only_when_what_it_reads_has_changed(self):
        script = ("import pathlib, uuid\n"
                  "def generate(out):\n"
                  "  out.text('run', uuid.uuid4().hex)\n"
                  "  out.text('motto', (pathlib.Path(__file__).parent / 'data/motto.txt').read_text())")
        first = self.read({"hero/generate.py": script, "hero/data/motto.txt": "Onward"}).texts["en"]
        self.assertEqual(self.read({"hero/tables/item.csv": "Id\nbook"}).texts["en"], first)
        self.assertEqual(self.read({"hero/data/motto.txt": "Retreat"}).texts["en"]["motto"], "Retreat")

    def test_what_is_given_twice_names_both_files(self):
        cases = [("tables/item.csv", "Id\nbook", "tables/item.csv", "Id\nbook"),
                 ("tables/item.csv", "InternalId, Id\n7, book", "tables/item.csv",
                  "InternalId, Id\n7, quill"),
                 ("texts/en.json", {"id_yes": "Yes"}, "loading_texts/en.json", {"id_yes": "Yes"}),
                 ("sprites/icons.json", {"sprites": {"sp_a": "⭐"}}, "sprites/art.json",
                  {"sprites": {"sp_a": "⭐"}}),
                 ("pictures/tower.png", b"", "pictures/tower.webp", b""),
                 ("windows/Door.prefab", {}, "assets/Prefab/door.prefab", {})]
        for first, one, second, other in cases:
            with self.subTest(one):
                problem = self.problem({f"hero/{first}": one, f"mail/{second}": other})
                self.assertRegex(problem, f"given twice: in .*hero/{first}.* and in .*mail/{second}")

    def test_mistakes_are_reported_with_their_place(self):
        cases = [("hero/tables/offer.csv", "Id, Item\nsale, pony", "offer.csv:2: Item: item has no row pony"),
                 ("hero/tables/item.csv", "Id, Colour\nbook, red",
                  "item.csv:2: Colour: item has no such column"),
                 ("hero/tables/item.csv", "Id, Name\nbook, =Old, torn",
                  "item.csv:2: more cells than columns"),
                 ("hero/tables/items.csv", "Id\nbook", "items.csv:2: no schema has the table"),
                 ("hero/tables/item.csv", "for L, Id\n1..3001, book_{L}", "room for 3000 rows"),
                 ("hero/tables/item.csv", "for L, Id\n1..3, book_{M}", "item.csv:2: name 'M' is not defined"),
                 ("hero/texts/en.json", '{"a": "A", "a": "B"}', "a is given twice"),
                 ("hero/texts/de.json", {"old_key": "Ja"}, "de.json: no English text has the key old_key"),
                 ("hero/table/item.csv", "Id\nbook", "item.csv: nothing reads this file"),
                 ("heroes/texts/en.json", {}, "no feature has this name")]
        for path, content, expected in cases:
            with self.subTest(expected):
                self.assertIn(expected, self.problem({path: content}))


class MentionsTest(ProjectTest):
    def test_what_the_code_spells_out_must_exist(self):
        cases = {'{"id_health", 1}': "text id_health",
                 'I18N("rank_of_hero", "0", rank)': "text rank_of_hero",
                 'I18N(IsOpen() ? "id_uppercase_open" :\n "gate_shut")': "text gate_shut",
                 'Ask("id_uppercase_confirm", "leave_for_good")': "text leave_for_good",
                 'card.Text(BIND(_text, "p_text"), "hero_story")': "text hero_story",
                 'I18N("lang_of_" + code)': "text lang_of_...",
                 """if (c == '"') Load("http://a", "icons/sp_moon")""": "sprite sp_moon",
                 'Format("sp_rank_{0}", rank)': "sprite sp_rank_..."}
        for code, missing in cases.items():
            with self.subTest(code):
                self.assertRegex(self.problem({}, f"\n{code}"), rf"window.cpp:[23]: there is no {missing}$")

    def test_so_must_what_tables_and_templates_name(self):
        problem = self.problem({"hero/tables/item.csv": "Id, Icon\nbook, sp_book",
                                "hero/windows/Hall.window": {"sprite": "sp_hall"}})
        self.assertIn("item.csv:2: there is no sprite sp_book", problem)
        self.assertIn("Hall.window:2: there is no sprite sp_hall", problem)

    def test_a_text_in_a_cell_may_have_lines(self):
        content = self.read({"hero/tables/item.csv": "Id, Name\nbook, =Old book\\nNobody reads it."})
        self.assertEqual(content.texts["en"], {"item_book_name": "Old book\nNobody reads it."})

    def test_only_captions_are_derived_and_other_quoted_texts_are_left_alone(self):
        content = self.read({"hero/texts/en.json": {"id_uppercase_goto": "GO"},
                             "hero/sprites/icons.json": {"sprites": {"sp_rank_1": "⭐"}}}, """
            I18N("id_uppercase_get_more"); I18N("id_uppercase_goto"); Format("sp_rank_{0}", rank);
            Find("p_text_description"); row["time_end"];  // I18N("id_example")
            Point("id_of_a_point");  // not content
            """)
        self.assertEqual(content.texts["en"], {"id_uppercase_goto": "GO",
                                               "id_uppercase_get_more": "GET MORE"})
