// Toggles in cells.
#include "framework/ui/toggle_table_view_cell_base.h"

#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "framework/core/n_logger.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"

namespace Brimwork {

REGISTER_PART(ToggleSelectedEx);

void ToggleCellData::UnSelected() {
  isSelected = false;
  if (engine::Toggle* toggle = cellBase ? cellBase->FixToggle() : nullptr) {
    toggle->SetIsOn(false);
  }
}

void ToggleTableViewCellBase::Bind() {
  if (initialized) {
    return;
  }
  TableViewCellBase::Bind();
  _tableView = Object().GetInParents<TableView>(true);
  const auto toggles = Object().GetAllInChildren<engine::Toggle>(true);
  if (toggles.size() != 1) {
    NLogger::Warn("only one toggle is avaliable for toggle table cell");
    return;
  }
  _toggle = toggles.front();
  _toggle->onValueChanged.Add(To<&ToggleTableViewCellBase::OnToggleValueChange>(this));
  if (!_toggle->Group() || _toggle->Group()->allowSwitchOff) {
    NLogger::Warn("toggle should have grop || allowSwitchOff should false");
  }
}

void ToggleTableViewCellBase::FeedData(const DataObject& data) {
  TableViewCellBase::FeedData(data);
  _toggleCellData = data.Shared<ToggleCellData>();
  if (!_toggleCellData) {
    return;
  }
  _toggleCellData->cellBase = this;
  if (!_toggle) {
    return;
  }
  const bool isSelected = _toggleCellData->GetSelectState();
  if (!_toggle->IsOn() || isSelected) {
    _toggle->SetIsOn(isSelected);
  } else if (_toggle->Group()) {
    _toggle->Group()->SetAllTogglesOff();  // it was on for the item that the cell showed before
  }
}

void ToggleTableViewCellBase::OnDestroy() {
  if (_toggle) {
    _toggle->onValueChanged.Remove(To<&ToggleTableViewCellBase::OnToggleValueChange>(this));
  }
}

void ToggleTableViewCellBase::OnToggleValueChange(bool value) {
  if (value && _tableView) {
    _tableView->SetActiveToggleCell(_toggleCellData);
  }
}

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
  if (!cacheText.empty()) {
    SetText(cacheText);
  }
  toggle = Get<engine::Toggle>();
  if (toggle) {
    ValueChanged(toggle->IsOn());
    toggle->onValueChanged.Add(To<&ToggleSelectedEx::ValueChanged>(this));
  }
}

bool ToggleSelectedEx::Value() const {
  return toggle && toggle->IsOn();
}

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
