// What the server says in chats. What players say passes through the real-time gate alone.
#pragma once

#include <string>

#include "server/rules/call.h"

namespace server {

/// The call's player writes into a kingdom's or an alliance's chat_channel.
void SayInGroup(Call& call, int64_t channel, const std::string& text);
void SayToPlayer(Call& call, int64_t uid, const std::string& text);

/// The call's player is a neighbour to whom somebody has written.
void AnswerPrivateChat(Call& call, int64_t writer);

}  // namespace server
