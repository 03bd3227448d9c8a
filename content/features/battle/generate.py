"""Writes the battle's tables, templates and sample log."""
import effects
import field
import fighters

TABLES = "resources/TextAsset/_Static/Battle"


def generate(out):
    for name, rows in {"ActorData": fighters.actors, "SkillData": fighters.skills,
                       "CameraParam": fighters.cameras,
                       "EffectParam": fighters.effects, "SoundParam": fighters.sounds,
                       "BattleBuff": fighters.buffs,
                       "ProjectileData": fighters.projectiles}.items():
        out.file(f"{TABLES}/{name}.json", rows)
    out.file(f"{TABLES}/testbattle.json", {"data": test_battle()})

    for beast in (actor["prefab"] for actor in fighters.actors if actor["dataId"].startswith("beast_")):
        out.asset(f"Prefab/Battle/_Static/Soldier/{beast}/{beast}_skill.json", fighters.VOLLEY)
    out.asset("Prefab/Battle/battleScene.prefab", field.battle_scene())
    out.asset("Prefab/Battle/battle_camera.controller", field.opening())
    out.asset("Prefab/Battle/battle_morale_glow.controller", effects.pulse())
    for template in effects.projectiles():
        out.asset(f"Prefab/Battle/Projectile/{template['name']}.prefab", template)
    for template in (*effects.effects(), *effects.buffs(), effects.morale_glow()):
        out.asset(f"Prefab/Battle/Effect/{template['name']}.prefab", template)


def test_battle():
    """Two full armies. The defender loses all six classes, from the front to the back, and the attacker
    four."""
    classes = ["infantry_riot_squad", "infantry_commando", "cavalry_velociraptor_rider",
               "cavalry_triceratops_rider",
               "ranged_sniper", "ranged_artilleryman"]
    army = dict.fromkeys(classes, 1200)
    rounds = [{"attacker": {"army_kill": {classes[n // 4]: 300}},
               "defender": {"army_kill": {classes[n // 6]: 200}}}
              for n in range(24)]
    return {"role": "attacker",
            "overview": {"attacker": {"uid": 1, "name": "Aldric", "portrait": 1, "type": "player"},
                         "defender": {"uid": 2, "name": "Morgana", "portrait": 4, "type": "player"}},
            "battle_log": {"start_troops": {"attacker": army, "defender": army},
                           "end_troops": {"attacker": dict.fromkeys(classes[4:], 1200), "defender": {}},
                           "winner": "attacker", "round": [{}, {}, *rounds]}}
