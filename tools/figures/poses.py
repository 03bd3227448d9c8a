"""Poses, and how clips are made of them.

A pose maps bones to (pitch, yaw, roll) in degrees; what is left out is 0. A positive pitch tips what points
up forwards, and so swings a hanging limb backwards. "bone.move" shifts a bone and "bone.grow" is added to its
scale. A `*` in a name poses both sides as mirror images. Bones that a figure lacks are passed over, so that
one clip serves all of a kind.
"""
import math


def wave(t, shift=0):
    return math.sin((t + shift) * math.tau)


def swell(t):
    """From 0 up to 1 and back."""
    return math.sin(t * math.pi) ** 2


def blend(*weighted):
    """The sum of (pose, weight) pairs, with every `*` spelt out."""
    total = {}
    for pose, weight in weighted:
        for name, value in pose.items():
            value = (*value, 0, 0)[:3]
            mirror = {"": (1, -1, -1), "move": (-1, 1, 1), "grow": (1, 1, 1)}[name.partition(".")[2]]
            for side, signs in (("l", (1, 1, 1)), ("r", mirror)) if "*" in name else (("", (1, 1, 1)),):
                key = name.replace("*", side)
                total[key] = tuple(old + new * sign * weight
                                   for old, new, sign in zip(total.get(key, (0, 0, 0)), value, signs))
    return total


def keys(*timed):
    """A motion that eases through (share, pose) pairs. It starts at rest, and ends there unless a pair says
    1."""
    timed = [(0, {}), *timed] + ([] if timed[-1][0] == 1 else [(1, {})])

    def motion(t):
        (start, before), (end, after) = next(pair for pair in zip(timed, timed[1:]) if t <= pair[1][0])
        share = swell((t - start) / (end - start) / 2)
        return blend((before, 1 - share), (after, share))

    return motion


def together(*motions):
    """Motions, or poses that are held, on top of one another."""
    return lambda t: blend(*((motion(t) if callable(motion) else motion, 1) for motion in motions))


def prefixed(prefix, motion):
    return lambda t: {prefix + name: value for name, value in motion(t).items()}
