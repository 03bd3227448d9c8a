"""Makes the templates of all that stands on the kingdom map, and the lists that say which stands for what."""
from layout import (BLACK_EARTH, BLOCKS, CHUNKS, MINI_WONDERS, SIDE, TERRAIN, THRONE, TILE, TILES, TOWERS,
                    TRADE_POSTS, WATER)
from parts import (BORDERS, FLAT, FOLDER, GROUND, HIGHLIGHT, LAKES, VIEW, Signs, atlas_of, material, middle,
                   picture, quads, shape, standing, write)
from templates import component, node

UI_LAYER, MARCH_LAYER = 5, 9

# Model -> tiles of its side, besides the terrain's.
BUILDINGS = {"village": 2, "town": 2, "capital": 2, "throne": 4, "throne_tower": 3, "mini_wonder": 3,
             "trade_hub": 3,
             "rebel_camp": 2, "super_mine": 2, "fortress": 2, "fortress_damaged": 2, "portal": 2,
             "gold_mine": 1, "ammo_mine": 1, "energy_mine": 1, "material_mine": 1}
# Models that the map shares with the city.
BORROWED = {"camp": "model_camp", "chest": "model_chest", "tower": "model_watchtower",
            "hospital": "model_hospital",
            "flag": "model_flag"}

# What the server places without naming a row of a table: tile type -> level -> model.
SERVER_TILES = {4: {level: "village" if level < 10 else "town" if level < 20 else "capital"
                    for level in range(61)},
                5: {0: "camp"}, 12: {0: "throne"},
                13: {tower: "throne_tower" for tower in range(len(TOWERS) + 1)},
                10001: {0: "chest"}, 10002: {0: "treasure_guard"}}

# The table block_tile: Id -> model, name, description.
BLOCK_TILES = {
    "derelict_vault": ("gold_mine", "Derelict treasury", "Somebody left gold behind here."),
    "derelict_ammo_plant": ("ammo_mine", "Derelict ammunition plant", "Its stores are still full."),
    "derelict_energy_plant": ("energy_mine", "Derelict energy plant", "The generators have power left."),
    "derelict_material_plant": ("material_mine", "Derelict material plant",
                                "Building material for whoever takes it."),
    "rebel_camp": ("rebel_camp", "Rebel camp", "Its leaders yield only to a rally."),
    "trade_hub": ("trade_hub", "Trading hub", "Caravans from all over the kingdom meet here."),
    "mini_wonder": ("mini_wonder", "Shrine", "The alliance that holds it has its blessing."),
    "kingdom_war_throne": ("throne", "Throne", "The alliance that holds it for 4 hours without losing it rules the kingdom."),
    **{f"kingdom_war_tower_{number}": ("throne_tower", f"{side} tower",
                                       "It fires at whoever holds the throne without it.")
       for number, side in enumerate(["South", "East", "North", "West"], start=1)},
    "super_mine": ("super_mine", "Super mine", "Rich enough for a whole alliance."),
    "alliance_fortress": ("fortress", "Alliance HQ", "The heart of an alliance's territory."),
    "alliance_tower": ("tower", "Alliance tower", "It widens an alliance's territory."),
    "alliance_portal": ("portal", "Alliance portal", "A mighty boss can be summoned through it."),
    "alliance_hospital": ("hospital", "Alliance hospital",
                          "It takes the wounded for whom a city has no bed."),
}

# The column Model of npc_monster -> figure, its scale.
MONSTERS = {"direwolf": ("direwolf", 3), "grafit": ("boar", 2.8), "vulture": ("vulture", 2.5),
            "tiger": ("tiger", 2.8),
            "woolymammoth": ("mammoth", 2.6), "carnotaurus": ("carnotaurus", 2.6)}


def tiles_of(model):
    return BUILDINGS.get(model, 1)


def window_picture(model):
    return f"sp_tile_{model}" if atlas_of(model) == "map" else f"sp_map_{model}"


def write_sprites(out):
    def sprite(source, size, foot, *below):
        return {"size": size, "pixelsPerUnit": size, "pivot": [0.5, foot],
                "layers": [*below, {"picture": source}]}

    shadow = {"ellipse": [40, 26, 156, 66], "fill": "#12300C50", "soft": 24}
    models = BUILDINGS | {name: side for name, (_, _, side) in TERRAIN.items()}
    sprites = {**{name: sprite(f"model_map_{name}", 64 + 160 * side, 0.3) for name, side in models.items()},
               **{name: sprite(source, 224, 0.26, shadow) for name, source in BORROWED.items()}}
    for atlas in ("map", "alliance_sites"):
        out.sprites(atlas, {"sprites": {f"sp_map_{name}": description for name, description in sprites.items()
                                        if atlas_of(name) == atlas}})
    # For windows, which are also opened in the city: the atlas of the map is large.
    out.sprites("tile_pictures", {"sprites": {
        window_picture(name): sprite(f"model_map_{name}", min(sprites[name]["size"], 320), 0.3)
        for name in sorted({model for model, _, _ in BLOCK_TILES.values()}) if atlas_of(name) == "map"}})


def root():
    lens = {"orthographic": True, "orthographicSize": 34, "near": 1, "far": 260,
            "towardsSun": [-0.75, 0.95, -0.2]}
    land = 0xFFFFFFFF & ~(1 << UI_LAYER | 1 << MARCH_LAYER | 1 << 18)
    marches = node("p_march_camera", component("Camera", **lens, layers=1 << MARCH_LAYER, depth=0.5,
                                               clear=False))
    return node("grid_map_system",
                component("KingdomCamera", mainCamera="p_main_camera", marchCamera="p_march_camera",
                          minSize=22, maxSize=45,
                          normalSize=34, sizeBuffer=5),
                children=[node("p_main_camera", component("Camera", **lens, layers=land,
                                                          background="#7AAC4A"),
                               position=[0, 70, 0], rotation=VIEW, children=[marches])])


def write_ground(out):
    def corners(low, high, alpha=1):
        """The grass repeats every 125 units, a whole number of times in a kingdom."""
        return [[x, 0, z, x / 125, z / 125, alpha] for x, z in ((low, low), (low, high), (high, high),
                                                                (high, low))]

    low, high = TILE * BLACK_EARTH.start, TILE * BLACK_EARTH.stop
    inner, outer = corners(low + 3, high - 3), corners(low - 5, high + 5, 0)
    fringe = [corner for i in range(4) for corner in (inner[i], outer[i], outer[i - 1], inner[i - 1])]
    out.asset(f"{FOLDER}/kingdom_grass.mesh", quads(*corners(0, TILE * SIDE)))
    out.asset(f"{FOLDER}/kingdom_black_earth.mesh", quads(*inner, *fringe))
    out.asset(f"{FOLDER}/kingdom_grass_look.mat", material("sp_ground_kingdom"))
    out.asset(f"{FOLDER}/kingdom_black_earth_look.mat", material("sp_ground_black_earth"))
    write(out, node("kingdom_ground", children=[shape("grass", "kingdom_grass", "kingdom_grass_look",
                                                      GROUND - 1),
                                                shape("black_earth", "kingdom_black_earth",
                                                      "kingdom_black_earth_look", GROUND)]))


def frame(name, color):
    """The outline of one tile."""
    return node(name, children=[picture("p_sprite", "map/sp_map_tile_frame", HIGHLIGHT, color,
                                        position=middle(1), rotation=FLAT, scale=TILE)])


def marks():
    yield node("kingdom_selection_highlight", component("KingdomSelectionHighlight"),
               children=[frame("p_selection_highlight", "#FFFFFF")])
    yield node("kingdom_unknown", component("KingdomMapUnknownTile", coin="p_coin", border="p_border"),
               children=[standing("flag", 1, "p_coin"), frame("p_border", "#FFFFFF")])
    # What the player drags to the place of a city or a building; the code fills it.
    yield node("highlight_teleport", children=[node("tiles"), node("city")])
    yield node("tile_square_1", children=[picture("square", "map/sp_map_tile_square", HIGHLIGHT + 1,
                                                  position=middle(1, 0.1), rotation=FLAT, scale=TILE)])
    signs = Signs(0.08)
    yield node("kingdom_rebel_bubble", children=[node(
        "over_camp", component("Animation", clips=["kingdom_bubble_bob"], playAutomatically=True),
        position=middle(2, 14), rotation=VIEW,
        children=[node("bubble", children=[signs.image("back", "skin/sp_bubble_round", (0, 0), (64, 72)),
                                           signs.image("icon", "icons/sp_icon_map_swords", (0, 5), 38,
                                                       2)])])])


def write_borders(out):
    def band(name, width, *components, **fields):
        return node(name, component("MeshFilter"),
                    component("MeshRenderer", material="kingdom_border_look", sortingOrder=BORDERS),
                    component("ZoneBorderMesh", borderWidth=width, meshFilter=".", meshRenderer=".",
                              **fields), *components)

    out.asset(f"{FOLDER}/kingdom_border_look.mat", {"properties": {"_MainTex": "sp_ground_border_band"}})
    out.asset(f"{FOLDER}/kingdom_border_wave.anim", {"length": 4, "loop": True, "curves": [
        {"property": "scale", "ease": "OutQuad",
         "keys": [[0, [0.15, 1, 0.15]], [3.2, [1, 1, 1]], [4, [1, 1, 1]]]}]})
    write(out, band("kingdom_fortress_border", 2),
          band("kingdom_fortress_border_dynamic", 1.2, component("Animation", clips=["kingdom_border_wave"]),
               animation="."))


def figure(name):
    kind, scale = MONSTERS[name]
    return node("figure", component("MonsterAnimEvent"), model=f"npc_{kind}", position=middle(1), scale=scale)


def building(model, name):
    if model == "treasure_guard":  # comes out of the ground where a march digs
        return node(name, children=[figure("direwolf")])
    if model == "fortress":
        signs = Signs(0.065)
        symbol = node("p_alliance_symbol", component(
            "PVPAllianceSymbol", imageFlag="p_alliance_banner_background",
                                                     imagePattern="p_alliance_banner_foreground"),
                      position=middle(2, 21), rotation=VIEW,
                      children=[signs.image("p_alliance_banner_background", None, (0, 0), 64),
                                signs.image("p_alliance_banner_foreground", None, (0, 0), 64, 2)])
        return node(name, component("AllianceFortressMediator", good="p_good", bad="p_bad",
                                    symbol="p_alliance_symbol"),
                    children=[standing(model, 2, "p_good"),
                              standing("fortress_damaged", 2, "p_bad", active=False), symbol])
    if model == "portal":
        # A monster's template stands in the middle of one tile. This one is moved towards the camera, so that
        # the portal's picture hides no part of it.
        boss = node("p_monster", component("ModelPreview", m_Layer="Default", m_StartOffset=0),
                    position=[-2, 2.5, -2], scale=1.4)
        return node(name, component("AlliancePortalMediator", preview="p_monster"),
                    children=[standing(model, 2), boss])
    if model == "throne_tower":  # it has to fit under a city's shield
        return node(name, children=[standing(model, 2.1, position=middle(2.2))])
    return node(name, children=[standing(model, tiles_of(model))])


def write_lists(out):
    out.asset(f"{FOLDER}/master_tileset.json", {
        "CHUNKS": {"CHUNKS_X": CHUNKS, "CHUNKS_Y": CHUNKS},
        "BLOCKS": {"BLOCKS_X": BLOCKS, "BLOCKS_Y": BLOCKS},
        "TILES": {"TILES_X": TILES, "TILES_Y": TILES}, "UNITS": {"UNITS_X": TILE, "UNITS_Y": TILE},
        "TILESET": [{"PREFAB": f"kingdom_{name}", "TILE_TYPE": kind, "ID": number, "SIZE_X": side,
                     "SIZE_Y": side}
                    for name, (number, kind, side) in TERRAIN.items()],
        "GROUND": "kingdom_ground"})
    out.asset(f"{FOLDER}/server_tileset.json", [
        {"Type": kind, "Level": level, "Prefab": f"kingdom_{model}", "SizeX": tiles_of(model),
         "SizeY": tiles_of(model)}
        for kind, levels in SERVER_TILES.items() for level, model in levels.items()])


def write_rows(out):
    out.rows("block_tile", [{"Id": tile, "TileName": f"={name}", "TileDescription": f"={description}",
                             "Image": window_picture(model),
                             "Prefab": tile, "Radius": tiles_of(model)}
                             for tile, (model, name, description) in BLOCK_TILES.items()])
    out.rows("throne_site", [{"Id": f"site_{tower}", "Tower": tower, "X": x, "Y": y}
                             for tower, (x, y) in enumerate([THRONE, *TOWERS])])
    out.rows("trading_post_config", [
        {"Id": f"trading_post_{i}", "CoordinateX": x, "CoordinateY": y, "ImageConfig": "trade_hub",
         "MonsterInit": f"trading_post_monster_{min(i, 3)}",
         "MinRound": 3, "WinKillRate": 0.5,
         "FirstKillReward": {"itemlist/item_chest_treasure": min(i, 3),
                             "itemlist/item_training_speedup_3h": 2, "itemlist/item_alliancetele": 1}}
                             for i, (x, y) in enumerate(TRADE_POSTS, start=1)])
    out.rows("mini_wonder_config", [
        {"Id": f"mini_wonder_{i}", "CoordinateX": x, "CoordinateY": y, "ImageConfig": "mini_wonder",
         "Level": 1 + i // 3,
         "Benefit": ["benefits/alliance_help_time:5", f"benefits/alliance_building_speedup_save:{2 + i // 3}"]}
        for i, (x, y) in enumerate(MINI_WONDERS, start=1)])


def generate(out):
    write_sprites(out)
    write_ground(out)
    write_borders(out)
    out.asset(f"{FOLDER}/kingdom_bubble_bob.anim", {"length": 1.2, "loop": True, "curves": [
        {"target": "bubble", "property": "position",
         "keys": [[0, [0, 0, 0]], [0.6, [0, 0.6, 0]], [1.2, [0, 0, 0]]]}]})
    write(out, root(), *marks())
    write(out, *(node(f"kingdom_{name}", children=[standing(name, side, order=LAKES if kind == WATER else 0)])
                 for name, (_, kind, side) in TERRAIN.items()))
    models = sorted({model for levels in SERVER_TILES.values() for model in levels.values()})
    write(out, *(building(model, f"kingdom_{model}") for model in models))
    write(out, *(building(model, tile) for tile, (model, _, _) in BLOCK_TILES.items()))
    write(out, *(node(f"monster_{name}", children=[figure(name)]) for name in MONSTERS))
    write_lists(out)
    write_rows(out)
