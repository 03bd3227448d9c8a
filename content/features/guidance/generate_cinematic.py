"""The intro: the Iron Claw attacks the valley, and an old beast wakes.

The cut scene is one timeline. At six moments it switches an action point on; there it waits until what has to
be said is said, and at the last one it ends.
"""
import math

from templates import component, node

PITCH, YAW = 24, -32
SIZE = 7.5  # half of the height that the camera sees
ACTIONS = (2.2, 5.4, 8.6, 12.2, 16.0, 18.2)  # seconds
LENGTH = 18.5


def eye(x, z, distance=60):
    """Where the camera is when it looks at a place of the ground."""
    pitch, yaw = math.radians(PITCH), math.radians(YAW)
    return [round(x - distance * math.cos(pitch) * math.sin(yaw), 2),
            round(2 + distance * math.sin(pitch), 2),
            round(z - distance * math.cos(pitch) * math.cos(yaw), 2)]


def actor(name, called, x, z, yaw, scale=1.0):
    """The timeline moves an object around the model, whose own place belongs to its clips."""
    return node(called, component("CinematicActor"), position=[x, 0, z], rotation=[0, yaw, 0],
                children=[{"model": f"{name}.glb", "name": name, "transform": {"scale": [scale] * 3}}])


def standing(sprite, x, z, scale):
    return node(sprite.rsplit("_", 1)[1],
                component("SpriteRenderer", sprite=f"battle_field/{sprite}", sortingOrder=1),
                position=[x, 0, z], rotation=[PITCH, YAW, 0], scale=scale)


def background():
    grass = node("grass", component("SpriteRenderer", sprite="sp_battle_grass", sortingOrder=-20, drawMode=2,
                                    size=[30, 30]),
                 rotation=[90, 0, 0], scale=10)
    woods = [standing(f"sp_battle_{kind}", x, z, size) for kind, x, z, size in (
        ("tree", -9, 9, 2.4), ("fir", -6, 12, 2.6), ("tree", -1, 13, 2.5), ("fir", 4, 14, 2.7),
        ("tree", 9, 13, 2.4),
        ("fir", 13, 10, 2.5), ("bush", -11, 2, 2), ("rock", 12, 1, 2), ("bush", 7, 9, 2),
        ("tree", -14, 6, 2.5),
        ("fir", 17, 5, 2.6), ("rock", -4, 10, 1.8), ("bush", 1, 10.5, 2))]
    return node("newbie_city_background", children=[grass, *woods])


def move(name, *keys, ease="InOutQuad", turn=None):
    """A track that walks an object from place to place: (second, x, z), ..."""
    curves = [{"property": "position", "ease": ease, "keys": [[time, [x, 0, z]] for time, x, z in keys]}]
    if turn:
        curves.append({"property": "rotation", "ease": "OutQuad",
                       "keys": [[time, [0, yaw, 0]] for time, yaw in turn]})
    return {"name": name, "length": LENGTH, "curves": curves}


def acts(name, track, *states):
    """Adds the states that a figure goes through: (second, state), ..."""
    track["events"] = [{"time": time, "call": "PlayState", "with": state} for time, state in states]
    return track


def switch(name, time):
    return {"name": name, "length": LENGTH,
            "curves": [{"property": "active", "keys": [[0, 0], [time - .01, 0], [time, 1]]}]}


def generate(out):
    troopers = [(f"trooper_{i}", 9 + i % 3 * 1.8, -1 + i // 3 * 2.2) for i in range(6)]
    rangers = [(f"ranger_{i}", -7 - i % 2 * 1.7, -1 + i // 2 * 2.2) for i in range(4)]
    cast = [
        actor("character_npc_female_sniper", "ysande", -4.5, 1, 90),
        actor("character_npc_male_dr_claw", "claw", 13, 1.5, -90, 1.15),
        *(actor("soldier_infantry_t3", name, x + 8, z, -90, .9) for name, x, z in troopers),
        *(actor("soldier_ranged_t2", name, x, z, 90, .9) for name, x, z in rangers),
        actor("beast_tyrannosaurus", "old_one", 3, 34, 180, 1.5)]
    tracks = [
        {"name": "camera", "length": LENGTH,
         "curves": [{"property": "position", "ease": "InOutQuad", "keys": [
            [0, eye(-1, 8)], [2.2, eye(-2, 1.5)], [5.4, eye(6, 1)], [8.6, eye(-3, 1)], [12.2, eye(1, 3)],
            [16, eye(2, 2)],
            [LENGTH, eye(-2, 1)]]}]},
        acts("ysande", move("ysande", (0, -4.5, 1), (8.6, -4.5, 1), (9.4, -3, 1), turn=[(0, 150), (2.6, 90)]),
             (0, "Idle"), (5.6, "Angry"), (16.1, "Glad")),
        acts("claw", move("claw", (0, 13, 1.5), (3, 13, 1.5), (5, 7.5, 1.5), (12.8, 7.5, 1.5),
                          (15.6, 16, 1.5),
                          turn=[(12.3, -90), (12.8, 90)]), (0, "Idle"), (5, "Angry"), (12.4, "Sad")),
        *(acts(name, move(name, (0, x + 8, z), (2.6, x + 8, z), (5.2, x, z), (8.8, x, z), (10, x - 4, z),
                          (12.4, x - 4, z),
                          (15.2, x + 12, z), ease="Linear", turn=[(12.3, -90), (12.6, 90)]),
               (0, "idle"), (2.6, "run"), (5.2, "idle"), (8.8, "run"), (10, "attack"), (12.3, "run"))
               for name, x, z in troopers),
        *(acts(name, move(name, (0, x, z)), (0, "idle"), (9.2, "attack"), (12.4, "win"))
          for name, x, z in rangers),
        acts("old_one", move("old_one", (0, 3, 34), (9.8, 3, 34), (12, 1, 6), (12.6, 1, 6), (14.6, 6, 3),
                             (18, 8, 2),
                           turn=[(10.2, 180), (12, 160), (13.4, 100)]),
             (0, "idle"), (10.2, "run"), (12, "provoke"), (12.8, "run"), (14.6, "attack"), (15.8, "idle")),
        *(switch(f"action_{number}", time) for number, time in enumerate(ACTIONS, 1))]
    camera = node("camera", component("Camera", orthographicSize=SIZE, far=200, layers=1, tapLayers=0,
                                      background="#7FAE49"),
                  position=eye(-1, 8), rotation=[PITCH, YAW, 0])
    marks = [node(f"action_{number}", component("CinematicAction"), active=False)
             for number in range(1, len(ACTIONS) + 1)]
    out.asset("Prefab/Guidance/newbie_cinematic.prefab", node(
        "newbie_cinematic",
        component("TimelineDirector", timeline="newbie_intro", bindings=[track["name"] for track in tracks]),
        children=[camera, *cast, *marks]))
    out.asset("Prefab/Guidance/newbie_intro.timeline", {"tracks": tracks})
    out.asset("Prefab/Guidance/newbie_city_background.prefab", background())
    out.asset("Prefab/Guidance/vfx_ui_quest_chapter.prefab", node(
        "vfx_ui_quest_chapter", component("VisualEffect", autoPlay=True),
        component("ParticleSystem", loop=False, rate=60, lifetime=.6, speed=160, spread=180, radius=6,
                  startSize=16, endSize=3,
                  startColor="#FFE27AFF", endColor="#FFB02000", sortingOrder=6), layer="UI"))
