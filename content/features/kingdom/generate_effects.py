"""Makes the effects of the kingdom map: shields, fire and smoke, building work, and the burning edge of a
kingdom."""
from layout import TILE
from parts import BORDERS, EFFECTS, FOLDER, OVER_MODELS, VIEW, material, middle, picture, quads, shape, write
from templates import component, node

FLAMES = [(3.6, 1), (2.6, 1.37), (4.2, 0.83), (3, 1.19)]  # along one tile: size and pace


def effect(name, *children):
    return node(name, component("VisualEffect", autoPlay=True, simulateStartTime=2), children=children)


def particles(name, position, **fields):
    return node(name, component("ParticleSystem", **{"loop": True, "sortingOrder": EFFECTS, "spread": 15,
                                                     **fields}), position=position)


def dome(name, tiles, width, color):
    """It lies a little nearer to the camera than its building, and behind what stands before that."""
    shell = picture("shell", "map/sp_map_dome", 0, color,
                    [component("Animation", clips=["kingdom_dome_breath"], playAutomatically=True)])
    nearer = [place + way for place, way in zip(middle(tiles), (-0.6, 0.5, -0.6))]
    return effect(name, node("dome", position=nearer, rotation=VIEW, scale=width, children=[shell]))


def burning_city():
    def blaze(name, place):
        return node(name, position=place, children=[
            particles("smoke", [0, 2, 0], rate=6, lifetime=3.2, speed=4, radius=1, startSize=4, endSize=11,
                      gravity=[0.5, 0, -0.5],
                      startColor="#28221EE0", endColor="#70686000"),
            particles("flames", [0, 0, 0], rate=22, lifetime=0.7, speed=5, radius=1.4, startSize=4.5,
                      endSize=1,
                      startColor="#FFD040FF", endColor="#E8300CA0", sortingOrder=EFFECTS + 1)])

    return effect("vfx_tiles_city_impaired", blaze("left", [5, 3, 12]), blaze("right", [13, 2, 6]))


def building_work(name, tiles, icon, dust):
    tool = picture("tool", icon, EFFECTS + 1,
                   components=[component("Animation", clips=["kingdom_tool_swing"], playAutomatically=True)])
    return effect(name, picture("scaffold", "map/sp_map_scaffold", EFFECTS - 1, position=middle(tiles),
                                rotation=VIEW, scale=14 * tiles),
                  particles("dust", middle(tiles, 1), rate=7 * tiles, lifetime=1.8, speed=2, spread=70,
                            radius=4 * tiles, startSize=3,
                            endSize=7, startColor=dust, endColor=dust[:7] + "00"),
                  node("over", position=middle(tiles, 4 + 6 * tiles), rotation=VIEW, scale=5,
                       children=[tool]))


def border_fire(name, turn):
    """One tile of a wall of flames along x, or turned to run along z."""
    wall = shape("flames", "kingdom_flames", "kingdom_flames_look", BORDERS,
                 component("KingdomSkirtScroll", speed=0.6))
    along = [0, 0, 1] if turn else [1, 0, 0]
    tongues = [node(f"flame_{i}", position=[axis * TILE * (i + 0.5) / len(FLAMES) for axis in along],
                    rotation=VIEW, scale=size,
                    children=[picture("tongue", "map/sp_map_flame", 0, components=[
                        component("Animation", clips=["kingdom_flicker"], playAutomatically=True,
                                  speed=speed)])])
               for i, (size, speed) in enumerate(FLAMES)]
    return effect(name, node("edge", rotation=[0, turn, 0], children=[wall]), *tongues)


def glitter(number, color):
    return effect(f"vfx_kingdom_banner_0{number}",
                  particles("glitter", [0, 0, 0], rate=2, lifetime=0.9, speed=0.6, radius=1.3, startSize=0.7,
                                                             startColor=color, sortingLayer=OVER_MODELS,
                                                             sortingOrder=8))


def arrival(number, seconds, *children):
    """It ends by itself."""
    return node(f"vfx_scene_citymigrate_0{number}",
                component("VisualEffect", autoPlay=True, autoDelete=True, duration=seconds),
                children=children)


def city_arrives():
    """A swirl where the city is to be, and the flash in which it appears."""
    once = {"loop": False, "sortingLayer": OVER_MODELS}
    yield arrival(1, 2.2, particles("swirl", middle(2, 1), **once, duration=1, rate=70, lifetime=1, speed=9,
                                    spread=20, radius=9, startSize=2.4,
                                    endSize=0.5, startColor="#9BE4FFFF", endColor="#FFFFFF00"),
                  particles("glow", middle(2, 2), **once, duration=1, rate=14, lifetime=0.9, speed=0.5,
                            radius=3, startSize=7, endSize=20,
                            startColor="#BFEFFF70", endColor="#FFFFFF00"))
    yield arrival(2, 2.2, particles("flash", middle(2, 4), **once, duration=0.1, rate=0, burst=5,
                                    lifetime=0.5, speed=0.5, radius=1, startSize=16,
                                    endSize=34, startColor="#FFFFFFC0", endColor="#FFFFFF00"),
                  particles("sparks", middle(2, 3), **once, duration=0.2, rate=0, burst=46, lifetime=1.1,
                            speed=20, spread=85, radius=4,
                            startSize=2, endSize=0.4, gravity=[0, -16, 0], startColor="#FFE9A0FF",
                            endColor="#FFB04000"),
                  particles("dust", middle(2), **once, duration=0.3, rate=0, burst=22, lifetime=1.5, speed=7,
                            spread=90, radius=6, startSize=5,
                            endSize=9, startColor="#E8D8B0A0", endColor="#E8D8B000"))


def tower_shot():
    """The code draws the line from the tower to the throne, where it hits."""
    ends = {"sortingLayer": OVER_MODELS, "sortingOrder": 6}
    beam = [node(name, component("LineRenderer", startWidth=width, endWidth=width, startColor=color,
                                 endColor=color, normal=[0, 1, 0], **ends))
            for name, width, color in (("glow", 3.2, "#5FC8FF70"), ("core", 1.1, "#FFFFFFF0"))]
    yield node("vfx_kingdom_war_laser_1",
               component("VisualEffect", autoPlay=True, autoDelete=True, duration=1.2), children=beam)
    sparks = particles("sparks", [0, 6, 0], loop=False, duration=0.6, burst=30, rate=20, lifetime=0.9,
                       speed=16, spread=85, radius=3, startSize=3,
                       endSize=0.5, startColor="#BFEFFFFF", endColor="#5FC8FF00", sortingLayer=OVER_MODELS)
    yield node("vfx_kingdom_war_laser_1_hit",
               component("VisualEffect", autoPlay=True, autoDelete=True, duration=1.6), children=[sparks])


def generate(out):
    out.asset(f"{FOLDER}/kingdom_dome_breath.anim", {"length": 3, "loop": True, "curves": [
        {"property": "scale", "keys": [[0, [1, 1, 1]], [1.5, [1.025, 1.025, 1]], [3, [1, 1, 1]]]}]})
    out.asset(f"{FOLDER}/kingdom_tool_swing.anim", {"length": 0.8, "loop": True, "curves": [
        {"property": "rotation", "keys": [[0, [0, 0, -25]], [0.25, [0, 0, 30]], [0.8, [0, 0, -25]]]}]})
    out.asset(f"{FOLDER}/kingdom_flicker.anim", {"length": 0.7, "loop": True, "curves": [
        {"property": "scale", "keys": [[0, [1, 0.8, 1]], [0.2, [0.85, 1.2, 1]], [0.35, [1.05, 0.9, 1]],
                                       [0.5, [0.9, 1.1, 1]], [0.7, [1, 0.8, 1]]]}]})
    out.asset(f"{FOLDER}/kingdom_flames.mesh", quads([0, -0.3, 0, 0, 0, 1], [0, 3, 0, 0, 0.3, 0],
                                                     [TILE, 3, 0, 1, 0.3, 0], [TILE, -0.3, 0, 1, 0, 1]))
    out.asset(f"{FOLDER}/kingdom_flames_look.mat", material("sp_ground_flames"))
    write(out, dome("vfx_scene_citybuff_1", 2, 33, "#9BE4FF"), dome("vfx_scene_citybuff_2", 3, 50, "#FFE9A0"),
          dome("vfx_scene_march_forbidden_1", 2, 29, "#FF6A7A"), burning_city(),
          border_fire("vfx_border_fire_horizional", 0), border_fire("vfx_border_fire_vertical", -90),
          *city_arrives(), *tower_shot(), glitter(1, "#FFFFFF"), glitter(2, "#FFE070"), glitter(3, "#90E8FF"))
    for kind, tiles in (("fortress", 2), ("tower", 1), ("portal", 2), ("hospital", 1)):
        write(out, building_work(f"vfx_kingdom_alliance_{kind}_under_construction", tiles,
                                 "map/sp_map_hammer", "#E8D8B090"))
    for kind, tiles in (("fortress", 2), ("tower", 1)):
        write(out, building_work(f"vfx_kingdom_alliance_{kind}_under_destruction", tiles, "map/sp_map_pick",
                                 "#605850C0"))
