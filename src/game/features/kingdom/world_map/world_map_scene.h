// The world map as a scene: a board on which every kingdom is one tile.
#pragma once

#include <map>
#include <vector>

#include "engine/math/shapes.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"
#include "framework/core/scene_manager.h"

class WorldMapCamera;
class WorldMapViewportChangedEvent;
namespace engine {
class MeshRenderer;
}

/// The board. Only the kingdoms in view have tiles.
class WorldMapSystem : public BrimBehaviour {
 public:
  void Initialize();
  void Release() override;
  void CenterOnKingdom(int64_t kid);

  static void Describe(engine::ComponentDescription<WorldMapSystem>& type);

 private:
  /// Stands for a tile while its template loads, and goes from kingdom to kingdom with it.
  class WonderTileShell;
  using Shell = std::shared_ptr<WonderTileShell>;

  void FitBackground();
  void OnViewportChanged(const WorldMapViewportChangedEvent& event);
  void OnWorldMapUpdate();
  Shell TakeShell();

  Ref<WorldMapCamera> _mainCamera;
  Ref<engine::MeshRenderer> _background;
  std::vector<Shell> _wonderPool;
  std::map<int64_t, Shell> _lastVisibleKingdoms;
  Listeners _listeners{this};
};

class WorldMapScene : public BrimObject, public IScene {
 public:
  void EnterScene(const std::any& para) override;
  void ExitScene(const std::any& para) override;
  bool Visible() const override { return static_cast<bool>(_worldMapSystem); }

 private:
  Ref<WorldMapSystem> _worldMapSystem;
  int _runtimeId = 0;  // of the window around the board
};
