// QuickUseUIMediator: uses several of the bag's items of one kind at once.
#include "data/config/items.h"
#include "data/db/package.h"
#include "framework/ui/feed_in_place.h"
#include "game/base/economy_events.h"
#include "game/base/shop_constant.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"

// Lists the held items that share a Para1, lets the player set an amount for each and sends all
// chosen amounts in one request. The window and its cells work on the same QuickUseChoice objects:
// a slider writes `curCount` and calls `onChanged`, which updates the use button. The buttons for
// all and none write the counts from the other side and feed the table again. When the bag
// changes, the list is built anew and keeps the amounts chosen so far.
struct QuickUseChoice {
  int32_t itemInternalId = 0;
  int64_t maxCount = 0;
  int64_t curCount = 0;
  Delegate<void()> onChanged;
};

class QuickUseItemCell : public ListCell<QuickUseChoice> {
 public:
  using Self = QuickUseItemCell;

  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 124).CardRow().Grow();
    card.Part(BIND(_icon)).Size(92, 92);
    Pane choice = card.Column();
    choice.Text(BIND(_itemName)).Bold();
    choice.Part(BIND(_slider, "p_group_slider"));
  }

 private:
  void OnFeed(const QuickUseChoice& choice) override {
    const ItemlistConfigCell* item = ConfigRefer::ItemlistConfig().Find(choice.itemInternalId);
    _icon->FeedData(IconOf::Item(choice.itemInternalId));
    _itemName->SetText(item ? item->LocName() : "");
    _slider->Setup(choice.curCount, 0, choice.maxCount, 1);
    // The handler asks Item() when the slider moves instead of capturing `choice`, a reference
    // that need not outlive this call. The count has to be written before `onChanged`, because the
    // window then reads it from the shared choice.
    Listen().On(_slider->valueChanged, [this](int64_t count) {
      Item().curCount = count;
      Item().onChanged();
    });
  }

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _itemName;
  Ref<BaseSliderComponent> _slider;
};

REGISTER_PART(QuickUseItemCell);

class QuickUseUIMediator : public Window<QuickUseParameter> {
 public:
  using Self = QuickUseUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ListItems();
  void Choose(bool isAll);
  void ShowChoices(bool isAll);
  void UpdateUseButton();
  void OnAllClick() { Choose(true); }
  void OnResetClick() { Choose(false); }
  void OnUseClick();
  void OnGoToStoreClick();

  Ref<TableView> _itemTable;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::Button> _allBtn;
  Ref<engine::Button> _resetBtn;
  Ref<engine::Button> _useBtn;

  // Shared with the cells, so a count set by a slider is seen here without copying it back.
  std::vector<std::shared_ptr<QuickUseChoice>> _choices;
};

REGISTER_WINDOW(QuickUseUIMediator);

void QuickUseUIMediator::Describe(WindowDescription<Self>& window) {
  // Popups lead here, too: a dialog would close them.
  window.Popup("id_uppercase_use_items").Size(800, 600).Sample([] {
    return QuickUseParameter{.resType = "resource_lord_exp", .isEmptyShowGoToStore = true};
  });
  window.List<QuickUseItemCell>(BIND(_itemTable)).Empty("quick_use_no_items");
  Pane foot = window.Foot();
  foot.Button(BIND(_gotoBtn, "p_btn_store"), "id_uppercase_go_to_shop", &Self::OnGoToStoreClick).Green();
  foot.Button(BIND(_allBtn, "p_btn_all"), "id_uppercase_all", &Self::OnAllClick);
  foot.Button(BIND(_resetBtn, "p_btn_reset"), "id_uppercase_reset", &Self::OnResetClick);
  foot.Button(BIND(_useBtn, "p_btn_use"), "id_uppercase_use", &Self::OnUseClick);
}

// Listens before the first listing; later changes of the goods run the same ListItems().
void QuickUseUIMediator::OnOpen() {
  Listen().Event<GoodsChangedEvent>(&Self::ListItems);
  ListItems();
}

/// What is chosen of an item stays chosen.
void QuickUseUIMediator::ListItems() {
  const auto before = std::move(_choices);
  // A moved-from vector has no guaranteed content, so it is emptied before it is filled again.
  _choices.clear();
  for (const auto& held : DBRefer::PackageDatabase().GetItemListByPara1(Given().resType)) {
    const auto same = std::ranges::find(before, held->i_item, &QuickUseChoice::itemInternalId);
    // An amount can't exceed what is still held: with 5 chosen and 3 left, 3 stay chosen. An item
    // new to the bag starts at 0, and one that is gone drops out.
    const int64_t chosen = same == before.end() ? 0 : std::min((*same)->curCount, held->quantity);
    _choices.push_back(std::make_shared<QuickUseChoice>(
        QuickUseChoice{held->i_item, held->quantity, chosen, To<&Self::UpdateUseButton>(this)}));
  }
  SetVisible(_gotoBtn, _choices.empty() && Given().isEmptyShowGoToStore);
  SetVisible(_useBtn, !_choices.empty());
  // One chosen item is enough to offer the reset button in place of the one for all.
  ShowChoices(std::ranges::any_of(_choices, [](const auto& choice) { return choice->curCount > 0; }));
}

void QuickUseUIMediator::Choose(bool isAll) {
  for (const auto& choice : _choices) {
    choice->curCount = isAll ? choice->maxCount : 0;
  }
  ShowChoices(isAll);
}

// Swaps the two buttons, feeds the changed counts to the cells and then updates the use button. A
// slider's move calls only UpdateUseButton(), so it leaves this pair of buttons as it was.
void QuickUseUIMediator::ShowChoices(bool isAll) {
  SetVisible(_allBtn, !isAll && !_choices.empty());
  SetVisible(_resetBtn, isAll);
  FeedInPlace(*_itemTable, _choices, &QuickUseChoice::itemInternalId);
  UpdateUseButton();
}

void QuickUseUIMediator::UpdateUseButton() {
  BrimGUIUtils::ButtonEnable(
      *_useBtn, std::ranges::any_of(_choices, [](const auto& choice) { return choice->curCount > 0; }));
}

void QuickUseUIMediator::OnUseClick() {
  Json items = Json::Object();
  for (const auto& choice : _choices) {
    // Items left at 0 are not sent. With 3 of item 101 and 0 of item 102, the object holds just
    // "101": 3.
    if (choice->curCount > 0) {
      items.Set(std::to_string(choice->itemInternalId), choice->curCount);
    }
  }
  SendRequest(ItemUseMultiItemsParameter(std::move(items)), Lockable::Screen())
      .Then(this, &Self::CloseSelf)
      .Else(this, &Self::CloseSelf);
}

void QuickUseUIMediator::OnGoToStoreClick() {
  CloseSelf();
  Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP});
}
