// IapPrizePoolModule: the pool of diamonds that everybody's purchases fill and that the buyers share.
#pragma once

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "framework/service/successor_request.h"
#include "game/features/shop/prize_pool/prize_pool_data.h"

/// The actions are called only for answers in which the server has agreed.
class IapPrizePoolModule : public BaseModule {
 public:
  using State = IapPrizePoolGetInfoData::Pointer;

  /// What was last told; null before that and once its phase is over.
  const State& data() const { return _data; }

  /// The state is null when the answer has none.
  SentRequest GetInfo(Lockable lockable, Delegate<void(State)> action);
  /// IapPrizePoolInfoChangedEvent follows.
  void GetInfo();
  /// Celebrates the prize wherever the player is by then.
  void TakeReward(Lockable lockable);
  void GetLog(Lockable lockable, Delegate<void(IapPrizePoolLogData)> action);

  void OnRegister() override;

 private:
  void Take(State state);
  void TakeAnswer(const BaseServiceResponse& response, int64_t claimsThen);
  void OnRewardTaken(const BaseServiceResponse& response);
  void OnPushed(const Json& payload);
  void Tick();

  State _data;
  int64_t _claims = 0;  // the prizes that have been collected
  int64_t _phaseEnd = 0;
  SuccessorRequest _nextPhase;
};
