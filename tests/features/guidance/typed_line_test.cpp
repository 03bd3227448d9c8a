// Lines of a dialog are written letter by letter.
#include <gtest/gtest.h>

#include "base/unicode.h"
#include "engine/frame.h"
#include "engine/text/rich_text.h"
#include "game/features/guidance/dialogs/typer_style.h"

namespace {

using Letters = std::vector<std::pair<char32_t, engine::FontStyle>>;

// Letters are compared by character and style, and their colour is left out of the pair, so a
// letter still hidden equals the same letter once it shows. With onlySeen set, those of alpha 0
// are dropped as well.
Letters LettersOf(const std::string& text, bool onlySeen) {
  Letters letters;
  const engine::RichCharacter plain{.color = {0, 0, 0, 255}};
  for (const engine::RichCharacter& letter : engine::ReadRichText(ToUtf16(text), plain, true)) {
    if (letter.character != 0 && (!onlySeen || letter.color.a > 0)) {
      letters.emplace_back(letter.character, letter.style);
    }
  }
  return letters;
}

// The typer has to hand over the whole line at each step, with the letters to come merely
// transparent; a growing prefix would let words jump to the next row while being written.
TEST(TypedLine, EachLetterHasItsPlaceBeforeItIsSeen) {
  const std::string line = "I am <color=#B4650C>Ysande</color>, <b>captain</b> of the rangers: « où ? »";
  const Letters whole = LettersOf(line, false);
  Letters seen;
  TyperStyle typer;
  const auto show = [&](const std::string& shown) {
    // One call of show stands for one more visible letter. at() throws if the typer reports more
    // often than the line has letters.
    seen.push_back(whole.at(seen.size()));
    EXPECT_EQ(LettersOf(shown, false), whole) << shown;
    EXPECT_EQ(LettersOf(shown, true), seen) << shown;
  };
  typer.Initialize(line, show, 0.03f);
  typer.StartTyping();
  // The limit of 500 frames ends the loop should typing not complete; each step lasts the same
  // 0.03 that Initialize was given.
  for (int frame = 0; frame < 500 && !typer.IsTypingComplete(); ++frame) {
    engine::Step(0.03f);
  }
  EXPECT_EQ(seen, whole);
}

}  // namespace
