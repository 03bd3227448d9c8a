// BeastSelectConfirmMediator: offers the hospital or diamonds for a beast that is healing or exhausted.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/march/selection/beast_choice.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"

// Both buttons end in Answer, which closes the window and hands the beast to the caller's
// callback; the window heals nothing itself.
class BeastSelectConfirmMediator : public Window<BeastSelectConfirmParameter> {
 public:
  using Self = BeastSelectConfirmMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastSelectConfirmParameter& given) override;
  void OnButtonA() { Answer(Given().buttonACallback); }
  void OnButtonB() {
    DoWhenFree(*this, buttonB, [this] { Answer(Given().buttonBCallback); });
  }
  void Answer(BeastSelectConfirmParameter::Callback callback);

  Ref<BeastIconComponent> _icon;
  Ref<engine::Button> buttonA;
  Ref<engine::Button> buttonB;
  Ref<PriceTag> diamondValue;
};

REGISTER_WINDOW(BeastSelectConfirmMediator);

void BeastSelectConfirmMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_recovering_march_title").Sample([] {
    // The sample prefers a pterosaur of the player's own and falls back on a growing beast if
    // there is none.
    const auto exhausted = Beasts::Own(ConfigRefer::BeastConfig().Find("beast_pterosaur")->InternalId);
    return BeastSelectConfirmParameter{
        .beastCell = exhausted ? exhausted : Beasts::Own(BeastSamples::Growing())};
  });
  Pane card = window.CardRow();
  card.Part(BIND(_icon));
  card.Paragraph("beast_recovering_march_tip");
  Pane foot = window.Foot();
  foot.Button(BIND(buttonA, "p_btn_a"), "id_uppercase_go_to_beast_compound", &Self::OnButtonA);
  foot.Button(BIND(buttonB, "p_btn_b"), "id_uppercase_instant_recovery", &Self::OnButtonB)
      .Price(BIND(diamondValue, "p_value_b"));
}

void BeastSelectConfirmMediator::OnOpen(const BeastSelectConfirmParameter& given) {
  // Nothing to heal: the window goes away without calling either callback.
  if (!given.beastCell) {
    return CloseSelf();
  }
  _icon->SetData(given.beastCell);
  // A beast already healing has no need of the hospital, which leaves only the instant recovery.
  SetVisible(buttonA, given.beastCell->is_healing == 0);
  diamondValue->ShowDiamonds(ModuleRefer::BeastModule().GetInstantHealCost(Beasts::IdOf(*given.beastCell)));
}

// The callback comes by value and the beast is copied, because closing the window may end what
// Given() refers to.
void BeastSelectConfirmMediator::Answer(BeastSelectConfirmParameter::Callback callback) {
  const BeastPointer beast = Given().beastCell;
  // Closes first, so the callback runs with this window already told to go and can open another.
  CloseSelf();
  callback(beast);
}
