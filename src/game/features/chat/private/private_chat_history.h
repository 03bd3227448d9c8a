// The private conversations of the local player: their latest messages, and how far each was read or deleted.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/features/chat/chat_message.h"

class PrivateChatHisotryCache {
 public:
  using Messages = std::vector<ChatMessageResponse>;

  /// Conversations of another kind with the same players have marks of their own: `kind` tells them apart.
  explicit PrivateChatHisotryCache(int cacheSize, std::string kind = {})
      : _cacheSize(cacheSize), _kind(std::move(kind)) {}

  /// False for a message that was deleted, or is there already.
  bool Add(const ChatMessageResponse& message);
  /// The conversation with that channel, the oldest first; none when there never was a message.
  std::optional<Messages> GetHistory(int64_t targetChannel) const;
  std::optional<ChatMessageResponse> GetLatestMessage(int64_t channel) const;
  int GetUnreadCount(int64_t channelId) const;
  void UpdateLatestReadTime(int64_t channel);
  /// Hides what is there now, for good.
  void UpdateDeleteTime(int64_t channel);
  bool IsMessageMarkDelete(const ChatMessageResponse& message) const;
  void Clear() { _history.clear(); }

  /// The same for both sides of a conversation.
  static std::string MakeUnionKey(int64_t src, int64_t dst);

 private:
  /// Tells which messages of that conversation the player has deleted.
  std::function<bool(const ChatMessageResponse&)> DeletedIn(int64_t channel) const;
  // Preferences of the device.
  std::string MakeDeleteTimeKey(int64_t channel) const;
  std::string MakeLatesetReadTimeKey(int64_t channel) const;

  std::unordered_map<std::string, Messages> _history;
  int _cacheSize;
  std::string _kind;
};

namespace ContactsChatHelper {

/// The local player's own channel; 0 before the login.
int64_t OwnChannel();
// The other side of a private message.
int64_t TryGetOthersChannel(const ChatMessageResponse& message);
int64_t TryGetOthersUid(const ChatMessageResponse& message);

}  // namespace ContactsChatHelper
