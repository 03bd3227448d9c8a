// The scene manager: which scene is entered, left and ticked, and what the game hears of it.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/scene_manager.h"

using testing::ElementsAre;

namespace {

// Records what two fake scenes and two event listeners hear from the scene manager, in one shared
// list. Each check takes the list and empties it, so it sees just the calls since the last one.
// The order within the list matters too, as it shows a scene being called before its event goes
// out.
std::vector<std::string> calls;

class FakeScene : public IScene, public Managed {
 public:
  explicit FakeScene(std::string name) : _name(std::move(name)) {}
  // The parameter must hold a std::string; any other content makes any_cast throw.
  void EnterScene(const std::any& para) override { Note("enter " + std::any_cast<std::string>(para)); }
  void ExitScene(const std::any&) override { Note("exit"); }
  void SetVisible(bool) override {}
  bool Visible() const override { return true; }
  void Reset() override { Note("reset"); }
  void Tick(float) override { Note("tick"); }

 private:
  void Note(const std::string& what) { calls.push_back(_name + " " + what); }
  std::string _name;
};
struct Town : FakeScene {
  Town() : FakeScene("town") {}
};
struct Map : FakeScene {
  Map() : FakeScene("map") {}
};

std::vector<std::string> TakeCalls() {
  return std::exchange(calls, {});
}

}  // namespace

TEST(SceneManager, EntersLeavesAndTicksOneSceneAtATime) {
  const auto config = std::make_shared<SceneManagerConfig>();
  config->Scenes = {std::make_shared<Town>(), std::make_shared<Map>()};
  SceneManager& manager = SceneManager::Instance();
  manager.Initialize(config);
  // This Town is not among the manager's scenes; it only serves as the object both listeners are
  // tied to.
  const auto listener = std::make_shared<Town>();
  const EventListener onEnter = EventListener::While(listener.get(), [](const IEvent& event) {
    calls.push_back(dynamic_cast<const SceneEnterEvent&>(event).SceneType == typeid(Town) ? "entered town"
                                                                                          : "entered other");
  });
  const EventListener onExit =
      EventListener::While(listener.get(), [](const IEvent&) { calls.push_back("left"); });
  EventManager::Instance().AddListener("sceneEnterEvent", onEnter);
  EventManager::Instance().AddListener("sceneExitEvent", onExit);

  // Leaving before anything was entered, and entering a type that is not configured, are ignored
  // without calls or events.
  manager.ExitScene<Town>();
  manager.EnterScene<int>();
  EXPECT_THAT(TakeCalls(), ElementsAre());

  manager.EnterScene<Town>(std::string("gate"));
  EXPECT_THAT(TakeCalls(), ElementsAre("town enter gate", "entered town"));
  // Map is not the current scene, so nothing is called and Town stays entered.
  manager.ExitScene<Map>();
  EXPECT_THAT(TakeCalls(), ElementsAre());
  manager.ExitScene<Town>();
  // A scene that was left remains the current one and is still ticked, until another is entered or
  // the manager is reset.
  manager.Tick(0.1f);
  EXPECT_THAT(TakeCalls(), ElementsAre("town exit", "left", "town tick"));
  EXPECT_EQ(manager.CurrentScene(), manager.GetScene<Town>());

  // Resets the configured scenes in their order, even Map, which was never entered, and leaves no
  // current scene to tick.
  manager.Reset();
  manager.Tick(0.1f);
  EXPECT_THAT(TakeCalls(), ElementsAre("town reset", "map reset"));
  EXPECT_EQ(manager.CurrentScene(), nullptr);
  // The manager and the event manager are shared instances, so the test takes its scenes and
  // listeners out again.
  manager.Release();
  EventManager::Instance().RemoveListener("sceneEnterEvent", onEnter);
  EventManager::Instance().RemoveListener("sceneExitEvent", onExit);
}

TEST(SceneManager, RefusesTwoScenesOfOneType) {
  const auto config = std::make_shared<SceneManagerConfig>();
  config->Scenes = {std::make_shared<Town>(), std::make_shared<Town>()};
  // A manager of its own, so that the failed set-up does not touch the shared one.
  SceneManager manager;
  EXPECT_ANY_THROW(manager.Initialize(config));
  EXPECT_ANY_THROW(manager.Initialize(std::make_shared<BrimObject>()));
}
