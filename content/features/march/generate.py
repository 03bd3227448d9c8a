"""Makes the templates of marches, and says how large their figures are and where they stand to fight."""
from templates import component, node

FOLDER = "Prefab/March"

# Classes of troops, from the nearest to the target: their width and depth in the rows.
FOOT, MOUNTED = (1.7, 2.1), (2.5, 3.1)
CLASSES = {"infantry_riot_squad": FOOT, "infantry_commando": FOOT,
           "cavalry_triceratops_rider": MOUNTED, "cavalry_velociraptor_rider": MOUNTED,
           "ranged_sniper": FOOT, "ranged_artilleryman": FOOT}
BEASTS = [f"beast_{kind}" for kind in
          ("tyrannosaurus", "triceratops", "stegosaurus", "brachiosaurus", "pterosaur", "tapejara")]


def generate(out):
    out.asset(f"{FOLDER}/_Static/march_formation_config.json", {
        "AllUnitParameter": {name: {"Scale": 1.45, "SizeX": x, "SizeY": y}
                             for name, (x, y) in CLASSES.items()},
        "AllBeastParameter": {name: {"Scale": 2.1, "SizeX": 5, "SizeY": 9} for name in BEASTS}})
    out.asset("TextAsset/_Static/Battle/BattleFormation.json", [
        *({"id": name, "priority": rank, "distance": 0 if rank else 1.5, "radius": 1.8}
          for rank, name in enumerate(CLASSES)),
        *({"id": name, "priority": len(CLASSES), "distance": -3, "radius": 4} for name in BEASTS)])

    out.asset(f"{FOLDER}/template_march_formation.prefab", node(
        "template_march_formation", layer="March", children=[
            node("touch", component("BoxCollider", center=[0, 3, 0], size=[14, 6, 14]),
                 component("MapEventTrigger"), layer="March")]))
    out.asset(f"{FOLDER}/march_arrows.mat", {"properties": {"_MainTex": "sp_march_arrow"}, "repeat": True})
    out.asset(f"{FOLDER}/march_line.prefab", node(
        "march_line", component("MeshFilter"), component("MeshRenderer", sortingOrder=-4),
        component("MarchPathLine", material="march_arrows", width=2)))
    out.asset(f"{FOLDER}/BeastBubble2D.prefab", node(
        "BeastBubble2D", component("BeastBubble2D", _image="picture"),
        children=[node("picture", component("MeshFilter"), component("MeshRenderer", sortingOrder=1),
                       component("U2DSpriteMesh", width=64, height=64, pixelSize=0.08),
                       position=[0, 7, 0], rotation=[30, 45, 0])]))
