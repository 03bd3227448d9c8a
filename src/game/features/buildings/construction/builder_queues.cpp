// Asks the queues in their order.
#include "game/features/buildings/construction/builder_queues.h"

#include "game/base/module_refer.h"
#include "game/features/buildings/construction/parameters.h"
#include "game/features/city/city_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

namespace BuilderQueues {

// The hire's remaining time matters only when the free queue is busy. With 3600 seconds left, work
// of 3600 is Free and work of 3601 is HireTooShort.
Answer Ask(int64_t seconds) {
  const JobModule& jobs = ModuleRefer::JobModule();
  if (jobs.IsFreeBuildQueueIdle()) {
    return Answer::Free;
  }
  if (jobs.IsPaidBuildQueueIdle()) {
    return jobs.GetPaidBuildQueueValidTime() >= seconds ? Answer::Free : Answer::HireTooShort;
  }
  // Here neither queue is idle, so an unlocked second one must be at work.
  return jobs.IsPaidBuildQueueUnlock() ? Answer::AllBusy : Answer::NotHired;
}

bool OfferHire(int64_t seconds) {
  if (!ModuleRefer::FeatureOpenModule().IsSecondBuildingQueueOpen()) {
    Toast("base_tip_building_slot_full");
    return false;
  }
  // The required time goes along, so the window knows how long the hire has to last.
  Open<ExtraBuilderUIMediator>({.requireTime = seconds});
  ModuleRefer::CityModule().TryShowSecondBuildingQueueGuide();
  return true;
}

}  // namespace BuilderQueues
