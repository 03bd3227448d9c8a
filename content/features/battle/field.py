"""The template "battleScene": the ground with its scenery, the marks on which the armies start, and the
camera."""
import math
import random

from templates import component, node

PITCH, YAW, DISTANCE = 35, -55, 220
SIZE = 31  # half of the height that the camera sees
# From the ground that the camera looks at to the camera.
EYE = [-DISTANCE * math.cos(math.radians(PITCH)) * math.sin(math.radians(YAW)),
       DISTANCE * math.sin(math.radians(PITCH)),
       -DISTANCE * math.cos(math.radians(PITCH)) * math.cos(math.radians(YAW))]
SOLDIERS_ORDER = 20

# Places are those of the viewer's army, which looks along z; the enemy's are turned by half a circle. A cell
# is 5 wide. The foot stands in four lines and the riders on the wings: (slot, x, z, columns).
TROOPS = ((1, 0, -25, 7), (2, 0, -45, 7), (3, 0, -65, 7), (4, 0, -85, 7), (5, 40, -35, 5), (6, -40, -35, 5))
# (fights hand to hand, x, z).
BEASTS = ((True, -25, -20), (True, 25, -20), (False, 22, -55), (False, -22, -55))
OPENING_MARK = (0, -30)  # what the enemy's beasts aim at before the fight

HALF_WIDTH = 56  # of the open ground
WOODS = ("tree", "tree", "fir", "fir", "palm", "bush", "rock")


def battle_scene():
    return node("battleScene", component("BattleScene"),
                children=[_camera(), _ground(), _scenery(), _army(0), _army(1)])


def opening():
    """The camera comes back from the enemy's front to the middle of the field."""
    seconds = 2.2
    return {"start": "State1", "states": {"State1": {
        "length": seconds,
        "curves": [{"property": "position", "ease": "InOutQuad",
                    "keys": [[0, _eye_above(-OPENING_MARK[1])], [seconds, _eye_above(0)]]}],
        "events": [{"time": seconds, "call": "OnAnimationEvent", "with": "beginning"}]}}}


def _eye_above(z):
    return [round(EYE[0], 2), round(EYE[1], 2), round(EYE[2] + z, 2)]


def _camera():
    return node("p_battle_camera",
                component("Camera", orthographicSize=SIZE, far=600, layers=1, tapLayers=0,
                          background="#7FAE49"),
                component("Animator", controller="battle_camera"), component("BattleCamera"),
                component("BattleSceneCamera", minSize=22, maxSize=40, sizeBuffer=3, deltaFactor=4),
                position=_eye_above(-OPENING_MARK[1]), rotation=[PITCH, YAW, 0])


def _army(camp):
    turn = 1 - 2 * camp

    def mark(name, kind, x, z, **fields):
        # Half a cell is added, so that both armies stand in the middle of their cells.
        return node(name, component(kind, camp=camp, **fields), position=[turn * x + 2.5, 0, turn * z + 2.5],
                    rotation=[0, 180 * camp, 0])

    return node(f"camp_{camp}", children=[
        *(mark(f"troop_{slot}", "TroopSpawner", x, z, priority=slot, soldierCount=20, column=columns)
          for slot, x, z, columns in TROOPS),
        # A flyer is seen high above its place, so the first of either side keeps to the camera's side of the
        # field.
        *(mark(f"beast_{place}", "HeroSpawner", x if is_melee else turn * x, z, priority=place,
               ismelee=is_melee)
          for place, (is_melee, x, z) in enumerate(BEASTS, 1)),
        mark("attackpoint", "TagPoint", *OPENING_MARK)])


def _lying(name, sprite, x, z, scale, order, **fields):
    return node(name, component("SpriteRenderer", sprite=sprite, sortingOrder=order, **fields),
                position=[x, 0, z], rotation=[90, 0, 0], scale=scale)


def _standing(name, x, z, scale, order=SOLDIERS_ORDER):
    return node(name, component("SpriteRenderer", sprite=f"battle_field/sp_battle_{name}",
                                sortingOrder=order),
                position=[round(x, 1), 0, round(z, 1)], rotation=[PITCH, YAW, 0], scale=round(scale, 1))


def _ground():
    chance = random.Random(1)
    earth = [_lying("earth", "battle_field/sp_battle_earth", chance.randint(-22, 22),
                    z + chance.randint(-8, 8),
                    [chance.randint(24, 40), chance.randint(22, 34), 1], -19) for z in range(-120, 121, 20)]
    grass = _lying("grass", "sp_battle_grass", 0, 0, 10, -20, drawMode=2, size=[56, 66])
    return node("ground", children=[grass, *earth])


def _scenery():
    chance = random.Random(2)
    things, among_soldiers = [], []
    for side in (-1, 1):
        # Whoever fights on the open ground hides the far wood and is hidden by the near one.
        order = SOLDIERS_ORDER + side
        for z in range(-190, 191, 9):
            for row in range(3):
                x = side * (HALF_WIDTH + 6 + 13 * row + chance.uniform(0, 10))
                things.append(_standing(chance.choice(WOODS), x, z + chance.uniform(-4, 4),
                                        chance.uniform(9, 13), order))
        # Each army has its camp behind it.
        among_soldiers += [_standing("camp", x, side * z, 13)
                           for x, z in ((-42, 112), (-16, 124), (18, 120), (44, 110))]
        among_soldiers.append(_standing("ruins", side * (HALF_WIDTH + 1), side * -14, 13))
    # What grows on the field itself is trodden down: it lies under all figures.
    things += [_standing(chance.choice(("flower", "flower", "bush", "rock", "mushroom")),
                         chance.uniform(-HALF_WIDTH, HALF_WIDTH), chance.uniform(-140, 140),
                         chance.uniform(2.2, 3.4), -10)
               for _ in range(90)]
    return node("scenery", children=among_soldiers + _drawn_together(things))


def _drawn_together(things):
    """In strips across the field, of which the camera sees a few. What is farther from it comes first."""
    def nearness(thing):
        return sum(a * b for a, b in zip(thing["transform"]["position"], EYE))

    strips = {}
    for thing in sorted(things, key=nearness):
        order = thing["components"][0]["fields"]["sortingOrder"]
        strips.setdefault((order, thing["transform"]["position"][2] // 80), []).append(thing)
    return [node("strip", component("StillSprites"), children=strip) for strip in strips.values()]
