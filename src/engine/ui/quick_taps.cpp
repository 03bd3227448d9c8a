// Remembers what lay around the last tap as it came down.
#include "engine/ui/quick_taps.h"

#include <algorithm>
#include <set>
#include <vector>

#include "engine/frame.h"
#include "engine/physics/collider.h"
#include "engine/physics/pointer_listener.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

constexpr float StepInches = 0.12f;  // two of them are as far as a finger strays between quick taps
constexpr double LookSeconds = 0.6;  // of rest, until a finger can mean what has come under it

struct Thing {
  Ref<SceneObject> object;
  std::string meaning;

  friend bool operator==(const Thing& a, const Thing& b) {
    return a.meaning == b.meaning && (!a.meaning.empty() || a.object == b.object);
  }
};

struct Seen {
  Vector2 point;
  Thing thing;
};

struct {
  std::vector<Seen> around;  // the place itself comes first
  double lastTap = 0;
  std::set<int> strays;
} taps;

/// The control there, or what can be touched in the scene.
Thing ThingAt(Vector2 point) {
  const std::vector<Graphic*> widgets = Canvas::WidgetsAt(point);
  SceneObject* control =
      widgets.empty() ? nullptr : EventSystem::FindHandler<IPointerClickHandler>(&widgets.front()->Object());
  if (control != nullptr) {
    return {control, QuickTaps::meaningOf ? QuickTaps::meaningOf(*control) : ""};
  }
  const Collider* collider = PointerListener::ColliderAt(point);
  return {collider ? &collider->Object() : nullptr, ""};
}

void Remember(Vector2 place) {
  taps.around = {{place, ThingAt(place)}};
  const float step = StepInches * Screen::Dpi();
  for (const Vector2 way : {Vector2(1, 0), Vector2(1, 1), Vector2(0, 1), Vector2(-1, 1), Vector2(-1, 0),
                            Vector2(-1, -1), Vector2(0, -1), Vector2(1, -1)}) {
    taps.around.push_back({place + way * step, ThingAt(place + way * step)});
  }
}

void FollowTouches() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == Touch::Phase::Began) {
      taps.strays.erase(touch.id);
      if (QuickTaps::WouldStray(touch.position)) {
        taps.strays.insert(touch.id);
      } else {
        Remember(touch.position);
      }
    } else if (touch.phase == Touch::Phase::Ended) {
      if (glm::distance(touch.position, touch.start) < EventSystem::DragInches * Screen::Dpi()) {
        taps.lastTap = Time::RealSinceStartup();
      } else {
        taps.around.clear();
      }
    }
  }
}

const FrameTask following(Phase::Aim, &FollowTouches);

}  // namespace

bool QuickTaps::IsStray(const Touch& touch) {
  return taps.strays.contains(touch.id);
}

bool QuickTaps::WouldStray(Vector2 point) {
  const float reach = 2 * StepInches * Screen::Dpi();
  if (taps.around.empty() || Time::RealSinceStartup() - taps.lastTap >= LookSeconds ||
      glm::distance(taps.around.front().point, point) > reach) {
    return false;
  }
  const auto& before = *std::ranges::min_element(
      taps.around, {}, [point](const Seen& seen) { return glm::distance(seen.point, point); });
  return before.thing != ThingAt(point);
}

void QuickTaps::Forget() {
  taps = {};
}

}  // namespace engine
