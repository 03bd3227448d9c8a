// Kept in a preference.
#include "game/features/guidance/cinematic/cinematic_module.h"

#include "engine/system/preferences.h"
#include "game/base/module_catalogue.h"
#include "game/base/preference_constant.h"

// Remembers whether the intro was completed as 1 or 0 in the engine's preferences; Completed takes
// any number other than 1 as not completed.
REGISTER_MODULE(CinematicModule);

bool CinematicModule::Completed() const {
  return engine::Preferences::GetInt(CinematicConstant::PLAYER_PREFS_COMPELED) == 1;
}

void CinematicModule::SetCompleted(bool isCompleted) {
  engine::Preferences::SetInt(CinematicConstant::PLAYER_PREFS_COMPELED, isCompleted ? 1 : 0);
}
