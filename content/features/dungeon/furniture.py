"""Doors, chests, switches and the ways between the floors, with the components that make them work."""
from pieces import WALL, glow, solid
from shapes import Solid, shade
from templates import component, node

GOLD, IRON = "#e8b64a", "#4b4f5c"


def box_collider(center, size, **more):
    return component("BoxCollider", center=center, size=size, **more)


# Treasure doors: a jamb at each side, and a gate that sinks into the ground.

def jamb(look):
    shape = Solid(5)
    shape.box((-5, 0, -5), (5, WALL + 1.2, 5), shade(look.stone, .9), shade(look.light, 1), bevel=.6,
              sides="xzy")
    for height in (1.2, WALL - .8):
        shape.box((-5.3, height, -5.3), (5, height + .8, 5), GOLD, bevel=.15, sides="xzy")
    shape.lathe((0, WALL + 1.2, 0), [(1.6, 0), (1.9, .6), (1.3, 2), (0, 2.6)], GOLD, 8)
    return shape


def gate(look, along):
    shape = Solid(6, changes_shape=True)
    for n in range(4):
        at = -3.75 + 2.5 * n
        x, z = (at, 0) if along == "x" else (0, at)
        shape.box((x - .6, -1, z - .6), (x + .6, WALL - .6, z + .6), IRON, shade(IRON, 1.5), sides="xzy")
        shape.lathe((x, WALL - .6, z), [(.6, 0), (0, 1.4)], GOLD, 6)
    for height in (1.4, 4.2):
        low, high = ((-5, -.8), (5, .8)) if along == "x" else ((-.8, -5), (.8, 5))
        shape.box((low[0], height, low[1]), (high[0], height + .7, high[1]), GOLD, bevel=.15, sides="xzy")
    return shape


def treasure_doors(look):
    p = look.prefix
    yield solid(f"{p}_jamb", f"{p}_jamb"), {f"{p}_jamb": jamb(look)}
    for along in "xz":
        name = f"{p}_gate_{along}"
        yield (node(name, component("Animation", clips=["dungeon_gate_open"]),
                    children=[solid("gate", name)]),
               {name: gate(look, along)})


# Chests

def _chest(size, is_open):
    shape = Solid(7)
    w, d, h = 3 * size, 2.1 * size, 1.9 * size
    shape.box((-w, 0, -d), (w, h, d), "#8a4f26", "#3a2214" if is_open else "#a8652f", sides="xzXZy")
    for x in (-w * .7, w * .7):
        shape.box((x - .25 * size, 0, -d - .12), (x + .25 * size, h, d), GOLD, sides="xzy")
    shape.box((-w - .1, h - .3 * size, -d - .15), (w, h + .02, -d + .2), GOLD, sides="xzy")
    if is_open:
        shape.box((-w, h, d), (w, h + 3.6 * size, d + .7), "#8a4f26", "#a8652f", sides="xzy")
        shape.box((-w + .4, h + .4, d - .1), (w - .4, h + 3.1 * size, d), "#5a3018", sides="xzy")
        for n in range(9):
            shape.lathe((shape.chance.uniform(-w, w) * .7, h - .4, shape.chance.uniform(-d, d) * .6),
                        [(.55 * size, 0), (.55 * size, .5), (0, .5)], "#ffd75e", 7)
    else:
        for n, (depth, height) in enumerate(((1, 0), (.86, .62), (.5, 1.05))):
            shape.box((-w, h + height * size - (.1 if n else 0), -d * depth),
                      (w, h + (height + .5) * size, d * depth), "#9c5c2b", "#b8723a", sides="xzy")
        shape.box((-.7 * size, h - .5 * size, -d - .35), (.7 * size, h + .7 * size, -d), "#ffe08a",
                  sides="xzy")
    return shape


def chest(name, size):
    closed, opened = f"{name}_closed", f"{name}_opened"
    height = 4 * size
    return (node(name, component("DungeonTreasureMediator"), component("DungeonTreasureEventTrigger"),
                 box_collider([0, height / 2, 0], [7 * size, height, 6 * size]),
                 children=[solid("p_normal", closed, children=[glow("#FFD06A44", 22 * size, [0, .15, 0],
                                                                    flat=True)]),
                           solid("p_spining", opened, active=False),
                           node("p_spin", active=False, children=[
                               glow("#FFE9A0C0", 16 * size, [0, 4 * size, 0])])]),
            {closed: _chest(size, False), opened: _chest(size, True)})


# Switches

def _switch(look, is_down):
    shape = Solid(8)
    shape.lathe((0, 0, 0), [(4.6, 0), (4.6, .5), (3.9, .9), (3.3, .9), (3.3, .2), (0, .2)], look.stone, 10)
    shape.lathe((0, .2, 0), [(3.1, 0), (3.1, .25 if is_down else 1.1), (0, .25 if is_down else 1.1)],
                "#4fae5a" if is_down else "#c8503c", 10)
    return shape


def switch(look):
    name = f"{look.prefix}_switch"
    return (node(name, component("DungeonGearMediator"), children=[
        solid("p_latform_inactive", f"{name}_up", children=[glow("#FF6A4A50", 22, [0, .3, 0], flat=True)]),
        solid("p_platform_active", f"{name}_down", active=False,
              children=[glow("#6AFF8A50", 22, [0, .3, 0], flat=True)]),
        node("p_collider", component("DungeonGearEventTrigger"),
             box_collider([0, 3, 0], [8, 6, 8], isTrigger=True))]),
        {f"{name}_up": _switch(look, False), f"{name}_down": _switch(look, True)})


# The way between the floors: a round shaft under two leaves that slide apart.

def _shaft(look):
    shape = Solid(9)
    shape.lathe((0, 0, 0), [(11.5, 0), (11.5, 1), (10.4, 1.5), (8.2, 1.5, look.trim), (8.2, .1, look.trim)],
                look.stone, 12)
    shape.lathe((0, .12, 0), [(8.3, 0), (0, 0)], "#0b0d14", 12)
    return shape


def _leaf(look, side):
    shape = Solid(9)
    for n in range(5):
        low, high = (-8 + 3.2 * n, -8 + 3.2 * (n + 1) - .2)
        reach = (64 - max(abs(low), abs(high)) ** 2) ** .5 if max(abs(low), abs(high)) < 8 else 3.2
        a, b = (0, reach) if side > 0 else (-reach, 0)
        shape.box((low, .3, a), (high, 1, b), look.wood, shade(look.wood, 1.3), sides="xzy")
    a, b = (0, .7) if side > 0 else (-.7, 0)
    shape.box((-8, .9, a), (8, 1.2, b), GOLD, sides="xzy")
    return shape


def platform(look):
    name = f"{look.prefix}_platform"
    ray = [node("ray", component("MeshFilter", mesh="dungeon_ray_mesh"),
                component("MeshRenderer", material="dungeon_light", sortingOrder=14), position=[0, 1, 0],
                scale=[1.4, 1, 1.4]), glow(look.glow + "A0", 34, [0, 1.3, 0], flat=True)]
    return (node(name, component("Animation", clips=["dungeon_floor_open"]),
                 component("DungeonPlatformMediator"),
                 children=[solid("shaft", f"{name}_shaft"), solid("leaf_1", f"{name}_leaf_1"),
                           solid("leaf_2", f"{name}_leaf_2"), node("p_vfx_ray_1", active=False, children=ray),
                           node("p_collider", component("DungeonPortalEventTrigger"),
                                box_collider([0, 2, 0], [20, 4, 20]))]),
            {f"{name}_shaft": _shaft(look), f"{name}_leaf_1": _leaf(look, 1),
             f"{name}_leaf_2": _leaf(look, -1)})


def clips():
    """Opening ways: the floor hides nothing below it, so gates vanish at the end, and leaves shrink into the
    rim."""
    yield "dungeon_gate_open", {"length": 1.2, "curves": [
        {"target": "gate", "property": "scale", "ease": "InOutQuad",
         "keys": [[0, [1, 1, 1]], [1.2, [1, .02, 1]]]},
        {"target": "gate", "property": "active", "keys": [[0, [1]], [1.19, [1]], [1.2, [0]]]}]}
    yield "dungeon_floor_open", {"length": 1.5, "curves": [
        {"target": f"leaf_{n}", "property": name, "ease": "InOutQuad", "keys": [[0, closed], [1.5, opened]]}
        for n, side in ((1, 1), (2, -1))
        for name, closed, opened in (("position", [0, 0, 0], [0, 0, 7.4 * side]),
                                     ("scale", [1, 1, 1], [1, 1, .08]))]}


def room_trigger():
    return node("dungeon_room_event_trigger", component("DungeonRoomEventTrigger"),
                box_collider([0, 5, 0], [80, 10, 80], isTrigger=True))
