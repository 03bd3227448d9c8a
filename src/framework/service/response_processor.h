// Turns what the game servers send, as answers or as pushes, into effects on the client.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/event_manager.h"
#include "framework/service/request_strategy.h"

namespace Brimwork {

/// An answer named the user.
class UIDSetEvent : public IEvent {
 public:
  static constexpr const char* Name = "UIDSetEvent";
  explicit UIDSetEvent(int64_t user) : uid(user) {}
  std::string GetEventType() const override { return Name; }

  int64_t uid;
};

class ResponseProcessor {
 public:
  /// Decodes an answer; empty when there is none or it is no JSON object. May run on the background worker.
  static std::shared_ptr<Protocol> ParseProtocol(const std::shared_ptr<HttpResponseData>& response);

  /// Applies the part of an answer that comes a frame before the rest.
  static void ProcessBeginning(const Protocol& protocol);
  /// Applies an answer and tells its end: time, user, data and pushes first, the request's own callback last.
  /// A missing answer ends the request as failed.
  static void ProcessHttpResponse(const std::shared_ptr<BaseServiceParameter>& parameter,
                                  const ProtocolPtr& protocol, int64_t responseCode,
                                  const RequestCompletion& callback, const std::any& userData);

  /// Applies a push, unless it is meant for newer clients.
  static void ProcessLyrResponse(const std::string& jsonString);

  /// The "ok" of an answer; 0 when it has none.
  static int GetServiceResponseCode(const ProtocolPtr& protocol, int64_t responseCode);
  /// Takes the new session token that an answer may bring, and says whether it did.
  static bool FixServiceToken(const ProtocolPtr& protocol, int64_t responseCode);
  /// Writes the current session token into a request that is already encoded.
  static void FixRequestToken(HttpRequestData& request);
  static void SendRumStatistics(const RumStatistics& statistics);
};

}  // namespace Brimwork
