// Text layout: what each character gets, and how lines break and lie.
#include "engine/text/text_generator.h"

#include <gtest/gtest.h>

#include "base/unicode.h"
#include "engine/text/arabic_letters.h"
#include "engine/text/display_order.h"
#include "engine/text/glyph_picture.h"
#include "engine/text/letter_bounds.h"
#include "engine/text/type_faces.h"

using namespace engine;
using namespace std::string_literals;

namespace {

// Checks how text becomes glyphs: layout into lines and vertices, the font's texture, joined
// Arabic letters, the bounds of letters, the order of display, and outlines. The layout tests
// start from Settings(), change single fields and pass them to a generator, then read its lines,
// characters and vertices. These are counted in UTF-16 units of the text as given, tags included.
// No window is opened: where ink matters, the tests sample the font's texture themselves.
TextGenerationSettings Settings(float width, float height) {
  TextGenerationSettings settings;
  settings.font = Font::Default();
  settings.fontSize = 20;
  settings.generationExtents = {width, height};
  settings.verticalOverflow = VerticalWrapMode::Overflow;
  return settings;
}

// Tells for every line the index of its first unit, which shows where the text was broken.
std::vector<int> LineStarts(std::u16string_view text, const TextGenerationSettings& settings) {
  TextGenerator generator;
  generator.Populate(text, settings);
  std::vector<int> starts;
  for (const TextGenerator::Line& line : generator.Lines()) {
    starts.push_back(line.startCharIdx);
  }
  return starts;
}

// Tests measure words with this instead of writing down widths, so they don't depend on the font's
// exact measures.
float Width(std::u16string_view text) {
  return TextGenerator().PreferredWidth(text, Settings(0, 0));
}

}  // namespace

TEST(TextGenerator, GivesFourVerticesToEveryUnitAndFourMore) {
  TextGenerator generator;
  const std::u16string_view text = u"a <b>b</b>\U0001F600";
  generator.Populate(text, Settings(500, 100));
  // The text has 12 units: 10 up to the end of the tag and 2 for the emoji, a surrogate pair. With
  // the extra four that makes 52 vertices.
  EXPECT_EQ(generator.VertexCount(), static_cast<int>(text.size() + 1) * 4);
  EXPECT_EQ(generator.CharacterCountVisible(), static_cast<int>(text.size()));
  const auto a = generator.Vertices().first(4);  // upper left, upper right, lower right, lower left
  EXPECT_LT(a[0].position.x, a[1].position.x);
  EXPECT_GT(a[0].position.y, a[3].position.y);
  EXPECT_EQ(a[2].position.x, a[1].position.x);
  const auto tag = generator.Vertices().subspan(2 * 4, 4);
  // The units of a tag keep their vertices, but these fall together in one point, so that indices
  // into the text stay good.
  EXPECT_EQ(tag[0].position, tag[2].position);
}

TEST(TextGenerator, BreaksLines) {
  // Two more than the word needs, so that rounding can't break it.
  const float wide = Width(u"hello") + 2;
  struct Case {
    const char* what;
    std::u16string text;
    float width;
    std::vector<int> starts;
  } cases[] = {
      {"between words", u"hello world", wide + 20, {0, 6}},
      {"several blanks stay on their line", u"hello   you", wide, {0, 8}},
      {"at line feeds, also at the end", u"a\n\nb\n", 500, {0, 2, 3, 5}},
      {"inside a word that fits no line", u"hellohello", wide, {0, 5}},
      {"anywhere in Chinese", u"你好你好", Width(u"你好") + 1, {0, 2}},
      {"tags take no room", u"<color=#ff0000>hello</color> you", wide, {0, 29}},
      {"an empty text has one line", u"", 100, {0}},
  };
  for (const Case& c : cases) {
    // Blanks at a break stay with the line before: after five letters and three blanks the next
    // line starts at 8. In the case with tags, 15 + 5 + 8 units and a blank put it at 29. A line
    // feed at the end opens an empty line, hence the 5.
    EXPECT_EQ(LineStarts(c.text, Settings(c.width, 500)), c.starts) << c.what;
  }
}

TEST(TextGenerator, CutsLinesThatLieOutside) {
  TextGenerationSettings settings = Settings(500, 50);
  settings.verticalOverflow = VerticalWrapMode::Truncate;
  TextGenerator generator;
  generator.Populate(u"one\ntwo\nthree", settings);
  EXPECT_EQ(generator.LineCount(), 2);
  // Two lines of three letters, each with its line feed, make 8. The third line would pass the
  // height of 50.
  EXPECT_EQ(generator.CharacterCountVisible(), 8);
}

TEST(TextGenerator, PlacesTextByItsAnchor) {
  TextGenerationSettings settings = Settings(400, 200);
  // The origin is in the middle of the area, so x goes from -200 to 200 and y from -100 to 100.
  settings.pivot = {0.5f, 0.5f};
  for (int anchor = 0; anchor < 9; ++anchor) {
    settings.textAnchor = static_cast<TextAnchor>(anchor);
    TextGenerator generator;
    generator.Populate(u"HHH", settings);
    const float left = generator.Vertices()[0].position.x;
    // Vertex 9 is the upper right one of the third letter: 2 * 4 + 1.
    const float right = generator.Vertices()[9].position.x;
    const float middle = (generator.Vertices()[0].position.y + generator.Vertices()[3].position.y) / 2;
    const float wantedX = anchor % 3 == 0   ? -200 + (right - left) / 2
                          : anchor % 3 == 1 ? 0
                                            : 200 - (right - left) / 2;
    // Anchors go by rows from the top, three to a row. A line of size 20 is about 24 high, so its
    // middle lies 12 inside the edge of 100.
    const float wantedY = anchor / 3 == 0 ? 88.f : anchor / 3 == 1 ? 0.f : -88.f;
    EXPECT_NEAR((left + right) / 2, wantedX, 3) << anchor;
    EXPECT_NEAR(middle, wantedY, 3) << anchor;
  }
}

TEST(TextGenerator, FindsTheLargestSizeThatFits) {
  TextGenerationSettings settings = Settings(200, 60);
  settings.resizeTextForBestFit = true;
  settings.resizeTextMinSize = 5;
  settings.resizeTextMaxSize = 60;
  TextGenerator generator;
  generator.Populate(u"some words that need two lines or more", settings);
  const int size = generator.FontSizeUsedForBestFit();
  EXPECT_GT(size, 5);
  settings.resizeTextForBestFit = false;
  settings.fontSize = size;
  // The size found must fit and the next one must not, which makes it the largest. The height may
  // be 61 instead of 60 to allow for rounding.
  EXPECT_LE(generator.PreferredHeight(u"some words that need two lines or more", settings), 61);
  settings.fontSize = size + 1;
  EXPECT_GT(generator.PreferredHeight(u"some words that need two lines or more", settings), 60);
}

TEST(TextGenerator, ReadsTags) {
  TextGenerator generator;
  TextGenerationSettings settings = Settings(500, 100);
  settings.color = {1, 1, 1, 0.5f};
  generator.Populate(u"x<color=#ff000080>r</color><size=40>B</size> 1 < 2 <b>open", settings);
  const auto vertexOf = [&](int unit) { return generator.Vertices()[static_cast<size_t>(unit) * 4]; };
  EXPECT_EQ(vertexOf(0).color, (Color32{255, 255, 255, 128}));
  // The r is unit 18, after one letter and a tag of 17. Its alpha of 128 is multiplied by the 0.5
  // of the settings and becomes 64.
  EXPECT_EQ(vertexOf(18).color, (Color32{255, 0, 0, 64}));
  // The B is unit 36 and twice as large as the x, besides being the wider letter.
  EXPECT_GT(generator.Characters()[36].charWidth, generator.Characters()[0].charWidth * 2);
  EXPECT_GT(generator.Characters()[47].charWidth, 0) << "a comparison is text";
  EXPECT_GT(generator.Characters()[51].charWidth, 0) << "a tag that is never closed is text";
}

TEST(TextGenerator, KeepsASquareFreeForPictures) {
  TextGenerator generator;
  TextGenerationSettings settings = Settings(500, 100);
  settings.scaleFactor = 2;
  generator.Populate(u"a<quad name=sp_gold size=32 width=1 />b", settings);
  const auto quad = generator.Vertices().subspan(4, 4);
  // The corners carry the full range from 0 to 1, upper right and lower left, so that a whole
  // picture can be laid over them.
  EXPECT_EQ(quad[1].uv0, glm::vec2(1, 1));
  EXPECT_EQ(quad[3].uv0, glm::vec2(0, 0));
  // A size of 32 at the scale factor of 2.
  EXPECT_FLOAT_EQ(quad[1].position.x - quad[0].position.x, 64);
  EXPECT_FLOAT_EQ(quad[1].position.y - quad[2].position.y, 64);
}

TEST(Font, KnowsSeveralScripts) {
  Font& font = *Font::Default();
  const std::u16string text = u"AЖع你";
  // Comes before GetTexture(), because new letters may move the font to another texture.
  font.Request(text, 24);
  const std::shared_ptr<Texture> texture = font.GetTexture();
  for (const char16_t unit : text) {
    const auto info = font.GetCharacter(unit, 24);
    ASSERT_TRUE(info) << static_cast<int>(unit);
    EXPECT_GT(info->advance, 4);
    int ink = 0;
    // Goes up the middle of the glyph, one row of the texture at a time, and counts where there is
    // ink.
    for (float v = info->uv.YMin(); v < info->uv.YMax(); v += 1.f / static_cast<float>(texture->Height())) {
      ink += texture->Sample(info->uv.Center().x, v).a > 0.5f;
    }
    EXPECT_GT(ink, 0) << static_cast<int>(unit);
  }
}

TEST(Font, MovesToALargerTextureWhenTheOldOneIsFull) {
  const auto font = std::make_shared<Font>(std::span<const uint8_t>(), "test");
  const auto middleOfBlock = [&font] {
    // The place is asked for anew each time, since a larger texture gives the same glyph other
    // coordinates.
    const glm::vec2 middle = font->GetCharacter(U'█', 40)->uv.Center();
    return font->GetTexture()->Sample(middle.x, middle.y);
  };
  font->Request(u"█", 40);
  EXPECT_EQ(middleOfBlock().a, 1);
  int rebuilt = 0;
  // The event is shared by all fonts, so the listener counts this one alone. It refers to local
  // variables and must be removed before they go.
  const Delegate<void(Font&)> listener = [&](Font& which) { rebuilt += &which == font.get(); };
  Font::TextureRebuilt().Add(listener);
  TextGenerationSettings settings = Settings(5000, 500);
  settings.font = font;
  settings.fontSize = 200;
  TextGenerator generator;
  const std::u16string_view text = u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  // 62 letters at size 200 don't fit beside the block, so the font has to grow in the middle of
  // the layout.
  generator.Populate(text, settings);
  Font::TextureRebuilt().Remove(listener);
  EXPECT_EQ(rebuilt, 1);
  EXPECT_EQ(middleOfBlock().a, 1) << "it needn't be drawn again";
  for (size_t i = 0; i < text.size(); ++i) {
    // Vertices 0 and 2 are opposite corners. If they had the same coordinates, the letter would
    // have no place in the texture.
    EXPECT_NE(generator.Vertices()[i * 4].uv0, generator.Vertices()[i * 4 + 2].uv0) << i;
  }
}

TEST(Font, MakesRoomBeforeItsTextureIsFull) {
  const auto font = std::make_shared<Font>(std::span<const uint8_t>(), "test");
  const int side = font->GetTexture()->Width();
  int size = 40;
  // Each round asks for 26 letters in a new size, which are all new glyphs. EnlargeAhead() has to
  // act before a request is forced to enlarge the texture, so the width must not change inside the
  // loop.
  while (!font->EnlargeAhead()) {
    font->Request(u"ABCDEFGHIJKLMNOPQRSTUVWXYZ", size++);
    ASSERT_EQ(font->GetTexture()->Width(), side) << "letters had to wait for it";
  }
  // At least six rounds, from 40 to 45, fit before the font finds that room is short.
  EXPECT_GT(size, 45) << "there was room enough";
  EXPECT_EQ(font->GetTexture()->Width(), 2 * side);
  // After doubling there is room again, so it must not grow a second time.
  EXPECT_FALSE(font->EnlargeAhead());
}

TEST(Font, DrawsWhatPlayersType) {
  TypeFaces faces;
  for (const char32_t letter : U"aяα中あ한ाบאبবதతગਕಕമଓසខမລአქհދཀᠮ🔥🥰"s) {
    // Glyph 0 is the one that fonts show for letters they don't have.
    EXPECT_NE(faces.Find(letter, false).glyph, 0u) << std::hex << static_cast<uint32_t>(letter);
  }
  const std::shared_ptr<Font> font = Font::Default();
  font->Request(u"🔥\u200F\u20E3", 24);
  EXPECT_NEAR(font->GetCharacter(U'🔥', 24)->box.width, 30, 4);
  EXPECT_EQ(font->GetCharacter(U'\u200F', 24)->box.width, 0) << "a mark of direction";
  EXPECT_EQ(font->GetCharacter(U'\u20E3', 24)->box.width, 0) << "it would hide its digit";
  EXPECT_EQ(font->Advance(U'🏽', 24), 0) << "a skin tone";
}

TEST(JoinArabicLetters, GivesJoinedFormsInDisplayOrder) {
  // Four letters become three forms, from right to left: seen at its beginning, lam and alef as
  // one, and meem alone, since alef doesn't join to what follows.
  EXPECT_EQ(JoinArabicLetters(u"سلام"), u"\uFEE1\uFEFC\uFEB3");  // with the ligature of lam and alef
  // Text that is already joined must come out unchanged, neither joined nor turned around again.
  EXPECT_EQ(JoinArabicLetters(u"\uFEE1\uFEFC\uFEB3"), u"\uFEE1\uFEFC\uFEB3");
  EXPECT_EQ(JoinArabicLetters(u"دً"), u"\u064B\uFEA9");               // a mark stands before its letter
  EXPECT_EQ(JoinArabicLetters(u"س\uFEFBم"), u"\uFEE1\uFEFC\uFEB3");  // as Linux's keyboard types it
  EXPECT_EQ(JoinArabicLetters(u""), u"");
}

/// Letters are separated by "|" here; "^" stands where only Backspace ends.
TEST(LetterBounds, ALetterHasItsMarksWithIt) {
  for (const char* example :
       {"a|b|\n|c", "e^\u0301|x", "\u0634|\u0643|\u0631^\u064B|\u0627", "\u0915^\u093F|\u0915^\u094D|\u0937",
        "\u0E17^\u0E35^\u0E48|\u0E19", "\U00020BB7|\U0001F600|a", "\U0001F44D\U0001F3FD|!",
        "\u2764\uFE0F|1\uFE0F\u20E3|2",
        "\U0001F469\U0001F3FD\u200D\U0001F680|\U0001F468\u200D\U0001F469\u200D\U0001F467|a",
        "\U0001F1E9\U0001F1EA|\U0001F1EB\U0001F1F7|\U0001F1EE", "\n|\u0301"}) {
    std::u16string text;
    std::vector<size_t> bounds{0};
    std::vector<size_t> erased{0};
    for (const char16_t unit : ToUtf16(example)) {
      if (unit != u'|' && unit != u'^') {
        text += unit;
        continue;
      }
      // Both signs are stops for Backspace, but a bar alone is a bound for the caret.
      erased.push_back(text.size());
      if (unit == u'|') {
        bounds.push_back(text.size());
      }
    }
    bounds.push_back(text.size());
    for (size_t i = 0; i + 1 < bounds.size(); ++i) {
      EXPECT_EQ(NextLetterBound(text, bounds[i]), bounds[i + 1]) << example;
      EXPECT_EQ(PreviousLetterBound(text, bounds[i + 1]), bounds[i]) << example;
    }
    // Goes back from the end and drops one expected stop per step. The end itself isn't in the
    // list, and the 0 put there first is the last stop.
    for (size_t at = text.size(); at > 0; erased.pop_back()) {
      at = BackspaceBound(text, at);
      EXPECT_EQ(at, erased.back()) << example;
    }
  }
  // At the ends of the text there is nowhere to go, and the place stays as it is.
  EXPECT_EQ(NextLetterBound(u"a", 1), 1u);
  EXPECT_EQ(PreviousLetterBound(u"", 0), 0u);
}

TEST(DisplayOrder, PutsTheCaretWhereTheNextLetterWillStand) {
  struct Case {
    std::u16string typed;
    std::vector<int> lineStarts;
    std::u16string shown;
    std::vector<int> carets;  // before each typed unit, and at the end
  };
  for (const Case& each : std::vector<Case>{
           {u"", {0}, u"", {0}},
           {u"سلا", {0}, u"\uFEFC\uFEB3", {2, 1, 1, 0}},  // lam and alef are one letter
           {u"a بت!", {0}, u"a \uFE96\uFE91!", {0, 1, 4, 3, 4, 5}},
           {u"دً a", {0}, u"a \u064B\uFEA9", {4, 3, 2, 0, 1}},  // the mark before its letter
           {u"بت a", {0}, u"a \uFE96\uFE91", {4, 3, 2, 0, 1}},
           {u"بت\nab", {0, 3}, u"\uFE96\uFE91\nab", {2, 1, 0, 3, 4, 5}},
           {u"🔥 بت", {0}, u"\uFE96\uFE91 🔥", {5, 4, 3, 2, 1, 0}},                // an emoji is no letter
           {u"بت بت", {0, 3}, u"\uFE96\uFE91\n\uFE96\uFE91", {2, 1, 0, 5, 4, 3}},  // broken at the blank
       }) {
    const DisplayOrder order(each.typed, each.lineStarts);
    EXPECT_EQ(order.Text(), each.shown) << ToUtf8(each.typed);
    for (size_t i = 0; i < each.carets.size(); ++i) {
      // The index is a place in the typed text and the value one in the shown text. With سلا the
      // caret starts at the right edge, 2. It is at 1 both before lam and before alef, as they
      // share a form, and ends at 0. With two lines, the second counts on after the line break, so
      // its right edge is 5.
      EXPECT_EQ(order.ToShown(static_cast<int>(i)), each.carets[i]) << ToUtf8(each.typed) << " " << i;
    }
  }
}

TEST(DisplayOrder, ATouchFindsThePlaceThatWasTyped) {
  const DisplayOrder order(u"بت a", std::vector{0});  // "a", a blank, then the two letters
  // The way back from ToShown(): the right edge, 4, is where typing began, and the left edge, 0,
  // is the place before the a.
  EXPECT_EQ(order.ToTyped(4), 0);
  EXPECT_EQ(order.ToTyped(3), 1);
  EXPECT_EQ(order.ToTyped(0), 3);
}

TEST(GlyphPicture, AnOutlineCoversWhatMovedCopiesCover) {
  const GlyphPicture dot{3, 5, 1, 1, {255}};
  const GlyphPicture ring = dot.Outline(1);
  // A copy moved by one pixel in each of eight directions covers the ring but not the middle, so
  // the dot itself is left out. The picture grows by one on each side, so left and low go down by
  // one.
  EXPECT_EQ(ring.pixels, (std::vector<uint8_t>{255, 255, 255, 255, 0, 255, 255, 255, 255}));
  EXPECT_EQ(std::pair(ring.left, ring.low), std::pair(2, 4));

  const GlyphPicture thin = dot.Outline(0.5f);  // each copy covers a part of two or of four pixels
  EXPECT_EQ(thin.width, 3);
  EXPECT_EQ(thin.pixels[0], 64) << "a quarter of one copy";
  // What stays uncovered is multiplied: 0.5 * 0.75 * 0.75 is 0.28, and the remaining 0.72 of 255
  // is 183. In the middle four halves and four quarters leave 0.02, which gives 250.
  EXPECT_EQ(thin.pixels[1], 183) << "half of the copy above, and a quarter of each beside it";
  EXPECT_EQ(thin.pixels[4], 250);
}

TEST(Font, AnOutlineIsAGlyphOfItsOwnAroundTheLetter) {
  const std::shared_ptr<Font> font = Font::Default();
  const FontStyle outline = OutlineOf(FontStyle::Bold, 1.5f);
  font->Request(U'H', 30, FontStyle::Bold);
  font->Request(U'H', 30, outline);
  const Rect letter = font->GetCharacter(U'H', 30, FontStyle::Bold)->box;
  const CharacterInfo around = *font->GetCharacter(U'H', 30, outline);
  // The width of 1.5 is rounded up to 2 whole pixels on each side.
  EXPECT_EQ(around.box.Min(), letter.Min() - glm::vec2(2));
  EXPECT_EQ(around.box.Max(), letter.Max() + glm::vec2(2));
  // The outline must advance as the letter does, or the two would drift apart along a line.
  EXPECT_EQ(around.advance, font->Advance(U'H', 30, FontStyle::Bold));
}
