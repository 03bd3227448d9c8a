// The tutorial's switch, its progress, and its way from step to step.
#include "game/features/guidance/tutorial/newbie_module.h"

#include "data/db/user_info_ext.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/service/quiet_request.h"
#include "framework/service/response_processor.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/preference_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/tutorial/fake_http_data.h"
#include "game/features/guidance/tutorial/tutorial_step.h"
#include "game/features/hud/power_addition_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/call_init_module.h"
#include "net/requests/player.h"
#include "sdk/pl_attribution_helper.h"
#include "sdk/pl_bi.h"
#include "sdk/pl_social_helper.h"
#include "util/format/player_prefs_ex.h"

REGISTER_MODULE(NewbieModule);

void NewbieModule::OnRegister() {
  ListenForStarts();
  ServiceManager::Instance().AddLyrConnectCallback(To<&NewbieModule::OnConnected>(this));
}

void NewbieModule::OnRemove() {
  ServiceManager::Instance().RemoveLyrConnectCallback(To<&NewbieModule::OnConnected>(this));
  GameFacade::Instance().RemoveTicker(this);
  // The encryption switch is global and outlives the module, so it is given back here.
  SetEnable(false);
}

void NewbieModule::SetEnable(bool enable) {
  // Switching off restores encryption but leaves the offline server in place; LeaveFakeHttpServer
  // takes that away.
  _enable = enable;
  const auto listener = To<&NewbieModule::OnUidSet>(this);
  if (enable) {
    // Only the first call remembers the switch. If it was true and this runs twice, the second
    // call finds it already set to false by UseFakeHttpServer, and value_or still keeps true.
    _encrypt = _encrypt.value_or(ServiceParameter::Encrypt);
    UseFakeHttpServer(true);
    EventManager::Instance().AddListener(UIDSetEvent::Name, listener);
  } else {
    RestoreEncryption();
    EventManager::Instance().RemoveListener(UIDSetEvent::Name, listener);
  }
}

void NewbieModule::UseFakeHttpServer(bool use) {
  _isOffline = use;
  if (use) {
    ServiceManager::Instance().SetFakeProcesser(std::make_shared<FakeHttpRequestProcessor>(),
                                                std::make_shared<FakeHttpLoaderProcessor>());
    ServiceParameter::Encrypt = false;  // the offline server reads plain requests
  } else {
    ServiceManager::Instance().ResetHttpProcesser();
    RestoreEncryption();
  }
}

void NewbieModule::LeaveFakeHttpServer() {
  // Every sequence that ends or is cancelled comes through here. Without this test, one that ran
  // against the real server would cause another login.
  if (!_isOffline) {
    return;
  }
  UseFakeHttpServer(false);
  // The login has to follow the switch, or the offline server would answer it.
  ModuleRefer::CallInitModule().CallInit(false, false);
}

void NewbieModule::RestoreEncryption() const {
  // When nothing has been remembered, the switch is assigned its own value and stays as it is.
  ServiceParameter::Encrypt = _encrypt.value_or(ServiceParameter::Encrypt);
}

void NewbieModule::OnUidSet(const IEvent& event) {
  if (const auto* named = dynamic_cast<const UIDSetEvent*>(&event)) {
    ModuleRefer::PlayerModule().SetUid(named->uid);
  }
}

bool NewbieModule::Begin(const std::string& sequenceName) {
  if (CheckFinished(sequenceName)) {
    return false;
  }
  // HasSequence looks into the tables that Init fills, so they must be read first.
  TutorialData::Instance().Init();
  if (!TutorialData::Instance().HasSequence(sequenceName)) {
    return false;
  }
  // The window shows what the nodes raise, so it has to be open before the first step starts.
  if (!UIManager::Instance().IsOpened(UINameConstant::TutorialUIMediator)) {
    UIManager::Instance().Open(UINameConstant::TutorialUIMediator);
  }
  LoadTutorialData(sequenceName);
  StartTutorial();
  return true;
}

void NewbieModule::LoadTutorialData(const std::string& sequenceName) {
  // This must come before the list is cleared: it finds the running step through the old _allSteps
  // and _currentIndex.
  CancelCurrentStep();
  TutorialData::Instance().Init();
  _allSteps.clear();
  _currentSequence = sequenceName;
  for (const auto& [name, step] : TutorialData::Instance().GetAllTutorialData()) {
    // The first node alone decides to which sequence a step belongs; front() relies on no step
    // being empty.
    const std::string& trigger = step.allNodes.front()->baseData.trigger;
    NLogger::Log("clickType is {0}", trigger);
    if (trigger == sequenceName) {
      _allSteps.push_back(std::make_shared<TutorialStep>(step));
    }
  }
}

// No value means that the record belongs to another account. 0 is also the answer when the account
// fits but its recorded node is in none of the loaded steps.
std::optional<size_t> NewbieModule::SavedStep() const {
  if (PlayerPrefsEx::GetLong(PreferenceConstant::NEWBIE_COMPLETE_STEP_KVID) !=
      ModuleRefer::PlayerModule().Kvid()) {
    return std::nullopt;
  }
  const std::string nodeName = PlayerPrefsEx::GetString(PreferenceConstant::NEWBIE_COMPLETE_STEP);
  const auto node = TutorialData::Instance().FindStepNodeData(nodeName);
  // An unknown node ends the loop before its first round. Otherwise the search runs from the last
  // step down to index 0.
  for (size_t i = _allSteps.size(); node && i-- > 0;) {
    if (_allSteps[i]->ContainsStep(nodeName)) {
      // If the node is in step 2, the player goes on with step 3 when can_restore is 0, and
      // repeats step 2 otherwise. After the last step the result equals the number of steps, which
      // means complete.
      return node->baseData.can_restore == 0 ? i + 1 : i;
    }
  }
  return 0;
}

int NewbieModule::GetBeginStep(bool& useFakeData) {
  // This replaces whatever sequence was loaded and cancels its running step, because SavedStep
  // searches the loaded steps.
  LoadTutorialData(SequenceDefault);
  const std::optional<size_t> saved = SavedStep();
  const size_t step = saved.value_or(0);
  // Content without a tutorial has no recorded login either: there a new player needs the real server, too.
  const bool isComplete = step >= _allSteps.size();
  // With five steps and a saved 5, the result is -1 and the real server. With no saved step, it is
  // 0 and the offline server. The test for completeness comes first, as _allSteps[step] would
  // otherwise reach past the end.
  useFakeData = !isComplete && (!saved || _allSteps[step]->UsesFakeData());
  return isComplete ? -1 : static_cast<int>(step);
}

void NewbieModule::StartTutorial() {
  RaiseEvent(EventConstant::TUTORIAL_START);
  RaiseEvent(EnableMask(true));  // the sequence before this one may have left it off
  // Only the first tutorial is resumed; a lesson about a feature begins at its first step.
  const size_t first = _currentSequence == SequenceDefault ? SavedStep().value_or(0) : 0;
  if (first < _allSteps.size() && _allSteps[first]->UsesFakeData()) {
    // The steps before the first one are replayed only if it needs the offline server. When it is
    // step 0 there is nothing to replay.
    QuickExecuteStep(first);
  }
  // This must be set before StartStep. With no step left, that call completes the sequence at once
  // and Stop clears the flag; setting it afterwards would leave a finished tutorial running.
  _isRunning = true;
  ModuleRefer::GuideModule().EnableGuidHint(false);
  GameFacade::Instance().AddTicker(this);
  StartStep(first);
}

void NewbieModule::QuickExecuteStep(size_t stopStep) {
  PowerAdditionModule& power = ModuleRefer::PowerAdditionModule();
  power.SetQuickMode(true);
  for (size_t i = 0; i < stopStep; ++i) {
    _allSteps[i]->QuickExecute();
  }
  power.SetQuickMode(false);
}

void NewbieModule::StartStep(size_t index) {
  // The index is stored before Start, so that a node which skips its step or loads another
  // sequence at once finds the right current step.
  _currentIndex = index;
  if (index < _allSteps.size()) {
    _allSteps[index]->Start();
  } else {
    OnTutorialComplete();
  }
}

void NewbieModule::Tick(float delta) {
  if (!_isRunning || _currentIndex >= _allSteps.size()) {
    return;
  }
  const auto step = _allSteps[_currentIndex];  // a node may load another sequence
  if (step->IsFinish()) {
    // The next step starts in the same tick but gets its first Update in the following one.
    StartStep(_currentIndex + 1);
  } else {
    step->Update(delta);
  }
}

// The step is cancelled, but _isRunning stays set. The callers then start another step, load
// another sequence or call Stop.
void NewbieModule::CancelCurrentStep() {
  if (_isRunning && _currentIndex < _allSteps.size()) {
    const auto step = _allSteps[_currentIndex];
    step->Cancel();
  }
}

void NewbieModule::SkipTutorialStep(const std::string& nodeName) {
  // A name that none of the loaded steps contains changes nothing. If step 1 holds the node, step
  // 2 starts, whichever step was current.
  for (size_t i = _allSteps.size(); i-- > 0;) {
    if (_allSteps[i]->ContainsStep(nodeName)) {
      CancelCurrentStep();
      if (_currentSequence != SequenceDefault && i + 1 == _allSteps.size()) {
        SetFinished(_currentSequence);  // else the lesson would come again at every tap
      }
      StartStep(i + 1);
      return;
    }
  }
}

void NewbieModule::Stop() {
  _isRunning = false;
  ModuleRefer::GuideModule().EnableGuidHint(true);
  GameFacade::Instance().RemoveTicker(this);
}

void NewbieModule::OnTutorialComplete() {
  Stop();
  PlayerPrefsEx::SetLong(PreferenceConstant::NEWBIE_COMPLETE, ModuleRefer::PlayerModule().Kvid());
  PlayerPrefsEx::Save();  // after a crash the player would find himself in the tutorial's city again
  // This restores the encryption switch before LeaveFakeHttpServer logs in at the real server.
  SetEnable(false);
  LeaveFakeHttpServer();
  // Listeners find IsRunning false but _currentSequence unchanged; ListenForStarts reads there
  // which sequence has ended.
  RaiseEvent(EventConstant::TUTORIAL_END);
  PLAttributionHelper::GetInstance().attributionTraceEvent(PLAttributionEventType::TutorialComplete);
  PLSocialHelper::GetInstance().socialTraceCustomEvent(PLSocialHelper::CompletedTutorial);
}

void NewbieModule::CancelTutorial() {
  // This has to precede Stop, since it does nothing once _isRunning is false.
  CancelCurrentStep();
  Stop();
  SetEnable(false);
  LeaveFakeHttpServer();
  RaiseEvent(EventConstant::TUTORIAL_CANCEL);
}

/// What the player was pointed at may be gone after a lost connection. The first tutorial goes on all the
/// same.
void NewbieModule::OnConnected() {
  if (_isRunning && _currentSequence != SequenceDefault) {
    CancelTutorial();
  }
}

bool NewbieModule::CheckFinished(const std::string& sequenceName) const {
  // Before the user's data is there, the answer is false, as for a player who has completed
  // nothing.
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  const auto completed = player ? player->CompleteTutorial() : nullptr;
  return completed && completed->contains(sequenceName);
}

void NewbieModule::SetSequenceRecord() {
  SendQuietly(PlayerSetTutorialParameter(_currentSequence));
}

void NewbieModule::SetFinished(const std::string& sequenceName) {
  SendQuietly(PlayerSetTutorialParameter(sequenceName));
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  // The player's local data is marked as well, so that CheckFinished need not wait for the
  // server's answer.
  if (const auto completed = player ? player->CompleteTutorial() : nullptr) {
    (*completed)[sequenceName] = 1;
  }
}

void NewbieModule::TraceBiEvent(int index, const std::string& name, int state) {
  // The step is sent as index and state in one text: index 4 and state 1 give "4_1".
  PLBI::GetInstance().traceEvent(
      "tutorial", {},
      Json::Object(
          {{"step", Format("{0}_{1}", index, state)}, {"step_name", name}, {"statistic_type", "funnel"}}));
}

void NewbieModule::TraceExLog(const std::string& message) {
  PLBI::GetInstance().traceEvent("tutorial_ex", {}, Json::Object({{"message", message}}));
}
