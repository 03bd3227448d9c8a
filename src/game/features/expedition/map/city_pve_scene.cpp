// Loads the map, or takes the one that has waited through a battle.
#include "game/features/expedition/map/city_pve_scene.h"

#include "engine/render/mesh_renderer.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/map/city_pve_camera.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/goto_utils.h"

REGISTER_PART(CityPVEMediator);

CityPVEScene* SceneRefer::CityPVEScene() {
  return SceneManager::Instance().GetScene<::CityPVEScene>().get();
}

void CityPVEMediator::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_levelRoot), "p_LevelPoints");
  part.Bind(FIELD(_bonusRoot), "p_BonusPoints");
  part.Bind(FIELD(_levelRoot2), "p_LevelPoints2");
  part.Bind(FIELD(_bonusRoot2), "p_BonusPoints2");
  part.Bind(FIELD(_backGround), "p_scene_1");
  part.Bind(FIELD(_backGround2), "p_scene_2");
}

void CityPVEMediator::SetBackGround(int32_t chapterNum) {
  // Chapter 3 leaves 1, so the first look and places are used; chapter 4 leaves 0 and gets the
  // second.
  const bool useOne = chapterNum % 2 != 0;
  SwitchPoints(useOne);
  _backGround->SetActive(useOne);
  _backGround2->SetActive(!useOne);
}

void CityPVEMediator::SwitchPoints(bool useOne) {
  const auto placesIn = [](const Ref<engine::SceneObject>& root) {
    std::vector<engine::Vector3> places;
    for (const auto& marker : root->Place().Children()) {
      // A marker gives only its position, so its own picture is switched off. The list keeps the
      // order of the root's children.
      if (auto* renderer = marker->Get<engine::SceneRenderer>()) {
        renderer->SetEnabled(false);
      }
      places.push_back(marker->Place().Position());
    }
    return places;
  };
  ModuleRefer::CityPVEModule().SetData(placesIn(useOne ? _levelRoot : _levelRoot2),
                                       placesIn(useOne ? _bonusRoot : _bonusRoot2));
}

void CityPVEScene::EnterScene(const std::any&) {
  // Listening starts before InitScene asks for the record, so an answer that comes at once is not
  // missed.
  _listeners.Event(EventConstant::CITY_PVE_DATA_READY, &CityPVEScene::OnDataReady);
  if (_crusadeInstance) {
    _crusadeInstance->SetActive(true);
    InitScene(_crusadeInstance.Get());
  } else {
    _helper.CreateGameObject(PrefabPathConstant::CITY_PVE_SCENE, To<&CityPVEScene::InitScene>(this));
  }
}

// Runs for a new map and for a kept one, so the parts are looked up and the record is asked for
// again on every entry. A null `go` leaves both parts null and leads back to the city.
void CityPVEScene::InitScene(engine::SceneObject* go) {
  _crusadeInstance = go;
  _cityPVEMediator = go ? go->Get<::CityPVEMediator>() : nullptr;
  _camera = go ? go->GetInChildren<CityPVECamera>(true) : nullptr;
  if (!_cityPVEMediator || !_camera) {
    NLogger::Error("[CityPVEScene] the expedition has no map");
    GotoUtils::TurnBackToCity();
    return;
  }
  GestureManager::Instance().AddListener(_camera.Get());
  ModuleRefer::CityPVEModule().GetCityPVEData();
  RaiseEvent(EventConstant::CITY_PVE_SCENE_READY);
}

void CityPVEScene::OnDataReady() {
  // The exchange gives the old value: the first announcement after entering lifts the clouds,
  // later ones do nothing until ExitScene resets the flag.
  if (!std::exchange(_ready, true)) {
    CloudUtils::Uncover({});
  }
}

void CityPVEScene::ExitScene(const std::any&) {
  _listeners.End();
  // A map still loading must not reach InitScene once the scene has been left.
  _helper.CancelAllCreate();
  if (_camera) {
    GestureManager::Instance().RemoveListener(_camera.Get());
  }
  // The map window sets this flag when the player closes it. Otherwise the map is only hidden, and
  // EnterScene finds it again.
  if (ModuleRefer::CityPVEModule().NeedDestroyScene) {
    GameObjectCreateHelper::DestoryGameObject(std::exchange(_crusadeInstance, nullptr).Get());
  } else if (_crusadeInstance) {
    _crusadeInstance->SetActive(false);
  }
  _ready = false;
}
