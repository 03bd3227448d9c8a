// Draws windows off screen. The pictures are kept in the build folder, for people to look at.
#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/platform/window.h"
#include "framework/ui/window_template.h"
#include "tests/ui/sample_windows.h"
#include "tests/ui/window_fixture.h"

class LookTest : public WindowTest {
 protected:
  LookTest() {
    engine::Resources::SetFolder("content/sprites/resources");  // drawn by the target "sprites"
    WindowTemplates::Clear();
  }
  ~LookTest() override { WindowTemplates::Clear(); }

  void Draw(const std::string& name) {
    Frame(3);
    const std::string path = "look_" + name + ".png";
    std::filesystem::remove(path);
    screen->SaveScreenshot(path);
    Frame(2);
    EXPECT_TRUE(std::filesystem::exists(path));
  }

  std::unique_ptr<engine::Window> screen = engine::Window::Open({.title = "", .isOffscreen = true});
};

TEST_F(LookTest, WindowsAreDrawn) {
  ASSERT_TRUE(screen);
  Manager().RegisterUI("List", "MemberListWindow", UIMediatorType::Dialog);
  Manager().RegisterUI("Sample", "SampleWindow", UIMediatorType::Popup);
  Manager().Open("List");
  Draw("list");
  const auto parameter = std::make_shared<SampleWindow::Parameter>();
  parameter->text = "Some words about what is going to happen";
  Manager().Open("Sample", parameter);
  Draw("popup");
  Manager().RegisterUI("Full", "FullWindow", UIMediatorType::Dialog, 0, true);
  Manager().Open("Full");
  Draw("full");
}
