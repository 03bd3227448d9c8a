"""The templates of what moves in the city: bubbles, signs of work, the parade ground and the courier."""
from city_parts import PIXEL, component, deep, node, place, sprite, sprite_path, touchable

BUBBLE_ORDER = 10  # in front of buildings, clouds and effects
IDLE = 7  # a soldier's action


def templates(source):
    effects = {"vfx_ui_build_idle": sparks("#FFFFFF", rate=1.2),
               "vfx_ui_touch_circle_city_1": sparks("#FF6A5A", rate=3),
               "vfx_citybuilding_treasury_working": sparks("#FFD84A"),
               "vfx_scene_citybuilding_university_study": sparks("#7FD0FF")}
    return {
        "city_bubble": bubble(),
        "city_parade": parade(source["parade"], source["roads"]),
        "city_intelligence": intelligence(source["intelligence"], source["roads"]),
        "city_dino_walk": beast_walk(source["beast_walk"], source["roads"]),
        **{f"{kind.title()}_city": {"model": f"beast_{kind}.glb"} for kind in ("pterosaur", "tapejara")},
        "city_helper": helper(source["helper"]),
        "city_soldiers": node("city_soldiers", children=[guard(*spot) for spot in source["guards"]]),
        "city_pterosaur": messenger(),
        "city_dungeon_entry": dungeon_gate(source["dungeon_gate"]),
        "template_city_formation": node("template_city_formation", component("CityFormation", moveSpeed=0.8)),
        **{f"Vfx/{name}": node(name, component("VisualEffect", autoPlay=True), particles)
           for name, particles in effects.items()},
    }


# What tells that a building is at work: smoke from a chimney, or dust where soldiers drill.
CHIMNEYS = {"forge": (0.2, 0.76), "armor_factory": (0.52, 0.68), "light_weapon_factory": (-0.06, 1),
            "heavy_weapon_factory": (0.57, 0.83)}
DRILL_GROUNDS = {"barracks": (-0.25, -0.25), "stables": (-0.2, -0.25), "range": (0.3, -0.15)}


def at_work(look, spot, color, **fields):
    cloud = component("ParticleSystem", loop=True, rate=3, startColor=color + "C0", endColor=color + "00",
                      sortingOrder=6, **fields)
    return [node("mesh_animation", sprite(look), active=False,
                 children=[node("cloud", cloud, position=[*spot, -1])])]


def campfire():
    """It burns where the expedition sets out, once that is open."""
    def burning(name, height, start, end, **fields):
        return node(name, component("ParticleSystem", loop=True, scalingMode=1, sortingOrder=6, spread=12,
                                    startColor=start, endColor=end, **fields), position=[-0.3, height, -1])

    return [burning("smoke", 0, "#F4F1ECA0", "#F4F1EC00", rate=3, lifetime=2.2, speed=0.35, radius=0.03,
                    startSize=0.15, endSize=0.45),
            burning("flames", -0.25, "#FFD040FF", "#E8300C60", rate=40, lifetime=0.6, speed=0.5, radius=0.08,
                    startSize=0.22, endSize=0.05)]


def building_parts(name, building, look):
    """The children of a building that its view switches on and off."""
    above = [0, 0.6, -1]
    if name in CHIMNEYS:
        return at_work(look, CHIMNEYS[name], "#F4F1EC", lifetime=2.2, speed=0.4, spread=10, radius=0.03,
                       startSize=0.14, endSize=0.5)
    if name in DRILL_GROUNDS:
        return at_work(look, DRILL_GROUNDS[name], "#D8C49C", lifetime=1.8, speed=0.15, spread=60, radius=0.25,
                       startSize=0.2, endSize=0.6)
    if "yields" in building:
        return [node("product_root", sprite(building["yields"], order=1), position=[0.35, -0.15, 0],
                     scale=0.28,
                     active=False),
                node("vfx_root", sparks("#9CFF7A"), position=above, active=False)]
    if name == "hospital":
        return [node("vfx_scene_hospital_stand", sparks("#FF6A5A", rate=2), position=above, active=False),
                node("vfx_scene_hospital_work", sparks("#9CFF7A"), position=above, active=False)]
    return [node("anim_root", position=above)] if name == "university" else []


def messenger():
    """It brings the tasks of the resistance: from the woods it flies to the fields, waits there and leaves
    again."""
    model = {"model": "beast_pterosaur.glb", "name": "pterosaur",
             "transform": {"position": [0, -110, 0], "rotation": [-20, 150, 0], "scale": [34, 34, 34]}}
    # A solid needs the same scale in depth, too.
    flyer = {**node("flyer", component("Animator", controller="city_pterosaur_flight"), active=False,
                    children=[model]),
             "transform": {"scale": [PIXEL] * 3}}
    return node("city_pterosaur", component("CityPterosaure", animator="flyer"), position=[8.9, -0.1, -4],
                children=[flyer])


# Paths of the messenger, from its place over the fields.
FLIGHT = {"start": "away", "on": {"In": "in", "Out": "out"}, "states": {
    "away": {"length": 0, "curves": [{"property": "position", "keys": [[0, [6, 5, 0]]]}]},
    "in": {"length": 2.5, "next": "wait",
           "curves": [{"property": "position", "ease": "OutCubic",
                       "keys": [[0, [6, 5, 0]], [2.5, [0, 0, 0]]]}]},
    "wait": {"length": 3, "loop": True, "curves": [
        {"property": "position", "ease": "InOutQuad",
         "keys": [[0, [0, 0, 0]], [1.5, [0, 0.12, 0]], [3, [0, 0, 0]]]}]},
    "out": {"length": 2.5, "next": "away",
            "curves": [{"property": "position", "ease": "InCubic",
                        "keys": [[0, [0, 0, 0]], [2.5, [-8, 6, 0]]]}]}}}


def sparks(color, rate=6):
    return component("ParticleSystem", loop=True, rate=rate, lifetime=1.4, speed=0.45, spread=20, radius=0.3,
                     startSize=0.08,
                     endSize=0.02, startColor=color + "FF", endColor=color + "00", scalingMode=1,
                     sortingOrder=6)


def widget(name, kind, order, *more, position=None, children=(), **fields):
    """A picture or a text that is drawn as a mesh of its own."""
    return node(name, component("MeshFilter"), component("MeshRenderer", sortingOrder=BUBBLE_ORDER + order),
                component(kind, **fields), *more, position=position, children=children)


def picture(name, look, size, order, *more, **settings):
    return widget(name, "U2DSpriteMesh", order, *more, sprite=sprite_path(look), width=size[0],
                  height=size[1],
                  **settings)


def countdown(name, text_name, position, width=176):
    text = widget(text_name, "U2DTextMesh", 1, font="default", fontSize=36, pixelSize=0.45, fontStyle=1,
                  color="#FFF8E8FF")
    return picture(name, "sp_panel_dark", (width, 52), 0, fillType=1, pixelSize=0.5, position=position,
                   children=[text])


BOB = {"length": 1, "loop": True, "curves": [
    {"property": "position", "ease": "InOutSine",
     "keys": [[0, [0, 0, 0]], [0.5, [0, 10, 0]], [1, [0, 0, 0]]]}]}


def round_bubble(name, icon, *more, position=None):
    return picture(name, "sp_bubble_round", (46, 52), 0, *touchable([60, 64]), position=position,
                   children=[picture("p_icon", icon, (31, 31), 1, position=[0, 3, 0]), *more])


def bubble():
    """Its depth puts it in front of everything that can be tapped."""
    spinner = picture("p_busy", "sp_spinner", (42, 42), 2, component("RotateThis", rotationSpeedX=0,
                                                                     rotationSpeedZ=-360),
                      position=[0, 4, 0])
    base = round_bubble("p_bubbleIcon", "sp_icon_missing", spinner)
    base["components"].append({**component("Animation", clips=["city_bubble_bob"], playAutomatically=True),
                               "enabled": False})  # until something is urgent
    return node("city_bubble", component("CityBubbleComponent"), position=[0, 135, -20],
                children=[base,
                          countdown("p_timer_root", "p_timer_text", [0, -44, 0])])


def pixels(spot, origin):
    """A place of the ground as seen from another one."""
    return [round((a - b) / PIXEL, 1) for a, b in zip(place(*spot), place(*origin))]


def direction_tags():
    """Rows and columns of soldiers run along the axes of the ground."""
    steps = {"origionTag": (0, 0), "rowDirectionTag": (0, 1), "columnDirectionTag": (1, 0)}
    return {name: name for name in steps}, [node(name, position=pixels(step, (0, 0)))
                                            for name, step in steps.items()]


def road_graph(roads, origin, **fields):
    spots = sorted({tuple(spot) for road in roads for spot in road})
    legs = [(tuple(a), tuple(b)) for road in roads for a, b in zip(road, road[1:])]

    def way_point(i, spot):
        own = [f"../line_{k}" for k, leg in enumerate(legs) if spot in leg]
        return node(f"point_{i}", component("WayPoint", graph="..", lines=own), position=pixels(spot, origin))

    def way_line(k, leg):
        p1, p2 = (f"../point_{spots.index(end)}" for end in leg)
        return node(f"line_{k}", component("WayLine", graph="..", p1=p1, p2=p2))

    points = [way_point(i, spot) for i, spot in enumerate(spots)]
    lines = [way_line(k, leg) for k, leg in enumerate(legs)]
    graph = component("WayPointGraph", points=[point["name"] for point in points],
                      lines=[line["name"] for line in lines], **fields)
    return node("roads", graph, children=[*points, *lines])


def march_out(area):
    """The army that comes from the town to fight the monsters of an area, and its road."""
    u, v = area
    road = road_graph([[(u - 2.2, v - 0.7), (u - 0.8, v - 0.25)]], area)
    road["transform"] = {"scale": [PIXEL, PIXEL, 1]}
    return [road, node("army", component("CityMarchFormation", useGraph="../roads", moveSpeed=0.4))]


def parade(source, roads):
    origin = source["place"]
    tag_fields, tags = direction_tags()
    steps = [(u, v) for v in (-0.42, 0, 0.42) for u in (-0.42, 0, 0.42)]
    spots = [node(f"formation ({i + 1})", position=pixels(step, (0, 0))) for i, step in enumerate(steps)]
    on_foot = {"FORMATION_WIDTH": 22, "FORMATION_HEIGHT": 22, "FACTOR": 400, "SCALE": 31, "MAX_ROW": 2,
               "MAX_COLUMN": 2}
    mounted = {**on_foot, "FORMATION_WIDTH": 24, "FORMATION_HEIGHT": 0, "SCALE": 30, "MAX_ROW": 1}
    blocks = {f"{name}_{troops}": value for troops, block in (("INFANTRY", on_foot), ("CAVALRY", mounted),
                                                              ("RANGED", on_foot))
              for name, value in block.items()}
    return node(
        "city_parade",
        component("CityParade", **tag_fields, gatePosition="gate", **blocks),
        position=place(*origin), scale=PIXEL,
        children=[node("ground", sprite("sp_city_parade_ground", order=-5), scale=1 / PIXEL), *tags, *spots,
                  node("gate", position=pixels(source["gate"], origin)),
                  road_graph(roads, origin, tag="CityWayPoint")])


def guard(u, v):
    """Stands by the gate and looks down the road."""
    picture = node("picture", component("SpriteRenderer", material="TroopSoldierRed_infantry_commando"),
                   scale=0.45)
    return node("guard", component("SpriteActor", actionsOf="soldier_infantry_t3_actions", space=0,
                                   renderers=["picture"], sortingOrder=1),
                component("SpriteActorAnimator", animationIndex=IDLE, direction=[-1, -0.5, 0]),
                position=deep(place(u, v)), scale=0.31, children=[picture])


def helper(source):
    """The sign that leads to help and support."""
    sign = round_bubble("sign", "sp_icon_support", position=[0, 45, -20])
    glitter = node("effect", sparks("#FFD84A"), position=[0, 60, -21], active=False)
    return node("city_helper", component("CityCustomerSupportHelper", trigger="sign", text="label/text",
                                         effect="effect"),
                position=place(*source["place"]), scale=PIXEL,
                children=[sign, glitter, countdown("label", "text", [0, 0, 0], width=340), flying_reward()])


def flying_reward():
    """A pterosaur that hovers with a gift until somebody takes it."""
    model = {"model": "beast_pterosaur.glb", "name": "pterosaur",
             "transform": {"position": [0, 4, 0], "rotation": [-20, 150, 0], "scale": [24, 24, 24]}}
    courier = {**node("courier", children=[model]),
               "transform": {"position": [0, 0, 1], "scale": [1, 1, PIXEL]}}
    creature = node("vfx_city_pterosaur_1", component("Animator", controller="city_reward_flight"),
                    position=HOVER["states"]["hover"]["curves"][0]["keys"][0][1], active=False, children=[
        courier, round_bubble("gift", "sp_icon_gift"),
        node("glitter", sparks("#FFD84A"), position=[0, 20, -1])])
    return node("city_random_reward", component("CityRandomRewardTrigger",
                                                trigger="vfx_city_pterosaur_1/gift",
                                                vfxPterosaur="vfx_city_pterosaur_1"), children=[creature])


# The way of the reward: to and fro, and a little up and down.
HOVER = {"states": {"hover": {"length": 6, "loop": True, "curves": [
    {"property": "position", "ease": "InOutQuad",
     "keys": [[0, [205, 0, -30]], [1.5, [225, 14, -30]], [3, [245, 0, -30]], [4.5, [225, 14, -30]],
              [6, [205, 0, -30]]]}]}}}


def dungeon_gate(source):
    """The gate of the caves; a bubble for the ranking's reward, and one for a sweep that is over."""
    gate = node("p_response", *touchable([1.5, 1.3], (0, 0.2)), sprite("sp_building_dungeon_gate"),
                scale=.85 / PIXEL,
                position=[0, 0, deep(place(*source["place"]))[2]])
    glow = node("p_glow_2", sparks("#6FE3FF", rate=4), position=[-12, 10, -21])
    bubbles = [round_bubble("p_bubble", "sp_icon_gift", position=[0, 95, -20]),
               round_bubble("p_plunder_bubble", "sp_icon_collect", position=[0, 95, -20])]
    return node("city_dungeon_entry", component("BeastDungeonEntry"), position=place(*source["place"]),
                scale=PIXEL,
                children=[gate, glow, *bubbles])


def intelligence(source, roads):
    origin = source["place"]
    tag_fields, tags = direction_tags()
    house = node("building", *touchable([1.5, 1.4], (0, 0.3)), sprite("sp_building_item_shop"),
                 scale=1 / PIXEL,
                 position=[0, 0, deep(place(*origin))[2]])
    return node(
        "city_intelligence",
        component("CityIntelligence", **tag_fields, enterPoint="far", startPoint="far", endPoint="door",
                  graph="roads",
                  timerRoot="timer", timerText="timer/text", bubble="maps", buildingTrigger="building"),
        position=place(*origin), scale=PIXEL,
        children=[house, *tags, countdown("timer", "text", [0, -45, 0]),
                  round_bubble("maps", "sp_icon_item_map", position=[0, 125, -20]),
                  node("far", position=pixels(source["from"], origin)),
                  node("door", position=pixels(source["to"], origin)),
                  road_graph(roads, origin, tag="CourierWayPoint")])


def beast_walk(source, roads):
    """The beast is a solid, so only the roads are scaled flat. The sky is tilted as the ground is seen."""
    marks = dict(zip(("startPoint", "attackPoint1", "attackPoint2"), [source["start"], *source["cheers"]]))
    flight = node("flight", component("Animator", controller="beast_flight"),
                  component("AnimationEndEventHandler"),
                  rotation=[0, 117, 0])
    return node(
        "city_dino_walk",
        component("CityDinoWalk", **{name: name for name in marks}, graph="ground/roads", moveSpeed=0.55,
                  scale=0.07,
                  pterosaurAnimator="sky/flight", pterosaurEventHandler="sky/flight"),
        children=[node("ground", scale=PIXEL, children=[road_graph(roads, (0, 0), tag="BeastWayPoint")]),
                  node("sky", position=[0, 0, 1000], rotation=[-30, 0, 0], children=[flight]),
                  *(node(name, position=place(*spot)) for name, spot in marks.items())])
