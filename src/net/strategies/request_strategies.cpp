// Giving up, and everything else handed on to the answer processing.
#include "net/strategies/request_strategies.h"

#include <stdexcept>

#include "framework/service/database_manager.h"
#include "framework/service/http_requestor.h"
#include "framework/service/response_processor.h"
#include "game/ui/restart_dialogs.h"
#include "net/errors/service_response_code.h"

// With no send so far the request goes out unremarked. From the first repetition on, at 1 to 5
// tries, the player sees the weak network block. At 6 the block is closed before the restart
// dialog opens, and no retry follows.
IRequestStrategy::TimeOut GameRequestStrategy::GetRequestTimeOut(const HttpRequestor& requestor) {
  const int tries = requestor.AlreadyTryTimes();
  if (tries >= MAX_RETRY_TIMES) {
    Utils::CloseNetworkBlock();
    Utils::RestartForNetError(_code, {}, _message);
    return {.needRetry = false, .timeOut = MAX_TIME_OUT, .reusePrevious = false};
  }
  if (tries >= 1) {
    Utils::ShowWeakNetworkBlock();
  }
  return {.needRetry = true, .timeOut = MAX_TIME_OUT, .reusePrevious = true};
}

// A LOCKED answer returns true and leaves the block as it is. Any other answer takes the block
// away, unless a long wait is on, which OnWaitChanged alone then ends.
bool GameRequestStrategy::IsLockTimeout(const ProtocolPtr& protocol, int64_t responseCode) {
  if (ResponseProcessor::GetServiceResponseCode(protocol, responseCode) == ServiceResponseCode::LOCKED) {
    return true;
  }
  if (!_isWaitLong) {
    Utils::CloseNetworkBlock();
  }
  return false;
}

bool GameRequestStrategy::FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode) {
  return ResponseProcessor::FixServiceToken(protocol, responseCode);
}

ProtocolPtr GameRequestStrategy::ParseProtocol(const std::shared_ptr<HttpResponseData>& response) {
  return ResponseProcessor::ParseProtocol(response);
}

void GameRequestStrategy::FixRequestToken(HttpRequestData& request) {
  ResponseProcessor::FixRequestToken(request);
}

void GameRequestStrategy::SendRumStatistics(const RumStatistics& statistics) {
  ResponseProcessor::SendRumStatistics(statistics);
}

// The flag is static, so a long wait reported to one strategy also keeps the answers of the other
// game strategies from closing the block.
void GameRequestStrategy::OnWaitChanged(bool isLong) {
  _isWaitLong = isLong;
  if (isLong) {
    Utils::ShowWeakNetworkBlock();
  } else {
    Utils::CloseNetworkBlock();
  }
}

void GameRequestStrategy::ProcessResponse(const std::shared_ptr<BaseServiceParameter>& parameter,
                                          const ProtocolPtr& protocol, int64_t responseCode,
                                          const RequestCompletion& callback, const std::any& userData) {
  ResponseProcessor::ProcessHttpResponse(parameter, protocol, responseCode, callback, userData);
}

/// The rows of a piece of land are many. Those who live there come a frame earlier, or the map would halt.
ProtocolPtr LoaderStrategy::ParseProtocol(const std::shared_ptr<HttpResponseData>& response) {
  const auto protocol = ResponseProcessor::ParseProtocol(response);
  Json* data = protocol ? protocol->answer.Find("data") : nullptr;
  Json* rows = data ? data->Find(DatabaseManager::DATA_SET) : nullptr;
  // Only an answer with kingdom_map rows and an empty DATA_DEL_ALL is split. Everything else stays
  // in one piece.
  if (!rows || !rows->Has("kingdom_map") || !(*data)[DatabaseManager::DATA_DEL_ALL].IsEmpty())
    return protocol;
  Json inhabitants = Json::Object();
  for (const char* table : {"alliance", "user_info", "user_info_ext", "city"}) {
    // Moving takes the rows but leaves the key, so the table is removed as well. Each of the four
    // is then in one part only and isn't applied twice. Since rows points into the protocol's
    // answer, this shortens the answer that is returned.
    if (Json* found = rows->Find(table)) inhabitants.Set(table, std::move(*found));
    rows->Remove(table);
  }
  // The beginning has the same shape as the data it came from, tables under DATA_SET, and is set
  // only if at least one of the four tables was found.
  if (!inhabitants.IsEmpty()) {
    protocol->beginning = Json::Object({{DatabaseManager::DATA_SET, std::move(inhabitants)}});
  }
  return protocol;
}

// The limits are virtual, so the numbers of a CustomAssetStrategy apply here too: with the default
// of 10, tries 0 to 9 allow another send. Giving up restarts the game only while it is loading and
// can't go on without the asset. Otherwise just this request ends, and no dialog appears.
IRequestStrategy::TimeOut AssetStrategy::GetRequestTimeOut(const HttpRequestor& requestor) {
  const bool needRetry = requestor.AlreadyTryTimes() < MAX_RETRY_TIMES();
  if (!needRetry && InLoading && !CanGoOnWithout) {
    Utils::CloseNetworkBlock();
    Utils::RestartForNetError(10000, {}, "ERROR_ASSET_FAILED");
  }
  return {.needRetry = needRetry, .timeOut = MAX_TIME_OUT(), .reusePrevious = true};
}

// The response is wrapped without being read, with an empty answer beside it. No response gives a
// null protocol.
ProtocolPtr AssetStrategy::ParseProtocol(const std::shared_ptr<HttpResponseData>& response) {
  return response ? std::make_shared<const Protocol>(Protocol{{}, response}) : nullptr;
}

void AssetStrategy::SendRumStatistics(const RumStatistics& statistics) {
  ResponseProcessor::SendRumStatistics(statistics);
}

// An asset is never applied as game data, so reaching this is a mistake in the calling code and is
// made loud.
void AssetStrategy::ProcessResponse(const std::shared_ptr<BaseServiceParameter>&, const ProtocolPtr&, int64_t,
                                    const RequestCompletion&, const std::any&) {
  throw std::logic_error("AssetStrategy.ProcessResponse");
}
