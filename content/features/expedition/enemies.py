"""Who stands in the way: for each level the look, the name and what is told of the enemy.

The looks are rows of unit_stats. Every fifth level is a stronghold of the enemy, which is taken once."""

CHAPTERS = [
    ("The road to the fort",
     "Rebels hold the road through your own land. Take it back, one camp after the other.", [
        ("infantry_t1", "Roadside thieves", "They ask for a toll and take the cart as well."),
        ("ranged_t1", "Poachers", "They know every tree, and shoot from behind it."),
        ("infantry_t2", "Deserters", "They still have their shields, but no lord."),
        ("ranged_t2", "Stray gunners", "Their powder is wet. Some of it."),
        ("infantry_t1", "The toll house", "Whoever holds it holds the bridge."),
        ("cavalry_t1", "Horse thieves", "Your own horses, and they ride them badly."),
        ("infantry_t1", "Smugglers", "They fight for barrels that nobody may open."),
        ("ranged_t1", "River pirates", "Their arrows come out of the reeds."),
        ("cavalry_t2", "Runaway drovers", "Their beasts trample fields and fences."),
        ("infantry_t2", "The burnt mill", "The rebels bake their bread here."),
        ("cavalry_t1", "Masked lancers", "Fast riders, who never say who pays them."),
        ("infantry_t2", "Hired shields", "They stand as long as the gold lasts."),
        ("ranged_t1", "The captain's archers", "The best eyes of the rebellion."),
        ("cavalry_t2", "Horn riders", "The ground shakes before you see them."),
        ("infantry_t2", "The rebels' fort", "Their captain waits behind the last gate."),
    ]),
    ("Over the frozen pass",
     "Those who paid the rebels sit behind the mountains, on a throne that isn't theirs.", [
        ("ranged_t2", "Snow hunters", "White cloaks, and white feathers on their arrows."),
        ("infantry_t2", "Pass wardens", "They have closed the pass to everyone."),
        ("cavalry_t2", "Mountain drovers", "Their beasts have fur, and a bad temper."),
        ("infantry_t3", "Ice blades", "Their swords are as cold as their manners."),
        ("ranged_t2", "The signal tower", "Its fire warns the whole valley."),
        ("ranged_t3", "Cliff rangers", "They shoot downhill. You don't."),
        ("infantry_t3", "Miners in arms", "They have been promised the mine."),
        ("cavalry_t3", "Frost lancers", "They come out of the snowstorm, and go back into it."),
        ("ranged_t2", "Cannon sledges", "Heavy guns that need no road."),
        ("infantry_t3", "The smelter", "All the enemy's blades come from here."),
        ("infantry_t4", "Ash walkers", "They live on the volcano and fear no fire."),
        ("cavalry_t3", "Raptor patrol", "It has caught your trail already."),
        ("ranged_t4", "Rangers of the crown", "Chosen to guard a false king."),
        ("cavalry_t4", "Knights of the crown", "His last ride out."),
        ("infantry_t4", "The old throne", "It has stood empty for too long."),
    ]),
]

# Name, the look, the stronghold that must be taken first and in whose ruins they rest, and the beast that is
# asked for.
TREASURES = [
    ("Treasure carriers", "infantry_t1", (1, 5), "beast_tyrannosaurus"),
    ("The rebels' pay chest", "infantry_t2", (1, 10), "beast_stegosaurus"),
    ("Crown tax collectors", "ranged_t4", (2, 5), "beast_pterosaur"),
    ("The king's caravan", "infantry_t3", (2, 10), "beast_tyrannosaurus"),
]
