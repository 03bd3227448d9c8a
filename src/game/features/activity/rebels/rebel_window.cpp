// RebelUIMediator: the rebels' invasion, with a page for each of its phases.
#include "base/parse_number.h"
#include "data/config/fallen_knight.h"
#include "data/db/city.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/center/activity_samples.h"
#include "game/features/activity/rebels/parameters.h"
#include "game/features/activity/rebels/rebel_module.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "net/requests/activity.h"

namespace {

RebelModule& Rebels() {
  return ModuleRefer::RebelModule();
}

}  // namespace

/// Before and after the invasion.
class RebelDisable : public BaseComponent {
 public:
  using Self = RebelDisable;
  static void Describe(WindowDescription<Self>& part) {
    part.Card().Grow().Paragraph(BIND(discription_text, "p_text_discription_1"));
    part.Foot()
        .Button("id_uppercase_view_rewards", &Self::OnRewardsButtonCallBack)
        .Name("p_btn_view_rewards");
  }

  // ChangePage sends here what is neither OPEN nor DOING, so the last text, the one for a finished
  // event, stands for CLOSE. The state is read as of now, not as of the last frame.
  void Show() {
    const RebelModule::RebelState state = Rebels().GetActivityState();
    discription_text->SetText(
        Utils::I18N(state == RebelModule::RebelState::NOTOPEN ? "event_fallen_knight_one_liner"
                    : state == RebelModule::RebelState::LOCK  ? "event_fallen_knight_missed_tip"
                                                              : "event_fallen_knight_finish_tip"));
  }

 private:
  void OnRewardsButtonCallBack() { Rebels().LoadScoreAndRank(); }

  Ref<engine::Text> discription_text;
};

/// Officers choose how hard the invasion will be, and begin it.
class RebelPlan : public BaseComponent {
 public:
  using Self = RebelPlan;
  static void Describe(WindowDescription<Self>& part);
  void Show();

 private:
  void SetDifficulty(int32_t level);
  void OnLeftInputButtonClick() { SetDifficulty(current_level - 1); }
  void OnRightInputButtonClick() { SetDifficulty(current_level + 1); }
  void OnInputChanged();
  void OnInputEntered() { SetDifficulty(current_level); }
  void OnStartButtonCallBack();
  void OnRewardsButtonCallBack() { Rebels().LoadScoreAndRank(); }

  Ref<engine::SceneObject> r123_root;
  Ref<engine::Text> r123_text;
  Ref<engine::SceneObject> r45_root;
  Ref<engine::Button> r45_input_button_left;
  Ref<engine::InputField> r45_input_text;
  Ref<engine::Button> r45_input_button_right;
  Ref<engine::Text> r45_text_discription;
  Ref<engine::Button> r45_start_button;
  // Show sets it from the event's max_score. Until then 1 keeps the range that SetDifficulty
  // clamps to from being empty.
  int32_t max_level = 1;
  // Survives a new Show, which merely clamps it to the new maximum. A push that redraws the page
  // therefore leaves the officer's choice alone.
  int32_t current_level = 1;
};

/// The wave that is attacking now.
class RebelUnderway : public BaseComponent {
 public:
  using Self = RebelUnderway;
  static void Describe(WindowDescription<Self>& part);
  void Show();
  void Tick();

 private:
  void OnBattleButtonCallBack() { ModuleRefer::WarListModule().OpenWarList(); }
  void OnRewardsButtonCallBack() { Rebels().LoadScoreAndRank(); }

  Ref<engine::Text> invasion_text;
  Ref<engine::Text> wave_attacking_text;
  Ref<engine::Text> wave_next_text;
  Ref<engine::Text> coord_text_value;
  Ref<CoordinateJumper> coord_button;
  Ref<engine::Text> troops_value_text;
};

// OnOpen hands the event to the module if it is new there. From then on the window reads the
// module, not its parameter: ChangePage picks the page for the state and has it fill itself, and
// Tick renews what depends on the clock. The pages keep no copy of the event, so showing them
// again is enough to bring them up to date.
class RebelUIMediator : public Window<RebelParameter> {
 public:
  using Self = RebelUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RebelParameter& given) override;
  void ChangePage();
  void Tick();

  Ref<engine::Image> _picture;
  Ref<engine::Text> start_time;
  Ref<StateSwitch> _pages;
  Ref<RebelDisable> _disable;
  Ref<RebelPlan> _plan;
  Ref<RebelUnderway> _underway;
};

REGISTER_PART(RebelDisable);
REGISTER_PART(RebelPlan);
REGISTER_PART(RebelUnderway);
REGISTER_WINDOW(RebelUIMediator);

// Builds both the card for plain members and the one for officers; Show reveals one of them by the
// player's rank in the alliance.
void RebelPlan::Describe(WindowDescription<Self>& part) {
  part.Card().Paragraph("event_fallen_knight_description").Name("p_text_discription_2").Small();
  part.Card(BIND(r123_root, "p_case_r123")).Paragraph(BIND(r123_text, "p_text_r123"));
  Pane officers = part.Card(BIND(r45_root, "p_case_r45"));
  officers.Heading("id_select_difficulty").Name("p_text_choose_level").Centered();
  Pane choice = officers.Row();
  choice.Space();
  choice.IconButton(BIND(r45_input_button_left, "p_btn_last"), "sp_icon_arrow_left",
                    &Self::OnLeftInputButtonClick);
  // While the player types, OnInputChanged follows the text. TextEntered is needed besides,
  // because an emptied field is ignored there and has to be filled again when he is done.
  choice.Input(BIND(r45_input_text, "p_comp_text_input_field"), {}, &Self::OnInputChanged)
      .Size(120, 0)
      .Centered()
      .Field()
      .TextEntered(&Self::OnInputEntered);
  choice.IconButton(BIND(r45_input_button_right, "p_btn_next"), "sp_icon_arrow_right",
                    &Self::OnRightInputButtonClick);
  choice.Space();
  officers.Paragraph(BIND(r45_text_discription, "p_text_r45")).Centered().Small();
  part.Space();
  Pane foot = part.Foot();
  foot.Button("id_uppercase_view_rewards", &Self::OnRewardsButtonCallBack).Name("p_btn_view_rewards");
  foot.Button(BIND(r45_start_button, "p_btn_start_event"), "event_fallen_knight_start",
              &Self::OnStartButtonCallBack);
}

void RebelPlan::Show() {
  const bool isOfficer = ModuleRefer::PlayerModule().IsR4orAbove();
  SetVisible(r123_root, !isOfficer);
  // Set even when the card is hidden. A player below officer rank reads either that he has to wait
  // for an officer or that he needs an alliance first.
  r123_text->SetText(Utils::I18N(ModuleRefer::PlayerModule().IsInAllince()
                                     ? "event_fallen_knight_start_tip"
                                     : "event_fallen_knight_no_alliance"));
  SetVisible(r45_root, isOfficer);
  r45_input_text->contentType = engine::InputField::ContentType::IntegerNumber;
  SetVisible(r45_start_button, isOfficer);
  const auto& event = Rebels().RebelActivityData();
  const auto& difficulties = ConfigRefer::EventFallenKnightDifficultConfig();
  // Without an event the score counts as 0, which leaves what the table grants for no points.
  max_level = difficulties.GetDifficultByScore(event ? event->max_score : 0);
  // Null at the top of the table, and then the tip names the maximum alone. Otherwise it names the
  // present maximum, the score that the next difficulty requires and that difficulty's Id.
  const auto* next = difficulties.GetNextDifficult(max_level);
  r45_text_discription->SetText(next ? Utils::I18N("event_difficulty_tip", "0", max_level, "1",
                                                   AmountFormat::Shortest(next->RequireScore), "2", next->Id)
                                     : Utils::I18N("event_difficulty_max_tip", "0", max_level));
  // Has to come after max_level is set: it clamps the earlier choice to the new limit and sets
  // both arrows accordingly. With a choice of 4 and a new maximum of 3, the field shows 3.
  SetDifficulty(current_level);
}

// The arrows, the typed text and Show all come through here, so current_level stays within 1 and
// max_level. std::clamp requires max_level to be at least 1. With a maximum of 5, a typed 9
// becomes 5, the right arrow goes dead and the field is rewritten.
void RebelPlan::SetDifficulty(int32_t level) {
  current_level = std::clamp(level, 1, max_level);
  BrimGUIUtils::ButtonEnable(*r45_input_button_left, current_level > 1);
  BrimGUIUtils::ButtonEnable(*r45_input_button_right, current_level < max_level);
  // Writing only a differing text leaves the field alone while a valid number is typed. It also
  // ends the round trip should SetText report a change: the second call finds the same text and
  // stops.
  if (const std::string text = std::to_string(current_level); r45_input_text->GetText() != text) {
    r45_input_text->SetText(text);
  }
}

/// Who has erased the number is about to type another. If he doesn't, he gets the last choice back.
void RebelPlan::OnInputChanged() {
  if (const std::string typed = r45_input_text->GetText(); !typed.empty()) {
    SetDifficulty(ParseInt(typed, current_level));
  }
}

// Starting takes two steps, the message box and then the request. The page isn't switched here;
// that is left to ChangePage, once the module reports the new state.
void RebelPlan::OnStartButtonCallBack() {
  // The level is copied when the box opens, so the request carries the number chosen at that
  // moment, even if a redraw changes current_level meanwhile. The callback doesn't touch the page
  // itself, so it doesn't matter whether that still exists.
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("event_fallen_knight_start"),
                               .Content = Utils::I18N("event_fallen_knight_start_confirm"),
                               .ButtonText = Utils::I18N("id_uppercase_confirm"),
                               .ConfirmCallback = [level = current_level] {
                                 SendRequest(ActivityStartKnightParameter(level), Lockable::Screen());
                               }});
}

void RebelUnderway::Describe(WindowDescription<Self>& part) {
  Pane wave = part.Card();
  wave.Heading(BIND(invasion_text, "p_text_invasion_wave"));
  wave.Text(BIND(wave_attacking_text, "p_text_attacking_discription")).Bold();
  wave.Text(BIND(wave_next_text, "p_text_next_wave"));
  Pane facts = part.Card();
  facts.Figure("id_fallen_knight_troops", BIND(troops_value_text, "p_value_rebel_troops"));
  Pane origin = facts.Row();
  origin.Text("id_origin").Name("p_text_coord");
  origin.Part(BIND(coord_button)).Size(260, 44);
  part.Space();
  Pane foot = part.Foot();
  foot.Button("id_uppercase_view_rewards", &Self::OnRewardsButtonCallBack).Name("p_btn_view_rewards");
  foot.Button("id_uppercase_battle_details", &Self::OnBattleButtonCallBack).Name("p_btn_battle_details");
}

void RebelUnderway::Show() {
  wave_attacking_text->SetText(BrimGUIUtils::GetColoredText(
      engine::Color(1, 0, 0), Utils::I18N("event_fallen_knight_attack_in_progress")));
  const auto& event = Rebels().RebelActivityData();
  // What follows reads the event, so without one the wave, the troops and the place stay as they
  // were.
  if (!event) {
    return;
  }
  const auto& waves = ConfigRefer::EventFallenKnightMainConfig();
  // After the last wave the level runs past the table. With 20 waves and a level of 21 this gives
  // 20, and the title and the troops remain those of the last wave.
  const int32_t level = std::min(event->level, static_cast<int32_t>(waves.Count()));  // the last may fight on
  const auto* wave = waves.GetByWawe(level);
  invasion_text->SetText(Utils::I18N("event_fallen_knight_next_wave", "0", level));
  // Find takes its key as text, hence the conversion of the number.
  const auto* difficulty =
      ConfigRefer::EventFallenKnightDifficultConfig().Find(std::to_string(event->difficult));
  // An unknown difficulty counts as a rate of 1, an unknown wave as no troops. The product is a
  // double and loses its fraction in the cast: 25 troops at a rate of 1.5 make 37.5, shown as 37.
  const double troops = wave ? wave->TroopCount * (difficulty ? difficulty->TroopsRate : 1) : 0;
  troops_value_text->SetText("x" + AmountFormat::Whole(static_cast<int64_t>(troops)));
  const auto& city = ModuleRefer::PlayerModule().City();
  // The event holds x and y alone, which lie in the player's own kingdom, so the kingdom is taken
  // from his city, or 0 without a city.
  coord_button->FeedData(
      DataObject::Of(Coordinate(static_cast<int32_t>(city ? city->kid : 0), event->x, event->y)));
  // Fills the countdown at once instead of leaving the old text for up to a second.
  Tick();
}

// WaveLeftTime is negative when no wave runs, and that hides the line. At exactly 0 it still
// shows. The text is written in both cases, but a negative number is never seen.
void RebelUnderway::Tick() {
  const int64_t left = Rebels().WaveLeftTime();
  SetVisible(wave_next_text, left >= 0);
  wave_next_text->SetText(Utils::I18N("event_fallen_knight_wave_timer_num", "0", left));
}

void RebelUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_fallen_knight_title").Sample([] {
    return RebelParameter{ModuleRefer::ActivityModule().GetActivity(ActivityConstant::ACTIVITY_REBEL_EVENT)};
  });
  auto [picture, facts] = window.Columns(5, 4);
  picture.Stage().Image(BIND(_picture)).Grow();
  facts.Card().Amount("sp_icon_time", BIND(start_time, "p_text_time")).Bold();
  // The parts are numbered from 0 in the order in which they are added here. ChangePage and Tick
  // use these numbers, so a part put in between means changing them there too.
  Pane pages = facts.States(BIND(_pages)).Grow();
  pages.Part(BIND(_disable, "p_stage_1_and_4"));
  pages.Part(BIND(_plan, "p_stage_2"));
  pages.Part(BIND(_underway, "p_stage_3"));
}

void RebelUIMediator::OnOpen(const RebelParameter& given) {
  // Without an event nothing is filled and no listener is set, so the window stays as it was
  // built.
  if (!given.activityData) {
    return;
  }
  // Pushes may have told more of the same event since the list came.
  const auto& known = Rebels().RebelActivityData();
  // The start time tells one event from another. If it is the same, the module's data is kept,
  // since taking the parameter could set the wave back to an older one.
  if (!known || known->start_time != given.activityData->start_time) {
    Rebels().LoadRebelActivityData(given.activityData);
  }
  if (const auto* group = Rebels().RebelActivityData()->activityGroup) {
    ShowSprite(_picture, group->Image);
  }
  // One handler serves the three events because it reads the state afresh. Neither their order nor
  // two of them in a row makes a difference.
  Listen().Event(EventConstant::ACTIVITY_REBEL_STATE_CHANGE, &Self::ChangePage);
  Listen().Event(EventConstant::ACTIVITY_REBEL_WAVE_CHAGNE, &Self::ChangePage);
  Listen().Event(EventConstant::ACTIVITY_LIST_UPDATE, &Self::ChangePage);
  Listen().EverySecond(&Self::Tick);
  // The events tell of later changes, so the first page has to be chosen by hand.
  ChangePage();
}

// Switches to the page first and fills it afterwards. It may run again for the same state, as with
// a new wave during DOING, where the page stays and its contents are renewed.
void RebelUIMediator::ChangePage() {
  switch (Rebels().GetActivityState()) {
    case RebelModule::RebelState::OPEN:
      _pages->Show(1);
      _plan->Show();
      break;
    case RebelModule::RebelState::DOING:
      _pages->Show(2);
      _underway->Show();
      break;
    default:
      _pages->Show(0);
      _disable->Show();
  }
  // The line at the top depends on the state as well, so it changes together with the page and not
  // a second later.
  Tick();
}

void RebelUIMediator::Tick() {
  start_time->SetText(Rebels().GetActivityStateTimeString());
  const auto& event = Rebels().RebelActivityData();
  // Holds from end_time itself: an event that ends at 1000 asks for a reload at 1000, not 1001. It
  // goes on holding at later ticks until the module has other data.
  if (event && ServerTime::Now() >= event->end_time) {
    ModuleRefer::ActivityModule().ReloadAfter(event->end_time);  // the list has the next one
  }
  // Of the three pages, the one with the running wave is the one that has a countdown.
  if (_pages->Shown() == 2) {
    _underway->Tick();
  }
}
