"""What beasts, monsters and mounts are put together from."""
from anatomy.palette import INK, IVORY, TONGUE, WHITE
from geometry import add, middle, mix, scale, sub, unit
from kit import Spine, spread

SIDE_NAMES = {"l": "left", "r": "right"}


class Animal:
    """A body along `stations`, from the tail's tip to the head. It keeps its spines, so that armour can fit.

    The stations name the bones "hips", "chest" and "head", and may name "neck", "tail" and "tip". Each bone's
    joint lies at its station nearest to the hips.
    """

    def __init__(self, figure, hide, belly, stations, stripes=None, steps=2):
        self.figure, self.belly = figure, belly
        self.hide = figure.dye("skin", hide)
        self.body = Spine(*stations)
        self.skull, self.legs, self.head_frame = None, [], {}
        self._bones([station[:2] for station in stations])
        figure.tube(self.body, self.hide, belly, self.hide.shade(stripes) if stripes else None, steps)

    @property
    def flies(self):
        return "wing_l" in self.figure.bones

    def _bones(self, stations):
        f = self.figure
        hips = [bone for bone, _ in stations].index("hips")
        f.bone("hips", None, stations[hips][1])
        for chain in (stations[hips:], stations[hips::-1]):
            for (parent, _), (bone, place) in zip(chain, chain[1:]):
                if bone != parent:
                    f.bone(bone, parent, place)
        f.bone("point_foot", None, (0, 0, 0))
        f.bone("point_body", "chest", dict(stations)["chest"])
        f.bone("point_weapon1", self.body.bones[0], stations[0][1])

    def in_head(self):
        """The frame of the head, whose snout runs from about z = 0 to z = 1."""
        return self.figure.at(**self.head_frame)

    def head(self, size, skull, jaw=None, pitch=0, paint=None, jaw_paint=None):
        """`skull` and `jaw` are rows (z, y, half width, half height)."""
        f = self.figure
        self.head_frame = {"place": self.body.rows[-1][:3], "turn": (pitch,), "size": size, "bone": "head"}
        self.skull = Spine(*((None, (0, y, z), width, height) for z, y, width, height in skull))
        with self.in_head():
            f.tube(self.skull, paint or self.hide, None if jaw else self.belly, steps=1.4)
            f.bone("point_face", None, (0, .08, skull[-1][0] * .33))
            f.bone("point_head", None, (0, .8, .1))
            f.bone("point_weapon", None, (0, skull[-1][1] - .1, skull[-1][0]))
            if jaw:
                f.bone("jaw", None, (0, jaw[0][1] + .05, jaw[0][0] + .1))
                lower = Spine(*((None, (0, y, z), width, height) for z, y, width, height in jaw))
                with f.on("jaw"):
                    f.tube(lower, jaw_paint or self.belly, steps=1)
                    f.shell(lower, .5, lower.end - 1.2, TONGUE, arc=70, grow=.008)

    def eyes(self, along, angle, size, iris, glare=20, yaw=52, lid=None):
        """On the skull; `glare` is how far the lids slant."""
        f = self.figure
        with self.in_head():
            for _ in f.both_sides():
                with f.at(self.skull.ring(along, [angle], -size * .25)[0], (0, yaw), size):
                    f.bone("eye_*", None, (0, 0, 0))
                    with f.on("eye_*"):
                        f.spot((0, 0, .42), .95, .95, WHITE, rise=.42)
                        f.spot((-.16, -.03, .66), .62, .68, iris, (0, -5), .36)
                        f.spot((-.2, -.03, .8), .32, .46, INK, (0, -5), .5)
                        f.spot((.02, .12, .93), .17, .17, WHITE)
                    f.ball((0, 0, -.1), (1.12, 1.12, .7), lid or self.hide.shade(.6))
                    with f.at((0, .78, .45), (0, 0, glare)):
                        f.horn([(-1.2, -.05, .1), (0, .12, .2), (1.2, 0, -.2)], (.24, .42, .2),
                               lid or self.hide.shade(.6))

    def nostrils(self, along, size=.045):
        with self.in_head():
            for _ in self.figure.both_sides():
                self.figure.spot(self.skull.ring(along, [42])[0], size, size * .8, INK, (-35, 28), .8)

    def teeth(self, start, end, count, length):
        with self.in_head():
            for _ in self.figure.both_sides():
                for along in spread(start, end, count - 1):
                    root = self.skull.ring(along, [122], -.025)[0]
                    self.figure.horn([root, add(root, (0, -length, .01))], length * .36, IVORY)

    def leg(self, pair, hip, knee, ankle, width, paint=None, claws=IVORY, foot=1.25):
        """A pair of legs: `pair` is "" for the hind ones and "fore_". `foot` is its length against its
        width."""
        f, paint = self.figure, paint or self.hide
        thigh, shin, paw = (f"{pair}{bone}_*" for bone in ("thigh", "shin", "foot"))
        spine = Spine((thigh, add(hip, (-width * .5, width * 1.25, 0)), width * .3, width * .5),
                      (thigh, hip, width, width * 1.3), (shin, knee, width * .72, width * .8),
                      (paw, ankle, width * .6, width * .6))
        self.legs.append(spine)
        for side in f.both_sides():
            f.bone(thigh, "chest" if pair else "hips", hip)
            f.bone(shin, thigh, knee)
            f.bone(paw, shin, ankle)
            if not pair:
                f.bone(f"point_{SIDE_NAMES[side]}foot", paw, (ankle[0], 0, ankle[2]))
            f.bone(f"point_weapon_{SIDE_NAMES[side]}", paw, ankle)
            f.tube(spine, paint, steps=1.4)
            with f.at((ankle[0], 0, ankle[2] + width * (foot - 1) * .7), size=width, bone=paw):
                f.ball((0, .05, 0), (.8, .8, .8 * foot), paint.shade(.8), down_to=-4)
                for x in (-.45, 0, .45) if claws else ():
                    toe = foot * (.68 - abs(x) * .25)
                    f.horn([(x, .24, toe - .1), (x * 1.2, .06, toe + .3 * foot)], .22, claws)

    def arms(self, shoulder, length, width):
        f = self.figure
        for side in f.both_sides():
            f.bone("arm_*", "chest", shoulder)
            with f.at(shoulder, size=length, bone="arm_*"):
                hand = (.1, -.35, .95)
                f.bone(f"point_weapon_{SIDE_NAMES[side]}", None, hand)
                f.horn([(-.2, .15, -.1), (.22, -.42, .3), hand], (width * 1.4, width, width * .8), self.hide)
                for x in (-.1, .12):
                    f.horn([add(hand, (x, 0, -.05)), add(hand, (x * 1.6, -.3, .3))], width * .5, IVORY)

    def wings(self, shoulder, elbow, wrist, tip, trailing, paints, arm=None):
        """`trailing` gives the back edge behind each of the four points and midway between them."""
        f = self.figure
        joints = (("chest", shoulder), ("wing_*", elbow), ("wing_tip_*", wrist), ("wing_tip_*", tip))
        leading = [joints[0]]
        for (_, inner), (bone, outer) in zip(joints, joints[1:]):
            leading += [("wing_*" if outer == wrist else bone, mix(inner, outer, .5)), (bone, outer)]
        for side in f.both_sides():
            f.bone("wing_*", "chest", shoulder)
            f.bone("wing_tip_*", "wing_*", wrist)
            f.bone(f"point_weapon_{SIDE_NAMES[side]}", "wing_tip_*", tip)
            f.fin([(bone, place, back) for (bone, place), back in zip(leading, trailing)], paints, .07)
            f.tube(Spine(*((bone, place, radius, radius) for (bone, place),
                           radius in zip(joints, (.15, .1, .08, .01)))),
                   arm or self.hide, steps=1)

    def talons(self, hip, paint):
        f = self.figure
        for side in f.both_sides():
            f.bone("thigh_*", "hips", hip)
            with f.at(hip, bone="thigh_*"):
                ankle = (.05, -.5, -.12)
                f.bone(f"point_{SIDE_NAMES[side]}foot", None, ankle)
                f.horn([(0, .1, 0), (.06, -.25, .05), ankle], (.15, .09, .055), paint)
                for x in (-.1, 0, .1):
                    f.horn([ankle, add(ankle, (x, -.17, .12))], .05, IVORY)

    def on_body(self, along, angle=0, sink=.04):
        """The bone at a place of the skin, that place, and the direction outwards."""
        first, second, share = self.body.skin(along)
        place, opposite = self.body.ring(along, [angle, angle + 180], -sink)
        return first if share < .5 else second, place, unit(sub(place, middle([place, opposite])))

    def spikes(self, start, end, lengths, paint, angle=0, sweep=.45, girth=.42):
        """A row along the back, or with an `angle` one along each flank."""
        f = self.figure
        for _ in f.both_sides() if angle else (None,):
            for along, length in zip(spread(start, end, len(lengths) - 1), lengths):
                bone, place, outwards = self.on_body(along, angle)
                with f.on(bone):
                    f.horn([place, add(place, scale(add(outwards, (0, 0, -sweep)), length))], length * girth,
                           paint)

    def ruff(self, along, length, paint, count=9):
        """A ring of tufts that point backwards: a mane."""
        for angle in spread(0, 360, count)[:-1]:
            bone, place, outwards = self.on_body(along, angle, .1)
            with self.figure.on(bone):
                self.figure.horn([place, add(place, scale(add(outwards, (0, -.15, -.9)), length))],
                                 length * .5, paint)
