"""The gift of each level of the stronghold, and the pictures that the HUD's package button shows."""
from templates import component, node

LEVELS = 30
# Levels that open something: a title, a text, and where the guide leads.
MILESTONES = {
    2: ("The university opens", "Research makes everything in your city work better.", "goto_research"),
    4: ("Time for an army", "Train troops before your neighbours grow bold.", "goto_train"),
    10: ("A mighty stronghold", "Others will come to test you now. Have your troops ready.", "goto_next_castle"),
    15: ("Wise and wealthy", "The best research now lies within your reach.", "goto_research"),
    20: ("A name in the kingdom", "Your towers are seen from afar. Keep building!", "goto_train"),
    25: ("Fit for a throne", "Few cities are greater than yours. Five levels remain.", "goto_next_castle"),
}


def rewards(level):
    items = {"item_building_speedup_5m": 1 + level // 3, "item_material_10k": 1 + level // 6}
    if level in MILESTONES:
        items["item_diamond_100"] = 1 + level // 5
    else:
        items["item_energy_10k"] = 1 + level // 6
    if level >= 14:
        items["item_land_deed"] = 1 + max(0, level - 16) // 5  # what a storehouse of that level takes
    return " ".join(f"itemlist/{item}:{count}" for item, count in items.items())


def gift(out, level):
    row = {"Id": level, "Reward": rewards(level), "HeadIcon": "sp_speaker_merlow_glad",
           "StrongholdImage": "sp_building_stronghold" if level < 10 else "sp_building_stronghold_2"}
    if level >= 10 and level % 5 == 0:
        row["IapPackageGroup"] = f"group_level_{level}"
    if level in MILESTONES:
        title, content, goal = MILESTONES[level]
        row.update(Type=1, Goto=goal, HeadIcon="sp_speaker_sniper_glad",
                   Title=out.text(f"level_gift_{level}_title", title),
                   Content=out.text(f"level_gift_{level}_content", content))
    return row


def generate(out):
    out.rows("level_gift", [gift(out, level) for level in range(1, LEVELS + 1)])
    for name, sprite in {"iap_icon_chest": "sp_icon_timer_chest", "iap_icon_gift": "sp_icon_gift"}.items():
        picture = component("Image", sprite=sprite, preserveAspect=True, raycastTarget=False)
        out.asset(f"Prefab/{name}.prefab", {**node(name, picture), "rect": {"size": [64, 64]}})
