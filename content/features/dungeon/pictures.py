"""Pictures that are worked out pixel by pixel: the floors, and the patterns of the fog's edge."""
import math
import random
import struct
import zlib


def png(width, height, pixel):
    """`pixel(x, y)` gives red, green, blue and alpha from 0 to 1, counted from the upper left."""
    rows = bytearray()
    for y in range(height):
        rows.append(0)
        for x in range(width):
            rows += bytes(round(255 * min(max(channel, 0), 1)) for channel in pixel(x, y))

    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

    return (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">2I5B", width, height, 8, 6, 0, 0, 0)) +
            chunk(b"IDAT", zlib.compress(bytes(rows), 9)) + chunk(b"IEND", b""))


def _noise(size, cells, seed):
    """Smooth noise from 0 to 1 that repeats at the picture's edges."""
    chance = random.Random(seed)
    grid = [[chance.random() for _ in range(cells)] for _ in range(cells)]

    def at(x, y):
        u, v = x * cells / size, y * cells / size
        i, j = int(u), int(v)
        s, t = ((w - int(w)) ** 2 * (3 - 2 * (w - int(w))) for w in (u, v))
        a, b, c, d = (grid[(j + dj) % cells][(i + di) % cells] for dj in (0, 1) for di in (0, 1))
        return (a * (1 - s) + b * s) * (1 - t) + (c * (1 - s) + d * s) * t

    return at


def slabs(color, seam, seed, size=256, columns=4):
    """Stone slabs with worn edges, each in its own tone. Every other row is shifted by half a slab."""
    chance = random.Random(seed)
    tones = [[chance.uniform(.86, 1.1) for _ in range(columns)] for _ in range(columns)]
    coarse, fine = _noise(size, 8, seed), _noise(size, 64, seed + 1)
    width = size / columns

    def pixel(x, y):
        row = int(y / width)
        across = (x + (row % 2) * width / 2) % size
        column = int(across / width)
        dx, dy = across - column * width, y - row * width
        edge = min(dx, dy, width - dx, width - dy) + 2.5 * (coarse(x, y) - .5)
        worn = min(max((edge - 1.2) / 2.2, 0), 1)
        light = tones[row][column] * (.86 + .2 * coarse(x, y) + .14 * fine(x, y))
        light += .08 * (edge < 5) * (dy < width / 2) * worn  # the upper edges catch the light
        return *(s + (c * light - s) * worn for c, s in zip(color, seam)), 1

    return png(size, size, pixel)


def dot(size=32):
    """A soft round spot."""
    def pixel(x, y):
        distance = math.hypot(x + .5 - size / 2, y + .5 - size / 2) / (size / 2)
        return 1, 1, 1, max(1 - distance, 0) ** 1.5

    return png(size, size, pixel)


def fog_patterns(size=32):
    """A pattern for each set of a cell's corners that has been seen: 1 lower right, 2 lower left, 4 upper
    right, 8 upper left. They stand row by row from the top, and are clear where the cell has been seen."""
    patch = size // 4

    def pixel(x, y):
        mask = x // patch + 4 * (y // patch)
        u, v = ((x % patch) + .5) / patch, 1 - ((y % patch) + .5) / patch
        seen = sum(bool(mask & bit) * (u if bit in (1, 4) else 1 - u) * (v if bit in (4, 8) else 1 - v)
                   for bit in (1, 2, 4, 8))
        return 0, 0, 0, 1 - min(max((seen - .32) * 1.75, 0), 1)

    return png(size, size, pixel)
