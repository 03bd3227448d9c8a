// Toggles in cells.
#include "framework/ui/toggle_table_view_cell_base.h"

#include "engine/ui/toggle.h"
#include "framework/core/n_logger.h"
#include "framework/ui/table_view.h"

namespace Brimwork {

// Keeps the choice in the item and mirrors it in whichever cell shows it. FeedData links item and
// cell and sets the toggle from the item; a toggle that goes on hands the item to the table view.
// Unselecting clears the item's state first, then the toggle of its cell, if it has one.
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
    // _toggle stays null, which the other methods check for.
    return;
  }
  _toggle = toggles.front();
  if (!_toggle->Group() && _tableView) {
    // A cell's template can't name a group that lies outside of it.
    _toggle->SetGroup(_tableView->Get<engine::ToggleGroup>());
  }
  _toggle->onValueChanged.Add(To<&ToggleTableViewCellBase::OnToggleValueChange>(this));
  if (!_toggle->Group() || _toggle->Group()->allowSwitchOff) {
    NLogger::Warn("toggle should have grop || allowSwitchOff should false");
  }
}

void ToggleTableViewCellBase::FeedData(const DataObject& data) {
  TableViewCellBase::FeedData(data);
  // Set before the toggle is touched, because OnToggleValueChange passes this item to the table
  // view. Data of another type leaves it null and the toggle as it was.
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

// Going off isn't reported to the table view.
void ToggleTableViewCellBase::OnToggleValueChange(bool value) {
  if (value && _tableView) {
    _tableView->SetActiveToggleCell(_toggleCellData);
  }
}

}  // namespace Brimwork
