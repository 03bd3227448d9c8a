// The elements that lead to the dungeon's gate and to a button of its menu.
#pragma once

#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element.h"

class GuideDungeonEntryElement : public GuideElement {
  void SetupSteps() override {
    Add<GuideStep_HintBeastDungeonEntrance>().uiButtonName = "city_dungedon_explore";
  }
};

/// No row leads there; run it with GuideModule::Execute.
class GuideDungeonStoreElement : public GuideElement {
  void SetupSteps() override {
    Add<GuideStep_HintBeastDungeonEntrance>().uiButtonName = "city_dungedon_store";
  }
};
