"""What the files of content/figures hand their figures to: it writes the assets and notes what to draw."""
import json

import gltf

# The city needs only the flip-books, so the models lie in a bundle of their own.
MODELS, FLIP_BOOKS = "bundles/G/static+figures", "bundles/G/static+flip_books"
SHEET = "soldiers"
SHEET_PIXELS_PER_UNIT = 26
SIDES = {"Blue": [.2, .47, 1, 1], "Red": [.95, .2, .16, 1]}
# A flip-book's actions in the order of SoldierActionConstant, and the clips that show them.
ACTIONS = ("attack", "run", "idle", "dead", "hit", "win", "run", "idle")
FRAMES = {"attack": 6, "run": 8, "idle": 4, "dead": 5, "hit": 3, "win": 4}
# Facings as the camera sees them (0 is right, 90 away). Those to the left are mirror images.
FACINGS = {0: 0, 45: 45, 90: 90, 135: 45, 180: 0, 225: 315, 270: 270, 315: 315}
TRIGGERS_PER_SECOND = 30
# The row of the battle's effect table that glows at a fighter's mouth while it winds up its skill.
CHARGE_TRIGGER = {"frame": 3, "functionName": "effect", "flag": 1}
# In the order of AttachPointType.
ATTACH_POINTS = ("head", "foot", "leftfoot", "rightfoot", "weapon", "weapon1", "weapon_left", "weapon_right")
BACKDROPS = {"blue": ("#9CD2F2", "#33669C"), "green": ("#C3E294", "#4E8338"), "red": ("#F5B09A", "#9C3A2C"),
             "amber": ("#FBD48A", "#B5682A"), "violet": ("#D3B9F0", "#64439A"),
             "teal": ("#A5E8DC", "#257B80"),
             "night": ("#8D93C4", "#2C2D4E"), "grey": ("#DCD6CC", "#7D7468")}


def component(kind, **fields):
    return {"type": kind, "fields": fields}


class Stage:
    def __init__(self, content, scratch):
        self._content, self._scratch = content, scratch
        self._files = {}  # a figure's name -> its model
        self._atlases, self._pictures, self._frames, self._books = {}, [], {}, set()
        self._material("TroopSoldierFlash", _SideColor=[1, 1, 1, 1], _Flash=.6)
        self.sprite("marks", "sp_figure_select", (100, 100), [{"ellipse": [4, 4, 92, 92], "fill": "#FFD84A88",
                                                               "soft": 10}])

    # Models

    def model(self, figure, shadow, is_fighter=False, components=(), children=()):
        """The template `figure.name`. A fighter also gets its clips' event files, attach points and the mark
        "select"."""
        template = {"components": [component("RoundShadow", radius=shadow), *components],
                    "children": list(children)}
        if is_fighter:
            points = [{"attachType": kind, "point": f"point_{name}"}
                      for kind, name in enumerate(ATTACH_POINTS)]
            template["components"].append(component("AttachPointManager", allAttachPoints=points))
            ring = component("SpriteRenderer", sprite="marks/sp_figure_select")
            template["children"].append({"name": "select", "active": False, "components": [ring],
                                         "transform": {
                "position": [0, .05, 0], "rotation": [90, 0, 0], "scale": [shadow * 2.2] * 3}})
            self._event_files(MODELS, figure.name, figure)
        self._files[figure.name] = self._asset(MODELS, f"{figure.name}.glb", gltf.encode(figure, template))

    def part(self, part):
        """A template that binds itself to the bones of the figure that it was made for."""
        renderers, bones = gltf.renderers_of(part), component(
            "SkeletonInformation", bones=gltf.joints_of(part))
        template = {"components": [component("CharacterCustomization", renderers=renderers)],
                    "children": [{"name": name, "components": [bones]} for name in renderers]}
        self._files[part.name] = self._asset(MODELS, f"{part.name}.glb", gltf.encode(part, template))

    def _event_files(self, bundle, name, figure):
        for clip in figure.clips.values():
            hits = [round(clip.hit * clip.seconds * TRIGGERS_PER_SECOND)] if clip.hit else []
            for state in (state for state in clip.also if state.startswith("action_")):
                triggers = [CHARGE_TRIGGER] if state == "action_skill" else []
                triggers += [{"frame": frame, "functionName": "attack", "flag": 0} for frame in hits]
                self._asset(bundle, f"{name}_{state}.json", {
                    "fps": TRIGGERS_PER_SECOND, "loop": clip.loop and not hits, "startTime": 0,
                    "endTime": clip.seconds,
                    "triggers": triggers})

    # Pictures

    def picture(self, atlas, name, *figures, size=(256, 256), **shot):
        """The sprite `sp_<name>`: a figure, with any parts, and no background."""
        self._order_picture(name, figures, size, shot)
        self.sprite(atlas, f"sp_{name}", size, [{"picture": name}])

    def portrait(self, name, *figures, backdrop, span, size=128, also_round=False, **shot):
        """The sprite `sp_<name>`: `span` units around the face, on a square; `sp_<name>_round` is on a
        disc."""
        self._order_picture(name, figures, (size, size), {"focus": "point_face", "span": span, **shot})
        self.sprite("portraits", f"sp_{name}", (size, size), _framed(name, size, backdrop, is_round=False))
        if also_round:
            self.sprite("portraits", f"sp_{name}_round", (size, size),
                        _framed(name, size, backdrop, is_round=True))

    def icon(self, names, *figures, backdrop, size=96, **shot):
        """A picture on a disc in the built-in atlas "icons", as the sprites `sp_icon_<name>`."""
        self._order_picture(names[0], figures, (size, size), shot)
        for name in names:
            self.sprite("icons", f"sp_icon_{name}", (size, size),
                        _framed(names[0], size, backdrop, is_round=True))

    def drawing(self, name, *figures, size=128, **shot):
        """Only a picture, for the descriptions of other sprites."""
        self._order_picture(name, figures, (size, size), shot)

    def sprite(self, atlas, name, size, layers):
        self._atlases.setdefault(atlas, {})[name] = {"size": size, "layers": layers}

    def _order_picture(self, name, figures, size, shot):
        file = self._content / "pictures" / f"{name}.png"
        file.parent.mkdir(parents=True, exist_ok=True)
        self._pictures.append({"file": str(file), "size": size, **self._shot(figures, **shot)})

    def _shot(self, figures, clip="idle", share=0, yaw=25, pitch=10, **more):
        for figure in figures:
            if figure.name not in self._files:  # it is only ever seen in pictures
                self._files[figure.name] = _write(self._scratch / f"{figure.name}.glb",
                                                  gltf.encode(figure, {}))
        return {"models": [str(self._files[figure.name]) for figure in figures], "clip": clip, "share": share,
                "yaw": yaw, "pitch": pitch, **more}

    # Flip-books

    def soldier(self, name, figure, scale):
        """A flip-book that fights: its template, its event files, and a material for each side."""
        self.flip_book(name, figure, scale, f"TroopSoldierBlue_{name}", is_scaled_at_root=True)
        self._event_files(FLIP_BOOKS, name, figure)
        for side, color in SIDES.items():
            self._material(f"TroopSoldier{side}_{name}", _SideColor=color)

    def flip_book(self, name, figure, scale, material, is_scaled_at_root=False):
        """The template `name`. All templates of one figure show the same book."""
        picture = {"transform": {"scale": [scale] * 3}, "components": [
            component("SpriteRenderer", sprite=f"{SHEET}/{figure.name}_idle_315_0", material=material)]}
        root = picture if is_scaled_at_root else {"components": []}
        root["components"].append(component("SpriteActor", actionsOf=self._book(figure),
                                            renderers=["." if is_scaled_at_root else "picture"]))
        children = [] if is_scaled_at_root else [{"name": "picture", **picture}]
        self._asset(FLIP_BOOKS, f"{name}.prefab", {"name": name, **root, "children": children})

    def _book(self, figure):
        """The name of the template with the figure's actions. A clip that it lacks shows as "idle"."""
        name = f"{figure.name}_actions"
        if name not in self._books:
            self._books.add(name)
            clips = [clip if clip in figure.clips else "idle" for clip in ACTIONS]
            actor = component("SpriteActor", actions=[f"action_{clip}" for clip in clips])
            self._asset(FLIP_BOOKS, f"{name}.prefab", {
                "name": name, "components": [actor],
                "children": [self._action(figure, clip) for clip in dict.fromkeys(clips)]})
        return name

    def _material(self, name, **properties):
        self._asset(FLIP_BOOKS, f"{name}.mat", {"shader": "Side", "properties": properties})

    def _action(self, figure, clip):
        facings = [{"animation": str(drawn), "angle": angle, "flipX": angle != drawn} for angle,
                   drawn in FACINGS.items()]
        return {"name": f"action_{clip}", "components": [component("SpriteAction", directions=facings)],
                "children": [{"name": str(angle), "components": [self._sequence(figure, clip, angle)]}
                             for angle in dict.fromkeys(FACINGS.values())]}

    def _sequence(self, figure, name, angle):
        clip, count = figure.clips[name], FRAMES[name]
        steps = count if clip.loop else count - 1  # a loop's end is its start
        frames = []
        for n in range(count):
            # Whatever begins or ends at rest shows the first frame of "idle" there.
            is_at_rest = not clip.loop and (n == 0 or n == steps and name != "dead")
            sprite = f"{figure.name}_idle_{angle}_0" if is_at_rest else f"{figure.name}_{name}_{angle}_{n}"
            if not is_at_rest:
                self._frames[sprite] = self._shot([figure], name, n / steps, yaw=angle + 90, pitch=30)
            frames.append({"time": round(clip.seconds * n / steps, 4), "sprite": f"{SHEET}/{sprite}"})
        return component("SpriteAnimation", loop=clip.loop, fps=round(steps / clip.seconds, 3), frames=frames)

    def finish(self):
        """Writes the sprites' descriptions, and returns the file with the painter's orders."""
        for atlas, sprites in self._atlases.items():
            _write(self._content / "sprites" / f"{atlas}.json", {"sprites": sprites})
        assets = self._content / FLIP_BOOKS
        return _write(self._scratch / "orders.json", {"pictures": self._pictures, "sheet": {
            "picture": str(assets / f"{SHEET}_picture.png"), "atlas": str(assets / f"{SHEET}.atlas"),
            "pixelsPerUnit": SHEET_PIXELS_PER_UNIT, "frames": self._frames}})

    def _asset(self, bundle, name, content):
        return _write(self._content / bundle / name, content)


def _framed(picture, size, backdrop, is_round):
    """The layers of a sprite that shows a picture before a glow."""
    shape = {"ellipse": [1, 1, size - 2, size - 2]} if is_round else {"radius": size * .12}
    glow = {"ellipse": [size * .08, size * .12, size * .84, size * .84], "fill": "#FFFFFF55",
            "soft": size * .4}
    return [{**shape, "fill": BACKDROPS[backdrop]}, {**glow, "inside": True},
            {"picture": picture, "inside": True}]


def _write(path, content):
    if path.exists():
        raise ValueError(f"{path.name} is made twice")
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(content if isinstance(content, bytes) else json.dumps(content).encode())
    return path
