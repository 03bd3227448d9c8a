// The zone finder: all kingdoms, or those of the player's group, as a list that can be searched by number.
#include <charconv>

#include "data/db/user_info.h"
#include "engine/input/input.h"
#include "game/base/kingdom_events.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/kingdom/world_map/world_map_utils.h"
#include "game/features/kingdom/world_map/world_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

namespace {

// Makes one item for each known kingdom and offers them in two lists, all of them and those with
// the player's pl_tag, which share the same item objects. A cell shows an item and passes clicks
// to the window through the item's delegates; the window then sets the selected flags and
// refreshes the table. A search ends in the same selection as a click. On WorldMapUpdateEvent the
// lists are built anew and the choice is carried over by number. The search text counts as a
// number only if it is one to its very end, so "12a" and an empty text give none.
std::optional<int32_t> WholeNumberIn(std::string_view text) {
  int32_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Until the player's user data exists no kingdom counts as in the group, so the second list stays
// empty.
bool IsInPlayersGroup(const ActiveKingdom& kingdom) {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user && kingdom.pl_tag == user->pl_tag;
}

}  // namespace

// The selected flag lives in the item, not in the cell, so it holds for both lists and outlasts a
// cell being fed with something else.
struct WorldMapServerItemData {
  std::shared_ptr<ActiveKingdom> kingdomData;
  bool selected = false;
  Delegate<void(const WorldMapServerItemData&)> OnGotoClick;
  Delegate<void(const WorldMapServerItemData&)> OnSelect;
};

class WorldMapServerItemCell : public ListCell<WorldMapServerItemData> {
 public:
  using Self = WorldMapServerItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const WorldMapServerItemData& item) override;
  void OnGotoClick() { Item().OnGotoClick(Item()); }
  // Passes the very item that was fed, because the window recognises the chosen one by its
  // address.
  void OnSelect() { Item().OnSelect(Item()); }

  Ref<engine::SceneObject> _selectGo;
  Ref<engine::Text> _serverName;
  Ref<engine::Text> _hot;
  Ref<engine::Button> _gotoButton;
};
REGISTER_PART(WorldMapServerItemCell);

void WorldMapServerItemCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(0, 84);
  Pane card = cell.CardRow().Grow().OnClick(&Self::OnSelect);
  card.Cover(BIND(_selectGo, "p_item_slot_selected"), "sp_card_on");
  card.Image("sp_mini_map_yourself").Size(44, 44);
  card.Text(BIND(_serverName, "p_text_sever_name")).Bold();
  card.Text(BIND(_hot, "p_text_hot"), "id_hot").Bold().Fit().Tinted({0.8f, 0.15f, 0.1f});
  card.Button(BIND(_gotoButton, "p_btn_go_to"), "id_uppercase_enter", &Self::OnGotoClick)
      .Green()
      .Size(160, 56);
}

void WorldMapServerItemCell::OnFeed(const WorldMapServerItemData& item) {
  const ActiveKingdom& kingdom = *item.kingdomData;
  _selectGo->SetActive(item.selected);
  // Entering takes two steps: a press on the card selects it, and only then does its button
  // appear.
  SetVisible(_gotoButton, item.selected);
  SetVisible(_hot, kingdom.hot == 1);
  _serverName->SetText(Utils::I18N("id_zone_num", "0", kingdom.k) + " " +
                       Utils::I18N(kingdom.pl_tag_local_key));
}

class WorldMapSelectUIMediator : public Window<> {
 public:
  using Self = WorldMapSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order must match the tabs in Describe, since OnDataToggled casts the tab's index to this
  // type.
  enum class Page { All, Zone };
  using Item = std::shared_ptr<WorldMapServerItemData>;

  void OnOpen() override;
  void BuildLists();
  void ShowList() { _tableView->SetItems(_page == Page::Zone ? _myZoneActiveKingdoms : _allActiveKingdoms); }
  /// The world map may still be waiting for the server when this window opens.
  void OnWorldMapUpdate();
  void OnDataToggled(int index);
  void OnInputChanged();
  void OnInputEntered();
  void OnSearchClick();
  Item FindItem(int32_t k) const;
  void OnKingomSelect(const WorldMapServerItemData& chosen);
  void OnGotoKingdom(const WorldMapServerItemData& item);

  Ref<TabPages> _toggleButtonList;
  Ref<engine::InputField> _searchInputField;
  Ref<engine::Button> _searchButton;
  Ref<TableView> _tableView;
  // Empty until a tab has been reported; ShowList then falls back to all kingdoms.
  std::optional<Page> _page;
  std::vector<Item> _allActiveKingdoms;
  std::vector<Item> _myZoneActiveKingdoms;
};
REGISTER_WINDOW(WorldMapSelectUIMediator);

void WorldMapSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_zone_finder").Size(720, 660).Scene("WorldMapScene");
  window.Tabs(BIND(_toggleButtonList, "p_toggle_group"), &Self::OnDataToggled)
      .Tab("id_uppercase_all_zones", "p_tab_1_nml")
      .Tab("id_uppercase_same_zone_group", "p_tab_2_nml");
  Pane search = window.Row();
  search.Input(BIND(_searchInputField, "p_comp_text_input_field"), "zone_finder_tip", &Self::OnInputChanged)
      .Field()
      .TextEntered(&Self::OnInputEntered);
  search.Button(BIND(_searchButton, "p_btn_search"), "id_uppercase_search", &Self::OnSearchClick)
      .Size(180, 0);
  window.List<WorldMapServerItemCell>(BIND(_tableView, "p_item_table"))
      .Empty("toast_zone_not_found")
      .Awaited();
}

void WorldMapSelectUIMediator::OnOpen() {
  BuildLists();
  _searchInputField->contentType = engine::InputField::ContentType::IntegerNumber;
  // Must come before Select: OnDataToggled ignores a page equal to the current one, so a page left
  // from an earlier opening would count as no change and the list would not be set.
  _page.reset();
  _toggleButtonList->Select(Page::All);
  Listen().Event<WorldMapUpdateEvent>(&Self::OnWorldMapUpdate);
}

void WorldMapSelectUIMediator::OnWorldMapUpdate() {
  const auto chosen =
      std::ranges::find_if(_allActiveKingdoms, [](const Item& item) { return item->selected; });
  // The number is remembered because BuildLists replaces the items and their flags. 0 stands for
  // no choice.
  const int32_t k = chosen == _allActiveKingdoms.end() ? 0 : (*chosen)->kingdomData->k;
  BuildLists();
  if (const Item item = FindItem(k)) item->selected = true;
  ShowList();
}

void WorldMapSelectUIMediator::BuildLists() {
  _allActiveKingdoms.clear();
  _myZoneActiveKingdoms.clear();
  auto kingdoms = ModuleRefer::WorldModule().GetAllActiveKingdoms();
  // The store hands out its own order, so the rows are sorted by kingdom number here.
  std::ranges::sort(kingdoms, {}, &ActiveKingdom::k);
  for (const auto& kingdom : kingdoms) {
    const auto item = std::make_shared<WorldMapServerItemData>();
    *item = {.kingdomData = kingdom,
             .OnGotoClick = To<&Self::OnGotoKingdom>(this),
             .OnSelect = To<&Self::OnKingomSelect>(this)};
    _allActiveKingdoms.push_back(item);
    // The same pointer goes into both lists, so a flag set through one is seen through the other.
    if (IsInPlayersGroup(*kingdom)) _myZoneActiveKingdoms.push_back(item);
  }
}

void WorldMapSelectUIMediator::OnDataToggled(int index) {
  const auto page = static_cast<Page>(index);
  // The exchange stores the new page and yields the old one. Pressing the current tab again thus
  // keeps the choice and the search text.
  if (std::exchange(_page, page) == page) return;
  for (const Item& item : _allActiveKingdoms) item->selected = false;
  _searchInputField->SetText("");
  // Called directly so that the search button follows the emptied field without relying on SetText
  // to report the change.
  OnInputChanged();
  // While no kingdom is known the table is given no list at all; OnWorldMapUpdate sets it once the
  // answer is there, even an empty one.
  if (!_allActiveKingdoms.empty()) ShowList();
  _tableView->MoveToTop();
}

void WorldMapSelectUIMediator::OnInputChanged() {
  // Only a whole number above zero enables the button: "12" does, while "", "0", "-5" and a number
  // too large for 32 bits do not.
  BrimGUIUtils::ButtonEnable(*_searchButton, WholeNumberIn(_searchInputField->GetText()).value_or(0) > 0);
}

/// The next number takes this one's place.
void WorldMapSelectUIMediator::OnInputEntered() {
  // Entry of the text may also end without the Enter key, and then no search should start.
  if (engine::Input::IsPressed(engine::Key::Enter)) {
    _searchButton->Click();
    _searchInputField->ActivateInputField();
  }
}

WorldMapSelectUIMediator::Item WorldMapSelectUIMediator::FindItem(int32_t k) const {
  const auto found =
      std::ranges::find(_allActiveKingdoms, k, [](const Item& item) { return item->kingdomData->k; });
  return found == _allActiveKingdoms.end() ? nullptr : *found;
}

void WorldMapSelectUIMediator::OnSearchClick() {
  const std::optional<int32_t> k = WholeNumberIn(_searchInputField->GetText());
  if (!k) return;
  const Item item = FindItem(*k);
  // The search runs over all kingdoms on either page, which is how a number that does not exist
  // can be told from one in another group.
  if (!item) {
    Toast("toast_zone_not_found");
  } else if (_page != Page::All && !IsInPlayersGroup(*item->kingdomData)) {
    Toast("toast_zone_different_zone_group");
  } else {
    // The item comes from the full list, yet the table finds it on the group page too, as both
    // lists hold the same pointers.
    _tableView->SetDataVisible(item);
    OnKingomSelect(*item);
  }
}

void WorldMapSelectUIMediator::OnKingomSelect(const WorldMapServerItemData& chosen) {
  // Comparing addresses leaves at most one item selected and clears the others. A copy of an item
  // would match none.
  for (const Item& item : _allActiveKingdoms) item->selected = item.get() == &chosen;
  _tableView->UpdateAllData(false);
}

void WorldMapSelectUIMediator::OnGotoKingdom(const WorldMapServerItemData& item) {
  // The item belongs to this window's lists, so its number is read before the window closes.
  WorldMapUtils::GotoKingdom(item.kingdomData->k);
  CloseSelf();
}
