// Merges template trees by the names of their objects.
#include "framework/ui/window_overlay.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <vector>

#include "engine/assets/asset_kind.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/find_asset.h"
#include "framework/ui/template_tree.h"
#include "framework/ui/window_description.h"

namespace Brimwork {
namespace {

const engine::AssetKind overlays({".window"},
                                 [](const engine::AssetFile& file) -> std::shared_ptr<engine::Asset> {
                                   std::string problem;
                                   Json tree = Json::Parse(file.bytes, &problem);
                                   if (!tree.IsObject()) {
                                     throw std::runtime_error("no window file: " + problem);
                                   }
                                   return std::make_shared<WindowOverlay>(std::move(tree));
                                 });

/// Takes the object of that name out of a tree.
std::optional<Json> TakeOut(Json& tree, std::string_view name) {
  Json* children = tree.Find("children");
  for (size_t i = 0; children != nullptr && i < children->Size(); ++i) {
    Json& child = children->Items()[i];
    if (child["name"].Text() == name) {
      Json found = std::move(child);
      children->RemoveAt(i);
      return found;
    }
    if (std::optional<Json> found = TakeOut(child, name)) {
      return found;
    }
  }
  return std::nullopt;
}

void MergeComponents(Json& object, const Json& changes) {
  for (const Json& change : changes.Items()) {
    const std::string type = change["type"].AsText();
    Json* fields = TemplateTree::FieldsOf(object, type);
    if (fields == nullptr) {
      TemplateTree::AddComponent(object, type,
                                 change["fields"].IsObject() ? change["fields"] : Json::Object());
      continue;
    }
    for (const Json::Member& field : change["fields"].Members()) {
      fields->Set(field.Key(), field.value);
    }
  }
}

/// What places the children of an object.
void RemoveLayout(Json& object) {
  Json* components = object.Find("components");
  for (size_t i = components != nullptr ? components->Size() : 0; i-- > 0;) {
    if (components->Items()[i]["type"].Text().ends_with("LayoutGroup")) {
      components->RemoveAt(i);
    }
  }
}

/// An object whose whole content has rectangles here has no use for the default template's rows and columns.
bool PlacesItsChildren(const Json& changes) {
  const auto children = changes["children"].Items();
  const auto components = changes["components"].Items();
  return changes["only"].AsBool() &&
         std::any_of(children.begin(), children.end(), [](const Json& child) { return child.Has("rect"); }) &&
         std::none_of(components.begin(), components.end(), [](const Json& component) {
           return component["type"].Text().ends_with("LayoutGroup");
         });
}

class Merger {
 public:
  void Apply(Json& object, const Json& changes) {
    if (changes["free"].AsBool() || PlacesItsChildren(changes)) {
      RemoveLayout(object);
    }
    for (const Json::Member& member : changes.Members()) {
      if (member.Key() == "rect" && object["rect"].IsObject()) {
        MergeRect(*object.Find("rect"), member.value);
      } else if (member.Key() == "components") {
        MergeComponents(object, member.value);
      } else if (member.Key() != "children" && member.Key() != "only" && member.Key() != "free") {
        object.Set(member.Key(), member.value);
      }
    }
    _open.push_back(&object);
    std::vector<Json> placed;
    for (const Json& change : changes["children"].Items()) {
      const std::string_view name = change["name"].Text();
      std::optional<Json> child;
      for (size_t i = _open.size(); i > 0 && !child; --i) {
        child = TakeOut(*_open[i - 1], name);
      }
      Json made = child ? std::move(*child) : TemplateTree::Node(name);
      Apply(made, change);
      placed.push_back(std::move(made));
    }
    _open.pop_back();
    if (changes["only"].AsBool()) {
      object.Set("children", Json::Array());
    }
    for (Json& child : placed) {
      TemplateTree::AddChild(object, std::move(child));
    }
  }

 private:
  /// A place that is given replaces the offsets of the default layout, and the other way round.
  static void MergeRect(Json& rect, const Json& changes) {
    if (changes.Has("offsets")) {
      rect.Remove("size");
      rect.Remove("position");
    } else if (changes.Has("size") || changes.Has("position")) {
      rect.Remove("offsets");
    }
    for (const Json::Member& member : changes.Members()) {
      rect.Set(member.Key(), member.value);
    }
  }

  std::vector<Json*>
      _open;  // the root, and down to the object at hand: each is out of the tree while it changes
};

bool Holds(const Json& tree, std::string_view name) {
  if (tree["name"].Text() == name) {
    return true;
  }
  for (const Json& child : tree["children"].Items()) {
    if (Holds(child, name)) {
      return true;
    }
  }
  return false;
}

}  // namespace

Json Merge(Json tree, const Json& changes) {
  Merger().Apply(tree, changes);
  return tree;
}

Json Refined(Json tree, const ClassDescription& description) {
  auto overlay = engine::FindAsset<WindowOverlay>(description.name);
  if (!overlay && !description.prefabPath.empty()) {
    overlay = engine::FindAsset<WindowOverlay>(engine::FileNameOf(description.prefabPath));
  }
  if (!overlay) {
    return tree;
  }
  Json refined = Merge(tree, overlay->tree);
  // What "only" has dropped and a field needs comes back, out of sight.
  for (const FieldDescription& field : description.fields) {
    if (!Holds(refined, field.value.UniqueName)) {
      if (std::optional<Json> lost = TakeOut(tree, field.value.UniqueName)) {
        lost->Set("active", false);
        TemplateTree::AddChild(refined, std::move(*lost));
      }
    }
  }
  return refined;
}

}  // namespace Brimwork
