// AllianceTradeItemRequsetUIMediator: asks the alliance for one item of each kind at a time.
#include "data/config/trading.h"
#include "data/db/city_ext.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/base_slider_component.h"

namespace {

/// The player's own request of the kind to which an item belongs; null without one.
AllianceTradeModule::Wish OwnWishLike(const TradingMainConfigCell& ware) {
  // Without a group there is no trade type to look up, so the ware counts as not asked for. The
  // lookup goes by kind and not by item: with item 6 asked for, item 5 of the same kind also gets
  // the request for 6. Callers compare i_config with TradeId to tell the two apart.
  const auto* group = ware.Group2Cell();
  return group ? ModuleRefer::AllianceTradeModule().GetPlayerItemTradeData(group->TradingItemType) : nullptr;
}

}  // namespace

// What one tab shows. Refresh builds these anew each time, so a tab keeps no choice of its own.
// The group must be set, since both OnFeed and OnTapped dereference it.
struct TradingKind {
  const TradingGroupConfigCell* group = nullptr;
  bool isChosen = false;
  Delegate<void(const TradingGroupConfigCell&)> callback;
};

class AllianceTradeKindTab : public Part<TradingKind> {
 public:
  using Self = AllianceTradeKindTab;
  static void Describe(WindowDescription<Self>& part) {
    Pane tab = part.Size(0, 52).Card().Name("p_tab_1").Centered().OnClick(&Self::OnTapped);
    tab.Cover(BIND(_chosen), "sp_card_on");
    tab.Text(BIND(_name)).Bold();
  }

 private:
  void OnFeed(const TradingKind& kind) override {
    SetVisible(_chosen, kind.isChosen);
    _name->SetText(Utils::I18N(kind.group->Name));
  }
  // The tab only reports the tap. The highlight moves when the window has changed its group and
  // feeds all tabs again.
  void OnTapped() { Item().callback(*Item().group); }

  Ref<engine::SceneObject> _chosen;
  Ref<engine::Text> _name;
};

REGISTER_PART(AllianceTradeKindTab);

struct TradableItem {
  const TradingMainConfigCell* config = nullptr;
  bool isChosen = false;
  Delegate<void(const TradingMainConfigCell&)> callback;
};

/// While something else of its kind is asked for, an item is grey and can't be chosen.
class AllianceTradeItemRequsetSelectItem : public ListCell<TradableItem> {
 public:
  using Self = AllianceTradeItemRequsetSelectItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane place = cell.Size(108, 108).Stack();
    place.Cover(BIND(_chosen), "sp_card_on");
    place.Part(BIND(base_icon, "p_scale")).Size(92, 92);
  }

 private:
  void OnFeed(const TradableItem& item) override {
    const auto wish = OwnWishLike(*item.config);
    // With no request of this kind every item is active. With item 6 asked for, 6 stays active and
    // its neighbours 5 and 7 don't.
    const bool isActive = !wish || wish->i_config == item.config->TradeId();
    SetVisible(_chosen, item.isChosen);
    // The handler takes copies of the item and of isActive, so it holds the state of this feed. A
    // request made or cancelled later reaches it when the window's Refresh feeds the cells again.
    std::dynamic_pointer_cast<BaseIcon::BaseIconData>(item.config->IconData())
        ->SetIcon(*base_icon, [item, isActive] {
          if (isActive) {
            item.callback(*item.config);
          }
        });
    SetGray(base_icon, !isActive);  // an icon that is set anew loses its grey
  }

  Ref<engine::SceneObject> _chosen;
  Ref<BaseIcon> base_icon;
};

REGISTER_PART(AllianceTradeItemRequsetSelectItem);

/// The chosen item: how many to ask for, or how many have come.
class AllianceTradeItemRequestSelectInfo : public Part<TradingMainConfigCell> {
 public:
  using Self = AllianceTradeItemRequestSelectInfo;
  static void Describe(WindowDescription<Self>& part);

 private:
  // The values follow the order in which Describe adds the panes p_case_0 and p_case_1; change
  // them together.
  enum class Case { Ask, Wait };

  void OnBound() override { Listen().On(slider->valueChanged, &Self::UpdateSliderValue); }
  void OnFeed(const TradingMainConfigCell& ware) override;
  // How many units of the given weight still fit into the limit of the kind. A weight of 1 gives
  // the remaining weight itself, which the text under the slider uses.
  int64_t UnitsLeft(int32_t weight) const;
  void UpdateSliderValue();
  void OnRequestButtonCallBack();
  void OnCancelButtonCallBack();

  Ref<BaseIcon> base_icon;
  Ref<engine::Text> item_name;
  Ref<engine::Text> item_load;
  Ref<StateSwitch> _cases;
  Ref<BaseSliderComponent> slider;
  Ref<engine::Text> remaing_text;
  Ref<engine::Text> remaing_value;
  Ref<engine::Button> request_button;
  Ref<engine::Text> received_text;
  Ref<engine::Button> cancel_button;
};

REGISTER_PART(AllianceTradeItemRequestSelectInfo);

void AllianceTradeItemRequestSelectInfo::Describe(WindowDescription<Self>& part) {
  Pane item = part.CardRow();
  item.Part(BIND(base_icon, "p_avatar_item")).Size(96, 96);
  Pane about = item.Column();
  about.Heading(BIND(item_name, "p_text_item_name"));
  about.Text(BIND(item_load, "p_text_load"));
  Pane cases = part.States(BIND(_cases)).Size(0, 300);
  Pane ask = cases.Column().Name("p_case_0");
  ask.Text("assistance_requested_amount").Name("p_text_amount").Centered();
  ask.Part(BIND(slider, "p_slider_widget"));
  ask.Text(BIND(remaing_text, "p_text_remaining"), "id_total_weight").Small().Centered();
  ask.Text(BIND(remaing_value, "p_value_remaining")).Bold().Centered();
  ask.Space();
  ask.Foot().Button(BIND(request_button, "p_btn_request"), "id_uppercase_request",
                    &Self::OnRequestButtonCallBack);
  Pane wait = cases.Column().Name("p_case_1");
  wait.Space();
  wait.Text("assistance_requesting_status").Name("p_text_requesting_status").Centered();
  wait.Heading(BIND(received_text, "p_text_received")).Centered();
  wait.Space();
  wait.Foot()
      .Button(BIND(cancel_button, "p_btn_cancel"), "assistance_request_delete", &Self::OnCancelButtonCallBack)
      .Red();
}

void AllianceTradeItemRequestSelectInfo::OnFeed(const TradingMainConfigCell& ware) {
  std::dynamic_pointer_cast<BaseIcon::BaseIconData>(ware.IconData())->SetIcon(*base_icon);
  item_name->SetText(ware.LocColorName());
  item_load->SetText(Format("{0} {1}", Utils::I18N("id_weight"), ware.TradeWeight()));
  // The request may be for another item of the kind, so the item is compared too. While waiting,
  // the slider isn't needed and is left as it was, hence the early return.
  if (const auto wish = OwnWishLike(ware); wish && wish->i_config == ware.TradeId()) {
    _cases->Show(Case::Wait);
    received_text->SetText(Format("{0}: {1}/{2}", Utils::I18N("id_received"),
                                  AmountFormat::Short(wish->receive_amount),
                                  AmountFormat::Short(wish->ask_amount)));
    return;
  }
  _cases->Show(Case::Ask);
  // What is left can be negative, and a slider can't run to less than 0. With a weight of 50 left,
  // an item of weight 8 gives 6 units; with -20 left it gives 0.
  const int64_t most = std::max<int64_t>(0, UnitsLeft(static_cast<int32_t>(ware.TradeWeight())));
  // With 6 units the three numbers are 6, 1 and 6; with none they are 0, 0 and 0, so the middle
  // one never exceeds the most.
  slider->SetupFor(ware.InternalId, most, most > 0 ? 1 : 0, most);
  // Called directly and not left to valueChanged: the new item may have the same count as the last
  // one but another weight, and the text must follow.
  UpdateSliderValue();
}

int64_t AllianceTradeItemRequestSelectInfo::UnitsLeft(int32_t weight) const {
  const auto* group = Item().Group2Cell();
  // An item without a group gets 0 units, which ends in the same state as a used-up limit: no
  // slider range and a disabled button.
  return group ? ModuleRefer::AllianceTradeModule().GetItemRequestLeftCount(group->TradingItemType, weight)
               : 0;
}

void AllianceTradeItemRequestSelectInfo::UpdateSliderValue() {
  const int64_t count = slider->CurCount();
  SetVisible(remaing_text, count > 0);
  BrimGUIUtils::ButtonEnable(*request_button, count > 0);
  // The count is 0 when nothing fits, so the place of the weights is used to say that the limit is
  // reached.
  if (count <= 0) {
    remaing_value->SetText(
        BrimGUIUtils::GetColoredText(BadColor, Utils::I18N("assistance_limit_reached_request_tip")));
    return;
  }
  // The limit is a weight, so the count is turned into one: 3 units of weight 40 are a load of
  // 120.
  const double load = static_cast<double>(count) * Item().TradeWeight();
  // The colour warns at the end of the slider, even if some weight remains. With 50 left and items
  // of weight 8, 5 units read 40/50 in the good colour and 6 units read 48/50 in the bad one,
  // because a seventh doesn't fit.
  remaing_value->SetText(BrimGUIUtils::GetColoredText(
      count < slider->MaxCount() ? GoodColor : BadColor,
      NumUtils::Format(load, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA) + "/" +
          AmountFormat::Short(UnitsLeft(1))));
}

void AllianceTradeItemRequestSelectInfo::OnRequestButtonCallBack() {
  // The count isn't tested here: UpdateSliderValue keeps the button disabled while it is 0. The
  // page changes to the waiting state only when the update event makes the window feed it again.
  ModuleRefer::AllianceTradeModule().SendAskItem(request_button, Item().TradeId(), slider->CurCount());
}

void AllianceTradeItemRequestSelectInfo::OnCancelButtonCallBack() {
  Ask("assistance_request_delete", "assistance_request_delete_confirm").Risky().OnYes(this, [this] {
    // The request is looked up after the player has said yes, not when the question opens. It may
    // have been fulfilled or have run out meanwhile, and then nothing is sent.
    if (const auto wish = OwnWishLike(Item())) {
      ModuleRefer::AllianceTradeModule().SendCancelAsk(cancel_button, wish->job_id);
    }
  });
}

// The choice is held in _group and _ware. The handlers change these and then call Refresh, which
// derives the tabs, the list and the right page from them.
class AllianceTradeItemRequsetUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceTradeItemRequsetUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnToggleChange(const TradingGroupConfigCell& group);
  void OnItemSelected(const TradingMainConfigCell& ware);
  void Refresh();

  Ref<PartList> toggle_root;
  Ref<TableView> items_tableview;
  Ref<AllianceTradeItemRequestSelectInfo> right_page;
  // Points at a config row that the window doesn't own. It stays null if no kinds are configured,
  // and then the list of items is empty.
  const TradingGroupConfigCell* _group = nullptr;
  // Null while the kind has no items, which hides the right page.
  const TradingMainConfigCell* _ware = nullptr;
};

REGISTER_WINDOW(AllianceTradeItemRequsetUIMediator);

void AllianceTradeItemRequsetUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_item_assistance").Size(1000, 600);
  auto [left, right] = window.Columns(1, 1);
  left.Heading("assistance_select_items").Name("p_panel_title_text");
  left.Repeat<AllianceTradeKindTab>(BIND(toggle_root, "p_button_list"), 3);
  left.List<AllianceTradeItemRequsetSelectItem>(BIND(items_tableview, "p_item_table"), 4);
  right.Part(BIND(right_page, "content_right")).Grow();
}

void AllianceTradeItemRequsetUIMediator::OnOpen() {
  // Both listeners call Refresh and not OnToggleChange, so the player's kind and item stay chosen
  // when requests or limits change.
  Listen().Event(EventConstant::ALLIANCE_TRADE_UPDATE_ITEM, &Self::Refresh);
  Listen().On(DBRefer::CityExtDatabase().OnBatchChanged, &Self::Refresh);  // the limits of the day
  const auto& groups = ConfigRefer::TradingGroupConfig();
  // The minimum of an empty range can't be dereferenced, hence the test. Among equal priorities
  // min_element takes the first row, as the stable sort in Refresh does, so the window opens on
  // its first tab.
  if (const auto rows = groups.Rows(); !rows.empty()) {
    OnToggleChange(**std::ranges::min_element(rows, {}, &TradingGroupConfigCell::Priority));
  }
}

/// Its first item is chosen, or the one that the player is asking for.
void AllianceTradeItemRequsetUIMediator::OnToggleChange(const TradingGroupConfigCell& group) {
  _group = &group;
  _ware = nullptr;
  const auto wish = ModuleRefer::AllianceTradeModule().GetPlayerItemTradeData(group.TradingItemType);
  for (const auto* ware : ConfigRefer::TradingMainConfig().Rows()) {
    const bool isAsked = wish && wish->i_config == ware->TradeId();
    // The first item of the kind is taken, and the one asked for replaces it. With rows 5, 6 and 7
    // and a request for 6, _ware becomes 5, then 6, and 7 no longer changes it.
    if (ware->Group == group.InternalId && (!_ware || isAsked)) {
      _ware = ware;
    }
  }
  // Only a change of kind moves the list to its top. Choosing an item goes through Refresh alone,
  // so the list isn't sent back up under the player's finger.
  items_tableview->MoveToTop();
  Refresh();
}

void AllianceTradeItemRequsetUIMediator::OnItemSelected(const TradingMainConfigCell& ware) {
  _ware = &ware;
  Refresh();
}

// Builds everything from the present choice and the present requests, and sends nothing, so it can
// run at any time and as often as events come.
void AllianceTradeItemRequsetUIMediator::Refresh() {
  std::vector<TradingKind> kinds;
  for (const auto* group : ConfigRefer::TradingGroupConfig().Rows()) {
    kinds.push_back({group, group == _group, To<&Self::OnToggleChange>(this)});
  }
  // The sort is stable, so kinds of equal priority keep the order of the config and don't change
  // places between refreshes.
  std::ranges::stable_sort(kinds, {}, [](const TradingKind& kind) { return kind.group->Priority; });
  toggle_root->SetItems(kinds);

  std::vector<TradableItem> items;
  for (const auto* ware : ConfigRefer::TradingMainConfig().Rows()) {
    if (_group && ware->Group == _group->InternalId) {
      items.push_back({ware, ware == _ware, To<&Self::OnItemSelected>(this)});
    }
  }
  items_tableview->SetItems(items);
  SetVisible(right_page, _ware != nullptr);
  if (_ware) {
    // Feeding the same item again is intended: OnFeed then chooses anew between asking and waiting
    // and sets the slider to the limit of the moment.
    right_page->Feed(_ware);
  }
}
