// A line that is too long ends in three dots.
#include "game/features/chat/contacts/latest_message.h"

#include "game/base/module_refer.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/ui/kit.h"
#include "util/localization/text_helpers.h"

void LatestMessage::ShowText(engine::Text& label, const std::string& text) {
  Utils::TextOutOfWrap(label,
                       ModuleRefer::EmojiModule().ConvertEmoji(text, static_cast<float>(label.FontSize())));
  const std::string line = label.GetText();
  if (const size_t emoji = line.rfind("<quad");
      emoji != std::string::npos && line.find('>', emoji) == std::string::npos) {
    label.SetText(line.substr(0, emoji) + "...");  // its tag was cut in two
  }
}

void LatestMessage::ShowAge(engine::Text& label, int64_t timestamp) {
  label.SetText(
      Utils::FormattedMillisecondsAgo(ServerTime::Instance().ServerTimestampInMilliseconds() - timestamp));
}
