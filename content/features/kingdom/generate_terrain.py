"""Grows the land: the block files, the list of where nothing can be built for the server, and the mini map's
picture."""
import collections
import math
import random
import struct

from layout import (BLACK_EARTH, FIRST_CITY, MINI_WONDERS, SIDE, TERRAIN, THRONE, TILES, TOWERS, TRADE_POSTS,
                    WOOD)
from parts import FOLDER

chance = random.Random(7)


def noise(cell):
    """A function of a tile that runs smoothly between 0 and 1, with hills about `cell` tiles apart."""
    knots = [[chance.random() for _ in range(SIDE // cell + 2)] for _ in range(SIDE // cell + 2)]

    def value(x, y):
        (i, across), (j, along) = divmod(x, cell), divmod(y, cell)
        across, along = across / cell, along / cell
        low, high = (column[j] + (column[j + 1] - column[j]) * along for column in knots[i:i + 2])
        return low + (high - low) * across

    return value


def square(x, y, side):
    return [(x + dx, y + dy) for dx in range(side) for dy in range(side)]


class Land:
    def __init__(self):
        self.things = {}  # first tile -> name of the terrain
        self._taken = set(square(FIRST_CITY[0] - 1, FIRST_CITY[1] - 1, 4))
        for x, y in [THRONE, *TOWERS, *TRADE_POSTS, *MINI_WONDERS]:
            self._taken.update(square(x - 2, y - 2, 8))
        self.woods, self.heights, self.waters, self._clumps = noise(90), noise(110), noise(80), noise(6)

    def put(self, name, x, y):
        """Nothing lies across two blocks: a tile can only find an anchor that is loaded."""
        side = TERRAIN[name][2]
        tiles = square(x, y, side)
        if max(x % TILES, y % TILES) + side <= TILES and self._taken.isdisjoint(tiles):
            self._taken.update(tiles)
            self.things[x, y] = name

    def raise_ground(self):
        self.put("mountain", FIRST_CITY[0] + 1, FIRST_CITY[1] + 6)
        self.put("lake", FIRST_CITY[0] - 8, FIRST_CITY[1])
        for _ in range(30000):
            x, y = chance.randrange(1, SIDE - 5), chance.randrange(1, SIDE - 5)
            if max(abs(x - FIRST_CITY[0]), abs(y - FIRST_CITY[1])) > 9 and (name := self._feature_at(x, y)):
                self.put(name, x, y)

    def _feature_at(self, x, y):
        if x + 4 >= BLACK_EARTH.start and y + 4 >= BLACK_EARTH.start and max(x, y) <= BLACK_EARTH.stop:
            return "volcano" if x in BLACK_EARTH[3:-6] and y in BLACK_EARTH[
                3:-6] and chance.random() < 0.2 else None
        if self.heights(x, y) > 0.68:
            return chance.choice(["peak", "mountain", "mountain", "crag", "hill"])
        if self.waters(x, y) > 0.72:
            return chance.choice(["lake", "lake", "pond", None])
        return chance.choice(["hill", "hill", "crag", "mountain", "pond",
                              "lake"]) if chance.random() < 0.4 else None

    def plant(self):
        for x, y in ((x, y) for x in range(0, SIDE, 2) for y in range(0, SIDE, 2)):
            if x in BLACK_EARTH and y in BLACK_EARTH:
                density, kinds = 0.07, ["deadwood"]
            elif self._clumps(x, y) + self.woods(x, y) / 2 > 0.95:
                density, kinds = 0.7, ["firs", "firs", "grove"] if self.heights(x, y) > 0.5 else [
                    "oaks", "oaks", "grove"]
            else:
                density, kinds = 0.11, ["lone_tree", "lone_tree", "thicket", "thicket", "stones", "grove"]
            for tile in square(x, y, 2):
                if chance.random() < density and tile not in self._taken:
                    self.things[tile] = chance.choice(kinds)


def write_block(out, column, row, things):
    """Every tile of a large thing has its id, and all but the first one refer to that one."""
    ids, references, blocked = [0] * TILES * TILES, [], []
    for (x, y), name in things:
        number, kind, side = TERRAIN[name]
        for tile in square(x, y, side):
            ids[tile[0] % TILES * TILES + tile[1] % TILES] = number
            references += [*tile, x, y] if tile != (x, y) else []
        blocked += [x, y, side] if kind != WOOD else []
    header = struct.pack("<4i", 16, len(ids), 16 + 2 * len(ids), len(references) // 4)
    out.asset(f"{FOLDER}/x{column}_y{row}.bytes",
              header + struct.pack(f"<{len(ids) + len(references)}h", *ids, *references))
    out.rows("blocked_ground", [{"Id": f"block_{column}_{row}", "Squares": blocked}])


def burnt_land(scale):
    """The black earth: it runs out into the grass in patches, with dead trees and volcanoes."""
    dice = random.Random(11)
    middle, reach = scale * (BLACK_EARTH.start + BLACK_EARTH.stop) / 2, scale * len(BLACK_EARTH) / 2

    def round_the_throne(count, distance):
        for i in range(count):
            angle = 2 * math.pi * (i + dice.uniform(-0.3, 0.3)) / count
            yield middle + reach * distance * math.cos(angle), middle + reach * distance * math.sin(angle)

    def patch(x, y, size, color, soft):
        return {"ellipse": [round(x - size / 2), round(y - size / 2), round(size), round(size)], "fill": color,
                "soft": soft}

    layers = [patch(x, y, reach * dice.uniform(0.7, 1.1), "#6B5A45/0.7", 18)
              for x, y in round_the_throne(11, 0.85)]
    layers.append(patch(middle, middle, reach * 2, "#4C4142", 24))
    layers += [patch(x, y, reach * dice.uniform(0.4, 0.7), "#4C4142/0.8", 12)
               for x, y in round_the_throne(9, 0.8)]
    things = [(x, y, name, size) for distance, count, name, size in
              [(0.95, 9, "deadwood", 30), (0.7, 3, "volcano", 36)]
              for x, y in round_the_throne(count, distance)]
    return layers + [{"picture": f"model_map_{name}",
                      "box": [round(x - size / 2), round(y - size / 2), size, size]}
                     for x, y, name, size in sorted(things, key=lambda thing: -thing[1])]


def draw_mini_map(out, land):
    """The same land in broad strokes: one picture for what a piece of it has most of."""
    size, piece = 1024, 25
    scale = size / SIDE
    layers = [{"fill": "#8DBB55"}, {"noise": 6, "fill": ["#7AAC4A", "#A8CE6C"], "alpha": 0.9},
              {"noise": 40, "fill": ["#6E9C3B", "#B4DA7C"], "alpha": 0.2}, *burnt_land(scale)]
    for y in range(SIDE - piece, 0, -piece):
        for x in range(piece, SIDE, piece):
            if all(BLACK_EARTH.start - piece < axis < BLACK_EARTH.stop + piece for axis in (x, y)):
                continue
            height = land.heights(x, y)
            name, width = (("peak", 66) if height > 0.8 else ("mountain", 54) if height > 0.68 else
                           ("lake", 62) if land.waters(x, y) > 0.72 else
                           ("firs" if height > 0.5 else "oaks", 36) if land.woods(x, y) > 0.55 else (None, 0))
            if name and chance.random() < (0.95 if width < 50 else 0.6):
                left, low = scale * x + chance.uniform(-8, 8) - width / 2, scale * y + chance.uniform(
                    -6, 6) - width * 0.3
                layers.append({"picture": f"model_map_{name}",
                               "box": [round(left), round(low), width, width]})
    layers.append({"picture": "model_map_throne",
                   "box": [round(scale * THRONE[0]) - 44, round(scale * THRONE[1]) - 32, 92, 92]})
    out.sprites("mini_map_land", {"sprites": {"sp_mini_map_land": {"size": size, "pixelsPerUnit": size / 400,
                                                                   "layers": layers}}})


def generate(out):
    land = Land()
    land.raise_ground()
    land.plant()
    by_block = collections.defaultdict(list)
    for (x, y), name in land.things.items():
        by_block[x // TILES, y // TILES].append(((x, y), name))
    for row in range(SIDE // TILES):  # in the order of the blocks' numbers
        for column in range(SIDE // TILES):
            write_block(out, column, row, by_block[column, row])
    draw_mini_map(out, land)
