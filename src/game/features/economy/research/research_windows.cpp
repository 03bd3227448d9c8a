// Windows over ResearchModule.
#include "game/features/economy/research/research_windows.h"

#include "data/config/benefits.h"
#include "data/config/research.h"
#include "data/db/city_ext.h"
#include "data/job.h"
#include "data/topology_data.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/research/research_parts.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/shop_links.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

// Builds the windows of the research building and keeps them in step with the running research. An
// opening window reads the config tables and ResearchModule and fills the widgets that its
// Describe has bound; clicks go back to the module as requests. Changes arrive as events, on which
// the listening windows redraw or close. Windows with a countdown also register as tickers and
// read the job anew on each tick. What OnOpen subscribes, OnClose must remove again with the same
// event and method.
REGISTER_WINDOW(ResearchMainMediator);
REGISTER_WINDOW(ResearchMediator);
REGISTER_WINDOW(ResearchDetailMediator);
REGISTER_WINDOW(ResearchingMediator);
REGISTER_PART(ResearchBonusItem);
REGISTER_WINDOW(ResearchBonusMediator);

namespace {

// One constant serves both AddListener and RemoveListener, so the two calls cannot drift apart.
constexpr const char* kJobDeleted = "jobDelete";

ResearchModule& Research() {
  return ModuleRefer::ResearchModule();
}

// A null parameter and one of another type both fail the cast and give group 0.
int32_t GroupOf(const std::shared_ptr<UIMediator::UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<ResearchGroupParameter>(parameter);
  return given ? given->GroupId : 0;
}

// An id without a config row gives an empty text, so callers may pass a group they have not
// checked.
std::string LocGroupName(int32_t group) {
  const auto* row = ConfigRefer::ResearchGroupConfig().Find(group);
  return row ? row->LocName() : "";
}

std::string LocGroupDesc(int32_t group) {
  const auto* row = ConfigRefer::ResearchGroupConfig().Find(group);
  return row ? row->LocDesc() : "";
}

std::string CurrentText(int32_t group) {
  return BenefitExtension::GetBenefitDescription(Research().GetBenefitId(group),
                                                 Research().GetBenefitValue(group), false, false);
}

// Describes the gain and not the new total: with a current value of 10 and a next value of 15, the
// text is made from 5.
std::string NextText(int32_t group) {
  return BenefitExtension::GetBenefitDescription(
      Research().GetBenefitId(group),
      Research().GetNextBenefitValue(group) - Research().GetBenefitValue(group), true, true);
}

// Worked out from the time left at the moment of the call, so callers that show it during a
// countdown have to ask again on each tick.
std::string FinishPrice(const IJob& job) {
  return std::to_string(
      FormulaHelper::Time2Diamond(static_cast<float>(job.LeftTime()), TimeCategory::Research));
}

void ShowBonus(int32_t group) {
  const auto parameter = std::make_shared<ResearchGroupParameter>();
  parameter->GroupId = group;
  UIManager::Instance().Open(UINameConstant::ResearchBonusMediator, parameter);
}

// Takes the first group in the table, as the predicate accepts any row, and falls back to 0 when
// the table is empty.
std::shared_ptr<ResearchGroupParameter> SampleGroup() {
  const auto parameter = std::make_shared<ResearchGroupParameter>();
  const auto* first = ConfigRefer::ResearchGroupConfig().First([](const auto&) { return true; });
  parameter->GroupId = first == nullptr ? 0 : first->InternalId;
  return parameter;
}

}  // namespace

// Each In refers to an element named higher up in this method, so parents have to stay above their
// children when lines are moved.
void ResearchMainMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen().Title("id_uppercase_research");
  window.Bind(FIELD(_grid), "p_grid_trees").Row();
  window.Bind(FIELD(_categoryTemplate), "p_tree_template").In("p_grid_trees");
  window.Bind(FIELD(_research), "p_group_research");
  window.Bind(FIELD(_name), "p_text_research_name").In("p_group_research");
  window.Bind(FIELD(_progress), "p_progress_bar").In("p_group_research");
  window.Bind(FIELD(_time), "p_text_time").In("p_group_research");
  window.Child("p_group_buttons").In("p_group_research").Row();
  window.Bind(FIELD(_cancel), "p_btn_cancel").In("p_group_buttons").Click(&Self::OnCancelClicked);
  window.Child<engine::Text>("p_text_cancel").In("p_btn_cancel").Label("id_uppercase_cancel");
  window.Bind(FIELD(_speedUp), "p_btn_speed_up").In("p_group_buttons").Click(&Self::OnSpeedUpClicked);
  window.Child("p_group_price").In("p_btn_speed_up").Row();
  window.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(36, 36);
  window.Bind(FIELD(_price), "p_value_price").In("p_group_price");
  window.Bind(FIELD(_suggestions), "p_group_suggestions");
  window.Child<engine::Text>("p_text_suggestions").In("p_group_suggestions").Label("id_recommended");
  window.Bind(FIELD(_first), "p_suggestion_1").In("p_group_suggestions");
  window.Bind(FIELD(_second), "p_suggestion_2").In("p_group_suggestions");
  // Starts hidden; RefreshResearching decides on opening whether it appears.
  window.Bind(FIELD(_limitHint), "p_group_limit").Row().Hidden();
  window.Child<engine::Text>("p_text_limit").In("p_group_limit").Label("research_level_limit_tip");
}

void ResearchMainMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  // The pool outlives a closing of the window, so the template is handed over just while the pool
  // has no items yet.
  if (_categories.ReusedList().empty()) {
    _categories.Initialize(_categoryTemplate);
  }
  // Without the reset, a second opening would add its trees to those of the first.
  _categories.Reset();
  // The predicate lets all rows through, giving one category per tree. Position is what becomes
  // the category's Tree, the key that OnResearchChanged matches later.
  for (const auto* tree : ConfigRefer::ResearchTreeConfig().All([](const auto&) { return true; })) {
    _categories.GetItem().FeedData(
        std::make_shared<ResearchCategory::CategoryData>(ResearchCategory::CategoryData{
            tree->LocName(), Utils::I18N(tree->Description), tree->Image, tree->Position}));
  }
  RefreshResearching();
  EventManager::Instance().AddListener(ResearchEvent::RESEARCH_CHANGED, To<&Self::OnResearchChanged>(this));
  GameFacade::Instance().AddTicker(this);
}

void ResearchMainMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(ResearchEvent::RESEARCH_CHANGED,
                                          To<&Self::OnResearchChanged>(this));
}

// Chooses between three states: the running research, up to two suggestions, or the limit hint.
// With nothing running, two suggestions fill both slots, one suggestion hides the second slot, and
// none brings up the hint.
void ResearchMainMediator::RefreshResearching() {
  const bool isResearching = Research().IsResearching();
  // Suggestions are not even asked for while a research runs; the empty list then keeps their
  // group hidden.
  const auto suggested =
      isResearching ? std::vector<ResearchMainConfigCell*>() : Research().GetRecommendResearches();
  _research->SetActive(isResearching);
  _suggestions->SetActive(!suggested.empty());
  _limitHint->SetActive(!isResearching && suggested.empty());
  BrimUtils::SetVisible(_second, suggested.size() > 1);
  if (!suggested.empty()) {
    _first->FeedData(suggested[0]);
  }
  // Indexing is guarded by size here and above, as the module may return fewer entries than there
  // are slots.
  if (suggested.size() > 1) {
    _second->FeedData(suggested[1]);
  }
  if (isResearching) {
    _name->SetText(LocGroupName(Research().GetResearchingGroupId()));
    RefreshTime();
  }
}

void ResearchMainMediator::RefreshTime() {
  // The visibility of the research group doubles as the flag for a running research, so ticks do
  // nothing while suggestions or the hint are shown.
  if (!_research->ActiveSelf()) {
    return;
  }
  const auto job = Research().GetJob();
  if (!job || job->LeftTime() <= 0) {
    RefreshResearching();
    return;
  }
  _progress->SetValue(job->PastPercent());
  _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  _price->SetText(FinishPrice(*job));
}

// Updates the category of the changed tree, then the research area. An event of another type
// matches no category but still refreshes the area.
void ResearchMainMediator::OnResearchChanged(const IEvent& event) {
  const auto* changed = dynamic_cast<const ResearchEvent*>(&event);
  for (const auto& category : _categories.ReusedList()) {
    // The null checks come first because the comparison reads both the event and the category.
    if (changed != nullptr && category && category->Tree() == changed->TreeId) {
      category->Refresh();
    }
  }
  RefreshResearching();
}

void ResearchMainMediator::OnCancelClicked() {
  // The group is looked up at the click and not stored, so the request names whatever is
  // researched at that moment.
  Research().CancelResearch(Research().GetResearchingGroupId(), _cancel->Get<engine::RectTransform>());
}

void ResearchMainMediator::OnSpeedUpClicked() {
  Research().SpeedUp(_speedUp->Get<engine::RectTransform>());
}

void ResearchMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_title), "p_full_screen_title_text");
  window.Bind(FIELD(_container), "p_container");  // ResearchMediator.window lets it scroll
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->Title = "ECONOMY";
    return parameter;
  });
}

// Sets up the tree step by step: container, data, width, node element, and then Create, which
// comes last because it needs the others in place.
void ResearchMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // Without a fitting parameter the window stays bare: no tree is built and no listener is added.
  if (!given) {
    return;
  }
  _title->SetText(given->Title);
  _tree = std::make_unique<TopologyUI>();
  _tree->SetUpContainer(*_container);
  _tree->SetUpData(ConfigRefer::ResearchMainConfig().GetTreeDataByPosition(given->TreeId));
  // The width is known once the data is set, hence the place of this step. The scroll content
  // takes it over so that a wide tree can be scrolled; the height delta stays 0. A parent that is
  // no RectTransform is left alone.
  if (auto* content = dynamic_cast<engine::RectTransform*>(_container->Place().Parent())) {
    content->SetSizeDelta({static_cast<float>(_tree->GetWidth()), 0});
  }
  _tree->SetupElement("child_tech");
  _tree->Create();
  // Added after Create, so that an event finds a finished tree to refresh.
  EventManager::Instance().AddListener(ResearchEvent::RESEARCH_CHANGED, To<&Self::OnResearchChanged>(this));
}

void ResearchMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  EventManager::Instance().RemoveListener(ResearchEvent::RESEARCH_CHANGED,
                                          To<&Self::OnResearchChanged>(this));
  // Dropped after the listener is gone. The next opening builds a new tree from the parameter it
  // is given.
  _tree.reset();
}

void ResearchMediator::OnResearchChanged(const IEvent& event) {
  // The tree is checked as well as the event, since _tree is null before a successful opening and
  // after closing.
  if (const auto* changed = dynamic_cast<const ResearchEvent*>(&event); changed && _tree) {
    _tree->Refresh(changed->ResearchGroupId);
  }
}

void ResearchDetailMediator::Describe(WindowDescription<Self>& window) {
  window.Size(960, 0);
  window.Bind(FIELD(_name), "p_text_title");
  window.Child("p_group_research").Row();
  window.Bind(FIELD(_node), "p_node").In("p_group_research");
  window.Child("p_group_texts").In("p_group_research");
  window.Bind(FIELD(_desc), "p_text_desc").In("p_group_texts").Size(680, 72);
  window.Child("p_group_values").In("p_group_texts").Row();
  window.Bind(FIELD(_current), "p_value_current").In("p_group_values");
  window.Bind(FIELD(_next), "p_value_next").In("p_group_values");
  window.Child<engine::Button>("p_btn_info").In("p_group_values").Click(&Self::OnInfoClicked).Size(130, 48);
  window.Child<engine::Text>("p_text_info").In("p_btn_info").Label("id_uppercase_info");
  window.Bind(FIELD(_panel), "p_panel");
  window.Bind(FIELD(_instantButton), "p_btn_instant").Click(&Self::OnInstantClicked);
  window.Child("p_group_price").In("p_btn_instant").Row();
  window.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(36, 36);
  window.Bind(FIELD(_price), "p_value_price").In("p_group_price");
  window.Bind(FIELD(_researchButton), "p_btn_research").Click(&Self::OnResearchClicked);
  window.Bind(FIELD(_time), "p_value_time").In("p_btn_research");
  window.Sample([] { return SampleGroup(); });
}

// Fills the window once and then subscribes to deleted jobs and city changes. Either of them runs
// the whole UpdateUI again, since both can alter levels, costs and whether a research may start.
void ResearchDetailMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _groupId = GroupOf(parameter);
  // Set ahead of UpdateUI, which feeds the node for the first time.
  _node->StopViewDetail();
  UpdateUI();
  EventManager::Instance().AddListener(kJobDeleted, To<&Self::OnJobDeleted>(this));
  DBRefer::CityExtDatabase().OnChanged.Add(To<&Self::OnCityChanged>(this));
}

void ResearchDetailMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  EventManager::Instance().RemoveListener(kJobDeleted, To<&Self::OnJobDeleted>(this));
  DBRefer::CityExtDatabase().OnChanged.Remove(To<&Self::OnCityChanged>(this));
  _panel->Release();
  _node->Release();
}

void ResearchDetailMediator::UpdateUI() {
  _node->FeedData(_groupId);
  _name->SetText(LocGroupName(_groupId));
  _desc->SetText(LocGroupDesc(_groupId));
  _current->SetText(CurrentText(_groupId));
  _next->SetText(NextText(_groupId));
  // There may be no data for a further level; the panel then keeps what it had.
  if (const auto* next = Research().GetRequireData(_groupId)) {
    _panel->SetData(*next);
    // Assigned anew on each update and replaces the former handler, so repeated updates do not
    // pile up calls.
    _panel->OnCloseHandler = Delegate<void()>::While(this, [this] { CloseSelf(); });
  }
  Refresh();
}

// Redraws what depends on the player's present means: the two buttons, the instant price and the
// research time.
void ResearchDetailMediator::Refresh() {
  const bool isOpen = Research().GroupCanResearch(_groupId);
  BrimGUIUtils::ButtonEnable(*_instantButton, isOpen);
  // The timed research also needs the queue to be free, whereas the instant one stays available
  // while another group is researched.
  BrimGUIUtils::ButtonEnable(*_researchButton, isOpen && !Research().IsResearching());
  const int64_t price = Research().GetResearchCost(_groupId, true);
  const std::string text = std::to_string(price);
  // The price turns red when it exceeds the diamonds at hand: 120 against 100 is red, 120 against
  // 120 is not.
  _price->SetText(price > ModuleRefer::ResourceModule().Diamond()
                      ? BrimGUIUtils::GetColoredText("#FF0000FF", text)
                      : text);
  _time->SetText(Utils::FormatSimpleTime(Research().GetResearchTime(_groupId)));
}

// Sends the request with the transform of the button that stands for the chosen way, then goes
// back at once without looking at any result. Both click handlers end up here, either directly or
// through a callback of another window.
void ResearchDetailMediator::Start(bool isInstant) {
  const auto& button = isInstant ? _instantButton : _researchButton;
  Research().RequestResearchStart(_groupId, button->Get<engine::RectTransform>(), isInstant);
  UIManager::Instance().BackToPrevious();
}

// Starts at once when nothing is lacking. Otherwise the shortage window opens with the missing
// amounts, and its callback starts the same timed research.
void ResearchDetailMediator::OnResearchClicked() {
  const Amounts lacking = Research().GetLackResources(_groupId);
  if (lacking.empty()) {
    Start(false);
  } else {
    Utils::OpenResourceNotEnoughMediator(Utils::I18N("id_uppercase_lacking_resource"),
                                         Utils::I18N("research_resource_not_enough"),
                                         Utils::I18N("id_uppercase_research"), lacking,
                                         Delegate<void()>::While(this, [this] { Start(false); }));
  }
}

// Nothing is spent yet: the question window calls back after the player agrees and has enough
// diamonds, and Start(true) runs just then.
void ResearchDetailMediator::OnInstantClicked() {
  const auto question = std::make_shared<DiamondConsumeParameter>();
  question->title = Utils::I18N("id_uppercase_confirm");
  question->content = Utils::I18N("confirm_gold_spend_cooldown_instant_description");
  // Asked again at the click with the same arguments as in Refresh, so the question does not
  // depend on the text on the button.
  question->price = Research().GetResearchCost(_groupId, true);
  question->callback = Delegate<void()>::While(this, [this] { Start(true); });
  UIManager::Instance().Open(UINameConstant::DiamondConsumeUIMediator, question);
}

void ResearchDetailMediator::OnInfoClicked() {
  ShowBonus(_groupId);
}

void ResearchingMediator::Describe(WindowDescription<Self>& window) {
  window.Size(860, 0);
  window.Bind(FIELD(_name), "p_text_title");
  window.Child("p_group_research").Row();
  window.Bind(FIELD(_node), "p_node").In("p_group_research");
  window.Child("p_group_texts").In("p_group_research");
  window.Bind(FIELD(_desc), "p_text_desc").In("p_group_texts").Size(560, 72);
  window.Child("p_group_values").In("p_group_texts").Row();
  window.Bind(FIELD(_current), "p_value_current").In("p_group_values");
  window.Bind(FIELD(_next), "p_value_next").In("p_group_values");
  window.Child<engine::Button>("p_btn_info").In("p_group_values").Click(&Self::OnInfoClicked).Size(130, 48);
  window.Child<engine::Text>("p_text_info").In("p_btn_info").Label("id_uppercase_info");
  window.Bind(FIELD(_running), "p_group_running");
  window.Bind(FIELD(_progress), "p_progress_bar").In("p_group_running");
  window.Bind(FIELD(_time), "p_text_time").In("p_group_running");
  window.Child("p_group_buttons").In("p_group_running").Row();
  window.Bind(FIELD(_cancel), "p_btn_cancel").In("p_group_buttons").Click(&Self::OnCancelClicked);
  window.Child<engine::Text>("p_text_cancel").In("p_btn_cancel").Label("id_uppercase_cancel");
  window.Bind(FIELD(_instant), "p_btn_instant").In("p_group_buttons").Click(&Self::OnInstantClicked);
  window.Child("p_group_price").In("p_btn_instant").Row();
  window.Child<engine::Image>("p_icon_diamond").In("p_group_price").Sprite("sp_icon_diamond").Size(36, 36);
  window.Bind(FIELD(_price), "p_value_price").In("p_group_price");
  // Hidden at first; OnOpen shows it when this group is not the one being researched.
  window.Bind(FIELD(_idle), "p_group_idle").Row().Hidden();
  window.Child<engine::Text>("p_text_idle").In("p_group_idle").Label("id_all_researched");
  window.Sample([] { return SampleGroup(); });
}

// Fills the texts once, then picks the running or the idle area by comparing this group with the
// one being researched. Unlike the detail window, it does not redraw on a change but closes.
void ResearchingMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _groupId = GroupOf(parameter);
  // Both flags are set before FeedData, so the first drawing of the node already takes them into
  // account. The window has a progress bar of its own.
  _node->StopViewDetail();
  _node->StopShowProgress();
  _node->FeedData(_groupId);
  _name->SetText(LocGroupName(_groupId));
  _desc->SetText(LocGroupDesc(_groupId));
  _current->SetText(CurrentText(_groupId));
  _next->SetText(NextText(_groupId));
  const bool isRunning = Research().GetResearchingGroupId() == _groupId;
  // The gain of the next level is hidden for a group that is not being researched, as it may have
  // no further level.
  BrimUtils::SetVisible(_next, isRunning);
  _running->SetActive(isRunning);
  _idle->SetActive(!isRunning);
  // An idle group has no countdown, so it needs no ticks. RefreshTime follows directly, so that
  // the bar and price are filled before the first tick.
  if (isRunning) {
    GameFacade::Instance().AddTicker(this);
    RefreshTime();
  }
  EventManager::Instance().AddListener(ResearchEvent::RESEARCH_CHANGED, To<&Self::OnResearchChanged>(this));
}

void ResearchingMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Called even if the ticker was never added or RefreshTime has already removed it, so a
  // RemoveTicker for an unregistered ticker has to be harmless.
  GameFacade::Instance().RemoveTicker(this);
  EventManager::Instance().RemoveListener(ResearchEvent::RESEARCH_CHANGED,
                                          To<&Self::OnResearchChanged>(this));
  _node->Release();
}

void ResearchingMediator::RefreshTime() {
  // The job is fetched on each call and not kept, since it can end between two ticks.
  if (const auto job = Research().GetJob()) {
    _progress->SetValue(job->PastPercent());
    _time->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    _price->SetText(FinishPrice(*job));
  } else {
    // Without a job the ticking ends here; the last values stay on screen until the window closes.
    GameFacade::Instance().RemoveTicker(this);
  }
}

void ResearchingMediator::OnCancelClicked() {
  Research().CancelResearch(_groupId, _cancel->Get<engine::RectTransform>());
}

void ResearchingMediator::OnInstantClicked() {
  Research().SpeedUp(_instant->Get<engine::RectTransform>());
}

void ResearchingMediator::OnInfoClicked() {
  ShowBonus(_groupId);
}

void ResearchBonusItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_currentMark), "p_icon_current").Sprite("sp_sign_right").Size(32, 32);
  part.Bind(FIELD(_level), "p_value_level");
  part.Bind(FIELD(_value), "p_value_benefit");
}

void ResearchBonusItem::OnFeedData(const DataObject& data) {
  // Data of another type is ignored and leaves the row as it was.
  if (const auto* row = data.As<Data>()) {
    _level->SetText(row->level);
    _value->SetText(row->value);
    BrimUtils::SetVisible(_currentMark, row->isCurrent);
  }
}

void ResearchBonusMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(720, 600);
  window.Bind(FIELD(_title), "p_text_title");
  window.Child("p_group_columns").Row();
  window.Child<engine::Text>("p_text_level").In("p_group_columns").Label("id_level");
  window.Bind(FIELD(_column), "p_text_column").In("p_group_columns");
  window.Child<engine::ScrollView>("p_scroll_rows");
  // The template itself stays hidden and serves as the model for the rows of the pool.
  window.Bind(FIELD(_rowTemplate), "p_row_template").In("p_scroll_rows").Hidden();
  window.Sample([] { return SampleGroup(); });
}

// Builds one row per level of the group and marks the level reached so far. The list is a
// snapshot: the window neither listens nor ticks, so it changes on the next opening.
void ResearchBonusMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const int32_t group = GroupOf(parameter);
  _title->SetText(LocGroupName(group));
  // A group without a benefit row still gets its list, just with an empty column heading.
  const auto* benefit = ConfigRefer::BenefitsConfig().Find(Research().GetBenefitId(group));
  _column->SetText(benefit ? benefit->LocName() : "");
  // As in the main window, the template is given once and the pool is reset before each filling.
  if (_rows.ReusedList().empty()) {
    _rows.Initialize(_rowTemplate);
  }
  _rows.Reset();
  const int32_t current = Research().GetCurrentResearchId(group);
  for (const int32_t id : Research().GetAllResarchIds(group)) {
    const auto* research = ConfigRefer::ResearchMainConfig().Find(id);
    // An id missing from the config is passed over before a pool item is taken, so it leaves no
    // blank row.
    if (research == nullptr) {
      continue;
    }
    const auto row = std::make_shared<ResearchBonusItem::Data>();
    row->level = std::to_string(research->Level);
    // Shows the level's own benefit value and not the difference to the level before, unlike
    // NextText.
    row->value = BenefitExtension::GetBenefitDescription(research->Benefits.benefit_id,
                                                         research->Benefits.benefit_value, false, true);
    // Compares ids and not levels. With ids 11, 12 and 13 and a current id of 12, the second row
    // gets the mark; if no id matches, no row does.
    row->isCurrent = id == current;
    _rows.GetItem().FeedData(row);
  }
}
