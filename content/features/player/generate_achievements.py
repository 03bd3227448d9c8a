"""Achievements: seven groups of five ranks, and the levels that their points lead to."""

# Name, the deed that it counts, its goal, the counts of its ranks, and what the young and the seasoned player
# have done.
GROUPS = {
    "builder": ("Master builder", "built", "Finish {0} buildings or upgrades.", [5, 20, 60, 150, 300], 24, 310),
    "scholar": ("Scholar", "researched", "Complete {0} research projects.", [3, 10, 30, 80, 150], 4, 34),
    "general": ("Drill master", "trained", "Train {0} soldiers.", [500, 5000, 25000, 100000, 500000], 2400,
                18300),
    "slayer": ("Slayer", "killed", "Defeat {0} soldiers of players and rebels.", [100, 2000, 20000, 100000, 500000], 60, 96357),
    "healer": ("Healer", "healed", "Heal {0} soldiers.", [100, 1000, 10000, 50000, 200000], 0, 40),
    "farmer": ("Rich harvest", "collected", "Collect {0} resources in your city.",
               [10000, 100000, 1000000, 10000000, 50000000], 6200, 640000),
    "faithful": ("Faithful", "logged_in", "Play on {0} days.", [3, 7, 30, 100, 365], 0, 1),
}
BADGES = ["bronze", "silver", "gold", "cup", "crown"]
LEVELS = 10  # the constant achievement_rank_max


def generate(out):
    for key, (name, deed, goal, counts, young, seasoned) in GROUPS.items():
        group = f"achievement_{key}"
        out.text(f"{group}_name", name)
        out.text(f"{group}_goal", goal)
        out.rows("achievement_group", [{"Id": group, "Name": f"{group}_name", "Image": f"sp_icon_{group}"}])
        out.rows("achievement_goal", [{"Id": group, "Group": group, "Deed": deed, "Young": young,
                                       "Seasoned": seasoned}])
        out.rows("achievement_main", [
            {"Id": f"{group}_{rank}", "Group": group, "Rank": rank, "Param": str(count), "ParamBar": 1,
             "Description": f"{group}_goal",
             "Reward": f"resource_main/resource_achievement_exp:{50 * rank} "
                       f"resource_main/resource_diamond:{20 * rank}"}
            for rank, count in enumerate(counts, 1)])
    out.rows("achievement_rate", [
        {"Id": str(level), "Experience": 50 * level * (level - 1),
         "ImageRank": f"sp_icon_achievement_{BADGES[(level - 1) // 2]}",
         "RewardItem": f"itemlist/item_vip_points_100:{level}",
         "RewardResource": f"resource_main/resource_gold:{5000 * level}"}
        for level in range(1, LEVELS + 1)])
