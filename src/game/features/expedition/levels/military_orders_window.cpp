// CityPveStaminaUseUIMediator: the player's military orders, when they will be full, and the items that bring
// more.
#include <cmath>

#include "data/config/items.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// Two bars lie over each other: the orders now, and the orders after using the number chosen on
// the slider. A change of goods sets up the item, the slider and the bars again; a move of the
// slider or a passing second redraws only the bars, so the player's choice isn't reset each
// second.
class CityPveStaminaUseUIMediator : public Window<> {
 public:
  using Self = CityPveStaminaUseUIMediator;
  static constexpr const char* MillitaryOrderItemId = "item_city_pve_order";
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateItem();
  void UpdateMillitaryOrders();
  void OnChanged();
  void OnUseClick();

  // Null when the table has no such row, so callers check it before they read the item.
  static const ItemlistConfigCell* Item() { return ConfigRefer::ItemlistConfig().Find(MillitaryOrderItemId); }

  Ref<engine::Slider> _afterUse;
  Ref<engine::Slider> _current;
  Ref<engine::Text> _orders;
  Ref<engine::Text> _recovery;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _description;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _emptyHint;
  Ref<engine::Button> _useBtn;
};
REGISTER_WINDOW(CityPveStaminaUseUIMediator);

void CityPveStaminaUseUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_military_orders").Size(760, 0);
  Pane state = window.Card().Centered();
  Pane bars = state.Stack().Size(0, 34);
  // Comes before the current bar in the stack so as to lie behind it. Its value is never the
  // smaller one, and what sticks out is the gain.
  bars.Bar(BIND(_afterUse, "p_bar_after_use")).On("sp_bar_yellow").Grow();
  bars.Bar(BIND(_current, "p_bar_current")).Caption(BIND(_orders, "p_value_orders")).Grow();
  state.Text(BIND(_recovery, "p_text_recovery")).Bold();
  Pane item = window.CardRow();
  item.Part(BIND(_icon, "p_item_avatar")).Size(96, 96);
  Pane texts = item.Column();
  texts.Heading(BIND(_name, "p_text_name"));
  texts.Paragraph(BIND(_description, "p_text_description")).Small();
  window.Part(BIND(_slider, "p_group_slider"));
  window.Paragraph(BIND(_emptyHint, "p_text_empty"), "city_pve_no_order_items").Centered();
  window.Foot().Button(BIND(_useBtn, "p_btn_use"), "id_uppercase_use", &Self::OnUseClick);
}

void CityPveStaminaUseUIMediator::OnOpen() {
  OnChanged();
  Listen().On(_slider->valueChanged, &Self::UpdateMillitaryOrders);
  Listen().Event<GoodsChangedEvent>(&Self::OnChanged);
  // Orders grow back with time, without a change of goods to tell of it.
  Listen().EverySecond(&Self::UpdateMillitaryOrders);
}

void CityPveStaminaUseUIMediator::OnChanged() {
  // The item goes first: it sets up the slider, whose count the second call reads.
  UpdateItem();
  UpdateMillitaryOrders();
}

void CityPveStaminaUseUIMediator::UpdateItem() {
  const ItemlistConfigCell* item = Item();
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  if (item == nullptr || !user) {
    return;
  }
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(item->InternalId);
  _name->SetText(item->LocColorName());
  _description->SetText(item->LocDescription());
  _icon->FeedData(IconOf::Item(item->InternalId, owned));
  // Orders may exceed the maximum; the lower bound of 0 keeps the number missing from going
  // negative.
  const auto missing =
      static_cast<float>(std::max<int64_t>(0, user->MaxMilitaryOrders() - user->MilitaryOrders()));
  // Rounded up so that the last item may overfill: with 45 missing and 20 per item, 2.25 becomes
  // 3. A value of 0 or less gives 1 instead of a division by zero.
  const auto needed =
      item->Value > 0 ? static_cast<int64_t>(std::ceil(missing / static_cast<float>(item->Value))) : 1;
  SetVisible(_emptyHint, owned == 0);
  SetVisible(_slider, owned > 0);
  if (owned > 0) {
    // The limit is the smaller of what is needed and what is owned: 3 needed and 2 owned give 2.
    // With full orders needed is 0, and the outer max keeps the limit at 1.
    _slider->SetupFor(item->InternalId, 1, 1, std::max<int64_t>(1, std::min(needed, owned)));
  } else {
    _slider->Setup(0, 0, 1, 1);
  }
}

void CityPveStaminaUseUIMediator::UpdateMillitaryOrders() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  if (!user) {
    return;
  }
  const int64_t current = user->MilitaryOrders();
  const int64_t most = user->MaxMilitaryOrders();
  // Without an item row the gain is 0, which also disables the button below.
  const auto gained =
      Item() ? static_cast<int64_t>(static_cast<double>(_slider->CurCount()) * Item()->Value) : 0;
  // The part of a bar to fill. 90 orders and a gain of 40 out of 100 would be 1.3 and are cut to
  // 1; a maximum of 0 gives an empty bar instead of a division by zero.
  const auto share = [most](int64_t orders) {
    return most > 0 ? std::clamp(static_cast<float>(orders) / static_cast<float>(most), 0.f, 1.f) : 0;
  };
  BrimGUIUtils::ButtonEnable(*_useBtn, gained > 0 && current < most);
  _current->SetValue(share(current));
  _afterUse->SetValue(share(current + gained));
  _orders->SetText(AmountFormat::Whole(current) + "/" + AmountFormat::Whole(most));
  // At or above the maximum there is no time to wait for, so the text says full instead.
  if (current < most) {
    _recovery->SetText(Utils::I18N("player_profile_stamina_full_in", "0",
                                   Utils::FormatSimpleTime(user->MillitaryOrderFullInSeconds()), "1",
                                   Format("1/{0}", user->MillitaryOrderRecoverSpeed())));
    _recovery->SetColor({1, 0.5f, 0, 1});
  } else {
    _recovery->SetText(Utils::I18N("city_pve_explorer_item_full"));
    _recovery->SetColor({0, 0.6f, 0, 1});
  }
}

void CityPveStaminaUseUIMediator::OnUseClick() {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  // Tested again on the click, because the button's state is refreshed only once a second and the
  // orders may have filled up since.
  if (user && Item() && user->MilitaryOrders() < user->MaxMilitaryOrders()) {
    SendRequest(ItemUseItemParameter(Item()->InternalId, _slider->CurCount()), Lockable::Screen());
  } else {
    Toast("city_pve_explorer_item_full");
  }
}
