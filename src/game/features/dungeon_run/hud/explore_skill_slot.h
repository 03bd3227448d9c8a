// DungeonExploreSkillSlot: an exploration skill in the dungeon's HUD, with the charge that it has gathered.
#pragma once

#include "game/ui/kit.h"

class BlockProgressBar;
class DungeonSkillConfigCell;

struct ExploreSkillData {
  const DungeonSkillConfigCell* skillConfigCell = nullptr;
  int32_t current = 0;  // charge
};

class DungeonExploreSkillSlot : public Part<ExploreSkillData> {
 public:
  using Self = DungeonExploreSkillSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const ExploreSkillData& data) override;
  void OnBtnClick();

  Ref<engine::Button> clickBtn;
  Ref<engine::Image> _skillImage;
  Ref<engine::SceneObject> _select;
  Ref<engine::Slider> _normalProgress;
  Ref<BlockProgressBar> _blockProcress;
};
