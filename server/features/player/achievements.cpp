// Achievements: each group counts one kind of deeds, from the beginning on. Ranks pay points towards a level.
#include "server/db/user_achievement.h"
#include "server/db/user_info_ext.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/achievement.h"
#include "server/table/achievement_goal.h"
#include "server/table/achievement_main.h"
#include "server/table/achievement_rate.h"
#include "server/table/resource_main.h"

namespace server {
namespace {

/// The number of a rank's Param that its ParamBar names.
int64_t CountNeededFor(const table::AchievementMain& rank) {
  // ParamBar counts from 1. For "10|25|60" and 2, the loop runs once, finds the bar at 2 and sets
  // start to 3. ParamBar must not exceed the count of numbers.
  size_t start = 0;
  for (int64_t place = 1; place < rank.ParamBar; ++place) {
    start = rank.Param.find('|', start) + 1;
  }
  // Reading stops at the next bar, so "25|60" gives 25.
  return std::stoll(rank.Param.substr(start));
}

void BeginAchievements(Call& call, Account account) {
  call.Own<db::UserInfoExt>().achievement_level = 1;
  // Neighbours get no progress rows, and CountForAchievements passes over whoever has none. A new
  // player needs his rows even at 0, or his deeds would not count.
  if (!IsNeighbour(call, call.uid)) {
    for (const auto& goal : Rows<table::AchievementGoal>()) {
      call.Own<db::UserAchievement>(goal.Group).complete_num =
          ByAccount(account, int64_t{0}, goal.Young, goal.Seasoned);
    }
  }
}

void CountForAchievements(Call& call, const Deed& deed) {
  // No early end: one deed may advance several groups.
  for (const auto& goal : Rows<table::AchievementGoal>()) {
    if (const auto* progress =
            goal.Deed == deed.kind.name ? call.Find<db::UserAchievement>(call.uid, goal.Group) : nullptr) {
      call.Edit(*progress).complete_num += deed.count;
    }
  }
}

const OnNewPlayer beginAchievements(&BeginAchievements);
const OnDeed countForAchievements(&CountForAchievements);
// Closes the circle: a reward granted by GainReward may hold this resource, and UpgradeLevel
// measures the sum.
const OnGrant grantAchievementPoints(
    [](int64_t id) { return id == IdOf<table::ResourceMain>("resource_achievement_exp"); },
    [](Call& call, int64_t, int64_t amount) { call.Own<db::UserInfoExt>().achievement_exp += amount; });

}  // namespace

OPERATION(Achievement, GainReward) {
  auto& progress = call.Edit<db::UserAchievement>(call.uid, in.i_group_id);
  // Ranks are paid one per call and in order, even if the count already suffices for several.
  const auto* next = FindRow<table::AchievementMain>([&](const table::AchievementMain& row) {
    return row.Group == in.i_group_id && row.Rank == progress.rank + 1;
  });
  Require(next != nullptr, refusal::AlreadyDone);
  // The count is never reset, so each threshold is a total: with 30 deeds, ranks that need 10 and
  // 25 can both be claimed.
  Require(progress.complete_num >= CountNeededFor(*next), refusal::NotReady);
  ++progress.rank;
  Grant(call, next->Reward);
}

/// The chest is that of the level that is left.
OPERATION(Achievement, UpgradeLevel) {
  auto& lord = call.Own<db::UserInfoExt>();
  Require(lord.achievement_level < WholeConstant("achievement_rank_max"), refusal::AlreadyDone);
  // Must be looked up before the increment in the next line. Going from 3 to 4 asks for the
  // experience of row 4 and pays the chest of row 3.
  const auto& present = Row<table::AchievementRate>(std::to_string(lord.achievement_level));
  const auto& next = Row<table::AchievementRate>(std::to_string(++lord.achievement_level));
  // Compared but not spent; the points stay for later levels.
  Require(lord.achievement_exp >= next.Experience, refusal::NotReady);
  Grant(call, present.RewardItem);
  Grant(call, present.RewardResource);
}

}  // namespace server
