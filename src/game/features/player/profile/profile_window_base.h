// ProfileWindowBase: who a lord is, as the player's own profile and that of another show it.
#pragma once

#include "game/ui/kit.h"

class AllianceSymbol;
class PlayerEquipmentSlots;
class UserInfoDatabaseCell;

class ProfileWindowBase : public UIMediator {
 public:
  using Self = ProfileWindowBase;

  void OnOpen(const UIManager::Parameter&) override {}
  void OnClose(const UIManager::Parameter&) override {}
  /// Has the columns "left", with the "stage", and "right", with the card of "facts".
  /// That has the rows "name" and "motto".
  static void Describe(WindowDescription<Self>& window);

 protected:
  void ShowIdentity(const UserInfoDatabaseCell& lord, int64_t kid);

  Ref<engine::Text> _mottoText;

 private:
  void OnCopyNameClicked();

  Ref<engine::Image> _2DPreview;
  Ref<AllianceSymbol> _symbol;
  Ref<engine::Text> _playerName;
  Ref<engine::Text> _allianceName;
  Ref<engine::Text> _kingdomName;
  Ref<engine::Button> _copyNameButton;
};
