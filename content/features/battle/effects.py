"""The templates of projectiles, effects and buffs. Sizes are those of the battlefield, where a soldier is 4
tall."""
from templates import component, node

ABOVE_SOLDIERS = 30
FIRE, SMOKE, DUST = ("#FFF2A0FF", "#F0501400"), ("#55504CC0", "#9A948C00"), ("#E4CFA0E0", "#C9B58A00")
WATER, STORM, CRYSTAL = ("#E4F8FFFF", "#2E9BE600"), ("#FFFFFFFF", "#6FD8FF00"), ("#D5FFF6FF", "#18B8A400")


def _particles(colors, sizes, lifetime, **fields):
    return node("particles", component(
        "ParticleSystem", startColor=colors[0], endColor=colors[1], startSize=sizes[0], endSize=sizes[1],
        lifetime=lifetime, scalingMode=1, sortingOrder=ABOVE_SOLDIERS, **fields), position=[0, 1, 0])


def _burst(colors, count, sizes, speed, lifetime, spread=90, fall=0, radius=.5):
    return _particles(colors, sizes, lifetime, burst=count, rate=0, duration=.1, speed=speed, spread=spread,
                      radius=radius, gravity=[0, -fall, 0])


def _stream(colors, rate, sizes, lifetime, speed=2):
    return _particles(colors, sizes, lifetime, loop=True, rate=rate, burst=2, speed=speed, radius=.4)


def _effect(name, *children, seconds=-1):
    """One that lasts so many seconds goes back to its pool by itself."""
    return node(name, component("VisualEffect", autoPlay=True, autoDelete=seconds > 0, duration=seconds),
                children=children)


def _sprite(name, scale, order=ABOVE_SOLDIERS, *more, color="#FFFFFF", **place):
    return node(name, component("SpriteRenderer", sprite=f"battle_field/sp_battle_{name}", sortingOrder=order,
                                color=color), *more, scale=scale, **place)


def _line(color, width):
    return node("line", component("LineRenderer", startWidth=width, endWidth=width / 2, startColor=color,
                                  endColor=color, normal=[.67, .57, -.47], sortingOrder=ABOVE_SOLDIERS))


def _blast(name, colors, size):
    return _effect(name, _burst(SMOKE if colors is FIRE else DUST, 3 + 2 * size, (2 * size, 4 * size),
                                3 * size, .9),
                   _burst(colors, 4 + 4 * size, (3.2 * size, 1.2 * size), 6 * size, .5),
                   _burst(colors, 5 * size, (.9, .4), 10 + 4 * size, .8, spread=55, fall=40), seconds=1)


def projectiles():
    shoulder = [0, 2.4, 0]  # soldiers' shots start at their feet
    yield node("battle_arrow", children=[_sprite("arrow", 4, position=shoulder, rotation=[90, 0, 0])])
    yield node("battle_ball", children=[_sprite("ball", 3, ABOVE_SOLDIERS, component("LookAtCamera"),
                                                position=shoulder)])


def effects():
    for name, colors in (("fire", FIRE), ("water", WATER), ("storm", STORM)):
        yield _effect(f"vfx_battle_{name}_trail", _stream(colors, 70, (3, .8), .35))
        yield _effect(f"vfx_battle_{name}_comet",
                      _stream(SMOKE if colors is FIRE else colors, 30, (3, 6), .8),
                      _stream(colors, 90, (6, 1.5), .45, speed=4))
        yield _blast(f"vfx_battle_{name}_burst", colors, 1)
        yield _blast(f"vfx_battle_{name}_blast", colors, 3)
    yield _blast("vfx_battle_crystal_blast", CRYSTAL, 2)
    yield _effect("vfx_battle_bite", _burst(DUST, 7, (2.5, 5), 6, .6),
                  _burst(FIRE, 8, (1, .3), 16, .4, fall=30))
    yield _effect("vfx_battle_stomp", _burst(DUST, 26, (4, 8), 15, .8, spread=95),
                  _burst(("#7A6040FF", "#7A604080"), 16, (1.2, .9), 22, .9, spread=45, fall=50))
    yield _effect("vfx_battle_charge", _stream(("#FFF6C0FF", "#FFB02000"), 50, (2.6, .4), .4, speed=6))
    yield _effect("vfx_battle_lightning", _line("#6FD8FF90", 2), _line("#FFFFFFFF", .7))


def buffs():
    for name, color in (("rage", "#FFC832"), ("guard", "#7FE0FF")):
        yield node(f"battle_buff_{name}", children=[
            _sprite("ring", 4.2, -5, color=color, rotation=[90, 0, 0]),
            _particles((color + "FF", color + "00"), (.9, .4), .8, loop=True, rate=4, speed=5, spread=10,
                       radius=1.4)])


def morale_glow():
    """Shines behind the tip of the morale bar."""
    return {"name": "vfx_sp_progress_bar_b", "layer": "UI", "rect": {"size": [76, 76]}, "components": [
        component("VisualEffect", autoPlay=True),
        component("Image", sprite="skin/sp_glow", color="#FFE58A70", raycastTarget=False),
        component("Animator", controller="battle_morale_glow")]}


def pulse():
    keys = [[0, [.7, .7, 1]], [.5, [1.1, 1.1, 1]], [1, [.7, .7, 1]]]
    return {"start": "pulse", "states": {"pulse": {"length": 1, "loop": True,
                                                   "curves": [{"property": "scale", "keys": keys}]}}}
