// Every window of the game on its template: each field finds its object, on a small and on a large screen.
#include "framework/ui/window_description.h"
#include "framework/ui/window_template.h"
#include "tests/ui/window_fixture.h"

class EveryWindow : public WindowTest, public testing::WithParamInterface<std::pair<int, int>> {};

TEST_P(EveryWindow, IsBoundWithoutErrors) {
  engine::Screen::SetSize(GetParam().first, GetParam().second);
  Frame();
  const auto windows = WindowCatalogue::AllWindows();
  EXPECT_GE(windows.size(), 2u);
  for (const ClassDescription* description : windows) {
    problems.clear();
    const Ref<engine::SceneObject> window = WindowTemplates::Create(description->Property());
    ASSERT_TRUE(window) << description->name;
    window->Place().SetParent(Manager().GetRootForType(UIMediatorType::Dialog), false);
    Frame();
    EXPECT_NE(window->Get<UIMediator>(), nullptr) << description->name;
    std::erase_if(problems, [](const std::string& problem) {
      // The city, the pictures of bundles and the player's data aren't there.
      return problem.find("no exit scene") != std::string::npos || problem.find("asset") != std::string::npos ||
             problem.find("Asset") != std::string::npos || problem.find("name dict") != std::string::npos;
    });
    EXPECT_THAT(problems, testing::IsEmpty()) << description->name;
    engine::DestroyNow(window);
  }
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryWindow, testing::Values(std::pair(1280, 720), std::pair(2400, 1080)));
