"""Makes the sample city's tables, texts and templates from city.json."""
import json
import pathlib

import city_effects
import city_life
from city_parts import PIXEL, component, deep, node, place, sprite, touchable

GROUND_DEPTH = 3000  # behind everything that stands on it


class City:
    def __init__(self, source, out):
        self.source = source
        self.out = out
        self.prefabs = {}

    def make(self):
        self.make_slots()
        self.make_buildings()
        self.make_scene()
        self.make_covers()
        self.prefabs.update(city_effects.templates())
        self.prefabs.update(city_life.templates(self.source))
        self.out.asset("Animation/city_pterosaur_flight.controller", city_life.FLIGHT)
        self.out.asset("Animation/city_reward_flight.controller", city_life.HOVER)
        self.out.asset("Animation/city_bubble_bob.anim", city_life.BOB)
        for name, prefab in self.prefabs.items():
            self.out.asset(f"Prefab/City/{name}.prefab", prefab)

    def make_slots(self):
        self.out.rows("rural_slot_type", [
            {"Id": name, "Prefab": "citybuilding_construction", "CityBanner": "city_level_board"}
            for name in self.source["slot_types"]])
        self.out.rows("rural_slot_group", [
            {"Id": area["id"], "UnlockGroup": area["chain"], "UnlockPriority": area["priority"],
             "UnlockType": area["unlock"], "LevelReq": area["level"], "ResourceCost": area.get("cost", {}),
             "ItemCost": area.get("deeds", {}),
             "MonsterId": area.get("monster", ""), "CloudType": 1}
            for area in self.source["areas"]])
        self.out.rows("rural_slot", [
            {"Id": name, "SlotType": f"rural_slot_type/{kind}", "SlotGroup": f"rural_slot_group/{area}"}
            for name, kind, area, _, _ in self.source["slots"]])
        self.out.rows("presets", [
            {"Id": f"locked_{slot}", "Type": "building_locked", "SlotId": f"rural_slot/{slot}",
             "UnlockLevel": level, "RefId": building, "Count": 1}
            for slot, (building, level) in self.source["locked"].items()])
        for name in self.source["slot_types"]:
            self.prefabs[f"Tiles/{name}"] = node(name, children=[
                node("plot", *touchable([1.5, 0.7]), sprite("sp_building_slot"), scale=1 / PIXEL)])

    def make_buildings(self):
        types, levels = [], []
        for name, building in self.source["buildings"].items():
            text = self.out.text
            types.append({
                "Id": name, "CityZone": f"rural_slot_type/{building['zone']}",
                "BadgeType": f"building_badge_type/{building['badge']}" if "badge" in building else "",
                "Transform": building.get("transform", 0), "Priority": len(types) + 1,
                "Unique": building.get("unique", False), "ImagePath": building["sprite"],
                "MaxLevel": building["max"],
                "BuildingName": text(f"{name}_name", building["name"]),
                "BuildingNameUppercase": text(f"{name}_name_uppercase", building["name"].upper()),
                "BuildingDescription": text(f"{name}_description", building["about"])})
            looks = {1: building["sprite"], **{
                int(level): look for level, look in building.get("grows", {}).items()}}
            for level, look in looks.items():
                self.add_building(f"citybuilding_{name}_{level}", look,
                                  parts=city_life.building_parts(name, building, look),
                                  order=-4 if building.get("isGround") else 0)
            benefit, step, calculation = building.get("gives", (None, 0, None))
            learns = {int(level): text(f"{name}_learns_{level}", what)
                      for level, what in building.get("learns", {}).items()}
            for level in range(1, building["max"] + 1):
                power = sum(reached * reached for reached in range(1, level + 1))
                value = min(round(step * level, 3), building.get("gives_most", step * level))
                gives = {"BenefitId": f"benefits/{benefit}:{value}", "BenefitDisplay": "1",
                         "BenefitsCalcDisplay": calculation and f"benefit_calc/{calculation}"} if benefit else {}
                levels.append({
                    **gives,
                    "Id": f"{name}_{level}", "Type": f"building_type/{name}", "Level": level,
                    "LevelDisplay": f"_{max(shown for shown in looks if shown <= level)}",
                    "ReqBuilding": self.needed_building(name, level),
                    **self.other_needs(building, level),
                    "ResourceCost": self.cost(building, level),
                    "LevelUpPriority": self.urgency(name, level),
                    "BuildTime": 20 * level * level, "SpeedupDiamond": 5 * level,
                    "BattlePower": 40 * power,
                    "EconomicPower": 25 * power,
                    "Description": learns.get(level, "") if learns else f"{name}_description",
                    "TransformTime": 60 * level, "CollectMin": 60,
                    "HeroXp": 30 * level,
                    "MaxStorage": 4 * 3600 + 1200 * level if "yields" in building else 0})
        self.out.rows("building_type", types)
        self.out.rows("buildings", levels)
        self.add_building("citybuilding_preload", "sp_building_slot", component("CityTileViewPreload"))
        self.add_building("citybuilding_walls_lv1", "sp_building_walls", component("CityTileViewPreload"))
        self.add_building("citybuilding_dugout", "sp_building_dugout")
        self.add_building("citybuilding_hero_altar", "sp_building_hero_hall")
        self.add_building("citybuilding_beast_mine", "sp_building_hero_mine")
        self.add_building("citybuilding_expedition", "sp_building_expedition", parts=city_life.campfire())
        self.prefabs["Buildings/citybuilding_construction"] = node(
            "citybuilding_construction", sprite("sp_building_construction", order=1))

    @staticmethod
    def cost(building, level):
        """Soldiers' buildings need arms, too, once there are workshops that make them."""
        cost = {"resource_material": 140 * level * level, "resource_energy": 100 * level * level}
        if "arms" in building and level > 10:
            tier = (level - 1) // 10
            cost[f"resource_{building['arms']}_t{tier}"] = 10 * (level - 10 * tier)
        return " ".join(f"resource_main/{resource}:{amount}" for resource, amount in cost.items())

    @staticmethod
    def needed_building(name, level):
        """The stronghold needs a wall, everything else a stronghold as high as itself."""
        if level == 1:
            return ""
        return f"buildings/walls_{level - 1}" if name == "stronghold" else f"buildings/stronghold_{level}"

    @staticmethod
    def other_needs(building, level):
        """From some level on, a few buildings need a research, land or plans: more and more of it."""
        column, thing, first = building.get("needs", ("", "", level + 1))
        if level < first:
            return {}
        needed = f"_{min(level - first + 1, 10)}" if column == "ReqResearch" else f":{1 + (level - first) // 5}"
        return {column: thing + needed}

    def urgency(self, name, level):
        """Builders are sent to the lowest building, and to the stronghold once no other can go on. The forge,
        once built, has no button for them."""
        if name == "forge" and level > 1:
            return -1
        opens = {building: opened for building, opened in self.source["locked"].values()}
        return 2 * (30 - max(level, opens.get(f"{name}_1", 1))) + (name == "stronghold")

    def add_building(self, name, look, *more, parts=(), order=0):
        self.prefabs[f"Buildings/{name}"] = node(
            name, *touchable([1.5, 1.4], (0, 0.3)), *more,
            children=[node("mesh", sprite(look, order=order)), *parts])

    def make_scene(self):
        width, height = self.source["boundary"]
        world = 0xFFFFFFFF & ~(1 << 5) & ~(1 << 18)  # neither windows nor what is hidden
        self.prefabs["city_root"] = node(
            "city_root", component("CityCamera", boundary=[width, height], minSize=2.4, maxSize=5,
                                   normalSize=3.6,
                                   focusZoom=2.4, zoomTolerance=0.05, camera="camera"),
            children=[node("camera", component("Camera", orthographic=True, orthographicSize=3.6, near=1,
                                               far=6000,
                                               layers=world, background="#5FA23D"), position=[0, 0, -100])])
        ground = node("ground", component("BoxCollider", size=[width * 2, height * 2, 1]),
                      component("CityTerrainMarker"),
                      component("InteractiveTrigger"), position=[0, 0, GROUND_DEPTH],
                      children=[node("picture", sprite("sp_city_ground", order=-10)),
                                # A menu at the city's upper edge draws this into view; 20 rows overlap.
                                node("beyond", sprite("sp_city_ground_beyond", order=-11),
                                     position=[0, (1258 / 2 - 20) / 85, 0])])
        self.prefabs["city_terrain"] = node("city_terrain", children=[ground])
        self.prefabs["city_tiles"] = node("city_tiles", children=[
            node(f"tile_{name}", position=place(u, v), scale=PIXEL)
            for name, _, _, u, v in self.source["slots"]])
        self.prefabs["city_buildings"] = node("city_buildings")
        for name, kind in (("dugout", "CityDugout"), ("hero_building", "CityHeroBuilding"),
                           ("hero_mine", "CityHeroMine"),
                           ("expedition", "CityPVE")):
            stands = self.source[name]
            bubble = node("bubble", position=[0, stands.get("bubble", 0), 0], scale=PIXEL)
            self.prefabs[f"city_{name}"] = node(f"city_{name}", component(kind), children=[bubble],
                                                position=deep(place(*stands["place"])))
        self.prefabs["UI/city_level_board"] = node(
            "city_level_board", component("CityLevelBoard", levelText="text", upgradeable="arrow"),
            children=[node("plate", sprite("sp_city_level_plate", order=2), position=[-0.42, -0.3, 0]),
                      node("text", component("MeshFilter"), component("MeshRenderer", sortingOrder=3),
                           component("U2DTextMesh", font="default", text="1", fontSize=44, pixelSize=0.0042,
                                     fontStyle=1,
                                     color="#FFF8E8FF"), position=[-0.42, -0.3, 0]),
                      node("arrow", sprite("sp_icon_upgrade", order=3), position=[-0.2, -0.34, 0], scale=0.18,
                           active=False)])

    def hides_gate(self, x, y):
        """Whether a tree or a cloud there covers the gate of the caves, which opens before this land."""
        gate_x, gate_y, _ = place(*self.source["dungeon_gate"]["place"])
        return abs(x - gate_x) < 1.4 and abs(y - gate_y) < 1

    def make_covers(self):
        """Trees and clouds over the slots of each area that isn't open from the start."""
        areas = {}
        for _, _, area, u, v in self.source["slots"]:
            areas.setdefault(area, []).append((u, v))
        attach = []
        for area in self.source["areas"]:
            name, spots = area["id"], areas[area["id"]]
            middle = (sum(u for u, _ in spots) / len(spots), sum(v for _, v in spots) / len(spots))
            army = city_life.march_out(middle) if area.get("monster") else []
            attach.append(node(name, position=place(*middle), active=False, children=army))
            if area.get("open"):
                continue
            origin = place(*middle)

            def around(step, kinds, size):
                things = []
                for i, (u, v) in enumerate(spots):
                    for j, (du, dv) in enumerate([(0, 0), (step, 0), (0, step), (-step, 0), (0, -step)]):
                        x, y, _ = place(u + du, v + dv)
                        if self.hides_gate(x, y):
                            continue
                        things.append(node("part", sprite(kinds[(i + j) % len(kinds)]), scale=size, position=[
                            round(x - origin[0], 3), round(y - origin[1], 3), round(y + 1500, 3)]))
                return things

            xs = [place(u, v)[0] - origin[0] for u, v in spots]
            ys = [place(u, v)[1] - origin[1] for u, v in spots]
            size = [max(xs) - min(xs) + 1.6, max(ys) - min(ys) + 1.1]
            # Behind the buildings between the trees, which stay within reach.
            collider = node("touch", *touchable(size), position=[0, 0, GROUND_DEPTH - 100])
            self.prefabs[f"UnlockSlot/tree_unlock_{name}"] = node(
                f"tree_unlock_{name}", children=[collider, *around(0.4, ["sp_city_tree", "sp_city_fir"], 1)])
            for kind, alpha in (("lock", "#FFFFFFF5"), ("unlock", "#FFFFFF38")):
                clouds = around(0.4, ["sp_city_cloud"], 1.3)
                for cloud in clouds:
                    cloud["components"][0]["fields"].update(color=alpha, sortingOrder=5)
                if kind == "unlock":
                    clouds.append(node("animation_dragonsan", active=False))
                self.prefabs[f"UnlockSlot/cloud_{kind}_{name}"] = node(
                    f"cloud_{kind}_{name}", children=clouds)
        self.prefabs["city_unlock"] = node("city_unlock", children=attach)


def generate(out):
    city = City(json.loads(pathlib.Path(__file__).with_name("city.json").read_text(encoding="utf-8")), out)
    city.make()
