// The window of contacts: conversations, friends and the blacklist.
#pragma once

#include "framework/core/event_manager.h"
#include "framework/ui/toggle_button_list.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/chat/chat_message.h"

// Declares a window that holds three pages, their toggles and the unread badges. The caller picks
// the first page through Parameter, and OnToggled keeps the current one in _page. OnOpen and
// Release form a pair around the subscriptions, with _isListening telling whether there is
// anything to undo.
class BlacklistInfoPage;
class ContactDatabaseCell;
class ContactsInfoPage;
class ConversationInfoPage;
class HudRedPoint;

class ContactsMainUIMediator : public UIMediator {
 public:
  using Self = ContactsMainUIMediator;
  // None is no page of its own: as the starting value of _page it differs from all three, so the
  // first selection isn't mistaken for a repeated one.
  enum class Page { None = 0, Private = 1, Contacts = 2, Blacklist = 3 };

  class Parameter : public UIParameter {
   public:
    Page defaultPage = Page::None;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnShow() override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnToggled(const DataObject& data);
  void UpdateContactsRedPoint();
  void UpdatePrivateRedPoint();
  void UpdateModRedPoint();

  void OnRecieveMessage(const ChatMessageResponse& message);
  void OnConversationsChanged(const IEvent& event);
  void OnContactChanged(const std::shared_ptr<ContactDatabaseCell>& row);
  void OnClick_btn_contact_mod();
  void OnClick_btn_contact_player();

  Ref<ToggleButtonList> _toggles;
  Ref<ConversationInfoPage> _pagePrivate;
  Ref<ContactsInfoPage> _pageContacts;
  Ref<BlacklistInfoPage> _pageBlacklist;
  Ref<HudRedPoint> _privateRedPoint;
  Ref<HudRedPoint> _contactsRedPoint;
  Ref<engine::Button> _contactMod;
  Ref<HudRedPoint> _contactModRedPoint;
  Ref<engine::Button> _contactPlayer;
  Ref<HudRedPoint> _contactPlayerRedPoint;
  Ref<HudRedPoint> _modRedPoint;  // the one of the two buttons that is shown
  Page _page = Page::None;
  // True from the moment OnOpen subscribes until the first Release after it.
  bool _isListening = false;
};
