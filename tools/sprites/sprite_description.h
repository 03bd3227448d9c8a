// Reads the descriptions of sprites, and draws them.
//
// A file of content/sprites describes one atlas:
//   {"size": 128,
//    "colors": {"gold": "#F2B544"},
//    "styles": {"button": [{"radius": 14, "fill": ["$light", "$dark"]}, ...]},
//    "sprites": {
//      "sp_icon_diamond": "gem",                                                     // one of the pictures
//      "sp_btn_yellow": {"use": "button", "light": "gold", "dark": "#D98A1F", "size": [64, 60], "border": [20, 20, 20, 20]},
//      "sp_tower": {"layers": [{"ellipse": [20, 8, 88, 24], "fill": "#0005", "soft": 12}, {"picture": "tower"}]}}}
// With "single": true every sprite becomes a picture file of its own, as grounds that repeat must be.
// Layers are drawn in their order. "$name" in a style is filled in by the sprite that uses it.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "engine/render/sprite.h"

struct DrawnSprite {
  std::string name;
  std::shared_ptr<engine::Texture> picture;
  Json details = Json::Object();  // border and pivot, as atlas files have them
};

/// The pictures that sprites are made from, each read once.
class Pictures {
 public:
  explicit Pictures(std::filesystem::path folder) : _folder(std::move(folder)) {}
  std::shared_ptr<engine::Texture> Get(const std::string& name);

 private:
  std::filesystem::path _folder;
  std::map<std::string, std::shared_ptr<engine::Texture>> _pictures;
};

/// All sprites of one description. Throws std::runtime_error that names what is wrong.
std::vector<DrawnSprite> DrawSprites(const Json& description, Pictures& pictures);
