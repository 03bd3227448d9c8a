// The composition of the game.
#include "game/shell/game_wrapper.h"

#include <stdexcept>

#include "engine/input/input.h"
#include "engine/platform/app_events.h"
#include "engine/platform/window.h"
#include "engine/system/application.h"
#include "engine/ui/typed_letters.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/assets/game_object_pool.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/scene_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/core/task_manager.h"
#include "framework/core/time_utils.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/io_manager.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/scene_locker.h"
#include "framework/service/service_manager.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "game/base/generic_event.h"
#include "game/base/io_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/scene/battle_ex_scene.h"
#include "game/features/city/city_scene.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/guidance/cinematic/cinematic_module.h"
#include "game/features/guidance/tutorial/fake_http_data.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/mini_map/mini_map_scene.h"
#include "game/features/kingdom/world_map/world_map_scene.h"
#include "game/shell/clear_state.h"
#include "game/shell/lua/config_hook_manager.h"
#include "game/shell/lua/lua_manager.h"
#include "game/shell/mvc_manager.h"
#include "game/shell/scene_states.h"
#include "game/shell/start_states.h"
#include "game/startup/settings/game_settings.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/back_key.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "game/ui/screen/ui_iphone_adaptor.h"
#include "game/ui/screen/ui_root.h"
#include "net/errors/service_logic_exception_handler.h"
#include "net/strategies/lyr_connect_strategy.h"
#include "net/strategies/request_strategies.h"
#include "sdk/account_manager.h"
#include "sdk/distribution_manager.h"
#include "sdk/payment_manager.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/platform/performance_utils.h"
#include "util/sprites/sprite_manager.h"

// Puts the game together and handles what concerns the whole application. Helper functions build
// the settings of single managers, and one of them collects managers, settings and states into the
// configuration that starts the facade. After that the wrapper reacts to events: the back key, low
// memory and full storage. Its listeners on the event manager have to be added anew whenever the
// game returns to the boot state, while those on the state machine and the system are added once.
REGISTER_COMPONENT(GameWrapper);

namespace {

constexpr const char* LowMemoryEvent = "lowMemory";

template <class T>
std::shared_ptr<T> The() {
  return Shared(&T::Instance());
}

// The pack expands to one new object per listed type, in the order of the list.
template <class... S>
std::vector<std::shared_ptr<State>> OneOfEach() {
  return {std::make_shared<S>()...};
}

// Each scene is created once here, before the scene manager is initialized.
std::shared_ptr<BrimObject> Scenes() {
  const auto config = std::make_shared<SceneManagerConfig>();
  config->Scenes = {std::make_shared<CityScene>(),        std::make_shared<KingdomScene>(),
                    std::make_shared<MiniMapScene>(),     std::make_shared<WorldMapScene>(),
                    std::make_shared<BattleExScene>(),    std::make_shared<CityPVEScene>(),
                    std::make_shared<BeastDungeonScene>()};
  return config;
}

std::shared_ptr<BrimObject> Bundles() {
  const auto config = std::make_shared<AssetBundleSynchroConfig>();
  config->AllBundleType = {"R", "G"};
  return config;
}

std::shared_ptr<BrimObject> Transports() {
  const auto config = std::make_shared<IOManagerConfig>();
  // Read once, while the configuration is built.
  config->useWWW = GameSettings::UseWWW();
  return config;
}

std::shared_ptr<BrimObject> Icons() {
  const auto config = std::make_shared<CustomIconLoaderConfig>();
  config->CustomIconServerUrl = IOConstant::CUSTOM_ICON_URL();
  return config;
}

std::shared_ptr<BrimObject> Scripts() {
  const auto config = std::make_shared<LuaManagerConfig>();
  config->LuaEntranceScript = "main";
  return config;
}

// The complete set of strategies. Assets and configs use the same strategy class, but each gets an
// instance of its own.
std::shared_ptr<BrimObject> Services() {
  const auto config = std::make_shared<ServiceManagerConfig>();
  config->RequestStrategy = std::make_shared<RequestStrategy>();
  config->LoaderStrategy = std::make_shared<LoaderStrategy>();
  config->AssetStrategy = std::make_shared<AssetStrategy>();
  config->LyrConnectStrategy = std::make_shared<LyrConnectStrategy>();
  config->ConfigStrategy = std::make_shared<AssetStrategy>();
  config->IsLowMemoryDevice = PerformanceUtils::IsLowMemoryDevice();
  config->NetworkAgent = The<IOManager>();
  // The two lockers are what a request can use to block the windows or the scene while it runs.
  config->UILocker = std::make_shared<UILockerAgent>();
  config->SceneLocker = std::make_shared<SceneLocker>();
  config->OnException = &ServiceLogicExceptionHandler::ProcessServiceException;
  return config;
}

// Builds two lists that belong together by position, the managers and their settings, and then the
// states.
std::shared_ptr<GameFacadeConfig> TheGame() {
  const auto config = std::make_shared<GameFacadeConfig>();
  const auto add = [&config](std::shared_ptr<IManager> manager, std::shared_ptr<BrimObject> settings = {}) {
    // Both lists grow in every call, with null for a manager without settings. Adding to only one
    // would hand every later manager the settings of another.
    config->Managers.push_back(std::move(manager));
    config->ManagerConfigs.push_back(std::move(settings));
  };
  add(The<Localization>());
  add(The<SceneManager>(), Scenes());
  add(The<CoroutineManager>());
  add(The<AssetBundleSynchro>(), Bundles());
  add(The<AssetManager>(), std::make_shared<AssetManagerConfig>());
  add(The<IOManager>(), Transports());
  add(The<MediatorManager>());
  add(The<ModuleManager>());
  add(The<ConfigManager>());
  add(The<EventManager>());
  add(The<LoggerManager>());
  add(The<DatabaseManager>());
  add(The<SoundManager>());
  add(The<GestureManager>());
  add(The<UIManager>());
  add(The<FakeHttpData>());
  add(The<AppInfoManager>());
  add(The<CustomIconLoader>(), Icons());
  add(The<ServiceManager>(), Services());
  add(The<GameObjectPoolManager>());
  add(The<SpriteManager>());
  add(The<MVCManager>());
  add(The<LuaManager>(), Scripts());
  add(The<DistributionManager>());
  add(The<AccountManager>());
  add(The<PaymentManager>());
  add(The<ConfigHookManager>());

  // A new state has to be added here as well, as the machine is given these objects and no others.
  config->States =
      OneOfEach<BootState, DebugState, PreloadingState, LoggedInState, CityState, KingdomState, MiniMapState,
                WorldMapState, BattleState, BeastDungeonState, CityPVEState, ExitState, ClearState>();
  // The start is chosen by type name, so it has to be one of the states listed above.
  config->StartupStateType = TypeName<BootState>();
  return config;
}

/// False when none of them is open.
bool LeaveWindowOfScene() {
  // Finds the newest window that handles the back key in the two layers below and passes the key
  // to it. The highest RuntimeId wins across both: with 4 and 9 in one layer and 7 in the other, 9
  // gets the key.
  UIMediator* last = nullptr;
  for (const UIMediatorType layer : {UIMediatorType::SceneUI, UIMediatorType::Hud}) {
    const engine::Transform* root = UIManager::Instance().GetRootForType(layer);
    // A missing root counts as a layer without children. The test comes before the decrement, so
    // three children are visited as 2, 1, 0 and the unsigned index never goes below zero inside
    // the loop.
    for (size_t i = root ? root->ChildCount() : 0; i-- > 0;) {
      auto* window = root->Child(i).Object().Get<UIMediator>();
      // The cast of a null pointer is null, so a child without a window is skipped before its
      // RuntimeId is read.
      if (dynamic_cast<IBackKeyWindow*>(window) && (!last || window->RuntimeId > last->RuntimeId)) {
        last = window;
      }
    }
  }
  if (last != nullptr) {
    // This cast can't fail, as only a window that passed it above was remembered.
    dynamic_cast<IBackKeyWindow*>(last)->OnBackKey();
  }
  return last != nullptr;
}

}  // namespace

// Runs once, in a fixed order: the UI root exists before the facade initializes its managers, and
// listeners are added only afterwards, since the event manager and the state machine belong to the
// facade.
void GameWrapper::InitializeGameFacade() {
  engine::Window::KeepScreenAwake();
  TimeUtils::StartRecord();
  // The managers serve every scene, so the object that drives them must outlive a change of scene.
  Object().KeepAcrossScenes();
  CreateUIRoot()->Add<::UIRoot>();
  GameFacade::Instance().Initialize(TheGame());
  TaskManager::Instance().Initialize();
  if (const auto adaptor = UIIphoneAdaptor::Instance()) {
    adaptor->StartAdapt();
  }
  AddListeners();
  // Hears only of changes from here on, which is why the listeners are also added directly, in the
  // line before.
  GameFacade::Instance().GameStateMachine().OnStateChanged.Add(To<&GameWrapper::OnStateChanged>(this));
  engine::AppEvents::LowMemory().Add(To<&GameWrapper::OnSystemLowMemory>(this));
}

void GameWrapper::OnDestroy() {
  // The system's event outlives this object and would otherwise call into a destroyed one.
  engine::AppEvents::LowMemory().Remove(To<&GameWrapper::OnSystemLowMemory>(this));
  UIManager::Instance().CloseAll();  // while the databases and modules that windows listen to are still there
  // Comes last, because the steps above still need the managers.
  EngineWrapper::OnDestroy();
}

// Called at the start and again on each return to the boot state.
void GameWrapper::AddListeners() {
  EventManager& events = EventManager::Instance();
  events.AddListener("IOExceptionEvent", To<&GameWrapper::IoExceptionHandler>(this));
  events.AddListener(LowMemoryEvent, To<&GameWrapper::OnLowMemory>(this));
}

// Both arguments are ignored; the state machine is asked for its present state instead.
void GameWrapper::OnStateChanged(std::shared_ptr<State>, std::shared_ptr<State>) {
  if (GameFacade::Instance().GameStateMachine().IsIn<BootState>()) {
    AddListeners();  // a restart has dropped them
  }
}

// Goes on with the preparation in every frame, then offers a released back key to one taker after
// another. The first that takes it ends the search, and the question whether to quit comes only
// when nobody did.
void GameWrapper::UpdateWrapper() {
  _preparation.OnFrame();
  // EndTyping is reached only when the key was released. If it reports that it ended some typing,
  // the key is used up.
  if (!engine::Input::IsReleased(engine::Key::Back) || engine::EndTyping()) {
    return;
  }
  try {
    // The order matters, because the last two don't just ask but act: they close or leave a
    // window. They must not run while the key is blocked, the tutorial is running or a cinematic
    // isn't completed.
    if (UIManager::Instance().IsPreventESC() || ModuleRefer::NewbieModule().IsRunning() ||
        !ModuleRefer::CinematicModule().Completed() || UIManager::Instance().ESCBackToPrevious() ||
        LeaveWindowOfScene()) {
      return;
    }
    AskToQuit();
  } catch (const std::exception& exception) {
    // If one of the takers throws, the key quits without a question, so a broken window can't keep
    // the player in the game.
    NLogger::Error("[GameWrapper] {0}", exception.what());
    QuitGame();
  }
}

// Returns at once; the answer arrives later in the callback, and anything but a confirmation
// leaves the game running.
void GameWrapper::AskToQuit() {
  Open<MessageBoxTwoMediator>({.title = Utils::I18N("id_uppercase_confirm"),
                               .content = Utils::I18N("game_exit_confirm"),
                               .onPopupCloseCallback =
                                   [](bool isConfirmed) {
                                     if (isConfirmed) {  // without a wait for the server
                                       QuitGame();
                                     }
                                   },
                               .buttonState = MessageBoxButtonState::cancelGreen});
}

void GameWrapper::QuitGame() {
  // Has to happen before Quit, as these notifications are meant for the time when the game is
  // closed.
  ModuleRefer::SettingModule().SetLocalNotifications();
  engine::Application::Quit();
}

// The system's signal carries no event, so one is made to share the handler with the game's own
// low memory event.
void GameWrapper::OnSystemLowMemory() {
  OnLowMemory(GenericEvent(LowMemoryEvent));
}

void GameWrapper::OnLowMemory(const IEvent&) {
  // Windows first: whatever they let go of is then already unused when the asset manager looks for
  // things to unload.
  UIManager::Instance().HandleLowMemory();
  AssetManager::Instance().HandleLowMemory();
}

// Offers a restart when storage is full and then breaks off the running work by throwing.
void GameWrapper::IoExceptionHandler(const IEvent&) {
  // Further failed writes may follow the first. Once a restart has been asked for, they return
  // quietly, with neither a second dialog nor an exception.
  if (Utils::IsRestartAsked()) {
    return;
  }
  // The dialog has to be requested before the throw, since nothing after that runs.
  Utils::RestartGameConfirmUI(Utils::I18N("id_uppercase_insufficient_space"),
                              Utils::I18N("device_insufficient_space_description"),
                              Utils::I18N("id_uppercase_confirm"), Utils::Blame::Files);
  throw std::runtime_error("STORAGE FULL !!!");  // unwinds whatever was about to be written, up to the frame
}
