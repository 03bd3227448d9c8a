// Development scenes that stand beside the running game: switching scenes by hand, and requests as fast as
// they go.
#include "engine/log.h"
#include "engine/scene/transform.h"
#include "framework/core/game_facade.h"
#include "framework/core/scene_manager.h"
#include "framework/service/service_manager.h"
#include "game/features/city/city_scene.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/shell/scene_states.h"
#include "net/requests/intelligence.h"
#include "util/ui/brim_gui_utils.h"

/// Activates what is below its object once the city stands: it needs a player, or downloaded assets.
class StartInCity : public engine::Component {
 public:
  void OnFrame() override {
    const auto city = SceneManager::Instance().GetScene<CityScene>();
    if (!city || !city->IsCityUpdateState()) {
      return;
    }
    SetEnabled(false);
    for (const auto& child : std::vector(Place().Children())) {
      if (engine::RectOf(*child) != nullptr) {  // widgets go above all windows
        BrimGUIUtils::AddChildProcess(engine::FindActive("RootSystemMessage").Get(), child.get());
      }
      child->SetActive(true);
    }
  }
};

/// Between city and kingdom, without the clouds.
class TestSceneShift : public engine::Component {
 public:
  void SoftShift() { Shift<CityScene, KingdomState>("soft", true); }
  void HardShift() { Shift<CityScene, KingdomState>("hard", false); }
  void BackShift() { Shift<KingdomScene, CityState>("back", {}); }

  static void Describe(engine::ComponentDescription<TestSceneShift>& type) {
    type.Message("SoftShift", &TestSceneShift::SoftShift);
    type.Message("HardShift", &TestSceneShift::HardShift);
    type.Message("BackShift", &TestSceneShift::BackShift);
  }

 private:
  template <class LeftScene, class NextState>
  static void Shift(const char* word, const std::any& isSoft) {
    engine::Log(engine::LogKind::Message, word);
    SceneManager::Instance().ExitScene<LeftScene>(isSoft);
    GameFacade::Instance().GameStateMachine().ChangeState<NextState>();
  }
};

/// Asks a hundred times a second, and counts the answers.
class TestServicesManager : public engine::Component {
 public:
  void OnBegin() override {
    StartRoutine(KeepAsking());
    ServiceManager::Instance().AddResponseCallback(IntelligenceGainParameter::SERVICE_EVENT_NAME,
                                                   To<&TestServicesManager::OnResponse>(this));
  }

  void Request() {
    ServiceManager::Instance().SendWithFullScreenLock(std::make_shared<IntelligenceGainParameter>(), level);
  }

 private:
  engine::Routine KeepAsking() {
    co_await engine::Seconds(0.1f);
    for (;;) {
      Request();
      co_await engine::Seconds(0.01f);
    }
  }

  void OnResponse(bool, const BaseServiceResponse& response) {
    const int* asked = response.UserDataAs<int>();
    engine::Log(engine::LogKind::Warning, asked ? std::to_string(*asked) : "");
    ++level;
  }

  int level = 1;
};

REGISTER_COMPONENT(StartInCity);
REGISTER_COMPONENT(TestSceneShift);
REGISTER_COMPONENT(TestServicesManager);
