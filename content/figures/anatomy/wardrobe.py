"""Hair, hats and clothes. Each is a function of a `Person`; those that take colours return one."""
import functools

from anatomy.palette import DARK_LEATHER, GOLD, INK, IVORY, LEATHER, WHITE
from geometry import cos, sin, turned
from kit import Spine


def on_head(build):
    """Lets `build(figure, person)` work in the head's frame."""
    @functools.wraps(build)
    def wear(person):
        with person.head():
            build(person.figure, person)
    return wear


def _scalp(yaw, height, radius=1.05):
    return turned((0, 0, radius), (-height, yaw))


# Hair

@on_head
def cropped(f, p):
    """What shows below a hat."""
    f.ball((0, 0, -.04), 1.07, p.hair, (-52,), down_to=-8)
    for _ in f.both_sides():
        f.horn([_scalp(72, 35, .95), _scalp(70, 5, .97), _scalp(68, -22, .98)], .17, p.hair)


@on_head
def swept(f, p):
    for yaw, end in ((-32, -64), (-12, -42), (12, -14), (30, 58)):
        f.horn([_scalp(yaw * .6 + 15, 72, .95), _scalp(yaw, 47, 1.04), _scalp(end, 25)], .3,
               p.hair.shade(1 - yaw % 20 / 90), .6)


@on_head
def spiky(f, p):
    for yaw, height in ((0, 48), (-42, 46), (42, 46), (-80, 58), (80, 58), (0, 78), (150, 55), (-150, 55)):
        f.horn([_scalp(yaw, height - 6, .85), _scalp(yaw, height, 1.25),
                _scalp(yaw * 1.15, height + 14, 1.5)], .32,
               p.hair)


@on_head
def curly(f, p):
    for height, count in ((18, 8), (52, 7), (88, 1)):
        for n in range(count):
            yaw = 360 * n / count
            if height > 20 or 50 < yaw < 310:
                f.ball(_scalp(yaw, height, .95), .42, p.hair.shade(1 - n % 2 * .2))


@on_head
def flowing(f, p):
    f.horn([(0, .5, -.45), (0, -.3, -.55), (0, -1.15, -.62), (0, -1.6, -.7)], (.75, 1.05, .95, .3),
           p.hair.shade(.8),
           .55)
    for _ in f.both_sides():
        f.horn([(.78, .55, .25), (1, -.2, .22), (.88, -.9, .38), (.95, -1.45, .55)], .27, p.hair)


@on_head
def ponytail(f, p):
    f.ball((.2, 1, -.55), .24, GOLD)
    f.horn([(.2, 1, -.55), (.55, 1.35, -.95), (1, .6, -1.15), (1.05, -.6, -.95)], (.16, .38, .4, 0), p.hair)


@on_head
def bun(f, p):
    f.ball((0, 1.15, -.3), .42, p.hair)
    f.rod((-.6, 1.1, -.3), (.6, 1.4, -.3), .05, GOLD)


@on_head
def braids(f, p):
    for _ in f.both_sides():
        for n in range(4):
            f.ball((.95 - n * .04, -.4 - n * .3, .15 + n * .16), .25 - n * .025, p.hair.shade(1 - n % 2 * .2))


@on_head
def moustache(f, p):
    for _ in f.both_sides():
        f.horn([(.02, -.38, .97), (.3, -.44, .92), (.6, -.3, .82)], (.08, .13, 0), p.hair)


def beard(length=.5):
    @on_head
    def wear(f, p):
        moustache.__wrapped__(f, p)
        f.horn([(0, -.68, .42), (0, -.9, .58), (0, -.9 - length * .6, .72), (0, -.95 - length, .85)],
               (.62, .6, .4, 0),
               p.hair, .62)
        for _ in f.both_sides():
            f.horn([(.9, -.05, .28), (.76, -.5, .42), (.35, -.85, .55)], (.12, .24, .3), p.hair)
    return wear


# Hats

def helmet(paint=None, rim=None, nasal=True):
    @on_head
    def wear(f, p):
        shell, edge = paint or p.metal, rim or (paint or p.metal)
        with f.at((0, 0, -.02), (-14,)):
            f.lathe([(0, .2), (1.14, .2), (1.15, .42), (1.04, .44, shell), (.88, .86), (.5, 1.14), (0, 1.28)],
                    edge)
        if nasal:
            f.plate([(-.13, .6, 1.04), (0, -.02, 1.1), (.13, .6, 1.04), (0, .9, .95)], .14, edge)
        for _ in f.both_sides():
            f.ball((.97, -.1, .08), (.16, .52, .42), shell, (0, -12, -8))
    return wear


def kettle_hat(paint=None):
    @on_head
    def wear(f, p):
        with f.at(turn=(-16,)):
            f.lathe([(0, .42), (1.5, .25), (1.52, .33), (1.03, .55, p.cloth), (.97, .75, paint or p.metal),
                     (.6, 1.12),
                     (0, 1.25)], paint or p.metal)
    return wear


def plume(paint=None):
    @on_head
    def wear(f, p):
        f.horn([(0, 1.1, .15), (0, 1.65, -.1), (0, 1.6, -.85), (0, .8, -1.5)], (.1, .26, .28, 0),
               paint or p.cloth, 1.4)
    return wear


def horns(paint=IVORY):
    @on_head
    def wear(f, _):
        for _ in f.both_sides():
            f.horn([(.75, .7, 0), (1.35, .95, .05), (1.4, 1.65, .15)], .25, paint)
    return wear


def hood(paint=None):
    @on_head
    def wear(f, p):
        cloth = paint or p.cloth
        with f.at((0, .02, 0), (-82,)):
            f.lathe([(.8, -.3), (.98, -.52), (1.12, -.56), (1.24, -.2), (1.15, .45), (.7, 1.05), (0, 1.45)],
                    cloth)
        with f.on("chest"):
            f.lathe([(0, -1.3), (1.05, -1.3), (.85, -.95), (.4, -.7)], cloth)
    return wear


def pointed_hat(paint=None):
    @on_head
    def wear(f, p):
        with f.at(turn=(-16, 0, 6)):
            f.lathe([(0, .5), (1.65, .36), (1.68, .44), (.98, .66, GOLD), (.9, .9), (0, .9)],
                    paint or p.cloth)
            f.horn([(0, .8, 0), (0, 1.45, -.1), (.2, 2, -.3), (.8, 2.1, -.5)], (.88, .52, .24, 0),
                   paint or p.cloth)
    return wear


def brimmed_hat(paint, band=None):
    @on_head
    def wear(f, p):
        with f.at(turn=(-17, 0, -5)):
            f.lathe([(0, .5), (1.3, .46), (1.65, .6), (1.3, .56), (.98, .6, band or p.cloth),
                     (.95, .82, paint),
                     (.82, 1.22), (0, 1.32)], paint)
    return wear


def feather(paint):
    @on_head
    def wear(f, _):
        f.horn([(.85, .7, .3), (1.15, 1.3, -.05), (1.2, 1.75, -.75)], (.05, .28, 0), paint, .4)
    return wear


def crown(gem="#e8383c", points=8, height=.55):
    @on_head
    def wear(f, _):
        with f.at(turn=(-10,)):
            f.lathe([(.8, .62), (.95, .62), (.97, .88), (.8, .88)], GOLD)
            for n in range(points):
                with f.at(turn=(0, 360 * n / points)):
                    f.plate([(-.3, .84, .86), (.3, .84, .86), (0, .86 + height, 1.02)], .12, GOLD)
            f.spot((0, .8, .98), .15, .18, gem, rise=.7)
    return wear


def headband(paint, gem=None):
    @on_head
    def wear(f, _):
        with f.at(turn=(-14,)):
            f.lathe([(.9, .24), (1.12, .26), (1.06, .48), (.9, .5)], paint)
            if gem:
                f.plate([(0, .16, 1.14), (.2, .45, 1.12), (0, .85, 1.06), (-.2, .45, 1.12)], .22, gem)
    return wear


def turban(paint, gem="#2fc2c9"):
    @on_head
    def wear(f, _):
        f.ball((0, .95, -.15), (.85, .6, .85), paint)
        for _ in f.both_sides():
            f.ball((0, .68, -.08), (1.2, .42, 1.12), paint, (-10, 0, 15))
        f.spot((0, .78, 1.02), .24, .28, GOLD, (-15,), .4)
        f.spot((0, .79, 1.09), .14, .18, gem, (-15,), .6)
    return wear


@on_head
def goggles(f, _):
    headband(DARK_LEATHER).__wrapped__(f, _)
    for _ in f.both_sides():
        with f.at(_scalp(21, 36), (58, 21)):
            f.lathe([(.34, -.1), (.34, .2), (.25, .2, "#8fe6f2"), (0, .26)], GOLD)


@on_head
def eye_patch(f, _):
    with f.at(turn=(3, 23)):
        f.spot((0, 0, 1.07), .28, .29, INK)
    with f.at(turn=(0, 0, -24)):
        f.lathe([(.98, .06), (1.03, .07), (1.02, .17), (.97, .18)], INK)


@on_head
def spectacles(f, _):
    for _ in f.both_sides():
        with f.at((.37, -.07, 1.03), (90, 14)):
            f.lathe([(.27, 0), (.34, 0), (.34, .05), (.27, .05), (.27, 0)], GOLD)


def mask(paint):
    @on_head
    def wear(f, _):
        f.ball((0, -.03, .05), 1.09, paint, (172,), down_to=16)
    return wear


@on_head
def earrings(f, _):
    for _ in f.both_sides():
        f.ball((1.02, -.45, .08), .11, GOLD)


@on_head
def pointed_ears(f, p):
    for _ in f.both_sides():
        f.horn([(.92, -.15, .1), (1.3, .05, 0), (1.65, .38, -.12)], .22, p.skin, .6)


# Clothes

def cuirass(paint=None, rim=None, emblem=None):
    def wear(p):
        f = p.figure
        f.shell(p.torso, 1.25, 3.3, paint or p.metal, rim, grow=.035)
        if emblem:
            with f.on("chest"):
                f.plate([(0, 1, .32), (.09, 1.13, .33), (0, 1.25, .3), (-.09, 1.13, .33)], .08, emblem)
    return wear


def pauldrons(paint=None, rim=None, size=.2):
    def wear(p):
        for _ in p.figure.both_sides():
            with p.figure.at((.39, 1.25, 0), (0, 0, -32), size, "arm_*"):
                p.figure.lathe([(0, -.15), (1.08, -.15), (1.02, .12, paint or p.metal), (.7, .62), (0, .85)],
                               rim or paint or p.metal)
    return wear


def cape(paint=None, rim=None):
    def wear(p):
        fall = Spine(("cape", (0, .26, -.2), .54, .36), ("cape", (0, .85, -.1), .43, .3),
                     ("chest", (0, 1.36, -.02), .3, .21))
        p.figure.shell(fall, 0, 2, paint or p.cloth, rim, arc=170, lining=paint or p.cloth.shade(.5))
        scarf(paint)(p)
    return wear


def scarf(paint=None):
    def wear(p):
        with p.figure.at((0, 1.35, .02), (10,), bone="chest"):
            p.figure.lathe([(.15, -.07), (.3, -.06), (.32, .02), (.15, .09)], paint or p.cloth)
    return wear


def fur_collar(paint=WHITE):
    def wear(p):
        with p.figure.on("chest"):
            for angle in range(25, 360, 44):
                p.figure.ball((.3 * sin(angle), 1.34 - .05 * cos(angle), .23 * cos(angle)), .135, paint)
    return wear


def robe(rim=GOLD):
    def wear(p):
        skirt = Spine(("hips", (0, .14, 0), .48, .42), ("hips", (0, .5, 0), .38, .31),
                      ("hips", (0, .88, 0), .25, .19))
        p.figure.shell(skirt, 0, 2, p.cloth, rim, grow=.02)
        p.figure.shell(p.torso, 1.2, 3.4, rim, arc=26, facing=180, grow=.015)
    return wear


def apron(paint=LEATHER):
    return lambda p: p.figure.shell(p.torso, 0, 2.6, paint, arc=110, facing=180, grow=.02)


def quiver(p):
    f = p.figure
    with f.at((0, 1.05, -.33), (0, 0, 28), bone="chest"):
        f.lathe([(0, -.3), (.1, -.3), (.12, .35), (0, .35)], LEATHER)
        for x in (-.06, .06):
            f.plate([(x, .3, 0), (x + .06, .52, 0), (x, .68, 0), (x - .06, .52, 0)], .05, IVORY)
