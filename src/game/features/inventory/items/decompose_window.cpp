// ItemDecomposeUIMediator: asks how many of an item to take apart, shows the yield, and tells its caller.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/resource_constant.h"
#include "game/features/inventory/items/item_header.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"

// Lets the player choose how many of an item to take apart and reports the number to the caller's
// callbacks; it removes nothing itself. Opening fills the texts and calls ShowYield, which sets
// the range of the count and then the state of the confirm button. ShowYield runs again whenever
// goods change, so the range follows the bag while the window is open. Confirming fixes the count
// at the click, waits until the button is free, calls back and closes.
class ItemDecomposeUIMediator : public Window<ItemDecomposeParameter> {
 public:
  using Self = ItemDecomposeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ItemDecomposeParameter& given) override;
  void ShowYield();
  // The count can be 0 when the bag holds none of the item, and then there is nothing to confirm.
  void OnValueChanged() { BrimGUIUtils::ButtonEnable(*_confirmBtn, _yield->Count() > 0); }
  /// As many as the slider says now: it follows the bag while this waits.
  void OnClickConfirmBtn() {
    DoWhenFree(*this, _confirmBtn, [this, count = _yield->Count()] { Confirm(count); });
  }
  void Confirm(int64_t count);

  Ref<engine::Text> _titleText;
  Ref<ItemHeader> _item;
  Ref<YieldComponent> _yield;
  Ref<engine::Button> _confirmBtn;
};

REGISTER_WINDOW(ItemDecomposeUIMediator);

void ItemDecomposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText, "p_dlg_title_text")).Size(720, 0).Sample([] {
    return ItemDecomposeParameter{
        .ItemId = ConfigRefer::ItemlistConfig().s2i("item_war_badge_1"),
        .DecomposeOneGet = {{ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::GOLD), 250}},
        .Title = "id_uppercase_dismantle",
        .Inquiry = "item_dismantle_confirm",
        .Reward = "id_gives_you"};
  });
  window.Part(BIND(_item));
  window.Part(BIND(_yield));
  window.Foot().Button("id_uppercase_cancel", &Self::CloseSelf).Name("p_btn_cancel");
  window.Foot()
      .Button(BIND(_confirmBtn, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnClickConfirmBtn)
      .Red();
}

void ItemDecomposeUIMediator::OnOpen(const ItemDecomposeParameter& given) {
  _titleText->SetText(Utils::I18N(given.Title));
  const auto icon = IconOf::Goods(given.ItemId);
  _item->Show(icon, icon->GetName(), Utils::I18N(given.Inquiry));
  // Comes before the listeners are set up, which is fine because ShowYield updates the confirm
  // button itself.
  ShowYield();
  Listen().On(_yield->onCountChanged, &Self::OnValueChanged);
  Listen().Event<GoodsChangedEvent>(&Self::ShowYield);
}

void ItemDecomposeUIMediator::ShowYield() {
  const ItemDecomposeParameter& given = Given();
  // A positive MaxCount is a fixed limit, and anything else means the number in the bag. MaxCount
  // 1 gives a range from 1 to 1 whatever the bag holds; MaxCount 0 with 7 in the bag gives 1 to 7.
  const int64_t most =
      given.MaxCount > 0 ? given.MaxCount : DBRefer::PackageDatabase().GetUserItemCount(given.ItemId);
  _yield->Show(Utils::I18N(given.Reward), given.DecomposeOneGet, 1, most);
  // Called directly, so the button is right even if showing the yield doesn't report a changed
  // count.
  OnValueChanged();
}

// The callbacks are independent: either, both or neither may be set, and the second also gets the
// caller's CustomData. They run before CloseSelf because they are read from the window's own
// parameter.
void ItemDecomposeUIMediator::Confirm(int64_t count) {
  const ItemDecomposeParameter& given = Given();
  if (given.OnConfirmClick) {
    given.OnConfirmClick(given.ItemId, count);
  }
  if (given.OnCustomConfirmClick) {
    given.OnCustomConfirmClick(given.ItemId, count, given.CustomData);
  }
  CloseSelf();
}
