// Relations with other players and the private chats.
#include "game/features/chat/contacts/contacts_chat_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/db/alliance_roster.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "framework/core/time_utils.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/base/red_point_events.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/messages.h"
#include "net/requests/contact.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/i18n.h"

// Keeps the player's relations and private chats. Lines from the server and the player's own both
// pass through ProcessMessage, which stores private ones in the normal or the moderator history
// and tells listeners. Changes in the contact database refresh _tempContactsDict, the chats with
// people who are neither friends nor blocked, and then the red points. A history is asked for once
// per channel: _historyRequestDict holds what was asked and whether it came, _historyConfirmDict
// what was announced. Tick raises the events for loaded histories, new lines and online changes,
// so callbacks often only set a flag.
REGISTER_MODULE(ContactsChatModule, Wake::BeforeFirstData);

namespace {

constexpr const char* PendingReadKey = "pending_read";

ServiceManager& Service() {
  return ServiceManager::Instance();
}
/// The members of the player's alliance, himself included.
std::vector<std::shared_ptr<AllianceRosterDatabaseCell>> Allies() {
  return DBRefer::AllianceRosterDatabase().GetAllAllianceMembers(ModuleRefer::PlayerModule().AllianceID());
}

ContactDatabase& ContactRows() {
  return DBRefer::ContactDatabase();
}
int64_t Self() {
  return ModuleRefer::PlayerModule().Uid();
}

bool IsFriendStatus(int32_t status) {
  return status == static_cast<int32_t>(ContactStatus::FRIEND);
}

}  // namespace

// The setting is stored under the key followed by the channel number, so channel 42 has its own
// entry for each key. A stored value other than 1 counts as off.
bool ContactsChatModule::ChatSettings::IsOn(const std::string& key, int64_t channel) {
  return PlayerPrefsEx::GetIntByUid(key + std::to_string(channel)) == 1;
}

void ContactsChatModule::ChatSettings::Set(const std::string& key, int64_t channel, bool isOn) {
  PlayerPrefsEx::SetIntByUid(key + std::to_string(channel), isOn ? 1 : 0);
}

void ContactsChatModule::OnRegister() {
  Listen().EveryFrame(&ContactsChatModule::Tick);
  Listen().Push(PushConstant::CHAT_MESSAGE, &ContactsChatModule::OnReceiveMessage);
  Listen().Success<ContactAddParameter>([] { Toast("toast_chat_group_application_sent"); });
  Listen().Success<ContactGetContactParameter>(&ContactsChatModule::OnGetContactsCallback);
  Listen().On(ContactRows().OnBatchChanged, &ContactsChatModule::ContactsChanged);
  Listen().On(ContactRows().OnDelete, &ContactsChatModule::OnContactDelete);
  Listen().On(DBRefer::UserInfoDatabase().OnAdd, [this](const std::shared_ptr<UserInfoDatabaseCell>& player) {
    // Remembers the pair by channel, so that ChannelOf and PartnerOf still have an answer when the
    // database no longer gives the player's row.
    _knownChannels[player->chat_channel] = player->uid;
  });
  // The first question to a moderator comes before the server's word of who asks.
  Listen().On(DBRefer::ModeratorContactDatabase().OnBatchChanged, &ContactsChatModule::RaiseEntranceRedPoint);
  _unsent.GoOn();
}

void ContactsChatModule::OnRemove() {
  // An empty request dict also lets the next LoadAllP2PHistory start, which otherwise waits for a
  // load under way.
  _historyRequestDict.clear();
  _historyConfirmDict.clear();
  _modHistory.Clear();
  _privateHistory.Clear();
  _unsent.Stop();
}

// Relations.

int64_t ContactsChatModule::ChannelOf(int64_t uid) const {
  if (const auto player = DBRefer::UserInfoDatabase().FindCell(uid)) {
    return player->chat_channel;
  }
  // The map is keyed by channel, so finding a uid means going through its values. The result 0
  // means that no channel is known, and callers must test for it before they send or load.
  const auto known = std::ranges::find(_knownChannels, uid, &std::pair<const int64_t, int64_t>::second);
  return known == _knownChannels.end() ? 0 : known->first;
}

// Gives 0 for a player without a contact row.
int32_t ContactsChatModule::StatusOf(int64_t uid) const {
  const auto contact = ContactRows().GetContact(uid);
  return contact ? contact->status : 0;
}

// A block in either direction ends the chat, and nobody chats with himself.
bool ContactsChatModule::CanChat(int64_t uid) const {
  const int32_t status = StatusOf(uid);
  return uid != Self() && status != static_cast<int32_t>(ContactStatus::BLOCK) &&
         status != static_cast<int32_t>(ContactStatus::BE_BLOCKED);
}

// True if the other player has blocked this one. The opposite direction, a block that this player
// set, is what CanCancelBlock tells.
bool ContactsChatModule::IsBlocked(int64_t uid) const {
  return uid != Self() && StatusOf(uid) == static_cast<int32_t>(ContactStatus::BE_BLOCKED);
}

// A player who has blocked this one still passes here; SendAddContact then answers with a toast
// instead of a request.
bool ContactsChatModule::CanAddContacts(int64_t uid) const {
  const int32_t status = StatusOf(uid);
  return uid != Self() && status != static_cast<int32_t>(ContactStatus::BLOCK) && !IsFriendStatus(status);
}

bool ContactsChatModule::CanBlock(int64_t uid) const {
  return uid != Self() && StatusOf(uid) != static_cast<int32_t>(ContactStatus::BLOCK);
}

bool ContactsChatModule::CanCancelBlock(int64_t uid) const {
  return uid != Self() && StatusOf(uid) == static_cast<int32_t>(ContactStatus::BLOCK);
}

bool ContactsChatModule::IsInInviting(int64_t uid) const {
  return StatusOf(uid) == static_cast<int32_t>(ContactStatus::INVITE);
}

// Strangers and open invitations in either direction count as temporary; friends and blocked
// players do not. This decides who may stand in _tempContactsDict.
bool ContactsChatModule::IsTempContact(int64_t uid) const {
  const auto contact = ContactRows().GetContact(uid);
  return !contact || contact->status == static_cast<int32_t>(ContactStatus::INVITE) ||
         contact->status == static_cast<int32_t>(ContactStatus::BE_INVITE);
}

bool ContactsChatModule::IsSameChatGroup(int32_t groupTag) const {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  // Either a group from the server's last contact answer or the player's own tag will do. The
  // player's row may not be there yet, hence the null check.
  return _groupsDict.contains(groupTag) || (self && self->pl_tag == groupTag);
}

// Requests.

bool ContactsChatModule::IsAtLimit(ContactStatus status, const char* limitKey, const char* notice) const {
  const int limit = ConfigRefer::GameConfigsConfig().GetIntValue(limitKey, 0);
  // With a limit of 50, 49 rows leave room and 50 do not; a limit of 0 leaves no room at all.
  // Reaching the limit also shows the toast, so ask only when a request is about to go out.
  if (static_cast<int>(ContactRows().GetContactList({status}).size()) < limit) {
    return false;
  }
  Toast(notice, "0", limit);
  return true;
}

bool ContactsChatModule::HasRoomForFriend() const {
  return !IsAtLimit(ContactStatus::FRIEND, GameConfigNameConstant::CONTACT_MAX_FRIEND,
                    "toast_chat_contact_limit");
}

// The order matters: a block by the other side is reported first, then a waiting invitation is
// accepted, and only then is a new one sent. An empty result means that no request went out and
// the player has been told why.
std::optional<SentRequest> ContactsChatModule::SendAddContact(int64_t uid, const Lockable& lockable) {
  if (IsBlocked(uid)) {
    Toast("contacts_blocked_by_others");
    return std::nullopt;
  }
  if (StatusOf(uid) == static_cast<int32_t>(ContactStatus::BE_INVITE)) {
    // The other player has asked already, so this accepts instead of asking back. The room for
    // friends is checked there, which is why it is not checked before.
    return RequestContactAccept(uid, lockable);
  }
  return HasRoomForFriend() ? std::optional(SendRequest(ContactAddParameter(uid), lockable)) : std::nullopt;
}

std::optional<SentRequest> ContactsChatModule::SendBlockContact(int64_t uid, const Lockable& lockable) {
  const bool isFull = IsAtLimit(ContactStatus::BLOCK, GameConfigNameConstant::CONTACT_MAX_BLOCK,
                                "toast_chat_blacklist_limit");
  return isFull ? std::nullopt : std::optional(SendRequest(ContactBlockParameter(uid), lockable));
}

SentRequest ContactsChatModule::SendDeleteContact(int64_t uid, const Lockable& lockable) {
  return SendRequest(ContactRemoveParameter(uid), lockable);
}

SentRequest ContactsChatModule::SendCancelBlockContact(int64_t uid, const Lockable& lockable) {
  return SendRequest(ContactUnBlockParameter(uid), lockable);
}

std::optional<SentRequest> ContactsChatModule::RequestContactAccept(int64_t uid, const Lockable& lockable) {
  if (!HasRoomForFriend()) {
    return std::nullopt;
  }
  const SentRequest request = SendRequest(ContactAcceptParameter(uid), lockable);
  // Greets the new friend only after the server has agreed. Welcome sends nothing if his channel
  // is not known.
  request.Then(this, [this, uid] { Welcome(uid); });
  return request;
}

SentRequest ContactsChatModule::RequestSetIgnoreNotification(int64_t uid, bool isMute,
                                                             const Lockable& lockable) {
  return SendRequest(ContactSetIgnoreNotifacitonParameter(uid, isMute), lockable);
}

void ContactsChatModule::LoadContacts() {
  // The answer is not awaited here; it reaches OnGetContactsCallback through the listener set in
  // OnRegister.
  SendRequest(ContactGetContactParameter());
}

void ContactsChatModule::Welcome(int64_t uid) {
  if (const int64_t channel = ChannelOf(uid)) {
    SendPrivateMessage(channel, Utils::I18N("chat_contacts_new_contact_welcome"), ModType::Normal);
  }
}

void ContactsChatModule::OnGetContactsCallback(const BaseServiceResponse& response) {
  if (!response.payload.IsObject()) {
    return;
  }
  // An answer without tags keeps the groups known so far, while an empty list of tags clears them.
  if (const Json* tags = response.payload.Find("group_tags")) {
    _groupsDict.clear();
    for (const Json& tag : tags->Items()) {
      _groupsDict.insert(tag.AsInt());
    }
  }
  // Likewise, only an array replaces the temporary contacts: an empty one removes them all, a
  // missing one leaves them.
  if (const Json& uids = response.payload["last_contact_list"]; uids.IsArray()) {
    std::vector<int64_t> contacts;
    for (const Json& uid : uids.Items()) {
      contacts.push_back(uid.AsLong());
    }
    BuildTempContactsInfo(contacts);
  }
  RaiseEvent(EventConstant::CONTACTS_UPDATE);
}

void ContactsChatModule::ContactsChanged() {
  // Must come before the red points. GetTotalUnreadCount adds up friends and temporary contacts,
  // so a new friend still in the dict would count twice: 5 unread lines would show as 10.
  UpdateTempContactsInfo();
  RaiseEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_PENDINGS, GetPendingsTipsCount()));
  RaiseEntranceRedPoint();
}

/// Lines of a blocked player are dropped, and the start loads no chat with one who has blocked the player:
/// once the block is over, their chat is loaded.
void ContactsChatModule::OnContactDelete(const Contact& row) {
  if (const int64_t channel = ChannelOf(row->contact_uid)) {
    AddTempContactsInfo(row->contact_uid, channel);
    if (row->status == static_cast<int32_t>(ContactStatus::BLOCK) ||
        row->status == static_cast<int32_t>(ContactStatus::BE_BLOCKED)) {
      // Both entries have to go. While the first stands, GetPrivateRemoteHistory returns without
      // asking; while the second stands, Tick does not announce that the history has come.
      _historyRequestDict.erase(channel);
      _historyConfirmDict.erase(channel);
      GetPrivateRemoteHistory(channel);
    }
  }
}

/// The settings of a chat are closed to strangers, so nothing that was set there may stay. Some have become
/// strangers while the player was away.
void ContactsChatModule::ClearSettings(int64_t uid, int64_t channel) {
  _chatSettings.SetStickyTop(channel, false);
  // The mute is known to the server too, so a request goes out, but only if one was set; otherwise
  // every stranger would cost a request.
  if (_chatSettings.IsMute(channel)) {
    _chatSettings.SetMute(channel, false);
    SendQuietly(ContactSetIgnoreNotifacitonParameter(uid, false));
  }
}

void ContactsChatModule::RaiseEntranceRedPoint() const {
  RaiseEvent(RedPointEvent(HudRedPointId::ID_CONTACTS_ENTRANCE, GetTotalContactsRedPoints()));
}

// Counts.

std::vector<int64_t> ContactsChatModule::FriendChannels() const {
  std::vector<int64_t> channels;
  for (const Contact& contact : ContactRows().GetContactList({ContactStatus::FRIEND})) {
    // Friends without a known channel are left out, so this list can be shorter than the list of
    // friends.
    if (const int64_t channel = ChannelOf(contact->contact_uid)) {
      channels.push_back(channel);
    }
  }
  return channels;
}

std::vector<int64_t> ContactsChatModule::ModeratorChannels(bool withFriends) const {
  std::vector<int64_t> channels;
  for (const auto& row : DBRefer::ModeratorContactDatabase().Rows()) {
    const int64_t channel = ChannelOf(row->contact_uid);
    // Takes only rows that belong to this player and whose partner has a known channel. Without
    // withFriends, moderators who are also friends are skipped.
    if (row->uid == Self() && channel != 0 && (withFriends || !IsFriendStatus(StatusOf(row->contact_uid)))) {
      channels.push_back(channel);
    }
  }
  return channels;
}

ContactsChatModule::Count ContactsChatModule::GetFriendCount() const {
  const std::vector<int64_t> channels = FriendChannels();
  const auto online =
      std::count_if(channels.begin(), channels.end(), [this](int64_t c) { return IsUserOnline(c); });
  // Taken from the contact list and not from the channels: with 10 friends, 8 known channels and 3
  // of them online, the result is 3 of 10.
  const size_t total = ContactRows().GetContactList({ContactStatus::FRIEND}).size();
  return {static_cast<int>(online), static_cast<int>(total)};
}

ContactsChatModule::Count ContactsChatModule::GetAllianceCount() const {
  const auto members = Allies();
  const auto online = std::count_if(members.begin(), members.end(), [this](const auto& member) {
    // A member without a known channel is looked up as 0, a channel that CheckContactsOnlineStatus
    // does not ask about.
    return IsUserOnline(ChannelOf(member->uid));
  });
  return {static_cast<int>(online), static_cast<int>(members.size())};
}

int ContactsChatModule::GetPendingsRealCount() const {
  return static_cast<int>(ContactRows().GetContactList({ContactStatus::BE_INVITE}).size());
}

// Counts only invitations changed after the player last looked. If he looked at 1000, invitations
// of 900 and 1200 give 1, while GetPendingsRealCount gives 2.
int ContactsChatModule::GetPendingsTipsCount() const {
  const int64_t seen = GetLastPendingReadTime();
  const auto invitations = ContactRows().GetContactList({ContactStatus::BE_INVITE});
  return static_cast<int>(std::count_if(invitations.begin(), invitations.end(),
                                        [seen](const Contact& contact) { return contact->mtime > seen; }));
}

void ContactsChatModule::SetPendingRead() {
  // Uses the server's clock, since the time is compared with the mtime of contact rows. It raises
  // no event itself.
  PlayerPrefsEx::SetLongByUid(PendingReadKey, ServerTime::Now());
}

int64_t ContactsChatModule::GetLastPendingReadTime() const {
  return PlayerPrefsEx::GetLongByUid(PendingReadKey);
}

int ContactsChatModule::GetTotalContactsRedPoints() const {
  return GetTotalUnreadCount() + GetPendingsTipsCount() + GetModUnreadCount();
}

int ContactsChatModule::GetTotalUnreadCount() const {
  int count = 0;
  for (const int64_t channel : FriendChannels()) {
    count += _chatSettings.IsMute(channel) ? 0 : _privateHistory.GetUnreadCount(channel);
  }
  // No mute is checked here, because ClearSettings takes it off whenever a contact enters the
  // dict.
  for (const auto& [uid, channel] : _tempContactsDict) {
    count += _privateHistory.GetUnreadCount(channel);
  }
  return count;
}

int ContactsChatModule::GetModUnreadCount() const {
  int count = 0;
  for (const int64_t channel : ModeratorChannels(false)) {
    count += _modChatSettings.IsMute(channel) ? 0 : _modHistory.GetUnreadCount(channel);
  }
  return count;
}

// Messages.

int64_t ContactsChatModule::PartnerOf(int64_t channel) const {
  // The reverse of ChannelOf, with the same fallback to remembered channels and the same 0 for
  // unknown.
  if (const auto player = DBRefer::UserInfoDatabase().GetUserInfoByChannel(channel)) {
    return player->uid;
  }
  const auto known = _knownChannels.find(channel);
  return known == _knownChannels.end() ? 0 : known->second;
}

// True means that the line was handed to _unsent, not that it arrived. False means that nothing
// was handed over and a toast gave the reason.
bool ContactsChatModule::SendPrivateMessage(int64_t channel, const std::string& text, ModType modType) {
  const PlayerModule& self = ModuleRefer::PlayerModule();
  const int64_t uid = PartnerOf(channel);
  const auto partner = DBRefer::UserInfoDatabase().FindCell(uid);
  // Two players without an alliance are no allies.
  const bool areAllies = partner && self.IsInAllince() && partner->alliance_id == self.AllianceID();
  // Allies can write to each other in spite of a block, and so can moderators and those who write
  // to them. A partner whose row is missing is not taken for an ally, so the contact is checked.
  if (modType == ModType::Normal && !areAllies) {
    const auto contact = ContactRows().GetContact(uid);
    if (contact && contact->IsBlocked()) {
      Toast("chat_message_fail_blocked_notification");
      return false;
    }
  }
  const auto& info = self.UserInfo();
  // mute_time is the moment at which the ban ends, so one that lies in the past does not stop the
  // line.
  if (info && info->mute_time > ServerTime::Now()) {
    Toast("toast_chat_ban_num", "0", TimeUtils::UnixTimeStmapToLocalDateTime(info->mute_time));
    return false;
  }
  if (modType != ModType::Normal && uid != 0) {
    ModuleRefer::ModModule().Contact(uid);
  }
  _unsent.Send(ChatHelper::MakeChatPacket(channel, text, false, modType));
  return true;
}

void ContactsChatModule::Transmit(const ChatHelper::ChatPacket& packet, Delegate<void(bool)> onEnd) {
  // The player's own line is stored and shown before it goes out, without waiting for onEnd.
  ProcessMessage(packet.payload);
  const int64_t channel = packet.payload.TargetChannel();
  // Without the filter the line goes straight to the channel; with it, the line is posted to the
  // filter instead. Either way onEnd is handed on exactly once.
  if (!ModuleRefer::PlayerModule().ProfanityFilter) {
    Service().Send(channel, packet.Envelope().Write(), std::move(onEnd));
    return;
  }
  ProfanityP2PChatParameter line(packet);
  const int64_t partner = PartnerOf(channel);
  // The uid of the receiver is filled in only if he is known and the player has not muted this
  // chat.
  if (partner != 0 && !_chatSettings.IsMute(channel)) {
    line.param.to_uid = std::to_string(partner);
  }
  PostToProfanityFilter(line.Encode(), std::move(onEnd));
}

void ContactsChatModule::OnReceiveMessage(const Json& payload) {
  if (payload.IsObject()) {
    ProcessMessage(ChatMessageResponse::Read(payload));
  }
}

void ContactsChatModule::ProcessMessage(const ChatMessageResponse& message) {
  const bool isNormal = message.mod_type == ModType::Normal;
  // True here means that the player has blocked the sender. Only normal lines are dropped; those
  // from or to a moderator still come through.
  if (isNormal && CanCancelBlock(message.Uid())) {
    return;
  }
  // Lines of other chats have no place in the private histories: they are only passed on to
  // listeners.
  if (!IsPrivateChat(message.TargetChannel())) {
    OnReceive(message);
    return;
  }
  // First, since listeners list the latest messages. A history also brings what the player has deleted.
  if (!GetChatCache(message.mod_type).Add(message)) {
    // Nothing was added, so listeners, temporary contacts and red points stay as they are.
    return;
  }
  OnReceive(message);
  const int64_t uid = ContactsChatHelper::TryGetOthersUid(message);
  // A normal line makes its partner a temporary contact if he qualifies; moderator chats have
  // their own list and stay out of it.
  if (isNormal && uid != Self()) {
    AddTempContactsInfo(uid, ContactsChatHelper::TryGetOthersChannel(message));
  }
  _hasNewLines = true;
}

void ContactsChatModule::LoadAllP2PHistory() {
  // A load under way is left to finish. An empty dict means that none has begun, so the first call
  // goes through.
  if (!IsAllHistoryLoaded() && !_historyRequestDict.empty()) {
    return;
  }
  _historyRequestDict.clear();
  _historyConfirmDict.clear();
  _privateHistory.Clear();
  _modHistory.Clear();
  LoadConcactsP2PHistory();
  LoadTempContactsP2PHistory();
  LoadModP2PHistory();
}

void ContactsChatModule::LoadConcactsP2PHistory() {
  for (const int64_t channel : FriendChannels()) {
    GetPrivateRemoteHistory(channel);
  }
}

void ContactsChatModule::LoadTempContactsP2PHistory() {
  for (const auto& [uid, channel] : _tempContactsDict) {
    // The channels of friends have just been asked for in LoadConcactsP2PHistory.
    if (!IsFriendStatus(StatusOf(uid))) {
      GetPrivateRemoteHistory(channel);
    }
  }
}

void ContactsChatModule::LoadModP2PHistory() {
  for (const int64_t channel : ModeratorChannels(false)) {
    GetPrivateRemoteHistory(channel);
  }
}

void ContactsChatModule::GetPrivateRemoteHistory(int64_t channel) {
  // One call for each: a second one would bring every message twice.
  if (!_historyRequestDict.emplace(channel, false).second) {
    return;
  }
  constexpr int8_t ChatType = 100;
  constexpr int64_t FromTheNewest = -1;
  NLogger::Log("[----------]GetPrivateRemoteHistory from channel {0}", channel);
  // The answer only marks its channel, and Tick raises the event. The first argument is not looked
  // at, so the channel counts as loaded whatever it says.
  Service().GetP2pHistory(channel, ChatType, FromTheNewest, HISTORY_CACHE_SIZE,
                          Delegate<void(bool, int64_t)>::While(
                              this, [this](bool, int64_t loaded) { _historyRequestDict[loaded] = true; }));
}

// Conversations.

const PrivateChatHisotryCache& ContactsChatModule::GetChatCache(ModType modType) const {
  const bool isNormal = modType == ModType::Normal;
  NLogger::Log("GetChatCache:{0}", isNormal ? "Normal" : modType == ModType::AsMod ? "AsMod" : "ToMod");
  // Both directions of moderator chat, AsMod and ToMod, share one history.
  return isNormal ? _privateHistory : _modHistory;
}

// Sorts upwards by pinned, then by time, so what belongs on top comes last. Unpinned lines of 200
// and 300 and a pinned one of 100 end up as 200, 300, 100. Equal keys keep their order.
void ContactsChatModule::SortByTime(std::vector<ChatMessageResponse>& messages,
                                    const ChatSettings& settings) const {
  // Windows put each on top of those before it.
  const auto key = [&settings](const ChatMessageResponse& message) {
    const int64_t channel = ContactsChatHelper::TryGetOthersChannel(message);
    return std::pair(settings.IsStickyTop(channel), message.Timestamp());
  };
  std::stable_sort(messages.begin(), messages.end(),
                   [&](const auto& x, const auto& y) { return key(x) < key(y); });
}

std::vector<ChatMessageResponse> ContactsChatModule::GetAllLatestChatMessages(ModType modType) const {
  const bool isNormal = modType == ModType::Normal;
  // Moderators who are friends are included here, because their moderator lines stand in a history
  // of their own and would not show up among the normal chats.
  std::vector<int64_t> channels = isNormal ? FriendChannels() : ModeratorChannels(true);
  if (isNormal) {
    for (const auto& [uid, channel] : _tempContactsDict) {
      channels.push_back(channel);
    }
  }
  std::vector<ChatMessageResponse> messages;
  for (const int64_t channel : channels) {
    // A channel without a latest message gets no entry.
    if (auto latest = GetChatCache(modType).GetLatestMessage(channel)) {
      messages.push_back(std::move(*latest));
    }
  }
  SortByTime(messages, GetChatSettings(modType));
  return messages;
}

void ContactsChatModule::UpdateLastReadTime(int64_t channel, ModType modType) {
  GetChatCache(modType).UpdateLatestReadTime(channel);
  RaiseEvent(EventConstant::PRIVATE_CHAT_UNREAD_UPDATE);
}

void ContactsChatModule::DeletePrivateChats(int64_t channel, ModType modType) {
  // Sets a time instead of taking lines out, since a later history load brings the deleted ones
  // again.
  GetChatCache(modType).UpdateDeleteTime(channel);
  RaiseEvent(EventConstant::PRIVATE_CHAT_DELETE);
}

// Replaces the whole dict. Players without a known channel are skipped, as are friends and blocked
// ones, and listeners hear of it once, after the last uid.
void ContactsChatModule::BuildTempContactsInfo(const std::vector<int64_t>& uids) {
  _tempContactsDict.clear();
  for (const int64_t uid : uids) {
    const int64_t channel = ChannelOf(uid);
    if (channel != 0 && IsTempContact(uid)) {
      _tempContactsDict[uid] = channel;
      ClearSettings(uid, channel);
    }
  }
  RaiseEvent(EventConstant::TEMP_CONTACTS_UPDATE);
}

void ContactsChatModule::AddTempContactsInfo(int64_t uid, int64_t chat_channel) {
  // Only a contact who was not in the dict gets past try_emplace. Otherwise each further line from
  // him would reset the chat's settings and raise the event again.
  if (IsTempContact(uid) && _tempContactsDict.try_emplace(uid, chat_channel).second) {
    ClearSettings(uid, chat_channel);
    RaiseEvent(EventConstant::TEMP_CONTACTS_UPDATE);
  }
}

void ContactsChatModule::UpdateTempContactsInfo() {
  // Drops those who have become friends or were blocked since they were added.
  std::erase_if(_tempContactsDict, [this](const auto& entry) { return !IsTempContact(entry.first); });
  RaiseEvent(EventConstant::TEMP_CONTACTS_UPDATE);
}

// Every frame.

void ContactsChatModule::CheckContactsOnlineStatus() {
  const auto take = [this](const std::vector<int64_t>& online) {
    const std::set<int64_t> channels(online.begin(), online.end());
    // Stores the new set and compares the old one with it, so the order of the answer does not
    // matter: {1, 2} after {2, 1} is no change. The |= keeps an earlier change that Tick has not
    // announced yet.
    _onlineStatusDirty |= std::exchange(_onlineStatusCache, channels) != channels;
  };
  std::vector<int64_t> channels = FriendChannels();
  for (const auto& member : Allies()) {
    // Allies with a known channel are asked about as well, for GetAllianceCount.
    if (const int64_t channel = ChannelOf(member->uid)) {
      channels.push_back(channel);
    }
  }
  // The game may start anew before the answer comes.
  Service().GetOnlineUsers(channels, Delegate<void(const std::vector<int64_t>&)>::While(this, take));
}

void ContactsChatModule::Tick(float delta) {
  if (std::exchange(_hasNewLines, false)) {  // a login brings thousands at once
    RaiseEntranceRedPoint();
  }
  // Collected first and announced afterwards: a listener may start another load, and adding to the
  // dict in the midst of the loop could break the iteration.
  std::vector<int64_t> loaded;
  for (const auto& [channel, isLoaded] : _historyRequestDict) {
    if (isLoaded && !_historyConfirmDict.contains(channel)) {
      loaded.push_back(channel);
    }
  }
  for (const int64_t channel : loaded) {
    // Noted before the event, so that the channel is announced only once.
    _historyConfirmDict.insert(channel);
    NLogger::Log("[----------]GetPrivateRemoteHistory from channel {0} confirm", channel);
    RaiseEvent(EventConstant::P2P_HISTORY_LOADED);
  }
  if (IsAllHistoryLoaded()) {
    RaiseEvent(EventConstant::ALL_P2P_HISTORY_LOADED);
  }
  _checkOnlineTimer += delta;
  if (_checkOnlineTimer > CHECK_ONLINE_CD) {
    _checkOnlineTimer = 0;
    CheckContactsOnlineStatus();
  }
  // The answer about who is online only sets the flag; listeners hear of it here, at most once a
  // frame.
  if (std::exchange(_onlineStatusDirty, false)) {
    RaiseEvent(EventConstant::CONTACTS_ONLINE_CHANGED);
  }
}
