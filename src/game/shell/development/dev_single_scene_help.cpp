// The few managers that a window needs, and one login.
#include "game/shell/development/dev_single_scene_help.h"

#include "data/db/db_refer.h"
#include "engine/system/application.h"
#include "engine/time.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/game_facade.h"
#include "framework/core/mediator_manager.h"
#include "framework/core/module_manager.h"
#include "framework/core/task_manager.h"
#include "framework/service/config_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/io_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "game/startup/call_init_module.h"
#include "game/ui/ui_register.h"
#include "net/errors/service_logic_exception_handler.h"
#include "net/requests/call.h"
#include "net/strategies/request_strategies.h"
#include "util/platform/performance_utils.h"

// Starts a reduced set of managers by hand, shows one window that the scene refers to, and logs in
// with a fixed account. OnAwake builds everything, OnBegin sends the login through the services
// made there, and OnFrame keeps the managers ticking until OnDestroy releases them. The window is
// shown before the login is even sent, so at first it has no player data.
REGISTER_COMPONENT(DevSingleSecneHelp);

namespace {

constexpr int64_t TestAccount = 1;  // below the numbers that the publisher gives out, so it needs no key

// Adds a manager's single instance to the facade one at a time, where the full game passes a
// complete list; a manager without settings gets null.
template <class Manager>
void StartManager(const std::shared_ptr<BrimObject>& config = nullptr) {
  GameFacade::Instance().AddManager(Shared(&Manager::Instance()), config);
}

// Settings for plain requests, loaders and assets. The connection strategy, the config strategy
// and both lockers of the full game stay unset.
std::shared_ptr<ServiceManagerConfig> RequestsOnly() {
  const auto config = std::make_shared<ServiceManagerConfig>();
  config->RequestStrategy = std::make_shared<RequestStrategy>();
  config->LoaderStrategy = std::make_shared<LoaderStrategy>();
  config->AssetStrategy = std::make_shared<AssetStrategy>();
  config->IsLowMemoryDevice = PerformanceUtils::IsLowMemoryDevice();
  config->NetworkAgent = Shared(&IOManager::Instance());
  config->OnException = &ServiceLogicExceptionHandler::ProcessServiceException;
  return config;
}

}  // namespace

void DevSingleSecneHelp::Describe(engine::ComponentDescription<DevSingleSecneHelp>& type) {
  type.Field("testUIMeaditor", &DevSingleSecneHelp::testUIMeaditor);
}

void DevSingleSecneHelp::OnAwake() {
  if (!engine::Application::IsDevelopmentBuild()) {
    SetEnabled(false);
    return;
  }
  StartManagers();
  if (testUIMeaditor) {
    ShowWindow();
  }
}

void DevSingleSecneHelp::StartManagers() {
  // The order counts: the root and the window registrations come before the UI manager, the
  // databases are registered once their manager runs, and IOManager starts before ServiceManager,
  // whose settings name it as the network agent.
  CreateUIRoot();
  UIRegister::RegisterAllUI();
  StartManager<UIManager>();
  StartManager<MediatorManager>();
  StartManager<GameObjectPoolManager>();
  StartManager<DatabaseManager>();
  DatabaseRegister::RegisterAllDatabase();
  StartManager<ConfigManager>();
  StartManager<ModuleManager>();
  StartManager<IOManager>(std::make_shared<IOManagerConfig>());
  StartManager<ServiceManager>(RequestsOnly());
  TaskManager::Instance().Initialize();
}

void DevSingleSecneHelp::ShowWindow() {
  // Does by hand the steps of opening, since the window already lies in the scene and isn't loaded
  // by name: parent, layer, activation, then OnOpen before OnShow.
  testUIMeaditor->Place().SetParent(UIManager::Instance().GetRootForType(UIMediatorType::Popup), false);
  testUIMeaditor->Object().SetLayer(UILayer::UI_LAYER, true);
  testUIMeaditor->Object().SetActive(true);
  // No parameter is passed, so only a window that copes with null can be tried here.
  testUIMeaditor->OnOpen(nullptr);
  testUIMeaditor->OnShow();
}

void DevSingleSecneHelp::OnBegin() {
  SendRequest(CallInitParameter(TestAccount, 0, "", "en", Json(), false, false), {},
              CallInitModule::CallInitUserData());
}

void DevSingleSecneHelp::OnFrame() {
  GameFacade::Instance().Tick(engine::Time::Delta());
}

void DevSingleSecneHelp::OnDestroy() {
  GameFacade::Instance().Release();
}
