// Where the tabulator leads from a text field.
#pragma once

namespace engine {

class InputField;

/// The field itself when no other can be typed into.
InputField& NextInWindow(InputField& field, bool isBackwards);
/// With this row of a list in the middle, its neighbours are there, too.
void ScrollToMiddle(const InputField& field);

}  // namespace engine
