// Finds out what lies in what.
#include "framework/ui/template_item.h"

#include <algorithm>
#include <string>

#include "framework/ui/window_description.h"

namespace Brimwork {
namespace {

using Items = std::vector<TemplateItem>;

constexpr int kTop = -1;

int PlaceOf(const Items& items, std::string_view uniqueName) {
  const auto found = std::find_if(items.begin(), items.end(), [uniqueName](const TemplateItem& item) {
    return item.field->value.UniqueName == uniqueName;
  });
  return found == items.end() ? kTop : static_cast<int>(found - items.begin());
}

/// One item for each object, though several fields may go to it.
Items OnePerObject(const ClassDescription& description) {
  Items items;
  for (const FieldDescription& field : description.fields) {
    const WidgetRole role = RoleOf(field);
    const int place = PlaceOf(items, field.value.UniqueName);
    if (place == kTop) {
      items.push_back({&field, role, {}, {}});
      continue;
    }
    TemplateItem& same = items[static_cast<size_t>(place)];
    same.others.push_back(&field);
    // The field that says more about the object is the leading one.
    if (same.role == WidgetRole::Group || (role == WidgetRole::Button && same.role == WidgetRole::Picture)) {
      std::swap(same.field, same.others.back());
      same.role = role;
    }
  }
  return items;
}

/// The item in which another one lies: the one that it names, or for a text the button or toggle of its name.
int HolderOf(const Items& items, const TemplateItem& item) {
  if (!item.field->hints.parent.empty() || item.role != WidgetRole::Text) {
    return PlaceOf(items, item.field->hints.parent);
  }
  const std::string stem = StemOf(item.field->value.UniqueName);
  for (size_t i = 0; i < items.size() && !stem.empty(); ++i) {
    const bool isControl = items[i].role == WidgetRole::Button || items[i].role == WidgetRole::Toggle;
    if (isControl && StemOf(items[i].field->value.UniqueName) == stem) {
      return static_cast<int>(i);
    }
  }
  return kTop;
}

/// The items that lie in one, each with its own.
Items Inside(const Items& items, const std::vector<int>& holders, int holder) {
  Items inside;
  for (size_t i = 0; i < items.size(); ++i) {
    if (holders[i] == holder) {
      inside.push_back(items[i]);
      inside.back().children = Inside(items, holders, static_cast<int>(i));
    }
  }
  return inside;
}

}  // namespace

std::vector<TemplateItem> CollectItems(const ClassDescription& description) {
  const Items items = OnePerObject(description);
  std::vector<int> holders;
  for (const TemplateItem& item : items) {
    holders.push_back(HolderOf(items, item));
  }
  // Whoever lies in itself by a detour lies in the window.
  for (size_t i = 0; i < items.size(); ++i) {
    int at = holders[i];
    for (size_t steps = 0; at != kTop && steps < items.size(); ++steps) {
      at = holders[static_cast<size_t>(at)];
    }
    holders[i] = at == kTop ? holders[i] : kTop;
  }
  return Inside(items, holders, kTop);
}

bool IsWide(const TemplateItem& item) {
  switch (item.role) {
    case WidgetRole::Table:
    case WidgetRole::List:
    case WidgetRole::Scroll:
    case WidgetRole::Tabs:
      return true;
    case WidgetRole::Part: {
      const float width = WindowCatalogue::Find(*item.field->kind->type)->size.x;
      return width <= 0 || width > MostSmallPart;
    }
    case WidgetRole::Group:
      return !item.children.empty();
    default:
      return false;
  }
}

}  // namespace Brimwork
