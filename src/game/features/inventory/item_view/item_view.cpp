// A choice on the left fills the centre, and a choice in the centre fills the right page.
#include "game/features/inventory/item_view/item_view.h"

#include "framework/ui/toggle_table_view_cell_base.h"
#include "game/ui/kit.h"
#include "util/ui/ui_extension.h"

// Passes the player's choice from page to page: a left entry fills both atlases of the centre, and
// the centre's entry goes to the right page. ItemViewComponent remembers both choices and connects
// the pages through click handlers, which have to be set before anything is focused. After a
// change in the data, Update lists everything again and has the centre work out what the chosen
// item has become, by comparing the owned entries before and after. Focusing an entry from code
// ends in the same handlers as a tap.
REGISTER_COMPONENT(ItemViewComponent);

namespace {

// The id alone is not enough: the same item can be listed once in the slot and once in the bag.
bool IsSame(const IDrawingItem& item, int32_t id, bool isInUsed) {
  return item.GetItemId() == id && item.IsInUsed() == isInUsed;
}

int64_t CountOf(const ItemViewCenterPage::Entries& entries, int32_t id, bool isInUsed) {
  int64_t count = 0;
  for (const DataObject& entry : entries) {
    const auto& item = *entry.As<IDrawingItem>();
    count += IsSame(item, id, isInUsed) ? item.GetQuantity() : 0;
  }
  return count;
}

}  // namespace

// ---- The left page ----

void ItemViewLeftPage::OnOpen(ItemViewAction onItemClick) {
  _onItemClick = Weakly<const DataObject&>(this, [this, onItemClick](const DataObject& data) {
    // Rows are marked before the click is passed on, so the left list is already right while the
    // centre is being filled.
    MarkSelected(data);
    onItemClick(data);
  });
  InitTableView();
}

void ItemViewLeftPage::MarkSelected(const DataObject& data) {
  bool hasMoved = false;
  for (int i = 0; i < _tableView->numChild(); ++i) {
    if (auto* row = _tableView->GetChild<ToggleCellData>(i)) {
      const bool isSelected = _tableView->getChild(i) == data;
      // std::exchange gives back the old flag, so both the row that loses the choice and the one
      // that gains it count as a change.
      hasMoved |= std::exchange(row->isSelected, isSelected) != isSelected;
    }
  }
  if (hasMoved) {  // a selected row may report itself whenever it is fed
    UpdateAllData();
  }
}

void ItemViewLeftPage::FocusData(const DataObject& data) {
  if (data) {
    _tableView->FocusOnData(data);
    _onItemClick(data);
  }
}

void ItemViewLeftPage::AutoFocusData() {
  // With an empty table nothing is reported, and the other pages stay as they are.
  if (_tableView->numChild() > 0) {
    FocusData(_tableView->getChild(0));
  }
}

// ---- The centre page ----

void ItemViewCenterPage::Describe(WindowDescription<Self>& page) {
  Pane atlases = page.Scroll(BIND(_scrollView, "p_scroll_view")).With<engine::ToggleGroup>();
  atlases.Part(BIND(_ownerAtlas, "p_owner_item_atlas"));
  atlases.Part(BIND(_baseAtlas, "p_base_item_atlas"));
}

void ItemViewCenterPage::OnOpen(ItemViewAction onCenterItemClick) {
  _onCenterItemClick = std::move(onCenterItemClick);
  // Centring must not pull the list off its end.
  _scrollView->movementType = engine::ScrollView::MovementType::Clamped;
  // Both atlases need the cell class and the handler before SetLeftActiveItem fills them for the
  // first time.
  for (const auto& atlas : {_ownerAtlas, _baseAtlas}) {
    atlas->SetCellClass(CellClass());
    atlas->_onCenterItemClick = _onCenterItemClick;
  }
}

void ItemViewCenterPage::SetLeftActiveItem(const DataObject& activeLeftItem) {
  _ownerDataList = GetOwnerItemsFor(activeLeftItem);
  _baseDataList = GetBaseItemsFor(activeLeftItem);
  _ownerAtlas->SetAtlasData(_ownerDataList);
  _baseAtlas->SetAtlasData(_baseDataList);
}

void ItemViewCenterPage::AutoFocusData() {
  const Entries& entries = _ownerDataList.empty() ? _baseDataList : _ownerDataList;
  // Owned items go before drawings. When there are neither, an empty entry is passed on, so that
  // the right page also hears that nothing is chosen.
  SetFocusData(entries.empty() ? DataObject() : entries.front());
}

void ItemViewCenterPage::SetFocusData(const DataObject& activeMidItem) {
  const engine::RectTransform* owned = _ownerAtlas->SetFocusOnData(activeMidItem);
  const engine::RectTransform* drawing = _baseAtlas->SetFocusOnData(activeMidItem);
  if (const auto* cell = drawing ? drawing : owned) {  // which has reported its item
    UIExtension::CenterOn(*_scrollView, *cell, 1);
  } else {
    // No cell holds the entry, so no toggle will report it and the handler is called directly.
    _onCenterItemClick(activeMidItem);
  }
}

void ItemViewCenterPage::Update(const DataObject& activeLeftItem, const DataObject& activeMidItem) {
  // A copy, because SetLeftActiveItem overwrites the list and HeirOf needs the old one to compare
  // with.
  const Entries before = _ownerDataList;
  SetLeftActiveItem(activeLeftItem);
  const auto* owned = activeMidItem.As<IDrawingItem>();
  const DataObject heir = owned ? HeirOf(*owned, before) : activeMidItem;
  const auto* shown = heir.As<IDrawingItem>();
  // The item has become another entry or is gone, so the new choice is centred and reported.
  // Otherwise the code below only restores the focus and does not scroll, which keeps the player's
  // place in the list.
  if (owned && (!shown || !IsSame(*shown, owned->GetItemId(), owned->IsInUsed()))) {
    return SetFocusData(heir);
  }
  // Reached with a drawing, an empty choice or an unchanged item. When neither atlas lists it, the
  // choice starts over at the first entry.
  if (!_ownerAtlas->SetFocusOnData(heir) && !_baseAtlas->SetFocusOnData(heir)) {
    AutoFocusData();
  }
}

DataObject ItemViewCenterPage::HeirOf(const IDrawingItem& chosen, const Entries& before) {
  const int32_t item = chosen.GetItemId();
  const bool isInUsed = chosen.IsInUsed();
  // The change in quantity between the two listings: a stack of 3 in the bag that is now 2 gives
  // -1.
  const auto gain = [&](int32_t id, bool isUsed) {
    return CountOf(_ownerDataList, id, isUsed) - CountOf(before, id, isUsed);
  };
  if (gain(item, isInUsed) < 0) {
    // The item has changed places. If the chosen one of item 10 goes from bag to slot, the bag's
    // gain is -1 and the slot's is +1, so the entry in the slot is chosen.
    if (gain(item, !isInUsed) > 0) {  // comes first: what it has replaced may be its next level
      return GetData(item, !isInUsed);
    }
    const auto* level = chosen.GetDrawingCreateConfig();
    const auto* next = level && level->HasNextLevel() ? level->GetNextDrawingItemConfig() : nullptr;
    // One fewer of this level and one more of the next in the same place means that the item was
    // raised.
    if (next && gain(next->GetItemInternalId(), isInUsed) > 0) {
      return GetData(next->GetItemInternalId(), isInUsed);
    }
  }
  // Nothing was lost, or the loss has no such explanation; while any of the item is left in its
  // place, it stays chosen.
  const DataObject same = GetData(item, isInUsed);
  return same ? same : NeighbourOf(chosen, before);
}

/// The item of the bag that came after it and is still there, or else the one before it.
DataObject ItemViewCenterPage::NeighbourOf(const IDrawingItem& gone, const Entries& before) {
  // Used when no other item of the old bag is left: the first drawing, or an empty entry without
  // drawings.
  DataObject neighbour = _baseDataList.empty() ? DataObject() : _baseDataList.front();
  bool isBehind = false;
  for (const DataObject& entry : before) {
    const auto& item = *entry.As<IDrawingItem>();
    if (IsSame(item, gone.GetItemId(), gone.IsInUsed())) {
      isBehind = true;
    } else if (const DataObject still = item.IsInUsed() ? DataObject() : GetData(item.GetItemId(), false)) {
      // Each surviving item overwrites the one before, until the first behind the gone one ends
      // the search. With A, gone, B the result is B; if B has gone too, it is A.
      neighbour = still;
      if (isBehind) {
        break;
      }
    }
  }
  return neighbour;
}

// ---- The right page ----

void ItemViewRightPage::ShowOnly(const BaseComponent* page) {
  SetVisible(_case0Page, _case0Page.Get() == page);
  SetVisible(_case1Page, _case1Page.Get() == page);
  SetVisible(_case2Page, _case2Page.Get() == page);
  SetVisible(_caseEmpty, page == nullptr);
}

template <class Page>
void ItemViewRightPage::ShowCase(Ref<Page>& page, const DataObject& entry) {
  // A page is made on its first showing and kept, so later entries are fed to the same one.
  if (!page) {
    page = _cases->Make<Page>();
  }
  ShowOnly(page.Get());
  page->FeedData(entry);
}

void ItemViewRightPage::ShowLockedDrawing(const IDrawingItemConfig& level) {
  ShowCase(_case0Page, &level);
}

void ItemViewRightPage::ShowDrawing(const IDrawingItemConfig& level) {
  ShowCase(_case1Page, &level);
}

void ItemViewRightPage::ShowOwnedItem(std::shared_ptr<IDrawingItem> item) {
  ShowCase(_case2Page, std::move(item));
}

// ---- The view ----

void ItemViewComponent::OnBound() {
  _leftPage = Object().GetInChildren<ItemViewLeftPage>(true);
  _centerPage = Object().GetInChildren<ItemViewCenterPage>(true);
  _rightPage = Object().GetInChildren<ItemViewRightPage>(true);
}

void ItemViewComponent::OnOpen(const ItemViewParameter* param) {
  // The handlers come first, because focusing a left entry below reports it at once and fills the
  // centre and right pages.
  _leftPage->OnOpen(Weakly<const DataObject&>(this, &Self::OnLeftItemClick));
  _centerPage->OnOpen(Weakly<const DataObject&>(this, &Self::OnCenterItemClick));
  if (param != nullptr && param->activeInternalId >= 0) {
    _leftPage->FocusData(_leftPage->GetData(param->activeInternalId));
  } else {
    _leftPage->AutoFocusData();
  }
}

void ItemViewComponent::OnLeftItemClick(const DataObject& item) {
  if (_isUpdating) {
    return;  // the chosen row reports itself when it is fed anew
  }
  _activeLeftItem = item;
  _centerPage->SetLeftActiveItem(_activeLeftItem);
  _centerPage->AutoFocusData();
}

void ItemViewComponent::OnCenterItemClick(const DataObject& item) {
  // Stored before the right page is told, so that a later Update starts from this choice.
  _activeCenterItem = item;
  _rightPage->SetCenterActiveItem(_activeCenterItem);
}

void ItemViewComponent::Update() {
  _isUpdating = true;
  _leftPage->UpdateAllData();
  _isUpdating = false;
  if (_activeLeftItem) {
    // The choice is passed as a copy: during the call OnCenterItemClick can assign
    // _activeCenterItem, and a reference to it would change midway.
    _centerPage->Update(_activeLeftItem, DataObject(_activeCenterItem));
  }
}

void ItemViewComponent::ShowMade(const IDrawingItemConfig& made) {
  const auto* drawing = _activeCenterItem.As<const IDrawingItemConfig>();
  // An owned item gives null here, and another drawing has another id; in both cases the player
  // has moved on and keeps his choice.
  if (drawing && drawing->GetInternalId() == made.GetInternalId()) {
    // Looks for the made item in the bag, not in the slot. If it is not listed there, the drawing
    // stays chosen.
    if (const DataObject entry = _centerPage->GetData(made.GetItemInternalId(), false)) {
      _centerPage->SetFocusData(entry);
    }
  }
}
