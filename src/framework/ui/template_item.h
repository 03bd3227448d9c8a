// The named objects of a class as a tree: what lies in what, before anything has a place.
#pragma once

#include <vector>

#include "framework/ui/default_widgets.h"

namespace Brimwork {

struct ClassDescription;

/// A widget on its way into the layout.
struct TemplateItem {
  const FieldDescription* field;
  WidgetRole role;
  std::vector<const FieldDescription*> others;  // more fields on the same object
  std::vector<TemplateItem> children;
};

/// Sorts the fields of a class into a tree: fields on one object, objects inside others, texts on the buttons
/// of their name.
std::vector<TemplateItem> CollectItems(const ClassDescription& description);

/// Parts up to that width stand in a row with others.
inline constexpr float MostSmallPart = 260;
/// Whether it needs a row for itself.
bool IsWide(const TemplateItem& item);

}  // namespace Brimwork
