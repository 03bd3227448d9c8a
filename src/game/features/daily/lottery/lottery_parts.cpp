// The currency follows the bag and the lottery's state.
#include "game/features/daily/lottery/lottery_parts.h"

#include "data/config/lottery.h"
#include "data/db/package.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/ui/icons/icon_of.h"

// Two parts for the lottery's windows: a bar with the player's currency, and a cell for one reward
// of the pool. The bar reads everything anew from DiyLotteryModule whenever the bag or the
// lottery's state changes. The cell only shows what it is fed and reports taps by an event,
// without changing anything itself.
REGISTER_PART(DiyLotteryCurrency);
REGISTER_PART(DiyLotteryItemCell);

void DiyLotteryCurrency::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  Pane bar = row.Stack().Size(150, 40);
  bar.Cover({}, "sp_hud_bar");
  Pane purse = bar.Row().Size(138, 36).At(Edge::Middle, {0, 0});
  purse.Image(BIND(_itemCurrencyImage, "p_icon_currency_item")).Size(36, 36);
  purse.Text(BIND(_currencyValueText, "p_value_currency")).Light().Bold().Centered();
  row.Button("id_uppercase_get_more", &Self::OnFreeGetClick)
      .Name("p_btn_get_more")
      .Green()
      .Size(150, 44)
      .Badge(BIND(_notifyObj, "p_notification"));
}

void DiyLotteryCurrency::OnBound() {
  // This event also comes after a claim that failed, when LOTTERY_INFO_READY does not.
  Listen().Event(EventConstant::LOTTERY_GET_FREE_REWARD_DONE, &Self::Refresh);
  Listen().Event(EventConstant::LOTTERY_INFO_READY, &Self::Refresh);
  Listen().On(DBRefer::PackageDatabase().OnBatchChanged, &Self::Refresh);
  Refresh();
}

void DiyLotteryCurrency::Refresh() {
  const DiyLotteryModule& lottery = ModuleRefer::DiyLotteryModule();
  // Without info there is no picture name, the value is 0 and the badge is hidden.
  ShowOrHideSprite(_itemCurrencyImage, lottery.GetCurrencyImage());
  _currencyValueText->SetText(AmountFormat::Whole(lottery.GetCurrencyValue()));
  SetVisible(_notifyObj, lottery.HasGetMoreNotification());
}

void DiyLotteryCurrency::OnFreeGetClick() {
  ModuleRefer::DiyLotteryModule().OpenDiyLotteryGetMoreUI();
}

void DiyLotteryItemCell::Describe(WindowDescription<Self>& cell) {
  Pane face = cell.Size(104, 104).Stack().Name("p_btn_item").Grow().OnClick(&Self::OnBankItemClick);
  face.Cover(BIND(_selected, "p_item_selected"), "sp_frame_chosen");
  face.Part(BIND(_icon, "p_item_avatar")).Size(90, 90).At(Edge::Middle, {0, 0});
}

void DiyLotteryItemCell::OnFeed(const DiyLotteryItemData& data) {
  SetVisible(_selected, data.isSelected);
  // The cell needs a row; configCell must not be null when it is fed.
  const auto icon = IconOf::Item(data.configCell->RewardItem, data.configCell->Number);
  // The icon shows no tip of its own, as a tap on this cell means choosing the reward.
  icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  _icon->FeedData(icon);
}

void DiyLotteryItemCell::OnBankItemClick() {
  // The chosen frame does not change here; it follows isSelected at the next feed.
  RaiseEvent(EventConstant::LOTTERY_BANK_ITEM_CLICK, Item().configCell);
}
