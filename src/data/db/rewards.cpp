#include "data/db/rewards.h"

#include <cmath>

#include "base/parse_number.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

namespace {

constexpr int64_t kDay = 86400;

int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

}  // namespace

std::shared_ptr<UserMonthCardDatabaseCell> UserMonthCardDatabase::GetDefaultCell() const {
  return First([](const UserMonthCardDatabaseCell&) { return true; });
}

bool UserMonthCardDatabase::HaveValidMonthCard() const {
  const auto card = GetDefaultCell();
  return card && card->expiration_date >= Now();
}

int32_t UserMonthCardDatabase::GetLeftDay() const {
  if (!HaveValidMonthCard()) return 0;
  return static_cast<int32_t>(std::ceil(static_cast<float>(GetDefaultCell()->expiration_date - Now()) / kDay));
}

bool UserMonthCardDatabase::TodayHaveReward() const {
  if (!HaveValidMonthCard()) return false;
  const int64_t today = Now() - Now() % kDay;
  return GetDefaultCell()->last_award_time < today;
}

bool UserMonthCardDatabase::HasBoughtMonthCard(int64_t uid) const {
  return First([uid](const UserMonthCardDatabaseCell& card) { return card.uid == uid; }) != nullptr;
}

int32_t DailyRewardDatabase::GetRawScoreByType(int32_t i_type) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  const auto task = First([=](const DailyRewardDatabaseCell& row) { return row.i_type == i_type && row.uid == player; });
  return task ? task->progress : 0;
}

std::vector<int32_t> NpcStoreDatabaseCell::GetAllGoods() const {
  std::vector<int32_t> places;
  for (const Json::Member& member : goods.Members())
    if (const auto place = ToInt(member.Key())) places.push_back(*place);
  std::ranges::sort(places);
  return places;
}
