"""Makes the expedition: its map, its levels and their enemies."""
import json
import pathlib

from enemies import CHAPTERS, TREASURES
from templates import component, node

SIZE = 5800  # of the map, in the scene and in pixels
PIECES = 4
PIXELS_PER_UNIT = 100
POWER = {1: 4, 2: 6, 3: 8, 4: 12}  # of a soldier, by tier
ADVANTAGE = 1.15  # of power, with which luck hardly matters
STRONGHOLD = 5  # every so many levels
# Of 255.
CLOTHES = [[(200, 50, 40), (128, 70, 150), (50, 110, 75)], [(60, 70, 90), (215, 215, 230), (140, 30, 50)]]


def tier(look):
    return int(look[-1])


def army(look, size):
    """Most soldiers look like their leader; foot soldiers and marksmen of the same tier help him."""
    kinds = {look: .5}
    for helper in ("infantry", "ranged"):
        name = f"{helper}_t{tier(look)}"
        kinds[name] = kinds.get(name, 0) + .25
    return {unit: round(size * share) for unit, share in kinds.items()}


def monster(row_id, look, name, about, size):
    troops = army(look, size)
    return {"Id": row_id, "Name": f"={name}", "Description": f"={about}", "Image": f"sp_troop_{look}",
            "RecommendedPower": round(ADVANTAGE * sum(troops.values()) * POWER[tier(look)]),
            "Troops": " ".join(f"unit_stats/{unit}:{count}" for unit, count in troops.items())}


def weights(place):
    """What the level allows its attacker to lead."""
    infantry, ranged, cavalry = [(.4, .35, .25), (.5, .25, .25), (.3, .5, .2), (.25, .25, .5)][place % 4]
    return f"unit_type/infantry:{infantry} unit_type/ranged:{ranged} unit_type/cavalry:{cavalry}"


def color(channels):
    return dict(zip("RGB", channels))


def make_levels(out):
    levels, monsters, looks = [], [], []
    for chapter, (_, _, enemies) in enumerate(CHAPTERS, 1):
        for place, (look, name, about) in enumerate(enemies, 1):
            number = len(levels) + 1
            size = 1300 + 200 * place if chapter == 1 else 2400 + 320 * place
            monsters.append(monster(f"expedition_{number}", look, name, about, size))
            is_stronghold = place % STRONGHOLD == 0
            levels.append({
                "Id": str(number), "Chapter": f"chapter_{chapter}", "Priority": place,
                "Type": 0 if is_stronghold else 1,
                "CostPlunderTicket": "" if is_stronghold else "itemlist/item_plunder_ticket:1",
                "NpcMonster": f"expedition_{number}",
                "KillRewards": "itemlist/"
                               f"{'item_chest_supplies' if is_stronghold else 'item_building_speedup_1h'}:"
                               f"{1 + place // 5} itemlist/item_plunder_ticket:{3 if is_stronghold else 1}",
                "KillResourceRewards": f"resource_main/resource_gold:{1500 * number} "
                                       f"resource_main/resource_material:{2000 * number}",
                "FarmRewardResource": f"resource_main/resource_gold:{200 * number}",
                "FarmRewards": "drop_group/drop_expedition",
                "RewardDisplay": "itemlist/item_energy_1k itemlist/item_material_1k "
                                 "itemlist/item_training_speedup_5m itemlist/item_plunder_ticket",
                "RewardCollect": f"itemlist/item_gold_10k:{1 + chapter}:0.25",
                "StaminaCost": 6 if is_stronghold else 4, "WinRate": 0.5, "MinRound": 3,
                "StrongholdLevelReq": (2 + place // 3 if chapter == 1 else 8 + place * 4 // 5),
                "Dialog": "dialog_expedition" if number == 1 else "dialog_expedition_throne" if number == 30
                else "",
                "UnitWeight": weights(place), "EnemyNum": size})
            looks.append({
                "id": chapter * 10000 + place, "prefab": look,
                "cloth": color(CLOTHES[chapter - 1][place % 3]),
                "body": color((242, 190, 153)), "metal": color((128, 128, 140)),
                "dummy0": color((255, 255, 255)),
                "dummy1": color((255, 255, 255)), "scale": 1, "offset": {"x": 0, "y": 0, "z": 0}})
    out.rows("city_pve_main", levels)
    out.file("resources/TextAsset/_Static/Battle/citypve.json", looks)
    return monsters


def make_treasures(out):
    treasures, monsters = [], []
    for number, (name, look, (chapter, place), beast) in enumerate(TREASURES, 1):
        main = f"city_pve_main/{(chapter - 1) * 15 + place}"
        size = 1000 + 1700 * number ** 2
        monsters.append(monster(f"expedition_treasure_{number}", look, name,
                                "They carry more than they can defend.", size))
        treasures.append({
            "Id": f"treasure_{number}", "Unlock": main, "Priority": main, "Chapter": f"treasures_{chapter}",
            "NpcMonster": f"expedition_treasure_{number}", "StaminaCost": 5, "WinRate": 0.5, "MinRound": 3,
            "RewardResource": f"resource_main/resource_gold:{8000 * number} "
                              f"resource_main/resource_diamond:{25 * number}",
            "RewardItemlist": f"itemlist/item_plunder_ticket:{1 + number} "
                              f"itemlist/item_chest_supplies:{number}",
            "BeastReward": f"itemlist/item_diamond_100:{number} itemlist/item_lord_stamina_50:1",
            "Beast": f"beast/{beast}:1", "RewardCollect": "itemlist/item_chest_treasure:1:0.3",
            "UnitWeight": weights(number), "EnemyNum": size})
    out.rows("city_pve_main_special", treasures)
    out.rows("city_pve_main_special_group", [
        {"Id": f"treasures_{chapter}", "Name": f"={name}", "MapImage": f"sp_expedition_{look}_1"}
        for chapter, (look, (name, _, _)) in enumerate(zip(("odd", "even"), CHAPTERS), 1)])
    return monsters


def make_chapters(out):
    out.rows("city_pve_chapter", [
        {"Id": f"chapter_{chapter}", "ChapterNumber": chapter, "Name": f"={name}", "Description": f"={about}",
         "MapImage": f"sp_expedition_{look}_1",
         "ChapterRewardItemlist": f"itemlist/item_chest_treasure:{chapter} "
                                  f"itemlist/item_building_speedup_8h:{chapter} "
                                  f"itemlist/item_plunder_ticket:{5 * chapter}",
         "ChapterRewardResource": f"resource_main/resource_diamond:{200 * chapter}"}
        for chapter, (look, (name, about, _)) in enumerate(zip(("odd", "even"), CHAPTERS), 1)])


def make_scene(out):
    path = json.loads(pathlib.Path(__file__).with_name("path.json").read_text(encoding="utf-8"))
    width = SIZE / PIECES

    def places(root, spots):
        return node(root, children=[node(f"place_{number}", position=[x, y, 0])
                                    for number, (x, y) in enumerate(spots, 1)])

    def picture(root, look):
        return node(root, position=[0, 0, 500], children=[
            node(f"piece_{piece + 1}", component(
                "SpriteRenderer", sprite=f"expedition_{look}/sp_expedition_{look}_{piece + 1}"),
                 position=[width * (piece + .5), 0, 0], scale=PIXELS_PER_UNIT)
            for piece in range(PIECES)])

    # Levels without a chest of their own keep its place, so that a chest is found by its level.
    chests = [*path["levels"][:-1], path["chest"]]
    world = 0xFFFFFFFF & ~(1 << 5) & ~(1 << 18)  # neither windows nor what is hidden
    out.asset("Prefab/CityPve/cityPVEScene.prefab",
              node("cityPVEScene", component("CityPVEMediator"), children=[
        node("camera", component("Camera", orthographic=True, orthographicSize=360, near=1, far=2000,
                                 layers=world,
                                 background="#5FA23D"), component("CityPVECamera")),
        picture("p_scene_1", "odd"), picture("p_scene_2", "even"),
        places("p_LevelPoints", path["levels"]), places("p_BonusPoints", chests),
        places("p_LevelPoints2", path["levels"]), places("p_BonusPoints2", chests)]))
    for look in ("odd", "even"):
        out.sprites(f"expedition_{look}", {
            "size": [SIZE // PIECES, 720], "pixelsPerUnit": PIXELS_PER_UNIT,
            "sprites": {f"sp_expedition_{look}_{piece}": f"expedition_{look}_{piece}"
                        for piece in range(1, PIECES + 1)}})


def generate(out):
    out.rows("npc_monster", [*make_levels(out), *make_treasures(out)])
    make_chapters(out)
    make_scene(out)
