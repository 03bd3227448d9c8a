// SuperMineSlotData: one place among the guards or the gatherers of a super mine.
#pragma once

#include "game/features/march/march_slot.h"

/// Higher ones come first in the list of guards.
enum class SuperMineTroopSlotStatus {
  None = 0,
  UniqueGather = 1,  // not for the player, who already guards this mine
  EmptyGather = 2,
  MineGather = 3,
  UniqueGuard = 4,  // not for the player, who already gathers here
  EmptyGuard = 5,
  AllianceGuard = 6,
  AllianceGather = 7,
  MineGuard = 8,
};

class SuperMineSlotData : public MarchSlot {
 public:
  using Status = SuperMineTroopSlotStatus;

  /// `resourceId`: what is mined here.
  explicit SuperMineSlotData(int32_t resourceId) : _resourceId(resourceId) {}

  Status status = Status::None;
  bool isGuard = false;

  void Clear(bool forGuard);
  /// Whether the march is the player's.
  bool SetGuard(std::shared_ptr<MarchDatabaseCell> march);
  bool SetGather(std::shared_ptr<MarchDatabaseCell> march);
  void SwitchStatus(Status to) { status = to; }
  void SwitchStatus(Status from, Status to) { status = status == from ? to : status; }

  /// Null while the place is free.
  const std::shared_ptr<MarchDatabaseCell>& march() const { return _cell; }
  bool IsMySlot() const;
  int64_t uid() const;
  int64_t rallyId() const { return _cell ? _cell->rally_id : 0; }

  // Seconds.
  int64_t GetMarchTotalTime() const;
  int64_t GetMarchElapsedTime() const { return _cell ? _cell->Elapsed() : 0; }
  int64_t GetMarchRemainTime() const;

  /// In a second, and in an hour.
  double GetGatherSpeed() const { return _cell ? _cell->GetGatherRate() : 0; }
  double GetGatherSpeedPerHour() const { return GetGatherSpeed() * 3600; }
  /// What the march has gathered until now.
  int64_t GetGatherResult() const;
  void RefreshResources();

  /// Below 0 when this place comes first.
  int CompareTo(const SuperMineSlotData& other) const {
    return static_cast<int>(other.status) - static_cast<int>(status);
  }
  std::string ToString() const;

 private:
  bool Occupy(std::shared_ptr<MarchDatabaseCell> march, bool asGuard);

  int32_t _resourceId;
  int64_t _resourceNum = 0;  // with the march at its last update
};
