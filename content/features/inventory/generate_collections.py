"""The sample collections: types, sets of four pieces, their exchanges, and the chest in which pieces are
found.

In each set the first two pieces are unlocked at once, the third needs the first, and the fourth also needs
donations.
"""
TYPES = {
    "wild": ("Creatures of the wild", ["#3E8E5A", "#BFE3A0"], {
        "birds": ("Birds", [
            ("🦉", "Owl", "Carved from walnut by a watchman who never slept."),
            ("🦢", "Swan", "Porcelain so thin that a candle shines through."),
            ("🦜", "Parrot", "It is said to know every sailor's oath."),
            ("🦚", "Peacock", "Each eye of its tail is a tiny sapphire.")]),
        "forest": ("Forest folk", [
            ("🦊", "Fox", "Copper, and polished bright by lucky hands."),
            ("🦔", "Hedgehog", "A tailor once kept his pins in it."),
            ("🦌", "Stag", "The prize of the king's first hunt."),
            ("🐻", "Bear", "Cut from one piece of amber.")]),
        "giants": ("Ancient giants", [
            ("🥚", "Stone egg", "Still warm, say those who have held it."),
            ("🦴", "Great bone", "No beast alive is large enough for it."),
            ("🦕", "Long neck", "Found in the clay beneath the old well."),
            ("🦖", "Tyrant", "Even this small, it frightens the cat.")])}),
    "sea": ("Treasures of the sea", ["#1F5C99", "#8FD6E8"], {
        "shore": ("Along the shore", [
            ("🐚", "Conch", "It remembers the sound of every storm."),
            ("🦀", "Crab", "Red coral, and quite as prickly."),
            ("🐢", "Turtle", "Its shell is a map of some island."),
            ("🐬", "Dolphin", "A silver charm against shipwreck.")]),
        "voyage": ("The long voyage", [
            ("⚓", "Anchor", "From a ship that never came home."),
            ("🧭", "Compass", "It points to wherever supper is."),
            ("🔭", "Spyglass", "The captain saw land with it, twice."),
            ("⛵", "Sailing boat", "It left its bottle one night by itself.")])}),
    "court": ("Splendours of the court", ["#6B2D8F", "#E3A9D8"], {
        "music": ("The minstrels", [
            ("🥁", "Drum", "It woke the whole castle for thirty years."),
            ("🔔", "Bell", "Rung for weddings, and once by mistake."),
            ("🎺", "Trumpet", "No herald has ever played it softly."),
            ("🎻", "Fiddle", "Whoever hears it has to dance.")]),
        "regalia": ("The regalia", [
            ("🏺", "Urn", "It held the oil for three coronations."),
            ("🏆", "Goblet", "Gold outside, and vinegar within."),
            ("🔮", "Orb", "It shows tomorrow, a day too late."),
            ("👑", "Crown", "Heavier than it looks, as all crowns are.")])}),
}

QUALITIES = [2, 3, 4, 5]  # of a set's four pieces
CHANCES = [1800, 1200, 700, 300]  # in ten-thousandths, of finding each in a chest
PIECE_REWARDS = ["item_gold_10k", "item_energy_50k", "item_building_speedup_3h", "item_diamond_500"]


def item(piece):
    return "piece_" + piece[1].lower().replace(" ", "_")


def link(piece):
    return f"itemlist/{item(piece)}"


def add_exchanges(out, key, pieces):
    """Gives the names of the combinations that each piece belongs to."""
    exchanges = [("A pair", pieces[:2], "item_diamond_100", "item_building_speedup_15m", 5000),
                 ("The rare ones", pieces[1:], "item_diamond_500", "item_building_speedup_3h", 40000)]
    belongs = {piece: [] for piece in pieces}
    for number, (name, cost, first, again, gold) in enumerate(exchanges, 1):
        out.rows("collect_combine", [{
            "Id": f"{key}_{number}", "Name": f"={name}", "Priority": number,
            "CombineCost": {link(piece): 1 for piece in cost},
            "FirstTimeReward": f"itemlist/{first}:2 itemlist/item_chest_collector:1",
            "ItemlistReward": f"itemlist/{again}:1",
            "ResourceMainReward": f"resource_main/resource_gold:{gold}"}])
        for piece in cost:
            belongs[piece].append(f"collect_combine/{key}_{number}")
    return belongs


def add_set(out, key, pieces):
    belongs = add_exchanges(out, key, pieces)
    unlocking = [{"UnlockType": 1}, {"UnlockType": 1}, {"Precondition": [link(pieces[0])]},
                 {"UnlockType": 2, "Precondition": [link(pieces[2])], "NeedDonate": {link(pieces[0]): 2}}]
    for piece, quality, chance, reward, unlock in zip(pieces, QUALITIES, CHANCES, PIECE_REWARDS, unlocking):
        out.rows("itemlist", [{
            "Id": item(piece), "Type": "collect", "Name": f"={piece[1]}", "Description": f"={piece[2]}",
            "Quality": quality, "Image": f"sp_item_frame_{quality}", "ImageCentral": f"sp_{item(piece)}"}])
        out.rows("collect_main", [{
            "Id": link(piece), "CollectGroup": key, "BelongCollectCombine": belongs[piece],
            "CollectCost": {link(piece): 1}, "CollectReward": f"itemlist/{reward}:1", **unlock}])
        out.rows("drop_main", [{"Id": f"drop_{item(piece)}", "DropGroup": "drop_collector", "Chance": chance,
                                "ItemId": item(piece), "MinValue": 1, "MaxValue": 1}])


def banner(colors, pieces):
    """A show case: three shelves with a set's finest piece on top."""
    layers = [{"inset": 0, "radius": 14, "fill": "#5A3219"}, {"inset": 5, "radius": 10, "fill": colors},
              {"ellipse": [110, 270, 130, 130], "fill": "#FFF6D0CC", "soft": 70}]
    for y, size, row in ((282, 128, pieces[:1]), (150, 104, pieces[1:3]), (30, 92, pieces[3:6])):
        layers.append({"polygon": [26, y - 10, 324, y - 10, 324, y - 2, 26, y - 2], "radius": 4,
                       "fill": ["#C08A50", "#7A4A26"]})
        left = (350 - len(row) * (size + 12) + 12) / 2
        layers += [{"picture": piece[0], "box": [left + i * (size + 12), y, size, size]}
                   for i, piece in enumerate(row)]
    return {"size": [350, 430], "layers": layers}


def generate(out):
    sprites = {}
    for kind, (name, colors, sets) in TYPES.items():
        out.rows("collect_type", [{"Id": f"collection_{kind}", "Name": f"={name}",
                                   "Banner": f"sp_collection_{kind}"}])
        for group, (title, pieces) in sets.items():
            out.rows("collect_group", [
                {"Id": f"collection_{group}", "Name": f"={title}", "CollectType": f"collection_{kind}"}])
            add_set(out, f"collection_{group}", pieces)
            sprites.update({f"sp_{item(piece)}": piece[0] for piece in pieces})
        finest_first = [pieces[place] for place in (3, 2, 1, 0) for _, pieces in reversed(sets.values())]
        sprites[f"sp_collection_{kind}"] = banner(colors, finest_first)
    out.sprites("collections", {"size": 128, "sprites": sprites})
    out.rows("drop_main", [{"Id": f"drop_{group}_collector", "DropGroup": f"drop_{group}", "Chance": chance,
                            "ItemId": "item_chest_collector", "MinValue": 1, "MaxValue": 1}
                           for group, chance in {"treasure": 5000, "hunt": 300}.items()])
