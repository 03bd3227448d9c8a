// LimitedTimeChestCollectUIMediator: what the boat's chest holds, and how long it will wait.
#include "data/config/drop.h"
#include "data/config/items.h"
#include "framework/service/send_request.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/gift.h"

// Shows the item in the current chest with a countdown, and sends the request to collect it. It
// keeps no chest of its own: ShowChest reads the module's on each update and Tick on every frame.
// The click on collect doesn't close the window; once the answer has emptied the module, or time
// has run out, the next Tick finds no open chest and closes it.
class LimitedTimeChestCollectUIMediator : public Window<> {
 public:
  using Self = LimitedTimeChestCollectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowChest();
  void Tick();
  void OnChestCollectClick() { SendRequest(GiftOpenBigTimerChestParameter(), _collectButton); }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _remainingTime;
  Ref<engine::Button> _collectButton;
};

REGISTER_WINDOW(LimitedTimeChestCollectUIMediator);

void LimitedTimeChestCollectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_resistance_supplies");
  auto [left, right] = window.Columns(1, 1);
  left.Stage().Size(0, 280).Image("buildings/sp_building_boat");
  right.Paragraph("timed_chest_description");
  Pane item = right.CardRow();
  item.Part(BIND(_icon)).Size(96, 96);
  item.Paragraph(BIND(_itemName)).Bold();
  right.CardRow()
      .On("sp_panel_dark")
      .Light()
      .Figure("id_time_remaining", BIND(_remainingTime, "p_value_time"), "sp_icon_time");
  window.Foot().Button(BIND(_collectButton, "id_uppercase_collect"), "id_uppercase_collect",
                       &Self::OnChestCollectClick);
}

void LimitedTimeChestCollectUIMediator::OnOpen() {
  Listen().Event(EventConstant::LIMITED_TIME_CHEST_UPDATE, &Self::ShowChest);
  Listen().EveryFrame(&Self::Tick);
  ShowChest();
  // Fills in the time before the first frame, and closes the window right away if the chest has
  // already expired.
  Tick();
}

/// The next chest may come while the window is open.
void LimitedTimeChestCollectUIMediator::ShowChest() {
  const auto& chest = ModuleRefer::LimitedTimeChestModule().BigTimerChestInfo();
  // Happens after collecting: the module drops the chest and then raises the update. The old
  // content stays until Tick closes the window.
  if (!chest) return;
  const auto* drop = ConfigRefer::SomeoneGiftDropMainConfig().Find(chest->drop_id);
  const ItemlistConfigCell* item = drop ? drop->ItemId2Cell() : nullptr;
  SetVisible(_icon, item != nullptr);
  if (item != nullptr) {
    _icon->FeedData(IconOf::Item(drop->ItemId, drop->Value));
    _itemName->SetText(item->LocName());
  }
}

void LimitedTimeChestCollectUIMediator::Tick() {
  constexpr int64_t Soon = 600;
  constexpr int64_t Hour = 3600;
  const auto& module = ModuleRefer::LimitedTimeChestModule();
  if (!module.IsChestEventOpen()) {
    // The module doesn't announce by itself that time has run out, so other displays of the chest
    // learn of it here.
    RaiseEvent(EventConstant::LIMITED_TIME_CHEST_UPDATE);
    CloseSelf();
    return;
  }
  const int64_t left = module.BigTimerChestInfo()->GetLeftTime();
  // Below an hour the leading hours are cut off: 754 s reads 12:34 instead of 00:12:34. This
  // relies on the hours being written even when they are 0.
  const std::string time = Utils::FormatSimpleTime(left).substr(left < Hour ? std::strlen("00:") : 0);
  // Red from ten minutes down: 600 s is red, 601 s still green.
  _remainingTime->SetText(
      BrimGUIUtils::GetColoredText(left <= Soon ? ColorConstant::TEXT_RED : ColorConstant::TEXT_GREEN, time));
}
