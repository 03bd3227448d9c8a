// War data: one face for everything that the war list and the rally's windows show, be it a rally or a single
// march. A view holds one row and reads all else afresh, so it stays current while the row changes.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/tile_type.h"

/// Who takes part in a war: a player, or the building or monster that is attacked.
struct WarMember {
  std::string Name;
  std::string Portrait;    // a sprite
  std::string CustomIcon;  // the picture that the player has uploaded
  std::string Prefab;      // the template of the place on the map
  int64_t Uid = 0;
  int64_t K = 0;
  int32_t X = 0;
  int32_t Y = 0;
  TileType Type = TileType::None;
  bool IsDefense = false;
  std::shared_ptr<MarchDatabaseCell> MarchCell;
  std::string TargetName;  // where the target is called otherwise than its owner

  const std::string& GetTargetName() const { return TargetName.empty() ? Name : TargetName; }
  Coordinate Location() const { return {static_cast<int32_t>(K), X, Y}; }
};
using WarMembers = std::vector<WarMember>;

struct WarTroopStats {
  int64_t memberCount = 0;
  int64_t troopCount = 0;
  int64_t maxTroops = 0;
};

class IWarData {
 public:
  virtual ~IWarData() = default;
  /// The local player's side is attacked.
  virtual bool IsDefense() const = 0;
  virtual int64_t Uid() const = 0;  // of the attacker
  virtual bool CanShow() const = 0;
  virtual float Progress() const = 0;
  virtual std::string StatusDescription() const = 0;
  virtual bool Is(int64_t rallyIdOrMarchId) const = 0;
  virtual WarMember GetAttackLeader() const = 0;
  virtual WarMember GetDefendLeader() const = 0;
  virtual int64_t CTime() const = 0;
};

class IRallyData : public IWarData {
 public:
  virtual bool IsFull() const = 0;
  // What the local player may do.
  virtual bool CanJoin() const = 0;
  virtual bool CanReinforce() const = 0;
  virtual bool CanDisband() const = 0;
  virtual bool CanRecall() const = 0;
  virtual bool IsJoin(int64_t uid) const = 0;
  /// Whether he has attacks of this kind left.
  virtual bool HasTimes() const { return true; }
  virtual void Join() const = 0;
  virtual void Repatriate(int64_t uid) const = 0;
  virtual void Recall() const = 0;
  virtual void Reinforce() const = 0;
  virtual void Disband() const = 0;
  /// No further places can be unlocked.
  virtual bool IsSlotLimited() const { return false; }
  virtual WarMembers GetAttackMembers() const = 0;
  virtual int64_t GetAttackMaxSlots() const = 0;
  virtual WarTroopStats GetAttackTroopStats() const = 0;
  virtual WarMembers GetDefendMembers() const = 0;
  virtual int64_t GetDefendMaxSlots() const { return 0; }
  virtual WarTroopStats GetDefendTroopStats() const = 0;
};

class IMarchData : public IWarData {
 public:
  virtual const std::shared_ptr<MarchDatabaseCell>& MarchCell() const = 0;
};

class ITrueRallyData : public IRallyData {
 public:
  virtual const std::shared_ptr<RallyDatabaseCell>& RallyCell() const = 0;
};

class IRebelRallyData : public IRallyData {
 public:
  virtual const std::shared_ptr<MarchDatabaseCell>& MarchCell() const = 0;
};

namespace WarDataFactory {

std::shared_ptr<ITrueRallyData> Create(const std::shared_ptr<RallyDatabaseCell>& rallyCell);
/// Null for rebels of an unknown kind.
std::shared_ptr<IWarData> Create(const std::shared_ptr<MarchDatabaseCell>& marchCell);

}  // namespace WarDataFactory

/// The march that an entry of the list stands for; null for a rally.
std::shared_ptr<MarchDatabaseCell> MarchOf(const IWarData& war);
