"""Makes the rows of the six beasts: their ranks, stars and skills."""
import collections

Beast = collections.namedtuple("Beast", "kind name type troops skills squad_skills exploring unlock about")

BEASTS = [
    Beast("tyrannosaurus", "Tyrannosaurus", "attack", "infantry", "rend fury roar", "bite maul fury",
          "strike rest", "at beast level 1", "Nothing that walks stands in its way for long."),
    Beast("triceratops", "Triceratops", "defense", "cavalry", "charge hide vigor",
          "bite stomp shelter bulwark",
          "ram rest", "at beast level 5", "A wall with three horns."),
    Beast("stegosaurus", "Stegosaurus", "defense", "infantry", "hide rend roar", "bite quills thorns",
          "ram sniff", "at beast level 10", "Slow to anger, quick with its tail."),
    Beast("pterosaur", "Pterosaur", "swift", "ranged", "wind eye fury", "gust dive keen",
          "scout sniff", "at beast level 15", "Sees the enemy before he has seen you."),
    Beast("brachiosaurus", "Brachiosaurus", "carrier", "cavalry", "burden vigor charge", "bite stomp balm",
          "rest sniff", "at beast level 20", "Carries home what a whole army has gathered."),
    Beast("tapejara", "Tapejara", "hunter", "ranged", "eye wind rend", "gust gaze trance",
          "sniff scout", "with the beast master rank Warden", "Follows only those whom other beasts obey."),
]

# The name, the benefit, its value for each level, and what the description says of it.
SKILLS = {
    "rend": ("Rend", "troop_attack", .01, "Your troops' attack rises by {1}."),
    "fury": ("Fury", "infantry_attack", .015, "Your infantry's attack rises by {1}."),
    "roar": ("Rallying roar", "march_size", 200, "{1} more soldiers follow the beast."),
    "charge": ("Charge", "cavalry_attack", .015, "Your cavalry's attack rises by {1}."),
    "hide": ("Thick hide", "troop_defense", .01, "Your troops' defence rises by {1}."),
    "vigor": ("Vigour", "troop_health", .01, "Your troops' health rises by {1}."),
    "wind": ("Tailwind", "march_speed", .02, "The march's speed rises by {1}."),
    "eye": ("Sharp eye", "ranged_attack", .015, "Your marksmen's attack rises by {1}."),
    "burden": ("Beast of burden", "march_load", .03, "What the march can carry rises by {1}."),
}
SKILL_LEVELS = range(1, 11)
LEVEL_OF_RANK = {1: 1, 2: 8, 3: 16, 4: 28}
STARS, STARS_OF_A_CLASS = range(15), 5


def benefits(**values):
    return " ".join(f"benefits/{name}:{round(value, 4)}" for name, value in values.items() if value)


def dungeon_benefits(strength):
    return benefits(prop_dungeon_hitpoint_base_value=100 * strength,
                    prop_dungeon_attack_base_value=10 * strength)


def beast_row(beast, priority):
    name = f"beast_{beast.kind}"
    return {
        "Id": name, "Name": f"={beast.name}", "MiniName": f"={beast.name}", "Description": f"={beast.about}",
        "Art_3d": name, "DungeonModel": f"dungeon_{beast.kind}",
        "ImageBig": f"sp_{name}_big", "ImageSmall": f"sp_{name}",
        "ImageChip": f"sp_{name}_round", "ImageRound": f"sp_{name}_round",
        "Priority": priority, "DungeonQueuePriority": priority, "StudyType": beast.type, "UnlockState": 1,
        "UnlockDescription": f"=Comes {beast.unlock}",
        "UnlockTip": f"=The {beast.name} comes to you {beast.unlock}.",
        "SkillConfig": {f"beast_skill_type/{skill}": rank
                        for rank, skill in enumerate(beast.skills.split(), 1)},
        "SquadSkillConfig": {f"beast_squad_skill/squad_{skill}": max(rank, 1)
                             for rank, skill in enumerate(beast.squad_skills.split())},
        "DungeonSkillConfig": " ".join(f"dungeon_skill/dungeon_{skill}:{rank}"
                                       for skill, rank in zip(beast.exploring.split(), (1, 2)))}


def rank_row(beast, rank):
    name = f"beast_{beast.kind}"
    return {
        "Id": f"{name}_{rank}", "BeastType": name, "Rank": rank, "LevelReq": LEVEL_OF_RANK[rank],
        **{f"Equipment_{slot}": f"equipment_{slot}_{rank}" for slot in (1, 2, 3)},
        "ExtraBenefit": benefits(**{f"{beast.troops}_attack": .01 * rank}, march_load=.05 * (rank > 2)),
        "DungeonBenefits": dungeon_benefits(3 * rank), "DungeonRecommendPower": 150 * rank,
        "BattlePower": 1000 * rank * rank, "BeastArt_3d": name,
        "BeastArtEquipment": [f"{name}_armor_{rank - 1}"] if rank > 1 else []}


def star_row(beast, star):
    """Each class of stars brings one more benefit."""
    grade = star // STARS_OF_A_CLASS
    return {
        "Id": f"beast_{beast.kind}_{star}", "BeastType": f"beast_{beast.kind}", "Star": star,
        "EvolveTime": grade + 1,
        "StarExp": {"resource_main/resource_beast_star_exp": 20 * star},
        "Benefits": benefits(**{f"{beast.troops}_attack": .005 * (star + 1)}, troop_defense=.004 * (star + 1),
                             troop_health=.003 * star * (grade > 0), march_speed=.002 * star * (grade > 1)),
        "DungeonBenefits": dungeon_benefits(star), "DungeonRecommendPower": 30 * star,
        "BattlePower": 250 * star}


def add_skill(out, skill, name, benefit, step, description):
    text = out.text(f"beast_skill_{skill}_description", description)
    out.rows("beast_skill_type", [{"Id": skill, "Name": f"={name}", "Icon": f"sp_icon_beast_skill_{skill}",
                                   "Description": text, "NextLevelDescription": text}])
    out.rows("beast_skill_main", [{
        "Id": f"{skill}_{level}", "SkillType": skill, "Level": level, "BeastLevelReq": 4 * level - 3,
        "SkillStrength": 100 * level, "DisplaySecondRate": 1, "Benefits": benefits(**{benefit: step * level}),
        "SkillExpReq": {"resource_main/resource_beast_skill_exp": 50 * level} if level > 1 else {},
        "ItemReq": {"itemlist/item_beast_manual": level // 3} if level > 2 else {}}
        for level in SKILL_LEVELS])


def generate(out):
    for skill, facts in SKILLS.items():
        add_skill(out, skill, *facts)
    for priority, beast in enumerate(BEASTS, 1):
        out.rows("beast", [beast_row(beast, priority)])
        out.rows("beast_rank", [rank_row(beast, rank) for rank in LEVEL_OF_RANK])
        out.rows("beast_star", [star_row(beast, star) for star in STARS])
