// The yield is that of one, times the slider's count.
#include "game/features/inventory/items/yield_component.h"

#include "game/ui/base_slider_component.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

// Multiplies the yield of one item by the slider's count and lists the products. Show stores the
// yield of one, sets up the slider and fills the list, and a slider move refills it before
// onCountChanged fires. The count is held by the slider alone, and both Count and Yield read it
// from there.
REGISTER_PART(ItemDecomposeCell);
REGISTER_PART(YieldComponent);

void ItemDecomposeCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(0, 76);
  Pane card = cell.CardRow();
  card.Part(BIND(_icon)).Size(54, 54);
  card.Text(BIND(_itemName));
  card.Text(BIND(_itemValue)).Bold().AlignRight().Fit();
}

void ItemDecomposeCell::OnFeed(const Data& yield) {
  _icon->FeedData(IconOf::Goods(yield.ItemId));
  _itemName->SetText(GoodsName::Of(yield.ItemId));
  _itemValue->SetText(AmountFormat::Whole(yield.Num));
}

void YieldComponent::Describe(WindowDescription<Self>& part) {
  Pane body = part.Column().Spacing(8);
  body.Part(BIND(_slider, "p_group_slider"));
  body.Heading(BIND(_rewardsText, "p_text_rewards"));
  body.List<ItemDecomposeCell>(BIND(_itemTable)).Size(0, 176);
}

void YieldComponent::OnBound() {
  Listen().On(_slider->valueChanged, [this] {
    ShowYield();
    onCountChanged();
  });
}

void YieldComponent::Show(const std::string& heading, Amounts yieldOfOne, int64_t count, int64_t maxCount,
                          int64_t minCount) {
  _rewardsText->SetText(heading);
  _yieldOfOne = std::move(yieldOfOne);
  // ShowYield multiplies by the slider's count, so the range and the count must be set first.
  _slider->SetupFor(0, count, minCount, maxCount);
  ShowYield();
}

int64_t YieldComponent::Count() const {
  return _slider->CurCount();
}

Amounts YieldComponent::Yield() const {
  // Working on a copy keeps the stored yield that of one. With 3 from one item, a count of 4 gives
  // 12 and a move to 5 gives 15; multiplying in place would make it 60.
  Amounts yield = _yieldOfOne;
  for (auto& [id, amount] : yield) {
    amount *= Count();
  }
  return yield;
}

void YieldComponent::ShowYield() {
  std::vector<ItemDecomposeCellData> rows;
  for (const auto& [id, amount] : Yield()) {
    rows.push_back({id, amount});
  }
  _itemTable->SetItems(rows);
}
