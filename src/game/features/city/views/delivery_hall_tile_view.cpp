// The view of the delivery hall: a bubble for rewards that wait, and now and then a note about the gold
// event.
#include "data/city_constant.h"
#include "data/config/game_configs.h"
#include "engine/scene/transform.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/activity_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/rewards/activity_reward_center_module.h"
#include "game/features/city/overlays/head_icon_parameters.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"

namespace {

// Gives the delivery hall two independent signs. The bubble follows the reward centre: its change
// event leads to CheckBubble, and a click opens the reward window. The note about the gold event
// follows a clock: Tick counts seconds and calls TryAddHeadIcon when the time for the note begins
// or ends, and DoAddHeadIcon opens it if the building is unlocked, tips are switched on and an
// event is found.
class DeliveryHallTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    UIManager::Instance().Open(UINameConstant::ActivityRewardCenterMainUIMediator);
  }

 protected:
  CityBubbleView::Parameter BubbleShape() const override { return LargeBubble(); }
  void TryAddLevelBoard() override {}

  void ListenWhileShown(Listeners& listen) override {
    listen.EverySecond(&DeliveryHallTileView::Tick);
    listen.Event<ActivityRewardCenterEvent_DataChanged>(&DeliveryHallTileView::CheckBubble);
  }

  void DoAddHeadIcon() override {
    if (!IsBuildingUnlock() || !IsTipsOpen() || !IsTimeForNote()) {
      return;
    }
    if (const auto gold = NextGoldEvent()) {
      ActivityTipsParameter parameter;
      parameter.activityData = gold;
      parameter.mountPoint = AttachPlace()->Position();
      _headUIRuntimeID = Open<ActivityTipsUIMediator>(parameter);
    }
  }

  /// Only the note goes.
  void TryRemoveHeadIcon() override {
    BuildingTileView::TryRemoveHeadIcon();
    // The bubble is judged anew from the rewards, so the end of a note does not take away a bubble
    // that is still due.
    CheckBubble();
  }

 private:
  static int32_t Constant(const char* name) { return ConfigRefer::GameConfigsConfig().GetIntValue(name, 0); }
  static bool IsTipsOpen() { return Constant(GameConfigNameConstant::ACTIVITY_TIPS_OPEN) == 1; }

  /// The one that runs, or else the one that begins first; null without any.
  static std::shared_ptr<ActivityData> NextGoldEvent() {
    std::shared_ptr<ActivityData> next;
    for (const auto& activity : ModuleRefer::ActivityModule().ActivityList()) {
      // Ended events drop out first. A running event began in the past and a waiting one begins in
      // the future, so the smallest start time prefers the running one. At time 500, an event from
      // 100 to 400 is skipped, and one from 450 to 600 beats one from 700 to 900.
      if (activity->event_name == ActivityConstant::ACTIVITY_GOLD_EVENT &&
          ServerTime::Now() < activity->end_time && (!next || activity->start_time < next->start_time)) {
        next = activity;
      }
    }
    return next;
  }

  /// The note shows for the first seconds of each cycle.
  bool IsTimeForNote() const {
    const int64_t cycle = Constant(GameConfigNameConstant::ACTIVITY_TIPS_CD);
    // With a cycle of 60 and a duration of 10, the note is due while the counter modulo 60 is 0 to
    // 9. A cycle of 0 or less means it is due at any time, and testing that first keeps the modulo
    // from dividing by zero.
    return cycle <= 0 || timeCounter % cycle < Constant(GameConfigNameConstant::ACTIVITY_TIPS_CONTINUE);
  }

  void Tick() {
    // Taken before the counter moves, so that the comparison below finds just the edges: with 60
    // and 10, the steps from 9 to 10 and from 59 to 60. In the seconds between, the note is left
    // alone.
    const bool wasTime = IsTimeForNote();
    ++timeCounter;
    if (IsTipsOpen() && IsTimeForNote() != wasTime) {
      TryAddHeadIcon();
    }
  }

  void CheckBubble() {
    if (IsShown() && ModuleRefer::ActivityRewardCenterModule().HasActiveReward()) {
      ShowBubble("sp_icon_scene_reward_centre");
    } else {
      HideBubble();
    }
  }

  int64_t timeCounter = 0;  // seconds
};

const TileViewFactory::Entry<DeliveryHallTileView> deliveryHallView({CityConstant::DELIVERY_HALL});

}  // namespace
