// DungeonBattleSkillSlot: the button of one active skill of a beast during a fight.
#pragma once

#include "game/features/dungeon_run/skills/squad_skill.h"
#include "game/ui/kit.h"

class DungeonBattleSkillSlot : public Part<BaseSquadSkill> {
 public:
  using Self = DungeonBattleSkillSlot;

  /// The panel calls this every frame.
  void OnTick(float delta);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const BaseSquadSkill& skill) override;
  void OnButtonClick();

  Ref<engine::Image> _skillImage;
  Ref<engine::SceneObject> _caseCD;
  Ref<engine::Image> _cdBg;
  Ref<engine::Text> _cdValue;
  Ref<engine::SceneObject> _highlightGo;
  Ref<engine::Button> _button;
};
