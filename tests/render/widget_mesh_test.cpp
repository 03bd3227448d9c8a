// Widgets that float in the scene: their meshes, and what follows them.
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "util/mesh/u2d_anchor.h"
#include "util/mesh/u2d_slider.h"
#include "util/mesh/u2d_stretch.h"
#include "util/mesh/u2d_utils.h"

using namespace engine;

namespace {

// The filter and the renderer go on before the widget, and the tests read the mesh and the shader
// properties back from them. The reference points into the scene object, so each test that makes a
// widget ends by destroying that object.
U2DSpriteMesh& MakeWidget(float width, float height) {
  SceneObject& object = SceneObject::Create("widget");
  object.Add<MeshFilter>();
  object.Add<MeshRenderer>();
  auto& widget = object.Add<U2DSpriteMesh>();
  widget.SetWidth(width);
  widget.SetHeight(height);
  return widget;
}

// The rectangle spans the whole 64 by 32 texture, which gives the sprite a ratio of 2 to 1.
// Without an argument all borders are zero.
std::shared_ptr<Sprite> MakeSprite(Border border = {}) {
  return std::make_shared<Sprite>(std::make_shared<Texture>(64, 32), Rect{0, 0, 64, 32}, glm::vec2(0.5f),
                                  100.f, border);
}

// The tests call this again after a Step instead of keeping the reference, because a rebuild may
// put other data in its place.
const Mesh& MeshOf(const U2DWidgetMesh& widget) {
  return *widget.Get<MeshFilter>()->mesh;
}

/// The different values of one axis, from low to high.
std::vector<float> GridLines(const Mesh& mesh, int axis) {
  std::vector<float> lines;
  for (const Vector3& vertex : mesh.Vertices()) {
    lines.push_back(vertex[axis]);
  }
  // Sorting has to come first, since unique drops only equal neighbours. The comparison is exact:
  // two vertices that differ by a rounding error would count as two lines.
  std::ranges::sort(lines);
  const auto rest = std::ranges::unique(lines);
  lines.erase(rest.begin(), rest.end());
  return lines;
}

bool IsAt(const Transform& place, Vector3 point) {
  return glm::distance(place.Position(), point) < 1e-4f;
}

}  // namespace

TEST(U2DSpriteMesh, KeepsBordersThatFit) {
  U2DSpriteMesh& widget = MakeWidget(100, 50);
  widget.SetFillType(U2DSpriteMesh::FillType::Sliced);
  widget.SetSprite(MakeSprite({10, 10, 10, 10}));
  Step(0.1f);
  // Two borders and two edges on each axis make 4 x 4 = 16 vertices. The 3 x 3 = 9 cells need two
  // triangles each, so 9 x 6 = 54 indices.
  EXPECT_EQ(MeshOf(widget).Vertices().size(), 16u);
  EXPECT_EQ(MeshOf(widget).Triangles().size(), 54u);
  EXPECT_EQ(GridLines(MeshOf(widget), 0), (std::vector<float>{-50, -40, 40, 50}));
  EXPECT_EQ(GridLines(MeshOf(widget), 1), (std::vector<float>{-25, -15, 15, 25}));
  // Borders of 10 + 10 do not fit into 15, so the inner lines vanish along this axis and only the
  // edges at half the width remain.
  widget.SetWidth(15);
  Step(0.1f);
  EXPECT_EQ(GridLines(MeshOf(widget), 0), (std::vector<float>{-7.5f, 7.5f}));
  EXPECT_EQ(MeshOf(widget).Uvs()[1].x, 0) << "the whole texture stretches";
  EXPECT_EQ(MeshOf(widget).Uvs()[2].x, 1);
  widget.SetSprite(MakeSprite());
  Step(0.1f);
  EXPECT_EQ(MeshOf(widget).Vertices().size(), 4u) << "without borders it is a simple quad";
  DestroyNow(&widget.Object());
}

TEST(U2DSpriteMesh, RebuildsOnlyWhatChanged) {
  U2DSpriteMesh& widget = MakeWidget(50, 50);
  const auto sprite = MakeSprite();
  widget.SetSprite(sprite);
  widget.SetAspectRatio(U2DSpriteMesh::AspectRatioSource::BasedOnWidth);
  Step(0.1f);
  // The height follows from the sprite: 50 x 32 / 64 = 25, in place of the 50 that MakeWidget has
  // set.
  EXPECT_EQ(widget.height(), 25);
  EXPECT_FALSE(widget.IsDirty());
  // None of these three calls may cause a rebuild. The float 1 - 1e-6f does differ from 1, so the
  // colours have to be compared with a tolerance.
  widget.SetSprite(sprite);
  widget.SetWidth(50);
  widget.SetColor(Color(1, 1, 1 - 1e-6f));
  EXPECT_FALSE(widget.IsDirty());
  widget.SetPivot({0, 0});
  EXPECT_TRUE(widget.IsDirty());
  DestroyNow(&widget.Object());
}

TEST(U2DSpriteMesh, TellsTheShaderWhereTheAlphaIs) {
  U2DSpriteMesh& widget = MakeWidget(10, 10);
  const auto split = MakeSprite();
  split->alphaTexture = std::make_shared<Texture>(64, 32);
  // The split sprite comes first, so the second round also proves that the flag goes back to 0 on
  // a widget that had it set.
  for (const auto& [sprite, alpha] : {std::pair(split, 1.f), std::pair(MakeSprite(), 0.f)}) {
    widget.SetSprite(sprite);
    Step(0.1f);
    const PropertyBlock& properties = widget.Get<MeshRenderer>()->Properties();
    EXPECT_EQ(properties.GetTexture("_MainTex"), sprite->GetTexture());
    // The default of -1 tells a property that was never written from one that was written as 0.
    EXPECT_EQ(properties.GetFloat("_EnableExternalAlpha", -1), alpha);
  }
  DestroyNow(&widget.Object());
}

TEST(U2DAnchor, LiesAtTheSideOfItsWidget) {
  U2DSpriteMesh& widget = MakeWidget(100, 50);
  auto& anchor = SceneObject::Create("anchor").Add<U2DAnchor>();
  anchor.m_Source = &widget;
  // The widget is centred on the origin, so its sides lie at half its size: x at -50 and 50, y at
  // -25 and 25.
  const std::pair<U2DAnchor::Side, Vector3> cases[] = {
      {U2DAnchor::Side::Top, {0, 25, 0}},       {U2DAnchor::Side::BottomLeft, {-50, -25, 0}},
      {U2DAnchor::Side::Right, {50, 0, 0}},     {U2DAnchor::Side::Center, {0, 0, 0}},
      {U2DAnchor::Side::TopRight, {50, 25, 0}}, {U2DAnchor::Side::Bottom, {0, -25, 0}}};
  for (const auto& [side, point] : cases) {
    anchor.m_Side = side;
    Step(0.1f);
    EXPECT_TRUE(IsAt(anchor.Place(), point)) << static_cast<int>(side);
  }
  DestroyNow(&widget.Object());
  // One more frame runs after the source is destroyed, so the anchor has to get through an update
  // without its widget.
  Step(0.1f);
  DestroyNow(&anchor.Object());
}

TEST(U2DStretch, CoversItsSourceAndAMargin) {
  U2DSpriteMesh& source = MakeWidget(100, 50);
  U2DSpriteMesh& target = MakeWidget(1, 1);
  // With this pivot the position of the target is its lower left corner.
  target.SetPivot({0, 0});
  auto& stretch = target.Object().Add<U2DStretch>();  // takes the widget beside it
  stretch.m_Source = &source;
  stretch.m_Left = stretch.m_Right = 10;
  stretch.m_Bottom = stretch.m_Top = 5;
  Step(0.1f);
  Step(0.1f);
  // 100 + 10 + 10 = 120 and 50 + 5 + 5 = 60. The corner lies at -50 - 10 = -60 and -25 - 5 = -30.
  EXPECT_NEAR(target.width(), 120, 1e-3f);
  EXPECT_NEAR(target.height(), 60, 1e-3f);
  EXPECT_TRUE(IsAt(target.Place(), {-60, -30, 0}));
  DestroyNow(&source.Object());
  DestroyNow(&target.Object());
}

TEST(U2DUtils, UsesListsAgain) {
  std::vector<int> list(12, 5);
  // A list that is long enough keeps its length of 12 and is filled with the given value. One that
  // is too short comes back with 16 zeros, so the value counts only for a list that is used again.
  U2DUtils::ReallocateWhenNeeded(list, 8, 7);
  EXPECT_EQ(list, std::vector<int>(12, 7));
  U2DUtils::ReallocateWhenNeeded(list, 16, 7);
  EXPECT_EQ(list, std::vector<int>(16, 0));
}

TEST(U2DDelayedSlider, WaitsAndThenSlides) {
  U2DSpriteMesh& bar = MakeWidget(100, 10);
  auto& slider = bar.Object().Add<U2DDelayedSlider>();
  slider.SetSpriteMesh(&bar);
  int finished = 0;
  Step(0.01f);
  for (int i = 0; i < 10; ++i) {
    Step(0.1f);  // the first width is taken up
  }
  // Set only after the frames above, so that taking up the first width is not counted.
  slider.OnTweenFinished = [&finished] { ++finished; };
  slider.SetProgress(0.4f);
  Step(0.01f);
  // After 0.01 + 0.49 s the bar has not moved. Another 0.06 s brings it about half way from 100 to
  // 40, and 0.06 s after that it has arrived.
  Step(0.49f);
  EXPECT_EQ(bar.width(), 100);
  Step(0.06f);
  EXPECT_NEAR(bar.width(), 70, 1);
  slider.SetProgress(0.4f);  // the same again starts nothing
  Step(0.06f);
  EXPECT_EQ(bar.width(), 40);
  EXPECT_EQ(finished, 1);

  slider.SetProgress(1);
  // At scale 0 the bar stands still through 5.01 s of frames, but the wait is not begun afresh:
  // one step of 0.01 s at scale 1 is enough to reach the full width.
  Time::SetScale(0);
  Step(0.01f);
  Step(5);
  EXPECT_EQ(bar.width(), 40);
  Time::SetScale(1);
  Step(0.01f);
  EXPECT_EQ(bar.width(), 100);
  DestroyNow(&bar.Object());
}

TEST(U2DSlider, SetsTheWidthBeforeTheFirstFrame) {
  U2DSpriteMesh& bar = MakeWidget(100, 10);
  auto& slider = bar.Object().Add<U2DSlider>();
  slider.SetSpriteMesh(&bar);
  // No frame has run yet, so the slider must still know the full width of 100 to arrive at 25.
  slider.SetProgress(0.25f);
  Step(0.01f);
  EXPECT_EQ(bar.width(), 25);
  slider.SetProgress(1.5f);
  EXPECT_EQ(slider.progress(), 1);
  DestroyNow(&bar.Object());
}
