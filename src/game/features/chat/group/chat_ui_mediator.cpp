// Shows the chosen group chat and sends to it.
#include "game/features/chat/group/chat_ui_mediator.h"

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "data/db/city.h"
#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/chat_module.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "net/requests/player.h"
#include "sdk/account_manager.h"
#include "util/localization/i18n.h"

// Runs the window for the kingdom's and the alliance's chat on top of ChatWindowBase. A toggle
// merely sets the current channel in the chat module; the module's change event then leads back to
// InitUI, which redraws the history. New messages pass the same filter as the history, IsShown.
// OnOpen draws once and then subscribes, and OnClose takes the subscriptions back. Sending goes
// through the module too, after a check of the city's level.
REGISTER_PART(ChatToggleButton);
REGISTER_WINDOW(ChatUIMediator);

namespace {

ChatModule& Chat() {
  return ModuleRefer::ChatModule();
}
int64_t Self() {
  return ModuleRefer::PlayerModule().Uid();
}

}  // namespace

void ChatToggleButton::Describe(WindowDescription<Self>& part) {
  part.Layered();
  part.Bind(FIELD(_textNormal), "p_text_tab_nml");
  part.Bind(FIELD(_selected), "p_tab_selected");
  part.Bind(FIELD(_textSelected), "p_text_tab_selected");
}

void ChatToggleButton::FeedData(const DataObject& data) {
  ToggleButton::FeedData(data);
  const auto channel = data.Value<ChatChannel>();
  // Without a known channel the captions stay as they are.
  if (channel == ChatChannel::Unknown) {
    return;
  }
  const std::string text =
      Utils::I18N(channel == ChatChannel::Kingdom ? "id_uppercase_zone_chat" : "id_uppercase_alliance_chat");
  _textNormal->SetText(text);
  _textSelected->SetText(text);
}

void ChatToggleButton::SetSelected(bool selected) {
  ToggleButton::SetSelected(selected);
  _selected->SetActive(selected);
  // The normal caption is not switched off; the selected look is added to it.
  _textSelected->Object().SetActive(selected);
}

void ChatUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).Title("id_uppercase_chat").FullScreen();
  window.Bind(FIELD(_toggles), "p_toggle_tree");
  window.Bind(FIELD(_tabKingdom), "p_tab_1_nml");
  window.Bind(FIELD(_tabAlliance), "p_tab_2_nml");
  window.Bind(FIELD(_tabJoinAlliance), "p_tab_2_disable").Click(&Self::OnJoinAlliance);
  window.Child<engine::Text>("p_text_join_alliance")
      .Label("id_uppercase_alliance_chat")
      .In("p_tab_2_disable");
  window.Bind(FIELD(_buttonMod), "p_btn_mod").Click(&Self::OnModClick);
  window.Bind(FIELD(_modBackground), "p_base_mod");
  window.Bind(FIELD(_modChecked), "p_mod_checked");
  window.Base<ChatWindowBase>();
}

void ChatUIMediator::OnCreate() {
  ChatWindowBase::OnCreate();
  _tabAlliance->Object().SetActive(true);
}

void ChatUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _toggles->SetDataList(std::vector<DataObject>{ChatChannel::Kingdom, ChatChannel::Alliance});
  _toggles->AddDataToggleListener(To<&Self::OnToggleDataChanged>(this));
  // No alliance means a null pointer. Exactly one of the next two is then shown: the tab for
  // members, the button that leads to joining for others.
  const bool hasAlliance = ModuleRefer::PlayerModule().Alliance() != nullptr;
  _tabAlliance->Object().SetActive(hasAlliance);
  _tabJoinAlliance->Object().SetActive(!hasAlliance);
  // A current channel other than the alliance's falls back to the kingdom's.
  _toggles->SetDefaultData(Chat().CurrentChannel() == ChatChannel::Alliance ? ChatChannel::Alliance
                                                                            : ChatChannel::Kingdom);
  PrepareInput();
  InitUI();
  Chat().OnReceive.Add(To<&Self::OnReceiveChatMessage>(this));
  // Added after the first InitUI, so a channel change set off by the default toggle above would
  // not draw the history twice.
  Chat().OnChannelChanged.Add(To<&Self::OnChannelChanged>(this));
  ServiceManager& service = ServiceManager::Instance();
  service.AddLyrConnectCallback(To<&Self::OnLyrConnected>(this));
  service.AddResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                              To<&Self::OnReportChatCallback>(this));
  EventManager::Instance().AddListener(EventConstant::BLOCK_USERS_UPDATE,
                                       To<&Self::OnBlockedUsersUpdate>(this));
  _buttonMod->Object().SetActive(ModuleRefer::ModModule().IsMod());
  // Brings the mark and the background in line with a mode that may have been switched on before
  // this opening.
  UpdateModState();
}

// Undoes what OnOpen adds, with delegates built from the same methods and object. A listener added
// there needs its counterpart here, or it would still be called after closing and be added again
// at the next opening.
void ChatUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  _toggles->RemoveDataToggleListener(To<&Self::OnToggleDataChanged>(this));
  Chat().OnReceive.Remove(To<&Self::OnReceiveChatMessage>(this));
  Chat().OnChannelChanged.Remove(To<&Self::OnChannelChanged>(this));
  ServiceManager& service = ServiceManager::Instance();
  service.RemoveLyrConnectCallback(To<&Self::OnLyrConnected>(this));
  service.RemoveResponseCallback(PlayerReportChatParameter::SERVICE_EVENT_NAME,
                                 To<&Self::OnReportChatCallback>(this));
  EventManager::Instance().RemoveListener(EventConstant::BLOCK_USERS_UPDATE,
                                          To<&Self::OnBlockedUsersUpdate>(this));
}

void ChatUIMediator::InitUI() {
  RenewView();
  // Without a view there is nothing to fill or to scroll.
  if (!_chatView) {
    return;
  }
  for (const ChatMessageResponse& message : Chat().GetChannelHistory(Chat().CurrentChannel())) {
    if (IsShown(message)) {
      // The leading colons are needed: inside the class, Self is the alias for its type, not the
      // function that gives the player's id.
      _chatView->AddChatMessage(message, message.Uid() == ::Self());
    }
  }
  // Comes after the loop, so that the bottom is that of the whole history.
  OnGotoBottom();
}

bool ChatUIMediator::IsShown(const ChatMessageResponse& message) const {
  // The player's own messages skip both filters below.
  if (message.Uid() == ::Self()) {
    return true;
  }
  const auto contact = DBRefer::ContactDatabase().FindCell(::Self(), message.Uid());
  // A sender without a contact entry counts as not blocked.
  const bool isBlocked = contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK);
  // Two separate reasons can hide a message: the sender is blocked as a contact, or the chat
  // module blocks the message itself.
  return !isBlocked && !Chat().IsMessageBlocked(message);
}

void ChatUIMediator::OnReceiveChatMessage(const ChatMessageResponse& message) {
  // Messages for the other channel are not drawn now; a change of channel draws that channel's
  // history.
  if (message.TargetChannel() == Chat().CurrentChannelId()) {
    // A hidden message is passed on as well, with false as the last argument, rather than dropped
    // here.
    ShowNew(message, message.Uid() == ::Self(), IsShown(message));
  }
}

void ChatUIMediator::OnSendClick() {
  const std::string text = _input->GetText();
  // Tests for no characters at all, so a text of spaces goes on.
  if (text.empty()) {
    return;
  }
  // With the default of 0 no city is too small.
  const int minLevel = ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::CHANNEL_KINGDOM_CHAT_STRONGHOLD_LEVEL_MIN, 0);
  const auto& city = ModuleRefer::PlayerModule().City();
  // Applies to the kingdom's chat alone, and a bound account lifts it. With a minimum of 5, a city
  // of level 3 is refused and one of level 5 may write; a player without a city counts as level 0.
  if (Chat().CurrentChannel() == ChatChannel::Kingdom && (city ? city->level : 0) < minLevel &&
      !AccountManager::Instance().AnyAccountBinded()) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_chat_hq_too_low", "0", minLevel));
    return;
  }
  Chat().SendMessage(Chat().CurrentChannelId(), text,
                     ModuleRefer::ModModule().IsModChat() ? ChatMessageResponse::ModType::AsMod
                                                          : ChatMessageResponse::ModType::Normal);
  // Reached after the level check has passed, so a refused text stays in the field.
  _input->SetText("");
}

void ChatUIMediator::UpdateModState() {
  // Asked from the module each time, so the window keeps no copy that could differ.
  const bool isModChat = ModuleRefer::ModModule().IsModChat();
  _modChecked->SetActive(isModChat);
  _modBackground->SetActive(isModChat);
}

void ChatUIMediator::OnModClick() {
  // Switched first, because UpdateModState reads the new state back.
  ModuleRefer::ModModule().SwitchModChat();
  UpdateModState();
}

void ChatUIMediator::OnToggleDataChanged(const DataObject& data) {
  // Draws nothing itself; the redraw follows from OnChannelChanged.
  Chat().SetCurrentChannel(data.Value<ChatChannel>());
}

void ChatUIMediator::OnJoinAlliance() {
  UIManager::Instance().Open(UINameConstant::JoinAllianceUIMediator);
}

void ChatUIMediator::OnLyrConnected() {
  // The groups are joined again and send their histories.
  NLogger::Log("[ChatUIMediator]OnLyrConnected: clear chat messages.");
  // Without this, the histories sent again would be added to the messages already on screen.
  Clear();
}

void ChatUIMediator::OnReportChatCallback(bool success, const BaseServiceResponse&) {
  // A failed report leaves the blocked users as they are and shows no toast here.
  if (success) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_chat_report_success"));
    Chat().LoadBlockedUsers();
  }
}

void ChatUIMediator::OnBlockedUsersUpdate(const IEvent&) {
  // Draws everything again, since IsShown is asked when a message is added and does not touch
  // those already shown.
  InitUI();
}
