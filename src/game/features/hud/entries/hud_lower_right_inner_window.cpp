// HudLowerRightInnerMediator: holds the saving pot's button, beside the main screen's menu.
#include "data/db/city.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/shell/feature_open_module.h"

// Shows the saving pot's button only while its feature is open. The check runs when the window is
// shown and again at each change of the city data, so the button can appear or vanish without
// reopening the window.
class HudLowerRightInnerMediator : public Window<> {
 public:
  using Self = HudLowerRightInnerMediator;

  static void Describe(WindowDescription<Self>& window) {
    window.Layer(UIMediatorType::Hud);
    window.Part(BIND(_savingPotBtn)).At(Edge::BottomRight, {124, 90});
  }

 private:
  void OnShow() override {
    ListenWhileShown().On(DBRefer::CityDatabase().OnChanged, &Self::UpdateUI);
    UpdateUI();
  }
  void OnHide() override { _savingPotBtn->Hide(); }

  void UpdateUI() {
    const bool isOpen = ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::PIGGY);
    // Runs in both cases, so that a button shown earlier disappears once the feature is closed.
    SetVisible(_savingPotBtn, isOpen);
    if (isOpen) {
      _savingPotBtn->Show();
    }
  }

  Ref<HudSavingPotBtn> _savingPotBtn;
};

REGISTER_WINDOW(HudLowerRightInnerMediator);
