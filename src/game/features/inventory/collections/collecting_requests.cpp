// The collecting module's requests, and what follows their answers.
#include "data/config/collection.h"
#include "data/db/lord.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/collect.h"

namespace {

// Sends the collecting requests and turns their answers into toasts, flying rewards and UI events.
// A sender may attach userData, and the handler of that answer reads it back by type: a reward
// list for a collected piece, a CollectingExchangeMsgData for a combination. So what flies in is
// what the caller attached, not something read from the server's answer. OnRegister ties requests
// to handlers and has to run before any answer can be handled.
void FlyIn(std::initializer_list<const std::vector<Reward>*> lists) {
  HudItemCollectionParameter gains;
  for (const auto* rewards : lists) {
    if (rewards != nullptr) {
      gains.AddRewards(*rewards);
    }
  }
  Open<HudItemCollectionMediator>(std::move(gains));
}

void TellPieceChanged() {
  RaiseEvent(EventConstant::COLLECTING_UPDATE_ITEM_UI);
}

}  // namespace

void CollectingModule::OnRegister() {
  // Answer handlers are given the result and so deal with refusals too; a Success handler gets no
  // result to check.
  Listen().Answer<CollectSetCollectedParameter>(&CollectingModule::OnCollectedAnswer);
  Listen().Answer<CollectUnlockParameter>(&CollectingModule::OnUnlockAnswer);
  Listen().Success<CollectCombineParameter>(&CollectingModule::OnCombined);
  Listen().On(DBRefer::UserCollectDatabase().OnChanged,
              [](const std::shared_ptr<UserCollectDatabaseCell>& row) {
                // The database can report rows of other players, so only the player's own row is
                // passed on.
                if (row && row->uid == ModuleRefer::PlayerModule().Uid()) {
                  RaiseEvent(EventConstant::COLLECTING_USERDB_CHANGED, row);
                }
              });
}

void CollectingModule::SendUnLock(const std::string& s_collect_main, Lockable lockable) {
  SendRequest(CollectUnlockParameter(s_collect_main), lockable);
}

SentRequest CollectingModule::SendCollected(const std::string& s_collect_main, Lockable lockable,
                                            std::any userData) {
  return SendRequest(CollectSetCollectedParameter(s_collect_main), lockable, std::move(userData));
}

// OnRegister subscribes to no answer of this request; a caller that wants to follow it up has the
// returned SentRequest.
SentRequest CollectingModule::SendDonate(const std::string& s_collect_main, int64_t i_item,
                                         int64_t donate_num, Lockable lockable) {
  return SendRequest(CollectDonateParameter(s_collect_main, i_item, donate_num), lockable);
}

void CollectingModule::SendCombine(int32_t i_combine, Lockable lockable, std::any userData) {
  SendRequest(CollectCombineParameter(i_combine), lockable, std::move(userData));
}

void CollectingModule::OnUnlockAnswer(bool result) {
  if (result) {
    Toast("toast_treasure_egg_unlock_success");
  }
  // Raised after a refusal as well, so listeners refresh whatever the result was.
  TellPieceChanged();
}

void CollectingModule::OnCollectedAnswer(bool result, const BaseServiceResponse& response) {
  if (result) {
    Toast("toast_treasure_egg_submit_success");
    FlyIn({response.UserDataAs<std::vector<Reward>>()});
  }
  TellPieceChanged();
}

void CollectingModule::OnCombined(const BaseServiceResponse& response) {
  const auto* exchange = response.UserDataAs<CollectingExchangeMsgData>();
  // Without the attached exchange there is no telling which rewards to show, so nothing flies in.
  if (exchange == nullptr || exchange->Config == nullptr) {
    return;
  }
  const CollectCombineConfigCell& combination = *exchange->Config;
  // A normal exchange shows the item and resource lists together; otherwise FirstTimeReward is
  // shown alone, without them.
  if (exchange->IsNormal) {
    FlyIn({&combination.ItemlistReward, &combination.ResourceMainReward});
  } else {
    FlyIn({&combination.FirstTimeReward});
  }
}
