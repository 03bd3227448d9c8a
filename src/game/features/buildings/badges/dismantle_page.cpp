/*
 * Lets the player choose badges on the right, set amounts on the left and turn them into
 * experience. Both pages hold the same shared DismantleEntry objects, so a tick or slider value
 * written by one is seen by the other. The pages don't call each other: they raise signals, and
 * BuildingBadgeDismantleComponent passes them on. The right page decides what is chosen and the
 * left list follows, even for a removal that began on the left. A relisting makes new entries, so
 * it also empties the left list.
 */
#include "game/features/buildings/badges/dismantle_page.h"

#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "engine/ui/event_system.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/sound_when_done.h"

REGISTER_PART(BuildingBadgeDismantleRightPage);
REGISTER_PART(BuildingBadgeDismantleLeftPage);
REGISTER_PART(BuildingBadgeDismantleComponent);

// A card of the right list. A worn badge shows the in-use label and its building's level, one in
// the bag its quantity and level 0.
class BuildingBadgeDismantleSelectCell : public ListCell<DismantleEntry, BadgeCard> {
 public:
  using Self = BuildingBadgeDismantleSelectCell;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<BadgeCard>().Size(0, 208); }

 private:
  void OnFeed(const DismantleEntry& entry) override {
    const int32_t item = entry.badge->GetItemInternalId();
    Show(item,
         entry.InCityTitle ? IconOf::Item(item, Utils::I18N("banner_in_use"))
                           : IconOf::Item(item, entry.quantity),
         entry.InCityTitle ? entry.InCityTitle->level : 0, entry.isSelected);
  }
  void OnClick() override {
    // Hands over the shared pointer, not a copy of the entry, because the left page erases entries
    // by pointer.
    Object().GetInParents<BuildingBadgeDismantleRightPage>()->ToggleSelectClick(
        cellData().Shared<DismantleEntry>());
  }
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
  BuildingBadgeDismantleLeftPage& Page() const {
    return *Object().GetInParents<BuildingBadgeDismantleLeftPage>();
  }
  void OnFeed(const DismantleEntry& entry) override {
    _icon->FeedData(IconOf::Item(entry.badge->GetItemInternalId()));
    _itemName->SetText(GoodsName::Colored(entry.badge->GetItemInternalId()));
    _slider->Setup(entry.sliderValue, 1, entry.quantity, 1);
    Listen().On(_slider->valueChanged, &Self::OnSliderValueChange);
  }
  // Writes into the shared entry, which is where the total and the dismantle order read the
  // amount.
  void OnSliderValueChange(int64_t count) {
    Item().sliderValue = count;
    Page().RefreshDismantleValue();
  }
  // Takes nothing out itself: the signal goes through the component to the right page, which
  // clears the tick and thereby has the left page drop the row.
  void OnRemoveClick() { Page().onBadgeDismantleItemRemoved(cellData().Shared<DismantleEntry>()); }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<BaseSliderComponent> _slider;
};
REGISTER_PART(BuildingBadgeDismantleCell);

// ---- The badges ----

void BuildingBadgeDismantleRightPage::Describe(WindowDescription<Self>& page) {
  page.Part(BIND(_badgeGroupToggles));
  page.List<BuildingBadgeDismantleSelectCell>(BIND(_dismantleSelectTable, "p_select_table"), 2)
      .Empty("banner_inserted_none_tip");
  page.Foot()
      .Button(BIND(_selectAllBtn, "p_btn_select_all"), "", &Self::OnSelectAllClick)
      .Caption(BIND(_selectAllText, "p_text_select_all"))
      .Blue();
}

void BuildingBadgeDismantleRightPage::OnBound() {
  Listen().On(_badgeGroupToggles->onChosen, &Self::RefreshUI);
}

// Ends in RefreshUI either way: a change of the filter gets there through onChosen, and if the
// filter already stands on TYPE_ALL it is called directly.
void BuildingBadgeDismantleRightPage::ShowAll() {
  if (_badgeGroupToggles->Selected() != BuildingBadgeType::TYPE_ALL) {
    _badgeGroupToggles->Select(BuildingBadgeType::TYPE_ALL);
  } else {
    RefreshUI();
  }
}

// Makes new entries at each call, unticked and with sliderValue 0, worn badges last. Ticks live in
// the old entries and are lost unless the caller carries them over.
auto BuildingBadgeDismantleRightPage::Badges() const -> std::vector<Entry> {
  std::vector<Entry> entries;
  for (const auto& row :
       ModuleRefer::BuildingBadgeModule().AllBadges(_badgeGroupToggles->Selected(), false)) {
    entries.push_back(std::make_shared<DismantleEntry>(
        DismantleEntry{row->GetBuildingBadgeMainConfigCell(), row->quantity, row->CityTileForInsertedBadge}));
  }
  return entries;
}

void BuildingBadgeDismantleRightPage::RefreshUI() {
  // Marks a new start by the player, so that a badge whose removal was asked for under the old
  // listing isn't ticked in the new one. Update leaves the number alone, as a mere change of the
  // rows shouldn't cancel that.
  ++_listing;
  Show(Badges());
}

bool BuildingBadgeDismantleRightPage::Update() {
  std::vector<Entry> entries = Badges();
  // Ticks and slider values are left out on purpose: the new entries have none yet, so comparing
  // them would report a change whenever something is chosen.
  const auto isSame = [](const Entry& one, const Entry& other) {
    return one->badge == other->badge && one->quantity == other->quantity &&
           one->InCityTitle == other->InCityTitle;
  };
  if (std::ranges::equal(entries, _entries, isSame)) {
    return false;
  }
  Show(std::move(entries));
  return true;
}

void BuildingBadgeDismantleRightPage::Show(std::vector<Entry> entries) {
  _entries = std::move(entries);
  _dismantleSelectTable->SetItems(_entries);
  _isToggleAllClick = false;
  _selectAllText->SetText(Utils::I18N("banner_select_all"));
  BrimGUIUtils::ButtonEnable(*_selectAllBtn, !_entries.empty());
  // Comes last, when the new entries are in place. The component answers by clearing the left
  // list, which still holds entries of the old listing.
  OnToggleTypeClicked();
}

// A worn badge can't be ticked; it has to be taken out of its building first. For the others the
// second click of a double click is ignored, or it would undo the first.
void BuildingBadgeDismantleRightPage::ToggleSelectClick(const Entry& entry) {
  if (entry->InCityTitle) {
    AskToTakeOut(entry);
  } else if (!engine::EventSystem::IsDoubleClick()) {
    Select(entry, !entry->isSelected);
  }
}

void BuildingBadgeDismantleRightPage::Select(const Entry& entry, bool isSelected) {
  SendSelectAction(entry, isSelected);
  _dismantleSelectTable->UpdateAllData();
}

void BuildingBadgeDismantleRightPage::Select(const BuildingBadgeMainConfigCell& badge, int64_t count) {
  const auto entry = std::ranges::find_if(
      _entries, [&](const Entry& one) { return one->badge == &badge && !one->InCityTitle; });
  if (entry != _entries.end()) {
    // Unticking first makes the left page drop the entry and set its sliderValue to 0. Only then
    // can the new amount be written and survive: with 3 of 6 chosen and a count of 4, it goes 3,
    // 0, 4, and AddDismantleItem keeps the 4. Written before the unticking, it would be wiped and
    // the tick would take all 6.
    Select(*entry, false);
    (*entry)->sliderValue = std::min(count, (*entry)->quantity);
    Select(*entry, true);
  }
}

void BuildingBadgeDismantleRightPage::SendSelectAction(const Entry& entry, bool isSelected) {
  // Signals only a real change, so an entry isn't added to the left list twice and a repeated
  // untick does nothing.
  if (std::exchange(entry->isSelected, isSelected) != isSelected) {
    onBadgeDismantleItemSelected(entry);
  }
}

void BuildingBadgeDismantleRightPage::AskToTakeOut(const Entry& entry) {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(entry->InCityTitle->i_building_type);
  Ask("banner_remove_title", "banner_remove_confirm", "0", type ? type->LocNameUppercase() : "")
      .Risky()
      .OnYes(this, [this, entry, listing = _listing] {
        // Time passes while the question is open and while the table is busy, so the slot is
        // compared again in TakeOut. The listing number is the one from when the question was
        // asked.
        DoWhenFree(*Object().GetInParents<UIMediator>(true), _dismantleSelectTable,
                   Weakly(this, [this, entry, listing] { TakeOut(entry, listing); }));
      });
}

void BuildingBadgeDismantleRightPage::TakeOut(const Entry& entry, int listing) {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, " BuildingBadgeDismantleComponent remove the badge");
  const int32_t slot = entry->InCityTitle->i_slot;
  BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  if (badges.GetItemIdByCityTileSlotId(slot) != entry->badge->GetItemInternalId()) {
    return;  // the building has another one by now
  }
  badges.SendBadgeDisassemble(slot, _dismantleSelectTable).Then(this, [this, entry, listing] {
    // If the player has switched to another kind meanwhile, the badge still leaves its building
    // but isn't ticked.
    if (listing == _listing) {
      OnTakenOut(*entry->badge);
    }
  });
}

/// It lies in the bag now, and is to be dismantled with those that were chosen there.
void BuildingBadgeDismantleRightPage::OnTakenOut(const BuildingBadgeMainConfigCell& badge) {
  // Starts at 1 for the badge just taken out and adds what was already chosen of the same badge: 3
  // on the slider become 4. Select caps this at the quantity in the bag and does nothing if no bag
  // entry is listed.
  int64_t count = 1;
  for (const Entry& entry : _entries) {
    count += entry->badge == &badge && entry->isSelected ? entry->sliderValue : 0;
  }
  Select(badge, count);
}

void BuildingBadgeDismantleRightPage::OnSelectAllClick() {
  _isToggleAllClick = !_isToggleAllClick;
  _selectAllText->SetText(Utils::I18N(_isToggleAllClick ? "id_uppercase_cancel" : "banner_select_all"));
  // Worn badges are skipped. Entries that are already ticked raise no signal and so keep their
  // slider value, while new ones start with their full quantity. The table is redrawn once, after
  // the loop.
  for (const Entry& entry : _entries) {
    if (!entry->InCityTitle) {
      SendSelectAction(entry, _isToggleAllClick);
    }
  }
  _dismantleSelectTable->UpdateAllData();
}

// ---- The chosen ones ----

void BuildingBadgeDismantleLeftPage::Describe(WindowDescription<Self>& page) {
  page.Heading("banner_dismantle_list");
  page.List<BuildingBadgeDismantleCell>(BIND(_dismantleTable, "p_dismantle_table"))
      .Empty("banner_dismantle_tip");
  page.Card().Figure("banner_dismantle_gives_you", BIND(_gainValueText, "p_value_gain"),
                     "sp_icon_resource_building_badge_exp");
  page.Foot().Button(BIND(_dismantleBtn, "p_btn_dismantle"), "banner_dismantle_button",
                     &Self::OnDismantleClick);
}

void BuildingBadgeDismantleLeftPage::AddDismantleItem(const Entry& entry) {
  // 0 means that no amount was given. Select with a count and the page's Update set one
  // beforehand, and it is kept.
  if (entry->sliderValue == 0) {
    entry->sliderValue = entry->quantity;
  }
  _items.push_back(entry);
  _dismantleTable->addChild(entry);
  RefreshDismantleValue();
}

void BuildingBadgeDismantleLeftPage::RemoveDismantleItem(const Entry& entry) {
  // Back to "no amount", so that the next tick starts with the full quantity again.
  entry->sliderValue = 0;
  std::erase(_items, entry);
  _dismantleTable->remChild(entry);
  RefreshDismantleValue();
}

// Leaves the entries' sliderValue as it is; the page's Update still reads it from its copy after
// this has run.
void BuildingBadgeDismantleLeftPage::Clear() {
  _items.clear();
  _dismantleTable->clear();
  RefreshDismantleValue();
}

void BuildingBadgeDismantleLeftPage::RefreshDismantleValue() {
  // Summed anew from the entries: 3 badges of 50 Exp and 1 of 200 give 350. An empty list gives 0,
  // which also disables the button.
  _expGain = 0;
  for (const Entry& entry : _items) {
    _expGain += entry->badge->Exp * entry->sliderValue;
  }
  _gainValueText->SetText(AmountFormat::Short(_expGain));
  BrimGUIUtils::ButtonEnable(*_dismantleBtn, _expGain > 0);
}

void BuildingBadgeDismantleLeftPage::OnDismantleClick() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnDismantleClick");
  Amounts items;  // while the player reads the question, the list may grow
  for (const Entry& entry : _items) {
    items[entry->badge->GetItemInternalId()] += entry->sliderValue;
  }
  Ask("banner_dismantle_title", "banner_dismantle_confirm", "0", AmountFormat::Short(_expGain))
      .Risky()
      .OnYes(this, [this, items] {
        // Walks over a copy, because the signal comes back through the right page and erases the
        // entry from _items. Entries added since the question was asked stay. The amounts to send
        // are already in items, so zeroing the sliders here doesn't touch them.
        for (const Entry& entry : std::vector(_items)) {
          if (items.contains(entry->badge->GetItemInternalId())) {
            onBadgeDismantleItemRemoved(entry);
          }
        }
        // The order goes out after the entries were let go. Had 3 of 5 stayed chosen, the next
        // Update would tick the remaining 2.
        PlayWhenDone(PrefabPathConstant::SFX_ARMORY_EQUIPMENT_DISMANTLE,
                     ModuleRefer::BuildingBadgeModule().SendBadgeDecompose(items, _dismantleBtn));
      });
}

// ---- The page ----

void BuildingBadgeDismantleComponent::Describe(WindowDescription<Self>& page) {
  auto [left, right] = page.Columns(2, 3);
  left.Part(BIND(_leftInfo)).Grow();
  right.Part(BIND(_rightInfo)).Grow();
}

void BuildingBadgeDismantleComponent::OnBound() {
  Listen().On(_rightInfo->onBadgeDismantleItemSelected, &Self::OnBuildingBadgeDismantleItemSelected);
  Listen().On(_rightInfo->OnToggleTypeClicked, [this] { _leftInfo->Clear(); });
  Listen().On(_leftInfo->onBadgeDismantleItemRemoved, &Self::OnBuildingBadgeDismantleItemRemoved);
}

void BuildingBadgeDismantleComponent::Update() {
  // Has to be a copy taken before the right page's Update, which empties the left list when it
  // relists.
  const auto chosen = _leftInfo->Items();
  if (_rightInfo->Update()) {
    for (const auto& entry : chosen) {
      // Finds the badge by its config row, since the entries are new. An amount of 4 shrinks to 2
      // if only 2 are left, and a badge that is gone from the bag is dropped.
      _rightInfo->Select(*entry->badge, entry->sliderValue);
    }
  }
}

void BuildingBadgeDismantleComponent::OnBuildingBadgeDismantleItemSelected(
    const std::shared_ptr<DismantleEntry>& entry) {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName,
                      "OnBuildingBadgeDismantleItemSelected item {0} select ret is {1}",
                      entry->badge->InternalId, entry->isSelected);
  if (entry->isSelected) {
    _leftInfo->AddDismantleItem(entry);
  } else {
    _leftInfo->RemoveDismantleItem(entry);
  }
}

void BuildingBadgeDismantleComponent::OnBuildingBadgeDismantleItemRemoved(
    const std::shared_ptr<DismantleEntry>& entry) {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnBuildingBadgeDismantleItemRemoved {0}",
                      entry->badge->InternalId);
  // The left list isn't touched here. The right page clears the tick and signals, and that calls
  // RemoveDismantleItem, so tick and list stay in step.
  _rightInfo->Select(entry, false);
}
