// Single-choice lists: every cell has one toggle, and the chosen state lives in the item, since cells are
// used again.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "framework/ui/table_view_cell_base.h"

namespace engine {
class Text;
}

namespace Brimwork {

class TableView;
class ToggleTableViewCellBase;
template <class T>
class WindowDescription;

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

/// A toggle whose label changes its colour. New windows use ToggleButtonList.
class ToggleSelectedEx : public AttributeHelper {
 public:
  using Self = ToggleSelectedEx;

  engine::Color selectedColor{1, 1, 1, 1};
  engine::Color normalColor{0.5f, 0.5f, 0.5f, 1};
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
  std::string cacheText;
};

}  // namespace Brimwork
