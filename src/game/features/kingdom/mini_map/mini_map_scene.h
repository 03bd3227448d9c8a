// The mini map as a scene: the kingdom in focus and its eight neighbours, each a flat square slice.
#pragma once

#include <vector>

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/scene_manager.h"
#include "game/features/kingdom/mini_map/mini_map_param.h"
#include "game/features/kingdom/mini_map/mini_map_utils.h"

class ActiveKingdom;
class MiniMapCamera;
class MiniMapController;

/// The behaviour on the scene's root, which loads the nine slices and moves them to another centre.
class MiniMapSystem : public BrimBehaviour {
 public:
  static constexpr engine::Vector2 Inner = MiniMapUtils::pixelsPerKingdom;  // one slice
  static constexpr engine::Vector2 Outter{600, 600};                        // what the camera may show

  void Initialize(const MiniMapParam& param);
  void Release() override;

  /// The callback gets false for a kingdom that the client doesn't know.
  void UpdateMiniMap(int64_t centerKid, Delegate<void(bool)> callback);
  /// The view flies to the middle of that kingdom.
  void SwitchKingdom(const ActiveKingdom& kingdom);

  const MiniMapParam& Param() const { return _param; }
  MiniMapCamera& Camera() const;
  /// A marker with this rotation faces the camera.
  engine::Quaternion FlagRotation() const;

  static void Describe(engine::ComponentDescription<MiniMapSystem>& type);

 private:
  void OnLoadKingdomMapEnd(bool isLoaded);
  void OnMiniCameraClicked(const Coordinate& location);
  void ActivateCenter(const std::shared_ptr<ActiveKingdom>& kingdom);

  void Load9Slices(const WorldCoordinate& center, Delegate<void()> complete);
  /// Null when the object is no slice.
  MiniMapController* LoadSlice(engine::SceneObject* object, const WorldCoordinate& zone);
  void Clear9Slices();
  void Destroy9Slices();

  Ref<MiniMapCamera> TheCamera;
  std::vector<Ref<MiniMapController>> m_Controllers;
  std::vector<Ref<MiniMapController>> _miniMapPool;
  MiniMapParam _param;
  Ref<MiniMapController> _currentCenter;
  GameObjectCreateHelper _helper;
};

class MiniMapScene : public BrimObject, public IScene {
 public:
  /// Takes a MiniMapParam.
  void EnterScene(const std::any& para) override;
  void ExitScene(const std::any& para) override;
  bool Visible() const override { return IsReady(); }
  bool IsReady() const { return static_cast<bool>(_miniMapSystem); }

  /// Null while the scene isn't entered.
  ::MiniMapSystem* MiniMapSystem() const { return _miniMapSystem.Get(); }

 private:
  Ref<::MiniMapSystem> _miniMapSystem;
};
