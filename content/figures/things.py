"""Pictures of things that are worn, carried, forged or dug up, and that the emoji font doesn't have."""
from anatomy.palette import DARK_LEATHER, DARK_WOOD, GOLD, INK, IRON, IVORY, LEATHER, WOOD
from geometry import cos, sin
from kit import Clip, Figure, Spine, paint_of

BEAK, FEATHERS, DOWN = "#f0a92c", "#6b4a2e", "#d9b482"


# What a lord wears: each is shaped from the cloth and the metal of its suit.

def helmet(f, cloth, metal):
    with f.at((0, 0, 0), size=.9):
        f.lathe([(0, -.95), (.78, -.95), (.86, -.9), (.92, -.3), (.97, .1), (.9, .5), (.66, .85), (.3, 1.02),
                 (0, 1.06)], metal)
        f.lathe([(.8, -1), (.98, -.98), (.98, -.8), (.8, -.78)], GOLD)
        with f.at((0, -.02, .1), (0, 0, 0)):
            f.lathe([(0, .02), (.98, .02), (1, .12), (1, .26), (.98, .3), (0, .3)], GOLD)
        for _ in f.both_sides():
            with f.at(turn=(0, 24)):
                f.box((0, .13, 1.05), (.42, .12, .16), INK)
            for row in range(3):
                with f.at(turn=(0, 14 + 12 * (row % 2))):
                    f.ball((0, -.2 - .2 * row, .95 - row * .01), (.05, .05, .05), INK)
        f.box((0, -.35, .97), (.1, 1.2, .1), GOLD)
        f.horn([(0, .95, .35), (0, 1.55, .1), (0, 1.5, -.75), (0, .75, -1.35)], (.12, .3, .32, 0), cloth, 1.3)


def coat(f, cloth, metal):
    torso = Spine((None, (0, -.95, 0), .66, .48), (None, (0, -.35, 0), .52, .38),
                  (None, (0, .25, 0), .66, .46),
                  (None, (0, .7, 0), .56, .36), (None, (0, .88, 0), .24, .2))
    f.tube(torso, cloth)
    f.shell(torso, 1.15, 3.5, metal, GOLD, grow=.05)
    f.shell(torso, .75, 1.2, DARK_LEATHER, grow=.05)
    f.box((0, -.38, .46), (.24, .22, .08), GOLD)
    f.plate([(0, .05, .56), (.17, .3, .56), (0, .56, .52), (-.17, .3, .56)], .12, cloth)
    for _ in f.both_sides():
        sleeve = Spine((None, (.62, .56, 0), .25, .25), (None, (.86, .16, .02), .22, .22),
                       (None, (.96, -.28, .12), .2, .2))
        f.tube(sleeve, cloth.shade(.8))
        f.shell(sleeve, 1.4, 2, GOLD, grow=.03)
        with f.at((.66, .52, 0), (0, 0, -38), .38):
            f.lathe([(0, -.2), (1.05, -.2), (1, .12, metal), (.7, .62), (0, .82)], GOLD)


def trousers(f, cloth, metal):
    f.tube(Spine((None, (0, .55, 0), .5, .36), (None, (0, .85, 0), .46, .34), (None, (0, .95, 0), .44, .32)),
           cloth)
    f.lathe([(.3, .8), (.53, .8), (.53, 1), (.3, 1)], DARK_LEATHER)
    f.box((0, .9, .42), (.24, .24, .2), GOLD)
    for _ in f.both_sides():
        leg = Spine((None, (.24, .75, 0), .3, .32), (None, (.32, .1, .03), .27, .28),
                    (None, (.36, -.5, 0), .22, .23),
                    (None, (.38, -1.05, 0), .21, .22))
        f.tube(leg, cloth)
        f.shell(leg, 1.6, 2.9, metal, GOLD, grow=.04)
        f.ball((.34, -.16, .24), (.2, .22, .14), metal)
        f.shell(leg, .35, 1.1, metal, GOLD, arc=150, facing=180, grow=.04)


def boots(f, cloth, metal):
    for x, z, yaw in ((.42, .1, 12), (-.42, -.1, -4)):
        with f.at((x, 0, z), (0, yaw)):
            shaft = Spine((None, (0, -.62, -.12), .27, .3), (None, (0, -.1, -.14), .25, .27),
                          (None, (0, .72, -.1), .34, .36))
            f.tube(shaft, LEATHER)
            f.shell(shaft, 1.55, 2, cloth, GOLD, grow=.05)
            f.shell(shaft, .35, 1.35, metal, GOLD, arc=170, facing=180, grow=.04)
            f.ball((0, -.68, .2), (.3, .26, .56), LEATHER, down_to=-14)
            f.ball((0, -.64, .42), (.27, .22, .36), metal, down_to=0)
            f.box((0, -.78, .16), (.5, .1, .92), DARK_LEATHER)


def sword(f, cloth, metal):
    with f.at(turn=(0, 0, -42)):
        f.rod((0, -1.05, 0), (0, -.55, 0), .085, cloth)
        f.ball((0, -1.12, 0), .15, GOLD)
        f.horn([(-.46, -.42, 0), (0, -.54, 0), (.46, -.42, 0)], (.08, .11, .08), GOLD)
        f.ball((0, -.52, .09), .1, cloth)
        f.plate([(-.17, -.46, 0), (.17, -.46, 0), (.17, 1.0, 0), (0, 1.36, 0), (-.17, 1.0, 0)], .16, metal)


def falcon(f, cloth, metal):
    feather, pale = paint_of(FEATHERS), DOWN
    f.horn([(0, .55, .1), (0, .1, .12), (0, -.45, -.12), (0, -.8, -.3)], (.28, .38, .3, .1), pale)
    for x, y, z in ((-.13, .36, .38), (.13, .36, .38), (0, .2, .47), (-.2, .1, .42), (.2, .1, .42),
                    (0, -.04, .46), (-.15, -.18, .36), (.15, -.18, .36), (0, -.32, .33)):
        f.ball((x, y, z), (.05, .08, .05), feather)
    f.ball((0, .72, .12), (.34, .33, .35), cloth)
    f.lathe([(.2, .4), (.37, .42), (.36, .5), (.2, .52)], GOLD)
    f.horn([(0, .68, .42), (0, .66, .6), (0, .5, .64)], (.11, .09, 0), BEAK)
    f.horn([(0, 1, .05), (0, 1.25, -.02), (0, 1.3, -.2)], (.05, .08, 0), GOLD)
    for _ in f.both_sides():
        f.spot((.15, .76, .42), .07, .08, GOLD, (0, 24))
        f.horn([(.33, .42, 0), (.43, .05, -.08), (.33, -.5, -.28), (.1, -1.1, -.55)], (.16, .22, .17, 0),
               feather, 1.5)
        f.horn([(.16, -.5, .1), (.17, -.72, .16)], (.1, .06), BEAK)
    f.plate([(-.16, -.6, -.3), (.16, -.6, -.3), (.2, -1.15, -.55), (-.2, -1.15, -.55)], .1, feather.shade(.7))
    f.rod((-.75, -.8, .12), (.75, -.8, .12), .09, DARK_WOOD)
    for _ in f.both_sides():
        f.ball((.75, -.8, .12), .13, GOLD)


def hat(f, cloth, metal):
    with f.at((0, -.2, 0), (14, 0, -8)):
        f.lathe([(0, -.3), (1.1, -.26), (1.3, -.05), (1.1, -.16), (.68, -.12, cloth), (.66, .12, metal),
                 (.6, .55), (.3, .72), (0, .7)], metal)
        f.horn([(.55, .05, .4), (.8, .6, .2), (.75, 1.1, -.3)], (.06, .2, 0), "#d8442f", .4)


# What beasts wear

def claws(f, cloth, metal):
    f.ball((0, -.55, -.1), (.78, .42, .42), cloth, (0, 0, 0))
    for x, height in ((-.52, .85), (0, 1.1), (.52, .85)):
        f.ball((x, -.34, .2), (.25, .25, .25), GOLD)
        f.horn([(x, -.3, .22), (x * 1.2, .3, .42), (x * 1.2 + .06, height, .2)], (.21, .17, 0), metal)


def fang(f, cloth, metal):
    f.horn([(.34, .62, 0), (.34, -.05, .06), (.12, -.68, .06), (-.5, -1.2, 0)], (.42, .38, .25, 0), metal)
    with f.at((.34, .66, 0)):
        f.lathe([(0, -.2), (.5, -.2), (.52, .1), (.3, .3), (0, .32)], cloth)


def plates(f, cloth, metal):
    for n, (x, size) in enumerate(((-.5, .72), (.55, .72), (0, 1))):
        with f.at((x, -1 + size * .95, n * .22), (-8, x * -20, x * -22), size):
            outline = [(-.36, -.95), (.36, -.95), (.68, -.1), (0, 1.05), (-.68, -.1)]
            f.plate([(x, y, 0) for x, y in outline], .3, GOLD)
            f.plate([(x * .8, y * .82, .07) for x, y in outline], .36, metal)
    f.box((0, -.98, .3), (1.9, .3, .5), cloth)
    for x in (-.7, 0, .7):
        f.ball((x, -.98, .56), .11, GOLD)


def charm(f, cloth, metal):
    with f.at((0, -.32, 0), (90,)):
        f.lathe([(.42, -.1), (.66, -.12), (.7, 0), (.66, .12), (.42, .1)], metal)
    f.ball((0, -.32, .02), (.46, .46, .22), cloth)
    f.spot((-.14, -.14, .22), .1, .07, IVORY)
    for _ in f.both_sides():
        f.horn([(.05, .36, 0), (.5, .72, 0), (.42, 1.1, -.1), (0, 1.22, -.15)], (.05, .05, .05, .05),
               DARK_LEATHER)
    f.ball((0, .38, 0), .12, GOLD)


def tooth(f, cloth, metal):
    """A charm: a fang on a string."""
    f.horn([(.1, .3, 0), (.14, -.25, .06), (0, -.75, .06), (-.42, -1.2, 0)], (.36, .34, .22, 0), metal)
    with f.at((.1, .32, 0)):
        f.lathe([(0, -.16), (.42, -.16), (.44, .08), (.24, .24), (0, .26)], cloth)
    for _ in f.both_sides():
        f.horn([(.08, .5, 0), (.5, .8, 0), (.42, 1.12, -.1), (0, 1.22, -.15)], (.06, .06, .06, .06), DARK_LEATHER)


# Goods

def bar(f, place, metal, turn=0):
    """An ingot as it leaves its mould."""
    with f.at(place, (0, turn), (1.25, 1, .62)), f.at(turn=(0, 45)):
        f.lathe([(0, 0), (.72, 0), (.52, .42), (0, .42)], metal, sides=4, flat=True)


def ingots(f, cloth, metal):
    bar(f, (0, -.5, -.38), metal, 6)
    bar(f, (0, -.5, .42), metal, -4)
    bar(f, (.02, -.07, .02), metal, 14)


def cart(f, cloth, metal):
    with f.at(turn=(0, 0, 0)):
        with f.at((0, -.25, 0), size=(1.25, 1, .9)), f.at(turn=(0, 45)):
            f.lathe([(0, -.3), (.62, -.3), (.86, .42), (.92, .42), (.92, .52), (.7, .52), (0, .4)], metal,
                    sides=4,
                    flat=True)
        for x in (-.45, .45):
            for z in (-.52, .52):
                with f.at((x, -.62, z), (90,)):
                    f.lathe([(0, -.08), (.26, -.08), (.26, .08), (.12, .08, GOLD), (0, .14)], IRON)
        for n, (x, z, size) in enumerate(((-.5, 0, .34), (0, .2, .4), (.45, -.05, .36), (.05, -.3, .36))):
            with f.at((x, .28, z), (20 * n, 50 * n)):
                f.lathe([(0, -size), (size, -.1), (size * .7, size * .6), (0, size)], cloth, sides=5,
                        flat=True)


def scale(f, cloth, metal):
    with f.at(turn=(-8, 14, 0)):
        f.plate([(-.75, .55, 0), (-.3, .95, 0), (.3, .95, 0), (.75, .55, 0), (.62, -.35, .05),
                 (0, -1.05, .12),
                 (-.62, -.35, .05)], .5, cloth)
        f.horn([(0, .8, .22), (0, .1, .34), (0, -.85, .2)], (.07, .09, 0), metal)


def dust(f, cloth, metal):
    f.lathe([(0, -.75), (.95, -.75), (.8, -.55), (.45, -.05), (.16, .22), (0, .26)], cloth)
    for n in range(15):
        angle, height = n * 137, n / 15
        radius = .86 - height * .75
        with f.at((radius * sin(angle), -.62 + height * .85, radius * cos(angle)), (40 * n, 70 * n)):
            f.box((0, 0, 0), .15 + .05 * (n % 3), metal if n % 2 else GOLD)


def anvil(f, cloth, metal):
    f.box((0, -.85, 0), (1.2, .2, .7), metal)
    f.box((0, -.55, 0), (.6, .5, .46), metal)
    f.box((.1, -.08, 0), (1.45, .44, .6), metal)
    f.horn([(-.55, -.06, 0), (-1.1, 0, 0)], (.28, .04), metal)
    with f.at((.25, .42, 0), (0, 20, 62)):
        f.rod((0, -.15, 0), (0, 1.05, 0), .075, WOOD)
        f.box((0, -.12, 0), (.62, .36, .36), IRON)
        f.box((0, -.12, 0), (.16, .4, .4), GOLD)


def sack(f, cloth, metal):
    f.lathe([(0, -1), (.6, -1), (.92, -.78), (1, -.35), (.84, .18), (.46, .5), (.4, .6), (0, .6)], cloth)
    f.lathe([(.36, .5), (.5, .5), (.52, .58), (.5, .66), (.36, .66)], GOLD)
    f.lathe([(.38, .62), (.62, .92), (.56, .98), (.3, .8), (0, .76)], cloth.shade(.85))
    f.box((.1, -.42, .93), (.5, .46, .1), metal, (0, 6))
    f.box((.1, -.26, .98), (.54, .18, .1), DARK_LEATHER, (0, 6))
    f.ball((.1, -.34, 1.05), .07, GOLD)
    f.horn([(-.62, .42, .25), (-.62, 0, .76), (-.42, -.45, .9), (.1, -.86, .62)], (.1, .1, .1, .08), metal)


def coin(f, place, turn=(90,)):
    with f.at(place, turn):
        f.lathe([(0, -.07), (.34, -.07), (.38, 0), (.34, .07), (.25, .07), (.25, .03), (0, .03)], GOLD)


def purse(f, cloth, metal):
    with f.at((0, .08, -.1), size=.92):
        f.lathe([(0, -1), (.6, -1), (.95, -.72), (.98, -.3), (.76, .2), (.38, .48), (.34, .56), (0, .56)], cloth)
        f.lathe([(.3, .46), (.46, .46), (.48, .54), (.46, .62), (.3, .62)], metal)
        f.lathe([(.34, .58), (.64, .9), (.58, .96), (.3, .78), (0, .74)], cloth.shade(.85))
    coin(f, (-.1, -.3, .93), (78,))
    coin(f, (.62, -.78, .62), (12, 0, 8))
    coin(f, (.66, -.64, .6), (8, 0, -6))
    coin(f, (-.6, -.78, .7), (10, 0, -6))


def scroll(f, cloth, metal):
    with f.at(turn=(0, 0, -6)):
        f.box((0, 0, 0), (1.3, 1.9, .06), cloth)
        for y in (-1, 1):
            f.rod((-.78, y, .04), (.78, y, .04), .15, cloth.shade(.88))
            for _ in f.both_sides():
                f.ball((.9, y, .04), .14, metal)
        for row, width in enumerate((.62, .5, .62)):
            y = .5 - .5 * row
            f.ball((-.42, y, .06), (.11, .11, .05), GOLD if row else "#4fa828")
            f.box((-.17 + width / 2, y, .05), (width, .12, .04), DARK_LEATHER)


def gauntlet(f, cloth, metal):
    f.lathe([(0, -1.1), (.66, -1.1, GOLD), (.7, -.98, metal), (.48, -.45), (.44, -.3), (0, -.3)], metal)
    f.ball((0, .12, -.05), (.62, .6, .46), metal)
    for n, x in enumerate((-.44, -.15, .15, .44)):
        f.horn([(x, .62, -.1), (x, .62, .34), (x, .2, .5), (x, -.02, .34)], (.17, .19, .18, .14), metal)
        f.ball((x, .64, .3), .1, GOLD)
    f.horn([(.62, -.2, .1), (.5, -.1, .56), (.05, -.12, .62)], (.2, .2, .16), metal)


# Of each suit the cloth and the metal.
SUITS = {"guard": ("#2f66c4", "#b4c2d4"), "royal": ("#b3262e", "#f0b63a"), "hunter": ("#2f8a46", "#7f8a99"),
         "steward": ("#7440b0", "#cfd6e6")}
BEAST_METALS = {"bone": "#f4ecd8", "iron": "#7d8998", "steel": "#cbd9ea", "golden": "#f5b731"}
BEAST_WEAR = {"claws": (claws, LEATHER), "plates": (plates, LEATHER), "charm": (charm, "#2fb7a8")}
WORN = {"helmet": helmet, "coat": coat, "trousers": trousers, "boots": boots, "sword": sword, "drone": falcon}
OTHERS = {"hat": (hat, DARK_LEATHER, "#a8713c"), "armor": (coat, DARK_LEATHER, "#aab6c6"),
          "hide": (coat, "#8a5a34", "#b98a58"),
          "soldier": (helmet, "#c9382c", "#aab6c6"), "sharp_claws": (claws, "#9c3a2c", "#e4d3a8"),
          "forged_claws": (claws, "#9c3a2c", "#5d6672"), "cave_plates": (plates, "#9c3a2c", "#8793a3"),
          "amber_charm": (charm, "#f09a1e", "#f0b63a"), "fang": (fang, "#8a5a34", "#f4ecd8"),
          "beast_scale": (scale, "#a8632c", "#f2c46a"),
          "ingots": (ingots, IRON, "#98a3b1"), "aluminium": (ingots, IRON, "#dfe8f2"),
          "mine_cart": (cart, "#4fc0e8", "#6d7682"), "dragon_scale": (scale, "#2f9a57", "#c9f08a"),
          "chip_dust": (dust, "#3f6fd8", "#8fd8ff"), "anvil": (anvil, IRON, "#5d6672"),
          "gauntlet": (gauntlet, IRON, "#c3cedb"), "sack": (sack, "#a8713c", DARK_LEATHER),
          "purse": (purse, "#9c3a2c", "#f0b63a"), "scroll": (scroll, "#f1dcae", WOOD), "tooth_charm": (tooth, "#f0b63a", "#f4ecd8")}
# span, and height of the middle
CLOSE = {helmet: (2.75, .28), falcon: (2.7, .05), ingots: (1.95, -.1), sword: (2.5, .05)}


def cast(stage):
    things = {f"{suit}_{name}": (shape, *paints) for suit, paints in SUITS.items()
              for name, shape in WORN.items()}
    things |= {f"{metal}_{name}": (shape, cloth, paint) for metal, paint in BEAST_METALS.items()
               for name, (shape, cloth) in BEAST_WEAR.items()}
    for name, (shape, cloth, metal) in (things | OTHERS).items():
        thing = Figure(f"thing_{name}", 1.4)
        span, height = CLOSE.get(shape, (2.5, 0))
        thing.bone("middle", None, (0, height, 0))
        shape(thing, thing.dye("cloth", cloth), thing.dye("metal", metal))
        thing.clips = {"idle": Clip(1, lambda _: {})}
        stage.drawing(thing.name, thing, focus="middle", span=span, yaw=24, pitch=14)
