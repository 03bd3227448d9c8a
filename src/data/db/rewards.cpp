// The month card and the NPC store.
#include "data/db/rewards.h"

#include <cmath>

#include "base/parse_number.h"
#include "data/db/row_time.h"

// Accepts whichever row comes first; callers must be ready for null.
std::shared_ptr<UserMonthCardDatabaseCell> UserMonthCardDatabase::GetDefaultCell() const {
  return First([](const UserMonthCardDatabaseCell&) { return true; });
}

bool UserMonthCardDatabase::HaveValidMonthCard() const {
  const auto card = GetDefaultCell();
  // The card still counts in the very second it expires.
  return card && card->expiration_date >= ServerTime::Now();
}

int32_t UserMonthCardDatabase::GetLeftDay() const {
  // Also guards the next line, which uses the card without a null check.
  if (!HaveValidMonthCard()) return 0;
  const auto left = static_cast<float>(RowTime::Until(GetDefaultCell()->expiration_date));
  // A day that has begun counts whole: 90000 seconds left give 2 days, 86400 give 1.
  return static_cast<int32_t>(std::ceil(left / RowTime::Day));
}

bool UserMonthCardDatabase::TodayHaveReward() const {
  return HaveValidMonthCard() && GetDefaultCell()->last_award_time < RowTime::StartOfToday();
}

bool UserMonthCardDatabase::HasBoughtMonthCard(int64_t uid) const {
  return Any([uid](const UserMonthCardDatabaseCell& card) { return card.uid == uid; });
}

std::vector<int32_t> NpcStoreDatabaseCell::GetAllGoods() const {
  std::vector<int32_t> places;
  // Keys that aren't whole numbers are skipped. Sorting by number puts 10 after 9, whatever order
  // the keys had.
  for (const Json::Member& member : goods.Members())
    if (const auto place = ToInt(member.Key())) places.push_back(*place);
  std::ranges::sort(places);
  return places;
}
