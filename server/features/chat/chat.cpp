// Chat messages as they travel, and what the neighbours have to say.
#include "server/features/chat/chat.h"

#include "server/db/kingdom_lookup.h"
#include "server/db/neighbour.h"
#include "server/db/user_info.h"
#include "server/features/neighbours/neighbours.h"
#include "server/world/transaction.h"

namespace server {
namespace {

void Say(Call& call, int64_t channel, bool isGroup, const std::string& text) {
  const auto& speaker = call.Get<db::UserInfo>(call.uid);
  const Json payload = Json::Object({{"uid", std::to_string(speaker.uid)},
                                     {"source_channel", std::to_string(speaker.chat_channel)},
                                     {"target_channel", std::to_string(channel)},
                                     {"timestamp", std::to_string(call.Now() * 1000)},
                                     {"kid", std::to_string(speaker.kid)},
                                     {"name", speaker.name},
                                     {"full_name", speaker.name},
                                     {"portrait", speaker.portrait},
                                     {"custom_portrait", speaker.icon},
                                     {"language", speaker.language},
                                     {"mod_type", 0},
                                     {"is_system", false},
                                     {"text", text}});
  const Json command = Json::Object({{"cmd", "chat_message"}, {"payload", payload}});
  call.Store().Say(
      {speaker.chat_channel, channel, isGroup, Json::Object({{"cmds", Json::Array({command})}}).Write()});
}

/// The kingdom's chat is not empty when the first player opens it.
void GreetKingdom(Call& call) {
  for (const int64_t uid : Neighbours(call)) {
    if (const auto& user = call.Get<db::UserInfo>(uid); !user.signature.empty()) {
      Call neighbour = call.As(uid);
      SayInGroup(neighbour, call.Get<db::KingdomLookup>(user.kid).chat_channel, user.signature);
    }
  }
}

const OnNewWorld greetKingdom(&GreetKingdom);

}  // namespace

void SayInGroup(Call& call, int64_t channel, const std::string& text) {
  Say(call, channel, true, text);
}

void SayToPlayer(Call& call, int64_t uid, const std::string& text) {
  Say(call, call.Get<db::UserInfo>(uid).chat_channel, false, text);
}

void AnswerPrivateChat(Call& call, int64_t writer) {
  if (!AreNeighboursStill(call)) {
    SayToPlayer(call, writer, call.Get<db::Neighbour>(call.uid).answer);
  }
}

}  // namespace server
