// TroopDetailCell: a march that stays somewhere as a reinforcement, with the button that sends it home.
#pragma once

#include "game/features/march/details/troop_parts.h"

class TroopDetailCell : public Part<MarchDatabaseCell> {
 public:
  using Self = TroopDetailCell;
  static void Describe(WindowDescription<Self>& part);

  /// Lets the alliance's officers send the marches of lower ranks home. Holds from the next feeding on.
  bool IsTroopSendBackByTitle = false;

 protected:
  virtual void UpdateTroopRecallButton();
  virtual void OnMarchRecall();
  void ShowButton(std::string_view caption, bool isShown);

  Ref<engine::Button> _buttonCallback;

 private:
  void OnFeed(const MarchDatabaseCell& march) override;

  Ref<MarchDetailUserHeader> _owner;
  Ref<MarchBeastDetailLayout> _beast;
  Ref<MarchDetailLayout> _marchDetailLayout;
  Ref<engine::Text> _textCallback;
};

/// In the player's own embassy, from which he may send anybody home.
class EmbassyTroopDetailCell : public TroopDetailCell {
 public:
  using Self = EmbassyTroopDetailCell;
  static void Describe(WindowDescription<Self>& part) { part.Base<TroopDetailCell>(); }

 private:
  void UpdateTroopRecallButton() override;
  void OnMarchRecall() override;
};
