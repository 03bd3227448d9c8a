// What can be tapped now, and which of it promises most.
#include "game/driver/roaming.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <optional>
#include <set>

#include "data/db/kingdom_map.h"
#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "engine/physics/pointer_listener.h"
#include "engine/ui/widgets.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/tips_event_trigger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/curiosity.h"
#include "game/driver/driver.h"
#include "game/driver/recovery.h"
#include "game/driver/screen_reading.h"
#include "game/driver/server_control.h"
#include "game/driver/window_tour.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/player/player_module.h"
#include "game/ui/restart_dialogs.h"

namespace {

using namespace std::chrono_literals;

// Windows on these layers shut off what is behind them: Choices stops at the first one, Move taps
// no random point while one is open, and only they are counted as twins.
constexpr UIMediatorType BlockingLayers =
    UIMediatorType::Dialog | UIMediatorType::Popup | UIMediatorType::Tip | UIMediatorType::SystemMsg;
constexpr size_t StepsBeforeError = 12;
constexpr Driver::Seconds Glance(0.3);  // after each move
constexpr Driver::Seconds LongPress(1);
constexpr Driver::Seconds LongestLoading(30);
constexpr int MovesInScene = 75;
constexpr std::chrono::seconds Breaks[] = {1min, 10min, 2h, 9h, 24h};
// Of the texts below; no faults where a window shows them.
constexpr const char* GapOfOwn = "{0}%s";
constexpr const char* NumberOfOwn = "99999999999999999999";
constexpr const char* RoamingTexts[] = {"",
                                        "7",
                                        "0",
                                        "-1",
                                        NumberOfOwn,
                                        "Robin",
                                        "Zoë 龍 🙂",
                                        "<b>{0}%s",
                                        "a rather long text that goes on and on and on and on and on and on"};

// Makes texts comparable that differ only in numbers: "Level 3" and "Level 12" both become "Level
// ".
std::string WithoutDigits(std::string text) {
  std::erase_if(text, [](char character) { return character >= '0' && character <= '9'; });
  return text;
}

// Plays at random for one run. Each turn makes a move, waits until the game can be played again
// and takes notes; after a stretch of moves the faults stop, the game has to recover, and another
// scene follows. Curiosity learns from the choices and so steers the later ones.
class Roamer {
 public:
  // All draws come from this one generator, even the seed for the server's faults, so adding or
  // moving a draw changes the rest of a run.
  Roamer(Driver& player, int seed, RoamingMood mood) : _player(player), _random(seed), _mood(mood) {}

  RoamingReport Run(int count) {
    const bool toleratedErrors = _player.TolerateErrors(true);
    _player.Frames().SetImpatient(true);
    _player.RunUntil(&IsPlayable, LongestLoading);
    if (_mood.trouble > 0) {
      // How the prize pool, the login and the query behind it log a refusal.
      _player.Errors().Allow("ResponseCallback ERROR:");
      _player.Errors().Allow("CallInit failed");
      _player.Errors().Allow("main query failed");
    }
    // Comes after the refusals have been allowed, as the first one may be logged at once. With a
    // share of 0 it sends an empty list of rules.
    MakeTrouble(_mood.trouble);
    for (int move = 1; move <= count; ++move) {
      try {
        _mood.impatience > 0 && _random.Range(0.f, 1.f) < _mood.impatience ? Rush() : Move();
      } catch (const DriverFailure&) {  // the target has gone or was covered meanwhile: a player's bad luck
      }
      _player.Pass(Glance);
      // A game that doesn't come back within 30 seconds ends the run, without the check for
      // recovery.
      if (!_player.RunUntil(&IsPlayable, LongestLoading)) {
        Note(_report.errors, "the game hangs behind its loading screen or its clouds");
        break;
      }
      TakeNotes();
      // With a count of 200 it rests after moves 75, 150 and 200, and goes on to another scene
      // after the first two. A rest that falls into the tutorial is left out, not made up for.
      if (const bool isLast = move == count; (isLast || move % MovesInScene == 0) && !IsInTutorial()) {
        Rest();
        if (!isLast) {
          GoOn();
        }
      }
    }
    _player.Frames().SetImpatient(false);
    _player.TolerateErrors(toleratedErrors);
    return std::move(_report);
  }

 private:
  // Stands for either an object or a tile. Curiosity remembers it by `thing`, so that has to come
  // out the same each time.
  struct Choice {
    Curiosity::Thing thing;
    Ref<engine::SceneObject> object;  // none for a tile of the map
    Coordinate tile;
    float interest = 0;
  };

  /// With its intro. It decides itself where it goes on, and has rows of its own.
  static bool IsInTutorial() {
    const auto tutorial = std::dynamic_pointer_cast<NewbieModule>(
        ModuleManager::Instance().RetrieveModule(typeid(NewbieModule)));
    return UIManager::Instance().IsOpened(UINameConstant::HudCinematic) ||
           (tutorial && tutorial->IsRunning());
  }

  // True also before the game has arrived if a window waits for the player, since he has to tap it
  // to get any further.
  static bool IsPlayable() {
    using enum UIMediatorType;
    return IsInTutorial() || Driver::HasArrived() || UIManager::Instance().HasOpenUIMediator(SystemMsg) ||
           UIManager::Instance().IsOpened(UINameConstant::MessageBoxTwoTopmostMediator) ||
           UIManager::Instance().IsOpened(UINameConstant::UserAgreementUIMediator);
  }

  /// From now on this share of the server's answers is late, lost, refused or given twice, unless FAULTS in
  /// the environment has other rules. The real-time connection ends, too.
  void MakeTrouble(float share) {
    const char* chosen = std::getenv("FAULTS");
    // A share of 0 wins over FAULTS, because Rest needs the faults gone in any case.
    const Json rules = share <= 0 ? Json::Array() : chosen ? Json::Parse(chosen) : MixedFaults(share);
    ServerControl::Ask("faults?seed=" + ToText(_random.Range(0, 1000)), rules);
    if (share > 0) {
      const int64_t uid = ModuleRefer::PlayerModule().Uid();
      ServerControl::Ask("gate", Json::Object({{"action", "drop"}, {"uid", uid}}));
    }
  }

  static Json MixedFaults(float share) {
    Json rules = Json::Array();
    for (const char* rule : {R"({"kind": "delay", "ms": 200})", R"({"kind": "lose"})", R"({"kind": "cut"})",
                             R"({"kind": "truncate"})", R"({"kind": "repeat"})",
                             R"({"kind": "answer", "ok": 0, "code": 1030, "msg": "not allowed"})"}) {
      // The six kinds divide the share evenly: 0.3 gives each of them 0.05.
      rules.Add(Json::Parse(rule)).Set("share", share / 6);
    }
    return rules;
  }

  // The faults end first, for LastingTrouble asks whether the game gets well on a good network.
  // GoOn brings them back; after the last move they stay off.
  void Rest() {
    MakeTrouble(0);
    for (std::string& trouble : LastingTrouble(_player)) {
      Note(_report.errors, std::move(trouble));
    }
  }

  /// After a while, to the scene that the player has seen least of. Now and then he starts the game anew.
  void GoOn() {
    try {
      _player.Skip(Breaks[_random.Range(0, static_cast<int>(std::size(Breaks)))]);
      // The upper end isn't drawn, so one break in five ends with a restart, after which no scene
      // is picked.
      if (_random.Range(0, 5) == 0) {
        Utils::RestartGame();
        // Waits until the old game is gone; otherwise Arrive could find it still standing and
        // return too early.
        _player.RunUntil([] { return !Driver::HasArrived(); }, Driver::Patience);
        _player.Arrive();
        // Ids may begin again with the new game, and windows with lower ones would pass as known.
        _newestWindow = 0;
        MakeTrouble(_mood.trouble);
        return;
      }
    } catch (const DriverFailure& failure) {
      Note(_report.errors, failure.Problem());
    }
    const std::vector<std::string> scenes = Driver::Scenes();
    // The city and the kingdom get three times the moves of other scenes: 150 moves in CityScene
    // count as 50 and come before another scene with 75. A scene not seen yet is entered with 0
    // and so comes early.
    const std::string& next = *std::ranges::min_element(scenes, {}, [this](const std::string& scene) {
      const bool hasMost = scene == "CityScene" || scene == "KingdomScene";
      return _report.scenes[scene] / (hasMost ? 3 : 1);
    });
    try {
      _player.GoTo(next);
    } catch (const DriverFailure& failure) {
      Note(_report.errors, failure.Problem());
      _report.scenes[next] += MovesInScene;  // the others first
    }
    MakeTrouble(_mood.trouble);
  }

  /// The controls from the window in front down to the first one that blocks the rest, and the things of the
  /// scene.
  std::vector<Choice> Choices() {
    std::vector<Choice> choices;
    _curiosity.LookAround();
    const std::vector<UIMediator*> windows = ScreenReading::OpenWindows();
    // A way out is worth as much as the windows behind the front one promise: a hope of 0.5 gives
    // 0.3, and it is never less than 0.15. It has to be set before anything is weighed, since
    // Weigh reads it.
    _interestInWaysOut = 0.15f;
    for (size_t i = 0; i + 1 < windows.size(); ++i) {
      _interestInWaysOut =
          std::max(_interestInWaysOut, 0.6f * _curiosity.HopeFor(windows[i]->Property.UIName()));
    }
    for (auto window = windows.rbegin(); window != windows.rend(); ++window) {
      const UIMediatorType layer = (*window)->Property.Type();
      for (engine::Component* part : (*window)->Object().GetAllInChildren<engine::Component>()) {
        if (dynamic_cast<engine::IPointerClickHandler*>(part) || dynamic_cast<engine::Slider*>(part) ||
            HidesRows(dynamic_cast<engine::ScrollView*>(part))) {
          choices.push_back(Weigh(part->Object(), layer == UIMediatorType::Hud ? 0.15f : 0));
        }
      }
      // Nothing behind this window can be tapped through it, so the search ends here, before the
      // scene. The blocker itself is offered too, and Weigh treats it as a way out.
      if (IsInMask(layer, BlockingLayers)) {
        if (const auto blocker = engine::FindActive("ZBlock")) {
          choices.push_back(Weigh(*blocker, 0));
        }
        return choices;
      }
    }
    for (engine::Collider* collider : engine::Collider::All()) {
      if (collider->Get<engine::PointerListener>()) {
        choices.push_back(Weigh(collider->Object(), 0.2f));
      }
    }
    if (SceneManager::Instance().CurrentScene().get() == SceneRefer::KingdomScene()) {
      AddTiles(choices);
    }
    return choices;
  }

  /// `reluctance` lets what is in front come first.
  Choice Weigh(engine::SceneObject& object, float reluctance) {
    // Counters and levels change while the control stays the same, so digits are dropped before
    // Curiosity gets the text.
    const std::string path = ScreenReading::PathOf(object);
    return Weigh({.thing = {path, WithoutDigits(FirstTextOfRow(object))}, .object = &object}, reluctance);
  }
  Choice Weigh(Choice choice, float reluctance) {
    constexpr const char* WaysOut[] = {"close", "_back", "ZBlock"};
    const std::string& place = choice.thing.place;
    const bool isWayOut =
        std::ranges::any_of(WaysOut, [&place](const char* name) { return place.find(name) != place.npos; });
    const float interest = isWayOut ? _interestInWaysOut : _curiosity.InterestIn(choice.thing);
    // The draw lets a slightly duller thing win now and then: an interest of 0.5 on the HUD ends
    // between 0.35 and 0.55.
    choice.interest = interest - reluctance + _random.Range(0.f, 0.2f);
    return choice;
  }

  /// Tells a control from the same one in other rows, or in message boxes that say something else.
  static std::string FirstTextOfRow(const engine::SceneObject& object) {
    // The nearest AttributeHelper upwards marks the row. Without one the text is empty, and the
    // path alone tells the control.
    const engine::Transform* row = &object.Place();
    while (row != nullptr && !row->Get<AttributeHelper>()) {
      row = row->Parent();
    }
    const auto* text = row ? row->Object().GetInChildren<engine::Text>() : nullptr;
    return text ? text->GetText() : "";
  }

  /// What stands on the map is no object. One of each kind is enough.
  void AddTiles(std::vector<Choice>& choices) {
    const PlayerModule& player = ModuleRefer::PlayerModule();
    std::set<std::string> kinds;
    for (const KingdomMapDatabaseCell* tile : DBRefer::KingdomMapDatabase().Rows()) {
      const char* owner = tile->owner_id == 0              ? "nobody's"
                          : tile->owner_id == player.Uid() ? "own"
                                                           : "another's";
      const std::string kind = Format("{0} tile of type {1}", owner, tile->resource_type);
      // The kid is compared first; otherwise a tile with another one would use up its kind, and
      // the player's own map would lose it.
      if (tile->kid == player.Kid() && kinds.insert(kind).second) {
        choices.push_back(Weigh({.thing = {"KingdomScene/" + kind, ""}, .tile = tile->Location()}, 0.1f));
      }
    }
  }

  /// None when nothing can be tapped. Whoever is in a hurry takes what he sees.
  std::optional<Choice> MostPromising() {
    // Goes down from the highest interest to the first thing that can be had now. Those passed
    // over are reported to Curiosity as missed, the one taken as tried.
    std::vector<Choice> choices = Choices();
    std::ranges::stable_sort(choices, std::greater(), &Choice::interest);
    for (const Choice& choice : choices) {
      // The driver turns the view to a thing of the scene, which the tutorial doesn't allow.
      const bool canTurnThere = !IsInTutorial() && !_player.Frames().IsHurried() &&
                                !(choice.object && ScreenReading::IsWidget(*choice.object));
      // During a hurry or the tutorial a tile never passes, since it has no object. RushedMove
      // relies on this when it dereferences the object.
      if (canTurnThere || (choice.object && IsInReach(*choice.object))) {
        _curiosity.HasTried(choice.thing);
        return choice;
      }
      _curiosity.HasMissed(choice.thing);
    }
    return std::nullopt;
  }

  // Up to a pixel of overhang is ignored, and it counts only in a direction in which the list can
  // scroll.
  static bool HidesRows(const engine::ScrollView* list) {
    if (!list || !list->content) {
      return false;
    }
    const engine::Vector2 hidden = ScreenReading::RectOnScreen(list->content->Object()).Size() -
                                   ScreenReading::RectOnScreen(Reach::WindowOf(*list)).Size();
    return (list->horizontal && hidden.x > 1) || (list->vertical && hidden.y > 1);
  }

  // A list that hides rows is dragged, so a touch is enough; anything else must take a tap.
  static bool IsInReach(engine::SceneObject& object) {
    auto* list = object.Get<engine::ScrollView>();
    return HidesRows(list) ? Reach::CanScroll(*list) : static_cast<bool>(Reach::ForTap(object));
  }

  // Out of 100: 5 drags between random points, 10 taps on a random point, 82 uses of a promising
  // thing and 3 steps back. With a blocking window open the 10 go to promising things too, and
  // when there are none the player goes back.
  void Move() {
    const int dice = _random.Range(0, 100);
    _hasUsedThing = false;
    if (dice < 5) {
      // Drawn in a statement of its own, as C++ leaves the order of arguments open and the same
      // seed should give the same drag.
      const engine::Vector2 from = AnyPoint();
      _player.DragAt(from, AnyPoint());
    } else if (dice < 15 && !UIManager::Instance().HasOpenUIMediator(BlockingLayers)) {
      _player.TapAt(AnyPoint());  // tiles of the map and of the maze are no objects
    } else if (const auto choice = dice < 97 ? MostPromising() : std::nullopt) {
      Use(*choice);
    } else {
      _player.Back();
    }
  }

  /// Some moves while no answer arrives; or only the store keeps its answers, which are about real money.
  void Rush() {
    constexpr const char* Orders = "Player:SubmitOrder";
    // Counted before the hurry, so that orders of earlier moves aren't blamed on it; one new order
    // is allowed.
    const int64_t orders = CountSent(Orders);
    _player.Hurry(_random.Range(0, 3) == 0 ? "/publisher/" : "");
    for (int moves = _random.Range(2, 6); moves > 0 && _player.Frames().IsHurried(); --moves) {
      try {
        RushedMove();
      } catch (const DriverFailure&) {  // which has ended the hurry
      }
    }
    // Taken before Calm, so that windows which open once the answers arrive are compared with
    // those open until then.
    const std::map<std::string, int> before = CountWindows();
    _player.Calm();
    ExpectNoTwins(before);
    if (CountSent(Orders) > orders + 1) {
      Note(_report.errors, "a second order was placed before the first one was paid");
    }
  }

  /// One window may well lead to another one of its kind, but not two at once.
  void ExpectNoTwins(const std::map<std::string, int>& before) {
    for (const auto& [window, count] : CountWindows()) {
      const auto known = before.find(window);
      // From one window to two is fine; from one to three, or from none to two, is noted.
      if (count - (known == before.end() ? 0 : known->second) > 1) {
        Note(_report.errors, window + " has been opened twice");
      }
    }
  }

  static std::map<std::string, int> CountWindows() {
    std::map<std::string, int> counts;
    for (const UIMediator* window : ScreenReading::OpenWindows()) {
      counts[window->Property.UIName()] += IsInMask(window->Property.Type(), BlockingLayers) ? 1 : 0;
    }
    return counts;
  }

  void RushedMove() {
    // Four in ten are double taps, four are single uses and two are steps back, which also happen
    // when nothing is in reach.
    const int dice = _random.Range(0, 10);
    const auto choice = dice < 8 ? MostPromising() : std::nullopt;
    if (!choice) {
      _player.Back();
      return;
    }
    if (dice < 4) {
      const std::map<std::string, int> before = CountWindows();
      _player.TapTwice(*choice->object);
      ExpectNoTwins(before);
    } else {
      Use(*choice);
    }
  }

  static int64_t CountSent(std::string_view operation) {
    const Json journal = ServerControl::Ask("journal").value_or(Json());
    return std::ranges::count(journal.Items(), operation, [](const Json& sent) { return sent["op"].Text(); });
  }

  engine::Vector2 AnyPoint() {
    const engine::Vector2 share{_random.Range(0.2f, 0.8f), _random.Range(0.2f, 0.8f)};
    return glm::round(ScreenReading::WholeScreen().Size() * share);
  }

  // The first match wins where an object has several of these components: a text field is typed
  // into even if it could also be tapped.
  void Use(const Choice& choice) {
    _hasUsedThing = true;
    if (!choice.object) {
      _player.TapTile(choice.tile.X, choice.tile.Y);
      return;
    }
    engine::SceneObject& object = *choice.object;
    const std::string& path = choice.thing.place;
    const auto* tips = object.Get<TipsEventTrigger>();
    if (object.Get<engine::InputField>()) {
      _player.Type(path, RoamingTexts[_random.Range(0, static_cast<int>(std::size(RoamingTexts)))]);
    } else if (object.Get<engine::Slider>()) {
      _player.Slide(path, static_cast<float>(_random.Range(0, 5)) / 4);
    } else if (tips && tips->type != TipsEventTrigger::PointerType::Click && _random.Range(0, 2) == 0) {
      // Half of the time; otherwise the tests below decide, so that such a control gets tapped as
      // well as held.
      _player.Hold(path, LongPress);
    } else if (const auto* list = object.Get<engine::ScrollView>(); HidesRows(list)) {
      // Less than the whole size, so that some rows stay in view from one page to the next.
      const engine::Vector2 page = ScreenReading::RectOnScreen(object).Size() * 0.7f;
      _player.Drag(path, {list->horizontal ? -page.x : 0, list->vertical ? -page.y : 0});
    } else {
      _player.Tap(object);
    }
  }

  void TakeNotes() {
    if (const auto scene = SceneManager::Instance().CurrentScene()) {
      ++_report.scenes[TypeNameOf(*scene)];
    }
    Ref<UIMediator> opened;
    for (UIMediator* window : ScreenReading::OpenWindows()) {
      // Keeps the steps from the first time a window was seen; later sightings change nothing.
      _report.windows.try_emplace(window->Property.UIName(), _player.LastSteps(2));
      // The highest new id wins, so of several windows opened in one move only one is inspected
      // for faults.
      if (window->RuntimeId > _newestWindow) {
        _newestWindow = window->RuntimeId;
        opened = window;
      }
    }
    // Move clears the flag, so a window that opens after its random tap or drag isn't credited to
    // a thing.
    if (opened && _hasUsedThing) {
      _curiosity.HasReached(opened->Property.UIName());
    }
    for (const WindowFault& fault :
         opened ? WindowTour::LastingFaults(_player, *opened) : std::vector<WindowFault>()) {
      if (fault.detail.find(GapOfOwn) == std::string::npos &&
          fault.detail.find(NumberOfOwn) == std::string::npos) {
        Note(_report.faults, fault.ToString());
      }
    }
    _player.Errors().AskServer();
    for (std::string& error : _player.Errors().Take()) {
      Note(_report.errors, std::move(error));
    }
  }

  void Note(std::vector<RoamingReport::Finding>& findings, std::string text) {
    // "mail 12 failed" and "mail 15 failed" are one finding, which keeps the text and the steps of
    // the first and only counts up.
    const auto known = std::ranges::find(findings, WithoutDigits(text),
                                         [](const auto& finding) { return WithoutDigits(finding.text); });
    if (known != findings.end()) {
      ++known->count;
    } else {
      const std::string& steps =
          findings.emplace_back(std::move(text), _player.LastSteps(StepsBeforeError)).steps;
      // At once: a crash may follow.
      std::printf("Roaming has found: %s\n  after: %s\n", findings.back().text.c_str(), steps.c_str());
      std::fflush(stdout);
    }
  }

  Driver& _player;
  engine::Random _random;
  const RoamingMood _mood;
  Curiosity _curiosity;
  float _interestInWaysOut = 0;  // what lies behind the window in front
  bool _hasUsedThing = false;    // in this move
  int _newestWindow = 0;
  RoamingReport _report;
};

}  // namespace

std::string RoamingReport::ToString() const {
  std::string text = Format("Roaming has reached {0} windows:", windows.size());
  for (const auto& [window, step] : windows) {
    text += Format("\n- {0} ({1})", window, step);
  }
  text += "\nMoves in each scene:";
  for (const auto& [scene, moves] : scenes) {
    text += Format(" {0} {1}", scene, moves);
  }
  for (const auto& [what, findings] : {std::pair("faults of windows", &faults), {"errors", &errors}}) {
    text += Format("\n\n{0} {1}", findings->size(), what);
    for (const Finding& finding : *findings) {
      text += Format("\n- {0} ({1} times)\n  after: {2}", finding.text, finding.count, finding.steps);
    }
  }
  return text;
}

// A new Roamer for each call, so no curiosity or notes carry over from an earlier run.
RoamingReport Roam(Driver& player, int seed, int count, RoamingMood mood) {
  return Roamer(player, seed, mood).Run(count);
}
