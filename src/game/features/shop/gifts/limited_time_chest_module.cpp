// Keeps the chest as the server announces it.
#include "game/features/shop/gifts/limited_time_chest_module.h"

#include "data/config/drop.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/shop/fly_in.h"
#include "net/requests/gift.h"

// Keeps the one chest that the server last announced, whether as the answer to a request or as a
// push. Once a chest has been opened, the stored one is dropped and its content flies in. Both
// handlers end by raising LIMITED_TIME_CHEST_UPDATE, on which displays read the chest again.
REGISTER_MODULE(LimitedTimeChestModule, Wake::BeforeFirstData);

int64_t BigTimerChestInfo::GetLeftTime() const {
  return expiration_at - ServerTime::Now();
}

void BigTimerChestInfo::ReadJson(const Json& token) {
  drop_id = token["drop_id"].AsText();
  expiration_at = token["expiration_at"].AsLong();
}

void LimitedTimeChestModule::OnRegister() {
  Listen().Answer<GiftGetBigTimerChestParameter>(&LimitedTimeChestModule::OnGetBigTimerChest);
  Listen().Answer(PushConstant::PUHS_LIMITED_TIME_CHEST_START, &LimitedTimeChestModule::OnGetBigTimerChest);
  Listen().Success<GiftOpenBigTimerChestParameter>(&LimitedTimeChestModule::OnOpened);
}

void LimitedTimeChestModule::SendGetBigTimerChestInfo() {
  SendRequest(GiftGetBigTimerChestParameter());
}

void LimitedTimeChestModule::OnGetBigTimerChest(bool, const BaseServiceResponse& response) {
  // An answer without a payload leaves the last chest in place, yet the event is still raised.
  if (!response.payload.IsNull()) {
    bigTimerChestInfo = DataUtils::ToObject<std::shared_ptr<::BigTimerChestInfo>>(response.payload);
  }
  RaiseEvent(EventConstant::LIMITED_TIME_CHEST_UPDATE);
}

void LimitedTimeChestModule::OnOpened() {
  // Holds on to the chest, because the next line empties the member and its drop_id is still
  // needed.
  const auto chest = bigTimerChestInfo;
  ClearBigTimerChestInfo();
  // With no chest, or a drop_id that the config doesn't have, nothing flies in, but the update
  // still goes out.
  if (const auto* drop = chest ? ConfigRefer::SomeoneGiftDropMainConfig().Find(chest->drop_id) : nullptr) {
    FlyIn(drop->ItemId, drop->Value);
  }
  RaiseEvent(EventConstant::LIMITED_TIME_CHEST_UPDATE);
}

void LimitedTimeChestModule::OpenCollectTimeChestUI() const {
  if (bigTimerChestInfo) {
    Open<LimitedTimeChestCollectUIMediator>();
  }
}
