// DiyLotteryModule: the state of the lottery whose prizes the player chooses himself.
#pragma once

#include <string>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/daily/lottery/lottery_info.h"

class DiyLotteryGroupConfigCell;

class DiyLotteryModule : public BaseModule {
 public:
  DiyLotteryActivityState State() const { return _diyActivityState; }
  /// Null before the server has told it, and while the lottery is closed or paused.
  const std::shared_ptr<DiyLotteryInfoPayload>& Info() const { return _diyLotteryInfo; }
  /// Whether the player can enter it now.
  bool IsRunning() const;

  void SendDiyLotteryGetInfo();
  /// The pool is confirmed.
  bool IsCreateDone() const;
  /// All its prizes are drawn.
  bool IsRafffleDone() const;

  /// The pool that is being built. It outlives its window, but not a change of the account.
  std::vector<int32_t>& PreSelectedLotteryItemList();

  // Without a state nothing opens.
  /// The draws of a confirmed pool, otherwise a new pool.
  void EnterLotteryUI() const;
  void OpenCreateLotteryUI() const;
  void OpenRaffleLotteryUI() const;
  void OpenRaffleHistoryUI() const;
  void OpenDiyLotteryGetMoreUI() const;
  /// Tells why the lottery has stopped, and closes its windows once the player has read it.
  void TellStop(int openMessageBox) const;

  // Of the present event. Without a state there is no row, no currency and no picture.
  DiyLotteryGroupConfigCell* GetDiyLotteryGroupConfigCell() const;
  int32_t GetCurrencyValue() const;
  std::string GetCurrencyImage() const;
  bool HasGetMoreNotification() const;
  FreeReward GetFreeReward() const;

  void OnRegister() override;

 private:
  void OnPushed(const Json& payload);
  void OnNewDay();
  void OnDailyPoints();
  void TakeInfo(std::shared_ptr<DiyLotteryInfoPayload> info);
  void TakeChange(std::shared_ptr<DiyLotteryInfoPayload> info);
  void OnInfo(const BaseServiceResponse& response);
  void OnPoolConfirmed(const BaseServiceResponse& response);
  void OnDrawn(const BaseServiceResponse& response);
  void OnFreeReward(bool result, const BaseServiceResponse& response);

  DiyLotteryActivityState _diyActivityState = DiyLotteryActivityState::DIY_GOING;
  std::shared_ptr<DiyLotteryInfoPayload> _diyLotteryInfo;
  int64_t _changes = 0;  // the draws, new pools and free rewards that have been answered
};
