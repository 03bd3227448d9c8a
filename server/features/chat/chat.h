// What the server says in chats. What players say passes through the real-time gate, or the filter.
#pragma once

#include <optional>
#include <string>

#include "server/rules/call.h"

namespace server {

/// The call's player writes into a kingdom's or an alliance's chat_channel.
void SayInGroup(Call& call, int64_t channel, const std::string& text);
void SayToPlayer(Call& call, int64_t uid, const std::string& text);
/// What the player's client has written, as others get it: who writes it, and whether as a moderator, is the
/// server's to say. None if it is no line, too long, or for nobody.
std::optional<Json> SignedLine(Call& call, int64_t channel, bool isGroup, const Json& message);
/// How a line travels.
std::string EnvelopeOf(const Json& line);
void SendLine(Call& call, int64_t channel, bool isGroup, const Json& line);

/// Tells a group, the call's player included, of something that he has done. The client's ChatMessageResponse
/// knows the commands and what each has in `param`.
void PostNotice(Call& call, int64_t channel, const std::string& command, const Json& param);
/// The same for the player's alliance, if he is in one.
void TellAlliance(Call& call, const std::string& command, const Json& param);

/// The call's player is a neighbour to whom somebody has written.
void AnswerPrivateChat(Call& call, int64_t writer, const Json& message);

/// Whether a moderator has silenced the call's player.
bool IsSilenced(Call& call);
/// Whether he has blocked the other player, or is blocked by him.
bool IsBlockBetween(Call& call, int64_t other);
/// Whether he has blocked the other player.
bool HasBlocked(Call& call, int64_t other);

/// Whether a channel is the chat of the player's kingdom or alliance.
bool IsOwnChat(Call& call, int64_t channel);
/// The same, or one by which the server pushes to them.
bool IsInGroup(Call& call, int64_t channel);

/// Whether clients send their lines to the filter service, and not to the gate.
bool IsChatFilterOn(Call& call);

}  // namespace server
