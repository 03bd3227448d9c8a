"""Takes corners out of a surface where nobody would miss them from afar."""
import heapq
from collections import defaultdict

from geometry import cross, dot, middle, scale, sub, unit

SWAY = .12  # how far corners part in motion that hang on different bones
BORDER = 3  # an error in the line between two paints counts so many times
THICKNESS = 1.4  # no error is larger than so much of a shape's thickness, or claws and eyes would vanish


def simplified(points, faces, weights, tolerance):
    """The faces (corners, normal, paint) that are left when corners are drawn onto their neighbours, as long
    as the surface stays about where it was. `weights` has for each point its share of each bone."""
    return _Surface(points, faces, weights).simplify(min(tolerance, THICKNESS * _thickness(points, faces)))


def _thickness(points, faces):
    centre = middle(points)
    volume = sum(dot(normal, sub(points[corners[0]], centre)) for corners, normal, _ in faces)
    return abs(volume) / sum(dot(normal, normal) ** .5 for _, normal, _ in faces)


class _Surface:
    """Corners are numbers of points; of several in one place the first stands for all."""

    def __init__(self, points, faces, weights):
        self.points, self.weights = points, weights
        self.paints = [paint for _, _, paint in faces]
        self.has_paints = len(set(self.paints)) > 1
        self.normals = [unit(normal) for _, normal, _ in faces]
        first = {}
        corner_at = [first.setdefault(tuple(round(value, 5) for value in point), n)
                     for n, point in enumerate(points)]
        self.triangles = {n: [corner_at[corner] for corner in corners]
                          for n, (corners, _, _) in enumerate(faces)}
        self.around = defaultdict(set)  # the triangles at each corner
        self.planes = defaultdict(set)  # those on which a corner must stay: (normal, distance)
        for n, corners in self.triangles.items():
            for corner in corners:
                self.around[corner].add(n)
            self._hold(corners, self.normals[n])
        for n, corners in self.triangles.items():
            for edge in zip(corners, corners[1:] + corners[:1]):
                if self._is_border(*edge):
                    across = cross(sub(points[edge[1]], points[edge[0]]), self.normals[n])
                    self._hold(edge, scale(unit(across), BORDER))

    def _hold(self, corners, normal):
        for corner in corners:
            self.planes[corner].add((normal, dot(normal, self.points[corners[0]])))

    def _is_border(self, start, end):
        """Of a paint or of the surface. A sharp edge, too, may be all that is seen of a paint."""
        sides = self.around[start] & self.around[end]
        if len(sides) < 2 or len({self.paints[n] for n in sides}) > 1:
            return True
        first, second, *_ = (self.normals[n] for n in sides)
        return self.has_paints and dot(first, second) < .3

    def _neighbours(self, corner):
        return {other for n in self.around[corner] for other in self.triangles[n]} - {corner}

    def _error(self, start, end):
        """Of drawing one corner onto another."""
        place, others = self.points[end], self.weights[end]
        parting = sum(abs(share - others.get(bone, 0)) for bone, share in self.weights[start].items())
        return SWAY * parting + max(abs(dot(normal, place) - at) for normal, at in self.planes[start])

    def _normal(self, corners):
        p, q, r = (self.points[corner] for corner in corners)
        return cross(sub(q, p), sub(r, p))

    def _moved(self, n, start, end):
        return [end if corner == start else corner for corner in self.triangles[n]]

    def _can_join(self, start, end):
        """Not if that pinches the surface, or turns a triangle over."""
        return (end in self._neighbours(start) and len(self._neighbours(start) & self._neighbours(end)) <= 2
                and all(dot(unit(self._normal(self._moved(n, start, end))), self.normals[n]) > .3
                        for n in self.around[start] - self.around[end]))

    def _join(self, start, end):
        for n in self.around[start] & self.around[end]:
            for corner in self.triangles.pop(n):
                self.around[corner].discard(n)
        for n in self.around.pop(start):
            self.triangles[n] = self._moved(n, start, end)
            self.around[end].add(n)
        self.planes[end] |= self.planes.pop(start)

    def simplify(self, tolerance):
        queue = [(self._error(start, end), start, end)
                 for start in list(self.around) for end in self._neighbours(start)]
        heapq.heapify(queue)
        while queue and queue[0][0] <= tolerance:
            expected, start, end = heapq.heappop(queue)
            if start not in self.around or end not in self.around or not self._can_join(start, end):
                continue
            error = self._error(start, end)
            if error > expected:  # what was joined meanwhile holds it, too
                heapq.heappush(queue, (error, start, end))
                continue
            self._join(start, end)
            for other in self._neighbours(end):
                for pair in ((end, other), (other, end)):
                    heapq.heappush(queue, (self._error(*pair), *pair))
        return [(tuple(corners), self._normal(corners), self.paints[n])
                for n, corners in self.triangles.items()]
