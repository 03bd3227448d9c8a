// Reading tags.
#include "engine/text/rich_text.h"

#include <charconv>

namespace engine {

namespace {

// Turns a text with tags into one RichCharacter per UTF-16 unit, so that places in the text and in
// the result are the same. ReadRichText walks through the text and hands each opening bracket to a
// TagReader, which keeps a stack of looks: an opening tag pushes a changed copy of the current
// look, a closing tag pops it. What isn't a valid tag is left in the text as ordinary characters.
// Colours are read by ReadColor, both for tags and for other callers.
struct NamedColor {
  std::string_view name;
  Color32 color;
};
// Names must be in lower case here, since they are compared with text that Narrow has lowered.
constexpr NamedColor NamedColors[] = {
    {"black", {0, 0, 0, 255}},           {"blue", {0, 0, 255, 255}},       {"brown", {165, 42, 42, 255}},
    {"cyan", {0, 255, 255, 255}},        {"aqua", {0, 255, 255, 255}},     {"darkblue", {0, 0, 160, 255}},
    {"green", {0, 128, 0, 255}},         {"grey", {128, 128, 128, 255}},   {"gray", {128, 128, 128, 255}},
    {"lightblue", {173, 216, 230, 255}}, {"lime", {0, 255, 0, 255}},       {"magenta", {255, 0, 255, 255}},
    {"fuchsia", {255, 0, 255, 255}},     {"maroon", {128, 0, 0, 255}},     {"navy", {0, 0, 128, 255}},
    {"olive", {128, 128, 0, 255}},       {"orange", {255, 165, 0, 255}},   {"purple", {128, 0, 128, 255}},
    {"red", {255, 0, 0, 255}},           {"silver", {192, 192, 192, 255}}, {"teal", {0, 128, 128, 255}},
    {"white", {255, 255, 255, 255}},     {"yellow", {255, 255, 0, 255}},
};

std::string Narrow(std::u16string_view text) {
  std::string result;
  for (const char16_t unit : text) {
    // One character for each unit, so lengths stay the same. Units outside ASCII become question
    // marks, which match no tag or colour name.
    result += unit < 0x80 ? static_cast<char>(std::tolower(unit)) : '?';
  }
  return result;
}

std::optional<float> ReadNumber(std::string_view text) {
  float value = 0;
  // Reads as far as the number goes and ignores the rest: this lets an attribute be followed by
  // others, and "32px" gives 32. Zero, negative numbers and those from 1000 on are refused.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && value > 0 && value < 1000 ? std::optional(value) : std::nullopt;
}

/// The value of an attribute of a quad tag, as in "size=32".
std::optional<float> ReadAttribute(std::string_view tag, std::string_view name) {
  const size_t at = tag.find(name);
  return at != std::string_view::npos ? ReadNumber(tag.substr(at + name.size())) : std::nullopt;
}

/// What the tags opened so far make of the text.
class TagReader {
 public:
  // The plain look lies at the bottom under an empty name and is never popped, so Look always has
  // something to return.
  TagReader(std::u16string_view text, const RichCharacter& plain) : _text(text), _looks{{"", plain}} {}

  const RichCharacter& Look() const { return _looks.back().look; }
  // Set by a quad tag and picked up by ReadRichText right after Read.
  float squareWidth = 0;
  float squareSize = 0;

  /// The length of the tag that begins here, or 0 when there is none.
  size_t Read(size_t at) {
    const size_t end = _text.find(u'>', at);
    // The limit keeps a lone bracket from taking a long stretch of text for a tag.
    if (end == std::u16string_view::npos || end - at > 256) {
      return 0;
    }
    const std::string tag = Narrow(_text.substr(at + 1, end - at - 1));
    // The length includes both brackets: for "<b>" at 4 the end is 6, which gives 3.
    return (tag.starts_with('/') ? Close(tag.substr(1)) : Open(tag, end)) ? end + 1 - at : 0;
  }

 private:
  struct Opened {
    std::string name;
    RichCharacter look;
  };

  bool Close(const std::string& name) {
    // Tags must be closed in reverse order. In "<b><i>x</b></i>" the closing b comes while i is on
    // top, so it stays in the text as it is written.
    if (_looks.size() < 2 || _looks.back().name != name) {
      return false;
    }
    _looks.pop_back();
    return true;
  }

  bool Open(const std::string& tag, size_t end) {
    if (tag.starts_with("quad")) {
      // A quad has no closing tag and leaves the stack alone. Its width is a factor of its size:
      // "quad size=32 width=0.5" is 16 wide. Without these attributes it is a square of the
      // current text size.
      const float size = ReadAttribute(tag, "size=").value_or(Look().size);
      squareSize = size;
      squareWidth = size * ReadAttribute(tag, "width=").value_or(1);
      return true;
    }
    const size_t equals = tag.find('=');
    const std::string name = tag.substr(0, equals);
    std::string_view value =
        equals == std::string::npos ? std::string_view() : std::string_view(tag).substr(equals + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') {
      value = value.substr(1, value.size() - 2);
    }
    // Works on a copy, so a tag that turns out to be invalid leaves the current look as it was.
    RichCharacter look = Look();
    // Apply goes first: only names that it knows cause a search for their closing tag.
    if (!Apply(name, value, look) || !IsClosedLater(name, end)) {
      return false;
    }
    _looks.push_back({name, look});
    return true;
  }

  static bool Apply(const std::string& name, std::string_view value, RichCharacter& look) {
    const auto add = [&look](FontStyle style) {
      // Styles add up, so i inside b gives 3, bold and italic.
      look.style = static_cast<FontStyle>(static_cast<int>(look.style) | static_cast<int>(style));
      return true;
    };
    if (name == "b" && value.empty()) {
      return add(FontStyle::Bold);
    }
    if (name == "i" && value.empty()) {
      return add(FontStyle::Italic);
    }
    if (name == "size") {
      const std::optional<float> size = ReadNumber(value);
      look.size = size.value_or(look.size);
      // A size that can't be read makes the whole tag invalid, and it is shown as text.
      return size.has_value();
    }
    if (name == "color") {
      const uint8_t alpha = look.color.a;
      const bool isColor = ReadColor(std::u16string(value.begin(), value.end()), look.color);
      // Multiplies both alphas: a tag with 128 in a text that has faded to 128 gives 128 * 128 /
      // 255 = 64.
      look.color.a = static_cast<uint8_t>(look.color.a * alpha / 255);  // a fading text fades as a whole
      return isColor || value.empty();
    }
    return false;
  }

  /// Remembers where the last closing tag of each name lies, so that long texts aren't searched again and
  /// again.
  bool IsClosedLater(const std::string& name, size_t from) {
    const auto [entry, isNew] = _lastClosing.try_emplace(name, 0);
    if (isNew) {
      const std::u16string closing = u"</" + std::u16string(name.begin(), name.end()) + u">";
      const size_t at = _text.rfind(closing);
      // 0 can stand for no closing tag, because `from` is the place of a closing bracket and so at
      // least 1.
      entry->second = at == std::u16string_view::npos ? 0 : at;
    }
    return entry->second >= from;
  }

  std::u16string_view _text;
  std::vector<Opened> _looks;
  std::map<std::string, size_t> _lastClosing;
};

}  // namespace

// Takes a known name, or 3, 4, 6 or 8 hexadecimal digits with or without a # before them. `color`
// is only written on success.
bool ReadColor(std::u16string_view text, Color32& color) {
  std::string name = Narrow(text);
  for (const NamedColor& named : NamedColors) {
    if (named.name == name) {
      color = named.color;
      return true;
    }
  }
  if (name.starts_with('#')) {
    name.erase(0, 1);
  }
  if (name.size() == 3 || name.size() == 4) {
    std::string longer;
    for (const char digit : name) {
      // Short forms double each digit: "f80" becomes "ff8800".
      longer.append(2, digit);
    }
    name = longer;
  }
  uint32_t value = 0;
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), value, 16);
  // The last condition refuses values with other characters among the digits, which `from_chars`
  // would just stop at.
  if ((name.size() != 6 && name.size() != 8) || error != std::errc() || end != name.data() + name.size()) {
    return false;
  }
  // Six digits have no alpha and get 255, so that the shifts below work for both lengths.
  value = name.size() == 6 ? value << 8 | 0xFF : value;
  color = {static_cast<uint8_t>(value >> 24), static_cast<uint8_t>(value >> 16),
           static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)};
  return true;
}

std::vector<RichCharacter> ReadRichText(std::u16string_view text, const RichCharacter& plain, bool hasTags) {
  std::vector<RichCharacter> result(text.size(), plain);
  // Made at the first opening bracket, which spares plain texts the stack and the map.
  std::optional<TagReader> tags;  // most texts have none
  for (size_t i = 0; i < text.size();) {
    if (hasTags && text[i] == u'<') {
      if (!tags) {
        tags.emplace(text, plain);
      }
      if (const size_t tagLength = tags->Read(i)) {
        // The look after the tag goes to the tag's first unit; its other units keep `plain`.
        result[i] = tags->Look();
        // Taken and set back to 0 at once, or the next tag would become a quad as well.
        result[i].squareWidth = std::exchange(tags->squareWidth, 0.f);
        if (result[i].squareWidth > 0) {
          result[i].size = tags->squareSize;
        }
        i += tagLength;
        continue;
      }
    }
    if (tags) {
      result[i] = tags->Look();
    }
    result[i].character = text[i];
    const bool isPair =
        (text[i] & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
    if (isPair) {
      // The first unit of a pair holds the whole character; the second is skipped and keeps
      // `plain`.
      result[i].character = 0x10000 + ((text[i] & 0x3FFu) << 10) + (text[i + 1] & 0x3FFu);
    }
    i += isPair ? 2 : 1;
  }
  return result;
}

}  // namespace engine
