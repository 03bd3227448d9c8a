// Sprites of window parts, through the sprite manager.
#include "game/ui/sprite_helper.h"

#include "engine/ui/image.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Loads and unloads the sprites of images through the one shared sprite manager, with null images
// skipped.
void ShowSprite(const Ref<engine::Image>& image, std::string_view name) {
  if (image) {
    SpriteManager::Instance().LoadSprite(std::string(name), *image, "sp_icon_missing");
  }
}

void ReleaseSprite(const Ref<engine::Image>& image) {
  if (image) {
    SpriteManager::Instance().UnLoadSprite(*image);
  }
}

void ShowOrHideSprite(const Ref<engine::Image>& image, std::string_view name) {
  // An empty name just hides the image; nothing is loaded or unloaded here.
  BrimUtils::SetVisible(image, !name.empty());
  if (!name.empty()) {
    ShowSprite(image, name);
  }
}
