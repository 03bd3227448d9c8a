// BeastDungeonBackpackUIMediator: what the squad carries, with a tip beside the chosen item; and the tip of
// an item that it wears.
#include "data/config/dungeon_monster.h"
#include "framework/core/n_logger.h"
#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/features/dungeon_run/backpack/item_tips.h"
#include "game/features/dungeon_run/parameters.h"

// Shows a dungeon backpack on two tab pages beside one tip view, and has a second window for a
// single tip. Lists are read again from the given backpack on each change. A click goes from the
// cell through its delegate to SelectItem, which opens the tip and then marks the entry. The mark
// is one shared key that the cells of both tables compare with their own, so a new mark means
// feeding the tables again. The tip's closing callback leads the other way and clears it.
struct BackpackCellData {
  BackpackEntry entry;
  /// The chosen entry's key is kept here for all cells.
  std::shared_ptr<int64_t> chosen;
  Delegate<void(const BackpackEntry&)> onSelect;
};

class BeastDungeonBackpackCell : public ListCell<BackpackCellData> {
 public:
  using Self = BeastDungeonBackpackCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BackpackCellData& data) override;
  // The item is asked for at the click, not kept from the feeding, so a cell that was fed another
  // entry since then reports that one.
  void OnClick() { Item().onSelect(Item().entry); }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _selectGO;
};

class BeastDungeonBackpackUIMediator : public Window<BeastDungeonBackpackParameter> {
 public:
  using Self = BeastDungeonBackpackUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The values follow the order in which Describe adds the pages, since the selected tab is read
  // as a Page; move them together.
  enum class Page { Equip, Reward };

  void OnOpen(const BeastDungeonBackpackParameter& given) override;
  void OnClose() override;
  void OnDataToggled(int);
  void OnBackpackChanged();
  void OnUseItemSkill() { CloseSelf(); }
  void ShowTabPage();
  void UpdateEquipUI(const BeastDungeonBackpack& backpack);
  void UpdateRewardUI(const BeastDungeonBackpack& backpack);
  void ListItems(const Ref<TableView>& table, const std::vector<BackpackEntry>& items);
  void SelectFirst();
  void SelectItem(const BackpackEntry& entry);
  void MarkChosen(int64_t key);

  Ref<TabPages> _tabs;
  Ref<TableView> _itemTable1;
  Ref<engine::Text> _textDiscription1;
  Ref<TableView> _itemTable2;
  Ref<engine::Text> _textDiscription2;
  Ref<engine::Text> _valuePoints;
  Ref<BeastDungeonBackpackTipViewComponent> _tipView;
  // The key of the marked entry, 0 for none, so no real entry may have the key 0. The cells hold
  // this same pointer: write through it and do not replace it.
  std::shared_ptr<int64_t> _chosen = std::make_shared<int64_t>(0);
};

class BeastDungeonBackpackTipUIMediator : public Window<BeastDungeonBackpackTipParameter> {
 public:
  using Self = BeastDungeonBackpackTipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonBackpackTipParameter& given) override;
  void OnClose() override;
  void Layout(const Ref<engine::Transform>& target);

  Ref<BeastDungeonBackpackTipViewComponent> _contentRoot;
};

namespace {

/// The tips of items that nobody holds.
class SampleTips : public IBeastDungeonItemTip {
 public:
  BeastDungeonBackpackTipPair GetTipData(int64_t) const override { return {}; }
  BeastDungeonBackpackTipPair GetTipData(int32_t id) const override {
    const auto* item = ConfigRefer::DungeonItemConfig().Find(id);
    return {.currentData = std::make_shared<BeastDungeonBackpackTipData>(item->CreateTipData())};
  }
};

}  // namespace

REGISTER_PART(BeastDungeonBackpackCell);
REGISTER_WINDOW(BeastDungeonBackpackUIMediator);
REGISTER_WINDOW(BeastDungeonBackpackTipUIMediator);

void BeastDungeonBackpackCell::Describe(WindowDescription<Self>& cell) {
  Pane stack = cell.Size(116, 118).Stack().Grow();  // the tag of what is new stands out of its icon
  stack.Stack().Size(106, 106).At(Edge::Middle).Cover(BIND(_selectGO, "p_selected"), "sp_frame_chosen");
  stack.Part(BIND(_baseIcon, "p_item_avatar")).Size(102, 102).At(Edge::Middle);
}

void BeastDungeonBackpackCell::OnFeed(const BackpackCellData& data) {
  SetVisible(_selectGO, *data.chosen == data.entry->Key());
  data.entry->ItemIconData()->SetIcon(*_baseIcon, Weakly(this, &Self::OnClick));
}

void BeastDungeonBackpackUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_backpack").Size(1220, 620).Sample([] {
    auto backpack = std::make_shared<BeastDungeonBackpack>(0);
    backpack->Initialize();
    for (int64_t key = 0; const char* item : {"dungeon_claws_iron", "dungeon_hide_thick",
                                              "item_dungeon_hp_potion", "item_dungeon_powder"}) {
      const auto row = std::make_shared<DungeonPackageDatabaseCell>();
      // Keys start at 1 because 0 means that nothing is chosen. The quantity repeats the key, so
      // the third item, the potion, has key 3 and 3 pieces.
      row->item_id = ++key;
      row->i_item = ConfigRefer::DungeonItemConfig().s2i(item);
      row->quantity = key;
      backpack->EquipData().AddItem(row);
    }
    return BeastDungeonBackpackParameter{backpack, 120};
  });
  window.Header().Amount("sp_icon_resource_dungeon_coin", BIND(_valuePoints, "p_value_points"));
  auto [left, right] = window.Columns(7, 8);
  Pane tabs = left.Tabs(BIND(_tabs), &Self::OnDataToggled);
  Pane equipment = tabs.Page("dungeon_equipment_title");
  equipment.List<BeastDungeonBackpackCell>(BIND(_itemTable1, "p_item_table_1"), 4)
      .Empty("dungeon_backpack_empty");
  equipment.Text(BIND(_textDiscription1, "p_text_discription_1")).Small().Centered();
  Pane rewards = tabs.Page("dungeon_rewards_title");
  rewards.List<BeastDungeonBackpackCell>(BIND(_itemTable2, "p_item_table_2"), 4)
      .Empty("dungeon_rewards_no_loot_tip");
  rewards.Text(BIND(_textDiscription2, "p_text_discription_2")).Small().Centered();
  Pane stage = right.Stage().Grow();
  stage.Image("sp_icon_dungeon_backpack").Size(180, 180).At(Edge::Middle);
  stage.Part(BIND(_tipView, "p_tip_view")).At(Edge::Middle);
}

void BeastDungeonBackpackUIMediator::OnOpen(const BeastDungeonBackpackParameter& given) {
  Listen().Event(EventConstant::BEAST_DUNGEON_BACKPACK_CHANGED, &Self::OnBackpackChanged);
  Listen().Event(EventConstant::BEAST_DUNGEON_EQUIP_CHANGED, &Self::OnBackpackChanged);
  Listen().Event<BeastDungeonBackpackUseItemEvent>(&Self::OnBackpackChanged);
  Listen().Event<DungeonSkillUse>(&Self::OnUseItemSkill);
  // A fight ends with the hit points that it counts itself: a potion drunk meanwhile would be lost.
  Listen().Event(EventConstant::BEAST_DUNGEON_BATTLE_START, [this] { CloseSelf(); });
  _valuePoints->SetText(AmountFormat::Whole(given.score));
  // The first page is filled in the same way as after a change of tabs; the argument is not read,
  // as the page comes from _tabs.
  OnDataToggled(0);
}

// Leaves the choice as it is, unlike OnDataToggled: the mark is a key, so new cells made for the
// same entries find it again.
void BeastDungeonBackpackUIMediator::OnBackpackChanged() {
  _tipView->Refresh();
  ShowTabPage();
}

void BeastDungeonBackpackUIMediator::OnDataToggled(int) {
  // Closing comes first because its callback sets the mark back to 0, and SelectItem ignores an
  // entry that still counts as chosen.
  _tipView->Close();
  ShowTabPage();
  SelectFirst();
}

void BeastDungeonBackpackUIMediator::OnClose() {
  // The count of new items is cleared at the end, so it stands while the window is open. The
  // module's present backpack is the one cleared, and by now there may be none.
  if (const auto& backpack = ModuleRefer::BeastDungeonModule().Backpack()) {
    backpack->EquipData().ClearNewItems();
  }
  _tipView->Close();
}

void BeastDungeonBackpackUIMediator::ShowTabPage() {
  const auto& backpack = Given().data;
  if (!backpack) {
    NLogger::Error("BDBP _para.backpack is null.");
  } else if (_tabs->Selected<Page>() == Page::Equip) {
    UpdateEquipUI(*backpack);
  } else {
    UpdateRewardUI(*backpack);
  }
}

void BeastDungeonBackpackUIMediator::UpdateEquipUI(const BeastDungeonBackpack& backpack) {
  ListItems(_itemTable1, backpack.EquipItems());
  _textDiscription1->SetText(Utils::I18N("dungeon_equipment_expire_tip"));
}

void BeastDungeonBackpackUIMediator::UpdateRewardUI(const BeastDungeonBackpack& backpack) {
  ListItems(_itemTable2, backpack.RewardItems());
  _textDiscription2->SetText(
      Utils::I18N("dungeon_rewards_complete_tip", "0", BeastDungeonBackpack::TakeawayMax()));
}

void BeastDungeonBackpackUIMediator::ListItems(const Ref<TableView>& table,
                                               const std::vector<BackpackEntry>& items) {
  std::vector<BackpackCellData> cells;
  for (const BackpackEntry& entry : items) {
    // The cells share _chosen, so a new mark needs no new items, only the update in MarkChosen.
    // The weak delegate keeps a cell from calling a window that is gone.
    cells.push_back({entry, _chosen, Weakly<const BackpackEntry&>(this, &Self::SelectItem)});
  }
  table->SetItems(cells);
}

/// So that the page tells of something from the start.
void BeastDungeonBackpackUIMediator::SelectFirst() {
  if (const auto& backpack = Given().data) {
    // This is a copy of the vector, so its first entry stays put even if the backpack changes its
    // own list while the tip opens.
    const auto items =
        _tabs->Selected<Page>() == Page::Equip ? backpack->EquipItems() : backpack->RewardItems();
    if (!items.empty()) {
      SelectItem(items.front());
    }
  }
}

void BeastDungeonBackpackUIMediator::SelectItem(const BackpackEntry& entry) {
  if (*_chosen == entry->Key()) {
    return;
  }
  // The reference may point into the data of the clicked cell, which MarkChosen causes to be fed
  // again. The copy keeps the entry alive until this method ends.
  const BackpackEntry held = entry;
  if (_tipView->Show({.handler = held->BackpackData(),
                      .key = held->Key(),
                      .id = held->Id(),
                      .onClose = Weakly(this, [this] { MarkChosen(0); })})) {
    // Marked after Show, and only if that succeeded: should an earlier tip report its closing
    // during Show, its MarkChosen(0) comes first and cannot wipe out the new mark.
    MarkChosen(held->Key());
  }
}

void BeastDungeonBackpackUIMediator::MarkChosen(int64_t key) {
  *_chosen = key;
  // Going from key 3 to key 5 changes two cells, the one that loses its frame and the one that
  // gains it; nothing records where they sit, so both tables are updated whole.
  _itemTable1->UpdateAllData(true);
  _itemTable2->UpdateAllData(true);
}

void BeastDungeonBackpackTipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Tip).Plain().Sample([] {
    return BeastDungeonBackpackTipParameter{
        .id = ConfigRefer::DungeonItemConfig().Find("dungeon_claws_iron")->InternalId,
        .handler = std::make_shared<SampleTips>()};
  });
  window.Part(BIND(_contentRoot, "p_content_root")).At(Edge::Middle);
}

void BeastDungeonBackpackTipUIMediator::OnOpen(const BeastDungeonBackpackTipParameter& given) {
  const bool isShown = _contentRoot->Show(
      {.handler = given.handler, .key = given.key, .id = given.id, .onClose = Weakly(this, [this] {
                                                                     // Tip and window close together: the tip's own
                                                                     // closing ends the window, and OnClose closes the
                                                                     // tip when the window goes first.
                                                                     CloseSelf();
                                                                   })});
  if (isShown) {
    Layout(given.target);
  }
}

void BeastDungeonBackpackTipUIMediator::OnClose() {
  _contentRoot->Close();
  if (Given().onClose) {
    Given().onClose();
  }
}

/// Above the target and to the right: the slots lie at the lower left of the screen.
void BeastDungeonBackpackTipUIMediator::Layout(const Ref<engine::Transform>& target) {
  // A missing target, or one without a rectangle, leaves the tip in the middle where Describe put
  // it.
  if (const auto* slot = target ? engine::RectOf(target->Object()) : nullptr) {
    const engine::Rect area = slot->GetRect();
    // With the pivot at its lower left corner the tip extends up and to the right from the point
    // set next.
    engine::RectOf(_contentRoot->Object())->SetPivot({0, 0});
    // For a slot with x and y of -40 and a height of 80 the point is (-40, 56): the top edge lies
    // at 40, and the factor 1.2 leaves a gap of 16. The point is local to the slot, hence ToWorld.
    _contentRoot->Place().SetPosition(slot->ToWorld({area.x, area.y + 1.2f * area.height, 0}));
  }
}
