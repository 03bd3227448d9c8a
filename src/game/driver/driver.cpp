// The driver's waiting, searching and failing, and its steps that only look or let time pass.
#include "game/driver/driver.h"

#include <algorithm>
#include <fstream>
#include <optional>

#include "engine/frame.h"
#include "engine/physics/collider.h"
#include "engine/platform/window.h"
#include "engine/render/renderer.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/screen_reading.h"
#include "game/driver/server_control.h"
#include "game/driver/target.h"
#include "game/features/player/player_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

constexpr Driver::Seconds Reaction(0.1);       // what the game gets after each step
constexpr Driver::Seconds SearchAfter(0.5);    // a target that is absent so long may be a row out of view
constexpr Driver::Seconds LongestMovement(1);  // what still moves by then is tapped in flight
constexpr Driver::Seconds CoarseAfter(2);      // longer waits take fewer frames
constexpr int MostPages = 200;
constexpr size_t StepsTold = 30;

// The engine's clock, by which Pass lets time go by. The limits of waiting are measured by
// PlayTime instead.
Driver::Seconds GameTime() {
  return Driver::Seconds(engine::Time::RealSinceStartup());
}

std::string JoinTexts(const std::vector<std::string>& texts, std::string_view between) {
  std::string joined;
  for (const std::string& text : texts) {
    joined.append(joined.empty() ? "" : between).append(text);
  }
  return joined;
}

// The point stays unset, as looking needs none; only the reason counts, and an empty one lets
// Await accept the object.
Reach::Spot WhereSeen(engine::SceneObject& object) {
  return {{}, ScreenReading::WhyUnseen(object)};
}

}  // namespace

void Driver::Begin(std::string_view action, std::initializer_list<std::string_view> words) {
  std::string& step = _steps.emplace_back(action);
  for (const std::string_view word : words) {
    // Steps are joined by "; " and their words by blanks, so a word that holds either, or nothing
    // at all, is quoted to stay one word: sees p_title 'Level 5'.
    const bool needsQuotes = word.empty() || word.find_first_of(" ;\"") != std::string_view::npos;
    step.append(needsQuotes ? " '" : " ").append(word).append(needsQuotes ? "'" : "");
  }
}

Driver& Driver::End() {
  _frames.ExpectTraffic();
  Pass(Reaction);
  return *this;
}

// With 40 steps and a count of 30, the first 10 are dropped and "...; " stands in their place; a
// count above the number of steps gives all of them.
std::string Driver::LastSteps(size_t count) const {
  const auto first = _steps.end() - static_cast<std::ptrdiff_t>(std::min(count, _steps.size()));
  return (first == _steps.begin() ? "" : "...; ") + JoinTexts({first, _steps.end()}, "; ");
}

// The step and its problem fill the first line, because DriverFailure::Problem cuts the report at
// the first line break. Hurrying ends before the server is asked for its errors, and these go into
// the report along with the logged ones.
void Driver::Fail(const std::string& problem) {
  SetHurried(false);
  std::string report = Format("{0}: {1}\n", _steps.empty() ? "start" : _steps.back(), problem);
  _errors.AskServer();
  for (const std::string& error : _errors.Take()) {
    report += "Logged: " + error + '\n';
  }
  report += "Steps: " + LastSteps(StepsTold) + '\n';
  throw DriverFailure(report + ScreenReading::DescribeScreen());
}

void Driver::FailOnErrors() {
  if (const std::vector<std::string> errors = _errors.Take(); !errors.empty()) {
    SetHurried(false);
    throw DriverFailure(
        Format("an error was logged: {0}\nSteps: {1}", JoinTexts(errors, "\nand: "), LastSteps(StepsTold)));
  }
}

Driver& Driver::ExpectError(std::string text) {
  _errors.Expect(std::move(text));
  return *this;
}

// The server is asked before the errors are judged, so that its complaints count too. A logged
// error is told before an expected one that hasn't come, as FailOnErrors throws first.
void Driver::Finish() {
  Settle();
  _errors.AskServer();
  FailOnErrors();
  if (const std::vector<std::string> unmet = _errors.Unmet(); !unmet.empty()) {
    throw DriverFailure("an expected error has not come: " + JoinTexts(unmet, ", "));
  }
}

namespace {

/// The guide comes once for each player and device, and nearly every driven run is a first one.
void SpareBindingGuide() {
  // Remembers which player module has been dealt with, without keeping it alive; when another
  // module takes its place, the preference is set again for that one.
  static std::weak_ptr<BaseModule> spared;
  const auto player =
      std::static_pointer_cast<PlayerModule>(ModuleManager::Instance().RetrieveModule(typeid(PlayerModule)));
  // The preference is kept by uid, so nothing is written while the uid is still 0; each later
  // frame tries again.
  if (player && player->Uid() != 0 && player != spared.lock()) {
    PlayerPrefsEx::SetIntByUid(AccountConstant::BINDING_GUIDE, 1);
    spared = player;
  }
}

}  // namespace

// Logged errors surface here, frame by frame, so whatever runs frames through this method can
// throw, even in the midst of a wait.
void Driver::RunFrame(bool isCoarse) {
  _frames.RunFrame(isCoarse);
  SpareBindingGuide();
  if (!_toleratesErrors) {
    FailOnErrors();
  }
}

bool Driver::RunUntil(const std::function<bool()>& isDone, Seconds limit) {
  // The condition is checked before the first frame, so what already holds costs no time. With a
  // limit of 10 s, frames become coarse after 2 s and the wait ends with false after 10.
  for (const Seconds start = PlayTime(); !isDone(); RunFrame(PlayTime() > start + CoarseAfter)) {
    if (PlayTime() > start + limit) {
      return false;
    }
  }
  return true;
}

void Driver::Pass(Seconds time) {
  for (const Seconds end = GameTime() + time; GameTime() < end;) {
    RunFrame();
  }
  Settle();
}

void Driver::Settle() {
  // The result is dropped on purpose of going on: after Patience the caller continues even if the
  // frames haven't settled, and its own checks decide what comes of it.
  RunUntil([this] { return _frames.IsSettled(); }, Patience);
}

Driver::Found Driver::Await(std::string_view target, const Judge& judge) {
  // "Go home" has a blank and no bracket, so the name in a failure gets the hint; "[Go home]" gets
  // none.
  const bool looksLikeText = target.find(' ') != target.npos && target.find('[') == target.npos;
  return Await(
      std::string(target) + (looksLikeText ? " (a text stands in [brackets])" : ""),
      [wanted = Target(target)] { return wanted.Find(); }, judge);
}

Driver::Found Driver::Await(engine::SceneObject& object, const Judge& judge) {
  // The object is held by a Ref, as frames run between the looks; once it is gone the finder
  // returns nothing, and the failure says that it is not there.
  return Await(
      ScreenReading::PathOf(object), [held = Ref(&object)] { return held ? Objects{held.Get()} : Objects(); },
      judge);
}

// Looks again frame by frame until the judge accepts an object and this one rests, or Patience
// runs out. While nothing is accepted, it helps: it searches the lists for what is absent, turns
// the view to what stands in the scene and scrolls to the rest. Fail never returns, so there is no
// result without an object.
Driver::Found Driver::Await(std::string_view name, const Finder& find, const Judge& judge) {
  const Seconds start = PlayTime();
  std::optional<Seconds> firstGood;
  std::optional<engine::Vector2> lastPoint;
  double lastLook = 0;
  bool hasSearched = false;
  bool hasTurned = false;
  std::string problem;
  // Frames stay fine once something good was seen, whatever the wait, since its movement is then
  // being measured.
  for (; PlayTime() < start + Patience; RunFrame(!firstGood && PlayTime() > start + CoarseAfter)) {
    Settle();
    const Objects objects = find();
    engine::SceneObject* good = nullptr;
    engine::Vector2 point(0);
    problem = objects.empty() ? "is not there" : "";
    // The first object that is accepted wins; if none is, the reason kept is the first one given.
    for (auto object = objects.begin(); object != objects.end() && good == nullptr; ++object) {
      const Reach::Spot spot = judge(**object);
      good = spot ? *object : nullptr;
      point = spot.point;
      problem = problem.empty() ? spot.problem : problem;
    }
    if (good != nullptr) {
      // Set at the first good look and not cleared when the target is lost again, so
      // LongestMovement runs from there and a flickering target can't restart it.
      firstGood = firstGood.value_or(PlayTime());
      // What glides stands still, too, while the game's time does.
      const bool hasTimePassed = !lastPoint || engine::Time::RealSinceStartup() > lastLook;
      // Rest takes two looks with game time between them: from (100, 200) to (100, 200.4) is less
      // than a pixel, so it rests; a first look alone never does.
      const bool isAtRest = lastPoint && hasTimePassed && glm::distance(*lastPoint, point) < 1;
      if (hasTimePassed) {
        lastPoint = point;
        lastLook = engine::Time::RealSinceStartup();
      }
      // The order matters: before the limit, ScrollIntoView is called on each look, at rest or
      // not, and a scroll puts off the return. Past the limit it isn't called any more, and the
      // point just judged is taken.
      if (PlayTime() > *firstGood + LongestMovement || (!Reach::ScrollIntoView(*good) && isAtRest)) {
        return {*good, point};
      }
    } else if (objects.empty()) {
      // Paging through lists takes many frames, so it is done once per wait, and only after the
      // target had half a second to appear by itself.
      if (PlayTime() > start + SearchAfter && !std::exchange(hasSearched, true)) {
        SearchLists(find);
      }
    } else if (const auto* collider = objects.front()->GetInChildren<engine::Collider>()) {
      // The view is turned once; turning it on every look would keep the target from coming to
      // rest.
      if (!std::exchange(hasTurned, true)) {
        Reach::LookAt(collider->WorldBounds().center);
      }
    } else {
      // Stops at the first object that could be scrolled; the next look judges what that has
      // changed.
      std::ranges::any_of(objects, [](const auto* object) { return Reach::ScrollIntoView(*object); });
    }
  }
  // The problem is empty when the last look accepted its first object, which had not come to rest
  // before the time was up.
  Fail(Format("{0} {1}", name, problem.empty() ? "has come too late" : problem));
}

bool Driver::SearchLists(const Finder& find) {
  // The lists are gathered before any is moved, and as Refs: searching one runs frames, in which
  // windows and their lists may go.
  std::vector<Ref<engine::ScrollView>> lists;
  for (const UIMediator* window : ScreenReading::OpenWindows()) {
    for (engine::ScrollView* list : window->Object().GetAllInChildren<engine::ScrollView>()) {
      lists.emplace_back(list);
    }
  }
  return std::ranges::any_of(
      lists, [&](const auto& list) { return list && Reach::CanScroll(*list) && SearchList(*list, find); });
}

bool Driver::SearchList(engine::ScrollView& view, const Finder& find) {
  const Ref<engine::ScrollView> list = &view;  // the list may go while frames run
  const engine::Vector2 before = list->NormalizedPosition();
  // A page is 0.8 of the visible part, so neighbouring pages overlap by a fifth and no row slips
  // between them: 500 by 300 pixels give a way of (-400, 240).
  const engine::Vector2 page =
      ScreenReading::RectOnScreen(Reach::WindowOf(view)).Size() * engine::Vector2(-0.8f, 0.8f);
  bool hasMoved = false;
  // First to one end, then back from there over the whole list, so that the rows before the
  // starting place are seen too. MostPages bounds each direction.
  for (const float direction : {1.f, -1.f}) {
    for (int i = 0; i < MostPages && list && Reach::Scroll(*list, page * direction); ++i) {
      hasMoved = true;
      engine::Step(0);  // the list learns of its move at the end of one frame,
      engine::Step(0);  // and makes its rows in the next
      Settle();
      if (!find().empty()) {
        return true;
      }
    }
  }
  // Without a find the list goes back to where it was; with one it stays, so that the row keeps
  // existing for the caller.
  if (list && hasMoved) {
    list->SetNormalizedPosition(before);
  }
  return false;
}

Driver& Driver::Sees(std::string_view target) {
  Begin("sees", {target});
  Await(target, &WhereSeen);
  return *this;
}

Driver& Driver::Sees(std::string_view target, std::string_view text) {
  Begin("sees", {target, text});
  Await(target, [text](engine::SceneObject& object) -> Reach::Spot {
    const std::vector<std::string> texts = ScreenReading::TextsOf(object);
    // The joined texts are tried as well, so that "Level 5" is found where "Level" and "5" are two
    // texts. A wrong text counts as a problem of the object, so Await keeps looking until it
    // changes.
    const std::string whole = JoinTexts(texts, " ");
    const auto says = [text](const std::string& shown) { return Target::Says(shown, text); };
    return says(whole) || std::ranges::any_of(texts, says) ? WhereSeen(object)
                                                           : Reach::Spot{{}, "says \"" + whole + '"'};
  });
  return *this;
}

Driver& Driver::SeesNo(std::string_view target) {
  Begin("gone", {target});
  const Target unwanted(target);
  const auto isDrawn = [](const engine::SceneObject* object) { return ScreenReading::IsDrawn(*object); };
  // An object that exists but isn't drawn counts as gone. The frames must have settled too, or a
  // target that an answer is about to bring would pass as absent.
  if (!RunUntil([&] { return _frames.IsSettled() && std::ranges::none_of(unwanted.Find(), isDrawn); },
                Patience)) {
    Fail(Format("{0} is still there", target));
  }
  return *this;
}

std::string Driver::Read(std::string_view target) {
  Begin("read", {target});
  return JoinTexts(ScreenReading::TextsOf(Await(target, &WhereSeen).object), " ");
}

// Neither waits nor enters the list of steps, so a failure that follows it names the step before.
int Driver::Count(std::string_view target) const {
  return static_cast<int>(std::ranges::count_if(Target(target).Find(), [](engine::SceneObject* object) {
    return static_cast<bool>(WhereSeen(*object));
  }));
}

Driver& Driver::Wait(Seconds time) {
  Begin("wait", {ToText(time.count())});
  Pass(time);
  return *this;
}

Driver& Driver::Until(std::string_view what, const std::function<bool()>& isDone, Seconds limit) {
  Begin("until", {what});
  if (!RunUntil(isDone, limit)) {
    Fail(Format("waited {0} s of the game in vain", limit.count()));
  }
  return *this;
}

Json Driver::AskServer(std::string_view control, const Json& question) {
  // Lets the game come to rest first, so that the question doesn't overtake what earlier steps
  // have set going.
  Settle();
  const std::optional<Json> answer = ServerControl::Ask(control, question);
  if (!answer) {
    Fail(Format("the server doesn't take /control/{0} {1}", control, question.Write()));
  }
  if (answer->Has("error") || !(*answer)["ok"].AsBool(true)) {
    Fail("the server refuses: " + answer->Write());
  }
  return *answer;
}

Driver& Driver::Skip(std::chrono::seconds time) {
  Begin("skip", {ToText(time.count())});
  AskServer("clock", Json::Object({{"skip", time.count()}}));
  Pass(Seconds(1.1));  // for all that ticks once a second
  return *this;
}

Driver& Driver::As(std::string_view neighbour, std::string_view operation, const Json& arguments) {
  Begin("as", {neighbour, operation, arguments.Write()});
  // Digits alone parse as an integer and go out as a uid; "Merlin" doesn't, and is sent as a name.
  const Json uid = Json::Parse(neighbour);
  AskServer("act",
            Json::Object(
                {{"as", uid.IsInteger() ? uid : Json(neighbour)}, {"op", operation}, {"args", arguments}}));
  return End();
}

Driver& Driver::As(std::string_view neighbour, std::string_view operation, const char* argumentsAsJson) {
  std::string problem;
  const Json arguments = Json::Parse(argumentsAsJson, &problem);
  if (!problem.empty()) {
    // Thrown without Fail, as the step hasn't begun and Fail would blame the one before it.
    throw DriverFailure(Format("the arguments of {0} are no JSON: {1}", operation, problem));
  }
  return As(neighbour, operation, arguments);
}

Driver& Driver::Own(const Json& goods) {
  Begin("own", {goods.Write()});
  AskServer("goods", Json::Object({{"as", ModuleRefer::PlayerModule().Uid()}, {"goods", goods}}));
  return End();
}

Driver& Driver::Put(std::string_view table, const Json& row) {
  Begin("put", {table, row.Write()});
  AskServer("put", Json::Object({{"table", table}, {"row", row}}));
  return End();
}

Driver& Driver::Open(std::string_view window) {
  const ClassDescription* description = WindowCatalogue::FindWindow(window);
  // GoTo comes before Begin, because it enters steps of its own and a failure names the last one
  // entered. A window without a scene opens wherever the player is.
  if (description && !description->scene.empty()) {
    GoTo(description->scene);
  }
  Begin("open", {window});
  if (WindowCatalogue::OpenSample(window) == 0) {
    Fail("there is no such window");
  }
  return End();
}

Driver& Driver::Close(std::string_view window) {
  Begin("close", {window});
  if (!UIManager::Instance().IsOpened(window) || !UIManager::Instance().Close(window)) {
    Fail("not exactly one such window is open");
  }
  return End();
}

Driver& Driver::CloseWindows() {
  using enum UIMediatorType;
  Begin("close");
  // Closes what is open and lets the queue bring the next, in rounds, until one finds nothing. A
  // popup that still waits counts as open if it is about to come, so the step doesn't end in the
  // gap between two.
  const auto closesNone = [this] {
    const UIManager& windows = UIManager::Instance();
    // The next one may wait until the gains have flown away.
    const bool isNextNear =
        ModuleRefer::GamePopupModule().IsWaiting() &&
        (GamePopupModule::IsPlayerFree() || windows.IsOpened(UINameConstant::HudItemCollectionMediator));
    const bool isAnyOpen = isNextNear || windows.HasOpenUIMediator(Dialog | Popup | Tip);
    if (isAnyOpen) {
      UIManager::Instance().CloseAll(Dialog | Popup | Tip);
      Pass(Seconds(1.1));  // the queue of popups looks once a second
    }
    return !isAnyOpen;
  };
  if (!RunUntil(closesNone, 3 * Patience)) {
    Fail("windows open without end");
  }
  return *this;
}

Driver& Driver::Shot(const std::string& path) {
  Begin("shot", {path});
  engine::Window* window = engine::Window::Current();
  if (window == nullptr) {
    Fail("nothing is drawn here");
  }
  // Opened for appending, so that the test leaves an existing picture whole, and made before any
  // frame is drawn for nothing.
  if (!std::ofstream(path, std::ios::app)) {
    Fail("no file can be written there");
  }
  Settle();
  _frames.SetDrawing(true);
  // At least one frame is drawn before the renderer is asked, as the question is about a frame
  // made with drawing on.
  do {  // pictures are read once they are drawn, and need some frames to get to the device
    engine::Step(0);
    Settle();
  } while (!engine::Renderer::Current()->IsFrameWhole());
  window->SaveScreenshot(path);
  // One more frame runs before drawing is switched off again.
  engine::Step(0);
  _frames.SetDrawing(false);
  return *this;
}
