// Choosing the building that a guide is about.
#include "game/features/guidance/guide/guide_building_element.h"

#include <algorithm>
#include <charconv>

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/dialog.h"
#include "data/config/rural.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "engine/scene/transform.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/goto_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/guidance/guide/guide_city_steps.h"
#include "game/features/guidance/guide/guide_element_factory.h"
#include "game/features/player/player_module.h"

namespace {

// Decides which building a guide is about and lays the steps to it. Data from SetData goes before
// the config row, and TargetTile, TargetBuildings, BlankTile and SwitchTarget search the city with
// it. SetupSteps is the way to a wanted level: upgrade or speed up what exists, else build anew or
// convert another building. AddTargetTile and AddWork serve derived elements and return true only
// when the building can be used for what follows.
constexpr const char* Speedup = CircleButtonNameConst::CITY_BUILDING_ITEM_SPEEDUP;

// Reads the leading digits, so "12a" gives 12. Empty text, text that doesn't start with a number
// and a number too big for 64 bits give the fallback.
int64_t ReadNumber(const std::string& text, int64_t fallback) {
  int64_t number = 0;
  const auto result = std::from_chars(text.data(), text.data() + text.size(), number);
  return result.ec == std::errc() ? number : fallback;
}

int32_t TypeId(const std::string& buildingType) {
  return ConfigRefer::BuildingTypeConfig().s2i(buildingType);
}

bool IsSlotOpen(int32_t slot) {
  const auto* row = ConfigRefer::RuralSlotConfig().Find(slot);
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // A slot without a row counts as closed, and so does every slot while the player's city data is
  // missing.
  return row != nullptr && city &&
         city->SlotGroupStatus(row->SlotGroup) ==
             static_cast<int32_t>(CityConstant::SlotGroupStats::Available);
}

/// The bubble over the building in front takes the touches that are meant for the free slot.
bool IsBehindBubble(const CityTile& slot) {
  const auto placeOf = [](const engine::Transform& object) { return engine::Vector2(object.Position()); };
  return std::ranges::any_of(SceneRefer::CityScene()->CityTilesDict, [&](const auto& entry) {
    const engine::Transform* bubble = entry.second->GetBubbleTransform();
    if (bubble == nullptr || !bubble->Object().ActiveInHierarchy()) {
      return false;
    }
    const float height = glm::distance(placeOf(*bubble), placeOf(entry.second->GetAttachRoot()->Place()));
    // The reach of a bubble is a third of its distance from its own building: one that floats 90
    // above it covers slots nearer than 30.
    return glm::distance(placeOf(*bubble), placeOf(slot.GetAttachRoot()->Place())) < height / 3;
  });
}

/// Its first level is being built, so that it can do nothing yet.
bool IsSite(const std::shared_ptr<CityTileDatabaseCell>& building) {
  return building->level == 0 && building->CanSpeedup("");
}

}  // namespace

void GuideBuildingElement::SetData(std::string buildingType, int32_t targetLevel, int32_t slot) {
  s_building_type = std::move(buildingType);
  _targetLevel = targetLevel;
  _slot = slot;
}

std::string GuideBuildingElement::BuildType() const {
  return s_building_type.empty() ? Cell().Param : s_building_type;
}

int32_t GuideBuildingElement::TargetLevel() const {
  // Zero means that no level is asked for; an unreadable Param2 gives the same.
  return _targetLevel > 0 ? _targetLevel : static_cast<int32_t>(ReadNumber(Cell().Param2, 0));
}

int64_t GuideBuildingElement::HintAmount() const {
  // -1 marks a missing amount and keeps it apart from a real 0.
  return ReadNumber(Cell().Param3, -1);
}

GuideBuildingElement::Building GuideBuildingElement::TargetTile() const {
  const auto& tiles = DBRefer::CityTileDatabase();
  if (_slot != 0) {
    return tiles.GetBySlotId(_slot);
  }
  // Without a wanted level the highest building is the best to show; with one, the closest to it.
  return TargetLevel() < 1 ? tiles.GetMaxLevelCell(BuildType())
                           : tiles.GetClosest(BuildType(), TargetLevel());
}

std::vector<GuideBuildingElement::Building> GuideBuildingElement::TargetBuildings() const {
  auto buildings = DBRefer::CityTileDatabase().GetListByBuildingType(TypeId(BuildType()), false);
  std::erase_if(buildings, [](const Building& building) { return !IsSlotOpen(building->i_slot); });
  return buildings;
}

std::vector<GuideBuildingElement::Building> GuideBuildingElement::FilterBuildingsBelowLevel(
    std::vector<Building> buildings) const {
  std::erase_if(buildings, [this](const Building& building) {
    // With a target of 5 a building of level 3 stays and one of level 5 goes. Sites are left to
    // their own case in SetupSteps. A target of 0 removes everything.
    return !building->CanUpgrade() || building->level == 0 || building->level >= TargetLevel();
  });
  return buildings;
}

std::shared_ptr<CityTile> GuideBuildingElement::BlankTile() const {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(TypeId(BuildType()));
  std::shared_ptr<CityTile> hidden;
  if (type != nullptr) {
    for (const auto* slot : ConfigRefer::RuralSlotConfig().Rows()) {
      auto tile =
          slot->SlotType == type->CityZone ? ModuleRefer::CityModule().GeCityTile(slot->InternalId) : nullptr;
      if (!tile || !tile->IsBlankTile()) {
        continue;
      }
      if (!IsBehindBubble(*tile)) {
        return tile;
      }
      // The first covered slot is kept as a second choice, for when no free slot is clear of
      // bubbles.
      hidden = hidden ? hidden : tile;
    }
  }
  return hidden;
}

GuideBuildingElement::Building GuideBuildingElement::SwitchTarget() const {
  const int32_t wanted = TypeId(BuildType());
  const auto sources = ConfigRefer::BuildingTypeConfig().GetBuildingsCanTransform(wanted);
  const BuildingsModule& buildings = ModuleRefer::BuildingsModule();
  if (!sources || !buildings.IsBuildingUnlock(wanted) || buildings.IsBuildingsTransformMax(wanted)) {
    return nullptr;
  }
  const auto idle = DBRefer::CityTileDatabase().All([&](const CityTileDatabaseCell& tile) {
    const auto* type = ConfigRefer::BuildingTypeConfig().Find(tile.i_building_type);
    // Only the player's own buildings without a running job may be converted, and only from types
    // that can become the wanted one.
    return tile.uid == ModuleRefer::PlayerModule().Uid() && tile.job_id == 0 && tile.task_job_id == 0 &&
           std::ranges::count(*sources, type) > 0;
  });
  const auto spare = std::ranges::max_element(idle, {}, [](const Building& building) {
    // Takes from the type the player has most of, and there the lowest level. With three farms,
    // the lowest at level 2, and one mill, (3, -2) beats (3, -5) and any pair of the mill.
    return std::pair(DBRefer::CityTileDatabase().GetBuildingsCountByType(building->i_building_type, false),
                     -building->level);
  });
  return spare == idle.end() ? nullptr : *spare;
}

// Steps.

void GuideBuildingElement::SetupSteps() {
  const auto buildings = TargetBuildings();
  if (!FilterBuildingsBelowLevel(buildings).empty()) {
    const Building target = TargetTile();
    if (target && target->CanSpeedup("")) {
      // Leads on while this work won't reach the target: from level 3 towards 5 it does, as 4 < 5;
      // from level 4 it ends here.
      AddTile(target->i_slot, Speedup).leadsOnAfterWork = target->level + 1 < TargetLevel();
    } else if (AddTargetTile(CircleButtonNameConst::CITY_BUILDING_UPGRADE)) {
      AddConstruction();
    }
  } else if (const auto site = std::ranges::find_if(buildings, &IsSite); site != buildings.end()) {
    // The finished site will have level 1, so there is more to do only for a higher target.
    AddTile((*site)->i_slot, Speedup).leadsOnAfterWork = TargetLevel() > 1;
  } else if (BuildType() == CityConstant::STRONGHOLD) {  // there is one, and it has got that far
    ModuleRefer::GuideModule().ExecuteByType(GotoConstant::TYPE_NEXT_BUILDING);
  } else {
    AddNewBuilding();
  }
}

void GuideBuildingElement::AddNewBuilding() {
  // A free slot comes first; converting a building is tried only when there is none.
  if (const auto blank = BlankTile()) {
    AddTile(blank->GetSlotId(), "");
    AddWindow(UINameConstant::BuildingSelectUIMediator, "p_btn_select", BuildType());
    AddConstruction();
  } else if (const Building other = SwitchTarget()) {
    AddTile(other->i_slot, CircleButtonNameConst::CITY_BUILDING_SWITCH);
    AddWindow(UINameConstant::BuildingSelectUIMediator, "p_btn_select", BuildType());
  } else {
    AddTile(0, "");  // tells that the area is full
  }
}

/// The window hands over the button that begins the work, which may cost nothing at once.
void GuideBuildingElement::AddConstruction() {
  AddWindow(UINameConstant::BuildingConstructionUIMediator, "", BuildType());
}

bool GuideBuildingElement::AddTargetTile(std::string button) {
  const Building target = TargetTile();
  const bool isSite = target && IsSite(target);
  // No step is added if buildings exist but TargetTile finds none; the result is false then too.
  if (!target && TargetBuildings().empty()) {
    AddNewBuilding();
  } else if (target) {
    AddTile(target->i_slot, isSite ? Speedup : std::move(button)).leadsOnAfterWork = true;
  }
  return target && !isSite;
}

bool GuideBuildingElement::AddWork(std::string button) {
  // Counts buildings in open slots only, so one in a closed slot doesn't keep the guide from
  // leading to a new one.
  if (TargetBuildings().empty()) {
    AddNewBuilding();
    return false;
  }
  const Building target = TargetTile();
  const bool isBusy = target && target->CanSpeedup("");
  // AddTargetTile is called even for a busy building, because the speed-up step is still wanted.
  // The result is false then, so that callers add no window for new work.
  return AddTargetTile(isBusy ? Speedup : std::move(button)) && !isBusy;
}
