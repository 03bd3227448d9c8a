// The times of alliance offers.
#include "game/features/alliance/joining/alliance_recommend_module.h"

#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"

REGISTER_MODULE(AllianceRecommendModule);

void AllianceRecommendModule::FirstLoginCheckRecommend() {
  CheckRecommendEnable();
  NLogger::LogChannel(ModuleName, "The first login check recommend is  {0}", _isRecommendEnable);
  if (_isRecommendEnable) {
    AddNextShowRecommendTime(60);
  }
}

bool AllianceRecommendModule::IsTimeToShowRecommend() const {
  return _nextRecommendTime < ServerTime::Instance().ServerTimestampInSeconds();
}

void AllianceRecommendModule::CheckRecommendEnable() {
  _isRecommendEnable =
      !ModuleRefer::PlayerModule().IsInAllince() &&
      ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::ALLIANCE_RECOMMEND_LEVEL);
}

void AllianceRecommendModule::AddNextShowRecommendTime(int64_t seconds) {
  NLogger::LogChannel(ModuleName, "The next show recommend ui is after {0} seconds", seconds);
  _nextRecommendTime = ServerTime::Instance().ServerTimestampInSeconds() + seconds;
}
