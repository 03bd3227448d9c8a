// Texts in the scene.
#include "util/mesh/u2d_text_mesh.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/transform.h"

using namespace engine;

// Builds a label from a mesh filter, a renderer and the text component, and checks the mesh that
// comes out. Changing the text or its settings does not build the mesh at once. That happens in
// the next frame, so Shown advances one before it returns the filter's current mesh. Fetch the
// mesh through Shown again after every change.
class U2DTextMeshTest : public testing::Test {
 protected:
  U2DTextMeshTest() : object(SceneObject::Create("label")) {
    object.Add<MeshFilter>();
    object.Add<MeshRenderer>();
    text = &object.Add<U2DTextMesh>();
    text->SetFont(Font::Default());
  }
  ~U2DTextMeshTest() override { DestroyNow(&object); }

  const Mesh& Shown() {
    Step(0.1f);
    return *object.Get<MeshFilter>()->mesh;
  }

  SceneObject& object;
  U2DTextMesh* text;
};

// Three letters make three quads of four vertices, 12 in all. A shadow adds one copy, 24, and an
// outline eight, 108. Copies come first in the mesh, so the text itself begins at vertex 96. Both
// alphas are multiplied: 0.5 times 0.5 of 255 is about 64.
TEST_F(U2DTextMeshTest, DrawsCopiesUnderTheTextForItsEffect) {
  text->SetText("abc");
  text->SetOutlineColor({1, 0, 0, 0.5f});
  text->SetColor({1, 1, 1, 0.5f});
  const std::pair<U2DTextMesh::Effect, size_t> cases[] = {{U2DTextMesh::Effect::None, 12},
                                                          {U2DTextMesh::Effect::Shadow, 24},
                                                          {U2DTextMesh::Effect::Outline, 108}};
  for (const auto& [effect, vertices] : cases) {
    text->SetEffect(effect);
    const Mesh& mesh = Shown();
    EXPECT_EQ(mesh.Vertices().size(), vertices);
    EXPECT_EQ(mesh.Triangles().size(), vertices / 4 * 6);
  }
  const Mesh& mesh = Shown();
  const Vector3 moved = mesh.Vertices()[0] - mesh.Vertices()[96];
  EXPECT_EQ(moved, Vector3(0, 1, 0)) << "the first copy lies above the text";
  EXPECT_EQ(mesh.Colors()[0].a, mesh.Colors()[95].a) << "all copies are equally faint";
  EXPECT_NEAR(mesh.Colors()[0].a, 64, 1);
}

// While the text doesn't wrap, the width follows the words. With Wrap the width that was set is
// kept. A single letter needs 6 indices, so fewer than 12 means that nothing of the longer text is
// drawn.
TEST_F(U2DTextMeshTest, TakesTheSizeOfItsTextAndDrawsNothingWithoutOne) {
  text->SetText("a long label");
  Shown();
  const float width = text->width();
  EXPECT_GT(width, 60);
  EXPECT_FALSE(text->IsDirty());
  text->SetText("a");
  EXPECT_LT(Shown().DrawIndices().size(), 12u) << "the longer text's rest has no area";
  EXPECT_LT(text->width(), width / 4);
  text->SetHorizontalWrapMode(HorizontalWrapMode::Wrap);
  text->SetWidth(50);
  Shown();
  EXPECT_EQ(text->width(), 50);
  text->SetText("");
  EXPECT_TRUE(Shown().Vertices().empty());
}

// The short word comes both before and after the long one, so a width left over from the earlier
// text would show as a shift of the first vertex.
TEST_F(U2DTextMeshTest, ATextAtOneSideStandsInItsRectangleWhateverCameBefore) {
  text->SetAnchor(TextAnchor::MiddleLeft);
  text->SetPivot({0, 0.5f});
  for (const char* words : {"H", "Here is a much longer text", "H"}) {
    text->SetText(words);
    EXPECT_NEAR(Shown().Vertices()[0].x, 0, 3) << words;
  }
  text->SetFont(nullptr);
  EXPECT_TRUE(Shown().Vertices().empty());
}

// The component keeps the joined form as its text. The change of colour forces a rebuild, which
// has to recognise that form and leave it as it is.
TEST_F(U2DTextMeshTest, JoinsArabicLettersOnce) {
  text->SetText("مرحبا بالعالم");
  Shown();
  const std::string shown = text->text();
  EXPECT_NE(shown, "مرحبا بالعالم");
  text->SetColor(Color::Black());
  Shown();
  EXPECT_EQ(text->text(), shown) << "a rebuild must not turn the words round again";
}
