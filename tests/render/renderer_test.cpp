// Draws small scenes off screen with the real renderer and looks at the pixels.
#include "engine/render/renderer.h"

#include <gtest/gtest.h>

#include <deque>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/platform/window.h"
#include "engine/render/mesh.h"
#include "engine/text/font.h"

using namespace engine;

namespace {

// Renders small scenes into an offscreen window of 64 by 64 pixels that the tests of the suite
// share. A test queues rectangles with Add(), changes the returned items, and calls Draw(), which
// builds a list of them, renders one frame and returns a screenshot. The items stay queued after
// that, so a second Draw() shows them again until the test clears them. The camera maps one unit
// to one pixel, with y going up, so places in the scene and in the screenshot have the same
// numbers.
class RendererTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    window = engine::Window::Open({.title = "test", .width = 64, .height = 64, .isOffscreen = true});
  }
  // Closes the window while the test program still runs, rather than among the destructors of
  // static objects at its end.
  static void TearDownTestSuite() { window.reset(); }

  void SetUp() override {
    if (!window) {
      GTEST_SKIP() << "there is no graphics driver here";
    }
    camera.projection = glm::ortho(0.f, 64.f, 0.f, 64.f, -100.f, 100.f);
    camera.clearColor = Color::Black();
  }

  /// A rectangle in world coordinates, which are pixels here.
  DrawItem& Add(Rect place, Color32 color, Rect uv = {0, 0, 1, 1}) {
    // Held by pointer, so that a builder stays where it is when the vector grows and the items
    // made from it remain good.
    meshes.push_back(std::make_unique<MeshBuilder>());
    meshes.back()->AddQuad(place.Min(), place.Max(), color, uv.Min(), uv.Max());
    DrawItem item;
    item.vertices = meshes.back()->Vertices();
    item.indices = meshes.back()->Indices();
    items.push_back(item);
    return items.back();
  }

  // The items point to textures, materials and property blocks that they don't own. Whatever a
  // test hangs on them has to live until this returns.
  std::shared_ptr<Texture> Draw() {
    DrawList list;
    for (const DrawItem& item : items) {
      list.Add(item);
    }
    Renderer::Current()->SetWindowSize(64, 64);
    Renderer::Current()->BeginFrame(Color::Black());
    Renderer::Current()->Draw(camera, list);
    return Renderer::Current()->Screenshot();
  }

  static std::unique_ptr<engine::Window> window;
  CameraView camera;
  // A deque leaves its elements in place when it grows at the end. Tests rely on this: they keep
  // the reference to one item while they add the next.
  std::deque<DrawItem> items;
  std::vector<std::unique_ptr<MeshBuilder>> meshes;
};
std::unique_ptr<engine::Window> RendererTest::window;

constexpr Color32 Red{255, 0, 0, 255};
constexpr Color32 Green{0, 255, 0, 255};
constexpr Color32 Blue{0, 0, 255, 255};

bool IsNear(Color32 a, Color32 b) {
  // Allows a difference of 3 in each colour channel for rounding in the driver. Alpha isn't
  // compared.
  return std::abs(a.r - b.r) < 4 && std::abs(a.g - b.g) < 4 && std::abs(a.b - b.b) < 4;
}

}  // namespace

TEST_F(RendererTest, SortsByLayerOrderAndDepth) {
  const Rect whole{0, 0, 64, 64};
  // Both rectangles cover the whole window, so the pixel tells which was drawn last. The layer
  // decides first, then the order, then the depth, and among equals the one added later wins. A
  // greater z is nearer to this camera.
  struct Case {
    const char* what;
    std::function<void(DrawItem& red, DrawItem& green)> change;
    Color32 seen;
  } cases[] = {
      {"the later one", [](DrawItem&, DrawItem&) {}, Green},
      {"the nearer one", [](DrawItem& red, DrawItem&) { red.sortPoint.z = 5; }, Red},
      {"a higher order beats depth",
       [](DrawItem& red, DrawItem& green) { red.sortPoint.z = 5, green.sortingOrder = 1; }, Green},
      {"a higher layer beats order",
       [](DrawItem& red, DrawItem& green) { red.sortingLayer = 1, green.sortingOrder = 1; }, Red},
      {"what the camera doesn't draw", [](DrawItem&, DrawItem& green) { green.layer = 18; }, Red},
  };
  // The bits of all layers but 18, the one that the last case gives to the green rectangle.
  camera.layers = ~(1u << 18);
  for (const Case& c : cases) {
    items.clear();
    DrawItem& red = Add(whole, Red);
    DrawItem& green = Add(whole, Green);
    c.change(red, green);
    EXPECT_TRUE(IsNear(Draw()->Pixel(32, 32), c.seen)) << c.what;
  }
}

TEST_F(RendererTest, BlendsAndTints) {
  const auto additive = std::make_shared<Material>(Shader::Default, Blend::Additive);
  const auto gray = std::make_shared<Material>(Shader::Gray);
  PropertyBlock tint;
  tint.SetColor("_Color", {0, 0, 1, 1});
  // Red lies under four strips of 16 pixels, and each strip tries one way of drawing over it.
  Add({0, 0, 64, 64}, Red);
  Add({0, 0, 16, 64}, {0, 255, 0, 128});
  Add({16, 0, 16, 64}, Green).material = additive.get();
  Add({32, 0, 16, 64}, Green).material = gray.get();
  Add({48, 0, 16, 64}, {}).properties = &tint;
  const auto picture = Draw();
  // An alpha of 128 is 0.502, so 128 of the green comes in and 255 * 0.498 = 127 of the red
  // remains.
  EXPECT_TRUE(IsNear(picture->Pixel(8, 8), {127, 128, 0, 255}));
  EXPECT_TRUE(IsNear(picture->Pixel(24, 8), {255, 255, 0, 255}));
  // Green weighs about 0.587 in the gray, and 255 * 0.587 is 150. The red below is covered.
  EXPECT_TRUE(IsNear(picture->Pixel(40, 8), {150, 150, 150, 255}));
  // The default vertex colour is white, so the tint alone gives the colour.
  EXPECT_TRUE(IsNear(picture->Pixel(56, 8), Blue));
}

TEST_F(RendererTest, MergesDrawsOfOneTextureAndClips) {
  for (int i = 0; i < 8; ++i) {
    Add({static_cast<float>(i * 8), 0, 8, 64}, i % 2 ? Red : Blue);
  }
  Draw();
  // Both frames hold the same scene, so it doesn't matter which of them LastFrame() tells of.
  // Eight rectangles of two triangles make the 16.
  Draw();
  EXPECT_EQ(Renderer::Current()->LastFrame().drawCalls, 1);
  EXPECT_EQ(Renderer::Current()->LastFrame().triangles, 16);
  // The clip is given as left, bottom, width and height: x from 10 to 40 and y from 20 to 30.
  Add({0, 0, 64, 64}, Green).clip = Rect{10, 20, 30, 10};
  const auto picture = Draw();
  for (int y = 0; y < 64; ++y) {
    // Compares two truths, so that a row fails both when green is missing inside the clip and when
    // it leaks out. The column at x = 12 is red below it.
    EXPECT_EQ(picture->Pixel(12, y) == Green, y >= 20 && y < 30) << y;
  }
  // Mesa's software driver clips half a pixel too late while it smooths edges.
  EXPECT_EQ(picture->Pixel(8, 25), Red);
  EXPECT_EQ(picture->Pixel(41, 25), Red);
}

TEST_F(RendererTest, SmoothsEdgesAndSmallPictures) {
  // Turned by some 17 degrees, the edges cut through pixels. Red on black has no values between 16
  // and 240 unless such pixels are mixed.
  camera.view = glm::rotate(glm::mat4(1), 0.3f, {0, 0, 1});
  Add({20, 0, 30, 40}, Red);
  const auto edge = Draw();
  const auto isBetween = [](uint8_t value) { return value > 16 && value < 240; };
  EXPECT_TRUE(std::ranges::any_of(edge->Pixels(), isBetween)) << "the rectangle's edges have no steps";

  camera.view = glm::mat4(1);
  items.clear();
  const auto stripes = std::make_shared<Texture>(64, 64);
  for (int i = 0; i < 64 * 64; ++i) {
    stripes->SetPixel(i % 64, i / 64, i % 4 == 0 ? Color32{255, 255, 255, 255} : Color32{0, 0, 0, 255});
  }
  Add({0, 0, 8, 8}, {}).texture = stripes.get();
  // Each pixel shown hides 8 by 8 of the texture, where every fourth column is white: 255 / 4 is
  // 64. Picking single pixels would give black or white stripes instead.
  EXPECT_TRUE(IsNear(Draw()->Pixel(4, 4), {64, 64, 64, 255}))
      << "a small picture shows the mean of what it hides";
}

TEST_F(RendererTest, ShowsTexturesTheRightWayUpAndRepeated) {
  const auto texture = std::make_shared<Texture>(2, 2);
  texture->filter = TextureFilter::Sharp;
  texture->wrap = TextureWrap::Repeat;
  texture->SetPixel(0, 0, Red);
  texture->SetPixel(1, 0, Green);
  texture->SetPixel(0, 1, Blue);
  texture->SetPixel(1, 1, {});
  // The uv range of 2 shows the texture twice in each direction, so one of its pixels covers 16 on
  // the screen. Row 0 is the lowest. The point (36, 36) lies in the second copy and shows the
  // first pixel again.
  Add({0, 0, 64, 64}, {}, {0, 0, 2, 2}).texture = texture.get();
  auto picture = Draw();
  EXPECT_EQ(picture->Pixel(4, 4), Red);
  EXPECT_EQ(picture->Pixel(20, 4), Green);
  EXPECT_EQ(picture->Pixel(4, 20), Blue);
  EXPECT_EQ(picture->Pixel(36, 36), Red);
  texture->SetPixel(0, 0, Green);
  // The texture has been drawn before, so the device holds its old pixels and has to get the new
  // ones.
  texture->Apply();
  EXPECT_EQ(Draw()->Pixel(4, 4), Green) << "changed pixels arrive";
}

TEST_F(RendererTest, ShowsGlyphsThatComeAfterTheirTextureWasDrawn) {
  const auto font = std::make_shared<Font>(std::span<const uint8_t>(), "test");
  for (const char32_t letter : {U'H', U'█', U'M'}) {
    // From the second letter on, the glyph goes into a texture that the device has already seen.
    font->Request(letter, 48, FontStyle::Bold);
    const CharacterInfo glyph = font->GetCharacter(letter, 48, FontStyle::Bold).value();
    items.clear();
    Add({0, 0, 64, 64}, {}, glyph.uv).texture = font->GetTexture().get();
    const std::shared_ptr<Texture> screen = Draw();
    int lit = 0;
    // The glyph is stretched over the window, and the middle row is searched for bright pixels.
    for (int x = 0; x < 64; ++x) lit += screen->Pixel(x, 32).r > 200;
    EXPECT_GT(lit, 8) << static_cast<uint32_t>(letter);
  }
}

TEST_F(RendererTest, DrawsIntoTexturesAndBlendsFogMasks) {
  TargetTexture target(16, 16);
  const auto texture = std::make_shared<Texture>(1, 1);
  texture->SetPixel(0, 0, {255, 0, 0, 128});
  Renderer::Current()->Copy(*texture, target);
  target.ReadBack();
  // The copy takes over colour and alpha as they are. Blending by the alpha of 128 would have left
  // a red of about 128.
  EXPECT_TRUE(IsNear(target.Pixel(8, 8), Red));
  EXPECT_NEAR(target.Pixel(8, 8).a, 128, 2);

  const auto clear = std::make_shared<Texture>(1, 1, TextureFormat::Alpha8);
  Material fog(Shader::Fog);
  fog.SetTexture("_Mask0", clear);
  fog.SetTexture("_Mask1", Texture::White());
  fog.SetFloat("_Factor", 0.25f);
  Add({0, 0, 64, 64}, Red);
  Add({0, 0, 64, 64}, {0, 0, 0, 255}).material = &fog;
  // The masks are 0 and 1, and a quarter of the way between them is 0.25. Black at that strength
  // leaves 255 * 0.75 = 191 of the red.
  EXPECT_TRUE(IsNear(Draw()->Pixel(32, 32), {191, 0, 0, 255}));
}

TEST_F(RendererTest, DrawsMeshesOfAnySize) {
  Mesh mesh;
  std::vector<glm::vec3> vertices;
  std::vector<int> indices;
  // 70000 triangles have 210000 vertices, more than the 65536 that indices of 16 bits can tell
  // apart. They lie on a grid of 64 by 64 places, so both corners that are looked at must be
  // covered.
  for (int i = 0; i < 70000; ++i) {
    const float x = static_cast<float>(i % 64);
    const float y = static_cast<float>(i / 64 % 64);
    indices.insert(indices.end(), {i * 3, i * 3 + 1, i * 3 + 2});
    vertices.insert(vertices.end(), {{x, y, 0}, {x + 2, y, 0}, {x, y + 2, 0}});
  }
  indices.insert(indices.end(), {0, 1, 999999});  // leads nowhere
  mesh.SetVertices(vertices);
  mesh.SetTriangles(indices);
  DrawItem item;
  item.vertices = mesh.DrawVertices();
  item.indices = mesh.DrawIndices();
  items.push_back(item);
  const auto picture = Draw();
  // The mesh has no colours of its own and is drawn in the default one, white.
  EXPECT_EQ(picture->Pixel(1, 1), Color32());
  EXPECT_EQ(picture->Pixel(62, 62), Color32());
}

TEST(Texture, ReadsWhatItWrites) {
  Texture picture(3, 2);
  picture.SetPixel(0, 0, {10, 20, 30, 40});
  picture.SetPixel(2, 1, {50, 60, 70, 255});
  const auto again = Texture::Decode(picture.EncodePng());
  ASSERT_TRUE(again);
  EXPECT_EQ(again->Width(), 3);
  EXPECT_EQ(again->Pixel(0, 0), (Color32{10, 20, 30, 40}));
  EXPECT_EQ(again->Pixel(2, 1), (Color32{50, 60, 70, 255}));
  // JPEG changes colours and has no alpha, so it is enough that the picture can be read.
  EXPECT_TRUE(Texture::Decode(picture.EncodeJpeg()));
  // Begins as a PNG does and breaks off at once, so it must give no texture rather than a broken
  // one.
  EXPECT_FALSE(Texture::Decode(std::vector<uint8_t>{0x89, 'P', 'N', 'G', 1, 2, 3}));
}
