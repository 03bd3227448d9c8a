// Opens each of these windows once, and ends in the state that restarts the game.
#include "game/ui/restart_dialogs.h"

#include "framework/assets/io_utils.h"
#include "framework/core/game_facade.h"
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

constexpr const char* ExitState = "ExitState";  // belongs to the shell, the floor above
constexpr const char* ConfigFolder = "GameAssets/Config";
constexpr const char* RestartLevel = "RESTART_ERROR";

int _weakNetworkRuntimeId = 0;
int _syncNetworkRuntimeId = 0;
int _normalBlockerRumtimeID = 0;
engine::RoutineId _delayCloseBlocker = 0;

void OpenOnce(int& runtimeId, const char* name) {
  if (!UIManager::Instance().IsOpened(name)) {
    runtimeId = UIManager::Instance().Open(name);
  }
}

void CloseOpened(int& runtimeId, const char* name) {
  if (UIManager::Instance().IsOpened(name)) {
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
  StopDelayedClose();
  _delayCloseBlocker = ExecuteInSecs(timeout, &CloseBlocker);
}

void CloseBlocker() {
  UILocker::RemoveFullScreenLock();
  CloseOpened(_normalBlockerRumtimeID, UINameConstant::NormalBlockUIMediator);
  StopDelayedClose();
}

void RestartForNetError(int64_t code, const std::string& content, const std::string& message) {
  RestartErrorPopupModule::RestartForNetError(code, content, message);
}

void RestartForNetErrorThreadUnsafe(int64_t code, const std::string& content, const std::string& stackTrace,
                                    const std::string& message) {
  ReportRestart(code, stackTrace, message);
  RestartGameConfirmUI(I18N("id_uppercase_network_error"), ContentOrStandard(content),
                       I18N("id_uppercase_reconnect"));
}

void RestartForNetErrorThreadUnsafeWithClearCache(int64_t code, const std::string& content,
                                                  const std::string& stackTrace, const std::string& message) {
  ReportRestart(code, stackTrace, message);
  RestartGameConfirmUIWithClearCache(I18N("id_uppercase_network_error"), ContentOrStandard(content),
                                     I18N("id_uppercase_reconnect"));
}

void RestartGameConfirmUI(const std::string& title, const std::string& content, const std::string& confirm) {
  if (UIManager::Instance().IsOpened(UINameConstant::MessageBoxOneTopmostMediator)) {
    return;
  }
  GameFacade::Instance().SetGamePause(true);
  Open<MessageBoxOneTopmostMediator>({.Title = title,
                                      .Content = content,
                                      .ButtonText = confirm,
                                      .CloseCallback = &RestartGame,
                                      .ConfirmCallback = &RestartGame});
}

void RestartGameConfirmUIWithClearCache(const std::string& title, const std::string& content,
                                        const std::string& confirm) {
  // A full storage ends in both dialogs, and each would restart the game.
  if (UIManager::Instance().IsOpened(UINameConstant::MessageBoxOneTopmostMediator) ||
      UIManager::Instance().IsOpened(UINameConstant::MessageBoxTwoTopmostMediator)) {
    return;
  }
  GameFacade::Instance().SetGamePause(true);
  Open<MessageBoxTwoTopmostMediator>(
      {.title = title,
       .content = content,
       .confirmText = confirm,
       .cancelText = I18N("id_uppercase_try_to_fix"),
       .cancelCallback = [] { IOUtils::DeleteGameAssetDir(ConfigFolder); },
       .onPopupCloseCallback = [](bool) { RestartGame(); },  // also after the back key: the game is halted
       .buttonState = MessageBoxButtonState::none});
}

void RestartGame() {
  GameFacade::Instance().ChangeStateAfterTick(ExitState);  // whoever asks is destroyed by it
}

}  // namespace Utils
