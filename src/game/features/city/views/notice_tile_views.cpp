// Views of buildings whose bubble says that the feature behind them has news, and leads there.
#include "data/city_constant.h"
#include "data/db/alliance_job.h"
#include "data/db/beast.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/push_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/buildings/badges/building_badge_module.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/features/buildings/wall/parameters.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/military/pension/pension_module.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "net/requests/trade.h"

namespace {

// Holds five bubble views built alike: ListenWhileShown or ListenWhileCreated ties changes of data
// to TryAddHeadIcon, DoAddHeadIcon decides whether a bubble is due and with which icon, and
// OnClickBubble opens the feature or sends its request. The trade post differs in that its status
// comes from the server and is kept in the module, so it listens from creation on. The entries at
// the end tie the views to their building types.
class EmbassyHelpTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    ModuleRefer::AllianceModule().SendAllianceHelpMembers({});
    TryAddHeadIcon();  // the calls for help were dropped without a notice
  }

 protected:
  void ListenWhileShown(Listeners& listen) override {
    listen.On(DBRefer::AllianceHelpDatabase().OnChanged, &EmbassyHelpTileView::TryAddHeadIcon);
  }

  void DoAddHeadIcon() override {
    // Counts only the valid calls for help, so rows that are in the table but no longer valid
    // raise no bubble.
    if (IsBuildingUnlock() && ModuleRefer::AllianceModule().GetValidHelpCount() > 0) {
      ShowBubble("sp_icon_alliance_help");
    }
  }
};

class AuctionHouseTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override { ModuleRefer::PensionModule().OpenPensionUI(); }

 protected:
  void ListenWhileShown(Listeners& listen) override {
    // The log is not the sole trigger: a change in the player's city data also has the bubble
    // judged again.
    listen.On(ModuleRefer::PensionModule().pensionLogChanged, &AuctionHouseTileView::TryAddHeadIcon);
    listen.On(DBRefer::CityExtDatabase().OnChanged, &AuctionHouseTileView::TryAddHeadIcon);
  }
  void TryAddLevelBoard() override {}

  void DoAddHeadIcon() override {
    // Depends on the log alone; unlike the embassy, this view does not ask whether the building is
    // unlocked.
    if (ModuleRefer::PensionModule().HasPensionLog()) {
      ShowBubble("sp_icon_resource_gold");
    }
  }
};

class TradePostTileView : public BubbleTileView {
 public:
  void OnClick(engine::SceneObject& go) override {
    // The tutorial is offered before the usual click handling, and that handling follows in either
    // case.
    OfferTutorial(NewbieModule::SequenceTransaction, CircleButtonNameConst::CITY_BUILDING_TRADING);
    BubbleTileView::OnClick(go);
  }

  void OnClickBubble(engine::SceneObject&) override { Open<TradePostUIMediator>({}); }

 protected:
  void OnCreate() override {
    BubbleTileView::OnCreate();
    // Asked for at each creation, so the bubble does not rest on a status left in the module from
    // before. The reply comes in through OnTradeStatusChanged.
    ModuleRefer::TradePostModule().LoadTradeStatus();
  }

  /// From the start: the answer may be here before the building's template is.
  void ListenWhileCreated(Listeners& listen) override {
    // A push from the server and the answer to the view's own question carry the same field, so
    // one handler serves both.
    for (const char* name : {PushConstant::TRADE_SELL, TradeGetBubbleStatusParameter::SERVICE_EVENT_NAME}) {
      listen.Answer(name, &TradePostTileView::OnTradeStatusChanged);
    }
  }

  void DoAddHeadIcon() override {
    // A job on the building suppresses the bubble: status 2 with job_id 0 shows it, while status 2
    // with job_id 15 does not. The status stays in the module, so it can show once the job is
    // gone.
    if (IsBuildingUnlock() && TileData()->job_id == 0 && ModuleRefer::TradePostModule().TradeStatus > 0) {
      ShowBubble("sp_icon_trading_post_hint");
    }
  }

 private:
  void OnTradeStatusChanged(bool success, const BaseServiceResponse& response) {
    // A failed answer, or one without the field, keeps the last known status instead of resetting
    // it to 0.
    if (success && response.payload.Has("trade_status")) {
      // Stored before the refresh, because DoAddHeadIcon reads the status from the module and not
      // from the response.
      ModuleRefer::TradePostModule().TradeStatus = response.payload["trade_status"].AsInt();
      TryAddHeadIcon();
    }
  }
};

class StrongHoldTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override { Open<BuildingBadgeUIMediator>(); }

 protected:
  CityBubbleView::Parameter BubbleShape() const override { return LargeBubble(); }

  void ListenWhileShown(Listeners& listen) override {
    listen.On(DBRefer::CityExtDatabase().OnChanged, &StrongHoldTileView::TryAddHeadIcon);
    // Closing the badge window may leave the city data unchanged, so that event is listened to as
    // well.
    listen.Event(EventConstant::BUILDING_BADGE_HEAD_CLOSE, &StrongHoldTileView::TryAddHeadIcon);
  }

  void DoAddHeadIcon() override {
    if (ModuleRefer::BuildingBadgeModule().IsHasBadgeCanInsert()) {
      ShowBubble("sp_icon_scene_city_building_building_badge");
    }
  }
};

class WallFireTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    // Hands over the slot's root object, so the window knows which place in the city it belongs
    // to.
    Open<WallDefenseUIMediator>({.targetSlot = GetAttachRoot()});
  }

 protected:
  std::string GetDefaultTilePrefab() const override { return PrefabPathConstant::CITYBUILDING_WALLS_LV1; }

  void ListenWhileShown(Listeners& listen) override {
    // The bubble has two causes, fire and beasts, so several sources must refresh it; with one of
    // them left out, the icon could stay out of date.
    listen.On(DBRefer::CityExtDatabase().OnChanged, &WallFireTileView::TryAddHeadIcon);
    listen.On(DBRefer::BeastDatabase().OnBatchChanged, &WallFireTileView::TryAddHeadIcon);
    listen.Event(EventConstant::CITY_SCENE_UPDATE, &WallFireTileView::TryAddHeadIcon);
  }

  void DoAddHeadIcon() override {
    // Fire wins over the garrison: in a burning city with a beast ready for duty, only the fire
    // icon shows, and the beast icon can follow when the fire is out.
    if (CityUtils::IsCityBurning()) {
      ShowBubble("sp_icon_wall_fire");
    } else if (DBRefer::BeastDatabase().CanGarrison()) {
      ShowBubble("sp_icon_scene_city_building_beast_defense");
    }
  }
};

// The view classes are local to this file, so these objects are what makes them reachable from
// outside. A new view here needs its own entry.
const TileViewFactory::Entry<EmbassyHelpTileView> embassyView({CityConstant::EMBASSY});
const TileViewFactory::Entry<AuctionHouseTileView> auctionHouseView({CityConstant::AUCTION_HOUSE});
const TileViewFactory::Entry<TradePostTileView> tradePostView({CityConstant::MARKETPLACE});
const TileViewFactory::Entry<StrongHoldTileView> strongholdView({CityConstant::STRONGHOLD});
const TileViewFactory::Entry<WallFireTileView> wallView({CityConstant::WALLS});

}  // namespace
