"""Makes the board of the world map: a sea with one island for each kingdom, and causeways between them."""
import math

from parts import FOLDER, Signs, material, picture, quads, shape, write
from templates import component, node

# As in WorldMapUtils.
GROUP = (10.32, 9.94)
IN_GROUP = [(0, 0), (3.938, -0.302), (7.246, -0.908), (0.883, 3.089), (3.362, 3.251), (5.66, 3.095),
            (0.514, 6.248), (3.7, 5.96), (6.41, 6.72)]

SEA, ROADS, RING, ISLANDS, FLAGS = range(5)
signs = Signs(0.0082, order=10)


def place(x, y):
    return [GROUP[axis] * (zone // 3) + IN_GROUP[y % 3 * 3 + x % 3][axis] for axis, zone in enumerate((x, y))]


def roads(name, step, leads_back):
    """Nine pieces, each from a cell of the group to the next one. The tile stands at its start, or else at
    its end."""
    def piece(x, y):
        to = (x + step[0], y + step[1])
        dx, dy = ((end - start) * (-1 if leads_back else 1) for start, end in zip(place(x, y), place(*to)))
        look = component("SpriteRenderer", sprite="world_map/sp_world_map_road", drawMode=2,
                         size=[math.hypot(dx, dy), 0.32], sortingOrder=ROADS)
        return node(f"{x}{y}_{to[0] % 3}{to[1] % 3}", look, position=[dx / 2, dy / 2, 0],
                    rotation=[0, 0, math.degrees(math.atan2(dy, dx))])

    return node(name, active=False, children=[piece(x, y) for x in range(3) for y in range(3)])


def wonder_tile():
    tile = component("WorldMapWonderTile", cityImage="p_city_image", cityZone="p_city_zone",
                     roadLeft="p_left", roadRight="p_right",
                     roadTop="p_top", roadBottom="p_bottom", currentMark="p_current_mark", flag="p_flag",
                     serverGroup="p_text_server_group", textKing="p_text_king", hotTag="p_hot_tag",
                     hotText="p_text_hot")
    return node("wonder_tile", tile, component("BoxCollider", center=[0, 0.1, 0], size=[2.1, 2.6, 0.1]),
                children=[
        roads("p_left", (1, 0), True), roads("p_right", (1, 0), False), roads("p_top", (0, 1), False),
        roads("p_bottom", (0, 1), True),
        picture("surf", "world_map/sp_world_map_surf", ROADS, position=[0, -0.12, 0]),
        picture("p_city_image", "world_map/worldmap_stronghold_1", ISLANDS),
        node("p_current_mark", children=[picture("ring", "world_map/sp_world_map_ring", RING,
                                                 position=[0, -0.1, 0]),
                                         picture("home", "icons/sp_mini_map_yourself", FLAGS,
                                                 position=[0.75, 1.05, 0], scale=0.55)]),
        picture("p_flag", "icons/sp_icon_missing", FLAGS, position=[-0.8, 0.85, 0], scale=0.6),
        signs.plate((0, -112), (262, 96)), signs.text("p_city_zone", (0, -82), 27, "#FFE9A8"),
        signs.text("p_text_king", (0, -113), 21), signs.text("p_text_server_group", (0, -141), 20, "#BFE6F5"),
        node("p_hot_tag", position=signs.at(104, -50),
             children=[signs.image("back", "skin/sp_rounded", (0, 0), (76, 32), color="#E03A28", sliced=True),
                                                                  signs.text("p_text_hot", size=21)])])


def generate(out):
    out.asset(f"{FOLDER}/world_map_sea.mesh",
              quads([-1, 0, -1, 0, 0], [-1, 0, 1, 0, 0.5], [1, 0, 1, 1, 0.5], [1, 0, -1, 1, 0]))
    out.asset(f"{FOLDER}/world_map_sea_look.mat", material("sp_ground_water"))
    camera = node("p_world_map_camera", component("Camera", orthographic=True, orthographicSize=4, near=1,
                                                  far=20, layers=1, background="#4BA3D0"),
                  component("WorldMapCamera"), position=[0, 0, -10])
    write(out, wonder_tile(), node("template_world_map_system", component(
        "WorldMapSystem", camera="p_world_map_camera", background="p_background"),
                                   children=[camera, shape("p_background", "world_map_sea",
                                                           "world_map_sea_look", SEA, rotation=[-90, 0, 0])]))
