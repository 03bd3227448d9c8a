// What the filter service is asked to look at. It passes on what it finds proper.
#pragma once

#include <cstdint>
#include <string>

#include "base/delegate.h"
#include "game/features/chat/chat_message.h"

struct ProfanityChatParams {
  std::string token;  // of the session
  int32_t mtype = 0;  // as the real-time service numbers it
  Json msg;           // the envelope that would have gone to that service
  std::string channel_id;
};

/// A line for a group.
class ProfanityChatParameter {
 public:
  explicit ProfanityChatParameter(const ChatHelper::ChatPacket& packet);

  ProfanityChatParams param;
  bool needPush = false;  // also to the members' phones

  std::string Encode() const;
};

struct ProfanityP2PChatParams : ProfanityChatParams {
  std::string to_uid;  // whom to notify; empty for nobody
};

/// A line for one player.
class ProfanityP2PChatParameter {
 public:
  explicit ProfanityP2PChatParameter(const ChatHelper::ChatPacket& packet);

  ProfanityP2PChatParams param;

  std::string Encode() const;
};

/// Sends an encoded parameter. `onEnd` hears whether it has arrived, not whether it was found proper.
void PostToProfanityFilter(const std::string& body, Delegate<void(bool)> onEnd);
