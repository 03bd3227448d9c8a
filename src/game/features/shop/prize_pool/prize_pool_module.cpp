// Asks for the pool's state, prize and history.
#include "game/features/shop/prize_pool/prize_pool_module.h"

#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/prize_pool/parameters.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/activity.h"

// Keeps the last known state of the pool and replaces it from three sources: answers to GetInfo,
// server pushes, and a new request once the phase has ended. Answers pass through TakeAnswer,
// which compares claim counts, while pushes go to Take directly. Collecting a prize raises the
// count, shows the prize or a toast, and asks for the state again. Windows learn of changes
// through the two events or the action they passed.
REGISTER_MODULE(IapPrizePoolModule);

namespace {

constexpr const char* UnreadableState =
    "ActivityGetCycleDiamondInfoParameter: payload can't Decode to IapPrizePoolGetInfoData";

// A payload that isn't an object gives null, so callers can tell "no state" from a state full of
// default values.
IapPrizePoolModule::State StateIn(const Json& payload) {
  return payload.IsObject() ? DataUtils::ToObject<std::shared_ptr<IapPrizePoolGetInfoData>>(payload)
                            : nullptr;
}

// The lambda keeps only the pointer, so the name must outlive the request; the string literals
// passed here do.
auto LogRefusalOf(const char* callback) {
  return [callback](const BaseServiceResponse& response) {
    NLogger::Error("{0} ResponseCallback ERROR:{1}{2}", callback, "False", response.payload.Write());
  };
}

}  // namespace

void IapPrizePoolModule::OnRegister() {
  Listen().Push(PushConstant::ACTIVITY_CYCLE_DIAMOND, &IapPrizePoolModule::OnPushed);
  Listen().EveryFrame(&IapPrizePoolModule::Tick);
}

SentRequest IapPrizePoolModule::GetInfo(Lockable lockable, Delegate<void(State)> action) {
  // The claim count is copied when the request is sent, so that the answer can be compared with
  // the count at its arrival.
  const auto take = [this, action, claims = _claims](const BaseServiceResponse& response) {
    TakeAnswer(response, claims);
    // Passes on the stored state, even if this answer was dropped as outdated; it may be null.
    action(_data);
  };
  return SendRequest(ActivityGetCycleDiamondInfoParameter(), lockable)
      .Then(this, take)
      .Else(this, LogRefusalOf("ActivityGetCycleDiamondInfoParameter"));
}

void IapPrizePoolModule::GetInfo() {
  const auto take = [this, claims = _claims](const BaseServiceResponse& response) {
    TakeAnswer(response, claims);
    RaiseEvent(IapPrizePoolInfoChangedEvent(_data));
  };
  SendQuietly(ActivityGetCycleDiamondInfoParameter()).Then(this, take);
}

/// What was asked for before a prize was collected still offers it. The next answer is on its way then.
void IapPrizePoolModule::TakeAnswer(const BaseServiceResponse& response, int64_t claimsThen) {
  // A request sent at count 0 and answered after a claim has made it 1 is dropped, so the old
  // prize doesn't come back into _data.
  if (claimsThen == _claims) {
    Take(StateIn(response.payload));
  }
}

void IapPrizePoolModule::Take(State state) {
  _data = std::move(state);
  // Kept apart from _data because Tick clears _data but still needs the end of the phase for
  // IsDue.
  _phaseEnd = _data ? _data->endAt : 0;
  if (!_data) {
    NLogger::Log(UnreadableState);
  }
}

void IapPrizePoolModule::TakeReward(Lockable lockable) {
  SendRequest(ActivityClaimCycleDiamondParameter(), lockable)
      .Then(this, &IapPrizePoolModule::OnRewardTaken)
      .Else(this, LogRefusalOf("OnResponsTakeRewardResponseCallback"));
}

void IapPrizePoolModule::OnRewardTaken(const BaseServiceResponse& response) {
  // Must come before GetInfo below: that request then carries the new count and is accepted, while
  // the ones sent earlier are dropped. It also rises when the answer held no diamonds.
  ++_claims;
  const auto prize = DataUtils::ToObject<IapPrizePoolRewardData>(response.payload);
  if (prize.Diamond > 0) {
    ModuleRefer::GamePopupModule().ShowAwaited(UINameConstant::IapPrizePoolMainUIMediator,
                                               UINameConstant::IapPrizePoolClaimUIMediator,
                                               AsParameter(IapPrizePoolClaimParameter{.data = prize}));
  } else {
    Toast("toast_prize_pool_no_prizes_yet");
  }
  GetInfo();  // the prize no longer waits
}

void IapPrizePoolModule::GetLog(Lockable lockable, Delegate<void(IapPrizePoolLogData)> action) {
  const auto take = [action](const BaseServiceResponse& response) {
    action({DataUtils::ToObject<std::vector<IapPrizePoolLogItemData>>(response.payload)});
  };
  SendRequest(ActivityGetCycleDiamondLogParameter(), lockable)
      .Then(this, take)
      .Else(this, LogRefusalOf("OnGetLogResponseCallback"));
}

void IapPrizePoolModule::OnPushed(const Json& payload) {
  // An unreadable push leaves the stored state as it was, unlike an unreadable answer, which
  // clears it.
  if (const State state = StateIn(payload)) {
    Take(state);
    RaiseEvent(IapPrizePoolStatusChangedEvent(state));
  } else {
    NLogger::Warn(UnreadableState);
  }
}

void IapPrizePoolModule::Tick() {
  if (_nextPhase.IsDue(_phaseEnd)) {
    // Cleared before asking, so data() doesn't offer the finished phase while the answer is under
    // way.
    _data = nullptr;
    GetInfo();
  }
}
