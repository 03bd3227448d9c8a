// Timing of the real-time connection's attempts.
#include "net/strategies/lyr_connect_strategy.h"

#include "framework/core/n_logger.h"
#include "framework/service/response_processor.h"

// Starts a new series: the count returns to zero, an attempt under way no longer holds up the
// next, and the short first delay applies.
void LyrConnectStrategy::Reset() {
  std::lock_guard lock(_locker);
  _retrying = false;
  _totalTimes = 0;
  _delayTime = FIRST_TIME_DELAY;
}

// Asked repeatedly with the seconds passed. Connect is returned once for each attempt, then HoldOn
// until OnError or Reset clears the flag. After the sixth attempt has failed the answer is Break,
// without a further delay.
ILyrConnectStrategy::ConnectOperation LyrConnectStrategy::GetConnectOperation(float dt) {
  std::lock_guard lock(_locker);
  if (_retrying) {
    return ConnectOperation::HoldOn;
  }
  if (_totalTimes >= MAX_TRY_TIMES) {
    return ConnectOperation::Break;
  }
  _delayTime -= dt;
  // The delay must fall below zero: from 1 s in steps of 0.5 the third call connects, not the
  // second.
  if (_delayTime >= 0) {
    return ConnectOperation::HoldOn;
  }
  ++_totalTimes;
  _retrying = true;
  _delayTime = DELAY_DURATION;
  NLogger::TraceChannel("LyrConnectStrategy", "[LyrConnectStrategy]GetConnectOperation: RetryTimes = {0}",
                        _totalTimes);
  return ConnectOperation::Connect;
}

// The 5 s were set when the attempt began, but count down only from here, as GetConnectOperation
// leaves them alone during an attempt.
void LyrConnectStrategy::OnError() {
  std::lock_guard lock(_locker);
  NLogger::TraceChannel("LyrConnectStrategy", "[LyrConnectStrategy]OnError");
  _retrying = false;
}

void LyrConnectStrategy::ProcessResponse(const std::string& received) {
  ResponseProcessor::ProcessLyrResponse(received);
}

// The chosen commands are wrapped in a new "cmds" object, so other commands and the remaining keys
// of the text are dropped. Without a chat message nothing is passed on.
void LyrConnectStrategy::ProcessChat(const std::string& received) {
  Json messages = Json::Array();
  const Json text = Json::Parse(received);
  for (const Json& command : text["cmds"].Items()) {
    if (command["cmd"].AsText() == "chat_message") {
      messages.Add(command);
    }
  }
  if (!messages.IsEmpty()) {
    ResponseProcessor::ProcessLyrResponse(Json::Object({{"cmds", std::move(messages)}}).Write());
  }
}
