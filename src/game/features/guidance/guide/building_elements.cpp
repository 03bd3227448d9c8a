// The elements that lead to what a building does.
#include <algorithm>

#include "base/split.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/common.h"
#include "data/config/dialog.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/guidance/guide/guide_building_element.h"
#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/guidance/guide/guide_windows.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "util/localization/i18n.h"

namespace {

namespace Windows = UINameConstant;

class GuideResourceElement : public GuideBuildingElement {};

class GuideAuctionHouseElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::AUCTION_HOUSE; }
  void SetupSteps() override { AddTargetTile("city_building_npc_store"); }
};

class GuideTradingElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::MARKETPLACE; }
  void SetupSteps() override { AddTargetTile("city_building_trading"); }
};

class GuideHealBeastElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::DINOSAUR_HOSPITAL; }
  void SetupSteps() override { AddTargetTile("city_building_beast_healing"); }
};

// The boat.

class GuideBoatElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::BOAT; }
};

class GuideCollectionElement : public GuideBoatElement {
  void SetupSteps() override { AddTargetTile("city_building_collect"); }
};

class GuideDailyRewardElement : public GuideBoatElement {
  void SetupSteps() override { AddTargetTile("city_building_daily_reward"); }
};

class GuideLimitedTimeChestElement : public GuideBoatElement {
  void SetupSteps() override {
    const Building boat = TargetTile();
    if (boat && ModuleRefer::LimitedTimeChestModule().IsChestEventOpen()) {
      Add<GuideStep_HintLimitTimeChest>().i_slot = boat->i_slot;
    }
  }
};

// The beasts' altar.

class GuideBeastElement : public GuideBuildingElement {
 protected:
  std::string BuildType() const override { return CityConstant::DINOSAUR_CENTER; }
  void SetupSteps() override { AddTargetTile("city_building_beast_info"); }
};

class GuideUnlockBeastElement : public GuideBeastElement {
  void SetupSteps() override {
    if (AddTargetTile("city_building_beast_info")) {
      AddWindow(Windows::BeastMainPageUIMediator, "", Cell().Param);
    }
  }
};

class GuideBeastLevelElement : public GuideBeastElement {
  void SetupSteps() override {
    if (ModuleRefer::BeastModule().ReachedMaxControlLevel()) {
      if (AddTargetTile("city_building_upgrade")) {
        AddWindow(Windows::BuildingConstructionUIMediator, "p_btn_build");
      }
    } else if (AddTargetTile("city_building_beast_military_rank")) {
      auto& step = Add<GuideStep_HintBeastMainLevelUI>();
      step.uiMediatorName = Windows::BeastMilitaryRankUIMediator;
      step.uiButtonName = "p_btn_plus1";
    }
  }
};

/// The row's level is the beasts', not the altar's.
class GuideHighestAltarElement : public GuideBeastElement {
 protected:
  Building TargetTile() const override { return DBRefer::CityTileDatabase().GetMaxLevelCell(BuildType()); }

  template <class Step>
  void AddBeast(const char* control) {
    if (AddTargetTile("city_building_beast_info")) {
      auto& step = Add<Step>();
      step.uiMediatorName = Windows::BeastMainPageUIMediator;
      step.level = TargetLevel();
      AddWindow(Windows::BeastDetailUIMediator, control);
    }
  }
};

class GuideBeastRankElement : public GuideHighestAltarElement {
  void SetupSteps() override { AddBeast<GuideStep_HintBeastMainRankUI>("p_guide_finger_attach"); }
};

class GuideBeastStarElement : public GuideHighestAltarElement {
  void SetupSteps() override { AddBeast<GuideStep_HintBeastMainStarUI>("p_btn_enhance"); }
};

class GuideBeastStudyElement : public GuideHighestAltarElement {
  void SetupSteps() override { AddTargetTile("city_building_beast_study"); }
};

// The forge.

class GuideForgeElement : public GuideBuildingElement {
 protected:
  std::string BuildType() const override { return CityConstant::FORGE; }
  void SetupSteps() override {
    if (TargetTile()) {
      AddTargetTile("city_building_forge");
    } else {
      AddNewBuilding();
    }
  }
};

class GuideGemInsertElement : public GuideForgeElement {
  void PreExecute() override {
    GuideForgeElement::PreExecute();
    _listeners.Event(EventConstant::TUTORIAL_START, [this] { OnForceFinish(); });
  }
  void SetupSteps() override {
    GuideForgeElement::SetupSteps();
    if (const Building forge = TargetTile(); !forge || forge->level == 0) {
      return;
    }
    if (ModuleRefer::EquipmentModule().GotoEquipmentCondition()) {
      AddWindow(Windows::EquipmentMediator, "");
    } else {
      Open<GuideNpcUIMediator>({.words = {Utils::I18N("tutorial_popup_equipment_chip_1")}});
    }
  }
};

// Work that takes time.

class GuideTrainElement : public GuideBuildingElement {
  std::string BuildType() const override {
    const auto& units = ConfigRefer::UnitStatsConfig();
    const auto* unit = units.Find(units.s2i(Cell().Param));
    if (unit == nullptr) {
      return Cell().Param2;
    }
    const auto* type = ConfigRefer::UnitTypeConfig().Find(unit->UnitParentType());
    return type == nullptr ? "" : ConfigRefer::BuildingTypeConfig().i2s(type->BuildingType);
  }
  void SetupSteps() override {
    if (AddWork("city_building_training")) {
      AddWindow(Windows::TrainingUIMediator, "p_btn_train", Cell().Param, HintAmount());
    }
  }
};

/// Resources that are made of others.
class GuideCompositeElement : public GuideBuildingElement {
  std::string BuildType() const override {
    const auto& resources = ConfigRefer::ResourceMainConfig();
    const auto* resource = resources.Find(resources.s2i(Cell().Param));
    const auto* subType = resource == nullptr ? nullptr : resource->SubType2Cell();
    return subType == nullptr ? "" : ConfigRefer::BuildingTypeConfig().i2s(subType->CombineBuildingReq);
  }
  void SetupSteps() override {
    if (AddWork("city_building_combine")) {
      AddWindow(Windows::ResourceCompositeUIMediator, "p_btn_composite", Cell().Param, HintAmount());
    }
  }
};

class GuideResearchElement : public GuideBuildingElement {
 public:
  bool HasGoto() const override { return !GetResearchMainId().empty(); }

  bool OnlyGudieResearch = false;  // ends at the university's button

 private:
  std::string BuildType() const override { return CityConstant::UNIVERSITY; }
  void SetupSteps() override {
    const std::string research = GetResearchMainId();
    if (AddWork("city_building_research") && !OnlyGudieResearch && !research.empty()) {
      AddWindow(Windows::ResearchMainMediator, "", research);
      AddWindow(Windows::ResearchMediator, "", research);
    }
  }
  /// The row names one research, or several groups: then the first research of the first one that isn't all
  /// learned.
  std::string GetResearchMainId() const {
    const auto names = Split(Cell().Param, ',');
    if (names.size() == 1) {
      return Cell().Param;
    }
    for (const std::string& name : names) {
      const int32_t group = ConfigRefer::ResearchGroupConfig().s2i(name);
      const auto* first = ConfigRefer::ResearchMainConfig().GetFirstByGroup(group);
      if (first != nullptr && !ModuleRefer::ResearchModule().IsGroupAllLearned(group)) {
        return first->Id;
      }
    }
    return "";
  }
};

// What can be sped up now.

/// Building under way, else a building that can grow.
std::shared_ptr<GuideElement> CreateCurBuildSpeedUp() {
  const auto& tiles = DBRefer::CityTileDatabase();
  auto rows = tiles.All([](const auto& tile) { return tile.CanSpeedup("building_speedup"); });
  if (rows.empty()) {
    rows = tiles.All([](const auto& tile) { return tile.CanUpgrade(); });
  }
  if (rows.empty()) {
    return nullptr;
  }
  const auto first =
      *std::ranges::min_element(rows, {}, [](const auto& tile) { return tile->i_building_type; });
  auto element = std::make_shared<GuideBuildingElement>();
  element->SetData(ConfigRefer::BuildingTypeConfig().i2s(first->i_building_type), first->level + 1);
  return element;
}

std::shared_ptr<GuideElement> CreateCurSearchSpeedUp() {
  const int32_t university = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::UNIVERSITY);
  if (const auto tile = DBRefer::CityTileDatabase().GetByBuildingType(university)) {
    auto element = std::make_shared<GuideResearchElement>();
    element->OnlyGudieResearch = true;
    element->SetData(CityConstant::UNIVERSITY, tile->level + 1);
    return element;
  }
  auto element = std::make_shared<GuideBuildingElement>();
  element->SetData(CityConstant::UNIVERSITY, 0);
  return element;
}

const bool areBuildingElementsKnown = GuideElementFactory::Add({
    {"upgrade_building", &GuideElementFactory::Make<GuideBuildingElement>},
    {"resource_production", &GuideElementFactory::Make<GuideResourceElement>},
    {"build_speed_up", &CreateCurBuildSpeedUp},
    {"research", &GuideElementFactory::Make<GuideResearchElement>},
    {"research_speed_up", &CreateCurSearchSpeedUp},
    {"resource_combine", &GuideElementFactory::Make<GuideCompositeElement>},
    {"train_troops", &GuideElementFactory::Make<GuideTrainElement>},
    {"forge", &GuideElementFactory::Make<GuideForgeElement>},
    {"gem_insert", &GuideElementFactory::Make<GuideGemInsertElement>},
    {"beast", &GuideElementFactory::Make<GuideBeastElement>},
    {"beast_level", &GuideElementFactory::Make<GuideBeastLevelElement>},
    {"beast_rank", &GuideElementFactory::Make<GuideBeastRankElement>},
    {"beast_star", &GuideElementFactory::Make<GuideBeastStarElement>},
    {"beast_study", &GuideElementFactory::Make<GuideBeastStudyElement>},
    {"chapter_quest_unlock_beast", &GuideElementFactory::Make<GuideUnlockBeastElement>},
    {"cure_beast", &GuideElementFactory::Make<GuideHealBeastElement>},
    {"auction_house", &GuideElementFactory::Make<GuideAuctionHouseElement>},
    {"trading", &GuideElementFactory::Make<GuideTradingElement>},
    {"collection", &GuideElementFactory::Make<GuideCollectionElement>},
    {"daily_reward", &GuideElementFactory::Make<GuideDailyRewardElement>},
    {"someone_gift", &GuideElementFactory::Make<GuideLimitedTimeChestElement>},
});

}  // namespace
