// Texts that shrink, wrap, glow and hold pictures.
#include <gmock/gmock.h>

#include "base/unicode.h"
#include "engine/render/sprite.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "framework/ui/mesh_graphics.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/shrink_text.h"
#include "framework/ui/text_wrapper.h"
#include "framework/ui/widget_utils.h"
#include "tests/ui/widget_fixture.h"

using namespace engine;

using TextWidget = WidgetTest;

TEST_F(TextWidget, RichTextPutsPicturesIntoTheText) {
  const auto sprite = std::make_shared<Sprite>(Texture::White());
  sprite->SetName("sp_gold");
  int loads = 0;
  // The hook is static and serves every RichText. It counts its calls, which shows below whether a
  // sprite is loaded again.
  RichText::OnLoadSprite = [&](Image&, const std::string&) {
    ++loads;
    return sprite;
  };
  auto& text = Add<RichText>("text", {600, 40});
  text.SetText("pay <quad name=sp_gold size=30 width=1 /> now <quad name=sp_gold size=30 width=1 />");
  Frame();
  const auto images = text.Object().GetAllInChildren<Image>(true);
  ASSERT_EQ(images.size(), 2u);
  EXPECT_EQ(RectOf(*images[0]).Size(), Vector2(30, 30));
  EXPECT_LT(images[0]->Place().Position().x, images[1]->Place().Position().x);
  // One picture is left. The second image is disabled but still there, so the pointer from before
  // can be asked, and the known name causes no third load although its size is new.
  text.SetText("pay <quad name=sp_gold size=20 width=1 />");
  Frame();
  EXPECT_FALSE(images[1]->IsEnabled());
  EXPECT_EQ(loads, 2);
  // The hook refers to local variables of this test and must be gone before they are.
  RichText::OnLoadSprite = {};
}

TEST_F(TextWidget, ATextShrinksUntilItFits) {
  auto& text = Add<ShrinkText>("text", {200, 60});
  text.SetBestFit(true);
  text.SetBestFitMinSize(10);
  text.SetBestFitMaxSize(40);
  text.SetText("short");
  Frame();
  EXPECT_EQ(text.VisibleLines(), 1);
  // Measures the mesh of the moment, from the lowest to the highest vertex. The extreme start
  // values give way to the first vertex.
  const auto height = [&text] {
    float low = 1e9f;
    float high = -1e9f;
    for (const Vertex& vertex : text.Mesh().Vertices()) {
      low = std::min(low, vertex.position.y);
      high = std::max(high, vertex.position.y);
    }
    return high - low;
  };
  // Taken now, because the next text replaces the mesh that is measured.
  const float large = height();
  text.SetText("some more words than before, which need several lines");
  Frame();
  EXPECT_GT(text.VisibleLines(), 1);
  // The box is 60 high, and 2 are allowed on top.
  EXPECT_LT(height(), 62);
  text.SetText("Donaudampfschifffahrtsgesellschaftskapitaen");
  Frame();
  EXPECT_FALSE(text.Mesh().IsEmpty()) << "what fits at no size is shown all the same";
  EXPECT_GT(large, 20);
  text.SetIntValue(5);
  // The number is already shown, so the second call changes nothing and the unit does not appear.
  text.SetIntValue(5, "%");
  EXPECT_EQ(text.GetText(), "5");
}

TEST_F(TextWidget, ARowThatWasHiddenWhileItsNeighboursShrankComesBackWithTheirSize) {
  auto& rows = Add<Image>("rows");
  // The component is looked up by its name at run time, and the result is used at once, so the
  // type has to be registered in the test program.
  rows.Object().Add(*ComponentType::Find("EvenTexts"));
  const auto addRow = [&]() -> ShrinkText& {
    auto& name = Add<ShrinkText>("name", {200, 30}, &rows.Place());
    name.SetFontSize(24);
    name.SetBestFit(true);
    name.SetBestFitMinSize(10);
    name.SetBestFitMaxSize(24);
    name.SetText("short");
    return name;
  };
  ShrinkText& seen = addRow();
  ShrinkText& scrolledOut = addRow();
  const auto sizeOf = [](ShrinkText& text) {
    return text.CachedTextGenerator().FontSizeUsedForBestFit();
  };
  // "short" would fit at 24 by itself, so a smaller size in the other row can only come from this
  // one.
  seen.SetText("a little too long for it");
  Frame();
  EXPECT_LT(sizeOf(seen), 24);
  EXPECT_EQ(sizeOf(scrolledOut), sizeOf(seen)) << "in the first picture";
  // While this row is inactive the other one has to shrink. When it comes back it must take over
  // that size instead of the one it had before.
  scrolledOut.Object().SetActive(false);
  seen.SetText("longer than there is room for");
  Frame(2);
  scrolledOut.Object().SetActive(true);
  Frame(2);
  const int size = seen.CachedTextGenerator().FontSizeUsedForBestFit();
  EXPECT_LT(size, 24);
  EXPECT_EQ(scrolledOut.CachedTextGenerator().FontSizeUsedForBestFit(), size);

  // Changes one row, announces new items and returns the size of the other row, three frames
  // later.
  const auto replaceBy = [&](const char* text) {
    seen.SetText(text);
    rows.Object().Send("OnItemsReplaced");
    Frame(3);
    return scrolledOut.CachedTextGenerator().FontSizeUsedForBestFit();
  };
  EXPECT_EQ(replaceBy("longer than there is room for"), size) << "the same items, shown anew";
  // Both texts now fit at 24, so the smaller size from before must not be kept after the items
  // were replaced.
  EXPECT_EQ(replaceBy("short"), 24) << "another tab of the list";
}

TEST_F(TextWidget, AnUnderlineIsAsLongAsItsText) {
  auto& text = Add<Text>("text", {400, 40});
  text.SetText("_____");
  WidgetUtils::AddTextUnderline(&text);
  WidgetUtils::AddTextUnderline(&text);  // again, on the same child
  ASSERT_EQ(text.Place().ChildCount(), 1u);
  // The underline is a text of its own. Below a text made of five underscores it must be exactly
  // those five, which makes its length easy to check.
  EXPECT_EQ(text.Place().Find("p_text_underline")->Object().Get<Text>()->GetText(), "_____");
}

TEST(TextWrapper, BreaksBetweenWordsAndEastAsianCharacters) {
  TextGenerationSettings settings;
  settings.font = Font::Default();
  settings.fontSize = 20;
  settings.lineSpacing = 1;
  // A null result means that the text does not fit and nothing is returned. Eight letters without
  // a blank fail unless breaks are allowed anywhere, and then split into 5 and 3. Tags take no
  // width, the blank at a break is dropped, and an empty line needs room like a full one.
  const struct {
    const char* text;
    int lines;  // that there is room for, each about five letters wide
    bool breaksAnywhere;
    const char* wrapped;
  } cases[] = {
      {"nnn nnn nnn", 3, false, "nnn\nnnn\nnnn"},
      {"nnn nnn nnn", 2, false, nullptr},
      {"nnnnnnnn", 3, false, nullptr},
      {"nnnnnnnn", 3, true, "nnnnn\nnnn"},
      {"<b>nnn</b> <b>nnn</b>", 2, false, "<b>nnn</b>\n<b>nnn</b>"},
      {"n\n\nn", 3, false, "n\n\nn"},
      {"n\n\nn", 2, false, nullptr},
      {"\u57CE\u57CE\u57CE\u57CE", 2, false, "\u57CE\u57CE\u57CE\n\u57CE"},
      {"n", 0, false, nullptr},
  };
  for (const auto& one : cases) {
    const auto wrapped =
        WrapText(ToUtf16(one.text), settings, {{68, 23 * one.lines + 5}, one.breaksAnywhere});
    // Both sides turn "no result" into the word "fails", so no null pointer is compared as a
    // string.
    EXPECT_EQ(wrapped ? ToUtf8(*wrapped) : "fails", one.wrapped ? one.wrapped : "fails") << one.text;
  }
}

TEST_F(TextWidget, OutlineAndShadowLieBehindTheTextAndFollowTheScreen) {
  auto& text = Add<ShrinkText>("text");
  text.SetShadowOffset({2, -2});
  text.SetShadowColor({1, 0, 0, 1});
  // This doubles the 1280 x 720 of the fixture, so the shadow offset of 2 becomes 4 in the mesh.
  // The fixture's constructor sets the size back for the next test.
  Screen::SetSize(2560, 1440);
  text.SetText("A");
  const auto vertices = text.Mesh().Vertices();
  // Each layer has four vertices, and what comes later is drawn on top: the outline starts at 0,
  // the shadow at 4, the letter at 8.
  ASSERT_EQ(vertices.size(), 3u * 4) << "the outline, the shadow, the letter";
  const Vector3 letter = vertices[8].position;  // its upper left corner
  EXPECT_EQ(vertices[0].position - letter, Vector3(-2, 2, 0));
  EXPECT_EQ(vertices[4].position - letter, Vector3(4, -4, 0));
  EXPECT_EQ(vertices[4].color.g, 0);
}

TEST_F(TextWidget, ATextIsDrawnAsBeforeOnlyWhileNothingAboutItHasChanged) {
  // A font of its own, so that the test can fill its texture without moving the letters of the
  // default font.
  const auto font = std::make_shared<Font>(std::span<const uint8_t>(), "test");
  // Makes a new widget each time with the same settings, so whatever is reused must come from
  // outside the widget.
  const auto draw = [&](const Color& color) {
    auto& text = Add<ShrinkText>("text");
    text.SetFont(font);
    text.SetFontSize(30);
    text.SetColor(color);
    text.SetText("A");
    return text.Mesh().Vertices().back();  // the letter's lower left corner
  };
  const Vertex first = draw(Color::White());
  EXPECT_EQ(draw(Color::White()).uv0, first.uv0);
  EXPECT_NE(draw({1, 0, 0, 1}).color, first.color);
  // Holding the old texture keeps its address taken, so a new one cannot be mistaken for it in the
  // loop below.
  const std::shared_ptr<Texture> texture = font->GetTexture();
  // Asks for 25 letters at 100, 101 and so on until the font needs another texture. The A of size
  // 30 then lies elsewhere, and vertices kept from before would point to the wrong place.
  for (int size = 100; font->GetTexture() == texture; ++size) {
    font->Request(u"BCDEFGHIJKLMNOPQRSTUVWXYZ", size);
  }
  EXPECT_EQ(draw(Color::White()).uv0, font->GetCharacter(U'A', 30)->uv.Min()) << "the letters have moved";
}

/// Nine words in Arabic letters.
constexpr const char* ArabicText = "مرحبا بك في المملكة ابن مدينتك ودرب جيشك الآن";

TEST_F(TextWidget, ArabicLinesAreAlignedRightAndFollowTheWidth) {
  auto& text = Add<ShrinkText>("text", {200, 400});
  text.SetText(ArabicText);
  Frame();
  const int lines = text.VisibleLines();
  EXPECT_GE(lines, 3);
  EXPECT_LE(text.PreferredWidth(), 200) << "the generator breaks no line of its own";
  EXPECT_EQ(text.GetText(), ArabicText);
  text.SetColor(Color::Black());  // drawn anew without being shaped anew
  const auto vertices = text.Mesh().Vertices();
  // Positions count from the middle of the box, so its right edge is at 100.
  EXPECT_GT(vertices.back().position.x, 70) << "the last line ends at the right edge";

  // The text is not set again; the new width alone must cause a new shaping, or the old breaks
  // would stay.
  RectOf(text).SetSizeDelta({900, 400});
  Frame();
  EXPECT_EQ(text.VisibleLines(), 1);
}

/// The generator would break the line in the middle, and the last word would come first.
TEST_F(TextWidget, AnArabicTextShrinksUntilItsLongestWordFits) {
  for (const char* name : {"مركز الاستخبارات", "الأماكن المحفوظة"}) {
    auto& text = Add<ShrinkText>(name, {100, 48});
    text.SetBestFit(true);
    text.SetBestFitMaxSize(24);
    text.SetBestFitMinSize(10);
    text.SetFontSize(24);
    text.SetText(name);
    Frame();
    EXPECT_EQ(text.VisibleLines(), 2);
    const int size = text.CachedTextGenerator().FontSizeUsedForBestFit();
    // The preferred width is measured at the font size of 24 and is scaled to the size in use: 132
    // at size 18 makes 99. The box is 100 wide, with 1 for rounding.
    EXPECT_LE(text.PreferredWidth() * static_cast<float>(size) / 24, 101);
  }
}

TEST_F(TextWidget, AHebrewWordMayBeTheLastOneReadBackwards) {
  // The second text equals the first one as it is displayed. A widget that compared new text with
  // its shaped text would see no change and keep the old mesh, so the last glyph is checked after
  // each change.
  const auto check = [](Text& text) {
    text.SetText("\u05D0\u05D1");
    // Building the mesh here makes sure the first text has been shaped before the second arrives.
    text.Mesh();
    text.SetText("\u05D1\u05D0");
    const float first = text.Mesh().Vertices().back().uv0.x;
    text.SetText("\u05D0\u05D1");
    EXPECT_NE(text.Mesh().Vertices().back().uv0.x, first);
    EXPECT_EQ(text.GetText(), "\u05D0\u05D1");
  };
  check(Add<ShrinkText>("shrinking"));
  check(Add<RichText>("rich"));
}

TEST_F(TextWidget, ARichTextKeepsItsCallersTextAndIsShapedForItsWidth) {
  auto& text = Add<RichText>("text", {100, 400});
  text.SetText(ArabicText);
  Frame();
  EXPECT_GT(text.CachedTextGenerator().LineCount(), 3);
  RectOf(text).SetSizeDelta({900, 400});  // as a layout does, after the text was set
  Frame();
  EXPECT_EQ(text.CachedTextGenerator().LineCount(), 1);
  EXPECT_EQ(text.GetText(), ArabicText);
}

TEST_F(TextWidget, AGlowTellsEachTriangleItsGlyph) {
  auto& text = Add<Text>("text");
  auto& glow = text.Object().Add<TextGlow>();
  glow.m_size = 3;
  glow.m_glowColor = {1, 0.5f, 0, 1};
  EXPECT_TRUE(text.Mesh().IsEmpty());
  text.SetText("A");
  // Two triangles with three vertices each, not four shared corners, because each vertex carries
  // data about its glyph.
  ASSERT_EQ(text.Mesh().Vertices().size(), 6u);
  ASSERT_EQ(text.Mesh().Extras().size(), 6u);
  for (size_t i = 0; i < 6; ++i) {
    // The normal carries the glow colour, uv1 its size, and the tangent the glyph's rectangle in
    // the texture: x and z are its sides, y and w its lower and upper edge.
    const VertexExtra& extra = text.Mesh().Extras()[i];
    EXPECT_EQ(extra.normal, Vector3(1, 0.5f, 0));
    EXPECT_EQ(extra.uv1, Vector2(3));
    EXPECT_THAT(text.Mesh().Vertices()[i].uv0.x, testing::AnyOf(extra.tangent.x, extra.tangent.z));
    EXPECT_LT(extra.tangent.y, extra.tangent.w);
  }
}

TEST_F(TextWidget, AMeshIsScaledThenTurnedThenMoved) {
  const auto shape = std::make_shared<Mesh>();
  shape->SetVertices(std::array{Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0)});
  shape->SetTriangles(std::array{0, 1, 2});
  auto& widget = Add<UiMesh>("mesh");
  widget.SetShape(shape);
  widget.SetPlacement({5, 0, 0}, {0, 0, 90}, {10, 1, 1});
  ASSERT_EQ(widget.Mesh().Indices().size(), 3u);
  // The first corner (1, 0, 0) is scaled to (10, 0, 0), turned to (0, 10, 0) and moved to (5, 10,
  // 0). Turned before it was scaled, it would end at (5, 1, 0).
  EXPECT_LT(glm::distance(widget.Mesh().Vertices()[0].position, Vector3(5, 10, 0)), 0.001f);
  // The widget shares the shape, so the flag is changed on the mesh itself and the shape is set
  // again. A shape that cannot be read draws nothing.
  shape->isReadable = false;
  widget.SetShape(shape);
  EXPECT_TRUE(widget.Mesh().IsEmpty());
}
