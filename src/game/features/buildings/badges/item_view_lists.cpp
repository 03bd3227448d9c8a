// The left and the centre page of the item view of badges.
#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/badges/item_view_pages.h"
#include "game/ui/red_point_badges.h"

BuildingBadgeModule::Tile BadgeInfoData::Building() const {
  return ModuleRefer::BuildingBadgeModule().TileOf(buildTypeInternalId);
}

BadgeInfoCellState BadgeInfoData::GetBadgeInfoCellState() const {
  return ModuleRefer::BuildingBadgeModule().GetBadgeInfoCellState(badgeTypeInternalId, buildTypeInternalId);
}

bool BadgeInfoData::HasBattlePriceThanInserted(int32_t itemId) const {
  using enum BadgeInfoCellState;
  // Only a slot that holds a badge or could take one is compared. In the other states the answer
  // is false whatever the item is worth, so no hint appears for a building that can't use it.
  const BadgeInfoCellState state = GetBadgeInfoCellState();
  return (state == Inserted || state == No_Inserted) &&
         IsBetterThanInserted<BuildingBadgeMainConfigCell>(
             ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(itemId),
             ModuleRefer::BuildingBadgeModule().GetInsertedBadge(buildTypeInternalId));
}

// ---- The buildings ----

class BuildingBadgeItemViewCell : public ListCell<BadgeInfoData> {
 public:
  using Self = BuildingBadgeItemViewCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 116).CardRow().Name("p_btn_building").OnClick(&Self::OnClick);
    card.Cover(BIND(_selectedObj, "p_slot_base_selected"), "sp_card_on");
    Pane building = card.Column().Centered().Spacing(0).Small();
    building.Image(BIND(_buildingIcon, "p_icon_building")).Size(64, 54);
    building.Text(BIND(_buildingName, "p_text_building"));
    building.Text(BIND(_levelText, "p_text_level"));
    card.Part(BIND(_slotState, "p_slot_badge")).Size(84, 84);
  }

 private:
  void OnFeed(const BadgeInfoData& data) override {
    // Used without a null check: the id was taken from this same table in InitTableView.
    const auto* type = ConfigRefer::BuildingTypeConfig().Find(data.buildTypeInternalId);
    const auto building = data.Building();
    ShowSprite(_buildingIcon, type->ImagePath);
    _buildingName->SetText(type->LocName());
    // A building of level 3 gets the level text with 3. One that isn't there, or is at level 0,
    // gets an empty text, which also clears what an earlier feed has left.
    _levelText->SetText(building && building->level > 0 ? Utils::I18N("id_lv_num", "1", building->level)
                                                        : "");
    // The slot handles its own clicks, so it is given the card's handler; otherwise a tap on the
    // badge wouldn't choose the building.
    _slotState->Feed(
        BadgeSlotData{data.buildTypeInternalId, data.badgeTypeInternalId, Weakly(this, &Self::OnClick)});
    SetVisible(_selectedObj, data.isSelected);
  }
  // Passes on the shared row data itself and not a copy, so the receiver gets the same object that
  // the table holds.
  void OnClick() { Item().onItemClick(DataObject(cellData())); }

  Ref<engine::SceneObject> _selectedObj;
  Ref<engine::Image> _buildingIcon;
  Ref<engine::Text> _buildingName;
  Ref<engine::Text> _levelText;
  Ref<BuildingBadgeSlotState> _slotState;
};

REGISTER_PART(BuildingBadgeItemViewCell);
REGISTER_PART(BuildingBadgeItemViewLeftPage);

void BuildingBadgeItemViewLeftPage::Describe(WindowDescription<BuildingBadgeItemViewLeftPage>& page) {
  DescribeWith<BuildingBadgeItemViewCell>(page);
}

void BuildingBadgeItemViewLeftPage::InitTableView() {
  std::vector<std::shared_ptr<BadgeInfoData>> buildings;
  for (const BuildingTypeConfigCell* type : ConfigRefer::BuildingTypeConfig().Rows()) {
    // A badge type of 0 marks a building type without a badge slot, which gets no row.
    if (type->BadgeType != 0) {
      // The reference is to the object on the heap and not to the vector's element, so it stays
      // valid when the vector grows.
      BadgeInfoData& data = *buildings.emplace_back(std::make_shared<BadgeInfoData>());
      data.buildTypeInternalId = type->InternalId;
      data.badgeTypeInternalId = type->BadgeType;
      // The handler is copied into each row here, so it must be set before the table is filled.
      data.onItemClick = _onItemClick;
    }
  }
  _tableView->SetItems(buildings);
}

// The id is that of a building type. One that isn't listed falls back to the first row, so the
// result is empty only when there are no rows.
DataObject BuildingBadgeItemViewLeftPage::GetData(int32_t internalId) {
  for (int row = 0; row < _tableView->numChild(); ++row) {
    if (_tableView->GetChild<BadgeInfoData>(row)->buildTypeInternalId == internalId) {
      return _tableView->getChild(row);
    }
  }
  return _tableView->numChild() > 0 ? _tableView->getChild(0) : DataObject();
}

// ---- Badges and drawings ----

class BuildingBadgeItemAtlasCell : public ItemViewAtlasCell {
 public:
  static void Describe(WindowDescription<BuildingBadgeItemAtlasCell>& cell) {
    cell.Base<ItemViewAtlasCell>().Prefab("child_badge_choice");
  }

 private:
  void OnFeedData(const DataObject& entry) override;
  void ShowHudPoint() override;
};

REGISTER_PART(BuildingBadgeItemAtlasCell);
REGISTER_PART(BuildingBadgeItemViewCenterPage);

void BuildingBadgeItemAtlasCell::OnFeedData(const DataObject& entry) {
  if (const auto* owned = entry.As<BadgeItem>()) {
    // A worn badge shows the words for being in use where one in the bag shows its quantity.
    ShowIcon(owned->IsInUsed() ? IconOf::Item(owned->ItemId, Utils::I18N("banner_in_use"))
                               : IconOf::Item(owned->ItemId, owned->Quantity));
  } else if (const auto* badge = entry.As<BuildingBadgeMainConfigCell>()) {
    ShowIcon(IconOf::Drawing(badge->Drawing, badge->IsLocked()));
  }
}

void BuildingBadgeItemAtlasCell::ShowHudPoint() {
  const auto* owned = Data().As<BadgeItem>();
  const auto* badge = Data().As<BuildingBadgeMainConfigCell>();
  const BadgeInfoData* building = BadgeInfoData::GetActiveLeftData();
  // For owned badges only. The worn one is left out, as it is itself what the others are compared
  // with; without a chosen building there is nothing to compare and no hint.
  const bool isBetter =
      owned && !owned->IsInUsed() && building && building->HasBattlePriceThanInserted(owned->ItemId);
  const auto* drawing = badge ? badge->Drawing2Cell() : nullptr;
  // For drawings only. A locked one is measured by the item that activates it, an unlocked one by
  // the materials for forging, so the point marks whichever step comes next. A badge without a
  // drawing row gets none.
  const bool isAffordable =
      drawing && AffordabilityOf(badge->IsLocked() ? drawing->ActivateItem : badge->ResourceConsumeProduct) ==
                     Affordability::Owned;
  _hudPoint->FeedData("", isBetter, isAffordable, true);
}

void BuildingBadgeItemViewCenterPage::OnOpen(ItemViewAction onCenterItemClick) {
  ItemViewCenterPage::OnOpen(std::move(onCenterItemClick));
  _ownerAtlas->SetText(Utils::I18N("id_own"), Utils::I18N("banner_forge_guide"));
  _baseAtlas->SetText(Utils::I18N("banner_gallery"), "");
}

const std::type_info& BuildingBadgeItemViewCenterPage::CellClass() const {
  return typeid(BuildingBadgeItemAtlasCell);
}

auto BuildingBadgeItemViewCenterPage::GetOwnerItemsFor(const DataObject& activeLeftItem) -> Entries {
  // Dereferenced unchecked: the left item must hold a BadgeInfoData, so an empty DataObject must
  // not get here.
  const BadgeInfoData& building = *activeLeftItem.As<BadgeInfoData>();
  const BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  Entries entries;
  for (const auto& row : badges.AllBadges(
           badges.GetBadgeTypeEnumByBadgeTypeInternal(building.badgeTypeInternalId), true)) {
    const auto& wearer = row->CityTileForInsertedBadge;
    // Building types can share a badge type. A badge in the bag is listed for each of them, but a
    // worn one only for the type that wears it: worn in type A, it is missing from the list of
    // type B.
    if (!wearer || wearer->i_building_type == building.buildTypeInternalId) {
      // New objects are made on each call, so a chosen badge can't be found again by its address
      // after a refresh. GetData compares item and use instead.
      entries.emplace_back(std::make_shared<BadgeItem>(*row));
    }
  }
  return entries;
}

auto BuildingBadgeItemViewCenterPage::GetBaseItemsFor(const DataObject& activeLeftItem) -> Entries {
  const int32_t type = activeLeftItem.As<BadgeInfoData>()->badgeTypeInternalId;
  const auto drawings = ConfigRefer::BuildingBadgeMainConfig().GetBadgeDrawingBy(type);
  return {drawings.begin(), drawings.end()};
}

// The id is matched against two kinds: the item id of owned badges first, then the internal id of
// drawings. The same item may lie in the bag and sit in a building at once, and isInUsed tells
// these two entries apart; for drawings it is ignored.
DataObject BuildingBadgeItemViewCenterPage::GetData(int32_t internalId, bool isInUsed) {
  for (const DataObject& entry : _ownerDataList) {
    if (const auto& owned = *entry.As<BadgeItem>();
        owned.ItemId == internalId && owned.IsInUsed() == isInUsed) {
      return entry;
    }
  }
  // The unchecked cast relies on GetBaseItemsFor filling this list with
  // BuildingBadgeMainConfigCell rows only.
  const auto drawing = std::ranges::find(_baseDataList, internalId, [](const DataObject& entry) {
    return entry.As<BuildingBadgeMainConfigCell>()->InternalId;
  });
  return drawing == _baseDataList.end() ? DataObject() : *drawing;
}
