// Steps that turn the view to something in the city, or on the expedition's map, and point at it.
#pragma once

#include "game/features/guidance/guide/guide_steps.h"

class CityPveMainConfigCell;
class CityTile;

/// A slot of the city: the empty place, or a button in the building's circle menu.
class GuideStep_HintTile : public GuideStep {
 public:
  int32_t i_slot = 0;
  std::string uiButtonName;
  bool leadsOnAfterWork = false;  // there is more to do once the building's work has ended

  void OnEnter() override;
  void OnExecute() override;

 private:
  void OnTouchCircleReady();
  void OnCollected();
  void OnFinished();
  void LeadOn();
  void Refuse(const char* reason);

  bool _hasMenu = false;
  bool _isOrderUnderWay = false;
};

/// An area of the city that can be cleared.
class GuideStep_HintSlotGroup : public GuideStep {
 public:
  int32_t i_rural_group = 0;

  void OnEnter() override;
  void OnExecute() override;
};

/// The soldiers that wait over a building.
class GuideStep_HintTroopCollect : public GuideStep {
 public:
  int32_t i_slot = 0;

  void OnEnter() override;
  void OnExecute() override;
};

/// The chest that waits over the boat.
class GuideStep_HintLimitTimeChest : public GuideStep_HintTroopCollect {};

/// The bubble of the resistance task.
class GuideStep_HintTimerQuest : public GuideStep {
 public:
  void OnEnter() override;
  void OnExecute() override;
};

class GuideStep_HintHeroBuilding : public GuideStep {
 public:
  void OnEnter() override;
  void OnExecute() override;
};

/// The way to the expedition.
class GuideStep_HintCityPveEntance : public GuideStep {
 public:
  void OnEnter() override;
  void OnExecute() override;
};

/// A level of the expedition, on its map.
class GuideStep_HintCityPveLevel : public GuideStep {
 public:
  const CityPveMainConfigCell* cityPveMainConfigCell = nullptr;

  void OnEnter() override;
  void OnExecute() override;

 private:
  /// That level or, if it has been conquered for good, the last one that can be fought again.
  const CityPveMainConfigCell* Level() const;
};

/// The dungeon's gate, which opens its menu, and a button of that menu.
class GuideStep_HintBeastDungeonEntrance : public GuideStep {
 public:
  std::string uiButtonName;

  void OnEnter() override;
  void OnExecute() override;
};
