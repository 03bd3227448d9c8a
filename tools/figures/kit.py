"""Builds skinned figures from a few rounded shapes.

A figure stands on y = 0 and looks along +z; +x is its left. Shapes are given in the current frame, which `at`
moves, turns and scales, and hang on that frame's bone. A bone's name may hold a `*`, which stands for the
side (`l` or `r`) inside `both_sides`. A paint is "#rrggbb" or what `dye` returns.
"""
import contextlib
import functools
import math
from typing import NamedTuple

from geometry import add, cos, cross, dot, middle, mix, scale, sin, spline, sub, triple, turned, unit
from simplify import simplified

# How far the surfaces of a figure may lie from their true places where it looks small, and where it looks
# tiny.
FAR_TOLERANCES = .14, .3


@functools.cache
def linear(color):
    return tuple((int(color[i:i + 2], 16) / 255) ** 2.2 for i in (1, 3, 5))


class Paint(NamedTuple):
    group: str  # each group becomes one renderer with one material
    color: tuple  # of the vertices; the group's dye multiplies it

    def shade(self, factor):
        return Paint(self.group, scale(self.color, factor))


def paint_of(paint):
    return Paint("trim", linear(paint)) if isinstance(paint, str) else paint


class Frame(NamedTuple):
    origin: tuple = (0, 0, 0)
    axes: tuple = ((1, 0, 0), (0, 1, 0), (0, 0, 1))
    bone: str = "root"
    side: str = "l"
    prefix: str = ""  # of bones' names: it keeps a rider's apart from his mount's

    def direction(self, local):
        (x, y, z), (a, b, c) = local, self.axes
        return a[0] * x + b[0] * y + c[0] * z, a[1] * x + b[1] * y + c[1] * z, a[2] * x + b[2] * y + c[2] * z

    def point(self, local):
        return add(self.origin, self.direction(local))

    def name(self, bone):
        return self.prefix + bone.replace("*", self.side)


class Clip(NamedTuple):
    seconds: float
    pose: object  # a function of the clip's share, 0 to 1: see poses.py
    loop: bool = False
    hit: float = None  # the share at which the blow lands
    next: str = None
    also: tuple = ()  # further names of its state


class Mesh:
    def __init__(self):
        self.vertices = []  # (position, normal, colour, (bone, other bone, the other's share))
        self.indices = []


class Spine:
    """A smooth path through stations (bone, place, half width, half height), with an oval around each point.

    Places along it count stations: 1.5 lies midway between the second and the third. Angles around it begin
    at the top of a spine that runs forwards, and at the back of one that rises.
    """

    def __init__(self, *stations):
        self.bones = [station[0] for station in stations]
        self.rows = [(*place, width, height) for _, place, width, height in stations]
        self.end = len(stations) - 1

    def skin(self, along):
        n = min(int(along), self.end - 1)
        return self.bones[n], self.bones[n + 1], along - n

    def ring(self, along, angles, grow=0):
        *centre, width, height = spline(self.rows, along)
        forward = unit(sub(spline(self.rows, min(along + .05, self.end)),
                           spline(self.rows, max(along - .05, 0))))
        up = unit(cross(forward, (1, 0, 0) if abs(forward[0]) < .9 else (0, 0, -1)))
        side = scale(cross(up, forward), max(width, 0) + grow)
        up = scale(up, max(height, 0) + grow)
        return [add(centre, add(scale(side, sin(angle)), scale(up, cos(angle)))) for angle in angles]


def spread(first, last, steps):
    return [first + (last - first) * step / steps for step in range(steps + 1)]


class Figure:
    def __init__(self, name, detail=1.0):
        self.name = name
        self.detail = detail  # multiplies the corners of everything round
        self.tolerance = 0  # how far its surfaces may be from their true places, to save corners
        self.bones = {"root": (None, (0, 0, 0))}  # name -> (parent, place); no bone is turned at rest
        self.meshes = {}  # by paint group
        self.dyes = {}
        self.clips = {}  # the first is played at the start
        self.far = None  # the same figure with fewer corners, shown where it is small; its own, where tiny
        self.frame = Frame()

    @classmethod
    def shaped(cls, name, detail, make):
        """The figure that `make` shapes, also as it is seen from afar, and what `make` returns for it."""
        figure = cls(name, detail)
        nearer = figure
        for tolerance in FAR_TOLERANCES:
            nearer.far = cls(name, detail)
            nearer = nearer.far
            nearer.tolerance = tolerance
            make(nearer)
        return figure, make(figure)

    def part(self, suffix):
        """An empty figure with the same bones, to be worn by this one."""
        part = Figure(f"{self.name}_{suffix}", self.detail)
        part.bones = dict(self.bones)
        return part

    def dye(self, group, color):
        """A paint that the game can change: the renderer `<figure>_<group>` has it as its "_Color"."""
        self.dyes[group] = linear(color)
        return Paint(group, (1, 1, 1))

    # Bones and frames

    def bone(self, name, parent, place):
        """A joint, or just a point that effects and cameras look for. A name that is given again moves."""
        self.bones.pop(self.frame.name(name), None)
        self.bones[self.frame.name(name)] = (self.frame.name(parent) if parent else self.frame.bone,
                                             self.frame.point(place))

    @contextlib.contextmanager
    def at(self, place=(0, 0, 0), turn=(), size=1, bone=None, **changes):
        outer = self.frame
        x, y, z = triple(size)
        axes = tuple(outer.direction(turned(axis, turn)) for axis in ((x, 0, 0), (0, y, 0), (0, 0, z)))
        self.frame = outer._replace(origin=outer.point(place), axes=axes,
                                    bone=outer.name(bone) if bone else outer.bone, **changes)
        yield
        self.frame = outer

    def on(self, bone):
        return self.at(bone=bone)

    def both_sides(self):
        """Runs a loop's body for the left side as it is written, and mirrored for the right."""
        for side, sign in (("l", 1), ("r", -1)):
            with self.at(size=(sign, 1, 1), side=side):
                yield side

    # Shapes

    def tube(self, spine, paint, belly=None, stripes=None, steps=2):
        """The skin around a spine; `stripes` are wedges that run down from the back."""
        angles = self._circle(max(max(row[3:]) for row in spine.rows))
        places = spread(0, spine.end, spine.end * max(round(steps * self.detail ** .7), 1))
        rings = [(spine.skin(along), spine.ring(along, angles)) for along in places]
        caps = [(skin, [middle(ring)] * len(ring)) for skin, ring in (rings[0], rings[-1])]

        def pattern(row, column, is_outer):
            from_top = min(column, len(angles) - 1 - column)
            if belly and from_top >= round(len(angles) * .33):
                return belly
            tip = len(angles) // 5
            is_stripe = stripes and row % 2 and (from_top < tip or from_top == tip and not is_outer)
            return stripes if is_stripe else paint

        self._surface([caps[0], *rings, caps[1]], pattern, grows=True)

    def shell(self, spine, start, end, paint, rim=None, arc=360, facing=0, grow=.03, lining=None):
        """A layer on a stretch of a spine's skin: a belt, a saddle cloth, armour. With `lining` it has an
        inside."""
        sides = len(self._circle(max(spline(spine.rows, (start + end) / 2)[3:])))
        is_closed = arc == 360
        length = math.dist(*(spline(spine.rows, along)[:3] for along in (start, end)))
        edge = min(.05 / length, .25) * (end - start)
        density = 2.4 if spline(spine.rows, start)[3] > .4 else 1.5
        places = spread(start + edge, end - edge, math.ceil((end - start) * density))
        places = [start, *places, end] if rim else [start, *places[1:-1], end]
        if is_closed:
            angles = spread(0, 360, sides)[:-1]
        else:
            angles = spread(facing - arc / 2, facing + arc / 2, max(round(sides * arc / 360), 2))
            angles = [angles[0] - 7, *angles, angles[-1] + 7] if rim else angles
        rings = [(along, grow) for along in places]
        inside = [(along, grow - .02) for along in reversed(places)] if lining else [(end, -.03)]
        rings = [(start, grow - .02 if lining else -.03), *rings, *inside]

        def pattern(row, column, _):
            if lining and row > len(places):
                return lining
            is_edge = row <= 1 or row >= len(places) - 1 or not is_closed and column in (0, len(angles) - 2)
            return rim if rim and is_edge else paint

        self._surface([(spine.skin(along), spine.ring(along, angles, by)) for along, by in rings], pattern,
                      is_closed)

    def lathe(self, profile, paint, sides=None, flat=False):
        """Turns (radius, height) points about y. A third value is the paint from that point on."""
        angles = self._circle(max(point[0] for point in profile), sides)
        rows, paints = [], []
        for n, (radius, height, *change) in enumerate(profile):
            ring = (None, [(radius * sin(angle), height, radius * cos(angle)) for angle in angles])
            copies = 2 if 0 < n < len(profile) - 1 and _is_corner(*profile[n - 1:n + 2]) else 1
            paint = change[0] if change else paint
            rows += [ring] * copies
            paints += [paint] * copies
        self._surface(rows, lambda row, *_: paints[row], flat=flat)

    def ball(self, centre, radii, paint, turn=(), down_to=-90):
        """With `down_to`, only the cap above that latitude."""
        with self.at(centre, turn, radii):
            steps = max(round(len(self._circle(1)) * (90 - down_to) / 330), 2)
            profile = [(cos(angle), sin(angle)) for angle in spread(down_to, 90, steps)]
            self.lathe(profile if down_to == -90 else [(0, sin(down_to)), *profile], paint)

    def spot(self, centre, width, height, paint, turn=(), rise=.2):
        """A flat dome that looks along +z: a pupil, a stud, a patch."""
        with self.at(centre, turn, (width, height, min(width, height))), self.at(turn=(90,)):
            sides = 4 if self.tolerance else max(len(self._circle(1)), round(7 * self.detail))
            self.lathe([(1, 0), (0, rise)], paint, sides)

    def horn(self, points, radii, paint, flatten=1):
        """A bent tube on the frame's bone. One radius makes it taper to a point."""
        radii = radii if isinstance(radii, tuple) else [
            radii * (1 - t * t) for t in spread(0, 1, len(points) - 1)]
        spine = Spine(*((None, point, radius, radius * flatten) for point, radius in zip(points, radii)))
        is_long = math.dist(self.frame.point(points[0]), self.frame.point(points[-1])) > .6
        self.tube(spine, paint, steps=0 if len(points) == 2 else 2 if is_long else 1.3)

    def rod(self, start, end, radius, paint):
        self.horn([start, end], (radius, radius), paint)

    def box(self, centre, size, paint, turn=()):
        with self.at(centre, turn, size), self.at(turn=(0, 45)):
            self.lathe([(0, -.5), (.707, -.5), (.707, .5), (0, .5)], paint, sides=4, flat=True)

    def plate(self, outline, thickness, paint):
        """A flat thing with sharp edges that is thickest in its middle: a blade, a scale, a feather."""
        centre = middle(outline)
        normal = unit(middle([cross(sub(a, centre), sub(b, centre)) for a, b in zip(outline, outline[1:])]))
        faces = [(None, [add(centre, scale(normal, side * thickness / 2))] * len(outline))
                 for side in (1, -1)]
        self._surface([faces[0], (None, outline), faces[1]], lambda *_: paint, flat=True)

    def fin(self, ribs, paints, thickness=.05):
        """A skin over ribs (bone, root, tip): a wing, a sail, a flag. Three paints follow from root to
        tip."""
        shares = (0, .3, .72, 1, 1, .72, .3, 0)
        bulges = (0, .5, .35, 0, 0, -.35, -.5, 0)
        rows = []
        for n, (bone, root, tip) in enumerate(ribs):
            onward = sub(middle(ribs[min(n + 1, len(ribs) - 1)][1:]), middle(ribs[max(n - 1, 0)][1:]))
            normal = scale(unit(cross(sub(tip, root), onward)), thickness if 0 < n < len(ribs) - 1 else .004)
            rows.append(((bone, bone, 0), [add(mix(root, tip, share), scale(normal, bulge))
                                           for share, bulge in zip(shares, bulges)]))
        self._surface(rows, lambda _, column, __: paints[min(column, 6 - column, 2)], is_closed=False)

    def _circle(self, radius, sides=None):
        """The angles of a ring's corners: small things get few."""
        radius *= sum(math.hypot(*axis) for axis in self.frame.axes) / 3
        sides = sides or max(2 * round(self.detail * (.6 + 8 * math.sqrt(radius))), 4)
        return spread(0, 360, sides)[:-1]

    def _surface(self, rows, pattern, is_closed=True, flat=False, grows=False):
        """Adds a grid of rows (skin, points). `pattern(row, column, is_outer)` paints each triangle. What
        `grows` out of another shape has its root there, which nobody sees from afar."""
        frame, count = self.frame, len(rows[0][1])
        points = [frame.point(point) for _, ring in rows for point in ring]
        skins = [self._skin(skin) for skin, _ in rows]
        faces = _faces(points, count, is_closed, pattern)
        normals = _normals(points, count, faces)
        if self.tolerance:
            weights = [_shares(*skins[n // count]) for n in range(len(points))]
            faces = simplified(points, faces, weights, self.tolerance)
            faces = [face for face in faces if not grows or max(face[0]) >= 2 * count]
        known = {}
        for corners, normal, paint in faces:
            paint = paint_of(paint)
            mesh = self.meshes.get(paint.group) or self.meshes.setdefault(paint.group, Mesh())
            for n in corners:
                key = n, paint, flat and normal
                if key not in known:
                    known[key] = len(mesh.vertices)
                    mesh.vertices.append((points[n], unit(normal if flat else normals[n]), paint.color,
                                          skins[n // count]))
                mesh.indices.append(known[key])

    def _skin(self, skin):
        first, second, share = skin or (None, None, 0)
        return *(self.frame.name(bone) if bone else self.frame.bone for bone in (first, second)), share


def _shares(first, second, share):
    return {first: 1} if first == second else {first: 1 - share, second: share}


def _is_corner(before, point, after):
    turn = math.atan2(after[1] - point[1], after[0]
                      - point[0]) - math.atan2(point[1] - before[1], point[0] - before[0])
    return math.cos(turn) < .45


def _faces(points, count, is_closed, pattern):
    """The grid's triangles that have an area, as (corners, normal, paint), turned to look outwards."""
    faces, volume, centre = [], 0, middle(points)
    for row in range(len(points) // count - 1):
        for column in range(count if is_closed else count - 1):
            a, b = row * count + column, row * count + (column + 1) % count
            c, d = b + count, a + count
            # The two halves are cut as mirror images, so that patterns are the same left and right.
            halves = ((a, c, d), (a, b, c)) if 2 * column < count else ((b, c, d), (a, b, d))
            for is_outer, corners in enumerate(halves):
                p, q, r = points[corners[0]], points[corners[1]], points[corners[2]]
                normal = cross(sub(q, p), sub(r, p))
                if dot(normal, normal) > 1e-16:
                    faces.append((corners, normal, pattern(row, column, is_outer)))
                    volume += dot(normal, sub(p, centre))
    return faces if volume > 0 else [(corners[::-1], scale(normal, -1), paint)
                                     for corners, normal, paint in faces]


def _normals(points, count, faces):
    normals = [(0, 1e-12, 0)] * len(points)
    for corners, normal, _ in faces:
        for n in corners:
            normals[n] = add(normals[n], normal)
    for first in (0, len(points) - count):
        if math.dist(points[first], points[first + count // 2]) < 1e-6:  # a pole has one normal
            normals[first:first + count] = [middle(normals[first:first + count])] * count
    return normals
