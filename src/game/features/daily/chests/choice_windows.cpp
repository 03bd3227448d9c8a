// ChooseChestSelectUIMediator: picks what a choice chest is to become; ChooseChestRewardUIMediator: what came
// out.
#include "data/config/lottery.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/chests/choose_module.h"
#include "game/features/daily/chests/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"

// Feeds two windows from one kind of list cell: one to choose what a chest becomes, one to show
// what came out. In the first, a tap goes from the cell through item_callback to OnItemSelected,
// which changes a private copy of the picks and has Refresh build the list again. The confirm
// button writes that copy to ChooseModule, if the number of picks is exactly right, and raises the
// event that tells the altar. The second window gives its cells no callback, so they cannot be
// picked.
struct ChooseGoodsData {
  const ChooseChestMainConfigCell* cell = nullptr;  // null for what has been received
  int32_t item_id = 0;
  int64_t item_count = 0;
  bool isPicked = false;
  Delegate<void(const ChooseChestMainConfigCell& cell)> item_callback;
};

// Knows nothing of the window it is in. Whether it can be picked depends on the callback it is
// fed.
class ChooseGoodsItem : public ListCell<ChooseGoodsData> {
 public:
  using Self = ChooseGoodsItem;
  static void Describe(WindowDescription<Self>& cell) { DescribeFace(cell.Size(132, 146), 86); }

 protected:
  // Shared by both kinds of cell, which differ only in the sizes they pass.
  static void DescribeFace(Pane cell, float iconSize);

 private:
  void OnFeed(const ChooseGoodsData& data) override;
  void OnIconClick();

  Ref<BaseIcon> baseicon;
  Ref<engine::SceneObject> select_state;
};

/// What has come out of the chests: larger, since there are only a few.
class ReceivedGoodsItem : public ChooseGoodsItem {
 public:
  using Self = ReceivedGoodsItem;
  static void Describe(WindowDescription<Self>& cell) { DescribeFace(cell.Size(168, 176), 104); }
};

class ChooseChestSelectUIMediator : public Window<ChooseChestSelectParameter> {
 public:
  using Self = ChooseChestSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ChooseChestSelectParameter& given) override;
  void Refresh();
  void OnItemSelected(const ChooseChestMainConfigCell& reward);
  void OnClearButtonCallBack();
  void OnConfirmCallBack();

  Ref<engine::Text> select_tips;
  Ref<engine::Text> select_text_value;
  Ref<engine::Button> clear_button;
  Ref<engine::Button> confirm_button;
  Ref<TableView> content_table_view;

  // Set once in OnOpen. The other methods read it without a test, which holds because an unknown
  // group closes the window there.
  const ChooseChestGroupConfigCell* _group = nullptr;
  ChooseModule::Picks _picks;  // become the chest's with the confirm button
};

class ChooseChestRewardUIMediator : public Window<ChooseChestRewardParameter> {
 public:
  using Self = ChooseChestRewardUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ChooseChestRewardParameter& given) override;
  void OnExitButtonCallBack();

  Ref<TableView> table_view;
  Ref<engine::Button> confirm_button;
};

REGISTER_PART(ChooseGoodsItem);
REGISTER_PART(ReceivedGoodsItem);
REGISTER_WINDOW(ChooseChestSelectUIMediator);
REGISTER_WINDOW(ChooseChestRewardUIMediator);

void ChooseGoodsItem::DescribeFace(Pane cell, float iconSize) {
  Pane face = cell.Stack().Name("p_btn_item").Grow().OnClick(&Self::OnIconClick);
  // The frame is 14 larger than the icon, and the icon sits 7 lower: an icon of 86 gets a frame of
  // 100 with a margin of 7 on each side.
  face.Image(BIND(select_state, "p_selected"), "sp_frame_chosen")
      .Size(iconSize + 14, iconSize + 14)
      .At(Edge::Top, {0, 0});
  face.Part(BIND(baseicon, "p_item_avatar")).Size(iconSize, iconSize).At(Edge::Top, {0, 7});
}

void ChooseGoodsItem::OnFeed(const ChooseGoodsData& data) {
  const auto icon = IconOf::Named(IconOf::Item(data.item_id, data.item_count));
  // A cell that can be picked gives up the icon's tip; the received goods keep the icon's default.
  if (data.item_callback) {
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
  }
  baseicon->FeedData(icon);
  SetVisible(select_state, data.isPicked);
}

void ChooseGoodsItem::OnIconClick() {
  // The callback also guards the row: received goods have a null cell, but they have no callback
  // either, so the dereference is not reached for them.
  if (Item().item_callback) {
    Item().item_callback(*Item().cell);
  }
}

void ChooseChestSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_conversion_target").Size(800, 640).Sample([] {
    return ChooseChestSelectParameter{ConfigRefer::ChooseChestGroupConfig().s2i("choice_wishes")};
  });
  window.Paragraph(BIND(select_tips, "p_text_discription")).Centered();
  window.Card().Grow().List<ChooseGoodsItem>(BIND(content_table_view, "p_item_table"), 5);
  window.Row().Centered().Bold().Text(BIND(select_text_value, "p_value_selected"));
  Pane foot = window.Foot();
  foot.Button(BIND(clear_button, "p_btn_clear"), "id_uppercase_clear", &Self::OnClearButtonCallBack).Red();
  foot.Button(BIND(confirm_button, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmCallBack);
}

void ChooseChestSelectUIMediator::OnOpen(const ChooseChestSelectParameter& given) {
  _group = ConfigRefer::ChooseChestGroupConfig().Find(given.group_id);
  if (_group == nullptr) {
    CloseSelf();
    return;
  }
  // A copy, so closing the window without confirming leaves the altar's picks as they were.
  _picks = ModuleRefer::ChooseModule().SelectedList();
  select_tips->SetText(Utils::I18N("convert_select_target_description", "0", _group->RewardsQuantity));
  Refresh();
}

// Derives the list, both buttons and the counter from _picks and the group, so it has to follow
// each change of _picks.
void ChooseChestSelectUIMediator::Refresh() {
  std::vector<ChooseGoodsData> goods;
  for (const auto* reward : ConfigRefer::ChooseChestMainConfig().GetChooseCellByGoup(_group->InternalId)) {
    // A pick is recognised by the address of its config row and not by its item number. Two rows
    // with the same item therefore stay separate choices, and _picks must hold pointers from the
    // config table.
    goods.push_back({.cell = reward,
                     .item_id = reward->Item,
                     .item_count = reward->Quantity,
                     .isPicked = std::ranges::count(_picks, reward) > 0,
                     .item_callback = To<&Self::OnItemSelected>(this)});
  }
  content_table_view->SetItems(goods);
  const auto count = static_cast<int32_t>(_picks.size());
  // Clearing is disabled with nothing to clear, whereas confirming stays possible to tap and is
  // merely greyed.
  BrimGUIUtils::ButtonEnable(*clear_button, count > 0);
  SetGray(confirm_button, count != _group->ChooseQuantity);  // a tap says what is missing
  // With three to choose, two picks show red and three show green.
  select_text_value->SetText(BrimGUIUtils::GetColoredText(
      count == _group->ChooseQuantity ? ColorConstant::TEXT_GREEN : ColorConstant::TEXT_RED,
      Utils::I18N("id_selected_num_num", "0", count, "1", _group->ChooseQuantity)));
}

/// A chest with a single target takes the new pick in the old one's place.
void ChooseChestSelectUIMediator::OnItemSelected(const ChooseChestMainConfigCell& reward) {
  // The number of erased picks tells what the tap meant: 1 takes back an earlier pick, 0 is a new
  // one. With three to choose, a third pick is added and a fourth brings the message and changes
  // nothing. With one to choose, the list is cleared first, so the new pick finds room.
  if (std::erase(_picks, &reward) == 0) {
    if (_group->ChooseQuantity == 1) {
      _picks.clear();
    }
    if (static_cast<int32_t>(_picks.size()) < _group->ChooseQuantity) {
      _picks.push_back(&reward);
    } else {
      Toast("toast_convert_target_select_full");
    }
  }
  Refresh();
}

void ChooseChestSelectUIMediator::OnClearButtonCallBack() {
  // Affects the copy alone. The altar keeps its picks, as an empty choice is refused by
  // OnConfirmCallBack.
  _picks.clear();
  Refresh();
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE);
}

void ChooseChestSelectUIMediator::OnConfirmCallBack() {
  // Tested apart from the wrong number, because it has a message of its own; both leave the window
  // open.
  if (_picks.empty()) {
    Toast("toast_convert_target_not_selected");
  } else if (static_cast<int32_t>(_picks.size()) != _group->ChooseQuantity) {
    Toast("toast_convert_insufficient_items");
  } else {
    // Written before the event is raised, since the altar reads this list while it handles the
    // event.
    ModuleRefer::ChooseModule().SelectedList() = _picks;
    RaiseEvent(EventConstant::CHOOSE_CHEST_CONFIRM);
    CloseSelf();
  }
}

void ChooseChestRewardUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_conversion_success").Size(760, 420).Sample([] {
    ChooseChestRewardParameter sample;
    for (const auto* reward : ConfigRefer::ChooseChestMainConfig().Rows()) {
      // The map counts different items, so the sample stops at three of them; a further row with
      // the same item replaces its amount.
      if (sample.reward.size() < 3) {
        sample.reward[reward->Item] = reward->Quantity;
      }
    }
    return sample;
  });
  window.List<ReceivedGoodsItem>(BIND(table_view, "p_item_table"), 4).Centered();
  Pane foot = window.Foot();
  foot.Button("id_uppercase_ok", &Self::OnExitButtonCallBack).Name("p_btn_exit").Blue();
  foot.Button(BIND(confirm_button, "p_btn_continue"), "id_uppercase_convert_again", &Self::CloseSelf);
}

void ChooseChestRewardUIMediator::OnOpen(const ChooseChestRewardParameter& given) {
  std::vector<ChooseGoodsData> goods;
  for (const auto& [item, count] : given.reward) {
    // Neither a row nor a callback is set, which makes the cell one for show. The frame marks the
    // items that ChooseModule contains.
    goods.push_back(
        {.item_id = item, .item_count = count, .isPicked = ModuleRefer::ChooseModule().ContainsItem(item)});
  }
  table_view->SetItems(goods);
  // The button that converts again just closes this window and returns to the altar, which is of
  // use while at least one such chest is left.
  const bool hasMore = DBRefer::PackageDatabase().GetUserItemCount(given.use_item_id) > 0;
  BrimGUIUtils::ButtonEnable(*confirm_button, hasMore);
}

/// Also leaves the chest's window, which is the dialog below.
void ChooseChestRewardUIMediator::OnExitButtonCallBack() {
  // Closing comes first, so that the step back then applies to the chest's window and not to this
  // one.
  CloseSelf();
  UIManager::Instance().BackToPrevious();
}
