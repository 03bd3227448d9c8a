#include "data/db/city_ext.h"

#include "base/parse_number.h"
#include "data/config/troops.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

namespace {

/// The column as a map; empty when it is none.
template <class Map>
Map ReadMap(const Json& column) {
  return column.IsObject() ? DataUtils::ToObject<Map>(column) : Map();
}

}  // namespace

void CityExtDatabaseCell::OnPropertyChanged() {
  _totalTroopCount = ReadMap<TroopCounts>(total_troop);
  _cityTroopCount = ReadMap<TroopCounts>(city_troop);
  _dugoutTroopCount = ReadMap<TroopCounts>(hided_troops);
  if (block_info.IsObject()) _slotGroupUnlockInfo = ReadMap<OrderedMap<int32_t, int32_t>>(block_info);
  _hospitalTroopDict = ReadMap<OrderedMap<int32_t, HealUnits>>(hospital_troop);
  ReadRecycleResources();
  _buffDataDict = ReadMap<OrderedMap<int32_t, BuffData>>(city_buff);
  _allianceUserTrade = DataUtils::ToObject<std::shared_ptr<::AllianceUserTrade>>(alliance_trade);
  _customBuffItems.clear();
  if (city_buff_setting.IsArray()) DataUtils::TryParse(city_buff_setting, _customBuffItems);
  // Until somebody reads the mine, every change of the row tells of it again.
  if (_beast_mineField.NotEqual(beast_mine)) EventManager::Instance().TriggerEvent(GenericEvent(HeroMineDataChanged));
}

void CityExtDatabaseCell::ReadRecycleResources() {
  _recycleResourceDict.clear();
  for (const Json::Member& member : recycle_resource.Members()) {
    const auto resource = ToInt(member.Key());
    if (!resource) {
      NLogger::Warn("[CityExtDatabaseCellEx] recycle_resource format error");
      continue;
    }
    HealUnits& units = _recycleResourceDict[*resource];
    units.total += member.value["total"].AsLong();
    units.healing += member.value["repairing"].AsLong();
  }
}

int64_t CityExtDatabaseCell::Sum(const TroopCounts& troops) {
  int64_t sum = 0;
  for (const auto& [unit, count] : troops) sum += count;
  return sum;
}

int64_t CityExtDatabaseCell::SumOfType(const TroopCounts& troops, const std::string& troopType) {
  int64_t sum = 0;
  for (const auto& [unit, count] : troops) {
    const UnitStatsConfigCell* stats = ConfigRefer::UnitStatsConfig().Find(unit);
    const UnitTypeClassConfigCell* troopClass = stats ? stats->TroopClass2Cell() : nullptr;
    const UnitTypeConfigCell* type = troopClass ? troopClass->ParentType2Cell() : nullptr;
    if (type && type->Id == troopType) sum += count;
  }
  return sum;
}

int64_t CityExtDatabaseCell::GetTroopCountInHospital() const {
  int64_t sum = 0;
  for (const auto& [unit, troops] : _hospitalTroopDict) sum += troops.total;
  return sum;
}

OrderedMap<int32_t, BuffData> CityExtDatabase::GetMyBuffDatas() const {
  const auto city = FindCell(ModuleRefer::PlayerModule().Uid());
  return city ? city->GetBuffDatas() : OrderedMap<int32_t, BuffData>();
}

OrderedMap<int64_t, int64_t> CityExtDatabase::GetReinforceList(int64_t uid) const {
  const auto city = FindCell(uid);
  return city ? ReadMap<OrderedMap<int64_t, int64_t>>(city->embassy_troop) : OrderedMap<int64_t, int64_t>();
}

std::vector<int32_t> CityExtDatabase::GetLevelGiftRecord(int64_t uid) const {
  std::vector<int32_t> levels;
  const auto city = FindCell(uid);
  if (city && city->level_gift.IsArray()) DataUtils::TryParse(city->level_gift, levels);
  std::ranges::sort(levels);
  return levels;
}

std::shared_ptr<WonderDatabaseCell> CityExtDatabase::WonderOf(int64_t uid) const {
  const auto user = _ignorLostPower ? nullptr : DBRefer::UserInfoDatabase().FindCell(uid);
  return user ? DBRefer::WonderDatabase().FindCell(user->kid) : nullptr;
}

int64_t CityExtDatabase::GetLostPower(int64_t uid) const {
  const auto wonder = WonderOf(uid);
  return wonder ? wonder->GetKingdomWarLostPower(uid) : 0;
}

Number2L CityExtDatabase::GetLostPowerInfo(int64_t uid) const {
  const auto wonder = WonderOf(uid);
  return wonder ? wonder->GetKingdomWarLostPowerInfo(uid) : Number2L{};
}
