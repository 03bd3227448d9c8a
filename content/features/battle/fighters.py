"""The rows of the battle's own tables: who fights how. An id is a row's place in its list, from 1 on."""
from field import EYE, PITCH, YAW

COMMON, SPECIAL, OPENING = 0, 1, 2
PARABOLA, LINE, HOVERING = 0, 1, 2
ON_ACTOR, BEAM, ON_TARGET = 0, 1, 2
FLYER, WALKER = 1, 2
EVERY_TROOP = 3  # whom a special skill goes for; 0 is the foremost class


class Table(list):
    def __init__(self, key):
        super().__init__()
        self._key = key

    def add(self, **row):
        self.append({self._key: len(self) + 1, **row})
        return len(self)


actors = []
skills, projectiles, sounds = Table("dataId"), Table("dataId"), Table("dataId")
effects, buffs, cameras = Table("id"), Table("id"), Table("id")

VIEW = cameras.add(Offset=dict(zip("xyz", (round(part, 2) for part in EYE))),
                   Angle={"x": PITCH, "y": YAW, "z": 0})

# The event files of the beasts' skills call for the first effect (tools/figures/stage.py).
CHARGE = effects.add(desc="a beast gathers its strength", effect="vfx_battle_charge", attachPoint="weapon",
                     lifeTime=.9, type=ON_ACTOR, attach=1)
BITE, STOMP, CRYSTALS, SPARKS = (effects.add(desc=name, effect=f"vfx_battle_{name}", lifeTime=1,
                                             type=ON_TARGET)
                                 for name in ("bite", "stomp", "crystal_blast", "storm_burst"))
LIGHTNING = effects.add(desc="lightning", effect="vfx_battle_lightning", attachPoint="weapon", lifeTime=.25,
                        type=BEAM)

RAGE, GUARD = (buffs.add(prefab=f"battle_buff_{name}", speed=45, delta=3) for name in ("rage", "guard"))

SWORD, BOW, GUN, ROAR, BOOM = (sounds.add(sound=f"sfx_battle_{name}", max=most, minDelta=gap)
                               for name, most, gap in (
    ("sword", 2, .5), ("bow", 1, .7), ("gun", 1, .9), ("roar", 1, 0), ("boom", 1, .2)))


def soldier(name, rank, speed, reach, pause, blocks=False, **attack):
    actors.append({"dataId": name, "actorType": 0, "name": name, "prefab": name, "positionIndex": rank,
                   "radius": 1.5,
                   "moveSpeed": speed, "baseSpeed": speed, "attackRangef": reach, "attackDelta": pause,
                   "attackDelta2": 1.5, "collide": int(blocks), "display": 0,
                   "skills": [skills.add(animation="action_attack", skillType=COMMON, **attack)]})


soldier("infantry_riot_squad", 1, 8, 5, .7, blocks=True, sound=SWORD)
soldier("infantry_commando", 2, 8, 5, .5, blocks=True, sound=SWORD, hitFly=2)
soldier("ranged_sniper", 3, 8, 60, 2, blocks=True, sound=BOW, projectileId=projectiles.add(
    name="arrow", prefab="battle_arrow", flyMode=PARABOLA, flySpeed=36))
soldier("ranged_artilleryman", 4, 8, 80, 4, blocks=True, sound=GUN, hitFly=5, projectileId=projectiles.add(
    name="ball", prefab="battle_ball", flyMode=PARABOLA, flySpeed=32, explodeEffect="vfx_battle_fire_burst"))
soldier("cavalry_velociraptor_rider", 5, 12, 10, .6, sound=SWORD, hitFly=3)
soldier("cavalry_triceratops_rider", 6, 11, 10, .9, sound=SWORD, hitFly=6)


def shot(element, mode, **more):
    return projectiles.add(name=f"{element} shot", flyMode=mode, effect=f"vfx_battle_{element}_trail",
                           explodeEffect=f"vfx_battle_{element}_burst", **more)


def comet(element, mode, **more):
    return projectiles.add(name=f"{element} comet", flyMode=mode, effect=f"vfx_battle_{element}_comet",
                           explodeEffect=f"vfx_battle_{element}_blast", explodeSound=BOOM, cameraShakeMode=1,
                           **more)


def beast(kind, actor_type, reach, element, buff, common, special):
    """Each opens the battle with comets of its element, which the camera follows, and a buff for its army."""
    opening = {"TagPoint": "attackpoint", "attackRange": 2, "hitFly": 12, "buffID": buff, "CameraFocus": VIEW,
               "CameraPriority": 1, "projectileId": comet(element, PARABOLA, flyTime=1.8, CameraFocus=VIEW,
                                                          CameraPriority=1, CameraSpeed=45)}
    actors.append({"dataId": f"beast_{kind}", "actorType": actor_type, "name": kind,
                   "prefab": f"beast_{kind}",
                   "radius": 4, "scale": 3.4, "moveSpeed": 12 if actor_type == FLYER else 8, "baseSpeed": 9,
                   "attackRangef": reach, "attackDelta": 1.2, "skills": [
                       skills.add(animation="action_attack", skillType=COMMON, **common),
                       skills.add(animation="action_skill", skillType=SPECIAL, sound=ROAR, **special),
                       skills.add(animation="skill", skillType=OPENING, sound=ROAR, **opening)]})


# The event file of the state "skill", with which beasts open. It shoots twice, because a battle's first blows
# only start its clock: the second comet is the one that kills.
VOLLEY = {"fps": 30, "startTime": 0, "endTime": 1.7, "triggers": [
    {"frame": 3, "functionName": "effect", "flag": CHARGE},
    {"frame": 26, "functionName": "attack"}, {"frame": 37, "functionName": "attack"}]}

MAUL = {"attackRange": 1, "hitFly": 8, "targetEffect": BITE, "sound": BOOM}
QUAKE = {"attackRange": 2, "hitFly": 14, "targetEffect": STOMP}
beast("tyrannosaurus", WALKER, 10, "fire", RAGE, MAUL, QUAKE)
beast("triceratops", WALKER, 10, "storm", GUARD, MAUL, {**QUAKE, "buffID": GUARD})
beast("stegosaurus", WALKER, 10, "water", GUARD, MAUL,
      {"attackPriorityConfigIndex": EVERY_TROOP, "attackRange": 1, "hitFly": 8, "targetEffect": CRYSTALS})
beast("brachiosaurus", WALKER, 40, "water", GUARD,
      {"projectileId": shot("water", PARABOLA, flySpeed=35), "hitFly": 6},
      {"projectileId": comet("water", PARABOLA, flyTime=1.6), "attackRange": 2, "hitFly": 12})
beast("pterosaur", FLYER, 25, "fire", RAGE, {"projectileId": shot("fire", LINE, flyTime=.5), "hitFly": 6},
      {"projectileId": comet("fire", HOVERING, flySpeed=45), "attackRange": 2, "hitFly": 12})
beast("tapejara", FLYER, 25, "storm", RAGE, {"projectileId": shot("storm", LINE, flyTime=.4), "hitFly": 6},
      {"attackPriorityConfigIndex": EVERY_TROOP, "lineEffect": LIGHTNING, "targetEffect": SPARKS,
       "hitFly": 6})


def monster(model, figure, actor_type=WALKER):
    """Leads the troops of its rows in npc_monster, which name it by their model on the map."""
    actors.append({"dataId": f"monster_{model}", "actorType": actor_type, "name": figure,
                   "prefab": f"npc_{figure}",
                   "radius": 4, "scale": 3.4, "moveSpeed": 12, "baseSpeed": 12,
                   "attackRangef": 10, "attackDelta": 1.2, "skills": [
                       skills.add(animation="action_attack", skillType=COMMON, **MAUL),
                       skills.add(animation="action_skill", skillType=SPECIAL, **{**MAUL, "sound": ROAR})]})


for model, figure in (("direwolf", "direwolf"), ("grafit", "boar"), ("tiger", "tiger"),
                      ("woolymammoth", "mammoth"), ("carnotaurus", "carnotaurus")):
    monster(model, figure)
monster("vulture", "vulture", FLYER)
