// DungeonSkillPanel: the squad's skills in the dungeon's HUD. While it explores, those for the maze with
// their charges; in a fight, those of the fighters and the switch of the automatic fight.
#pragma once

#include "data/db/beast.h"
#include "framework/ui/spin.h"
#include "game/ui/kit.h"

class DungeonSkillPanel : public BaseComponent {
 public:
  using Self = DungeonSkillPanel;
  enum class Mode { None = 0, Explore = 1, Battle = 2 };

  void ChangeMode(Mode mode);
  void UpdateExploreSkillState();
  /// One of the player's beasts has changed.
  void OnDungeonCellChanged(const BeastDatabaseCell& beast);
  /// Whether the beast is in the squad.
  static bool IsExploreBeast(const BeastDatabaseCell& beast);
  void OnTick(float delta);
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateBattleSkillState();
  void UpdateAutoFight();
  void OnAutoFightClick();

  Ref<PartList> _exploreSkills;
  Ref<PartList> _battleSkills;
  Ref<engine::Button> _autoFightBtn;
  Ref<Spin> _autoFightSpin;
  Mode _mode = Mode::None;
};
