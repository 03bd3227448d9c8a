// Turning potentials into experience: the one that a beast has learned, or some of the bag's.
#include "data/config/resources.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_info.h"
#include "game/features/inventory/items/yield_component.h"

namespace {

/// The experience of one, as the resource that stands for it.
Amounts YieldOf(const BeastStudyMainConfigCell& potential) {
  // With no resource set for display, the result is empty and callers have nothing to list, rather
  // than a null row to handle.
  const ResourceMainConfigCell* experience = BeastStudyModule::DisplayedExpResource();
  return experience ? Amounts{{experience->InternalId, potential.Exp}} : Amounts();
}

// One sample serves both windows: breaking down needs the beast for its order, while selling uses
// only the potential.
BeastPotentialParameter SampleToGiveUp() {
  return {BeastSamples::Studied(), BeastSamples::Potential("item_potential_defense_mastery_0").InternalId};
}

}  // namespace

// Asks before a beast's learned potential is broken down. The potential's id only serves to show
// what is lost and gained; the order itself carries just the beast's id.
class BeastPotentialBreakDownConfirmUIMediator : public Window<BeastPotentialParameter> {
 public:
  using Self = BeastPotentialBreakDownConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastPotentialParameter& given) override;
  void OnBreakDownConfirmClick();
  void OnGetBreakDownResponse();

  Ref<BeastPotentialItemInfo> _info;
  Ref<PartList> _yield;
  Ref<engine::Button> _confirmButton;
};

REGISTER_WINDOW(BeastPotentialBreakDownConfirmUIMediator);

void BeastPotentialBreakDownConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_potential_breakdown_title").Sample(&SampleToGiveUp);
  window.Part(BIND(_info, "p_beast_potential_item"));
  window.Heading("id_gives_you");
  window.Repeat<ItemDecomposeCell>(BIND(_yield, "p_item_avatar_exp"));
  window.Paragraph("beast_potential_breakdown_remove_tip").Centered().Small();
  window.Foot()
      .Button(BIND(_confirmButton, "p_btn_confirm"), "beast_potential_breakdown_button",
              &Self::OnBreakDownConfirmClick)
      .Red();
}

void BeastPotentialBreakDownConfirmUIMediator::OnOpen(const BeastPotentialParameter& given) {
  const auto* potential = ConfigRefer::BeastStudyMainConfig().Find(given.beastStudyInternalId);
  // An id without a config row closes the window before any part is filled.
  if (!potential) {
    return CloseSelf();
  }
  _info->Feed(potential);
  for (const auto& [id, amount] : YieldOf(*potential)) {
    _yield->Add<ItemDecomposeCell>().Feed({id, amount});
  }
}

void BeastPotentialBreakDownConfirmUIMediator::OnBreakDownConfirmClick() {
  // Both outcomes lead to the same handler, so a failed order also closes the window and has the
  // beast shown anew.
  ModuleRefer::BeastStudyModule()
      .SendBeastStudyBreakdown(Given().beastInternalId, _confirmButton)
      .Then(this, &Self::OnGetBreakDownResponse)
      .Else(this, &Self::OnGetBreakDownResponse);
}

void BeastPotentialBreakDownConfirmUIMediator::OnGetBreakDownResponse() {
  CloseSelf();
  PotentialWindows::ShowChangeOfBeast();
}

// Gives up a chosen number of one potential from the bag. OnOpen settles the item, ShowYield hands
// the owned count to the part where the number is chosen, and each change of that number updates
// the button. The beast in the parameter isn't used.
class BeastPotentialSellUIMediator : public Window<BeastPotentialParameter> {
 public:
  using Self = BeastPotentialSellUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastPotentialParameter& given) override;
  void ShowYield();
  // At a count of 0 there is nothing to sell, so the button is disabled.
  void OnValueChanged() { BrimGUIUtils::ButtonEnable(*_sellButton, _yield->Count() > 0); }
  void OnSellPotentialClick();
  void OnGetSellResponse();

  Ref<BeastPotentialItemInfo> _info;
  Ref<YieldComponent> _yield;
  Ref<engine::Button> _sellButton;
  // The bag's count, the order and the store go by item id, while the parameter carries the
  // potential's id. Set once in OnOpen.
  int32_t _itemId = 0;
};

REGISTER_WINDOW(BeastPotentialSellUIMediator);

void BeastPotentialSellUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_potential_armory_breakdown_title").Sample(&SampleToGiveUp);
  window.Part(BIND(_info, "p_beast_potential_item"));
  window.Part(BIND(_yield));
  window.Foot()
      .Button(BIND(_sellButton, "p_btn_sell"), "beast_potential_armory_breakdown_button",
              &Self::OnSellPotentialClick)
      .Red();
}

void BeastPotentialSellUIMediator::OnOpen(const BeastPotentialParameter& given) {
  const auto* potential = ConfigRefer::BeastStudyMainConfig().Find(given.beastStudyInternalId);
  if (!potential) {
    return CloseSelf();
  }
  // Has to precede ShowYield, which counts the owned items by this id.
  _itemId = potential->GetItemInternalId();
  _info->Feed(potential);
  ShowYield();
  Listen().On(_yield->onCountChanged, &Self::OnValueChanged);
  // The bag can change while the window is open, so the owned count is read again with each such
  // event.
  Listen().Event<GoodsChangedEvent>(&Self::ShowYield);
}

void BeastPotentialSellUIMediator::ShowYield() {
  // Needs no null check: for an unknown id, OnOpen has returned before its first call and before
  // listening for the event.
  const auto* potential = ConfigRefer::BeastStudyMainConfig().Find(Given().beastStudyInternalId);
  _yield->Show(Utils::I18N("id_gives_you"), YieldOf(*potential), 1, Beasts::OwnedCount(_itemId));
  // Called directly, because on the first fill OnOpen isn't listening to the count yet and the
  // button would keep its initial state.
  OnValueChanged();
}

void BeastPotentialSellUIMediator::OnSellPotentialClick() {
  // The count is read at the tap. Success and failure share the handler, so the window closes
  // after either and the store turns to this item.
  ModuleRefer::BeastStudyModule()
      .SendBeastStudySell(_itemId, _yield->Count(), _sellButton)
      .Then(this, &Self::OnGetSellResponse)
      .Else(this, &Self::OnGetSellResponse);
}

void BeastPotentialSellUIMediator::OnGetSellResponse() {
  CloseSelf();
  PotentialWindows::FocusStoreOn(_itemId);
}
