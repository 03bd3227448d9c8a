// A slot's goods, price and discount, and its way out and in again.
#include "game/features/shop/npc_store/npc_store_item.h"

#include "data/config/npc.h"
#include "engine/animation/tween.h"
#include "game/base/module_refer.h"
#include "game/features/shop/npc_store/npc_store_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/do_when_free.h"

REGISTER_PART(NpcStoreItemRenderer);

namespace {

constexpr float OutX = 743;
constexpr float InX = -723;
constexpr float SlideSeconds = 0.5f;

/// The card is measured from where it rests, in the middle of its row.
engine::Tween SlideBy(engine::RectTransform& card, float way) {
  return engine::TweenLocalAxis(card, 0, card.LocalPosition().x + way, SlideSeconds);
}

}  // namespace

void NpcStoreItemRenderer::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 108).CardRow(BIND(_card)).Grow();
  card.Cover(BIND(_effect), "sp_shop_deal");
  card.Part(BIND(_icon)).Size(84, 84);
  Pane about = card.Column();
  about.Text(BIND(_name, "p_text_name")).Bold();
  about.Text(BIND(_count));
  Pane before = card.Stack().Size(110, 30);
  before.Text(BIND(_oldPrice)).Centered();
  before.Image("sp_shop_strike").Size(80, 14).At(Edge::Middle);
  card.Button(BIND(_buyButton, "p_btn_buy"), "id_uppercase_buy", &Self::OnBuyClick)
      .Green()
      .Size(180, 0)
      .Price(BIND(_price));
  Pane tag = card.Row(BIND(_premiumTag)).On("sp_shop_ribbon").Size(110, 26).At(Edge::TopLeft, {0, 0});
  tag.Text("id_premium").Small().Light().Centered();
}

void NpcStoreItemRenderer::OnFeed(const int32_t& index) {
  const NpcStoreModule& stall = ModuleRefer::NpcStoreModule();
  const NpcStoreConfigCell* goods = stall.GetConfigCell(index);
  SetVisible(_card, goods != nullptr);
  if (goods == nullptr) {
    return;
  }
  _icon->FeedData(stall.GetRewardIconData(index));
  _name->SetText(stall.GetName(index));
  _count->SetText("×" + AmountFormat::Whole(stall.GetCount(index)));
  _oldPrice->SetText(AmountFormat::Short(stall.GetPrice(index), RoundOffType::ROUND_UP));
  if (stall.GetCostType(index) == NpcStoreModule::GROUP_TYPE_DIAMOND) {
    _price->ShowDiamonds(stall.GetNowPrice(index));
  } else {
    _price->ShowResource(goods->CostResource, stall.GetNowPrice(index));
  }
  SetVisible(_premiumTag, stall.IsMaxDiscountLevel(index));
  SetEffect(stall.GetDiscountLevel(index));
}

/// From the second level of discount on, the card has a bright frame.
void NpcStoreItemRenderer::SetEffect(int32_t level) {
  constexpr std::array<std::array<float, 3>, 3> backgroundColer{
      {{34, 142, 53}, {34, 57, 142}, {64, 33, 142}}};
  SetVisible(_effect, level >= 2);
  const auto [red, green, blue] = backgroundColer[static_cast<size_t>(std::clamp(level, 2, 4) - 2)];
  _effect->SetColor({red / 255, green / 255, blue / 255, 1});
}

void NpcStoreItemRenderer::Exit(float delay) {
  if (!std::exchange(_finish, false)) {
    Feed(Index());  // it is on its way already
    return;
  }
  BrimGUIUtils::ButtonEnable(*_buyButton, false);  // the slot no longer has what the card shows
  SlideBy(*_card, OutX).SetDelay(delay).OnComplete(Weakly(this, &Self::Enter));
}

void NpcStoreItemRenderer::Enter() {
  Feed(Index());
  _card->SetLocalPosition(_card->LocalPosition() + engine::Vector3(InX - OutX, 0, 0));
  SlideBy(*_card, -InX).OnComplete(Weakly(this, [this] {
    _finish = true;
    BrimGUIUtils::ButtonEnable(*_buyButton, true);
  }));
}

void NpcStoreItemRenderer::OnBuyClick() {
  const NpcStoreModule& stall = ModuleRefer::NpcStoreModule();
  const auto buy = [index = Index(), offered = stall.GetConfigCell(Index()), button = _buyButton] {
    // An order names only the slot, which may hold other goods by now.
    if (ModuleRefer::NpcStoreModule().GetConfigCell(index) == offered) {
      ModuleRefer::NpcStoreModule().Buy(index, button);
    } else {
      Toast("toast_offer_changed");
    }
  };
  if (stall.GetCostType(Index()) == NpcStoreModule::GROUP_TYPE_DIAMOND) {
    const int32_t price = stall.GetNowPrice(Index());
    AskForDiamonds("id_uppercase_confirm",
                   Utils::I18N("marketplace_stall_purchase_confirm", "0", AmountFormat::Whole(price), "1",
                               stall.GetName(Index())),
                   price, buy);
  } else if (stall.CanBuy(Index())) {
    DoWhenFree(_buyButton, buy);
  } else {
    Toast("id_lacking_resource");
  }
}
