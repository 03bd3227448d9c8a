// What the windows that the city opens take.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "base/delegate.h"
#include "base/ordered_map.h"
#include "framework/ui/kit/window_parameter.h"

class CityTileDatabaseCell;

/// What can be built in an empty slot, or what a building can be turned into.
struct BuildingSelectParameter {
  int32_t i_slot_id = 0;
  int32_t i_building_type = 0;
  Ref<engine::SceneObject> targetSlot;
  bool isTransform = false;
};
DECLARE_WINDOW(BuildingSelectUIMediator, BuildingSelectParameter);

struct BuildingConstructionParameter {
  enum class Mode { Construct = 0, Upgrade = 1 };

  int32_t i_slot_id = 0;
  int32_t i_building_type = 0;
  Ref<engine::SceneObject> targetSlot;
  Mode mode = Mode::Construct;
  int32_t target_level = 1;
};
DECLARE_WINDOW(BuildingConstructionUIMediator, BuildingConstructionParameter);

struct BuildingInfoParameter {
  int32_t i_slot = 0;
  Ref<engine::SceneObject> targetObj;
};
DECLARE_WINDOW(BuildingInfoUIMediator, BuildingInfoParameter);

/// An area of the city that is opened for resources, for things, or by a fight.
struct RuralUnlockParameter {
  int32_t i_slot_group = 0;
  Ref<engine::SceneObject> targetObj;
};
DECLARE_WINDOW(RuralResUnlockUIMediator, RuralUnlockParameter);
DECLARE_WINDOW(RuralItemUnlockUIMediator, RuralUnlockParameter);
DECLARE_WINDOW(RuralMonsterUnlockUIMediator, RuralUnlockParameter);

struct SpeedupParameter {
  int64_t jobId = 0;
};
DECLARE_WINDOW(SpeedupUIMediator, SpeedupParameter);

/// Asks before diamonds are spent.
struct DiamondConsumeParameter {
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
struct BuildingWorkParameter {
  int32_t i_slot = 0;
  int32_t i_building = 0;
};

/// HospitalUIMediator, RecycleUIMediator, ResearchMainMediator.
struct BuildingTileParameter {
  std::shared_ptr<CityTileDatabaseCell> tileData;
};

/// WallDefenseUIMediator.
struct WallDefenseParameter {
  Ref<engine::SceneObject> targetSlot;
};

/// TradePostUIMediator.
struct TradePostParameter {
  int32_t index = 0;
};

struct HudLowerRightParameter {
  bool isCity = false;
};
DECLARE_WINDOW(HudLowerRightMediator, std::optional<HudLowerRightParameter>);
