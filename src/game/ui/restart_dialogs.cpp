// Opens each of these windows once, and ends in the state that restarts the game.
#include "game/ui/restart_dialogs.h"

#include "framework/assets/io_utils.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/game_facade.h"
#include "framework/core/time_utils.h"
#include "framework/service/logging/log_agent.h"
#include "framework/service/logging/logger_manager.h"
#include "framework/service/ui_locker.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/startup/restart_error_popup_module.h"
#include "game/ui/message_boxes.h"
#include "util/localization/i18n.h"
#include "util/scene/delayed_actions.h"

namespace Utils {
namespace {

// Opens blocking windows and restart dialogs, and leads from each dialog to the state that
// restarts the game. Failures that come with a code are logged first; then RestartGameConfirmUI or
// its variant with two buttons pauses the game, and closing the dialog runs RestartByDialog.
// _isRestartAsked keeps a second dialog away until RestartGame or NoteStart takes it back.
// _hasRestartedForFiles outlasts a restart and, with _arrival, decides whether the next file
// failure offers to delete the fetched folders. This state has no lock, so it belongs to the main
// thread.
constexpr const char* ExitState = "ExitState";  // belongs to the shell, the floor above
// Copies of the package's files, and downloads.
constexpr const char* FetchedFolders[] = {"GameAssets", "IconCache", "Temp"};
constexpr const char* RestartLevel = "RESTART_ERROR";
constexpr double SecondsOfHealth = 60;  // in the game, after which a restart has helped

int _weakNetworkRuntimeId = 0;
int _syncNetworkRuntimeId = 0;
int _normalBlockerRumtimeID = 0;
engine::RoutineId _delayCloseBlocker = 0;
bool _isRestartAsked = false;
bool _hasRestartedForFiles = false;
std::optional<double> _arrival;  // none until the start has got through

void OpenOnce(int& runtimeId, const char* name) {
  if (!UIManager::Instance().IsOpened(name)) {
    runtimeId = UIManager::Instance().Open(name);
  }
}

void CloseOpened(int& runtimeId, const char* name) {
  if (UIManager::Instance().IsOpened(name)) {
    // The id is back at 0 before the window closes, so it isn't used for a second close.
    UIManager::Instance().Close(std::exchange(runtimeId, 0));
  }
}

void StopDelayedClose() {
  StopCoroutine(std::exchange(_delayCloseBlocker, 0));
}

void ReportRestart(int64_t code, const std::string& stackTrace, const std::string& message) {
  const LoggerManager& logger = LoggerManager::Instance();
  LogAgent::LogBehavior(logger.BehaviorTag, message, true, RestartLevel, code, stackTrace);
  LogAgent::LogException(logger.ExceptionTag, message, true, RestartLevel, code, stackTrace);
}

std::string ContentOrStandard(const std::string& content) {
  return content.empty() ? I18N("network_error_description") : content;
}

// True when no restart for the sake of files is on record, or when the game has run for more than
// 60 seconds since its arrival. After such a restart with an arrival at 20, a failure at 70 gives
// false (50 seconds) and one at 81 gives true (61). Without an arrival it is false.
bool HasRestartHelped() {
  return !_hasRestartedForFiles ||
         (_arrival && TimeUtils::RealtimeSinceStartup() - *_arrival > SecondsOfHealth);
}

/// It closes all windows, which then ask for it once more.
bool IsRestarting() {
  const auto& state = GameFacade::Instance().GameStateMachine().CurrentState();
  return state && state->GetName() == ExitState;
}

void RestartByDialog(Blame blame) {
  if (!IsRestarting()) {
    // RestartGame works _hasRestartedForFiles out anew, so the blame is added after it; set
    // before, it could be lost. The |= keeps a true that RestartGame has left there.
    RestartGame();
    _hasRestartedForFiles |= blame == Blame::Files;
  }
}

}  // namespace

void ShowWeakNetworkBlock() {
  OpenOnce(_weakNetworkRuntimeId, UINameConstant::NetworkBlockUIMediator);
}

void CloseNetworkBlock() {
  CloseOpened(_weakNetworkRuntimeId, UINameConstant::NetworkBlockUIMediator);
}

void ShowSyncNetworkBlock() {
  // Not by the kept id: a restart closes the window without telling, and it would never come again.
  OpenOnce(_syncNetworkRuntimeId, UINameConstant::ReconnectionUIMediator);
}

void HideSyncNetworkBlock() {
  CloseOpened(_syncNetworkRuntimeId, UINameConstant::ReconnectionUIMediator);
}

void ShowBlocker(float timeout) {
  UILocker::AddFullScreenLock(timeout, {});
  OpenOnce(_normalBlockerRumtimeID, UINameConstant::NormalBlockUIMediator);
  // The timer of an earlier call has to go, or it would close this blocker too soon. Shown at 0
  // and again at 3, for 5 seconds each time, it closes at 8 and not at 5.
  StopDelayedClose();
  _delayCloseBlocker = ExecuteInSecs(timeout, &CloseBlocker);
}

void CloseBlocker() {
  UILocker::RemoveFullScreenLock();
  CloseOpened(_normalBlockerRumtimeID, UINameConstant::NormalBlockUIMediator);
  // When the blocker is closed before its time, the timer would otherwise run this function once
  // more.
  StopDelayedClose();
}

void RestartForNetError(int64_t code, const std::string& content, const std::string& message) {
  RestartErrorPopupModule::RestartForNetError(code, content, message);
}

void RestartForDamagedFiles(int64_t code, const std::string& message) {
  RestartErrorPopupModule::RestartForDamagedFiles(code, message);
}

void RestartForDamagedFilesThreadUnsafe(int64_t code, const std::string& message) {
  // This has to come before the dialog, which sets the flag that is read here; after it, the files
  // would never be in doubt. The |= keeps a doubt from an earlier failure.
  AssetBundleSynchro::Instance().AreFilesInDoubt |= !IsRestartAsked();  // a lost connection explains it, too
  ReportRestart(code, {}, message);
  RestartGameConfirmUI(I18N("id_uppercase_damaged_files"), I18N("damaged_files_description"),
                       I18N("id_uppercase_reconnect"), Blame::Files);
}

void RestartForNetErrorThreadUnsafe(int64_t code, const std::string& content, const std::string& stackTrace,
                                    const std::string& message) {
  ReportRestart(code, stackTrace, message);
  RestartGameConfirmUI(I18N("id_uppercase_network_error"), ContentOrStandard(content),
                       I18N("id_uppercase_reconnect"), Blame::Others);
}

void RestartForNetErrorThreadUnsafeWithClearCache(int64_t code, const std::string& content,
                                                  const std::string& stackTrace, const std::string& message) {
  ReportRestart(code, stackTrace, message);
  RestartGameConfirmUIWithClearCache(I18N("id_uppercase_network_error"), ContentOrStandard(content),
                                     I18N("id_uppercase_reconnect"));
}

void RestartForOtherDevice() {
  RestartGameConfirmUI(I18N("id_uppercase_warning"), I18N("account_login_another_device_description"),
                       I18N("id_uppercase_reconnect"), Blame::Others);
}

bool IsRestartAsked() {
  return _isRestartAsked;
}

void RestartGameConfirmUI(const std::string& title, const std::string& content, const std::string& confirm,
                          Blame blame) {
  // This comes before the test for an open dialog, which the other function makes itself.
  if (blame == Blame::Files && !HasRestartHelped()) {
    RestartGameConfirmUIWithClearCache(title, content, confirm);
    return;
  }
  if (IsRestartAsked()) {
    return;
  }
  // Set before the dialog opens, so that a failure reported meanwhile doesn't open another.
  _isRestartAsked = true;
  GameFacade::Instance().SetGamePause(true);
  // The blame is captured by value, because the dialog closes long after this function has
  // returned.
  const auto restart = [blame] { RestartByDialog(blame); };
  Open<MessageBoxOneTopmostMediator>(
      {.Title = title, .Content = content, .ButtonText = confirm, .CloseCallback = restart});
}

void RestartGameConfirmUIWithClearCache(const std::string& title, const std::string& content,
                                        const std::string& confirm) {
  if (IsRestartAsked()) {
    return;
  }
  _isRestartAsked = true;
  GameFacade::Instance().SetGamePause(true);
  // The second button only deletes the folders; the restart comes from the close callback. That
  // one blames the files even after a network error, so a file failure soon after the restart
  // brings the two buttons again.
  Open<MessageBoxTwoTopmostMediator>(
      {.title = title,
       .content = content,
       .confirmText = confirm,
       .cancelText = I18N("id_uppercase_try_to_fix"),
       .cancelCallback = [] { std::ranges::for_each(FetchedFolders, &IOUtils::DeleteGameAssetDir); },
       // After the back key, too: the game is halted.
       .onPopupCloseCallback = [](bool) { RestartByDialog(Blame::Files); },
       .buttonState = MessageBoxButtonState::none});
}

void RestartGame() {
  if (IsRestarting()) {
    return;
  }
  _isRestartAsked = false;
  // HasRestartHelped reads _arrival, so it is asked before the reset. The flag stays true if the
  // last restart for files hasn't proved itself yet, even when this restart has another cause;
  // once it has helped, the record is wiped.
  _hasRestartedForFiles = !HasRestartHelped();
  _arrival.reset();
  GameFacade::Instance().ChangeStateAfterTick(ExitState);  // whoever asks is destroyed by it
}

void NoteStart() {
  _isRestartAsked = false;
}

void RestartUnlessArrived() {
  // _arrival is empty from a restart until NoteArrival, and a notice in that time restarts the
  // game. Later ones do nothing here.
  if (!_arrival) {
    RestartGame();
  }
}

void NoteArrival() {
  // The 60 seconds of HasRestartHelped count from here, and a further call starts them over.
  _arrival = TimeUtils::RealtimeSinceStartup();
}

}  // namespace Utils
