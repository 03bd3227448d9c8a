// AllianceLogUIMediator: the alliance's log by category, a page at a time.
#include "framework/core/data_utils.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/log/log_line.h"
#include "game/features/alliance/parts/list_pull.h"

// Shows one category of the log and loads it page by page as the list is pulled. The window below
// turns the chosen tab into a category and calls Show, which empties the list and asks for page 1;
// each later pull asks for the next page until a short one ends the log. A change of category
// doesn't wait for a running request, so each request remembers the number of its showing, and an
// answer to an older showing is dropped.
class AllianceLogPageRender : public BaseComponent {
 public:
  using Self = AllianceLogPageRender;
  using Category = AllianceLogModule::CategoryType;
  static void Describe(WindowDescription<Self>& part);

  /// From its first page on.
  void Show(Category category);
  void OnFrame() override { noMoreHint->SetEnabled(_pull.IsPulled()); }

 private:
  void OnBound() override { _pull.Watch(Listen(), *tableView, To<&Self::OnPulled>(this)); }
  void OnPulled();
  void LoadNextPage();
  void OnPageLoaded(const Json& lines);

  Ref<TableView> tableView;
  Ref<engine::Text> noLogHint;
  Ref<engine::Text> noMoreHint;
  ListPull _pull;
  Category categoryType = Category::CATEGORY_BATTLE;
  int64_t page = 0;        // the last one that has come
  uint32_t _showings = 0;  // an answer belongs to the showing that has asked for it
  // Keeps a second pull from asking for the same page again. Show doesn't look at it, as a new
  // category must load at once.
  bool isSendingRequest = false;
  bool noMoreLogs = false;
};

REGISTER_PART(AllianceLogPageRender);

void AllianceLogPageRender::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().Spacing(2);
  column.List<AllianceLogCell>(BIND(tableView, "p_item_table")).Empty(BIND(noLogHint, "p_no_log_hint"));
  column.Row().Size(0, 26).Text(BIND(noMoreHint, "p_no_more_hint")).Small().Centered();
}

// The counter must go up before LoadNextPage, which copies it into the handlers of its request.
void AllianceLogPageRender::Show(Category category) {
  categoryType = category;
  page = 0;
  ++_showings;
  noMoreLogs = false;
  tableView->clear();
  // Until the first page is here nobody knows whether the log is empty, so the list says nothing.
  noLogHint->SetText("");
  LoadNextPage();
}

void AllianceLogPageRender::OnPulled() {
  noMoreHint->SetText(Utils::I18N(noMoreLogs ? "id_scroll_all_diplayed_tip" : "id_scroll_to_load_tip"));
  if (!noMoreLogs && !isSendingRequest) {
    LoadNextPage();
  }
}

// A failure clears isSendingRequest only if it belongs to the current showing; for an older one
// the &= leaves the flag as it is, since a newer request may be running. The page isn't counted
// then, so the next pull asks for it again.
void AllianceLogPageRender::LoadNextPage() {
  isSendingRequest = true;
  // The first page locks the list itself. Later ones lock only the hint, so the lines already
  // loaded stay usable.
  ModuleRefer::AllianceLogModule()
      .SendGetLogRequest(categoryType, page + 1, page == 0 ? Lockable(tableView) : Lockable(noMoreHint))
      .Else(this, [this, showing = _showings] { isSendingRequest &= showing != _showings; })
      .Then(this, [this, showing = _showings](const BaseServiceResponse& response) {
        // If battles were showing 1 and the player has moved on to showing 2, the late battles are
        // ignored here and don't end up in the new list.
        if (showing == _showings) {
          OnPageLoaded(response.payload);
        }
      });
}

void AllianceLogPageRender::OnPageLoaded(const Json& lines) {
  ++page;
  isSendingRequest = false;
  // With 20 lines there may be more; 19 are the last. A log of exactly 40 lines takes a third,
  // empty page to find its end.
  noMoreLogs = lines.Size() < AllianceLogModule::LOG_COUNT_PER_REQUEST;
  noLogHint->SetText(Utils::I18N("alliance_log_no_history"));
  for (const auto& line : DataUtils::ToObject<std::vector<AllianceLogCellData>>(lines)) {
    // The category travels with each line, because both its text and the target of a tap depend on
    // it.
    tableView->addChild(DataObject::Of(AllianceLogModule::AllianceLogPageData{line, categoryType}));
  }
}

class AllianceLogUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceLogUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnToggleData(int index);

  Ref<TabPages> toggleBtnList;
  Ref<AllianceLogPageRender> logPageRender;
  // Starts as 0, which is no category, so the first tab counts as a change and gets loaded.
  AllianceLogModule::CategoryType currentSelectd{};
};

REGISTER_WINDOW(AllianceLogUIMediator);

void AllianceLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_log").Size(1000, 620);
  Pane row = window.Row();
  Pane tabs = row.Tabs(BIND(toggleBtnList, "p_toggle_group"), &Self::OnToggleData).Upright();
  // The order of the tabs must be that of CategoryType, since OnToggleData works by number alone.
  tabs.Tab("id_battles", "p_tab_1_nml").Tab("id_people", "p_tab_2_nml").Tab("id_news", "p_tab_3_nml");
  tabs.Tab("id_alliance_tech", "p_tab_4_nml")
      .Tab("id_alliance_store", "p_tab_5_nml")
      .Tab("id_events", "p_tab_6_nml");
  row.Part(BIND(logPageRender, "content_page")).Grow();
}

void AllianceLogUIMediator::OnOpen() {
  ModuleRefer::AllianceLogModule().RuntimeId = RuntimeId;
  toggleBtnList->Select(0);
}

void AllianceLogUIMediator::OnToggleData(int index) {
  // Tabs count from 0 and categories from 1: the third tab, index 2, becomes 3, CATEGORY_BUILDING.
  const auto category = static_cast<AllianceLogModule::CategoryType>(index + 1);
  // The exchange stores the new category and gives back the old one, so a tap on the current tab
  // doesn't load its list again.
  if (std::exchange(currentSelectd, category) != category) {
    logPageRender->Show(category);
  }
}
