// Moves the player between scenes.
#include "game/shell/goto_utils.h"

#include "data/db/city.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/scene_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/map_constant.h"
#include "game/base/map_scene.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/player/player_module.h"
#include "game/shell/clear_state.h"
#include "game/shell/cloud_utils.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/scene_states.h"
#include "game/ui/messages.h"
#include "game/ui/scene/touch_circle_window.h"
#include "util/localization/i18n.h"
#include "util/scene/delayed_actions.h"

namespace {

// Runs the moves from scene to scene on top of the game's state machine. A move first looks at the
// current state; where a cover is needed, CloudUtils closes the clouds, and only then is the name
// of the wanted state put into ClearState::NextState and ClearState entered. City and kingdom
// moves then wait in a coroutine until the scene is visible and open the clouds themselves. The
// battle, dungeon and expedition moves end with the change and leave the opening to others. The
// functions that lead to the map share EnterKingdom, which also refuses the move while the map is
// locked.
StateMachine& GameStates() {
  return GameFacade::Instance().GameStateMachine();
}

template <class S>
void SendThroughClearing() {
  // The name has to be stored before the change, because IsGoingTo compares it as soon as
  // ClearState is current.
  ClearState::NextState = TypeName<S>();
  GameStates().ChangeState<ClearState>();
}

// A scene that isn't found counts as not visible, so a wait for it simply goes on.
bool IsVisible(const char* scene) {
  const auto found = SceneManager::Instance().FindScene(scene);
  return found && found->Visible();
}

// A move has two phases, and both count: first ClearState with the name of S as its goal, then S
// itself. With CityState as the goal, this holds for CityState and not for KingdomState.
// WhenVisible starts right after the change is asked for, when ClearState may still be current, so
// a look at S alone could end its wait at once.
template <class S>
bool IsGoingTo() {
  return GameStates().IsIn<S>() ||
         (GameStates().IsIn<ClearState>() && ClearState::NextState == TypeName<S>());
}

/// Calls `then` once the scene of that state is seen, unless the player leaves the state before.
template <class S>
void WhenVisible(const char* scene, Delegate<void()> then) {
  // Only the pointer `scene` is captured, so the text must outlive the wait; the callers pass
  // literals.
  CoroutineManager::Start(engine::Routine::From([scene, then]() -> engine::Routine {
    co_await engine::Until([scene] { return IsVisible(scene) || !IsGoingTo<S>(); });
    // The wait ends either way, and this tells arrival from departure. After a departure `then` is
    // dropped.
    if (IsGoingTo<S>()) {
      then();
    }
  }));
}

/// `arrive` runs while the clouds still lie over the scene, and `leave` before it is entered.
template <class S>
void GotoBehindClouds(const char* scene, Delegate<void()> leave, Delegate<void()> arrive,
                      Delegate<void()> callback) {
  // The lambda copies its delegates, as this function returns before the clouds have closed.
  // GotoCity passes {} for `leave` and `arrive`, and both are called without a check, so an empty
  // Delegate must be callable.
  CloudUtils::Instance()
      .OnCoverDone([=] {
        leave();
        SendThroughClearing<S>();
        WhenVisible<S>(scene, [arrive, callback] {
          arrive();
          // `callback` is handed on and not called here, since the clouds still hide the scene.
          CloudUtils::Uncover(callback);
        });
      })
      .Play();
}

// Null when the scene isn't found or isn't an IMapScene. The plain pointer keeps nothing alive, so
// it is fetched anew for each use and not held across a wait.
const IMapScene* MapScene() {
  return dynamic_cast<IMapScene*>(SceneManager::Instance().FindScene("KingdomScene").get());
}

bool IsLandLoaded() {
  const IMapScene* map = MapScene();
  return map && map->IsVisibleBlocksLoaded();
}

engine::Vector3 ViewPointOf(const Coordinate& location) {
  const IMapScene* map = MapScene();
  return map ? map->ViewPointOf(location) : engine::Vector3(0);
}

void LookAtTile(const Coordinate& location) {
  const auto kingdom = SceneManager::Instance().FindScene("KingdomScene");
  if (auto* camera = dynamic_cast<ICamera*>(kingdom.get())) {
    camera->LookAt(ViewPointOf(location));
  }
}

/// `callback` runs once the player sees the map. The view is turned to the place at once: the land around his
/// city, which he won't see, would be asked for first.
void EnterKingdom(std::optional<Coordinate> location, Delegate<void()> callback) {
  // This happens even if the kingdom turns out to be closed. In that case the toast is all that
  // follows, and `callback` is not run.
  TouchCircleUtils::CloseCityTouchCircle();
  if (!GotoUtils::IsGotoKingdomActiveWithToast()) {
    return;
  }
  const auto leave = [location] {
    if (location) {
      // The place travels as a state parameter, so it must be set before the state changes.
      // Without a location the parameters stay untouched.
      GameStates().StateParams().SetObject(KingdomConstant::PARAM_NAME, *location);
    }
  };
  const auto arrive = [location] {
    if (location) {
      LookAtTile(*location);
    }
  };
  const auto arriveAndGoOn = [arrive, callback] {
    arrive();
    callback();
  };
  // There are three ways in. Already on the map, the view turns and `callback` runs at once. From
  // the mini map the state changes directly, without clouds or ClearState. From elsewhere the
  // clouds close, and `arrive` and `callback` are passed separately, so that the view turns under
  // the clouds and `callback` waits until they open.
  if (GameStates().IsIn<KingdomState>()) {
    arriveAndGoOn();
  } else if (GameStates().IsIn<MiniMapState>()) {
    leave();
    GameStates().ChangeState<KingdomState>();
    WhenVisible<KingdomState>("KingdomScene", arriveAndGoOn);
  } else {
    GotoBehindClouds<KingdomState>("KingdomScene", leave, arrive, callback);
  }
}

std::vector<std::string> DungeonBundles() {
  return AssetBundleSynchro::Instance().GetSyncList(GotoUtils::GetDungeonSyncAssets());
}

}  // namespace

void GotoUtils::GotoCity(Delegate<void()> callback) {
  TouchCircleUtils::CloseKingdomTouchCircle();
  if (GameStates().IsIn<CityState>()) {
    callback();
  } else {
    GotoBehindClouds<CityState>("CityScene", {}, {}, callback);
  }
}

/// A scene may find out that it can't be shown while it is still being entered.
void GotoUtils::TurnBackToCity() {
  Utils::ExecuteNextFrame([] {
    // If ClearState is current, another change is under way, and a second one would overwrite its
    // NextState.
    if (!GameStates().IsIn<CityState>() && !GameStates().IsIn<ClearState>()) {
      SendThroughClearing<CityState>();
      // No new cover is started, because the clouds of the broken-off move still lie there. The
      // callback of that move is lost with it, as its own WhenVisible finds the goal changed.
      WhenVisible<CityState>("CityScene", [] { CloudUtils::Uncover({}); });
    }
  });
}

bool GotoUtils::IsGotoKingdomActive() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::MAP_SWITCH);
}

bool GotoUtils::IsGotoKingdomActiveWithToast() {
  if (IsGotoKingdomActive()) {
    return true;
  }
  const int32_t level = ModuleRefer::FeatureOpenModule().GetFeatureLevel(FeatureNameConstant::MAP_SWITCH);
  Toast("base_tip_hq_upgrade_map", "0", level);
  return false;
}

void GotoUtils::GotoKingdom(Delegate<void()> callback) {
  EnterKingdom({}, std::move(callback));
}

void GotoUtils::GotoMapLocation(const Coordinate& location) {
  EnterKingdom(location, {});
}

/// What was to be done there is forgotten if the player leaves the map before its land has come.
void GotoUtils::GotoMapLocation(const Coordinate& location,
                                Delegate<void(const Coordinate&, engine::Vector3)> callback) {
  const auto onArrived = [location, callback] {
    CoroutineManager::Start(engine::Routine::From([=]() -> engine::Routine {
      // Three frames pass before the map is asked about its blocks, so the answer isn't taken in
      // the frame in which the view was turned.
      for (int i = 0; i < 3; ++i) {
        co_await engine::EndOfFrame();
      }
      co_await engine::Until([] { return !GameStates().IsIn<KingdomState>() || IsLandLoaded(); });
      if (GameStates().IsIn<KingdomState>()) {
        // The view point is worked out only now, when the land is loaded, and not when the move
        // was asked for.
        callback(location, ViewPointOf(location));
      }
    }));
  };
  EnterKingdom(location, onArrived);
}

void GotoUtils::ReturnToMyCity() {
  // Without a city row for the player's id, nothing happens.
  if (const auto city = DBRefer::CityDatabase().FindCell(ModuleRefer::PlayerModule().Uid())) {
    GotoMapLocation(city->Location());
  }
}

void GotoUtils::GotoBattleState() {
  // Nothing here uncovers: the cloud window stays until a CloudUncoverEvent reaches it.
  CloudUtils::Instance().OnCoverDone([] { SendThroughClearing<BattleState>(); }).Play();
}

std::vector<std::string> GotoUtils::GetDungeonSyncAssets() {
  return {PrefabPathConstant::BEAST_DUNGEON_SYSTEM, "dungeon_room_event_trigger", "dungeon_brontosaurus",
          PrefabPathConstant::VFX_DUNGEON_HIT,      "beast_brontosaurus_skill1",  "dungeon_beast"};
}

void GotoUtils::GotoBeastDungeonState() {
  CloudUtils::Instance()
      .StartCover(DungeonBundles())
      .OnCoverDone([] { SendThroughClearing<BeastDungeonState>(); })
      .Play();
}

void GotoUtils::GotoNextDungeonLevel() {
  CloudUtils::Instance()
      .StartCover(DungeonBundles())
      .OnCoverDone([] {
        if (const auto dungeon = SceneManager::Instance().FindScene("BeastDungeonScene")) {
          // The state stays the same; the scene is left and entered again by its runtime type.
          // `dungeon` is dereferenced once more after ExitScene, so it has to be held until then.
          SceneManager::Instance().ExitScene(typeid(*dungeon), false);
          SceneManager::Instance().EnterScene(typeid(*dungeon));
        }
      })
      .Play();
}

void GotoUtils::GotoExpedition(std::shared_ptr<HudCloudScreenParameter::DebugInfo> debug) {
  // `debug` ends up in HudCloudScreen::StartDownload, which plays a pretended download when its
  // isDebug is set.
  CloudUtils::Instance()
      .StartCover(AssetBundleSynchro::Instance().GetSyncList({PrefabPathConstant::CITY_PVE_SCENE}))
      .OnCoverDone(&SendThroughClearing<CityPVEState>)
      .Play(std::move(debug));
}
