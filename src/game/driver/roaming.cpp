// What can be tapped now, and which of it promises most.
#include "game/driver/roaming.h"

#include <algorithm>
#include <map>

#include "engine/math/random.h"
#include "engine/physics/collider.h"
#include "engine/physics/pointer_listener.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/driver/driver.h"
#include "game/driver/screen_reading.h"

namespace {

constexpr size_t StepsBeforeError = 12;
constexpr Driver::Seconds Glance(0.3);  // after each move
constexpr Driver::Seconds LongestLoading(30);
constexpr const char* RoamingTexts[] = {"",
                                        "7",
                                        "0",
                                        "-1",
                                        "99999999999999999999",
                                        "Robin",
                                        "Zoë 龍 🙂",
                                        "<b>{0}%s",
                                        "a rather long text that goes on and on and on and on and on and on"};

std::string WithoutDigits(std::string text) {
  std::erase_if(text, [](char character) { return character >= '0' && character <= '9'; });
  return text;
}

class Roamer {
 public:
  Roamer(Driver& player, int seed) : _player(player), _random(seed) {}

  RoamingReport Run(int count) {
    const bool toleratedErrors = _player.TolerateErrors(true);
    for (int move = 0; move < count; ++move) {
      try {
        Move();
      } catch (const DriverFailure&) {  // the target has gone or was covered meanwhile: a player's bad luck
      }
      _player.RunUntil([] { return false; }, Glance);
      if (!_player.RunUntil(&IsPlayable, LongestLoading)) {
        NoteError("the game hangs behind its loading screen or its clouds");
        break;
      }
      TakeNotes();
    }
    _player.TolerateErrors(toleratedErrors);
    return std::move(_report);
  }

 private:
  struct Control {
    int taps = 0;
    std::string leadsTo;  // the window that its last tap has opened
  };

  static bool IsPlayable() {
    using enum UIMediatorType;
    return Driver::HasArrived() || UIManager::Instance().HasOpenUIMediator(SystemMsg) ||
           UIManager::Instance().IsOpened(UINameConstant::MessageBoxTwoTopmostMediator);
  }

  static bool IsSceneInReach() {
    using enum UIMediatorType;
    return !UIManager::Instance().HasOpenUIMediator(Dialog | Popup | Tip | SystemMsg);
  }

  static std::vector<engine::SceneObject*> Tappable() {
    std::vector<engine::SceneObject*> objects;
    for (const auto& root : engine::SceneRoots()) {
      const auto* canvas = root->GetInChildren<engine::Canvas>();
      for (engine::Component* part :
           canvas ? root->GetAllInChildren<engine::Component>() : std::vector<engine::Component*>()) {
        const bool takesTaps =
            dynamic_cast<engine::IPointerClickHandler*>(part) || dynamic_cast<engine::Slider*>(part);
        if (takesTaps && Reach::ForTap(part->Object())) {
          objects.push_back(&part->Object());
        }
      }
    }
    for (engine::Collider* collider :
         IsSceneInReach() ? engine::Collider::All() : std::vector<engine::Collider*>()) {
      if (collider->Get<engine::PointerListener>()) {
        objects.push_back(&collider->Object());  // the driver turns the view to it
      }
    }
    return objects;
  }

  void Move() {
    const int dice = _random.Range(0, 100);
    const std::vector<engine::SceneObject*> objects = Tappable();
    _lastTapped.clear();
    if (dice < 3 || objects.empty()) {
      _player.Back();
    } else if (dice < 9) {
      const engine::Vector2 from = AnyPoint();
      _player.DragAt(from, AnyPoint());
    } else if (dice < 20 && IsSceneInReach()) {
      _player.TapAt(AnyPoint());  // tiles of the map and of the maze are no objects
    } else {
      Use(MostPromising(objects));
    }
  }

  engine::Vector2 AnyPoint() {
    const engine::Vector2 share{_random.Range(0.2f, 0.8f), _random.Range(0.2f, 0.8f)};
    return glm::round(ScreenReading::WholeScreen().Size() * share);
  }

  engine::SceneObject& MostPromising(const std::vector<engine::SceneObject*>& objects) {
    engine::SceneObject* best = nullptr;
    float leastBoredom = 0;
    for (engine::SceneObject* object : objects) {
      const std::string path = ScreenReading::PathOf(*object);
      const Control& control = _controls[path];
      const bool isWayOut =
          path.ends_with("ZBlock") || path.find("close") != path.npos || path.find("_back") != path.npos;
      const float boredom = static_cast<float>(control.taps) * (HasUntried(control.leadsTo) ? 0.3f : 1) +
                            (isWayOut ? 1 : 0) + _random.Range(0.f, 0.9f);
      if (best == nullptr || boredom < leastBoredom) {
        best = object;
        leastBoredom = boredom;
      }
    }
    return *best;
  }

  bool HasUntried(const std::string& window) const {
    const std::string prefix = window + '/';
    for (auto at = _controls.lower_bound(prefix); at != _controls.end() && at->first.starts_with(prefix);
         ++at) {
      if (at->second.taps == 0) {
        return true;
      }
    }
    return false;
  }

  void Use(engine::SceneObject& object) {
    _lastTapped = ScreenReading::PathOf(object);
    ++_controls[_lastTapped].taps;
    if (object.Get<engine::InputField>()) {
      _player.Type(_lastTapped, RoamingTexts[_random.Range(0, static_cast<int>(std::size(RoamingTexts)))]);
    } else if (object.Get<engine::Slider>()) {
      _player.Slide(_lastTapped, static_cast<float>(_random.Range(0, 5)) / 4);
    } else {
      _player.Tap(object);
    }
  }

  void TakeNotes() {
    for (const UIMediator* window : ScreenReading::OpenWindows()) {
      _report.windows.insert(window->Property.UIName());
      if (window->RuntimeId > _newestWindow && !_lastTapped.empty()) {
        _controls[_lastTapped].leadsTo = window->Property.UIName();
      }
      _newestWindow = std::max(_newestWindow, window->RuntimeId);
    }
    _player.Errors().AskServer();
    for (std::string& error : _player.Errors().Take()) {
      NoteError(std::move(error));
    }
  }

  void NoteError(std::string text) {
    const auto known =
        std::ranges::find(_report.errors, WithoutDigits(text),
                          [](const RoamingReport::Error& error) { return WithoutDigits(error.text); });
    if (known != _report.errors.end()) {
      ++known->count;
    } else {
      _report.errors.push_back({std::move(text), _player.LastSteps(StepsBeforeError)});
    }
  }

  Driver& _player;
  engine::Random _random;
  std::map<std::string, Control> _controls;  // all that were ever in reach, by their paths
  std::string _lastTapped;
  int _newestWindow = 0;
  RoamingReport _report;
};

}  // namespace

std::string RoamingReport::ToString() const {
  std::string text = Format("Roaming has reached {0} windows:", windows.size());
  for (const std::string& window : windows) {
    text += ' ' + window;
  }
  text += Format("\nand has met {0} errors.", errors.size());
  for (const Error& error : errors) {
    text += Format("\n\n{0} times: {1}\n  after: {2}", error.count, error.text, error.steps);
  }
  return text;
}

RoamingReport Roam(Driver& player, int seed, int count) {
  return Roamer(player, seed).Run(count);
}
