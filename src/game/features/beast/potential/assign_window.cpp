// BeastPotentialSquadAssignUIMediator: puts a beast into the squad of its type, or takes it out.
#include "game/base/module_refer.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parameters.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_state.h"
#include "game/ui/do_when_free.h"

// Lets the player choose an owned beast of one study type and put it into that type's squad,
// replace the member with it or take it out. OnOpen gathers the candidates once; OnItemClick then
// rebuilds the list and the foot around the selected beast, and runs again with the same id when
// the altar changes. The assign, replace and dismiss buttons send their orders through the study
// module, and Await closes the window after the answer. The window keeps the selection itself but
// asks the module for the squad's member each time.
struct BeastPotentialSquadAssignData {
  // Has to be set, since the row reads its name and id without a check.
  const BeastConfigCell* beast = nullptr;
  bool isSelected = false;
  // True only for the member of the squad that the window was opened for. A beast in another squad
  // doesn't get the tag.
  bool isInSquad = false;
  Delegate<void(int32_t beastInternalId)> onItemSelect;
};

// A candidate's row. It doesn't mark itself when tapped: it reports its id, and the window feeds
// all rows anew with the mark moved.
class BeastPotentialSquadAssignItem : public ListCell<BeastPotentialSquadAssignData> {
 public:
  using Self = BeastPotentialSquadAssignItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 164).CardRow().Name("p_btn_candidate").OnClick(&Self::OnItemSelected);
    card.Cover(BIND(_selectObj, "p_selected"), "sp_card_on");
    card.Part(BIND(_beastView, "p_avatar_beast"));
    Pane names = card.Column().Share(2);
    names.Heading(BIND(_beastName, "p_text_beast_name"));
    names.Text(BIND(_beastType, "p_text_beast_type")).Small();
    names.Text(BIND(_assignTag, "p_item_tag_assigned"), "id_assigned").Bold().Tinted({0.16f, 0.47f, 0.08f});
    card.Part(BIND(_beastPotentialState, "p_potential_cases")).Share(3);
  }

 private:
  void OnFeed(const BeastPotentialSquadAssignData& entry) override {
    const BeastStudyTypeConfigCell* type = entry.beast->StudyType2Cell();
    _beastPotentialState->Feed({.beastInternalId = entry.beast->InternalId, .isIconClickAble = false});
    _beastPotentialState->ShowAsCandidate();
    _beastView->SetData(Beasts::Own(entry.beast->InternalId));
    _beastView->HideStatus();
    _beastName->SetText(entry.beast->LocName());
    _beastType->SetText(type ? Utils::I18N(type->Name) : "");
    SetVisible(_assignTag, entry.isInSquad);
    SetVisible(_selectObj, entry.isSelected);
  }
  void OnItemSelected() {
    const BeastPotentialSquadAssignData entry = Item();  // the list is filled anew by the callback
    entry.onItemSelect(entry.beast->InternalId);
  }

  Ref<engine::SceneObject> _selectObj;
  Ref<BeastIconComponent> _beastView;
  Ref<engine::Text> _beastName;
  Ref<engine::Text> _beastType;
  Ref<engine::SceneObject> _assignTag;
  Ref<BeastPotentialStateInSquadComponent> _beastPotentialState;
};

REGISTER_PART(BeastPotentialSquadAssignItem);

class BeastPotentialSquadAssignUIMediator : public Window<BeastPotentialSquadAssignParameter> {
 public:
  using Self = BeastPotentialSquadAssignUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastPotentialSquadAssignParameter& given) override;
  void OnItemClick(int32_t beastInternalId);
  void OnAssignSquadClick();
  void OnDismissSquadClick();
  void OnGoto();
  void Await(const SentRequest& request, const char* toast, int32_t beast);

  Ref<TableView> _tableView;
  Ref<engine::Text> _emptyText;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Button> _dismissBtn;
  Ref<engine::Button> _replaceBtn;
  Ref<engine::Button> _assignBtn;
  Ref<engine::SceneObject> _highLightObj;
  // Gathered in OnOpen and kept until the window closes, so a beast gained meanwhile isn't listed.
  std::vector<const BeastConfigCell*> _candidates;
  int32_t editBeastInternalId = 0;  // the selected one
};

REGISTER_WINDOW(BeastPotentialSquadAssignUIMediator);

void BeastPotentialSquadAssignUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_potential_assign_title").Size(860, 540).Sample([] {
    const int32_t type = Beasts::RowOf(BeastSamples::Studied())->StudyType;
    return BeastPotentialSquadAssignParameter{
        type, ConfigRefer::BeastStudyTypeConfig().GetSquadIndexByStudyType(type)};
  });
  window.List<BeastPotentialSquadAssignItem>(BIND(_tableView, "p_item_table"))
      .Empty(BIND(_emptyText), "beast_potential_none_beast_tip");
  Pane foot = window.Foot();
  foot.Button(BIND(_gotoBtn, "p_btn_go_to"), "id_uppercase_go_to", &Self::OnGoto).Green();
  foot.Button(BIND(_dismissBtn, "p_btn_dismiss"), "id_uppercase_remove", &Self::OnDismissSquadClick).Red();
  foot.Button(BIND(_replaceBtn, "p_btn_replace"), "id_uppercase_replace", &Self::OnAssignSquadClick).Green();
  foot.Button(BIND(_assignBtn, "p_btn_assign"), "id_uppercase_assign", &Self::OnAssignSquadClick)
      .Badge(BIND(_highLightObj, "p_assign_highlight"));
}

void BeastPotentialSquadAssignUIMediator::OnOpen(const BeastPotentialSquadAssignParameter& given) {
  const BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  _candidates = study.GetOwnBeastForStudyType(given.studyTypeInternaldId);
  // One candidate of sufficient rank is enough to light the highlight and enable the assign
  // button, whichever beast is selected later. The rank of the selected one is checked in
  // OnAssignSquadClick.
  const bool isAnyReady = std::ranges::any_of(_candidates, [&](const BeastConfigCell* beast) {
    return study.IsBeastPotentialPassRank(beast->InternalId);
  });
  SetVisible(_highLightObj, isAnyReady);
  BrimGUIUtils::ButtonEnable(*_assignBtn, isAnyReady);
  // An empty list has two causes. If some beast in the config has this type, the player just owns
  // none, and the button to the beast page shows. If no beast has it, there is nothing to go for:
  // the text is replaced and that button stays hidden.
  const bool isTypeKnown = std::ranges::any_of(
      ConfigRefer::BeastConfig().Rows(),
      [&](const BeastConfigCell* beast) { return beast->StudyType == given.studyTypeInternaldId; });
  if (!isTypeKnown) {
    _emptyText->SetText(Utils::I18N("beast_squad_no_drawing"));
  }
  SetVisible(_gotoBtn, _candidates.empty() && isTypeKnown);
  // Also fills the list for the first time. With no candidates, 0 stands for no selection.
  OnItemClick(_candidates.empty() ? 0 : _candidates.front()->InternalId);
  // Passing the current selection on keeps the player's choice while the tag and the buttons
  // follow the squad's new member.
  Listen().On(DBRefer::BeastAltarDatabase().OnModify, [this] { OnItemClick(editBeastInternalId); });
}

void BeastPotentialSquadAssignUIMediator::OnItemClick(int32_t beastInternalId) {
  editBeastInternalId = beastInternalId;
  const int32_t member = ModuleRefer::BeastStudyModule().GetBeastInSquad(Given().squadIndex);
  std::vector<BeastPotentialSquadAssignData> entries;
  for (const BeastConfigCell* beast : _candidates) {
    entries.push_back({beast, beast->InternalId == beastInternalId, beast->InternalId == member,
                       To<&Self::OnItemClick>(this)});
  }
  _tableView->SetItems(entries);
  // At most one of the three buttons shows. With beast 7 selected, a member of 0 gives assign, 7
  // gives dismiss and 9 gives replace. With nothing selected, all three are hidden.
  const bool hasChoice = beastInternalId != 0;
  SetVisible(_assignBtn, hasChoice && member == 0);
  SetVisible(_dismissBtn, hasChoice && member == beastInternalId);
  SetVisible(_replaceBtn, hasChoice && member != 0 && member != beastInternalId);
}

void BeastPotentialSquadAssignUIMediator::OnAssignSquadClick() {
  BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  // Rank stops only a beast that has learned a potential. One that has learned none passes here at
  // any rank.
  if (study.GetLearnedPotential(editBeastInternalId) &&
      !study.IsBeastPotentialPassRank(editBeastInternalId)) {
    return Toast("toast_beast_rank_is_unavaliable");
  }
  // Assigning and replacing are the same order. The member is read only to lock the button that
  // was tapped.
  const bool isFree = study.GetBeastInSquad(Given().squadIndex) == 0;
  Await(
      study.SendBeastStudyAssign(editBeastInternalId, Given().squadIndex, isFree ? _assignBtn : _replaceBtn),
      "toast_beast_appoint_success", editBeastInternalId);
}

/// An order under way may put another beast there, which stays.
void BeastPotentialSquadAssignUIMediator::OnDismissSquadClick() {
  // The beast is captured at the tap, because the selection and the squad may both change during
  // the wait.
  DoWhenFree(*this, _dismissBtn, [this, beast = editBeastInternalId] {
    BeastStudyModule& study = ModuleRefer::BeastStudyModule();
    // The order names only the squad, so the member is compared once more right before sending. If
    // 7 was to leave and 9 has moved in since, nothing is sent and the window stays open.
    if (study.GetBeastInSquad(Given().squadIndex) == beast) {
      Await(study.SendBeastStudyCancelAssign(Given().squadIndex, _dismissBtn), "toast_beast_appoint_cancel",
            beast);
    }
  });
}

// Shared end of all orders here. Failure runs the same closing and refresh as success, so the
// window doesn't stay open on an old state; success shows the toast with the beast's name first.
void BeastPotentialSquadAssignUIMediator::Await(const SentRequest& request, const char* toast,
                                                int32_t beast) {
  const auto finish = [this] {
    CloseSelf();
    PotentialWindows::RefreshSquads();
  };
  request.Else(this, finish).Then(this, [finish, toast, name = Beasts::NameOf(beast)] {
    Toast(toast, "0", name);
    finish();
  });
}

void BeastPotentialSquadAssignUIMediator::OnGoto() {
  CloseSelf();  // as a popup, it would lie over the page
  Open<BeastMainPageUIMediator>();
}
