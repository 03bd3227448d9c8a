// NLPUtils: asks the translation service to translate a text, and signs what it asks.
//
// The manifest or the channel configuration names the service: "translator": {"url": .., "secret": ..}.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/delegate.h"
#include "engine/scene/routine.h"
#include "framework/core/singleton.h"

namespace engine {
class WebExchange;
}

namespace NLPTrans {

/// One request, ready to be sent.
struct NLPParam {
  std::string url;
  std::vector<std::pair<std::string, std::string>> configHeaders;
  std::string requestContent;
};

class NLPUtils : public Singleton<NLPUtils> {
 public:
  using Parameters = std::map<std::string, std::string>;
  /// With success: the translated text, and the language that the service found it to be in (empty when it
  /// doesn't say).
  using OnResult = Delegate<void(bool success, const std::string& text, const std::string& language)>;

  static constexpr const char* GAME_ID = "3000";
  static constexpr const char* endpointUri = "/api/v2/translate";
  static constexpr int timeOutMilliseconds = 30'000;
  static constexpr std::string_view ValidUrlCharacters =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";
  static constexpr std::string_view ValidPathCharacters = "/:'()!*[]";

  static inline std::string postUrl;       // the channel's when empty
  static inline std::string endpointHost;  // as it is signed; the address's own when empty
  static inline std::string SECRET_KEY;    // the channel's when empty

  /// Calls back once, on the main thread. An empty source language leaves it to the service.
  void TranslateAsyc(const std::string& source, const std::string& targetLanguage,
                     const std::string& sourceLanguage, const std::string& uid, OnResult onResult);

  static NLPParam PrepareRequest(const Parameters& parameters, const std::string& uri,
                                 const std::string& url);
  /// Whatever isn't valid there becomes % and two hexadecimal digits, byte by byte.
  static std::string UrlEncode(std::string_view data, bool path);
  static std::string SignAndBase64Encode(const std::string& data, const std::string& key);

 private:
  engine::Routine SendRequest(NLPParam request, std::string source, OnResult onResult);
  static void OnRequestDone(const engine::WebExchange& request, const OnResult& onResult,
                            const std::string& source);

  float watch = 0;  // when the latest request was sent: all that run wait until its time is up
};

}  // namespace NLPTrans
