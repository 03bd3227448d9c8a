"""The measures of a kingdom, and where its landmarks stand. All kingdoms are alike."""

TILES, BLOCKS, CHUNKS = 50, 4, 5  # tiles in a block, blocks in a chunk, chunks in the kingdom, both ways
SIDE = TILES * BLOCKS * CHUNKS
TILE = 10  # units of the scene in a tile

BLACK_EARTH = range(800, 900)  # both ways
FIRST_CITY = (101, 100)

# The first tile of each landmark.
THRONE = (848, 848)
TOWERS = [(843, 843), (854, 843), (854, 854), (843, 854)]  # in the order of their numbers
TRADE_POSTS = [(122, 121), (700, 290), (300, 710), (660, 640)]
# The kingdom is three by three areas. Each has a mini wonder, but for the one with the throne.
MINI_WONDERS = [(215, 215), (500, 160), (835, 165), (165, 500), (500, 500), (835, 480), (165, 835),
                (500, 835)]

# Terrain: name -> id in the block files, tile type, tiles of its side.
WOOD, WATER, MOUNTAIN, BURNT = 1, 2, 3, 15
TERRAIN = {name: (number, kind, side) for number, (name, kind, side) in enumerate([
    ("firs", WOOD, 1), ("oaks", WOOD, 1), ("grove", WOOD, 1), ("lone_tree", WOOD, 1), ("thicket", WOOD, 1),
    ("stones", WOOD, 1), ("hill", MOUNTAIN, 2), ("crag", MOUNTAIN, 2), ("mountain", MOUNTAIN, 3),
    ("peak", MOUNTAIN, 4),
    ("pond", WATER, 2), ("lake", WATER, 4), ("deadwood", BURNT, 1), ("volcano", MOUNTAIN, 3)], start=1)}
