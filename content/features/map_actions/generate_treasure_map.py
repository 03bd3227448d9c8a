"""Draws the picture behind treasure maps: a stretch of land on old paper. Every map shows another part of
it."""
import random

WIDTH, HEIGHT = 720, 440
LAND = {"model_map_mountain": 110, "model_map_hill": 80, "model_map_firs": 64, "model_map_oaks": 60,
        "model_map_lake": 120,
        "model_map_village": 70, "model_map_stones": 44, "model_map_grove": 60}


def generate(out):
    chance = random.Random(7)
    layers = [{"fill": ["#F0DDB0", "#DCC088"]}]
    for _ in range(26):  # stains
        size = chance.randint(40, 170)
        layers.append({"ellipse": [chance.randint(-40, WIDTH), chance.randint(-40, HEIGHT), size,
                                   round(size * 0.7)],
                       "fill": "#A8743018", "soft": 20})
    for row in range(5):
        for column in range(8):
            model, size = chance.choice(list(LAND.items()))
            layers.append({"picture": model, "box": [column * 92 + chance.randint(-14, 14), HEIGHT - 100
                                                     - row * 88 + chance.randint(-12, 12), size, size]})
    layers.append({"fill": "#C8963C50"})  # the ink has faded
    cross = [{"polygon": [14, 22, 22, 14, 82, 74, 74, 82], "fill": "#B82818", "radius": 3},
             {"polygon": [14, 74, 74, 14, 82, 22, 22, 82], "fill": "#B82818", "radius": 3}]
    edge = {"size": 32, "border": [10, 10, 10, 10], "layers": [{"inset": 0, "fill": "#5A3219", "stroke": 3}]}
    out.sprites("treasure", {"sprites": {"sp_treasure_map": {"size": [WIDTH, HEIGHT], "layers": layers},
                                         "sp_treasure_cross": {"size": 96, "layers": cross},
                                         "sp_treasure_edge": edge}})
