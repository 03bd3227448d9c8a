// Keeps the label in step with the toggle.
#include "framework/ui/toggle_selected_ex.h"

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

// Bind finds the toggle and the label, colours the label for the current state and then listens,
// so that each later change recolours it and is passed on through OnValueChanged.
REGISTER_PART(ToggleSelectedEx);

void ToggleSelectedEx::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(selectedText), "p_text_tab_selected");
}

void ToggleSelectedEx::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("selectedColor", &Self::selectedColor);
  type.Field("normalColor", &Self::normalColor);
}

void ToggleSelectedEx::Bind() {
  if (initialized) {
    return;
  }
  AttributeHelper::Bind();
  // Text that came before the label was bound waits in cacheText.
  if (!cacheText.empty()) {
    SetText(cacheText);
  }
  toggle = Get<engine::Toggle>();
  if (toggle) {
    // Called by hand once, since the toggle reports only changes. OnValueChanged therefore already
    // runs during Bind.
    ValueChanged(toggle->IsOn());
    toggle->onValueChanged.Add(To<&ToggleSelectedEx::ValueChanged>(this));
  }
}

bool ToggleSelectedEx::Value() const {
  return toggle && toggle->IsOn();
}

// Unlike a text, a value set before Bind isn't kept.
void ToggleSelectedEx::SetValue(bool isOn) {
  if (toggle) {
    toggle->SetIsOn(isOn);
  }
}

void ToggleSelectedEx::SetText(std::string_view text) {
  if (selectedText) {
    selectedText->SetText(text);
  } else {
    cacheText = text;
  }
}

void ToggleSelectedEx::ValueChanged(bool isOn) {
  if (selectedText) {
    selectedText->SetColor(isOn ? selectedColor : normalColor);
    OnValueChanged(*this, isOn);
  }
}

}  // namespace Brimwork
