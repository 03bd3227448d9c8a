"""The six beasts that a player raises, their armour, and the scout."""
from anatomy import dinosaurs, gaits
from anatomy.animals import Animal
from anatomy.armor import RANKS, armor
from anatomy.palette import IVORY
from kit import Figure, spread

GRAZER_SKULL = [(-.35, .05, .05, .05), (-.2, .07, .33, .31), (.12, .08, .42, .38), (.55, -.02, .35, .26),
                (.82, -.04, .27, .2), (.93, -.05, 0, 0)]
GRAZER_JAW = [(-.1, -.2, .26, .12), (.2, -.26, .32, .15), (.6, -.25, .27, .11), (.84, -.22, .08, .04)]


def tyrannosaurus(f):
    a = dinosaurs.hunter(f, "#58a845", "#f3e2a2")
    a.spikes(.7, 5.4, (.16, .22, .28, .33, .36, .34, .3, .26), "#f07d28")
    f.clips = gaits.walker_clips(a, "bite")
    return a, {"back": (2.7, 4.2), "collar": (4.8, 5.3), "helm": (1.4, 4.2)}


def triceratops(f):
    a = dinosaurs.horned(f, "#5a8fd6", "#e4ecf2", "#f6b93b", "#e0702c")
    a.spikes(.5, 2.6, (.12, .16, .2, .2, .18), "#e0702c", girth=.6)
    f.clips = gaits.walker_clips(a, "butt")
    return a, {"back": (1.8, 3.2), "collar": (3.5, 3.9), "helm": (.9, 2.3)}


def stegosaurus(f):
    a = Animal(f, "#e8963a", "#fbeac0", stripes=.5, stations=(
        ("tip", (0, 1.35, -2.35), .03, .03), ("tip", (0, 1.05, -1.85), .15, .15),
        ("tail", (0, 1.05, -1.2), .34, .38),
        ("hips", (0, 1.2, -.45), .64, .74), ("chest", (0, 1.02, .35), .56, .6),
        ("neck", (0, .95, .95), .31, .33),
        ("head", (0, 1.08, 1.38), .24, .24)))
    a.head(.78, GRAZER_SKULL, GRAZER_JAW)
    a.eyes(2.3, 58, .165, "#2f8f6a", glare=6)
    a.nostrils(3.8)
    for side in f.both_sides():
        shift = .2 if side == "r" else 0
        for along, size in zip(spread(1.7 + shift, 4.75 + shift, 4), (.42, .66, .85, .72, .46)):
            bone, place, outwards = a.on_body(along, 14, .1)
            with f.at(place, (outwards[2] * 60, 0, -14), size, bone):
                f.plate([(0, -.1, -.25), (0, .55, -.46), (0, 1.2, -.05), (0, .55, .44), (0, -.1, .25)], .16,
                        "#1fa5a0")
                f.plate([(0, -.1, -.16), (0, .42, -.27), (0, .82, -.03), (0, .42, .26), (0, -.1, .16)], .26,
                        "#a5ecd6")
    a.spikes(.2, .9, (.55, .62), IVORY, angle=55, sweep=.3, girth=.16)
    a.leg("", (.48, .92, -.5), (.56, .5, -.38), (.56, .15, -.52), .32, foot=1.1)
    a.leg("fore_", (.42, .72, .42), (.5, .42, .4), (.5, .12, .46), .23, foot=1.1)
    f.clips = gaits.walker_clips(a, "lash")
    return a, {"back": (2.7, 4.2), "collar": (4.9, 5.35), "helm": (1.4, 3.6)}


def brachiosaurus(f):
    a = Animal(f, "#9a72d0", "#f3e0ee", stripes=.55, stations=(
        ("tip", (0, 1.15, -2.2), 0, 0), ("tail", (0, .92, -1.35), .24, .26),
        ("hips", (0, 1.1, -.55), .64, .62),
        ("chest", (0, 1.3, .25), .64, .66), ("neck", (0, 1.9, .78), .33, .34),
        ("neck", (0, 2.6, .88), .24, .24),
        ("head", (0, 3.2, .98), .22, .22)))
    a.head(.8, GRAZER_SKULL, GRAZER_JAW, pitch=6)
    a.eyes(2.3, 62, .165, "#2f7fd0", glare=-4)
    a.nostrils(3.8)
    with a.in_head():
        f.ball((0, .42, .12), (.17, .25, .3), "#ffd05a")
    a.spikes(.6, 5.7, (.12, .15, .18, .18, .17, .16, .15, .14, .14, .13), "#ffd05a", girth=.6)
    a.leg("", (.46, .88, -.58), (.54, .5, -.5), (.54, .15, -.6), .31, foot=1.05)
    a.leg("fore_", (.46, 1, .35), (.53, .55, .36), (.53, .14, .38), .29, foot=1.05)
    f.clips = gaits.walker_clips(a, "stomp")
    return a, {"back": (1.75, 3.1), "collar": (4.1, 4.5), "helm": (2.6, 3.8)}


def pterosaur(f):
    a = dinosaurs.pterosaur(f, "#d9503c", "#fbe3c0", "#f7b268", "#b5342c")
    f.clips = gaits.flyer_clips(a)
    return a, {"back": (1.9, 3.3), "collar": (3.9, 4.4), "helm": (1.8, 3.3)}


def tapejara(f):
    """A sail on its head, and a vane on its long tail."""
    a = dinosaurs.glider(f, "#22a6b8", "#e9f7ee", ("#1d7fa8", "#55cfd2", "#ffe27a"), tail=1.5, span=.82)
    a.head(1, [(-.3, .06, .04, .04), (-.15, .07, .26, .26), (.12, .06, .3, .3), (.42, 0, .2, .19),
               (.5, 0, .1, .1)],
           [(.05, -.15, .16, .08), (.35, -.2, .17, .12), (.6, -.25, .09, .09), (.78, -.26, 0, 0)],
           jaw_paint="#f08a2e")
    a.eyes(2.1, 66, .13, "#e8562c", glare=10, yaw=60)
    with a.in_head():
        f.horn([(0, .03, .32), (0, -.01, .66), (0, -.24, .95)], (.21, .15, 0), "#ffa93a")
        f.fin([(None, (0, y, z), (0, top, back)) for y, z, top, back in (
            (.1, .6, .75, .66), (.2, .35, 1.25, .38), (.25, .1, 1.42, -.15), (.2, -.1, 1.05, -.68),
                                                                         (.08, -.22, .35, -.8))],
            ("#ffe27a", "#ff8a3a", "#e03a5a"), .16)
    with f.at((0, 1.25, -2), bone="tip"):
        f.plate([(0, 0, .35), (0, .3, -.05), (0, 0, -.4), (0, -.3, -.05)], .1, "#e03a5a")
    f.clips = gaits.flyer_clips(a)
    return a, {"back": (1.9, 3.3), "collar": (3.9, 4.4), "helm": (1.4, 3.3)}


# How each is made, its portrait's backdrop, and how many units around its face that shows.
BEASTS = ((tyrannosaurus, "amber", 1.9), (triceratops, "green", 2.4), (stegosaurus, "teal", 1.4),
          (brachiosaurus, "amber", 1.25), (pterosaur, "blue", 2.1), (tapejara, "violet", 2.3))


def cast(stage):
    for make, backdrop, span in BEASTS:
        beast, (animal, fit) = Figure.shaped(f"beast_{make.__name__}", 1.2, make)
        stage.model(beast, shadow=1.3, is_fighter=True)
        for rank in RANKS:
            stage.part(armor(animal, rank, **fit))
        stage.picture("beasts", f"{beast.name}_big", beast, size=(384, 384), yaw=24 if animal.flies else 42,
                      pitch=10,
                      share=.02)
        stage.portrait(beast.name, beast, backdrop=backdrop, span=span, also_round=True, yaw=42,
                       pitch=6, share=.02)

    scout = Figure("scout_pterosaur", .8)
    scout.clips = gaits.flyer_clips(dinosaurs.pterosaur(scout, "#a8794c", "#f3e6c8", "#e2c08a", "#3f74d0"))
    scout.clips = {"run": scout.clips["run"]._replace(also=("Idle", "action_run"))}
    stage.model(scout, shadow=1.2)
