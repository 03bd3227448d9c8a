// The scheduler, and the order of start-up.
#include "game/startup/preloading_module.h"

#include "engine/frame_pace.h"
#include "framework/core/game_facade.h"
#include "framework/core/time_utils.h"
#include "game/base/module_catalogue.h"
#include "game/startup/load_states/account_state.h"
#include "game/startup/load_states/check_user_exist_state.h"
#include "game/startup/load_states/cinematic_state.h"
#include "game/startup/load_states/europe_state.h"
#include "game/startup/load_states/init_data_state.h"
#include "game/startup/load_states/init_manifest_state.h"
#include "game/startup/load_states/parse_configs_state.h"
#include "game/startup/load_states/preloading_end_state.h"
#include "game/startup/load_states/prepare_asset_state.h"
#include "game/startup/load_states/prepare_ota_state.h"
#include "game/startup/load_states/prepare_payment_state.h"
#include "game/startup/load_states/sync_asset_bundle_state.h"
#include "game/startup/load_states/sync_configs_state.h"
#include "game/startup/load_states/sync_languages_state.h"
#include "game/startup/load_states/sync_loader_state.h"
#include "util/localization/i18n.h"

// Runs start-up as a chain of load states. SetupSubStates links them and fills the waiting list;
// after that, Tick retires finished states, ticks the running ones, enters those that have become
// free and works out the progress. A state moves from _allLoadState through _allExcutingState to
// _allCompleteState, so the three sizes together stay the total that the progress is measured by.
REGISTER_MODULE(PreloadingModule);

namespace {

/// After each step. Whoever takes longer downloads, or waits for the player.
constexpr double SecondsToHurry = 2;

}  // namespace

void PreloadingModule::OnRegister() {
  GameFacade::Instance().AddTicker(this);
}

void PreloadingModule::OnRemove() {
  GameFacade::Instance().RemoveTicker(this);
  // The list is emptied before the first Exit, so an Exit that leads back here finds nothing to
  // end twice. States that still wait were never entered and get no Exit.
  for (const auto& state : std::exchange(_allExcutingState, {})) {
    state->Exit();
  }
}

void PreloadingModule::SetupSubStates() {
  SetupSubStates({
      std::make_shared<InitManifestState>(),
      std::make_shared<PrepareAssetState>(),
      std::make_shared<AccountState>(),
      std::make_shared<SyncConfigsState>(),
      std::make_shared<SyncAssetBundleState>(),
      std::make_shared<ParseConfigsState>(),
      std::make_shared<PreparePaymentState>(),
      std::make_shared<CheckUserExistState>(),
      std::make_shared<PrepareOtaState>(),
      std::make_shared<InitDataState>(),
      std::make_shared<SyncLanguagesState>(),
      std::make_shared<EuropeState>(),
      std::make_shared<CinematicState>(),
      std::make_shared<SyncLoaderState>(),
      std::make_shared<PreloadingEndState>(),
  });
}

void PreloadingModule::SetupSubStates(States states) {
  // Starts at 1, as the first state waits for nothing.
  for (size_t i = 1; i < states.size(); ++i) {
    states[i]->AddDependence(states[i - 1]);
  }
  _allLoadState = std::move(states);
}

void PreloadingModule::Tick(float delta) {
  // Backwards, because the erase moves later entries down: taking out index 2 leaves 0 and 1,
  // which are still to come, in place. The local copy of the pointer keeps the state alive between
  // the two lists.
  for (size_t i = _allExcutingState.size(); i-- > 0;) {
    const auto state = _allExcutingState[i];
    if (state->Finished()) {
      state->Exit();
      std::erase(_allExcutingState, state);
      _allCompleteState.push_back(state);
    }
  }
  // Walks a copy, so a state whose Tick changes the list doesn't break the loop.
  for (const auto& state : States(_allExcutingState)) {
    state->Tick(delta);
  }
  // A follower is looked at before the state it waits for. If that one enters and finishes at
  // once, the follower still enters a frame later at the earliest.
  for (size_t i = _allLoadState.size(); i-- > 0;) {
    const auto state = _allLoadState[i];
    if (state->AllDepenceAlreadyFinished()) {
      state->Enter();
      _lastStep = TimeUtils::RealtimeSinceStartup();
      _allExcutingState.push_back(state);
      std::erase(_allLoadState, state);
    }
  }
  UpdateProgress();
  // A state entered at 10 s has the frames hurried until 12 s, unless another one enters meanwhile
  // and starts the time anew.
  if (TimeUtils::RealtimeSinceStartup() - _lastStep < SecondsToHurry) {
    engine::FramePace::Hurry();
  }
}

void PreloadingModule::UpdateProgress() {
  // Also keeps the division below from a total of zero when no states were set up.
  if (Finished()) {
    _progress = 1;
    return;
  }
  // With 15 states, 3 complete and one running at 0.5, the result is 3/15 + 0.5/15, about 0.23.
  const float share =
      1.0f / static_cast<float>(_allLoadState.size() + _allExcutingState.size() + _allCompleteState.size());
  _progress = share * static_cast<float>(_allCompleteState.size());
  for (const auto& state : _allExcutingState) {
    _progress += share * state->Progress();
  }
}

std::string PreloadingModule::Description() const {
  return _allExcutingState.empty() ? Utils::I18N("loading_base") : _allExcutingState.front()->Description();
}
