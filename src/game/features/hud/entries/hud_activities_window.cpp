// HudActivitiesMediator: the main screen's entries to timed events.
#include "game/base/ui_name_constant.h"
#include "game/features/activity/compensation/compensation_button.h"
#include "game/features/daily/lottery/lottery_button.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/ui/particles_above_window.h"

// Lines up the entries to timed events at the top right, to the left of the package entries that
// belong to the resource bar's window. The entries are shown and hidden along with this window.
// While it is shown, the row is moved every frame by the width that the packages take at that
// moment.
class HudActivitiesMediator : public Window<> {
 public:
  using Self = HudActivitiesMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override { ParticlesAboveWindow::Follow(*this); }
  void OnShow() override;
  void OnHide() override;
  void StandBesidePackages();

  Ref<engine::RectTransform> _entries;
  Ref<HudActivitiesPrizePoolComponent> _prizePoolEntrance;
  Ref<HudActivitiesDiyLotteryBtn> _diyLotteryEntrance;
  Ref<HudActivitiesWoundedCompensationBtn> _compensationEntrance;
  Ref<engine::SceneObject> _packages;  // the entries at the end of the resource bar
};

REGISTER_WINDOW(HudActivitiesMediator);

void HudActivitiesMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud);
  Pane entries = window.Row(BIND(_entries)).Spacing(0).At(Edge::TopRight, {8, 50});
  entries.Part(BIND(_compensationEntrance));
  entries.Part(BIND(_diyLotteryEntrance));
  entries.Part(BIND(_prizePoolEntrance));
}

void HudActivitiesMediator::OnShow() {
  _prizePoolEntrance->Show();
  _diyLotteryEntrance->Show();
  _compensationEntrance->Show();
  ListenWhileShown().EveryFrame(&Self::StandBesidePackages);
}

void HudActivitiesMediator::OnHide() {
  _prizePoolEntrance->Hide();
  _diyLotteryEntrance->Hide();
  _compensationEntrance->Hide();
}

/// Packages come and go by themselves.
void HudActivitiesMediator::StandBesidePackages() {
  // Searched for again in each frame until it is found, so the resource bar may open later than
  // this window.
  if (!_packages) {
    _packages = UIManager::Instance().FindGameObject(UINameConstant::HudResourceBarMediator, "p_packages");
  }
  // An inactive row takes no room. Packages 192 wide put the entries at -200; without packages
  // they return to -8, the margin given in Describe.
  const float taken = _packages && _packages->ActiveInHierarchy() ? engine::RectOf(*_packages)->Size().x : 0;
  _entries->SetAnchoredPosition({-8 - taken, _entries->AnchoredPosition().y});
}
