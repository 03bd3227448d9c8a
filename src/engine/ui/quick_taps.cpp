// Remembers what lay around the last tap as it came down.
#include "engine/ui/quick_taps.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <set>
#include <vector>

#include "engine/frame.h"
#include "engine/input/touch_clock.h"
#include "engine/physics/collider.h"
#include "engine/physics/pointer_listener.h"
#include "engine/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

constexpr float StepInches = 0.12f;    // two of them are as far as a finger strays between quick taps
constexpr double LookSeconds = 0.6;    // of rest, until a finger can mean what has come under it
constexpr double ReadSeconds = 1;      // until anybody can have read what a new control asks money for
constexpr double NoticeSeconds = 0.3;  // until anybody can have noticed that what he has tapped is gone
constexpr double LongestSeconds = 1;   // until it takes taps also without that rest, unless it costs
constexpr double MouseSeconds = 2 + NoticeSeconds;  // for a mouse in a window: it clicks on more easily

struct Thing {
  enum class Kind { Nothing, Collider, Control };

  Ref<SceneObject> object;
  std::string meaning;
  Kind kind = Kind::Nothing;

  friend bool operator==(const Thing& a, const Thing& b) {
    return a.kind == b.kind && a.meaning == b.meaning && (!a.meaning.empty() || a.object == b.object);
  }
};

struct Seen {
  Vector2 point;
  Thing thing;
};

struct Newcomer {
  int64_t control;
  double seenAt = std::numeric_limits<double>::infinity();  // unless its first frame is still to come
};

struct {
  std::vector<Seen> around;  // the place itself comes first
  int64_t costlyId = 0;      // of the control that lay there, if it costs something
  double lastTap = 0;
  double lastMeant = 0;    // the last tap that hit something
  bool isByMouse = false;  // the last touch
  Thing control;           // that lies there now; none in the scene
  double goneAt = 0;       // when the one before it has gone
  std::set<int> strays;
} taps;

std::vector<Newcomer> newcomers;  // controls of the last second

/// Also below a lock: whoever taps on what is locked still means it.
Thing ControlAt(Vector2 point) {
  for (const Graphic* widget : Canvas::WidgetsAt(point)) {
    SceneObject* control = EventSystem::FindHandler<IPointerClickHandler>(&widget->Object());
    const std::optional<std::string> meaning =
        control && QuickTaps::meaningOf ? QuickTaps::meaningOf(*control) : "";
    if (meaning) {
      return {control, *meaning, Thing::Kind::Control};
    }
  }
  return {};
}

/// The control there, or what can be touched in the scene.
Thing ThingAt(Vector2 point) {
  if (Thing control = ControlAt(point); control.object) {
    return control;
  }
  const Collider* collider = PointerListener::ColliderAt(point);
  return collider ? Thing{&collider->Object(), "", Thing::Kind::Collider} : Thing();
}

bool Is(const std::function<bool(const SceneObject&)>& judge, const Thing& thing) {
  return thing.kind == Thing::Kind::Control && judge && judge(*thing.object);
}

/// After a click of a mouse on something that costs: what lay below the window that has closed with it, and
/// places without a button, where a question may have a slider, or the map a tile.
bool WaitsAfterCostly(const Thing& thing) {
  const bool hasClosed = !taps.around.front().thing.object;
  return taps.isByMouse && taps.costlyId != 0 &&
         (!thing.object || (hasClosed && thing.object->Id() < taps.costlyId));
}

void WatchNewcomers() {
  const double now = TouchClock::Now();
  for (Newcomer& newcomer : newcomers) {
    newcomer.seenAt = std::min(newcomer.seenAt, now);
  }
  std::erase_if(newcomers, [now](const Newcomer& newcomer) { return now - newcomer.seenAt >= ReadSeconds; });
}

/// Whether a price in real money lies there that nobody can have read yet.
bool AsksForMoneyUnread(Vector2 point) {
  const Thing there = newcomers.empty() ? Thing() : ThingAt(point);
  return Is(QuickTaps::isPaidWithMoney, there) &&
         std::ranges::count(newcomers, there.object->Id(), &Newcomer::control) > 0;
}

/// Who taps in the scene means what he sees there, also while the view moves on under his finger. Only a double
/// tap may find that the first one has taken away what it hit, as a bubble above a building.
bool IsMeantToo(const Thing& before, const Thing& now) {
  if (before.kind == Thing::Kind::Control || now.kind == Thing::Kind::Control) {
    return before == now;
  }
  const bool isThere = before.object && before.object->ActiveInHierarchy();
  return isThere || before.kind == Thing::Kind::Nothing ||
         TouchClock::Now() - taps.lastTap >= EventSystem::DoubleClickTime;
}

/// The window that was tapped may close long after the tap, once the server has answered, and others may follow.
void WatchControl() {
  const Thing control = taps.around.empty() ? taps.control : ControlAt(taps.around.front().point);
  if (control != taps.control) {
    taps.control = control;
    taps.goneAt = TouchClock::Now();
  }
}

void Remember(Vector2 place) {
  taps.control = ControlAt(place);
  taps.goneAt = 0;
  const Thing there = ThingAt(place);
  taps.costlyId = Is(QuickTaps::isCostly, there) ? there.object->Id() : 0;
  taps.around = {{place, there}};
  const float step = StepInches * Screen::Dpi();
  for (const Vector2 way : {Vector2(1, 0), Vector2(1, 1), Vector2(0, 1), Vector2(-1, 1), Vector2(-1, 0),
                            Vector2(-1, -1), Vector2(0, -1), Vector2(1, -1)}) {
    taps.around.push_back({place + way * step, ThingAt(place + way * step)});
  }
}

void FollowTouches() {
  if (Input::Scroll() != 0) {
    taps.around.clear();  // the wheel has brought something else below the pointer
  }
  WatchControl();
  WatchNewcomers();
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase == Touch::Phase::Began) {
      taps.isByMouse = Input::IsMouse(touch.id);
      taps.strays.erase(touch.id);
      if (QuickTaps::WouldStray(touch.position)) {
        taps.strays.insert(touch.id);
      } else {
        Remember(touch.position);
      }
    } else if (touch.phase == Touch::Phase::Ended) {
      const float slips = Input::IsMouse(touch.id) ? 2 : 1;  // of a hand that clicks on
      if (glm::distance(touch.position, touch.start) < slips * EventSystem::DragInches * Screen::Dpi()) {
        taps.lastTap = TouchClock::Now();
        taps.lastMeant = QuickTaps::IsStray(touch) ? taps.lastMeant : taps.lastTap;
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

void QuickTaps::MakeStray(int touch) {
  taps.strays.insert(touch);
}

bool QuickTaps::WouldStray(Vector2 point) {
  if (AsksForMoneyUnread(point)) {
    return true;
  }
  const float reach = 2 * StepInches * Screen::Dpi();
  if (taps.around.empty() || glm::distance(taps.around.front().point, point) > reach) {
    return false;
  }
  WatchControl();
  const double now = TouchClock::Now();
  if (now - taps.lastTap >= LookSeconds && now - taps.goneAt >= NoticeSeconds) {
    return false;
  }
  const Thing there = ThingAt(point);
  if (there == taps.around.front().thing && Is(QuickTaps::isPaidWithMoney, there)) {
    return true;
  }
  const bool isInScene = EventSystem::RaycastAll(point).empty();
  const double longest = taps.isByMouse && !isInScene ? MouseSeconds : LongestSeconds;
  if (now - std::max(taps.lastMeant, taps.goneAt) >= longest && !Is(QuickTaps::isCostly, there) &&
      !WaitsAfterCostly(there)) {
    return false;
  }
  const auto& before = *std::ranges::min_element(
      taps.around, {}, [point](const Seen& seen) { return glm::distance(seen.point, point); });
  return !IsMeantToo(before.thing, there);
}

bool QuickTaps::IsByMouse() {
  return taps.isByMouse;
}

void QuickTaps::Forget() {
  taps = {};
}

void QuickTaps::Notice(const SceneObject& control) {
  newcomers.push_back({control.Id()});
}

}  // namespace engine
