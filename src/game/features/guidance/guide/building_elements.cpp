// The elements that lead to what a building does.
#include <algorithm>

#include "base/split.h"
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/common.h"
#include "data/config/dialog.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/goto_constant.h"
#include "game/base/item_constant.h"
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
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

namespace {

namespace Windows = UINameConstant;

// Turns a kind of goto into the steps that lead the player to a building and on into its windows.
// The table at the end gives the factory a maker for each type. The element that is made names its
// building in BuildType and adds its steps in SetupSteps, mostly with the helpers of
// GuideBuildingElement. AddTargetTile and AddWork add the step at the building and also answer
// whether it is ready, so window steps are added only after a true answer. The two speed-up makers
// look at the city first and choose the element by what they find.
class GuideResourceElement : public GuideBuildingElement {};

class GuideAuctionHouseElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::AUCTION_HOUSE; }
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_NPC_STORE); }
};

class GuideTradingElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::MARKETPLACE; }
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_TRADING); }
};

class GuideHealBeastElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::DINOSAUR_HOSPITAL; }
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_HEALING); }
};

// The boat.

class GuideBoatElement : public GuideBuildingElement {
  std::string BuildType() const override { return CityConstant::BOAT; }
};

class GuideCollectionElement : public GuideBoatElement {
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_COLLECT); }
};

class GuideDailyRewardElement : public GuideBoatElement {
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_DAILY_REWARD); }
};

class GuideLimitedTimeChestElement : public GuideBoatElement {
  void SetupSteps() override {
    const Building boat = TargetTile();
    // Without a boat or an open event the guide gets no step at all, as there would be no chest to
    // point at.
    if (boat && ModuleRefer::LimitedTimeChestModule().IsChestEventOpen()) {
      Add<GuideStep_HintLimitTimeChest>().i_slot = boat->i_slot;
    }
  }
};

// The beasts' altar.

class GuideBeastElement : public GuideBuildingElement {
 protected:
  std::string BuildType() const override { return CityConstant::DINOSAUR_CENTER; }
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_INFO); }
};

class GuideUnlockBeastElement : public GuideBeastElement {
  void SetupSteps() override {
    // False when the altar is missing or still a site; the steps then lead to building it, and the
    // beasts' page would be out of reach.
    if (AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_INFO)) {
      AddWindow(Windows::BeastMainPageUIMediator, "", Cell().Param);
    }
  }
};

class GuideBeastLevelElement : public GuideBeastElement {
  void SetupSteps() override {
    // Once the control level is at its maximum, the way on is to upgrade the altar itself; until
    // then the rank window is the goal.
    if (ModuleRefer::BeastModule().ReachedMaxControlLevel()) {
      // When the altar is busy, AddWork points at the speed-up button and returns false, so no
      // construction window is awaited.
      if (AddWork(CircleButtonNameConst::CITY_BUILDING_UPGRADE)) {  // it may be under way
        AddConstruction();
      }
    } else if (AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_MILITARY_RANK)) {
      auto& step = Add<GuideStep_HintBeastMainLevelUI>();
      step.uiMediatorName = Windows::BeastMilitaryRankUIMediator;
      step.uiButtonName = "p_btn_plus1";
    }
  }
};

/// The row's level is the beasts', not the altar's.
class GuideHighestAltarElement : public GuideBeastElement {
 protected:
  // The inherited choice would take the level for a building's and look for the altar closest to
  // it: a row that asks for beasts of level 30 would search for an altar of level 30. The highest
  // altar is taken instead.
  Building TargetTile() const override { return DBRefer::CityTileDatabase().GetMaxLevelCell(BuildType()); }

  // Leads through three places: the altar's button, the beasts' main page, where the Step gets the
  // wanted level, and the detail window, where control is the thing to point at. Derived elements
  // differ just in the Step and the control.
  template <class Step>
  void AddBeast(const char* control) {
    if (AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_INFO)) {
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
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_BEAST_STUDY); }
};

// The forge.

class GuideForgeElement : public GuideBuildingElement {
 protected:
  std::string BuildType() const override { return CityConstant::FORGE; }
  void SetupSteps() override { AddTargetTile(CircleButtonNameConst::CITY_BUILDING_FORGE); }
};

class GuideGemInsertElement : public GuideForgeElement {
  void PreExecute() override {
    GuideForgeElement::PreExecute();
    // A tutorial that starts meanwhile ends this guide, so that the two don't lead the player at
    // the same time. The base's PreExecute runs first and is still needed.
    _listeners.Event(EventConstant::TUTORIAL_START, [this] { OnForceFinish(); });
  }
  void SetupSteps() override {
    GuideForgeElement::SetupSteps();
    // The inherited steps already lead to building the forge or speeding it up. At level 0 it
    // can't be used yet, so neither the equipment window nor the hint may follow.
    if (const Building forge = TargetTile(); !forge || forge->level == 0) {
      return;
    }
    if (ModuleRefer::EquipmentModule().GotoEquipmentCondition()) {
      AddWindow(Windows::EquipmentMediator, "");
    } else {
      // This opens a window at once instead of adding a step: the player is told in words why the
      // guide goes no further than the forge.
      Open<GuideNpcUIMediator>({.words = {Utils::I18N("tutorial_popup_equipment_chip_1")}});
    }
  }
};

// Work that takes time.

class GuideTrainElement : public GuideBuildingElement {
  // Goes from the unit in Param to its unit type and from there to the building that trains it. If
  // Param names no known unit, Param2 is taken as the building type itself. A known unit whose
  // type has no row gives an empty name.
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
    // The window is added only when the building is there, finished and idle; otherwise AddWork
    // has already led to building it or to its speed-up. The amount is -1 when the row gives no
    // readable number.
    if (AddWork(CircleButtonNameConst::CITY_BUILDING_TRAINING)) {
      AddWindow(Windows::TrainingUIMediator, "p_btn_train", Cell().Param, HintAmount());
    }
  }
};

/// Resources that are made of others.
class GuideCompositeElement : public GuideBuildingElement {
  // The building isn't in the row: it is found through the resource's sub type, which names the
  // building that combines it. An unknown resource, or one without a sub type, gives an empty
  // name.
  std::string BuildType() const override {
    const auto& resources = ConfigRefer::ResourceMainConfig();
    const auto* resource = resources.Find(resources.s2i(Cell().Param));
    const auto* subType = resource == nullptr ? nullptr : resource->SubType2Cell();
    return subType == nullptr ? "" : ConfigRefer::BuildingTypeConfig().i2s(subType->CombineBuildingReq);
  }
  void SetupSteps() override {
    if (AddWork(CircleButtonNameConst::CITY_BUILDING_COMBINE)) {
      AddWindow(Windows::ResourceCompositeUIMediator, "p_btn_composite", Cell().Param, HintAmount());
    }
  }
};

class GuideResearchElement : public GuideBuildingElement {
 public:
  // A list of groups that are all learned or unknown leaves nothing to lead to, so there is no
  // goto. A single name isn't checked against what has been learned.
  bool HasGoto() const override { return !GetResearchMainId().empty(); }

  bool OnlyGudieResearch = false;  // ends at the university's button

 private:
  std::string BuildType() const override { return CityConstant::UNIVERSITY; }
  void SetupSteps() override {
    const std::string research = GetResearchMainId();
    // AddWork stands first because it also adds the step at the university, which is needed even
    // when the other two conditions keep the windows away.
    if (AddWork(CircleButtonNameConst::CITY_BUILDING_RESEARCH) && !OnlyGudieResearch && !research.empty()) {
      // Both windows get the same research, so the second one continues with what the first one
      // was opened for.
      AddWindow(Windows::ResearchMainMediator, "", research);
      AddWindow(Windows::ResearchMediator, "", research);
    }
  }
  /// The row names one research, or several groups: then the first research of the first one that can go on,
  /// else of the first one that isn't all learned.
  std::string GetResearchMainId() const {
    const auto names = Split(Cell().Param, ',');
    // A single name is a research and is returned as it is; with a comma in Param the names are
    // groups and have to be looked up.
    if (names.size() == 1) {
      return Cell().Param;
    }
    std::string later;
    for (const std::string& name : names) {
      const int32_t group = ConfigRefer::ResearchGroupConfig().s2i(name);
      const auto* first = ConfigRefer::ResearchMainConfig().GetFirstByGroup(group);
      // Unknown groups and finished ones are passed over, so neither can become the fallback.
      if (first == nullptr || ModuleRefer::ResearchModule().IsGroupAllLearned(group)) {
        continue;
      }
      if (ModuleRefer::ResearchModule().GroupCanResearch(group)) {
        return first->Id;
      }
      // Keeps the first open group as a fallback while the search goes on. With A learned, B
      // blocked and C ready, the result is C's first research; if C is blocked too, it is B's.
      later = later.empty() ? first->Id : later;
    }
    return later;
  }
};

// What can be sped up now.

/// Tells when everything has been built.
class GuideNextBuildingElement : public GuideElement {
  void SetupSteps() override {
    if (const BuildingsConfigCell* next = ConfigRefer::BuildingsConfig().GetNextSugguestBuilding(true)) {
      // The guide module takes over with the suggested type and level; this element adds no steps
      // of its own.
      ModuleRefer::GuideModule().ExecuteNewBuilding(next->Type, next->Level);
    } else {
      Toast("full level no key");
    }
  }
};

/// The menu of a building whose next level has no priority lacks the button for it.
bool CanBuildersRaise(const CityTileDatabaseCell& tile) {
  // Looks at the row of the next level: a tile of level 4 needs a row for level 5. At the top
  // level there is none, and the building is left out. A priority of 0 is enough, -1 is not.
  const BuildingsConfigCell* next =
      ConfigRefer::BuildingsConfig().GetBy(tile.i_building_type, tile.level + 1);
  return next != nullptr && next->LevelUpPriority > -1;
}

/// Building under way, else a building that can grow, else a new one.
std::shared_ptr<GuideElement> CreateCurBuildSpeedUp() {
  const auto& tiles = DBRefer::CityTileDatabase();
  auto rows =
      tiles.All([](const auto& tile) { return tile.CanSpeedup(ItemType::ITEM_TYPE_BUILDING_SPEEDUP); });
  if (rows.empty()) {
    // Considered only when no construction can be sped up, so work under way goes before new work.
    rows = tiles.All(&CanBuildersRaise);
  }
  if (rows.empty()) {
    return std::make_shared<GuideNextBuildingElement>();
  }
  // The list can't be empty here, so the result may be dereferenced. The lowest type id wins, and
  // among equals the first in the list.
  const auto first =
      *std::ranges::min_element(rows, {}, [](const auto& tile) { return tile->i_building_type; });
  auto element = std::make_shared<GuideBuildingElement>();
  // The slot ties the guide to this very building, even if others of its type exist. The target is
  // one level up, so that a building of level 4 counts as below its target of 5; a site at level 0
  // gets the target 1 and is treated as a first construction.
  element->SetData(ConfigRefer::BuildingTypeConfig().i2s(first->i_building_type), first->level + 1,
                   first->i_slot);
  return element;
}

std::shared_ptr<GuideElement> CreateCurSearchSpeedUp() {
  const int32_t university = ConfigRefer::BuildingTypeConfig().s2i(CityConstant::UNIVERSITY);
  if (const auto tile = DBRefer::CityTileDatabase().GetByBuildingType(university)) {
    auto element = std::make_shared<GuideResearchElement>();
    // Speeding up is done from the university's own menu, so the guide must stop there and not go
    // on to the research windows.
    element->OnlyGudieResearch = true;
    element->SetData(CityConstant::UNIVERSITY, tile->level + 1);
    return element;
  }
  // Without a university there is no research to speed up, so the plain building element takes
  // over and leads to building one.
  auto element = std::make_shared<GuideBuildingElement>();
  element->SetData(CityConstant::UNIVERSITY, 0);
  return element;
}

// The initialiser registers the makers while the program starts, before a guide can ask for them.
// Most types need just a new element; the speed-up types have functions, because their choice
// depends on the city at the moment the guide is made. A new element needs a row here to be
// reached by its type.
const bool areBuildingElementsKnown = GuideElementFactory::Add({
    {GotoConstant::TYPE_UPGRADE_BUILDING, &GuideElementFactory::Make<GuideBuildingElement>},
    {GotoConstant::TYPE_RESOURCE_PRODUCTION, &GuideElementFactory::Make<GuideResourceElement>},
    {GotoConstant::TYPE_BUILD_SPEED_UP, &CreateCurBuildSpeedUp},
    {GotoConstant::TYPE_NEXT_BUILDING, &GuideElementFactory::Make<GuideNextBuildingElement>},
    {GotoConstant::TYPE_RESEARCH, &GuideElementFactory::Make<GuideResearchElement>},
    {GotoConstant::TYPE_RESEARCH_SPEED_UP, &CreateCurSearchSpeedUp},
    {GotoConstant::TYPE_RESOURCE_COMBINE, &GuideElementFactory::Make<GuideCompositeElement>},
    {GotoConstant::TYPE_TRAIN_TROOPS, &GuideElementFactory::Make<GuideTrainElement>},
    {GotoConstant::TYPE_FORGE, &GuideElementFactory::Make<GuideForgeElement>},
    {GotoConstant::TYPE_GEM_INSERT, &GuideElementFactory::Make<GuideGemInsertElement>},
    {GotoConstant::TYPE_BEAST, &GuideElementFactory::Make<GuideBeastElement>},
    {GotoConstant::TYPE_BEAST_LEVEL, &GuideElementFactory::Make<GuideBeastLevelElement>},
    {GotoConstant::TYPE_BEAST_RANK, &GuideElementFactory::Make<GuideBeastRankElement>},
    {GotoConstant::TYPE_BEAST_STAR, &GuideElementFactory::Make<GuideBeastStarElement>},
    {GotoConstant::TYPE_BEAST_STUDY, &GuideElementFactory::Make<GuideBeastStudyElement>},
    {GotoConstant::TYPE_CHAPTER_QUEST_UNLOCK_BEAST, &GuideElementFactory::Make<GuideUnlockBeastElement>},
    {GotoConstant::TYPE_CURE_BEAST, &GuideElementFactory::Make<GuideHealBeastElement>},
    {GotoConstant::TYPE_AUCTION_HOUSE, &GuideElementFactory::Make<GuideAuctionHouseElement>},
    {GotoConstant::TYPE_TRADING, &GuideElementFactory::Make<GuideTradingElement>},
    {GotoConstant::TYPE_COLLECTION, &GuideElementFactory::Make<GuideCollectionElement>},
    {GotoConstant::TYPE_DAILY_REWARD, &GuideElementFactory::Make<GuideDailyRewardElement>},
    {GotoConstant::TYPE_SOMEONE_GIFT, &GuideElementFactory::Make<GuideLimitedTimeChestElement>},
});

}  // namespace
