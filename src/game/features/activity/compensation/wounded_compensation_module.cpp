// Progress of the wounded compensation.
#include "game/features/activity/compensation/wounded_compensation_module.h"

#include <algorithm>

#include "data/db/bookmark.h"
#include "data/db/user_info.h"
#include "game/base/listener_switch.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "net/requests/pvp.h"

REGISTER_MODULE(WoundedCompensationModule);

void WoundedCompensationModule::OnRegister() {
  Listen(ListenerSwitch::On);
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const auto task = user ? user->WoundedTaskContent() : nullptr;
  _canStart = task && task->need_init == 1;
}

void WoundedCompensationModule::OnRemove() {
  Listen(ListenerSwitch::Off);
}

void WoundedCompensationModule::Listen(const ListenerSwitch& turn) {
  turn.Answer(CanStartWoundedCompensation, To<&WoundedCompensationModule::OnOffered>(this));
  turn.Answer(PvpStartWoundedTaskParameter::SERVICE_EVENT_NAME,
              To<&WoundedCompensationModule::OnStarted>(this));
}

int32_t WoundedCompensationModule::GetAllTaskScore() const {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user ? static_cast<int32_t>(user->wounded_task_point) : 0;
}

int32_t WoundedCompensationModule::GetTaskProgress(int64_t uid, int64_t i_type) const {
  const auto task = DBRefer::WoundedTaskDatabase().FindCell(uid, i_type);
  return task ? static_cast<int32_t>(task->progress) : 0;
}

bool WoundedCompensationModule::IsActivityClaimed(int32_t step) const {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  return user && std::ranges::any_of(user->wounded_task["step"].Items(),
                                     [step](const Json& taken) { return taken.AsInt() == step; });
}
