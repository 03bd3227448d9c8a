// BeastMaterialUIMediator: a material that a piece needs, and the ways to get more of it.
#include "data/config/shop.h"
#include "game/base/economy_events.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parameters.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/icons/icon_of.h"

// Tells how much of a material the player has against what is needed, and offers ways to get more
// while it is too little. OnOpen fills the fixed parts and finds a shop offer; ShowCount sets the
// number and picks the state, again whenever goods change. The shop and purchase buttons close the
// window before opening the next one, while the one for composing opens the armory above it.
class BeastMaterialUIMediator : public Window<BeastMaterialParameter> {
 public:
  using Self = BeastMaterialUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the states: the buttons first, then the text.
  enum class Ways { ToGetMore, Enough };

  void OnOpen(const BeastMaterialParameter& given) override;
  void ShowCount();
  void OnGotoDungeonShop();
  void OnPurchase();
  void OnSynthesizeClick();

  Ref<BaseIcon> _itemIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Text> _requireValueText;
  Ref<StateSwitch> _ways;
  Ref<engine::Button> _buyButton;
  Ref<PriceTag> _priceText;
  // Null when the shop has no normal offer for the item; the buy button is then hidden, so
  // OnPurchase has an offer to read.
  const ShopLinkConfigCell* _offer = nullptr;
};

REGISTER_WINDOW(BeastMaterialUIMediator);

void BeastMaterialUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_requirements").Size(760, 0).Sample([] {
    return BeastMaterialParameter{BeastSamples::Item("item_beast_material_1_2"), 2};
  });
  Pane card = BeastLooks::DarkCard(window).Row();
  card.Part(BIND(_itemIcon, "p_avatar_item")).Size(120, 120);
  Pane texts = card.Column();
  texts.Heading(BIND(_itemName, "p_text_material_name"));
  texts.Paragraph(BIND(_itemDesc, "p_text_material_discription")).Small();
  texts.Figure("beast_material_owned", BIND(_requireValueText, "p_value_require"));
  Pane ways = window.States(BIND(_ways)).Size(0, 90);
  Pane foot = ways.Column().Foot().Name("p_content_btns");
  foot.Button("item_shop_type_dungeon_title", &Self::OnGotoDungeonShop).Name("p_btn_auction");
  foot.Button(BIND(_buyButton, "p_btn_buy"), "id_uppercase_get", &Self::OnPurchase)
      .Yellow()
      .Price(BIND(_priceText));
  foot.Button("id_uppercase_synthesize", &Self::OnSynthesizeClick).Name("p_btn_synthesize");
  ways.Text("beast_material_enough").Centered().Grow();
}

void BeastMaterialUIMediator::OnOpen(const BeastMaterialParameter& given) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(given.itemId);
  if (!item) {
    return CloseSelf();
  }
  _itemIcon->FeedData(IconOf::Item(given.itemId));
  _itemName->SetText(item->LocColorName());
  _itemDesc->SetText(item->LocDescription());
  _offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(given.itemId);
  SetVisible(_buyButton, _offer != nullptr);
  _priceText->ShowDiamonds(_offer ? _offer->Price : 0);
  ShowCount();
  // It stays open below the armory, where the material is made.
  Listen().Event<GoodsChangedEvent>(&Self::ShowCount);
}

void BeastMaterialUIMediator::ShowCount() {
  const int64_t quantity = Beasts::OwnedCount(Given().itemId);
  _requireValueText->SetText(BeastLooks::OwnedOfNeeded(quantity, Given().required));
  // Having exactly the needed number is enough: 1 of 2 shows the buttons, 2 of 2 the text.
  _ways->Show(quantity < Given().required ? Ways::ToGetMore : Ways::Enough);
}

void BeastMaterialUIMediator::OnGotoDungeonShop() {
  CloseSelf();
  BeastLinks::OpenShop(ShopGroupName::DUNGEON_SHOP);
}

void BeastMaterialUIMediator::OnPurchase() {
  // Filled before CloseSelf, so that no member of the window is read after it closes.
  const StoreBuyParameter purchase{
      .baseConfig = _offer, .price = _offer->Price, .currencyType = _offer->CurrencyType()};
  CloseSelf();
  Open<StoreBuyMediator>(purchase);
}

void BeastMaterialUIMediator::OnSynthesizeClick() {
  // The armory is told to open on its page of materials, with this item and a way back. There is
  // no CloseSelf here, unlike in the other two handlers.
  Open<BeastArmoryUIMediator>(
      {.page = BeastArmoryPage::Beast_Material, .materialId = Given().itemId, .needShowGoback = true});
}
