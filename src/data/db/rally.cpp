#include "data/db/rally.h"

#include "base/parse_number.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

namespace {

int64_t Now() { return ServerTime::Instance().ServerTimestampInSeconds(); }

}  // namespace

OrderedMap<int64_t, int64_t> RallyDatabaseCell::GetJoiners() const {
  OrderedMap<int64_t, int64_t> joiners;
  for (const Json::Member& member : slots_info.Members()) {
    const int64_t user = ToLong(member.Key()).value_or(0);
    const int64_t march = member.value.AsLong();
    if (user != 0 && march != 0 && !joiners.contains(user)) joiners[user] = march;
  }
  return joiners;
}

OrderedMap<int64_t, std::shared_ptr<MarchDatabaseCell>> RallyDatabaseCell::Marches() const {
  OrderedMap<int64_t, std::shared_ptr<MarchDatabaseCell>> marches;
  for (const Json::Member& member : slots_info.Members())
    if (const auto user = ToLong(member.Key())) marches[*user] = DBRefer::MarchDatabase().GetMarch(member.value.AsLong());
  return marches;
}

std::shared_ptr<MarchDatabaseCell> RallyDatabaseCell::RallyAttackMarch() const {
  return DBRefer::MarchDatabase().FindCell(kid, uid, march_id);
}

std::shared_ptr<UserInfoDatabaseCell> RallyDatabaseCell::UserInfo() const {
  return DBRefer::UserInfoDatabase().FindCell(uid);
}

int64_t RallyDatabaseCell::Remaining() const {
  int64_t end = 0;
  if (state == EnumState::rallying) end = time_end;
  if (state == EnumState::marching)
    if (const auto march = RallyAttackMarch()) end = march->end_time;
  return std::max<int64_t>(0, end - Now());
}

float RallyDatabaseCell::Progress() const {
  int64_t start = 0;
  int64_t end = 0;
  if (state == EnumState::rallying) {
    start = time_start;
    end = time_end;
  } else if (const auto march = state == EnumState::marching ? RallyAttackMarch() : nullptr) {
    start = march->start_time;
    end = march->end_time;
  }
  if (end <= start) return 0;
  return std::clamp(static_cast<float>(Now() - start) / static_cast<float>(end - start), 0.0f, 1.0f);
}

bool RallyDatabaseCell::CanJoin() const {
  return state == EnumState::rallying && !IsJoin(ModuleRefer::PlayerModule().Uid());
}

bool RallyDatabaseCell::CanReinforce() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  return alliance_id != player.AllianceID() && opp_uid != player.Uid();
}

bool RallyDatabaseCell::CanDisband() const {
  return state == EnumState::rallying && uid == ModuleRefer::PlayerModule().Uid();
}

bool RallyDatabaseCell::CanRecall() const {
  return state == EnumState::marching && uid == ModuleRefer::PlayerModule().Uid();
}

bool RallyDatabaseCell::CanShow() const {
  return (state == EnumState::rallying || state == EnumState::marching) && Remaining() > 0;
}

std::string RallyDatabaseCell::GetStateDescription() const {
  switch (state) {
    case EnumState::rallying:
      return Utils::I18N("id_rallying");
    case EnumState::wait_attack:
      return Utils::I18N("id_waitting_attack");
    case EnumState::marching:
      return Utils::I18N("id_marching");
    default:
      return Utils::I18N("id_rally_done");
  }
}

std::shared_ptr<RallyDatabaseCell> RallyDatabase::FindCell(int64_t rallyId) const {
  return First([rallyId](const RallyDatabaseCell& rally) { return rally.rally_id == rallyId; });
}

std::shared_ptr<RallyDatabaseCell> RallyDatabase::FindCell(int64_t kid, int32_t x, int32_t y) const {
  return First([=](const RallyDatabaseCell& rally) { return rally.kid == kid && rally.map_x == x && rally.map_y == y; });
}

std::shared_ptr<MarchDatabaseCell> RallyDatabase::GetRallyAttackMarch(int64_t rallyId) const {
  const auto rally = FindCell(rallyId);
  return rally ? rally->RallyAttackMarch() : nullptr;
}
