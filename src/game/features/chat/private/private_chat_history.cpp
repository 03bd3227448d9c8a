// Keeps private messages by conversation, with marks that stay on the device.
#include "game/features/chat/private/private_chat_history.h"

#include <algorithm>
#include <functional>

#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/player/player_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

/// Two players of one device may write to each other, and each has marks of his own. Older ones have no owner.
int64_t MarkOf(const std::string& key) {
  // A mark without an owner counts only until this player has one under his own key, since new
  // marks are written with SetLongByUid.
  return PlayerPrefsEx::HasUidKey(key) ? PlayerPrefsEx::GetLongByUid(key) : PlayerPrefsEx::GetLong(key);
}

}  // namespace

int64_t ContactsChatHelper::OwnChannel() {
  const auto& self = ModuleRefer::PlayerModule().UserInfo();
  return self ? self->chat_channel : 0;
}

// With the own channel 5, a message from 5 to 9 and one from 9 to 5 both give 9. One from 5 to 5
// has no other side and gives 0.
int64_t ContactsChatHelper::TryGetOthersChannel(const ChatMessageResponse& message) {
  const int64_t own = OwnChannel();
  if (message.TargetChannel() != own) {
    return message.TargetChannel();
  }
  return message.SourceChannel() != own ? message.SourceChannel() : 0;
}

// A message carries only its sender's uid, so for the player's own messages the partner is looked
// up by channel.
int64_t ContactsChatHelper::TryGetOthersUid(const ChatMessageResponse& message) {
  if (message.Uid() != ModuleRefer::PlayerModule().Uid()) {
    return message.Uid();
  }
  return ModuleRefer::ContactsChatModule().PartnerOf(TryGetOthersChannel(message));
}

// Sorting the two channels gives both directions one key: (9, 5) and (5, 9) both become "5_9".
std::string PrivateChatHisotryCache::MakeUnionKey(int64_t src, int64_t dst) {
  return std::to_string(std::min(src, dst)) + '_' + std::to_string(std::max(src, dst));
}

std::string PrivateChatHisotryCache::MakeDeleteTimeKey(int64_t channel) const {
  return _kind + MakeUnionKey(ContactsChatHelper::OwnChannel(), channel) + "_delete";
}

std::string PrivateChatHisotryCache::MakeLatesetReadTimeKey(int64_t channel) const {
  return _kind + MakeUnionKey(ContactsChatHelper::OwnChannel(), channel) + "_read";
}

std::function<bool(const ChatMessageResponse&)> PrivateChatHisotryCache::DeletedIn(int64_t channel) const {
  // The mark is read once, when the test is made, so that a whole list can be checked without
  // going back to the preferences. A mark written later needs a new test. The comparison includes
  // the mark itself, because UpdateDeleteTime stores the time of the last message to hide.
  return [until = MarkOf(MakeDeleteTimeKey(channel))](const ChatMessageResponse& message) {
    return message.Timestamp() <= until;
  };
}

bool PrivateChatHisotryCache::IsMessageMarkDelete(const ChatMessageResponse& message) const {
  return DeletedIn(ContactsChatHelper::TryGetOthersChannel(message))(message);
}

bool PrivateChatHisotryCache::Add(const ChatMessageResponse& message) {
  if (_cacheSize < 1) {
    return false;
  }
  const auto isDeleted = DeletedIn(ContactsChatHelper::TryGetOthersChannel(message));
  // This creates the entry even if the message is then refused, which is why GetHistory also
  // checks for an empty list.
  Messages& list = _history[MakeUnionKey(message.SourceChannel(), message.TargetChannel())];
  // Deleted messages leave the list here, before the size is checked, so they take no places from
  // visible ones.
  std::erase_if(list, isDeleted);
  const auto isRepeat = std::bind_front(&ChatMessageResponse::IsRepeatOf, &message);
  if (isDeleted(message) || std::ranges::any_of(list, isRepeat)) {
    return false;
  }
  const auto isEarlier = [](const ChatMessageResponse& x, const ChatMessageResponse& y) {
    return x.Timestamp() < y.Timestamp();
  };
  // Keeps the list sorted by time even when messages arrive out of order. Among equal times the
  // new one goes last: 20 added to 10, 20, 30 lands just before 30.
  list.insert(std::upper_bound(list.begin(), list.end(), message, isEarlier), message);
  // The list grows by one message per call, so removing the oldest one is enough to keep the
  // limit.
  if (list.size() > static_cast<size_t>(_cacheSize)) {
    list.erase(list.begin());
  }
  return true;
}

std::optional<PrivateChatHisotryCache::Messages> PrivateChatHisotryCache::GetHistory(
    int64_t targetChannel) const {
  const auto found = _history.find(MakeUnionKey(ContactsChatHelper::OwnChannel(), targetChannel));
  if (found == _history.end() || found->second.empty()) {
    return std::nullopt;
  }
  Messages shown = found->second;
  // Deleting only moves the mark, so the stored list may still hold hidden messages, and they are
  // filtered from the copy. If all are hidden the result is an empty list, not nullopt, and
  // callers have to handle both.
  std::erase_if(shown, DeletedIn(targetChannel));
  return shown;
}

std::optional<ChatMessageResponse> PrivateChatHisotryCache::GetLatestMessage(int64_t channel) const {
  const auto history = GetHistory(channel);
  return history && !history->empty() ? std::optional(history->back()) : std::nullopt;
}

int PrivateChatHisotryCache::GetUnreadCount(int64_t channelId) const {
  const int64_t read = MarkOf(MakeLatesetReadTimeKey(channelId));
  const int64_t own = ContactsChatHelper::OwnChannel();
  const auto history = GetHistory(channelId).value_or(Messages());
  return static_cast<int>(
      std::count_if(history.begin(), history.end(), [&](const ChatMessageResponse& message) {
        // With a read mark of 20, messages of the partner at 10, 20 and 30 count as 1; the
        // player's own never count.
        return message.SourceChannel() != own && message.Timestamp() > read;
      }));
}

/// What was read stays read, also while the messages come anew after a login.
void PrivateChatHisotryCache::UpdateLatestReadTime(int64_t channel) {
  const std::string key = MakeLatesetReadTimeKey(channel);
  const auto latest = GetLatestMessage(channel);
  // The mark never moves back: with 50 stored and 30 as the latest message it stays 50, and
  // without messages the 0 changes nothing. Writing it also carries a mark without an owner over
  // to this player.
  PlayerPrefsEx::SetLongByUid(key, std::max(MarkOf(key), latest ? latest->Timestamp() : 0));
}

void PrivateChatHisotryCache::UpdateDeleteTime(int64_t channel) {
  // GetLatestMessage skips what is already deleted, so a new mark is later than the old one. If
  // nothing is visible, the old mark stays.
  if (const auto latest = GetLatestMessage(channel)) {
    PlayerPrefsEx::SetLongByUid(MakeDeleteTimeKey(channel), latest->Timestamp());
  }
}
