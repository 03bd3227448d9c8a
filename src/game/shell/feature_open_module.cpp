// The gates of features.
#include "game/shell/feature_open_module.h"

#include <limits>

#include "base/parse_number.h"
#include "data/config/common.h"
#include "data/db/city_tile.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"

// Answers whether a feature is open by one of two ways. Two features follow switches that are set
// from outside; the others compare the player's progress with the level in their row of the config
// table. The row's type decides which progress counts, and the same row supplies the text for a
// closed feature. Nothing is cached, so an answer follows the player's progress at once.
REGISTER_MODULE(FeatureOpenModule, Wake::BeforeFirstData);

namespace {

enum GateType { StrongholdLevel = 1, DungeonDifficulty = 2 };

}  // namespace

bool FeatureOpenModule::IsInitFeature(const std::string& featureName) const {
  return featureName == FeatureNameConstant::INIT_FEATURE_PROFANITY_FILTER ||
         featureName == FeatureNameConstant::INIT_FEATURE_ALLIANCE_CEREMONY;
}

bool FeatureOpenModule::GetInitFeatureState(const std::string& featureName) const {
  // Each name is paired with its own switch, so a feature that isn't one of the two gives false.
  return (featureName == FeatureNameConstant::INIT_FEATURE_PROFANITY_FILTER &&
          userFeature.profanity_filter) ||
         (featureName == FeatureNameConstant::INIT_FEATURE_ALLIANCE_CEREMONY &&
          userFeature.alliance_ceremony);
}

bool FeatureOpenModule::IsFeatureOpen(const std::string& featureName) const {
  // The switched features never reach the table. For the rest, reaching the level exactly is
  // enough.
  return IsInitFeature(featureName) ? GetInitFeatureState(featureName)
                                    : GetCurLevelForFeature(featureName) >= GetFeatureLevel(featureName);
}

bool FeatureOpenModule::IsFeatureOpen(int32_t internalId) const {
  // The number is only translated into the name, so both overloads share one rule.
  return IsFeatureOpen(ConfigRefer::FunctionOpenConfig().i2s(internalId));
}

int32_t FeatureOpenModule::GetFeatureLevel(const std::string& featureName) const {
  const auto* gate = GetFunctionOpenConfigCell(featureName);
  // A feature without a row gets the largest number as its level and 0 as its progress, and so
  // stays closed.
  return gate ? ParseInt(gate->Param) : std::numeric_limits<int32_t>::max();
}

int32_t FeatureOpenModule::GetCurLevelForFeature(const std::string& featureName) const {
  const auto* gate = GetFunctionOpenConfigCell(featureName);
  // No row counts as type 0, which like an unknown type ends in the default with progress 0. With
  // an unknown type a feature is open only if its level is 0 or less.
  switch (gate ? gate->Type : 0) {
    case StrongholdLevel:
      return ModuleRefer::PlayerModule().StrongholdLevel();
    case DungeonDifficulty:
      // The deepest one that is done, whichever the present run or a sweep goes through.
      return ModuleRefer::BeastDungeonModule().MaxDifficulty() - 1;
    default:
      return 0;
  }
}

FunctionOpenConfigCell* FeatureOpenModule::GetFunctionOpenConfigCell(const std::string& featureName) const {
  return ConfigRefer::FunctionOpenConfig().Find(featureName);
}

bool FeatureOpenModule::IsSecondBuildingQueueOpen() const {
  const auto stronghold = ModuleRefer::PlayerModule().Stronghold();
  // A stronghold of level 4 with a job running counts as level five already, so the second queue
  // opens while that upgrade is still under way, ahead of the config's gate.
  const bool isReachingLevelFive = stronghold && stronghold->level == 4 && stronghold->job_id > 0;
  return isReachingLevelFive || IsFeatureOpen(FeatureNameConstant::SECOND_BUILD_QUEUE);
}

std::string FeatureOpenModule::GetCommonTips(const std::string& featureName) const {
  const auto* gate = GetFunctionOpenConfigCell(featureName);
  const int32_t type = gate ? gate->Type : 0;
  // The gate stores the depth that must be done, the tip names the one that must be reached: a
  // level of 3 is told as 4. A feature without a row has type 0 and doesn't get here, where adding
  // 1 to the largest number would overflow.
  if (type == DungeonDifficulty) {  // who has done one depth is let into the next
    return Utils::I18N("dungeon_store_unlock_item_tip", "0", GetFeatureLevel(featureName) + 1);
  }
  return Utils::I18N(type == StrongholdLevel ? "id_hq_unlock_num" : "", "0", GetFeatureLevel(featureName));
}

void FeatureOpenModule::Toast(const std::string& featureName) const {
  ModuleRefer::ToastModule().AddSimpleToast(GetCommonTips(featureName));
}
