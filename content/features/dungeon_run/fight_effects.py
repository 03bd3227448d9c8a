"""The templates of the squad's fight: figures, the display over them, projectiles and effects."""
from fight_looks import BEASTS, BLOWS, END, HIT, MONSTERS
from templates import component, node

SIZE = 3.7  # a figure's units in the maze
VIEW = [43, 45, 0]  # how the camera looks down
FRONT = 2  # the sorting layer of what no figure may hide
PIXEL = .055
# The display follows its model at a distance of (-20, 25, -20). This leads back to a place over the head.
OVER_HEAD = [20, -12, 20]
ASIDE = .4

FIRE, BLOOD, DUST = ("#FFF2A0FF", "#F0501400"), ("#FF5A46FF", "#B0101000"), ("#E8D8B8C0", "#A8947000")
LEAF, SKY, GOLD, VIOLET = ("#D8FFB0FF", "#3CC85A00"), ("#F0FCFFFF", "#58B8F000"), (
    "#FFF6C0FF", "#FFB02000"), \
    ("#F0D0FFFF", "#9040E000")


# Figures

def figure(name, model, size=1, flies=False):
    """The model in the maze's size. What scales the fighter scales the root, whose own size is 1."""
    events = {state: [{"time": time, "call": "OnAnimation", "with": kind}
                      for time, kind in ((blow, HIT), (length, END))]
              for state, (blow, length) in BLOWS.items()}
    body = {"model": f"{model}.glb", "name": model, "transform": {"scale": [SIZE * size] * 3}, "components": [
        component("Animator", events=events), component("GameEventReceiver"),
        component("DungeonSkinShaderControl", targets=[f"{model}_skin"], to=.3)]}
    height = 11 * size + 4 * flies
    return node(name, component("DungeonAvatar"),
                component("BoxCollider", isBody=True, center=[0, height / 2, 0],
                          size=[10 * size, height, 13 * size]),
                children=[body])


def figures():
    for beast in BEASTS:
        yield figure(f"dungeon_{beast}", f"beast_{beast}", flies=beast in ("pterosaur", "tapejara"))
    for name, (model, size) in MONSTERS.items():
        yield figure(f"dungeon_{name}", model, size, flies=name == "vulture")


# The display over a fighter. Places and sizes are pixels.

def widget(kind, name, at, depth, *more, children=(), active=True, **fields):
    renderer = component("MeshRenderer", sortingLayer=FRONT, sortingOrder=depth)
    settings = {} if active else {"active": False}
    return node(name, component("MeshFilter"), renderer, component(kind, pixelSize=PIXEL, **fields), *more,
                position=[at[0] * PIXEL, at[1] * PIXEL, 0], children=list(children), **settings)


def picture(name, sprite, at, size, depth, *more, **settings):
    return widget("U2DSpriteMesh", name, at, depth, *more, sprite=sprite, width=size[0], height=size[1],
                  **settings)


def text(name, at, size, depth, **settings):
    return widget("U2DTextMesh", name, at, depth, **{
        "font": "default", "fontSize": size, "fontStyle": 1, "effect": 1, "outlineColor": "#2A1408FF",
        "outlineSize": 2, "color": "#FFFFFFFF", **settings})


def bar(name, color, depth):
    """Grows from its left end."""
    return picture(name, "skin/sp_white", (-90, 0), (180, 16), depth,
                   component("U2DDelayedSlider", spriteMesh=".", length=180, duration=.2,
                             delay=.25 * (depth < 3)),
                   pivot=[0, .5], color=color)


def number(name, size):
    """Rises and is gone."""
    return node(name, component("Animator", controller="dungeon_number"), component("NumberAnimation"),
                active=False,
                scale=1 / ASIDE, children=[text("figure", (0, 0), size, 12)])


def numbers(name, at):
    """Some numbers stand 11 units to the side, so their units are small ones."""
    normal, skill = f"{name}_normal", f"{name}_skill"
    return node(name, component("NumberController", normalStylePrefab=normal, skillStylePrefab=skill),
                position=[at[0] * PIXEL, at[1] * PIXEL, 0], scale=ASIDE,
                children=[number(normal, 42), number(skill, 56)])


def number_controller():
    """The number pops up, rises and shrinks away."""
    rise = {"target": "figure", "property": "position", "ease": "OutQuad",
            "keys": [[0, [0, 0, 0]], [.9, [0, 6, 0]]]}
    pop = {"target": "figure", "property": "scale",
           "keys": [[0, [.4] * 3], [.12, [1.25] * 3], [.22, [1] * 3], [.65, [1] * 3], [.9, [.05] * 3]]}
    return {"start": "rise", "states": {"rise": {"length": .9, "curves": [rise, pop],
                                                 "events": [{"time": .9, "call": "OnAnimationEnd"}]}}}


def display():
    slots = [f"buff_{place}" for place in range(4)]
    buffs = node("buffs", component("RoundPlayerBuffBar", slots=slots, etc="etc"), children=[
        *(node(slot, component("RoundPlayerBuffSlot", icon=f"{slot}_icon"), active=False,
               position=[(-57 + 38 * place) * PIXEL, 38 * PIXEL, 0],
               children=[picture(f"{slot}_icon", "icons/sp_icon_dungeon_rage", (0, 0), (36, 36), 5)])
          for place, slot in enumerate(slots)),
        text("etc", (90, 38), 26, 5, text="...", active=False)])
    health = node("health", children=[
        picture("frame", "skin/sp_white", (0, 0), (188, 24), 1, color="#1E100AE6"),
        bar("trail", "#FFE9A8FF", 2),
        bar("left", "#E8402CFF", 3),
        text("value", (0, 0), 18, 4, effect=2, shadowColor="#2A1408FF", shadowOffset=[1.5, -1.5])])
    arrow = picture("arrow", "icons/sp_icon_arrow_down", (0, 84), (48, 48), 6, active=False)
    clock = node("clock", active=False, children=[text("seconds", (0, -26), 20, 5)])
    content = node("content", position=OVER_HEAD, rotation=VIEW, children=[
        health, buffs, arrow, clock, numbers("loss", (0, 20)), numbers("gain", (30, 20))])
    return node("dungeon_player_hud", component(
        "RoundPlayerHud", healthBar="health", healthValue="value", background="trail", foreground="left",
        buffBar="buffs", decrease="loss", increase="gain", arrow="arrow", timeGo="clock",
        timeValue="seconds"),
        children=[content])


# Effects

def particles(colors, sizes, lifetime, height=0, **fields):
    return node("particles", component(
        "ParticleSystem", startColor=colors[0], endColor=colors[1], startSize=sizes[0], endSize=sizes[1],
        lifetime=lifetime, scalingMode=1, sortingOrder=5, **fields), position=[0, height, 0])


def burst(colors, count, sizes, speed, lifetime, spread=90, fall=0, radius=.5, height=0):
    return particles(colors, sizes, lifetime, height, burst=count, rate=0, duration=.1, speed=speed,
                     spread=spread,
                     radius=radius, gravity=[0, -fall, 0])


def stream(colors, rate, sizes, lifetime, speed=2, radius=.4, height=0, spread=30):
    return particles(colors, sizes, lifetime, height, loop=True, rate=rate, burst=2, speed=speed,
                     radius=radius,
                     spread=spread)


def visual(name, *children, seconds=-1):
    """One that lasts so many seconds goes back to its pool by itself."""
    return node(name, component("SimpleVisualEffect", autoPlay=True, autoDelete=seconds > 0,
                                duration=seconds),
                children=children)


def projectile(name, *children):
    return node(name, children=children)


def line(color, width):
    return node("line", component("LineRenderer", startWidth=width, endWidth=width / 2, startColor=color,
                                  endColor=color, normal=[-.57, .57, -.57], sortingOrder=6))


def projectiles():
    glow = component("SpriteRenderer", sprite="skin/sp_glow", sortingOrder=5, color="#E0F6FF")
    yield projectile("dungeon_shot_gust", node("glow", glow, rotation=VIEW, scale=5),
                     stream(SKY, 60, (2.2, .4), .35))
    spike = component("SpriteRenderer", sprite="skin/sp_white", sortingOrder=6, color="#F4E2B0")
    yield projectile("dungeon_shot_quill", node("spike", spike, rotation=[90, 0, 0], scale=[9, 60, 1]),
                     stream(GOLD, 60, (1.8, .3), .35))
    yield projectile("dungeon_laser", line("#FF7A30A0", 2.2), line("#FFF6D0FF", .8))


def effects():
    yield visual("vfx_dungeon_hit", burst(GOLD, 8, (1.4, .3), 14, .35, fall=20),
                 burst(DUST, 4, (2, 4), 4, .4),
                 seconds=.6)
    yield visual("vfx_dungeon_slash", burst(BLOOD, 14, (1.8, .4), 20, .45, fall=40),
                 burst(FIRE, 6, (4, 1), 6, .3),
                 seconds=.8)
    yield visual("vfx_dungeon_burn", stream(FIRE, 50, (2.4, .6), .4, speed=8), seconds=.7)
    yield visual("vfx_dungeon_dust", burst(DUST, 16, (2.5, 6), 12, .7, spread=95, height=.5), seconds=1)
    yield visual("vfx_dungeon_stomp", burst(DUST, 40, (3, 8), 26, .9, spread=95, radius=3, height=.5),
                 burst(("#7A6040FF", "#7A604080"), 20, (1.2, .9), 26, .9, spread=45, fall=60), seconds=1.2)
    yield visual("vfx_dungeon_roar", burst(GOLD, 30, (1.5, 4), 24, .6, spread=95, radius=2, height=6),
                 seconds=.9)
    yield visual("vfx_dungeon_blast", burst(FIRE, 40, (10, 3), 30, .7, radius=4),
                 burst(DUST, 24, (6, 14), 24, 1.1),
                 seconds=1.4)
    yield visual("vfx_dungeon_heal", burst(LEAF, 24, (1.8, .5), 10, 1, spread=25, radius=3.5), seconds=1.2)
    yield visual("vfx_dungeon_rage", burst(FIRE, 18, (2, .5), 11, .8, spread=20, radius=3), seconds=1)
    yield visual("vfx_dungeon_stunned", stream(GOLD, 14, (1.4, .8), .8, speed=1, radius=2.4, height=2.5))
    yield visual("vfx_dungeon_confused", stream(VIOLET, 18, (1.8, .6), .9, speed=2, radius=2.2, height=2.5))
    yield visual("vfx_dungeon_bleeding", stream(BLOOD, 9, (1, .4), .7, speed=-4, radius=2))
    shell = particles(("#7FD8FF50", "#7FD8FF00"), (15, 18), 1, loop=True, rate=3, burst=1, speed=0)
    yield visual("vfx_dungeon_shelter", shell,
                 stream(SKY, 16, (1.1, .3), .9, speed=3, radius=5, spread=180))
