"""How beasts, monsters and mounts move."""
from kit import Clip
from poses import keys, swell, together, wave

HIT = .6
SHUT = {"eye_*.grow": (-.9, -.9, -.9)}
ROAR = {"chest": (-10,), "neck": (-8,), "head": (-20,), "jaw": (42,), "tail": (14,), "tip": (16,),
        "arm_*": (-40, 0, 25),
        "fore_thigh_*": (10,)}
CROUCH = {"hips.move": (0, -.1, -.15), "thigh_*": (-24,), "shin_*": (30,), "foot_*": (-6,),
          "fore_thigh_*": (-24,),
          "fore_shin_*": (30,), "head": (10,)}
REAR = {"hips": (-30,), "thigh_*": (30,), "fore_thigh_*": (-30,), "fore_shin_*": (65,), "tail": (28,),
        "tip": (14,),
        "head": (-6,), "jaw": (38,), "arm_*": (-50, 0, 30)}
LUNGE = {"hips.move": (0, -.05, .45), "thigh_*": (24,), "foot_*": (-24,), "fore_thigh_*": (-20,),
         "chest": (8,),
         "neck": (22,)}

ATTACKS = {
    "bite": keys((.3, {**CROUCH, "head": (-14,), "jaw": (25,)}),
                 (.48, {**LUNGE, "head": (-22,), "jaw": (48,)}),
                 (HIT, {**LUNGE, "head": (6,), "tail": (12,)})),
    "butt": keys((.3, {**CROUCH, "head": (24,)}), (.48, {**LUNGE, "head": (26,)}),
                 (HIT, {**LUNGE, "head": (-30, 0, 10), "jaw": (20,), "trunk": (-45,), "tail": (16,)})),
    "stomp": keys((.42, REAR), (HIT, {**CROUCH, "hips.move": (0, -.1, .15), "neck": (20,), "jaw": (20,)})),
    "lash": keys((.3, {"root": (0, 25), "tail": (10, 25), "tip": (0, 30)}),
                 (HIT, {"root": (0, -125), "tail": (14, -35), "tip": (10, -40), "head": (0, 35),
                        "jaw": (25,)})),
}


def breathe(t):
    return {"chest": (1.5 * wave(t),), "fore_thigh_*": (-1.5 * wave(t),),
            "neck": (2 * wave(t, .1), 4 * wave(t)),
            "head": (2 * wave(t, .3), 7 * wave(t)), "jaw": (5 + 6 * swell(t),), "tail": (0, 8 * wave(t, .2)),
            "tip": (0, 14 * wave(t, .1)), "arm_*": (8 * wave(t),), "trunk": (8 * wave(t), 0, 8 * wave(t, .2))}


def stride(t):
    pose = {"chest": (4,), "neck": (8,), "head": (-6 + 3 * wave(2 * t),), "jaw": (12,),
            "tail": (6, 9 * wave(t)),
            "tip": (0, 15 * wave(t, -.15)), "hips": (0, 0, 2.5 * wave(t)),
            "hips.move": (0, .05 * wave(2 * t, -.25)),
            "arm_*": (15 * wave(2 * t),), "trunk": (14 * wave(2 * t),)}
    for pair, side, shift in (("", "l", 0), ("", "r", .5), ("fore_", "l", .45), ("fore_", "r", .95)):
        swing, lift = wave(t, shift), max(0, wave(t, shift - .22))
        pose |= {f"{pair}thigh_{side}": (34 * swing - 16 * lift,), f"{pair}shin_{side}": (48 * lift,),
                 f"{pair}foot_{side}": (-22 * swing,)}
    return pose


def flap(beats, reach=34):
    def motion(t):
        t *= beats
        return {"wing_*": (0, 0, 10 + reach * wave(t, .1)),
                "wing_tip_*": (0, 0, reach * .8 * wave(t, -.08) - 8),
                "hips.move": (0, -.1 * wave(t)), "thigh_*": (6 * wave(t, -.2),)}
    return motion


def shake(t):
    return {"head": (0, 10 * wave(3 * t) * swell(t), 8 * wave(3 * t) * swell(t))}


def reel(t):
    return {"head": (14, 16 * wave(t), 14 * wave(t, .25)), "neck": (10,), "hips": (0, 0, 4 * wave(t)),
            "jaw": (22,),
            "eye_*.grow": (0, -.5)}


roar = together(keys((.15, CROUCH), (.35, ROAR), (.8, ROAR)), shake)
flinch = keys((.45, {"hips.move": (0, 0, -.22), "thigh_*": (-12,), "head": (-16, 14), "jaw": (25,), **SHUT}))
look_around = keys((.25, {"head": (0, 32), "neck": (0, 14)}), (.55, {"head": (0, -32), "neck": (0, -14)}),
                   (.8, {"head": (-14,), "jaw": (34,), **SHUT}))
slump = keys((1, {**CROUCH, "neck": (24,), "head": (26,), "tail": (-14,), "tip": (-10,),
                  "eye_*.grow": (0, -.5)}))


def _clips(idle, run, attack, skill, dead, win, during=lambda beats: {}, keeps_attacking=False):
    """The states have the names that the battle, the map and the dungeon each call them by."""
    def clip(seconds, motion, *also, **settings):
        return Clip(seconds, together(motion, during(max(round(seconds / .9), 1))), also=also, **settings)

    after_attack = {"loop": True} if keeps_attacking else {"next": "idle"}
    return {"idle": clip(2.6, idle, "action_idle", "Idle", loop=True),
            "run": clip(.72, run, "action_run", loop=True),
            "attack": clip(1.1, attack, "action_attack", "Attack", hit=HIT, **after_attack),
            "skill": clip(1.7, skill, "action_skill", hit=HIT, next="idle"),
            "hit": clip(.4, flinch, "action_hit", next="idle"),
            "dizzy": clip(1.3, reel, loop=True),
            "dead": Clip(1.2, dead, also=("action_dead", "Death", "fail")),
            "win": clip(1.7, win, "action_win"),
            "defeat": clip(1, slump, "action_fail"),
            "provoke": clip(2, roar, next="idle"),
            "relax": clip(3, look_around, "Relax", next="idle")}


def _drop(animal):
    """How far the hips sink until the body lies on the ground."""
    return max(row[3] for row in animal.body.rows) * .95 - animal.figure.bones["hips"][1][1]


def walker_clips(animal, attack, **settings):
    lying = {"hips": (0, 0, 84), "hips.move": (-.3, _drop(animal)), "neck": (25, 0, 4), "head": (-8, 0, 6),
             "jaw": (24,),
             "thigh_l": (-25, 0, -25), "thigh_r": (20,), "fore_thigh_l": (20, 0, -25), "shin_*": (25,),
             "tail": (0, 10),
             **SHUT}
    dead = keys((.25, ROAR), (.7, lying), (.82, {**lying, "hips": (0, 0, 76)}), (1, lying))
    leap = {**REAR, "hips.move": (0, .55, .2)}
    skill = keys((.18, CROUCH), (.42, leap),
                 (HIT, {**CROUCH, "hips.move": (0, -.14, .4), "jaw": (45,), "head": (-8,)}),
                 (.8, {"hips.move": (0, 0, .2), "jaw": (30,)}))
    win = together(keys((.3, REAR), (.7, REAR)), shake)
    return _clips(breathe, stride, ATTACKS[attack], skill, dead, win, **settings)


def flyer_clips(animal, **settings):
    glide = {"hips": (24,), "head": (-20,), "thigh_*": (40,), "tail": (0,)}
    dive = {"hips": (40,), "hips.move": (0, -.5, .7), "head": (-15,), "thigh_*": (-70,)}
    attack = keys((.3, {"hips.move": (0, .3, -.25), "hips": (-14,), "jaw": (35,)}),
                  (.5, {**dive, "jaw": (40,)}),
                  (HIT, dive))
    skill = keys((.4, {**ROAR, "hips.move": (0, .7, -.2), "wing_*": (0, -30, 25)}),
                 (HIT, {"hips": (12,), "hips.move": (0, .2, .3), "wing_*": (0, -50, -20), "head": (16,),
                        "jaw": (45,)}))
    lying = {"hips": (32, 0, 8), "hips.move": (0, _drop(animal)), "neck": (25,), "head": (-45, 20, 40),
             "jaw": (18,),
             "wing_*": (-25, 0, -8), "thigh_*": (55,), **SHUT}
    dead = keys((.25, {**ROAR, "wing_*": (0, 0, 50)}), (.75, {**lying, "wing_*": (0, 0, 40)}), (1, lying))
    win = keys((.35, {**ROAR, "hips.move": (0, .6)}), (.7, {**ROAR, "hips.move": (0, .6)}))
    return _clips(breathe, together(glide, breathe), attack, skill, dead, win, during=flap, **settings)
