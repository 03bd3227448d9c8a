"""Heroes, the speakers of dialogs, and the faces that a lord can choose from."""
from anatomy import gestures
from anatomy.palette import BROWN, DARK, DARK_LEATHER, GOLD, IRON, IVORY, LEATHER, TANNED, WHITE
from anatomy.people import Person
from anatomy.wardrobe import (apron, beard, braids, brimmed_hat, bun, cape, cropped, crown, cuirass, curly,
                              earrings,
                              eye_patch, feather, flowing, fur_collar, goggles, headband, helmet, hood, horns,
                              kettle_hat, mask, moustache, pauldrons, plume, pointed_ears, pointed_hat,
                              ponytail,
                              quiver, robe, scarf, spectacles, spiky, swept, turban)
from anatomy.weapons import axe, bomb, book, bow, hand_cannon, round_shield, spear, staff, sword, tower_shield
from kit import Figure
from stage import component

BLACK, CHESTNUT, GINGER, BLOND, SILVER = "#2f2a33", "#6b3f22", "#d4602a", "#f3c85a", "#e6e6ea"
BLUE, GREEN = "#2f7fd0", "#3b9a4c"  # eyes
RED, ROYAL, FOREST, PLUM, TEAL, AMBER = "#cf3a30", "#3566c8", "#3f8f45", "#7a48b8", "#1f9c9c", "#e89a2a"
KNIGHT = cuirass(rim=GOLD, emblem=RED), pauldrons(rim=GOLD, size=.23)


def man(backdrop, cloth, *wears, **looks):
    return backdrop, cloth, wears, looks


def woman(backdrop, cloth, *wears, **looks):
    return backdrop, cloth, (cropped, *wears), {"is_woman": True, **looks}


# By the ends of their models' names: how each strikes, and how each looks.
HEROES = {
    "female_mira": ("cast", woman(
        "violet", PLUM, swept, flowing, pointed_hat(), robe(), cape("#3b2a78"), staff("#6fe3ff"),
        hair=SILVER, eyes="#7d4fd0")),
    "female_cipher": ("fire", woman(
        "teal", TEAL, swept, ponytail, goggles, apron(), scarf(AMBER), hand_cannon(GOLD, IRON), bomb,
        hair=GINGER, eyes=GREEN)),
    "female_sylva": ("shoot", woman(
        "green", FOREST, swept, flowing, pointed_ears, headband(GOLD, "#5ee07a"), cuirass(LEATHER, GOLD),
        cape("#27613a"), quiver, bow(GOLD), hair=BLOND, eyes=GREEN)),
    "female_zahra": ("thrust", woman(
        "amber", "#f4ead2", curly, earrings, headband(GOLD, RED), cuirass(GOLD, emblem=TEAL), cape(RED),
        spear(1.3),
        round_shield(GOLD), skin=DARK, hair=BLACK, frown=8)),
    "male_honjo": ("slash", man(
        "red", RED, cropped, swept, bun, moustache, headband(WHITE), cuirass(IRON, GOLD),
        pauldrons(RED, GOLD, .24),
        sword(1.3, .06), skin=TANNED, hair=BLACK, legs=BLACK, frown=14)),
    "male_aldric": ("slash", man(
        "blue", ROYAL, cropped, helmet(rim=GOLD, nasal=False), plume(), *KNIGHT, cape(rim=GOLD),
        sword(1.15, .12),
        tower_shield(GOLD), hair=BLOND, eyes=BLUE, frown=6)),
    "male_bjorn": ("slash", man(
        "night", "#3d6f78", cropped, beard(.8), helmet(IRON, GOLD), horns(), fur_collar("#d9c8a8"),
        cuirass(LEATHER),
        axe, round_shield(IRON), hair=GINGER, eyes=BLUE, frown=14)),
    "male_tarek": ("cast", man(
        "amber", "#d9772a", beard(.35), turban(IVORY), feather(TEAL), robe(), cape(TEAL), staff("#ff6a3a"),
        book(RED),
        skin=BROWN, hair=BLACK)),
}

SPEAKERS = {
    "male_merlow": man(
        "blue", ROYAL, cropped, beard(1.1), pointed_hat(), robe(), staff("#ffd95a"), hair=SILVER, eyes=BLUE),
    "female_sniper": woman(
        "green", FOREST, swept, braids, brimmed_hat("#2f6b3c", LEATHER), feather(RED), cuirass(LEATHER),
        scarf(RED),
        quiver, bow(), hair=CHESTNUT, eyes=GREEN),
    "male_dr_claw": man(
        "night", "#4a2f63", cropped, spiky, moustache, eye_patch, robe(RED), cape(BLACK),
        pauldrons(IRON, RED, .24),
        staff("#8cf03c"), skin="#e3d3b8", hair="#b9bcc4", eyes=RED, frown=20),
    "male_nd_trooper": man(
        "red", "#7d2622", helmet(IRON), horns(RED), mask(IRON), cuirass(IRON, emblem=RED),
        pauldrons(IRON, RED),
        spear(), skin=TANNED, frown=20),
}

LORDS = (
    man("blue", ROYAL, cropped, swept, beard(.3), crown(), fur_collar(), cape(RED), hair=CHESTNUT, eyes=BLUE),
    woman("red", RED, swept, flowing, crown(BLUE, height=.4), earrings, fur_collar(), hair=BLOND, eyes=BLUE),
    man("amber", RED, helmet(rim=GOLD), plume(), *KNIGHT, scarf(), frown=10),
    woman("blue", ROYAL, swept, ponytail, *KNIGHT, scarf(), hair=GINGER, eyes=GREEN, frown=8),
    man("teal", LEATHER, beard(.7), helmet(), horns(), fur_collar("#a58a68"), hair=BLOND, eyes=BLUE,
        frown=12),
    woman("green", FOREST, swept, hood(), hair=GINGER, eyes=GREEN),
    man("violet", PLUM, cropped, beard(.9), pointed_hat(), robe(), hair=SILVER),
    woman("amber", TEAL, curly, headband(GOLD, TEAL), earrings, robe(), skin=DARK, hair=BLACK),
    man("red", IVORY, beard(.3), turban(TEAL, RED), robe(), scarf(TEAL), skin=BROWN, hair=BLACK),
    woman("teal", RED, swept, bun, earrings, robe(), hair=BLACK),
    man("night", RED, cropped, moustache, eye_patch, brimmed_hat(BLACK, GOLD), feather(WHITE), scarf(WHITE),
        skin=TANNED, hair=BLACK, frown=12),
    woman("night", "#5a8fb8", braids, helmet(rim=GOLD, nasal=False), horns(WHITE), fur_collar(), hair=BLOND,
          eyes=BLUE),
    man("green", ROYAL, cropped, spiky, headband(RED), cuirass(LEATHER), pauldrons(), hair=GINGER, eyes=GREEN,
        frown=8),
    woman("violet", "#39306b", swept, flowing, pointed_hat(), robe(), hair="#c9413f", eyes=GREEN),
    man("amber", PLUM, cropped, beard(.2), crown(TEAL), *KNIGHT, cape(), skin=DARK, hair=BLACK),
    woman("green", AMBER, swept, braids, brimmed_hat("#ecc96a", RED), apron(IVORY), skin=TANNED,
          hair=CHESTNUT),
    man("teal", AMBER, cropped, spiky, goggles, moustache, apron(DARK_LEATHER), hair=SILVER, eyes=BLUE),
    woman("blue", IVORY, swept, flowing, pointed_ears, headband(GOLD, BLUE), robe(), hair=SILVER, eyes=BLUE),
    man("red", "#33384a", hood(), mask("#4c546e"), pauldrons(IRON), skin=TANNED, hair=BLACK, frown=18),
    woman("red", FOREST, swept, bun, spectacles, scarf(IVORY), robe(), skin=BROWN, hair=SILVER),
    man("grey", FOREST, cropped, moustache, kettle_hat(), cuirass(), pauldrons(), scarf(), hair=CHESTNUT),
)

# Seen only as portraits.
OFFICIALS = {
    "builder": man("blue", "#d9772a", cropped, beard(.25), kettle_hat("#f5c531"), apron(), hair=CHESTNUT),
    "moderator": man("blue", ROYAL, cropped, moustache, spectacles, brimmed_hat("#24407f", GOLD), robe(),
                     scarf(WHITE),
                     hair=SILVER, eyes=BLUE),
}


# Rises around a hero who answers a tap.
SPARKS = {"name": "click_sparks", "active": False, "components": [
    component("SimpleVisualEffect", autoPlay=True),
    component("ParticleSystem", loop=True, rate=22, lifetime=1.2, speed=1.4, spread=12, radius=.8,
              startSize=.17,
              endSize=.02, startColor="#FFE79AFF", endColor="#FFB84A00", scalingMode=1, sortingOrder=5)]}
CLICK_EFFECT = {"components": [
    component("HeroSkeletonVfx", effects=[{"name": "Click", "vfx": "click_sparks"}])],
                "children": [SPARKS]}


def character(name, look, clips, detail):
    _, cloth, wears, looks = look
    figure = Figure(name, detail)
    Person(figure, cloth, *wears, **looks)
    figure.clips = clips
    return figure


def stranger():
    """Stands where no hero is chosen."""
    shade = "#3a4052"
    figure = Figure("character_hero_unknown", 1.3)
    Person(figure, "#596178", hood(), mask(shade), robe(shade), cape(), skin=shade, hair=shade,
           eyes="#8fd8ff",
           legs=shade)
    figure.clips = gestures.hero_clips("cast")
    return figure


def cast(stage):
    for key, (blow, look) in HEROES.items():
        name = "hero_" + key.partition("_")[2]
        hero = character(f"character_hero_{key}", look, gestures.hero_clips(blow), 1.3)
        stage.model(hero, shadow=.7, **CLICK_EFFECT)
        stage.picture("heroes", f"{name}_big", hero, size=(256, 320), yaw=16, pitch=8)
        stage.portrait(name, hero, backdrop=look[0], span=1.35, also_round=True, yaw=16, pitch=4)
    unknown = stranger()
    stage.model(unknown, shadow=.7)
    stage.portrait("portrait_unknown", unknown, backdrop="grey", span=1.35, yaw=16, pitch=4)

    for key, look in SPEAKERS.items():
        name = key.partition("_")[2]
        speaker = character(f"character_npc_{key}", look, gestures.speaker_clips(), 1.4)
        stage.model(speaker, shadow=.7)
        stage.portrait(f"portrait_{name}", speaker, backdrop=look[0], span=1.4, size=192, yaw=16, pitch=4)
        for mood in speaker.clips:
            stage.picture("speakers", f"speaker_{name}_{mood.lower()}", speaker, clip=mood,
                          focus="point_face",
                          span=2.2, yaw=18, pitch=4)

    lords = {f"lord_{n}": look for n, look in enumerate(LORDS, 1)}
    for name, look in (lords | OFFICIALS).items():
        sitter = character(name, look, {"idle": gestures.speaker_clips()["idle"]}, 1.4)
        stage.portrait(f"portrait_{name}", sitter, backdrop=look[0], span=1.3, size=320, yaw=16, pitch=4)
