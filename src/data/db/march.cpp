#include "data/db/march.h"

#include "base/parse_number.h"
#include "data/config/fallen_knight.h"
#include "data/config/troops.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/map_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/unit_info.h"
#include "util/localization/i18n.h"

namespace {

constexpr const char* kChannel = "MarchDatabase";
constexpr int32_t kMiniWonderTile = 14;

int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

/// The row that `cache` refers to, looked up again once it is gone.
template <class Row, class Find>
std::shared_ptr<Row> Cached(std::weak_ptr<Row>& cache, Find find) {
  std::shared_ptr<Row> row = cache.lock();
  if (!row) cache = row = find();
  return row;
}

struct StateTexts {
  const char* timer;
  const char* state;
};

/// By MarchDatabaseCell::EnumState; empty where a state has no text.
constexpr StateTexts kStateTexts[] = {
    {"time_bar_uppercase_digging", "time_bar_uppercase_digging"},    // dig
    {"", ""},                                                        // unknown
    {"id_to_coordinates_num", "id_marching"},                        // marching
    {"id_uppercase_encamping", "time_bar_uppercase_encamping"},      // encamping
    {"id_uppercase_occupying", "time_bar_uppercase_capturing"},      // holding_wonder
    {"id_uppercase_occupying", ""},                                  // holding_mini_wonder
    {"id_uppercase_occupying", ""},                                  // holding_super_mine
    {"id_uppercase_gathering", "time_bar_uppercase_gathering"},      // gathering
    {"id_uppercase_gathering", ""},                                  // gathering_super_mine
    {"id_uppercase_rallying", "time_bar_uppercase_rally"},           // rallying
    {"id_uppercase_reinforcing", "time_bar_uppercase_reinforcing"},  // reinforcing
    {"id_to_coordinates_num", ""},                                   // rally_attacking
    {"id_uppercase_returning", "time_bar_uppercase_returning"},      // goHome
    {"", ""},                                                        // done
    {"id_uppercase_repairing", ""},                                  // repairing
    {"id_uppercase_constructing", "time_bar_uppercase_building"},    // building
    {"id_uppercase_garrisoned", ""},                                 // defending
    {"id_uppercase_sabotaging", "id_uppercase_sabotaging"},          // demolishing
};

const StateTexts& TextsOf(MarchDatabaseCell::EnumState state) {
  const auto place = static_cast<size_t>(state);
  return kStateTexts[place < std::size(kStateTexts) ? place : 1];
}

}  // namespace

void MarchDatabaseCell::OnPropertyChanged() {
  startLocation = Coordinate(static_cast<int32_t>(kid), start_x, start_y);
  endLocation = Coordinate(static_cast<int32_t>(kid), end_x, end_y);
  _currentTroops.clear();
  for (const Json::Member& member : troops.Members())
    if (const auto unit = ToInt(member.Key())) _currentTroops[*unit] = member.value.AsLong();
}

bool MarchDatabaseCell::IsTimeout() const { return end_time < Now(); }

std::shared_ptr<UserInfoDatabaseCell> MarchDatabaseCell::UserInfo() const {
  return Cached(_userInfo, [this] { return DBRefer::UserInfoDatabase().FindCell(uid); });
}

std::shared_ptr<RallyDatabaseCell> MarchDatabaseCell::Rally() const {
  return Cached(_rally, [this] { return DBRefer::RallyDatabase().FindCell(rally_id); });
}

int64_t MarchDatabaseCell::OwnerAllianceID() const {
  const auto owner = UserInfo();
  return owner ? owner->alliance_id : 0;
}

int32_t MarchDatabaseCell::RebelMarchType() const {
  if (uid <= UserInfoDatabaseCell::NPC_BASE_UID) return 0;
  const auto wave = static_cast<int32_t>(uid - UserInfoDatabaseCell::NPC_BASE_UID);
  const EventFallenKnightMainConfigCell* row = ConfigRefer::EventFallenKnightMainConfig().GetByWawe(wave);
  return row ? row->Type : 0;
}

bool MarchDatabaseCell::IsRebelRally() const { return RebelMarchType() == 2 || RebelMarchType() == 3; }

int64_t MarchDatabaseCell::TroopsCount() const {
  int64_t sum = 0;
  for (const auto& [unit, count] : _currentTroops) sum += count;
  return sum;
}

std::vector<SoldierInfo> MarchDatabaseCell::GetCurrentSoldiers() const {
  std::vector<SoldierInfo> soldiers;
  for (const auto& [unit, count] : _currentTroops) {
    SoldierInfo& info = soldiers.emplace_back();
    info.unitId = unit;
    info.totalCount = count;
    info.needDisplayCount = false;
  }
  return soldiers;
}

std::optional<std::vector<MarchUnitInfo>> MarchDatabaseCell::GetMarchUnitInfoList() const {
  if (!troops.IsObject()) return std::nullopt;
  std::vector<MarchUnitInfo> units;
  for (const auto& [unit, count] : _currentTroops)
    units.push_back({ConfigRefer::UnitStatsConfig().Find(unit), count});
  return units;
}

int64_t MarchDatabaseCell::GetTroopLoad() const {
  int64_t sum = 0;
  const Json& loads = battle_log["unit_troop_load"];
  for (const Json::Member& member : troops.Members())
    if (const Json* load = loads.Find(member.Key())) sum += load->AsLong() * member.value.AsLong();
  return sum;
}

double MarchDatabaseCell::GetGatherRate() const {
  if (const Json* hourly = battle_log.Find("gather_per_hour")) return hourly->AsDouble() / 3600;
  return battle_log["gather_rate"].AsDouble();
}

int64_t MarchDatabaseCell::Elapsed() const {
  return std::min(std::max<int64_t>(0, Now() - start_time), std::max<int64_t>(0, Duration()));
}

int64_t MarchDatabaseCell::Remaining() const {
  return std::min(std::max<int64_t>(0, end_time - Now()), std::max<int64_t>(0, Duration()));
}

float MarchDatabaseCell::Progress() const {
  if (Duration() <= 0) return Now() < start_time ? 0.0f : 1.0f;
  return std::clamp(static_cast<float>(Now() - start_time) / static_cast<float>(Duration()), 0.0f, 1.0f);
}

bool MarchDatabaseCell::IsMiniWonderMarch() const {
  const auto rally = rally_id > 0 ? DBRefer::RallyDatabase().FindCell(rally_id) : nullptr;
  if (rally) return rally->opp_resource_type == kMiniWonderTile;
  return opp_resource_type == kMiniWonderTile && state != EnumState::goHome;
}

int64_t MarchDatabaseCell::TargetOppId() const {
  const auto rally = rally_id > 0 ? DBRefer::RallyDatabase().FindCell(rally_id) : nullptr;
  return rally ? rally->opp_resource_id : opp_id;
}

bool MarchDatabaseCell::IsOurRelatedMarch(int64_t userId, int64_t allianceId) const {
  if (uid == userId || opp_id == userId) return true;
  return allianceId != 0 && (OwnerAllianceID() == allianceId || opp_alliance_id == allianceId);
}

bool MarchDatabaseCell::CanShowInWarList() const {
  if (rally_id > 0) return false;  // its rally stands for it
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (state != EnumState::marching || Remaining() <= 0) return false;
  if (!IsOurRelatedMarch(player.Uid(), player.AllianceID())) return false;
  switch (sub_type) {
    case EnumSubType::city_attack:
    case EnumSubType::encamp_attack:
    case EnumSubType::gather_attack:
    case EnumSubType::alliance_building_attack:
    case EnumSubType::wonder_attack:
    case EnumSubType::mini_wonder_attack:
    case EnumSubType::super_mine_attack:
    case EnumSubType::wonder_monster_attack:
      return true;
    default:
      return false;
  }
}

bool MarchDatabaseCell::CanSpeedUp() const {
  if (RemainingMarchingTime() <= 0) return false;
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  if (uid == player || (type == EnumType::reinforce && opp_uid == player)) return true;
  const auto rally = Rally();
  return rally && rally->uid == player;
}

bool MarchDatabaseCell::CanRepatriate() const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  if (uid == player) return false;
  if (type == EnumType::reinforce) return opp_uid == player;
  const auto rally = Rally();
  return rally && rally->state == RallyDatabaseCell::EnumState::rallying && rally->uid == player;
}

int32_t MarchDatabaseCell::GetBeastToShow() const {
  if (rally_id == 0 || type != EnumType::rally_attack) return i_beast;
  const auto rally = Rally();
  const auto leader = rally ? rally->GetLeaderMarchData() : nullptr;
  return leader ? leader->i_beast : 0;
}

std::string MarchDatabaseCell::GetTimerDescription(const std::string& defaultDescription) const {
  const std::string key = TextsOf(state).timer;
  if (key.empty()) return defaultDescription;
  if (state == EnumState::marching || state == EnumState::rally_attacking)
    return Utils::I18N(key, "1", endLocation.X, "2", endLocation.Y);
  return Utils::I18N(key);
}

std::string MarchDatabaseCell::GetStateDescription() const { return Utils::I18N(TextsOf(state).state); }

MarchDatabase::RowPointer MarchDatabase::GetMarch(int64_t marchId) const {
  return First([marchId](const MarchDatabaseCell& march) { return march.march_id == marchId; });
}

MarchDatabase::RowPointer MarchDatabase::GetTradeMarch(int32_t slotId) const {
  return First([slotId](const MarchDatabaseCell& march) {
    if (march.sub_type != MarchDatabaseCell::EnumSubType::trade_sell &&
        march.sub_type != MarchDatabaseCell::EnumSubType::trade_get)
      return false;
    const Json* slot = march.battle_log.IsArray() ? march.battle_log[0].Find("slot_id") : nullptr;
    return slot && slot->AsInt() == slotId;
  });
}

MarchDatabase::RowPointer MarchDatabase::GetRallyMarch(int64_t rally_id, int64_t uid) const {
  return First([=](const MarchDatabaseCell& march) { return march.rally_id == rally_id && march.uid == uid; });
}

MarchDatabase::RowPointer MarchDatabase::GetMiniWonderMarch(int64_t uid) const {
  return First([uid](const MarchDatabaseCell& march) { return march.uid == uid && march.IsMiniWonderMarch(); });
}

bool MarchDatabase::HasMarchTowardTargetLocation(const Coordinate& targetLocation) const {
  return First([&](const MarchDatabaseCell& march) { return march.endLocation == targetLocation; }) != nullptr;
}

bool MarchDatabase::HasMarchTowardTargetLocation(const Coordinate& targetLocation, int64_t uid,
                                                 MarchDatabaseCell::EnumType marchType) const {
  return First([&](const MarchDatabaseCell& march) {
           return march.uid == uid && march.type == marchType && march.endLocation == targetLocation;
         }) != nullptr;
}

int32_t MarchDatabase::ClearStuckMarches() {
  const RowList stuck = All([](const MarchDatabaseCell& march) { return march.IsTimeout(); });
  NLogger::TraceChannel(kChannel, "[MarchDatabase]ClearStuckMarches: Begin");
  for (const RowPointer& march : stuck) {
    cellDict.Remove(march->PrimaryKey());
    NLogger::TraceChannel(kChannel, "[MarchDatabase]ClearStuckMarches: {0}", march->march_id);
  }
  NLogger::TraceChannel(kChannel, "[MarchDatabase]ClearStuckMarches: End");
  return static_cast<int32_t>(stuck.size());
}
