// The conversations page: the latest message of each private chat.
#pragma once

#include "game/ui/kit.h"

class ConversationInfoPage : public BaseComponent {
 public:
  using Self = ConversationInfoPage;
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnAddContactClick();

  Ref<TableView> _table;
  Ref<engine::Button> _addContact;
};
