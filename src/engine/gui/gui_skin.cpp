// Reading skins.
#include "engine/gui/gui_skin.h"

#include "engine/assets/asset_kind.h"

namespace engine {
namespace {

// Anything but a list gives the caller's colour back.
Color ColorIn(const Json& list, const Color& otherwise) {
  const auto part = [&list](int index) { return static_cast<float>(list[index].AsDouble(1)); };
  return list.IsArray() ? Color(part(0), part(1), part(2), part(3)) : otherwise;
}

const AssetKind skins({".skin"}, [](const AssetFile& file) -> std::shared_ptr<Asset> {
  const Json description = ReadJson(file);
  std::vector<ToolGui::Options> styles;
  for (const Json& entry : description["customStyles"].Items()) {
    // The new style already holds the defaults of Options, and they serve as the fallback below:
    // an entry with only "color" keeps white text.
    ToolGui::Options& style = styles.emplace_back();
    style.color = ColorIn(entry["color"], style.color);
    style.textColor = ColorIn(entry["textColor"], style.textColor);
  }
  // customStyles is const in GuiSkin, so the list has to be complete before it is moved in.
  return std::make_shared<GuiSkin>(std::move(styles));
});

}  // namespace
}  // namespace engine
