// What the icons over the city's buildings are opened with. Each is opened by name, by whoever owns the
// object.
#pragma once

#include "game/features/city/beast_hints.h"
#include "game/ui/kit.h"
#include "game/ui/scene/scene_ui_mediator.h"

struct ActivityData;

using CityHeadParameter = CityHeadUIMediator::CityHeadUIParameter;

class BuildingHeadParameter : public CityHeadParameter {
 public:
  int32_t i_slot = 0;
};
DECLARE_WINDOW(BarracksHeadUIMediator, BuildingHeadParameter);
DECLARE_WINDOW(ForgeHeadUIMediator, BuildingHeadParameter);
DECLARE_WINDOW(CombineResourceHeadUIMediator, BuildingHeadParameter);
DECLARE_WINDOW(CollectResHeadUIMediator, BuildingHeadParameter);
DECLARE_WINDOW(DinoHospitalHeadUIMediator, BuildingHeadParameter);
DECLARE_WINDOW(TradePostHeadUIMediator, BuildingHeadParameter);

class BeastAltarHeadParameter : public CityHeadParameter {
 public:
  BeastHints hints;
};
DECLARE_WINDOW(BeastAltarHeadUIMediator, BeastAltarHeadParameter);

class WallHeadParameter : public CityHeadParameter {
 public:
  Ref<engine::SceneObject> targetSlot;
};
DECLARE_WINDOW(WallFireHeadUIMediator, WallHeadParameter);
DECLARE_WINDOW(WallGarrisionHeadUIMediator, WallHeadParameter);

class BoatHeadParameter : public CityHeadParameter {
 public:
  enum IconType { Icon_Activity = 0, Icon_Month_Active = 1, Icon_Month_UnActive = 2 };
  IconType icon_type = Icon_Activity;
};
DECLARE_WINDOW(BoatHeadUIMediator, BoatHeadParameter);

/// The note over the delivery hall that counts down to the gold event's start or end.
class ActivityTipsParameter : public CityHeadParameter {
 public:
  std::shared_ptr<ActivityData> activityData;
};
DECLARE_WINDOW(ActivityTipsUIMediator, ActivityTipsParameter);

// These two follow an object that moves: its owner keeps the parameter, and writes the new place into it.
DECLARE_WINDOW(TimerQuestHeadUIMediaotr, CityHeadParameter);
DECLARE_WINDOW(IntelligenceHeadUIMediator, CityHeadParameter);

DECLARE_WINDOW(LimitedTimeChestHeadUIMediator, CityHeadParameter);
DECLARE_WINDOW(DiamondHeadUIMediator, CityHeadParameter);
DECLARE_WINDOW(LevelGiftHeadUIMediator, CityHeadParameter);
DECLARE_WINDOW(PensionTipsHeadUIMediator, CityHeadParameter);
