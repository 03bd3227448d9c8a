// The answer road and the push road.
#include "framework/service/response_processor.h"

#include <optional>

#include "base/parse_number.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/task_manager.h"
#include "framework/service/database_manager.h"
#include "framework/service/encryptor.h"
#include "framework/service/http_api.h"
#include "framework/service/publisher_agent.h"
#include "framework/service/service_manager.h"

namespace Brimwork {
namespace {

constexpr int64_t Succeeded = 1;
constexpr int64_t TokenRenewed = 8;

/// A number that may stand as a text; nothing for fractions and other texts.
std::optional<int64_t> ReadInteger(const Json& value) {
  if (value.IsInteger()) {
    return value.AsLong();
  }
  return ReadNumber<int64_t>(value.Text());
}

// Sets the server clock only when "time" can be read as an integer. Otherwise the clock stays as
// it is and the caller gets 0, which it hands on as the time of the data.
int64_t ApplyTime(const Json& answer) {
  const auto time = ReadInteger(answer["time"]);
  if (time) {
    ServerTime::Instance().SetServerTime(*time);
  }
  return time.value_or(0);
}

/// Hands each command to the listeners of its name. One without a payload gets an empty response.
void DispatchCommands(const Json& commands, const std::shared_ptr<BaseServiceParameter>& parameter) {
  // Entries that are no objects are skipped. `parameter` is the request that was answered, or null
  // for a push.
  for (const Json& command : commands.Items()) {
    if (command.IsObject()) {
      const ServiceResponse response(parameter, command["payload"]);
      ServiceManager::Instance().DispatchCallback(command["cmd"].AsText(), true, response);
    }
  }
}

void ReportUnreadable(const std::string& text) {
  // The text is captured by copy, because the task runs later and on another thread, when the
  // caller's string may be gone.
  TaskManager::Instance().QueueOnMainThread(
      [text] { NLogger::Error("parse server response error:{0}", text); });
}

}  // namespace

std::shared_ptr<Protocol> ResponseProcessor::ParseProtocol(
    const std::shared_ptr<HttpResponseData>& response) {
  if (!response) {
    ReportUnreadable({});
    return nullptr;
  }
  // The header's presence alone decides; its value isn't read. Both spellings are looked up one by
  // one.
  const bool isEncrypted =
      response->headers.contains("server-version") || response->headers.contains("Server-Version");
  const std::string text = Encryptor::Decode(response->responseContent, isEncrypted);
  auto protocol = std::make_shared<Protocol>();
  std::string problem;
  protocol->answer = Json::Parse(text, &problem);
  // Stops broken text as well as valid JSON of another kind, such as a list, so that later steps
  // can look up members by name.
  if (!protocol->answer.IsObject()) {
    NLogger::WarnChannel("DataUtils", "Parse {0} fail, reason: {1}", text, problem);
    return nullptr;
  }
  return protocol;
}

// Takes the time from the whole answer, so the early data carries the same time as the data that
// ProcessHttpResponse applies later. That method sets the clock again from the same field.
void ResponseProcessor::ProcessBeginning(const Protocol& protocol) {
  DatabaseManager::Instance().ReceiveData(protocol.beginning, ApplyTime(protocol.answer));
}

void ResponseProcessor::ProcessHttpResponse(const std::shared_ptr<BaseServiceParameter>& parameter,
                                            const ProtocolPtr& protocol, int64_t responseCode,
                                            const RequestCompletion& callback, const std::any& userData) {
  // A response of its own for every answer: a listener may bring the next answer about, as the tutorial does.
  ServiceResponse response(parameter);
  bool result = false;
  // Without a protocol, or with another status, nothing is applied, yet the callback below still
  // runs, with a false result and a response that has only its parameter and user data.
  if (protocol && responseCode == HttpStatusOk) {
    const Json& answer = protocol->answer;
    // Both 1 and "1" count as success; a missing or unreadable "ok" doesn't. The result doesn't
    // guard the steps below: a refusal can bring data and commands too.
    result = ReadInteger(answer["ok"]) == Succeeded;
    const int64_t time = ApplyTime(answer);
    if (const auto uid = ReadInteger(answer["uid"])) {
      RaiseEvent(UIDSetEvent(*uid));
    }
    // Data goes to the database before the commands are dispatched, so a listener is called only
    // after the data of the same answer has been handed over.
    if (answer.Has("data")) {
      DatabaseManager::Instance().ReceiveData(answer["data"], time);
    }
    response.payload = answer["payload"];
    DispatchCommands(answer["cmds"], parameter);
    response.errorCode = ReadInteger(answer["code"]).value_or(0);
  }
  response.SetUserData(userData);
  callback(result, response, protocol);
}

void ResponseProcessor::ProcessLyrResponse(const std::string& jsonString) {
  std::string problem;
  const Json push = Json::Parse(jsonString, &problem);
  if (!push.IsObject()) {
    NLogger::WarnChannel("DataUtils", "Parse {0} fail, reason: {1}", jsonString, problem);
    return;
  }
  // Comes before the version check, so a push that is dropped for its version still sets the
  // clock.
  const int64_t time = ApplyTime(push);
  // A push with "ver" 1.3.0 is dropped by a 1.2.0 client and applied by 1.3.0 and later ones. One
  // without "ver" is for everybody.
  if (push.Has("ver") &&
      AppVersion::Parse(AppInfoManager::Instance().AppVersion) < AppVersion::Parse(push["ver"].AsText())) {
    return;
  }
  if (push.Has("data")) {
    DatabaseManager::Instance().ReceiveData(push["data"], time);
  }
  DispatchCommands(push["cmds"], nullptr);
}

int ResponseProcessor::GetServiceResponseCode(const ProtocolPtr& protocol, int64_t responseCode) {
  return responseCode == HttpStatusOk && protocol
             ? static_cast<int>(ReadInteger(protocol->answer["ok"]).value_or(0))
             : 0;
}

// A code other than 0 is possible only with a protocol, so `protocol` needs no check of its own
// after the comparison.
bool ResponseProcessor::FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode) {
  if (GetServiceResponseCode(protocol, responseCode) != TokenRenewed) {
    return false;
  }
  ServiceManager::Instance().Token = protocol->answer["msg"].AsText();
  return true;
}

// Decodes the body, replaces "token" inside "param" and encodes the whole again, since the encoded
// text can't be changed in place. A body without a "param" object stays untouched.
void ResponseProcessor::FixRequestToken(HttpRequestData& request) {
  Json root = Json::Parse(Encryptor::Decode(request.requestContent, ServiceParameter::Encrypt));
  if (Json* param = root.Find("param"); param != nullptr && param->IsObject()) {
    param->Set("token", ServiceManager::Instance().Token);
    request.requestContent = Encryptor::Encode(root.WritePretty());
  }
}

void ResponseProcessor::SendRumStatistics(const RumStatistics& statistics) {
  if (IPublisherAgent::Current) {
    IPublisherAgent::Current->TraceServiceMonitoring(statistics);
  }
}

}  // namespace Brimwork
