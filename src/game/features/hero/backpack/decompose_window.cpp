// HeroDecomposeUIMediator: breaks heroes and chips down into hero experience.
#include "data/config/hero.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/research.h"
#include "framework/ui/feed_in_place.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hero/backpack/backpack_component.h"
#include "game/features/hero/hero_links.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/ui/base_slider_component.h"

// Gathers the heroes and chips that the player picks in a backpack and, once he confirms, has them
// broken down for experience. The backpack reports each change of choice through IHeroBackpack;
// those callbacks edit _cellDatas, and UpdateList then brings the table, the buttons and the
// expected gain in line with it. A row's slider writes its count into the row's data and calls
// back to Recount, while its dismiss button asks the backpack to cancel the choice. Changes in
// heroes or goods run UpdateUI, which drops entries that are gone before it feeds anything.
struct HeroDecomposeListCellData {
  std::shared_ptr<BaseHeroicItemData> data;
  int64_t decomposeCount = 1;
  Delegate<void(const std::shared_ptr<BaseHeroicItemData>&)> onRemoveCell;
  Delegate<void()> onValueChanged;

  // The value is for one piece, so it is multiplied by the chosen count: 3 chips worth 50 each
  // give 150. It is worked out on every call and follows both the slider and the item's level.
  int64_t Experience() const { return data->DecomposeValue() * decomposeCount; }
};

using DecomposeEntry = std::shared_ptr<HeroDecomposeListCellData>;

class HeroDecomposeListCell : public ListCell<HeroDecomposeListCellData> {
 public:
  using Self = HeroDecomposeListCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeroDecomposeListCellData& entry) override;
  void OnSliderChanged(int64_t count);
  // Leaves the table alone: the callback cancels the choice in the backpack, and the entry goes
  // when the window is told of that.
  void OnDismiss() { Item().onRemoveCell(Item().data); }

  Ref<HeroIcon> _baseIcon;
  Ref<engine::Text> _textItemName;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Button> _btnDismiss;
};

REGISTER_PART(HeroDecomposeListCell);

void HeroDecomposeListCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 132).CardRow().Spacing(8);
  row.Part(BIND(_baseIcon)).Size(112, 112);
  Pane facts = row.Column();
  Pane name = facts.Row();
  name.Text(BIND(_textItemName)).Bold();
  name.IconButton(BIND(_btnDismiss, "p_btn_dismiss"), "sp_sign_minus", &Self::OnDismiss).Size(44, 44);
  facts.Part(BIND(_slider));
}

void HeroDecomposeListCell::OnFeed(const HeroDecomposeListCellData& entry) {
  _baseIcon->FeedData(entry.data);
  const auto* hero = entry.data->HeroConfigCell;
  // A hero without a config row gets an empty name; the pointer must not be read unchecked.
  _textItemName->SetText(hero ? hero->LocColorName() : "");
  const bool isChip = entry.data->Type == HeroicItemType::Chip;
  // Only chips come in amounts. A hero is broken down whole, so his row has no slider and his
  // count stays as AddItem set it.
  SetVisible(_slider, isChip);
  if (isChip) {
    // Starts from the entry's own count instead of the full amount, so feeding the row again keeps
    // what the player has set.
    _slider->Setup(entry.decomposeCount, 1, entry.data->Quantity(), 1);
    Listen().On(_slider->valueChanged, &Self::OnSliderChanged);
  }
}

void HeroDecomposeListCell::OnSliderChanged(int64_t count) {
  // The count must be stored before the callback, because Recount reads it from there.
  Item().decomposeCount = count;
  Item().onValueChanged();
}

class HeroDecomposeUIMediator : public Window<>, public IHeroBackpack {
 public:
  using Self = HeroDecomposeUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void OnSelectItem(const Cell& cell) override;
  void OnCancelSelectItem(const Cell& cell) override;
  void OnSelectItems(const std::vector<Cell>& cells) override;
  void OnCancelSelectItems(const std::vector<Cell>& cells) override;
  void CheckEmpty(bool isEmpty) override { SetVisible(_noHeroHintGO, isEmpty); }
  // Heroes who work in parliament or in the mine can't be chosen for breaking down.
  bool CanSelect(const HeroBackpackCellData& cell) override {
    return cell.data->Status == HeroicStatus::Default;
  }

 private:
  void OnOpen() override;
  void UpdateUI();
  void DropWhatIsGone();
  void AddItem(const std::shared_ptr<BaseHeroicItemData>& item);
  void RemoveItem(const std::shared_ptr<BaseHeroicItemData>& item);
  void UpdateList(bool toEnd);
  void Recount();
  void OnSelectAll();
  // Goes through the backpack so that its marks and _cellDatas are cleared together; the entries
  // leave in the cancel callbacks.
  void OnCancel() { _backpack->CancelSelectAll(); }
  void OnDismantle();
  static void ShowGain(int64_t experience);

  Ref<engine::Text> _textCurrencyValue;
  Ref<HeroBackpackComponent> _backpack;
  Ref<engine::SceneObject> _noHeroHintGO;
  Ref<TableView> _tableView;
  Ref<engine::Text> _valueGain;
  Ref<engine::Button> _btnDismantle;
  Ref<engine::Button> _btnCancel;
  // Holds an item at most once, which AddItem sees to.
  std::vector<DecomposeEntry> _cellDatas;  // in the order in which they were chosen
  // The sum over _cellDatas as of the last Recount; the question in OnDismantle quotes it.
  int64_t _exp = 0;
};

REGISTER_WINDOW(HeroDecomposeUIMediator);

void HeroDecomposeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("hero_dismantle_title");
  HeroLinks::DescribeExperience(window.Header(), BIND(_textCurrencyValue));
  window.Header().Button("hero_select_all", &Self::OnSelectAll).Name("p_btn_select_all").Size(170, 48);
  auto [left, right] = window.Columns(1, 1);
  Pane backpack = left.Stack().Grow();
  backpack.Part(BIND(_backpack)).Grow();
  backpack.Column(BIND(_noHeroHintGO))
      .Size(320, 60)
      .At(Edge::Right, {64, 0})
      .Centered()
      .Paragraph("hero_none_here");
  right.Heading("hero_dismantle_list");
  right.List<HeroDecomposeListCell>(BIND(_tableView, "p_table_chosen")).Empty("hero_dismantle_choose");
  right.CardRow().Figure("hero_dismantle_gain", BIND(_valueGain), "sp_icon_resource_hero_exp");
  Pane foot = right.Foot();
  foot.Button(BIND(_btnCancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancel);
  foot.Button(BIND(_btnDismantle, "p_btn_dismantle"), "hero_dismantle", &Self::OnDismantle);
}

void HeroDecomposeUIMediator::OnOpen() {
  UpdateUI();
  Listen().Event<HeroicEvent_HeroDatabaseChanged>(&Self::UpdateUI);
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  Listen().Event<HeroicEvent_TitleChanged>([this] { _backpack->UpdateList(); });
}

void HeroDecomposeUIMediator::UpdateUI() {
  const HeroModule& heroes = ModuleRefer::HeroModule();
  // Has to come before the list is fed, or the table and the gain would still count items that the
  // player no longer has.
  DropWhatIsGone();
  _textCurrencyValue->SetText(AmountFormat::Whole(heroes.Exp()));
  _backpack->Feed(HeroBackpackData{.items = heroes.Backpack().AllItems(), .handler = this});
  // No jump to the end here, since an event may arrive while the player is looking at another part
  // of the list.
  UpdateList(false);
}

// The test does two jobs in one pass: it lowers counts that are now too high and picks out entries
// to erase. Items are compared by pointer, so an entry stays only while the module still lists
// that very object.
void HeroDecomposeUIMediator::DropWhatIsGone() {
  const auto& items = ModuleRefer::HeroModule().Backpack().AllItems();
  std::erase_if(_cellDatas, [&items](const DecomposeEntry& entry) {
    // With 30 chips chosen and only 12 left, the count drops to 12; a count below the amount stays
    // as it is.
    entry->decomposeCount = std::min(entry->decomposeCount, entry->data->Quantity());
    return std::ranges::find(items, entry->data) == items.end();
  });
}

void HeroDecomposeUIMediator::AddItem(const std::shared_ptr<BaseHeroicItemData>& item) {
  // An item that is reported again keeps its entry, its place and the count set on its slider.
  if (std::ranges::find(_cellDatas, item, &HeroDecomposeListCellData::data) == _cellDatas.end()) {
    // A new entry starts with everything there is: a stack of 40 chips goes in as 40, an owned
    // hero as 1.
    _cellDatas.push_back(std::make_shared<HeroDecomposeListCellData>(HeroDecomposeListCellData{
        .data = item,
        .decomposeCount = item->Quantity(),
        .onRemoveCell = Weakly<const std::shared_ptr<BaseHeroicItemData>&>(
            this,
            [this](const std::shared_ptr<BaseHeroicItemData>& gone) { _backpack->CancelSelectItem(gone); }),
        .onValueChanged = Weakly(this, &Self::Recount)}));
  }
}

// An item that isn't in the list changes nothing, so callers needn't check first.
void HeroDecomposeUIMediator::RemoveItem(const std::shared_ptr<BaseHeroicItemData>& item) {
  std::erase_if(_cellDatas, [&](const DecomposeEntry& entry) { return entry->data == item; });
}

void HeroDecomposeUIMediator::OnSelectItem(const Cell& cell) {
  if (!cell) {
    return;
  }
  // The same callback serves both ways, so the cell's state decides whether the item joins or
  // leaves.
  if (cell->selected) {
    AddItem(cell->data);
  } else {
    RemoveItem(cell->data);
  }
  // Scrolls only after an addition, because the new entry stands at the end.
  UpdateList(cell->selected);
}

void HeroDecomposeUIMediator::OnCancelSelectItem(const Cell& cell) {
  RemoveItem(cell->data);
  UpdateList(false);
}

void HeroDecomposeUIMediator::OnSelectItems(const std::vector<Cell>& cells) {
  for (const Cell& cell : cells) {
    if (cell->selected) {
      AddItem(cell->data);
    }
  }
  // One update for the whole batch, not one for each cell.
  UpdateList(true);
}

void HeroDecomposeUIMediator::OnCancelSelectItems(const std::vector<Cell>& cells) {
  for (const Cell& cell : cells) {
    RemoveItem(cell->data);
  }
  UpdateList(true);
}

// To be called after _cellDatas has changed. The item is passed along as what identifies a row.
void HeroDecomposeUIMediator::UpdateList(bool toEnd) {
  FeedInPlace(*_tableView, _cellDatas, &HeroDecomposeListCellData::data);
  if (toEnd) {
    _tableView->MoveToBottom();
  }
  // With nothing chosen there is nothing to break down and nothing to cancel.
  BrimGUIUtils::ButtonEnable(*_btnDismantle, !_cellDatas.empty());
  BrimGUIUtils::ButtonEnable(*_btnCancel, !_cellDatas.empty());
  Recount();
}

// Sums from zero every time, so counts moved by a slider or lowered in DropWhatIsGone need no
// bookkeeping of their own. A hero worth 500 and 3 chips worth 20 each give 560.
void HeroDecomposeUIMediator::Recount() {
  _exp = 0;
  for (const DecomposeEntry& entry : _cellDatas) {
    _exp += entry->Experience();
  }
  _valueGain->SetText(AmountFormat::Whole(_exp));
}

void HeroDecomposeUIMediator::OnSelectAll() {
  // Without this, AddItem would keep the entries already there along with their lowered counts: a
  // stack set to 5 of 40 would stay at 5.
  _cellDatas.clear();
  _backpack->SelectAll();
}

// Sorts the entries into hero ids and chip amounts by item id, the form that HeroModule::Decompose
// takes, and sends them only after a yes.
void HeroDecomposeUIMediator::OnDismantle() {
  std::vector<int64_t> heroes;
  OrderedMap<int32_t, int64_t> chips;
  int64_t chipCount = 0;
  for (const DecomposeEntry& entry : _cellDatas) {
    if (const auto* hero = dynamic_cast<const HeroicItemData*>(entry->data.get())) {
      heroes.push_back(hero->HeroId());
    } else if (const auto* chip = dynamic_cast<const HeroicChipItemData*>(entry->data.get());
               chip && chip->ItemConfigCell) {
      chips[chip->ItemConfigCell->InternalId] = entry->decomposeCount;
      chipCount += entry->decomposeCount;
    }
  }
  // The list can hold entries and still leave both collections empty, since the loop may pass over
  // some.
  if (heroes.empty() && chips.empty()) {
    return;
  }
  // The texts fill numbered places: 0 is the experience, 1 the number of heroes, 2 the number of
  // chips.
  Ask("hero_dismantle_title", "hero_dismantle_confirm", "0", AmountFormat::Whole(_exp), "1",
      AmountFormat::Whole(std::ssize(heroes)), "2", AmountFormat::Whole(chipCount))
      .Risky()
      .OnYes(this, [this, heroes, chips, experience = _exp] {
        _backpack->CancelSelectAll();  // what he chooses from now on is for the next time
        HeroModule& module = ModuleRefer::HeroModule();
        // The gain comes from the captured number, as _exp follows the list and the choice has
        // been cancelled by now.
        module.Decompose(heroes, chips, _btnDismantle).Then(this, [experience] { ShowGain(experience); });
      });
}

void HeroDecomposeUIMediator::ShowGain(int64_t experience) {
  HudItemCollectionParameter gains;
  gains.AddResource(std::string(ResourceConstant::HERO_EXP), experience);
  gains.uiName = UINameConstant::HeroDecomposeUIMediator;
  gains.UiTarget = "p_currency_bar";
  Open<HudItemCollectionMediator>(std::move(gains));
}
