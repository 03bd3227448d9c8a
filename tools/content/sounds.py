"""Plays the game's sounds from notes: a folder's sounds.txt in, one .wav file for each line out.

    sfx_claim: bell 90 | c5 e5 g5 c6
    bgm_city:  flute 300 | c4+e4 g4 - a4 | bass 600 | c2 g2

A voice, the length of a step in ms, its loudness if it isn't 1, and the steps: `+` sounds together, `-` is
silence. Further voices follow behind another `|`. In music, the steps of a shorter voice begin anew until the
longest voice ends.
"""
import array
import math
import re
import sys
import wave

from folders import ContentError

RATE = 16000
RELEASE = RATE // 40  # a tone's last samples, which fade to nothing: it would end with a tick
NOTES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}

# Overtones (number: strength), seconds until a note has faded, and how hard it begins.
VOICES = {
    "bell": ({1: 1.0, 2: 0.4, 3: 0.25, 5: 0.12}, 0.25, 0.002),
    "flute": ({1: 1.0, 2: 0.15}, 0.5, 0.03),
    "horn": ({1: 1.0, 2: 0.6, 3: 0.4, 4: 0.2}, 0.35, 0.015),
    "pluck": ({1: 1.0, 2: 0.5, 3: 0.3}, 0.12, 0.002),
    "bass": ({1: 1.0, 2: 0.3}, 0.4, 0.01),
    "drum": ({1: 1.0, 1.6: 0.5, 2.3: 0.4, 4.9: 0.35, 7.7: 0.3}, 0.06, 0.001),
}


def frequency(note):
    """a4 is 440 Hz; # raises a note by half a step."""
    match = re.fullmatch(r"([a-g])(#?)(\d)", note)
    if match is None:
        raise ValueError(f"{note} is no note, as c5 and f#4 are")
    name, sharp, octave = match.groups()
    return 440 * 2 ** ((NOTES[name] + len(sharp) - 9) / 12 + int(octave) - 4)


def tone(voice, pitch, seconds):
    overtones, fade, attack = VOICES[voice]
    count = int(min(seconds * 2 + fade, fade * 6) * RATE)
    samples = [0.0] * count
    for number, strength in overtones.items():
        step = 2 * math.pi * pitch * number / RATE
        if pitch * number < RATE / 2:
            for i in range(count):
                samples[i] += strength * math.sin(step * i)
    for i in range(count):
        time = i / RATE
        samples[i] *= min(1, time / attack, (count - 1 - i) / RELEASE) * math.exp(-time / fade)
    return samples


def render(parts, loops):
    """All voices mixed, as 16-bit samples. What rings on past the end of a loop is heard at its beginning."""
    tones, voices = {}, []
    for head, steps in parts:
        voice, step, *volume = head.split()
        if voice not in VOICES:
            raise ValueError(f"{voice} is none of the voices {', '.join(VOICES)}")
        voices.append((voice, float(step) / 1000, float(volume[0]) if volume else 1, steps.split()))
    length = max(int(seconds * RATE) * len(steps) for _, seconds, _, steps in voices)
    mixed = [0.0] * length
    for voice, seconds, loudness, steps in voices:
        step = int(seconds * RATE)
        for place in range(length // step if loops else len(steps)):
            chord = steps[place % len(steps)]
            for note in chord.split("+") if chord != "-" else ():
                key = (voice, note, seconds)
                if key not in tones:
                    tones[key] = tone(voice, frequency(note), seconds)
                end = step * place + len(tones[key])
                if not loops and end > len(mixed):
                    mixed += [0.0] * (end - len(mixed))
                for at, sample in enumerate(tones[key], step * place):
                    mixed[at % len(mixed)] += sample * loudness
    # The loudest voice of each sound says how loud it is beside the others.
    scale = 20000 * max(loudness for _, _, loudness, _ in voices) / (max(map(abs, mixed)) or 1)
    return array.array("h", (int(sample * scale) for sample in mixed))


def check_end(samples):
    """What breaks off in mid-tone ends with a pop."""
    if max(map(abs, samples[-RATE // 1000:])) > max(map(abs, samples)) // 10:
        raise ValueError("doesn't fade before it ends")


def play(name, score):
    words = [part.strip() for part in score.split("|")]
    if len(words) % 2 or not all(words):
        raise ValueError("each voice has its steps behind a |")
    loops = name.startswith("bgm_")
    samples = render(list(zip(words[::2], words[1::2])), loops)
    if not loops:
        check_end(samples)
    return samples


def write(source, folder):
    for number, line in enumerate(source.read_text(encoding="utf-8").splitlines(), 1):
        if not line.strip() or line.startswith("#"):
            continue
        name, _, score = line.partition(":")
        try:
            samples = play(name, score)
        except (ValueError, ArithmeticError) as problem:  # a step of no length is the latter
            raise ContentError(f"{source}:{number}: {name}: {problem}") from None
        with wave.open(str(folder / f"{name}.wav"), "wb") as file:
            file.setparams((1, 2, RATE, 0, "NONE", ""))
            if sys.byteorder == "big":
                samples.byteswap()
            file.writeframes(samples.tobytes())
