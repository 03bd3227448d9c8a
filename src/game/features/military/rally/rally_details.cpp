// Which rows a rally's details need, and the ways to open them.
#include "data/db/march.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/march/march_module.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/military/wars/war_data.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/ui/kit.h"
#include "game/ui/whereabouts.h"

namespace {

/// Once the server has told more about it, the player may have gone on to something else.
void OpenDetail(const std::shared_ptr<IRallyData>& rally, const Whereabouts& here = {}) {
  // Does nothing, without a message, if there is no rally, the player has moved on or the window
  // is open already. A caller that leaves out the second argument gets the whereabouts of this
  // very moment.
  if (rally && here.IsSame() && !UIManager::Instance().IsOpened(UINameConstant::RallyDetailMediator)) {
    Open<RallyDetailMediator>({.RallyData = rally});
  }
}

}  // namespace

void RallyModule::OpenRallyDetail(int64_t rallyId, Lockable lockable) const {
  // The whereabouts are taken now, at the click, and compared only when the answer is there. The
  // rally may have ended by then, hence the lookup inside.
  ModuleRefer::WarListModule().FethRallyData(rallyId, lockable, [rallyId, here = Whereabouts()] {
    if (const auto rally = DBRefer::RallyDatabase().FindCell(rallyId)) {
      OpenDetail(WarDataFactory::Create(rally), here);
    }
  });
}

void RallyModule::OpenRallyDetail(const std::shared_ptr<MarchDatabaseCell>& march) const {
  const auto open = [march, here = Whereabouts()] {
    // The cast gives null for a march whose data is no rally, and OpenDetail then opens nothing.
    OpenDetail(std::dynamic_pointer_cast<IRallyData>(WarDataFactory::Create(march)), here);
  };
  // For this type the reinforcements of opp_uid are requested first, and the window opens only
  // with the answer.
  if (march->RebelMarchType() == RebelUtils::REBEL_TYPE_CITY_RALLY) {
    ModuleRefer::MarchModule().RequestReinforceList(march->opp_uid, {}, [open](int64_t, int64_t) { open(); });
  } else {
    open();
  }
}

void RallyModule::OpenFakeRallyDetail(const std::shared_ptr<IRallyData>& rally) const {
  OpenDetail(rally);
}

// Whether a rally can be drawn in full: its row is there, and each joiner has both a user and a
// march. A rally without joiners passes. OnRallyModified holds its event back until this is true.
bool RallyModule::RallyDataCheck(int64_t rallyId) const {
  const auto rally = DBRefer::RallyDatabase().FindCell(rallyId);
  return rally && std::ranges::all_of(rally->GetJoiners(), [&rally](const auto& joiner) {
           return DBRefer::UserInfoDatabase().FindCell(joiner.first) &&
                  DBRefer::MarchDatabase().FindCell(rally->kid, joiner.first, joiner.second);
         });
}

std::shared_ptr<MarchDatabaseCell> RallyModule::GetSlotMarchData(int64_t kid, int64_t uid,
                                                                 int64_t marchId) const {
  return DBRefer::MarchDatabase().FindCell(kid, uid, marchId);
}

float RallyModule::GetSlotProgress(int64_t kid, int64_t uid, int64_t marchId) const {
  const auto march = GetSlotMarchData(kid, uid, marchId);
  // Without a march the progress is 0.
  return march ? march->Progress() : 0;
}
