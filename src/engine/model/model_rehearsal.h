// The first picture of a model, drawn before anybody asks for one.
#pragma once

namespace engine {

class Transform;

/// Shows a small figure and its shadow in a widget of that canvas, once, without a colour that anybody sees.
/// A graphics driver finishes a program when it is first drawn with, and the first window with a model would
/// wait for all that it needs. False when there is nothing left to do.
bool RehearseModels(Transform& canvas);

}  // namespace engine
