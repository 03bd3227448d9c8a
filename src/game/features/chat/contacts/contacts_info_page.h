// The contacts page: friends, members of the alliance, and invitations that wait for an answer.
#pragma once

#include <string>
#include <vector>

#include "game/ui/kit.h"

class ContactsInfoPage : public BaseComponent {
 public:
  using Self = ContactsInfoPage;
  enum class Page { Friend, Alliance, Pending };

  /// From now on the lists follow the player's contacts, too.
  void Show(Page page);
  static void Describe(WindowDescription<Self>& part);

 private:
  enum class List { Players, Pendings };

  // They list those whose names contain the text.
  void FilterFriends(const std::string& name);
  void FilterAlliance(const std::string& name);
  void ListPlayers(const std::vector<int64_t>& players, const std::string& name);
  void GeneratePendings();
  void UpdateTitleChange();
  void UpdatePendingRedPoint();

  void ToggleStateChange();
  void UpdateList();
  void OnTabChosen(int) { ToggleStateChange(); }
  void OnSearchClick();
  void FindPlayers();
  void OnAddFriendButtonPressed();

  Ref<TabPages> _toggles;
  Ref<StateSwitch> _lists;
  Ref<engine::InputField> _search;
  Ref<engine::Button> _buttonSearch;
  Ref<TableView> _players;
  Ref<engine::Text> _textEmpty;
  Ref<TableView> _pendings;
};
