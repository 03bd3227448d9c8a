// Texts on their way between UTF-8 and UTF-16.
#include "base/unicode.h"

#include <gtest/gtest.h>

TEST(Unicode, TextsOfAllScriptsSurviveTheRoundTrip) {
  const std::string text = "Aé\u0645\u0631\u4E2D\U0001F600";
  const std::u16string wide = ToUtf16(text);
  EXPECT_EQ(wide, u"Aé\u0645\u0631\u4E2D\U0001F600");
  EXPECT_EQ(ToUtf8(wide), text);
  EXPECT_EQ(Utf16Length(text), 7u);  // the face takes two units
}

TEST(Unicode, LettersOfAllScriptsHaveASmallForm) {
  EXPECT_EQ(ToLower("ÄNNE Жора Ω 中 5"), "änne жора ω 中 5");
}

TEST(Unicode, BrokenInputBecomesReplacementCharacters) {
  EXPECT_EQ(ToUtf16("a\xFFz"), u"a\uFFFDz");
  EXPECT_EQ(ToUtf16("\xE4\xB8"), u"\uFFFD");        // cut off in the middle
  EXPECT_EQ(ToUtf16("\xC0\x80"), u"\uFFFD\uFFFD");  // a longer form than needed
  EXPECT_EQ(ToUtf16("\xED\xA0\x80"), u"\uFFFD");    // half of a pair
  EXPECT_EQ(ToUtf8(std::u16string(1, 0xD800) + u"x"), "\uFFFDx");
}
