// ChatUIMediator: the chats of the kingdom and of the alliance.
#include "data/config/game_configs.h"
#include "data/db/city.h"
#include "data/db/contact.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parameters.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/chat_window_base.h"
#include "game/features/chat/parameters.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "sdk/account_manager.h"

// Shows the kingdom's or the alliance's chat in a window whose input and message view come from
// ChatWindowBase. Choosing a tab sets the channel in the chat module, whose change event points
// the input at the new channel and redraws. The module also decides which messages are shown, so
// changes of blocked users or contacts lead to a fresh history. Send checks the city's level
// before it hands the text to the module.
class ChatUIMediator : public Window<void, ChatWindowBase> {
 public:
  using Self = ChatUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order is that of the tabs in Describe, because OnTabChosen casts the tab's number to it.
  enum class Tab { Kingdom, Alliance };

  static ChatModule& Chat() { return ModuleRefer::ChatModule(); }
  /// Tells the player when his city is still too small for the kingdom's chat.
  static bool MayWrite();

  void OnOpen() override;
  void OnClose() override;
  void InitUI();
  void ShowChannel();
  bool Send(const std::string& text) override;
  void OnTabChosen(int tab);
  void OnModClick() { ModuleRefer::ModModule().SwitchModChat(); }
  void OnReceiveChatMessage(const ChatMessageResponse& message);
  void OnChannelChanged();
  void OnLyrConnected();

  Ref<TabPages> _tabs;
  Ref<engine::Toggle> _buttonMod;
};

REGISTER_WINDOW(ChatUIMediator);

void ChatUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_chat");
  window.Tabs(BIND(_tabs), &Self::OnTabChosen)
      .Tab("id_uppercase_zone_chat")
      .Tab("id_uppercase_alliance_chat");
  DescribeChat(window);
  window.In("entry").Toggle(BIND(_buttonMod, "p_btn_mod"), "mod_chat_switch", &Self::OnModClick).Size(190, 0);
}

void ChatUIMediator::OnOpen() {
  ShowChannel();
  SetVisible(_buttonMod, ModuleRefer::ModModule().IsMod());
  // Set without notice, as a notice would call OnModClick and switch the mode instead of showing
  // it.
  _buttonMod->SetIsOnWithoutNotify(ModuleRefer::ModModule().IsModChat());
  InitUI();
  // Needed here because the listener for channel changes is added further down and so misses the
  // channel the window opens with.
  WriteTo(Chat().CurrentChannelId());
  Listen().On(Chat().OnReceive, &Self::OnReceiveChatMessage);
  Listen().On(Chat().OnChannelChanged, &Self::OnChannelChanged);
  Listen().Event(EventConstant::BLOCK_USERS_UPDATE, &Self::InitUI);
  // Blocking someone alters which old messages may be seen, so the history is fetched again.
  Listen().On(DBRefer::ContactDatabase().OnBatchChanged, &Self::InitUI);
  Listen().Event(EventConstant::JOIN_ALLIANCE, &Self::ShowChannel);
  Listen().Event(EventConstant::LEAVE_ALLIANCE, &Self::ShowChannel);
  ServiceManager::Instance().AddLyrConnectCallback(To<&Self::OnLyrConnected>(this));
}

void ChatUIMediator::OnClose() {
  // Added directly to the service manager instead of through Listen(), so it is taken back by hand
  // with an equal delegate.
  ServiceManager::Instance().RemoveLyrConnectCallback(To<&Self::OnLyrConnected>(this));
}

/// Who has left his alliance sees the kingdom's chat.
void ChatUIMediator::ShowChannel() {
  const bool isMember = ModuleRefer::PlayerModule().Alliance() != nullptr;
  // Members get an empty delegate; for others the locked tab opens the window for joining an
  // alliance.
  _tabs->Lock(
      Tab::Alliance, isMember ? Delegate<void()>() : [] { Open<JoinAllianceUIMediator>(); });
  _tabs->Select(Chat().CurrentChannel() == ChatChannel::Alliance ? Tab::Alliance : Tab::Kingdom);
}

/// What the player is writing stays, unless it was meant for another channel.
void ChatUIMediator::InitUI() {
  // The history comes already filtered, so nothing is tested here.
  _chatView->SetMessages(Chat().GetShownHistory(Chat().CurrentChannel()));
}

void ChatUIMediator::OnReceiveChatMessage(const ChatMessageResponse& message) {
  if (message.TargetChannel() == Chat().CurrentChannelId()) {
    // Hidden messages are handed over too, marked by false.
    ShowNew(message, Chat().IsShown(message));
  }
}

bool ChatUIMediator::MayWrite() {
  const int minLevel = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::CHANNEL_KINGDOM_CHAT_STRONGHOLD_LEVEL_MIN, 0);
  const auto& city = ModuleRefer::PlayerModule().City();
  // All three must hold. With a minimum of 4, a city of level 3 without a bound account is too
  // small for the kingdom's chat, but the same player may write to his alliance. No city counts as
  // level 0.
  const bool isTooSmall = Chat().CurrentChannel() == ChatChannel::Kingdom &&
                          (city ? city->level : 0) < minLevel &&
                          !AccountManager::Instance().AnyAccountBinded();
  if (isTooSmall) {
    Toast("toast_chat_hq_too_low", "0", minLevel);
  }
  return !isTooSmall;
}

bool ChatUIMediator::Send(const std::string& text) {
  using ModType = ChatMessageResponse::ModType;
  // MayWrite comes first: if it refuses, its toast is shown, nothing is sent and the caller gets
  // false.
  return MayWrite() &&
         Chat().SendMessage(Chat().CurrentChannelId(), text,
                            ModuleRefer::ModModule().IsModChat() ? ModType::AsMod : ModType::Normal);
}

void ChatUIMediator::OnTabChosen(int tab) {
  Chat().SetCurrentChannel(static_cast<Tab>(tab) == Tab::Alliance ? ChatChannel::Alliance
                                                                  : ChatChannel::Kingdom);
}

void ChatUIMediator::OnChannelChanged() {
  WriteTo(Chat().CurrentChannelId());
  // The other channel's messages go before InitUI sets the new ones. A mere change of blocked
  // users calls InitUI alone and leaves the input's target as it is.
  _chatView->Clear();
  InitUI();
}

void ChatUIMediator::OnLyrConnected() {
  // The groups are joined again and send their histories.
  NLogger::Log("[ChatUIMediator]OnLyrConnected: clear chat messages.");
  // Emptied so that messages arriving again do not join their earlier copies.
  _chatView->Clear();
}
