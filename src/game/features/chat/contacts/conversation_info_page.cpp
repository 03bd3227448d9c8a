// The list of private chats.
#include "game/features/chat/contacts/conversation_info_page.h"

#include "data/db/db_refer.h"
#include "data/db/user_info.h"
#include "engine/ui/widgets.h"
#include "framework/core/server_time.h"
#include "framework/ui/table_view.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/chat/chat_portraits.h"
#include "game/features/chat/contacts/contact_add_ui_mediator.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/emoji/emoji_module.h"
#include "game/features/chat/private/contacts_chat_ui_mediator.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "util/localization/text_helpers.h"
#include "util/localization/time_texts.h"

REGISTER_PART(ConversationItem);
REGISTER_PART(ConversationInfoPage);

void ConversationItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_normal), "p_base_slot_normal");
  part.Bind(FIELD(_sticky), "p_base_slot_top_sticky");
  part.Base<ContactRow>();
  part.Bind(FIELD(_textContent), "p_text_content");
  part.Bind(FIELD(_textTime), "p_text_time");
  part.Bind(FIELD(_mute), "p_icon_mute");
  part.Bind(FIELD(_badge), "p_notification");
  part.Bind(FIELD(_online), "p_icon_online_status");
  part.Bind(FIELD(_temporary), "p_temp_contact");
  part.Child<engine::Text>("p_text_temp_contact").Label("contacts_temporary").In("p_temp_contact");
  part.Child<engine::Button>("p_btn_slot").Click(&Self::OnClick);
}

void ConversationItem::OnFeedData(const DataObject& data) {
  auto* message = data.As<ChatMessageResponse>();
  _chatMessage = message ? std::optional(*message) : std::nullopt;
  if (!message) {
    return;
  }
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  _othersChannel = ContactsChatHelper::TryGetOthersChannel(*message);
  const auto partner = DBRefer::UserInfoDatabase().GetUserInfoByChannel(_othersChannel);
  if (!partner) {
    return;
  }
  LoadPlayer(partner->uid);
  Utils::TextOutOfWrap(*_textContent,
                       ModuleRefer::EmojiModule().ConvertEmoji(_chatMessage->GetText(),
                                                               static_cast<float>(_textContent->FontSize())));
  _textTime->SetText(Utils::FormattedMillisecondsAgo(ServerTime::Instance().ServerTimestampInMilliseconds() -
                                                     message->Timestamp()));
  constexpr auto Normal = ChatMessageResponse::ModType::Normal;
  const auto& settings = contacts.GetChatSettings(Normal);
  const bool isMute = settings.IsMute(_othersChannel);
  const bool isSticky = settings.IsStickyTop(_othersChannel);
  _mute->SetActive(isMute);
  _sticky->SetActive(isSticky);
  _normal->SetActive(!isSticky);
  _badge->FeedData(HudRedPointId::ID_CONTACTS_PRIVATE_OUTTER, contacts.GetUnreadCount(_othersChannel, Normal),
                   isMute);
  ChatPortraits::ShowOnline(*_online, _othersChannel, partner->uid);
  _temporary->SetActive(contacts.IsTempContact(partner->uid));
}

void ConversationItem::OnClick() {
  if (_chatMessage) {
    auto chat = std::make_shared<ContactsChatUIMediator::Parameter>();
    chat->targetChannel = _othersChannel;
    chat->targetUid = ContactsChatHelper::TryGetOthersUid(*_chatMessage);
    UIManager::Instance().Open(UINameConstant::ContactsChatUIMediator, chat);
  }
}

void ConversationInfoPage::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_table), "p_item_table").Cells<ConversationItem>();
  part.Bind(FIELD(_noPrivate), "p_no_private");
  part.Child<engine::Text>("p_text_no_private").Label("chat_contacts_add_tip").In("p_no_private");
  part.Bind(FIELD(_addContact), "p_btn_add_contact").Click(&Self::OnAddContactClick);
  part.Bind(FIELD(_addGroup), "p_btn_add_group").Click(&Self::OnAddGroupClick).Hidden();
}

void ConversationInfoPage::FeedData(const DataObject&) {
  Bind();
  _addContact->Object().SetActive(true);
  _addGroup->Object().SetActive(false);  // there are no chats of groups yet
  UpdateUI();
}

void ConversationInfoPage::UpdateUI() {
  const auto messages =
      ModuleRefer::ContactsChatModule().GetAllLatestChatMessages(ChatMessageResponse::ModType::Normal);
  _table->clear(false);
  for (const ChatMessageResponse& message : messages) {
    _table->addChildAt(std::make_shared<ChatMessageResponse>(message), 0);
  }
  _noPrivate->SetActive(messages.empty());
}

void ConversationInfoPage::Release() {
  BaseComponent::Release();
  if (_table) {
    _table->clear();
    _table->Release();
  }
}

void ConversationInfoPage::OnAddContactClick() {
  ContactAddUIMediator::OpenForContacts();
}
