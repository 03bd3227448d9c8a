// Fetches the sprite when the image awakes.
#include "framework/ui/look/named_sprite.h"

#include "engine/ui/image.h"
#include "util/sprites/sprite_manager.h"

namespace Brimwork {

// Hands the image on the same object to the SpriteManager on awaking, together with the described
// sprite name; without an image nothing is loaded.
REGISTER_COMPONENT(NamedSprite);

void NamedSprite::OnAwake() {
  if (auto* image = Get<engine::Image>()) {
    SpriteManager::Instance().LoadSprite(_sprite, image, "");
  }
}

void NamedSprite::Describe(engine::ComponentDescription<NamedSprite>& type) {
  type.Field("sprite", &NamedSprite::_sprite);
}

}  // namespace Brimwork
