// The moments of the dungeon's tutorials.
#include "game/features/dungeon_run/guide/beast_dungeon_tutorial_module.h"

#include <algorithm>

#include "data/config/dialog.h"
#include "game/base/event_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/dungeon/entrance/beast_dungeon_entry.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/parameters.h"
#include "game/features/guidance/tutorial/tutorial_data.h"

// Ties moments of a dungeon run to tutorial sequences. Events for the start of a run, a fight that
// is ready and a blood pickup lead to the newbie module, which keeps what is finished; the store
// guide is begun by a direct call. The skill tutorial also holds the fight until it ends or is
// cancelled.
REGISTER_MODULE(BeastDungeonTutorialModule, Wake::AfterLoading);

void BeastDungeonTutorialModule::OnRegister() {
  Listen().Event(EventConstant::TUTORIAL_DUNGEON_START, &BeastDungeonTutorialModule::OnRunStarted);
  Listen().Event(EventConstant::BEAST_DUNGEON_BATTLE_READY, &BeastDungeonTutorialModule::OnFightReady);
  Listen().Event(EventConstant::BEAST_DUNGEON_PICKUP_BLOOD,
                 [] { ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceDungeonPickupBlood); });
}

// Null without a city scene, without an entry in it, or when the entry is of another type; the
// cast passes a null on.
BeastDungeonEntry* BeastDungeonTutorialModule::FindEntry() const {
  const auto* city = SceneRefer::CityScene();
  return city ? dynamic_cast<BeastDungeonEntry*>(city->DungeonEntry.Get()) : nullptr;
}

void BeastDungeonTutorialModule::OnRunStarted() {
  auto& tutorials = ModuleRefer::NewbieModule();
  // The dialog is opened directly and not through Begin, so this method has to check and set the
  // finished mark itself.
  if (tutorials.CheckFinished(NewbieModule::SequenceDungeonBattleStart)) {
    return;
  }
  if (const auto* dialog =
          ConfigRefer::DialogGroupConfig().Find("dungeon_tutorial_dialog_move")) {  // not content
    Open<TalkDialogUIMediator>({.i_dialog = dialog->InternalId});
  }
  // Set even when the dialog wasn't found, so later runs don't look for it again.
  tutorials.SetFinished(NewbieModule::SequenceDungeonBattleStart);
}

/// The fight waits until the player has seen how skills are used.
void BeastDungeonTutorialModule::OnFightReady() {
  // The pause must depend on Begin: if no tutorial started, no end of one would come to resume the
  // fight.
  if (!ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceDungeonSkill)) {
    return;
  }
  DungeonBattleController::Instance().PauseBattle();
  // Completing and cancelling both lead here. Ending the listeners drops both, so the end of some
  // later tutorial doesn't resume a fight that this method never paused.
  const auto resume = [this] {
    DungeonBattleController::Instance().ResumeBattle();
    _untilTutorialEnds.End();
  };
  _untilTutorialEnds.Event(EventConstant::TUTORIAL_END, resume);
  _untilTutorialEnds.Event(EventConstant::TUTORIAL_CANCEL, resume);
}

void BeastDungeonTutorialModule::CheckStoreGuide() {
  ModuleRefer::NewbieModule().Begin(NewbieModule::SequenceDungeonStore);
}
