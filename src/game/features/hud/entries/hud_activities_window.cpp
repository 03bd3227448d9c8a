// HudActivitiesMediator: the main screen's entries to timed events.
#include "game/features/shop/entries/shop_buttons.h"

class HudActivitiesMediator : public Window<> {
 public:
  using Self = HudActivitiesMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Layer(UIMediatorType::Hud);
    window.Part(BIND(_prizePoolEntrance)).Size(104, 92).At(Edge::TopRight, {290, 56});
  }

 private:
  void OnShow() override { _prizePoolEntrance->Show(); }
  void OnHide() override { _prizePoolEntrance->Hide(); }

  Ref<HudActivitiesPrizePoolComponent> _prizePoolEntrance;
};

REGISTER_WINDOW(HudActivitiesMediator);
