// The first fights of a new player. The one in the city is only shown, and while it plays he logs in to the
// real server.
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "game/base/event_constant.h"
#include "game/base/guide_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/battle/battle_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/guidance/tutorial/base_node.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/tutorial_data.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/ui/kit.h"
#include "net/requests/player.h"

namespace {

class ExecutePVE : public BaseNode {
 public:
  void OnStart() override {
    _status = ExecuteStatus::Send;
    Listen().Answer<PlayerBattleAnimationParameter>(&ExecutePVE::OnBattle);
    Listen().Event(EventConstant::CITY_PVE_AUTO_END, [this] { _status = ExecuteStatus::WaitCloudCover; });
  }

  void Update(float) override {
    switch (_status) {
      case ExecuteStatus::Send:
        SendBattleRequest();
        break;
      case ExecuteStatus::End:
        WatchBattle();
        break;
      case ExecuteStatus::WaitCloudCover:
        if (!UIManager::Instance().IsOpened(UINameConstant::HudCloudScreen)) {
          ShowResult();
        }
        break;
      case ExecuteStatus::WaitResultClose:
        _finish = !UIManager::Instance().IsOpened(UINameConstant::PveCityBattleResultUIMediator);
        break;
      default:
        break;
    }
  }

  void OnEnd() override {
    BaseNode::OnEnd();
    RaiseEvent(EnableMask(true));
  }

 private:
  enum class ExecuteStatus { None, Send, WaitResponse, WaitCloudCover, WaitResultClose, End };

  void SendBattleRequest() {
    _status = ExecuteStatus::WaitResponse;  // the offline server answers before Send returns
    SendRequest(PlayerBattleAnimationParameter("event_fallen_knight"), Lockable::Screen());
  }

  void OnBattle(bool result, const BaseServiceResponse& response) {
    BattleModule& battle = ModuleRefer::BattleModule();
    _report = response.payload["battle_report"];
    if (!result || _report.Size() == 0 || !battle.InitializeBattle(_report[0]["data"])) {
      _finish = true;  // the tutorial goes on without the battle, but not without the real server
      ModuleRefer::NewbieModule().LeaveFakeHttpServer();
      return;
    }
    _status = ExecuteStatus::End;
    battle.StartFromMail = false;
    battle.AutoEnd = true;
    RaiseEvent(EnableMask(false));  // the player may speed the battle up, or skip it
    GotoUtils::GotoBattleState();
  }

  /// A battle that is skipped doesn't tell of its end.
  void WatchBattle() {
    const bool isInBattle = GameFacade::Instance().GameStateMachine().IsIn<BattleState>();
    if (_wasInBattle && !isInBattle) {
      _status = ExecuteStatus::WaitCloudCover;
    }
    _wasInBattle = isInBattle;
  }

  void ShowResult() {
    _status = ExecuteStatus::WaitResultClose;
    Open<PveCityBattleResultUIMediator>(
        {.battleTime = ServerTime::Now(), .isWin = true, .isAnimationPVE = true, .token = _report});
  }

  ExecuteStatus _status = ExecuteStatus::None;
  Json _report;
  bool _wasInBattle = false;
};

/// The first fight on the map, to which the player has just sent his troops. He may look around meanwhile, and
/// whoever goes back to his city by himself needs no way there. The maps of the kingdom and the world have no
/// button that leads home: he is shown it once he has closed them.
class WatchFight : public BaseNode {
 public:
  void OnStart() override { RaiseEvent(EnableMask(false)); }

  void Update(float delta) override {
    constexpr float LongestWait = 10, LongestFight = 120;  // for the answer, and for all
    const auto& states = GameFacade::Instance().GameStateMachine();
    if (states.IsIn<CityState>()) {
      ModuleRefer::NewbieModule().SkipTutorialStep(Data->baseData.id);
      return;
    }
    _seconds += delta;
    const bool isAhead = NewbieModule::IsFightAhead();
    _hasBegun = _hasBegun || isAhead;
    const bool isOver = _hasBegun ? !isAhead || _seconds > LongestFight : _seconds > LongestWait;
    const UIManager& windows = UIManager::Instance();
    _finish = isOver && states.IsIn<KingdomState>() && !windows.IsOpened(UINameConstant::HudCloudScreen) &&
              !windows.HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup);
  }

  void OnEnd() override {
    BaseNode::OnEnd();
    RaiseEvent(EnableMask(true));
  }

 private:
  bool _hasBegun = false;
  float _seconds = 0;
};

[[maybe_unused]] const bool areBattleNodesKnown =
    BaseNode::AddKind<ExecutePVE>("pve") && BaseNode::AddKind<WatchFight>("fight");

}  // namespace
