// DugoutModule: the shelter in which troops hide for a time.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"
#include "game/features/march/troops.h"

namespace Brimwork {
class State;
}
class CityTileDatabaseCell;
class IJob;

class DugoutModule : public BaseModule {
 public:
  bool IsDugoutLocked() const;
  int64_t GetTroopInDugout() const;
  bool DugoutHasTroop() const { return GetTroopInDugout() > 0; }

  // Seconds.
  int64_t GetLeftTimeForDugout() const;
  /// For how long they hide in all; 1 while nobody does.
  int64_t MaxTimeForDugout() const;
  /// Until the troops can be recalled.
  int64_t GetLeftTimeForRecall() const;

  /// The time is a row of DugoutTimeConfig.
  SentRequest SendHideTroop(const Troops& troops, int32_t dugoutTimeInternalId, const Lockable& lockable);
  SentRequest SendRecallTroop(const Lockable& lockable);

  /// Whether the tutorial of the dugout is due.
  bool ShouldStartGuide() const;
  /// The player has found the dugout by himself.
  void SkipGuide() const;

  void OnRegister() override;

 private:
  std::shared_ptr<CityTileDatabaseCell> Building() const;
  std::shared_ptr<IJob> HidingJob() const;
  void OnCityEnter(const std::shared_ptr<State>& from, const std::shared_ptr<State>& to);

  bool isCanShowGuide = false;  // the windows that greet the player are closed
};
