"""What a beast wears at each of its three ranks: leather, steel, then gold under a banner."""
from anatomy.palette import DARK_LEATHER, DARK_WOOD, GOLD, IVORY, LEATHER, STEEL
from geometry import add, scale

RANKS = (1, 2, 3)
CLOTHS = {1: "#e8d9b0", 2: "#2f63c4", 3: "#c92f2a"}
GEM = "#3fe6e0"


def armor(animal, rank, back, collar, helm):
    """`back` and `collar` are stretches of the body, and `helm` is one of the skull."""
    f = animal.figure.part(f"armor_{rank}")
    cloth = f.dye("cloth", CLOTHS[rank])
    plate, rim = {1: (LEATHER, DARK_LEATHER), 2: (f.dye("metal", STEEL), DARK_LEATHER),
                  3: (GOLD, GOLD.shade(.55))}[rank]
    start, end = back
    middle, length = (start + end) / 2, end - start
    f.shell(animal.body, start, end, cloth, (LEATHER, IVORY, GOLD)[rank - 1], arc=150 + 20 * rank, grow=.05)
    f.shell(animal.body, middle - length * .08, middle + length * .08, DARK_LEATHER, grow=.07)
    f.shell(animal.body, *collar, plate, rim if rank > 1 else None, grow=.05)
    for angle in (-110, -55, 0, 55, 110):
        _spike(f, animal, sum(collar) / 2, angle, .06 + .08 * rank, IVORY)
    if rank > 1:
        for n in range(3):
            f.shell(animal.body, start + length * (.08 + .28 * n), start + length * (.38 + .28 * n), plate,
                    rim, arc=92,
                    grow=.095 + .025 * n)
        with f.at(**animal.head_frame):
            _helm(f, animal.skull, helm, plate, rim, rank)
    for _ in f.both_sides():
        for leg in animal.legs:
            f.shell(leg, 2.05, 2.2 + .2 * rank, plate, grow=.04)
        if rank == 3:
            for along in (start + length * .25, start + length * .75):
                _spike(f, animal, along, 38, .45, IVORY)
    if rank == 3:
        _banner(f, animal, middle, cloth)
    return f


def _spike(f, animal, along, angle, length, paint):
    bone, place, outwards = animal.on_body(along, angle, -.04)
    with f.on(bone):
        f.horn([place, add(place, scale(outwards, length))], .035 + length * .2, paint)


def _helm(f, skull, stretch, plate, rim, rank):
    f.shell(skull, *stretch, plate, rim, arc=62, grow=.035)
    if rank == 3:
        with f.at(skull.ring(sum(stretch) / 2, [0], .06)[0]):
            f.lathe([(.12, -.04), (.13, .04), (0, .2)], GEM, sides=5, flat=True)


def _banner(f, animal, along, cloth):
    bone, place, _ = animal.on_body(along)
    with f.at(place, (-8,), bone=bone):
        f.rod((0, 0, 0), (0, 1.35, 0), .03, DARK_WOOD)
        f.horn([(0, 1.33, 0), (0, 1.55, 0)], .07, GOLD)
        f.fin([(None, (x, 1.3 - drop, -z), (x, .85 + drop, -z)) for x, drop, z in
               ((0, 0, 0), (.06, .04, .3), (-.05, .11, .6), (.04, .21, .95))], (GOLD, cloth, cloth), .03)
