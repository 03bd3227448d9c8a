// The looks of the harbour's five offers, and where a tap leads.
#include "game/features/city/overlays/city_boat_bubble_view.h"

#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/city/overlays/city_bubble_component.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/inventory/collections/parameters.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "util/localization/time_texts.h"

// Drives the harbour bubble, whose icon, size, timer and tap action all follow from the stored
// bubble type. Setting the type or creating the view refreshes the looks through SetBubbleUI,
// while Tick keeps the chest's countdown current. The view is registered as a ticker from OnCreate
// to OnRelease.
void CityBoatBubbleView::SetBubbleType(BubbleType type) {
  _bubbleType = type;
  SetBubbleUI();
}

void CityBoatBubbleView::OnCreate() {
  GameFacade::Instance().AddTicker(this);
  // Applies a type that was set before the bubble existed, when SetBubbleUI had to stop early.
  SetBubbleUI();
}

void CityBoatBubbleView::OnRelease() {
  // Must mirror OnCreate, or the ticker list would keep a released view.
  GameFacade::Instance().RemoveTicker(this);
}

void CityBoatBubbleView::SetBubbleUI() {
  SetIcon(GetIcon());
  // The type may be set before the component is there; scale and timer then wait for OnCreate.
  if (!_bubble) {
    return;
  }
  _bubble->SetScale(engine::Vector3(GetScale()));
  if (_bubbleType == BubbleType::TimerChest) {
    ShowTimer();
  } else {
    HideTimer();
  }
}

const char* CityBoatBubbleView::GetIcon() const {
  switch (_bubbleType) {
    case BubbleType::TimerChest:
      return "sp_icon_timer_chest";
    case BubbleType::Activity:
      return "sp_icon_building_hint_daily_activity";
    case BubbleType::MonthActivity:
      return "sp_icon_building_hint_month_card_collect";
    case BubbleType::MonthUnActive:
      return "sp_icon_building_hint_month_card_inactive";
    case BubbleType::Collecting:
      return "sp_icon_collect_treasure";
    default:
      return "";
  }
}

std::string CityBoatBubbleView::ShortTime(int64_t seconds) {
  const std::string time = Utils::FormatSimpleTime(seconds);
  // Cuts three characters, the hours and their colon: "00:09:59" becomes "09:59", while "01:09:59"
  // stays whole.
  return time.starts_with("00:") ? time.substr(3) : time;
}

int64_t CityBoatBubbleView::GetRemainTime() const {
  if (_bubbleType != BubbleType::TimerChest) {
    return 0;
  }
  const LimitedTimeChestModule& chests = ModuleRefer::LimitedTimeChestModule();
  // The chest info is read only while the event is open.
  if (chests.IsChestEventOpen()) {
    return chests.BigTimerChestInfo()->GetLeftTime();
  }
  // The event has ended under a chest bubble, so listeners are told to update. This repeats on
  // each tick while the bubble is shown as a chest.
  RaiseEvent(EventConstant::LIMITED_TIME_CHEST_UPDATE);
  return 0;
}

void CityBoatBubbleView::Tick(float) {
  if (!IsShown()) {
    return;
  }
  constexpr int64_t urgent = 600;  // seconds
  // 601 seconds are still green, 600 and less red. Other bubble types get 0 and so keep the timer
  // hidden.
  if (const int64_t remain = GetRemainTime(); remain > 0) {
    SetText(ShortTime(remain), remain <= urgent ? engine::Color(1, 0, 0, 1) : engine::Color(0, 1, 0, 1));
  } else {
    HideTimer();
  }
}

void CityBoatBubbleView::OnClick(engine::SceneObject&) {
  switch (_bubbleType) {
    case BubbleType::TimerChest:
      ModuleRefer::LimitedTimeChestModule().OpenCollectTimeChestUI();
      break;
    case BubbleType::Activity:
      Open<DailyActivityUIMediator>();
      break;
    case BubbleType::MonthActivity:
      // This bubble stays until the window reports the payment, unlike the inactive card below,
      // which hides at once.
      Open<DailyMonthUIMediator>({.callBack = Weakly(this, &CityBoatBubbleView::OnCardHasPaid)});
      break;
    case BubbleType::MonthUnActive:
      Open<DailyMonthUIMediator>();
      Hide();
      break;
    case BubbleType::Collecting:
      Open<CollectingMainUIMediator>();
      break;
    case BubbleType::None:
      break;
  }
}

/// By now the bubble may stand for the next offer.
void CityBoatBubbleView::OnCardHasPaid() {
  if (_bubbleType == BubbleType::MonthActivity) {
    Hide();
  }
}
