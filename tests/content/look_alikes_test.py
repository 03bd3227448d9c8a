"""Items that a player could not tell apart are refused."""
from project import Output, ProjectTest

SCHEMA = """
table Itemlist 4
  Type string
  InventoryType string
  Image string
  ImageCentral string
  ImageChip_2 string
"""
SPRITES = {"sp_tool": "🔨", "sp_build": "🔨", "sp_flask": "⚗", "sp_frame_1": "🟦",
           "sp_frame_2": "🟩", "sp_1h": "🕐", "sp_2h": "🕑"}


class LookAlikesTest(ProjectTest):
    def setUp(self):
        super().setUp()
        Output(self.root).write("src/data/config/items.schema", SCHEMA)

    def files(self, second):
        return {"hero/sprites/icons.json": {"sprites": SPRITES},
                "hero/tables/itemlist.csv": "Id, Type, InventoryType, Image, ImageCentral, ImageChip_2\n"
                                            f"one, hurry, bag, sp_frame_1, sp_tool, sp_1h\ntwo, {second}"}

    def test_frames_and_marks_tell_items_of_one_type_apart(self):
        for second in ("hurry, bag, sp_frame_2, sp_tool, sp_1h", "hurry, bag, sp_frame_1, sp_build, sp_2h",
                       "boost, bag, sp_frame_1, sp_flask, sp_1h", "hurry, , sp_frame_1, sp_tool, sp_1h"):
            with self.subTest(second):
                self.read(self.files(second))

    def test_those_of_other_types_need_another_picture_under_whatever_name(self):
        for second in ("hurry, bag, sp_frame_1, sp_build, sp_1h", "boost, bag, sp_frame_2, sp_build, sp_2h"):
            with self.subTest(second):
                self.assertEqual(self.problem(self.files(second)), "one and two look alike in the bag")

    def test_what_has_no_picture_yet_can_be_packed(self):
        self.read({"hero/tables/itemlist.csv": "Id, InventoryType\none, bag"})
