// The king's skills and gifts, power lost in the kingdom war, towers and mini wonders.
#include "data/db/wonder.h"

#include "base/parse_number.h"
#include "data/db/city_ext.h"
#include "data/db/garrison.h"
#include "data/db/json_columns.h"
#include "data/db/row_time.h"
#include "data/db/user_info.h"

namespace {

/// The server's day as "yyyy-MM-dd".
std::string Today() {
  // The first ten characters are the date, the form in which dailyUseTimes has its keys.
  return TimeUtils::UnixTimeStmapToUtcDateTime(ServerTime::Now()).substr(0, 10);
}

/// What a player lost in the kingdom war before the king last called for replacements.
struct WarLosses {
  int64_t sum = 0;
  std::optional<int64_t> atFirst;  // before any of it was restored, when the server recorded that
};

WarLosses LossesOf(int64_t uid, const Json& skillHistory) {
  WarLosses losses;
  const auto city = DBRefer::CityExtDatabase().FindCell(uid);
  const Json& range = skillHistory["train_quickly"];
  // Without the player's city row or either index nothing is counted: the sum stays 0 and atFirst
  // empty.
  if (!city || !range.Has("last") || !range.Has("current")) return losses;
  const int32_t last = range["last"].AsInt();
  const int32_t current = range["current"].AsInt();
  // Keys of the column are indices, and those after last up to and including current count: with
  // last 3 and current 5, entries 4 and 5 are added. Keys that aren't numbers, such as "history",
  // are passed over.
  for (const Json::Member& loss : city->kingdom_war_lost_power.Members())
    if (const auto index = ToInt(loss.Key()); index && *index > last && *index <= current)
      losses.sum += loss.value.AsLong();
  // The recorded total applies only if it was taken at the same current index; one from another
  // index is ignored.
  const Json& history = city->kingdom_war_lost_power["history"];
  if (history.Has("power") && history.Has("index") && history["index"].AsInt() == current)
    losses.atFirst = history["power"].AsLong();
  return losses;
}

}  // namespace

void WonderDatabaseCell::OnPropertyChanged() {
  RefreshSkillInfo();
  RefreshGits();
}

void WonderDatabaseCell::RefreshSkillInfo() {
  // Merges into _skills: a skill that isn't sent keeps its data, and a new one starts from a
  // default entry.
  for (const auto& [skill, sent] : JsonColumn::OrEmpty<OrderedMap<int32_t, Json>>(king_skill_info)) {
    KingdomSkillData& data = _skills[skill];
    // The old value is the fallback, so a key left out of the message changes nothing. The daily
    // counts differ: when sent, they replace the whole map.
    data.cd = sent["cd"].AsLong(data.cd);
    data.useTimes = sent["use_times"].AsInt(data.useTimes);
    if (const Json* daily = sent.Find("daily_use_times"))
      data.dailyUseTimes = JsonColumn::OrEmpty<OrderedMap<std::string, int32_t>>(*daily);
  }
}

void WonderDatabaseCell::RefreshGits() {
  // Each part is replaced only if its key was sent, so a partial update leaves the other alone.
  if (const Json* sent = king_gifts.Find("sent_num"))
    SentNum = JsonColumn::OrEmpty<OrderedMap<std::string, int64_t>>(*sent);
  if (const Json* users = king_gifts.Find("sent_users"))
    SentUsers = JsonColumn::OrEmpty<std::vector<int64_t>>(*users);
}

int32_t WonderDatabaseCell::GetUseTimes(int32_t skillId) const {
  const KingdomSkillData* skill = _skills.Find(skillId);
  return skill ? skill->useTimes : 0;
}

int32_t WonderDatabaseCell::GetTodayUseTimes(int32_t skillId) const {
  const KingdomSkillData* skill = _skills.Find(skillId);
  // Counts are kept by day, so after midnight the lookup finds no entry for the new date and
  // nothing has to be reset.
  return skill ? skill->dailyUseTimes.Get(Today()) : 0;
}

int64_t WonderDatabaseCell::GetCD(int32_t skillId) const {
  const KingdomSkillData* skill = _skills.Find(skillId);
  // The stored cd is the moment the skill is ready again; this gives the seconds until then, 0 for
  // an unknown skill.
  return skill ? RowTime::Until(skill->cd) : 0;
}

int64_t WonderDatabaseCell::GetKingdomWarLostPower(int64_t uid) const {
  return LossesOf(uid, king_skill_history).sum;
}

Number2L WonderDatabaseCell::GetKingdomWarLostPowerInfo(int64_t uid) const {
  const auto [sum, atFirst] = LossesOf(uid, king_skill_history);
  // The pair is what has been restored and the total. With 1000 at first and 400 still lost it is
  // {600, 1000}; without a recorded total it is {0, 400}. The lower bound keeps a sum above the
  // record from giving a negative number.
  return atFirst ? Number2L{std::max<int64_t>(0, *atFirst - sum), *atFirst} : Number2L{0, sum};
}

std::shared_ptr<WonderTowerDatabaseCell> WonderTowerDatabase::GetWonderTower(int64_t kid, int32_t mapx,
                                                                             int32_t mapy) const {
  return First([=](const WonderTowerDatabaseCell& tower) {
    return tower.kid == kid && tower.map_x == mapx && tower.map_y == mapy;
  });
}

int32_t WonderTowerDatabase::GetWonderTowerIndex(int64_t kid, int32_t mapx, int32_t mapy) const {
  const auto tower = GetWonderTower(kid, mapx, mapy);
  // No tower at the place gives -1.
  return tower ? tower->tower_id : -1;
}

std::shared_ptr<UserInfoDatabaseCell> MiniWonderDatabaseCell::WinerUserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(win_uid);
}

std::shared_ptr<UserInfoDatabaseCell> MiniWonderDatabaseCell::OwnerUserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(owner_uid);
}

void MiniWonderDatabaseCell::UpdateTroops() {
  // TroopTotalCount counts from this parsed copy, so it shows a change of the column only after
  // this has run.
  m_Troops = JsonColumn::FromObject<MarchesByUid>(troops);
}

int64_t MiniWonderDatabaseCell::TroopTotalCount() const {
  return CountGarrisonTroops(m_Troops);
}
