"""The six classes of soldiers in three grades each, and the other flip-books: the courier and the wagon."""
from anatomy import dinosaurs, gaits, gestures
from anatomy.palette import (BROWN, DARK, DARK_LEATHER, DARK_WOOD, FAIR, GOLD, IRON, IVORY, LEATHER, TANNED,
                             WOOD)
from anatomy.people import Person
from anatomy.wardrobe import (apron, beard, cape, cropped, cuirass, goggles, headband, helmet, hood, horns,
                              kettle_hat,
                              moustache, pauldrons, plume, quiver, scarf, spiky, swept)
from anatomy.weapons import bomb, bow, hammer, hand_cannon, round_shield, spear, sword, tower_shield
from kit import Clip, Figure
from poses import prefixed, together, wave

RIDER = "rider_"
CLOTHS = ("#4c9a48", "#3566c8", "#cf3a30")  # by grade
BATTLE_SCALE = 1.7
CITY_SCALE = .45  # the city takes a soldier to be one unit tall


def armored(grade):
    """Leather, steel, then gold with a cape."""
    return ((cuirass(LEATHER),), (pauldrons(), scarf()),
            (cuirass(rim=GOLD), pauldrons(GOLD, size=.24), cape()))[grade]


def trim(grade):
    return (LEATHER, IVORY, GOLD)[grade]


def commando(f, grade):
    hat = ((cropped, spiky, headband(IVORY)), (cropped, helmet(), plume()),
           (cropped, helmet(GOLD), plume()))[grade]
    Person(f, CLOTHS[grade], *hat, *armored(grade), sword(.85 + .15 * grade), round_shield(trim(grade)),
           frown=12)
    return gestures.soldier_clips("slash")


def riot_squad(f, grade):
    hat = kettle_hat((LEATHER, None, GOLD)[grade])
    Person(f, CLOTHS[grade], cropped, moustache, hat, *armored(grade), spear(1.2), tower_shield(trim(grade)),
           skin=TANNED, frown=12)
    return gestures.soldier_clips("thrust")


def sniper(f, grade):
    Person(f, CLOTHS[grade], cropped, swept, hood(), *armored(grade), quiver,
           bow(GOLD if grade == 2 else WOOD),
           hair="#d98a32", eyes="#3b9a4c", is_woman=True, frown=10)
    return gestures.soldier_clips("shoot")


def artilleryman(f, grade):
    Person(f, CLOTHS[grade], cropped, beard(.25), goggles,
           *((*armored(grade), plume()) if grade else (apron(),)),
           hand_cannon(*((IRON, LEATHER), (IRON, GOLD), (GOLD, IRON))[grade]), bomb, skin=BROWN,
           hair="#2f2a33",
           frown=10)
    return gestures.soldier_clips("fire")


def ride(mount, seat, attack, blow, grade, *wears, skin=FAIR, size=.85):
    """Saddles a mount and seats a soldier on it. `seat` is the stretch of its back."""
    f = mount.figure
    _, (_, y, z), _ = mount.on_body(sum(seat) / 2)
    with f.at((0, y - size / 2, z), size=size, bone="hips", prefix=RIDER):
        rider = Person(f, CLOTHS[grade], cropped, *wears, skin=skin, frown=12, seated=True)
    f.shell(mount.body, *seat, rider.cloth, trim(grade), arc=200, grow=.055)
    if grade:
        with mount.in_head():
            f.shell(mount.skull, 1.4, mount.skull.end - 1.5, GOLD if grade == 2 else rider.metal, arc=62,
                    grow=.035)

    def seated(motion):
        return prefixed(RIDER, lambda t: {name: value for name,
                                          value in motion(t).items() if not name.startswith("hips")})

    below = {name: clip.pose for name, clip in gaits.walker_clips(mount, attack).items()}
    below["win"] = together(gaits.ROAR, gaits.breathe)
    return {name: clip._replace(pose=together(below[name], seated(clip.pose)))
            for name, clip in gestures.soldier_clips(blow).items()}


def raptor_rider(f, grade):
    mount = dinosaurs.raptor(f, ("#9db83f", "#e8a23a", "#3a9c8c")[grade], "#f7e8b8", "#e0502c")
    hat = (helmet(LEATHER, nasal=False),) if grade == 0 else (helmet(GOLD if grade == 2 else None), plume())
    return ride(mount, (1.7, 2.9), "bite", "thrust", grade, *hat, *armored(grade), spear(1.35, pennant=True))


def triceratops_rider(f, grade):
    with f.at(size=.8):
        mount = dinosaurs.horned(f, ("#b08a5a", "#8496a6", "#566a5c")[grade], "#f0e6c8", "#f6c44a", "#d9702c")
        return ride(mount, (1.75, 2.95), "butt", "slash", grade, helmet((LEATHER, None, GOLD)[grade]),
                    horns(),
                    *armored(grade), hammer(), round_shield(trim(grade)), skin=DARK, size=1.06)


def wagon(f):
    """A covered wagon behind a young triceratops."""
    with f.at((0, 0, 1.05), size=.55):
        dinosaurs.horned(f, "#c9a05a", "#f7ecc8", "#7fb85a", "#4f8a3c")
    cloth = f.dye("cloth", CLOTHS[1])
    f.bone("cart", None, (0, .5, -.8))
    with f.at((0, 0, -.85), bone="cart"):
        f.box((0, .7, 0), (1.15, .42, 1.55), WOOD)
        with f.at((0, 1, 0), (90,), (1, 1, 1.25)):
            f.lathe([(0, -.7), (.5, -.7, cloth), (.57, -.74), (.57, -.45, IVORY), (.55, -.15, cloth),
                     (.57, .15, IVORY),
                     (.55, .45, cloth), (.57, .74), (.5, .7, DARK_LEATHER), (0, .6)], DARK_LEATHER)
        for _ in f.both_sides():
            f.rod((.48, .6, .7), (.4, .68, 1.9), .04, DARK_WOOD)
        for axle, z in (("front_axle", .48), ("rear_axle", -.48)):
            f.bone(axle, "root", (0, .38, z))
            for _ in f.both_sides():
                with f.at((.64, .38, z), (0, 0, 90), bone=axle):
                    f.lathe([(.28, -.05), (.38, -.05), (.38, .05), (.28, .05), (.28, -.05)], DARK_WOOD)
                    for yaw in (0, 60, 120):
                        f.box((0, 0, 0), (.62, .06, .07), WOOD, (0, yaw))

    def roll(t):
        return {"front_axle": (120 * t,), "rear_axle": (120 * t,), "cart": (0, 0, 2 * wave(t))}

    return {"idle": Clip(2.4, gaits.breathe, loop=True),
            "run": Clip(.72, together(gaits.stride, roll), loop=True)}


# The class's id, how it is made, and its units by grade.
CLASSES = (("infantry_commando", commando, ("infantry_t1", "infantry_t3", "infantry_t5")),
           ("infantry_riot_squad", riot_squad, ("infantry_t2", "infantry_t4", "infantry_t6")),
           ("ranged_sniper", sniper, ("ranged_t1", "ranged_t3", "ranged_t5")),
           ("ranged_artilleryman", artilleryman, ("ranged_t2", "ranged_t4", "ranged_t6")),
           ("cavalry_velociraptor_rider", raptor_rider, ("cavalry_t1", "cavalry_t3", "cavalry_t5")),
           ("cavalry_triceratops_rider", triceratops_rider, ("cavalry_t2", "cavalry_t4", "cavalry_t6")))
# The classes whose icons also stand for their whole type.
TYPE_ICONS = {"infantry_commando": ("troop_infantry", "troop_type_1"),
              "ranged_sniper": ("troop_range", "troop_type_2"),
              "cavalry_velociraptor_rider": ("troop_cavalry", "troop_type_3")}
# The templates of the city and of the rebels on the map, and the class and side that each shows.
CITY = {"MaleSniper": ("infantry_commando", "Red"), "WomanSniper": ("ranged_sniper", "Blue"),
        "BeastRider": ("cavalry_velociraptor_rider", "Blue"),
        "Soldierraptor": ("cavalry_velociraptor_rider", "Red"),
        "NewDawnInvasion1": ("infantry_commando", "Red"), "NewDawnInvasion2": ("infantry_riot_squad", "Red"),
        "NewDawnInvasion3": ("cavalry_triceratops_rider", "Red")}


def modelled(name, make, *arguments):
    figure = Figure(name)
    figure.clips = make(figure, *arguments)
    return figure


def cast(stage):
    books = {}
    for troop_class, make, units in CLASSES:
        is_mounted = troop_class.startswith("cavalry")
        grades = [modelled(f"soldier_{unit}", make, grade) for grade, unit in enumerate(units)]
        for unit, figure in zip(units, grades):
            stage.model(figure, shadow=1.2 if is_mounted else .7)
            stage.picture("troops", f"troop_{unit}", figure, yaw=42 if is_mounted else 18)
        books[troop_class] = grades[1]
        stage.soldier(troop_class, grades[1], BATTLE_SCALE)
        icons = (f"class_{troop_class}", *TYPE_ICONS.get(troop_class, ()))
        stage.icon(icons, grades[1], backdrop="amber", focus="point_face", span=1.75,
                   yaw=45 if is_mounted else 20)
    for name, (troop_class, side) in CITY.items():
        stage.flip_book(name, books[troop_class], CITY_SCALE, f"TroopSoldier{side}_{troop_class}")
    vehicle = modelled("wagon", wagon)
    stage.flip_book("Vehicle", vehicle, CITY_SCALE, "TroopSoldierBlue_infantry_commando")
    stage.icon(("troop_siege", "troop_type_4"), vehicle, backdrop="amber", yaw=50, pitch=20)
