// The view of the harbour's boat: its bubble shows the most urgent of the daily offers.
#include "data/city_constant.h"
#include "data/config/collection.h"
#include "data/db/lord.h"
#include "data/db/rewards.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/overlays/city_boat_bubble_view.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/daily/tasks/daily_activity_module.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/shell/feature_open_module.h"
#include "game/startup/settings/setting_module.h"

namespace {

using BubbleType = CityBoatBubbleView::BubbleType;

bool HasCollectingNews() {
  // The feature is asked first, so a closed collection never counts as news. After that one
  // collection type with a red count above 0 is enough, and the search stops there.
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::COLLECT) &&
         ConfigRefer::CollectTypeConfig().First([](const CollectTypeConfigCell& type) {
           return ModuleRefer::CollectingModule().GetCollectingMainNotification(type.InternalId).red > 0;
         });
}

BubbleType MostUrgentOffer() {
  const UserMonthCardDatabase& monthCards = DBRefer::UserMonthCardDatabase();
  // The order of the checks is the order of urgency, and the first hit wins. With the chest event
  // open and a month card reward waiting, the bubble shows TimerChest; the reward gets its turn
  // once the event is over.
  if (ModuleRefer::LimitedTimeChestModule().IsChestEventOpen()) {
    return BubbleType::TimerChest;
  }
  if (monthCards.TodayHaveReward()) {
    return BubbleType::MonthActivity;
  }
  if (ModuleRefer::DailyActivityModule().AmountCanClaim() > 0) {
    return BubbleType::Activity;
  }
  if (HasCollectingNews()) {
    return BubbleType::Collecting;
  }
  // The reminder to get a card comes last, and only for a player who has no valid card and has
  // left the notification on in the settings.
  const bool offersCard =
      !monthCards.HaveValidMonthCard() && ModuleRefer::SettingModule().OpenMonthNotification;
  return offersCard ? BubbleType::MonthUnActive : BubbleType::None;
}

class BoatTileView : public BuildingTileView {
 public:
  BaseCityBubbleView* GetBubbleView() const override { return _bubbleView.get(); }

 protected:
  // The empty body keeps the base class from loading a level plate for the boat.
  void TryAddLevelBoard() override {}

  // These events and rows feed the checks in MostUrgentOffer. Each of them leads to
  // TryAddHeadIcon, which hides the bubble and picks the offer anew, so a new check there needs
  // its own source here.
  void ListenWhileShown(Listeners& listen) override {
    listen.Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &BoatTileView::TryAddHeadIcon);
    listen.Event(EventConstant::LIMITED_TIME_CHEST_UPDATE, &BoatTileView::TryAddHeadIcon);
    listen.Event(EventConstant::COLLECTING_USERDB_CHANGED, &BoatTileView::TryAddHeadIcon);
    listen.On(DBRefer::UserMonthCardDatabase().OnChanged, &BoatTileView::TryAddHeadIcon);
    listen.On(DBRefer::UserCollectDatabase().OnChanged, &BoatTileView::TryAddHeadIcon);
  }

  void DoAddHeadIcon() override {
    const BubbleType offer = IsBuildingUnlock() ? MostUrgentOffer() : BubbleType::None;
    // TryAddHeadIcon has hidden the old bubble before this call, so returning here leaves the boat
    // without one.
    if (offer == BubbleType::None) {
      return;
    }
    // The bubble is made at the first offer and kept from then on; later offers only change its
    // type.
    if (!_bubbleView) {
      _bubbleView = std::make_shared<CityBoatBubbleView>();
      _bubbleView->Create(AttachPlace());
    }
    _bubbleView->SetBubbleType(offer);
    _bubbleView->Show();
  }

  void TryRemoveHeadIcon() override {
    BuildingTileView::TryRemoveHeadIcon();
    // This also runs for a boat that has never had an offer, where there is no bubble yet.
    if (_bubbleView) {
      _bubbleView->Hide();
    }
  }

  void OnDestory() override {
    BuildingTileView::OnDestory();
    // The field is emptied before the release, so GetBubbleView already answers null while the
    // bubble is being taken down.
    if (const auto bubble = std::exchange(_bubbleView, nullptr)) {
      bubble->Release();
    }
  }

 private:
  std::shared_ptr<CityBoatBubbleView> _bubbleView;
};

const TileViewFactory::Entry<BoatTileView> boatView({CityConstant::BOAT});

}  // namespace
