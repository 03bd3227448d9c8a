"""The alliance's technologies with their levels, and the effects of its gifts."""
from templates import component, node

# Each tier opens at a level of the alliance. A donation to a later one costs and earns more.
TIERS = {1: 1, 2: 3, 3: 5}

# Id: tier, name, what its figure means, benefit, value of each level, number of levels
TECHNOLOGIES = {
    "builders": (1, "Guild of builders", "Building speed", "construction_speed", 0.02, 5),
    "scholars": (1, "Shared library", "Research speed", "research_speed", 0.02, 5),
    "helpers": (1, "Helping hands", "Helpers per request", "alliance_help_max_times", 1, 4),
    "caravans": (1, "Bigger caravans", "Caravan load", "trading_capacity", 500, 4),
    "drill": (2, "Common drill ground", "Training speed", "training_speed", 0.03, 5),
    "surgeons": (2, "Travelling surgeons", "Healing speed", "healing_speed", 0.03, 5),
    "roads": (2, "Paved roads", "March speed", "march_speed", 0.02, 5),
    "harvest": (2, "Rich harvest", "Gathering speed", "gathering_speed", 0.03, 5),
    "spears": (3, "Sharpened steel", "Attack of all troops", "troop_attack", 0.02, 5),
    "shields": (3, "Wall of shields", "Defence of all troops", "troop_defense", 0.02, 5),
    "banners": (3, "Under one banner", "March size", "march_size", 500, 5),
    # It is never finished: there is always something to give to.
    "monument": (1, "The great monument", "Endless: each gift counts.",
                 "", 0, 1),
}


def exp_of(tier, level, benefit):
    """Where each of the five parts of a level ends; -1 for a level without an end."""
    if not benefit:
        return [-1] * 5
    parts = min(5, 1 + level)
    part = 200 * tier * level
    return [part * min(place, parts) for place in range(1, 6)]


def level_row(name, technology, level):
    tier, _, _, benefit, value, _ = technology
    resources = ["energy", "material", "ammo", "gold"]
    first = resources[(len(name) + level) % len(resources)]
    return {"Id": f"{name}_{level}", "ResearchGroup": name, "Level": level, "Duration": 3600 * tier * level,
            **{f"Exp{part}": exp for part, exp in enumerate(exp_of(tier, level, benefit), 1)},
            "Benefit": f"benefits/{benefit}:{round(value * level, 3)}" if benefit else "",
            "InitResource": f"resource_{first}", "ChangeChance": 0.6,
            "ChangeResourceWeight": {f"resource_main/resource_{each}": 1 for each in resources}}


def light_effect(name, size, color, turns, **effect):
    light = component("Image", sprite="alliance_gifts/sp_gift_light", color=color, raycastTarget=False)
    rect = {"size": [size, size]}
    return {**node(name, component("VisualEffect", autoPlay=True, **effect),
                   children=[node("light", light, component("Spin", rotationsPerSecond=[0, 0, turns]),
                                  rect=rect)]),
            "rect": rect}


def generate(out):
    out.rows("alliance_research_tier", [
        {"Id": f"tier_{tier}", "Tier": tier, "ReqAllianceLevel": f"alliance_level_{level}",
         "DonateResourceValue": {f"resource_main/resource_{name}": amount * tier for name, amount in
                                 {"energy": 4000, "material": 4000, "ammo": 3000, "gold": 1500,
                                  "diamond": 30}.items()},
         "RewardDonationValue": 40 + 20 * tier, "RewardAllianceExpValue": 120 * tier,
         "RewardHonorValue": 30 + 10 * tier, "RewardFundValue": 30 + 10 * tier}
         for tier, level in TIERS.items()])
    out.rows("alliance_research_group", [
        {"Id": name, "TierId": f"tier_{tier}", "Priority": priority, "LocResearchNameId": "=" + title,
         "LocResearchDescriptionId": "=" + about, "Image": f"sp_alliance_tech_{name}"}
        for priority, (name, (tier, title, about, *_)) in enumerate(TECHNOLOGIES.items(), 1)])
    out.rows("alliance_research_main",
             [level_row(name, technology, level) for name, technology in TECHNOLOGIES.items()
                                        for level in range(1, technology[-1] + 1)])
    # The light of a gift on its way, and its burst; first to the chest, then from there.
    burst = {"duration": 0.6, "autoDelete": True}
    for number, (size, color, turns, effect) in enumerate(
            [(72, "#FFE27AFF", 0.7, {}), (150, "#FFF3C4FF", 0.3, burst),
             (72, "#F7A8FFFF", 0.7, {}), (150, "#F3CFFFFF", 0.3, burst)], 1):
        name = f"vfx_ui_alliance_package_0{number}"
        out.asset(f"Prefab/Vfx/{name}.prefab", light_effect(name, size, color, turns, **effect))
    out.asset("Prefab/Vfx/vfx_ui_AllianceTechnology_1.prefab",
              light_effect("vfx_ui_AllianceTechnology_1", 110, "#9FE7FF88", 0.1))
