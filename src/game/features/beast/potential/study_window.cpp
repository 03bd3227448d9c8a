// BeastPotentialStudyUIMediator: lets a beast learn one of the bag's potentials of its type.
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/item_benefits_cell.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"

// Shows one beast and the potentials from the bag that it can study, and sends the selected one to
// be learned. OnOpen fills the texts and calls ListPotentials, which runs again on each
// GoodsChangedEvent. ListPotentials and a click on an item both end in Choose, the one place that
// writes _selectedItem and redraws the table. The study button sends _selectedItem, and the reply
// closes this window before the next one is shown.
class BeastPotentialStudyUIMediator : public Window<BeastPotentialStudyParameter> {
 public:
  using Self = BeastPotentialStudyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastPotentialStudyParameter& given) override;
  void ListPotentials();
  void Choose(int32_t itemInternalId);
  void OnStudyItemClick(int32_t itemInternalId);
  void OnStudyClick();
  void OnGetStudyResponse();

  Ref<BeastIconComponent> _beastIcon;
  Ref<engine::Text> _description;
  Ref<TableView> _tableView;
  Ref<engine::Button> _studyButton;
  BeastStudyModule::BagRows _potentials;
  // Zero stands for no selection, which Choose receives when the list is empty.
  int32_t _selectedItem = 0;
  bool _isChosen = false;  // by the player
};

REGISTER_WINDOW(BeastPotentialStudyUIMediator);

void BeastPotentialStudyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_potential_learn_title").Size(680, 620).Sample([] {
    return BeastPotentialStudyParameter{.beastInternalId = BeastSamples::Studied()};
  });
  Pane top = window.CardRow();
  top.Part(BIND(_beastIcon, "p_avatar_beast"));
  top.Paragraph(BIND(_description, "p_text_discription"));
  window.List<SelectItemBenefitsInfoComponent>(BIND(_tableView, "p_item_table"))
      .Empty("beast_potential_none_type_tip");
  window.Foot().Button(BIND(_studyButton, "p_btn_study"), "beast_potential_learn_button",
                       &Self::OnStudyClick);
}

void BeastPotentialStudyUIMediator::OnOpen(const BeastPotentialStudyParameter& given) {
  _description->SetText(Utils::I18N("beast_potential_learn_tip", "0", Beasts::NameOf(given.beastInternalId)));
  _beastIcon->SetData(Beasts::Own(given.beastInternalId));
  _beastIcon->HideStatus();
  ListPotentials();
  Listen().Event<GoodsChangedEvent>(&Self::ListPotentials);
}

// Fetches the rows anew, then decides which item stays selected. The sort must come before Choose,
// because the fallback is the front row.
void BeastPotentialStudyUIMediator::ListPotentials() {
  _potentials = ModuleRefer::BeastStudyModule().GetStudyMainListForBeast(Given().beastInternalId);
  SortByItem(_potentials, &ItemlistConfigCell::Priority);
  BrimGUIUtils::ButtonEnable(*_studyButton, !_potentials.empty());
  // A selection survives a refresh only if the player made it. If item 7 was merely the default
  // and item 9 now sorts in front, 9 becomes selected; had the player clicked 7, it would stay
  // while its row is listed.
  const bool isThere = std::ranges::any_of(
      _potentials, [this](const auto& row) { return _isChosen && row->i_item == _selectedItem; });
  Choose(isThere ? _selectedItem : _potentials.empty() ? 0 : _potentials.front()->i_item);
}

void BeastPotentialStudyUIMediator::OnStudyItemClick(int32_t itemInternalId) {
  _isChosen = true;
  Choose(itemInternalId);
}

// The selected mark is part of the table's data, so a change of selection rebuilds all entries
// from _potentials instead of touching one cell.
void BeastPotentialStudyUIMediator::Choose(int32_t itemInternalId) {
  _selectedItem = itemInternalId;
  std::vector<SelectItemBenefitsData> entries;
  for (const auto& row : _potentials) {
    entries.push_back({row->i_item, row->GetBeastStudyMainConfigCell()->Benefits,
                       row->i_item == itemInternalId, To<&Self::OnStudyItemClick>(this)});
  }
  _tableView->SetItems(entries);
}

void BeastPotentialStudyUIMediator::OnStudyClick() {
  ModuleRefer::BeastStudyModule()
      .SendBeastStudyLearn(_selectedItem, Given().beastInternalId, _studyButton)
      .Then(this, &Self::OnGetStudyResponse)
      .Else(this, &Self::OnGetStudyResponse);
}

void BeastPotentialStudyUIMediator::OnGetStudyResponse() {
  CloseSelf();
  PotentialWindows::ShowChangeOfBeast();
}
