// Shows a skill's cool-down, and has the beast use it next.
#include "game/features/dungeon_run/hud/battle_skill_slot.h"

#include <limits>

#include "game/base/dungeon_events.h"

// Draws one battle skill with a dark cover that shrinks as it cools down and a ring while it is
// chosen. OnFeed sets the icon and the ring, and OnTick then follows the skill frame by frame. A
// tap changes nothing in the skill here: it raises an event with the ids of the beast and the
// skill.
REGISTER_PART(DungeonBattleSkillSlot);

void DungeonBattleSkillSlot::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(96, 96).Stack(BIND(_button)).Size(96, 96).OnClick(&Self::OnButtonClick);
  Pane disc = slot.Stack().Size(84, 84).At(Edge::Middle, {0, 0});  // round, also where the panel is narrow
  disc.Cover(BIND(_skillImage), "sp_round");
  Pane waiting = disc.Stack(BIND(_caseCD)).Size(84, 84).Hidden();
  waiting.Cover(BIND(_cdBg), "sp_round").Tinted({0, 0, 0, 0.6f});
  waiting.Text(BIND(_cdValue)).Centered().Light().Bold().Large();
  disc.Cover(BIND(_highlightGo), "sp_ring").Tinted({1, 0.82f, 0.2f, 1}).Hidden();
}

void DungeonBattleSkillSlot::OnFeed(const BaseSquadSkill& skill) {
  // The fill amount set in OnTick uncovers the icon like a clock hand: 0.25 leaves a quarter dark.
  _cdBg->SetFillMethod(engine::Image::FillMethod::Radial360);
  ShowSprite(_skillImage, skill.GetSkillIcon());
  SetVisible(_highlightGo, skill.PrepareFire);
  // Brings the cool-down up to date at once, without waiting for the next frame.
  OnTick(0);
}

void DungeonBattleSkillSlot::OnTick(float /*delta*/) {
  if (!HasItem()) {
    return;
  }
  const BaseSquadSkill::CDInfo coolDown = Item().GetCDInfo();
  // For a float, min() is the smallest normal positive number, not the most negative one, so this
  // asks for anything above zero.
  const bool isWaiting = coolDown.leftPercet > std::numeric_limits<float>::min();
  SetVisible(_caseCD, isWaiting);
  if (isWaiting) {
    _cdBg->SetFillAmount(coolDown.leftPercet);
    _cdValue->SetText(Format("{0:#0.0}", coolDown.left));
  }
  // The tick only takes the ring away; OnFeed and a tap put it on.
  if (!Item().PrepareFire) {
    SetVisible(_highlightGo, false);
  }
}

void DungeonBattleSkillSlot::OnButtonClick() {
  const DungeonActorPtr owner = HasItem() ? Item().Owner() : nullptr;
  // The visible ring and cover serve as the state: a skill that is already chosen or still cooling
  // down ignores the tap.
  if (!owner || _highlightGo->ActiveSelf() || _caseCD->ActiveSelf()) {
    return;
  }
  RaiseEvent(
      DungeonBattleSkillChooseEvent(owner->DataSystem().GetActorID(), Item().SkillConfigCell().InternalId));
  SetVisible(_highlightGo, true);
}
