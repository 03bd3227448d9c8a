/*
 * Draws one task of a list as a card with icon, name and progress, and opens the task's details on
 * a click. OnFeed fills the card from the task, and the level of the stronghold decides whether
 * progress or a lock is shown. A locked card answers a click with the same hint that it displays.
 */
#include "game/features/daily/tasks/task_cell.h"

#include "game/base/module_refer.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/player/player_module.h"

REGISTER_PART(DailyActivityItemCell);

void DailyActivityItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 92).CardRow().Name("p_btn_slot").Grow().OnClick(&Self::OnCellClick);
  card.Image(BIND(_activityIcon, "p_icon_activity")).Size(64, 64);
  Pane lines = card.Column().Spacing(2);
  lines.Text(BIND(_title, "p_panel_title_text")).Bold();
  lines.Text(BIND(_ongoingProgress, "p_value_in_progress"));
  lines.Text(BIND(_completeProgress, "p_value_complete")).Bold().Tinted({0.15f, 0.5f, 0.1f, 1});
  Pane lock = lines.Row(BIND(_lockedGo, "p_locked"));
  lock.Image("sp_icon_lock").Size(24, 24);
  lock.Text(BIND(_lockedHint, "p_text_locked_hint")).Small();
}

void DailyActivityItemCell::OnFeed(const IActivityItemCell& task) {
  const int32_t score = task.GetCurScore();
  const std::string progress = AmountFormat::Whole(score) + "/" + AmountFormat::Whole(task.GetMaxScore());
  _title->SetText(task.GetLocName());
  ShowSprite(_activityIcon, task.GetImage());
  _completeProgress->SetText(progress);
  _ongoingProgress->SetText(progress);
  _lockedHint->SetText(LockHint());
  // One of the three lines shows at a time. A locked task has just the lock; an unlocked one with
  // a maximum of 20 shows the ongoing text at 19 and the complete one at 20.
  SetVisible(_lockedGo, !IsUnlocked());
  SetVisible(_completeProgress, IsUnlocked() && score >= task.GetMaxScore());
  SetVisible(_ongoingProgress, IsUnlocked() && score < task.GetMaxScore());
}

void DailyActivityItemCell::OnCellClick() {
  if (IsUnlocked()) {
    Open<DailyActivityDetailUIMediator>({.cell = &Item()});
  } else {
    Toast(LockHint());
  }
}

bool DailyActivityItemCell::IsUnlocked() const {
  return ModuleRefer::PlayerModule().StrongholdLevel() >= Item().GetUnlockLevel();
}

std::string DailyActivityItemCell::LockHint() const {
  return Utils::I18N("id_stronghold_level_unlock", "1", Item().GetUnlockLevel());
}
