// ResourceSelectCell: a needed resource as the cell of a table view; a click leads to more of it.
#pragma once

#include <cstdint>

#include "framework/ui/table_view_cell_base.h"
#include "framework/ui/ui_button.h"

class ResourceMainConfigCell;

struct ResourceSelectData {
  int32_t i_resource = 0;
  int64_t amount = 0;  // needed
};

class ResourceSelectCell : public TableViewCellBase {
 public:
  using Self = ResourceSelectCell;
  void OnFeedData(const DataObject& data) override;  // a ResourceSelectData
  void Release() override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnGetMore();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
  Ref<UIButton> _getMoreBtn;
  const ResourceMainConfigCell* resourceConfig = nullptr;
};
