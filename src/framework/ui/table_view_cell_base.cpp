// Cells keep the item that they show.
#include "framework/ui/table_view_cell_base.h"

namespace Brimwork {

void TableViewCellBase::FeedData(const DataObject& data) {
  __cellData = data;
  BaseComponent::FeedData(data);
}

void TableViewCellBase::UpdateData() {
  if (__cellData) {
    FeedData(DataObject(__cellData));
  }
}

void TableViewCellBase::BackToCache() {
  Release();
  Object().SetActive(false);
}

}  // namespace Brimwork
