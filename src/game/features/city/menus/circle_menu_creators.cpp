// The buttons of each family of buildings.
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/city_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/menus/circle_menu_creator.h"
#include "game/features/city/window_parameters.h"
#include "game/features/heal/heal_module.h"
#include "game/features/job/job_module.h"
#include "game/features/player/player_module.h"
#include "game/features/resource/resource_module.h"
#include "net/requests/item.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

namespace {

using Names = std::initializer_list<const char*>;
namespace Button = CircleButtonNameConst;
namespace Window = UINameConstant;

/// What a factory, a barrack or a hospital is told when its window opens.
std::shared_ptr<BuildingWorkParameter> WorkOf(const CityTileDatabaseCell& tile) {
  // Copies the two ids into a new object, so the window does not hold the cell.
  auto parameter = std::make_shared<BuildingWorkParameter>();
  parameter->i_slot = tile.i_slot;
  parameter->i_building = tile.i_building;
  return parameter;
}

std::shared_ptr<BuildingTileParameter> TileOf(const std::shared_ptr<CityTileDatabaseCell>& tile) {
  auto parameter = std::make_shared<BuildingTileParameter>();
  // Shares the cell instead of copying it: the window sees the same object as the creator and
  // keeps it alive.
  parameter->tileData = tile;
  return parameter;
}

/// "5 minutes" or, from an hour on, "2 hours"; rounded up.
std::string ToHoursOrMinutes(int64_t seconds) {
  // The unit changes at exactly 3600 seconds: 3599 still gives 60 minutes, while 3600 gives 1
  // hour.
  const bool isShort = seconds < 3600;
  const int64_t unit = isShort ? 60 : 3600;
  // Adding unit - 1 before the integer division rounds up: 301 seconds become (301 + 59) / 60 = 6
  // minutes, and 3601 seconds become 2 hours. Zero stays 0 minutes.
  return std::to_string((seconds + unit - 1) / unit) + " " + Utils::I18N(isShort ? "id_minutes" : "id_hours");
}

// Menu of the buildings that produce a resource. Here task_job_id is the running boost, which is
// why most checks below look at job_id alone: a boost must not block the upgrade, the switch or
// the collecting.
class BasicResourceCMCreator : public BaseCircleMenuCreator {
 public:
  explicit BasicResourceCMCreator(CityTile* tile) : BaseCircleMenuCreator(tile) {
    // The base constructor may have left TileData null. A building without a config row gets a
    // boost price of 0.
    if (TileData) {
      packageCell = DBRefer::PackageDatabase().GetResourceBoostItem(TileData->i_building_type);
      const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(TileData->i_building);
      itemPrice = building ? building->SpeedupDiamond : 0;
    }
  }

 protected:
  bool CanUpgrade() const override { return TileData->job_id == 0 && TileData->CanUpgrade(); }
  bool CanTransfrom() const override {
    const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(TileData->i_building_type);
    return type && type->Transform >= 1 && TileData->job_id == 0;
  }
  // A boost can't be shortened. Since the base CanItemSpeedup() calls this method, the item
  // speed-up is withheld during a boost as well.
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0; }

  void CreateMenuButtons(Buttons& list) override {
    BaseCircleMenuCreator::CreateMenuButtons(list);
    // Three cases: with no job at all both ways to boost are offered, with a boost alone its
    // remaining time is shown, and with a job of the building's own neither appears. These buttons
    // come after the standard ones, but GetMenuButtons() sorts the whole list afterwards.
    if (TileData->job_id == 0 && TileData->task_job_id == 0) {
      AddItemBoost(list);
      AddDiamondBoost(list);
    } else if (TileData->job_id == 0) {
      AddBoostStatus(list);
    }
  }

  void AddFunctionalButton(Buttons& list) override {
    if (TileData->job_id != 0) {
      return;
    }
    const auto button = TryAddCircleMenu(Button::CITY_BUILDING_RESOURCE_COLLECT, list, [this] {
      // The button stays while the menu is open, so the state is checked again at the click. A
      // second click after the resources are gone then sends nothing.
      if (TileData->CanCollectRightnow()) {
        ModuleRefer::ResourceModule().CollectResources(TileData->i_building_type);
      }
    });
    if (button) {
      // With nothing to collect the button is still shown, but disabled.
      button->SetEnable(TileData->CanCollectRightnow());
      button->SetCustomIcon(ModuleRefer::ResourceModule().GetResourceIcon(TileData->i_building_type));
    }
  }

 private:
  const char* BoostItemButton() const {
    // The cell holds the numeric type, while the constants compared below are names.
    const std::string type = ConfigRefer::BuildingTypeConfig().i2s(TileData->i_building_type);
    if (type == CityConstant::AMMO_PLANT) {
      return Button::CITY_BUILDING_AMMO_SPEEDUP_ITEM;
    }
    if (type == CityConstant::ENERGY_PLANT) {
      return Button::CITY_BUILDING_ENERGY_SPEEDUP_ITEM;
    }
    if (type == CityConstant::MATERIAL_PLANT) {
      return Button::CITY_BUILDING_MATERIAL_SPEEDUP_ITEM;
    }
    // Houses take the gold button as intended. An unknown type takes it too, but leaves an error
    // in the log, so the menu still gets a valid name.
    if (type != CityConstant::HOUSE) {
      NLogger::Error("[BasicResourceCMCreator] cant find circle menu config name, building type {0}",
                     TileData->i_building_type);
    }
    return Button::CITY_BUILDING_GOLD_SPEEDUP_ITEM;
  }

  void AddItemBoost(Buttons& list) {
    // No button without a stock: the cell may be null, or present with a quantity of 0.
    if (!packageCell || packageCell->quantity <= 0) {
      return;
    }
    const auto button = TryAddCircleMenu(BoostItemButton(), list, [this] {
      // The cell was checked for null before the button was made, but its quantity may have
      // dropped since, so it is read again. Each click uses one item.
      if (packageCell->quantity > 0) {
        ServiceManager::Instance().Send(
            std::make_shared<ItemUseResourceBoostParameter>(packageCell->i_item, 1, TileData->i_slot));
      }
    });
    if (button) {
      button->SetTopTip(Utils::I18N("id_own_num", "1", packageCell->quantity));
    }
  }

  void AddDiamondBoost(Buttons& list) {
    // The click asks for confirmation and spends nothing itself. The request goes out from the
    // callback.
    const auto button = TryAddCircleMenu(Button::CITY_BUILDING_RESOURCE_SPEEDUP_DIAMOND, list, [this] {
      const auto parameter = std::make_shared<DiamondConsumeParameter>();
      parameter->title = Utils::I18N("id_uppercase_confirm");
      parameter->content = Utils::I18N("resources_labor_boost_confirm");
      parameter->price = itemPrice;
      // Takes the slot by value and not the creator, so the dialog can still confirm after the
      // menu has closed.
      parameter->callback = [slot = TileData->i_slot] {
        ModuleRefer::BuildingsModule().SendResourceBoost(slot);
      };
      UIManager::Instance().Open(Window::DiamondConsumeUIMediator, parameter);
    });
    if (button) {
      button->SetTopInfo("sp_icon_diamond", DiamondText(itemPrice));
    }
  }

  /// Tells how long the boost still runs.
  void AddBoostStatus(Buttons& list) {
    // Uses the same table row as the diamond boost, whose place it takes. The null handler is
    // fine, since TryAddCircleMenu() tests it before calling.
    if (const auto button = TryAddCircleMenu(Button::CITY_BUILDING_RESOURCE_SPEEDUP_DIAMOND, list, nullptr)) {
      // Worked out once, when the menu is built. The text does not count down while the menu is
      // open.
      const std::string rest =
          ToHoursOrMinutes(ModuleRefer::JobModule().GetJobLeftTime(TileData->task_job_id));
      button->SetEnable(false);
      button->SetCustomTitle(
          Utils::I18N("id_extra_labor_remaining_num", "1", BrimGUIUtils::GetColoredText("#00FF00FF", rest)));
    }
  }

  std::shared_ptr<PackageDatabaseCell> packageCell;  // the player's boost items for this kind of building
  int64_t itemPrice = 0;                             // of a boost, in diamonds
};
// The names are building types. One that is added here also needs a branch in BoostItemButton(),
// or it ends up with the gold button and an error in the log.
const CircleMenuFactory::Entry<BasicResourceCMCreator> basicResource({"ammo_plant", "energy_plant",
                                                                      "material_plant", "house"});

// Menu of the factories that combine resources into something else.
class CombineResourceCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  bool CanItemSpeedup() const override {
    // A task job rules out items even though diamonds can still finish it. The base rules, with
    // their exception for transforms, apply on top.
    return TileData->task_job_id == 0 && BaseCircleMenuCreator::CanItemSpeedup();
  }
  void AddFunctionalButton(Buttons& list) override {
    if (const auto button = AddWindowButton(Button::CITY_BUILDING_COMBINE, list,
                                            Window::ResourceCompositeUIMediator, WorkOf(*TileData), true)) {
      // While the building has a job the button stays visible but disabled, unlike in the
      // barracks, where it is left out.
      button->SetEnable(TileData->job_id == 0);
    }
  }
};
const CircleMenuFactory::Entry<CombineResourceCMCreator> combineResource({"armor_factory",
                                                                          "heavy_weapon_factory",
                                                                          "light_weapon_factory"});

class ArmyCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // The training button gives way to the speed-up buttons that the base adds for a running job.
    if (TileData->job_id <= 0) {
      AddWindowButton(Button::CITY_BUILDING_TRAINING, list, Window::TrainingUIMediator, WorkOf(*TileData),
                      true);
    }
  }
};
const CircleMenuFactory::Entry<ArmyCMCreator> army({"barracks", "range", "stables"});

/// All buildings of one kind heal in one job.
class HospitalCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Asks by building type, not by slot, so a hospital with a job_id of 0 still counts as healing
  // when another one of its kind has started the job.
  bool IsHealing() const { return ModuleRefer::HealModule().GetHealingJob(TileData->i_building_type) != 0; }
  // A healing job started elsewhere can be sped up from here too. The item button follows, because
  // the base CanItemSpeedup() calls this method.
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0 || IsHealing(); }
  bool CanUpgrade() const override { return TileData->job_id == 0 && !IsHealing() && TileData->CanUpgrade(); }
  bool CanTransfrom() const override { return TileData->job_id == 0 && !IsHealing(); }
  void AddFunctionalButton(Buttons& list) override {
    // Looks at the building's own job alone, so the window can still be opened while a healing job
    // runs.
    if (TileData->job_id <= 0) {
      // The window gets the whole cell, not the two ids that the training window gets.
      AddWindowButton(Button::CITY_BUILDING_HEALING, list, Window::HospitalUIMediator, TileOf(TileData),
                      false);
    }
  }
};
const CircleMenuFactory::Entry<HospitalCMCreator> hospital({"hospital"});

// Keeps the hospital's rules for upgrade, switch and speed-up. IsHealing() asks with this
// building's own type, so a job of the ordinary hospitals does not count unless they share that
// type.
class RecycleCMCreator : public HospitalCMCreator {
 public:
  using HospitalCMCreator::HospitalCMCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    if (TileData->job_id <= 0) {
      AddWindowButton(Button::CITY_BUILDING_RECYCLING, list, Window::RecycleUIMediator, TileOf(TileData),
                      false);
    }
  }
};
const CircleMenuFactory::Entry<RecycleCMCreator> recycle({"recycling_centre"});

class ResearchCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // Research can't be opened from here during a job of the building's own, such as an upgrade. A
    // task job does not hide the button.
    if (TileData->job_id == 0) {
      AddWindowButton(Button::CITY_BUILDING_RESEARCH, list, Window::ResearchMainMediator, TileOf(TileData),
                      true);
    }
  }
};
const CircleMenuFactory::Entry<ResearchCMCreator> research({"university"});

class BeastCenterCircleMenuCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Leaves the extra job out, here and in CanUpgrade() below, so such a job neither offers a
  // speed-up nor blocks the upgrade. The two tests have to stay in step.
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0 || TileData->task_job_id > 0; }
  bool CanUpgrade() const override {
    return TileData->job_id == 0 && TileData->task_job_id == 0 && TileData->CanUpgrade();
  }
  void AddFunctionalButton(Buttons& list) override {
    // These windows take no parameter and do not depend on jobs, so they can be reached during an
    // upgrade too. The last argument decides whether a click event is raised before the window
    // opens.
    AddWindowButton(Button::CITY_BUILDING_BEAST_INFO, list, Window::BeastMainPageUIMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_BEAST_BOX, list, Window::BeastArmoryUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_BEAST_STUDY, list, Window::BeastPotentialSquadUIMediator, nullptr,
                    false);
    AddWindowButton(Button::CITY_BUILDING_BEAST_MILITARY_RANK, list, Window::BeastMilitaryRankUIMediator,
                    nullptr, true);
  }
};
const CircleMenuFactory::Entry<BeastCenterCircleMenuCreator> beastCenter({"dinosaur_center"});

class BeastHospitalCircleMenuCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Task and extra jobs don't block the upgrade here. The base still offers speed-ups for them, so
  // both kinds of button can appear together.
  bool CanUpgrade() const override { return TileData->job_id == 0 && TileData->CanUpgrade(); }
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_BEAST_HEALING, list, Window::BeastHospitalUIMeidator, nullptr,
                    true);
  }
};
const CircleMenuFactory::Entry<BeastHospitalCircleMenuCreator> beastHospital({"dinosaur_hospital"});

class ParadeGroundCircleCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    if (TileData->job_id <= 0) {
      // Shares its table row with the beast hospital, so the two buttons are available or closed
      // together.
      AddWindowButton(Button::CITY_BUILDING_BEAST_HEALING, list, Window::ParadeGroundUIMediator, nullptr,
                      false);
    }
  }
};
const CircleMenuFactory::Entry<ParadeGroundCircleCreator> parade({"parade"});

class AuctionCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Overridden as empty to drop the information button. Upgrade, switch and speed-ups still come
  // from the base.
  void AddAttributeButton(Buttons&) override {}
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_NPC_STORE, list, Window::NpcStoreMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_MARKPLACE_PENSION, list, Window::PensionUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<AuctionCMCreator> auction({"auction_house"});

class StrongHoldCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Adds to the standard buttons, since CreateMenuButtons() is left alone. All three windows open
  // without a parameter, whatever job is running.
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_BANNERS, list, Window::BuildingBadgeUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_CITY_BUFF, list, Window::CityBuffUIMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_LEVEL_GIFT, list, Window::LevelGiftUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<StrongHoldCMCreator> stronghold({"stronghold"});

class EmbassyCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    AddAllianceButton(Button::CITY_BUILDING_REINFORCE_INFO, list, Window::EmbassyUIMediator);
    AddAllianceButton(Button::CITY_BUILDING_ALLIANCE_HELP, list, Window::AllianceHelpMainUIMediator);
  }

 private:
  /// Without an alliance it tells what one is good for.
  void AddAllianceButton(const char* menuName, Buttons& list, const char* window) {
    // Does not go through AddWindowButton(), because the window is chosen at the click: a player
    // who joins an alliance while the menu is open gets the real one. It captures the name pointer
    // alone, so `window` must be a constant.
    TryAddCircleMenu(menuName, list, [window] {
      if (ModuleRefer::PlayerModule().IsInAllince()) {
        UIManager::Instance().Open(window);
        return;
      }
      const auto hint = std::make_shared<AllianceJoinHintParameter>();
      // The same hint serves both buttons, so the title and the help page don't depend on which
      // one was pressed.
      hint->titleKey = "embassy_name";
      hint->helpButtonId = "help_alliance_reinforce";
      UIManager::Instance().Open(Window::AllianceJoinHintMediator, hint);
    });
  }
};
const CircleMenuFactory::Entry<EmbassyCMCreator> embassy({"embassy"});

class WallCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    const auto parameter = std::make_shared<WallDefenseParameter>();
    // The slot is read when the menu is built, not at the click, and the handler then keeps the
    // parameter.
    parameter->targetSlot = AttachRoot();
    AddWindowButton(Button::CITY_BUILDING_WALL, list, Window::WallDefenseUIMediator, parameter, false);
  }
};
const CircleMenuFactory::Entry<WallCMCreator> wall({"walls"});

class WatchTowerCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // Offered whatever jobs the building has. Opening it raises no click event.
    AddWindowButton(Button::CITY_BUILDING_WATCHTOWER, list, Window::RadarMainUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<WatchTowerCMCreator> watchTower({"watchtower"});

class MarketPlaceCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // The trade window is given an empty parameter object rather than null, unlike the alliance
    // trade below.
    AddWindowButton(Button::CITY_BUILDING_TRADING, list, Window::TradePostUIMediator,
                    std::make_shared<TradePostParameter>(), true);
    AddWindowButton(Button::CITY_BUILDING_MARKPLACE_ITEM_TRADING, list, Window::AllianceTradeUIMediator,
                    nullptr, false);
  }
};
const CircleMenuFactory::Entry<MarketPlaceCMCreator> marketPlace({"marketplace"});

class BoatCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Replaces the standard menu instead of adding to it: without the call to the base there is no
  // information, upgrade, switch or speed-up button. An override of AddFunctionalButton() would
  // not be called either.
  void CreateMenuButtons(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_DAILY_REWARD, list, Window::DailyActivityUIMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_DAILY_LOGIN, list, Window::DailySigninUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_MONTH_CARD, list, Window::DailyMonthUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_COLLECT, list, Window::CollectingMainUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<BoatCMCreator> boat({"boat"});

class DeliveryHallCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Also leaves out the standard buttons. The menu still needs a database cell, because
  // GetMenuButtons() returns an empty list without one.
  void CreateMenuButtons(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_ACTIVITY_CENTER, list, Window::ActivityCenterTableUIMediator,
                    nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_REWARD_CENTRE, list, Window::ActivityRewardCenterMainUIMediator,
                    nullptr, false);
  }
};
const CircleMenuFactory::Entry<DeliveryHallCMCreator> deliveryHall({"delivery_hall"});

class ForgeCMCCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void CreateMenuButtons(Buttons& list) override {
    // Keeps just the two speed-ups of the standard menu. Each one tests for itself whether a job
    // is running, so an idle forge shows the two window buttons alone.
    AddDiamondSpeedupButton(list);
    AddItemSpeedupButton(list);
    AddWindowButton(Button::CITY_BUILDING_FORGE, list, Window::EquipmentMediator, nullptr, true);
    AddWindowButton(Button::CITY_BUILDING_FORGE_GEM, list, Window::EQChipUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<ForgeCMCCreator> forge({"forge"});

class TreasuryCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // The vault button joins the standard ones and is placed among them by its priority.
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_TREASURY, list, Window::VaultUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<TreasuryCMCreator> treasury({"treasury"});

}  // namespace
