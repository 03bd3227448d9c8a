// Finds out what lies in what.
#include "framework/ui/look/template_item.h"

#include <algorithm>

#include "framework/ui/look/object_name.h"
#include "framework/ui/look/window_look.h"

namespace Brimwork {

namespace {

using Items = TemplateItems;

// Turns the flat list of a class's fields into a tree of items. Fields that go to one object are
// merged first, then each item gets the index of its holder in a list that runs parallel to the
// items, with Top for those that lie directly in the window. Circles among the holders are cut
// before the tree is built, because the recursion that moves items into their holders would never
// reach them. The items point to the fields of the description, so it has to outlive them.
constexpr int Top = -1;

template <class Test>
int PlaceOf(const Items& items, Test&& test) {
  const auto found = std::ranges::find_if(items, test);
  return found == items.end() ? Top : static_cast<int>(found - items.begin());
}

int PlaceOfName(const Items& items, std::string_view name) {
  return PlaceOf(items, [name](const TemplateItem& item) { return item.name == name; });
}

/// What is said first holds.
void AddHints(TemplateHints& hints, const TemplateHints& more) {
  // A text is taken over only while it is still empty, so the order of the fields decides.
  for (const auto text : {&TemplateHints::parent, &TemplateHints::sprite, &TemplateHints::text}) {
    if ((hints.*text).empty()) {
      hints.*text = more.*text;
    }
  }
  // For the flags the order doesn't matter: one field that sets a flag is enough.
  for (const auto flag : {&TemplateHints::startsInactive, &TemplateHints::hasChoices, &TemplateHints::isGrid,
                          &TemplateHints::isHorizontal}) {
    hints.*flag |= more.*flag;
  }
  if (hints.size == engine::Vector2(0)) {
    hints.size = more.size;
  }
  // The count belongs to the cell, so both come from the same field.
  if (hints.cell == nullptr) {
    hints.cell = more.cell;
    hints.cellsInGroup = more.cellsInGroup;
  }
}

/// One item for each object, though several fields may go to it.
Items OnePerObject(const ClassDescription& description) {
  // Only a part with a fixed height keeps its items from growing.
  const bool mayGrow = description.isWindow || description.size.y <= 0;
  Items items;
  items.reserve(description.fields.size());
  for (const FieldDescription& field : description.fields) {
    // Objects that already have their place get no item. The description has to know the name of
    // each field, as the result is used at once.
    if (description.Find(field.value.UniqueName)->isPlaced) {
      continue;
    }
    const WidgetRole role = RoleOf(field);
    const int place = PlaceOfName(items, field.value.UniqueName);
    if (place == Top) {
      items.push_back({field.value.UniqueName, role, {&field}, field.hints, mayGrow, {}});
      continue;
    }
    TemplateItem& same = items[static_cast<size_t>(place)];
    // A plain group gives way to whatever comes later, and a picture to a button: an Image field
    // followed by a Button field on one object makes a button. The field that decides the role
    // goes to the front, where Class() looks for the type of a part.
    const bool saysMore =
        same.role == WidgetRole::Group || (same.role == WidgetRole::Picture && role == WidgetRole::Button);
    same.fields.insert(saysMore ? same.fields.begin() : same.fields.end(), &field);
    same.role = saysMore ? role : same.role;
    AddHints(same.hints, field.hints);
  }
  return items;
}

// A bar takes only the text with its full name and "_value", under the same parent:
// "p_bar_hp_value" lies on "p_bar_hp". Buttons and toggles go by the stem, and only for texts that
// name no parent. Two empty stems would match by accident, so then the last words have to agree:
// "p_text_title" lies on "p_btn_title", but "p_text" doesn't lie on "p_btn".
bool LiesOn(const TemplateItem& text, const TemplateItem& control) {
  if (control.role == WidgetRole::Bar) {
    return text.hints.parent == control.hints.parent && text.name == control.name + "_value";
  }
  const bool hasCaption = control.role == WidgetRole::Button || control.role == WidgetRole::Toggle;
  const auto lastWord = [](const std::string& name) { return name.substr(name.rfind('_') + 1); };
  const std::string stem = StemOf(text.name);
  return hasCaption && text.hints.parent.empty() && stem == StemOf(control.name) &&
         (!stem.empty() || lastWord(text.name) == lastWord(control.name));
}

/// The item in which another one lies: for a text the control of its name, else the one that it names.
int HolderOf(const Items& items, const TemplateItem& item) {
  // The control goes first, even for a bar's text that names a parent; the bar itself then lies in
  // that parent. A parent that is no item gives Top.
  const int control = item.role == WidgetRole::Text
                          ? PlaceOf(items, [&item](const TemplateItem& other) { return LiesOn(item, other); })
                          : Top;
  return control != Top ? control : PlaceOfName(items, item.hints.parent);
}

/// The items that lie in one, each with its own.
Items Inside(Items& items, const std::vector<int>& holders, int holder) {
  Items inside;
  for (size_t i = 0; i < items.size(); ++i) {
    if (holders[i] == holder) {
      // Moving empties the item but not its index, and the search for its children needs only the
      // index. Each item has one holder, so it is moved once, and siblings keep the order of the
      // fields.
      inside.push_back(std::move(items[i]));
      inside.back().children = Inside(items, holders, static_cast<int>(i));
    }
  }
  return inside;
}

}  // namespace

TemplateItems CollectItems(const ClassDescription& description) {
  Items items = OnePerObject(description);
  // All holders are found before anything is moved, since the search compares names.
  std::vector<int> holders;
  for (const TemplateItem& item : items) {
    holders.push_back(HolderOf(items, item));
  }
  // Whoever lies in itself by a detour lies in the window.
  for (size_t i = 0; i < items.size(); ++i) {
    int at = holders[i];
    // A way up without a circle ends at Top within as many steps as there are items. If A lies in
    // B and B in A, the walk from A doesn't end, so A goes to Top; the walk from B then ends
    // there, and B stays in A.
    for (size_t steps = 0; at != Top && steps < items.size(); ++steps) {
      at = holders[static_cast<size_t>(at)];
    }
    holders[i] = at == Top ? holders[i] : Top;
  }
  return Inside(items, holders, Top);
}

// The first field with a localization wins over the hint.
std::string TemplateItem::LabelKey() const {
  for (const FieldDescription* field : fields) {
    if (field->localization) {
      return field->localization->LocalizationKey;
    }
  }
  return hints.text;
}

// Null also when the catalogue has no description of the cell's class.
const ClassDescription* TemplateItem::CellClass() const {
  return hints.cell ? WindowCatalogue::Find(*hints.cell) : nullptr;
}

bool TemplateItem::IsWide() const {
  switch (role) {
    case WidgetRole::Table:
    case WidgetRole::List:
    case WidgetRole::Scroll:
    case WidgetRole::Tabs:
      return true;
    case WidgetRole::Part:
      // A part without a width of its own counts as wide.
      return Class().size.x <= 0 || Class().size.x > WindowLook::ColumnWidth;
    case WidgetRole::Group:
      // Depends on the children, so the answer for a group holds only once the tree is built.
      return !children.empty();
    default:
      return false;
  }
}

}  // namespace Brimwork
