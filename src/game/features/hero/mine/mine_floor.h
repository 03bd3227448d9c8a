// HeroMineFloor: a floor of a mine with its speeds, its supervisor and his skill, or what opens it.
#pragma once

#include "engine/animation/tween.h"
#include "game/features/hero/mine/hero_mine_module.h"
#include "game/ui/kit.h"

class HeroIcon;
class HeroicSkillIcon;

inline constexpr int32_t UnlockingFloor = 1;  // a floor's status in the player's rows
inline constexpr int32_t UnlockedFloor = 2;

enum class MineFloorState { None = 0, Locked = 1, CanUnlock = 2, Unlocking = 3, Unlocked = 4 };

struct HeroMineFloorCellData {
  int32_t mineIndex = 0;
  int32_t floor = 0;
  std::shared_ptr<const HeroMineFloorData> floorData;  // null for the floor after the last one
  MineFloorState floorState = MineFloorState::None;    // None: the data tells
};

class HeroMineFloor : public ListCell<HeroMineFloorCellData> {
 public:
  using Self = HeroMineFloor;
  static void Describe(WindowDescription<Self>& cell);

  void OnTick() override;

 private:
  enum class Case { Locked, CanUnlock, Unlocking, NotAssigned, Assigned };
  enum class Growth { None, Upgrade, MaxLevel };

  void OnFeed(const HeroMineFloorCellData& floor) override;
  void ShowLocked();
  void ShowCanUnlock();
  void ShowUnlocking();
  void ShowUnlocked();
  void ShowGrowth();
  void ShowSupervisor();
  /// The pickaxe swings on floors where somebody works.
  void SetDigging(bool isDigging);
  void SetBaseSpeed();
  void UpdateSpeed();
  void EnableWhenAffordable(const Ref<engine::Button>& button, int32_t level);
  void OnHeroClicked();
  void OnHeroIconClick();
  void OnUseHeroSkill();
  void OnUpgradeClick();
  void OnUnlockClick();
  void OnGoto();

  Ref<engine::Text> _floorText;
  Ref<StateSwitch> _cases;
  Ref<engine::SceneObject> _supervisorInfo;
  Ref<engine::SceneObject> _supervisorRedPoint;
  Ref<HeroIcon> _heroIcon;
  Ref<HeroicSkillIcon> _heroSkillIcon;
  Ref<engine::SceneObject> _speedUpEffect;
  Ref<engine::SceneObject> _needAssignEffect;
  Ref<engine::Text> _unlockingTime;
  Ref<engine::Text> _unlockNeedTime;
  Ref<engine::Text> _unlockCost;
  Ref<engine::Image> _pickaxe;
  Ref<engine::Text> _digSpeedTxt;
  Ref<engine::Text> _digSpeedValue;
  Ref<engine::Text> _transSpeedTxt;
  Ref<engine::Text> _transSpeedValue;
  Ref<engine::Text> _outputValue;
  Ref<engine::Text> _heroName;
  Ref<StateSwitch> _growth;
  Ref<engine::Text> _mineFloorLevel;
  Ref<engine::Button> _upgradeBtn;
  Ref<engine::Text> _upgradeValue;
  Ref<engine::Button> _unlockBtn;
  Ref<engine::Text> _skillUsetime;
  MineFloorState _floorState = MineFloorState::None;
  engine::Tween _digging;
};

namespace HeroMineUtils {

/// Below 0 for a time that is over. Server time.
int64_t SecondsUntil(int64_t time);
/// "1.2K+300", with what is added in green.
std::string GetStringWithGreenAdditive(double baseValue, double additive);
/// A speed, with what exceeds the usual one in green.
std::string SpeedText(double speed, double usual);
std::string SpeedText(double speed);

}  // namespace HeroMineUtils
