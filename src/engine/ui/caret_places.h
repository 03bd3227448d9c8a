// Where a text field's caret stands, and where its keys lead: in Arabic and Hebrew the drawn text has another order
// than the typed one, and lines may be broken between two letters.
#pragma once

#include <cstddef>

#include "engine/ui/input_field.h"

namespace engine {

class DisplayOrder;

/// None while letters stand where they were typed.
const DisplayOrder* OrderOf(const InputField& field);

/// Where the caret stands in a text that isn't empty.
struct CaretSpot {
  int shown;  // the unit of the drawn text behind it
  size_t line;
  float x;
};

CaretSpot SpotOf(const InputField& field);
/// The place in a drawn line where the pen is closest to x.
CaretPlace PlaceInLine(const InputField& field, size_t line, float x);
/// The unit that is drawn there; behind the line's end, its last one.
int LetterBelow(const InputField& field, size_t line, float x);
/// Above or below the caret. From the first line the way up leads to the beginning, and from the last one the way
/// down to the end.
CaretPlace PlaceInNextLine(const InputField& field, bool isUp);
/// Where the caret's line begins or ends.
CaretPlace EndOfLine(const InputField& field, bool isStart);
/// Arrows lead where they point. In Arabic, the text goes on to the left.
int PlaceBeside(const InputField& field, bool isLeft);

}  // namespace engine
