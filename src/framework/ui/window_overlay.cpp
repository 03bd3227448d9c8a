// Merges template trees by the names of their objects.
#include "framework/ui/window_overlay.h"

#include <algorithm>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset_kind.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/find_asset.h"
#include "framework/ui/look/template_tree.h"
#include "framework/ui/shrink_text.h"
#include "framework/ui/window_description.h"

namespace Brimwork {
namespace {

const engine::AssetKind overlays({".window"},
                                 [](const engine::AssetFile& file) -> std::shared_ptr<engine::Asset> {
                                   return std::make_shared<WindowOverlay>(engine::ReadJson(file));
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
    if (const std::string color = change["fields"]["color"].AsText();
        type == "ShrinkText" && color.starts_with('#')) {
      // Light letters lie on something dark, and stay as they are.
      fields->Set("onPaper", ShrinkText::HexToColor(color.substr(1)).Grayscale() <= 0.6f);
    }
  }
}

/// Removes the components whose class names end that way.
void RemoveComponents(Json& object, std::string_view ending) {
  Json* components = object.Find("components");
  for (size_t i = components != nullptr ? components->Size() : 0; i-- > 0;) {
    if (components->Items()[i]["type"].Text().ends_with(ending)) {
      components->RemoveAt(i);
    }
  }
}

bool GivesChildrenPlaces(const Json& changes) {
  return std::ranges::any_of(changes["children"].Items(),
                             [](const Json& child) { return child.Has("rect"); });
}

/// An object whose whole content has rectangles here has no use for the description's rows and columns.
bool PlacesItsChildren(const Json& changes) {
  return changes["only"].AsBool() && GivesChildrenPlaces(changes) &&
         std::ranges::none_of(changes["components"].Items(), [](const Json& component) {
           return component["type"].Text().ends_with("LayoutGroup");
         });
}

/// Takes away what would place or size the object and its children otherwise than the author has said.
void DropDefaultLayout(Json& object, const Json& changes) {
  if (changes["free"].AsBool() || PlacesItsChildren(changes)) {
    RemoveComponents(object, "LayoutGroup");
  }
  if (changes.Has("rect") || GivesChildrenPlaces(changes)) {
    RemoveComponents(object, "FittedPanel");
  }
  RemoveComponents(object, "ScrolledContent");  // it only works in the view that it was made for
  Json* wishes = object.Has("components") ? TemplateTree::FieldsOf(object, "LayoutElement") : nullptr;
  if (wishes != nullptr && std::ranges::any_of(changes["components"].Items(), [](const Json& component) {
        return component["type"].Text() == "LayoutElement";
      })) {
    wishes->Remove("layoutPriority");  // authored wishes are exact
  }
}

class Merger {
 public:
  void Apply(Json& object, const Json& changes) {
    DropDefaultLayout(object, changes);
    for (const Json::Member& member : changes.Members()) {
      if (member.Key() == "rect" && object["rect"].IsObject()) {
        MergeRect(*object.Find("rect"), member.value);
      } else if (member.Key() == "components") {
        MergeComponents(object, member.value);
      } else if (member.Key() != "children" && member.Key() != "only" && member.Key() != "free") {
        object.Set(member.Key(), member.value);
      }
    }
    Json placed = TemplateTree::Node("");
    _open.push_back({&object, &placed});
    for (const Json& change : changes["children"].Items()) {
      Json child = Take(change["name"].Text());
      Apply(child, change);
      TemplateTree::AddChild(placed, std::move(child));
    }
    _open.pop_back();
    if (changes["only"].AsBool()) {
      for (Json& dropped : object.Find("children")->Items()) {
        TemplateTree::AddChild(_dropped, std::move(dropped));
      }
      object.Set("children", Json::Array());
    }
    for (Json& child : placed.Find("children")->Items()) {
      TemplateTree::AddChild(object, std::move(child));
    }
  }

 private:
  /// An object that is out of the tree while it changes.
  struct Open {
    Json* object;
    Json* placed;  // holds those of its children that are finished
  };

  /// The nearest object of that name, or a new one.
  Json Take(std::string_view name) {
    for (auto open = _open.rbegin(); open != _open.rend(); ++open) {
      if (std::optional<Json> found = TakeOut(*open->object, name)) {
        return std::move(*found);
      }
    }
    if (!name.starts_with("p_")) {
      return TemplateTree::Node(name);  // only names that code knows are unique
    }
    // It may have lain in an object that is finished, as a caption lies on its button.
    for (Json& sibling : _open.back().placed->Find("children")->Items()) {
      if (std::optional<Json> found = TakeOut(sibling, name)) {
        return std::move(*found);
      }
    }
    return TakeOut(_dropped, name).value_or(TemplateTree::Node(name));
  }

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

  std::vector<Open> _open;                 // the root, and down to the object at hand
  Json _dropped = TemplateTree::Node("");  // holds what "only" has taken away
};

using OverlaysByClass = std::unordered_map<const ClassDescription*, std::shared_ptr<WindowOverlay>>;

/// Those that have been asked for, also where there was none: a part's is asked for wherever the part is
/// made.
OverlaysByClass& KnownOverlays() {
  static OverlaysByClass overlays;
  return overlays;
}

std::shared_ptr<WindowOverlay> FindOverlay(const ClassDescription& description) {
  const auto [place, isNew] = KnownOverlays().try_emplace(&description);
  if (isNew) {
    place->second = engine::FindAsset<WindowOverlay>(description.name);
    if (!place->second && !description.prefabPath.empty()) {
      place->second = engine::FindAsset<WindowOverlay>(engine::FileNameOf(description.prefabPath));
    }
  }
  return place->second;
}

bool HasNodeNamed(const Json& tree, std::string_view name) {
  if (tree["name"].Text() == name) {
    return true;
  }
  for (const Json& child : tree["children"].Items()) {
    if (HasNodeNamed(child, name)) {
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
  const std::shared_ptr<WindowOverlay> overlay = FindOverlay(description);
  if (!overlay) {
    return tree;
  }
  Json refined = Merge(tree, overlay->tree);
  // What "only" has dropped and a field needs comes back, out of sight.
  for (const FieldDescription& field : description.fields) {
    if (!HasNodeNamed(refined, field.value.UniqueName)) {
      if (std::optional<Json> lost = TakeOut(tree, field.value.UniqueName)) {
        lost->Set("active", false);
        TemplateTree::AddChild(refined, std::move(*lost));
      }
    }
  }
  return refined;
}

void ForgetOverlays() {
  KnownOverlays().clear();
}

}  // namespace Brimwork
