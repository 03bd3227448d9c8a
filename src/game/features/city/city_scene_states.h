// The states of the city scene, in the order of a visit: load, show, run, hide, throw away, rest.
#pragma once

#include "data/city_constant.h"
#include "framework/assets/game_object_create_helper.h"
#include "game/features/city/city_scene.h"

class CityScene::CityAwakeState : public State {
 public:
  explicit CityAwakeState(CityScene& scene) : _scene(scene) {}
  void Enter() override;
  /// Goes on as soon as all that the city can't do without has arrived.
  void Tick(float delta) override;
  void Exit() override {}

 private:
  struct Part;
  static const std::vector<Part>& Parts();

  static void MapRoutes();
  /// Loads a template and, if the city can't do without it, tries again when that fails.
  void Load(const char* prefab, bool isRequired, Delegate<void(engine::SceneObject&)> onLoaded,
            int attempt = 1);
  void OnRootLoaded(engine::SceneObject& root);
  void OnPartLoaded(const Part& part, engine::SceneObject& object);

  CityScene& _scene;
  GameObjectCreateHelper _helper;
  CityConstant::CityLoad _cityLoadingStatus = CityConstant::CityLoad::None;
  int _loadCount = 0;  // what an earlier load still brings is not wanted
};

class CityScene::CityEnableState : public State {
 public:
  explicit CityEnableState(CityScene& scene) : _scene(scene) {}
  void Enter() override;
  void Tick(float) override {}
  void Exit() override {}

 private:
  void InitCity();

  void InitCityTiles();
  void InitUnlockGroups();
  void LoadPterosaur();
  void OnPterosaurLoaded(engine::SceneObject* pterosaur);

  CityScene& _scene;
  GameObjectCreateHelper _cityPterosaurHelper;
};

class CityScene::CityUpdateState : public State {
 public:
  explicit CityUpdateState(CityScene& scene) : _scene(scene) {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  CityScene& _scene;
};

class CityScene::CityDisableState : public State {
 public:
  CityDisableState(CityScene& scene, const bool& isSoft) : _scene(scene), _isSoft(isSoft) {}
  void Enter() override;
  void Tick(float) override {}
  void Exit() override {}

 private:
  CityScene& _scene;
  const bool& _isSoft;
};

class CityScene::CityDestoryState : public State {
 public:
  explicit CityDestoryState(CityScene& scene) : _scene(scene) {}
  void Enter() override;
  void Tick(float) override {}
  void Exit() override {}

 private:
  void DestroyCity();

  CityScene& _scene;
};

class CityScene::CityIdleState : public State {
 public:
  void Enter() override {}
  void Tick(float) override {}
  void Exit() override {}
};
