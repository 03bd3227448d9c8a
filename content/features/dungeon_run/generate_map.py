"""Writes the templates of the dungeon's maps. Code sets their layer and turns the cameras as the scene's
is."""
from templates import component, node


def generate(out):
    lens = {"orthographic": True, "near": 1, "far": 1500, "background": "#1B1712"}
    out.asset("Prefab/Dungeon/beast_dungeon_minimap_system.prefab", node(
        "beast_dungeon_minimap_system", component("BeastDungeonMinimapSystem"), children=[
            node("p_camera", component("Camera", **lens, orthographicSize=110)),
            node("p_cameraBig", component("Camera", **lens, orthographicSize=150)),
            node("p_viewport", component("LineRenderer", startWidth=3, endWidth=3, startColor="#FFFFFFC0",
                                         endColor="#FFFFFFC0", loop=True, normal=[0, 1, 0], sortingOrder=1)),
            node("p_contents")]))
    picture = node("picture", component("SpriteRenderer", sortingOrder=2), scale=26)
    out.asset("Prefab/Dungeon/template_dungeon_minimap_icon.prefab", node(
        "template_dungeon_minimap_icon", component("LookAtCamera"), children=[picture]))
