// Many sprites in one picture, so that a whole window can be drawn at once.
//
// An .atlas file: {"texture": "skin_picture", "sprites": {"sp_panel": {"rect": [x, y, width, height],
// "border": [left, bottom, right, top], "pivot": [0.5, 0.5], "pixelsPerUnit": 100}}}. Only "rect" must be
// there.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/render/sprite.h"

class Json;

namespace engine {

class SpriteAtlas : public Asset {
 public:
  SpriteAtlas(const Json& description, std::shared_ptr<Texture> texture);

  std::shared_ptr<Sprite> Find(std::string_view name) const;
  /// A sprite of any atlas that is in use; the built-in "skin" and "icons" always are.
  static std::shared_ptr<Sprite> FindLoaded(std::string_view name);
  const std::vector<std::shared_ptr<Sprite>>& Sprites() const { return _sprites; }

 private:
  std::vector<std::shared_ptr<Sprite>> _sprites;
};

}  // namespace engine
