// Single-choice lists: every cell has one toggle, and the chosen state lives in the item, since cells are
// used again.
#pragma once

#include <memory>

#include "framework/ui/table_view_cell_base.h"

namespace Brimwork {

class TableView;
class ToggleTableViewCellBase;

class ToggleCellData : public BrimObject {
 public:
  bool isSelected = false;
  /// The cell that last showed the item.
  Ref<ToggleTableViewCellBase> cellBase;

  virtual bool GetSelectState() { return isSelected; }
  virtual void UnSelected();
};

class ToggleTableViewCellBase : public TableViewCellBase {
 public:
  void Bind() override;
  void FeedData(const DataObject& data) override;
  void OnDestroy() override;
  engine::Toggle* FixToggle() override { return _toggle.Get(); }
  /// Derived cells call this first.
  virtual void OnToggleValueChange(bool value);

 protected:
  Ref<engine::Toggle> _toggle;
  Ref<TableView> _tableView;
  std::shared_ptr<ToggleCellData> _toggleCellData;
};

}  // namespace Brimwork
