// Tabs and their selection.
#include "framework/ui/toggle_button_list.h"

#include <algorithm>

#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/window_description.h"
#include "util/localization/localization.h"

namespace Brimwork {

// Ties a row of buttons to a list of items by position: Refresh feeds button i with item i. A
// click travels from the engine control through OnButtonClicked and OnToogleClicked to the list's
// OnToggleDataClick, which either runs a lock's action or marks the item and tells the listeners.
// Buttons recognise their item by equality, not by index.
REGISTER_COMPONENT(ToggleButton);
REGISTER_COMPONENT(ToggleButtonList);
REGISTER_PART(ToggleTitleButton);

void ToggleButton::Bind() {
  ListenToControl();
  BaseComponent::Bind();
}

/// A part that was released is used again: from then on it answers to clicks once more.
void ToggleButton::FeedData(const DataObject& data) {
  ListenToControl();
  BaseComponent::FeedData(data);
}

// Both Bind and FeedData come here, hence AddOnce. A button takes precedence over a toggle on the
// same object.
void ToggleButton::ListenToControl() {
  if (auto* button = Get<engine::Button>()) {
    button->onClick.AddOnce(To<&ToggleButton::OnButtonClicked>(this));
  } else if (auto* toggle = Get<engine::Toggle>()) {
    toggle->onValueChanged.AddOnce(To<&ToggleButton::OnToggleClicked>(this));
  }
}

void ToggleButton::Release() {
  BaseComponent::Release();
  if (auto* button = Get<engine::Button>()) {
    button->onClick.Remove(To<&ToggleButton::OnButtonClicked>(this));
  } else if (auto* toggle = Get<engine::Toggle>()) {
    toggle->onValueChanged.Remove(To<&ToggleButton::OnToggleClicked>(this));
  }
}

void ToggleButton::OnButtonClicked() {
  RaiseEvent(UIButtonClickEvent());
  OnToogleClicked(DataObject(_toogleData));  // a copy: a listener may feed the button anew
}

void ToggleButton::OnToggleClicked(bool on) {
  // The toggle that goes off reports too; only the one that goes on counts as a click.
  if (on) {
    OnButtonClicked();
  }
}

void ToggleTitleButton::Describe(WindowDescription<Self>& part) {
  part.Size(0, 56);
  Pane looks = part.Stack().Centered();
  looks.Cover({}, "sp_tab_off");
  looks.Text(BIND(_normalText, "p_text_tab_nml")).Light();
  looks.Cover(BIND(normaltext, "p_tab_selected"), "sp_tab_on");
  looks.Text(BIND(_selectedText, "p_text_tab_selected"));
}

void ToggleTitleButton::FeedData(const DataObject& data) {
  ToggleButton::FeedData(data);
  if (const auto* title = data.As<ToggleTitleData>()) {
    const std::string text = Localization::Instance().Get(title->localizationKey, true);
    _normalText->SetText(text);
    _selectedText->SetText(text);
  }
}

void ToggleTitleButton::SetSelected(bool selected) {
  ToggleButton::SetSelected(selected);
  // This is the cover bound to "p_tab_selected", so it shows with the selection. The unselected
  // look below it stays active.
  normaltext->SetActive(selected);
  _selectedText->Object().SetActive(selected);
}

void ToggleButtonList::Bind() {
  if (initialized) {
    return;
  }
  BaseComponent::Bind();
  SearchButtons();
  // Data may have been set before there were any buttons to show it.
  Refresh();
}

// Locks go with the release and have to be added again; the data and the selection stay.
void ToggleButtonList::Release() {
  BaseComponent::Release();
  lockHandlers.clear();
}

// Takes one button from each direct child, so the order of the children decides which item a
// button shows. A filled list is kept until ForceSearchButtons clears it.
void ToggleButtonList::SearchButtons() {
  if (!_allButtons.empty()) {
    return;
  }
  for (const auto& child : Place().Children()) {
    if (auto* button = child->GetInChildren<ToggleButton>(true)) {
      button->Init();
      _allButtons.emplace_back(button);
    }
  }
  toggleGrp = Get<engine::ToggleGroup>();
}

void ToggleButtonList::ForceSearchButtons() {
  _allButtons.clear();
  SearchButtons();
}

const std::vector<Ref<ToggleButton>>& ToggleButtonList::allButtons() {
  SearchButtons();
  return _allButtons;
}

void ToggleButtonList::SwitchAllOff() {
  if (toggleGrp) {
    toggleGrp->SetAllTogglesOff();
  }
}

void ToggleButtonList::SetDataList(std::shared_ptr<std::vector<DataObject>> list) {
  SwitchAllOff();
  allDatas = std::move(list);
  Refresh();
}

// With 3 items and 5 buttons the last two buttons are hidden; with more items than buttons the
// surplus isn't shown. The selection survives new data if an equal item is in it.
void ToggleButtonList::Refresh() {
  if (!allDatas) {
    return;
  }
  for (size_t i = 0; i < _allButtons.size(); ++i) {
    if (!_allButtons[i]) {
      continue;
    }
    ToggleButton& button = *_allButtons[i];
    button.Object().SetActive(i < allDatas->size());
    if (i < allDatas->size()) {
      button.FeedData((*allDatas)[i]);
      button.SetSelected(button.IsThisData(selectedData));
      button.AddToggleClickListener(To<&ToggleButtonList::OnToggleDataClick>(this));
    }
  }
}

// Of equal items the first one counts; -1 when there is none.
int ToggleButtonList::IndexOf(const DataObject& item) const {
  if (!allDatas) {
    return -1;
  }
  const auto found = std::find(allDatas->begin(), allDatas->end(), item);
  return found == allDatas->end() ? -1 : static_cast<int>(found - allDatas->begin());
}

void ToggleButtonList::OnToggleDataClick(const DataObject& item) {
  // Looked up before any listener runs, since a listener may change the list.
  const int key = IndexOf(item);
  const auto lock = lockHandlers.find(key);
  if (allDatas && lock != lockHandlers.end()) {
    // A copy, since the action may release the list and so clear the locks.
    const Delegate<void()> action = lock->second;
    action();
    return;
  }
  ToggleData(item);
  OnDataToggle(item);
  OnDataIndexToggle(key);
}

void ToggleButtonList::ToggleData(const DataObject& item) {
  selectedData = item;
  for (const Ref<ToggleButton>& button : _allButtons) {
    if (button) {
      button->SetSelected(button->IsThisData(item));
    }
  }
}

// An index out of range gives an empty item and changes nothing.
void ToggleButtonList::SelectToggle(int index) {
  if (const DataObject item = GetToggleData(index)) {
    SetDefaultData(item);
  }
}

void ToggleButtonList::SetDefaultData(const DataObject& item) {
  const int index = IndexOf(item);
  if (toggleGrp && index >= 0 && index < static_cast<int>(_allButtons.size()) &&
      _allButtons[static_cast<size_t>(index)]) {
    if (auto* toggle = _allButtons[static_cast<size_t>(index)]->Get<engine::Toggle>()) {
      toggle->SetIsOn(true);
    }
  }
  // Marks the item before the click is handled, so that a locked item is marked here too, while a
  // real click on it would only run the action.
  ToggleData(item);
  OnToggleDataClick(item);
}

DataObject ToggleButtonList::GetToggleData(int index) const {
  return allDatas && index >= 0 && index < static_cast<int>(allDatas->size())
             ? (*allDatas)[static_cast<size_t>(index)]
             : DataObject();
}

// Finds the button by equality, so the item must still equal the one that the button holds. The
// selection isn't touched.
void ToggleButtonList::UpdateData(const DataObject& item) {
  for (const Ref<ToggleButton>& button : _allButtons) {
    if (button && button->IsThisData(item)) {
      button->FeedData(item);
    }
  }
}

// Labels are set only if there is one for each button, hidden ones included: 2 names for 3 buttons
// change nothing.
void ToggleButtonList::SetButtonLabel(const std::vector<std::string>& names) {
  const auto& buttons = allButtons();
  for (size_t i = 0; buttons.size() == names.size() && i < names.size(); ++i) {
    if (buttons[i]) {
      buttons[i]->SetButtonLabel(names[i]);
    }
  }
}

}  // namespace Brimwork
