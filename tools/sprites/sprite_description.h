// Reads the descriptions of sprites, and draws them.
//
// A file sprites/<atlas>.json of a content folder adds to that atlas:
//   {"size": 128,
//    "colors": {"gold": "#F2B544"},
//    "styles": {"button": [{"radius": 14, "fill": ["$light", "$dark"]}, ...]},
//    "sprites": {
//      "sp_icon_diamond": "💎",  // a character of the emoji font, or a picture's name
//      "sp_btn_yellow": {"use": "button", "light": "gold", "dark": "#D98A1F", "size": [64, 60],
//                        "border": [20, 20, 20, 20]},
//      "sp_tower": {"layers": [{"ellipse": [20, 8, 88, 24], "fill": "#0005", "soft": 12},
//                              {"picture": "tower"},
//                              {"text": "5m", "box": [6, 7, 100, 30], "fill": "#FFF"}]}}}
// With "single": true every sprite becomes a picture file of its own, as grounds that repeat must be.
// Layers are drawn in their order. "$name" in a style is filled in by the sprite that uses it.
//
// tools/content/sprites.py joins the files of one atlas: it writes out their defaults and short forms, and
// adds the atlas's "name" and the files of its "pictures".
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "picture.h"

struct DrawnSprite {
  std::string name;
  std::shared_ptr<const Picture> picture;  // shared by the sprites that are described alike
  Json details = Json::Object();           // border and pivot, as atlas files have them
};

/// All sprites of a joined description. Throws std::runtime_error that names what is wrong.
std::vector<DrawnSprite> DrawSprites(const Json& description);
