"""Solids from flat faces, for what the mazes are built of. A cell is 10 wide; the camera looks from low x and
low z."""
import math
import random

# The camera's angles, and how many degrees it sees from bottom to top.
AZIMUTH, ALTITUDE, FIELD_OF_VIEW = 225, 43, 26
FOREGROUND = 1  # the sorting layer over all figures
WIDEST_SCREEN = 2.4  # against its height


def _camera_axes():
    """Directions in the scene: towards the camera, to its side, and upwards in its picture."""
    azimuth, altitude = math.radians(AZIMUTH), math.radians(ALTITUDE)
    x, z = math.sin(azimuth), math.cos(azimuth)
    low, high = math.cos(altitude), math.sin(altitude)
    return (low * x, high, low * z), (z, 0, -x), (-high * x, low, -high * z)


CAMERA_AXES = _camera_axes()


def can_be_seen(normal):
    """Whether a face that looks there turns its front to the camera anywhere in the picture."""
    towards, sideways, upwards = (sum(n * a for n, a in zip(normal, axis)) for axis in CAMERA_AXES)
    reach = math.tan(math.radians(FIELD_OF_VIEW / 2))
    return towards + reach * (WIDEST_SCREEN * abs(sideways) + abs(upwards)) > 0


def rgb(color):
    return tuple(int(color[i:i + 2], 16) / 255 for i in (1, 3, 5))


def shade(color, factor):
    return tuple(min(channel * factor, 1) for channel in (rgb(color) if isinstance(color, str) else color))


class Solid:
    """Becomes a .mesh file, without the faces that the camera never sees. `chance` varies the colours of its
    stones."""

    def __init__(self, seed=1, changes_shape=False):
        self.chance = random.Random(seed)
        self._has_backs = changes_shape  # squeezed, they may come into view
        self._vertices, self._normals, self._colors, self._triangles = [], [], [], []

    def face(self, corners, color, outside):
        """A flat polygon; `outside` is any direction on its outer side."""
        a, b, c = (corners[n] for n in (0, 1, 2))
        u, v = ([q - p for p, q in zip(a, other)] for other in (b, c))
        normal = (u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0])
        length = math.hypot(*normal)
        if length < 1e-9:
            return
        # Corners run clockwise seen from outside, in the engine's left-handed space.
        if sum(n * o for n, o in zip(normal, outside)) < 0:
            corners, normal = corners[::-1], [-n for n in normal]
        if not self._has_backs and not can_be_seen(normal):
            return
        first = len(self._vertices)
        color = [round(channel, 3) for channel in (rgb(color) if isinstance(color, str) else color)]
        for corner in corners:
            self._vertices.append([round(value, 3) for value in corner])
            self._normals.append([round(n / length, 3) for n in normal])
            self._colors.append(color)
        for n in range(1, len(corners) - 1):
            self._triangles += [first, first + n, first + n + 1]

    def box(self, low, high, color, top=None, bevel=0, sides="xzXZy"):
        """`sides` are those that can be seen: x and z the ones at the lower ends, X and Z the others, y the
        top."""
        (x, y, z), (X, Y, Z) = low, high
        color = shade(color, 1) if not isinstance(color, str) else rgb(color)
        top = shade(color, 1.25) if top is None else top
        edge, b = shade(top, 1.08), bevel
        H = Y - b
        faces = {"x": ([(x, y, z), (x, y, Z), (x, H, Z), (x, H, z)], (-1, 0, 0)),
                 "X": ([(X, y, z), (X, y, Z), (X, H, Z), (X, H, z)], (1, 0, 0)),
                 "z": ([(x, y, z), (X, y, z), (X, H, z), (x, H, z)], (0, 0, -1)),
                 "Z": ([(x, y, Z), (X, y, Z), (X, H, Z), (x, H, Z)], (0, 0, 1))}
        for side in sides:
            if side in faces:
                self.face(faces[side][0], color, faces[side][1])
        if "y" in sides:  # its bevels at the far sides would be too narrow to be seen
            self.face([(x + b, Y, z + b), (X, Y, z + b), (X, Y, Z), (x + b, Y, Z)], top, (0, 1, 0))
            if b:
                self.face([(x, H, z), (X, H, z), (X, Y, z + b), (x + b, Y, z + b)], edge, (0, 1, -1))
                self.face([(x, H, z), (x, H, Z), (x + b, Y, Z), (x + b, Y, z + b)], edge, (-1, 1, 0))

    def lathe(self, center, profile, color, sides=8, squash=1, turn=0, wobble=0):
        """Rings of (radius, height, colour if another), one above the other."""
        cx, cy, cz = center
        bends = [1 + self.chance.uniform(-wobble, wobble) for _ in range(sides)]

        def ring(radius, height):
            angles = (math.radians(turn) + 2 * math.pi * n / sides for n in range(sides))
            return [(cx + radius * bend * math.cos(angle), cy + height,
                     cz + radius * bend * squash * math.sin(angle))
                    for angle, bend in zip(angles, bends)]

        for (radius, height, *own), (next_radius, next_height, *_) in zip(profile, profile[1:]):
            lower, upper = ring(radius, height), ring(next_radius, next_height)
            paint = own[0] if own else color
            if next_radius == 0 and next_height == height:
                self.face(lower, paint, (0, 1, 0))
                continue
            for n in range(sides):
                m = (n + 1) % sides
                middle = [(lower[n][i] + upper[m][i]) / 2 for i in range(3)]
                outside = (middle[0] - cx, .5 * (radius - next_radius) * (1 if next_height >= height else -1),
                           middle[2] - cz)
                corners = [lower[n], lower[m], upper[m], upper[n]]
                if next_radius == 0:
                    corners = corners[:3]
                elif radius == 0:
                    corners = [lower[n], upper[m], upper[n]]
                if radius or next_radius:
                    flat = radius != next_radius and next_height == height
                    self.face(corners, paint, (0, 1, 0) if flat else outside)

    def asset(self):
        return {"vertices": self._vertices, "normals": self._normals, "colors": self._colors,
                "triangles": self._triangles}
