#include "game/features/military/rally/rally_module.h"

#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/rally.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/march/march_confirmation.h"
#include "net/requests/item.h"
#include "net/requests/rally.h"

REGISTER_MODULE(RallyModule);

namespace {

/// What to do when the server warns that others are on their way to the target.
struct RallyStartRallyUserData {
  Delegate<void()> confirm;
};

template <class Request>
void SendAndConfirmIfWarned(Request request) {
  const auto confirm = [request] {
    WarnBeforeMarch("march_target_incoming_description", [request] {
      Request again = request;
      again.confirm = true;
      SendRequest(std::move(again));
    });
  };
  SendRequest(std::move(request), {}, RallyStartRallyUserData{confirm});
}

void ConfirmIfWarned(const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<RallyStartRallyUserData>();
  if (asked && response.payload["confirm"].AsBool()) {
    asked->confirm();
  }
}

}  // namespace

void RallyModule::OnRegister() {
  Listen().Answer<RallyStartRallyParameter>(&Self::OnStartRally);
  Listen().Success<RallyStartGveRallyParameter>(&ConfirmIfWarned);
  Listen().Answer<RallyJoinRallyParameter>(&Self::OnJoinRally);
}

void RallyModule::StartRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t beastId,
                             Lockable lockable) {
  SendRequest(RallyStartRallyParameter(x, y, time, TroopsToJson(soldiers), beastId, false), lockable);
}

void RallyModule::StartSuperMineRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers,
                                      int64_t beastId) {
  SendAndConfirmIfWarned(RallyStartRallyParameter(x, y, time, TroopsToJson(soldiers), beastId, false));
}

void RallyModule::StartGVERally(int32_t x, int32_t y, int64_t time, const Troops& soldiers, int64_t bossIndex,
                                int64_t beastId) {
  SendAndConfirmIfWarned(
      RallyStartGveRallyParameter(x, y, time, TroopsToJson(soldiers), bossIndex, beastId, false));
}

void RallyModule::StartAllianceBossRally(int32_t x, int32_t y, int64_t time, const Troops& soldiers,
                                         int64_t beastId) {
  SendRequest(RallyStartAllianceBossRallyParameter(x, y, TroopsToJson(soldiers), time, beastId));
}

void RallyModule::OnStartRally(bool ret, const BaseServiceResponse& response) {
  if (ret && response.payload.Has("confirm")) {
    ConfirmIfWarned(response);
  } else if (!ret || !HandlePeaceShield<RallyStartRallyParameter>(response)) {
    RaiseMarchStartResult();
  }
}

void RallyModule::JoinRally(int64_t rallyId, const Json& troops, int64_t beastId, Lockable lockable) {
  if (const auto rally = DBRefer::RallyDatabase().FindCell(rallyId); rally && rally->CanJoin()) {
    SendRequest(RallyJoinRallyParameter(rallyId, troops, beastId, false), lockable);
  }
}

void RallyModule::OnJoinRally(bool ret, const BaseServiceResponse& response) {
  if (ret && HandlePeaceShield<RallyJoinRallyParameter>(response)) {
    return;
  }
  if (const auto request = response.ParamAs<RallyJoinRallyParameter>(); ret && request) {
    RallyEvent update(RallyEvent::RALLY_UPDATE);
    update.RallyId = request->rally_id;
    EventManager::Instance().TriggerEvent(update);
  }
  RaiseMarchStartResult();
}

void RallyModule::RecallRally(int64_t rallyId) {
  const std::string itemId = "item_rally_recall";
  const int32_t item = ConfigRefer::ItemlistConfig().s2i(itemId);
  const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item);
  Open<SingleItemUseOrBuyMediator>({
      .ItemId = itemId,
      .ItemUserParam = std::make_shared<ItemUseRallyRecallParameter>(item, 1, rallyId),
      .ItemBuyUserParam =
          std::make_shared<ItemBuyAndUserLordRallyRecallParameter>(offer ? offer->InternalId : 0, 1, rallyId),
  });
}
