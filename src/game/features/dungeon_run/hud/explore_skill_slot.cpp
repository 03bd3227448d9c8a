// Shows a small charge in blocks and a large one as a bar.
#include "game/features/dungeon_run/hud/explore_skill_slot.h"

#include "data/config/dungeon_monster.h"
#include "game/base/dungeon_events.h"
#include "game/features/dungeon_run/hud/block_progress_bar.h"

// Shows how far an exploration skill is charged and lets the player use it when it is full. OnFeed
// picks blocks for up to ten charges and a bar beyond that; a tap raises an event, which the HUD
// window passes to the skill manager.
REGISTER_PART(DungeonExploreSkillSlot);

void DungeonExploreSkillSlot::Describe(WindowDescription<Self>& part) {
  part.Size(104, 120);
  Pane column = part.Column().Spacing(4).Centered();
  Pane icon = column.Stack(BIND(clickBtn, "p_btn_skill")).Size(96, 96).OnClick(&Self::OnBtnClick);
  icon.Cover(BIND(_select, "p_selected"), "sp_glow");
  icon.Image(BIND(_skillImage, "p_icon_skill")).Size(84, 84).At(Edge::Middle, {0, 0});
  column.Bar(BIND(_normalProgress, "p_progress_bar")).Size(92, 14);
  column.Part(BIND(_blockProcress, "p_case_1"));
}

void DungeonExploreSkillSlot::OnFeed(const ExploreSkillData& data) {
  constexpr int32_t mostBlocks = 10;
  // At least 1, so that the bar never divides by zero and the clamp below has valid limits.
  const int32_t charge = std::max(1, data.skillConfigCell->Charge);
  const int32_t current = std::clamp(data.current, 0, charge);
  ShowSprite(_skillImage, data.skillConfigCell->Icon);
  SetVisible(_blockProcress, charge <= mostBlocks);
  SetVisible(_normalProgress, charge > mostBlocks);
  // A charge of 4 out of 10 fills four of ten blocks; 10 out of 40 sets the bar to 0.25.
  if (charge <= mostBlocks) {
    _blockProcress->SetValue(current, charge);
  } else {
    _normalProgress->SetValue(static_cast<float>(current) / static_cast<float>(charge));
  }
  SetVisible(_select, current >= charge);
}

void DungeonExploreSkillSlot::OnBtnClick() {
  // The configured charge is compared as it is, so a skill with a charge of 0 can be used right
  // away.
  if (Item().current < Item().skillConfigCell->Charge) {
    Toast("toast_dungeon_skill_charge_insufficient");
  } else {
    // The -1 stands for no item: the HUD treats ids below 1 as the skill itself.
    RaiseEvent(DungeonSkillUse(Item().skillConfigCell->InternalId, -1));
  }
}
