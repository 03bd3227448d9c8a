"""Makes what beasts wear and learn: materials with their recipes, equipment, and potentials with their
drawings."""
from generate_beasts import BEASTS, benefits

LEVELS = {1: "Rough", 2: "Fine", 3: "Choice", 4: "Flawless"}
MATERIALS = {1: ("fang", "Weapons are"), 2: ("scale", "Armour is"), 3: ("crystal", "Charms are"),
             4: ("twine", "All equipment is")}
BASIC = 4  # the type of material that the pieces of every slot need
LOWER_FOR_ONE = 3
METALS = {1: "Bone", 2: "Iron", 3: "Steel", 4: "Golden"}
SLOTS = {1: ("claws", "troop_attack"), 2: ("plates", "troop_defense"), 3: ("charm", "troop_health")}

# By study type: what its potentials are called, and their two benefits.
POTENTIALS = {
    "attack": ("Predator", "troop_attack", "infantry_attack"),
    "defense": ("Guardian", "troop_defense", "troop_health"),
    "swift": ("Courier", "march_speed", "ranged_attack"),
    "carrier": ("Carrier", "march_load", "gathering_speed"),
    "hunter": ("Hunter", "ranged_attack", "troop_attack"),
    "charger": ("Charger", "cavalry_attack", "march_speed"),
    "venomous": ("Viper", "infantry_attack", "troop_attack"),
    "ancient": ("Elder", "troop_health", "troop_defense")}
LEARNED = {beast.type for beast in BEASTS}  # nobody can make potentials that no beast learns
GRADES = {"instinct": 1, "mastery": 2}  # how many times as strong
POTENTIAL_LEVELS = ("", " I", " II", " III")  # the first one is not awakened


def item(name, category, priority, quality, picture, title, description, **more):
    return {"Id": name, "Type": category, "InventoryType": "beast", "Category": category,
            "Priority": priority,
            "Quality": quality, "Image": f"sp_item_frame_{quality}", "ImageCentral": picture,
            "Name": f"={title}", "Description": f"={description}", **more}


def material(kind, level):
    return f"item_beast_material_{kind}_{level}"


def add_material(out, kind, level):
    name, (thing, use) = material(kind, level), MATERIALS[kind]
    recipe = f"compose_beast_material_{kind}_{level + 1}" if level + 1 in LEVELS else ""
    ways = ["id_get_way_shop"]
    if level == min(LEVELS):  # better ones are composed
        ways.insert(0, "id_get_way_beasts" if kind == BASIC else "id_get_way_caves")
    out.rows("itemlist", [item(name, "beast_equipment_material", 10 * level + kind, level,
                               f"sp_icon_beast_{thing}",
                               f"{LEVELS[level]} {thing}", f"{use} forged from it for your beasts.",
                               Para1=recipe, IfShop=1,
                               GetWay=ways)])
    out.rows("beast_material_type_level", [{"Id": f"itemlist/{name}", "Type": kind, "Level": level}])
    out.rows("shop_link", [{"Id": f"shop_beast_material_{kind}_{level}", "Itemid": name, "Visible": 1,
                            "Group": "item_shop", "Category": "general",
                            "Priority": 320 + 10 * level + kind,
                            "SaleType": "normal", "Price": 10 * LOWER_FOR_ONE ** (level - 1)}])
    out.rows("shop_main", [{"Id": f"tier_shop_beast_material_{kind}_{level}",
                            "Group": f"shop_beast_material_{kind}_{level}",
                            "MinBuyLevel": 1, "Value": 999, "MaxBuyNumber": 999}])
    offer = f"dungeon_beast_material_{kind}_{level}"
    out.rows("shop_link", [{"Id": offer, "Itemid": name, "Visible": 1, "Group": "dungeon_shop",
                            "Location": "shop", "Category": "dungeon_materials",
                            "Priority": 10 * level + kind, "SaleType": "day",
                            "Price": 25 * LOWER_FOR_ONE ** (level - 1), "IsLimitNum": 1}])
    out.rows("shop_main", [{"Id": f"{offer}_1", "Group": offer, "MinBuyLevel": 1, "Value": 5,
                            "MaxBuyNumber": 5}])
    if recipe:
        out.rows("item_compose", [{"Id": recipe, "CostItem": {f"itemlist/{name}": LOWER_FOR_ONE},
                                   "ResultItem": {f"itemlist/{material(kind, level + 1)}": 1}}])


def add_equipment(out, sprites, slot, rank):
    """Each of the first three ranks needs one kind of material more."""
    name, (thing, benefit) = f"item_beast_equipment_{slot}_{rank}", SLOTS[slot]
    look = f"{METALS[rank].lower()}_{thing}"
    needs = [(material(slot, rank), 2), (material(BASIC, rank), 1),
             (material(slot % 3 + 1, rank - 1), 1)][:rank]
    out.rows("itemlist", [item(name, "beast_equipment", 10 * rank + slot, rank, f"sp_icon_{look}",
                               f"{METALS[rank]} {thing}",
                               f"One of the three pieces that a beast of rank {rank} wears.")])
    out.rows("beast_equipment", [{
        "Id": f"equipment_{slot}_{rank}", "ItemId": name,
        "Benefits": benefits(**{benefit: .005 * rank}, march_size=100 * (rank - 1)),
        "ComposeReq": {f"itemlist/{need}": count for need, count in needs}}])
    sprites[f"sp_icon_{look}"] = f"thing_{look}"


def add_potential(out, kind, grade):
    (title, first, second), strength = POTENTIALS[kind], GRADES[grade]
    title, picture, quality = f"{title}'s {grade}", f"sp_icon_beast_type_{kind}", 2 * strength
    names = [f"item_potential_{kind}_{grade}_{level}" for level in range(len(POTENTIAL_LEVELS))]
    drawing = f"drawing_potential_{kind}_{grade}"
    out.rows("item_drawing", [{"Id": drawing, "Quality": quality, "Image": f"sp_item_frame_{quality}",
                               "Sequence": strength,
                               "Icon": f"sp_icon_beast_plan_{kind}",
                               "Description": f"={title}"}])
    for level, (name, following) in enumerate(zip(names, names[1:] + [""])):
        worth = strength * (level + 1)
        out.rows("itemlist", [item(name, "beast_study", worth, quality, picture,
                                   title + POTENTIAL_LEVELS[level],
                                   "A potential. It works while the beast that has learned it is in its "
                                    "squad.", ImageChip_2=f"sp_level_{level}" if level else "")])
        making = {"Drawing": drawing, "ItemConsumeProduct": {"itemlist/item_beast_essence": 10 * strength},
                  "ResourceConsumeProduct": {"resource_main/resource_gold": 5000 * strength}}
        out.rows("beast_study_main", [{
            "Id": f"itemlist/{name}", "Type": kind, "Group": grade, "Grade": grade, "Level": level,
            "Next": following,
            "Exp": 100 * strength * (1 + level * (level + 1) // 2), "IsHandbook": int(not following and kind in LEARNED),
            "Benefits": benefits(**{first: .01 * worth, second: .005 * worth}),
            "BattlePower": 400 * worth, "BattleBenefitPrice": worth + strength / 10,
            **(making if level == 0 and kind in LEARNED else {})}])


def generate(out):
    sprites = {}
    for level in LEVELS:
        for kind in MATERIALS:
            add_material(out, kind, level)
        for slot in SLOTS:
            add_equipment(out, sprites, slot, level)
    for kind in POTENTIALS:
        for grade in GRADES:
            add_potential(out, kind, grade)
    out.sprites("icons", {"sprites": sprites})
