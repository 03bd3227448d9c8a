// Training as the player does it: in the barracks' window, against the local server.
#include "data/config/troops.h"
#include "game/base/module_refer.h"
#include "game/features/military/training/training_module.h"
#include "support/story.h"

using namespace std::chrono_literals;

class TrainingStory : public Story {
 protected:
  Driver& OpenBarracks() { return player.TapBuilding("barracks").Tap("city_building_training"); }

  Driver& ChooseSpearmen() { return OpenBarracks().Tap("p_btn_troop[Spearman]"); }

  static int64_t Spearmen() {
    return ModuleRefer::TrainingModule().GetUnitCountInCity(
        ConfigRefer::UnitStatsConfig().s2i("infantry_t2"));
  }
  void AwaitSpearmen(int64_t count) {
    player.Until("the city has its spearmen", [count] { return Spearmen() == count; });
  }
};

TEST_F(TrainingStory, TroopsAreTrainedAndCollected) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train");
  player.SeesNo("TrainingUIMediator").Skip(1h).TapBuilding("barracks");
  AwaitSpearmen(before + 40);
}

TEST_F(TrainingStory, DiamondsTrainAtOnceAndTheChosenCountStays) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Type("p_input_count", "40").Tap("_buttonInstantTrain");
  AwaitSpearmen(before + 40);
  player.Sees("p_input_count", "40");
}

TEST_F(TrainingStory, ABatchIsCancelled) {
  ChooseSpearmen().Type("p_input_count", "40").Tap("p_btn_train").SeesNo("TrainingUIMediator");
  OpenBarracks().Sees("_textTrainingDetail", "*40 Spearman");
  player.Tap("id_uppercase_cancel").Tap("_buttonConfirm").Sees("p_btn_train");
}

TEST_F(TrainingStory, TroopsAreDismissedOnlyAfterAQuestion) {
  const int64_t before = Spearmen();
  ChooseSpearmen().Tap("id_uppercase_info").Type("TrainingTroopInfoUIMediator/p_input_count", "25");
  player.Tap("_buttonDismiss").Tap("MessageBoxTwoMediator/[id_uppercase_cancel]");
  player.Tap("_buttonDismiss").Tap("MessageBoxTwoMediator/[id_uppercase_confirm]");
  AwaitSpearmen(before - 25);
  player.Sees("TrainingTroopInfoUIMediator/p_input_count", "0");
}

TEST_F(TrainingStory, ALockedKindLeadsToItsBuilding) {
  OpenBarracks().Tap("p_btn_troop[Royal guard]").Sees("_textUnlockCondition", "Needs Barracks at level *");
  player.Tap("id_uppercase_go_to").SeesNo("TrainingUIMediator").Sees("city_building_training");
}
