// TableViewCellBase: root of the cells of all table views.
#pragma once

#include "framework/ui/base_component.h"

namespace engine {
class Toggle;
}

namespace Brimwork {

class TableViewCellBase : public BaseComponent {
 public:
  /// Keeps the item, then shows it through OnFeedData.
  void FeedData(const DataObject& data) override;
  /// The item that was last fed.
  const DataObject& cellData() const { return __cellData; }
  void UpdateData();
  bool IsUseData(const DataObject& data) const { return data.Identity() == __cellData.Identity(); }

  virtual engine::Toggle* FixToggle() { return nullptr; }
  virtual void BackToCache();
  /// For whatever changes with time; called by TableView::TickAllData.
  virtual void OnTick() {}
  virtual void UpdatePartial() {}

 protected:
  DataObject __cellData;
};

}  // namespace Brimwork
