// NpcStoreMediator: the market stall with its bargains, and what the player has to pay with.
#include "data/config/resources.h"
#include "framework/core/sound_manager.h"
#include "framework/service/successor_request.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/shop/currencies.h"
#include "game/features/shop/npc_store/npc_store_item.h"
#include "game/features/shop/npc_store/npc_store_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/do_when_free.h"

struct StallResource {
  std::string id;
  std::string sprite;
};

namespace {

std::vector<StallResource> ResourcesToPayWith() {
  constexpr int Tiers = 6;
  std::vector<StallResource> resources{{ResourceConstant::GOLD, "sp_icon_resource_gold"}};
  if (ModuleRefer::NpcStoreModule().IsCanShowOtherResource()) {
    resources.insert(resources.end(), {{ResourceConstant::AMMO, "sp_icon_resource_ammo"},
                                       {ResourceConstant::ENERGY, "sp_icon_resource_energy"},
                                       {ResourceConstant::MATERIAL, "sp_icon_resource_material"}});
  }
  for (int tier = 1; tier <= Tiers; ++tier) {
    resources.push_back({Format("resource_building_drawing_{0}", tier),
                         "sp_icon_item_building_drawing_" + std::to_string(tier)});
  }
  for (int tier = 1; tier <= Tiers; ++tier) {
    resources.push_back(
        {Format("resource_energy_core_t{0}", tier), "sp_icon_resource_energy_core_t" + std::to_string(tier)});
  }
  return resources;
}

}  // namespace

class StallResourceAmount : public Part<StallResource> {
 public:
  using Self = StallResourceAmount;
  static void Describe(WindowDescription<Self>& part) { part.Size(0, 40).Amount(BIND(_icon), BIND(_amount)); }

 private:
  void OnFeed(const StallResource& resource) override {
    ShowSprite(_icon, resource.sprite);
    _amount->SetText(AmountFormat::Short(ModuleRefer::ResourceModule().GetResourceAmount(resource.id)));
  }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _amount;
};

REGISTER_PART(StallResourceAmount);

class NpcStoreMediator : public Window<> {
 public:
  using Self = NpcStoreMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Side { Keeper, Resources };

  void OnOpen() override;
  void OnClose() override { _currencyBar->Release(); }
  void ShowGoods();
  void Tick();
  void RefreshButton();
  void EnableRefresh(bool isEnabled);
  void RefreshGoods();
  void OnConfirmReresh(int32_t price, int64_t draw);
  void OnOneGoodChange(const NpcStoreEvent& event);
  void RefreshAllGoods();
  void OnBagClick();
  std::vector<NpcStoreItemRenderer*> Rows() const;

  Ref<CurrencyBar> _currencyBar;
  Ref<StateSwitch> _sides;
  Ref<PartList> _resources;
  Ref<PartList> _rows;
  Ref<engine::Text> _countdown;
  Ref<engine::Button> _freeButton;
  Ref<engine::Button> _paidButton;
  Ref<PriceTag> _refreshPrice;
  Ref<PriceTag> _noPrice;

  int64_t _shownDraw = 0;  // when the goods that are shown were drawn
  SuccessorRequest _nextDay;
  bool _awaitsSlides = false;
};

REGISTER_WINDOW(NpcStoreMediator);

void NpcStoreMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_market_stall");
  Pane header = window.Header();
  header.IconButton({}, "sp_icon_bag", &Self::OnBagClick).Name("p_btn_resources").Size(52, 52);
  header.Part(BIND(_currencyBar));
  auto [left, right] = window.Columns(1, 2);
  Pane sides = left.States(BIND(_sides)).Grow();
  sides.Stage().Image("buildings/sp_building_auction_house");
  sides.Card().Repeat<StallResourceAmount>(BIND(_resources), 2);
  left.Card().Paragraph("marketplace_stall_description").Centered();
  right.Scroll().Repeat<NpcStoreItemRenderer>(BIND(_rows));
  Pane foot = right.Row();
  foot.Text(BIND(_countdown, "p_text_countdown"));
  foot.Button(BIND(_freeButton, "p_btn_refresh_free"), "id_uppercase_refresh", &Self::RefreshGoods)
      .Price(BIND(_noPrice));
  foot.Button(BIND(_paidButton, "p_btn_refresh"), "id_uppercase_refresh", &Self::RefreshGoods)
      .Price(BIND(_refreshPrice));
}

void NpcStoreMediator::OnOpen() {
  _currencyBar->FeedData(CurrencyUtils::Diamond());
  _noPrice->ShowFree();
  Listen().EverySecond(&Self::Tick);
  Listen().Event<NpcStoreEvent>(NpcStoreEvent::ONG_GOOD_CHANGED, &Self::OnOneGoodChange);
  Listen().Event(EventConstant::REFRESH_TOTAL, &Self::RefreshAllGoods);
  ModuleRefer::NpcStoreModule().FetchData(Weakly<bool>(this, &Self::ShowGoods));
}

void NpcStoreMediator::ShowGoods() {
  _shownDraw = ModuleRefer::NpcStoreModule().LastDraw();
  _rows->Clear();
  for (const int32_t index : ModuleRefer::NpcStoreModule().GetTotalGoodIndex()) {
    _rows->Add<NpcStoreItemRenderer>().Feed(index);
  }
  RefreshButton();
  Tick();
}

std::vector<NpcStoreItemRenderer*> NpcStoreMediator::Rows() const {
  std::vector<NpcStoreItemRenderer*> rows;
  for (size_t place = 0; place < _rows->Count(); ++place) {
    rows.push_back(&_rows->At<NpcStoreItemRenderer>(place));
  }
  return rows;
}

void NpcStoreMediator::Tick() {
  NpcStoreModule& stall = ModuleRefer::NpcStoreModule();
  const int64_t left = stall.GetRefreshTime();
  _countdown->SetText(Utils::I18N("id_auto_refresh") + Utils::FormatSimpleTime(left));
  _resources->SetItems(ResourcesToPayWith());
  if (_awaitsSlides && std::ranges::all_of(Rows(), &NpcStoreItemRenderer::IsFinished)) {
    _awaitsSlides = false;
    EnableRefresh(true);
  }
  if (left <= 0 && _rows->Count() > 0 && _nextDay.IsDue(ServerTime::Now() + left)) {
    stall.FetchNext(Weakly<bool>(this, [this](bool isReady) {
      if (isReady) {
        RefreshAllGoods();
      }
    }));
  } else if (stall.LastDraw() != _shownDraw && _rows->Count() > 0 && !_awaitsSlides) {
    RefreshAllGoods();  // the server has pushed the new day's goods before the countdown saw its end
  }
}

void NpcStoreMediator::RefreshButton() {
  const int32_t price = ModuleRefer::NpcStoreModule().GetRefreshPrice();
  SetVisible(_freeButton, price == 0);
  SetVisible(_paidButton, price > 0);
  _refreshPrice->ShowDiamonds(price);
}

void NpcStoreMediator::EnableRefresh(bool isEnabled) {
  BrimGUIUtils::ButtonEnable(*_freeButton, isEnabled);
  BrimGUIUtils::ButtonEnable(*_paidButton, isEnabled);
}

void NpcStoreMediator::RefreshGoods() {
  const NpcStoreModule& stall = ModuleRefer::NpcStoreModule();
  const int32_t price = stall.GetRefreshPrice();
  const auto refresh = Weakly(this, [this, price, draw = stall.LastDraw()] { OnConfirmReresh(price, draw); });
  if (price > 0) {
    AskForDiamonds("id_uppercase_confirm", Utils::I18N("id_refresh_confirm", "0", AmountFormat::Whole(price)),
                   price, refresh);
  } else {
    DoWhenFree(*this, _freeButton, refresh);
  }
}

/// Midnight may have brought new goods by now, and each refresh another price.
void NpcStoreMediator::OnConfirmReresh(int32_t price, int64_t draw) {
  NpcStoreModule& stall = ModuleRefer::NpcStoreModule();
  if (stall.GetRefreshPrice() == price && stall.LastDraw() == draw) {
    stall.Refresh(price > 0 ? _paidButton : _freeButton);
  } else {
    Toast("toast_offer_changed");
  }
}

void NpcStoreMediator::OnOneGoodChange(const NpcStoreEvent& event) {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_TRADING_POST_BUY);
  for (NpcStoreItemRenderer* row : Rows()) {
    if (row->Index() == event.Index) {
      row->Exit(0);
    }
  }
}

/// No further refresh is taken until the player has seen the new goods.
void NpcStoreMediator::RefreshAllGoods() {
  constexpr float SecondsBetweenRows = 0.1f;
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_TRADING_POST_REFRESH);
  float delay = 0;
  for (NpcStoreItemRenderer* row : Rows()) {
    row->Exit(std::exchange(delay, delay + SecondsBetweenRows));
  }
  _shownDraw = ModuleRefer::NpcStoreModule().LastDraw();
  _awaitsSlides = true;
  EnableRefresh(false);
  RefreshButton();
}

void NpcStoreMediator::OnBagClick() {
  _sides->Show(_sides->Shown<Side>() == Side::Keeper ? Side::Resources : Side::Keeper);
}
