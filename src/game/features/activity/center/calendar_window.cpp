// ActivityCenterTableUIMediator: all timed events with what they do in the next two weeks.
#include <ranges>

#include "engine/animation/tween.h"
#include "engine/scene/component_type.h"
#include "game/base/activity_constant.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/center/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/red_point_badges.h"

namespace {

constexpr int32_t DateDays = 14;
constexpr int32_t DaysSeen = 7;
constexpr float HeadWidth = 336;
constexpr float RowHeight = 104;
// This is also the width of the mask, so one shift brings exactly the next seven days into view. A
// day is 800 / 7, about 114.3 wide, and the whole strip of fourteen is 1600.
constexpr float Move = 800;  // from one week to the other
constexpr float DayWidth = Move / DaysSeen;

int64_t GetDateTime(int32_t index) {
  // Keeps the present time of day: index 0 is this moment and index 1 is the same time tomorrow,
  // not midnight.
  return ServerTime::Now() + index * Utils::ONE_DAY_IN_SECONDS;
}

}  // namespace

/// A strip of days, of which one page is seen at a time.
class AcitivityMoveScript : public engine::Component {
 public:
  void PageAnimationPlay(bool toSecondPage) {
    // Days of both pages pass behind the mask during the move, so all of them must draw. ShowPage
    // hides the other week again when the tween completes.
    ShowDays(0, DateDays);
    _tween =
        engine::TweenAnchoredPosition(Rect(), {PositionOf(toSecondPage), Rect().AnchoredPosition().y}, 0.3f)
            .SetEase(engine::Ease::InOutQuad)
            .OnComplete([this, toSecondPage] { ShowPage(toSecondPage); });
  }
  void JumpTo(bool secondPage) {
    // A tween still running would go on moving the strip away from the position set here. That
    // matters for a table cell that is fed a new row in the middle of a move.
    _tween.Stop();
    Rect().SetAnchoredPosition({PositionOf(secondPage), Rect().AnchoredPosition().y});
    ShowPage(secondPage);
  }
  bool IsMoving() const { return _tween.IsPlaying(); }
  static void Describe(engine::ComponentDescription<AcitivityMoveScript>&) {}

  /// Adds the strip to a row, behind a mask as wide as a page.
  template <class Day>
  static void DescribeIn(Pane row, Binding days, float height) {
    Pane mask = row.Stack().Size(Move, height).template With<engine::Mask>();
    mask.Repeat<Day>(std::move(days))
        .Sideways()
        .Spacing(0)
        .Size(DayWidth * DateDays, height)
        .At(Edge::Left, {0, 0})
        .template With<AcitivityMoveScript>();
  }

 private:
  static float PositionOf(bool secondPage) { return secondPage ? -Move : 0; }
  void ShowPage(bool secondPage) {
    // The second page starts at 14 - 7 = 7 and shows days 7 to 13; the upper bound of ShowDays is
    // exclusive.
    const int32_t first = secondPage ? DateDays - DaysSeen : 0;
    ShowDays(first, first + DaysSeen);
  }
  /// The others keep their places, but draw nothing.
  void ShowDays(int32_t from, int32_t to) {
    const PartList& days = *Get<PartList>();
    for (int32_t day = 0; day < static_cast<int32_t>(days.Count()); ++day) {
      // Only the first child is switched off, while the day's own object stays active and holds
      // its column. A Day class must therefore put all it draws into one first child, as the Stack
      // in both Describe methods does.
      const auto& face = days.At<BaseComponent>(static_cast<size_t>(day)).Place().Children().front();
      face->SetActive(day >= from && day < to);
    }
  }
  engine::RectTransform& Rect() const { return *engine::RectOf(Object()); }

  engine::Tween _tween;
};

REGISTER_COMPONENT(AcitivityMoveScript);

class ActivityDateLabel : public Part<int32_t> {
 public:
  using Self = ActivityDateLabel;
  static void Describe(WindowDescription<Self>& part) {
    // The inner Stack is the single child that AcitivityMoveScript::ShowDays switches on and off.
    Pane label = part.Size(DayWidth, 36).Stack().Size(DayWidth, 36);
    label.Text(BIND(_date)).Bold().Centered().Grow();
  }

 private:
  /// Today is yellow, and weekends are marked.
  void OnFeed(const int32_t& index) override {
    // sys_seconds counts in UTC, so the date and the weekday change at midnight UTC.
    const auto day = std::chrono::floor<std::chrono::days>(
        std::chrono::sys_seconds(std::chrono::seconds(GetDateTime(index))));
    // ISO numbering runs from 1 for Monday to 7 for Sunday, so 6 and above is the weekend.
    const unsigned weekday = std::chrono::weekday(day).iso_encoding();
    const auto month = static_cast<unsigned>(std::chrono::year_month_day(day).month());
    const std::string date = std::to_string(month) + Utils::FormatDateTime(Utils::DateTime(day), ".dd");
    // Today is tested first, so a weekend day that is today is yellow.
    _date->SetText(index == 0     ? BrimGUIUtils::GetColoredText("#FFFF00", date)
                   : weekday >= 6 ? BrimGUIUtils::GetColoredText("#ECA980FF", date)
                                  : date);
  }

  Ref<engine::Text> _date;
};

REGISTER_PART(ActivityDateLabel);

struct ActivityDataStatusItemData {
  std::shared_ptr<ActivityBaseCenterData> ActivityCenter;
  int32_t Index = 0;  // 0 is today
};

/// An event on one day.
class ActivityDataStatusItem : public Part<ActivityDataStatusItemData> {
 public:
  using Self = ActivityDataStatusItem;
  using State = ActivityBaseCenterData::State;

  static void Describe(WindowDescription<Self>& part) {
    Pane day = part.Size(DayWidth, RowHeight).Stack().Size(DayWidth, RowHeight);
    day.Image(BIND(imageBaseOpen, "p_base_open"), "sp_event_day_open").Grow();
    day.Image(BIND(imageBaseForecast, "p_base_forecast"), "sp_event_day_forecast").Grow();
    day.Image(BIND(gameObejctFigure, "p_base_figure"), "sp_icon_event_running").Size(52, 52).At(Edge::Middle);
    day.Paragraph(BIND(textSingle, "p_text_single"))
        .Small()
        .Centered()
        .Size(DayWidth - 32, RowHeight - 24)
        .At(Edge::Middle);
  }

  void Tick() {
    // Feeds the same item again, because its state and text depend on the current time. A cell
    // that has no item yet is skipped.
    if (HasItem()) OnFeed(Item());
  }

 private:
  void OnFeed(const ActivityDataStatusItemData& day) override {
    // GetStateString takes the state by reference and can change it; OpenSinge holds if it
    // doesn't.
    State state = State::OpenSinge;
    const std::string text = day.ActivityCenter->GetStateString(GetDateTime(day.Index), day.Index, state);
    // OpenSinge shows the open base with text, OpenImage the open base with the figure and no
    // text, and Forecast the forecast base with text. In another state the cell stays blank.
    SetVisible(imageBaseOpen, state == State::OpenSinge || state == State::OpenImage);
    SetVisible(imageBaseForecast, state == State::Forecast);
    SetVisible(gameObejctFigure, state == State::OpenImage);
    const bool hasText = state == State::OpenSinge || state == State::Forecast;
    textSingle->SetText(hasText ? text : "");
  }

  Ref<engine::Image> imageBaseOpen;
  Ref<engine::Image> imageBaseForecast;
  Ref<engine::Image> gameObejctFigure;
  Ref<engine::Text> textSingle;
};

REGISTER_PART(ActivityDataStatusItem);

struct ActivityWeekStatusItemData {
  std::shared_ptr<ActivityBaseCenterData> CenterData;
  // Points to the window's own flag instead of holding a copy. A row that is fed after a page turn
  // thus reads the current page, though its data was built before.
  std::shared_ptr<const bool> isSecondPage;  // the calendar's page
};

/// An event and its days.
class ActivityWeekStatusItem : public ListCell<ActivityWeekStatusItemData> {
 public:
  using Self = ActivityWeekStatusItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const ActivityWeekStatusItemData& row) override;
  void Tick();
  void TellGuide(std::string_view eventName) const;
  void eventButtonCallBack() { Item().CenterData->OnCellButtonPressOn(); }

  Ref<engine::Image> imageIconEventThumbnail;
  Ref<engine::Text> textEventName;
  Ref<HudPriorityPoint> hudprioritypointCompPriorityNotification;
  Ref<engine::Button> eventButton;
  Ref<PartList> StateItems;
};

REGISTER_PART(ActivityWeekStatusItem);

void ActivityWeekStatusItem::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, RowHeight).Row().Spacing(0);
  Pane head = row.CardRow(BIND(eventButton, "p_event_button")).Size(HeadWidth, RowHeight);
  head.OnClick(&Self::eventButtonCallBack);
  head.Image(BIND(imageIconEventThumbnail, "p_icon_event_thumbnail")).Size(68, 68);
  head.Paragraph(BIND(textEventName, "p_text_event_name")).Bold();
  head.Part(BIND(hudprioritypointCompPriorityNotification, "p_comp_priority_notification"))
      .Size(32, 32)
      .At(Edge::TopRight, {2, 2});
  AcitivityMoveScript::DescribeIn<ActivityDataStatusItem>(row, BIND(StateItems, "p_content_item_root"),
                                                          RowHeight);
}

void ActivityWeekStatusItem::OnFeed(const ActivityWeekStatusItemData& row) {
  ShowSprite(imageIconEventThumbnail, row.CenterData->GetImage());
  textEventName->SetText(row.CenterData->GetName());
  hudprioritypointCompPriorityNotification->FeedData(row.CenterData->PointID(), row.CenterData->GetPointNum(),
                                                     0, true);
  std::vector<ActivityDataStatusItemData> days;
  for (int32_t index = 0; index < DateDays; ++index) {
    days.push_back({row.CenterData, index});
  }
  StateItems->SetItems(days);
  // Must follow SetItems, since showing a page switches the days that exist at that moment. It
  // also puts a reused cell on the page that the rest of the calendar shows.
  StateItems->Get<AcitivityMoveScript>()->JumpTo(*row.isSecondPage);
  Listen().EverySecond(&Self::Tick);
  TellGuide(row.CenterData->Activity().event_name);
}

/// A guide to the rebels' event points at its row.
void ActivityWeekStatusItem::TellGuide(std::string_view eventName) const {
  // A reference, so the assignments below change the guide module's own target. A cell clears the
  // target only when it points at this cell's button, so feeding the row of another event
  // elsewhere doesn't take the rebels' target away.
  Ref<engine::SceneObject>& target = ModuleRefer::GuideModule().CacheTarget;
  if (eventName == ActivityConstant::ACTIVITY_REBEL_EVENT) {
    target = &eventButton->Object();
  } else if (target == &eventButton->Object()) {  // the cell had that row before
    target = nullptr;
  }
}

void ActivityWeekStatusItem::Tick() {
  for (size_t day = 0; day < StateItems->Count(); ++day) {
    // The row's one timer drives all its days, which have none of their own.
    StateItems->At<ActivityDataStatusItem>(day).Tick();
  }
}

class ActivityCenterTableUIMediator : public Window<> {
 public:
  using Self = ActivityCenterTableUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowDates();
  void RefreshAllActivity();
  void buttonMoveCallBack();

  Ref<TableView> tableviewContent;
  Ref<PartList> _dates;
  Ref<engine::Button> buttonMove;
  // One flag for the whole calendar, shared with each row. It is changed in place and must not be
  // replaced by a new pointer, or rows built earlier would keep reading the old page.
  std::shared_ptr<bool> _isSecondPage = std::make_shared<bool>(false);
};

REGISTER_WINDOW(ActivityCenterTableUIMediator);

void ActivityCenterTableUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("building_uppercase_delivery_hall");
  Pane head = window.Row().Spacing(0).Size(0, 44);
  head.Stack()
      .Size(HeadWidth, 44)
      .Button(BIND(buttonMove, "p_button_move"), "event_calendar_turn_page", &Self::buttonMoveCallBack);
  AcitivityMoveScript::DescribeIn<ActivityDateLabel>(head, BIND(_dates, "p_move_root"), 44);
  window.List<ActivityWeekStatusItem>(BIND(tableviewContent, "p_tableview_content"))
      .Empty("event_none_now")
      .Awaited();
}

void ActivityCenterTableUIMediator::OnOpen() {
  ShowDates();
  // At a change of day each index stands for another date, so both the head and the rows have to
  // be built again.
  Listen().Event<DayChangedEvent>([this] {
    ShowDates();
    RefreshAllActivity();
  });
  // Set up before the request below, whose answer reaches the table through this event.
  Listen().Event(EventConstant::ACTIVITY_LIST_UPDATE, &Self::RefreshAllActivity);
  // A list from an earlier request is shown at once, while the new one loads. With an empty list
  // the table gets no rows yet and is filled on the next update event.
  if (!ModuleRefer::ActivityModule().ActivityList().empty()) {
    RefreshAllActivity();
  }
  ModuleRefer::ActivityModule().LoadActivityList(true);
}

void ActivityCenterTableUIMediator::ShowDates() {
  _dates->SetItems(std::views::iota(0, DateDays));
  // New day labels all draw at first, so the page has to be applied again after SetItems. The
  // calendar stays on the week the player was looking at.
  _dates->Get<AcitivityMoveScript>()->JumpTo(*_isSecondPage);
}

/// What is over comes first, then what goes on, then what is announced.
void ActivityCenterTableUIMediator::RefreshAllActivity() {
  std::vector<std::shared_ptr<ActivityBaseCenterData>> events;
  for (const auto& activity : ModuleRefer::ActivityModule().ActivityList()) {
    // Create returns null for an event whose name has no registered kind, and such an event gets
    // no row.
    if (auto event = ActivityBaseCenterData::Create(activity)) {
      events.push_back(std::move(event));
    }
  }
  // Read once, so that the sort compares all events against the same moment and its order stays
  // consistent.
  const int64_t now = ServerTime::Now();
  std::ranges::stable_sort(events, {}, [now](const auto& event) {
    // False sorts before true: an event that is over gives (false, false), a running one (false,
    // true) and an announced one with an end (true, false). The stable sort keeps the module's
    // priority order within each group.
    return std::pair(event->InForeshow(now), event->InActivity(now));
  });
  std::vector<ActivityWeekStatusItemData> rows;
  for (const auto& event : events) {
    rows.push_back({event, _isSecondPage});
  }
  tableviewContent->SetItems(rows);
}

void ActivityCenterTableUIMediator::buttonMoveCallBack() {
  // The date strip stands for all strips here, as they start together and take equally long. A
  // press during the move is ignored.
  if (_dates->Get<AcitivityMoveScript>()->IsMoving()) {
    return;
  }
  *_isSecondPage = !*_isSecondPage;
  // The flag has been flipped already, so a row fed during the move jumps straight to the new
  // page. The search from the window's object takes in the head's strip as well as the rows',
  // which keeps dates and events aligned.
  for (AcitivityMoveScript* strip : Object().GetAllInChildren<AcitivityMoveScript>(false)) {
    strip->PageAnimationPlay(*_isSecondPage);
  }
}
