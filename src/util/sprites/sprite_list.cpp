// The lists of atlas templates.
#include "util/sprites/sprite_list.h"

// Registers the two list components of atlas templates and answers lookups by sprite name from an
// index.
REGISTER_COMPONENT(SpriteList);
REGISTER_COMPONENT(SpriteNameMap);

void SpriteList::Describe(engine::ComponentDescription<SpriteList>& type) {
  type.Field("allSprites", &SpriteList::allSprites);
}

void SpriteNameMap::Describe(engine::ComponentDescription<SpriteNameMap>& type) {
  type.Field("allSprites", &SpriteNameMap::allSprites);
}

std::shared_ptr<engine::Sprite> SpriteList::GetSprite(const std::string& name) const {
  // Once filled, the index is not rebuilt, so later changes to allSprites are not seen by lookups.
  if (dicSprites.empty()) {
    for (const NameSpritePair& pair : allSprites) {
      dicSprites.emplace(pair.spriteName, pair.sprite);
    }
  }
  const auto found = dicSprites.find(name);
  return found != dicSprites.end() ? found->second : nullptr;
}
