// What atlas templates carry: their sprites by name, and the map that tells which atlas holds which sprite.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/scene/component_type.h"
#include "framework/core/brim_behaviour.h"

struct NameSpritePair {
  std::string spriteName;
  std::shared_ptr<engine::Sprite> sprite;

  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("spriteName", &NameSpritePair::spriteName),
                      engine::RecordField("sprite", &NameSpritePair::sprite));
  }
};

struct SpriteNameKeyValue {
  std::string spriteName;
  std::string prefabPath;  // asset name of the atlas template

  static constexpr auto Fields() {
    return std::tuple(engine::RecordField("spriteName", &SpriteNameKeyValue::spriteName),
                      engine::RecordField("prefabPath", &SpriteNameKeyValue::prefabPath));
  }
};

class SpriteList : public BrimBehaviour {
 public:
  std::vector<NameSpritePair> allSprites;

  /// None for a name that the atlas lacks. Of several sprites with one name the first counts.
  std::shared_ptr<engine::Sprite> GetSprite(const std::string& name) const;

  void Release() override {}
  static void Describe(engine::ComponentDescription<SpriteList>& type);

 private:
  mutable std::unordered_map<std::string, std::shared_ptr<engine::Sprite>>
      dicSprites;  // made at the first lookup
};

class SpriteNameMap : public BrimBehaviour {
 public:
  std::vector<SpriteNameKeyValue> allSprites;

  void Release() override {}
  static void Describe(engine::ComponentDescription<SpriteNameMap>& type);
};
