// Sprites of window parts.
#include "game/ui/sprite_helper.h"

#include "engine/assets/find_asset.h"
#include "engine/render/sprite.h"
#include "engine/ui/image.h"
#include "util/ui/brim_gui_utils.h"

void ShowSprite(const Ref<engine::Image>& image, std::string_view name) {
  if (!image) {
    return;
  }
  auto sprite = engine::FindAsset<engine::Sprite>(name);
  image->SetSprite(sprite ? std::move(sprite) : engine::FindAsset<engine::Sprite>("sp_icon_missing"));
}

void ReleaseSprite(const Ref<engine::Image>& image) {
  if (image) {
    image->SetSprite(nullptr);
  }
}

void ShowOrHideSprite(const Ref<engine::Image>& image, std::string_view name) {
  BrimUtils::SetVisible(image, !name.empty());
  if (!name.empty()) {
    ShowSprite(image, name);
  }
}
