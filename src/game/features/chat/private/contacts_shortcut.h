// ContactsShortcut: the bar beside a private chat with the player's other conversations.
#pragma once

#include "game/features/chat/parameters.h"
#include "game/ui/kit.h"

class ContactsShortcut : public BaseComponent {
 public:
  using Self = ContactsShortcut;

  Signal<const ContactsChatParameter&> OnContactChanged;

  /// With the conversation that the window was opened for, which is listed even without a message.
  void Show(const ContactsChatParameter& first);
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  void Choose(ContactsChatParameter conversation);

  Ref<TableView> _table;
  ContactsChatParameter _first;
  int64_t _chosenChannel = 0;
};
