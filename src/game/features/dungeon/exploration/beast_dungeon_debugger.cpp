// BeastDungeonDebugger: draws over the maze what a developer has switched on.
#include "engine/scene/component_type.h"
#include "framework/core/brim_behaviour.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"

// Hands its switches to the dungeon scene in every late frame, and the scene draws what they ask
// for. The switches are described as fields of the component. The scene is held weakly: once it is
// gone, or before SetScene, nothing is drawn.
class BeastDungeonDebugger : public BrimBehaviour {
 public:
  bool ShowGrid = true;
  bool ShowDisc = false;
  bool ShowFogOfWarValue = true;
  bool ShowFieldOfView = false;
  bool ShowAStarTraverse = false;

  void SetScene(const std::shared_ptr<BeastDungeonScene>& scene) { _scene = scene; }
  void Release() override {}

  void OnLateFrame() override {
    if (const auto scene = _scene.lock()) {
      // Both switches travel on to the grid even when they are off, whereas the three calls below
      // end in the scene if theirs is false.
      scene->DrawGrid(ShowGrid, ShowDisc);
      scene->DrawFogOfWar(ShowFogOfWarValue);
      scene->DrawFieldOfView(ShowFieldOfView);
      scene->DrawAStarTraverse(ShowAStarTraverse);
    }
  }

  static void Describe(engine::ComponentDescription<BeastDungeonDebugger>& type) {
    type.Field("ShowGrid", &BeastDungeonDebugger::ShowGrid);
    type.Field("ShowDisc", &BeastDungeonDebugger::ShowDisc);
    type.Field("ShowFogOfWarValue", &BeastDungeonDebugger::ShowFogOfWarValue);
    type.Field("ShowFieldOfView", &BeastDungeonDebugger::ShowFieldOfView);
    type.Field("ShowAStarTraverse", &BeastDungeonDebugger::ShowAStarTraverse);
  }

 private:
  std::weak_ptr<BeastDungeonScene> _scene;
};

REGISTER_COMPONENT(BeastDungeonDebugger);
