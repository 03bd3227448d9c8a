// Tells widgets apart by the classes that their components derive from.
#include "framework/ui/look/widget_role.h"

#include "engine/ui/widgets.h"
#include "framework/ui/look/object_name.h"
#include "framework/ui/scrolling_table.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_list.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

namespace {

// Finds a widget's role by making a sample of the field's component type and testing what it can
// be cast to, so derived classes count as their base. RoleOf settles the name prefix, lists and
// described parts first and leaves the plain widgets to RoleOfWidget, which uses the object's name
// to tell close buttons, bars, lines and backdrops apart. The first test that fits decides, so
// their order matters.
template <class T>
bool Is(const engine::Component* sample) {
  return dynamic_cast<const T*>(sample) != nullptr;
}

WidgetRole RoleOfPicture(std::string_view name) {
  // Goes before the backdrops: "p_img_bg_line" is a line.
  if (HasWord(name, {"line", "divider", "dividing"})) {
    return WidgetRole::Line;
  }
  return HasWord(name, {"bg", "back", "background", "mask"}) ? WidgetRole::Backdrop : WidgetRole::Picture;
}

WidgetRole RoleOfWidget(const engine::Component* sample, const FieldDescription& field) {
  const std::string& name = field.value.UniqueName;
  if (Is<engine::Text>(sample)) {
    return WidgetRole::Text;
  }
  if (Is<engine::Button>(sample)) {
    return HasWord(name, {"close"}) ? WidgetRole::Close : WidgetRole::Button;
  }
  if (Is<engine::Toggle>(sample)) {
    return WidgetRole::Toggle;
  }
  if (Is<engine::Slider>(sample)) {
    // A slider that reports to code stays a slider, whatever its name.
    return field.callbacks.empty() && HasWord(name, {"progress", "bar"}) ? WidgetRole::Bar
                                                                         : WidgetRole::Slider;
  }
  if (Is<engine::InputField>(sample)) {
    return WidgetRole::Input;
  }
  if (Is<engine::ScrollView>(sample)) {
    return WidgetRole::Scroll;
  }
  // Components of other types become groups.
  return Is<engine::Image>(sample) || Is<engine::RawImage>(sample) ? RoleOfPicture(name) : WidgetRole::Group;
}

}  // namespace

WidgetRole RoleOf(const FieldDescription& field) {
  // This prefix decides alone, whatever the field's type.
  if (field.value.UniqueName.starts_with("p_comp_btn_")) {
    return WidgetRole::Close;
  }
  const engine::ComponentType* type = field.kind->component();
  // An abstract type can't be made into a sample.
  if (type == nullptr || type->IsAbstract()) {
    return WidgetRole::Group;
  }
  const auto sample = type->Create();
  if (Is<ScrollingTable>(sample.get())) {
    return WidgetRole::Table;
  }
  if (Is<UIList>(sample.get())) {
    return WidgetRole::List;
  }
  if (Is<ToggleButtonList>(sample.get())) {
    return WidgetRole::Tabs;
  }
  // Asked after the lists, so a list with a description stays a list, but before the widgets, so a
  // button class with a description is a part.
  return WindowCatalogue::Find(*field.kind->type) ? WidgetRole::Part : RoleOfWidget(sample.get(), field);
}

}  // namespace Brimwork
