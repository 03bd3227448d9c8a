// The default templates of described classes. A nested description says where its objects lie
// (nested_template.h); a flat one gets an automatic layout.
//
// The order of a flat description is the order on the screen, and words in the objects' names say the rest:
//   title                              the window's header; further ones head their sections
//   description, hint, tip, content    a paragraph, with as many lines as it needs
//   value, num, count, amount          stays beside the label or icon before it
//   progress, bar                      a slider without a handle; NAME_value is written on it
//   p_text_X with p_btn_X              the button's caption
//   confirm, buy ... / cancel ...      a green / a red button; tab gives it the look of a tab
//   bg, line                           a picture behind the others / a rule between them
// Buttons that lie directly in a window stand in a row at its foot.
#pragma once

#include "base/json.h"

namespace Brimwork {

struct ClassDescription;

/// A window chooses its own size.
Json DefaultWindow(const ClassDescription& description);
/// `width`: the room that the part has.
Json DefaultPart(const ClassDescription& description, float width);

}  // namespace Brimwork
