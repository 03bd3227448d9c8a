// Opening and closing of window parts.
#include "game/ui/widgets/advanced_component.h"

void AdvancedComponent::SetOpened(bool isOpened) {
  _opened = isOpened;
  Object().SetActive(isOpened);
}

void AdvancedComponent::FeedData(const DataObject& data) {
  BaseComponent::FeedData(data);
  Show();
}

// Feeding an opened part again refreshes it without a second OnShow.
void AdvancedComponent::Show() {
  if (!_opened) {
    SetOpened(true);
    OnShow();
  }
}

void AdvancedComponent::Hide() {
  if (_opened) {
    // Runs before the object is switched off, so OnHide still finds it active.
    OnHide();
    SetOpened(false);
  }
}

void AdvancedComponent::Release() {
  Hide();
  BaseComponent::Release();
}
