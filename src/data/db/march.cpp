// Troops, times and captions of marches.
#include "data/db/march.h"

#include "data/config/fallen_knight.h"
#include "data/config/troops.h"
#include "data/db/json_columns.h"
#include "data/db/rally.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "util/localization/i18n.h"

namespace {

constexpr const char* Channel = "MarchDatabase";
constexpr auto MiniWonderTile = static_cast<int32_t>(TileType::MiniWonder);

OrderedMap<int32_t, int64_t> CountsByUnit(const Json& troops) {
  return JsonColumn::Numbered<int32_t, int64_t>(troops);
}

// Both members are localization keys, not finished texts: timer serves GetTimerDescription, state
// serves GetStateDescription.
struct StateTexts {
  const char* timer;
  const char* state;
};

/// By MarchDatabaseCell::EnumState; empty where a state has no text.
constexpr StateTexts TextsOfStates[] = {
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

// The state's number is the index into the table, so its order must follow the enum. A number
// beyond the end gets entry 1, the empty texts of unknown; so does a negative one, which turns
// into a huge size_t.
const StateTexts& TextsOf(MarchDatabaseCell::EnumState state) {
  const auto place = static_cast<size_t>(state);
  return TextsOfStates[place < std::size(TextsOfStates) ? place : 1];
}

}  // namespace

// Derives what other methods read instead of the columns, so it must run after each change of
// them. Both ends lie in the march's one kingdom, kid.
void MarchDatabaseCell::OnPropertyChanged() {
  startLocation = Coordinate(static_cast<int32_t>(kid), start_x, start_y);
  endLocation = Coordinate(static_cast<int32_t>(kid), end_x, end_y);
  // TroopsCount adds up this copy, whereas GetTroopCount decodes the column anew on each call.
  _currentTroops = CountsByUnit(troops);
}

// Goes by the server's time; a march that ends exactly now has not timed out yet.
bool MarchDatabaseCell::IsTimeout() const {
  return end_time < ServerTime::Now();
}

std::shared_ptr<UserInfoDatabaseCell> MarchDatabaseCell::UserInfo() const {
  return _userInfo.Get([this] { return DBRefer::UserInfoDatabase().FindCell(uid); });
}

std::shared_ptr<RallyDatabaseCell> MarchDatabaseCell::Rally() const {
  return _rally.Get([this] { return FindRally(); });
}

// IsMiniWonderMarch and TargetOppId call this directly and so bypass _rally. An id of 0 or less
// stands for no rally and spares the lookup.
std::shared_ptr<RallyDatabaseCell> MarchDatabaseCell::FindRally() const {
  return rally_id > 0 ? DBRefer::RallyDatabase().FindCell(rally_id) : nullptr;
}

// An unknown owner gives 0, just like one without an alliance.
int64_t MarchDatabaseCell::OwnerAllianceID() const {
  const auto owner = UserInfo();
  return owner ? owner->alliance_id : 0;
}

// Uids above NPC_BASE_UID carry a wave number: the base plus 7 is wave 7, whose table row gives
// the type. The base itself, lower uids and waves missing from the table give 0.
int32_t MarchDatabaseCell::RebelMarchType() const {
  if (uid <= UserInfoDatabaseCell::NPC_BASE_UID) return 0;
  const auto wave = static_cast<int32_t>(uid - UserInfoDatabaseCell::NPC_BASE_UID);
  const EventFallenKnightMainConfigCell* row = ConfigRefer::EventFallenKnightMainConfig().GetByWawe(wave);
  return row ? row->Type : 0;
}

bool MarchDatabaseCell::IsRebelRally() const {
  return RebelMarchType() == 2 || RebelMarchType() == 3;
}

int64_t MarchDatabaseCell::TroopsCount() const {
  return JsonColumn::SumOfCounts(_currentTroops);
}

int64_t MarchDatabaseCell::GetTroopCount() const {
  return JsonColumn::SumOfCounts(CountsByUnit(troops));
}

// Nullopt means that the troops column is no object; an object without units gives an empty list
// instead. Callers can thus tell unknown troops from none.
std::optional<std::vector<MarchUnitInfo>> MarchDatabaseCell::GetMarchUnitInfoList() const {
  if (!troops.IsObject()) return std::nullopt;
  std::vector<MarchUnitInfo> units;
  for (const auto& [unit, count] : CountsByUnit(troops))
    units.push_back({ConfigRefer::UnitStatsConfig().Find(unit), count});
  return units;
}

// Multiplies each unit's count by its load from the battle log: 40 units of load 5 and 10 of load
// 12 make 320. Units are matched by their JSON key, and one without a load entry adds nothing.
int64_t MarchDatabaseCell::GetTroopLoad() const {
  int64_t sum = 0;
  const Json& loads = battle_log["unit_troop_load"];
  for (const Json::Member& member : troops.Members())
    if (const Json* load = loads.Find(member.Key())) sum += load->AsLong() * member.value.AsLong();
  return sum;
}

// The hourly figure takes precedence and is brought down to seconds: 7200 per hour becomes 2.
// Without it, gather_rate is returned undivided.
double MarchDatabaseCell::GetGatherRate() const {
  if (const Json* hourly = battle_log.Find("gather_per_hour")) return hourly->AsDouble() / 3600;
  return battle_log["gather_rate"].AsDouble();
}

// Remaining never exceeds the same clamped duration, so the difference can't drop below 0. With a
// duration of 100 and 30 remaining, 70 have elapsed.
int64_t MarchDatabaseCell::Elapsed() const {
  return std::max<int64_t>(0, Duration()) - Remaining();
}

// The cap keeps the countdown within the march's length: if the end is 65 seconds off but the
// duration is 60, the answer is 60. A negative duration counts as 0.
int64_t MarchDatabaseCell::Remaining() const {
  return std::min(RowTime::Until(end_time), std::max<int64_t>(0, Duration()));
}

float MarchDatabaseCell::Progress() const {
  return RowTime::Progress(start_time, end_time);
}

// A known rally decides by its own target, whatever the state of this march. Otherwise the march's
// target counts, except on the way home, when it no longer heads there.
bool MarchDatabaseCell::IsMiniWonderMarch() const {
  const auto rally = FindRally();
  if (rally) return rally->opp_resource_type == MiniWonderTile;
  return opp_resource_type == MiniWonderTile && state != EnumState::goHome;
}

// If the rally isn't known, the march's own opp_id has to do.
int64_t MarchDatabaseCell::TargetOppId() const {
  const auto rally = FindRally();
  return rally ? rally->opp_resource_id : opp_id;
}

bool MarchDatabaseCell::IsOurRelatedMarch(int64_t userId, int64_t allianceId) const {
  if (uid == userId || opp_id == userId) return true;
  // Without the test for 0, a user without an alliance would be related to each march whose owner
  // has none or isn't known.
  return allianceId != 0 && (OwnerAllianceID() == allianceId || opp_alliance_id == allianceId);
}

// In a rally attack the leader's beast stands for the whole group. If the rally or its leader's
// march can't be found, the answer is 0 and not this march's own beast.
int32_t MarchDatabaseCell::GetBeastToShow() const {
  if (rally_id == 0 || type != EnumType::rally_attack) return i_beast;
  const auto rally = Rally();
  const auto leader = rally ? rally->GetLeaderMarchData() : nullptr;
  return leader ? leader->i_beast : 0;
}

std::string MarchDatabaseCell::GetTimerDescription(const std::string& defaultDescription) const {
  const std::string key = TextsOf(state).timer;
  if (key.empty()) return defaultDescription;
  // The text for these two states takes the target's coordinates, X as parameter "1" and Y as
  // parameter "2".
  if (state == EnumState::marching || state == EnumState::rally_attacking)
    return Utils::I18N(key, "1", endLocation.X, "2", endLocation.Y);
  return Utils::I18N(key);
}

std::string MarchDatabaseCell::GetStateDescription() const {
  return Utils::I18N(TextsOf(state).state);
}

// Serves callers that have only the march's id, such as garrisons and rally slots; with kid and
// uid at hand, FindCell does it, as in RallyAttackMarch.
MarchDatabase::RowPointer MarchDatabase::GetMarch(int64_t marchId) const {
  return First([marchId](const MarchDatabaseCell& march) { return march.march_id == marchId; });
}

MarchDatabase::RowPointer MarchDatabase::GetTradeMarch(int64_t uid, int32_t slotId) const {
  // Several trade marches can match the same slot, so all are collected and the highest march_id
  // is taken as the latest.
  const RowList marches = All([=](const MarchDatabaseCell& march) {
    if (march.uid != uid || (march.sub_type != MarchDatabaseCell::EnumSubType::trade_sell &&
                             march.sub_type != MarchDatabaseCell::EnumSubType::trade_get))
      return false;
    // The slot is stored in the first element of the battle log; a log that is no array can't
    // match.
    const Json* slot = march.battle_log.IsArray() ? march.battle_log[0].Find("slot_id") : nullptr;
    return slot && slot->AsInt() == slotId;
  });
  const auto latest = std::ranges::max_element(marches, {}, &MarchDatabaseCell::march_id);
  return latest != marches.end() ? *latest : nullptr;
}

// Both ids are needed, since the members of a rally share its rally_id.
MarchDatabase::RowPointer MarchDatabase::GetRallyMarch(int64_t rally_id, int64_t uid) const {
  return First(
      [=](const MarchDatabaseCell& march) { return march.rally_id == rally_id && march.uid == uid; });
}

/// Scouts fight for no mini wonder.
MarchDatabase::RowPointer MarchDatabase::GetMiniWonderMarch(int64_t uid) const {
  // Asks IsMiniWonderMarch last, because that may have to look up a rally.
  return First([uid](const MarchDatabaseCell& march) {
    return march.uid == uid && march.type != MarchDatabaseCell::EnumType::scout && march.IsMiniWonderMarch();
  });
}

// Looks at marches of all owners and types; the overload below narrows both.
bool MarchDatabase::HasMarchTowardTargetLocation(const Coordinate& targetLocation) const {
  return Any([&](const MarchDatabaseCell& march) { return march.endLocation == targetLocation; });
}

bool MarchDatabase::HasMarchTowardTargetLocation(const Coordinate& targetLocation, int64_t uid,
                                                 MarchDatabaseCell::EnumType marchType) const {
  return Any([&](const MarchDatabaseCell& march) {
    return march.uid == uid && march.type == marchType && march.endLocation == targetLocation;
  });
}

// Drops the marches whose end has passed and returns how many there were. They are collected first
// because removing rows while walking through them would disturb the walk.
int32_t MarchDatabase::ClearStuckMarches() {
  const RowList stuck = All([](const MarchDatabaseCell& march) { return march.IsTimeout(); });
  NLogger::TraceChannel(Channel, "[MarchDatabase]ClearStuckMarches: Begin");
  for (const RowPointer& march : stuck) {
    cellDict.Remove(march->PrimaryKey());
    // The list still holds the row, so its id can be read after the removal.
    NLogger::TraceChannel(Channel, "[MarchDatabase]ClearStuckMarches: {0}", march->march_id);
  }
  NLogger::TraceChannel(Channel, "[MarchDatabase]ClearStuckMarches: End");
  return static_cast<int32_t>(stuck.size());
}
