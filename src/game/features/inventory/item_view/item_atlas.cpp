// Cells are made when they are first needed, and used again by every filling.
#include "game/features/inventory/item_view/item_atlas.h"

#include <span>

#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/ui_component_helper.h"

// Shows entries in a grid of icon cells under a title that folds it, with a hint in place of the
// grid when there are none. SetCellClass comes first, since SetAtlasData makes missing cells from
// its template. Cells are kept between fillings, and _activeCount parts those in use from the
// hidden rest. A cell that is switched on reports its entry through _onCenterItemClick.
REGISTER_PART(ItemAtlasComponent);

void ItemViewAtlasCell::Describe(WindowDescription<Self>& cell) {
  cell.Base<IconChoiceCell>();
  cell.In("p_response").Part(BIND(_hudPoint, "p_item_notification")).At(Edge::TopRight, {0, 0});
}

void ItemViewAtlasCell::FeedData(const DataObject& data) {
  Bind();
  // Stored before the base class feeds the cell, so that Data() and a toggle report already give
  // the new entry. The point comes last, when the entry has been fed.
  _data = data;
  ShowFocus(false);
  BaseComponent::FeedData(data);
  ShowHudPoint();
}

void ItemViewAtlasCell::OnToggleValueChanged() {
  // Only switching on is reported; the cell that loses the choice stays silent.
  if (toggle->IsOn() && _onCenterItemClick) {
    _onCenterItemClick(DataObject(_data));  // a copy: the action may feed this cell anew
  }
}

void ItemAtlasComponent::Describe(WindowDescription<Self>& atlas) {
  Pane card = atlas.Card();
  Pane title = card.Row().OnClick(&Self::OnExpandClicked).Name("p_icon_chevron_collapsed");
  title.Heading(BIND(_typeName, "p_text_type_name"));
  title.Image(BIND(_chevron), "sp_sign_down").Size(26, 26);
  card.Column(BIND(_noItemCase, "p_no_items"))
      .Paragraph(BIND(_noItemHintText, "p_text_no_item_hint"))
      .Small();
  card.Grid(4, BIND(_itemLayout, "p_item_layout"));
}

void ItemAtlasComponent::SetCellClass(const std::type_info& cell) {
  _cellTemplate = WindowCatalogue::Find(cell)->PrefabPath();
}

void ItemAtlasComponent::SetText(const std::string& typeName, const std::string& hintText) {
  _typeName->SetText(typeName);
  _noItemHintText->SetText(hintText);
}

ItemViewAtlasCell& ItemAtlasComponent::CellAt(size_t index) {
  // Grows by one cell at a time, so index may be at most the number of cells; SetAtlasData asks in
  // rising order.
  if (index == _cells.size()) {
    _cells.emplace_back(UIComponentHelper::CreateChildren<ItemViewAtlasCell>(_cellTemplate, *_itemLayout));
    _cells.back()->Object().SetName("p_item_slot");
  }
  return *_cells[index];
}

void ItemAtlasComponent::SetAtlasData(const std::vector<DataObject>& datas) {
  // Hides all cells first, so surplus ones stay hidden: after 7 entries and then 3, the cells at 3
  // to 6 are not shown.
  for (const auto& cell : _cells) {
    cell->Release();
    SetVisible(cell, false);
  }
  _activeCount = datas.size();
  // Chooses between grid and hint by the new count and leaves the player's fold as it was.
  ShowExpanded(_isExpanded);
  for (size_t i = 0; i < datas.size(); ++i) {
    ItemViewAtlasCell& cell = CellAt(i);
    cell.Object().SetActive(true);
    cell._onCenterItemClick = _onCenterItemClick;
    cell.FeedData(datas[i]);
  }
}

engine::RectTransform* ItemAtlasComponent::SetFocusOnData(const DataObject& data) {
  // Cells behind the active ones are left out, as they may still hold an entry of an earlier
  // filling.
  for (const auto& cell : std::span(_cells).first(_activeCount)) {
    if (cell->Data() == data) {
      cell->SetFocus(true);
      return cell->Get<engine::RectTransform>();
    }
  }
  return nullptr;
}

void ItemAtlasComponent::OnExpandClicked() {
  ShowExpanded(!_isExpanded);
}

void ItemAtlasComponent::ShowExpanded(bool isExpanded) {
  _isExpanded = isExpanded;
  // Folded, neither the grid nor the hint shows; unfolded, exactly one of them does.
  SetVisible(_itemLayout, isExpanded && _activeCount > 0);
  SetVisible(_noItemCase, isExpanded && _activeCount == 0);
  ShowSprite(_chevron, isExpanded ? "sp_sign_down" : "sp_sign_right");
}
