// ScreenReading: what a player sees of the scene's objects. Places are pixels from the lower left corner.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/rect.h"
#include "engine/ui/widgets_fwd.h"

namespace Brimwork {
class UIMediator;
}

namespace ScreenReading {

engine::Rect WholeScreen();
/// Whether an object is a rectangle on a canvas, as opposed to a thing of the scene.
bool IsWidget(const engine::SceneObject& object);
engine::Rect RectOnScreen(const engine::SceneObject& widget);
/// The part of the screen that the masks around a widget leave to it.
engine::Rect ClipOf(const engine::SceneObject& widget);
/// Active, on a layer that is drawn and not faded out, wherever it lies.
bool IsDrawn(const engine::SceneObject& object);
bool IsDrawn(const engine::Graphic& graphic);
/// A canvas draws only the last graphic of an object.
bool IsDisplaced(const engine::Graphic& graphic);
/// Why a player can't see an object; empty when he can.
std::string WhyUnseen(const engine::SceneObject& object);

/// Without its tags.
std::string PlainText(const engine::Text& text);
/// The texts that are drawn on and below an object, without the empty ones.
std::vector<std::string> TextsOf(const engine::SceneObject& object);
/// `*` in the pattern stands for any run of characters.
bool Matches(std::string_view pattern, std::string_view text);

/// The open windows, the lowest first.
std::vector<Brimwork::UIMediator*> OpenWindows();
/// Windows go by the name that opens them.
const std::string& NameOf(const engine::SceneObject& object);
/// An object as a target of the driver: its window, and the names on the way that tell it from others.
std::string PathOf(const engine::SceneObject& object);
/// The active objects from one downwards, a line each, with their texts and their places as pictures have
/// them.
std::string TreeOf(const engine::SceneObject& object);
/// The same without the places: what lies higher, or left of the other, comes first, however the objects are
/// ordered.
std::string LookOf(const engine::SceneObject& object);
/// The trees of the windows that the player has before him.
std::string DescribeScreen();

}  // namespace ScreenReading
