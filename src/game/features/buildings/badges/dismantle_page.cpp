#include "game/features/buildings/badges/dismantle_page.h"

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

REGISTER_PART(BuildingBadgeDismantleComponent);

class BuildingBadgeDismantleSelectCell : public ListCell<DismantleEntry> {
 public:
  using Self = BuildingBadgeDismantleSelectCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 138).CardRow().Name("p_btn_select").OnClick(&Self::OnClick);
    card.Cover(BIND(_selectIcon, "p_icon_selected"), "sp_card_on");
    card.Part(BIND(_icon, "p_item_avatar")).Size(84, 84);
    Pane texts = card.Column().Spacing(0);
    texts.Text(BIND(_itemName, "p_text_name")).Bold();
    texts.Repeat<BadgeBenefitLine>(BIND(_benefits));
  }

 private:
  void OnFeed(const DismantleEntry& entry) override {
    const int32_t item = entry.badge->GetItemInternalId();
    _icon->FeedData(entry.building ? IconOf::Item(item, Utils::I18N("banner_in_use"))
                                   : IconOf::Item(item, entry.quantity));
    _itemName->SetText(GoodsName::Colored(item));
    _benefits->SetItems(BadgeBenefitData::Of(entry.badge, entry.building ? entry.building->level : 0));
    SetVisible(_selectIcon, entry.isSelected);
  }
  void OnClick() {
    Object().GetInParents<BuildingBadgeDismantleComponent>()->OnSelectClick(
        cellData().Shared<DismantleEntry>());
  }

  Ref<engine::Image> _selectIcon;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<PartList> _benefits;
};
REGISTER_PART(BuildingBadgeDismantleSelectCell);

class BuildingBadgeDismantleCell : public ListCell<DismantleEntry> {
 public:
  using Self = BuildingBadgeDismantleCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 126).Card().Spacing(2);
    Pane top = card.Row();
    top.Part(BIND(_icon, "p_item_avatar")).Size(52, 52);
    top.Text(BIND(_itemName, "p_text_name")).Bold();
    top.IconButton({}, "sp_icon_close", &Self::OnRemoveClick).Name("p_btn_dismiss").Size(40, 40);
    card.Part(BIND(_slider, "p_group_slider"));
  }

 private:
  BuildingBadgeDismantleComponent& Page() const {
    return *Object().GetInParents<BuildingBadgeDismantleComponent>();
  }
  void OnFeed(const DismantleEntry& entry) override {
    _icon->FeedData(IconOf::Item(entry.badge->GetItemInternalId()));
    _itemName->SetText(GoodsName::Colored(entry.badge->GetItemInternalId()));
    _slider->Setup(entry.chosenCount, 1, entry.quantity, 1);
    Listen().On(_slider->valueChanged, &Self::OnSliderValueChange);
  }
  void OnSliderValueChange(int64_t count) {
    Item().chosenCount = count;
    Page().OnSliderChange();
  }
  void OnRemoveClick() { Page().OnRemoveClick(cellData().Shared<DismantleEntry>()); }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<BaseSliderComponent> _slider;
};
REGISTER_PART(BuildingBadgeDismantleCell);

void BuildingBadgeDismantleComponent::Describe(WindowDescription<Self>& page) {
  auto [left, right] = page.Columns(5, 7);
  left.Heading("banner_dismantle_list");
  left.List<BuildingBadgeDismantleCell>(BIND(_dismantleTable, "p_dismantle_table"))
      .Empty("banner_dismantle_tip");
  left.Card().Figure("banner_dismantle_gives_you", BIND(_gainValueText, "p_value_gain"),
                     "sp_icon_resource_building_badge_exp");
  left.Foot().Button(BIND(_dismantleBtn, "p_btn_dismantle"), "banner_dismantle_button",
                     &Self::OnDismantleClick);
  right.Part(BIND(_filter));
  right.List<BuildingBadgeDismantleSelectCell>(BIND(_dismantleSelectTable, "p_select_table"), 2)
      .Empty("banner_inserted_none_tip");
  right.Foot()
      .Button(BIND(_selectAllBtn, "p_btn_select_all"), "", &Self::OnSelectAllClick)
      .Caption(BIND(_selectAllText, "p_text_select_all"))
      .Blue();
}

void BuildingBadgeDismantleComponent::OnBound() {
  Listen().On(_filter->onChosen, &Self::ShowBadges);
}

void BuildingBadgeDismantleComponent::Show() {
  if (_filter->Selected() != BuildingBadgeType::TYPE_ALL) {
    _filter->Select(BuildingBadgeType::TYPE_ALL);
  } else {
    ShowBadges();
  }
}

void BuildingBadgeDismantleComponent::ShowBadges() {
  _entries.clear();
  _chosen.clear();
  for (const auto& row : ModuleRefer::BuildingBadgeModule().AllBadges(_filter->Selected(), false)) {
    _entries.push_back(std::make_shared<DismantleEntry>(
        DismantleEntry{row->GetBuildingBadgeMainConfigCell(), row->quantity, row->CityTileForInsertedBadge}));
  }
  _dismantleSelectTable->SetItems(_entries);
  _isToggleAllClick = false;
  _selectAllText->SetText(Utils::I18N("banner_select_all"));
  BrimGUIUtils::ButtonEnable(*_selectAllBtn, !_entries.empty());
  ShowChosen();
}

void BuildingBadgeDismantleComponent::ShowChosen() {
  _dismantleTable->SetItems(_chosen);
  ShowGain();
}

int64_t BuildingBadgeDismantleComponent::Gain() const {
  int64_t gain = 0;
  for (const Entry& entry : _chosen) {
    gain += entry->badge->Exp * entry->chosenCount;
  }
  return gain;
}

void BuildingBadgeDismantleComponent::ShowGain() {
  _gainValueText->SetText(AmountFormat::Short(Gain()));
  BrimGUIUtils::ButtonEnable(*_dismantleBtn, Gain() > 0);
}

void BuildingBadgeDismantleComponent::Mark(const Entry& entry, bool isSelected) {
  if (std::exchange(entry->isSelected, isSelected) == isSelected) {
    return;
  }
  if (isSelected) {
    entry->chosenCount = entry->quantity;
    _chosen.push_back(entry);
  } else {
    std::erase(_chosen, entry);
  }
}

void BuildingBadgeDismantleComponent::Select(const Entry& entry, bool isSelected) {
  Mark(entry, isSelected);
  ShowSelection();
}

void BuildingBadgeDismantleComponent::ShowSelection() {
  _dismantleSelectTable->UpdateAllData();
  ShowChosen();
}

void BuildingBadgeDismantleComponent::OnSelectClick(const Entry& entry) {
  if (entry->building) {
    AskToTakeOut(entry);
  } else {
    Select(entry, !entry->isSelected);
  }
}

void BuildingBadgeDismantleComponent::AskToTakeOut(const Entry& entry) {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(entry->building->i_building_type);
  Ask("banner_remove_title", "banner_remove_confirm", "0", type ? type->LocNameUppercase() : "")
      .Risky()
      .OnYes(this, [this, entry] {
        ModuleRefer::BuildingBadgeModule()
            .SendBadgeDisassemble(entry->building->i_slot, _dismantleSelectTable)
            .Then(this, [this, entry] {
              entry->building = nullptr;
              Select(entry, true);
            });
      });
}

void BuildingBadgeDismantleComponent::OnSelectAllClick() {
  _isToggleAllClick = !_isToggleAllClick;
  _selectAllText->SetText(Utils::I18N(_isToggleAllClick ? "id_uppercase_cancel" : "banner_select_all"));
  for (const Entry& entry : _entries) {
    if (!entry->building) {
      Mark(entry, _isToggleAllClick);
    }
  }
  ShowSelection();
}

void BuildingBadgeDismantleComponent::OnDismantleClick() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnDismantleClick");
  Ask("banner_dismantle_title", "banner_dismantle_confirm", "0", AmountFormat::Short(Gain()))
      .Risky()
      .OnYes(this, &Self::Dismantle);
}

void BuildingBadgeDismantleComponent::Dismantle() {
  Amounts items;
  for (const Entry& entry : _chosen) {
    items[entry->badge->GetItemInternalId()] += entry->chosenCount;
  }
  SoundManager::Instance().PlayUI("sfx_armory_equipment_dismantle");
  ModuleRefer::BuildingBadgeModule()
      .SendBadgeDecompose(items, _dismantleBtn)
      .Then(this, &Self::ShowBadges)
      .Else(this, &Self::ShowBadges);
}
