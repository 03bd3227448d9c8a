// The elements that lead to the dungeon's gate and to a button of its menu.
#pragma once

#include "data/db/beast.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"

/// Nobody gets in without a beast, so whoever has none is led to the altar first.
class GuideDungeonEntryElement : public GuideElement {
  void SetupSteps() override {
    if (DBRefer::BeastDatabase().GetAllBeastsByUid(ModuleRefer::PlayerModule().Uid()).empty()) {
      ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_BEAST);
    } else {
      Add<GuideStep_HintBeastDungeonEntrance>().uiButtonName = "city_dungedon_explore";
    }
  }
};

/// No row leads there; run it with GuideModule::Execute.
class GuideDungeonStoreElement : public GuideElement {
  void SetupSteps() override {
    Add<GuideStep_HintBeastDungeonEntrance>().uiButtonName = "city_dungedon_store";
  }
};
