// The pages of contacts, and the badges that stay true while the window is open.
#include "game/features/chat/contacts/contacts_main_ui_mediator.h"

#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "engine/ui/widgets.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/blacklist_info_page.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/contacts/contacts_info_page.h"
#include "game/features/chat/contacts/conversation_info_page.h"
#include "game/features/player/moderation/mod_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/widgets/base_toggle_button.h"
#include "util/localization/i18n.h"

// Runs the contacts window: a group of toggles switches between conversations, contacts and the
// blacklist, and badges show what is unread. OnOpen fills the toggles, subscribes to messages,
// conversation events and contact changes, and then sets the badges. OnToggled activates one page
// and feeds it. The handlers refresh the conversation page and the badges that their event can
// affect. Release undoes the subscriptions, guarded by _isListening, so it can be called again or
// after an OnOpen that stopped early.
REGISTER_WINDOW(ContactsMainUIMediator);

namespace {

// OnOpen and Release both walk this array, so an event added here is subscribed and unsubscribed
// alike.
constexpr std::array ConversationEvents{EventConstant::PRIVATE_CHAT_UNREAD_UPDATE,
                                        EventConstant::PRIVATE_CHAT_DELETE,
                                        EventConstant::TEMP_CONTACTS_UPDATE};

ContactsChatModule& Contacts() {
  return ModuleRefer::ContactsChatModule();
}

}  // namespace

void ContactsMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).FullScreen().Title("id_uppercase_contacts");
  // Three cells for the three entries that OnOpen puts into the data list.
  window.Bind(FIELD(_toggles), "p_toggle_group").Cells<BaseToggleButton>(3);
  window.Bind(FIELD(_privateRedPoint), "p_notification_1");
  window.Bind(FIELD(_contactsRedPoint), "p_notification_3");
  window.Bind(FIELD(_pagePrivate), "p_page_private_and_group");
  window.Bind(FIELD(_pageContacts), "p_page_contacts");
  window.Bind(FIELD(_pageBlacklist), "p_page_blacklist");
  window.Bind(FIELD(_contactMod), "p_btn_contact_mod").Click(&Self::OnClick_btn_contact_mod);
  window.Child<engine::Text>("p_text_contact_mod").Label("id_uppercase_contact_mod");
  window.Bind(FIELD(_contactModRedPoint), "p_notification_mod");
  window.Bind(FIELD(_contactPlayer), "p_btn_contact_player").Click(&Self::OnClick_btn_contact_player);
  window.Child<engine::Text>("p_text_contact_player").Label("mod_reply_button");
  window.Bind(FIELD(_contactPlayerRedPoint), "p_notification_player");
  // OnOpen does nothing without a Parameter, so the sample has to supply one with a page.
  window.Sample([] {
    auto parameter = std::make_shared<Parameter>();
    parameter->defaultPage = Page::Contacts;
    return parameter;
  });
}

void ContactsMainUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // A missing parameter or one of another type leaves the window without data and subscriptions.
  // _isListening stays false, and Release then skips its second half.
  if (!given) {
    return;
  }
  _toggles->SetDataList(std::vector<DataObject>{Page::Private, Page::Contacts, Page::Blacklist});
  // The labels follow the order of the data list above: the first one belongs to Page::Private,
  // and so on.
  _toggles->SetButtonLabel(
      {Utils::I18N("id_conversations"), Utils::I18N("id_uppercase_contacts"), Utils::I18N("id_blacklist")});
  // Added before the default is chosen, so that the listener is in place for that first selection.
  _toggles->AddDataToggleListener(To<&Self::OnToggled>(this));
  _toggles->SetDefaultData(given->defaultPage);
  // Fed whatever the default page is, because the handlers call UpdateUI on this page even while
  // another one is shown.
  _pagePrivate->FeedData(nullptr);

  _isListening = true;
  Contacts().OnReceive.Add(To<&Self::OnRecieveMessage>(this));
  for (const char* event : ConversationEvents) {
    EventManager::Instance().AddListener(event, To<&Self::OnConversationsChanged>(this));
  }
  DBRefer::ContactDatabase().OnChanged.Add(To<&Self::OnContactChanged>(this));

  const bool isMod = ModuleRefer::ModModule().IsMod();
  _contactPlayer->Object().SetActive(isMod);
  _contactMod->Object().SetActive(!isMod);
  // Just one of the two buttons is active, so later updates need only this badge. It has to be
  // chosen before UpdateModRedPoint, which does nothing while it is null.
  _modRedPoint = isMod ? _contactPlayerRedPoint : _contactModRedPoint;
  UpdateContactsRedPoint();
  UpdatePrivateRedPoint();
  UpdateModRedPoint();
}

void ContactsMainUIMediator::OnShow() {
  UIMediator::OnShow();
  // The conversation events don't refresh this badge, so it is brought up to date whenever the
  // window is shown again.
  UpdateModRedPoint();
}

void ContactsMainUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  Release();
}

void ContactsMainUIMediator::Release() {
  UIMediator::Release();
  // The exchange clears the flag while testing it: the first call after a full OnOpen goes on, a
  // second one returns here.
  if (!std::exchange(_isListening, false)) {
    return;
  }
  _pageContacts->Release();
  _pageBlacklist->Release();
  // The delegates are built anew from the same method and object as in OnOpen; that pair is what
  // identifies the subscription to remove.
  _toggles->RemoveDataToggleListener(To<&Self::OnToggled>(this));
  Contacts().OnReceive.Remove(To<&Self::OnRecieveMessage>(this));
  for (const char* event : ConversationEvents) {
    EventManager::Instance().RemoveListener(event, To<&Self::OnConversationsChanged>(this));
  }
  DBRefer::ContactDatabase().OnChanged.Remove(To<&Self::OnContactChanged>(this));
  _privateRedPoint->Release();
  _contactsRedPoint->Release();
}

// Switches pages. The new page is recorded at once, and choosing the current one again neither
// feeds it nor resets what it shows.
void ContactsMainUIMediator::OnToggled(const DataObject& data) {
  const Page page = data.Value<Page>();
  if (std::exchange(_page, page) == page) {
    return;
  }
  _pagePrivate->Object().SetActive(page == Page::Private);
  _pageContacts->Object().SetActive(page == Page::Contacts);
  _pageBlacklist->Object().SetActive(page == Page::Blacklist);
  if (page == Page::Private) {
    _pagePrivate->FeedData(nullptr);
  } else if (page == Page::Contacts) {
    // Contacts start with the friends each time this page is entered.
    _pageContacts->FeedData(ContactsInfoPage::Page::Friend);
  } else if (page == Page::Blacklist) {
    _pageBlacklist->FeedData(nullptr);
  }
}

void ContactsMainUIMediator::UpdateContactsRedPoint() {
  _contactsRedPoint->FeedData(HudRedPointId::ID_CONTACTS_PENDINGS, Contacts().GetPendingsTipsCount());
}

void ContactsMainUIMediator::UpdatePrivateRedPoint() {
  _privateRedPoint->FeedData(HudRedPointId::ID_CONTACTS_PRIVATE_TOTAL, Contacts().GetTotalUnreadCount());
}

void ContactsMainUIMediator::UpdateModRedPoint() {
  // OnShow can come here without OnOpen having chosen a badge, as happens when the parameter was
  // rejected.
  if (_modRedPoint) {
    _modRedPoint->FeedData(HudRedPointId::ID_MOD_CHAT_TOTAL, Contacts().GetModUnreadCount());
  }
}

// The message isn't inspected: one of a moderator conversation and one of a private chat are
// counted apart, so both totals are read again.
void ContactsMainUIMediator::OnRecieveMessage(const ChatMessageResponse&) {
  _pagePrivate->UpdateUI();
  UpdatePrivateRedPoint();
  UpdateModRedPoint();
}

void ContactsMainUIMediator::OnConversationsChanged(const IEvent&) {
  UpdatePrivateRedPoint();
  _pagePrivate->UpdateUI();
}

// A changed contact can be a new or an answered invitation, which alters the badge, or a friend
// gained or lost, which alters how conversations are shown.
void ContactsMainUIMediator::OnContactChanged(const std::shared_ptr<ContactDatabaseCell>&) {
  UpdateContactsRedPoint();
  _pagePrivate->UpdateUI();
}

void ContactsMainUIMediator::OnClick_btn_contact_mod() {
  ModuleRefer::ModModule().ConcatMod();
}
void ContactsMainUIMediator::OnClick_btn_contact_player() {
  ModuleRefer::ModModule().Reply();
}
