// Sorts, filters and selects what the backpack holds.
#include "game/features/hero/backpack/backpack_component.h"

#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/db/city_ext.h"
#include "data/db/row_time.h"
#include "engine/ui/event_system.h"
#include "game/base/module_refer.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/mine/hero_mine_module.h"
#include "game/features/hero/parts/hero_icon.h"

namespace {

// Turns the fed items into cells, sorts them and shows those of the chosen tab. OnFeed rebuilds
// _cellDatas; Reload copies the matching cells into _filterDatas and hands them to the table. Both
// lists point to the same cell objects, so a selected flag set through one is seen through the
// other, and UpdateList must follow for the change to be drawn. Choices are reported to the
// window's handler, which is used without a null check and so has to be set in the fed data.
struct Tab {
  const char* name;
  HeroicCategoryType category;
};
// The position is the tab's number: Describe creates the tabs from this array and IsInTab looks
// the category up in it. All has to stay first, because OnFeed and SelectItem select tab 0 to
// reach every item.
constexpr std::array Tabs{Tab{"id_all", HeroicCategoryType::All},
                          Tab{"hero_council_position_1", HeroicCategoryType::HT_1},
                          Tab{"hero_council_position_2", HeroicCategoryType::HT_2},
                          Tab{"hero_council_position_3", HeroicCategoryType::HT_3},
                          Tab{"hero_council_position_4", HeroicCategoryType::HT_4},
                          Tab{"hero_council_position_5", HeroicCategoryType::HT_5},
                          Tab{"hero_council_position_6", HeroicCategoryType::HT_6},
                          Tab{"hero_recruitment_chip", HeroicCategoryType::Chip}};

/// Heroes first, those who work and the good ones ahead; then chips, those that make a hero ahead.
auto Rank(const IHeroBackpack::Cell& cell) {
  const BaseHeroicItemData& item = *cell->data;
  const bool isHero = item.Type == HeroicItemType::Hero;
  const auto* level = isHero ? item.HeroMainCongfigCell() : nullptr;
  // Compared from left to right, smaller first, so values are negated where the larger should
  // lead: of two heroes with equal status, quality 5 gives -5 and stands before quality 4 with -4.
  // Chips have no level here and count as 0.
  return std::tuple(item.Type, isHero ? -static_cast<int>(item.Status) : -static_cast<int>(item.CanCompose()),
                    item.HeroConfigCell ? -item.HeroConfigCell->Quality : 0, level ? -level->Level : 0,
                    item.Category);
}

}  // namespace

class HeroBackpackCell : public ListCell<HeroBackpackCellData> {
 public:
  using Self = HeroBackpackCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane place = cell.Size(126, 128).Stack().Grow().Name("p_hero_cell");
    place.Image(BIND(_slotSelectedGO), "sp_frame_chosen").Size(126, 126).At(Edge::Middle, {0, 0});
    place.Part(BIND(_baseIcon)).Size(112, 112).At(Edge::Middle, {0, 0});
    place.Badge(BIND(_redPointGO));
  }

 private:
  void OnFeed(const HeroBackpackCellData& item) override {
    _baseIcon->FeedData(item.data);
    _baseIcon->SetClickCallback(Weakly(this, &Self::OnCellClick));
    SetVisible(_redPointGO, item.data->IsNew || item.data->CanCompose());
    SetVisible(_slotSelectedGO, item.selected);
  }
  void OnCellClick() { Item().onSelectCell(cellData().Shared<HeroBackpackCellData>()); }

  Ref<HeroIcon> _baseIcon;
  Ref<engine::SceneObject> _redPointGO;
  Ref<engine::SceneObject> _slotSelectedGO;
};

REGISTER_PART(HeroBackpackCell);
REGISTER_PART(HeroBackpackComponent);

void HeroBackpackComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row().Grow();
  Pane tabs = row.Tabs(BIND(_tabs, "p_toggle_group"), &Self::OnTabChosen).Upright().Size(136, 0);
  for (const Tab& tab : Tabs) {
    tabs.Tab(tab.name);
  }
  row.Column().Grow().List<HeroBackpackCell>(BIND(_tableView, "p_table_heroes"), 3);
}

void HeroBackpackComponent::OnFeed(const Data& data) {
  _defaultSelectType = data.defaultSelectType;
  // The old cells are kept until the new ones are built, to carry their selected flags over. Items
  // are matched by pointer, so an item that is fed as a new object starts unselected.
  const auto before = std::exchange(_cellDatas, {});
  for (const auto& item : data.items) {
    const auto same = std::ranges::find(before, item, &HeroBackpackCellData::data);
    _cellDatas.push_back(std::make_shared<HeroBackpackCellData>(HeroBackpackCellData{
        .data = item,
        .selected = same != before.end() && (*same)->selected,
        .onSelectCell = Weakly<const Cell&>(
            this, data.IsSingleSelection ? &Self::OnSelectSingle : &Self::OnSelectMultiple)}));
  }
  // Stable, so items of equal rank keep the order in which they were fed.
  std::ranges::stable_sort(_cellDatas, {}, &Rank);
  // Before the first choice _tab is -1, which is no index into Tabs, so the first feed goes
  // through the tab control and OnTabChosen. Later feeds reload the current tab in place.
  if (_tab < 0) {
    _tabs->Select(0);
  } else {
    Reload(false);
  }
}

void HeroBackpackComponent::OnTabChosen(int tab) {
  // The exchange stores the new tab and yields the old one, so choosing the current tab again
  // reloads nothing. Before anything has been fed the tab is not even stored.
  if (HasItem() && std::exchange(_tab, tab) != tab) {
    Reload(true);
  }
}

bool HeroBackpackComponent::IsInTab(const BaseHeroicItemData& item) const {
  const HeroicCategoryType category = Tabs.at(static_cast<size_t>(_tab)).category;
  // Chips are recognised by type alone. The numbered tabs demand a hero as well, so a chip of the
  // same category stays out of them.
  return category == HeroicCategoryType::All ? true
         : category == HeroicCategoryType::Chip
             ? item.Type == HeroicItemType::Chip
             : item.Type == HeroicItemType::Hero && item.Category == category;
}

void HeroBackpackComponent::Reload(bool isNewTab) {
  _filterDatas.clear();
  std::ranges::copy_if(_cellDatas, std::back_inserter(_filterDatas),
                       [this](const Cell& cell) { return IsInTab(*cell->data); });
  _tableView->clear(isNewTab);
  _tableView->SetDataList(_filterDatas);
  if (Item().IsSingleSelection) {
    SelectDefault(isNewTab);
  }
  Item().handler->CheckEmpty(_filterDatas.empty());
}

void HeroBackpackComponent::SelectDefault(bool isNewTab) {
  // The default counts for one reload only; if it were kept, each later change of tab would jump
  // back to it.
  const auto type = std::exchange(_defaultSelectType, HeroDefaultSelectType::None);
  // Without a default, a feed into the same tab finds the cell that was selected before, if it is
  // still there. A new tab finds nothing and falls through to its first cell.
  const auto wanted = std::ranges::find_if(_filterDatas, [&](const Cell& cell) {
    return type == HeroDefaultSelectType::ComposeChip   ? cell->data->CanCompose()
           : type == HeroDefaultSelectType::UpgradeHero ? cell->data == Item().defaultSelectData
                                                        : !isNewTab && cell->selected;
  });
  if (wanted != _filterDatas.end()) {
    OnSelectSingle(*wanted);
    if (type != HeroDefaultSelectType::None) {
      _tableView->SetDataVisible(*wanted);
    }
  } else {
    OnSelectSingle(_filterDatas.empty() ? nullptr : _filterDatas.front());
  }
}

void HeroBackpackComponent::DeselectAll() {
  for (const Cell& cell : _cellDatas) {
    cell->selected = false;
  }
}

void HeroBackpackComponent::OnSelectSingle(const Cell& cell) {
  DeselectAll();
  // With an empty tab there is no cell to mark, but the handler is still told, so that it can drop
  // the previous item.
  if (cell) {
    cell->selected = true;
    UpdateList();
  }
  Item().handler->OnSelectItem(cell);
}

void HeroBackpackComponent::OnSelectMultiple(const Cell& cell) {
  // The second tap of a double click would undo what the first has just toggled.
  if (engine::EventSystem::IsDoubleClick()) {
    return;
  }
  // Asked before deselecting too, not only before selecting. A refused hero leads to the offer to
  // cancel his titles; a refused chip does nothing.
  if (Item().handler->CanSelect(*cell)) {
    cell->selected = !cell->selected;
    UpdateList();
    Item().handler->OnSelectItem(cell);
  } else if (const auto hero = std::dynamic_pointer_cast<HeroicItemData>(cell->data)) {
    HeroAssignInfo post;
    // The order of the tests matters: post is looked at only once HeroIsAssigned has returned
    // true. A running cooldown ends in a toast, and the question is not asked.
    if (ModuleRefer::HeroMineModule().HeroIsAssigned(hero->HeroId(), post) && post.floorData &&
        RowTime::Until(post.floorData->skill_cd) > 0) {
      return Toast("toast_hero_mine_skill_in_cooldown");
    }
    Ask("hero_dismiss_title", "hero_dismiss_confirm").OnYes(this, [this, id = hero->HeroId()] {
      ModuleRefer::HeroModule().CancelAllTitles(id, this);
    });
  }
}

auto HeroBackpackComponent::FindShown(const std::shared_ptr<BaseHeroicItemData>& item) const -> Cell {
  const auto found = std::ranges::find(_filterDatas, item, &HeroBackpackCellData::data);
  return found == _filterDatas.end() ? nullptr : *found;
}

void HeroBackpackComponent::SelectItem(const std::shared_ptr<BaseHeroicItemData>& item) {
  if (!FindShown(item)) {
    _tabs->Select(0);  // a chip that has become a hero stands in another tab
  }
  DeselectAll();
  // Looked up afresh, since a change of tab rebuilds _filterDatas. An item that is not found there
  // either is not reported to the handler.
  if (const Cell cell = FindShown(item)) {
    cell->selected = true;
    Item().handler->OnSelectItem(cell);
    UpdateList();
    _tableView->SetDataVisible(cell);
  }
}

void HeroBackpackComponent::CancelSelectItem(const std::shared_ptr<BaseHeroicItemData>& item) {
  const auto cell = std::ranges::find(_cellDatas, item, &HeroBackpackCellData::data);  // of whatever tab
  if (cell != _cellDatas.end()) {
    (*cell)->selected = false;
    Item().handler->OnCancelSelectItem(*cell);
    UpdateList();
  }
}

void HeroBackpackComponent::SelectAll() {
  DeselectAll();  // also in the other tabs, of which the window keeps nothing
  for (const Cell& cell : _filterDatas) {
    // Assigned rather than only set, so a refused cell ends up unselected.
    cell->selected = Item().handler->CanSelect(*cell);
  }
  UpdateList();
  // The whole tab is handed over, refused cells included; the handler has to tell them apart by
  // their selected flag.
  Item().handler->OnSelectItems(_filterDatas);
}

void HeroBackpackComponent::CancelSelectAll() {
  DeselectAll();
  UpdateList();
  // Passes the cells of all tabs, not just the shown ones, because DeselectAll has cleared them
  // all.
  Item().handler->OnCancelSelectItems(_cellDatas);
}
