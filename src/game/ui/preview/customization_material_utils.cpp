// Which renderer gets which colour.
#include "game/ui/preview/customization_material_utils.h"

#include "util/skeleton/share_skeleton.h"

namespace {

/// From the last "_" on; empty when nothing stands before it.
std::string_view ColorGroupOf(std::string_view name) {
  // "body_up_skin" gives "_skin". A name such as "_skin", with its last underscore at the front,
  // has no group.
  const size_t start = name.rfind('_');
  return start == std::string_view::npos || start == 0 ? std::string_view() : name.substr(start);
}

void Recolor(engine::SceneRenderer& renderer, engine::Color bytes) {
  const std::shared_ptr<engine::Material> material = renderer.SharedMaterial();
  for (const char* property : {"_Color", "_TintColor"}) {
    if (material && material->Has(property)) {
      // Channels are scaled to 0 to 1, so 255 becomes 1, while alpha stays that of the shared
      // material. The first property found is the one coloured; the other is left alone.
      renderer.OwnMaterial().SetColor(property,
                                      (bytes * (1 / 255.f)).WithAlpha(material->GetColor(property).a));
      return;
    }
  }
}

}  // namespace

void CustomizationMaterialUtils::ReplaceColor(engine::SceneObject& part, const Colors& colors) {
  const auto* customization = part.Get<CharacterCustomization>();
  const std::string dummyPoint = customization ? customization->dummyPoint : "";
  for (engine::SceneRenderer* renderer : part.GetAllInChildren<engine::SceneRenderer>(true)) {
    const std::string_view key = dummyPoint.empty() ? ColorGroupOf(renderer->Object().Name()) : dummyPoint;
    // A renderer whose key has no entry keeps its colour. The test for an empty key stops an entry
    // under "" from colouring renderers without a group.
    if (const auto color = colors.find(key); color != colors.end() && !key.empty()) {
      Recolor(*renderer, color->second);
    }
  }
}
