// Reach: where a finger has to go to hit an object, and how the object is brought there.
#pragma once

#include <string>

#include "engine/math/vector.h"
#include "engine/ui/widgets_fwd.h"

namespace Reach {

struct Spot {
  engine::Vector2 point{0};  // pixels from the lower left corner
  std::string problem;       // why no finger gets there: "is disabled"

  explicit operator bool() const { return problem.empty(); }
};

/// A point at which a tap goes to the object: a control, a caption on one or in the touch area of the one
/// beside it, a part with one in it, or a thing of the scene with a collider.
Spot ForTap(engine::SceneObject& object);
/// The same for somebody who doesn't look twice: something may lie over the object, or it may be disabled.
Spot ForHastyTap(engine::SceneObject& object);
/// A point at which a finger comes down on a widget or something in it.
Spot ForTouch(engine::SceneObject& widget);
/// A point of the screen at which the scene is touched, and no window.
Spot InScene(engine::Vector2 point);

/// Whether a player could move the list now.
bool CanScroll(engine::ScrollView& list);
engine::SceneObject& WindowOf(const engine::ScrollView& list);
/// Moves a list's content by pixels of the screen, at most to its end. False when it stays where it is.
bool Scroll(engine::ScrollView& list, engine::Vector2 pixels);
/// Scrolls the lists around a widget until it lies inside them. False when none had to move, or could.
bool ScrollIntoView(const engine::SceneObject& widget);

/// Brings a place of the current scene to the middle of the screen.
void LookAt(engine::Vector3 place);
engine::Vector2 ScreenPointOf(engine::Vector3 place);

}  // namespace Reach
