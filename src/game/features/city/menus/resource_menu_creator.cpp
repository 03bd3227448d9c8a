// The buttons of buildings that yield a resource: collecting and boosts.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/menus/circle_menu_factory.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/messages.h"
#include "net/requests/item.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

namespace {

namespace Button = CircleButtonNameConst;

/// "5 min" or, from an hour on, "2 hours"; rounded up.
std::string ToHoursOrMinutes(int64_t seconds) {
  // The hour itself already counts as long: 3599 seconds give 60 minutes, 3600 give 1 hour.
  const bool isShort = seconds < 3600;
  const int64_t unit = isShort ? 60 : 3600;
  // Adding unit - 1 before the integer division rounds up: 241 seconds become (241 + 59) / 60 = 5
  // minutes, and 3601 become 7200 / 3600 = 2 hours. Zero stays 0.
  const std::string count = std::to_string((seconds + unit - 1) / unit);
  // The word for minutes begins with its own blank, the one for hours doesn't.
  return isShort ? count + Utils::I18N("id_minutes") : count + " " + Utils::I18N("id_hours");
}

// Menu of the resource buildings, steered by two fields of the tile: job_id for work that occupies
// the building, and task_job_id for a running boost. Collecting and boosting are offered only
// while job_id is 0.
class BasicResourceCMCreator : public BaseCircleMenuCreator {
 public:
  explicit BasicResourceCMCreator(CityTile* tile) : BaseCircleMenuCreator(tile) {
    // The base constructor can leave TileData empty. Then packageCell stays null and itemPrice 0.
    if (TileData) {
      packageCell = DBRefer::PackageDatabase().GetResourceBoostItem(TileData->i_building_type);
      const BuildingsConfigCell* building = ConfigRefer::BuildingsConfig().Find(TileData->i_building);
      // A building without a config row gets the price 0 instead of failing.
      itemPrice = building ? building->SpeedupDiamond : 0;
    }
  }

 protected:
  bool CanUpgrade() const override { return TileData->job_id == 0 && TileData->CanUpgrade(); }
  bool CanTransfrom() const override {
    // A type without a config row, or with Transform below 1, can't be transformed.
    const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(TileData->i_building_type);
    return type && type->Transform >= 1 && TileData->job_id == 0;
  }
  bool CanDiamondSpeedup() const override { return TileData->job_id > 0; }

  void CreateMenuButtons(Buttons& list) override {
    // The base buttons come first in the list, then one of three cases. With both ids 0 the boosts
    // are offered, with only task_job_id set the running boost is shown, and with job_id set
    // nothing is added.
    BaseCircleMenuCreator::CreateMenuButtons(list);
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
      // Asked again on the tap, because what could be collected when the menu was built may be
      // gone by then.
      if (TileData->CanCollectRightnow()) {
        ModuleRefer::ResourceModule().CollectResources(TileData->i_building_type);
      }
    });
    if (button) {
      // With nothing to collect the button stays visible but disabled.
      button->SetEnable(TileData->CanCollectRightnow());
      button->SetCustomIcon(ModuleRefer::ResourceModule().GetResourceIcon(TileData->i_building_type));
    }
  }

 private:
  const char* BoostItemButton() const {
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
    // A house takes the gold button without complaint. Any other type that gets this far is logged
    // and still receives the gold button, so the caller always has a name to use.
    if (type != CityConstant::HOUSE) {
      NLogger::Error("[BasicResourceCMCreator] cant find circle menu config name, building type {0}",
                     TileData->i_building_type);
    }
    return Button::CITY_BUILDING_GOLD_SPEEDUP_ITEM;
  }

  void AddItemBoost(Buttons& list) {
    // Without a boost item in the bag there is no button at all.
    if (!packageCell || packageCell->quantity <= 0) {
      return;
    }
    const auto button = TryAddCircleMenu(BoostItemButton(), list, [this] {
      // The cell is shared, not copied, so this sees a quantity that has dropped to 0 since the
      // menu was built. One item is used per tap, on this building's slot.
      if (packageCell->quantity > 0) {
        ModuleRefer::InventoryModule().UseItemNotBagView(
            std::make_shared<ItemUseResourceBoostParameter>(packageCell->i_item, 1, TileData->i_slot), {});
      }
    });
    if (button) {
      button->SetTopTip(Utils::I18N("id_own_num", "1", AmountFormat::Whole(packageCell->quantity)));
    }
  }

  void AddDiamondBoost(Buttons& list) {
    const auto button = TryAddCircleMenu(Button::CITY_BUILDING_RESOURCE_SPEEDUP_DIAMOND, list, [this] {
      // Captures the tile's shared pointer rather than this, so the action doesn't depend on the
      // creator while the player is being asked.
      const auto boost = [tile = TileData] {
        // Checked once more when the action runs: if a boost has started in the meantime, no
        // request is sent and the player gets a message instead.
        if (tile->task_job_id == 0) {
          ModuleRefer::BuildingsModule().SendResourceBoost(tile->i_slot);
        } else {
          Toast("toast_offer_changed");  // a boost that was ordered before has begun
        }
      };
      AskForDiamonds("id_uppercase_confirm", Utils::I18N("resources_labor_boost_confirm"), itemPrice, boost);
    });
    if (button) {
      button->SetTopInfo("sp_icon_diamond", DiamondText(itemPrice));
    }
  }

  /// Tells how long the boost still runs.
  void AddBoostStatus(Buttons& list) {
    // Takes the same button name as the diamond boost, which can't clash since CreateMenuButtons
    // picks one or the other. It has no click action and is disabled below, serving only as a
    // display.
    if (const auto button = TryAddCircleMenu(Button::CITY_BUILDING_RESOURCE_SPEEDUP_DIAMOND, list, nullptr)) {
      const std::string rest =
          ToHoursOrMinutes(ModuleRefer::JobModule().GetJobLeftTime(TileData->task_job_id));
      button->SetEnable(false);
      button->SetCustomTitle(Utils::I18N("id_extra_labor_remaining_num", "1",
                                         BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, rest)));
    }
  }

  std::shared_ptr<PackageDatabaseCell> packageCell;  // the player's boost items for this kind of building
  int64_t itemPrice = 0;                             // of a boost, in diamonds
};
// These are the four types BoostItemButton knows. A type added here needs a branch there too, or
// it logs an error and shows the gold item.
const CircleMenuFactory::Entry<BasicResourceCMCreator> basicResourceMenu({CityConstant::AMMO_PLANT,
                                                                          CityConstant::ENERGY_PLANT,
                                                                          CityConstant::MATERIAL_PLANT,
                                                                          CityConstant::HOUSE});

}  // namespace
