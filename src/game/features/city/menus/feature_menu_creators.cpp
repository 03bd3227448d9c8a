// The buttons of buildings that are the door to a feature.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/parameters.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/features/buildings/badges/building_badge_module.h"
#include "game/features/city/menus/circle_menu_factory.h"
#include "game/features/city/window_parameters.h"
#include "game/features/military/pension/pension_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/npc_store/npc_store_module.h"

namespace {

namespace Button = CircleButtonNameConst;
namespace Windows = UINameConstant;

// Defines the menus of buildings whose buttons mainly open another feature's window. Each creator
// overrides a hook of BaseCircleMenuCreator and appends buttons to the list it is given. The
// static Entry after each class registers it with CircleMenuFactory under a building type, so a
// tap on such a building reaches the class through the factory's map. Conditions checked in a hook
// are settled when the menu is built, those inside a callback when the button is tapped.
class ParadeGroundCircleCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // While a job runs (job_id above 0) the button is left out altogether rather than shown
    // disabled.
    if (TileData->job_id <= 0) {
      AddWindowButton(Button::CITY_BUILDING_BEAST_HEALING, list, Windows::ParadeGroundUIMediator, nullptr,
                      false);
    }
  }
};
// Nothing reads this object again; its constructor does the work by storing the creating function.
// Without it the factory would find no entry for PARADE and fall back to the base menu. The same
// goes for the other Entry constants below.
const CircleMenuFactory::Entry<ParadeGroundCircleCreator> paradeMenu({CityConstant::PARADE});

class AuctionCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // The empty body drops whatever attribute button the base class would add for this building.
  void AddAttributeButton(Buttons&) override {}
  void AddFunctionalButton(Buttons& list) override {
    TryAddCircleMenu(Button::CITY_BUILDING_NPC_STORE, list, [] {
      // The store opens from the fetch's callback, not straight after the call, so the window
      // appears only once the data is reported ready. If isReady is false, the tap opens nothing.
      ModuleRefer::NpcStoreModule().FetchData([](bool isReady) {
        if (isReady) {
          UIManager::Instance().Open(Windows::NpcStoreMediator);
        }
      });
    });
    TryAddCircleMenu(Button::CITY_BUILDING_MARKPLACE_PENSION, list,
                     [] { ModuleRefer::PensionModule().OpenPensionUI(); });
  }
};
const CircleMenuFactory::Entry<AuctionCMCreator> auctionMenu({CityConstant::AUCTION_HOUSE});

class StrongHoldCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // The result is tested because a button may not have been added. The red dot is set once here,
    // from the badge state at the time the menu is built.
    if (const auto badges = AddWindowButton(Button::CITY_BUILDING_BANNERS, list,
                                            Windows::BuildingBadgeUIMediator, nullptr, false)) {
      badges->SetShowRedDot(ModuleRefer::BuildingBadgeModule().IsHasBadgeCanInsert());
    }
    // Written as its own callback because the tap has to raise the click notice before the window
    // opens. It captures this, so the creator has to live as long as the button can be tapped.
    TryAddCircleMenu(Button::CITY_BUILDING_CITY_BUFF, list, [this] {
      NLogger::Trace("[BaseCircleMenuCreator] OnCityBuffButtonClick");
      RaiseClickNotice(Button::CITY_BUILDING_CITY_BUFF);
      UIManager::Instance().Open(Windows::CityBuffUIMediator);
    });
    AddWindowButton(Button::CITY_BUILDING_LEVEL_GIFT, list, Windows::LevelGiftUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<StrongHoldCMCreator> strongholdMenu({CityConstant::STRONGHOLD});

class EmbassyCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    // Both buttons go through AddAllianceButton, so they stay visible to a player without an
    // alliance and differ only in the window they lead to.
    AddAllianceButton(Button::CITY_BUILDING_REINFORCE_INFO, list, Windows::EmbassyUIMediator);
    AddAllianceButton(Button::CITY_BUILDING_ALLIANCE_HELP, list, Windows::AllianceHelpMainUIMediator);
  }

 private:
  /// Without an alliance it tells what one is good for.
  void AddAllianceButton(const char* menuName, Buttons& list, const char* window) {
    // Membership is checked on the tap, so a player who joins while the menu is open gets the real
    // window. The callback keeps only the window pointer, not a copy of the text, so callers must
    // pass a name that outlives the menu, such as the UINameConstant values above.
    TryAddCircleMenu(menuName, list, [window] {
      if (ModuleRefer::PlayerModule().IsInAllince()) {
        UIManager::Instance().Open(window);
        return;
      }
      Open<AllianceJoinHintMediator>({.titleKey = "embassy_name", .helpButtonId = "help_alliance_reinforce"});
    });
  }
};
const CircleMenuFactory::Entry<EmbassyCMCreator> embassyMenu({CityConstant::EMBASSY});

// Passes its own AttachRoot to the wall defence window as the target slot, so that window is told
// which place in the city it was opened from.
class WallCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_WALL, list, Windows::WallDefenseUIMediator,
                    AsParameter(WallDefenseParameter{.targetSlot = AttachRoot}), false);
  }
};
const CircleMenuFactory::Entry<WallCMCreator> wallMenu({CityConstant::WALLS});

class WatchTowerCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // No job state is consulted here: the radar button is requested whether or not the building is
  // busy.
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_WATCHTOWER, list, Windows::RadarMainUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<WatchTowerCMCreator> watchTowerMenu({CityConstant::WATCHTOWER});

// Combines two ways to a window: the trade post is opened by name with a default-built parameter,
// while item trading is left to AllianceTradeModule, which opens its own UI.
class MarketPlaceCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_TRADING, list, Windows::TradePostUIMediator,
                    AsParameter(TradePostParameter()), true);
    TryAddCircleMenu(Button::CITY_BUILDING_MARKPLACE_ITEM_TRADING, list,
                     [] { ModuleRefer::AllianceTradeModule().OpenTradeItemUI(); });
  }
};
const CircleMenuFactory::Entry<MarketPlaceCMCreator> marketPlaceMenu({CityConstant::MARKETPLACE});

class BoatCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Overrides the whole menu instead of AddFunctionalButton and doesn't call the base version, so
  // only these four buttons can appear. Anything added to the base menu later won't show up here
  // by itself.
  void CreateMenuButtons(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_DAILY_REWARD, list, Windows::DailyActivityUIMediator, nullptr,
                    true);
    AddWindowButton(Button::CITY_BUILDING_DAILY_LOGIN, list, Windows::DailySigninUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_MONTH_CARD, list, Windows::DailyMonthUIMediator, nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_COLLECT, list, Windows::CollectingMainUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<BoatCMCreator> boatMenu({CityConstant::BOAT});

class DeliveryHallCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Replaces the base menu as the boat does; a button the base class offers would have to be added
  // here explicitly.
  void CreateMenuButtons(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_ACTIVITY_CENTER, list, Windows::ActivityCenterTableUIMediator,
                    nullptr, false);
    AddWindowButton(Button::CITY_BUILDING_REWARD_CENTRE, list, Windows::ActivityRewardCenterMainUIMediator,
                    nullptr, false);
  }
};
const CircleMenuFactory::Entry<DeliveryHallCMCreator> deliveryHallMenu({CityConstant::DELIVERY_HALL});

class TreasuryCMCreator : public BaseCircleMenuCreator {
 public:
  using BaseCircleMenuCreator::BaseCircleMenuCreator;

 protected:
  // Only the functional hook is replaced, so the rest of the menu still comes from the base class.
  void AddFunctionalButton(Buttons& list) override {
    AddWindowButton(Button::CITY_BUILDING_TREASURY, list, Windows::VaultUIMediator, nullptr, false);
  }
};
const CircleMenuFactory::Entry<TreasuryCMCreator> treasuryMenu({CityConstant::TREASURY});

}  // namespace
