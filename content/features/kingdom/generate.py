"""Makes the kingdom map: its terrain, the templates of all that can stand on it, and the three lists that say which
template stands for what (master_tileset, server_tileset, server_banner).
"""
import random
import struct

from templates import component, node

FOLDER = "Prefab/Kingdom"
TILES, BLOCKS, CHUNKS = 50, 4, 5  # tiles in a block, blocks in a chunk, chunks in the map, both ways
SIDE = TILES * BLOCKS * CHUNKS
TILE = 10  # units of the scene in a tile
MARCH_LAYER = 9

VIEW = [30, 45, 0]  # how the camera looks down; pictures that stand on the map are turned to it
FLAT = [90, 0, 0]

# Terrain tiles: id -> name, type (1 forest, 2 water, 3 mountain), picture, its size.
TERRAIN = {1: ("tree_1", 1, "scenery/sp_tree_1", 0.7), 2: ("tree_2", 1, "scenery/sp_tree_2", 0.7),
           3: ("tree_3", 1, "scenery/sp_tree_3", 0.7), 4: ("bush", 1, "scenery/sp_bush", 0.45),
           5: ("water", 2, "sp_ground_water", 1 / 5.12), 6: ("mountain", 3, "scenery/sp_mountain", 0.95),
           7: ("peak", 3, "scenery/sp_mountain_snow", 1.05), 8: ("rock", 3, "scenery/sp_rock", 0.6),
           9: ("burnt", 15, "scenery/sp_ruins", 0.6)}

# What the server places: type -> level -> picture and tiles of its side.
BUILDINGS = {4: {level: ("buildings/sp_building_stronghold" + ("_2" if level >= 10 else ""), 2) for level in range(31)},
             5: {0: ("scenery/sp_camp", 1)},
             12: {0: ("buildings/sp_building_hero_hall", 4)},
             13: {tower: ("buildings/sp_building_watchtower", 3) for tower in range(5)},
             10001: {0: ("scenery/sp_chest", 1)}, 10002: {0: ("scenery/sp_chest", 1)}}

# Named by the tables block_tile and npc_monster.
OBJECTS = {"derelict_vault": "buildings/sp_building_vault", "derelict_ammo_plant": "buildings/sp_building_ammo_plant",
           "derelict_energy_plant": "buildings/sp_building_energy_plant",
           "derelict_material_plant": "buildings/sp_building_material_plant",
           "monster_direwolf": "monsters/sp_npc_direwolf_big", "monster_grafit": "monsters/sp_npc_boar_big",
           "monster_vulture": "monsters/sp_npc_vulture_big", "monster_tiger": "monsters/sp_npc_tiger_big",
           "monster_woolymammoth": "monsters/sp_npc_mammoth_big", "monster_carnotaurus": "monsters/sp_npc_carnotaurus_big"}


def standing(name, picture, tiles=1, scale=1.0, *more):
    """A picture in the middle of its tiles."""
    middle = [TILE * tiles / 2, 0, TILE * tiles / 2]
    return node(name, children=[node("picture", component("SpriteRenderer", sprite=picture), position=middle,
                                     rotation=VIEW, scale=TILE * scale), *more])


def flat(name, picture, scale, order, **fields):
    return node(name, children=[node("picture", component("SpriteRenderer", sprite=picture, sortingOrder=order, **fields),
                                     position=[TILE / 2, 0, TILE / 2], rotation=FLAT, scale=TILE * scale)])


def text(name, position, **fields):
    return node(name, component("MeshFilter"), component("MeshRenderer", sortingOrder=5),
                component("U2DTextMesh", font="default", fontSize=24, fontStyle=1, pixelSize=0.08, effect=1, **fields),
                position=position, rotation=VIEW)


def templates():
    world = 0xFFFFFFFF & ~(1 << 5) & ~(1 << 18)
    lens = {"orthographic": True, "orthographicSize": 30, "near": 1, "far": 260}
    marches = node("p_march_camera", component("Camera", **lens, layers=1 << MARCH_LAYER, depth=0.5, clear=False))
    yield node("grid_map_system",
               component("KingdomCamera", mainCamera="p_main_camera", marchCamera="p_main_camera/p_march_camera",
                         minSize=22, maxSize=45, normalSize=30, sizeBuffer=5),
               children=[node("p_main_camera",
                              component("Camera", **lens, layers=world & ~(1 << MARCH_LAYER), background="#4B7A36"),
                              position=[0, 70, 0], rotation=VIEW, children=[marches])])
    yield node("kingdom_ground", children=[
        node("picture", component("SpriteRenderer", sprite="sp_ground_grass", drawMode=2, sortingOrder=-20,
                                  size=[SIDE / 2, SIDE / 2]),
             position=[TILE * SIDE / 2, 0, TILE * SIDE / 2], rotation=FLAT, scale=2 * TILE)])
    for name, kind, picture, scale in TERRAIN.values():
        yield flat(f"kingdom_{name}", picture, scale, -10) if kind == 2 else standing(f"kingdom_{name}", picture, 1, scale)
    for kind, levels in BUILDINGS.items():
        for picture, tiles in sorted(set(levels.values())):
            yield standing(building(kind, picture), picture, tiles, 0.85 * tiles)
    for name, picture in OBJECTS.items():
        yield standing(name, picture, 1, 0.5 if picture.startswith("monsters/") else 0.8)
    yield standing("kingdom_unknown", "scenery/sp_flag_red")
    yield node("kingdom_selection_highlight", component("KingdomSelectionHighlight"), children=[
        node("p_selection_highlight", component("SpriteRenderer", sprite="skin/sp_toggle_off", drawMode=1, sortingOrder=-5,
                                                size=[1, 1]), position=[TILE / 2, 0, TILE / 2], rotation=FLAT, scale=TILE)])
    yield node("kingdom_banner", component("MapBanner", text="p_text"), children=[text("p_text", [0.5, 0, 0.5])])


def building(kind, picture):
    return f"kingdom_{kind}_{picture.rsplit('/', 1)[1].removeprefix('sp_')}"


def write_lists(out):
    out.asset(f"{FOLDER}/master_tileset.json", {
        "CHUNKS": {"CHUNKS_X": CHUNKS, "CHUNKS_Y": CHUNKS}, "BLOCKS": {"BLOCKS_X": BLOCKS, "BLOCKS_Y": BLOCKS},
        "TILES": {"TILES_X": TILES, "TILES_Y": TILES}, "UNITS": {"UNITS_X": TILE, "UNITS_Y": TILE},
        "TILESET": [{"PREFAB": f"kingdom_{name}", "TILE_TYPE": kind, "ID": number, "SIZE_X": 1, "SIZE_Y": 1}
                    for number, (name, kind, _, _) in TERRAIN.items()],
        "GROUND": "kingdom_ground"})
    out.asset(f"{FOLDER}/server_tileset.json", [
        {"Type": kind, "Level": level, "Prefab": building(kind, picture), "SizeX": tiles, "SizeY": tiles}
        for kind, levels in BUILDINGS.items() for level, (picture, tiles) in levels.items()])
    out.asset(f"{FOLDER}/server_banner.json", [{"Type": kind, "Prefab": "kingdom_banner"} for kind in (4, 5, 6, 7)])


def terrain():
    """Woods, lakes and mountains: {(x, y): terrain tile}."""
    chance = random.Random(7)
    tiles = {}

    def spread(count, radii, density, kinds):
        for _ in range(count):
            x, y, radius = chance.randrange(SIDE), chance.randrange(SIDE), chance.randint(*radii)
            for dx in range(-radius, radius + 1):
                for dy in range(-radius, radius + 1):
                    near = dx * dx + dy * dy <= radius * radius + chance.randint(-radius, radius)
                    if near and chance.random() < density and 0 <= x + dx < SIDE and 0 <= y + dy < SIDE:
                        tiles[x + dx, y + dy] = chance.choice(kinds)

    spread(2600, (2, 5), 0.45, [1, 1, 2, 3, 4])
    spread(700, (1, 3), 0.5, [6, 6, 7, 8])
    spread(420, (2, 4), 1, [5])
    for x in range(800, 900):
        for y in range(800, 900):
            tiles.pop((x, y), None)
            if chance.random() < 0.08:
                tiles[x, y] = 9
    return tiles


def write_blocks(out):
    tiles = terrain()
    for bx in range(SIDE // TILES):
        for by in range(SIDE // TILES):
            ids = [tiles.get((x, y), 0) for x in range(bx * TILES, (bx + 1) * TILES) for y in range(by * TILES, (by + 1) * TILES)]
            header = struct.pack("<4i", 16, len(ids), 16 + 2 * len(ids), 0)
            out.asset(f"{FOLDER}/x{bx}_y{by}.bytes", header + struct.pack(f"<{len(ids)}h", *ids))


def generate(out):
    for template in templates():
        out.asset(f"{FOLDER}/{template['name']}.prefab", template)
    write_lists(out)
    write_blocks(out)
