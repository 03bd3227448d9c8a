// NLPModule: translates what other players write, through the publisher's translation service.
//
// The channel configuration names the service: "translator": {"url": .., "secret": ..}.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "base/delegate.h"
#include "framework/core/module_manager.h"

class NLPModule : public BaseModule {
 public:
  /// With success: the translated text, and the language that the service found it to be in (empty when it
  /// doesn't say).
  using OnResult = Delegate<void(bool success, const std::string& text, const std::string& language)>;

  /// Calls back once, on the main thread. An empty source language leaves it to the service.
  void TranslateAsyc(int64_t uid, const std::string& sourceMsg, const std::string& targetLanguage,
                     const std::string& sourceLanguage, OnResult onResult);

  void OnRegister() override {}
  void OnRemove() override {}
};

/// The manifest may name another service than the channel configuration.
namespace NLPUtils {
inline std::string postUrl;
inline std::string endpointHost;  // as it is signed; the address's own when empty
}  // namespace NLPUtils

namespace NLPTrans {

using Parameters = std::map<std::string, std::string>;

/// The parameters as the service wants them, and as they are signed.
std::string CanonicalQuery(const Parameters& parameters);
/// The signature of a query that is posted to that address.
std::string Sign(const std::string& url, const std::string& query, const std::string& key);

}  // namespace NLPTrans
