// A line that is too long ends in three dots.
#include "game/features/chat/contacts/latest_message.h"

#include <algorithm>

#include "base/unicode.h"
#include "engine/text/letter_bounds.h"
#include "game/base/module_refer.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/ui/kit.h"

namespace {

/// Neither a part of a letter nor one of an emoji's code stays at the end.
void CutTo(std::u16string& line, size_t length) {
  constexpr size_t CodeLength = 4;  // #001
  const size_t code = std::u16string_view(line).substr(0, length).rfind(u'#');
  if (code != std::u16string_view::npos && code + CodeLength > length) {
    length = code;
  }
  line.resize(engine::PreviousLetterBound(line, length + 1));
}

}  // namespace

void LatestMessage::ShowText(engine::Text& label, const std::string& text) {
  const auto show = [&label](std::string_view line) { ModuleRefer::EmojiModule().ShowText(label, line); };
  // Arabic letters would be broken into lines that all have enough room, of which only the first is seen.
  label.SetHorizontalOverflow(engine::HorizontalWrapMode::Overflow);
  std::u16string line = ToUtf16(text);
  std::ranges::replace(line, u'\n', u' ');
  show(ToUtf8(line));
  const float room = label.Rectangle().Size().x;
  while (room > 0 && !line.empty() && label.PreferredWidth() > room) {
    const float share = room / label.PreferredWidth();
    CutTo(line, std::min(line.size() - 1, static_cast<size_t>(share * static_cast<float>(line.size()))));
    show(ToUtf8(line) + "...");
  }
}

void LatestMessage::ShowAge(engine::Text& label, int64_t timestamp) {
  label.SetText(
      Utils::FormattedMillisecondsAgo(ServerTime::Instance().ServerTimestampInMilliseconds() - timestamp));
}
