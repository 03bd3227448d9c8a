// The driver's fingers and keys. They go the same road as those of a player.
#include "engine/input/input.h"
#include "engine/time.h"
#include "engine/ui/quick_taps.h"
#include "engine/ui/widgets.h"
#include "game/driver/driver.h"
#include "game/driver/screen_reading.h"
#include "game/driver/server_control.h"

namespace {

// One id for each finger. Pinch has both down at once; the other gestures use the first alone.
constexpr int FirstFinger = 1;
constexpr int SecondFinger = 2;
constexpr Driver::Seconds StrokeTime(0.3);
// Drag keeps the finger still at its goal for this long before lifting it; DragAt passes no rest
// and lifts at once.
constexpr Driver::Seconds RestBeforeLift(0.6);

/// Between pictures, which count from the top, and the engine's screen.
engine::Vector2 Flipped(engine::Vector2 point) {
  // Turning a point twice gives it back, so this serves both ways. On a screen 720 pixels high, y
  // 100 becomes 620.
  return {point.x, ScreenReading::WholeScreen().height - point.y};
}

std::string Pixels(float value) {
  return ToText(static_cast<int64_t>(std::lround(value)));
}

/// Judges the control of a kind that an object is or holds.
template <class Control>
Reach::Spot ForControl(engine::SceneObject& object) {
  // The control may sit on a child, and then it is the child's own place that is judged. Without
  // such a control the spot carries a reason in place of a usable point.
  const auto* control = object.GetInChildren<Control>();
  return control ? Reach::ForTap(control->Object()) : Reach::Spot{{}, "has no " + TypeName<Control>()};
}

/// Somebody patient looks at what he taps: a tap that comes too soon after another one may hit nothing.
void RestFinger(Driver& player, engine::Vector2 point) {
  // In a hurry there is no wait at all. TouchTwice depends on that for its second tap.
  if (!player.Frames().IsHurried()) {
    player.RunUntil([point] { return !engine::QuickTaps::WouldStray(point); }, Driver::Patience);
  }
}

// Both events are queued without a frame between them, so the caller has to run one before it
// queues what depends on the key.
void PressKey(engine::Key key) {
  engine::InputQueue::KeyDown(key);
  engine::InputQueue::KeyUp(key);
}

}  // namespace

// The press and the lift are always at least one frame apart, even with no time given, so the game
// sees the finger down before it is gone.
void Driver::Touch(engine::Vector2 point, Seconds time) {
  RestFinger(*this, point);
  engine::InputQueue::TouchDown(FirstFinger, point);
  RunFrame();
  if (time > Seconds::zero()) {
    Pass(time);
  }
  engine::InputQueue::TouchUp(FirstFinger, point);
  RunFrame();
}

// The finger's place follows the time passed, not the number of frames: with a time of 0.3 and
// 0.12 passed, it is 0.4 of the way along. A time of zero gives a share of 1 at once, which also
// avoids a division by zero.
void Driver::Stroke(engine::Vector2 from, engine::Vector2 to, Seconds time, Seconds rest) {
  engine::InputQueue::TouchDown(FirstFinger, from);
  RunFrame();
  const double start = engine::Time::RealSinceStartup();
  // The frame is the loop's step, so it also runs after the move with share 1. The finger has thus
  // reached the goal before the rest and the lift.
  for (float share = 0; share < 1; RunFrame()) {
    const double passed = engine::Time::RealSinceStartup() - start;
    share = passed >= time.count() ? 1 : static_cast<float>(passed / time.count());
    engine::InputQueue::TouchMove(FirstFinger, glm::mix(from, to, share));
  }
  Pass(rest);
  engine::InputQueue::TouchUp(FirstFinger, to);
  RunFrame();
}

Driver& Driver::Tap(std::string_view target) {
  Begin("tap", {target});
  // Only a tap by name is judged by the hasty rule in a hurry; the overload for an object keeps to
  // the usual one.
  Touch(Await(target, _frames.IsHurried() ? &Reach::ForHastyTap : &Reach::ForTap).point);
  return End();
}

Driver& Driver::Tap(engine::SceneObject& object) {
  Begin("tap", {ScreenReading::PathOf(object)});
  Touch(Await(object, &Reach::ForTap).point);
  return End();
}

Driver& Driver::TapAt(engine::Vector2 point) {
  Begin("tap", {Pixels(point.x), Pixels(point.y)});
  Touch(Flipped(point));
  return End();
}

Driver& Driver::Hold(std::string_view target, Seconds time) {
  Begin("hold", {target, ToText(time.count())});
  Touch(Await(target, &Reach::ForTouch).point, time);
  return End();
}

Driver& Driver::Drag(std::string_view target, engine::Vector2 way) {
  Begin("drag", {target, Pixels(way.x), Pixels(way.y)});
  const engine::Vector2 from = Await(target, &Reach::ForTouch).point;
  // The way counts y downwards, as pictures do, while the engine counts it upwards. A way of (0,
  // -200) therefore ends 200 pixels higher on the screen.
  Stroke(from, from + engine::Vector2(way.x, -way.y), StrokeTime, RestBeforeLift);
  return End();
}

Driver& Driver::DragAt(engine::Vector2 from, engine::Vector2 to, Seconds time) {
  Begin("drag", {Pixels(from.x), Pixels(from.y), Pixels(to.x), Pixels(to.y), ToText(time.count())});
  Stroke(Flipped(from), Flipped(to), time, {});
  return End();
}

Driver& Driver::Pinch(float way) {
  Begin("pinch", {Pixels(way)});
  constexpr int Steps = 20;
  constexpr float Closest = 60;  // pixels of each finger from the middle
  const engine::Vector2 middle = ScreenReading::WholeScreen().Center();
  // Each finger covers half the way. With 200 both start 60 pixels from the middle and end at 160;
  // with -200 they start at 160 and end at 60. So neither gets closer to the middle than 60.
  engine::Vector2 reach(Closest + std::max(0.f, -way / 2), 0);
  engine::InputQueue::TouchDown(FirstFinger, middle - reach);
  engine::InputQueue::TouchDown(SecondFinger, middle + reach);
  for (int step = 0; step < Steps; ++step) {
    // The frame comes before the move, so that the fingers' landing has a frame to itself. The one
    // after the loop does the same for the last move before the lift.
    RunFrame();
    reach.x += way / 2 / Steps;
    engine::InputQueue::TouchMove(FirstFinger, middle - reach);
    engine::InputQueue::TouchMove(SecondFinger, middle + reach);
  }
  RunFrame();
  engine::InputQueue::TouchUp(FirstFinger, middle - reach);
  engine::InputQueue::TouchUp(SecondFinger, middle + reach);
  RunFrame();
  return End();
}

Driver& Driver::Slide(std::string_view target, float share) {
  Begin("slide", {target, ToText(share)});
  const auto [object, point] = Await(target, &ForControl<engine::Slider>);
  // Relies on Await returning only when ForControl has found a slider in the object.
  const engine::Slider& slider = *object.GetInChildren<engine::Slider>();
  // The handle or the filled part moves within its parent, so the parent's area is the way. A
  // slider with neither is measured by its own area.
  const engine::Transform* moving = slider.handleRect ? slider.handleRect.Get() : slider.fillRect.Get();
  const engine::Rect way = ScreenReading::RectOnScreen(moving ? moving->Parent()->Object() : slider.Object());
  using enum engine::SlideDirection;
  const int axis = slider.direction == LeftToRight || slider.direction == RightToLeft ? 0 : 1;
  const bool isReversed = slider.direction == RightToLeft || slider.direction == TopToBottom;
  // Only the coordinate along the slider changes; the other stays that of the awaited point. On a
  // way from x 100 with a width of 200, part 0.25 lies at 150, or at 250 if the direction is
  // reversed.
  const auto pointAt = [&, point = point](float part) {
    engine::Vector2 place = point;
    place[axis] = way.Min()[axis] + way.Size()[axis] * (isReversed ? 1 - part : part);
    return place;
  };
  const engine::Vector2 grip =
      slider.handleRect ? ScreenReading::RectOnScreen(slider.handleRect->Object()).Center() : point;
  // The finger first goes far enough to count as a drag, and beyond an end to be sure of it.
  const engine::Vector2 goal = pointAt(share <= 0 ? -0.05f : share >= 1 ? 1.05f : share);
  // The end farther from the present value: at 0.3 the detour leads to 1, at 0.7 to 0.
  const engine::Vector2 detour = pointAt(slider.NormalizedValue() < 0.5f ? 1 : 0);
  engine::InputQueue::TouchDown(FirstFinger, grip);
  // A goal less than 30 pixels from the grip is reached by way of the detour. Otherwise both moves
  // lead to the goal, so the last one is the same in either case.
  for (const engine::Vector2 place : {glm::distance(grip, goal) < 30 ? detour : goal, goal}) {
    RunFrame();
    engine::InputQueue::TouchMove(FirstFinger, place);
  }
  RunFrame();
  engine::InputQueue::TouchUp(FirstFinger, goal);
  return End();
}

Driver& Driver::Type(std::string_view target, std::string_view text) {
  Begin("type", {target, text});
  const auto [object, point] = Await(target, &ForControl<engine::InputField>);
  // Kept as a Ref and tested again after the frames below, since the field may be gone by then.
  const Ref<engine::InputField> field = object.GetInChildren<engine::InputField>();
  Touch(point);
  // Clears what the field holds, so that the new text replaces it. Each key gets its own frame,
  // because the deletion needs the selection to be in place.
  for (const engine::Key key : {engine::Key::SelectAll, engine::Key::Delete}) {
    PressKey(key);
    RunFrame();
  }
  engine::InputQueue::Type(text);
  RunFrame();
  if (field) {
    field->DeactivateInputField();  // as when a phone's keyboard is put away
  }
  return End();
}

Driver& Driver::TapTwice(std::string_view target) {
  Begin("twice", {target});
  return TouchTwice(Await(target, &Reach::ForTap).point);
}

Driver& Driver::TapTwice(engine::SceneObject& object) {
  Begin("twice", {ScreenReading::PathOf(object)});
  return TouchTwice(Await(object, &Reach::ForTap).point);
}

// Waits for earlier taps to be forgotten while still unhurried, then hurries so that the second
// tap isn't held up by the first. The former state is restored afterwards, and the step that
// TapTwice began is ended here.
Driver& Driver::TouchTwice(engine::Vector2 point) {
  constexpr Seconds Between(0.1);
  const bool wasHurried = _frames.IsHurried();
  RestFinger(*this, point);
  SetHurried(true);
  Touch(point);
  Pass(Between);
  Touch(point);
  SetHurried(wasHurried);
  return End();
}

Driver& Driver::Hurry(std::string_view name) {
  Begin("hurry", {name});
  SetHurried(true, name);
  return *this;
}

Driver& Driver::Calm() {
  Begin("calm");
  SetHurried(false);
  return End();
}

void Driver::SetHurried(bool isHurried, std::string_view held) {
  // Only a change is passed on. If the state is already the wanted one, the server isn't asked
  // again, and a different `held` has no effect.
  if (isHurried != _frames.IsHurried()) {
    _frames.SetHurried(isHurried);
    ServerControl::Ask("hold", Json::Object({{"on", isHurried}, {"match", held}}));
  }
}

Driver& Driver::Back() {
  Begin("back");
  engine::InputQueue::KeyDown(engine::Key::Back);
  RunFrame();
  engine::InputQueue::KeyUp(engine::Key::Back);
  return End();
}
