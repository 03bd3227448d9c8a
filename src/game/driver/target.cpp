// Reads a path and searches the scene for it.
#include "game/driver/target.h"

#include <algorithm>

#include "engine/ui/widgets.h"
#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_mediator.h"
#include "game/driver/driver_failure.h"
#include "game/driver/screen_reading.h"
#include "util/localization/i18n.h"

namespace {

using SceneObjects = std::vector<engine::SceneObject*>;

// Walks depth first, so a parent stands before its children in the result. An inactive object ends
// its branch, as nothing below it can be active. The scope itself is tested too, which is how a
// root can be found by its name.
void CollectNamed(engine::SceneObject& object, const std::string& name, SceneObjects& found) {
  if (!object.ActiveInHierarchy()) {
    return;
  }
  const bool isMeant = ScreenReading::Matches(name, object.Name()) ||
                       (engine::RectOf(object) && ScreenReading::NameOf(object) == name);
  // Scopes can lie within each other, and then one object is reached twice; a double would shift
  // what a number such as #2 picks.
  if (isMeant && std::ranges::find(found, &object) == found.end()) {
    found.push_back(&object);
  }
  for (const auto& child : object.Place().Children()) {
    CollectNamed(*child, name, found);
  }
}

SceneObjects TextsSaying(const SceneObjects& scopes, const std::string& wanted) {
  SceneObjects found;
  for (const engine::SceneObject* scope : scopes) {
    for (const engine::Text* text : scope->GetAllInChildren<engine::Text>()) {
      if (Target::Says(ScreenReading::PlainText(*text), wanted) && ScreenReading::IsDrawn(*text)) {
        found.push_back(&text->Object());
      }
    }
  }
  return found;
}

/// The one candidate that lies nearest to a text in the tree; the search ends at the text's cell or window.
engine::SceneObject* NearestTo(const engine::SceneObject& text, const SceneObjects& candidates) {
  // Climbs from the text one parent at a time. The first level that is a candidate, or holds
  // exactly one, decides; two or more at the same level are ambiguous and give null.
  for (const engine::Transform* around = &text.Place(); around != nullptr; around = around->Parent()) {
    SceneObjects inside;
    for (engine::SceneObject* candidate : candidates) {
      if (&candidate->Place() == around) {
        return candidate;
      }
      if (candidate->Place().IsChildOf(*around)) {
        inside.push_back(candidate);
      }
    }
    if (!inside.empty()) {
      return inside.size() == 1 ? inside.front() : nullptr;
    }
    // Tested after the contents of the cell or window, so a candidate in the same row still
    // counts, but one in the next row is never reached.
    if (around->Get<TableViewCellBase>() || around->Get<UIMediator>()) {
      break;
    }
  }
  // What is left is a candidate around the cell or window itself, such as a panel that bears the
  // whole list.
  const auto bearer = std::ranges::find_if(candidates, [&text](const engine::SceneObject* candidate) {
    return text.Place().IsChildOf(candidate->Place());
  });
  return bearer != candidates.end() ? *bearer : nullptr;
}

void SortAsRead(SceneObjects& objects) {
  std::ranges::stable_sort(objects, {}, [](const engine::SceneObject* object) {
    // Heights are rounded so that a fraction of a pixel doesn't split a row: middles at (300,
    // 500.2) and (100, 499.8) both count as 500, and the one at 100 comes first. Things of the
    // scene all sort as (0, 0) and keep their order.
    const engine::Vector2 middle =
        ScreenReading::IsWidget(*object) ? ScreenReading::RectOnScreen(*object).Center() : engine::Vector2(0);
    return std::pair(-std::round(middle.y), middle.x);
  });
}

}  // namespace

Target::Target(std::string_view path) : _segments(1) {
  for (size_t at = 0; at < path.size(); ++at) {
    Segment& segment = _segments.back();
    if (path[at] == '/') {
      _segments.emplace_back();
    } else if (path[at] == '[') {
      // The text ends at the last ] before the next segment, or at the last one of the path: [Lv
      // [3]] gives "Lv [3]". A slash inside the brackets doesn't split the path, since the loop
      // goes on from the end.
      const size_t end = path.rfind(']', path.find("]/", at));  // a text may have brackets of its own
      if (end == std::string_view::npos || end < at) {
        throw DriverFailure(Format("the target {0} lacks a ]", path));
      }
      segment.text = path.substr(at + 1, end - at - 1);
      at = end;
    } else if (path[at] == '#') {
      // For #12 the number goes from 0 to 1 to 12. A # without digits leaves 0, which means all.
      for (; at + 1 < path.size() && path[at + 1] >= '0' && path[at + 1] <= '9'; ++at) {
        segment.number = segment.number * 10 + static_cast<size_t>(path[at + 1] - '0');
      }
    } else {
      segment.name += path[at];
    }
  }
}

bool Target::Says(const std::string& text, std::string_view wanted) {
  return ScreenReading::Matches(wanted, text) || Utils::I18N(wanted) == text;
}

std::vector<engine::SceneObject*> Target::Find() const {
  SceneObjects found;
  for (const auto& root : engine::SceneRoots()) {
    found.push_back(root.Get());
  }
  // The finds of one segment are the scopes of the next, so a segment that finds nothing leaves
  // the whole path empty.
  for (const Segment& segment : _segments) {
    found = FindIn(found, segment);
  }
  return found;
}

std::vector<engine::SceneObject*> Target::FindIn(const SceneObjects& scopes, const Segment& segment) {
  SceneObjects found;
  if (!segment.name.empty()) {
    for (engine::SceneObject* scope : scopes) {
      CollectNamed(*scope, segment.name, found);
    }
  }
  if (segment.text) {
    const SceneObjects named = std::exchange(found, {});
    for (engine::SceneObject* text : TextsSaying(scopes, *segment.text)) {
      engine::SceneObject* meant = segment.name.empty() ? text : NearestTo(*text, named);
      if (meant != nullptr && std::ranges::find(found, meant) == found.end()) {
        found.push_back(meant);
      }
    }
  }
  if (segment.number == 0) {
    return found;
  }
  SortAsRead(found);
  return segment.number <= found.size() ? SceneObjects{found[segment.number - 1]} : SceneObjects();
}
