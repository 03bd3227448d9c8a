"""The kinds that serve more than once: as a beast, a monster, a mount or the scout."""
from anatomy.animals import Animal
from anatomy.palette import FIRE, IVORY
from geometry import cos, sin


def hunter(f, hide, belly, iris=FIRE):
    """On two legs, with a great head."""
    a = Animal(f, hide, belly, stripes=.4, stations=(
        ("tip", (0, 1.45, -2.35), 0, 0), ("tip", (0, 1.15, -1.65), .18, .2),
        ("tail", (0, 1.12, -.9), .38, .42),
        ("hips", (0, 1.22, -.2), .58, .64), ("chest", (0, 1.52, .32), .54, .58),
        ("neck", (0, 1.95, .58), .39, .4),
        ("head", (0, 2.3, .7), .35, .35)))
    a.head(1.12, [(-.38, .08, .05, .05), (-.24, .1, .33, .3), (.1, .12, .44, .38), (.55, .06, .35, .27),
                  (.88, .06, .31, .25), (1.04, .03, .2, .16), (1.08, .02, 0, 0)],
           [(-.15, -.2, .3, .15), (.15, -.28, .35, .19), (.6, -.27, .27, .13), (.88, -.25, .22, .11),
            (.98, -.22, .05, .03)])
    a.eyes(2.35, 58, .135, iris)
    a.nostrils(4.6)
    a.teeth(2.6, 4.7, 5, .17)
    a.leg("", (.48, 1.05, -.2), (.58, .58, .02), (.58, .17, -.2), .34, foot=1.45)
    a.arms((.44, 1.55, .62), .45, .2)
    return a


def horned(f, hide, belly, frill, frill_rim):
    """On four legs, with three horns before a frill."""
    a = Animal(f, hide, belly, stripes=.5, stations=(
        ("tip", (0, .75, -2), 0, 0), ("tail", (0, .85, -1.3), .26, .28), ("hips", (0, 1.08, -.55), .68, .68),
        ("chest", (0, 1.04, .25), .66, .62), ("neck", (0, 1.08, .75), .44, .44),
        ("head", (0, 1.16, 1.05), .36, .36)))
    a.head(1.1, [(-.2, .05, .2, .2), (.15, .06, .44, .42), (.55, -.02, .33, .3), (.8, -.08, .2, .21),
                 (.9, -.12, 0, 0)],
           [(0, -.25, .28, .12), (.3, -.32, .28, .14), (.65, -.33, .18, .09), (.84, -.3, .02, .02)], pitch=10)
    a.eyes(1.55, 68, .125, "#8a5220", glare=14)
    with a.in_head():
        f.horn([(0, .02, .72), (0, -.08, .92), (0, -.3, 1)], .18, frill_rim)
        f.horn([(0, .15, .62), (0, .36, .7), (0, .52, .7)], .1, IVORY)
        for _ in f.both_sides():
            f.horn([(.2, .32, .25), (.29, .6, .55), (.3, .98, .75)], .115, IVORY)
        with f.at((0, .34, -.12), (62,), (1, 1, .92)):
            f.lathe([(0, -.12), (.8, -.02, frill_rim), (.82, .06), (.68, .07, frill), (.45, .05, a.hide),
                     (0, .1)],
                    a.hide)
            for angle in range(-100, 101, 33):
                f.horn([(r * sin(angle), .02, -r * cos(angle)) for r in (.76, 1.02)], .1, IVORY)
    a.leg("", (.5, .85, -.58), (.58, .48, -.48), (.58, .15, -.6), .32, foot=1.1)
    a.leg("fore_", (.48, .8, .35), (.56, .45, .32), (.56, .14, .38), .27, foot=1.1)
    return a


def glider(f, hide, belly, membrane, tail, span=1.0):
    """The body of a flyer, hovering; it has no head yet."""
    a = Animal(f, hide, belly, stations=(
        ("tip", (0, 1.25, -.6 - tail), 0, 0), ("tail", (0, 1.3, -.6), .1, .1),
        ("hips", (0, 1.5, -.25), .29, .29),
        ("chest", (0, 1.85, .12), .38, .38), ("neck", (0, 2.22, .34), .2, .2),
        ("head", (0, 2.58, .45), .18, .18)))
    with f.at(size=(span, 1, 1)):
        a.wings((.25, 2, .12), (.85, 2.15, .1), (1.45, 2.4, .4), (2.75, 2.15, -.2),
                ((.15, 1.35, -.5), (.55, 1.52, -.42), (.95, 1.4, -.62), (1.25, 1.68, -.38), (1.7, 1.58, -.58),
                 (2.1, 1.98, -.26), (2.75, 2.13, -.22)), membrane)
    a.talons((.2, 1.4, -.22), a.hide)
    return a


def pterosaur(f, hide, belly, wing, crest):
    """A long beak, balanced by a long crest."""
    a = glider(f, hide, belly, (wing, wing, crest), tail=.35)
    a.head(1, [(-.3, .06, .04, .04), (-.15, .07, .25, .25), (.12, .06, .29, .29), (.42, 0, .18, .17),
               (.5, 0, .1, .1)],
           [(.05, -.14, .16, .08), (.4, -.16, .15, .08), (.9, -.17, .08, .05), (1.3, -.16, 0, 0)], pitch=8,
           jaw_paint="#f0a92e")
    a.eyes(2.1, 66, .125, FIRE, yaw=60)
    with a.in_head():
        f.horn([(0, .01, .32), (0, -.02, .85), (0, -.12, 1.45)], (.2, .12, 0), "#ffc84a", .85)
        f.horn([(0, .2, .1), (0, .42, -.4), (0, .55, -1.15)], (.11, .09, 0), crest, 2)
    return a


def raptor(f, hide, belly, crest):
    """Slender and quick, with a level back to sit on."""
    a = Animal(f, hide, belly, stripes=.4, stations=(
        ("tip", (0, 1.25, -1.75), 0, 0), ("tail", (0, 1.02, -.85), .2, .22), ("hips", (0, 1, -.2), .38, .4),
        ("chest", (0, 1.08, .35), .35, .37), ("neck", (0, 1.35, .72), .21, .22),
        ("head", (0, 1.66, .88), .19, .19)))
    a.head(.78, [(-.35, .08, .04, .04), (-.2, .1, .3, .28), (.1, .1, .37, .33), (.6, .02, .26, .2),
                 (.95, 0, .2, .16),
                 (1.05, 0, 0, 0)],
           [(-.1, -.18, .24, .12), (.2, -.24, .27, .14), (.65, -.23, .19, .1), (.96, -.2, .05, .04)])
    a.eyes(2.25, 60, .14, FIRE)
    a.teeth(2.7, 4, 3, .15)
    with a.in_head():
        for n in range(3):
            f.horn([(0, .36 - n * .1, .1 - n * .18), (0, .8 - n * .25, -.4 - n * .18)], .13, crest)
    a.leg("", (.33, .9, -.2), (.4, .52, .05), (.4, .13, -.2), .23, foot=1.6)
    a.arms((.28, 1.05, .55), .36, .18)
    return a
