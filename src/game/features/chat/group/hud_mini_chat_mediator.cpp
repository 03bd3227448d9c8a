// The small chat of the main screen.
#include "game/features/chat/group/hud_mini_chat_mediator.h"

#include "engine/scene/component_type.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/ui/rich_text.h"
#include "game/base/module_refer.h"
#include "game/features/chat/chat_module.h"
#include "game/features/chat/contacts/latest_message.h"
#include "game/features/chat/parameters.h"

// Shows the last two messages of the current chat channel on the main screen and turns touches
// into channel changes or the opening of the full chat. The background part only forwards gestures
// to two delegates, which the window fills in OnOpen. The current channel is kept by ChatModule,
// not here: Refresh asks for it, shows the part that belongs to it and hands over that channel's
// history. Received messages and channel changes lead back to the same Refresh.
REGISTER_COMPONENT(ChatMiniBackgroundMediator);
REGISTER_PART(ChatMiniChannelUIMediator);
REGISTER_WINDOW(HudMiniChatMediator);

void ChatMiniBackgroundMediator::OnEndDrag(engine::PointerEvent&) {
  if (OnDragEnd) {
    OnDragEnd();
  }
}

// A pointer event still marked as dragging is no tap, so a swipe that changes the channel doesn't
// open the chat as well.
void ChatMiniBackgroundMediator::OnPointerClick(engine::PointerEvent& event) {
  if (!event.isDragging && OnClick) {
    OnClick();
  }
}

void ChatMiniChannelUIMediator::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_olderName), "p_mini_chat_message_1_name");
  part.Bind(FIELD(_olderContent), "p_mini_chat_message_1_content");
  part.Bind(FIELD(_name), "p_mini_chat_message_2_name");
  part.Bind(FIELD(_content), "p_mini_chat_message_2_content");
}

void ChatMiniChannelUIMediator::SetData(std::vector<ChatMessageResponse> messages) {
  Bind();
  _olderName->UseAutoArabic(false);
  _name->UseAutoArabic(false);
  // Index of the older of the two messages. With five messages it is 3, so the lines show 3 and 4;
  // with a single one it is 0, so that message stands in the first line and the second stays
  // empty.
  const size_t first = messages.size() > 2 ? messages.size() - 2 : 0;
  Show(first < messages.size() ? &messages[first] : nullptr, *_olderName, *_olderContent);
  Show(first + 1 < messages.size() ? &messages[first + 1] : nullptr, *_name, *_content);
}

void ChatMiniChannelUIMediator::Show(ChatMessageResponse* message, RichText& name, RichText& content) {
  name.SetText(message ? message->full_name + ":" : "");
  content.SetText("");
  if (!message) {
    return;
  }
  engine::Layout::RebuildNow(
      *engine::RectOf(content.Place().Parent()->Object()));  // the name takes its room first
  LatestMessage::ShowText(content, message->GetText());
}

void HudMiniChatMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_bkgController), "p_chat_channel_controller");
  window.Bind(FIELD(_kingdom), "p_kingdom_chat");
  window.Bind(FIELD(_alliance), "p_alliance_chat");
}

void HudMiniChatMediator::OnOpen() {
  Refresh();
  _bkgController->OnDragEnd = To<&Self::SwitchChannel>(this);
  _bkgController->OnClick = [] { Open<ChatUIMediator>(); };
  Listen().On(ModuleRefer::ChatModule().OnReceive, &Self::OnReceive);
  Listen().On(ModuleRefer::ChatModule().OnChannelChanged, &Self::Refresh);
}

void HudMiniChatMediator::Refresh() {
  ChatModule& chat = ModuleRefer::ChatModule();
  const ChatChannel channel = chat.CurrentChannel();
  const bool isAlliance = channel == ChatChannel::Alliance;
  _kingdom->Object().SetActive(!isAlliance);
  _alliance->Object().SetActive(isAlliance);
  (isAlliance ? _alliance : _kingdom)->SetData(chat.GetChannelHistory(channel));
}

void HudMiniChatMediator::SwitchChannel() {
  ChatModule& chat = ModuleRefer::ChatModule();
  // Nothing is drawn here: that is left to Refresh, which listens to OnChannelChanged.
  chat.SetCurrentChannel(chat.CurrentChannel() == ChatChannel::Alliance ? ChatChannel::Kingdom
                                                                        : ChatChannel::Alliance);
}

void HudMiniChatMediator::OnReceive(const ChatMessageResponse& message) {
  // Messages of the other channel need no drawing, as Refresh reads the whole history again after
  // a change of channel.
  if (message.TargetChannel() == ModuleRefer::ChatModule().CurrentChannelId()) {
    Refresh();
  }
}
