// The table of steps, and the reading of a scenario's text.
#include "game/driver/scenario.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <optional>
#include <thread>
#include <utility>

#include "base/split.h"
#include "engine/frame.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window.h"
#include "game/driver/driver.h"
#include "game/driver/inspection.h"
#include "game/driver/roaming.h"
#include "game/driver/screen_reading.h"

namespace {

/// What follows a step's action.
struct Words {
  // Borrowed, not copied: the step belongs to the Scenario that is playing, so a Words must not be
  // kept beyond the call of run.
  const std::vector<std::string>& step;

  // Index 0 is the first word behind the action, which is step[0] itself. Nothing checks the range
  // here; KindOf has matched the number of words before run is called.
  const std::string& operator[](size_t index) const { return step[index + 1]; }
  // Read as JSON, so "-3.5" gives -3.5, while true is refused with the action and the word in the
  // message. This happens when the step is played, as the Scenario's constructor checks just the
  // number of words.
  float Number(size_t index) const {
    const Json number = Json::Parse((*this)[index]);
    return number.IsNumber() ? static_cast<float>(number.AsDouble())
                             : throw DriverFailure(step[0] + ": " + (*this)[index] + " is no number");
  }
  // Takes two words, this one and the next: "drag X Y X2 Y2 SECONDS" reads its points at 0 and 2
  // and its time at 4.
  engine::Vector2 Point(size_t index) const { return {Number(index), Number(index + 1)}; }
  // The clamp comes before the cast, because casting a float that no int can hold is undefined;
  // 1e9 still fits. The fraction is cut off, so 2.9 becomes 2.
  int Whole(size_t index) const { return static_cast<int>(std::clamp(Number(index), -1e9f, 1e9f)); }
  Driver::Seconds Time(size_t index) const { return Driver::Seconds(Number(index)); }
};

// One row of the table. run is a plain function pointer, so the lambdas in the table can't capture
// anything and get what they need as arguments.
struct StepKind {
  // Help prints this and KindOf splits it at the blanks: the first part must equal the action, and
  // the number of parts must equal the step's. A meaning with blanks therefore belongs in the next
  // field, not here.
  std::string_view form;  // the action and a name for each word
  std::string_view meaning;
  void (*run)(Driver& player, Words words);
};

// Flushed at once, since output into a pipe is otherwise held back, and a program that waits for a
// line would not get it.
void PrintLine(const std::string& line) {
  std::puts(line.c_str());
  std::fflush(stdout);
}

void WriteSceneTree(const std::string& path) {
  std::ofstream file(path);
  for (const auto& root : engine::SceneRoots()) {
    file << ScreenReading::TreeOf(*root);
  }
}

// Windows that are hidden or behind others are inspected as well, as OpenWindows doesn't ask
// whether a window is drawn.
void PrintFaultsOnScreen() {
  for (const UIMediator* window : ScreenReading::OpenWindows()) {
    for (const WindowFault& fault : InspectWindow(*window)) {
      PrintLine(fault.ToString());
    }
  }
}

/// Little of the game's time passes meanwhile.
void AwaitFile(Driver& player, const std::string& path) {
  constexpr std::chrono::milliseconds BetweenLooks(50);
  // Ten minutes of sixty seconds with twenty looks in each: 12000 looks, 50 milliseconds apart.
  // The frames run in between come on top of that.
  constexpr int MostLooks = 10 * 60 * 20;
  for (int looks = 0; !std::filesystem::exists(path); ++looks) {
    // Tested after the file has been looked for, so one that appears just before the last look
    // still counts.
    if (looks == MostLooks) {
      throw DriverFailure("nobody has written " + path);
    }
    std::this_thread::sleep_for(BetweenLooks);
    player.Frames().RunFrame(false);
  }
}

/// The next line of the standard input; none at its end, and when the game is closed. The game's connections
/// stay alive meanwhile, but no time passes in it.
std::optional<std::string> AwaitLine() {
  constexpr int BetweenFrames = 100;  // milliseconds
  // Kept between calls, because one read may bring several lines or half of one. What follows the
  // first line end waits here for the next call.
  static std::string input;
  while (!engine::Window::Current()->IsClosed()) {
    // Lines already read come first. They have left the descriptor, so poll would not report them,
    // and they would lie here until more input came.
    if (const size_t end = input.find('\n'); end != std::string::npos) {
      std::string line = input.substr(0, end);
      input.erase(0, end + 1);
      return line;
    }
    pollfd source{.fd = STDIN_FILENO, .events = POLLIN, .revents = 0};
    // Both a timeout, 0, and a failed poll, -1, lead to a frame with no time in it and another
    // look at the window.
    if (poll(&source, 1, BetweenFrames) <= 0) {
      engine::Step(0);
      continue;
    }
    char block[4096];
    const ssize_t count = read(STDIN_FILENO, block, sizeof(block));
    // At the end of the input a last line without a line end is still handed out. The exchange
    // empties the buffer, so the call after it finds nothing and returns none.
    if (count <= 0) {
      return input.empty() ? std::nullopt : std::optional(std::exchange(input, {}));
    }
    input.append(block, count);
  }
  return std::nullopt;
}

/// A line that fails ends no session; what the game has logged meanwhile is printed behind each one.
void PlayLines(Driver& player) {
  while (const std::optional<std::string> line = AwaitLine()) {
    player.Frames().EndPause();
    try {
      // The text is read inside the try as well, so an unknown step or an open quote costs just
      // this line. In a line of several steps, those behind the failed one are not played.
      Scenario(*line).Play(player);
    } catch (const std::runtime_error& failure) {
      PrintLine(std::string("FAILED: ") + failure.what());
    }
    player.Errors().AskServer();
    for (const std::string& error : player.Errors().Take()) {
      PrintLine("LOGGED: " + error);
    }
    // Printed after a failure too, as the last output for the line, so that whoever writes the
    // lines can tell when the next one may be sent.
    PrintLine("done");
  }
}

void RoamAndReport(Driver& player, int seed, int count, RoamingMood mood) {
  const RoamingReport report = Roam(player, seed, count, mood);
  PrintLine(report.ToString());
  // The report is printed before this, or the failure would swallow it. Errors make the step fail;
  // faults alone don't.
  if (!report.errors.empty()) {
    throw DriverFailure("roaming has met errors");
  }
}

// clang-format off
const StepKind StepKinds[] = {
    {"tap TARGET", "p_btn_train, Window/p_btn, [a text], p_btn[text of its row], p_btn#2",
     [](Driver& p, Words w) { p.Tap(w[0]); }},
    {"tap X Y", "pixels from the upper left corner, as pictures have them",
     [](Driver& p, Words w) { p.TapAt(w.Point(0)); }},
    {"building ID", "taps the building of that type, or that slot",
     [](Driver& p, Words w) { p.TapBuilding(w[0]); }},
    {"tile X Y", "taps a tile of the map", [](Driver& p, Words w) { p.TapTile(w.Whole(0), w.Whole(1)); }},
    {"follow WAY", "starts a way of the goto table and taps what the finger points at until it is gone",
     [](Driver& p, Words w) { p.Follow(w[0]); }},
    {"follow WAY TAPS", "only so many times", [](Driver& p, Words w) { p.Follow(w[0], w.Whole(1)); }},
    {"twice TARGET", "taps it twice, the second time before the server has answered",
     [](Driver& p, Words w) { p.TapTwice(w[0]); }},
    {"hurry", "from now on no answer arrives, and the steps wait for none",
     [](Driver& p, Words) { p.Hurry(); }},
    {"hurry NAME", "only those to operations or paths that begin so stay away",
     [](Driver& p, Words w) { p.Hurry(w[0]); }},
    {"calm", "the answers arrive", [](Driver& p, Words) { p.Calm(); }},
    {"hold TARGET SECONDS", "", [](Driver& p, Words w) { p.Hold(w[0], w.Time(1)); }},
    {"drag TARGET DX DY", "", [](Driver& p, Words w) { p.Drag(w[0], w.Point(1)); }},
    {"drag X Y X2 Y2 SECONDS", "", [](Driver& p, Words w) { p.DragAt(w.Point(0), w.Point(2), w.Time(4)); }},
    {"pinch PIXELS", "two fingers get so much farther apart: the scene comes nearer; -PIXELS takes it away",
     [](Driver& p, Words w) { p.Pinch(w.Number(0)); }},
    {"slide TARGET SHARE", "moves a slider, 0 to 1", [](Driver& p, Words w) { p.Slide(w[0], w.Number(1)); }},
    {"type TARGET TEXT", "replaces the text of an input field",
     [](Driver& p, Words w) { p.Type(w[0], w[1]); }},
    {"back", "the device's back key", [](Driver& p, Words) { p.Back(); }},
    {"away", "sends the game to the background", [](Driver&, Words) { engine::AppEvents::SetAway(true); }},
    {"return", "brings it back", [](Driver&, Words) { engine::AppEvents::SetAway(false); }},
    {"sees TARGET", "waits for it", [](Driver& p, Words w) { p.Sees(w[0]); }},
    {"sees TARGET TEXT", "waits until it says that; * stands for anything",
     [](Driver& p, Words w) { p.Sees(w[0], w[1]); }},
    {"gone TARGET", "waits until it is no longer there", [](Driver& p, Words w) { p.SeesNo(w[0]); }},
    {"read TARGET", "prints its texts", [](Driver& p, Words w) { PrintLine(p.Read(w[0])); }},
    {"look", "prints the objects of the windows in front",
     [](Driver&, Words) { PrintLine(ScreenReading::DescribeScreen()); }},
    {"inspect", "prints the faults of the open windows", [](Driver&, Words) { PrintFaultsOnScreen(); }},
    {"tree FILE", "writes all active objects of the scene", [](Driver&, Words w) { WriteSceneTree(w[0]); }},
    {"shot FILE", "writes a picture", [](Driver& p, Words w) { p.Shot(w[0]); }},
    {"say TEXT", "prints it", [](Driver&, Words w) { PrintLine(w[0]); }},
    {"mark FILE", "writes an empty file, for another player's game",
     [](Driver&, Words w) { std::ofstream(w[0]).flush(); }},
    {"await FILE", "plays on until another player's game has written it",
     [](Driver& p, Words w) { AwaitFile(p, w[0]); }},
    {"wait SECONDS", "of the game", [](Driver& p, Words w) { p.Wait(w.Time(0)); }},
    {"skip SECONDS", "moves the server's clock",
     [](Driver& p, Words w) { p.Skip(std::chrono::seconds(w.Whole(0))); }},
    {"as NEIGHBOUR OPERATION JSON", "lets a neighbour act",
     [](Driver& p, Words w) { p.As(w[0], w[1], w[2].c_str()); }},
    {"put TABLE JSON", "changes columns of a row on the server",
     [](Driver& p, Words w) { p.Put(w[0], Json::Parse(w[1])); }},
    {"open WINDOW", "with its sample parameter, in the scene that it needs", [](Driver& p, Words w) { p.Open(w[0]); }},
    {"close WINDOW", "", [](Driver& p, Words w) { p.Close(w[0]); }},
    {"close", "all dialogs, popups and tips", [](Driver& p, Words) { p.CloseWindows(); }},
    {"goto SCENE", "CityScene, KingdomScene, ...", [](Driver& p, Words w) { p.GoTo(w[0]); }},
    {"boot", "as the first step: the others don't wait for the game to arrive", [](Driver&, Words) {}},
    {"arrive", "waits until the start, or a change of scene, is over", [](Driver& p, Words) { p.Arrive(); }},
    {"listen", "plays the lines of steps that come on the standard input, until it ends",
     [](Driver& p, Words) { PlayLines(p); }},
    {"expect TEXT", "an error with this text has to come", [](Driver& p, Words w) { p.ExpectError(w[0]); }},
    {"roam SEED COUNT", "taps on whatever can be tapped; prints windows and errors",
     [](Driver& p, Words w) { RoamAndReport(p, w.Whole(0), w.Whole(1), {}); }},
    {"roam SEED COUNT TROUBLE", "while this share of the server's answers, 0 to 1, is late, lost, refused or given twice",
     [](Driver& p, Words w) { RoamAndReport(p, w.Whole(0), w.Whole(1), {w.Number(2)}); }},
    {"roam SEED COUNT TROUBLE IMPATIENCE", "and this share of the moves begins a spell without a wait for answers",
     [](Driver& p, Words w) {
       // "roam 7 200 0.1 0.05" has seed 7, count 200, trouble 0.1 and impatience 0.05. The shorter
       // forms leave what they don't name at 0.
       RoamAndReport(p, w.Whole(0), w.Whole(1), {.trouble = w.Number(2), .impatience = w.Number(3)});
     }},
};
// clang-format on

const StepKind& KindOf(const std::vector<std::string>& step) {
  // Collects the forms that have the right action but another number of words. If it is still
  // empty at the end, the action itself is unknown.
  std::string forms;
  for (const StepKind& kind : StepKinds) {
    const std::vector<std::string> form = Split(kind.form, ' ');
    if (form.front() == step.front()) {
      // "tap 10 20" has three parts, so it passes by "tap TARGET" and takes "tap X Y". Forms of
      // one action have to differ in their number of words, since the first that fits wins.
      if (form.size() == step.size()) {
        return kind;
      }
      forms.append(forms.empty() ? "" : ", or ").append(kind.form);
    }
  }
  // "tap a b c" fits neither form and names both: "tap TARGET, or tap X Y".
  throw std::runtime_error(forms.empty() ? "there is no step " + step.front() + "; --help lists them"
                                         : "a step has the wrong number of words for: " + forms);
}

}  // namespace

// Begins with one empty step, so that back() has something to fill. "tap 'a b'; look" ends as two
// steps, {tap, a b} and {look}.
Scenario::Scenario(std::string_view text) : _steps(1) {
  bool isInWord = false;
  char quote = 0;
  for (const char character : text) {
    // Inside quotes these characters are plain text. Outside, a line end parts words just as a
    // blank does, and doesn't end the step.
    if (quote == 0 && (character == ';' || character == ' ' || character == '\n')) {
      isInWord = false;
      // The comparison adds 1 for a semicolon, which opens a new step, and 0 for the others, which
      // leave the steps as they are.
      _steps.resize(_steps.size() + (character == ';'));
      continue;
    }
    // Marks that a word has begun and tells whether it had not before, so that the word is added
    // once, at its first character.
    const bool isFirst = !std::exchange(isInWord, true);
    if (isFirst) {
      _steps.back().emplace_back();
    }
    // A quote opens just at the start of a word, so the apostrophe in p_btn[it's] stays. The word
    // has been added already, which lets '' stand for an empty one.
    if (isFirst && (character == '\'' || character == '"')) {
      quote = character;
    } else if (character == quote) {
      // The word goes on behind the closing quote until a separator comes: 'a b'c is the single
      // word "a bc".
      quote = 0;
    } else {
      _steps.back().back() += character;
    }
  }
  if (quote != 0) {
    throw std::runtime_error("a quote in the steps doesn't end");
  }
  // A semicolon at the end, or two in a row, leaves empty steps. They have to go before KindOf,
  // Play and BeginsAtBoot call front() on a step.
  std::erase_if(_steps, [](const auto& step) { return step.empty(); });
  // Called for its exception alone: a wrong step anywhere in the text is reported before the first
  // one is played.
  std::ranges::for_each(_steps, &KindOf);
}

void Scenario::Play(Driver& player) const {
  for (const auto& step : _steps) {
    // The kind is looked up again rather than stored. An exception from run is not caught here, so
    // the steps behind it are not played.
    KindOf(step).run(player, {step});
  }
}

std::string Scenario::Help() {
  // The longest form sets the column of the meanings.
  const size_t width = std::ranges::max(StepKinds, {}, [](const StepKind& kind) { return kind.form.size(); })
                           .form.size();
  std::string help;
  for (const StepKind& kind : StepKinds) {
    // The longest form gets two blanks behind it and shorter ones more: with a width of 40, "look"
    // gets 38. The subtraction can't fall below 2, as no form is longer than width.
    help.append("  ").append(kind.form).append(width + 2 - kind.form.size(), ' ').append(kind.meaning) += '\n';
  }
  return help;
}
