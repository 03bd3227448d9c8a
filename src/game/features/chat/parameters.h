// What the windows of chats and contacts are opened with.
#pragma once

#include <cstdint>
#include <string>

#include "framework/ui/kit/window_parameter.h"
#include "game/features/chat/chat_message.h"

struct Emoji;

DECLARE_WINDOW(ChatUIMediator, void);
DECLARE_WINDOW(CommunityUIMediator, void);
DECLARE_WINDOW(CommunityGuideUIMediator, void);

/// The card of what can be done with another player. Its opener chooses the buttons.
struct ChatAvatarParameter {
  /// Flags.
  enum BtnType : int {
    View = 1,
    Chat = 2,
    Mail = 4,
    AddContact = 8,
    ReportPortrait = 16,
    ReportChat = 32,
    RemoveContact = 64,
    Block = 128,
    CancelBlock = 256,
    Mute = 512,
    ReportMod = 1024,
    ChatAsMod = 2048,
    ChatToMod = 4096,
  };

  int64_t u_id = 0;
  std::string name;
  std::string title;
  int butttonType = 0;
  bool isModerator = false;          // nobody learns which player he is
  Delegate<void(BtnType)> callBack;  // when the server has agreed to a change of the relation
};
DECLARE_WINDOW(ChatAvatarUIMediator, ChatAvatarParameter);

struct ChatTextParameter {
  ChatMessageResponse message;
};
DECLARE_WINDOW(ChatTextUIMediator, ChatTextParameter);

struct EmojiParameter {
  Delegate<void(const Emoji&)> callback;
  Delegate<void()> onClose;
};
DECLARE_WINDOW(EmojiUIMediator, std::optional<EmojiParameter>);

struct ContactsMainParameter {
  enum class Page { None = 0, Private = 1, Contacts = 2, Blacklist = 3 };
  Page defaultPage = Page::Private;
};
DECLARE_WINDOW(ContactsMainUIMediator, std::optional<ContactsMainParameter>);

/// The search for players; by default, for new contacts. Its texts are keys, or finished texts.
struct ContactSearchParameter {
  bool use_apply = true;  // found players can be invited
  std::string ui_title = "chat_group_new_choose_member";
  std::string msg_key = "Contact:SearchUser";  // the query
  std::string ui_haveno_data = "chat_search_contact_tip";
  std::string ui_toast_nofound = "chat_search_contact_not_found";  // for words that are too short
  std::string no_results = "chat_search_contact_not_found";
};
DECLARE_WINDOW(ContactAddUIMediator, std::optional<ContactSearchParameter>);

struct ContactsChatParameter {
  int64_t targetChannel = 0;  // the partner's own one
  int64_t targetUid = 0;
  ChatMessageResponse::ModType modType = ChatMessageResponse::ModType::Normal;
};
DECLARE_WINDOW(ContactsChatUIMediator, ContactsChatParameter);

struct PrivateChatSettingParameter {
  int64_t targetChannelId = 0;
  ChatMessageResponse::ModType modType = ChatMessageResponse::ModType::Normal;
};
DECLARE_WINDOW(PrivateChatSettingUIMediator, PrivateChatSettingParameter);
