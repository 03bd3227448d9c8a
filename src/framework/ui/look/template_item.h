// The named objects of a class as a tree: what lies in what, before anything has a place.
#pragma once

#include <string>
#include <vector>

#include "framework/ui/look/widget_role.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

/// A widget on its way into the layout.
struct TemplateItem {
  std::string name;
  WidgetRole role;
  /// All fields that go to the object; the first one says most about it.
  std::vector<const FieldDescription*> fields;
  TemplateHints hints;  // of them all
  bool mayGrow;         // what it lies in gets as high as it needs
  std::vector<TemplateItem> children;

  /// The key of the text that it shows from the start; empty when there is none.
  std::string LabelKey() const;
  /// The description of a part.
  const ClassDescription& Class() const { return *WindowCatalogue::Find(*fields.front()->kind->type); }
  /// The description of a list's cells; null when it has none.
  const ClassDescription* CellClass() const;
  /// Whether it holds so much that it needs a row for itself.
  bool IsWide() const;
};

using TemplateItems = std::vector<TemplateItem>;

/// Sorts the fields of a class into a tree: fields on one object, objects inside others, texts on the buttons
/// and bars of their name.
TemplateItems CollectItems(const ClassDescription& description);

}  // namespace Brimwork
