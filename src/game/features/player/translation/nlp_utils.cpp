/*
 * Sends a text to the translation service as a signed form POST and hands the outcome to a
 * callback. TranslateAsyc gathers the parameters, PrepareRequest turns them into a query with its
 * signature, and SendRequest waits in a coroutine until the exchange is done or the time is up.
 * OnRequestDone then sorts the answer into success or failure.
 */
#include "game/features/player/translation/nlp_utils.h"

#include <array>
#include <cstdio>
#include <ctime>

#include "base/json.h"
#include "engine/time.h"
#include "engine/web/web_client.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/server_time.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_utils.h"

namespace {

// UTC in ISO 8601 form, such as 2024-05-01T08:09:07Z. These 20 characters and the terminator fit
// into the 32 of the buffer.
std::string ServerTimeText() {
  const std::time_t now = ServerTime::Now();
  std::tm parts{};
  gmtime_r(&now, &parts);
  std::array<char, 32> text{};
  std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%SZ", &parts);
  return text.data();
}

bool IsIn(std::string_view characters, char c) {
  return characters.find(c) != std::string_view::npos;
}

std::string HostOf(const std::string& url) {
  const size_t scheme = url.find("://");
  const size_t host = scheme == std::string::npos ? 0 : scheme + 3;
  return url.substr(host, url.find_first_of(":/", host) - host);
}

/// The service as the channel names it.
const Json& Service() {
  return PLSDK::GetInstance().getLocalChannelConfigJObj()["translator"];
}

}  // namespace

namespace NLPTrans {

void NLPUtils::TranslateAsyc(const std::string& source, const std::string& targetLanguage,
                             const std::string& sourceLanguage, const std::string& uid, OnResult onResult) {
  const std::string url = postUrl.empty() ? Service()["url"].AsText() : postUrl;
  // Here the callback runs before TranslateAsyc returns, so a caller must be ready for its result
  // by the time it calls.
  if (url.empty()) {
    onResult(false, source, "");
    return;
  }
  Parameters parameters{{"target", targetLanguage},
                        {"q", source},
                        {"timeStamp", ServerTimeText()},
                        {"appId", GAME_ID},
                        {"userId", uid}};
  if (!sourceLanguage.empty()) {
    parameters["source"] = sourceLanguage;
  }
  CoroutineManager::Start(
      SendRequest(PrepareRequest(parameters, endpointUri, url), source, std::move(onResult)));
}

NLPParam NLPUtils::PrepareRequest(const Parameters& parameters, const std::string& uri,
                                  const std::string& url) {
  std::string query;
  // The map yields its names in sorted order (appId, q, source, target, timeStamp, userId), so the
  // signed text doesn't depend on the order of insertion.
  for (const auto& [name, value] : parameters) {
    query += (query.empty() ? "" : "&") + UrlEncode(name, false) + '=' + UrlEncode(value, false);
  }
  const std::string host = endpointHost.empty() ? HostOf(url) : endpointHost;
  const std::string key = SECRET_KEY.empty() ? Service()["secret"].AsText() : SECRET_KEY;
  // Signs method, host, path and query, one to a line. The same query string is sent as the body;
  // if either were changed alone, the signature would no longer fit.
  const std::string signature =
      SignAndBase64Encode("POST\n" + host + '\n' + UrlEncode(uri, true) + '\n' + query, key);
  return {.url = url,
          .configHeaders = {{"Content-Type", "application/x-www-form-urlencoded"},
                            {"Accept-Encoding", "gzip"},
                            {"Authorization", signature}},
          .requestContent = query};
}

std::string NLPUtils::UrlEncode(std::string_view data, bool path) {
  std::string encoded;
  for (const char c : data) {
    if (IsIn(ValidUrlCharacters, c) || (path && IsIn(ValidPathCharacters, c))) {
      encoded += c;
    } else {
      std::array<char, 4> code{};
      // Without the cast, a byte above 127 could be negative and print as eight digits. In UTF-8,
      // "é" becomes %C3%A9.
      std::snprintf(code.data(), code.size(), "%%%02X", static_cast<unsigned char>(c));
      encoded += code.data();
    }
  }
  return encoded;
}

std::string NLPUtils::SignAndBase64Encode(const std::string& data, const std::string& key) {
  return PLUtils::HmacSum(key, data);
}

// Request, source and callback are taken by value because the coroutine lives on after
// TranslateAsyc has returned.
engine::Routine NLPUtils::SendRequest(NLPParam request, std::string source, OnResult onResult) {
  watch = engine::Time::Now();
  const auto exchange = engine::WebClient::Instance().Send(
      {.url = request.url, .isPost = true, .body = request.requestContent, .headers = request.configHeaders});
  engine::Wait answer = engine::Until([this, exchange] {
    return exchange->IsDone() || (engine::Time::Now() - watch) * 1000 >= timeOutMilliseconds;
  });
  co_await std::move(answer);
  OnRequestDone(*exchange, onResult, source);
  exchange->Cancel();
}

void NLPUtils::OnRequestDone(const engine::WebExchange& request, const OnResult& onResult,
                             const std::string& source) {
  if (!request.IsDone()) {
    onResult(false, source, "");
    return;
  }
  const Json answer = Json::Parse(request.Response().body);
  const Json& translation = answer["translation"];
  const Json* error = answer.Find("errorCode");
  // An answer without an errorCode fails with an empty text, while the other failures give the
  // source back.
  if (error == nullptr) {
    onResult(false, "", "");
  } else if (error->AsLong(-1) != 0 || !translation["targetText"].IsText()) {
    onResult(false, source, "");
  } else {
    onResult(true, translation["targetText"].AsText(), translation["source"].AsText());
  }
}

}  // namespace NLPTrans
