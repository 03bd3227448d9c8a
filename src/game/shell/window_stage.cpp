// Sets up as much of the framework as windows need.
#include "game/shell/window_stage.h"

#include <stdexcept>

#include "data/db/db_refer.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "framework/core/game_facade.h"
#include "framework/core/task_manager.h"
#include "framework/realtime/lyr_api.h"
#include "framework/service/http_api.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/ui_root.h"
#include "framework/ui/window_description.h"
#include "net/strategies/lyr_connect_strategy.h"
#include "net/strategies/request_strategies.h"
#include "util/localization/localization.h"
#include "util/sprites/sprite_manager.h"

namespace {

/// In place of the game's root: assets arrive and toasts go while it ticks.
bool isTicking = false;
// The task exists as long as the program does, so the flag alone decides whether it ticks the
// facade; outside the stage it does nothing.
const engine::FrameTask ticks(engine::Phase::Frame, [] {
  if (isTicking) {
    GameFacade::Instance().Tick(engine::Time::Delta());
  }
});

/// Windows ask the server as they always do; here the question goes nowhere.
class SilentHttpApi : public IHttpApi {
 public:
  // The callback is never called, neither with an answer nor with an error, and there is no
  // operation to wait for. A window shown here has to manage with what it has.
  std::shared_ptr<IHttpAsyncOperation> Send(const HttpRequestData&, Callback) override { return nullptr; }
  bool IsThreadSupported() const override { return false; }
  void SetEnableProxy(bool) override {}
  void SetProxyIP(const std::string&) override {}
  void SetProxyPort(int) override {}
  void Release() override {}
};

// Only HTTP is silenced; the other interface gets its usual class. Both objects are made once, and
// each call hands out the same ones.
class SilentAgent : public INetworkAgent {
 public:
  std::shared_ptr<IHttpApi> Http() override { return _http; }
  std::shared_ptr<Lyr::ILyrApi> Lyr() override { return _lyr; }

 private:
  std::shared_ptr<IHttpApi> _http = std::make_shared<SilentHttpApi>();
  std::shared_ptr<Lyr::ILyrApi> _lyr = std::make_shared<Lyr::LyrApi>();
};

/// Without lockers, or a window would stay behind its spinner.
void SetUpSilentServices() {
  const auto config = std::make_shared<ServiceManagerConfig>();
  config->NetworkAgent = std::make_shared<SilentAgent>();
  config->RequestStrategy = std::make_shared<RequestStrategy>();
  config->LoaderStrategy = std::make_shared<LoaderStrategy>();
  // One object serves as both strategies, so any state it holds is shared between assets and
  // configuration.
  config->AssetStrategy = config->ConfigStrategy = std::make_shared<AssetStrategy>();
  config->LyrConnectStrategy = std::make_shared<LyrConnectStrategy>();
  ServiceManager::Instance().Initialize(config);
}

}  // namespace

void SetUpWindowStage() {
  Localization::Instance().LoadConfig("TextAsset/Language/Language");
  Localization::Instance().ReloadLoadingLanguage();
  Localization::Instance().ReloadInGameLanguage();
  DatabaseRegister::RegisterAllDatabase();
  SetUpSilentServices();
  TaskManager::Instance().Initialize();
  // Ticks may begin only now that the services and the task manager have been set up.
  isTicking = true;
  CreateUIRoot();
  UIManager& manager = UIManager::Instance();
  manager.Initialize(nullptr);
  manager.RegisterUIProcessor(std::make_shared<DefaultUIMediatorProcessor>());
  WindowCatalogue::RegisterMissing();
}

void TearDownWindowStage() {
  // Goes first, so that no frame ticks the facade while the managers below are being released.
  isTicking = false;
  UIManager::Instance().Release();
  ServiceManager::Instance().Reset();
  ServiceManager::Instance().Release();
  TaskManager::Instance().Release();
  for (const auto& root : engine::SceneRoots()) {
    engine::DestroyNow(root);
  }
  // One more step after the roots are gone; as the flag is off, the task above doesn't tick the
  // facade in it.
  engine::Step(0);
}

// The stage is still up when this returns or throws, so taking it down is left to the caller.
void ShowOnlyWindow(const std::string& name) {
  SetUpWindowStage();
  SpriteManager::Instance().DoWithoutAtlases();
  // Zero means that no window was opened. The error then lists each known name on a line of its
  // own, so that a mistyped one can be corrected from the message alone.
  if (WindowCatalogue::OpenSample(name) == 0) {
    std::string names;
    for (const ClassDescription* window : WindowCatalogue::AllWindows()) {
      names += "\n  " + window->name;
    }
    throw std::runtime_error("there is no window " + name + ", only" + names);
  }
}
