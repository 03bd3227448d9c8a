// Shows the squad's health and its skills at work.
#include "game/features/dungeon_run/hud/my_player_hud.h"

#include "data/config/dungeon_monster.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"

/// An exploration skill that is still at work.
class MyPlayerBuffSlot : public Part<ExploreSkillInfo> {
 public:
  using Self = MyPlayerBuffSlot;
  static void Describe(WindowDescription<Self>& part) {
    Pane icon = part.Size(40, 40).Image(BIND(_icon));
    icon.Size(40, 40).Caption(BIND(_value)).Light().Bold().Small();
  }

 private:
  void OnFeed(const ExploreSkillInfo& info) override;

  Ref<engine::Image> _icon;
  Ref<engine::Text> _value;
};

REGISTER_PART(MyPlayerBuffSlot);
REGISTER_PART(MyPlayerHud);

void MyPlayerBuffSlot::OnFeed(const ExploreSkillInfo& info) {
  // A skill id with no config row leaves the slot's icon and number as they were.
  if (const auto* skill = ConfigRefer::DungeonSkillConfig().Find(info.skill_id)) {
    ShowSprite(_icon, skill->Icon);
    // A duration of 3 shows "3". One below zero gets past the filter in MyPlayerHud::Initialize,
    // which drops only 0, and shows its icon with no number.
    _value->SetText(info.duration >= 1 ? std::to_string(info.duration) : "");
  }
}

void MyPlayerHud::Describe(WindowDescription<Self>& part) {
  Pane column = part.Size(320, 0).Column().Spacing(4);
  column.Bar(BIND(_healthSlider)).Size(320, 30).Caption(BIND(_healthText)).Light().Bold();
  column.Repeat<MyPlayerBuffSlot>(BIND(_buffBar)).Sideways();
}

void MyPlayerHud::Initialize() {
  // With no run there is nothing to read, so the bar, text and buff slots keep their present
  // state.
  const auto run = DungeonBattleController::Instance().CurrentRun();
  if (!run) {
    return;
  }
  SetHealthNumber(run->hp, run->max_hp);
  std::vector<ExploreSkillInfo> atWork = run->ExploreSkillInfos();
  // The filter works on a local vector, so the run's own list keeps its finished skills. Without
  // it they would still take up a slot, with an icon and an empty caption.
  std::erase_if(atWork, [](const ExploreSkillInfo& info) { return info.duration == 0; });
  _buffBar->SetItems(atWork);
}

void MyPlayerHud::SetHealthProgress(float progress) {
  _healthSlider->SetValue(progress);
}

void MyPlayerHud::SetHealthNumber(int64_t health, int64_t healthMax) {
  // Bar and text come from the same HealthShown, so both follow one set of limits.
  const HealthShown shown(health, healthMax);
  SetHealthProgress(shown.progress);
  _healthText->SetText(shown.text);
}
