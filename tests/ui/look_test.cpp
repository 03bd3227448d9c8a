// Draws windows off screen. The pictures are kept in the build folder, for people to look at.
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/resources.h"
#include "engine/platform/window.h"
#include "framework/ui/mesh_graphics.h"
#include "framework/ui/progress_bar.h"
#include "framework/ui/rich_text.h"
#include "framework/ui/widget_utils.h"
#include "framework/ui/window_template.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

using namespace engine;

namespace {

// Windows are drawn off screen, saved as a picture and decoded again, and the colours where a
// widget lies are counted to tell whether anything was drawn there. Draw replaces the picture that
// ColorsOf reads, so it has to come first. One test opens registered windows by name. The other
// builds a gallery from a JSON template, and FillGallery adds the tiles, meshes and values to it
// before it is drawn.
std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

class LookTest : public WindowTest {
 protected:
  LookTest() {
    // The path is relative, so the tests need a working folder from which it can be found.
    Resources::SetFolder("content/package/Resources");
    // Templates are shared by the whole program. They are cleared here and again in the
    // destructor, so that none pass between these tests and others.
    WindowTemplates::Clear();
  }
  ~LookTest() override {
    WindowTemplates::Clear();
    // The test sets this shared hook to a function of its own, which must not stay behind for
    // later tests.
    RichText::OnLoadSprite = {};
  }

  void Draw(const std::string& name) {
    Frame(3);
    const std::string path = "look_" + name + ".png";
    // Without this a picture from an earlier run could pass for the new one when saving fails.
    std::filesystem::remove(path);
    screen->SaveScreenshot(path);
    // The file is read only after further frames, which give the screenshot time to be taken and
    // written.
    Frame(2);
    const std::string file = ReadFile(path);
    picture = Texture::Decode(std::vector<uint8_t>(file.begin(), file.end()), path);
    ASSERT_TRUE(picture);
  }

  /// How many colours the last picture has where a widget lies: 1 when nothing was drawn there.
  size_t ColorsOf(const SceneObject& widget) const {
    const Vector2 size = RectOf(widget)->Size();
    // The widget's lower corner in whole pixels: a middle of (200, 150) and a size of (100, 40)
    // give (150, 130).
    const glm::ivec2 low(MiddleOf(widget.Place()) - size / 2.f);
    std::set<std::tuple<int, int, int>> colors;
    // Every second pixel in both directions is enough: 100 x 40 takes 1,000 samples instead of
    // 4,000. The result can therefore be lower than the true number of colours.
    for (int y = 0; y < size.y; y += 2) {
      for (int x = 0; x < size.x; x += 2) {
        const Color32 color = picture->Pixel(low.x + x, low.y + y);
        colors.emplace(color.r, color.g, color.b);
      }
    }
    return colors.size();
  }

  // Opening may fail, so the tests assert that there is a screen before they draw.
  std::unique_ptr<engine::Window> screen = engine::Window::Open({.title = "", .isOffscreen = true});
  std::shared_ptr<Texture> picture;
};

/// Numbered tiles in a row, the first one at the parent's middle.
void AddTiles(Transform& parent, int count, const char* sprite, float size, bool areNumbered) {
  for (int i = 0; i < count; ++i) {
    SceneObject& tile = SceneObject::CreateRect("tile", &parent);
    RectOf(tile)->SetSizeDelta(Vector2(size));
    // Tiles lie their size plus 10 apart: those of 90 are at 0, 100, 200 and so on.
    RectOf(tile)->SetAnchoredPosition({static_cast<float>(i) * (size + 10), 0});
    tile.Add<Image>().SetSprite(FindAsset<Sprite>(sprite));
    if (areNumbered) {
      auto& number = SceneObject::CreateRect("number", &tile.Place()).Add<Text>();
      number.SetAlignment(TextAnchor::MiddleCenter);
      number.SetText(std::to_string(i + 1));
    }
  }
}

/// Gives the gallery what a file can't hold.
void FillGallery(Transform& gallery) {
  gallery.Find("glow")->Get<Text>()->SetMaterial(std::make_shared<Material>(Shader::Glow));
  WidgetUtils::AddTextUnderline(gallery.Find("underline")->Get<Text>());
  AddTiles(*gallery.Find("circle"), 6, "sp_btn_round_blue", 52, true);
  AddTiles(*gallery.Find("endless/content"), 6, "sp_btn_round_blue", 90, true);
  // The segments have to exist before the bar is added to their parent. Three quarters of ten ends
  // halfway through the eighth.
  AddTiles(*gallery.Find("bars/segments"), 10, "sp_bar_green", 24, false);
  gallery.Find("bars/segments")->Object().Add<ProgressBar>().SetValue(0.75f);
  auto& steps = *gallery.Find("bars/steps")->Get<CalibrationProgressBar>();
  // The division is set first, so that the 3 meets a bar that already has its five steps.
  steps.SetDivision(5);
  steps.SetValue(3);
  const auto triangle = std::make_shared<Mesh>();
  triangle->SetVertices(std::array{Vector3(-1, -1, 0), Vector3(0, 1, 0), Vector3(1, -1, 0)});
  // The corners run from the lower left over the top to the lower right, clockwise when y points
  // up.
  triangle->SetTriangles(std::array{0, 1, 2});
  gallery.Find("mesh")->Get<UiMesh>()->SetShape(triangle);
  gallery.Find("mesh")->Get<UiMesh>()->SetPlacement(Vector3(0), {0, 0, 15}, Vector3(70));
  // This comes last, when the tiles and numbers made above are already in the tree.
  gallery.Object().SetLayer(UILayer::UI_LAYER, true);
}

}  // namespace

TEST_F(LookTest, WindowsAreDrawn) {
  ASSERT_TRUE(screen);
  // The constructor has cleared all templates, so the windows must be registered again before one
  // is opened.
  WindowCatalogue::RegisterMissing();
  const auto parameter = std::make_shared<SampleWindow::Parameter>();
  parameter->text = "Some words about what is going to happen";
  for (const auto& [window, widget] :
       {std::pair("MemberListWindow", "p_table_members"), std::pair("SampleWindow", "p_btn_send"),
        std::pair("FullWindow", "p_tabs")}) {
    // All three get the same parameter, but only SampleWindow reads it.
    Manager().Open(window, parameter);
    Draw(window);
    // A plain fill would give a single colour. More than 20 takes real content, such as text and
    // pictures with smooth edges.
    EXPECT_GT(ColorsOf(*Manager().FindGameObject(window, widget)), 20u) << window;
  }
}

TEST_F(LookTest, EveryKindOfWidgetIsDrawn) {
  ASSERT_TRUE(screen);
  // Set before the gallery is made, so that texts with pictures find their sprites from the start.
  RichText::OnLoadSprite = [](Image&, const std::string& name) { return FindAsset<Sprite>(name); };
  const auto original =
      ReadTemplate(Json::Parse(ReadFile(SOURCE_FOLDER "/tests/ui/widget_gallery.json")), "gallery");
  Transform& gallery = Instantiate(*original, Manager().GetRootForType(UIMediatorType::Dialog)).Place();
  FillGallery(gallery);
  Frame(2);
  const Vector2 endless = MiddleOf(*gallery.Find("endless"));
  // Tiles lie 100 apart with the first in the middle. After 130 the first is at 130 and the last,
  // brought round before it, at 30, so the last is the nearest to the middle.
  Drag(endless,
       endless + Vector2(130, 0));  // the last tile comes round before the first, and snaps to the middle
  // Gives the tile time to finish its glide, so that the picture shows it at rest.
  Frame(40);
  Draw("widgets");
  for (const auto& tile : gallery.Children()) {
    EXPECT_GT(ColorsOf(*tile), 1u) << tile->Name();
  }
  EXPECT_THAT(problems, testing::IsEmpty());
}
