// AllianceLogUIMediator: the alliance's log by category, a page at a time.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/log/log_line.h"
#include "game/features/alliance/parts/list_pull.h"

class AllianceLogPageRender : public BaseComponent {
 public:
  using Self = AllianceLogPageRender;
  using Category = AllianceLogModule::CategoryType;
  static void Describe(WindowDescription<Self>& part);

  /// From its first page on.
  void Show(Category category);
  void OnFrame() override { _noMoreHint->SetEnabled(_pull.IsPulled()); }

 private:
  void OnBound() override { _pull.Watch(Listen(), *_tableView, To<&Self::OnPulled>(this)); }
  void OnPulled();
  void LoadNextPage();
  void OnPageLoaded(const Json& lines);

  Ref<TableView> _tableView;
  Ref<engine::Text> _noLogHint;
  Ref<engine::Text> _noMoreHint;
  ListPull _pull;
  Category _category = Category::CATEGORY_BATTLE;
  int64_t _page = 0;       // the last one that has come
  uint32_t _showings = 0;  // an answer belongs to the showing that has asked for it
  bool _isSendingRequest = false;
  bool _noMoreLogs = false;
};

REGISTER_PART(AllianceLogPageRender);

void AllianceLogPageRender::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().Spacing(2);
  column.List<AllianceLogCell>(BIND(_tableView, "p_item_table")).Empty(BIND(_noLogHint, "p_no_log_hint"));
  column.Row().Size(0, 26).Text(BIND(_noMoreHint, "p_no_more_hint")).Small().Centered();
}

void AllianceLogPageRender::Show(Category category) {
  _category = category;
  _page = 0;
  ++_showings;
  _noMoreLogs = false;
  _tableView->clear();
  _noLogHint->SetText("");
  LoadNextPage();
}

void AllianceLogPageRender::OnPulled() {
  _noMoreHint->SetText(Utils::I18N(_noMoreLogs ? "id_scroll_all_diplayed_tip" : "id_scroll_to_load_tip"));
  if (!_noMoreLogs && !_isSendingRequest) {
    LoadNextPage();
  }
}

void AllianceLogPageRender::LoadNextPage() {
  _isSendingRequest = true;
  ModuleRefer::AllianceLogModule()
      .SendGetLogRequest(_category, _page + 1, _page == 0 ? Lockable(_tableView) : Lockable(_noMoreHint))
      .Else(this, [this, showing = _showings] { _isSendingRequest &= showing != _showings; })
      .Then(this, [this, showing = _showings](const BaseServiceResponse& response) {
        if (showing == _showings) {
          OnPageLoaded(response.payload);
        }
      });
}

void AllianceLogPageRender::OnPageLoaded(const Json& lines) {
  ++_page;
  _isSendingRequest = false;
  _noMoreLogs = lines.Size() < AllianceLogModule::LOG_COUNT_PER_REQUEST;
  _noLogHint->SetText(Utils::I18N("alliance_log_no_history"));
  for (const Json& line : lines.Items()) {
    _tableView->addChild(DataObject::Of(AllianceLogModule::AllianceLogPageData::Of(_category, line)));
  }
}

class AllianceLogUIMediator : public Window<> {
 public:
  using Self = AllianceLogUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnTabChosen(int index);

  Ref<TabPages> _tabs;
  Ref<AllianceLogPageRender> _logPageRender;
  int _shownTab = -1;
};

REGISTER_WINDOW(AllianceLogUIMediator);

void AllianceLogUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_log").Size(1000, 620);
  Pane row = window.Row();
  Pane tabs = row.Tabs(BIND(_tabs, "p_toggle_group"), &Self::OnTabChosen).Upright();
  for (const char* category :
       {"id_battles", "id_people", "id_news", "id_alliance_tech", "id_alliance_store", "id_events"}) {
    tabs.Tab(category);
  }
  row.Part(BIND(_logPageRender, "content_page")).Grow();
}

void AllianceLogUIMediator::OnOpen() {
  ModuleRefer::AllianceLogModule().RuntimeId = RuntimeId;
  _tabs->Select(0);
}

void AllianceLogUIMediator::OnTabChosen(int index) {
  if (std::exchange(_shownTab, index) != index) {
    _logPageRender->Show(static_cast<AllianceLogModule::CategoryType>(index + 1));
  }
}
