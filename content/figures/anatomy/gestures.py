"""How people move."""
from kit import Clip
from poses import keys, swell, together, wave

GLAD = {"mouth.grow": (.2, 1.3), "eyes.grow": (0, -.25), "brow_*.move": (0, .025)}
SAD = {"mouth": (0, 0, 180), "brow_*": (0, 0, -24), "eyes.grow": (0, -.2)}
ANGRY = {"mouth": (0, 0, 180), "mouth.grow": (0, .7), "brow_*": (0, 0, 24), "brow_*.move": (0, -.025),
         "eyes.grow": (0, -.2)}
CHEER = {"arm_r": (-110, -25, -35), "forearm_r": (25,), "hand_r": (80,), "chest": (-6,), "head": (-8,),
         **GLAD}

# Blows land at this share of their clip, on a frame of the flip-books.
HIT = .6
BLOWS = {
    "slash": keys((.36, {"arm_r": (-135, 0, -25), "hand_r": (50,), "chest": (-10, -25), "thigh_l": (-12,)}),
                  (HIT, {"arm_r": (-45, 18), "forearm_r": (45,), "hand_r": (85,), "chest": (18, 24),
                         "thigh_r": (-32,),
                         "thigh_l": (22,), "hips.move": (0, -.06, .16), **ANGRY})),
    "thrust": keys((.36, {"arm_r": (35,), "forearm_r": (-20,), "hand_r": (68,), "chest": (-5, -28)}),
                   (HIT, {"arm_r": (-65,), "forearm_r": (55,), "hand_r": (88,), "chest": (12, 14),
                          "thigh_r": (-32,),
                          "thigh_l": (22,), "hips.move": (0, -.06, .2), **ANGRY})),
    "shoot": keys(*((share, {"arm_l": (-75, 25), "forearm_l": (60,), "hand_l": (15, -20), "chest": (-4, -40),
                             "head": (0, 36), "arm_r": (-70, draw), "forearm_r": (0, 0, 50)})
                    for share, draw in ((.2, 70), (.45, 35), (HIT, -15), (.8, -10)))),
    "fire": keys((.4, {"arm_r": (-30,), "forearm_r": (28,), "chest": (8,), "thigh_l": (-20,),
                       "hips.move": (0, -.04)}),
                 (HIT, {"arm_r": (-20,), "forearm_r": (-10,), "chest": (-16,), "thigh_l": (-30,),
                        "hips.move": (0, 0, -.16), **ANGRY})),
    "cast": keys((.36, {**CHEER, "arm_l": (-30, 0, 40)}),
                 (HIT, {"arm_r": (-70,), "forearm_r": (50,), "hand_r": (55,), "chest": (10, 15),
                        "arm_l": (20, 0, 30)})),
}


def breathe(t):
    return {"chest": (1.5 * wave(t),), "head": (0, 6 * wave(t)), "arm_*": (0, 0, 3 * swell(t)),
            "cape": (5 * swell(t),),
            "hips.move": (0, -.02 * swell(t))}


def blink(t):
    return {"eyes.grow": (0, -.9 * max(0, 1 - abs(t - .62) * 24))}


def run(t):
    pose = {"chest": (9, 8 * wave(t)), "head": (-5, -6 * wave(t)), "cape": (28 + 8 * wave(2 * t),),
            "hips.move": (0, .05 * wave(2 * t, -.25) + .02)}
    for side, shift in (("l", 0), ("r", .5)):
        pose |= {f"thigh_{side}": (46 * wave(t, shift) - 8,),
                 f"shin_{side}": (60 * max(0, wave(t, shift - .2)),),
                 f"arm_{side}": (-20 * wave(t, shift),)}
    return pose


def cheer(t):
    return together(CHEER, {"arm_r": (-25 * swell(t),), "hand_r": (25 * swell(t),),
                            "arm_l": (0, 0, 25 * swell(t)),
                            "hips.move": (0, .16 * swell(t)), "shin_*": (30 * swell(t),)})(t)


flinch = keys((.5, {"chest": (-18,), "head": (-14,), "arm_*": (-10, 0, 22), "hips.move": (0, 0, -.1), **SAD}))
fall = keys((.25, {"chest": (-20,), "head": (-15,), "arm_*": (-30, 0, 40), "hips.move": (0, .08, -.08)}),
            *((share, {"hips": (-84,), "hips.move": (0, height, -.1), "head": (8, 25), "arm_*": (0, 0, 55),
                       "forearm_*": (70,),
                       "hand_*": (-70,), "thigh_l": (lift, 0, 14), "thigh_r": (lift / 2, 0, -12),
                       "cape": (-12,),
                       "eyes.grow": (0, -.9), "mouth": (0, 0, 180)})
              for share, height, lift in ((.75, -.38, -35), (1, -.42, 0))))


def soldier_clips(blow):
    return {"idle": Clip(2.4, together(breathe, blink), loop=True, also=("action_idle", "Idle")),
            "run": Clip(.64, run, loop=True, also=("action_run",)),
            "attack": Clip(.8, BLOWS[blow], hit=HIT, next="idle", also=("action_attack",)),
            "hit": Clip(.3, flinch, next="idle", also=("action_hit",)),
            "dead": Clip(.7, fall, also=("action_dead",)),
            "win": Clip(.7, cheer, loop=True, also=("action_win",))}


def speaker_clips():
    def mood(pose, motion):
        return Clip(2.4, together(breathe, pose, motion), loop=True)

    return {"idle": Clip(3, together(breathe, blink), loop=True, also=("Idle",)),
            "Glad": mood({**GLAD, "head": (-6, 0, 7), "arm_l": (-35, 0, 35)},
                         lambda t: {"hips.move": (0, .03 * swell(3 * t))}),
            "Sad": mood({**SAD, "head": (12, 0, -5), "chest": (6,), "forearm_l": (45,)}, blink),
            "Angry": mood({**ANGRY, "chest": (6,), "arm_l": (-45,)},
                          lambda t: {"forearm_l": (14 * wave(4 * t) - 20,)})}


def hero_clips(blow):
    """A hero answers a tap with a blow and a cheer."""
    salute = keys((.3, CHEER), (.5, {**CHEER, "hips.move": (0, .16), "shin_*": (30,), "cape": (25,)}),
                  (.7, CHEER))

    def greet(t):
        return BLOWS[blow](t / .45) if t < .45 else salute((t - .45) / .55)

    return {**speaker_clips(), "Click": Clip(2, greet)}
