/*
 * Turns text into numbers by cutting blanks and one leading plus, then leaving the strict reading
 * to ReadNumber, which refuses any leftover character.
 */
#include "base/parse_number.h"

#include <string>

namespace {

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view BlankLetters = " \t\n\v\f\r";
  const size_t first = text.find_first_not_of(BlankLetters);
  if (first == std::string_view::npos) return {};
  text = text.substr(first, text.find_last_not_of(BlankLetters) - first + 1);
  // from_chars takes a minus but no plus. "+-5" keeps its plus and so still fails.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  return text;
}

}  // namespace

std::optional<int32_t> ToInt(std::string_view text) {
  return ReadNumber<int32_t>(Trimmed(text));
}
std::optional<int64_t> ToLong(std::string_view text) {
  return ReadNumber<int64_t>(Trimmed(text));
}

std::optional<double> ToDouble(std::string_view text) {
  text = Trimmed(text);
  if (text.find_first_of("nN") != std::string_view::npos)
    return std::nullopt;  // "nan" and "inf" are no numbers here
  const size_t whole = text.find_first_of(".eE");
  if (text.substr(0, whole).find(',') == std::string_view::npos) return ReadNumber<double>(text);
  std::string plain;
  // Commas go only from the whole part: "1,000.5" becomes "1000.5", while a leading comma or one
  // behind the point stays and makes the reading fail.
  for (size_t place = 0; place < text.size(); ++place)
    if (text[place] != ',' || place > whole || place == 0) plain += text[place];
  return ReadNumber<double>(plain);
}
