// Group chat: sending within limits, receiving, and what is kept of it.
#include "game/features/chat/chat_module.h"

#include "data/config/game_configs.h"
#include "data/db/alliance.h"
#include "data/db/contact.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "engine/scene/routine.h"
#include "framework/core/server_time.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/base/push_constant.h"
#include "game/features/chat/profanity_filter.h"
#include "game/features/player/player_module.h"
#include "game/ui/messages.h"
#include "net/requests/player.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/i18n.h"

// Sent and received lines meet in ProcessMessage, which drops those of blocked contacts, files the
// lines of the two groups in their histories and raises OnReceive. The player's own line passes
// the limits in SendMessage and goes to _unsent, which hands it to Transmit; that shows it through
// ProcessMessage before it goes to the service or to the profanity filter. The limits rest on
// _lines and _lastDuplicatedLine, which two timed routines clear. OnRegister has to run before
// anything is sent, since it reads the limits and creates those routines.
REGISTER_MODULE(ChatModule, Wake::BeforeFirstData);

namespace {

constexpr uint8_t ChatType = 100;  // of the real-time service
constexpr const char* DraftsKey = "chat_drafts_";

ServiceManager& Service() {
  return ServiceManager::Instance();
}

/// By conversation.
Json Drafts() {
  Json drafts = Json::Parse(PlayerPrefsEx::GetStringByUid(DraftsKey).value_or(""));
  // A stored value that isn't an object gives way to an empty one, so callers can look up and set
  // keys without a check.
  return drafts.IsObject() ? drafts : Json::Object();
}

}  // namespace

void ChatModule::OnRegister() {
  Listen().Event(EventConstant::LEAVE_ALLIANCE, &ChatModule::OnLeaveAlliance);
  Listen().Push(PushConstant::CHAT_MESSAGE, &ChatModule::OnReceiveMessage);
  Listen().Success<PlayerReportIconParameter>([] { Toast("toast_avatar_report_success"); });
  Listen().Success<PlayerGetBlockParameter>(&ChatModule::OnGetBlockUsersCallback);
  Listen().Success<PlayerReportChatParameter>([this] {
    Toast("toast_chat_report_success");
    LoadBlockedUsers();  // the reported player is one of them now
  });
  const auto& constants = ConfigRefer::GameConfigsConfig();
  _duplicatedLineCD =
      constants.GetFloatValue(GameConfigNameConstant::CHANNEL_KINGDOM_CHAT_SEND_SAME_CONTENT_CD, 0);
  _maxLineCount =
      constants.GetIntValue(GameConfigNameConstant::CHANNEL_KINGDOM_CHAT_MAX_SEND_IN_10_SECONDS, 0);
  // SendMessage restarts this wait with each line, so the last line is forgotten _duplicatedLineCD
  // seconds after the latest send.
  _duplicateWait = std::make_shared<CoroutineTask>([this]() -> engine::Routine {
    co_await engine::RealSeconds(_duplicatedLineCD);
    _lastDuplicatedLine.clear();
  });
  // The window is fixed and doesn't slide: it begins with its first line, and _lines is emptied as
  // a whole. With a limit of 3, lines at seconds 0, 4 and 9 fill it, a fourth at 9.5 is refused,
  // and from second 10 three more may follow.
  _windowWait = std::make_shared<CoroutineTask>([this]() -> engine::Routine {
    co_await engine::RealSeconds(MAX_LINE_CD);
    _lines.clear();
  });
  _unsent.GoOn();
}

void ChatModule::OnRemove() {
  Release();
  // Both routines use this module through `this`, so they have to stop with it.
  _duplicateWait->Stop();
  _windowWait->Stop();
}

void ChatModule::Release() {
  BaseModule::Release();
  // Set directly and not through ChangeChannel, so no OnChannelChanged is raised. The next
  // CurrentChannel() chooses anew.
  _currentChannel = ChatChannel::Unknown;
  _unsent.Stop();
}

std::string ChatModule::Draft(int64_t conversation) {
  return Drafts()[std::to_string(conversation)].AsText();
}

void ChatModule::KeepDraft(int64_t conversation, const std::string& line) {
  constexpr size_t MostDrafts = 20;
  // An unchanged line writes nothing and keeps its place in the order. An empty line, when there
  // was a draft, removes it.
  if (line == Draft(conversation)) {
    return;
  }
  Json drafts = Drafts();
  drafts.Remove(std::to_string(conversation));
  if (!line.empty()) {
    drafts.Set(std::to_string(conversation), line);  // the latest comes last
  }
  // Since a changed draft moves to the end, the front one has gone longest without a change. A
  // call adds one entry at most, so dropping one is enough: the 21st draft pushes out the first.
  if (drafts.Size() > MostDrafts) {
    drafts.Remove(std::string(drafts.Members().front().Key()));
  }
  PlayerPrefsEx::SetStringByUid(DraftsKey, drafts.Write());
}

int64_t ChatModule::KingdomChannel() const {
  const auto& kingdom = ModuleRefer::PlayerModule().Kingdom();
  return kingdom ? kingdom->chat_channel : 0;
}

int64_t ChatModule::AllianceChannel() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  return alliance ? alliance->chat_channel : 0;
}

int64_t ChatModule::CurrentChannelId() const {
  switch (_currentChannel) {
    case ChatChannel::Alliance:
      return AllianceChannel();
    case ChatChannel::Kingdom:
      return KingdomChannel();
    default:
      return 0;
  }
}

// Even this getter can raise OnChannelChanged, because the first call after a start or a Release
// makes the choice.
ChatChannel ChatModule::CurrentChannel() {
  InitCurrentChannel();
  return _currentChannel;
}

void ChatModule::InitCurrentChannel() {
  if (_currentChannel == ChatChannel::Unknown) {
    ChangeChannel(ModuleRefer::PlayerModule().Alliance() ? ChatChannel::Alliance : ChatChannel::Kingdom);
  }
}

void ChatModule::SetCurrentChannel(ChatChannel channel) {
  // The default is chosen first, so a refused request, such as for the alliance without having
  // one, still leaves a usable channel.
  InitCurrentChannel();
  const bool isThere = channel == ChatChannel::Kingdom ||
                       (channel == ChatChannel::Alliance && ModuleRefer::PlayerModule().Alliance());
  if (isThere) {
    ChangeChannel(channel);
  }
}

void ChatModule::ChangeChannel(ChatChannel channel) {
  // The new value is in place before the signal, so a listener that calls CurrentChannel() gets it
  // and sets off no second choice. Setting the same channel again stays silent.
  if (std::exchange(_currentChannel, channel) != channel) {
    OnChannelChanged();
  }
}

std::vector<ChatMessageResponse> ChatModule::GetChannelHistory(ChatChannel channel) const {
  switch (channel) {
    case ChatChannel::Kingdom:
      return _kingdomHistory.GetHistory();
    case ChatChannel::Alliance:
      return _allianceHistory.GetHistory();
    default:
      return {};
  }
}

// Filters a copy at each call. The history keeps the hidden lines, so they show again when a
// contact is no longer blocked.
std::vector<ChatMessageResponse> ChatModule::GetShownHistory(ChatChannel channel) const {
  std::vector<ChatMessageResponse> messages = GetChannelHistory(channel);
  std::erase_if(messages, [this](const ChatMessageResponse& message) { return !IsShown(message); });
  return messages;
}

bool ChatModule::IsShown(const ChatMessageResponse& message) const {
  if (message.Uid() == ModuleRefer::PlayerModule().Uid()) {
    return true;
  }
  const auto contact = DBRefer::ContactDatabase().GetContact(message.Uid());
  const bool isBlocked = contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK);
  return !isBlocked && !IsMessageBlocked(message);
}

void ChatModule::ClearHistory(ChatChannel channel) {
  if (channel == ChatChannel::Kingdom) {
    _kingdomHistory.Clear();
  } else if (channel == ChatChannel::Alliance) {
    _allianceHistory.Clear();
  }
}

void ChatModule::GetRemoteHistory(int64_t channel, Delegate<void(bool)> callback) {
  constexpr int64_t FromTheNewest = -1;
  Service().GetGroupHistory(channel, ChatType, FromTheNewest, HISTORY_CACHE_SIZE, std::move(callback));
}

bool ChatModule::SendMessage(int64_t channel, const std::string& text, ModType modType) {
  // UserInfo is tested first because MaySend reads its mute_time without a check.
  if (!ModuleRefer::PlayerModule().UserInfo() || !MaySend(text)) {
    return false;
  }
  // The first line of a window starts the wait. Restarting it with later ones would put off the
  // moment when _lines is emptied.
  if (_lines.empty()) {
    _windowWait->Restart();
  }
  _unsent.Send(ChatHelper::MakeChatPacket(channel, text, false, modType));
  // The line counts towards both limits from here on, whether or not it arrives.
  _lines.push_back(text);
  _lastDuplicatedLine = text;
  _duplicateWait->Restart();
  return true;
}

// The first reason that applies is the one shown, so a muted player hears of the mute alone.
bool ChatModule::MaySend(const std::string& text) const {
  const int64_t muteTime = ModuleRefer::PlayerModule().UserInfo()->mute_time;
  if (muteTime > ServerTime::Now()) {
    Toast(Utils::I18N("toast_chat_ban_num", "0", TimeUtils::UnixTimeStmapToLocalDateTime(muteTime)));
    return false;
  }
  // Just the latest line is compared: after "a" and then "b", "a" may go out again at once.
  if (!_lastDuplicatedLine.empty() && _lastDuplicatedLine == text) {
    Toast(Utils::I18N("toast_chat_duplicate_messages"));
    return false;
  }
  if (static_cast<int32_t>(_lines.size()) >= _maxLineCount) {
    Toast(Utils::I18N("toast_chat_too_frequent"));
    return false;
  }
  return true;
}

void ChatModule::Transmit(const ChatHelper::ChatPacket& packet, Delegate<void(bool)> onEnd) {
  // The player sees his line without waiting for the server. OnReceive still depends on whether
  // the history takes it as new.
  ProcessMessage(packet.payload);
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The filter replaces SendGroup when it is on. Either way onEnd is moved into the one call that
  // is made, which has to report the result.
  if (!player.ProfanityFilter) {
    Service().SendGroup(packet.payload.TargetChannel(), packet.Envelope().Write(), std::move(onEnd));
    return;
  }
  ProfanityChatParameter line(packet);
  line.needPush = player.IsR4orAbove() && CurrentChannel() == ChatChannel::Alliance;
  PostToProfanityFilter(line.Encode(), std::move(onEnd));
}

void ChatModule::OnReceiveMessage(const Json& payload) {
  if (payload.IsObject()) {
    ProcessMessage(ChatMessageResponse::Read(payload));
  }
}

void ChatModule::ProcessMessage(const ChatMessageResponse& message) {
  const int64_t self = ModuleRefer::PlayerModule().Uid();
  if (message.Uid() != self) {
    const auto contact = DBRefer::ContactDatabase().FindCell(self, message.Uid());
    // Lines of blocked contacts are lost here, neither stored nor signalled, while those of
    // silenced players are stored and hidden later by IsShown.
    if (contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK)) {
      return;
    }
  }
  const int64_t channel = message.TargetChannel();
  bool isNew = true;
  // Both channels are 0 while there is none, so without the test a message with target 0 would
  // match and be filed. Private lines match neither, aren't stored here, and reach OnReceive
  // because isNew stays true.
  if (channel != 0 && channel == KingdomChannel()) {
    isNew = _kingdomHistory.Add(message);
  } else if (channel != 0 && channel == AllianceChannel()) {
    isNew = _allianceHistory.Add(message);
  }
  if (isNew) {
    OnReceive(message);
  }
}

void ChatModule::AskForChatReport(int64_t uid, const std::string& msg) {
  const int blockTime =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::INFORM_BLOCK_TIME, 0);
  // Nothing is sent before the player agrees. After a successful report, the listener in
  // OnRegister loads the blocked players again.
  Ask("id_uppercase_report_chat", "chat_report_content_description", "0", blockTime)
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .OnYes(this, [this, uid, msg] { SendChatReport(uid, msg, {}); });
}

void ChatModule::SendChatReport(int64_t uid, const std::string& msg, Lockable lockable) {
  SendRequest(PlayerReportChatParameter(uid, msg), lockable);
}

void ChatModule::LoadBlockedUsers() {
  SendRequest(PlayerGetBlockParameter());
}

void ChatModule::OnGetBlockUsersCallback(const BaseServiceResponse& response) {
  const Json& blocked = response.payload["block"];
  // An answer without a list leaves the known entries in force, while an empty list clears them.
  if (!blocked.IsArray()) {
    return;
  }
  _blockUsers.clear();
  for (const Json& entry : blocked.Items()) {
    const int64_t uid = entry["uid"].AsLong();
    _blockUsers[uid] = {uid, entry["start_time"].AsLong(), entry["end_time"].AsLong()};
  }
  RaiseEvent(EventConstant::BLOCK_USERS_UPDATE);
}

bool ChatModule::IsMessageBlocked(const ChatMessageResponse& message) const {
  const auto found = _blockUsers.find(message.Uid());
  // Messages carry milliseconds and blocks seconds, and both bounds are exclusive. For a block
  // from 100 to 200, a line at 100999 becomes 100 and passes, 101000 and 199999 are blocked, and
  // 200000 passes.
  const int64_t time = message.Timestamp() / 1000;
  return found != _blockUsers.end() && found->second.start_time < time && time < found->second.end_time;
}

void ChatModule::OnLeaveAlliance() {
  // Cleared before the switch, so listeners of OnChannelChanged already find the alliance's
  // history empty.
  ClearHistory(ChatChannel::Alliance);
  SetCurrentChannel(ChatChannel::Kingdom);
}
