// BattleBaseMediator: what both windows of a replay have: the two sides' faces, and the way back.
#pragma once

#include <string>

#include "game/ui/kit.h"

struct OverViewData;

class BattleBaseMediator : public UIMediator {
 public:
  using Self = BattleBaseMediator;

  void OnOpen(const UIManager::Parameter&) override { SetBattleJoiner(); }
  void OnClose(const UIManager::Parameter&) override {}
  bool IsPreventESC() override { return true; }
  bool IsRespondZBlock() override { return false; }

 protected:
  // The viewing player's side and the other: a portrait with the mark of its role, and a name.
  static void DescribePlayerPortrait(Pane pane, float size);
  static void DescribeEnemyPortrait(Pane pane, float size);
  static Pane DescribePlayerName(Pane pane) { return pane.Text(BIND(_myName, "p_text_name_player")); }
  static Pane DescribeEnemyName(Pane pane) { return pane.Text(BIND(_otherName, "p_text_name_enemy")); }

  /// Lets the clouds close, and returns to where the replay was started.
  void BackToLastState() { StartRoutine(Leave()); }

 private:
  engine::Routine Leave();
  void SetBattleJoiner();
  static void ShowLord(const OverViewData& side, engine::Text& name, engine::Image& portrait);
  /// Of one that no player leads, the tables know name and picture.
  static void ShowOpponent(const OverViewData& side, engine::Text& name, engine::Image& portrait);

  Ref<engine::Text> _myName;
  Ref<engine::Text> _otherName;
  Ref<engine::Image> _myPortrait;
  Ref<engine::Image> _otherPortrait;
  Ref<engine::Image> _playerAttacker;
  Ref<engine::Image> _playerDefender;
  Ref<engine::Image> _enemyAttacker;
  Ref<engine::Image> _enemyDefender;
};
