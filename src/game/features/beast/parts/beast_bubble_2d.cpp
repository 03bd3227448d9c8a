// Loads the picture of a beast's bubble.
#include "game/features/beast/parts/beast_bubble_2d.h"

#include "data/config/beast.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/sprites/sprite_manager.h"

// Puts the ImageChip picture of a beast, found by its text id, on the bubble's mesh.
REGISTER_COMPONENT(BeastBubble2D);

void BeastBubble2D::Describe(engine::ComponentDescription<BeastBubble2D>& type) {
  type.Field("_image", &BeastBubble2D::_image);
}

void BeastBubble2D::SetData(const std::string& id) {
  // For an unknown beast the name is empty, and sp_icon_missing is passed along as the fallback.
  SpriteManager::Instance().LoadSprite(GetIconSpriteName(id), *_image, "sp_icon_missing");
}

std::string BeastBubble2D::GetIconSpriteName(const std::string& id) {
  const BeastConfigCell* beast = ConfigRefer::BeastConfig().Find(id);
  return beast ? beast->ImageChip : "";
}
