"""Atlases as the sprite packer draws them. SPRITE_PACKER names the program."""
import os
import struct
import zlib

from project import ContentError, ProjectTest

from folders import read_json


def pixel(path, x, y):
    """Red, green, blue and alpha of a PNG file's pixel, counted from the lower left corner."""
    file = path.read_bytes()
    width, height = struct.unpack_from(">II", file, 16)
    packed, at = b"", 8
    while at < len(file):
        size, kind = struct.unpack_from(">I4s", file, at)
        packed += file[at + 8:at + 8 + size] if kind == b"IDAT" else b""
        at += size + 12
    lines, length = zlib.decompress(packed), 4 * width + 1
    above = bytes(4 * width + 4)
    for start in range(0, (height - y) * length, length):
        row = bytearray(4)
        for i, value in enumerate(lines[start + 1:start + length]):
            left, up, corner = row[i], above[i + 4], above[i]
            nearest = min(left, up, corner, key=lambda near: abs(left + up - corner - near))
            row.append((value + (0, left, up, (left + up) // 2, nearest)[lines[start]]) % 256)
        above = row
    return tuple(above[4 * x + 4:4 * x + 8])


class SpritesTest(ProjectTest):
    def draw(self, files):
        self.read(files).draw_sprites(os.environ["SPRITE_PACKER"])

    def picture(self, atlas):
        return self.output / f"sprites/{atlas}/{atlas}_picture.png"

    def color(self, atlas, sprite, x, y):
        left, bottom, _, _ = read_json(self.picture(atlas).with_name(f"{atlas}.atlas"))["sprites"][sprite][
            "rect"]
        return pixel(self.picture(atlas), left + x, bottom + y)

    def test_files_of_one_name_share_an_atlas_its_size_and_its_styles(self):
        self.draw({"hero/sprites/icons.json": {"size": 16, "styles": {"plain": [{"fill": "$color"}]}},
                   "mail/sprites/icons.json": {"sprites": {"sp_blue": {"use": "plain", "color": "#00F"}}},
                   "shop/sprites/icons.json": {"sprites": {
                       "sp_red": {"use": "plain", "color": "#FF000080"}}}})
        self.assertEqual(self.color("icons", "sp_blue", 15, 15), (0, 0, 255, 255))
        self.assertEqual(self.color("icons", "sp_red", 15, 15), (255, 0, 0, 128))

    def test_a_character_is_drawn_upright_and_in_its_colours(self):
        self.draw({"hero/sprites/icons.json": {"size": 32, "sprites": {"sp_heart": "❤\ufe0f"}}})
        red, _, blue, alpha = self.color("icons", "sp_heart", 6, 22)
        self.assertTrue(red > 180 and blue < 140 and alpha == 255)
        self.assertEqual(self.color("icons", "sp_heart", 4, 6)[3], 0, "beside the heart's tip")

    def test_letters_are_drawn_upright_with_their_holes(self):
        letters = {name: {"layers": [{"text": name, "box": [0, 0, 32, 32], "fill": "#F00"}]} for name in "LO"}
        self.draw({"hero/sprites/icons.json": {"size": 32, "sprites": letters}})
        self.assertEqual(self.color("icons", "L", 7, 24), (255, 0, 0, 255))
        self.assertEqual(self.color("icons", "L", 16, 2), (255, 0, 0, 255))
        self.assertEqual(self.color("icons", "L", 16, 24)[3], 0)
        self.assertEqual(self.color("icons", "O", 16, 15)[3], 0)

    def test_only_atlases_whose_descriptions_or_pictures_have_changed_are_drawn_again(self):
        def paint(color):
            self.draw({"hero/sprites/paint.json": {
                "single": True, "sprites": {"wall": {"layers": [{"fill": color}]}}}})
            return (self.output / "sprites/paint/wall.png").read_bytes()

        self.draw({"mail/pictures/seal.png": paint("#F00"),
                   "mail/sprites/mail.json": {"sprites": {"sp_seal": "seal"}},
                   "shop/sprites/shop.json": {"sprites": {"sp_coin": "🪙"}}})
        untouched = self.picture("shop").stat().st_mtime_ns
        self.draw({"mail/pictures/seal.png": paint("#0F0")})
        self.assertEqual(self.color("mail", "sp_seal", 64, 64), (0, 255, 0, 255))
        self.assertEqual(self.picture("shop").stat().st_mtime_ns, untouched)

    def test_what_cannot_be_drawn_fails_every_time(self):
        for sprite in ("no_such_picture", "ä", "🧑\u200d🌾", {"layers": [{"fill": "#12"}]},
                       {"layers": [{"text": "5分"}]}, {"size": 5000}):
            for _ in range(2):
                with self.subTest(sprite), self.assertRaisesRegex(ContentError, "icons can't be drawn"):
                    self.draw({"hero/sprites/icons.json": {"sprites": {"sp_bad": sprite}}})
