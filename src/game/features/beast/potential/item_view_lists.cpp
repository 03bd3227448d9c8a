// The left and the centre page of the item view of potentials.
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/item_view_pages.h"
#include "game/features/beast/potential/parameters.h"
#include "game/ui/red_point_badges.h"

// Supplies the squads on the left and, for the active squad, the potentials and drawings in the
// centre. A squad entry keeps just its type and index; its beast and what that beast has learned
// are asked of the study module at each call, so they follow changes without a new entry. The left
// page makes one entry for each study type. The centre page takes the active entry and builds two
// lists from it: owned potentials, with the learned one first, and drawings, which are rows of the
// config table.
int32_t PotentialSquad::beastInSquad() const {
  return ModuleRefer::BeastStudyModule().GetBeastInSquad(squadIndex);
}

const BeastStudyMainConfigCell* PotentialSquad::Learned() const {
  return ModuleRefer::BeastStudyModule().GetLearnedPotential(beastInSquad());
}

// Compares two rows of the same table: that of the given item and that of the learned potential.
// The second is null while nothing is learned.
bool PotentialSquad::HasBattlePriceThanInserted(int32_t itemId) const {
  return IsBetterThanInserted<BeastStudyMainConfigCell>(
      ConfigRefer::BeastStudyMainConfig().GetCellForItemId(itemId), Learned());
}

// ---- The squads ----

struct SquadPotentialData {
  int32_t beastInternalId = 0;  // 0 without a beast
  const BeastStudyTypeConfigCell* type = nullptr;
  Delegate<void()> onClick;
};

/// What the beast of a squad has learned.
class BeastPotentialStateInfo : public Part<SquadPotentialData> {
 public:
  using Self = BeastPotentialStateInfo;
  using Data = SquadPotentialData;
  static void Describe(WindowDescription<Self>& part);

 private:
  // The order has to match that of the children added to the switch in Describe: the type's icon,
  // the empty frame, the potential's icon.
  enum class Case { NoBeast, NoPotential, Potential };

  void OnFeed(const Data& data) override;

  Ref<engine::Text> _beastTypeText;
  Ref<StateSwitch> _cases;
  Ref<engine::Image> _typeSlotIcon;
  Ref<BaseIcon> _potentialIcon;
};

class BeastPotentialItemViewLeftCell : public ListCell<PotentialSquad> {
 public:
  using Self = BeastPotentialItemViewLeftCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // Follows the order in which Describe adds the two places to the switch: first the plus button,
  // then the beast.
  enum class Place { Empty, Taken };

  void OnFeed(const PotentialSquad& squad) override;
  void OnClick() { Item().onItemClick(DataObject(cellData())); }
  void OnBeastAssignClick() {
    Open<BeastPotentialSquadAssignUIMediator>({Item().type->InternalId, Item().squadIndex});
  }

  Ref<engine::SceneObject> _selectedObj;
  Ref<StateSwitch> _beastPlace;
  Ref<engine::SceneObject> _beastDot;
  Ref<BeastIconComponent> _beast;
  Ref<BeastPotentialStateInfo> _beastPotentialState;
};

REGISTER_PART(BeastPotentialStateInfo);
REGISTER_PART(BeastPotentialItemViewLeftCell);
REGISTER_PART(BeastPotentialItemViewLeftPage);

void BeastPotentialItemViewLeftCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 128).CardRow().Name("p_btn_squad").OnClick(&Self::OnClick);
  card.Cover(BIND(_selectedObj, "p_slot_base_selected"), "sp_card_on");
  Pane place = card.States(BIND(_beastPlace)).Size(100, 100);
  Pane empty = place.Image("sp_item_frame_0_empty")
                   .Size(100, 100)
                   .OnClick(&Self::OnBeastAssignClick)
                   .Name("p_response");
  empty.Image("sp_btn_plus").Name("p_icon_plus").Size(48, 48).At(Edge::Middle, {0, 0});
  empty.Badge(BIND(_beastDot, "p_beast_dot"));
  Pane taken = place.Stack();
  taken.Part(BIND(_beast, "p_avatar_beast"));
  taken.IconButton({}, "sp_icon_refresh", &Self::OnBeastAssignClick)
      .Name("p_btn_replace")
      .Size(40, 40)
      .At(Edge::BottomRight, {-6, -6});
  card.Part(BIND(_beastPotentialState, "p_potential_slot"));
}

void BeastPotentialItemViewLeftCell::OnFeed(const PotentialSquad& squad) {
  const BeastPointer beast = Beasts::Own(squad.beastInSquad());
  SetVisible(_selectedObj, squad.isSelected);
  _beastPlace->Show(beast ? Place::Taken : Place::Empty);
  _beast->SetData(beast);
  _beast->HideStatus();
  // The dot is a child of the empty place, so it is seen just while the squad has no beast, even
  // if this condition holds for a squad that has one.
  SetVisible(_beastDot, !ModuleRefer::BeastStudyModule()
                             .GetOwnBeastCanJoinSquadForStudyType(squad.type->InternalId, false)
                             .empty());
  // The id is passed on only if an own beast was found for it; otherwise 0 goes in. That keeps the
  // two switches in step: Empty here goes with NoBeast there. The row's own click is handed over
  // too, so a tap on the potential's icon chooses the squad.
  _beastPotentialState->Feed({beast ? squad.beastInSquad() : 0, squad.type, Weakly(this, &Self::OnClick)});
}

void BeastPotentialStateInfo::Describe(WindowDescription<Self>& part) {
  Pane potential = part.Column().Centered().Spacing(2);
  potential.Text(BIND(_beastTypeText, "p_text_potential_name")).Bold();
  Pane cases = potential.States(BIND(_cases)).Size(66, 66);
  cases.Image(BIND(_typeSlotIcon, "p_icon_potential_type")).Size(66, 66);
  cases.Image("sp_item_frame_0_empty").Name("p_potential_slot_case_1").Size(66, 66);
  cases.Part(BIND(_potentialIcon, "p_potential_slot_case_2")).Size(66, 66);
}

void BeastPotentialStateInfo::OnFeed(const Data& data) {
  _beastTypeText->SetText(Utils::I18N(data.type->Name));
  ShowSprite(_typeSlotIcon, data.type->Icon);
  const BeastStudyMainConfigCell* learned =
      ModuleRefer::BeastStudyModule().GetLearnedPotential(data.beastInternalId);
  // A learned potential takes precedence. Without one the id decides: beast 12 gives NoPotential,
  // 0 gives NoBeast.
  _cases->Show(learned ? Case::Potential : data.beastInternalId > 0 ? Case::NoPotential : Case::NoBeast);
  if (learned) {
    IconOf::Item(learned->GetItemInternalId())->SetIcon(*_potentialIcon, data.onClick);
  }
}

void BeastPotentialItemViewLeftPage::Describe(WindowDescription<BeastPotentialItemViewLeftPage>& page) {
  DescribeWith<BeastPotentialItemViewLeftCell>(page);
}

void BeastPotentialItemViewLeftPage::InitTableView() {
  std::vector<std::shared_ptr<PotentialSquad>> squads;
  for (const BeastStudyTypeConfigCell* type : BeastStudyModule::TypesOfSquads()) {
    // The reference is to the shared object, not to the vector's slot, so it stays valid when the
    // vector grows.
    PotentialSquad& squad = *squads.emplace_back(std::make_shared<PotentialSquad>());
    squad.type = type;
    // Read after the entry was added, so indices start at 1: the first type gets 1, the third gets
    // 3.
    squad.squadIndex = static_cast<int32_t>(squads.size());
    squad.onItemClick = _onItemClick;
  }
  _tableView->SetItems(squads);
}

DataObject BeastPotentialItemViewLeftPage::GetData(int32_t internalId) {
  const int32_t squad = ConfigRefer::BeastStudyTypeConfig().GetSquadIndexByStudyType(internalId);
  // Turns a squad index that starts at 1 into a child index that starts at 0: 3 becomes 2, and 1
  // becomes 0. An index of 0 or less also ends at the first row. An empty table gives an empty
  // object.
  return _tableView->numChild() > 0 ? _tableView->getChild(std::max(squad, 1) - 1) : DataObject();
}

// ---- Potentials and drawings ----

class BeastPotentialItemAtlasCell : public ItemViewAtlasCell {
 public:
  static void Describe(WindowDescription<BeastPotentialItemAtlasCell>& cell) {
    cell.Base<ItemViewAtlasCell>().Prefab("child_potential_choice");
  }

 private:
  void OnFeedData(const DataObject& entry) override;
  void ShowHudPoint() override;
};

REGISTER_PART(BeastPotentialItemAtlasCell);
REGISTER_PART(BeastPotentialItemViewCenterPage);

void BeastPotentialItemAtlasCell::OnFeedData(const DataObject& entry) {
  if (const auto* owned = entry.As<PotentialData>()) {
    // The learned potential carries a label where those from the bag show their quantity.
    ShowIcon(owned->IsInUsed() ? IconOf::Item(owned->GetItemId(), Utils::I18N("beast_equipped"))
                               : IconOf::Item(owned->GetItemId(), owned->GetQuantity()));
  } else if (const auto* drawing = entry.As<BeastStudyMainConfigCell>()) {
    ShowIcon(IconOf::Drawing(drawing->Drawing));
  }
}

void BeastPotentialItemAtlasCell::ShowHudPoint() {
  const auto* owned = Data().As<PotentialData>();
  const auto* drawing = Data().As<BeastStudyMainConfigCell>();
  const PotentialSquad* squad = PotentialSquad::GetActiveLeftData();
  // What the beast has already learned is left out, and without an active squad there is nothing
  // to compare with. Since an entry is either owned or a drawing, at most one of the two flags is
  // true.
  const bool isBetter =
      owned && !owned->IsInUsed() && squad && squad->HasBattlePriceThanInserted(owned->GetItemId());
  const bool isAffordable =
      drawing && AffordabilityOf(drawing->GetResourceConsumeProduct()) == Affordability::Owned;
  _hudPoint->FeedData("", isBetter, isAffordable, true);
}

void BeastPotentialItemViewCenterPage::OnOpen(ItemViewAction onCenterItemClick) {
  ItemViewCenterPage::OnOpen(std::move(onCenterItemClick));
  _ownerAtlas->SetText(Utils::I18N("id_own"), Utils::I18N("beast_squad_no_potential"));
  _baseAtlas->SetText(Utils::I18N("beast_gallery"), Utils::I18N("beast_squad_no_drawing"));
}

const std::type_info& BeastPotentialItemViewCenterPage::CellClass() const {
  return typeid(BeastPotentialItemAtlasCell);
}

// The same item may appear twice, once as learned and once from the bag. The in-use flag tells the
// two apart, which is why GetData asks for it as well.
auto BeastPotentialItemViewCenterPage::GetOwnerItemsFor(const DataObject& activeLeftItem) -> Entries {
  const PotentialSquad& squad = *activeLeftItem.As<PotentialSquad>();
  Entries entries;
  if (const BeastStudyMainConfigCell* learned = squad.Learned()) {
    // The learned potential is put in by hand with a quantity of 1, ahead of the bag's rows, and
    // so stays first whatever its priority.
    entries.emplace_back(std::make_shared<PotentialData>(learned->GetItemInternalId(), 1, true));
  }
  auto inBag = ModuleRefer::BeastStudyModule().GetStudyMainListForStudyType(squad.type->InternalId);
  SortByItem(inBag, &ItemlistConfigCell::Priority);
  for (const auto& row : inBag) {
    entries.emplace_back(std::make_shared<PotentialData>(row->i_item, row->quantity, false));
  }
  return entries;
}

auto BeastPotentialItemViewCenterPage::GetBaseItemsFor(const DataObject& activeLeftItem) -> Entries {
  // The entry must be a PotentialSquad, as the result of the cast is used unchecked. That holds
  // because the left page fills its table with nothing else.
  const int32_t type = activeLeftItem.As<PotentialSquad>()->type->InternalId;
  const auto drawings = ModuleRefer::BeastStudyModule().GetStudyDrawingForStudyType(type);
  return {drawings.begin(), drawings.end()};
}

// The id is read in two ways: as an item's id among the owned potentials, as the row's InternalId
// among the drawings. Owned ones are searched first and win if both would match. The in-use flag
// has no effect on drawings, and an id found in neither list gives an empty object.
DataObject BeastPotentialItemViewCenterPage::GetData(int32_t internalId, bool isInUsed) {
  for (const DataObject& entry : _ownerDataList) {
    if (const auto& owned = *entry.As<PotentialData>();
        owned.GetItemId() == internalId && owned.IsInUsed() == isInUsed) {
      return entry;
    }
  }
  const auto drawing = std::ranges::find(_baseDataList, internalId, [](const DataObject& entry) {
    // The cast is not checked: this list has to hold nothing but the rows that GetBaseItemsFor
    // returns.
    return entry.As<BeastStudyMainConfigCell>()->InternalId;
  });
  return drawing == _baseDataList.end() ? DataObject() : *drawing;
}
