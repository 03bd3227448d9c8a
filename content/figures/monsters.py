"""What lives in the wilds. The carnotaurus is the boss."""
from anatomy import dinosaurs, gaits
from anatomy.animals import Animal
from anatomy.palette import FIRE, INK, IVORY
from kit import Figure, Spine

CLAWS = "#3a3230"


def ears(a, root, tip, width, inner):
    f = a.figure
    with a.in_head():
        for _ in f.both_sides():
            f.horn([root, tip], width, a.hide.shade(.6), .55)
            with f.at((0, 0, width * .3)):
                f.horn([root, tuple(r + (t - r) * .8 for r, t in zip(root, tip))], width * .6, inner, .55)


def direwolf(f):
    a = Animal(f, "#7e8aa3", "#e6e9f0", stations=(
        ("tip", (0, 1.5, -1.85), 0, 0), ("tip", (0, 1.15, -1.45), .21, .23),
        ("tail", (0, 1.12, -.95), .11, .12),
        ("hips", (0, 1.05, -.55), .36, .38), ("chest", (0, 1.1, .25), .47, .53),
        ("neck", (0, 1.35, .65), .38, .4),
        ("head", (0, 1.55, .9), .3, .3)))
    a.head(1, [(-.3, .05, .05, .05), (-.15, .06, .38, .34), (.15, .06, .42, .36), (.42, -.04, .23, .19),
               (.8, -.06, .16, .13), (.86, -.06, 0, 0)],
           [(0, -.2, .24, .1), (.3, -.24, .2, .11), (.6, -.23, .14, .07), (.78, -.21, .04, .03)], pitch=6)
    a.eyes(2.45, 48, .11, FIRE, glare=28, yaw=34)
    a.teeth(3.3, 3.9, 2, .17)
    ears(a, (.24, .28, -.02), (.36, .82, -.08), .19, "#d9b8b0")
    with a.in_head():
        f.ball((0, .02, .82), (.1, .075, .08), INK)
    a.ruff(5.5, .46, a.belly)
    a.ruff(4.8, .42, a.hide.shade(.55))
    a.spikes(3.1, 4.2, (.2, .26, .32), a.hide.shade(.4), sweep=.9)
    a.leg("", (.28, .9, -.58), (.33, .5, -.68), (.33, .11, -.66), .21, claws=CLAWS, foot=1.4)
    a.leg("fore_", (.32, .9, .35), (.35, .5, .34), (.35, .11, .4), .21, claws=CLAWS, foot=1.4)
    return gaits.walker_clips(a, "bite", keeps_attacking=True)


def grafit(f):
    """A boar with a back of stone."""
    a = Animal(f, "#8f5a3c", "#c99a72", stripes=.6, stations=(
        ("tip", (0, 1.25, -1.4), .02, .02), ("tail", (0, 1, -1.12), .09, .09),
        ("hips", (0, .88, -.65), .52, .5),
        ("chest", (0, 1, .1), .68, .7), ("neck", (0, .98, .55), .56, .58), ("head", (0, .95, .8), .42, .42)))
    a.head(1.05, [(-.2, .05, .3, .3), (.12, .04, .5, .48), (.5, -.08, .32, .29), (.82, -.12, .23, .2)],
           [(.05, -.3, .3, .12), (.35, -.36, .27, .12), (.6, -.35, .2, .08), (.76, -.33, .05, .03)], pitch=8)
    a.eyes(1.5, 48, .105, "#e03a2a", glare=30, yaw=36)
    ears(a, (.34, .34, .05), (.68, .72, -.05), .19, "#d99a86")
    with a.in_head():
        f.ball((0, -.11, .83), (.25, .21, .09), "#e0a08a")
        for _ in f.both_sides():
            f.spot((.09, -.1, .905), .045, .07, INK)
            f.horn([(.2, -.3, .55), (.46, -.16, .72), (.48, .28, .8)], .1, IVORY)
    a.spikes(1.9, 4.3, (.3, .42, .55, .58, .48), "#6f7885", girth=.5)
    a.spikes(2.1, 3.8, (.24, .34, .36), "#8f98a5", angle=42, girth=.6)
    a.leg("", (.36, .62, -.66), (.42, .36, -.68), (.42, .1, -.68), .22, claws=CLAWS, foot=1)
    a.leg("fore_", (.46, .66, .25), (.5, .37, .25), (.5, .11, .28), .25, claws=CLAWS, foot=1)
    return gaits.walker_clips(a, "butt", keeps_attacking=True)


def tiger(f):
    a = Animal(f, "#f2922e", "#fff1d8", stripes=.08, steps=4, stations=(
        ("tip", (0, 1.6, -1.75), .07, .07), ("tail", (0, 1.05, -1.3), .09, .09),
        ("hips", (0, 1, -.65), .41, .42),
        ("chest", (0, 1.05, .25), .5, .53), ("head", (0, 1.4, .85), .34, .34)))
    a.head(1.08, [(-.32, .05, .05, .05), (-.18, .06, .4, .36), (.12, .06, .48, .41), (.38, -.02, .34, .27),
                  (.6, -.06, .22, .15), (.64, -.06, 0, 0)],
           [(0, -.24, .26, .1), (.2, -.3, .22, .12), (.42, -.3, .16, .09), (.56, -.27, .04, .03)])
    a.eyes(2.6, 46, .115, "#7ac943", glare=24, yaw=30)
    with a.in_head():
        f.ball((0, .02, .63), (.09, .06, .06), "#7a3a34")
        for along in (1.5, 2):
            f.shell(a.skull, along, along + .18, a.hide.shade(.08), arc=75, grow=.012)
        for _ in f.both_sides():
            f.ball((.13, -.11, .54), (.16, .12, .14), a.belly)
            f.horn([(.16, -.15, .55), (.17, -.42, .58), (.16, -.66, .5)], .065, IVORY)
            f.ball((.34, .42, -.02), (.15, .16, .07), a.hide.shade(.35))
            f.spot((.34, .42, .04), .09, .1, a.belly)
            for y in (-.02, -.18):
                f.horn([(.35, y, .1), (.68, y * 1.8 - .06, -.02)], .15, a.belly)
    a.leg("", (.31, .85, -.66), (.37, .48, -.72), (.37, .12, -.72), .25, foot=1.3)
    a.leg("fore_", (.35, .88, .35), (.39, .48, .35), (.39, .13, .42), .26, foot=1.3)
    return gaits.walker_clips(a, "bite", keeps_attacking=True)


def mammoth(f):
    a = Animal(f, "#96603a", "#6b4026", stations=(
        ("tip", (0, .9, -1.5), .04, .04), ("tail", (0, 1.35, -1.3), .1, .1),
        ("hips", (0, 1.35, -.65), .72, .72),
        ("chest", (0, 1.55, .15), .85, .92), ("neck", (0, 1.75, .65), .62, .66),
        ("head", (0, 1.9, .9), .45, .45)))
    a.head(1.2, [(-.3, .1, .2, .2), (0, .14, .5, .58), (.32, .06, .44, .48), (.55, -.08, .24, .26),
                 (.6, -.1, 0, 0)])
    a.eyes(2.25, 60, .095, "#b5601e", glare=22, yaw=42)
    with a.in_head():
        f.bone("trunk", None, (0, -.35, .68))
        f.tube(Spine(("head", (0, .02, .4), .26, .26), ("head", (0, -.35, .68), .19, .19),
                     ("trunk", (0, -.85, .72), .14, .14),
                     ("trunk", (0, -1.15, .9), .11, .11), ("trunk", (0, -1.05, 1.15), .1, .1)), a.hide,
               stripes=a.hide.shade(.7))
        for n in (-1, 0, 1):
            f.horn([(n * .15, .6, 0), (n * .22, .72, .25), (n * .3, .48, .48)], .19, a.hide.shade(.4))
        for _ in f.both_sides():
            f.horn([(.27, -.25, .42), (.48, -.72, .75), (.6, -.6, 1.3), (.42, -.05, 1.55)], .12, IVORY)
            f.ball((.56, .08, -.05), (.26, .36, .08), a.hide.shade(.6), (0, 30))
    for _ in f.both_sides():
        for along in (1.8, 2.15, 2.5, 2.85, 3.2, 3.6, 4):
            bone, (x, y, z), _ = a.on_body(along, 98, .14)
            with f.on(bone):
                f.horn([(x, y + .25, z), (x + .08, y - .25, z), (x + .03, y - .72, z - .06)], (.16, .24, 0),
                       a.hide.shade(.45))
    a.leg("", (.46, .95, -.68), (.5, .52, -.66), (.5, .16, -.68), .36, foot=1)
    a.leg("fore_", (.5, 1, .35), (.54, .55, .36), (.54, .17, .38), .38, foot=1)
    return gaits.walker_clips(a, "butt", keeps_attacking=True)


def vulture(f):
    bald = "#e8998a"
    a = Animal(f, "#5a4a52", "#7d6a68", stations=(
        ("tail", (0, 1.2, -.7), .08, .05), ("hips", (0, 1.42, -.3), .36, .34),
        ("chest", (0, 1.75, .1), .46, .46),
        ("neck", (0, 2.1, .38), .2, .2), ("head", (0, 2.38, .72), .12, .12)))
    f.shell(a.body, 3, 4, bald, grow=.02)
    a.ruff(3.15, .36, IVORY)
    a.head(.9, [(-.3, .06, .04, .04), (-.15, .07, .26, .26), (.12, .06, .3, .29), (.38, 0, .2, .18),
                (.45, 0, .1, .1)],
           [(.05, -.15, .16, .08), (.35, -.18, .15, .08), (.55, -.19, .09, .05), (.68, -.19, 0, 0)],
           paint=bald,
           jaw_paint="#d9a23a")
    a.eyes(2.15, 62, .125, FIRE, glare=30, lid="#9c4f4a")
    with a.in_head():
        f.horn([(0, .03, .3), (0, .03, .66), (0, -.32, .86)], (.2, .16, 0), "#f6c445")
    trailing = ((.2, 1.35, -.45), (.6, 1.4, -.52), (.95, 1.45, -.55), (1.25, 1.52, -.5), (1.55, 1.62, -.42),
                (1.85, 1.85, -.22), (2.1, 2.2, .1))
    a.wings((.3, 1.95, .15), (.85, 2.15, .2), (1.4, 2.35, .35), (2.1, 2.25, .2), trailing,
            (a.hide, a.hide, "#c9bcb0"))
    for _ in f.both_sides():
        for n, place in enumerate(trailing[1:] + ((1.95, 2.02, -.05),)):
            with f.at(place, (-42, 0), bone="wing_*" if n < 3
                      else "wing_tip_*"), f.at(turn=(0, -(0, 5, 15, 30, 48, 85,
                                                                                                  66)[n])):
                f.plate([(0, 0, .3), (.19, 0, -.2), (0, 0, -.42 - n * .05), (-.19, 0, -.2)], .05,
                        a.hide.shade(.45))
    for yaw in (-26, 0, 26):
        with f.at((0, 1.24, -.6), (-25, yaw), bone="tail"):
            f.plate([(0, 0, .1), (.17, 0, -.5), (0, 0, -.75), (-.17, 0, -.5)], .06, a.hide.shade(.45))
    a.talons((.22, 1.25, -.2), "#d9a23a")
    return gaits.flyer_clips(a, keeps_attacking=True)


def carnotaurus(f):
    bone = "#38303a"
    a = dinosaurs.hunter(f, "#c23a2e", "#e9b98a", iris="#ffe83a")
    with a.in_head():
        for _ in f.both_sides():
            f.horn([(.25, .35, .1), (.62, .55, .1), (.7, 1, .35)], .17, IVORY)
            f.horn([(.36, -.05, -.05), (.68, -.1, -.35)], .12, bone)
        f.horn([(0, .25, .78), (0, .52, .8)], .1, bone)
    a.spikes(.5, 5.4, (.25, .34, .45, .56, .62, .58, .5, .4), bone, girth=.32)
    a.spikes(1.6, 4.4, (.2, .26, .3, .26), bone, angle=42)
    return gaits.walker_clips(a, "bite", keeps_attacking=True)


# The id of its row in npc_monster, how it is made, its portrait's backdrop and how many units that shows.
MONSTERS = (("npc_direwolf", direwolf, "red", 1.6), ("npc_boar", grafit, "green", 2),
            ("npc_vulture", vulture, "amber", 1.6),
            ("npc_tiger", tiger, "teal", 1.8), ("npc_mammoth", mammoth, "blue", 2.7),
            ("npc_carnotaurus", carnotaurus, "night", 2.3))


def cast(stage):
    for name, make, backdrop, span in MONSTERS:
        monster, monster.clips = Figure.shaped(name, 1.1, make)
        stage.model(monster, shadow=1.2, is_fighter=True)
        stage.picture("monsters", f"{name}_big", monster, yaw=38, pitch=14, share=.02)
        stage.portrait(name, monster, backdrop=backdrop, span=span, yaw=32, pitch=6, share=.02)
