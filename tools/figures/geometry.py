"""Points, directions and turns, as plain tuples. Angles are degrees."""
import math


def add(a, b): return a[0] + b[0], a[1] + b[1], a[2] + b[2]
def sub(a, b): return a[0] - b[0], a[1] - b[1], a[2] - b[2]
def scale(a, factor): return a[0] * factor, a[1] * factor, a[2] * factor
def dot(a, b): return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
def cross(a, b): return a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]
def unit(a): return scale(a, 1 / (math.hypot(*a) or 1))
def mix(a, b, share): return tuple(x + (y - x) * share for x, y in zip(a, b))
def middle(points): return tuple(sum(axis) / len(points) for axis in zip(*points))
def triple(value): return value if isinstance(value, tuple) else (value,) * 3
def sin(degrees): return math.sin(math.radians(degrees))
def cos(degrees): return math.cos(math.radians(degrees))


def spline(rows, place):
    """The Catmull-Rom curve through rows of numbers; `place` runs from 0 to the last row's index."""
    n = min(int(place), len(rows) - 2)
    t = place - n
    near = rows[max(n - 1, 0)], rows[n], rows[n + 1], rows[min(n + 2, len(rows) - 1)]
    return tuple(q + t * (r - p + t * (2 * p - 5 * q + 4 * r - s + t * (3 * (q - r) + s - p))) / 2
                 for p, q, r, s in zip(*near))


def quaternion(pitch=0, yaw=0, roll=0):
    """Rolls about z, then pitches about x, then yaws about y."""
    (sx, cx), (sy, cy), (sz, cz) = ((sin(angle / 2), cos(angle / 2)) for angle in (pitch, yaw, roll))
    return (sx * cy * cz + cx * sy * sz, cx * sy * cz - sx * cy * sz, cx * cy * sz - sx * sy * cz,
            cx * cy * cz + sx * sy * sz)


def turned(point, turn):
    *axis, w = quaternion(*turn)
    twice = scale(cross(axis, point), 2)
    return add(add(point, scale(twice, w)), cross(axis, twice))
