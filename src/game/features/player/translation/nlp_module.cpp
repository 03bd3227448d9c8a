// Requests to the translation service.
#include "game/features/player/translation/nlp_module.h"

#include <array>
#include <cstdio>
#include <ctime>

#include "engine/web/web_client.h"
#include "framework/core/server_time.h"
#include "game/base/module_catalogue.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"

REGISTER_MODULE(NLPModule);

namespace {

constexpr const char* GameId = "3000";
constexpr int TimeOut = 5;  // seconds

/// Letters, digits and "-_.~" stay, and "/" in paths.
std::string UrlEncode(std::string_view data, bool isPath = false) {
  std::string encoded;
  for (const char c : data) {
    const bool stays = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                       c == '-' || c == '_' || c == '.' || c == '~' || (isPath && c == '/');
    if (stays) {
      encoded += c;
    } else {
      std::array<char, 4> code{};
      std::snprintf(code.data(), code.size(), "%%%02X", static_cast<unsigned char>(c));
      encoded += code.data();
    }
  }
  return encoded;
}

std::string ServerTimeText() {
  const std::time_t now = ServerTime::Instance().ServerTimestampInSeconds();
  std::tm parts{};
  gmtime_r(&now, &parts);
  std::array<char, 32> text{};
  std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%SZ", &parts);
  return text.data();
}

void Answer(const engine::WebResponse& response, const std::string& source,
            const NLPModule::OnResult& onResult) {
  const Json answer = Json::Parse(response.body);
  const Json& translation = answer["translation"];
  const Json* error = answer.Find("errorCode");
  if (error == nullptr) {
    onResult(false, response.status == 0 ? source : "", "");
  } else if (error->AsLong(-1) != 0 || !translation["targetText"].IsText()) {
    onResult(false, source, "");
  } else {
    onResult(true, translation["targetText"].AsText(), translation["source"].AsText());
  }
}

}  // namespace

std::string NLPTrans::CanonicalQuery(const Parameters& parameters) {
  std::string query;
  for (const auto& [name, value] : parameters) {
    query += (query.empty() ? "" : "&") + UrlEncode(name) + '=' + UrlEncode(value);
  }
  return query;
}

std::string NLPTrans::Sign(const std::string& url, const std::string& query, const std::string& key) {
  const size_t scheme = url.find("://");
  const size_t host = scheme == std::string::npos ? 0 : scheme + 3;
  const size_t path = std::min(url.find('/', host), url.size());
  const std::string name = NLPUtils::endpointHost.empty()
                               ? url.substr(host, std::min(url.find(':', host), path) - host)
                               : NLPUtils::endpointHost;
  return PLUtils::HmacSum(key, "POST\n" + name + '\n' + UrlEncode(url.substr(path), true) + '\n' + query);
}

void NLPModule::TranslateAsyc(int64_t uid, const std::string& sourceMsg, const std::string& targetLanguage,
                              const std::string& sourceLanguage, OnResult onResult) {
  const Json& service = PLSDK::GetInstance().getLocalChannelConfigJObj()["translator"];
  const std::string url = NLPUtils::postUrl.empty() ? service["url"].AsText() : NLPUtils::postUrl;
  if (url.empty()) {
    onResult(false, sourceMsg, "");
    return;
  }
  NLPTrans::Parameters parameters{{"target", targetLanguage},
                                  {"q", sourceMsg},
                                  {"timeStamp", ServerTimeText()},
                                  {"appId", GameId},
                                  {"userId", std::to_string(uid)}};
  if (!sourceLanguage.empty()) {
    parameters["source"] = sourceLanguage;
  }
  const std::string query = NLPTrans::CanonicalQuery(parameters);
  engine::WebClient::Instance().Send(
      {.url = url,
       .isPost = true,
       .body = query,
       .headers = {{"Content-Type", "application/x-www-form-urlencoded"},
                   {"Accept-Encoding", "gzip"},
                   {"Authorization", NLPTrans::Sign(url, query, service["secret"].AsText())}},
       .timeoutSeconds = TimeOut},
      [sourceMsg, onResult = std::move(onResult)](const engine::WebResponse& response) {
        Answer(response, sourceMsg, onResult);
      });
}
