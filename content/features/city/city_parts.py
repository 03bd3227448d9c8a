"""What the city's templates are put together from."""
import templates
from templates import component

AXIS = (1.05, 0.55)  # of one step along u or v, in the scene
# Below slots, the parade ground and the intelligence station, lengths are pixels of the usual view.
PIXEL = 0.01


def place(u, v):
    """A place of the ground in the scene; what lies lower is nearer to the camera."""
    x, y = (u - v) * AXIS[0], -(u + v) * AXIS[1]
    return [round(x, 3), round(y, 3), 0]


def deep(position):
    return [position[0], position[1], round(position[1] + 1500, 3)]


def node(name, *components, scale=None, **settings):
    """The city is flat: scaling leaves the depth alone."""
    return templates.node(name, *components, scale=scale and [scale, scale, 1], **settings)


def sprite_path(name):
    """The atlases are named by what they hold."""
    atlas = {"city": "city", "building": "buildings", "icon": "icons"}.get(name.split("_")[1], "skin")
    return f"{atlas}/{name}"


def sprite(name, order=0, **fields):
    return component("SpriteRenderer", sprite=sprite_path(name), sortingOrder=order, **fields)


def touchable(size, center=(0, 0)):
    return [component("BoxCollider", size=[*size, 0.1], center=[*center, 0]), component("InteractiveTrigger")]
