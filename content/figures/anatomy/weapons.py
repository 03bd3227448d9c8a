"""What people hold. Each is a function of a `Person`; those that take paints return one."""
from anatomy.palette import DARK_LEATHER, DARK_WOOD, FIRE, GOLD, IRON, IVORY, WOOD


def in_hand(side):
    """Lets `build(figure, person)` work in a fist's frame, where +x points away from the body."""
    def decorate(build):
        def wear(person):
            with person.hand(side):
                build(person.figure, person)
        return wear
    return decorate


def sword(length=1.0, width=.1, guard=GOLD):
    @in_hand("r")
    def wear(f, p):
        with f.at(turn=(14, 0, -14)):
            f.rod((0, -.18, 0), (0, .15, 0), .04, DARK_LEATHER)
            f.box((0, .15, 0), (.36, .07, .09), guard)
            f.plate([(-width * .8, .17, 0), (width * .8, .17, 0), (width, length * .92, 0),
                     (0, length + .14, 0),
                     (-width, length * .92, 0)], .09, p.metal)
    return wear


def spear(length=1.5, pennant=False):
    @in_hand("r")
    def wear(f, p):
        with f.at(turn=(4, 0, -7)):
            f.rod((0, -.75, 0), (0, length, 0), .04, WOOD)
            f.plate([(0, length - .08, 0), (.12, length + .12, 0), (0, length + .5, 0),
                     (-.12, length + .12, 0)], .12,
                    p.metal)
            if pennant:
                f.plate([(0, length - .08, 0), (0, length - .42, 0), (.3, length - .3, -.55)], .05, p.cloth)
    return wear


def hammer(band=GOLD):
    @in_hand("r")
    def wear(f, p):
        with f.at(turn=(12, 0, -18)):
            f.rod((0, -.3, 0), (0, .95, 0), .045, DARK_WOOD)
            f.box((0, .85, 0), (.28, .3, .52), p.metal)
            f.box((0, .85, 0), (.31, .33, .13), band)
    return wear


@in_hand("r")
def axe(f, p):
    with f.at(turn=(4, 0, -30)):
        f.rod((0, -.4, 0), (0, 1.15, 0), .045, DARK_WOOD)
        for _ in f.both_sides():
            f.plate([(0, .76, 0), (.3, .56, 0), (.42, .85, 0), (.3, 1.16, 0), (0, .98, 0)], .11, p.metal)


def staff(gem):
    @in_hand("r")
    def wear(f, _):
        with f.at(turn=(2, 0, -9)):
            f.rod((0, -.85, 0), (0, 1.05, 0), .04, DARK_WOOD)
            with f.at((0, 1.3, 0)):
                f.lathe([(0, -.24), (.15, 0), (0, .3)], gem, sides=5, flat=True)
            for _ in f.both_sides():
                f.horn([(0, .95, 0), (.22, 1.15, 0), (.2, 1.45, 0)], .055, GOLD)
    return wear


def bow(paint=WOOD):
    @in_hand("l")
    def wear(f, _):
        with f.at(turn=(0, 35)):
            for sign in (1, -1):
                f.horn([(0, 0, 0), (0, sign * .35, -.03), (0, sign * .66, -.24), (0, sign * .8, -.2)],
                       (.05, .055, .04, .02), paint)
            f.rod((0, -.68, -.26), (0, .68, -.26), .012, IVORY)
    return wear


def hand_cannon(barrel=IRON, band=GOLD):
    @in_hand("r")
    def wear(f, _):
        with f.at((.06, .24, 0), (80,)):
            f.lathe([(0, -.62), (.15, -.55), (.18, -.2, band), (.19, -.08, barrel), (.16, .4, band),
                     (.25, .5),
                     (.25, .62), (.15, .62, "#181414"), (0, .45)], barrel)
        f.rod((0, -.14, 0), (.04, .15, 0), .05, DARK_WOOD)
    return wear


@in_hand("l")
def bomb(f, _):
    f.ball((0, .2, .05), .18, IRON)
    f.horn([(0, .35, .05), (.06, .5, .05)], (.025, .02), IVORY)
    f.ball((.07, .53, .05), .05, FIRE)


def book(paint):
    @in_hand("l")
    def wear(f, _):
        with f.at((0, .14, .1), (-15, 25)):
            f.box((0, 0, 0), (.36, .46, .13), paint)
            f.box((.02, 0, 0), (.35, .48, .08), IVORY)
            f.spot((0, 0, .07), .08, .1, GOLD, rise=.4)
    return wear


def round_shield(rim):
    @in_hand("l")
    def wear(f, p):
        with f.at((.06, 0, .12), (90, 32)):
            f.lathe([(0, 0), (.39, 0, rim), (.39, .05), (.32, .07, p.cloth), (.12, .11, rim), (.08, .18),
                     (0, .2)],
                    DARK_WOOD)
    return wear


def tower_shield(rim):
    @in_hand("l")
    def wear(f, p):
        outline = [(0, -.72), (.36, -.36), (.4, .42), (0, .54), (-.4, .42), (-.36, -.36)]
        with f.at((-.04, 0, .15), (0, 18)):
            f.plate([(x, y, 0) for x, y in outline], .14, rim)
            f.plate([(x * .8, y * .84, .035) for x, y in outline], .14, p.cloth)
            f.plate([(0, -.3, .09), (.16, .02, .09), (0, .28, .09), (-.16, .02, .09)], .12, rim)
    return wear
