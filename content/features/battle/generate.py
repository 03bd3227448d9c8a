"""Writes the battle's tables, templates and sample log."""
import effects
import field
import fighters

TABLES = "resources/TextAsset/_Static/Battle"


def generate(out):
    for name, rows in {"ActorData": fighters.actors, "SkillData": fighters.skills, "CameraParam": fighters.cameras,
                       "EffectParam": fighters.effects, "SoundParam": fighters.sounds, "BattleBuff": fighters.buffs,
                       "ProjectileData": fighters.projectiles, "citypve": expedition_looks()}.items():
        out.file(f"{TABLES}/{name}.json", rows)
    out.file(f"{TABLES}/testbattle.json", {"data": test_battle()})

    for beast in (actor["prefab"] for actor in fighters.actors if actor["actorType"]):
        out.asset(f"Prefab/Battle/_Static/Soldier/{beast}/{beast}_skill.json", fighters.VOLLEY)
    out.asset("Prefab/Battle/battleScene.prefab", field.battle_scene())
    out.asset("Prefab/Battle/battle_camera.controller", field.opening())
    out.asset("Prefab/Battle/battle_morale_glow.controller", effects.pulse())
    for template in effects.projectiles():
        out.asset(f"Prefab/Battle/Projectile/{template['name']}.prefab", template)
    for template in (*effects.effects(), *effects.buffs(), effects.morale_glow()):
        out.asset(f"Prefab/Battle/Effect/{template['name']}.prefab", template)


def expedition_looks():
    """The enemies of the expedition's first chapter."""
    def color(*channels):
        return dict(zip("RGB", channels))

    return [{"id": 10000 + level, "prefab": unit, "cloth": color(.8, .2, .15), "body": color(.95, .75, .6),
             "metal": color(.5, .5, .55), "dummy0": color(1, 1, 1), "dummy1": color(1, 1, 1), "scale": 1,
             "offset": {"x": 0, "y": 0, "z": 0}}
            for level, unit in enumerate(("infantry_t1", "ranged_t1", "infantry_t2", "ranged_t2", "cavalry_t1"), 1)]


def test_battle():
    """Two full armies. The defender loses all six classes, from the front to the back, and the attacker four."""
    classes = ["infantry_riot_squad", "infantry_commando", "cavalry_velociraptor_rider", "cavalry_triceratops_rider",
               "ranged_sniper", "ranged_artilleryman"]
    army = dict.fromkeys(classes, 1200)
    rounds = [{"attacker": {"army_kill": {classes[n // 4]: 300}}, "defender": {"army_kill": {classes[n // 6]: 200}}}
              for n in range(24)]
    return {"role": "attacker",
            "overview": {"attacker": {"uid": 1, "name": "Aldric", "portrait": 1, "type": "player"},
                         "defender": {"uid": 2, "name": "Morgana", "portrait": 4, "type": "player"}},
            "battle_log": {"start_troops": {"attacker": army, "defender": army},
                           "end_troops": {"attacker": dict.fromkeys(classes[4:], 1200), "defender": {}},
                           "winner": "attacker", "round": [{}, {}, *rounds]}}
