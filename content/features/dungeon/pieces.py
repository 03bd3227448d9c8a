"""What walls, floors and rooms of the mazes are built of. Sizes are those of the scene, where a cell is 10
wide.

The camera looks from low x and low z, so stones have no other sides. A piece of two cells begins in the
middle of its first one and goes on along x, or along z.
"""
from typing import NamedTuple

from shapes import Solid, shade
from templates import component, node

WALL = 6.6  # the height of walls


class Look(NamedTuple):
    """The style of a theme."""
    prefix: str
    stone: str
    light: str  # of stones' upper sides
    trim: str
    wood: str
    glow: str  # fire in the cave, lamps in the laboratory
    flame: tuple
    green: str


CAVE = Look("cave", "#7b7069", "#a79a8d", "#5c5049", "#7a5234", "#FFB347", ("#FFF0A0FF", "#F0501400"),
            "#6f9a4a")
LABORATORY = Look("lab", "#5d7480", "#93aeb8", "#3d4f5c", "#4d6472", "#5FF0E0", ("#D8FFFAFF", "#18B8C400"),
                  "#4ad0a0")


def solid(name, mesh, *more, **settings):
    return node(name, component("MeshFilter", mesh=f"{mesh}_mesh"), component("MeshRenderer"), *more,
                **settings)


def glow(color, size, position, flat=False, order=12, **renderer):
    """A soft light; a flat one lies on the floor, below all figures."""
    turn = {"rotation": [90, 0, 0]} if flat else {"rotation": [45, 45, 0]}
    return node("light", component("SpriteRenderer", sprite="skin/sp_glow", color=color,
                                   material="dungeon_light",
                                   **{"sortingOrder": -6 if flat else order, **renderer}),
                position=position, scale=size, **turn)


def flame(look, position, size=1.0):
    return node("flame", component(
        "ParticleSystem", loop=True, rate=14, lifetime=.55, speed=5 * size, spread=12, radius=.4 * size,
        startSize=2.6 * size, endSize=.5 * size, startColor=look.flame[0], endColor=look.flame[1],
        material="dungeon_spark", scalingMode=1, sortingOrder=10), position=position)


# Walls

def _stones(shape, look, side, height=WALL):
    """What is seen of a wall from one side: stones standing out of its core."""
    core = height - .9
    shape.box((-5, 0, -5), (5, core, 5), shade(look.stone, .72), sides=side)
    rows = 3
    step = core / rows
    for row in range(rows):
        at = -7.2 if row % 2 else -5
        while at < 4.7:
            width = shape.chance.uniform(3.6, 5.2)
            a, b = max(at, -5) + .12, min(at + width, 5) - .12
            out = -5 - shape.chance.uniform(.12, .5)
            color = shade(look.stone, shape.chance.uniform(.84, 1.14))
            bottom, top = row * step + .08, (row + 1) * step - .1
            if b - a > .8:
                low, high = ((a, out), (b, -5)) if side == "z" else ((out, a), (-5, b))
                shape.box((low[0], bottom, low[1]), (high[0], top, high[1]), color, sides="xzy")
            at += width


def _slabs(shape, look, cells=(1, 1), height=WALL):
    """The top of a wall: four slabs on each cell, with dark joints between them."""
    shape.box((-5, 0, -5), (10 * cells[0] - 5, height - .95, 10 * cells[1] - 5), look.trim,
              shade(look.stone, .72), sides="y")
    for i in range(2 * cells[0]):
        for j in range(2 * cells[1]):
            x, z = 5 * i - 5, 5 * j - 5
            lift = shape.chance.uniform(-.15, .2)
            shape.box((x - .2 * (i == 0), height - .95, z - .2 * (j == 0)),
                      (x + 4.68, height + lift, z + 4.68),
                      shade(look.light, shape.chance.uniform(.84, .92)),
                      shade(look.light, shape.chance.uniform(.92, 1.08)),
                      bevel=.35, sides="x" * (i == 0) + "z" * (j == 0) + "y")


def wall_top(look, seed, cells=(1, 1)):
    shape = Solid(seed)
    _slabs(shape, look, cells)
    return shape


def wall_side(look, seed, side):
    shape = Solid(seed)
    _stones(shape, look, side)
    return shape


def ruin(look, seed):
    shape = Solid(seed)
    for side in "xz":
        _stones(shape, look, side, WALL * .55)
    _slabs(shape, look, height=WALL * .55)
    return shape


def _moss(shape, look):
    for _ in range(5):
        x, z = shape.chance.uniform(-4, 4), shape.chance.uniform(-4, 4)
        shape.lathe((x, WALL - .1, z), [(1.5, 0), (1.1, .5), (0, .8)],
                    shade(look.green, shape.chance.uniform(.8, 1.2)),
                    sides=6, wobble=.3)


def _sconce(look, side):
    """A fire on the wall's side towards the camera, with its shine on the floor."""
    x, z = (0, -6.1) if side == "z" else (-6.1, 0)
    shape = Solid(3)
    shape.lathe((x, 2.6, z), [(.25, 0), (.7, .9), (.95, 1.3), (.7, 1.3, look.trim), (0, 1.3, look.trim)],
                look.trim, 6)
    shape.box((min(x, -.3 * (side == "z")), 2.7, min(z, -.3 * (side != "z"))),
              (max(x, .3) if side != "z" else .3, 3.1, max(z, .3) if side == "z" else .3), look.trim,
              sides="xzy")
    out = 5
    pool = [x, .15, z - out] if side == "z" else [x - out, .15, z]
    return shape, [flame(look, [x, 4.1, z], .8), glow(look.glow + "90", 15, [x, 5, z]),
                   glow(look.glow + "66", 34, pool, flat=True)]


# What stands on the floor

def rubble(look, seed):
    shape = Solid(seed)
    for _ in range(6):
        x, z, size = (shape.chance.uniform(*span) for span in ((-3.4, 3.4), (-3.4, 3.4), (.6, 1.6)))
        shape.lathe((x, 0, z), [(size, 0), (size * .95, size * .5), (size * .5, size), (0, size)],
                    shade(look.light, shape.chance.uniform(.6, .95)), 5, turn=shape.chance.uniform(0, 60),
                    wobble=.25)
    return shape


def spikes(look, seed):
    """Stalagmites, or crystals."""
    shape = Solid(seed)
    for x, z, size in ((-.6, .8, 1), (2, -1.2, .62), (-2.4, -1.6, .5), (1.6, 2.4, .42)):
        shape.lathe((x, 0, z), [(1.9 * size, 0), (1.3 * size, 2 * size), (0, 6.4 * size)],
                    shade(look.light, shape.chance.uniform(.7, .95)), 7, wobble=.15)
    return shape


def mushrooms(look, seed):
    shape = Solid(seed)
    for x, z, size in ((0, .4, 1.1), (2.2, -1.4, .75), (-2, -1.6, .6), (-1.6, 2.2, .5)):
        shape.lathe((x, 0, z), [(.5 * size, 0), (.36 * size, 2 * size)], "#e6dcc4", 5)
        shape.lathe((x, 2.1 * size, z), [(1.9 * size, 0), (1.4 * size, .9 * size), (0, 1.6 * size)],
                    shade(look.green, 1.25), 8)
    return shape


def barrels(look, seed):
    shape = Solid(seed)
    for x, z, size in ((-1.3, 1, 1), (1.7, -.9, .9)):
        shape.lathe((x, 0, z), [(1.4 * size, 0), (1.75 * size, 1.7 * size, look.trim),
                                (1.75 * size, 2 * size), (1.4 * size, 3.7 * size), (0, 3.7 * size)],
                    look.wood, 8)
        shape.lathe((x, 3.75 * size, z), [(1.15 * size, 0), (0, 0)], shade(look.wood, .7), 8)
    return shape


def crates(look, seed):
    shape = Solid(seed)
    for x, y, z, size in ((-1.8, 0, -1, 3.4), (1.4, 0, 1.2, 2.8), (-1.4, 3.4, -.8, 2.4)):
        shape.box((x - size / 2, y, z - size / 2), (x + size / 2, y + size, z + size / 2), look.wood,
                  shade(look.wood, 1.3), bevel=.25, sides="xzy")
        rim = size * .12
        for a, b in ((0, rim), (size - rim, size - .1)):  # below the lid
            shape.box((x - size / 2 - .1, y + a, z - size / 2 - .1), (x + size / 2, y + b, z), look.trim,
                      sides="xzy")
    return shape


def bones(look, seed):
    shape = Solid(seed)
    for turn in range(4):
        x, z = shape.chance.uniform(-2.5, 2.5), shape.chance.uniform(-2.5, 2.5)
        shape.box((x - 1.5 * (turn % 2) - .2, .05, z - 1.5 * (1 - turn % 2) - .2),
                  (x + 1.5 * (turn % 2) + .2, .45, z + 1.5 * (1 - turn % 2) + .2), "#e8dfc8", bevel=.1)
    shape.lathe((0, 0, 0), [(.8, 0), (1.05, .7), (.8, 1.3), (0, 1.6)], "#efe7d2", 8)
    shape.box((-.95, .55, -.6), (-.75, .95, -.2), "#3a3230", sides="xzy")
    shape.box((-.6, .55, -.95), (-.2, .95, -.75), "#3a3230", sides="xzy")
    return shape


def grate(look, along):
    shape = Solid(2)
    length = (15, 5) if along == "x" else (5, 15)
    low = (-4, -2.5) if along == "x" else (-2.5, -4)
    high = low[0] + length[0] - 1, low[1] + length[1]
    shape.face([(low[0], .06, low[1]), (high[0], .06, low[1]), (high[0], .06, high[1]),
                (low[0], .06, high[1])],
               "#15171c", (0, 1, 0))
    bars = 9
    for n in range(bars + 1):
        if along == "x":
            x = low[0] + (high[0] - low[0]) * n / bars
            shape.box((x - .25, .06, low[1]), (x + .25, .35, high[1]), look.trim, shade(look.trim, 1.5),
                      sides="xzy")
        else:
            z = low[1] + (high[1] - low[1]) * n / bars
            shape.box((low[0], .06, z - .25), (high[0], .35, z + .25), look.trim, shade(look.trim, 1.5),
                      sides="xzy")
    return shape


def walls(look):
    """The templates of walls, and their meshes: (template, mesh). Their sides are objects of their own, which
    are switched off where another wall or the fog stands before them."""
    p = look.prefix

    def side(name, axis, seed, length, **settings):
        """A stretch of stones for each cell; the next one hangs on the last."""
        step = [10, 0, 0] if axis == "z" else [0, 0, 10]
        more = [side("next", axis, seed + 1, length - 1, position=step)] if length > 1 else []
        return solid(name, f"{p}_side_{axis}_{seed % 3}", children=more, **settings)

    def piece(name, mesh, seed, *more, cells=(1, 1)):
        return solid(f"{p}_{name}", f"{p}_{mesh}", children=[
            side("p_left", "x", seed, cells[1]), side("p_down", "z", seed, cells[0]), *more])

    tops = [wall_top(look, 10 + n) for n in range(3)]
    stones = {f"{p}_side_{axis}_{n}": wall_side(look, 20 + n, axis) for axis in "xz" for n in range(3)}
    for n, top in enumerate(tops):
        yield piece(f"wall_{n}", f"wall_{n}", n), {f"{p}_wall_{n}": top, **(stones if n == 0 else {})}
    mossy = wall_top(look, 20)
    _moss(mossy, look)
    yield piece("wall_moss", "wall_moss", 0), {f"{p}_wall_moss": mossy}
    for along, cells in (("x", (2, 1)), ("z", (1, 2))):
        name = f"wall_long_{along}"
        yield piece(name, name, 1, cells=cells), {f"{p}_{name}": wall_top(look, 30, cells)}
    for along, front in (("x", "z"), ("z", "x")):
        sconce, lights = _sconce(look, front)
        yield (piece(f"wall_torch_{along}", "wall_1", 1, solid("sconce", f"{p}_sconce_{along}"), *lights),
               {f"{p}_sconce_{along}": sconce})
    for n in range(2):
        yield solid(f"{p}_ruin_{n}", f"{p}_ruin_{n}"), {f"{p}_ruin_{n}": ruin(look, 40 + n)}


def decorations(look):
    p = look.prefix
    for name, make, light in (("rubble", rubble, 0), ("spikes", spikes, 0), ("mushrooms", mushrooms, 1),
                              ("barrels", barrels, 0), ("crates", crates, 0), ("bones", bones, 0)):
        children = [glow(look.green + "50", 20, [0, .15, 0], flat=True)] if light else ()
        yield solid(f"{p}_{name}", f"{p}_{name}", children=children), {f"{p}_{name}": make(look, len(name))}
    for along in "xz":
        yield solid(f"{p}_grate_{along}", f"{p}_grate_{along}"), {f"{p}_grate_{along}": grate(look, along)}
