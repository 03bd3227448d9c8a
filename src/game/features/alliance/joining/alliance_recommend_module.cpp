// When an alliance is offered, and which one.
#include "game/features/alliance/joining/alliance_recommend_module.h"

#include "engine/math/random.h"
#include "framework/core/data_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/scene_manager.h"
#include "game/base/feature_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/city/city_scene.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/scene_states.h"

// Runs the offers on a timer. Tick asks the server for alliances once the time is up,
// TryShowRecommendUI picks one at random from the answer into _offer, and the popup opens at once
// or when the player next enters the city or the kingdom. Closing the popup drops the offer and
// starts the wait for the next. Joining an alliance stops the offers, and OnUserInfoModified
// starts them again once the player qualifies.
REGISTER_MODULE(AllianceRecommendModule, Wake::BeforeFirstData);

namespace {

constexpr int64_t SecondsToFirstOffer = 60;
constexpr int64_t SecondsBetweenOffers = 300;

bool ShowsOffers(std::type_index scene) {
  return scene == typeid(CityScene) || scene == typeid(KingdomScene);
}

bool IsInCityOrKingdom() {
  // A dynamic_cast of a null pointer gives null, so having no current state counts as being
  // elsewhere.
  const State* state = GameFacade::Instance().GameStateMachine().CurrentState().get();
  return dynamic_cast<const CityState*>(state) || dynamic_cast<const KingdomState*>(state);
}

}  // namespace

void AllianceRecommendModule::OnRegister() {
  Listen().Event(EventConstant::ALLIANCE_RECOMMEND_UI_CLOSED, &Self::OnRecommendUIClosed);
  Listen().Event<SceneEnterEvent>("sceneEnterEvent", [this](const SceneEnterEvent& entered) {
    if (ShowsOffers(entered.SceneType)) {
      TryReOpenRecommendUI();
    }
  });
  Listen().Event<SceneExitEvent>("sceneExitEvent", [](const SceneExitEvent& left) {
    // This handler leaves _offer alone, so the next entry can bring back the same alliance.
    if (ShowsOffers(left.SceneType)) {
      CloseWindow<AllianceRecommendUIMediator>();
    }
  });
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::OnUserInfoModified);
  Listen().EverySecond(&Self::Tick);
}

void AllianceRecommendModule::FirstLoginCheckRecommend() {
  CheckRecommendEnable();
  NLogger::LogChannel(ModuleName, "The first login check recommend is  {0}", _isRecommendEnable);
  if (_isRecommendEnable) {
    AddNextShowRecommendTime(SecondsToFirstOffer);
  }
}

bool AllianceRecommendModule::IsTimeToShowRecommend() const {
  // The comparison is strict: an offer due at 1060 first counts as ready at 1061.
  return _nextRecommendTime < ServerTime::Now();
}

void AllianceRecommendModule::CheckRecommendEnable() {
  _isRecommendEnable =
      !ModuleRefer::PlayerModule().IsInAllince() &&
      ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::ALLIANCE_RECOMMEND_LEVEL);
}

void AllianceRecommendModule::AddNextShowRecommendTime(int64_t seconds) {
  NLogger::LogChannel(ModuleName, "The next show recommend ui is after {0} seconds", seconds);
  _nextRecommendTime = ServerTime::Now() + seconds;
}

void AllianceRecommendModule::Tick() {
  if (!_isRecommendEnable || !IsTimeToShowRecommend()) {
    return;
  }
  if (!_offer) {
    SendGetAllianceRecommend();
  }
  // The next time is set whether or not a request went out, so an empty or lost answer is followed
  // by another try about 300 seconds later, not at the next tick.
  AddNextShowRecommendTime(SecondsBetweenOffers);
}

void AllianceRecommendModule::SendGetAllianceRecommend() {
  if (const auto& user = ModuleRefer::PlayerModule().UserInfo()) {
    ModuleRefer::AllianceModule()
        .SendRecommendAllianceRequest(user->language, 1, 0, {}, true)
        .Then(this, &Self::TryShowRecommendUI);
  }
}

void AllianceRecommendModule::TryShowRecommendUI(const BaseServiceResponse& response) {
  // The player may have joined an alliance while the answer was on its way, so the right to an
  // offer is checked again. An empty list stops here too, before an index is drawn for it.
  CheckRecommendEnable();
  const auto alliances = DataUtils::ToObject<RecommendAllianceListResult>(response.payload).list;
  if (!_isRecommendEnable || alliances.empty()) {
    return;
  }
  _offer =
      alliances[static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int32_t>(alliances.size())))];
  if (IsInCityOrKingdom()) {
    TryReOpenRecommendUI();
  }
}

void AllianceRecommendModule::TryReOpenRecommendUI() const {
  if (_offer && !UIManager::Instance().IsOpened(UINameConstant::AllianceRecommendUIMediator)) {
    Open<AllianceRecommendUIMediator>({.allianceData = *_offer});
  }
}

void AllianceRecommendModule::OnRecommendUIClosed() {
  AddNextShowRecommendTime(SecondsBetweenOffers);
  _offer.reset();
}

void AllianceRecommendModule::OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  if (user->uid != player.Uid()) {
    return;
  }
  if (_isRecommendEnable && player.IsInAllince()) {
    _isRecommendEnable = false;
    _offer.reset();
    CloseWindow<AllianceRecommendUIMediator>();
  } else if (!_isRecommendEnable) {
    // The time is set only on the change from disabled to enabled. Otherwise each change to the
    // player's row would push the offer another 60 seconds away.
    CheckRecommendEnable();
    if (_isRecommendEnable) {
      AddNextShowRecommendTime(SecondsToFirstOffer);
    }
  }
}
