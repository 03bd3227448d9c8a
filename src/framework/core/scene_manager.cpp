// Enters, leaves and ticks the game's scenes.
#include "framework/core/scene_manager.h"

#include <stdexcept>

#include "base/type_name.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

namespace {

std::string ShortName(const std::string& fullName) {
  return fullName.substr(fullName.rfind('.') + 1);
}

}  // namespace

void SceneManager::Initialize(const std::shared_ptr<BrimObject>& configParam) {
  TimeUtils::UpdateRecord("SceneManager Initialize");
  _config = std::dynamic_pointer_cast<SceneManagerConfig>(configParam);
  if (!_config) {
    throw std::invalid_argument("SceneManager needs a SceneManagerConfig");
  }
  for (const auto& scene : _config->Scenes) {
    if (!_sceneDict.emplace(typeid(*scene), scene).second) {
      throw std::invalid_argument("two scenes of the type " + TypeNameOf(*scene));
    }
    _scenes.push_back(scene);
  }
  GameFacade::Instance().AddTicker(this);
}

void SceneManager::EnterScene(std::type_index scene, const std::any& para) {
  TimeUtils::UpdateRecord("SceneManager EnterScene {0}", ShortName(TypeName(scene)));
  const auto found = _sceneDict.find(scene);
  if (found != _sceneDict.end()) {
    _currentScene = found->second;
    const auto entered = _currentScene;
    entered->EnterScene(para);
    RaiseEvent(SceneEnterEvent(scene));
  }
}

void SceneManager::ExitScene(std::type_index scene, const std::any& para) {
  TimeUtils::UpdateRecord("SceneManager ExitScene {0}", ShortName(TypeName(scene)));
  if (_currentScene && scene == typeid(*_currentScene)) {
    const auto left = _currentScene;
    left->SetVisible(true);  // a window that hides it may close when another scene is there
    left->ExitScene(para);
    RaiseEvent(SceneExitEvent(scene));
  }
}

std::shared_ptr<IScene> SceneManager::GetScene(std::type_index scene) const {
  const auto found = _sceneDict.find(scene);
  if (found == _sceneDict.end()) {
    NLogger::Warn("get no exit scene!! " + TypeName(scene));
    return nullptr;
  }
  return found->second;
}

std::shared_ptr<IScene> SceneManager::FindScene(std::string_view name) const {
  const auto found = std::find_if(_scenes.begin(), _scenes.end(), [name](const auto& scene) {
    return ShortName(TypeNameOf(*scene)) == name;
  });
  return found == _scenes.end() ? nullptr : *found;
}

void SceneManager::Tick(float delta) {
  if (const auto scene = _currentScene) {
    scene->Tick(delta);
  }
}

void SceneManager::Reset() {
  TimeUtils::UpdateRecord("SceneManager Reset");
  for (const auto& scene : _scenes) {
    scene->Reset();
  }
  _currentScene = nullptr;
}

void SceneManager::Release() {
  TimeUtils::UpdateRecord("SceneManager Release");
  GameFacade::Instance().RemoveTicker(this);
  _sceneDict.clear();
  _scenes.clear();
  _currentScene = nullptr;
}

}  // namespace Brimwork
