"""Writes the looks of the squad's fight: row files, animations and templates."""
import fight_effects
import fight_looks


def generate(out):
    for name, rows in {"dungeon_beast": fight_looks.fighters(), "dungeon_buff": fight_looks.BUFFS,
                       "dungeon_effect": fight_looks.EFFECTS, "dungeon_target": fight_looks.TARGETS,
                       "dungeon_skill": fight_looks.exploration_skills()}.items():
        out.file(f"resources/TextAsset/Dungeon/{name}.json", rows)
    for name, action in fight_looks.ACTIONS.items():
        out.file(f"resources/TextAsset/Dungeon/Action/{name}.json", action)

    out.asset("Prefab/Dungeon/dungeon_number.controller", fight_effects.number_controller())
    for template in (*fight_effects.figures(), fight_effects.display(), *fight_effects.projectiles(),
                     *fight_effects.effects()):
        out.asset(f"Prefab/Dungeon/{template['name']}.prefab", template)
