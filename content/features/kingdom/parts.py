"""What the templates of the three maps are put together from."""
from layout import TILE
from templates import component, node

FOLDER = "Prefab/Kingdom"
VIEW = [30, 45, 0]  # how the camera looks down; pictures that stand on the map are turned to it
FLAT = [90, 0, 0]

# The order of drawing on the kingdom map. What stands has 0.
GROUND, LAKES, BORDERS, HIGHLIGHT, EFFECTS = -20, -10, -8, -5, 2
OVER_MODELS = 2  # the sorting layer of banners

# Windows show these in the city, too. They have an atlas of their own, since that of the map is large.
ALLIANCE_SITES = {"fortress", "fortress_damaged", "tower", "portal", "hospital"}
PLOT_PICTURE = 1.575  # how much wider a model's picture is than its plot


def write(out, *templates):
    for template in templates:
        out.asset(f"{FOLDER}/{template['name']}.prefab", template)


def middle(tiles, height=0):
    return [TILE * tiles / 2, height, TILE * tiles / 2]


def picture(name, sprite, order=0, color="#FFFFFF", components=(), **placement):
    return node(name, component("SpriteRenderer", sprite=sprite, sortingOrder=order, color=color),
                *components, **placement)


def atlas_of(model):
    return "alliance_sites" if model in ALLIANCE_SITES else "map"


def standing(model, tiles, name="picture", order=0, **settings):
    """The picture of a model, whose sprite is one unit wide, on that many tiles."""
    placement = {"position": middle(tiles), "scale": PLOT_PICTURE * TILE * tiles, **settings}
    return picture(name, f"{atlas_of(model)}/sp_map_{model}", order, rotation=VIEW, **placement)


def shape(name, mesh, material, order, *components, **placement):
    return node(name, component("MeshFilter", mesh=mesh),
                component("MeshRenderer", material=material, sortingOrder=order),
                *components, **placement)


def quads(*corners):
    """A mesh from vertices [x, y, z, u, v, alpha], four for each quad."""
    return {"vertices": corners, "triangles": [first + step for first in range(0, len(corners), 4)
                                               for step in (0, 1, 2, 0, 2, 3)]}


def material(texture, **settings):
    return {"repeat": True, "properties": {"_MainTex": texture}, **settings}


class Signs:
    """Makes texts and plates that float in a scene. Places and sizes are pixels, of which one is `pixel`
    units long."""

    def __init__(self, pixel, order=5, layer=OVER_MODELS):
        self.pixel, self._order, self._layer = pixel, order, layer

    def at(self, x, y):
        return [x * self.pixel, y * self.pixel, 0]

    def _widget(self, name, at, depth, *components, **settings):
        renderer = component("MeshRenderer", sortingLayer=self._layer, sortingOrder=self._order + depth)
        return node(name, component("MeshFilter"), renderer, *components, position=self.at(*at), **settings)

    def text(self, name, at=(0, 0), size=26, color="#FFFFFF", text="", outline="#201008", on_plate=False,
             pivot=(0.5, 0.5), **settings):
        """An outline takes eight copies of each letter; before a dark plate a shadow does as well."""
        effect = ({"effect": 2, "shadowOffset": [1.5, -1.5], "shadowColor": outline} if on_plate else
                  {"effect": 1, "outlineSize": 1.5, "outlineColor": outline})
        return self._widget(name, at, 4, component("U2DTextMesh", font="default", fontSize=size, fontStyle=1,
                                                   text=text, pixelSize=self.pixel, color=color,
                                                   pivot=pivot, **effect),
                            **settings)

    def image(self, name, sprite, at, size, depth=1, color="#FFFFFF", sliced=False, components=(),
              pivot=(0.5, 0.5), **settings):
        width, height = size if isinstance(size, tuple) else (size, size)
        shown = {"sprite": sprite} if sprite else {}
        return self._widget(name, at, depth, component("U2DSpriteMesh", **shown, pixelSize=self.pixel,
                                                       width=width, height=height,
                                                       color=color, fillType=int(sliced), pivot=pivot),
                                                       *components, **settings)

    def plate(self, at, size, name="plate", color="#1E1009B0", **settings):
        return self.image(name, "skin/sp_rounded", at, size, 0, color, sliced=True, **settings)

    def label(self, name, at=(0, 0), left=14, **style):
        """A text on a plate that grows with it."""
        stretch = component("U2DStretch", source=f"../{name}", left=left, right=14, bottom=3, top=3)
        return [self.plate(at, 32, f"{name}_plate", components=[stretch]),
                self.text(name, at, on_plate=True, **style)]
