// What all windows share.
#include "framework/ui/ui_mediator.h"

#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "framework/core/n_logger.h"
#include "framework/ui/base_component.h"
#include "framework/ui/ui_manager.h"

namespace Brimwork {

// Gives windows a name to register under, keeps their canvas sorting on its own and offers small
// helpers that lead back to the manager.
std::string UIMediator::Name() const {
  return TypeNameOf(*this) + std::to_string(RuntimeId);
}

void UIMediator::OnFrame() {
  // Id 0 means the window hasn't been handed to a life circle yet; without a reserved canvas
  // PlaceWindow has removed the canvas.
  if (RuntimeId == 0 || !Property.ReserveCanvas()) {
    return;
  }
  engine::Canvas* canvas = CachedCanvas();
  if (canvas != nullptr && !canvas->OverrideSorting()) {
    canvas->SetOverrideSorting(true);
  }
}

void UIMediator::ParseLocalization(std::string_view widget, std::string_view text) {
  const engine::Transform* place = GetTransformWithUniqueName(widget);
  if (place == nullptr) {
    NLogger::Warn("can not find localize widget!");
    return;
  }
  if (auto* component = place->Object().Get<engine::Text>()) {
    component->SetText(text);
  } else {
    NLogger::Warn("not a text");
  }
}

void UIMediator::CallBaseComponentsRelease() {
  for (BaseComponent* part : Object().GetAllInChildren<BaseComponent>(true)) {
    part->Release();
  }
}

engine::Canvas* UIMediator::CachedCanvas() {
  // Looked up again whenever the reference is empty, so a canvas added later is still found.
  if (!_cachedCanvas) {
    _cachedCanvas = Get<engine::Canvas>();
  }
  return _cachedCanvas.Get();
}

void UIMediator::CloseSelf() {
  UIManager::Instance().Close(RuntimeId, nullptr, true);
}

}  // namespace Brimwork
