"""The lottery's events with their rewards, icons and effects, and the circle of places round the wishing
altar."""
import math

from templates import component, node

# Of each tier a pool takes that many rewards; the draws get dearer.
POOL = {1: 2, 2: 3, 3: 4}
PRICES = [0, 1, 1, 2, 3, 4, 5, 6, 8]
# Extra tokens in a slot: the chance, the least and the most, after no, one, two or more draws without any.
EXTRAS = [(.15, 1, 2), (.25, 1, 2), (.4, 1, 3), (.7, 2, 4)]
EVENTS = {
    "lottery_harvest": ("sp_icon_lottery_cover", {
        1: {"item_diamond_500": 2, "item_chest_treasure": 3, "item_building_speedup_24h": 1,
            "item_lord_exp_5000": 2,
            "item_peace_shield_72h": 1},
        2: {"item_material_200k": 2, "item_energy_200k": 2, "item_ammo_200k": 2,
            "item_training_speedup_8h": 2,
            "item_research_speedup_8h": 2, "item_diamond_100": 4},
        3: {"item_gold_50k": 2, "item_material_50k": 2, "item_energy_50k": 2, "item_ammo_50k": 2,
            "item_healing_speedup_1h": 3, "item_building_speedup_1h": 3, "item_lord_stamina_10": 4,
            "item_chest_supplies": 2}}),
    "lottery_fair": ("sp_icon_item_lottery_token", {
        1: {"item_diamond_2000": 1, "item_research_speedup_24h": 1, "item_chest_wishes": 5,
            "item_build_queue_middle": 2},
        2: {"item_gold_200k": 2, "item_building_speedup_8h": 2, "item_healing_speedup_8h": 2,
            "item_peace_shield_24h": 1,
            "item_lord_stamina_50": 2},
        3: {"item_gold_50k": 2, "item_energy_50k": 2, "item_training_speedup_1h": 3,
            "item_research_speedup_1h": 3,
            "item_chest_wishes": 1, "item_targettele": 1}}),
}
# Seconds, and the radius in pixels to which the sparks fly.
EFFECTS = {"vfx_diy_lottery_play_1": (1.2, 190), "vfx_diy_lottery_play_2": (.7, 110)}
SPARKS = 10


def event(out, name, icon, tiers):
    row = {"Id": name, "ActivityItem": "item_lottery_token", "ActivityItemNumBase": 10,
           "Theme": f"theme_{name}",
           "GetItemDiamond": 500, "GetItemNumber": 5, "GetItemDailyScore": 50, "GetItemDailyNumber": 5}
    row.update({f"Rank_{tier}Max": count for tier, count in POOL.items()})
    row.update({f"SpendNumber_{draw}": price for draw, price in enumerate(PRICES, 1)})
    for step, (rate, least, most) in enumerate(EXTRAS, 1):
        row.update({f"GetItemRolling_{step}Rate": rate, f"GetItemRolling_{step}NumberMin": least,
                    f"GetItemRolling_{step}NumberMax": most})
    out.rows("diy_lottery_group", [row])
    out.rows("diy_lottery_main", [
        {"Id": f"{name}_{tier}_{place}", "Group": name, "Rank": tier, "RewardItem": item, "Number": count,
         "Weight": tier}
        for tier, rewards in tiers.items() for place, (item, count) in enumerate(rewards.items(), 1)])
    picture = component("Image", sprite=icon, preserveAspect=True, raycastTarget=False)
    out.asset(f"Prefab/theme_{name}.prefab", {**node(f"theme_{name}", picture), "rect": {"size": [62, 62]}})


def light(name, sprite, size, scale):
    return node(name, component("Image", sprite=f"icons/{sprite}", color="#FFE066", raycastTarget=False),
                scale=[scale, scale, 1], rect={"size": [size, size]})


def curve(target, setting, *keys):
    return {"target": target, "property": setting, "ease": "OutQuad",
            "keys": [[time, value] for time, value in keys]}


def burst(out, name, seconds, radius):
    """Sparks that fly out from behind a flash."""
    curves = [curve("flash", "scale", (0, [0, 0, 1]), (seconds * .3, [1, 1, 1]), (seconds, [0, 0, 1]))]
    for index in range(SPARKS):
        angle = index / SPARKS * math.tau
        end = [round(radius * math.cos(angle)), round(radius * math.sin(angle)), 0]
        curves += [curve(f"spark_{index}", "position", (0, [0, 0, 0]), (seconds, end)),
                   curve(f"spark_{index}", "scale", (0, [1, 1, 1]), (seconds, [0, 0, 1]))]
    out.asset(f"Prefab/Vfx/{name}_clip.anim",
              {"length": seconds, "curves": curves, "events": [{"time": seconds, "call": "OnAnimationEnd"}]})
    out.asset(f"Prefab/Vfx/{name}.prefab", node(
        name, component("VisualEffect", autoPlay=True), component("AnimationEndEventHandler"),
        component("Animation", clips=[f"{name}_clip"], playAutomatically=True),
        rect={"size": [radius, radius]},
        children=[light("flash", "sp_beast_flash", radius * 1.6, 0),
                  *(light(f"spark_{index}", "sp_beast_spark", 44, 1) for index in range(SPARKS))]))


def circle(seconds=12, width=420, height=140, nearness=.16, keys=32):
    """Seen from a little above: what is far away is higher and smaller."""
    turns = [(key / keys * seconds, key / keys * math.tau) for key in range(keys + 1)]
    place = [[time, [round(width / 2 * math.sin(turn), 1), round(-height / 2 * math.cos(turn), 1), 0]]
             for time, turn in turns]
    scale = [[time, [round(1 + nearness * math.cos(turn), 3)] * 3] for time, turn in turns]
    return {"length": seconds, "loop": True,
            "curves": [{"property": "position", "keys": place}, {"property": "scale", "keys": scale}]}


def generate(out):
    for name, (icon, tiers) in EVENTS.items():
        event(out, name, icon, tiers)
    for name, (seconds, radius) in EFFECTS.items():
        burst(out, name, seconds, radius)
    # A slow twinkle on the lottery's icon.
    twinkle = node("star", component("Image", sprite="icons/sp_beast_spark", color="#FFF3B0",
                                     raycastTarget=False),
                   component("Spin", rotationsPerSecond=[0, 0, .2]), position=[22, 20, 0],
                   rect={"size": [34, 34]})
    out.asset("Prefab/Vfx/vfx_ui_diy_lottery_play_1.prefab",
              node("vfx_ui_diy_lottery_play_1", component("VisualEffect", autoPlay=True),
                   rect={"size": [62, 62]},
                   children=[twinkle]))
    out.file("resources/Animation/vfx_ui_altar_item.controller", {"states": {"vfx_ui_altar_item": circle()}})
