// A place and things for sample tips.
#include "game/ui/tips/tips_samples.h"

#include "data/config/items.h"
#include "framework/ui/ui_manager.h"

// Supplies sample tips with a place and an item: a new rectangle on the Hud layer with each call,
// and the id of the first table row of a type.
engine::RectTransform* TipsSamples::Target() {
  auto* layer = UIManager::Instance().GetRootForType(UIMediatorType::Hud);
  engine::RectTransform* target = engine::RectOf(engine::SceneObject::CreateRect("touched", layer));
  target->SetAnchoredPosition({-260, 220});
  return target;
}

int32_t TipsSamples::ItemOfType(std::string_view type) {
  const auto* item =
      ConfigRefer::ItemlistConfig().First([type](const auto& row) { return row.Type == type; });
  return item ? item->InternalId : 0;
}
