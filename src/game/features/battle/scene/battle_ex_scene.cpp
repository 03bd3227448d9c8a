// Enters and leaves replays.
#include "game/features/battle/scene/battle_ex_scene.h"

#include "framework/assets/game_object_pool.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/game_facade.h"
#include "game/base/common_constant.h"
#include "game/base/map_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/battle/scene/battle_scene.h"
#include "game/features/battle/scene/battle_scene_camera.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/shell/clear_state.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/scene_states.h"

namespace {

// Carries the game into a replay and out again. Entering drops any earlier battlefield and
// requests a new copy; its arrival in OnCreated sets up the field, then the camera, and last the
// ready flag that makes the scene visible. Exiting undoes this in reverse, components before their
// object. Leave picks the state to return to and hands over to ClearState, while a routine run by
// the coroutine manager waits for the next visible scene to open the clouds.
engine::Routine WaitForEnd() {
  co_await engine::Until([] {
    const auto scene = SceneManager::Instance().CurrentScene();
    return scene && scene->Visible();
  });
  CloudUtils::Uncover([] {});
}

/// Not from inside the state change that has asked for the scene.
engine::Routine LeaveSoon() {
  co_await engine::NextFrame();
  BattleExScene::Leave();
}

}  // namespace

BattleExScene* SceneRefer::BattleScene() {
  return SceneManager::Instance().GetScene<BattleExScene>().get();
}

void BattleExScene::EnterScene(const std::any&) {
  GameObjectCreateHelper::DestoryGameObject(_battleInstance.Get());
  _helper.CreateGameObject("battleScene", To<&BattleExScene::OnCreated>(this));
}

void BattleExScene::OnCreated(engine::SceneObject* instance) {
  _battleInstance = instance;
  _battleScene = instance ? instance->GetInChildren<BattleScene>() : nullptr;
  if (!_battleScene) {
    NLogger::ErrorChannel(BaseScene::LogChannel, "the battlefield can not be loaded");
    CoroutineManager::Start(LeaveSoon());
    return;
  }
  // Must happen before the field's first frame, because OnBegin spawns from the classes and counts
  // that this writes into the spawners.
  _battleScene->InitBattle();
  _camera = instance->GetInChildren<BattleSceneCamera>(true);
  if (_camera) {
    GestureManager::Instance().AddListener(_camera.Get());
  }
  _ready = true;
}

void BattleExScene::ExitScene(const std::any&) {
  // Comes first, so that a battlefield still being created doesn't arrive after the scene has been
  // left.
  _helper.CancelAllCreate();
  if (_camera) {
    GestureManager::Instance().RemoveListener(_camera.Get());
    // The member is emptied before the release runs, so MainCamera already answers null meanwhile.
    std::exchange(_camera, nullptr)->Release();
  }
  if (_battleScene) {
    std::exchange(_battleScene, nullptr)->Release();
  }
  GameObjectCreateHelper::DestoryGameObject(std::exchange(_battleInstance, nullptr).Get());
  GameObjectPoolManager::Instance().GetPool(PoolUsage::BATTLE).ClearCache();
  _ready = false;
}

BattleScene* BattleExScene::Field() const {
  return _battleScene.Get();
}

BattleSceneCamera* BattleExScene::MainCamera() const {
  return _camera.Get();
}

engine::Transform* BattleExScene::Center() const {
  return _battleScene ? &_battleScene->Place() : nullptr;
}

void BattleExScene::Leave() {
  const std::string& origin = ModuleRefer::BattleModule().BattleEndReturnType();
  // An origin of BattleState would lead straight back into a replay, so it counts like an empty
  // one and gives CityState. Any other origin, such as KingdomState, is kept.
  ClearState::NextState =
      origin.empty() || origin == TypeName<BattleState>() ? TypeName<CityState>() : origin;
  StateMachine& game = GameFacade::Instance().GameStateMachine();
  const KingdomScene* map = SceneRefer::KingdomScene();
  if (ClearState::NextState == TypeName<KingdomState>() && map && map->IsReady()) {
    game.StateParams().SetObject(KingdomConstant::PARAM_NAME,
                                 KingdomParam());  // where the player has left it
  }
  // ClearState::NextState and the state parameters have to be set by now, since the change of
  // state relies on them.
  game.ChangeState<ClearState>();
  CoroutineManager::Start(WaitForEnd());
}
