// AllianceTradeLogUIMediator: what the player has exchanged with his allies.
#include "framework/core/data_utils.h"
#include "framework/core/time_utils.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "net/requests/alliance_trade.h"

/// A line; one without a name ends the list, and asks for the next page when it comes into view.
class AllianceTradeLogItem : public ListCell<AllianceTradeLogContent> {
 public:
  using Self = AllianceTradeLogItem;
  static void Describe(WindowDescription<Self>& cell);

  // A default line has an empty name, which is the mark that OnFeed tests for.
  static AllianceTradeLogContent Marker() { return {}; }

 private:
  // In the order in which Describe adds the two panes.
  enum class Case { Line, Waiting };

  void OnFeed(const AllianceTradeLogContent& line) override;

  Ref<StateSwitch> _cases;
  Ref<BaseIcon> base_icon;
  Ref<engine::Text> item_description;
  Ref<engine::Text> item_title;
};

REGISTER_PART(AllianceTradeLogItem);

void AllianceTradeLogItem::Describe(WindowDescription<Self>& cell) {
  Pane cases = cell.Size(0, 92).States(BIND(_cases));
  Pane line = cases.CardRow();
  line.Part(BIND(base_icon)).Size(68, 68);
  Pane texts = line.Column().Spacing(0);
  texts.Text(BIND(item_description)).Bold();
  texts.Text(BIND(item_title)).Small();
  cases.Column().Centered().Text("id_scroll_to_load_tip").Name("waiting_text");
}

void AllianceTradeLogItem::OnFeed(const AllianceTradeLogContent& line) {
  if (line.name.empty()) {
    _cases->Show(Case::Waiting);
    // Raised at every feed of the marker, so a redrawn or rescrolled cell can ask for the same
    // page again. OnLogsCallBack sorts out the second answer.
    RaiseEvent(EventConstant::ALLIANCE_TRADE_ITEM_NONE);
    return;
  }
  _cases->Show(Case::Line);
  // A line is about an item or a resource. The item number wins if it is above 0; otherwise the
  // resource number is used, for the icon and the name alike.
  const int32_t thing = line.i_item > 0 ? line.i_item : line.i_resource;
  IconOf::Goods(thing)->SetIcon(*base_icon);
  item_title->SetText(Utils::UnixTimeStmapToFormattedTime(line.time, Utils::FORMAT_YYYYMMDD_HHMMSS));
  // The arguments after the key come in pairs of placeholder and value: 0 is the ally's name, 1
  // the goods and 2 the amount.
  item_description->SetText(Utils::I18N("assistance_request_log_description", "0",
                                        BrimGUIUtils::GetColoredText(GoodColor, line.name), "1",
                                        GoodsName::ColoredOf(thing), "2", AmountFormat::Whole(line.amount)));
}

class AllianceTradeLogUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceTradeLogUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnToggleVlaueChange(int tab);
  void SendGetLog();
  void OnLogsCallBack(const BaseServiceResponse& response);

  Ref<TabPages> toggle_list;
  Ref<TableView> tableview;
  Ref<engine::Text> _emptyTip;  // says nothing before the server has answered
  // The trade type of the open tab. It starts empty, so that the first call from OnOpen counts as
  // a change and loads the first page.
  std::string current_toggle;
  int32_t current_page = 0;  // the next one to ask for
  // All lines received for the open tab, without the marker, which is added only to the copy that
  // is shown. Otherwise old markers would stay between the pages.
  std::vector<AllianceTradeLogContent> _lines;
};

REGISTER_WINDOW(AllianceTradeLogUIMediator);

void AllianceTradeLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_trade_log").Size(820, 620);
  window.Tabs(BIND(toggle_list), &Self::OnToggleVlaueChange)
      .Tab("id_uppercase_item_assistance", "p_tab_items")
      .Tab("id_uppercase_resource_assistance", "p_tab_resources");
  window.List<AllianceTradeLogItem>(BIND(tableview)).Empty(BIND(_emptyTip));
}

void AllianceTradeLogUIMediator::OnOpen() {
  // The listeners are in place before the first tab is chosen, because choosing it already sends a
  // request.
  Listen().Success<AllianceTradeGetLogParameter>(&Self::OnLogsCallBack);
  // Not at once: the list is still making the cell that asks.
  Listen().Event(EventConstant::ALLIANCE_TRADE_ITEM_NONE, [this] { Listen().After(0, &Self::SendGetLog); });
  OnToggleVlaueChange(0);
}

void AllianceTradeLogUIMediator::OnToggleVlaueChange(int tab) {
  const std::string wanted = tab == 0 ? AllianceTradeModule::goodsType : AllianceTradeModule::resourceType;
  // The exchange stores the new type and gives back the old one. The tab that is already open
  // therefore keeps its lines and isn't loaded again.
  if (std::exchange(current_toggle, wanted) != wanted) {
    // The page goes back to 0 before SendGetLog, which reads it.
    current_page = 0;
    _lines.clear();
    // An empty list shows this text, and until the answer comes it isn't known whether there are
    // lines.
    _emptyTip->SetText("");
    tableview->SetItems(_lines);
    tableview->MoveToTop();
    SendGetLog();
  }
}

void AllianceTradeLogUIMediator::SendGetLog() {
  ModuleRefer::AllianceTradeModule().SendGetTradeLogResource(current_toggle, current_page);
}

/// A late answer for the other tab is passed over, and so is a page that has been asked for twice.
void AllianceTradeLogUIMediator::OnLogsCallBack(const BaseServiceResponse& response) {
  const auto log = DataUtils::ToObject<AllianceTradeLog>(response.payload);
  const auto asked = response.ParamAs<AllianceTradeGetLogParameter>();
  // The answer must fit the open tab and the page now awaited. If page 2 was asked for twice, the
  // first answer raises current_page to 3; the second still says 2 and is dropped, or its lines
  // would appear double.
  if (log.type != current_toggle || !asked || asked->page != current_page) {
    return;
  }
  ++current_page;
  _lines.insert(_lines.end(), log.list.begin(), log.list.end());
  std::vector<AllianceTradeLogContent> shown = _lines;
  // Pages count from 0 and maxpage is their number. Of 3 pages, after the second current_page is 2
  // and the marker is added; after the third it is 3, and the list ends without one.
  if (current_page < log.maxpage) {
    shown.push_back(AllianceTradeLogItem::Marker());
  }
  tableview->SetItems(shown);
  _emptyTip->SetText(Utils::I18N("assistance_log_empty"));
}
