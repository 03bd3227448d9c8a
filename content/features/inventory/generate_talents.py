"""The two talent trees: their groups, levels, skills and pictures."""
import dataclasses

HOUR = 3600
PASSIVE_LEVELS = 5


@dataclasses.dataclass
class Group:
    id: str
    column: int
    row: int
    picture: str
    name: str
    about: str
    needs: dict = dataclasses.field(default_factory=dict)  # the level of any one of these groups opens it
    benefit: str = ""
    step: float = 0.01  # what a level adds to the benefit
    tier: int = 1
    effect: int = 0  # a skill's seconds
    cooldown: int = 0  # only skills have one; talent_skill.csv says what they do


WAR = [
    Group("attack_1", 1, 2, "⚔", "Attack", "All your troops strike harder.", benefit="troop_attack"),
    Group("defense", 2, 1, "🛡", "Defence", "All your troops take less harm.", {"attack_1": 2},
          "troop_defense"),
    Group("health", 2, 3, "❤", "Health", "All your troops hold out longer.", {"attack_1": 2}, "troop_health"),
    Group("fury", 3, 2, "🔥", "Battle fury",
          "For 30 minutes your troops' attack rises by 20%. It can be used every {0} "
          "hours.", {"defense": 3, "health": 3}, effect=HOUR // 2, cooldown=8 * HOUR),
    Group("infantry", 4, 1, "🗡", "Infantry", "Your infantry strikes harder.", {"fury": 1}, "infantry_attack",
          0.02),
    Group("ranged", 4, 2, "🏹", "Marksmen", "Your marksmen strike harder.", {"fury": 1}, "ranged_attack", 0.02),
    Group("cavalry", 4, 3, "troop_cavalry_t3", "Cavalry", "Your cavalry strikes harder.", {"fury": 1},
          "cavalry_attack", 0.02),
    Group("march_speed", 5, 1, "🥾", "Long stride", "Your marches are faster.", {"infantry": 3}, "march_speed",
          0.02),
    Group("march_size", 5, 2, "🚩", "Great host", "A march holds more soldiers.", {"ranged": 3}, "march_size",
          500),
    Group("beds", 5, 3, "🩹", "Field surgeons", "More of your wounded find a bed.", {"cavalry": 3},
          "hospital_beds", 800),
    Group("attack_2", 6, 2, "⚔", "Attack", "All your troops strike harder still.",
          {"march_speed": 3, "march_size": 3, "beds": 3}, "troop_attack", 0.02, tier=2),
    Group("forced_march", 7, 2, "🌪", "Forced march",
          "The speed of marches that set out within an hour rises by 50%. It can be "
          "used every {0} hours.", {"attack_2": 5}, effect=HOUR, cooldown=12 * HOUR),
]

ECONOMY = [
    Group("gathering", 1, 2, "⛏", "Gathering", "Your troops gather faster.", benefit="gathering_speed",
          step=0.02),
    Group("gold", 2, 1, "🪙", "Minting", "Your city yields more gold.", {"gathering": 2}, "gold_production",
          0.02),
    Group("load", 2, 3, "thing_sack", "Pack mules", "Your troops carry more.", {"gathering": 2}, "march_load", 0.02),
    Group("harvest", 3, 2, "🌾", "Rich harvest",
          "Brings 40,000 energy, 40,000 material and 10,000 gold at once. It "
          "can be used every {0} hours.", {"gold": 3, "load": 3}, cooldown=12 * HOUR),
    Group("building", 4, 1, "🔨", "Master builders", "Buildings rise faster.", {"harvest": 1},
          "construction_speed"),
    Group("research", 4, 2, "📚", "Scholarship", "Research takes less time.", {"harvest": 1},
          "research_speed"),
    Group("training", 4, 3, "🎯", "Drill", "Soldiers are trained faster.", {"harvest": 1}, "training_speed"),
    Group("energy", 5, 1, "⚡", "Dynamos", "Your city yields more energy.", {"building": 3},
          "energy_production", 0.03),
    Group("material", 5, 3, "🧱", "Kilns", "Your city yields more material.", {"training": 3},
          "material_production", 0.03),
    Group("inspiration", 5, 2, "💡", "Inspiration",
          "Your research speed rises by 25% for what you start within 30 minutes. It "
          "can be used every {0} hours.", {"research": 5}, effect=HOUR // 2, cooldown=24 * HOUR),
]


def levels_of(group, power):
    """A level's benefit and power include those of the levels below it."""
    key = f"talent_{group.id}"
    for level in range(1, (1 if group.cooldown else PASSIVE_LEVELS) + 1):
        row = {"Id": f"{key}_{level}", "GroupId": key, "Level": level, "Tier": group.tier, power: 100 * level,
               "ReqTalent": [f"lord_talent_main/talent_{other}_{needed}"
                             for other, needed in group.needs.items()]}
        if group.cooldown:
            yield {**row, "Type": 1, "ActiveTime": group.effect, "CdTime": group.cooldown, "ActiveValue": key,
                   "ActiveType": "benefit" if group.effect else "gain"}
        else:
            yield {**row, "Benefits": f"benefits/{group.benefit}:{round(group.step * level, 4)}"}


def generate(out):
    for tree, groups, power in ((1, WAR, "BattlePower"), (2, ECONOMY, "EconomicPower")):
        for group in groups:
            key = f"talent_{group.id}"
            out.rows("lord_talent_group", [{
                "Id": key, "Tree": tree, "Tier": group.column, "Row": group.row, "Image": f"sp_{key}",
                "Name": f"={group.name}", "Description": f"={group.about}"}])
            out.rows("lord_talent_main", list(levels_of(group, power)))
    skills = [group for group in WAR + ECONOMY if group.cooldown]
    out.rows("lord_talent_active", [{"Id": f"skill_{skill.id}", "TalentId": f"talent_{skill.id}_1",
                                     "Priority": place}
                                    for place, skill in enumerate(skills, 1)])
    out.sprites("talents", {"size": 128, "sprites": {f"sp_talent_{group.id}": group.picture for group in WAR
                                                     + ECONOMY}})
