// Reads the settings whose texts need more than a line.
#include "engine/scene/field.h"

#include <charconv>

namespace engine {

// Turns "#" with six or eight hex digits into a colour; for other text it warns and leaves the
// value as it was.
void FieldCodec<Color>::Read(const Json& json, Color& value, TemplateReader& reader) {
  const std::string text = json.AsText();
  uint32_t number = 0;
  const char* end = text.data() + text.size();
  const bool isHex = text.starts_with('#') && std::from_chars(text.data() + 1, end, number, 16).ptr == end;
  if (!isHex || (text.size() != 7 && text.size() != 9)) {
    reader.Warn("\"" + text + "\" is not a colour like #RRGGBBAA");
    return;
  }
  if (text.size() == 7) {
    // "#FF8000" becomes FF8000FF: the alpha that the text leaves out is full.
    number = number << 8 | 0xFF;
  }
  const auto byte = [number](int shift) { return static_cast<uint8_t>(number >> shift); };
  value = Color32{byte(24), byte(16), byte(8), byte(0)};
}

}  // namespace engine
