// The buttons of buildings that work on jobs: making, training, healing, research and the care of beasts.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/city/menus/circle_menu_factory.h"
#include "game/features/city/window_parameters.h"
#include "game/shell/feature_open_module.h"

namespace {

namespace Button = CircleButtonNameConst;
namespace Windows = UINameConstant;

/// What a factory, a barrack or a hospital is told when its window opens.
UIManager::Parameter WorkOf(const CityTileDatabaseCell& tile) {
  // Only the slot and building values are passed on, so the window gets a snapshot and no hold on
  // the tile cell.
  return AsParameter(BuildingWorkParameter{.i_slot = tile.i_slot, .i_building = tile.i_building});
}

UIManager::Parameter TileOf(const std::shared_ptr<CityTileDatabaseCell>& tile) {
  // Hands over the shared cell itself, unlike WorkOf: the window keeps the tile alive and sees the
  // same object as the menu.
  return AsParameter(BuildingTileParameter{.tileData = tile});
}

// Menu of the three weapon and armor factories. Its combine button stays in place during a job and
// is merely disabled, where other creators in these menus leave theirs out.
class CombineResourceCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  bool CanItemSpeedup() const override {
    // A running task job rules out item speedups before the base class is asked for its own
    // conditions.
    return TileData->task_job_id == 0 && BaseCircleMenuCreator::CanItemSpeedup();
  }
  void AddFunctionalButton(Buttons& list) override {
    if (const auto button = AddWindowButton(Button::CITY_BUILDING_COMBINE, list,
                                            Windows::ResourceCompositeUIMediator, WorkOf(*TileData), true)) {
      // Any nonzero job_id disables the button, which can be null if it wasn't added.
      button->SetEnable(TileData->job_id == 0);
    }
  }
};
const CircleMenuFactory::Entry<CombineResourceCMCreator> combineResourceMenu(
    {CityConstant::ARMOR_FACTORY, CityConstant::HEAVY_WEAPON_FACTORY, CityConstant::LIGHT_WEAPON_FACTORY});

class ArmyCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // Training is offered only to an idle building; during a job the button is missing, not
    // disabled.
    if (TileData->job_id <= 0) {
      AddWindowButton(Button::CITY_BUILDING_TRAINING, list, Windows::TrainingUIMediator, WorkOf(*TileData),
                      true);
    }
  }
};
// One creator serves all three kinds of troop building, since WorkOf tells the window which
// building it was opened for.
const CircleMenuFactory::Entry<ArmyCMCreator> armyMenu({CityConstant::BARRACKS, CityConstant::RANGE,
                                                        CityConstant::STABLES});

/// All buildings of one kind heal in one job.
class HospitalCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Asks by building type, not by slot. With two hospitals and one healing job, the second one
  // also counts as healing although its own job_id is 0.
  bool IsHealing() const { return ModuleRefer::HealModule().HasHealingJob(TileData->i_building_type); }
  // Either the building's own job or the shared healing job can be sped up, so each hospital
  // offers this while any of its kind heals.
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0 || IsHealing(); }
  // A shared healing job blocks the upgrade of every building of the type, not just the one that
  // carries a job.
  bool CanUpgrade() const override { return TileData->job_id == 0 && !IsHealing() && TileData->CanUpgrade(); }
  bool CanTransfrom() const override { return TileData->job_id == 0 && !IsHealing(); }
  void AddFunctionalButton(Buttons& list) override {
    // Only the building's own job hides the buttons below. During a healing job the hospital
    // window therefore stays reachable, as IsHealing isn't consulted here.
    if (TileData->job_id > 0) {
      return;
    }
    AddWindowButton(Button::CITY_BUILDING_HEALING, list, Windows::HospitalUIMediator, TileOf(TileData),
                    false);
    const AllianceHospitalModule& alliance = ModuleRefer::AllianceHospitalModule();
    // The state is read only once a hospital is known to exist. One that isn't complete yet gets
    // no button.
    if (alliance.HasAllianceHospitalBuilding() &&
        alliance.BuildingState() == AllianceBuildingState::complete) {
      AddWindowButton(Button::ALLIANCE_HOSPITAL, list, Windows::AllianceHospitalUIMediator, nullptr, false);
    }
  }
};
const CircleMenuFactory::Entry<HospitalCMCreator> hospitalMenu({CityConstant::HOSPITAL});

// Reuses the hospital's rules for diamonds, upgrades and transforming. IsHealing works with this
// tile's own building type, so recycling centers are blocked by their own kind's job and not by
// the hospitals'.
class RecycleCMCreator : public HospitalCMCreator {
 public:
  using HospitalCMCreator::HospitalCMCreator;

 protected:
  /// No item shortens a repair.
  bool CanItemSpeedup() const override { return TileData->job_id > 0 && HospitalCMCreator::CanItemSpeedup(); }
  // Replaces the hospital's buttons without calling its version, so neither healing nor the
  // alliance hospital is offered here.
  void AddFunctionalButton(Buttons& list) override {
    if (TileData->job_id <= 0) {
      AddWindowButton(Button::CITY_BUILDING_RECYCLING, list, Windows::RecycleUIMediator, TileOf(TileData),
                      false);
    }
  }
};
const CircleMenuFactory::Entry<RecycleCMCreator> recycleMenu({CityConstant::RECYCLING_CENTER});

class ResearchCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // Research can be opened only while no job occupies the building; the window receives the
    // shared tile.
    if (TileData->job_id == 0) {
      AddWindowButton(Button::CITY_BUILDING_RESEARCH, list, Windows::ResearchMainMediator, TileOf(TileData),
                      true);
    }
  }
};
const CircleMenuFactory::Entry<ResearchCMCreator> researchMenu({CityConstant::UNIVERSITY});

// Menu of a building with two independent jobs: job_id and task_job_id may each be running. Either
// one allows a diamond speedup and either one blocks an upgrade.
class BeastCenterCircleMenuCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0 || TileData->task_job_id > 0; }
  bool CanUpgrade() const override {
    return TileData->job_id == 0 && TileData->task_job_id == 0 && TileData->CanUpgrade();
  }
  // These four are requested whatever the jobs are doing, as none of them depends on the building
  // being idle.
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_BEAST_INFO, list, Windows::BeastMainPageUIMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_BEAST_BOX, list, Windows::BeastArmoryUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_BEAST_STUDY, list, Windows::BeastPotentialSquadUIMediator, nullptr,
                    false);
    AddWindowButton(Button::CITY_BUILDING_BEAST_MILITARY_RANK, list, Windows::BeastMilitaryRankUIMediator,
                    nullptr, true);
  }
};
const CircleMenuFactory::Entry<BeastCenterCircleMenuCreator> beastCenterMenu({CityConstant::DINOSAUR_CENTER});

class BeastHospitalCircleMenuCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Only job_id counts here, whereas the beast center also looks at task_job_id.
  bool CanUpgrade() const override { return TileData->job_id == 0 && TileData->CanUpgrade(); }
  void AddFunctionalButton(Buttons& list) override {
    // A busy building loses the healing button until job_id is back to 0.
    if (TileData->job_id == 0) {
      AddWindowButton(Button::CITY_BUILDING_BEAST_HEALING, list, Windows::BeastHospitalUIMeidator, nullptr,
                      true);
    }
  }
};
const CircleMenuFactory::Entry<BeastHospitalCircleMenuCreator> beastHospitalMenu(
    {CityConstant::DINOSAUR_HOSPITAL});

class ForgeCMCCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Builds the menu without the base version, so the two speedups have to be added by hand. They
  // are requested first and therefore stand before the forge buttons.
  void CreateMenuButtons(Buttons& list) override {
    AddDiamondSpeedupButton(list);
    AddItemSpeedupButton(list);
    AddWindowButton(Button::CITY_BUILDING_FORGE, list, Windows::EquipmentMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_FORGE_GEM, list, Windows::EQChipUIMediator, nullptr, false);
    // If none of the four calls added a button, the player gets a message instead of an empty
    // menu. This relies on the list arriving empty: an entry already in it would suppress the
    // message.
    if (list.empty()) {
      ModuleRefer::FeatureOpenModule().Toast(FeatureNameConstant::LORD_EQUIP);
    }
  }
};
const CircleMenuFactory::Entry<ForgeCMCCreator> forgeMenu({CityConstant::FORGE});

}  // namespace
