"""The body and the face of a person, about 2.2 units tall.

What a person wears is a list of functions of the `Person`: see wardrobe.py and weapons.py.
"""
import contextlib

from anatomy.palette import DARK_LEATHER, FAIR, GOLD, INK, LEATHER, STEEL, WHITE
from geometry import cos, sin
from kit import Spine, paint_of

HEAD, HEAD_RADII = (0, 1.72, .02), (.44, .41, .41)
FIST = (.5, .93, .3)


class Person:
    """Builds itself in the figure's frame. A person who is `seated` has his legs around a mount."""

    def __init__(self, figure, cloth, *wears, skin=FAIR, hair="#5a3820", eyes="#5a3a1e", legs="#5b4a3c",
                 is_woman=False, frown=0, seated=False):
        self.figure = figure
        self.cloth, self.metal = figure.dye("cloth", cloth), figure.dye("metal", STEEL)
        self.skin = paint_of(skin) if seated else figure.dye("skin", skin)
        self.hair = paint_of(hair)
        slim = .9 if is_woman else 1
        self.torso = Spine(("hips", (0, .52, 0), .37, .3), ("hips", (0, .84, 0), .29 * slim, .23 * slim),
                           ("chest", (0, 1.14, .01), .35 * slim, .27),
                           ("chest", (0, 1.32, 0), .28 * slim, .2),
                           ("chest", (0, 1.42, 0), .1, .1))
        self.arm = Spine(("arm_*", (.34, 1.24, 0), .125, .125), ("arm_*", (.44, 1.06, -.02), .11, .11),
                         ("forearm_*", (.48, .97, .07), .1, .1), ("forearm_*", (.5, .93, .24), .085, .085))
        self._bones(seated)
        self._body(legs, seated)
        with self.head():
            self._face(eyes, is_woman, frown)
        for wear in wears:
            wear(self)

    def head(self):
        """The frame in which the head is a ball of radius 1."""
        return self.figure.at(HEAD, size=HEAD_RADII, bone="head")

    @contextlib.contextmanager
    def hand(self, side):
        """The frame of what a fist holds upright."""
        sign = 1 if side == "l" else -1
        with self.figure.at(size=(sign, 1, 1)), self.figure.at(FIST, bone=f"hand_{side}"):
            yield

    def _bones(self, seated):
        f = self.figure
        f.bone("hips", None, (0, .72, 0))
        f.bone("chest", "hips", (0, 1, 0))
        f.bone("head", "chest", (0, 1.4, 0))
        f.bone("cape", "chest", (0, 1.3, -.15))
        f.bone("point_face", "head", (0, 1.76, 0))
        f.bone("point_head", "head", (0, 2.3, 0))
        f.bone("point_body", "chest", (0, 1.1, 0))
        f.bone("point_foot", None, (0, 0, 0))
        for side in f.both_sides():
            f.bone("arm_*", "chest", (.35, 1.27, 0))
            f.bone("forearm_*", "arm_*", (.46, 1.02, 0))
            f.bone("hand_*", "forearm_*", FIST)
            f.bone("point_weapon_" + {"l": "left", "r": "right"}[side], "hand_*", FIST)
            if not seated:
                f.bone("thigh_*", "hips", (.16, .66, 0))
                f.bone("shin_*", "thigh_*", (.17, .36, .02))
        f.bone("point_weapon", "hand_r", (-.5, 1.6, .3))

    def _body(self, legs, seated):
        f = self.figure
        f.tube(self.torso, self.cloth, steps=1.4)
        f.shell(self.torso, .8, 1.15, DARK_LEATHER)
        with f.on("hips"):
            f.box((0, .83, .25), (.14, .13, .05), GOLD)
        for _ in f.both_sides():
            f.tube(self.arm, self.cloth.shade(.75), steps=1)
            f.shell(self.arm, 2.1, 3, LEATHER, grow=.02)
            with f.on("arm_*"):
                f.ball((.34, 1.24, 0), .135, self.cloth.shade(.75), (0, 0, -30), down_to=-20)
            with f.on("hand_*"):
                f.ball(FIST, .12, self.skin)
            if seated:
                with f.on("hips"):
                    f.horn([(.15, .66, 0), (.46, .54, .22), (.6, .22, .18)], (.16, .15, .12), legs)
                    f.ball((.62, .14, .24), (.14, .14, .2), DARK_LEATHER)
                continue
            leg = Spine(("thigh_*", (.17, .66, 0), .15, .15), ("shin_*", (.18, .36, .02), .125, .125),
                        ("shin_*", (.19, .08, 0), .1, .1))
            f.tube(leg, legs, steps=1)
            f.shell(leg, 1.1, 2, DARK_LEATHER, grow=.025)
            with f.on("shin_*"):
                f.ball((.2, .03, .07), (.14, .15, .22), DARK_LEATHER, (0, 10), down_to=-12)

    def _face(self, eyes, is_woman, frown):
        f = self.figure
        f.ball((0, 0, 0), 1, self.skin)
        f.ball((0, -.26, .95), (.1, .085, .1) if is_woman else (.14, .12, .14), self.skin.shade(.88))
        f.bone("eyes", None, (0, -.08, .9))
        f.bone("mouth", None, (0, -.53, .86))
        for _ in f.both_sides():
            f.ball((.97, -.14, 0), (.14, .21, .13), self.skin.shade(.9))
            with f.at(turn=(4, 23), bone="eyes"), f.at((0, 0, .985)):
                f.spot((0, .03, -.005), .225 if is_woman else .205, .235, INK)
                f.spot((0, -.005, .012), .195, .22, WHITE)
                f.spot((-.03, .005, .04), .14, .185, eyes)
                f.spot((-.03, .01, .06), .08, .115, INK)
                f.spot((.02, .085, .08), .048, .048, WHITE)
                if is_woman:
                    f.horn([(.14, .15, .01), (.31, .24, -.02)], .05, INK)
            with f.at(turn=(-17, 24)):
                f.bone("brow_*", "head", (0, 0, 1))
                with f.at((0, 0, .99), (0, 0, frown), bone="brow_*"):
                    thick = .036 if is_woman else .062
                    f.horn([(-.19, 0, 0), (0, .04, .02), (.22, -.01, -.01)], (thick, thick, thick / 2),
                           self.hair.shade(.6))
        with f.at(turn=(30,), bone="mouth"), f.at((0, 0, 1)):
            smile = [(.2 * cos(angle), .03 - .115 * sin(angle), 0) for angle in range(0, 181, 36)]
            f.plate([*smile, (0, -.005, .01)], .04, "#c2433a" if is_woman else "#7d3626")
