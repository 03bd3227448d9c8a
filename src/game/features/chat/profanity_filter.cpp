// The requests to the filter service.
#include "game/features/chat/profanity_filter.h"

#include "framework/core/coroutine_manager.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/platform/web_utils.h"

namespace {

namespace ProfanityChatConstants {
constexpr const char* SEND_BROADCAST_MSG = "send_broadcast_msg";
}
namespace ProfanityP2PChatConstants {
constexpr const char* SEND_MSG = "send_msg";
}

// The token is read when the parameter is built, not when it is encoded or posted. A parameter
// that is kept for a while still carries the token of its construction.
ProfanityChatParams ParamsFor(const ChatHelper::ChatPacket& packet) {
  constexpr int32_t ChatType = 100;
  return {.token = ServiceManager::Instance().Token,
          .mtype = ChatType,
          .msg = packet.Envelope(),
          .channel_id = packet.payload.target_channel};
}

Json ToJson(const ProfanityChatParams& params) {
  return Json::Object({{"token", params.token},
                       {"mtype", params.mtype},
                       {"msg", params.msg},
                       {"channel_id", params.channel_id}});
}

// Both kinds of line share this outer shape; `method` alone tells the service which of them
// `params` describes.
std::string FilterBody(const Json& params, const char* method) {
  return Json::Object({{"params", params}, {"method", method}}).WritePretty();
}

}  // namespace

ProfanityChatParameter::ProfanityChatParameter(const ChatHelper::ChatPacket& packet)
    : param(ParamsFor(packet)) {}

std::string ProfanityChatParameter::Encode() const {
  constexpr int AsPush = 120;
  Json params = ToJson(param);
  // Without a push the key is left out altogether, rather than sent as 0.
  if (needPush) {
    params.Set("push_mtype", AsPush);
  }
  return FilterBody(params, ProfanityChatConstants::SEND_BROADCAST_MSG);
}

// `to_uid` starts empty, as the packet isn't asked for it. The caller fills it in before Encode.
ProfanityP2PChatParameter::ProfanityP2PChatParameter(const ChatHelper::ChatPacket& packet)
    : param{ParamsFor(packet), {}} {}

std::string ProfanityP2PChatParameter::Encode() const {
  Json params = ToJson(param);
  // Unlike `push_mtype`, this key is present in either case: an empty uid goes out as a default
  // Json value, not as an empty string.
  params.Set("to_uid", param.to_uid.empty() ? Json() : Json(param.to_uid));
  return FilterBody(params, ProfanityP2PChatConstants::SEND_MSG);
}

// The request runs as a routine, so the outcome comes through `onEnd` and not from this call.
void PostToProfanityFilter(const std::string& body, Delegate<void(bool)> onEnd) {
  constexpr int TimeOut = 10;  // seconds
  CoroutineManager::Start(WebUtils::SendPost(ModuleRefer::PlayerModule().ProfanityURL, body,
                                             WebUtils::HTTP_JSON_HEADER(), ServerTime::Now(), TimeOut,
                                             std::move(onEnd)));
}
