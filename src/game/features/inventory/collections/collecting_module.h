// CollectingModule: collections. Types hold groups, and groups hold pieces, which are unlocked, then
// collected, and can then be exchanged in combinations. A piece's Id is its item's id as text; its InternalId
// is another number.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class CollectCombineConfigCell;
class CollectGroupConfigCell;
class CollectMainConfigCell;

/// The user data of an exchange.
struct CollectingExchangeMsgData {
  const CollectCombineConfigCell* Config = nullptr;
  bool IsNormal = false;  // it has been exchanged before
};

class CollectingModule : public BaseModule {
 public:
  enum class CollectState : int32_t { Lock = 0, UnCollect = 1, Collect = 2 };
  /// The filters of a type's groups.
  enum class Muen { All = 0, UnCollect = 1, CanLock = 2, CanCollect = 3, CanConvert = 4 };

  void OnRegister() override;

  // The state of a piece by its row, its Id or its InternalId.
  CollectState GetStateByID(const CollectMainConfigCell* config) const;
  CollectState GetStateByID(const std::string& s_collecting) const;
  CollectState GetStateByID(int32_t i_collecting) const;
  /// The piece that an item is; null for any other item.
  static const CollectMainConfigCell* PieceOfItem(int32_t i_item);

  std::vector<CollectMainConfigCell*> GetItemsByGroup(const CollectGroupConfigCell& group) const;
  std::vector<CollectCombineConfigCell*> GetCombineByGroup(const CollectGroupConfigCell& group) const;
  std::vector<CollectGroupConfigCell*> GetGroupByMuen(int32_t i_type, Muen type) const;
  struct Progress {
    int32_t collected = 0;
    int32_t max = 0;
    /// "3/12"
    std::string Text() const;
  };
  Progress GetGroupColletedByType(int32_t i_type) const;
  int32_t GetCollectDonateCount(const std::string& s_collcting, int32_t i_item) const;
  bool WasExchanged(int32_t i_combine) const;

  // What the player could do now.
  bool IsEnoughUnLock(int32_t i_collecting) const;
  bool IsEnoughCollect(int32_t i_collecting) const;
  bool IsEnoughExchange(int32_t i_combine) const;
  // With any piece or combination of a group.
  bool IsHaveEnoughUnLockByGroup(const CollectGroupConfigCell& group) const;
  bool IsHaveEnoughCollectByGroup(const CollectGroupConfigCell& group) const;
  bool HasEnoughExchangeByGroup(const CollectGroupConfigCell& group) const;

  /// Whether all its pieces are collected.
  bool IsWholeGroup(const CollectGroupConfigCell& group) const;

  /// Counts over the groups of a type.
  struct Notification {
    int32_t red = 0;     // one for a piece to unlock, one for a piece to collect
    int32_t yellow = 0;  // one for an exchange
  };
  Notification GetCollectingMainNotification(int32_t i_type) const;

  /// "3/5" in colours. With `useCustomStr`, a piece that isn't collected shows its state instead.
  static std::string GetNumberString(int64_t cur, int64_t max, CollectState state, bool useCustomStr);
  /// The state in a word, green when collected and otherwise red.
  static std::string GetStateString(CollectState state);

  void SendUnLock(const std::string& s_collect_main, Lockable lockable);
  /// `userData`: the piece's rewards, a std::vector<Reward>, which fly in.
  SentRequest SendCollected(const std::string& s_collect_main, Lockable lockable, std::any userData);
  SentRequest SendDonate(const std::string& s_collect_main, int64_t i_item, int64_t donate_num,
                         Lockable lockable);
  /// `userData`: a CollectingExchangeMsgData.
  void SendCombine(int32_t i_combine, Lockable lockable, std::any userData);

 private:
  void OnUnlockAnswer(bool result);
  void OnCollectedAnswer(bool result, const BaseServiceResponse& response);
  void OnCombined(const BaseServiceResponse& response);
};
