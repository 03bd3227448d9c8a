// HeroHandbookUIMediator: every kind of hero. HeroHandbookDetailUIMediator: one of them, at his first and
// last level.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_benefits.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/features/hero/parts/hero_positions.h"
#include "game/features/hero/parts/hero_preview.h"

// Lists the kinds of heroes in a grid and shows a chosen one in a second window that can page
// through the others. The first window gives each entry its index and a callback; a tap on the
// icon runs it and opens the detail window with that index and the whole list. There, opening and
// both arrow buttons go through ShowEntry, which sets the index and feeds the preview and the
// panel of benefits and positions from the same entry.
class HeroHandbookCell : public ListCell<HeroHandbookCellData> {
 public:
  using Self = HeroHandbookCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane column = cell.Size(160, 170).Column().Centered().Name("p_hero_cell").Spacing(2);
    column.Part(BIND(_heroIcon)).Size(124, 124);
    column.Text(BIND(_textName)).Bold();
  }

 private:
  void OnFeed(const HeroHandbookCellData& entry) override {
    _heroIcon->FeedData(DataObject::Of(entry));
    // The icon takes the tap on behalf of the cell.
    _heroIcon->SetClickCallback(Weakly(this, &Self::OnClickCell));
    _textName->SetText(entry.data->HeroConfigCell ? entry.data->HeroConfigCell->LocName() : "");
  }
  void OnClickCell() {
    // Cells that were fed without a callback ignore the tap.
    if (Item().onSelectCell) {
      Item().onSelectCell(Item());
    }
  }

  Ref<HeroIcon> _heroIcon;
  Ref<engine::Text> _textName;
};

REGISTER_PART(HeroHandbookCell);

class HeroHandbookUIMediator : public Window<> {
 public:
  using Self = HeroHandbookUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_hero_handbook");
    window.List<HeroHandbookCell>(BIND(_tableView), 7);
    window.Text("hero_handbook_missing_tip").Centered();
  }

 private:
  void OnOpen() override;

  Ref<TableView> _tableView;
  std::vector<HeroHandbookCellData> _dataList;
};

REGISTER_WINDOW(HeroHandbookUIMediator);

void HeroHandbookUIMediator::OnOpen() {
  // Indices are taken from the size of the list, so it has to start empty.
  _dataList.clear();
  for (const auto& entry : ModuleRefer::HeroModule().HandbookItems()) {
    // The size is read before the entry is added: the first gets 0, the second 1, and each index
    // matches the entry's place in the list.
    _dataList.push_back(
        {entry, static_cast<int32_t>(_dataList.size()),
         Weakly<const HeroHandbookCellData&>(this, [this](const HeroHandbookCellData& chosen) {
           // The list is read at the time of the tap, when it is complete; during the loop it
           // would hold only the entries so far.
           Open<HeroHandbookDetailUIMediator>({.index = chosen.index, .dataList = _dataList});
         })});
  }
  _tableView->SetItems(_dataList);
}

// The panel beside the figure: the benefits of a hero at his first and last level, and his
// positions.
class HeroHandbookDetailComponent : public Part<HeroicHandbookItemData> {
 public:
  using Self = HeroHandbookDetailComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const HeroicHandbookItemData& entry) override;

  Ref<CompareBenefitListComponent> _benefitsComponent;
  Ref<HeroPositionsComponent> _positions;
};

REGISTER_PART(HeroHandbookDetailComponent);

void HeroHandbookDetailComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Column().On("sp_hero_panel").Light().Grow();
  Pane facts = card.Scroll().On("sp_hero_clear");
  facts.Heading("hero_handbook_benefits");
  facts.Part(BIND(_benefitsComponent));
  facts.Line();
  facts.Part(BIND(_positions));
}

void HeroHandbookDetailComponent::OnFeed(const HeroicHandbookItemData& entry) {
  CompareBenefitListData benefits{.color1 = ColorConstant::TEXT_GREEN, .color2 = ColorConstant::TEXT_WHITE};
  // A comparison needs both ends, so if either row is missing, both sides stay empty.
  if (entry.MinMainConfigCell && entry.MaxMainConfigCell) {
    benefits.data1 = entry.MinMainConfigCell->Benefits;
    benefits.data2 = entry.MaxMainConfigCell->Benefits;
  }
  // Fed even when empty, so that paging on doesn't leave the benefits of the entry before.
  _benefitsComponent->FeedData(DataObject::Of(std::move(benefits)));
  // Positions are read from the hero's row; without one the part hides and isn't fed.
  SetVisible(_positions, entry.HeroConfigCell != nullptr);
  if (entry.HeroConfigCell) {
    _positions->Feed(entry.HeroConfigCell);
  }
}

class HeroHandbookDetailUIMediator : public Window<HeroHandbookDetailParameter> {
 public:
  using Self = HeroHandbookDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeroHandbookDetailParameter& given) override { ShowEntry(given.index); }
  void OnClose() override { _previewComponent->Release(); }
  void ShowEntry(int32_t index);
  // Neither button checks for the ends of the list, because ShowEntry brings the index back into
  // range.
  void OnClick_btn_last() { ShowEntry(_index - 1); }
  void OnClick_btn_next() { ShowEntry(_index + 1); }

  Ref<HeroPreviewComponent> _previewComponent;
  Ref<HeroHandbookDetailComponent> _detailComponent;
  Ref<engine::Button> _btnLast;
  Ref<engine::Button> _btnNext;
  // A place in the given list, changed only by ShowEntry.
  int32_t _index = 0;
};

REGISTER_WINDOW(HeroHandbookDetailUIMediator);

void HeroHandbookDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_hero_handbook").Sample(&HeroSamples::Handbook);
  auto [left, right] = window.Columns(1, 1);
  Pane stage = left.Stack().Grow();
  stage.Part(BIND(_previewComponent)).Grow();
  stage.IconButton(BIND(_btnLast, "p_btn_last"), "sp_sign_left", &Self::OnClick_btn_last)
      .Size(60, 60)
      .At(Edge::Left);
  stage.IconButton(BIND(_btnNext, "p_btn_next"), "sp_sign_right", &Self::OnClick_btn_next)
      .Size(60, 60)
      .At(Edge::Right);
  right.Part(BIND(_detailComponent)).Grow();
}

// Expects any index and shows the nearest entry that exists.
void HeroHandbookDetailUIMediator::ShowEntry(int32_t index) {
  const auto& entries = Given().dataList;
  // Must come before the clamp: an empty list would make last -1, and std::clamp is undefined when
  // the upper bound is below the lower.
  if (entries.empty()) {
    return;
  }
  const int32_t last = static_cast<int32_t>(entries.size()) - 1;
  // With 12 entries last is 11, so 12 becomes 11 and -1 becomes 0.
  _index = std::clamp(index, 0, last);
  const auto& entry = entries[static_cast<size_t>(_index)].data;
  _previewComponent->FeedData(entry);
  _detailComponent->FeedData(entry);
  // An arrow hides where there is nothing further that way; a list of one entry hides both.
  SetVisible(_btnLast, _index > 0);
  SetVisible(_btnNext, _index < last);
}
