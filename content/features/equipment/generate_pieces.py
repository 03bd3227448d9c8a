"""Makes what the lord wears: the suits with their pieces, and the materials of the forge."""

# By position: how items' ids and players call the object, and the benefits that a battle and a working piece
# give.
POSITIONS = [("helmet", "helmet", "troop_defense", "research_speed"),
             ("coat", "coat", "troop_health", "construction_speed"),
             ("trousers", "trousers", "march_load", "gathering_speed"),
             ("boots", "boots", "march_speed", "material_production"),
             ("sword", "sword", "troop_attack", "energy_production"),
             ("drone", "falcon", "ranged_attack", "gold_production")]
BATTLE, WORK = 0, 1
BATTLE_CHIPS, WORK_CHIPS = ("assault", "armour"), ("supply", "craft")

# Of each suit its tiers, from the plainest on: the name in item ids, that of the pieces, the quality and its
# name, the lord's level, and whether the forge makes it. A piece is enhanced into that of the next tier.
SUITS = {
    "guard": {"name": "Guard's uniform", "kind": BATTLE, "priority": 3,
              "tiers": [("guard", "Guard's", 3, "Rare", 5, True),
                        ("royal", "Royal", 5, "Legendary", 16, False)],
              "benefits": {2: {"troop_attack": .02}, 3: {"troop_defense": .03},
                           4: {"troop_health": .04, "march_speed": .05},
                           6: {"troop_attack": .08}}},
    "hunter": {"name": "Dragon hunter's gear", "kind": BATTLE, "priority": 2,
               "tiers": [("hunter", "Hunter's", 4, "Epic", 30, True)],
               "benefits": {2: {"ranged_attack": .05}, 6: {"ranged_attack": .1, "march_speed": .1}}},
    "steward": {"name": "Steward's robes", "kind": WORK, "priority": 1,
                "tiers": [("steward", "Steward's", 4, "Epic", 7, True)],
                "benefits": {1: {"gold_production": .02}, 3: {"construction_speed": .05},
                             6: {"research_speed": .1}}},
}
MATERIALS = [("ore", "Iron ore", "Three lumps make an ingot.", "🪨", 1, 5, "monsters events"),
             ("ingot", "Iron ingot", "Everything that the forge makes begins with it.", "thing_ingots", 2, 15,
              "monsters treasures combining"),
             ("thread", "Waxed thread", "Holds leather and cloth together.", "🧵", 2, 12, "monsters events"),
             ("chip_plan", "Circuit sketch", "Some of them complete the blueprint of a chip.", "📐", 3, 25,
              "monsters treasures shop")]


def ways(names):
    return [f"id_get_way_{name}" for name in names.split()]


def benefits(values):
    return [f"benefits/{benefit}:{round(value, 3)}" for benefit, value in values.items()]


def item(name, kind, priority, quality, picture, title, description, **more):
    return {"Id": name, "Type": kind, "Priority": priority, "Quality": quality,
            "Image": f"sp_item_frame_{quality}",
            "ImageCentral": picture, "Name": f"={title}", "Description": f"={description}", "UsableLevel": 1,
            "MaxUseNumber": 1, **more}


def add_offer(out, name, price, level=7, **more):
    """The offer by which the forge prices what is lacking. It opens with the forge, or with another level."""
    out.rows("shop_link", [{"Id": f"shop_{name}", "Itemid": name, "Visible": 1, "Group": "item_shop",
                            "SaleType": "normal",
                            "Price": price, **more}])
    out.rows("shop_main", [{"Id": f"tier_shop_{name}", "Group": f"shop_{name}", "MinBuyLevel": level,
                            "Value": 999,
                            "MaxBuyNumber": 999}])


def add_piece(out, sprites, suit, place, tier):
    """One piece, its item and its line."""
    thing, title, *given = POSITIONS[place]
    prefix, owner, quality, _, level, is_forged = SUITS[suit]["tiers"][tier]
    kind, name = SUITS[suit]["kind"], f"item_{prefix}_{thing}"
    is_top = tier + 1 == len(SUITS[suit]["tiers"])
    following = "" if is_top else f"item_{SUITS[suit]['tiers'][tier + 1][0]}_{thing}"
    strength = quality + tier
    chips = (BATTLE_CHIPS if kind == BATTLE else WORK_CHIPS)[:]
    chips = [chips[0], chips[0], chips[1]] if thing == "sword" or tier > 0 else list(chips)
    special = {"item_guard_sword": {"itemlist/item_guard_sword_scroll": 1},
               "item_hunter_coat": {"itemlist/item_forge_scale": 2}}.get(name, {})
    out.rows("equipment_main", [{
        "Id": f"itemlist/{name}", "EquipLevelReq": level, "EquipmentGroup": f"{prefix}_{thing}",
        "Handbook": 1,
        "Benefit": benefits({given[kind]: .01 * strength,
                             "forge_speed" if kind == WORK else "infantry_attack": .02 * strength}),
        "BattlePower": (300 if kind == BATTLE else 0) * strength,
        "EconomicPower": (300 if kind == WORK else 0) * strength,
        "IsForge": int(is_forged and name != "item_hunter_drone"), "ForgeTime": 600 * quality,
        "ForgeScroll": "item_guard_sword_scroll" if name == "item_guard_sword" else "",
        "ItemEquipmentForge": {**special, "itemlist/item_forge_ingot": quality - 1,
                               "itemlist/item_forge_thread": 2},
        "ItemEquipmentForgeMaterial": {"resource_main/resource_lord_equipment": 40 * quality,
                                       "resource_main/resource_gold": 2000 * quality},
        "EquipmentUpgrade": following, "UpgradeNext": following,
        **({} if is_top else {"ItemEquipmentUpgrade": {"itemlist/item_forge_ingot": 4,
                                                       "itemlist/item_forge_thread": 3},
                              "ResourceEquipmentUpgrade": {"resource_main/resource_lord_equipment": 300}}),
        "DismantleItem": {"itemlist/item_forge_ingot": 1, "itemlist/item_forge_thread": 1},
        "DismantleResource": {"resource_main/resource_lord_equipment": 20 * quality},
        "GemType": [f"lord_gem_type/{chip}" for chip in chips]}])
    out.rows("equipment_group", [{"Id": f"{prefix}_{thing}",
                                  "DefaultEquipment": f"equipment_main/itemlist/{name}",
                                  "Position": place + 1, "SuitGroup": suit}])
    out.rows("itemlist", [item(name, "equipment", 900 + 10 * quality + place, quality,
                               f"sp_icon_{prefix}_{thing}",
                               f"{owner} {title}", "Belongs to the "
                                f"{SUITS[suit]['name'][0].lower()}{SUITS[suit]['name'][1:]}.",
                               GetWay=ways("treasures" if name == "item_hunter_drone" else "forge"))])
    sprites[f"sp_icon_{prefix}_{thing}"] = f"thing_{prefix}_{thing}"


def add_suit(out, sprites, name):
    suit = SUITS[name]
    out.rows("equipment_suit_group", [{
        "Id": name, "Name": f"={suit['name']}", "Priority": suit["priority"],
        "HandbookDisplay": suit["priority"],
        "EquipmentType": suit["kind"],
        **{f"Benefits_{count}": benefits(values) for count, values in suit["benefits"].items()}}])
    for tier in range(len(suit["tiers"])):
        for place in range(len(POSITIONS)):
            add_piece(out, sprites, name, place, tier)
    # The plainest tier comes last: the list of a suit's pieces names those of the last tier while none is worn.
    for number, (prefix, _, quality, grade, *_) in enumerate(reversed(suit["tiers"]), 1):
        tier = len(suit["tiers"]) - number
        out.rows("equipment_suit", [{
            "Id": f"{name}_{number}", "SuitGroup": name, "Priority": tier + 1, "GradeWeight": tier + 1,
            "Quality": quality,
            "QualityDescription": f"={grade}",
            **{f"Position_{place}Id": f"{prefix}_{thing}"
               for place, (thing, *_) in enumerate(POSITIONS, 1)}}])


def add_materials(out, sprites):
    for place, (name, title, description, picture, quality, price, sources) in enumerate(MATERIALS):
        name = f"item_forge_{name}"
        recipe = {"item_forge_ore": {"UseType": 2, "Para1": "compose_forge_ingot"},
                  "item_forge_ingot": {"BeComposed": "compose_forge_ingot"}}.get(name, {})
        out.rows("itemlist", [item(name, "forge_material", 310 + place, quality,
                                   f"sp_icon_{name.removeprefix('item_')}", title,
                                   description, InventoryType="inventory", Category="general", IfShop=1,
                                   GetWay=ways(sources), **recipe)])
        sprites[f"sp_icon_{name.removeprefix('item_')}"] = picture
        # Getting more of what can be composed leads to composing, not to the shop.
        where = {} if "BeComposed" in recipe else {"Location": "shop"}
        add_offer(out, name, price, Category="general", Priority=310 + place, **where)
    out.rows("item_compose", [{"Id": "compose_forge_ingot", "CostItem": {"itemlist/item_forge_ore": 3},
                               "ResultItem": {"itemlist/item_forge_ingot": 1}}])
    out.rows("itemlist", [item("item_guard_sword_scroll", "equipment_scroll", 320, 3,
                               "sp_icon_guard_sword_plan",
                               "Sword plan",
                               "Shows how a guard's sword is forged.", InventoryType="inventory",
                               Category="general", IfShop=1, GetWay=ways("combining events"))])
    add_offer(out, "item_guard_sword_scroll", 120, Category="general", Priority=320)
    out.rows("itemlist", [item("item_guard_sword_scrap", "equipment_scroll_chip", 319, 2,
                               "sp_icon_guard_sword_scrap", "Torn sword plan", "Three pieces make the whole plan.",
                               InventoryType="inventory", Category="general", UseType=2,
                               Para1="compose_guard_sword_scroll", GetWay=ways("monsters"))])
    out.rows("item_compose", [{"Id": "compose_guard_sword_scroll",
                               "CostItem": {"itemlist/item_guard_sword_scrap": 3},
                               "ResultItem": {"itemlist/item_guard_sword_scroll": 1}}])
    sprites["sp_icon_guard_sword_plan"] = {"use": "blueprint", "sign": "🗡"}
    torn = [12, 12, 62, 12, 54, 30, 66, 44, 52, 58, 60, 82, 12, 82]
    sprites["sp_icon_guard_sword_scrap"] = {"layers": [
        {"polygon": torn, "radius": 5, "fill": "#143A66"},
        {"polygon": torn, "radius": 1, "fill": ["#5AA5E8", "#2C6CB4"]},
        {"picture": "🗡", "box": [12, 24, 44, 44], "tint": "#FFFFFF"}]}
    # The shop doesn't have it.
    out.rows("itemlist", [item("item_forge_scale", "forge_material", 321, 4, "sp_icon_forge_scale",
                               "Dragon scale",
                               "No blade cuts it. Treasure hunters find one now and then.", InventoryType="inventory",
                               Category="general", GetWay=ways("treasures events"), IapSell="group_treasure")])
    sprites["sp_icon_forge_scale"] = "thing_dragon_scale"


def add_keepsake(out, sprites):
    """A piece without a suit, which can neither be forged nor enhanced and has no place for chips."""
    out.rows("itemlist", [item("item_traveller_hat", "equipment", 900, 1, "sp_icon_traveller_hat",
                               "Traveller's hat",
                               "You wore it when you came here.")])
    out.rows("equipment_group", [
        {"Id": "traveller_hat", "DefaultEquipment": "equipment_main/itemlist/item_traveller_hat",
                                  "Position": 1}])
    out.rows("equipment_main", [{"Id": "itemlist/item_traveller_hat", "EquipLevelReq": 1,
                                 "EquipmentGroup": "traveller_hat",
                                 "Benefit": benefits({"march_speed": .01}), "BattlePower": 50,
                                 "DismantleItem": {"itemlist/item_forge_thread": 1}}])
    sprites["sp_icon_traveller_hat"] = "thing_hat"


def generate(out):
    sprites = {}
    for name in SUITS:
        add_suit(out, sprites, name)
    add_keepsake(out, sprites)
    add_materials(out, sprites)
    out.sprites("icons", {"sprites": sprites})
