"""Makes the chips: for each type a standard and a superior one, with their levels and the drawings that they
are made from."""
from generate_pieces import add_offer, benefits, item

TYPES = {"assault": ("Assault", "⚔", ("#F0604A", "#A3231A"), ("troop_attack", "infantry_attack")),
         "armour": ("Armour", "🛡", ("#5AA2F0", "#2351A8"), ("troop_defense", "troop_health")),
         "supply": ("Supply", "📦", ("#FFD75E", "#C98A12"), ("gathering_speed", "march_load")),
         "craft": ("Craft", "🔧", ("#7ED05A", "#2F8428"), ("construction_speed", "research_speed"))}
GRADES = {2: "Uncommon", 3: "Rare", 5: "Legendary"}  # by the lowest quality that has it
# By group: its name, the strength of its chips and the experience in each level.
GROUPS = {"standard": ("Standard", 1, [40, 120, 300]), "superior": ("Superior", 2, [160, 450, 1100, 2600])}
# What its chips are called, level by level: the windows put the number of the level beside the name.
MAKES = {"standard": ["Standard", "Solid", "Perfect"],
         "superior": ["Superior", "Splendid", "Royal", "Legendary"]}
# A tile with pins on all sides.
STYLE = [*({"box": box, "radius": 3, "fill": "#7A4E14"} for at in (24, 42, 60)
           for box in ([at, 2, 12, 92], [2, at, 92, 12])),
         {"box": [9, 9, 78, 78], "radius": 12, "fill": "#4A2C0C"},
         {"box": [12, 12, 72, 72], "radius": 10, "fill": ["#FFE38A", "#D8921F"]},
         {"box": [18, 18, 60, 60], "radius": 7, "fill": ["$light", "$dark"]},
         {"picture": "$sign", "box": [23, 23, 50, 50]}]
CHOSEN_FIRST = 12700090  # the chip that the handbook opens with


def add_chip(out, kind, place, group, level):
    title, _, _, gains = TYPES[kind]
    _, strength, levels = GROUPS[group]
    names = [f"item_chip_{kind}_{group}_{number}" for number in range(len(levels))]
    quality = 2 if group == "standard" else min(5, 3 + level)
    is_top = level + 1 == len(levels)
    worth = strength * (level + 1)
    out.rows("itemlist", [item(names[level], "gem", 330 + 10 * place + level, quality, f"sp_icon_chip_{kind}",
                               f"{MAKES[group][level]} {title.lower()} chip",
                               "Strengthens the equipment it is set into.",
                               ImageChip_2=f"sp_level_plus_{level}" if level else "",
                               InventoryType="inventory", Category="general", GetWay="id_get_way_forge")])
    row = {"Id": f"itemlist/{names[level]}", "Group": f"chips_{group}", "Type": kind, "Exp": levels[level],
           "Level": level,
           "Next": "" if is_top else names[level + 1], "RatingLevel": worth, "IsHandbook": int(is_top),
           "Grade": f"chips_{max(grade for grade in GRADES if grade <= quality)}",
           "BattleBenefitPrice": worth,
           "Benefits": benefits({gains[0]: .01 * worth, **({gains[1]: .005 * worth} if level > 0 else {})}),
           "BattlePower": 80 * worth}
    if level == 0:
        row |= {"Drawing": f"drawing_chip_{kind}_{group}",
                "ResourceConsumeProduct": {"resource_main/resource_lord_equipment": 60 * strength,
                                           "resource_main/resource_gold": 4000 * strength}}
    if (kind, group, is_top) == ("assault", "superior", True):
        row["InternalId"] = CHOSEN_FIRST
    out.rows("lord_gem_main", [row])


def add_drawing(out, kind, group):
    quality = 2 * GROUPS[group][1]
    out.rows("item_drawing", [{
        "Id": f"drawing_chip_{kind}_{group}", "Quality": quality, "Icon": f"sp_icon_chip_plan_{kind}",
        "Image": f"sp_item_frame_{quality}",
        "Sequence": GROUPS[group][1],
        "Description": f"=Blueprint: {GROUPS[group][0].lower()} {TYPES[kind][0].lower()} chip",
        "ActivateItem": {"itemlist/item_forge_chip_plan": 2 * GROUPS[group][1]}}])


def add_supply(out, name, title, resource, picture, amount, quality, price, level):
    """An item that gives so much of a resource, and its offers: in the shop, and where that resource is
    lacking."""
    name = f"item_{name}_{amount}"
    out.rows("itemlist", [item(name, "resource", 325 + quality, quality, picture, f"{amount:,} {title}",
                               f"Gives you {amount:,} {title}.", InventoryType="inventory", Category="resource",
                               Value=amount, ImageChip_2=f"sp_amount_{amount}",
                               Para1=resource, UseType=1, UseDialogType=1, IfShop=1) | {"MaxUseNumber": 100}])
    add_offer(out, name, price, level, Location="shop", Category="general", Priority=325 + quality)
    out.rows("shop_link", [{"Id": f"quick_{name}", "Itemid": name, "Visible": 3, "Group": "item_shop",
                            "Location": "quickresource", "Category": resource, "Priority": quality,
                            "Price": price}])
    out.rows("shop_main", [{"Id": f"tier_quick_{name}", "Group": f"quick_{name}", "MinBuyLevel": 1,
                            "Value": 999,
                            "MaxBuyNumber": 999}])


def generate(out):
    sprites = {}
    for place, (kind, (title, icon, ground, _)) in enumerate(TYPES.items()):
        sprites[f"sp_icon_chip_type_{kind}"] = icon
        sprites[f"sp_icon_chip_{kind}"] = {"use": "chip", "light": ground[0], "dark": ground[1], "sign": icon}
        sprites[f"sp_icon_chip_plan_{kind}"] = {"use": "blueprint", "sign": icon}
        out.rows("lord_gem_type", [{"Id": kind, "Priority": len(TYPES) - place, "EmptyIconCorners": place}])
        for group in GROUPS:
            add_drawing(out, kind, group)
            for level in range(len(GROUPS[group][2])):
                add_chip(out, kind, place, group, level)
    out.rows("lord_gem_group", [{"Id": f"chips_{group}", "GroupName": f"={label} chips", "Priority": strength}
                                for group, (label, strength, _) in GROUPS.items()])
    out.rows("lord_gem_grade", [{"Id": f"chips_{grade}", "GradeName": f"={name}", "Priority": grade}
                                for grade, name in GRADES.items()])
    for amount, quality in ((100, 2), (1000, 4)):
        add_supply(out, "gears", "gears", "resource_lord_equipment", "sp_icon_resource_lord_equipment",
                   amount, quality,
                   amount // 10, level=7)
        add_supply(out, "chip_dust", "chip dust", "resource_lord_gem_exp", "sp_icon_resource_lord_gem_exp",
                   amount, quality,
                   amount // 5, level=12)
    out.sprites("icons", {"styles": {"chip": STYLE}, "sprites": sprites})
