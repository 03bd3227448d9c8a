"""Makes the mini map's scene and the template of one kingdom's slice, which is 400 units wide."""
from layout import MINI_WONDERS, SIDE
from parts import FOLDER, Signs, picture, write
from templates import component, node

SLICE = 400
MIDDLE = [SLICE / 2, -SLICE / 2, 0]
ZONES = 8  # rings of the land, whose mines get richer towards the middle
ALLIANCE, TRADE_POST, MINI_WONDER, SUPER_MINE, RESOURCE = 1, 2, 4, 8, 16
GROUND, LAND, AREAS, BORDER, MARKERS = -1, 0, 1, 2, 3
GREEN, DIM_GREEN = "#80A85F", "#2D4227"  # the mean colours of a bright and a dim land

LEFT, RIGHT = (0, 0.5), (1, 0.5)  # the ends of texts

signs = Signs(0.5, order=10)


def ground(color, position):
    """Lies there until the land's large picture has loaded."""
    return node("ground", component("SpriteRenderer", sprite="skin/sp_white", drawMode=1, size=[SLICE, SLICE],
                                    sortingOrder=GROUND, color=color),
                position=position)


def land(name, color, mean):
    return picture(name, "mini_map_land/sp_mini_map_land", LAND, color, position=MIDDLE,
                   children=[ground(mean, [0, 0, 0])])


def frame(name, sprite, side, order, color, position=MIDDLE):
    """The picture's borders keep their width."""
    return node(name, component("SpriteRenderer", sprite=f"mini_map/{sprite}", drawMode=1, size=[side, side],
                                sortingOrder=order, color=color),
                position=position)


def marker(name, icon, size, order=0, labelled=False):
    children = [node("pulse", children=[picture("icon", f"icons/sp_mini_map_{icon}", MARKERS + order,
                                                scale=size / 0.96)])]
    children += [signs.text("p_mini_name", (0, -size - 14), 26)] if labelled else []
    return node(name, component("MiniMapLandMark", **({"text": "p_mini_name"} if labelled else {})),
                component("BoxCollider", size=[size, size, 2 + order]),
                component("Animator", controller="mini_map_marker"),
                active=False, children=children)


def group(name, kind, *components, children=()):
    return node(name, component("MiniMapLegendItem", itemType=kind), *components, active=False,
                children=children)


def resource_zones():
    """Square rings, each with its label in the middle of its lower side."""
    ring = SLICE / 2 / ZONES
    for level in range(1, ZONES + 1):
        side = SLICE - 2 * ring * (level - 1)
        yield node(f"Resource{level}", position=MIDDLE, children=[
            frame("ring", "sp_mini_map_area", side, AREAS, "#FFD86760", [0, 0, 0]),
            signs.text("label", (0, (ring - side) / 2 / signs.pixel), 28, "#FFF1C9")])


def areas():
    third = SLICE / 3
    for number, (x, y) in enumerate(MINI_WONDERS):
        column, row = 3 * x // SIDE, 3 * y // SIDE
        yield frame(f"area_{number}", "sp_mini_map_area", third, AREAS, "#FFFFFF40",
                    [third * (column + 0.5), third * (row + 0.5) - SLICE, 0])


def arrow(name, dx, dy, turn):
    reach = SLICE / 2 + 20
    flag = picture("Flag", "icons/sp_icon_missing", MARKERS, position=[0, 34, 0] if dx else [-34, 0, 0],
                   scale=22)
    return node(name, component("MiniMapArrow", label="p_label", flag="Flag"),
                component("BoxCollider", size=[44, 44, 8]),
                position=[MIDDLE[0] + dx * reach, MIDDLE[1] + dy * reach, 0],
                children=[picture("sign", "mini_map/sp_mini_map_arrow", MARKERS, rotation=[0, 0, turn],
                                  scale=36), flag,
                          signs.text("p_label", (-28 * dx, -54) if dx else (44, 0), 28,
                                     pivot=RIGHT if dx < 0 else LEFT)])


def kingdom():
    controller = component(
        "MiniMapController", yourself="Yourself", leader="Leader", member="Member", fortress="Fortress",
        myWorld="p_mine_world",
        theirWorld="p_their_world", otherWorld="p_other_world", border="p_border", location="p_location",
        arrows="p_arrows",
        tradePosts="p_strategic_spot", miniWonders="p_mini_wonder", superMines="p_super_mine",
        resources="p_resource",
        alliance="p_alliance", right="p_right", left="p_left", bottom="p_bottom", top="p_top")
    return node("mini_map_kingdom", controller,
                component("BoxCollider", center=MIDDLE, size=[SLICE, SLICE, 0.1]), children=[
        land("p_mine_world", "#FFFFFF", GREEN), land("p_their_world", "#F2DCC0", "#7A9148"),
        land("p_other_world", "#5A6468", DIM_GREEN),
        frame("p_border", "sp_mini_map_border", SLICE + 6, BORDER, "#FFFFFF"),
        node("p_location", children=[picture("pin", "mini_map/sp_mini_map_location", MARKERS + 5, scale=40)]),
        marker("Yourself", "yourself", 20, 4), marker("Leader", "leader", 14, 2),
        marker("Member", "member", 9, 1),
        marker("Fortress", "fortress", 20, 3),
        group("p_resource", RESOURCE, children=resource_zones()), group("p_alliance", ALLIANCE),
        group("p_strategic_spot", TRADE_POST,
              component("MiniMapTradePost", template="p_strategic_spot_template",
                        lockedTemplate="p_strategic_spot_locked_template"),
              children=[marker("p_strategic_spot_template", "trade_post", 22),
                        marker("p_strategic_spot_locked_template", "trade_post_locked", 22)]),
        group("p_mini_wonder", MINI_WONDER,
              component("MiniMapMiniWonder", template="p_mini_wonder_template",
                        lockedTemplate="p_mini_wonder_locked_template",
                        areas="p_mini_wonder_sprites"),
              children=[marker("p_mini_wonder_template", "mini_wonder", 22, labelled=True),
                        marker("p_mini_wonder_locked_template", "mini_wonder", 22, labelled=True),
                        node("p_mini_wonder_sprites", children=areas())]),
        group("p_super_mine", SUPER_MINE, component("MiniMapSuperMine", template="p_super_mine_template"),
              children=[marker("p_super_mine_template", "super_mine", 18, labelled=True)]),
        node("p_arrows", children=[arrow("p_right", 1, 0, 0), arrow("p_top", 0, 1, 90),
                                   arrow("p_left", -1, 0, 180), arrow("p_bottom", 0, -1, 270)])])


def generate(out):
    # It sees 540 units from top to bottom: the kingdom with all four arrows, wherever it is dragged.
    camera = node("p_main_camera", component("Camera", orthographic=False, fieldOfView=60, near=1, far=1000,
                                             layers=1, background=DIM_GREEN),
                  component("MiniMapCamera"), position=[MIDDLE[0], MIDDLE[1], -470])
    write(out, kingdom(), node("template_mini_map_system", component("MiniMapSystem", camera="p_main_camera"),
                               children=[camera, ground(GREEN, MIDDLE)]))  # while the kingdoms load
    out.asset(f"{FOLDER}/mini_map_marker.controller",
              {"start": "rest", "states": {"rest": {"length": 0}, "fx_mini_map_kingdom_click": {
        "length": 0.4, "curves": [{"target": "pulse", "property": "scale",
                                   "keys": [[0, [1, 1, 1]], [0.15, [1.6, 1.6, 1]], [0.4, [1, 1, 1]]]}]}}})
