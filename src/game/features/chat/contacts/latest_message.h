// How lists of conversations show the latest message of each.
#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/widgets_fwd.h"

namespace LatestMessage {

/// On one line, with its emoji.
void ShowText(engine::Text& label, const std::string& text);
/// `timestamp` is in server milliseconds.
void ShowAge(engine::Text& label, int64_t timestamp);

}  // namespace LatestMessage
