// One branch for each kind of server error.
#include "net/errors/service_logic_exception_handler.h"

#include <charconv>

#include "data/config/game_configs.h"
#include "engine/system/application.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/account/parameters.h"
#include "game/ui/message_boxes.h"
#include "game/ui/restart_dialogs.h"
#include "net/errors/service_response_code.h"
#include "util/localization/i18n.h"
#include "util/localization/localization.h"
#include "util/ui/brim_gui_utils.h"

namespace {

constexpr int64_t JoinTimeCode = 4000010;  // its text names a game constant
constexpr int64_t LoggedInElsewhere = 1150;

std::string KeyOf(int64_t code) {
  return Format("exception_{0}", code);
}

// The whole text must be one decimal number: "120" gives 120, while "", "12x", " 12" and anything
// beyond 64 bits give 0. Callers therefore can't tell a bad text from a real zero.
int64_t ReadNumber(const std::string& text) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

}  // namespace

// Unpacks the answer and passes it to the singleton. Without a protocol, or when the answer is no
// JSON object, there is nothing to judge: the result is false and the latest failure stays as it
// was.
bool ServiceLogicExceptionHandler::ProcessServiceException(const ProtocolPtr& protocol) {
  if (!protocol || !protocol->answer.IsObject()) {
    return false;
  }
  const Json& answer = protocol->answer;
  return Instance().HandleException({.ok = answer["ok"].AsInt(),
                                     .code = answer["code"].AsLong(),
                                     .msg = answer["msg"].AsText(),
                                     .reason = answer["reason"].AsInt(),
                                     .end_time = answer["end_time"].AsLong(),
                                     .isQuiet = protocol->isQuiet});
}

// The code and message are stored before the switch because the handlers without parameters read
// them from the members, and OpenUrl does so even later, when the button is pressed. An "ok"
// without a case, such as SUCCESS or LOCKED, is stored too but counts as not dealt with.
bool ServiceLogicExceptionHandler::HandleException(const ExpectionData& expection) {
  errorCode = expection.code;
  msg = expection.msg;
  switch (expection.ok) {
    case ServiceResponseCode::ERROR:
      // The result is false with or without a box, since HandleNormalException returns false on
      // each path: the request's listeners still hear of the refusal. Quiet requests skip the box
      // only.
      return !expection.isQuiet && HandleNormalException();
    case ServiceResponseCode::MAINTENANCE:
      return HandleServerMaintenance(expection.msg);
    case ServiceResponseCode::RESTART_GAME:
      return HandleRestartException();
    case ServiceResponseCode::BE_BANNED:
      return HandleUserBanded(expection);
    case ServiceResponseCode::GAME_CONFIG_UPDATE:
      return HandleGameConfigUpdate();
    case ServiceResponseCode::CLIENT_NEED_UPGRADE:
      return HandleClientNeedUpdate();
    default:
      return false;
  }
}

bool ServiceLogicExceptionHandler::HandleNormalException() {
  // The last decimal digit decides: 1231 % 10 is 1 and shows nothing, 4000010 % 10 is 0 and goes
  // on to the box.
  if (errorCode % EXCEPTION_0_MAX_COUNT == EXCEPTION_0_WITHOUT_POPUP) {
    return false;
  }
  std::string content = msg;
  if (errorCode == JoinTimeCode) {
    const int32_t minutes =
        ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::ALLIANCE_ROB_JOIN_TIME_MIN, 0);
    // Placeholder 0 gets the minutes, placeholder 1 the hours rounded up: 60 minutes give (60 +
    // 59) / 60 = 1, 61 give 2.
    content = Utils::I18N(KeyOf(errorCode), "0", minutes, "1", (minutes + 59) / 60);
  } else if (errorCode > 0) {
    // A positive code takes its text from the localization. With zero or a negative code the
    // server's own message stays in the box.
    content = Localization::Instance().Get(KeyOf(errorCode));
  }
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_oops"),
                               .Content = content,
                               .ButtonText = Utils::I18N("id_uppercase_ok")});
  return false;
}

// The message of a maintenance answer is the time of its end, in seconds on the clock of
// ServerTime. With 150 seconds left the player reads 2 minutes. With 59 left the division gives 0
// and the overdue text is shown, as it is when the message is no number, because ReadNumber then
// gives 0.
bool ServiceLogicExceptionHandler::HandleServerMaintenance(const std::string& end) {
  const int64_t minutes = (ReadNumber(end) - ServerTime::Now()) / 60;
  const std::string colored = BrimGUIUtils::GetColoredText(engine::Color(0, 1, 0), std::to_string(minutes));
  Utils::RestartGameConfirmUI(Utils::I18N("id_uppercase_notice"),
                              minutes > 0 ? Utils::I18N("server_maintenance_time_description", "0", colored)
                                          : Utils::I18N("server_maintenance_overdue_description"),
                              Utils::I18N("id_uppercase_confirm"), Utils::Blame::Others);
  return true;
}

bool ServiceLogicExceptionHandler::HandleRestartException() {
  // Here the whole code is compared, not its last digit: only code 1 restarts without asking, and
  // 11 goes on to the dialogs below.
  if (errorCode == EXCEPTION_0_WITHOUT_POPUP) {
    Utils::RestartGame();
    return true;
  }
  if (errorCode == LoggedInElsewhere) {
    Utils::RestartForOtherDevice();
    return true;
  }
  // A code that isn't positive has no key to look up. That case, and a lookup that yields an empty
  // text, end in the general dialog, so the player never gets an empty one.
  const std::string content = errorCode > 0 ? Localization::Instance().Get(KeyOf(errorCode)) : std::string();
  if (content.empty()) {
    return HandleGameConfigUpdate();  // the same dialog
  }
  Utils::RestartGameConfirmUI(Utils::I18N("id_uppercase_oops"), content, Utils::I18N("id_uppercase_ok"),
                              Utils::Blame::Others);
  return true;
}

/// Every request is refused now, and one notice says it all.
bool ServiceLogicExceptionHandler::HandleUserBanded(const ExpectionData& expection) {
  // While the notice is open, further refusals leave it alone, so it keeps the reason and end time
  // of the answer that opened it.
  if (!UIManager::Instance().IsOpened(UINameConstant::AbnormalLoginMediator)) {
    Open<AbnormalLoginMediator>(
        {.reason = expection.reason, .end_time = expection.end_time, .msg = expection.msg});
  }
  return true;
}

// Also the fallback of HandleRestartException. Unlike the other restart dialogs here it puts the
// blame on the files.
bool ServiceLogicExceptionHandler::HandleGameConfigUpdate() {
  Utils::RestartGameConfirmUI(Utils::I18N("id_uppercase_oops"), Utils::I18N("data_error_description"),
                              Utils::I18N("id_uppercase_ok"), Utils::Blame::Files);
  return true;
}

/// Only the button leads to the store: the box is also closed when the game ends or starts anew. Every request
/// is refused now, and one box says it all.
bool ServiceLogicExceptionHandler::HandleClientNeedUpdate() {
  // The id is kept rather than a pointer, so a closed box is simply no longer found, and the next
  // refusal opens a new one. The initial 0 works the same way before the first box.
  if (UIManager::Instance().GetUIMediator(_updateNotice) == nullptr) {
    _updateNotice = Open<MessageBoxOneTopmostMediator>(
        {.Title = Utils::I18N("id_uppercase_notice"),
         .Content = Utils::I18N("update_no_choice_description"),
         .ButtonText = Utils::I18N("id_uppercase_update"),
         .CloseCallback = &Utils::RestartUnlessArrived,
         .ConfirmCallback = To<&ServiceLogicExceptionHandler::OpenUrl>(this)});
  }
  return true;
}

void ServiceLogicExceptionHandler::OpenUrl() {
  engine::Application::OpenUrl(msg);  // web addresses only, whatever the server sends
}
