// Models, drawn off screen by cameras: depth, bones, looks, and previews in a canvas.
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/effects/particle_system.h"
#include "engine/frame.h"
#include "engine/model/model_file.h"
#include "engine/model/model_rehearsal.h"
#include "engine/model/model_view.h"
#include "engine/platform/window.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/picture_file.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/image.h"
#include "support/scene_test.h"
#include "support/small_model.h"

using namespace engine;

namespace {

/// The camera sees 4 by 4 units, from (-2, -1) to (2, 3), on black.
class Solids : public SceneTest {
 protected:
  // With 4 units across, one unit is 16 pixels.
  static constexpr int Side = 64;
  static constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

  void SetUp() override {
    if (!window) {
      GTEST_SKIP() << "there is no graphics driver here";
    }
    // This is half of the height seen. The target is square, so the width is the same 4 units.
    camera.orthographicSize = 2;
    camera.background = Color::Black();
    camera.Place().SetPosition({0, 1, -10});
    camera.target = std::make_shared<TargetTexture>(Side, Side);
  }

  /// The small model, turned to the camera.
  static MeshRenderer& AddBoard(Color color, Vector3 position = Vector3(0), const SmallModel& file = {}) {
    SceneObject& model = Instantiate(*ReadModel("board", file.Bytes()));
    model.Place().SetPosition(position);
    // The model's front looks away from this camera, and backs aren't drawn.
    model.Place().SetLocalEulerAngles({0, 180, 0});
    auto& renderer = *model.GetInChildren<MeshRenderer>();
    // A material of its own, so that the colour doesn't spread to other boards.
    renderer.OwnMaterial().SetColor("_Color", color);
    return renderer;
  }
  /// A square of side 1.
  static SpriteRenderer& AddSquare(Color color, Vector3 position,
                                   std::shared_ptr<Texture> texture = Texture::White()) {
    auto& square = SceneObject::Create().Add<SpriteRenderer>();
    square.SetSprite(std::make_shared<Sprite>(texture));
    square.SetColor(color);
    square.Place().SetPosition(position);
    // The sprite of a texture with one pixel is 0.01 units wide.
    square.Place().SetLocalScale(Vector3(100));
    return square;
  }

  // Renders a frame and reads it back, so a change made just before the call is seen. The point
  // (0.25, 1) becomes pixel (36, 32). x must stay below 2 and y below 3, or the pixel lies
  // outside.
  Color32 PixelAt(float x, float y) {
    Step(0);
    camera.target->ReadBack();
    return camera.target->Pixel(static_cast<int>((x + 2) * Side / 4), static_cast<int>((y + 1) * Side / 4));
  }
  /// The channels that are lit: "r", "gb", or "" for black.
  static std::string HueOf(Color32 pixel) {
    // The threshold of 90 lets shaded colours count as lit.
    return std::string(pixel.r > 90 ? "r" : "") + (pixel.g > 90 ? "g" : "") + (pixel.b > 90 ? "b" : "");
  }
  std::string At(float x, float y) { return HueOf(PixelAt(x, y)); }

  std::unique_ptr<engine::Window> window =
      engine::Window::Open({.title = "test", .width = Side, .height = Side, .isOffscreen = true});
  // The scene owns the camera. It is declared after the window, so the window is open before it is
  // made.
  Camera& camera = SceneObject::Create("camera").Add<Camera>();
};

TEST_F(Solids, NearerThingsHideFartherOnesInTexturesAndOnTheScreen) {
  AddBoard(Red);
  AddBoard(Green, {0.5f, 0, 1});
  // The board covers x from -0.5 to 0.5 at depth 0, and this square x from -1 to 0 behind it. In
  // spite of its sorting order it must show only where it sticks out, at -0.75, and not at -0.25.
  AddSquare(Blue, {-0.5f, 0.5f, 0.5f}).sortingOrder = 20;
  AddSquare(Blue, {-0.5f, 1.5f, -0.5f});
  const std::tuple<float, float, std::string> expected[] = {
      {0.25f, 1, "r"}, {0.75f, 1, "g"}, {-0.25f, 0.5f, "r"}, {-0.75f, 0.5f, "b"}, {-0.25f, 1.5f, "b"}};
  for (const auto& [x, y, hue] : expected) {
    EXPECT_EQ(At(x, y), hue) << x << ' ' << y;
  }
  // Without a target the camera draws to the window. The texture keeps what the last PixelAt()
  // read back, so the two pictures can be compared byte by byte.
  const auto inTexture = std::exchange(camera.target, nullptr);
  Step(0);
  EXPECT_TRUE(std::ranges::equal(Renderer::Current()->Screenshot()->Pixels(), inTexture->Pixels()));
}

TEST_F(Solids, ALineDisappearsWhereItPassesThroughAModel) {
  AddBoard(Red);
  auto& line = SceneObject::Create().Add<LineRenderer>();
  // Along this line z equals x. At -0.25 it is before the board, at 0.25 behind it, and at 0.75
  // past the board's edge, where it shows again.
  line.points = {{-1, 1, -1}, {1, 1, 1}};
  line.startWidth = line.endWidth = 0.5f;
  line.startColor = line.endColor = Blue;
  EXPECT_THAT((std::array{At(-0.25f, 1), At(0.25f, 1), At(0.75f, 1)}), testing::ElementsAre("b", "r", "b"));
}

TEST_F(Solids, ParticlesOfOneSourceFlyBeforeAndBehindAModel) {
  AddBoard(Red);
  auto& sparks = SceneObject::Create().Add<ParticleSystem>();
  // No rate, speed or radius and a burst of one: a single particle that stays where its source
  // stood.
  sparks.rate = sparks.speed = sparks.radius = 0;
  sparks.burst = 1;
  sparks.startSize = sparks.endSize = 1.2f;
  sparks.startColor = sparks.endColor = Blue;
  for (const Vector3 place : {Vector3(0.5f, 0.5f, 1), Vector3(0.5f, 1.5f, -1)}) {
    sparks.Place().SetPosition(place);
    // Starting again gives a second burst at the new place. The first particle must stay behind
    // where it was, so that one source has particles on both sides of the board.
    sparks.Stop();
    sparks.Play();
    Step(0.01f);
  }
  EXPECT_THAT((std::array{At(0.35f, 0.5f), At(0.65f, 0.5f), At(0.35f, 1.5f)}),
              testing::ElementsAre("r", "b", "b"));
}

TEST_F(Solids, AParticleStaysRoundWithAMaterialOfItsOwn) {
  auto& spark = SceneObject::Create().Add<ParticleSystem>();
  spark.rate = spark.speed = spark.radius = 0;
  spark.burst = 1;
  spark.startSize = spark.endSize = 1.2f;
  spark.startColor = spark.endColor = Blue;
  spark.OwnMaterial().shader = Shader::Default;
  spark.Place().SetPosition({0, 1, 0});
  spark.Stop();
  spark.Play();
  Step(0.01f);
  // The point (0.55, 1.55) is inside the particle's square, which reaches 0.6 from the middle, but
  // 0.78 away from it, so outside the circle.
  EXPECT_THAT((std::array{At(0, 1), At(0.55f, 1.55f)}), testing::ElementsAre("b", ""));
}

TEST_F(Solids, ALaterSortingLayerIsNeverHidden) {
  AddBoard(Red);
  // The square is 5 units behind the board, so depth alone would hide it.
  AddSquare(Blue, {0, 1, 5}).sortingLayer = SortingLayer::ByName("HUD");
  EXPECT_EQ(At(0, 1), "b");
}

TEST_F(Solids, BonesBendTheMesh) {
  // Halfway through the clip, the upper part has swung to the left: it covers a point outside the
  // upright board and leaves its upper right corner, while the lower part stays.
  AddBoard(Red).Object().GetInParents<Animator>()->Play("bow", 0, 0.5f);
  EXPECT_EQ(At(-0.7f, 1.5f), "r");
  EXPECT_EQ(At(0.3f, 1.8f), "");
  EXPECT_EQ(At(0.3f, 0.2f), "r");
}

TEST_F(Solids, OnlyTheFrontIsDrawnAlsoOfAMirroredOne) {
  MeshRenderer& board = AddBoard(Red);
  Transform& root = *board.Place().Parent();
  // Mirroring turns the order of the triangles' corners around. The renderer must allow for that,
  // or it would drop the front and draw the back.
  root.SetLocalScale({-1, 1, 1});
  EXPECT_EQ(At(0, 1), "r");
  // Without the turn the camera looks at the back, which shows once the material has two sides.
  root.SetLocalRotation(noRotation);
  EXPECT_EQ(At(0, 1), "");
  board.OwnMaterial().isTwoSided = true;
  EXPECT_EQ(At(0, 1), "r");
}

TEST_F(Solids, TheSunLightsWhatFacesIt) {
  AddBoard(Color::White());
  // The sun is behind the board, so none of its light falls on the front.
  camera.lighting.towardsSun = forward;
  EXPECT_NEAR(PixelAt(0, 1).r, 158, 2);  // half sky and half ground: 0.35 ^ (1 / 2.2)
  // This vector has length 2, and the board's normal is (0, 0, -1). The cosine between them is 1 /
  // 2, so the length must not count.
  camera.lighting.towardsSun = {0, std::sqrt(3.f), -1};
  EXPECT_NEAR(PixelAt(0, 1).r, 227, 2);  // and half of the sun
}

TEST_F(Solids, ATextureStandsUpright) {
  Texture picture(1, 2);
  picture.SetPixel(0, 0, Green);
  picture.SetPixel(0, 1, Blue);
  const std::vector<uint8_t> png = picture.EncodePng();
  SmallModel file;
  // The picture lies inside the model's own buffer, and the image names that view by its number.
  const int view = file.AddView({reinterpret_cast<const char*>(png.data()), png.size()});
  file.With("images", R"([{"mimeType": "image/png", "bufferView": )" + std::to_string(view) + "}]")
      .With("textures", R"([{"source": 0}])")
      .With("materials/0/pbrMetallicRoughness", R"({"baseColorTexture": {"index": 0}})");
  const auto texture = AddBoard(Color::White(), Vector3(0), file).OwnMaterial().GetTexture("_MainTex");
  // The picture's pixels may still be on their way. They have to be there before the board is
  // looked at.
  PictureFile::Complete(*texture);
  EXPECT_EQ(At(0, 0.5f), "g");
  EXPECT_EQ(At(0, 1.5f), "b");
}

TEST_F(Solids, GoGrayAndDissolve) {
  Material& material = AddBoard(Green).OwnMaterial();
  material.shader = Shader::Gray;
  EXPECT_EQ(At(0, 1), "rgb");
  const auto pixelsLeft = [&](float amount) {
    material.SetFloat("_DissolveAmount", amount);
    // Asked for the frame it renders, not for the pixel.
    PixelAt(0, 0);
    // Counts channels, not pixels. The alpha of all 64 * 64 pixels is lit even where the picture
    // is black, so that number is taken off again.
    return std::ranges::count_if(camera.target->Pixels(), [](uint8_t value) { return value > 0; }) -
           Side * Side;
  };
  const auto whole = static_cast<double>(pixelsLeft(0));
  EXPECT_NEAR(pixelsLeft(0.5f) / whole, 0.5, 0.2);
  EXPECT_EQ(pixelsLeft(1), 0);
}

TEST_F(Solids, WhatIsOutOfViewIsNeitherDrawnNorPosed) {
  const Transform& head = *AddBoard(Red, {50, 0, 0}).Place().Parent()->Find("hips/head");
  // The first frame may still pose the model. The head must not move in the second one.
  Step(0.1f);
  const uint32_t revision = head.Revision();
  Step(0.1f);
  EXPECT_EQ(head.Revision(), revision);
  EXPECT_EQ(Renderer::Current()->LastFrame().drawCalls, 0);
}

TEST_F(Solids, MeshesOfFewerTrianglesStandInWhereTheModelIsSmall) {
  // The new index lists get the numbers that follow the model's last one. The first list has two
  // triangles, for the lower half of the board, and the second has one without any area.
  constexpr size_t Half = SmallModel::Uvs + 1;
  constexpr size_t Nothing = Half + 1;
  SmallModel file;
  file.Set<uint8_t>(Half, "SCALAR", {0, 1, 3, 0, 3, 2}).Set<uint8_t>(Nothing, "SCALAR", {0, 0, 0});
  file.With("meshes/0/extras", R"({"far": 1, "farther": 2})");
  for (const size_t triangles : {Half, Nothing}) {
    // A copy of the first mesh that differs in its index list. The copies become meshes 1 and 2,
    // which the extras name for far and farther.
    Json mesh = file.description["meshes"].Items().front();
    mesh.Find("primitives")->Items().front().Set("indices", triangles);
    file.description.Find("meshes")->Add(std::move(mesh));
  }
  AddBoard(Red, {}, file);
  const auto pixelsOfBoard = [this](float halfHeightSeen) {
    camera.orthographicSize = halfHeightSeen;
    PixelAt(0, 0);
    int pixels = 0;
    for (int y = 0; y < Side; ++y) {
      pixels += camera.target->Pixel(Side / 2, y).r > 90;
    }
    return pixels;
  };
  // The board is 2 units high. Seeing 4 units gives 32 pixels, and seeing 16 gives 8, still with
  // the full mesh. Seeing 24 would give 5.3, and half of that is 2.7. Seeing 32 would give 4, but
  // there the empty mesh has taken over.
  EXPECT_EQ(pixelsOfBoard(2), 32);
  EXPECT_EQ(pixelsOfBoard(8), 8);
  EXPECT_NEAR(pixelsOfBoard(12), 2.7, 1) << "half of the board";
  EXPECT_EQ(pixelsOfBoard(16), 0);
}

TEST_F(Solids, CopiesOfARigidMeshShareACall) {
  const auto mesh = std::make_shared<Mesh>();
  mesh->SetVertices(std::array{Vector3(0, 0, 0), Vector3(0, 1, 0), Vector3(1, 1, 0), Vector3(1, 0, 0)});
  mesh->SetTriangles(std::array{0, 1, 2, 0, 2, 3});
  mesh->ComputeNormals();
  std::vector<MeshRenderer*> copies;
  for (const float x : {-1.5f, -0.5f, 0.5f}) {
    SceneObject& copy = SceneObject::Create();
    copy.Add<MeshFilter>().mesh = mesh;
    copies.push_back(&copy.Add<MeshRenderer>());
    copy.Place().SetPosition({x, 0, 0});
  }
  // Every At() renders a frame, so calls() afterwards tells of a scene that is up to date.
  const auto colors = [this] { return At(-1, 0.5f) + "," + At(0, 0.5f) + "," + At(1, 0.5f); };
  const auto calls = [] { return Renderer::Current()->LastFrame().drawCalls; };
  EXPECT_EQ(colors(), "rgb,rgb,rgb");
  EXPECT_EQ(calls(), 1);

  copies[0]->OwnMaterial().SetColor("_Color", Red);
  EXPECT_EQ(colors(), "r,rgb,rgb");
  EXPECT_EQ(calls(), 2);

  copies[1]->Place().SetLocalScale({-1, 1, 1});  // now it stands where the first one does, and behind it
  copies[1]->Place().SetPosition({-0.5f, 0, 1});
  EXPECT_EQ(colors(), "r,,rgb");
  // One call for the red copy, one for the mirrored copy and one for the plain one.
  EXPECT_EQ(calls(), 3);
  copies[1]->Place().SetPosition({-0.5f, 0, -1});
  EXPECT_EQ(colors(), "rgb,,rgb");
}

TEST_F(Solids, SoldiersOfBothSidesAndFlashingOnesShareOneCall) {
  const auto magenta = std::make_shared<Texture>(1, 1);
  magenta->SetPixel(0, 0, {255, 0, 255, 255});
  // The squares have side 1 and x goes up by 1, so they stand edge to edge.
  for (float x = -1.5f; const auto& [side, flash] : {std::pair(Blue, 0.f), {Green, 0.f}, {Blue, 1.f}}) {
    const auto material = std::make_shared<Material>(Shader::Side);
    material->SetColor("_SideColor", side);
    material->SetFloat("_Flash", flash);
    AddSquare(Color::White(), {x++, 1, 0}, magenta).SetMaterial(material);
  }
  // The magenta of the texture gives way to the side's colour, and a full flash turns it white.
  // Three materials with different values must still fit into one call.
  EXPECT_THAT((std::array{At(-1.5f, 1), At(-0.5f, 1), At(0.5f, 1)}), testing::ElementsAre("b", "g", "rgb"));
  EXPECT_EQ(Renderer::Current()->LastFrame().drawCalls, 1);
}

class ModelViews : public Solids {
 protected:
  // The canvas is already made here, since members are set up before the body runs.
  ModelViews() { canvas.camera = &camera; }

  /// A view over a part of the screen's width, with a board in it.
  ModelView& AddView(float left, float right, Color color) {
    auto& view = SceneObject::CreateRect("view", &canvas.Place()).Add<ModelView>();
    view.Rectangle().SetAnchors({left, 0}, {right, 1});
    // Without offsets the view fills exactly the part between its anchors.
    view.Rectangle().SetOffsets(Vector2(0), Vector2(0));
    Transform& model = *AddBoard(color).Place().Parent();
    model.SetParent(&view.Place().Child(0), false);
    // The view looks at the front of an unturned model, so the turn that AddBoard() gave is taken
    // back.
    model.SetLocalRotation(noRotation);
    return view;
  }
  // Takes pixels of the window, not units. The camera must have no target, or the canvas wouldn't
  // get there.
  static Color32 OnScreen(int x, int y) {
    Step(0);
    return Renderer::Current()->Screenshot()->Pixel(x, y);
  }

  Canvas& canvas = SceneObject::CreateRect("canvas").Add<Canvas>();
};

TEST_F(ModelViews, EachShowsItsOwnModelWhereverItsStageIs) {
  camera.target = nullptr;
  ModelView& view = AddView(0, 0.5f, Red);
  Transform& stage = view.Place().Child(0);
  AddView(0.5f, 1, Green);
  // The first two points are the middles of the views. The third is on the border between them,
  // where neither board may reach.
  EXPECT_EQ(HueOf(OnScreen(16, 48)) + HueOf(OnScreen(48, 48)) + HueOf(OnScreen(32, 48)), "rg");
  // Neither leaving the view nor the new scale may change what is shown.
  stage.SetParent(nullptr);
  stage.SetLocalScale(Vector3(7));
  EXPECT_EQ(HueOf(OnScreen(16, 48)) + HueOf(OnScreen(48, 48)) + HueOf(OnScreen(32, 48)), "rg");
  stage.Object().SetActive(false);
  EXPECT_EQ(HueOf(OnScreen(16, 48)), "");

  const Ref<Transform> movedOut = &stage;
  Destroy(&view.Object());
  Step(0);
  // The stage is no longer a child of the view, yet it has to go when the view does.
  EXPECT_FALSE(movedOut);
}

TEST_F(ModelViews, FrameAModelOfAnySizeOnceTheirWindowHasOpened) {
  camera.target = nullptr;
  ModelView& view = AddView(0, 1, Red);
  Transform& model = *view.Place().Child(0).Find("board");
  model.SetLocalPosition({5, -4, 0});
  model.SetLocalScale(Vector3(30));
  // A window that opens may start at scale 0, where there is no size to fit the model to. The view
  // has to frame it later, when the scale is 1.
  view.Place().SetLocalScale(Vector3(0));
  Step(0);
  view.Place().SetLocalScale(Vector3(1));
  std::string column;
  for (const int y : {1, 10, 54, 62}) {
    column += HueOf(OnScreen(32, y)) + ",";
  }
  // The board reaches from below 10 to above 54 of the 64 pixels and leaves a margin at both ends.
  EXPECT_EQ(column, ",r,r,,");
}

TEST_F(ModelViews, ARehearsalIsDrawnOnceAndSeenNowhere) {
  ASSERT_TRUE(RehearseModels(canvas.Place()));
  // A frame without drawing must not use the rehearsal up. The next ones draw, and then its camera
  // is gone.
  SkipDrawing(true);
  Step(0);
  SkipDrawing(false);
  EXPECT_TRUE(FindActive("rehearsal")) << "nothing has been drawn yet";
  EXPECT_EQ(At(0, 0) + At(0, 0.5f), "");
  EXPECT_THAT(Camera::All(), testing::ElementsAre(&camera));
}

TEST_F(ModelViews, LieBetweenWidgetsAndCostNothingWhenHidden) {
  camera.target = nullptr;
  const auto cover = [this](Color color) {
    auto& image = SceneObject::CreateRect("image", &canvas.Place()).Add<Image>();
    image.Rectangle().Stretch();
    image.SetColor(color);
  };
  cover(Blue);
  ModelView& view = AddView(0, 1, Red);
  // The board is in the middle. Beside it, at x = 2, the blue image shows through the view.
  EXPECT_EQ(HueOf(OnScreen(32, 32)) + HueOf(OnScreen(2, 32)), "rb");
  cover(Green);
  EXPECT_EQ(HueOf(OnScreen(32, 32)), "g");
  view.Object().SetActive(false);
  EXPECT_THAT(Camera::All(), testing::ElementsAre(&camera));
}

}  // namespace
