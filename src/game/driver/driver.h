// Driver: plays the game in a player's place, with real touches. Tests and `--do` both use it.
//
//   player.TapBuilding("hospital").Tap("city_building_heal").Tap("p_btn_heal").Skip(1h)
//       .Sees("p_value_wounded", "0");
//
// Each step runs the game until it is done, and waits some seconds of game time for what it needs. A step
// that can't be done throws a DriverFailure that says why, after which steps, and what is on the screen; so
// does an error that the game logs. target.h says how things are named. Points are pixels from the upper left
// corner, as pictures have them.
#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "engine/math/vector.h"
#include "game/driver/driver_failure.h"
#include "game/driver/error_watch.h"
#include "game/driver/frame_runner.h"
#include "game/driver/reach.h"

class Target;

class Driver {
 public:
  using Seconds = std::chrono::duration<double>;
  /// How long a step waits for what it needs.
  static constexpr Seconds Patience{10};

  explicit Driver(FrameRunner::Pace pace = FrameRunner::Pace::FullSpeed) : _frames(pace) {}

  // Touches. A target is scrolled, or the view turned, to where a finger reaches it.
  Driver& Tap(std::string_view target);
  Driver& Tap(engine::SceneObject& object);
  /// By the Id of a building type (of several the one in the first slot) or of a slot, which may be empty.
  Driver& TapBuilding(std::string_view typeOrSlot);
  /// A tile of the kingdom that the map shows.
  Driver& TapTile(int x, int y);
  /// Starts a way of the goto table, as a quest does, and taps whatever the finger points at until it is
  /// gone. With fewer taps, it then shows the next thing.
  Driver& Follow(std::string_view way, int mostTaps = 12);
  Driver& TapAt(engine::Vector2 point);
  Driver& Hold(std::string_view target, Seconds time);
  /// Down on the target, along the way, and up after a rest, so that nothing is flung.
  Driver& Drag(std::string_view target, engine::Vector2 way);
  Driver& DragAt(engine::Vector2 from, engine::Vector2 to, Seconds time = Seconds(0.3));
  /// Two fingers about the screen's middle get so many pixels farther apart, which brings the scene nearer,
  /// or closer to each other.
  Driver& Pinch(float way);
  /// Moves a slider's handle to a share of its way, 0 to 1.
  Driver& Slide(std::string_view target, float share);
  /// Taps an input field, replaces its text and leaves it.
  Driver& Type(std::string_view target, std::string_view text);
  /// The device's back key.
  Driver& Back();

  // A player doesn't wait for answers.
  /// The second tap on the same place comes before the first one's answer.
  Driver& TapTwice(std::string_view target);
  Driver& TapTwice(engine::SceneObject& object);
  /// Until Calm(), no answer of the server arrives, and no step waits for one. A finger comes down where its
  /// target is seen, also when a lock lies over it. With a name, only the answers to operations or paths that
  /// begin like it stay away.
  Driver& Hurry(std::string_view name = {});
  Driver& Calm();

  // What the player sees.
  Driver& Sees(std::string_view target);
  /// The target, or a text in it, says this: a text without tags, a pattern with *, or a key.
  Driver& Sees(std::string_view target, std::string_view text);
  Driver& SeesNo(std::string_view target);
  /// The texts of the target, joined by blanks.
  std::string Read(std::string_view target);
  /// How many of them can be seen now; waits for nothing.
  int Count(std::string_view target) const;

  // Time.
  Driver& Wait(Seconds time);
  /// `what` completes "waited in vain until ...".
  Driver& Until(std::string_view what, const std::function<bool()>& isDone, Seconds limit = Patience);
  /// Moves the server's clock at once; all that falls due happens, and the game hears of it.
  Driver& Skip(std::chrono::seconds time);

  // The world.
  /// A neighbour, by name or uid, carries out an operation: As("Merlin", "Alliance:Help", R"({"job_id":
  /// 7})").
  Driver& As(std::string_view neighbour, std::string_view operation, const Json& arguments = Json::Object());
  Driver& As(std::string_view neighbour, std::string_view operation, const char* argumentsAsJson);
  /// From now on the player has so much of these resources, items and troops, which go by their numbers.
  Driver& Own(const Json& goods);
  /// Changes the given columns of a row on the server, to set a story's scene.
  Driver& Put(std::string_view table, const Json& row);

  // Short cuts, for what is not the story's point.
  /// Waits until the game has started, or a change of scene is over.
  Driver& Arrive();
  /// By the name of the scene's class; the city for an empty one.
  Driver& GoTo(std::string_view scene);
  /// Those that the player can enter now: the dungeon takes a beast, and may be over for today.
  static std::vector<std::string> Scenes();
  /// With its sample parameter, in the scene that it needs.
  Driver& Open(std::string_view window);
  Driver& Close(std::string_view window);
  /// All dialogs, popups and tips, and those that have waited for their turn behind them.
  Driver& CloseWindows();
  /// Writes a PNG file; needs an engine::Window.
  Driver& Shot(const std::string& path);

  // Errors.
  /// Errors that hold this text fail no step from now on, and Finish fails unless one has come.
  Driver& ExpectError(std::string text);
  /// Logged errors fail no step; whoever wants them takes them from Errors(). Returns how it was before.
  bool TolerateErrors(bool areTolerated) { return std::exchange(_toleratesErrors, areTolerated); }
  /// The last step of a story: fails on what the game and the server still have to complain of, tolerated or
  /// not.
  void Finish();

  /// Runs frames until the condition holds, also while answers are under way. False at the limit.
  bool RunUntil(const std::function<bool()>& isDone, Seconds limit);
  /// Wait, without counting as a step.
  void Pass(Seconds time);
  /// No loading screen and no clouds hide a scene.
  static bool HasArrived();
  FrameRunner& Frames() { return _frames; }
  ErrorWatch& Errors() { return _errors; }
  /// The last steps, as `--do` takes them.
  std::string LastSteps(size_t count) const;

 private:
  using Objects = std::vector<engine::SceneObject*>;
  using Finder = std::function<Objects()>;
  /// Where an object is good for a step, or why it isn't.
  using Judge = std::function<Reach::Spot(engine::SceneObject&)>;
  struct Found {
    engine::SceneObject& object;
    engine::Vector2 point;
  };

  void Begin(std::string_view action, std::initializer_list<std::string_view> words = {});
  /// Lets the game take in what the step has done.
  Driver& End();
  [[noreturn]] void Fail(const std::string& problem);
  void FailOnErrors();

  Seconds PlayTime() const { return Seconds(_frames.PlayTime()); }
  void RunFrame(bool isCoarse = false);
  void Settle();

  /// The first object that the judge accepts, once it has come to rest.
  Found Await(std::string_view name, const Finder& find, const Judge& judge);
  Found Await(std::string_view target, const Judge& judge);
  Found Await(engine::SceneObject& object, const Judge& judge);
  /// Pages through the lists, whose rows only exist while they are in view.
  bool SearchLists(const Finder& find);
  bool SearchList(engine::ScrollView& list, const Finder& find);

  void SetHurried(bool isHurried, std::string_view held = {});
  void Touch(engine::Vector2 point, Seconds time = {});
  Driver& TouchTwice(engine::Vector2 point);
  void Stroke(engine::Vector2 from, engine::Vector2 to, Seconds time, Seconds rest);
  Json AskServer(std::string_view control, const Json& question);

  ErrorWatch _errors;
  FrameRunner _frames;
  bool _toleratesErrors = false;
  std::vector<std::string> _steps;
};
