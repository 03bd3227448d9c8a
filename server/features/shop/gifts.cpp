// What the player gets for nothing: a gift for each level of his stronghold, and a chest now and then.
#include "server/db/city_ext.h"
#include "server/db/timed_chest.h"
#include "server/features/buildings/buildings.h"
#include "server/features/economy/goods.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/shop/lots.h"
#include "server/op/city.h"
#include "server/op/gift.h"
#include "server/rules/operation.h"
#include "server/table/level_gift.h"
#include "server/table/someone_gift_config.h"
#include "server/table/someone_gift_drop_main.h"

namespace server {
namespace {

Json ChestInfo(const db::TimedChest& chest) {
  return Json::Object({{"drop_id", chest.drop_id}, {"expiration_at", chest.expiration_at}});
}

// Draws a chest from the configured group, as rows of other groups get weight 0. It overwrites a
// chest that wasn't opened. Setting next_time anew is what keeps the chests coming, since that
// field is the timer.
void BringChest(Call& call, db::TimedChest& chest) {
  using Drop = table::SomeoneGiftDropMain;
  const auto& rules = Rows<table::SomeoneGiftConfig>().front();
  chest.drop_id = DrawLot<Drop>(call, [&](const Drop& drop) {
                    return drop.GroupId == rules.DropGroup ? drop.Weight : 0;
                  }).Id;
  chest.expiration_at = call.Now() + rules.CanGetTime;
  chest.next_time = call.Now() + rules.Cd;
}

// Only the timer's path pushes the news; GiveFirstGifts calls BringChest directly.
void BringNextChest(Call& call, db::TimedChest& chest) {
  BringChest(call, chest);
  call.Push("big_timer_chest", ChestInfo(chest));
}

/// The young player has yet to claim the gift of his level, the seasoned one those of his last two.
void GiveFirstGifts(Call& call, Account account) {
  if (IsNeighbour(call, call.uid)) {
    return;
  }
  // At stronghold level 10 a new account has levels 1 to 9 marked as claimed, a seasoned one 1 to
  // 8. At level 1 the result is 0 or less and the loop doesn't run.
  const int64_t claimed = StrongholdLevel(call) - ByAccount(account, 1, 1, 2);
  for (int64_t level = 1; level <= claimed; ++level) {
    call.Own<db::CityExt>().level_gift.push_back(level);
  }
  db::TimedChest& chest = call.Own<db::TimedChest>();
  if (account == Account::New) {
    // No chest is drawn yet: the timer alone is set, and BringNextChest brings the first one after
    // an hour.
    chest.next_time = call.Now() + Hour;
  } else {
    BringChest(call, chest);
  }
}

const OnNewPlayer firstGifts(&GiveFirstGifts);
const OnDue<db::TimedChest> nextChest(&db::TimedChest::next_time, &BringNextChest);
const OnLoader tellOfChest(Loader::Branch, "Gift:GetBigTimerChest");

}  // namespace

OPERATION(City, RewardLevelGift) {
  const auto& gift = Row<table::LevelGift>(std::to_string(in.level));
  Require(in.level <= StrongholdLevel(call), refusal::Locked);
  auto& claimed = call.Own<db::CityExt>().level_gift;
  // Claims are kept per level, so gifts can be taken in any order, but each only once.
  Require(std::ranges::count(claimed, in.level) == 0, refusal::AlreadyDone);
  claimed.push_back(in.level);
  Grant(call, gift.Reward);
}

OPERATION(Gift, GetBigTimerChest) {
  const auto* chest = call.Find<db::TimedChest>(call.uid);
  // A player without a row gets the values of a default chest, so that the answer has the same
  // fields either way.
  call.payload = ChestInfo(chest ? *chest : db::TimedChest{});
}

OPERATION(Gift, OpenBigTimerChest) {
  db::TimedChest& chest = call.Own<db::TimedChest>();
  Require(call.Now() < chest.expiration_at, "The boat has no chest for you at present.");
  // The exchange empties drop_id while its old value still finds the row. With the expiry set to
  // 0, a second opening is refused; next_time is untouched, so opening early doesn't hasten the
  // next chest.
  const auto& drop = Row<table::SomeoneGiftDropMain>(std::exchange(chest.drop_id, {}));
  chest.expiration_at = 0;
  Grant(call, drop.ItemId, drop.Value);
}

}  // namespace server
