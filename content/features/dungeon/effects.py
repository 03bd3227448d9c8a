"""Light, fire and smoke of the mazes."""
from pieces import glow
from shapes import FOREGROUND
from templates import component, node

FIRE, SMOKE, SPARK, AIM = ("#FFF2A0FF", "#F0501400"), ("#55504CC0", "#9A948C00"), (
    "#D8FFFAFF", "#18B8C400"), "#FF5A3AFF"


def particles(colors, sizes, lifetime, is_light=True, **fields):
    return node("particles", component(
        "ParticleSystem", startColor=colors[0], endColor=colors[1], startSize=sizes[0], endSize=sizes[1],
        lifetime=lifetime, scalingMode=1, sortingOrder=12,
        **({"material": "dungeon_spark"} if is_light else {}),
        **fields))


def _burst(colors, count, sizes, speed, lifetime, spread=90, fall=0, **more):
    return particles(colors, sizes, lifetime, burst=count, rate=0, duration=.1, speed=speed, spread=spread,
                     radius=1,
                     gravity=[0, -fall, 0], **more)


def effect(name, *children, seconds=-1):
    """One that lasts so many seconds goes back to its pool by itself."""
    return node(name, component("VisualEffect", autoPlay=True, autoDelete=seconds > 0, duration=seconds),
                children=children)


def _flames(places):
    return [node(f"flame_{n}", component(
        "ParticleSystem", loop=True, rate=16, lifetime=.8, speed=8, spread=10, radius=1.6, startSize=4.6,
        endSize=1,
        startColor="#FFE28AE0", endColor="#E8481000", material="dungeon_spark", scalingMode=1,
        sortingOrder=12),
        position=[x, .3, z]) for n, (x, z) in enumerate(places)] + [
            glow("#FF8A3A70", 26, [0, .15, 0], flat=True)]


def effects():
    across, along = [(-3, 0), (0, 0), (3, 0)], [(0, -3), (0, 0), (0, 3)]
    yield "Prefab/BeastDungeon/Tiles", node("vfx_dungeon_border_fire_horizional", children=_flames(across))
    yield "Prefab/BeastDungeon/Tiles", node("vfx_dungeon_border_fire_vertical", children=_flames(along))
    yield "Prefab/BeastDungeon/Tiles", node("vfx_dungeon_border_fire_cross", children=_flames(across + along))
    folder = "Prefab/VFX/Dungeon"
    yield folder, effect("vfx_dungeon_beast_flash", _burst(SPARK, 26, (5, 1), 26, .5, fall=20),
                         glow("#C8FFF6C0", 30, [0, 4, 0]), seconds=.8)
    yield folder, effect("vfx_dungeon_explode", _burst(SMOKE, 14, (9, 18), 16, 1, is_light=False),
                         _burst(FIRE, 30, (14, 3), 30, .6, fall=30), glow("#FFC060C0", 60, [0, 5, 0]),
                         seconds=1.1)
    above_fog = {"sortingLayer": FOREGROUND, "sortingOrder": 1}
    yield folder, node("vfx_dungeon_beast_base_aim_at",
                       component("RotateThis", rotationSpeedX=0, rotationSpeedY=60, isPlay=True), children=[
        node("ring", component("SpriteRenderer", sprite="dungeon_art/sp_dungeon_aim", color=AIM, **above_fog),
             rotation=[90, 0, 0], scale=26, position=[0, 1, 0]),
             glow("#FF5A3A70", 30, [0, .6, 0], flat=True, **above_fog)])
    yield folder, effect("vfx_minimap_highlight_1",
                         glow("#FFD860FF", 180, [0, .4, 0], flat=True, sortingOrder=0),
                         _burst(FIRE, 20, (12, 3), 40, 1.2), seconds=5)
    for look, color in (("cave", "#FFDf9A38"), ("lab", "#8AF4FF38")):
        yield folder, node(f"{look}_god_light", children=[
            node("ray", component("MeshFilter", mesh="dungeon_ray_mesh"),
                 component("MeshRenderer", material=f"{look}_ray", sortingOrder=14), scale=[2.2, 1.4, 2.2]),
            glow(color[:7] + "50", 64, [0, .15, 0], flat=True)])
        # What the squad's leader carries: it lights the floor around him.
        yield folder, node(f"{look}_beast_light", children=[glow(color[:7] + "58", 110, [0, .2, 0],
                                                                 flat=True)])


def ray():
    """A shaft of light that fades towards both ends: four crossed sheets."""
    vertices, triangles = [], []
    for x, z in ((1, 0), (0, 1), (.7, .7), (.7, -.7)):
        first = len(vertices)
        for height, width, alpha in ((0, 6.5, 0), (9, 5, .16), (26, 3.2, 0)):
            for side, share in ((-1, 0), (0, 1), (1, 0)):
                vertices.append([side * width * x, height, side * width * z, .5 + side / 2, height / 26,
                                 alpha * share])
        for row in range(2):
            for column in range(2):
                a = first + 3 * row + column
                triangles += [a, a + 3, a + 4, a, a + 4, a + 1]
    return {"vertices": vertices, "triangles": triangles}
