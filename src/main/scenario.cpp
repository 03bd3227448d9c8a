// Carries out the steps of a scenario through the same input as a user's.
#include "main/scenario.h"

#include <cstdio>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"

namespace {

// Splits a text into steps and plays them over many frames as touches, keys and events. Advance is
// to be called with the time that has passed; it runs the first step until Run reports it over,
// then goes on to the next. A step that needs several frames is simply run again, with _elapsed
// and _isDown telling it how far it has come. Fail drops the remaining steps, which ends the
// scenario.
constexpr float LongestWait = 60;

// A picture counts y from its top and the input from the bottom: with a height of 720, y 100
// becomes 620.
engine::Vector2 FromPicture(float x, float y) {
  return {x, static_cast<float>(engine::Screen::Height()) - y};
}

/// An active object by its name, or by the end of its path: "row/p_btn".
engine::SceneObject* FindObject(const std::string& path) {
  const size_t slash = path.find('/');
  // Without a slash, substr takes the whole path. With "row/p_btn" this finds "row", and the rest
  // is looked up below it.
  engine::SceneObject* found = engine::FindActive(path.substr(0, slash)).Get();
  if (found && slash != std::string::npos) {
    engine::Transform* child = found->Place().Find(path.substr(slash + 1));
    // FindActive has only vouched for the first part of the path; the child may be switched off
    // itself.
    found = child && child->Object().ActiveInHierarchy() ? &child->Object() : nullptr;
  }
  return found;
}

// Writes a line for the object, indented by two spaces per level, with its components and two
// opposite corners. An inactive object is left out with everything below it.
void WriteTree(const engine::SceneObject& object, int depth, std::ostream& out) {
  if (!object.ActiveInHierarchy()) {
    return;
  }
  out << std::string(static_cast<size_t>(depth) * 2, ' ') << object.Name();
  for (const auto& component : object.Components()) {
    out << ' ' << component->Type().Name();
  }
  if (const auto* rect = engine::RectOf(object)) {
    const auto corners = rect->WorldCorners();
    out << " [" << corners[0].x << ',' << corners[0].y << ' ' << corners[2].x << ',' << corners[2].y << ']';
  }
  out << '\n';
  for (const auto& child : object.Place().Children()) {
    WriteTree(*child, depth + 1, out);
  }
}

}  // namespace

// Parts without a word are dropped, so "wait 1; ; back;" gives two steps. The actions aren't
// checked here.
Scenario::Scenario(const std::string& text) {
  std::istringstream steps(text);
  for (std::string part; std::getline(steps, part, ';');) {
    std::istringstream words(part);
    Step step;
    if (words >> step.action) {
      for (std::string word; words >> word;) {
        step.words.push_back(word);
      }
      _steps.push_back(std::move(step));
    }
  }
}

// A missing number throws, and so does std::stof for a word that is none; neither goes through
// Fail.
float Scenario::Step::Number(size_t index) const {
  return index < words.size() ? std::stof(words[index])
                              : throw std::runtime_error("\"" + action + "\" lacks a number");
}

bool Scenario::Fail(const std::string& problem) {
  std::fprintf(stderr, "scenario: %s\n", problem.c_str());
  _hasFailed = true;
  // This destroys the step that Run is working on, so Run must return right after Fail. The false
  // it returns also ends the loop in Advance.
  _steps.clear();
  return false;
}

bool Scenario::Advance(float seconds) {
  _elapsed += seconds;
  while (!_steps.empty() && Run(_steps.front())) {
    if (!_steps.empty()) {
      _steps.pop_front();
    }
    // Each step counts its own time: "wait 0.5" with frames of 0.3 s ends at 0.6, and the 0.1 too
    // much isn't passed on.
    _elapsed = 0;
  }
  return !_steps.empty();
}

/// Returns whether the step is over.
bool Scenario::Run(const Step& step) {
  const std::string word = step.words.empty() ? std::string() : step.words.front();
  const auto press = [this](engine::Vector2 place) {  // down in one frame, up in the next
    if (!_isDown) {
      engine::InputQueue::TouchDown(1, place);
    } else {
      engine::InputQueue::TouchUp(1, place);
    }
    _isDown = !_isDown;
    // False after the touch goes down, so the step runs again; true once it is up.
    return !_isDown;
  };
  if (step.action == "wait") {
    return _elapsed >= step.Number(0);
  }
  if (step.action == "until" || step.action == "gone") {
    // For "until" the object must be there, for "gone" it must not: a missing object gives false
    // == false, and "gone" is over.
    if ((FindObject(word) != nullptr) == (step.action == "until")) {
      return true;
    }
    return _elapsed < LongestWait ? false : Fail("waited too long: " + step.action + " " + word);
  }
  if (step.action == "tap") {
    return press(FromPicture(step.Number(0), step.Number(1)));
  }
  if (step.action == "click") {
    // Looked up again for the release, so the finger lifts where the widget is by then; if it has
    // vanished in between, the step fails.
    engine::SceneObject* object = FindObject(word);
    const auto* rect = object ? engine::RectOf(*object) : nullptr;
    if (rect == nullptr) {
      return Fail("there is no active widget " + word);
    }
    const auto corners = rect->WorldCorners();
    const engine::Vector3 middle = (corners[0] + corners[2]) * 0.5f;
    const auto camera = UIManager::Instance().UICamera();  // none before the game has started
    return press(engine::Vector2(camera ? camera->WorldToScreen(middle) : middle));
  }
  if (step.action == "drag") {
    // The share of the way covered, at most 1. "drag 100 300 500 300 2" is at 0.25 after half a
    // second, so x is 200. The least duration of 0.05 keeps a 0 from dividing by zero.
    const float share = std::min(1.0f, _elapsed / std::max(0.05f, step.Number(4)));
    const engine::Vector2 from = FromPicture(step.Number(0), step.Number(1));
    const engine::Vector2 place = from + (FromPicture(step.Number(2), step.Number(3)) - from) * share;
    if (!_isDown) {
      _isDown = true;
      engine::InputQueue::TouchDown(1, from);
      return false;
    }
    engine::InputQueue::TouchMove(1, place);
    if (share < 1) {
      return false;
    }
    // The finger is down here, so press lifts it at the end point and the step is over.
    return press(place);
  }
  if (step.action == "type") {
    engine::InputQueue::Type(word);
    return true;
  }
  if (step.action == "back") {
    // Uses _isDown for the key as press does for the finger: down in one call, up in the next.
    // Only one step runs at a time, so they don't mix.
    if (!_isDown) {
      engine::InputQueue::KeyDown(engine::Key::Back);
    } else {
      engine::InputQueue::KeyUp(engine::Key::Back);
    }
    _isDown = !_isDown;
    return !_isDown;
  }
  if (step.action == "away" || step.action == "return") {
    engine::AppEvents::Pause()(step.action == "away");
    return true;
  }
  if (step.action == "shot") {
    // No finger is meant here: _isDown notes that the picture has been asked for. The step lasts
    // one call longer, so the next step can't change what is in it.
    if (auto* window = engine::Window::Current(); window && !_isDown) {
      window->SaveScreenshot(word);
    }
    _isDown = !_isDown;  // the picture is taken at the end of this frame
    return !_isDown;
  }
  if (step.action == "open") {
    return WindowCatalogue::OpenSample(word) != 0 || Fail("there is no window " + word);
  }
  if (step.action == "close") {
    return UIManager::Instance().Close(word) || Fail("there are several windows " + word);
  }
  if (step.action == "say") {
    std::puts(word.c_str());
    std::fflush(stdout);
    return true;
  }
  if (step.action == "tree") {
    std::ofstream out(word);
    for (const auto& root : engine::SceneRoots()) {
      WriteTree(*root, 0, out);
    }
    return true;
  }
  // A misspelt action is noticed only when its turn comes, after the steps before it have been
  // played.
  return Fail("unknown step " + step.action);
}
