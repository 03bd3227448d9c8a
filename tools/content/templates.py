"""What generator scripts put object templates (.prefab files) together from."""


def node(name, *components, position=None, rotation=None, scale=None, children=(), **settings):
    """An object of the scene. `scale` is a list of three, or one number for all axes."""
    if isinstance(scale, (int, float)):
        scale = [scale] * 3
    transform = _given(position=position, rotation=rotation, scale=scale)
    return {"name": name, **settings,
            **_given(transform=transform, components=list(components), children=list(children))}


def component(kind, **fields):
    return {"type": kind, **_given(fields=fields)}


def _given(**values):
    return {name: value for name, value in values.items() if value}
