"""How the squad's fight looks: the client's own rows for fighters, buffs, effects and skills, and the
animations."""

BEASTS = ("tyrannosaurus", "triceratops", "stegosaurus", "brachiosaurus", "pterosaur", "tapejara")
# A monster's row -> its figure and its size.
MONSTERS = {"direwolf": ("npc_direwolf", 1), "boar": ("npc_boar", 1), "tiger": ("npc_tiger", 1),
            "mammoth": ("npc_mammoth", 1.1), "vulture": ("npc_vulture", 1),
            "carnotaurus": ("npc_carnotaurus", 1.35),
            "howler": ("npc_direwolf", .7)}
HIT, END = 2, 3
MOUTH, BODY, HEAD, FEET = "point_weapon", "point_body", "point_head", "point_foot"
ALL = "all"

# The moment at which a clip's blow lands, in seconds: see content/figures/anatomy/gaits.py.
BLOWS = {"attack": (.66, 1.1), "skill": (1.02, 1.7)}


def record(take, sound, *effects, speed=1):
    """An animation whose blow lands where its skill waits for it."""
    hit = [{"Action": "Event", "EventType": "AttackHit"}, {"Action": "SFX", "URI": sound}, *effects]
    return {"Take": take, "Speed": speed, "Stages": [{"Event": "AttackHit", "Actions": hit}]}


def at(point, effect, size=1):
    """An effect that stays where it began."""
    return {"Action": "VFX", "URI": effect, "XPath": point, "Position": [0, 0, 0], "Rotation": [0, 0, 0],
            "Scale": [size] * 3, "UseRootAsParent": True, "UseAttachPointPosition": True,
            "UseAttachPointRotation": False}


ACTIONS = {
    "dungeon_action_bite": record("attack", "sfx_dungeon_bite"),
    "dungeon_action_gust": record("attack", "sfx_dungeon_gust"),
    "dungeon_action_maul": record("skill", "sfx_dungeon_maul", speed=1.2),
    "dungeon_action_stomp": record("skill", "sfx_dungeon_stomp", at("", "vfx_dungeon_stomp")),
    "dungeon_action_dive": record("attack", "sfx_dungeon_gust", at("", "vfx_dungeon_dust"), speed=1.6),
    "dungeon_action_cast": record("skill", "sfx_dungeon_cast"),
    "dungeon_action_roar": record("skill", "sfx_dungeon_roar", at("", "vfx_dungeon_roar")),
    "dungeon_action_hurt": record("hit", "sfx_dungeon_bite"),
    **{f"beast_{beast}_skill3": record("skill", "sfx_dungeon_roar", at("", "vfx_dungeon_roar"))
       for beast in BEASTS},
}

SHOT = {"start_point": MOUTH, "target_point": BODY}


def target(name, action, **look):
    return {"target_id": name, "monster_id": ALL, "action_json": f"dungeon_action_{action}", "type": 0,
            **look}


TARGETS = [
    target("bite_near", "bite"), target("maul_one", "maul"), target("stomp_all", "stomp"),
    target("gust_near", "gust", prefab="dungeon_shot_gust", velocity=40, acceleration=60, **SHOT),
    target("dive_one", "dive", velocity=10, acceleration=120),
    target("quills_all", "cast", prefab="dungeon_shot_quill", type=3, velocity=30, acceleration=90, height=14,
           **SHOT),
    target("gaze_one", "cast", prefab="dungeon_laser", type=2, duration=.7, **SHOT),
    target("trance_one", "cast"),
    *(target(name, "roar") for name in ("shelter_all", "balm_all", "call_pack", "devotion_all")),
]


def effect(name, prefab="", point=BODY, sound="", **look):
    return {"effect_id": name, "monster_id": ALL, "root": 1, "attach_position": 1, "attch_rotation": 0,
            "is_hit": 0,
            "is_shock": 0, "summon_position": 0, "point": point, "prefab": prefab, "sfx": sound, **look}


EFFECTS = [
    effect("bite", "vfx_dungeon_hit"), effect("gust", "vfx_dungeon_hit"), effect("prick", "vfx_dungeon_hit"),
    effect("maul", "vfx_dungeon_slash", is_shock=1), effect("dive", "vfx_dungeon_slash", is_shock=1),
    effect("quill", "vfx_dungeon_slash"), effect("gaze", "vfx_dungeon_burn", root=0, attach_position=0),
    effect("stomp", "vfx_dungeon_dust", FEET, is_shock=1),
    effect("quake", "vfx_dungeon_dust", FEET, is_shock=1),
    effect("balm", "vfx_dungeon_heal", FEET, "sfx_dungeon_heal"), effect("rage", "vfx_dungeon_rage", FEET),
    effect("shelter", sound="sfx_dungeon_shield"),
    effect("call_pack", "vfx_dungeon_dust", FEET, "sfx_dungeon_roar", summon_position=1),
    # The boss's own roar. Of two rows for one effect the later one holds.
    effect("call_pack", "vfx_dungeon_roar", FEET, "sfx_dungeon_roar", summon_position=1, is_shock=1,
           monster_id="dungeon_carnotaurus"),
]


def buff(name, prefab="", point=BODY, scale=0, material=0):
    return {"buff_id": name, "point": point, "scale": scale, "material": material, "prefab": prefab}


# An effect is as large as its owner gets, so those that show one have a scale.
BUFFS = [
    buff("stunned", "vfx_dungeon_stunned", HEAD, 1), buff("confused", "vfx_dungeon_confused", HEAD, 1),
    buff("shelter", "vfx_dungeon_shelter", BODY, 1), buff("rage", scale=1.1, material=1),
    buff("devotion", scale=1.2, material=1), buff("bleeding", "vfx_dungeon_bleeding", BODY, 1),
]


def fighters():
    sizes = {f"beast_{beast}": 11 for beast in BEASTS}
    sizes |= {f"dungeon_{name}": round(10 * size, 2) for name, (_, size) in MONSTERS.items()}
    return [{"beast_id": name, "scale": size, "death_sfx": "sfx_dungeon_fall"}
            for name, size in sizes.items()]


def exploration_skills():
    return [{"monster_id": f"beast_{beast}", "root": 1, "prefab": "vfx_dungeon_blast", "is_attack": 1,
             "hit_delay": .4,
             "hit_action": "dungeon_action_hurt"} for beast in BEASTS]
