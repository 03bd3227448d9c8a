#include "data/db/wonder.h"

#include "base/parse_number.h"
#include "data/db/city_ext.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"

namespace {

int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

/// The server's day as "yyyy-MM-dd".
std::string Today() {
  return TimeUtils::UnixTimeStmapToUtcDateTime(ServerTime::Instance().ServerTimestampInMilliseconds()).substr(0, 10);
}

}  // namespace

void WonderDatabaseCell::OnPropertyChanged() {
  RefreshSkillInfo();
  RefreshGits();
}

void WonderDatabaseCell::RefreshSkillInfo() {
  for (const Json::Member& member : king_skill_info.Members()) {
    const auto skill = ToInt(member.Key());
    if (!skill || !member.value.IsObject()) continue;
    KingdomSkillData& data = _skills[*skill];
    data.cd = member.value["cd"].AsLong(data.cd);
    data.useTimes = member.value["use_times"].AsInt(data.useTimes);
    if (const Json* daily = member.value.Find("daily_use_times"))
      data.dailyUseTimes = DataUtils::ToObject<OrderedMap<std::string, int32_t>>(*daily);
  }
}

void WonderDatabaseCell::RefreshGits() {
  if (const Json* sent = king_gifts.Find("sent_num"))
    SentNum = DataUtils::ToObject<OrderedMap<std::string, int64_t>>(*sent);
  if (const Json* users = king_gifts.Find("sent_users")) SentUsers = DataUtils::ToObject<std::vector<int64_t>>(*users);
}

int32_t WonderDatabaseCell::GetTodayUseTimes(int32_t skillId) const {
  const KingdomSkillData* skill = _skills.Find(skillId);
  return skill ? skill->dailyUseTimes.Get(Today()) : 0;
}

int64_t WonderDatabaseCell::GetCD(int32_t skillId) const {
  const KingdomSkillData* skill = _skills.Find(skillId);
  return skill ? std::max<int64_t>(0, skill->cd - Now()) : 0;
}

int64_t WonderDatabaseCell::GetKingdomWarLostPower(int64_t uid) const {
  const auto city = DBRefer::CityExtDatabase().FindCell(uid);
  const Json& range = king_skill_history["train_quickly"];
  if (!city || !range.Has("last") || !range.Has("current")) return 0;
  // Losses are recorded by index; those after the last use of the skill count.
  int64_t sum = 0;
  for (const Json::Member& member : city->kingdom_war_lost_power.Members()) {
    const auto index = ToInt(member.Key());
    if (index && *index > range["last"].AsInt() && *index <= range["current"].AsInt()) sum += member.value.AsLong();
  }
  return sum;
}

Number2L WonderDatabaseCell::GetKingdomWarLostPowerInfo(int64_t uid) const {
  const auto city = DBRefer::CityExtDatabase().FindCell(uid);
  const Json& range = king_skill_history["train_quickly"];
  if (!city || !range.Has("last") || !range.Has("current")) return Number2L{0, 0};
  const int64_t sum = GetKingdomWarLostPower(uid);
  const Json& history = city->kingdom_war_lost_power["history"];
  if (!history.Has("power") || !history.Has("index") || history["index"].AsInt() != range["current"].AsInt())
    return Number2L{0, sum};
  const int64_t power = history["power"].AsLong();
  return Number2L{std::max<int64_t>(0, power - sum), power};
}

std::shared_ptr<WonderTowerDatabaseCell> WonderTowerDatabase::GetWonderTower(int64_t kid, int32_t mapx,
                                                                             int32_t mapy) const {
  return First([=](const WonderTowerDatabaseCell& tower) {
    return tower.kid == kid && tower.map_x == mapx && tower.map_y == mapy;
  });
}

int32_t WonderTowerDatabase::GetWonderTowerIndex(int64_t kid, int32_t mapx, int32_t mapy) const {
  const auto tower = GetWonderTower(kid, mapx, mapy);
  return tower ? tower->tower_id : -1;
}

std::shared_ptr<UserInfoDatabaseCell> MiniWonderDatabaseCell::WinerUserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(win_uid);
}

std::shared_ptr<UserInfoDatabaseCell> MiniWonderDatabaseCell::OwnerUserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(owner_uid);
}

void MiniWonderDatabaseCell::UpdateTroops() {
  m_Troops = troops.IsObject() ? DataUtils::ToObject<OrderedMap<int64_t, int64_t>>(troops)
                               : OrderedMap<int64_t, int64_t>();
}

int64_t MiniWonderDatabaseCell::TroopTotalCount() const {
  int64_t sum = 0;
  for (const auto& [uid, marchId] : m_Troops)
    if (const auto march = DBRefer::MarchDatabase().GetMarch(marchId)) sum += march->GetTroopCount();
  return sum;
}
