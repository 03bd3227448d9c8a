// What the windows that the city opens take.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/delegate.h"
#include "base/ordered_map.h"
#include "framework/ui/kit/window_parameter.h"

class CityTileDatabaseCell;

/// BuildingSelectUIMediator: what can be built in an empty slot, or what a building can be turned into.
class BuildingSelectParameter : public UIMediator::UIParameter {
 public:
  int32_t i_slot_id = 0;
  int32_t i_building_type = 0;
  Ref<engine::SceneObject> targetSlot;
  bool isTransform = false;
};

/// BuildingConstructionUIMediator.
class BuildingConstructionParameter : public UIMediator::UIParameter {
 public:
  enum class Mode { Construct = 0, Upgrade = 1 };

  int32_t i_slot_id = 0;
  int32_t i_building_type = 0;
  Ref<engine::SceneObject> targetSlot;
  Mode mode = Mode::Construct;
  int32_t target_level = 1;
};

/// BuildingInfoUIMediator.
class BuildingInfoParameter : public UIMediator::UIParameter {
 public:
  int32_t i_slot = 0;
  Ref<engine::SceneObject> targetObj;
};

/// RuralResUnlockUIMediator, RuralItemUnlockUIMediator, RuralMonsterUnlockUIMediator.
class RuralUnlockParameter : public UIMediator::UIParameter {
 public:
  int32_t i_slot_group = 0;
  Ref<engine::SceneObject> targetObj;
};

/// SpeedupUIMediator.
class SpeedupParameter : public UIMediator::UIParameter {
 public:
  int64_t jobId = 0;
};

/// DiamondConsumeUIMediator: asks before diamonds are spent.
class DiamondConsumeParameter : public UIMediator::UIParameter {
 public:
  std::string title;
  std::string content;
  int64_t price = 0;  // 0: what finishing the job costs
  int64_t jobId = 0;
  int64_t time = 0;  // server second at which the offer ends
  bool use_time = false;
  Delegate<void()> callback;
};
DECLARE_WINDOW(DiamondConsumeUIMediator, DiamondConsumeParameter);

/// ResourceCompositeUIMediator, TrainingUIMediator: the work that a building does.
class BuildingWorkParameter : public UIMediator::UIParameter {
 public:
  int32_t i_slot = 0;
  int32_t i_building = 0;
};

/// HospitalUIMediator, RecycleUIMediator, ResearchMainMediator.
class BuildingTileParameter : public UIMediator::UIParameter {
 public:
  std::shared_ptr<CityTileDatabaseCell> tileData;
};

/// WallDefenseUIMediator.
class WallDefenseParameter : public UIMediator::UIParameter {
 public:
  Ref<engine::SceneObject> targetSlot;
};

/// TradePostUIMediator.
class TradePostParameter : public UIMediator::UIParameter {
 public:
  int32_t index = 0;
};

/// HudLowerRightMediator.
class HudLowerRightParameter : public UIMediator::UIParameter {
 public:
  bool isCity = false;
};
