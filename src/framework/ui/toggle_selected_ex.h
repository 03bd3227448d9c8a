// ToggleSelectedEx: a toggle whose label changes its colour. New windows use ToggleButtonList.
#pragma once

#include <string>
#include <string_view>

#include "base/delegate.h"
#include "engine/render/color.h"
#include "framework/ui/attribute_helper.h"

namespace Brimwork {

// Pairs a toggle with a label that has one colour for on and another for off. Both references are
// filled while binding; until then Value is false.
class ToggleSelectedEx : public AttributeHelper {
 public:
  using Self = ToggleSelectedEx;

  engine::Color selectedColor{1, 1, 1, 1};
  engine::Color normalColor{0.5f, 0.5f, 0.5f, 1};
  // A single delegate, not a Signal: assigning a listener replaces the one before.
  Delegate<void(ToggleSelectedEx&, bool)> OnValueChanged;

  bool Value() const;
  void SetValue(bool isOn);
  void SetText(std::string_view text);

  void Bind() override;
  static void Describe(WindowDescription<Self>& part);
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void ValueChanged(bool isOn);

  Ref<engine::Text> selectedText;
  Ref<engine::Toggle> toggle;
  // Holds a text only while there is no label to take it.
  std::string cacheText;
};

}  // namespace Brimwork
