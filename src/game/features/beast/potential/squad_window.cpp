// BeastPotentialSquadUIMediator: the squads with their beasts, and what their potentials add up to.
#include "game/base/module_refer.h"
#include "game/features/beast/armory/armory_window.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/detail/detail_window.h"
#include "game/features/beast/growth/beast_benefit_rows.h"
#include "game/features/beast/growth/benefit_sum.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_state.h"
#include "game/features/inventory/item_view/item_view.h"

// Lists one squad for each study type that has one, sums up the benefits of the learned
// potentials, and offers the functions with which other code opens or refreshes these windows.
// RefreshUI walks the types once, collecting the rows and the total, and hands the rows to the
// cells. A cell shows its beast's potential or an empty place, and a click on it goes through
// OpenPotentialSquad. The PotentialWindows functions look for an open window and do nothing
// without one, so they can be called after a change wherever it was made.
struct BeastPotentialSquadData {
  // Must be set in a row that is fed: the cell dereferences it without a test.
  const BeastStudyTypeConfigCell* type = nullptr;
  int32_t beastInternalId = 0;  // 0: the squad is empty
};

class BeastPotentialSquadItem : public ListCell<BeastPotentialSquadData> {
 public:
  using Self = BeastPotentialSquadItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // Named in the order in which Describe adds the panes: the empty place first, then the
  // potential. Keep the two in step.
  enum class Case { Unassigned, Assigned };

  void OnFeed(const BeastPotentialSquadData& squad) override;
  void ShowBeastType(const BeastStudyTypeConfigCell& type);
  void ShowAssigned(const BeastConfigCell& beast);
  void ShowUnassigned(const BeastStudyTypeConfigCell& type);
  void OnSlotClicked() { OpenPotentialSquad(Item().type->InternalId); }

  Ref<engine::Image> _beastImage;
  Ref<engine::Image> _beastTypeIcon;
  Ref<engine::Text> _beastTypeText;
  Ref<StateSwitch> _cases;
  Ref<engine::SceneObject> _assignAble;
  Ref<BeastPotentialStateInSquadComponent> _potentialState;
};

REGISTER_PART(BeastPotentialSquadItem);

void BeastPotentialSquadItem::Describe(WindowDescription<Self>& cell) {
  // The whole card takes the click, and the assign button inside it does the same.
  Pane card = cell.Size(0, 212).CardRow().Name("p_btn_slot").OnClick(&Self::OnSlotClicked);
  card.Image(BIND(_beastImage, "p_beast_image")).Size(120, 120);
  Pane facts = card.Column();
  facts.Amount(BIND(_beastTypeIcon), BIND(_beastTypeText, "p_text_beast_type")).Bold();
  Pane cases = facts.States(BIND(_cases)).Size(0, 152);
  Pane empty = cases.Stack();
  empty.Button("id_uppercase_assign", &Self::OnSlotClicked)
      .Name("p_btn_assign")
      .Size(180, 56)
      .At(Edge::Left, {0, 0})
      .Badge(BIND(_assignAble, "p_assignable"));
  cases.Part(BIND(_potentialState, "p_case_assigned"));
}

void BeastPotentialSquadItem::OnFeed(const BeastPotentialSquadData& squad) {
  // The 0 of an empty squad relies on RowOf finding nothing, as would an id without a config row:
  // both give the empty look.
  const BeastConfigCell* beast = Beasts::RowOf(squad.beastInternalId);
  ShowBeastType(*squad.type);
  if (beast) {
    ShowAssigned(*beast);
  } else {
    ShowUnassigned(*squad.type);
  }
}

void BeastPotentialSquadItem::ShowBeastType(const BeastStudyTypeConfigCell& type) {
  ShowSprite(_beastTypeIcon, type.Icon2);
  _beastTypeText->SetText(Utils::I18N(type.Name));
}

void BeastPotentialSquadItem::ShowAssigned(const BeastConfigCell& beast) {
  _cases->Show(Case::Assigned);
  ShowSprite(_beastImage, beast.ImageBig);
  // isIconClickAble keeps its default of true, so a learned potential's icon opens the item view
  // from here.
  _potentialState->Feed({.beastInternalId = beast.InternalId});
}

void BeastPotentialSquadItem::ShowUnassigned(const BeastStudyTypeConfigCell& type) {
  _cases->Show(Case::Unassigned);
  ShowSprite(_beastImage, type.Icon);
  // The badge shows only if the player owns a beast of this type that could fill the place.
  SetVisible(_assignAble, !ModuleRefer::BeastStudyModule().GetOwnBeastForStudyType(type.InternalId).empty());
}

class BeastPotentialSquadUIMediator : public Window<> {
 public:
  using Self = BeastPotentialSquadUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void RefreshUI();

 private:
  // Covers changes made while the window wasn't shown; those made while it is open arrive through
  // PotentialWindows::RefreshSquads.
  void OnShow() override { RefreshUI(); }
  void OnOpenPotential() { Open<BeastArmoryUIMediator>({.armoyPage = ArmorySkillStorePage::page_Potential}); }

  Ref<PartList> _totals;
  Ref<engine::SceneObject> _emptyCase;
  Ref<TableView> _squads;
};

REGISTER_WINDOW(BeastPotentialSquadUIMediator);

void BeastPotentialSquadUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_beast_potential");
  auto [left, right] = window.Columns(1, 3);
  Pane totals = BeastLooks::DarkScroll(left);
  totals.Heading("id_total_benefits");
  totals.Paragraph(BIND(_emptyCase, "p_left_case_0"), "id_no_benefits");
  totals.Repeat<BeastBenefitValueComponent>(BIND(_totals, "p_left_case_1"));
  left.Foot().Button("id_uppercase_beast_plant", &Self::OnOpenPotential).Name("p_btn_potential");
  right.List<BeastPotentialSquadItem>(BIND(_squads, "p_item_table"), 2);
}

void BeastPotentialSquadUIMediator::RefreshUI() {
  const BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  std::vector<BeastPotentialSquadData> squads;
  BenefitSum total;
  for (const BeastStudyTypeConfigCell* type : BeastStudyModule::TypesOfSquads()) {
    // Squads count from 1, and the number comes from the rows collected so far: the first type
    // finds 0 rows and asks for squad 1, the third finds 2 and asks for squad 3. So this must stay
    // before push_back, and TypesOfSquads must give the types in the order of the squads.
    const int32_t beast = study.GetBeastInSquad(static_cast<int32_t>(squads.size()) + 1);
    squads.push_back({type, beast});
    // A squad whose beast has learned nothing adds nothing to the total, but keeps its row.
    if (const BeastStudyMainConfigCell* potential = study.GetLearnedPotential(beast)) {
      total.Add(potential->Benefits);
    }
  }
  _squads->SetItems(squads);
  BeastBenefitValueComponent::ListAll(*_totals, total.List());
  // Counts the rows that ListAll has just made, so it has to come after that.
  SetVisible(_emptyCase, _totals->Count() == 0);
}

void OpenPotentialSquad(int32_t studyTypeInternalId, bool alwaysAssign) {
  const int32_t squad = ConfigRefer::BeastStudyTypeConfig().GetSquadIndexByStudyType(studyTypeInternalId);
  // Opened first, so that the choice of a beast comes to lie over it.
  Open<BeastPotentialItemViewUIMediator>({.activeInternalId = studyTypeInternalId});
  // A type without a squad gets the item view alone, even with alwaysAssign. If squad 2 has a
  // beast, the choice opens only with alwaysAssign; if it has none, it opens either way.
  if (squad > 0 && (alwaysAssign || ModuleRefer::BeastStudyModule().GetBeastInSquad(squad) <= 0)) {
    Open<BeastPotentialSquadAssignUIMediator>(
        {.studyTypeInternaldId = studyTypeInternalId, .squadIndex = squad});
  }
}

void PotentialWindows::RefreshSquads() {
  if (auto* squads = FindWindow<BeastPotentialSquadUIMediator>()) {
    squads->RefreshUI();
  }
}

void PotentialWindows::ShowChangeOfBeast() {
  // The detail window and the squads both show what a beast has learned, so a change has to reach
  // whichever of them is open.
  if (auto* detail = FindWindow<BeastDetailUIMediator>()) {
    detail->RefreshBeastPotentialState(true);
  }
  RefreshSquads();
}

void PotentialWindows::FocusStoreOn(int32_t itemInternalId) {
  // The store passes the item of the next level here after an upgrade, so that its choice follows
  // the raised potential.
  if (auto* armory = FindWindow<BeastArmoryUIMediator>()) {
    armory->SetBeastPotentialFocusOn(itemInternalId);
  }
}
