// Asks the same hit tests that a real touch goes through.
#include "game/driver/reach.h"

#include <functional>

#include "engine/camera/camera.h"
#include "engine/physics/collider.h"
#include "engine/physics/raycast.h"
#include "engine/ui/widgets.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "game/base/scene_refer.h"
#include "game/driver/screen_reading.h"
#include "game/features/city/city_scene.h"
#include "game/features/dungeon/exploration/beast_dungeon_camera.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"

namespace Reach {
namespace {

using ScreenReading::PathOf;
/// Why a finger that comes down at a point misses; empty when it hits.
using HitTest = std::function<std::string(engine::Vector2 point)>;

/// The middle if that hits, else a point around it.
Spot Search(const engine::Rect& area, const HitTest& whyMissed) {
  // If no other point hits either, the caller gets the middle together with its reason.
  const Spot middle{area.Center(), whyMissed(area.Center())};
  if (middle) {
    return middle;
  }
  // Up to 25 points, those nearest the middle row first, and the first hit ends the search. In an
  // area from (100, 200) with size (200, 100), x = 0.3 and y = 0.5 give (160, 250).
  for (const float y : {0.5f, 0.7f, 0.3f, 0.9f, 0.1f}) {
    for (const float x : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f}) {
      const engine::Vector2 point = area.Min() + area.Size() * engine::Vector2(x, y);
      if (whyMissed(point).empty()) {
        return {point, ""};
      }
    }
  }
  return middle;
}

// Only the part inside the clip is searched, so a row half scrolled out is hit on the half that
// shows. An unseen widget fails before any hit test, with its point left at zero.
Spot SearchWidget(const engine::SceneObject& widget, const HitTest& whyMissed) {
  if (std::string problem = ScreenReading::WhyUnseen(widget); !problem.empty()) {
    return {{}, std::move(problem)};
  }
  return Search(ScreenReading::RectOnScreen(widget).Intersection(ScreenReading::ClipOf(widget)), whyMissed);
}

// Only the front entry counts. Null means that no widget lies there, which InScene takes as a free
// way to the scene.
engine::SceneObject* WidgetAt(engine::Vector2 point) {
  const auto widgets = engine::Canvas::WidgetsAt(point);
  return widgets.empty() ? nullptr : &widgets.front()->Object();
}

/// Who gets a tap on this widget: the nearest control from it upwards.
engine::SceneObject* TakerOfTaps(const engine::SceneObject& widget) {
  for (const engine::Transform* place = &widget.Place(); place != nullptr; place = place->Parent()) {
    if (place->Get<engine::IPointerClickHandler>() || place->Get<engine::Selectable>()) {
      return &place->Object();
    }
  }
  return nullptr;
}

// Compares who would get the tap with who should. Three takers are right: the control that the
// widget belongs to, one inside the widget, or one beside it under the same parent.
std::string WhyTapMisses(const engine::SceneObject& widget, engine::Vector2 point) {
  const engine::SceneObject* hit = WidgetAt(point);
  const engine::SceneObject* taker = hit ? TakerOfTaps(*hit) : nullptr;
  const engine::SceneObject* own = TakerOfTaps(widget);
  // A widget that is a control itself doesn't accept one nested in it, because the tap would set
  // off the inner one instead.
  const bool isInside = taker && own != &widget && taker->Place().IsChildOf(widget.Place());
  // Only for a widget with no control from it upwards, such as a caption next to a button whose
  // touch area reaches over it.
  const bool isBeside = taker && own == nullptr && taker->Place().Parent() == widget.Place().Parent();
  if (taker == nullptr || (taker != own && !isInside && !isBeside)) {
    const bool hasControl = own || widget.GetInChildren<engine::IPointerClickHandler>();
    return hit && hasControl ? "is covered by " + PathOf(*hit) : "takes no taps";
  }
  const auto* control = taker->Get<engine::Selectable>();
  return control && !(control->IsEnabled() && control->IsInteractable()) ? "is disabled" : "";
}

// The city and the dungeon hand out a camera of their own; any other scene has to be an ICamera
// itself. Otherwise the result is null, and callers have to check it.
ICamera* CurrentCamera() {
  const auto scene = SceneManager::Instance().CurrentScene();
  if (scene && scene.get() == SceneRefer::CityScene()) {
    return SceneRefer::CityScene()->MainCamera();
  }
  if (scene && scene.get() == SceneRefer::BeastDungeonScene()) {
    return SceneRefer::BeastDungeonScene()->MainCamera();
  }
  return dynamic_cast<ICamera*>(scene.get());
}

engine::Camera* CurrentEye() {
  const ICamera* camera = CurrentCamera();
  return camera ? camera->EngineCamera() : nullptr;
}

// Projects the collider's bounds onto the screen and lets Search try points in that rectangle. The
// rectangle only proposes points; a ray through each one decides.
Spot ForTapInScene(engine::SceneObject& object) {
  const auto* collider = object.GetInChildren<engine::Collider>();
  const engine::Camera* eye = CurrentEye();
  if (collider == nullptr || eye == nullptr) {
    return {{}, "takes no taps"};
  }
  const engine::Bounds bounds = collider->WorldBounds();
  const engine::Vector2 a = ScreenPointOf(bounds.Min());
  const engine::Vector2 b = ScreenPointOf(bounds.Max());
  // Seen from the other side, the corner with the larger coordinates can land further left, so
  // each axis is sorted.
  const engine::Vector2 low = glm::min(a, b);
  const engine::Vector2 high = glm::max(a, b);
  return Search(engine::Rect::MinMax(low.x, low.y, high.x, high.y),
                [&](engine::Vector2 point) -> std::string {
                  if (const Spot spot = InScene(point); !spot) {
                    return spot.problem;
                  }
                  // A layer has to be in all three masks, or the ray passes through it.
                  const uint32_t layers = eye->layers & eye->tapLayers & engine::DefaultRaycastLayers;
                  const auto hit = engine::Raycast(eye->ScreenRay(point), eye->farDistance, layers);
                  if (!hit) {
                    return "takes no taps now";
                  }
                  return hit->collider == collider ? "" : "is covered by " + PathOf(hit->collider->Object());
                });
}

/// How far a span has to move to lie within another one; one that is larger stays if it fills it.
float ShiftInto(float low, float high, float windowLow, float windowHigh) {
  // In a window from 0 to 200, a span from -30 to 70 moves by min(30, 130) = 30. One from -150 to
  // 150 is larger and moves by min(150, 50) = 50, until it fills the window.
  if (low < windowLow && high < windowHigh) {
    return std::min(windowLow - low, windowHigh - high);
  }
  // The mirrored case: 180 to 260 in that window gives max(-60, -180) = -60. A span inside, or one
  // sticking out on both sides, gets 0.
  return low > windowLow && high > windowHigh ? std::max(windowHigh - high, windowLow - low) : 0;
}

}  // namespace

Spot ForTap(engine::SceneObject& object) {
  if (!ScreenReading::IsWidget(object)) {
    return ForTapInScene(object);
  }
  return SearchWidget(object, [&object](engine::Vector2 point) { return WhyTapMisses(object, point); });
}

// The hit test accepts any point, so a visible widget is tapped in its middle whatever lies there.
// Things of the scene are checked as in ForTap.
Spot ForHastyTap(engine::SceneObject& object) {
  return ScreenReading::IsWidget(object) ? SearchWidget(object, [](engine::Vector2) { return ""; })
                                         : ForTapInScene(object);
}

// Unlike ForTap it asks for no control, enabled or not. CanScroll uses it, since a list is dragged
// and not clicked.
Spot ForTouch(engine::SceneObject& widget) {
  if (!ScreenReading::IsWidget(widget)) {
    return ForTapInScene(widget);
  }
  return SearchWidget(widget, [&widget](engine::Vector2 point) -> std::string {
    const engine::SceneObject* hit = WidgetAt(point);
    if (hit == nullptr) {
      return "takes no touches";
    }
    return hit->Place().IsChildOf(widget.Place()) ? "" : "is covered by " + PathOf(*hit);
  });
}

Spot InScene(engine::Vector2 point) {
  if (!ScreenReading::WholeScreen().Contains(point)) {
    return {point, "is off the screen"};
  }
  const engine::SceneObject* cover = WidgetAt(point);
  return {point, cover ? "is covered by " + PathOf(*cover) : ""};
}

bool CanScroll(engine::ScrollView& list) {
  return list.IsActiveAndEnabled() && list.content && ForTouch(list.Object());
}

engine::SceneObject& WindowOf(const engine::ScrollView& list) {
  return list.viewport ? list.viewport->Object() : list.Object();
}

bool Scroll(engine::ScrollView& list, engine::Vector2 pixels) {
  // The pixels of the content that don't fit into the window; the list must have content. An axis
  // with none is skipped below, which also prevents a division by zero.
  const engine::Vector2 hidden = ScreenReading::RectOnScreen(list.content->Object()).Size() -
                                 ScreenReading::RectOnScreen(WindowOf(list)).Size();
  bool hasMoved = false;
  for (const int axis : {0, 1}) {
    if (!(axis == 0 ? list.horizontal : list.vertical) || hidden[axis] <= 0 || pixels[axis] == 0) {
      continue;
    }
    const float from = list.NormalizedPosition()[axis];
    // The position runs from 0 to 1 over the hidden pixels, against the movement of the content:
    // with 400 hidden, a start at 0.5 and -100 pixels, it becomes 0.75.
    const float to = std::clamp(from - pixels[axis] / hidden[axis], 0.f, 1.f);
    // Less than a pixel counts as no movement, so a list already at its end yields false.
    if (std::abs(to - from) * hidden[axis] >= 1) {
      list.SetNormalizedPosition(axis, to);
      hasMoved = true;
    }
  }
  return hasMoved;
}

// Goes from the innermost list outwards and stops after the first that moves. Lists further out
// are judged by a later call, once the widget has its new place.
bool ScrollIntoView(const engine::SceneObject& widget) {
  if (!ScreenReading::IsWidget(widget)) {
    return false;
  }
  for (const auto* around = widget.Place().Parent(); around != nullptr; around = around->Parent()) {
    auto* list = around->Get<engine::ScrollView>();
    // Something in the list but outside its content, such as a scroll bar, wouldn't move along.
    if (list == nullptr || !list->content || !widget.Place().IsChildOf(*list->content)) {
      continue;
    }
    const engine::Rect rect = ScreenReading::RectOnScreen(widget);
    const engine::Rect window = ScreenReading::RectOnScreen(WindowOf(*list));
    const engine::Vector2 shift(ShiftInto(rect.XMin(), rect.XMax(), window.XMin(), window.XMax()),
                                ShiftInto(rect.YMin(), rect.YMax(), window.YMin(), window.YMax()));
    if (shift != engine::Vector2(0) && CanScroll(*list) && Scroll(*list, shift)) {
      return true;
    }
  }
  return false;
}

void LookAt(engine::Vector3 place) {
  if (ICamera* camera = CurrentCamera()) {
    camera->LookAt(place);
  }
}

// Without a camera both coordinates are -1, left of and below the corner that pixels are counted
// from.
engine::Vector2 ScreenPointOf(engine::Vector3 place) {
  const engine::Camera* eye = CurrentEye();
  return eye ? engine::Vector2(eye->WorldToScreen(place)) : engine::Vector2(-1);
}

}  // namespace Reach
