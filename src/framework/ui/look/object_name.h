// What the name of a template's object says: "p_btn_send_gift" is a button about sending a gift.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace Brimwork {

/// Whether one of the name's words is among these. "p_icon_backpack" doesn't have "back"; "_btnBack2" has.
bool HasWord(std::string_view name, std::initializer_list<std::string_view> words);
/// The name's own words: "p_btn_send_gift" and "p_text_send_gift" both give "send_gift".
std::string StemOf(std::string_view name);
/// The stem as a caption: "Send gift".
std::string CaptionOf(std::string_view name);

}  // namespace Brimwork
