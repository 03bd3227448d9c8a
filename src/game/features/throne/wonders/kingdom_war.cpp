// The phases of the war for the throne, its points and its rankings.
#include <cmath>

#include "data/config/kingdom_war_score.h"
#include "data/db/wonder.h"
#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"
#include "framework/service/send_request.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "net/requests/kingdom_war.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"

namespace {

using ThroneState = WonderDatabaseCell::EnumState;
using EventStatus = WonderModule::EventStatus;

// Combines the throne's state with its remaining locks. Before the war proper, locks must be left:
// unOpen with 3 locks gives Lock, monster_occupied with 3 gives Monster. Protection and fighting
// need all locks gone. A pair that does not fit, such as fighting with 1 lock left, falls back to
// UnOpen, as does a missing row.
EventStatus PhaseOf(const WonderDatabaseCell* throne) {
  if (throne == nullptr) {
    return EventStatus::UnOpen;
  }
  const bool isLocked = throne->lock_num > 0;
  switch (throne->state) {
    case ThroneState::unOpen:
      return isLocked ? EventStatus::Lock : EventStatus::UnOpen;
    case ThroneState::monster_occupied:
      return isLocked ? EventStatus::Monster : EventStatus::UnOpen;
    case ThroneState::protecte:
      return isLocked ? EventStatus::UnOpen : EventStatus::Protect;
    case ThroneState::fighting:
      return isLocked ? EventStatus::UnOpen : EventStatus::Fighting;
    default:
      return EventStatus::UnOpen;
  }
}

}  // namespace

std::shared_ptr<WonderDatabaseCell> WonderModule::OwnnerDBConfig() const {
  return DBRefer::WonderDatabase().FindCell(ModuleRefer::PlayerModule().Kid());
}

// Works the phase out afresh on each call and compares it with the one remembered from the call
// before. Despite being a const getter it can raise an event, so a change is noticed when somebody
// asks.
EventStatus WonderModule::EventState() const {
  const EventStatus phase = PhaseOf(OwnnerDBConfig().get());
  // The new phase is stored before the event is raised; a listener that calls EventState again
  // finds it unchanged and does not set off a second event.
  if (std::exchange(_eventState, phase) != phase) {
    RaiseEvent(EventConstant::ACTIVITY_WONDER_STATE_CHANGE);
  }
  return phase;
}

// True while locks remain and the throne is either still shut or held by monsters.
bool WonderModule::IsKingdomEvent() const {
  const EventStatus phase = EventState();
  return phase == EventStatus::Lock || phase == EventStatus::Monster;
}

// True once the locks are gone, whether the throne is protected or fought over.
bool WonderModule::IsKingdomPVEEvent() const {
  const EventStatus phase = EventState();
  return phase == EventStatus::Protect || phase == EventStatus::Fighting;
}

std::string WonderModule::GetPvpStateString() const {
  const auto throne = OwnnerDBConfig();
  const int64_t now = ServerTime::Now();
  // Fighting and Protect come only from an existing row, which is why these two cases read the
  // throne without a null check.
  switch (EventState()) {
    case EventStatus::Fighting:
      // A fight without an owner has no countdown. With one, the text shows the seconds up to the
      // next state change: 1000 against a server time of 940 formats 60.
      return throne->owner_uid <= 0 ? Utils::I18N("id_unoccupied")
                                    : Utils::I18N("id_challenge_status_num", "0",
                                                  Utils::FormatSimpleTime(throne->state_change_time - now));
    case EventStatus::Protect:
      return Utils::I18N("id_protected_status_num", "0",
                         Utils::FormatSimpleTime(throne->protected_end_time - now));
    default:
      return "";
  }
}

void WonderModule::SendPveRank(bool is_boss_rank) {
  SendRequest(KingdomWarGetPveRankParameter(is_boss_rank), Lockable::Screen());
}

void WonderModule::SendPvpRank() {
  SendRequest(KingdomWarGetPvpRankParameter(), Lockable::Screen());
}

// Swaps in a whole new object before raising the event, so listeners read the new ranking and
// anyone holding the old pointer keeps an unchanged copy.
void WonderModule::OnPveRank(const BaseServiceResponse& response) {
  _rankDataPve = DataUtils::ToObject<std::shared_ptr<PveRankData>>(response.payload);
  RaiseEvent(EventConstant::ACTIVITY_WONDER_RANK_PVE_UPDATE);
}

void WonderModule::OnPvpRank(const BaseServiceResponse& response) {
  _rankDataPvp = DataUtils::ToObject<std::shared_ptr<PvpRankData>>(response.payload);
  RaiseEvent(EventConstant::ACTIVITY_WONDER_RANK_PVP_UPDATE);
}

const KingdomWarPveScoreRankConfigCell* WonderModule::GetRankRewards(int32_t rank) const {
  return ConfigRefer::KingdomWarPveScoreRankConfig().First(
      [rank](const KingdomWarPveScoreRankConfigCell& row) {
        // Ranges exclude their lower end: a row from 10 to 20 covers ranks 11 to 20. A row for a
        // single rank, such as 1 to 1, would match nothing that way, so it has its own test. No
        // matching row gives null.
        return (row.RankMin == rank && row.RankMax == rank) || (row.RankMin < rank && rank <= row.RankMax);
      });
}

int32_t WonderModule::GetKillPoints() const {
  constexpr int32_t LastLock = 5;  // the monster behind it is worth more every day
  const auto throne = OwnnerDBConfig();
  // Locks count down while stages count up: 5 locks left is stage 1, 1 lock left is stage 5.
  // Without a throne the stage is 0.
  const int32_t stage = throne ? 6 - throne->lock_num : 0;
  const auto* monster = ConfigRefer::KingdomWarPveKillConfig().Find(std::to_string(stage));
  if (monster == nullptr) {
    return 0;
  }
  const auto& days = ConfigRefer::KingdomWarPveKillScoreConfig();
  // Past this point the stage is 5, which proves that the throne exists, and the day table has at
  // least one row to fall back on.
  if (stage != LastLock || days.Count() == 0) {
    return monster->KillScore;
  }
  const auto seconds = static_cast<float>(ServerTime::Now() - throne->open_time);
  // Rounds up, so days count from 1: 90000 seconds after opening is 1.04 days and gives day 2.
  const auto day = static_cast<int32_t>(std::ceil(seconds / Utils::ONE_DAY_IN_SECONDS));
  const auto* score = days.Find(std::to_string(day));
  // A day without a row of its own takes the last row, and the result never drops below the
  // monster's basic score. With a basic score of 100, a daily 80 yields 100 and a daily 150 yields
  // 150.
  return std::max(monster->KillScore, (score ? score : days.Rows()[days.Count() - 1])->KillScore);
}
