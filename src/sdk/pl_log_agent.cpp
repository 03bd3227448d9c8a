// Signed uploads of analytics lines.
#include "sdk/pl_log_agent.h"

#include "engine/log.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"

void PLBaseLogAgent::upload(const std::string& logTag, int32_t logNumber, const std::string& logMessage) {
  const std::string time = std::to_string(PLUtils::getTimeStampNow());
  const std::string tag = LogAppId + "." + logTag;
  const std::string signature = PLUtils::Md5Sum(tag + ":" + time + ":" + LogSecret);
  const PLHttpRequestData request{.url = LogServerUrl + "?tag=" + tag + "&num=" + std::to_string(logNumber) +
                                         "&timestamp=" + time + "&signature=" + signature,
                                  .headersDict = {{"Content-Type", "application/json"}},
                                  .requestContent = logMessage};
  PLSDK::GetInstance().getHttpAPI().Send(request, [](bool success, const PLHttpResponseData& response) {
    engine::Log(engine::LogKind::Message, success
                                              ? "[LogAgent]: log upload result = " + response.responseContent
                                              : "[LogAgent]: log upload result error.");
  });
}

void CustomLogAgent::logTrace(const std::string& logTag, int32_t logNumber, const std::string& logMessage) {
  engine::Log(engine::LogKind::Message, "[CustomLogAgent]: logTrace");
  upload(logTag, logNumber, logMessage);
}
