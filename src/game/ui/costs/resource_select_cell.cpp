// Compares a need with the player's stock.
#include "game/ui/costs/resource_select_cell.h"

#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/costs/resource_need.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"

// Feeds a table cell from a ResourceSelectData: it reads the stock itself, so the caller gives
// only the id and the needed amount. Each feed replaces the kept config row, which a later click
// uses to open the window for more.
REGISTER_PART(ResourceSelectCell);

void ResourceSelectCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(230, 52);
  cell.Bind(FIELD(_icon), "p_icon_resource");
  cell.Bind(FIELD(_value), "p_text_resource");
}

void ResourceSelectCell::OnFeedData(const DataObject& data) {
  _getMoreBtn = &Object().GetOrAdd<UIButton>();
  // A cell can be fed more than once; without clearing, handlers would pile up and one click would
  // open several windows.
  _getMoreBtn->onClick.Clear();
  _getMoreBtn->onClick.Add(To<&Self::OnGetMore>(this));
  const auto& need = Required<ResourceSelectData>(data);
  // Also overwritten with null, so that a click after a feed with an unknown id does nothing
  // instead of opening the former resource.
  resourceConfig = ConfigRefer::ResourceMainConfig().Find(need.i_resource);
  if (resourceConfig) {
    ShowSprite(_icon, resourceConfig->Icon);
  }
  const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(need.i_resource);
  _value->SetText(ResourceNeed::Text(owned, need.amount, RoundOffType::TRUNC_MANTISSA));
}

void ResourceSelectCell::OnGetMore() {
  if (resourceConfig) {
    ResourceNeed::OpenGetMore(*resourceConfig);
  }
}

void ResourceSelectCell::Release() {
  TableViewCellBase::Release();
  ReleaseSprite(_icon);
}
