// A choice tells the group when it is chosen, and the group takes the mark from the others.
#include "game/ui/widgets/selected_items_group.h"

// Keeps one choice marked. A click runs SetSelected(true) on the item, which reports through
// OnSelectedItem to the group's OnItemClick; that stores the item, unmarks the others and calls
// OnItemChanged.
REGISTER_PART(SelectedItemRenderer);
REGISTER_PART(SelectedItemsGroup);

void SelectedItemRenderer::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 64).CardRow(BIND(_selectedButton)).OnClick(&Self::OnButtonClick);
  card.Cover(BIND(_selectedImg), "sp_card_on");
  card.Text(BIND(_label)).Centered().Bold();
}

void SelectedItemRenderer::OnFeed(const SelectedItemData& choice) {
  _label->SetText(choice.Label);
  _selected = false;
  SetVisible(_selectedImg, false);
}

void SelectedItemRenderer::SetSelected(bool isSelected) {
  // Clicking the chosen item again ends here and reports nothing. Unmarking never reports either,
  // so OnItemClick can unmark the others without being called back.
  if (std::exchange(_selected, isSelected) == isSelected) {
    return;
  }
  SetVisible(_selectedImg, isSelected);
  if (isSelected && OnSelectedItem) {
    OnSelectedItem(*this);
  }
}

void SelectedItemsGroup::OnFeed(const std::vector<SelectedItemData>& choices) {
  for (const SelectedItemData& choice : choices) {
    SelectedItemRenderer& item = GetItem();
    item.OnSelectedItem = To<&Self::OnItemClick>(this);
    item.Feed(choice);
    if (!_selectedItem) {
      _selectedItem = &item;
    }
  }
  if (_selectedItem) {
    // On the first feeding this marks the first choice and so calls OnItemChanged. If the stored
    // item is already marked, later feedings change and report nothing.
    _selectedItem->SetSelected(true);
  }
}

void SelectedItemsGroup::OnItemClick(SelectedItemRenderer& item) {
  _selectedItem = &item;
  for (size_t index = 0; index < _totals->Count(); ++index) {
    if (auto& other = _totals->At<SelectedItemRenderer>(index); &other != &item) {
      other.SetSelected(false);
    }
  }
  if (OnItemChanged) {
    OnItemChanged();
  }
}

void SelectedItemsGroup::ClearSelected() {
  // Clears the field first, so GetSelectedData is empty at once. OnItemChanged is not called.
  if (const auto chosen = std::exchange(_selectedItem, nullptr)) {
    chosen->SetSelected(false);
  }
}

void SelectedItemsGroup::Release() {
  _selectedItem = nullptr;
  OnItemChanged = {};
  if (_totals) {
    _totals->Clear();
  }
}
