"""The templates of what happens for a moment in the city, and of what burns in it."""
from city_parts import component, node, place, sprite

ORDER = 7  # in front of buildings and level plates, behind the bubbles
BURNING = [(-2.7, 0), (-1.35, -1.35), (0, -1.35), (1.35, 0), (0, 1.35), (-1.35, 1.35)]  # slots of the town


def particles(name, position=(0, 0.3), **fields):
    return node(name, component("ParticleSystem", **{"sortingOrder": ORDER, "spread": 90, **fields}),
                position=[*position, -1])


def effect(name, *children, seconds):
    """It ends by itself."""
    return node(name, component("VisualEffect", duration=seconds, autoPlay=True, autoDelete=True),
                children=children)


def sign(look, scale=0.5, height=0.3):
    return node("look", sprite(look, order=ORDER), position=[0, height, -1], scale=scale)


def burst(name, count, color, **fields):
    """All at once."""
    return particles(name, **{"loop": False, "duration": 0.1, "rate": 0, "burst": count,
                              "startColor": color + "FF",
                              "endColor": color + "00", **fields})


def clearing(kind, size):
    """What covered an area flies apart."""
    wide = {"radius": 1.5 if size == "big" else 0.6}
    many = 3 if size == "big" else 1
    dust = burst("dust", 9 * many, "#E9E4D4", **wide, lifetime=1.3, speed=0.5, startSize=0.45, endSize=1)
    leaves = [burst(f"leaves_{i}", 16 * many, color, **wide, lifetime=1.5, speed=2.4, startSize=0.14,
                    endSize=0.07, gravity=[0, -2.6, 0])
              for i, color in enumerate(["#8FD14F", "#4C8F35", "#D9C24A"])]
    smoke = [burst("smoke", 14 * many, "#6E6A66", **wide, lifetime=1.6, speed=0.8, startSize=0.4,
                   endSize=1.2)]
    return effect(f"vfx_scene_Coveringdisappear_{kind}_{size}", dust,
                  *(leaves if kind == "leaves" else smoke), seconds=2)


def burning_town():
    def blaze(i, spot):
        x, y, _ = place(*spot)
        smoke = particles("smoke", [0, 0.3], loop=True, rate=5, lifetime=2.8, speed=0.5, spread=14,
                          radius=0.1, startSize=0.3, endSize=1,
                          gravity=[0.06, 0, 0], startColor="#2B2522C0", endColor="#70686000")
        flames = particles("flames", loop=True, rate=20, lifetime=0.8, speed=0.7, spread=12, radius=0.2,
                           startSize=0.34, endSize=0.06,
                           startColor="#FFD040FF", endColor="#E8300C90", sortingOrder=ORDER + 1)
        return node(f"blaze_{i}", position=[x, y, 0], children=[smoke, flames])

    return node("vfx_scene_cityimpaired", component("VisualEffect", autoPlay=True, simulateStartTime=2),
                children=[blaze(i, spot) for i, spot in enumerate(BURNING)])


def templates():
    made = [effect("vfx_scene_click_01", node("look", sprite("sp_city_ring", order=6), scale=0.5),
                   seconds=0.8),
            effect("vfx_scene_build_leveup", sign("sp_icon_upgrade", 0.8, 0.9),
                   burst("sparks", 40, "#FFD84A", radius=0.5, lifetime=1.2, speed=1.6,
                   startSize=0.16, endSize=0.04, gravity=[0, -1.2, 0]), seconds=1.4),
            effect("vfx_scene_build_unlock_3", sign("sp_icon_unlock"),
                   burst("sparks", 26, "#FFF3B0", radius=0.3, lifetime=1, speed=1.3,
                   startSize=0.13, endSize=0.03, gravity=[0, -1, 0]), seconds=1.1),
            *(clearing(kind, size) for kind in ("leaves", "smoke") for size in ("small", "big")),
            burning_town()]
    for name, look in {"build_unlock_1": "lock", "build_unlock_2": "unlock",
                       "Coveringdisappear_leaves_lock": "lock",
                       # These stay until their reason has gone.
                       "Coveringdisappear_leaves_unlock": "unlock"}.items():
        made.append(node(f"vfx_scene_{name}", component("VisualEffect", autoPlay=True),
                         children=[sign(f"sp_icon_{look}")]))
    return {f"Vfx/{made_one['name']}": made_one for made_one in made}
