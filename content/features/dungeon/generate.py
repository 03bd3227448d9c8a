"""Writes what the mazes look like: their pieces, floors, fog and light, and the two themes."""
import math

import effects
import furniture
import pictures
import pieces
from furniture import box_collider
from pieces import CAVE, LABORATORY, solid
from shapes import ALTITUDE, AZIMUTH, FIELD_OF_VIEW, FOREGROUND
from templates import component, node

TILES = "Prefab/BeastDungeon/Tiles"
RADIUS = 240  # the camera's distance while the squad walks
FOG_HEIGHT = 3.5
SLAB_FLOORS = {"cave": ((.36, .325, .30), (.13, .115, .11)), "lab": ((.27, .34, .39), (.09, .13, .17))}


def generate(out):
    for look in (CAVE, LABORATORY):
        made = [*pieces.walls(look), *pieces.decorations(look), *furniture.treasure_doors(look),
                furniture.switch(look),
                furniture.platform(look)]
        for template, meshes in made:
            _tile(out, template, meshes)
    for name, size in (("dungeon_chest_small", .8), ("dungeon_chest_big", 1.25)):
        _tile(out, *furniture.chest(name, size))
    _tile(out, furniture.room_trigger(), {})
    for name, clip in furniture.clips():
        out.asset(f"{TILES}/{name}.anim", clip)
    out.asset(f"{TILES}/dungeon_ray_mesh.mesh", effects.ray())
    for folder, template in effects.effects():
        out.asset(f"{folder}/{template['name']}.prefab", template)
    _wall_feet(out)
    _materials(out)
    _grounds(out)
    _fog(out)
    out.asset("Prefab/Dungeon/beast_dungeon_system.prefab", _system())
    out.asset("TextAsset/Dungeon/dungeon_tile_assets.json", _theme(CAVE))
    out.asset("TextAsset/Dungeon/laboratory_tile_assets.json", _theme(LABORATORY))


def _tile(out, template, meshes):
    out.asset(f"{TILES}/{template['name']}.prefab", template)
    for name, shape in meshes.items():
        out.asset(f"{TILES}/{name}_mesh.mesh", shape.asset())


# Soft shadows at the feet of walls: for each set of walls around a cell, or for a corner alone.

UP, LEFT, DOWN, RIGHT, CORNER = 1, 2, 4, 8, 16
EDGES = [UP, LEFT, DOWN, RIGHT, UP | LEFT, DOWN | LEFT, UP | RIGHT, DOWN | RIGHT]
CORNERS = [CORNER | sides for sides in EDGES[4:]]


def _wall_feet(out):
    reach = 4.5

    def shade(sides, x, z):
        gaps = [gap for side, gap in ((UP, 5 - z), (DOWN, z + 5), (LEFT, x + 5), (RIGHT, 5 - x))
                if sides & side]
        near = math.hypot(*gaps) if sides & CORNER else min(gaps)
        return round(.62 * max(1 - near / reach, 0) ** 1.5, 3)

    def places(is_at_start, is_at_end):
        """Close to each other near a wall, where the shadow changes."""
        near = [5 - reach * step / 3 for step in range(4)]
        return sorted({-5, 5, *(near if is_at_end else ()), *(-place for place in near if is_at_start)})

    for sides in EDGES + CORNERS:
        # The renderer takes every vertex anew in each frame: there are none where no shadow begins or changes.
        columns = places(sides & LEFT, sides & RIGHT)
        rows = places(sides & DOWN, sides & UP)
        vertices, triangles = {}, []
        for low, high in zip(rows, rows[1:]):
            for left, right in zip(columns, columns[1:]):
                corners = [(left, low), (left, high), (right, high), (right, low)]
                if any(shade(sides, *corner) for corner in corners):
                    a, b, c, d = (vertices.setdefault(corner, len(vertices)) for corner in corners)
                    triangles += [a, b, c, a, c, d]
        vertices = [[x, .1, z, 0, 0, shade(sides, x, z)] for x, z in vertices]
        name = f"dungeon_wall_foot_{sides}"
        out.asset(f"{TILES}/{name}_mesh.mesh", {"vertices": vertices, "triangles": triangles})
        out.asset(f"{TILES}/{name}.prefab", node(
            name, component("MeshFilter", mesh=f"{name}_mesh"),
            component("MeshRenderer", material="dungeon_shadow", sortingOrder=-10)))


def _materials(out):
    def material(name, **description):
        out.asset(f"{TILES}/{name}.mat", description)

    material("dungeon_light", blend="Additive")
    material("dungeon_spark", blend="Additive", properties={"_MainTex": "dungeon_spark_picture"})
    out.asset(f"{TILES}/dungeon_spark_picture.png", pictures.dot())
    material("dungeon_shadow", properties={"_Color": [.02, .02, .04, 1]})
    material("cave_ray", blend="Additive", properties={"_Color": [1, .85, .55, .8]})
    material("lab_ray", blend="Additive", properties={"_Color": [.5, .95, 1, .8]})
    material("DungeonSkillHighLight", blend="Additive", properties={"_Color": [1, .75, .25, .45]})


def _grounds(out):
    out.asset(f"{TILES}/dungeon_square.mesh", {
        "vertices": [[-.5, 0, -.5, 0, 0], [-.5, 0, .5, 0, 1], [.5, 0, .5, 1, 1], [.5, 0, -.5, 1, 0]],
        "triangles": [0, 1, 2, 0, 2, 3]})
    for prefix, (stone, seam) in SLAB_FLOORS.items():
        out.asset(f"{TILES}/{prefix}_floor_picture.png", pictures.slabs(stone, seam, len(prefix)))
        out.asset(f"{TILES}/{prefix}_floor.mat",
                  {"repeat": True, "properties": {"_MainTex": f"{prefix}_floor_picture"}})
        plane = node("p_center", component("MeshFilter", mesh="dungeon_square"),
                     component("MeshRenderer", material=f"{prefix}_floor", sortingOrder=-20),
                     component("BeastDungeonMarker"),
                     box_collider([0, -.5, 0], [1, 1, 1]))
        out.asset(f"{TILES}/{prefix}_terrain.prefab", node(
            f"{prefix}_terrain", component("DungeonGround", textureSize=40), position=[-5, 0, -5],
            children=[node("p_scale_root", children=[plane])]))


def _fog(out):
    """The plane lies with its corner at the origin, so that the scene can stretch it over the maze. Around it
    eight squares show the mask's first corner, which is never clear."""
    out.asset("Prefab/Dungeon/fog_of_war_32x32.png", pictures.fog_patterns())
    out.asset("Prefab/Dungeon/dungeon_fog.mat",
              {"shader": "Fog", "properties": {"_Color": [.035, .04, .075, .97]}})
    out.asset("Prefab/Dungeon/dungeon_blur.mat", {"shader": "Blur"})
    squares = [(x, z) for x in (-1, 0, 1) for z in (-1, 0, 1)]
    out.asset("Prefab/Dungeon/dungeon_fog_plane.mesh", {
        "vertices": [[x + dx, 0, z + dz, *((dx, dz) if x == z == 0 else (0, 0))] for x, z in squares
                     for dx, dz in ((0, 0), (0, 1), (1, 1), (1, 0))],
        "triangles": [4 * n + corner for n in range(9) for corner in (0, 1, 2, 0, 2, 3)]})
    out.asset("Prefab/Dungeon/dungeon_fog_of_war.prefab", node(
        "dungeon_fog_of_war", component("MeshFilter", mesh="dungeon_fog_plane"),
        component("MeshRenderer", material="dungeon_fog", sortingLayer=FOREGROUND),
        component("MaterialHolder", materials=["dungeon_blur"])))


def _system():
    azimuth, altitude = math.radians(AZIMUTH), math.radians(ALTITUDE)
    eye = [RADIUS * math.cos(altitude) * math.sin(azimuth), RADIUS * math.sin(altitude),
           RADIUS * math.cos(altitude) * math.cos(azimuth)]
    camera = node("p_camera",
                  component("Camera", orthographic=False, fieldOfView=FIELD_OF_VIEW, near=20, far=420,
                            layers=1, background="#090A13"),
                  component("BeastDungeonCamera", updateCameraPosition=True,
                            spherical={"radius": RADIUS, "azimuth": AZIMUTH, "altitude": ALTITUDE}),
                  position=[round(value, 2) for value in eye], rotation=[ALTITUDE, AZIMUTH - 180, 0])
    return node("beast_dungeon_system", children=[camera])


def _theme(look):
    p = look.prefix

    def piece(along_x, along_z=None, ratio=1, size=(1, 1)):
        return {"name": [f"{p}_{along_x}", f"{p}_{along_z or along_x}"], "ratio": ratio, "x": size[0],
                "y": size[1]}

    walls = [piece("wall_0", ratio=4), piece("wall_1", ratio=4), piece("wall_2", ratio=4),
             piece("wall_moss", ratio=2),
             piece("wall_torch_x", "wall_torch_z", ratio=2), piece("wall_long_x", "wall_long_z", size=(1, 2))]
    at_walls = [piece("rubble", ratio=3), piece("spikes", ratio=3), piece("crates", ratio=2),
                piece("barrels", ratio=2),
                piece("mushrooms", ratio=2)]
    inside = [piece("rubble", ratio=2), piece("mushrooms", ratio=2), piece("bones", ratio=2)]
    return {"terrain": f"{p}_terrain", "fogHeight": FOG_HEIGHT, "godLightRatio": .35,
            "godLights": [{"name": f"{p}_god_light", "ratio": 1}],
            "drain": [f"{p}_grate_x", f"{p}_grate_z"],
            "assets": {"1": [walls], "8": [at_walls, inside]},
            "border": {str(sides): f"dungeon_wall_foot_{sides}" for sides in EDGES + CORNERS},
            "smallBox": "dungeon_chest_small", "bigBox": "dungeon_chest_big",
            "entrance": f"{p}_platform", "entranceAnimation": "dungeon_floor_open",
            "beastLight": f"{p}_beast_light",
            "treasureDoorAnimation": "dungeon_gate_open", "treasureDoorL": [f"{p}_jamb"] * 2,
            "treasureDoorR": [f"{p}_jamb"] * 2, "treasureDoorC": [[f"{p}_gate_x"], [f"{p}_gate_z"]],
            "ruinedWalls": [f"{p}_ruin_0", f"{p}_ruin_1"], "gear": f"{p}_switch"}
