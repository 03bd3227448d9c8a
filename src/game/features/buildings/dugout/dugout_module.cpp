/*
 * Tells how many troops hide in the dugout and for how long, and sends the requests that hide and
 * recall them. Counts and times are read afresh on each call from the city row, the dugout's tile
 * and the job that tile points to, so there is no copy to keep in step. The one thing remembered
 * is whether the guide may start, which is looked at when the city is entered. Successful hide and
 * recall requests are passed on as events.
 */
#include "game/features/buildings/dugout/dugout_module.h"

#include <algorithm>

#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/game_configs.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/row_time.h"
#include "data/job.h"
#include "framework/core/game_facade.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/scene_states.h"
#include "net/requests/city.h"

REGISTER_MODULE(DugoutModule);

void DugoutModule::OnRegister() {
  Listen().On(GameFacade::Instance().GameStateMachine().OnStateChanged, &DugoutModule::OnCityEnter);
  // Until this event, entering the city does not start the guide. Nothing here lowers the flag
  // again.
  Listen().Event(EventConstant::TUTORIAL_LOGIN_POPUP_END, [this] { isCanShowGuide = true; });
  Listen().Success<CityHideTroopParameter>([] { RaiseEvent(EventConstant::DUGOUT_HIDE_DONE); });
  Listen().Success<CityRecallTroopParameter>([] { RaiseEvent(EventConstant::DUGOUT_RECALL_DONE); });
}

void DugoutModule::OnCityEnter(const std::shared_ptr<State>&, const std::shared_ptr<State>& to) {
  // The cast gives null for any state other than CityState, so changes to other scenes do nothing.
  if (isCanShowGuide && std::dynamic_pointer_cast<CityState>(to) && ShouldStartGuide()) {
    ModuleRefer::NewbieModule().BeginInCity(NewbieModule::SequenceDugout,
                                            [this] { return ShouldStartGuide(); });
  }
}

// The level bound is inclusive: a stronghold of level 7 is too low, and level 8 will do if no
// tutorial is running and this one is not finished.
bool DugoutModule::ShouldStartGuide() const {
  constexpr int32_t FromLevel = 8;
  const NewbieModule& tutorial = ModuleRefer::NewbieModule();
  return !tutorial.IsRunning() && ModuleRefer::PlayerModule().StrongholdLevel() >= FromLevel &&
         !tutorial.CheckFinished(NewbieModule::SequenceDugout);
}

// Marks the guide as finished without playing it. While a tutorial is running nothing is marked,
// so opening the hide window in the middle of one does not count as skipping.
void DugoutModule::SkipGuide() const {
  NewbieModule& tutorial = ModuleRefer::NewbieModule();
  if (!tutorial.IsRunning() && !tutorial.CheckFinished(NewbieModule::SequenceDugout)) {
    tutorial.SetFinished(NewbieModule::SequenceDugout);
  }
}

bool DugoutModule::IsDugoutLocked() const {
  return !ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::DUGOUT);
}

std::shared_ptr<CityTileDatabaseCell> DugoutModule::Building() const {
  return DBRefer::CityTileDatabase().GetByBuildingType(
      ConfigRefer::BuildingTypeConfig().s2i(CityConstant::DUGOUT));
}

// Null both when the building is missing and when its job id is not above 0. The time methods
// below turn that null into their idle values.
std::shared_ptr<IJob> DugoutModule::HidingJob() const {
  const auto building = Building();
  return building && building->task_job_id > 0 ? ModuleRefer::JobModule().GetUserJob(building->task_job_id)
                                               : nullptr;
}

int64_t DugoutModule::GetTroopInDugout() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  return city ? city->GetTroopCountInDugout() : 0;
}

int64_t DugoutModule::GetLeftTimeForDugout() const {
  const auto job = HidingJob();
  return job ? RowTime::Until(job->EndTimestamp()) : 0;
}

// At least 1, because the recall window divides by it. A job from 1000 to 8200 gives 7200, and a
// job that starts and ends in the same second gives 1.
int64_t DugoutModule::MaxTimeForDugout() const {
  const auto job = HidingJob();
  return job ? std::max<int64_t>(1, job->EndTimestamp() - job->StartTimestamp()) : 1;
}

int64_t DugoutModule::GetLeftTimeForRecall() const {
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  // A recall time of 0 stands for no recall yet, so no cooldown applies.
  if (!city || city->last_recall_time == 0) {
    return 0;
  }
  const int64_t coolDown =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::DUGOUT_RECALL_COOLDOWN, 0);
  // With a recall at 1000 and a cooldown of 600, the end is at 1600, so 400 seconds are left at
  // 1200.
  return RowTime::Until(city->last_recall_time + coolDown);
}

SentRequest DugoutModule::SendHideTroop(const Troops& troops, int32_t dugoutTimeInternalId,
                                        const Lockable& lockable) {
  // The request goes out even when the building is not found, with slot 0 in its place.
  const auto building = Building();
  return SendRequest(
      CityHideTroopParameter(building ? building->i_slot : 0, AmountsToJson(troops), dugoutTimeInternalId),
      lockable);
}

SentRequest DugoutModule::SendRecallTroop(const Lockable& lockable) {
  const auto building = Building();
  return SendRequest(CityRecallTroopParameter(building ? building->i_slot : 0), lockable);
}
