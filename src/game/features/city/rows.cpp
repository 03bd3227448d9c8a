// Members of this feature's table and database rows that need the game's modules.
#include "data/config/city_buff.h"
#include "data/db/city_ext.h"
#include "data/db/json_columns.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/shell/feature_open_module.h"

bool CircleMenuButtonConfigCell::IsFeatureOpen() const {
  return !FunctionOpen2Cell() || ModuleRefer::FeatureOpenModule().IsFeatureOpen(FunctionOpen);
}

void CityExtDatabaseCell::OnPropertyChanged() {
  _totalTroopCount = JsonColumn::FromObject<TroopCounts>(total_troop);
  _cityTroopCount = JsonColumn::FromObject<TroopCounts>(city_troop);
  _dugoutTroopCount = JsonColumn::FromObject<TroopCounts>(hided_troops);
  if (block_info.IsObject())
    _slotGroupUnlockInfo = JsonColumn::FromObject<OrderedMap<int32_t, int32_t>>(block_info);
  _hospitalTroopDict = JsonColumn::FromObject<OrderedMap<int32_t, HealUnits>>(hospital_troop);
  ReadRecycleResources();
  _buffDataDict = JsonColumn::FromObject<OrderedMap<int32_t, BuffData>>(city_buff);
  ParseUserTrade();
  _customBuffItems = JsonColumn::OrEmpty<std::vector<int32_t>>(city_buff_setting);
  // Until somebody reads the mine, every change of the row tells of it again.
  if (_heroMineField.NotEqual(beast_mine)) RaiseEvent(HeroMineDataChanged);
}
