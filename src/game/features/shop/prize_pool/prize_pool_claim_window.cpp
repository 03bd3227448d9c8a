// IapPrizePoolClaimUIMediator: celebrates a claimed prize. It takes no tap for its first seconds.
#include "framework/core/sound_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/shop/prize_pool/parameters.h"
#include "game/ui/kit.h"

// Shows the amount of a claimed prize, plays a sound and starts a timer, all in OnOpen. Until the
// timer fires, _waitAnimation makes OnTap2Close ignore taps and IsRespondZBlock answer false.
// Afterwards a tap on the panel closes the window, and OnClose calls the callback that the opener
// gave.
class IapPrizePoolClaimUIMediator : public Window<IapPrizePoolClaimParameter> {
 public:
  using Self = IapPrizePoolClaimUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const IapPrizePoolClaimParameter& given) override;
  void OnClose() override { Given().onClose(); }
  bool IsRespondZBlock() override { return !_waitAnimation; }
  void OnTap2Close();

  Ref<engine::Text> _prize;
  bool _waitAnimation = true;
};

REGISTER_WINDOW(IapPrizePoolClaimUIMediator);

void IapPrizePoolClaimUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Plain().Sample([] { return IapPrizePoolClaimParameter{.data = {530}}; });
  Pane panel = window.Card().On("sp_panel_dark").Size(560, 0).At(Edge::Middle).Centered().Light();
  // The panel itself is the button, so the closing tap needs no separate control.
  panel.Name("p_btn_background").OnClick(&Self::OnTap2Close);
  panel.Heading("prize_pool_congrats_banner").Large();
  Pane stage = panel.Stage().Size(0, 260);
  stage.Cover({}, "sp_shop_backdrop_gold");
  stage.Image("shop_art/sp_shop_diamonds_5");
  panel.Amount("sp_icon_diamond", BIND(_prize, "p_value_prize")).Large().Bold();
  panel.Text("id_tap_to_close");
}

void IapPrizePoolClaimUIMediator::OnOpen(const IapPrizePoolClaimParameter& given) {
  constexpr float SecondsOfJoy = 3;
  _prize->SetText(AmountFormat::Whole(given.data.Diamond));
  // Time alone clears the flag and nothing sets it again, so the wait happens once for each window
  // object.
  Listen().After(SecondsOfJoy, [this] { _waitAnimation = false; });
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_DIAMOND_REWARD);
}

void IapPrizePoolClaimUIMediator::OnTap2Close() {
  if (!_waitAnimation) {
    CloseSelf();
  }
}
