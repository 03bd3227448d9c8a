// From time to time a treasure passes by a level that has been won. It is there for some hours.
#include "server/features/economy/goods.h"
#include "server/features/expedition/levels.h"
#include "server/features/expedition/military_orders.h"
#include "server/features/inventory/items.h"
#include "server/features/login/results.h"
#include "server/op/expedition.h"
#include "server/rules/operation.h"
#include "server/table/city_pve_main_special.h"

namespace server {
namespace {

using table::CityPveMainSpecial;

constexpr int64_t FirstWait = 10 * Minute;
constexpr int64_t OfferTime = 4 * Hour;
constexpr int64_t WaitAfterOffer = 8 * Hour;

std::vector<const CityPveMainSpecial*> WithinReach(const db::Expedition& run) {
  std::vector<const CityPveMainSpecial*> treasures;
  for (const auto& treasure : Rows<CityPveMainSpecial>()) {
    if (IsWon(run, treasure.Unlock)) {
      treasures.push_back(&treasure);
    }
  }
  return treasures;
}

int64_t DrawBeast(Call& call, const CityPveMainSpecial& treasure) {
  // A draw by weight: with weights 3 and 2 the place is 0 to 4, of which 0 to 2 fall to the first
  // beast and 3 and 4 to the second. The minimum of 1 keeps the range valid for an empty list,
  // which ends in 0, no beast.
  int64_t place = call.Random(std::max<int64_t>(1, Sum(treasure.Beast)));
  for (const auto& [beast, weight] : treasure.Beast) {
    if ((place -= weight) < 0) {
      return beast;
    }
  }
  return 0;
}

void Offer(Call& call, db::Expedition& run, const CityPveMainSpecial& treasure) {
  run.i_special = treasure.InternalId;
  run.special_beast = DrawBeast(call, treasure);
  // Both times are the same: when the offer expires, ChangeOffer is due and ends it.
  run.special_expire_time = run.special_change_time = call.Now() + OfferTime;
  call.Push("city_pve_special", Json::Object({{"info", ToJson(run)}}));
}

void EndOffer(Call& call, db::Expedition& run) {
  // Reached when the time runs out and also after a victory. Without a treasure on offer, the next
  // due time makes a new one.
  run.i_special = 0;
  run.special_change_time = call.Now() + WaitAfterOffer;
}

void ChangeOffer(Call& call, db::Expedition& run) {
  // The two states take turns: a treasure on offer is ended, and after the wait another is drawn.
  // i_special tells which it is.
  if (run.i_special != 0) {
    return EndOffer(call, run);
  }
  const auto treasures = WithinReach(run);
  // The draw needs at least one treasure within reach. ExpectTreasures starts the clock only when
  // there is one, and a level that has been won stays won.
  Offer(call, run, *treasures[static_cast<size_t>(call.Random(std::ssize(treasures)))]);
}

/// The seasoned player finds a treasure at once, one that is too well guarded for him.
void MakeFirstOffer(Call& call, Account account) {
  if (account == Account::Seasoned) {
    // The offer sets its own due time, which replaces the first wait that ExpectTreasures may have
    // set when the lord set out.
    Offer(call, call.Own<db::Expedition>(), Row<CityPveMainSpecial>("treasure_3"));
  }
}

const OnDue<db::Expedition> changeOffer(&db::Expedition::special_change_time, &ChangeOffer);
const OnNewPlayer makeFirstOffer(&MakeFirstOffer, OnNewPlayer::Stage::Last);

}  // namespace

void ExpectTreasures(Call& call) {
  auto& run = call.Own<db::Expedition>();
  // 0 means that the clock has never been started. Afterwards Offer and EndOffer keep it going, so
  // later calls change nothing and can't put off a due time.
  if (run.special_change_time == 0 && !WithinReach(run).empty()) {
    run.special_change_time = call.Now() + FirstWait;
  }
}

OPERATION(Expedition, ChallengeSpecial) {
  auto& run = call.Own<db::Expedition>();
  Require(run.i_special != 0, "The treasure is gone.");
  const auto& treasure = Row<CityPveMainSpecial>(run.i_special);
  // Orders are spent on a defeat too, but the treasure then stays, and can be tried again until
  // its time is over.
  ChangeMilitaryOrders(call, -treasure.StaminaCost);
  if (WinsLevel(call, treasure.NpcMonster, treasure.UnitWeight, in.i_beast)) {
    Amounts spoils = AmountsOf(treasure.RewardResource) + AmountsOf(treasure.RewardItemlist) +
                     DrawRewards(call, treasure.RewardCollect);
    // The additional reward is for bringing the very beast that was drawn for this offer.
    if (in.i_beast == run.special_beast) {
      spoils += AmountsOf(treasure.BeastReward);
    }
    GrantSpoils(call, spoils);
    EndOffer(call, run);
    Report(call, deed::WonLevel, treasure.InternalId);
  }
  // EndOffer has set run.i_special to 0 after a victory, so the id comes from the table's row.
  call.payload.Set("i_special", treasure.InternalId);
  call.payload.Set("info", ToJson(run));
  KeepResult(call, "battle");
}

}  // namespace server
