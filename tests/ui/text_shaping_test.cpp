// Arabic texts, and the tags of pictures inside texts.
#include <gtest/gtest.h>

#include "base/unicode.h"
#include "framework/ui/arabic_shaping_utils.h"
#include "framework/ui/inline_image.h"
#include "util/localization/localization.h"

using namespace engine;

namespace {

// The count is not always the number of lines in the text. With singleLine the text has no break
// while the count can be 2, and one word alone leaves it at 0.
struct Shaped {
  std::u16string text;
  int lines = 0;
};

// The smallest and the largest font size are both 20, so widths such as 65 or 115 in the tests
// below are measured against one size of letters. Another size, spacing or font would move the
// line breaks they expect.
Shaped Shape(const std::u16string& text, float width = 1000, bool singleLine = false) {
  ArabicSetting setting;
  setting.content = text;
  setting.rectSize = {width, 200};
  setting.spacing = 1;
  setting.preferredWidth = setting.preferredHeight = 100;
  setting.maxFontSize = setting.minFontSize = 20;
  setting.font = Font::Default();
  setting.textSetting.font = setting.font;
  setting.singleLine = singleLine;
  Shaped result;
  result.text = ArabicShapingUtils::FixArabic(setting, result.lines);
  return result;
}

/// Three words of one letter, which has no other forms.
constexpr const char16_t* Words = u"\u062F \u0630 \u0631";

}  // namespace

TEST(ArabicShaping, WordsRunFromRightToLeft) {
  const Shaped line = Shape(Words);
  EXPECT_EQ(line.lines, 1);
  ASSERT_EQ(line.text.size(), 5u);
  // The letter is shaped alone as well, so the comparison holds whichever code unit shaping gives
  // it. The result is in the order of display from left to right, hence the last word is at index
  // 0.
  const std::u16string last = Shape(u"\u0631").text;
  EXPECT_EQ(line.text.substr(0, 1), last);
}

TEST(ArabicShaping, LatinWordsBracketsAndTagsKeepTheirSense) {
  const std::u16string first = Shape(u"\u062F").text;
  const std::u16string last = Shape(u"\u0631").text;
  // The Latin words move as one block and keep their own order, while the Arabic words at both
  // sides change places.
  EXPECT_EQ(Shape(u"\u062F big city \u0631").text, last + u" big city " + first);
  EXPECT_EQ(Shape(u"\u062F (5) \u0631").text, last + u" (5) " + first);
  // A bracket beside an Arabic word changes sides and is mirrored too, so the pair still encloses
  // the word. The pair around 5 is moved as it is.
  EXPECT_EQ(Shape(u"(\u062F) (5) \u0631").text, last + u" (5) (" + first + u")");
  EXPECT_EQ(Shape(u"\u062F <color=#ff0000>\u0631</color>").text,
            u"<color=#ff0000>" + last + u"</color> " + first);
}

TEST(ArabicShaping, NumbersRunToTheRightInAllDigits) {
  const std::u16string word = Shape(u"\u062F").text;
  // Each number must come out unit for unit as it went in, with its colon, slash or thousands
  // sign, on whichever side of the word it stood.
  for (const std::u16string number :
       {u"150", u"\u06F1\u06F5\u06F0", u"\u0661\u0662:\u0663\u0660", u"\u06F1\u066C\u06F5\u06F0\u06F0",
        u"\u06F1\u06F4/\u06F0\u06F5/\u06F1\u06F2"}) {
    EXPECT_EQ(Shape(u"\u062F " + number).text, number + u" " + word) << ToUtf8(number);
    EXPECT_EQ(Shape(number + u" \u062F").text, word + u" " + number) << ToUtf8(number);
    // Digits from the Arabic block do not by themselves make a text Arabic.
    EXPECT_FALSE(ArabicShapingUtils::IsArabicString(number + u"!")) << ToUtf8(number);
  }
}

TEST(ArabicShaping, HebrewRunsFromRightToLeft) {
  ASSERT_TRUE(ArabicShapingUtils::IsArabicString(u"\u05D0"));
  // The closing marks go to the left end in reverse order, 12 keeps its digits in order, and the
  // bracketed word is reversed inside brackets that still open to the left.
  EXPECT_EQ(Shape(u"\u05D0\u05D1 (\u05D2\u05D3) 12?!").text, u"!?12 (\u05D3\u05D2) \u05D1\u05D0");
  EXPECT_EQ(Shape(u"- \u05D0\n- I \u05D1 \u05D2").text, u"\u05D0 -\n\u05D2 \u05D1 I -") << "a list";
  EXPECT_EQ(Shape(u"\u05D0\u05B8\u05D1").text, u"\u05D1\u05B8\u05D0")
      << "a vowel sign stands before its letter";
}

TEST(ArabicShaping, QuotationMarksOpenTowardsWhatTheyEnclose) {
  for (const auto& [text, shown] :
       {std::pair(u"\u00AB\u05D0\u00BB \u05D1 #1", u"#1 \u05D1 \u00AB\u05D0\u00BB"),
        std::pair(u"\u05D0 \u00ABI am\u00BB \u05D1", u"\u05D1 \u00ABI am\u00BB \u05D0"),
        std::pair(u"\u05D0 \u05D1 I \u00ABam\u00BB in \u05D2", u"\u05D2 I \u00ABam\u00BB in \u05D1 \u05D0"),
        std::pair(u"I am \u00AB\u05D0 \u00AB\u05D1\u00BB \u05D2\u00BB",
                  u"I am \u00AB\u05D2 \u00AB\u05D1\u00BB \u05D0\u00BB")}) {
    EXPECT_EQ(ToUtf8(Shape(text).text), ToUtf8(shown));
  }
}

TEST(ArabicShaping, ASentenceThatBeginsInLatinLettersStaysOne) {
  // The Hebrew run is turned in place and the Latin words around it stay. "<3" is no tag, and 12
  // belongs to the Hebrew run, so it moves to the left of the letter. In the third pair the Hebrew
  // line is laid out from the right on its own, which takes its "!" to the left.
  for (const auto& [text, shown] :
       {std::pair(u"See \u05D0\u05D1 (\u05D2) now (5)!", u"See (\u05D2) \u05D1\u05D0 now (5)!"),
        std::pair(u"<b>I</b> <3 \u05D0 12 [ok]", u"<b>I</b> <3 12 \u05D0 [ok]"),
        std::pair(u"I\n\u05D0 \u05D1!\n\nYou", u"I\n!\u05D1 \u05D0\n\nYou")}) {
    EXPECT_EQ(ToUtf8(Shape(text).text), ToUtf8(shown));
  }
  const Shaped lines = Shape(u"Hello there \u05D0\u05D1 \u05D2\u05D3", 128);
  EXPECT_EQ(lines.lines, 1) << "they begin on the left";
  EXPECT_EQ(ToUtf8(lines.text), ToUtf8(u"Hello there \n\u05D3\u05D2 \u05D1\u05D0"));
}

TEST(ArabicShaping, TheGamesOwnSentencesMayBeginWithANameInOtherLetters) {
  // The first word is Hebrew, yet the sentence runs from the left: its "!" stays at the right end.
  EXPECT_EQ(ToUtf8(Shape(u"\u05D0\u05D1 leads us now!").text), ToUtf8(u"\u05D1\u05D0 leads us now!"));
  EXPECT_EQ(ToUtf8(Shape(u"\u05D0 http://a.b/c \u05D1").text), ToUtf8(u"\u05D1 http://a.b/c \u05D0"));
  // The language belongs to one shared instance, so it holds for each check until it is set again
  // below.
  Localization::Instance().SetCurrentLanguage("ar");
  EXPECT_EQ(ToUtf8(Shape(u"Bors \u05D0 \u05D1!").text), ToUtf8(u"!\u05D1 \u05D0 Bors"));
  EXPECT_EQ(ToUtf8(Shape(u"I and \u05D0 12!").text), ToUtf8(u"I and 12 \u05D0!")) << "somebody else's";
  // The mark U+200E at the start decides for the left, although three Hebrew words stand against
  // two Latin ones. It stays in the result.
  EXPECT_EQ(ToUtf8(Shape(u"\u200EBors demoted \u05D0 \u05D1 \u05D2!").text),
            ToUtf8(u"\u200EBors demoted \u05D2 \u05D1 \u05D0!"))
      << "marked";
  // EXPECT goes on after a failure, so a failed check above does not leave "ar" set for later
  // tests.
  Localization::Instance().SetCurrentLanguage("en");
  EXPECT_EQ(ToUtf8(Shape(u"\u200E\u05D0 demoted \u05D1.").text), ToUtf8(u"\u200E\u05D0 demoted \u05D1."));
}

TEST(ArabicShaping, EmojiHaveNoDirection) {
  // An emoji here is two units of UTF-16, which must keep their order when the text around them is
  // turned. The last text has such a pair too, but it is a letter and makes the sentence begin on
  // the left.
  EXPECT_EQ(ToUtf8(Shape(u"\U0001F525 \u05D0 \u05D1").text), ToUtf8(u"\u05D1 \u05D0 \U0001F525"));
  EXPECT_EQ(ToUtf8(Shape(u"I \u05D0 \U0001F525 \u05D1").text), ToUtf8(u"I \u05D1 \U0001F525 \u05D0"));
  EXPECT_EQ(ToUtf8(Shape(u"\U0001D4D0 \u05D0").text), ToUtf8(u"\U0001D4D0 \u05D0")) << "a letter";
}

TEST(ArabicShaping, LinesBreakWhereTheWidthEnds) {
  const Shaped lines = Shape(u"\u062F\u062F\u062F \u0630\u0630\u0630 \u0631\u0631\u0631", 65);
  EXPECT_EQ(lines.lines, 2);
  EXPECT_EQ(std::count(lines.text.begin(), lines.text.end(), u'\n'), 1);
  // A single line gets no break, but the count still says 2.
  const Shaped single = Shape(u"\u062F\u062F\u062F \u0630\u0630\u0630 \u0631\u0631\u0631", 65, true);
  EXPECT_EQ(single.lines, 2);
  EXPECT_EQ(single.text.find(u'\n'), std::u16string::npos);
  EXPECT_EQ(Shape(u"\u062F\n").lines, 0) << "one word alone is no layout";
}

TEST(ArabicShaping, TheTextsOwnLinesStay) {
  // The blank and \r before a break go, the empty line stays, and the last break adds no line. The
  // bold tag that spans two lines is closed at the end of the first and opened again in the
  // second.
  const std::u16string letter = u"\u05D0\u05D1! \r\n\nMeet Bors (now)!\n12 \u05D2\n<b>\u05D3\n\u05D4</b>\n";
  const std::string shown =
      ToUtf8(u"!\u05D1\u05D0\n\nMeet Bors (now)!\n\u05D2 12\n<b>\u05D3</b>\n<b>\u05D4</b>");
  EXPECT_EQ(ToUtf8(Shape(letter).text), shown);
  EXPECT_EQ(Shape(letter).lines, 6) << "they begin on the right";
  EXPECT_EQ(Shape(letter, 1000, true).text.find(u'\n'), std::u16string::npos);
  // These widths start far below that of a word. The blank before the break must not wrap into a
  // line of its own. Both words read the same backwards, so turning them does not show.
  for (float width = 5; width < 60; ++width) {
    const std::string text = ToUtf8(Shape(u"\u05D0\u05D0\u05D0 \n\u05D1\u05D1", width).text);
    EXPECT_EQ(text, ToUtf8(u"\u05D0\u05D0\u05D0\n\u05D1\u05D1")) << width << " makes no empty line";
  }
}

TEST(ArabicShaping, ChineseLinesAreFullAndBeginWithNoFullStop) {
  const std::string name = ToUtf8(Shape(u"\u062F").text);
  EXPECT_EQ(ToUtf8(Shape(ToUtf16("中中中\u062F中中文中"), 115).text), "中中中" + name + "中中\n文中");
  // The full stop would be the first character of the second line, so the character before it goes
  // down with it: five characters stay above instead of six.
  EXPECT_EQ(ToUtf8(Shape(ToUtf16("中中中\u062F中中。中"), 115).text), "中中中" + name + "中\n中。中");
}

TEST(ArabicShaping, EmojiTakeRoomInALine) {
  // Two letters alone would fit into 90, so the second line comes from the width of the three
  // emoji.
  EXPECT_EQ(Shape(u"\u062F \U0001F525\U0001F525\U0001F525 \u062F", 90).lines, 2);
}

TEST(ArabicShaping, ATimeStaysInOneLine) {
  // The steps let the line end at different places, also within the time, where the colons must
  // not serve as a break.
  for (float width = 90; width < 200; width += 10) {
    const Shaped text = Shape(u"\u062F\u062F\u062F \u0630\u0630\u0630 12:30:40", width);
    EXPECT_NE(text.text.find(u"12:30:40"), std::u16string::npos) << width;
  }
}

TEST(ArabicShaping, OnlyBlanksEndAWord) {
  for (float width = 90; width < 200; width += 5) {
    const std::u16string text =
        Shape(u"\u062F\u062F\u062F \u0630\u0630 (12345) \u0631\u0631 don't!", width).text;
    // The "!" stands left of its word because the sentence runs from the right. Neither brackets
    // nor the apostrophe may split a word.
    for (const char16_t* word : {u"(12345)", u"!don't"}) {
      EXPECT_NE(text.find(word), std::u16string::npos) << width << ToUtf8(text);
    }
  }
}

TEST(InlineImage, OnlyWholeTagsCount) {
  // The first letter is one unit of UTF-16 but two bytes of UTF-8, so a count of bytes would give
  // 3 instead of 2. The name may hold blanks and runs up to " size=".
  const auto tags = FindInlineImageTags(u"\u00E4 <quad name=sp \u00E4 size=32.5 width=1 /> b");
  ASSERT_EQ(tags.size(), 1u);
  EXPECT_EQ(tags[0].begin, 2u) << "places count units of UTF-16";
  EXPECT_EQ(tags[0].name, "sp \u00E4");
  EXPECT_FLOAT_EQ(tags[0].size, 32.5f);
  // In turn: an empty name, a size that is no number, no blank before the end, and no closing
  // bracket.
  for (const char16_t* broken : {u"<quad name= size=1 width=1 />", u"<quad name=a size=x width=1 />",
                                 u"<quad name=a size=1 width=1/>", u"<quad name=a size=1 width=1 /"}) {
    EXPECT_TRUE(FindInlineImageTags(broken).empty()) << ToUtf8(broken);
  }
  // A size in percent still makes a whole tag, with 0 as its size, whereas "x" above makes none.
  EXPECT_FLOAT_EQ(FindInlineImageTags(u"<quad name=a size=40% width=1 />").at(0).size, 0);
}

TEST(ArabicShaping, CharactersAreClassedInAFixedOrder) {
  // The Arabic comma counts as RTL like the letters, and a tab is LTR although a blank is SPL.
  for (const auto& [ch, type] :
       {std::pair(u'\u060C', CharType::RTL), std::pair(u'(', CharType::TAG), std::pair(u'%', CharType::LTR),
        std::pair(u'+', CharType::LTR), std::pair(u'\\', CharType::PTT), std::pair(u'\u0964', CharType::PTT),
        std::pair(u' ', CharType::SPL), std::pair(u'\t', CharType::LTR)}) {
    EXPECT_EQ(ArabicShapingUtils::GetCharType(ch), type) << static_cast<int>(ch);
  }
}

TEST(ArabicShaping, TagsThatCrossEachOtherRepeatNoWord) {
  const std::u16string shaped = Shape(u"\u062F <b>one <i>two</b> three</i>").text;
  // One search runs from the front and one from the back, so a second copy of the word would give
  // two different places.
  EXPECT_EQ(shaped.find(u"three"), shaped.rfind(u"three")) << ToUtf8(shaped);
}
