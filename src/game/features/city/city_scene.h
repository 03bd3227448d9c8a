// CityScene: the player's city as a scene. It loads the city's templates, builds the slots and lockable areas
// on them, and knows whether the city is loading, running or only kept in memory.
#pragma once

#include <map>
#include <memory>

#include "base/ref.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "framework/core/state_machine.h"

namespace Brimwork {
class GameObjectCreateHelper;
}
class CityCamera;
class CityIntelligence;
class CityMediator;
class CityParade;
class CitySlotGroup;
class CityTerrain;
class CityTile;
class ICityResident;

class CityScene : public BrimObject, public IScene {
 public:
  // Its states.
  class CityAwakeState;    // loads everything
  class CityEnableState;   // shows it
  class CityUpdateState;   // the player is in the city
  class CityDisableState;  // hides it
  class CityDestoryState;  // and throws it away
  class CityIdleState;

  CityScene();
  ~CityScene() override;

  /// Comes back to a city that is still there, or loads it.
  void EnterScene(const std::any& para) override;
  /// `para` true keeps the city in memory, anything else throws it away.
  void ExitScene(const std::any& para) override;
  void SetVisible(bool visible) override;
  bool Visible() const override;
  void Reset() override;
  void Tick(float delta) override;
  bool IsReady() const { return CityRoot && BuildingsRoot; }
  /// True while the player is in the city and everything has loaded.
  bool IsCityUpdateState() const;

  ICamera* MainCamera() const;
  ::CityCamera* CityCamera() const;
  engine::Camera* EngineCamera() const;

  // The loaded city; each is none until its template has arrived.
  Ref<engine::SceneObject> CityRoot;  // everything else hangs below it
  Ref<engine::SceneObject> TerrainRoot;
  Ref<engine::SceneObject> TilesRoot;  // one child for each slot
  Ref<engine::SceneObject> BuildingsRoot;
  Ref<engine::SceneObject> CitySlotGroupsRoot;  // one child for each lockable area
  Ref<engine::SceneObject> CityPveRoot;
  Ref<engine::SceneObject> VfxFireRoot;
  Ref<::CityParade> CityParade;
  Ref<::CityIntelligence> CityIntelligence;
  Ref<ICityResident> CityPterosaur;
  Ref<ICityResident> HeroBuilding;
  Ref<ICityResident> DinoWalk;
  Ref<ICityResident> DungeonEntry;

  std::map<int32_t, std::shared_ptr<CityTile>> CityTilesDict;            // by slot
  std::map<int32_t, std::shared_ptr<CitySlotGroup>> CitySlotGroupsDict;  // by area
  std::shared_ptr<CityMediator> Mediator;                                // a new one for each full load
  const std::shared_ptr<::CityTerrain>& CityTerrain() const { return _cityTerrain; }

  /// The tile of a slot, made on its place in the city when it isn't there yet. Null, with a log line,
  /// without a place.
  std::shared_ptr<CityTile> TakeTile(int32_t i_slot);

  void ShowCityFire();
  void HideCityFire();
  void UpdateParadeGround();
  void ShowDinoWalk();
  void HideDinoWalk();
  void UpdateDungeonEntryVfx();

 private:
  void OnFireLoaded(engine::SceneObject* fire);

  std::shared_ptr<StateMachine> _stateMachine = std::make_shared<StateMachine>();
  std::shared_ptr<GameObjectCreateHelper> _helper;
  bool _isSoft = false;  // the city was left, but its objects are still there
  std::shared_ptr<::CityTerrain> _cityTerrain;
};
