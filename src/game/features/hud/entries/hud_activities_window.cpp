// HudActivitiesMediator: the main screen's entries to timed events.
#include "game/features/activity/compensation/compensation_button.h"
#include "game/features/daily/lottery/lottery_button.h"
#include "game/features/shop/entries/shop_buttons.h"

class HudActivitiesMediator : public Window<> {
 public:
  using Self = HudActivitiesMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Layer(UIMediatorType::Hud);
    window.Part(BIND(_prizePoolEntrance)).Size(104, 92).At(Edge::TopRight, {402, 56});
    window.Part(BIND(_diyLotteryEntrance)).Size(104, 92).At(Edge::TopRight, {178, 152});
    window.Part(BIND(_compensationEntrance)).Size(104, 92).At(Edge::TopRight, {290, 152});
  }

 private:
  void OnShow() override {
    _prizePoolEntrance->Show();
    _diyLotteryEntrance->Show();
    _compensationEntrance->Show();
  }
  void OnHide() override {
    _prizePoolEntrance->Hide();
    _diyLotteryEntrance->Hide();
    _compensationEntrance->Hide();
  }

  Ref<HudActivitiesPrizePoolComponent> _prizePoolEntrance;
  Ref<HudActivitiesDiyLotteryBtn> _diyLotteryEntrance;
  Ref<HudActivitiesWoundedCompensationBtn> _compensationEntrance;
};

REGISTER_WINDOW(HudActivitiesMediator);
