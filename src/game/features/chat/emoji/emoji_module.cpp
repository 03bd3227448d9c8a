// The table of emoji, those used lately, and their way into texts.
#include "game/features/chat/emoji/emoji_module.h"

#include <algorithm>
#include <array>
#include <cstdio>

#include "data/config/game_configs.h"
#include "engine/ui/text.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/preference_constant.h"
#include "util/format/player_prefs_ex.h"

// Builds a table of emoji ids when the module is registered and turns such ids into picture tags
// when a text is shown. OnRegister fills a list, which keeps the order for the picker, and a set,
// which answers IsEmoji. The ids used lately live in the player's preferences as one string, which
// is read and checked against the set at each request. ShowText passes a label's text through
// ConvertEmoji and depends on OnRegister having run, as an empty set would leave the codes as
// plain text.
REGISTER_MODULE(EmojiModule);

namespace {

constexpr const char* CommonKey = PreferenceConstant::EMOJI_COMMON;
constexpr size_t CodeLength = 4;

bool IsLetter(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

/// The length of the tag that the text begins with, or 0: </?[a-zA-Z]+[^><]*>
size_t TagLength(std::string_view text) {
  // Starts behind the opening bracket, which the caller has already seen.
  size_t i = 1;
  if (i < text.size() && text[i] == '/') {
    ++i;
  }
  if (i >= text.size() || !IsLetter(text[i])) {
    return 0;
  }
  const size_t end = text.find_first_of("<>", i);
  // Another opening bracket before the closing one, or no closing one, means that this is plain
  // text.
  return end != std::string_view::npos && text[end] == '>' ? end + 1 : 0;
}

bool StartsWithCode(std::string_view text) {
  // The length is tested first, so that the iterators stay inside the text. The caller has checked
  // the "#".
  return text.size() >= CodeLength && std::all_of(text.begin() + 1, text.begin() + CodeLength, &IsDigit);
}

}  // namespace

void EmojiModule::OnRegister() {
  const int count =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::EMOJI_COUNT, EMOJI_COUNT);
  _emojiList.clear();
  _emojiDict.clear();
  for (int i = 0; i < count; ++i) {
    std::array<char, 16> id{};
    // Pads to three digits, so 7 becomes "#007". Ids from 1000 on would be longer than CodeLength
    // and could not be found in texts.
    std::snprintf(id.data(), id.size(), "#%03d", i);
    _emojiDict.insert(_emojiList.emplace_back(id.data()).id);
  }
}

std::vector<Emoji> EmojiModule::GetCommonList() const {
  std::vector<Emoji> common;
  const std::string stored = PlayerPrefsEx::GetStringByUid(CommonKey).value_or("");
  for (size_t begin = 0; begin < stored.size();) {
    // The last id has no semicolon behind it; find then gives npos, which min turns into the end
    // of the string.
    const size_t end = std::min(stored.find(';', begin), stored.size());
    const std::string id = stored.substr(begin, end - begin);
    // Drops empty pieces and ids that a smaller configured count no longer covers.
    if (IsEmoji(id)) {
      common.emplace_back(id);
    }
    begin = end + 1;
  }
  return common;
}

std::vector<Emoji> EmojiModule::GetEmojiListByType(EmojiType type) const {
  switch (type) {
    case EmojiType::All:
      return _emojiList;
    case EmojiType::Common:
      return GetCommonList();
  }
  return {};
}

void EmojiModule::AddToCommon(const std::string& id) {
  const std::vector<Emoji> common = GetCommonList();
  const bool isKnown =
      std::any_of(common.begin(), common.end(), [&](const Emoji& emoji) { return emoji.id == id; });
  // A known emoji keeps its place: with "#005;#001" stored, "#001" changes nothing, while "#007"
  // gives "#007;#005;#001".
  if (!IsEmoji(id) || isKnown) {
    return;
  }
  std::string stored = id;
  for (const Emoji& emoji : common) {
    stored += ';' + emoji.id;
  }
  PlayerPrefsEx::SetStringByUid(CommonKey, stored);
}

std::string EmojiModule::ConvertEmoji(std::string_view inputText, float size) const {
  std::string text;
  text.reserve(inputText.size());
  const std::string after = " size=" + std::to_string(static_cast<int>(size)) + " width=1 />";
  while (!inputText.empty()) {
    size_t taken = 1;
    if (inputText[0] == '<') {
      // A whole tag is copied in one step, so a colour such as "#001" inside it is not taken for
      // an emoji. A lone bracket counts as one character.
      taken = std::max<size_t>(TagLength(inputText), 1);
    } else if (inputText[0] == '#' && StartsWithCode(inputText)) {
      // Stays at four even if the id is unknown: with 100 emoji, "#999" is copied below unchanged.
      taken = CodeLength;
      const std::string id(inputText.substr(0, taken));
      if (IsEmoji(id)) {
        text += "<quad name=" + id + after;
        inputText.remove_prefix(taken);
        continue;
      }
    }
    text += inputText.substr(0, taken);
    inputText.remove_prefix(taken);
  }
  return text;
}

void EmojiModule::ShowText(engine::Text& label, std::string_view text) const {
  label.SetText(ConvertEmoji(text, static_cast<float>(label.FontSize())));
}
