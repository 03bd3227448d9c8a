"""Makes the badges: for each kind a plain one of two levels and a noble one of six."""

# What a kind is for, its sign, and the benefits that its badges give one after the other, with their value
# for each level.
KINDS = {
    "war": ("War", "⚔", [("troop_attack", .01), ("troop_health", .01), ("troop_defense", .01)]),
    "watch": ("Watch", "🏰", [("healing_speed", .02), ("wall_solid", 200), ("hospital_beds", 100)]),
    "trade": ("Trade", "⚖", [("gold_production", .02), ("material_production", .02),
                             ("energy_production", .02)]),
    "lore": ("Lore", "📖", [("research_speed", .01), ("construction_speed", .01), ("forge_speed", .02)]),
    "trail": ("Trail", "🐾", [("march_speed", .01), ("gathering_speed", .02), ("march_size", 50)]),
}
COLORS = {"war": ["#E8604C", "#A63325"], "watch": ["#7FA3C7", "#3F6288"], "trade": ["#F7C948", "#C98A1A"],
          "lore": ["#B98AD9", "#6C3F93"], "trail": ["#8CCB4C", "#46862A"]}
NOBLE_LEVELS = 6
SHOWN_FIRST = 14200106  # the badge that the handbook opens with
MADE_UP = 201105  # the item that a window shows when it is tried without a player
UNLOCK_LEVELS = [5, 10, 15]
TRADE_UNLOCK_LEVELS = [5, 8, 10]  # the treasury wears them, too, and has ten levels


def badge(kind, place, name, level, top, quality, price, exp, drawing, group):
    """A level of a badge, and its item."""
    item = f"item_{name}_badge_{level}"
    title, icon, benefits = KINDS[kind]
    lines = benefits[:3 if group == "noble" else level]
    strength = level * (2 if group == "noble" else 1)
    row = {
        "Id": f"itemlist/{item}", "Group": f"building_badge_group/badges_{group}",
        "Type": f"building_badge_type/{kind}",
        "Next": f"itemlist/item_{name}_badge_{level + 1}" if level < top else "", "Level": level, "Exp": exp,
        "Grade": f"building_badge_grade/badges_{quality}", "BattleBenefitPrice": price,
        "UnlockLevel": (TRADE_UNLOCK_LEVELS if kind == "trade" else UNLOCK_LEVELS)[:len(lines)],
        "Benefits": " ".join(f"benefits/{benefit}:{round(value * strength, 3)}" for benefit, value in lines),
        "Drawing": drawing if level == 1 else "",
        "ResourceConsumeProduct": f"resource_main/resource_gold:{5000 * quality // 2} "
                                  f"itemlist/item_teleport_shard:{quality}"
                                  if level == 1 else ""}
    plain = [f"{title} badge", f"Great {title.lower()} badge"]
    return row, {
        "Id": item, "Type": "badge", "InventoryType": "inventory", "Category": "general",
        "Priority": 400 + 20 * place + (10 if group == "noble" else 0) + level,
        "Name": "=" + (f"Noble {title.lower()} badge {'I II III IV V VI'.split()[level - 1]}"
                       if group == "noble" else plain[level - 1]),
        "Description": "=Set into a building, it helps your whole city.", "UsableLevel": 1, "MaxUseNumber": 1,
        "Quality": quality, "Image": f"sp_item_frame_{quality}", "ImageCentral": f"sp_icon_badge_{kind}",
        "ImageChip_2": f"sp_level_{level}",
        "GetWay": "id_get_way_badges"}


def generate(out):
    badges, items, drawings, sprites = [], [], [], {}
    for place, (kind, (title, icon, _)) in enumerate(KINDS.items()):
        sprites[f"sp_icon_badge_{kind}"] = {
            "layers": [{"ellipse": [2, 2, 92, 92], "fill": "#3A1F0F"},
                       {"ellipse": [5, 5, 86, 86], "fill": ["#FFF3D0", "#DDAE4E"]},
                       {"ellipse": [12, 12, 72, 72], "fill": COLORS[kind]},
                       {"picture": icon, "box": [21, 21, 54, 54]}]}
        sprites[f"sp_icon_badge_type_{kind}"] = icon
        sprites[f"sp_icon_badge_plan_{kind}"] = {"use": "blueprint", "sign": icon}
        for group, name in (("plain", kind), ("noble", f"noble_{kind}")):
            top = NOBLE_LEVELS if group == "noble" else 2
            for level in range(1, top + 1):
                quality = 3 + (level - 1) // 2 if group == "noble" else 2
                price = 100 * level if group == "noble" else [10, 60][level - 1]
                exp = 150 * level * (level + 1) if group == "noble" else [100, 400][level - 1]
                row, item = badge(kind, place, name, level, top, quality, price, exp, f"drawing_{name}_badge",
                                  group)
                if (kind, group, level) == ("war", "noble", NOBLE_LEVELS):
                    row["InternalId"] = SHOWN_FIRST
                if (kind, group, level) == ("war", "noble", NOBLE_LEVELS - 1):
                    item["InternalId"] = MADE_UP
                badges.append(row)
                items.append(item)
            drawings.append({
                "Id": f"drawing_{name}_badge", "Quality": 3 if group == "noble" else 2,
                "Icon": f"sp_icon_badge_plan_{kind}",
                "Image": f"sp_item_frame_{3 if group == 'noble' else 2}",
                "Sequence": place + 1,
                "Description": f"=Blueprint: {'noble ' if group == 'noble' else ''}{title.lower()} badge",
                "ActivateItem": f"itemlist/item_map_scrap:{6 if group == 'noble' else 3}"})
    out.rows("building_badge_type", [
        {"Id": kind, "Priority": place, "Name": f"={title}", "Image": f"sp_icon_badge_type_{kind}"}
        for place, (kind, (title, _, _)) in enumerate(KINDS.items(), 1)])
    out.rows("building_badge_main", badges)
    out.rows("itemlist", items)
    out.rows("item_drawing", drawings)
    out.sprites("icons", {"sprites": sprites})
