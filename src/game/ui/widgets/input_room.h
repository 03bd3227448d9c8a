// InputRoom: ends the typing where the server's field is full, and shows how many letters there are and how
// many find room: "5/16".
//
// Such fields count bytes of UTF-8. A Latin letter takes one of them, a Cyrillic or Arabic one two, a Chinese
// one three, so "5/8" may be as full.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "util/localization/text_helpers.h"

class InputRoom : public engine::Component {
 public:
  using Filter = bool (*)(char16_t added);

  /// Characters that the server takes of any text: 16 KiB, and one has up to three bytes.
  static constexpr int LongestText = 5400;

  /// A text of at most so many bytes, without emojis; `isAllowed` refuses other characters.
  static void Limit(engine::InputField& field, size_t bytes, Filter isAllowed = &Utils::isValidateCharacter);
  /// A text of at most so many characters, whichever they are. Emojis count as two.
  static void LimitCharacters(engine::InputField& field, int characters);
  /// Shows the count in a text of the window instead of in the field.
  static void CountIn(engine::Text& counter, engine::InputField& field);

  /// A text that names the shortest and the longest length, "{0} to {1} letters", counted in letters like
  /// those that are typed: the longest is the one that the field shows.
  static std::string Rule(const engine::InputField& field, std::string_view key, size_t least, size_t most);

 private:
  static InputRoom& Of(engine::InputField& field);
  void AddCounter(engine::InputField& field);
  void ShowCount();

  Ref<engine::InputField> _field;
  Ref<engine::Text> _counter;
  size_t _bytes = 0;
};
