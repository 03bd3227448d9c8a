// March parameters: what a march is for. The troop selection asks them how long it takes and how much can be
// carried, and hands them the chosen troops.
#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "data/db/march.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_mediator.h"
#include "game/features/march/troops.h"

class IMarchUIParam {
 public:
  using UnitIds = std::vector<int32_t>;
  static constexpr int64_t NoLimit = std::numeric_limits<int64_t>::max();

  virtual ~IMarchUIParam() = default;
  virtual void SetMaxTroopCount(int64_t maxCount) = 0;
  virtual int64_t GetMaxTroopCount() const = 0;
  /// The load that takes all there is to gather.
  virtual int64_t GetMaxGatherResourceLoad() const = 0;
  /// Seconds.
  virtual int64_t GetMarchTime(const UnitIds& unitStatsIds) = 0;
  /// Takes the selection, and makes a march of it unless something speaks against that.
  virtual void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) = 0;
  virtual void ExecuteMarch(Lockable lockable) = 0;
  virtual bool IsGatherMarch() const = 0;
  virtual std::string GetTroopLoadImage() const = 0;
  /// What the window shows for the troops' load.
  virtual int64_t GetRealLoadValue(double realTotalLoad) const = 0;
};

class DefualtMarchUIParam : public UIMediator::UIParameter, public IMarchUIParam {
 public:
  int64_t maxTroopCount = NoLimit;
  Troops soliderTroops;
  int64_t beastInternalId = 0;

  void SetMaxTroopCount(int64_t maxCount) override { maxTroopCount = maxCount; }
  int64_t GetMaxTroopCount() const override { return maxTroopCount; }
  int64_t GetMaxGatherResourceLoad() const override { return 0; }
  int64_t GetMarchTime(const UnitIds& unitStatsIds) override { return unitStatsIds.empty() ? 0 : 3; }
  void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) override;
  void ExecuteMarch(Lockable) override {}
  bool IsGatherMarch() const override { return false; }
  std::string GetTroopLoadImage() const override { return "sp_icon_troop_load"; }
  int64_t GetRealLoadValue(double realTotalLoad) const override {
    return static_cast<int64_t>(realTotalLoad);
  }

 protected:
  static void PlayDepartureSound();
};

/// To a tile of the kingdom map.
struct MapMarchParam : DefualtMarchUIParam {
  int64_t kid = 0;
  int32_t x = 0;
  int32_t y = 0;
  int32_t tile_type = 0;
  int64_t oppId = 0;
  MarchDatabaseCell::EnumType opType{};
  MarchDatabaseCell::EnumSubType subType{};
  float speedRate = 1;

  Coordinate Location() const { return {static_cast<int32_t>(kid), x, y}; }
  void SetLocation(const Coordinate& location);

  int64_t GetMaxGatherResourceLoad() const override;
  int64_t GetMarchTime(const UnitIds& unitStatsIds) override;
  void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) override;
  void ExecuteMarch(Lockable lockable) override;
  bool IsGatherMarch() const override { return opType == MarchDatabaseCell::EnumType::gather; }
  std::string GetTroopLoadImage() const override;
  int64_t GetRealLoadValue(double realTotalLoad) const override;

  virtual float GetMarchSpeed(const UnitIds& unitStatsIds);
  /// A player's marches may hold only one mini wonder.
  virtual bool ShouldShowMiniWonderWarning() const { return IsOtherMiniWonder(tile_type, oppId); }

 protected:
  static bool IsOtherMiniWonder(int32_t tileType, int64_t id);

 private:
  /// The tutorial's march needs a monster, so it puts one near its target if none is there.
  void AimAtTutorialMonster();
};

struct SuperMineGatherParam : MapMarchParam {
  int64_t GetMaxGatherResourceLoad() const override { return NoLimit; }
};

/// The troops of a rally's leader.
struct RallyMarchParameter : MapMarchParam {
  int64_t time = 0;        // seconds for which the rally waits
  int64_t bossIndex = -1;  // negative for no boss
  bool isAllanceBoss = false;
  bool isAgainstMonsters = false;  // in a place that players fight over

  bool ShouldShowMiniWonderWarning() const override;
  void ExecuteMarch(Lockable lockable) override;
};

struct JoinRallyMarchParameter : MapMarchParam {
  int64_t rally_id = 0;

  /// Sets `speedRate` for a rally of the kingdom war.
  float GetMarchSpeed(const UnitIds& unitStatsIds) override;
  bool ShouldShowMiniWonderWarning() const override;
  void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) override;
  void ExecuteMarch(Lockable lockable) override;
};

/// Against the monsters that hold an area of the city.
struct CityMarchParam : DefualtMarchUIParam {
  int32_t i_slot_group = 0;

  int64_t GetMaxTroopCount() const override { return NoLimit; }
  int64_t GetMarchTime(const UnitIds& unitStatsIds) override;
  void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) override;
  void ExecuteMarch(Lockable lockable) override;
};

/// To a level of the expedition.
struct CityPVEMarchParam : DefualtMarchUIParam {
  int32_t i_level = 0;
  bool special = false;

  void OnMarchStart(const Troops& troops, int64_t beastId, Lockable lockable) override;
  void ExecuteMarch(Lockable lockable) override;
  /// Sends the troops that were chosen.
  SentRequest Challenge(const Lockable& button) const;
};
