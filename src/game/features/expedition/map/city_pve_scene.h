// CityPVEScene: the game's scene for the expedition's map. Its objects outlive a battle.
// CityPVEMediator: the loaded map, with two looks and two sets of places for levels and chests.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "framework/core/listeners.h"
#include "framework/core/scene_manager.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/window_description.h"

class CityPVECamera;

class CityPVEMediator : public AttributeHelper {
 public:
  using Self = CityPVEMediator;
  static void Describe(WindowDescription<Self>& part);

  /// Chapters with odd numbers have the first look, the others the second one.
  void SetBackGround(int32_t chapterNum);

 private:
  void SwitchPoints(bool useOne);

  Ref<engine::SceneObject> _levelRoot;
  Ref<engine::SceneObject> _bonusRoot;
  Ref<engine::SceneObject> _levelRoot2;
  Ref<engine::SceneObject> _bonusRoot2;
  Ref<engine::SceneObject> _backGround;
  Ref<engine::SceneObject> _backGround2;
};

class CityPVEScene : public BrimObject, public IScene {
 public:
  void EnterScene(const std::any& para) override;
  void ExitScene(const std::any& para) override;
  bool Visible() const override { return _ready; }

  /// The record and the map are there.
  bool IsReady() const { return _ready; }
  CityPVECamera* MainCamera() const { return _camera.Get(); }
  ::CityPVEMediator* CityPVEMediator() const { return _cityPVEMediator.Get(); }
  engine::Transform* Center() const { return _crusadeInstance ? &_crusadeInstance->Place() : nullptr; }

 private:
  void InitScene(engine::SceneObject* go);
  void OnDataReady();

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _crusadeInstance;
  Ref<CityPVECamera> _camera;
  Ref<::CityPVEMediator> _cityPVEMediator;
  bool _ready = false;
  Listeners _listeners{this};
};
