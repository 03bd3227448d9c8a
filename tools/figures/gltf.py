"""Writes a figure as a glTF 2.0 binary, with the extras that make it an object template."""
import array
import itertools
import json
import struct

from geometry import add, quaternion, scale, sub
from poses import blend

KEYS_PER_SECOND = 15
FEWEST_KEYS = 12
MOST_JOINTS = 36  # what the engine bends in one draw call
METALS = ("metal", "gilt")
VERTICES, INDICES = 34962, 34963


class Buffer:
    """Each run of values is stored once."""

    def __init__(self):
        self.data, self.views, self.accessors, self._known = bytearray(), [], [], {}

    def add(self, rows, code="f", target=None, with_bounds=False):
        values, width = array.array(code, itertools.chain.from_iterable(rows)), len(rows[0])
        key = values.tobytes(), width, target, with_bounds
        if key not in self._known:
            self._known[key] = len(self.accessors)
            self.views.append({"buffer": 0, "byteOffset": len(self.data), "byteLength": len(key[0]),
                               **({"target": target} if target else {})})
            bounds = {pick.__name__: [pick(values[n::width]) for n in range(width)]
                      for pick in (min, max) if with_bounds}
            self.accessors.append({"bufferView": len(self.views) - 1, "count": len(rows), **bounds,
                                   "componentType": {"f": 5126, "B": 5121, "H": 5123}[code],
                                   "type": {1: "SCALAR", 3: "VEC3", 4: "VEC4", 16: "MAT4"}[width]})
            self.data += key[0] + bytes(-len(key[0]) % 4)
        return self._known[key]


def joints_of(figure):
    """The bones that something hangs on."""
    used = {bone for mesh in figure.meshes.values() for *_, skin in mesh.vertices for bone in skin[:2]}
    if unknown := used - figure.bones.keys():
        raise ValueError(f"{figure.name} has no bone {min(unknown)}")
    if len(used) > MOST_JOINTS:
        raise ValueError(f"{figure.name} hangs on more than {MOST_JOINTS} bones")
    return [bone for bone in figure.bones if bone in used]


def renderers_of(figure):
    return [f"{figure.name}_{group}" for group in figure.meshes]


def _nodes(figure):
    nodes = {}
    for n, (name, (parent, place)) in enumerate(figure.bones.items()):
        nodes[name] = {"name": name, "translation": sub(place, figure.bones[parent][1]) if parent else place}
        if parent:
            nodes[parent].setdefault("children", []).append(n)
    return list(nodes.values())


def _primitive(mesh, joints, buffer):
    positions, normals, colors, skins = zip(*mesh.vertices)
    bindings = {}
    for first, second, share in set(skins):
        if first == second or share in (0, 1):
            binding = (joints.index(second if share == 1 else first), 0, 0, 0), (1, 0, 0, 0)
        else:
            binding = (joints.index(first), joints.index(second), 0, 0), (1 - share, share, 0, 0)
        bindings[first, second, share] = binding
    bones, weights = zip(*(bindings[skin] for skin in skins))
    return {"attributes": {"POSITION": buffer.add(positions, "f", VERTICES, with_bounds=True),
                           "NORMAL": buffer.add(normals, "f", VERTICES),
                           "COLOR_0": buffer.add(colors, "f", VERTICES),
                           "JOINTS_0": buffer.add(bones, "B", VERTICES),
                           "WEIGHTS_0": buffer.add(weights, "f", VERTICES)},
            "indices": buffer.add([(n,) for n in mesh.indices], "H", INDICES)}


def _meshes(figure, joints, buffer):
    """One for each paint group. Those of the figure as it is seen from afar follow, and from farther away."""
    shapes = [figure]
    while shapes[-1].far:
        shapes.append(shapes[-1].far)
    meshes = [{"primitives": [{**_primitive(shape.meshes[group], joints, buffer), "material": n}]}
              for shape in shapes for n, group in enumerate(figure.meshes)]
    if figure.far:
        for n, mesh in enumerate(meshes[:len(figure.meshes)]):
            others = range(n, len(meshes), len(figure.meshes))[1:]
            mesh["extras"] = dict(zip(("far", "farther"), others))
    return meshes


def _material(group, dye):
    return {"name": group, "pbrMetallicRoughness": {"baseColorFactor": [*dye, 1], "roughnessFactor": .5,
                                                    "metallicFactor": float(group in METALS)}}


def _clip_extras(clip):
    events = [{"time": clip.hit * clip.seconds, "call": "OnAnimationEvent",
               "with": "attack"}] if clip.hit else None
    extras = {"loop": clip.loop, "next": clip.next, "also": clip.also, "events": events}
    return {key: value for key, value in extras.items() if value}


def _animation(name, clip, nodes, buffer):
    count = max(round(clip.seconds * KEYS_PER_SECOND), FEWEST_KEYS)
    poses = [blend((clip.pose(key / count), 1)) for key in range(count + 1)]
    times = buffer.add([(clip.seconds * key / count,) for key in range(count + 1)], with_bounds=True)
    posed = set().union(*poses)
    samplers, channels = [], []
    for n, node in enumerate(nodes):
        for suffix, path, convert in (("", "rotation", lambda turn: quaternion(*turn)),
                                      (".move", "translation", lambda shift: add(node["translation"], shift)),
                                      (".grow", "scale", lambda growth: add((1, 1, 1), growth))):
            if (track := node["name"] + suffix) in posed:
                channels.append({"sampler": len(samplers), "target": {"node": n, "path": path}})
                samplers.append({"input": times,
                                 "output": buffer.add([convert(pose.get(track, (0, 0, 0)))
                                                       for pose in poses])})
    return {"name": name, "samplers": samplers, "channels": channels, "extras": _clip_extras(clip)}


def encode(figure, template):
    """`template` has the shape of a .prefab and adds components and children to the model."""
    buffer, nodes, joints = Buffer(), _nodes(figure), joints_of(figure)
    renderers = [{"name": name, "mesh": n, "skin": 0} for n, name in enumerate(renderers_of(figure))]
    at_rest = [(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, *scale(figure.bones[bone][1], -1), 1) for bone in joints]
    document = {
        "asset": {"version": "2.0"}, "scene": 0,
        "scenes": [{"nodes": [0, *range(len(nodes), len(nodes) + len(renderers))], "extras": template}],
        "nodes": nodes + renderers,
        "meshes": _meshes(figure, joints, buffer),
        "materials": [_material(group, figure.dyes.get(group, (1, 1, 1))) for group in figure.meshes],
        "skins": [{"joints": [list(figure.bones).index(bone) for bone in joints],
                   "inverseBindMatrices": buffer.add(at_rest)}],
        "animations": [_animation(name, clip, nodes, buffer) for name, clip in figure.clips.items()],
        "accessors": buffer.accessors, "bufferViews": buffer.views,
        "buffers": [{"byteLength": len(buffer.data)}]}
    text = json.dumps({key: value for key, value in document.items() if value != []},
                      separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    return b"".join((struct.pack("<4sII", b"glTF", 2, 28 + len(text) + len(buffer.data)),
                     struct.pack("<I4s", len(text), b"JSON"), text,
                     struct.pack("<I4s", len(buffer.data), b"BIN\0"), buffer.data))
