"""Makes the heroes with their levels, items and chips, the floors of their mine, and the lights of
summoning."""
import math

from templates import component, node

LEVELS = 15
RARITIES = {1: "common", 2: "uncommon", 3: "rare"}
CHIPS_FOR_A_HERO = {1: 10, 2: 20, 3: 40}
TOKEN_EXPERIENCE = 20

# Name, model, quality, seat, council skill, post in the mine, mine skill, benefits with their value for each
# level.
HEROES = {
    "mira": ("Mira", "female", 3, 6, "star_charts", "supervisor", "sharp_eyes",
             "She reads the weather in the stars and is seldom wrong.",
             {"research_speed": .012, "troop_defense": .004}),
    "honjo": ("Honjo", "male", 3, 4, "morning_drill", "supervisor", "steady_hands",
              "He has never raised his voice, and never had to give an order twice.",
              {"training_speed": .012, "troop_attack": .004}),
    "aldric": ("Aldric", "male", 2, 1, "full_barns", "manager", "foreman",
               "A knight who would rather count sacks of grain than scars.",
               {"material_production": .01, "energy_production": .01}),
    "sylva": ("Sylva", "female", 2, 2, "hidden_paths", "supervisor", "keen_nose",
              "The forest tells her where to dig, and she tells nobody else.",
              {"gathering_speed": .01, "march_speed": .004}),
    "cipher": ("Cipher", "female", 2, 5, "blueprints", "manager", "rail_carts",
               "What she can't build with two hammers, she blows up with one bomb.",
               {"construction_speed": .01, "forge_speed": .01}),
    "zahra": ("Zahra", "female", 1, 3, "open_gates", "supervisor", "war_song",
              "Whole villages follow her, if only to hear how the story ends.",
              {"reservist_production": 20, "troop_health": .003}),
    "bjorn": ("Bjorn", "male", 1, 4, "sparring", "supervisor", "strong_back",
              "He laughs at walls, then walks through them.",
              {"training_speed": .008, "infantry_attack": .004}),
    "tarek": ("Tarek", "male", 1, 6, "old_scrolls", "manager", "lamp_bearer",
              "His library was lost in a fire that he can explain.",
              {"research_speed": .008, "healing_speed": .008}),
}

MINE_FLOORS = 5
MINE_LEVELS = 10

# Of the three qualities.
LIGHTS = {1: ("#BDF58A", 10), 2: ("#7FD4FF", 16), 3: ("#FFD45E", 24)}
SECONDS = 3


def experience(quality, level):
    """What he leaves when he is dismissed: that of his tokens, and all that has been spent on him."""
    return CHIPS_FOR_A_HERO[quality] * TOKEN_EXPERIENCE * quality + 60 * quality * level * (level - 1)


def add_hero(out, priority, key, hero):
    name, kind, quality, seat, council_skill, post, mine_skill, about, benefits = hero
    out.rows("hero", [{
        "Id": key, "MineType": f"hero_mine_type/{post}", "ParliamentType": f"hero_parliament_type/{seat}",
        "ParliamentSkill": f"hero_parliament_skill/{council_skill}",
        "MineSkill": f"hero_mine_skill/{mine_skill}",
        "Chip": f"itemlist/item_hero_chip_{key}", "ActiveCost": CHIPS_FOR_A_HERO[quality],
        "Image": f"character_hero_{kind}_{key}", "SpIcon": f"sp_hero_{key}", "Quality": quality,
        "Frame": f"sp_hero_frame_{quality}", "Name": f"={name}", "Description": f"={about}",
        "DefaultHero": f"hero_main/{key}_1", "IsRecommend": quality == 3, "Priority": priority}])
    out.rows("hero_main", [{
        "Id": f"{key}_{level}", "Group": f"hero/{key}",
        "Next": f"hero_main/{key}_{level + 1}" if level < LEVELS else "",
        "Exp": experience(quality, level), "Level": level,
        "BattlePower": 150 * quality + 80 * quality * level,
        "Benefits": " ".join(f"benefits/{benefit}:{round(value * level, 4)}"
                             for benefit, value in benefits.items())}
        for level in range(1, LEVELS + 1)])
    item = {"Category": "general", "Quality": quality, "Image": f"sp_item_frame_{quality}", "UsableLevel": 1,
            "MaxUseNumber": 1, "GetWay": "id_get_way_summon"}
    out.rows("itemlist", [
        {**item, "Id": f"item_hero_{key}", "Type": "hero", "Priority": 800 + priority, "Name": f"={name}",
         "Description": "=Joins you, and waits for a seat in your council.", "Para1": f"{key}_1", "ImageCentral": f"sp_hero_{key}",
         "ImageChip_2": f"sp_icon_council_{seat}"},
        {**item, "Id": f"item_hero_chip_{key}", "Type": "hero_chip", "InventoryType": "inventory",
         "Priority": 820 + priority, "Name": f"={name}'s token",
         "Description": f"={CHIPS_FOR_A_HERO[quality]} of them call this hero to your city.",
         "Value": TOKEN_EXPERIENCE * quality,
         "Para1": key, "ImageCentral": f"sp_hero_{key}_round", "ImageChip": "sp_icon_hero_chip"}])


def add_pools(out):
    """All pools bring the same heroes, in other proportions."""
    by_rarity = {rarity: " ".join(f"itemlist/item_hero_{key}" for key, hero in HEROES.items()
                                  if hero[2] == quality)
                 for quality, rarity in RARITIES.items()}
    out.rows("hero_group", [{
        "Id": "all_heroes", "HeroRarity_1": by_rarity["rare"], "HeroRarity_2": by_rarity["uncommon"],
        "HeroRarity_3": by_rarity["common"],
        "OthersDescription": "=Most summons bring tokens of these heroes, and some bring books of "
                             "experience."}])
    # How heavy heroes, their tokens, and thin and thick books weigh in the draw.
    for pool, (rare, common, tokens, books, tomes) in {
            "tavern": (1, 6, 40, 60, 0), "royal": (6, 10, 50, 20, 0), "festival": (12, 8, 60, 10, 4),
            "welcome": (0, 1, 0, 0, 0)}.items():
        out.rows("drop_group_pool", [{"Id": f"heroes_{pool}", "Type": 1}])
        odds = []
        for key, hero in HEROES.items():
            odds.append((f"item_hero_{key}", 1, rare if hero[2] == 3 else common))
            odds.append((f"item_hero_chip_{key}", 6 - hero[2], tokens))
        odds += [("item_hero_exp_500", 1, books), ("item_hero_exp_5000", 1, tomes)]
        out.rows("summon_odds", [{"Id": f"{pool}_{item}", "Pool": f"drop_group_pool/heroes_{pool}",
                                  "Item": f"itemlist/{item}", "Count": count, "Weight": weight}
                                 for item, count, weight in odds if weight])


def add_mine(out):
    out.rows("beast_mine", [{
        "Id": f"floor_{floor}_{level}", "MineFloor": floor, "MineLevel": level,
        "Excavate": (48 + 16 * floor) * (4 + level) // 5,
        "Transport": (60 + 12 * floor) * (4 + level) // 5,
        "UnlockCost": 250 * floor * level, "UnlockTime": 600 * floor * floor if level == 1 else 0}
        for floor in range(1, MINE_FLOORS + 1) for level in range(1, MINE_LEVELS + 1)])


def light(name, sprite, size, color, *more, scale=1):
    return node(name, component("Image", sprite=sprite, color=color, raycastTarget=False), *more,
                scale=[scale, scale, 1], rect={"size": [size, size]})


def spark_curves(index, count):
    """It circles inwards, and again."""
    angle, start = index * 2.4, index / count * SECONDS * .6
    end = start + SECONDS * .4
    way = [(start + (end - start) * share, [(1 - share) * 120 * math.cos(angle + 2 * share),
                                            (1 - share) * 120 * math.sin(angle + 2 * share), 0])
           for share in (0, .25, .5, .75, 1)]
    return [curve(f"spark_{index}", "position", way),
            curve(f"spark_{index}", "scale", [(start, [0, 0, 1]), (end - .2, [1, 1, 1]), (end, [0, 0, 1])])]


def curve(target, setting, keys):
    return {"target": target, "property": setting, "ease": "Linear",
            "keys": [[round(time, 3), [round(number, 2) for number in value]] for time, value in keys]}


def add_lights(out):
    for quality, (color, count) in LIGHTS.items():
        name = f"vfx_p_summon_hero_lv{quality}"
        pulse = [curve("glow", "scale", [(0, [.7, .7, 1]), (SECONDS / 2, [1.1, 1.1, 1]),
                                         (SECONDS, [.7, .7, 1])])]
        out.asset(f"Prefab/Vfx/{name}_clip.anim", {
            "length": SECONDS, "loop": True,
            "curves": pulse + [one for index in range(count) for one in spark_curves(index, count)]})
        turning = component("Spin", rotationsPerSecond=[0, 0, .06 * quality])
        out.asset(f"Prefab/Vfx/{name}.prefab", node(
            name, component("VisualEffect", autoPlay=True),
            component("Animation", clips=[f"{name}_clip"], playAutomatically=True), rect={"size": [200, 200]},
            children=[light("rays", "hero_art/sp_hero_rays", 260, color + "B0", turning),
                      light("glow", "skin/sp_glow", 300, color + "D0"),
                      *(light(f"spark_{index}", "icons/sp_beast_spark", 14 + index % 3 * 6, color, scale=0)
                        for index in range(count))]))
    out.asset("Prefab/Vfx/vfx_p_summon_trail.prefab", node(
        "vfx_p_summon_trail", component("VisualEffect", autoPlay=True), rect={"size": [100, 100]},
        children=[light("glow", "skin/sp_glow", 220, "#FFE79AFF"),
                  light("star", "icons/sp_beast_spark", 90, "#FFFFFF",
                        component("Spin", rotationsPerSecond=[0, 0, .8]))]))


def generate(out):
    for priority, (key, hero) in enumerate(HEROES.items(), 1):
        add_hero(out, priority, key, hero)
    add_pools(out)
    add_mine(out)
    add_lights(out)
