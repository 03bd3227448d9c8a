// ContactsChatModule: friends, blocked players, and the private chats with them.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/delegate.h"
#include "data/db/contact.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/chat/private/private_chat_history.h"
#include "game/features/chat/profanity_filter.h"
#include "game/features/chat/unsent_lines.h"

class ContactsChatModule : public BaseModule {
 public:
  using ModType = ChatMessageResponse::ModType;

  static constexpr int HISTORY_CACHE_SIZE = 100;  // messages of each conversation
  static constexpr float CHECK_ONLINE_CD = 5;     // seconds

  /// What the player has set for each conversation.
  class ChatSettings {
   public:
    explicit ChatSettings(const std::string& prefix = {})
        : _muteKey(prefix.empty() ? "mute_" : prefix + "_mute_"),
          _topKey(prefix.empty() ? "sticky_" : prefix + "_sticky_") {}

    bool IsMute(int64_t channel) const { return IsOn(_muteKey, channel); }
    void SetMute(int64_t channel, bool isMute) const { Set(_muteKey, channel, isMute); }
    bool IsStickyTop(int64_t channel) const { return IsOn(_topKey, channel); }
    void SetStickyTop(int64_t channel, bool isStickyTop) const { Set(_topKey, channel, isStickyTop); }

   private:
    static bool IsOn(const std::string& key, int64_t channel);
    static void Set(const std::string& key, int64_t channel, bool isOn);

    std::string _muteKey;
    std::string _topKey;
  };

  /// Every chat message, those of groups included. Listeners keep what they show.
  Signal<const ChatMessageResponse&> OnReceive;

  // What the local player may do with another one.
  bool CanChat(int64_t uid) const;
  bool IsBlocked(int64_t uid) const;  // by the other player
  bool CanAddContacts(int64_t uid) const;
  bool CanBlock(int64_t uid) const;
  bool CanCancelBlock(int64_t uid) const;
  bool IsInInviting(int64_t uid) const;
  /// Neither a friend nor blocked.
  bool IsTempContact(int64_t uid) const;
  /// Of kingdoms. The player may have moved to another one since the groups were told.
  bool IsSameChatGroup(int32_t groupTag) const;

  // Requests. The first three send nothing but tell the player when a limit is reached.
  /// Accepts the invitation of a player who has sent one.
  std::optional<SentRequest> SendAddContact(int64_t uid, const Lockable& lockable = {});
  std::optional<SentRequest> SendBlockContact(int64_t uid, const Lockable& lockable);
  std::optional<SentRequest> RequestContactAccept(int64_t uid, const Lockable& lockable);
  SentRequest SendDeleteContact(int64_t uid, const Lockable& lockable);
  SentRequest SendCancelBlockContact(int64_t uid, const Lockable& lockable = {});
  SentRequest RequestSetIgnoreNotification(int64_t uid, bool isMute, const Lockable& lockable);
  void LoadContacts();

  struct Count {
    int online = 0;
    int total = 0;
  };
  Count GetFriendCount() const;
  Count GetAllianceCount() const;
  int GetPendingsRealCount() const;
  int GetTotalContactsRedPoints() const;

  // Messages.
  /// False for a line that couldn't go out; a notice says why.
  bool SendPrivateMessage(int64_t channel, const std::string& text, ModType modType);
  void ProcessMessage(const ChatMessageResponse& message);
  /// The player whose channel it is, also if he has left the alliance or the view since; 0 for that of a group.
  int64_t PartnerOf(int64_t channel) const;
  /// Whether the channel belongs to a player, not to a group.
  bool IsPrivateChat(int64_t channel) const { return PartnerOf(channel) != 0; }
  /// Asks for the latest messages of all conversations, unless that is under way.
  void LoadAllP2PHistory();
  bool IsAllHistoryLoaded() const { return !_historyConfirmDict.empty(); }

  // Conversations.
  std::vector<ChatMessageResponse> GetAllLatestChatMessages(ModType modType) const;
  std::optional<PrivateChatHisotryCache::Messages> GetPrivateHistoryMessages(int64_t channel,
                                                                             ModType modType) const {
    return GetChatCache(modType).GetHistory(channel);
  }
  std::optional<ChatMessageResponse> GetLatestPrivateMessage(int64_t channel, ModType modType) const {
    return GetChatCache(modType).GetLatestMessage(channel);
  }
  int GetUnreadCount(int64_t channelId, ModType modType) const {
    return GetChatCache(modType).GetUnreadCount(channelId);
  }
  int GetTotalUnreadCount() const;
  int GetModUnreadCount() const;
  void UpdateLastReadTime(int64_t channel, ModType modType);
  void DeletePrivateChats(int64_t channel, ModType modType);
  const ChatSettings& GetChatSettings(ModType modType) const {
    return modType == ModType::Normal ? _chatSettings : _modChatSettings;
  }

  // Invitations.
  void SetPendingRead();
  int64_t GetLastPendingReadTime() const;
  /// Those since the player last looked.
  int GetPendingsTipsCount() const;

  void CheckContactsOnlineStatus();
  bool IsUserOnline(int64_t channelId) const { return _onlineStatusCache.contains(channelId); }

  void OnRegister() override;
  void OnRemove() override;

 private:
  using Contact = std::shared_ptr<ContactDatabaseCell>;

  const PrivateChatHisotryCache& GetChatCache(ModType modType) const;
  PrivateChatHisotryCache& GetChatCache(ModType modType) {
    return const_cast<PrivateChatHisotryCache&>(std::as_const(*this).GetChatCache(modType));
  }
  /// The player's own channel; 0 for somebody who was never seen.
  int64_t ChannelOf(int64_t uid) const;
  /// The status of the row for that player; 0 without one.
  int32_t StatusOf(int64_t uid) const;
  bool IsAtLimit(ContactStatus status, const char* limitKey, const char* notice) const;
  bool HasRoomForFriend() const;
  std::vector<int64_t> FriendChannels() const;
  /// Of moderator conversations with players who aren't friends.
  std::vector<int64_t> ModeratorChannels(bool withFriends) const;
  void SortByTime(std::vector<ChatMessageResponse>& messages, const ChatSettings& settings) const;

  /// The other player isn't waited for: the sender sees the line at once. `onEnd` hears whether it has arrived.
  void Transmit(const ChatHelper::ChatPacket& packet, Delegate<void(bool)> onEnd);
  void LoadConcactsP2PHistory();
  void LoadTempContactsP2PHistory();
  void LoadModP2PHistory();
  void GetPrivateRemoteHistory(int64_t channel);
  void BuildTempContactsInfo(const std::vector<int64_t>& uids);
  void AddTempContactsInfo(int64_t uid, int64_t chat_channel);
  void ClearSettings(int64_t uid, int64_t channel);
  void UpdateTempContactsInfo();
  void RaiseEntranceRedPoint() const;

  void Tick(float delta);
  void OnReceiveMessage(const Json& payload);
  void OnGetContactsCallback(const BaseServiceResponse& response);
  void Welcome(int64_t uid);
  void ContactsChanged();
  void OnContactDelete(const Contact& row);

  PrivateChatHisotryCache _modHistory{HISTORY_CACHE_SIZE, "mod_"};
  PrivateChatHisotryCache _privateHistory{HISTORY_CACHE_SIZE};
  std::map<int64_t, bool> _historyRequestDict;   // by channel: whether the answer has come
  std::set<int64_t> _historyConfirmDict;         // channels whose history was announced
  std::set<int64_t> _onlineStatusCache;          // channels of friends and allies
  std::set<int32_t> _groupsDict;                 // tags of the local player's chat groups
  std::map<int64_t, int64_t> _tempContactsDict;  // channel by player
  std::map<int64_t, int64_t> _knownChannels;     // player by channel; rows of players come and go
  float _checkOnlineTimer = CHECK_ONLINE_CD;
  bool _onlineStatusDirty = false;
  bool _hasNewLines = false;
  ChatSettings _chatSettings;
  ChatSettings _modChatSettings{"mod"};
  UnsentLines _unsent{this, UnsentLines::Chats::OfPlayers,
                      std::bind_front(&ContactsChatModule::Transmit, this)};
};
