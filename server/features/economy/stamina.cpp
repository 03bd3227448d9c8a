// The client works the present stamina out from the time at which it will be full.
#include "server/features/economy/stamina.h"

#include "server/db/user_info_ext.h"
#include "server/features/economy/benefits.h"
#include "server/features/inventory/items.h"
#include "server/rules/operation.h"

namespace server {
namespace {

// At least 1, because callers divide by it.
int64_t SecondsPerStamina(Call& call) {
  return std::max<int64_t>(1, BoostedUp(call, "calc_lord_stamina_recovery_time"));
}

const OnNewPlayer fullStamina([](Call& call, Account) { ChangeStamina(call, 0); });
const OnItemUse useStamina("lord_stamina",
                           [](Call& call, const ItemUse& use) { ChangeStamina(call, use.Value()); });

}  // namespace

int64_t Stamina(Call& call) {
  const auto& user = call.Get<db::UserInfoExt>(call.uid);
  const int64_t each = SecondsPerStamina(call);
  // Rounded up, as a point that is still growing is missing. With 650 seconds left at 300 each,
  // (650 + 299) / 300 = 3 are missing.
  const int64_t missing = (std::max<int64_t>(0, user.stamina_recover_time - call.Now()) + each - 1) / each;
  // The stored number wins when it is higher, which keeps stamina beyond the maximum.
  return std::max(user.stamina, WholeConstant("lord_stamina_max") - missing);
}

void ChangeStamina(Call& call, int64_t change) {
  const int64_t stamina = Stamina(call) + change;
  Require(stamina >= 0, "You don't have enough stamina.");
  auto& user = call.Own<db::UserInfoExt>();
  user.stamina = stamina;
  user.stamina_recover_time = RecoverTime(
      call, user.stamina_recover_time, WholeConstant("lord_stamina_max") - stamina, SecondsPerStamina(call));
}

int64_t RecoverTime(Call& call, int64_t formerTime, int64_t missing, int64_t secondsForEach) {
  // Keeps the progress of the point that is growing. At 650 seconds left and 300 each, 50 remain
  // for the next point and 250 are gone. Taking 10 raises the missing from 3 to 13: 13 * 300 - 250
  // = 3,650, just 3,000 more.
  const int64_t untilNext = std::max<int64_t>(0, formerTime - call.Now()) % secondsForEach;
  const int64_t gone = untilNext > 0 ? secondsForEach - untilNext : 0;
  return call.Now() + std::max<int64_t>(0, missing * secondsForEach - gone);
}

}  // namespace server
