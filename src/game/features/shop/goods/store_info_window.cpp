// StoreInfoMediator: how many of a kind of goods a player may buy, tier by tier.
#include "data/config/shop.h"
#include "game/base/module_refer.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/shop/goods/store_groups.h"
#include "game/features/shop/goods/store_module.h"
#include "game/ui/kit.h"

// Shows a table of how many goods may be bought at each level, with the player's own tier marked.
// StoreInfoMediator::OnOpen turns the tiers it is given into rows, lets the shop's group word each
// level, and hands the rows to the list, which shows each in a StoreInfoCell. The opener supplies
// the title, the tiers and the index to mark; OnOpen works out none of these itself.
struct StoreInfoRow {
  enum class Status { Odd = 0, Even = 1, Highlight = 2 };
  Status status = Status::Odd;
  std::string levelText;
  int64_t quantity = 0;
};

class StoreInfoCell : public Part<StoreInfoRow> {
 public:
  using Self = StoreInfoCell;
  // The two shares split a row 6 to 4. The window's headings use the same constants, which keeps
  // them above their columns.
  static constexpr float LevelShare = 6;
  static constexpr float AmountShare = 4;

  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 52).Row().Grow().Centered();
    // All three stripes cover the same row, and OnFeed leaves just the one visible that matches
    // the status.
    row.Cover(BIND(_zebraStripe0), "sp_card");
    row.Cover(BIND(_zebraStripe1), "sp_inset");
    row.Cover(BIND(_zebraStripeCurrent, "p_current"), "sp_card_on");
    row.Text(BIND(_valueLevel)).Share(LevelShare);
    row.Text(BIND(_valueAmount)).Share(AmountShare).Bold();
  }

 private:
  void OnFeed(const StoreInfoRow& row) override {
    SetVisible(_zebraStripe0, row.status == StoreInfoRow::Status::Odd);
    SetVisible(_zebraStripe1, row.status == StoreInfoRow::Status::Even);
    SetVisible(_zebraStripeCurrent, row.status == StoreInfoRow::Status::Highlight);
    _valueLevel->SetText(row.levelText);
    _valueAmount->SetText(AmountFormat::Whole(row.quantity));
  }

  Ref<engine::SceneObject> _zebraStripe0;
  Ref<engine::SceneObject> _zebraStripe1;
  Ref<engine::SceneObject> _zebraStripeCurrent;
  Ref<engine::Text> _valueLevel;
  Ref<engine::Text> _valueAmount;
};

REGISTER_PART(StoreInfoCell);

class StoreInfoMediator : public Window<StoreInfoParameter> {
 public:
  using Self = StoreInfoMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const StoreInfoParameter& given) override;

  Ref<engine::Text> _popupTitleText;
  Ref<engine::Text> _textLevel;
  Ref<PartList> _rows;
};

REGISTER_WINDOW(StoreInfoMediator);

void StoreInfoMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_popupTitleText)).Sample([] {
    const ShopLinkConfigCell* link = ConfigRefer::ShopLinkConfig().Find("shop_daily_speedup");
    // The 1 marks the second tier, since the index counts from 0.
    return StoreInfoParameter{Utils::I18N("id_uppercase_purchase_limit"), Utils::I18N("id_stronghold_level"),
                              ModuleRefer::StoreModule().GetAllCells(link->InternalId), 1, link->Group};
  });
  Pane heads = window.Row().Centered().Bold();
  heads.Text(BIND(_textLevel)).Share(StoreInfoCell::LevelShare);
  heads.Text("id_purchasable_amount").Share(StoreInfoCell::AmountShare);
  window.Repeat<StoreInfoCell>(BIND(_rows));
}

void StoreInfoMediator::OnOpen(const StoreInfoParameter& given) {
  using Status = StoreInfoRow::Status;
  _popupTitleText->SetText(given.title);
  _textLevel->SetText(given.levelText);
  // The group is needed to word the levels. Without one, the title and the heading are filled but
  // the list gets no rows.
  const IStoreGroup* group = StoreGroupUtils::GetStoreGroup(given.storeGroup);
  if (group == nullptr) {
    return;
  }
  std::vector<StoreInfoRow> rows;
  for (const ShopMainConfigCell* tier : given.datalist) {
    // The size before the push is this tier's index, counted from 0 like given.current.
    const auto index = static_cast<int32_t>(rows.size());
    // Rows alternate by index: index 0 gives the value 0, Status::Odd, as it is the first row, and
    // index 1 gives Even. With a current of 2 the third row is highlighted and the fourth is Even
    // again, as 3 % 2 is 1. A current of -1, for a player below the first tier, matches no row.
    rows.push_back({index == given.current ? Status::Highlight : static_cast<Status>(index % 2),
                    group->GetLimitPropertyLevelText(tier->MinBuyLevel), tier->Value});
  }
  _rows->SetItems(rows);
}
