"""Makes the effects of the beasts' windows: sparks that gather or scatter round a flash."""
import math

from templates import component, node

SPARKS = 18
# Seconds, radius in pixels, colour, and whether the sparks fly inwards.
EFFECTS = {
    "vfx_ui_beast_summon_gather": (1.8, 200, "#99FFCC", True),
    "vfx_ui_beast_details_gather": (1.2, 290, "#FFD966", True),
    "vfx_ui_beast_forge": (1, 190, "#FF9933", True),
    "vfx_ui_equipment_player_chips_item_1": (.8, 110, "#99FF80", True),
    "vfx_ui_equipment_player_chips_item_2": (.8, 110, "#FF8066", False),
}


def light(name, sprite, size, color):
    return node(name, component("Image", sprite=sprite, color=color, raycastTarget=False), scale=[0, 0, 1],
                rect={"size": [size, size]})


def curve(target, setting, keys, ease="Linear"):
    return {"target": target, "property": setting, "ease": ease,
            "keys": [[round(time, 3), [round(number, 2) for number in value]] for time, value in keys]}


def glimmer(target, start, peak, end):
    return curve(target, "scale", [(start, [0, 0, 1]), (peak, [1, 1, 1]), (end, [0, 0, 1])])


def spark_curves(index, seconds, radius, inwards):
    angle, start = index * 2.4, index / SPARKS * seconds * .35  # the golden angle spreads them evenly
    end = start + seconds * .5
    way = [[radius * math.cos(angle), radius * math.sin(angle), 0], [0, 0, 0]]
    return [curve(f"spark_{index}", "position", zip((start, end), way if inwards else way[::-1]), "InQuad"),
            glimmer(f"spark_{index}", start, (start + 3 * end) / 4, end)]


def generate(out):
    for name, (seconds, radius, color, inwards) in EFFECTS.items():
        curves = [glimmer("flash", 0, seconds * (.85 if inwards else .15), seconds)]
        for index in range(SPARKS):
            curves += spark_curves(index, seconds, radius, inwards)
        out.asset(f"Prefab/Vfx/{name}_clip.anim",
                  {"length": seconds, "curves": curves,
                   "events": [{"time": seconds, "call": "OnAnimationEnd"}]})
        sparks = [light(f"spark_{index}", "icons/sp_beast_spark", 30 + index % 3 * 14, color)
                  for index in range(SPARKS)]
        out.asset(f"Prefab/Vfx/{name}.prefab", node(
            name, component("VisualEffect", autoPlay=True), component("AnimationEndEventHandler"),
            component("Animation", clips=[f"{name}_clip"], playAutomatically=True),
            rect={"size": [radius, radius]},
            children=[light("flash", "icons/sp_beast_flash", radius * 1.5, color), *sparks]))
