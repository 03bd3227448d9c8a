// ChatModule: the chats of the kingdom and of the alliance.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/chat/chat_history_cache.h"
#include "game/features/chat/unsent_lines.h"

enum class ChatChannel { Unknown = 0, Kingdom = 1, Alliance = 2 };

/// A player whom the server has silenced for a while; times in seconds since 1970.
struct UserBlockInfo {
  int64_t uid = 0;
  int64_t start_time = 0;
  int64_t end_time = 0;
};

class ChatModule : public BaseModule {
 public:
  using ModType = ChatMessageResponse::ModType;

  static constexpr size_t HISTORY_CACHE_SIZE = 50;
  static constexpr float MAX_LINE_CD = 10;  // seconds in which so many lines may be sent

  /// Every message that arrives or is sent, private ones included. Listeners keep those of the channel they
  /// show.
  Signal<const ChatMessageResponse&> OnReceive;
  Signal<> OnChannelChanged;
  /// The line that the player has begun in a conversation and not sent. His device keeps it.
  static std::string Draft(int64_t conversation);
  static void KeepDraft(int64_t conversation, const std::string& line);

  int64_t KingdomChannel() const;   // 0 before the player's kingdom is known
  int64_t AllianceChannel() const;  // 0 without an alliance
  int64_t CurrentChannelId() const;
  /// The alliance's at first, when there is one.
  ChatChannel CurrentChannel();
  void SetCurrentChannel(ChatChannel channel);

  std::vector<ChatMessageResponse> GetChannelHistory(ChatChannel channel) const;
  /// Without what the player doesn't want to see.
  std::vector<ChatMessageResponse> GetShownHistory(ChatChannel channel) const;
  /// False for lines of players whom he has blocked, or reported a short time ago.
  bool IsShown(const ChatMessageResponse& message) const;
  void ClearHistory(ChatChannel channel);
  /// Asks for the latest messages of a group; they arrive like new ones.
  void GetRemoteHistory(int64_t channel, Delegate<void(bool)> callback);

  /// Sends a line, unless the player is muted, repeats himself or writes too much: a notice says so, and
  /// false comes back.
  bool SendMessage(int64_t channel, const std::string& text, ModType modType);
  /// Tells first what reported players have to expect.
  void AskForChatReport(int64_t uid, const std::string& msg);
  void SendChatReport(int64_t uid, const std::string& msg, Lockable lockable);
  void LoadBlockedUsers();
  /// Whether its sender was silenced when he wrote it.
  bool IsMessageBlocked(const ChatMessageResponse& message) const;
  void ProcessMessage(const ChatMessageResponse& message);

  void OnRegister() override;
  void OnRemove() override;
  void Release() override;

 private:
  bool MaySend(const std::string& text) const;
  /// Also shows the line. `onEnd` hears whether it has arrived.
  void Transmit(const ChatHelper::ChatPacket& packet, Delegate<void(bool)> onEnd);
  void InitCurrentChannel();
  void ChangeChannel(ChatChannel channel);

  void OnLeaveAlliance();
  void OnReceiveMessage(const Json& payload);
  void OnGetBlockUsersCallback(const BaseServiceResponse& response);

  ChatHistoryCache _kingdomHistory{HISTORY_CACHE_SIZE};
  ChatHistoryCache _allianceHistory{HISTORY_CACHE_SIZE};
  ChatChannel _currentChannel = ChatChannel::Unknown;
  std::string _lastDuplicatedLine;
  float _duplicatedLineCD = 0;  // seconds until the same line may be sent again
  std::vector<std::string> _lines;
  int32_t _maxLineCount = 0;
  std::shared_ptr<CoroutineTask> _duplicateWait;
  std::shared_ptr<CoroutineTask> _windowWait;
  std::map<int64_t, UserBlockInfo> _blockUsers;
  UnsentLines _unsent{this, UnsentLines::Chats::OfGroups, std::bind_front(&ChatModule::Transmit, this)};
};
