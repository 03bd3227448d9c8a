"""The paints that many figures share."""
from kit import Paint, linear

WHITE, IVORY, INK = "#ffffff", "#fff3d6", "#241c1c"
WOOD, DARK_WOOD, LEATHER, DARK_LEATHER = "#a8713c", "#6b4424", "#94582c", "#54361f"
IRON, FIRE, TONGUE = "#4c535e", "#ffb02e", "#d8584f"
STEEL = "#b4c2d4"  # the dye of "metal"
GOLD = Paint("gilt", linear("#ffc63a"))
FAIR, TANNED, BROWN, DARK = "#ffd2ac", "#eeb183", "#c4865a", "#8d5a3a"  # skins
