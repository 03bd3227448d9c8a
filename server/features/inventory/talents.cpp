// The lord's talents. A row names one learned level and the schemes that hold it; a level costs one point.
#include <algorithm>

#include "server/db/user_info.h"
#include "server/db/user_profile.h"
#include "server/db/user_talent.h"
#include "server/features/economy/benefits.h"
#include "server/features/economy/goods.h"
#include "server/features/hud/jobs.h"
#include "server/features/inventory/items.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/lord.h"
#include "server/features/player/vip.h"
#include "server/op/talent.h"
#include "server/rules/operation.h"
#include "server/table/first_talent.h"
#include "server/table/lord_talent_main.h"
#include "server/table/talent_skill.h"

namespace server {
namespace {

// Learns, resets and switches talents, and works out the benefits and power that follow from them.
// A talent has one row however many schemes hold it: group_id lists them, and the user's
// current_talent_group_id decides which rows count. LearnTalent changes only the row and the
// points, so its callers finish with SumUpTalents. Skills are kept apart in active_talent, which
// holds the end of the cool-down and the running job for each talent.
constexpr int64_t FirstScheme = 1;
constexpr int64_t SchemeCount = 2;

bool IsInSchemeInForce(Call& call, const db::UserTalent& row) {
  return std::ranges::count(row.group_id, call.Get<db::UserInfo>(call.uid).current_talent_group_id) > 0;
}

bool HasTalent(Call& call, int64_t talentId) {
  const auto* row = call.Find<db::UserTalent>(call.uid, talentId);
  return row != nullptr && IsInSchemeInForce(call, *row);
}

std::vector<const db::UserTalent*> LearnedTalents(Call& call) {
  auto rows = call.All<db::UserTalent>(call.uid);
  std::erase_if(rows, [&](const db::UserTalent* row) { return !IsInSchemeInForce(call, *row); });
  return rows;
}

/// The highest learned level of each group. Its benefits and power include those of the levels below it.
std::map<int64_t, const table::LordTalentMain*> BestTalents(Call& call) {
  std::map<int64_t, const table::LordTalentMain*> best;
  for (const db::UserTalent* row : LearnedTalents(call)) {
    const auto& talent = Row<table::LordTalentMain>(row->i_talent);
    // A group seen for the first time gets a null entry, which the talent then replaces. With
    // levels 1, 3 and 2 read in that order, 3 stays.
    auto& kept = best[talent.GroupId];
    kept = kept && kept->Level > talent.Level ? kept : &talent;
  }
  return best;
}

// Adds everything up afresh instead of applying differences, so it serves learning, resetting and
// switching alike. With no talents left it sets an empty list and zero power.
void SumUpTalents(Call& call) {
  std::vector<Benefit> benefits;
  int64_t battle = 0;
  int64_t economic = 0;
  for (const auto& [group, talent] : BestTalents(call)) {
    benefits.insert(benefits.end(), talent->Benefits.begin(), talent->Benefits.end());
    battle += talent->BattlePower;
    economic += talent->EconomicPower;
  }
  SetBenefits(call, "talent", benefits);
  SetPower(call, &db::UserInfoExt::lord_battle_power, battle);
  SetPower(call, &db::UserInfoExt::lord_economic_power, economic);
}

void LearnTalent(Call& call, const table::LordTalentMain& talent) {
  // The map is a temporary, but the pointer taken from it leads to a table row. It is null when
  // nothing of the group is learned.
  const auto* current = BestTalents(call)[talent.GroupId];
  const int64_t level = current ? current->Level : 0;
  Require(talent.Level > level, refusal::AlreadyDone);
  const auto isLearned = [&](int64_t id) { return HasTalent(call, id); };
  // Levels are learned one at a time: with level 2 known, 3 may follow, 2 is already done and 4 is
  // locked. One of the required talents is enough.
  Require(talent.Level == level + 1 &&
              (talent.ReqTalent.empty() || std::ranges::any_of(talent.ReqTalent, isLearned)),
          refusal::Locked);
  auto& user = call.Own<db::UserInfo>();
  Require(user.talent_points > 0, "You have no talent points left.");
  --user.talent_points;
  // The scheme can't get into the list twice, because a talent that it already holds has been
  // refused above as done.
  call.Own<db::UserTalent>(talent.InternalId).group_id.push_back(user.current_talent_group_id);
}

/// The other scheme keeps its talents, and a skill its running effect and its cool-down.
void ResetTalents(Call& call, const ItemUse& use) {
  RequireCount(use.in.amount, 1);
  const auto learned = LearnedTalents(call);
  Require(!learned.empty(), "You have learned no talents.");
  auto& user = call.Own<db::UserInfo>();
  // One point for each row, which is just what LearnTalent took for it.
  user.talent_points += std::ssize(learned);
  for (const db::UserTalent* row : learned) {
    // These rows all belong to the scheme in force, so a single entry must be that scheme and the
    // row can go. Otherwise the other scheme still needs it.
    if (row->group_id.size() == 1) {
      call.Remove(*row);
    } else {
      std::erase(call.Edit(*row).group_id, user.current_talent_group_id);
    }
  }
  SumUpTalents(call);
}

void SumUpRunningSkills(Call& call) {
  std::vector<Benefit> benefits;
  for (const auto& [talentId, times] : call.Get<db::UserInfo>(call.uid).active_talent) {
    // An entry without a job is kept only for its cool-down and gives no benefits.
    if (times.job_id != 0) {
      const auto& skill = Row<table::TalentSkill>(Row<table::LordTalentMain>(talentId).ActiveValue);
      benefits.insert(benefits.end(), skill.Benefits.begin(), skill.Benefits.end());
    }
  }
  SetBenefits(call, "talent_skill", benefits);
}

void EndSkillEffect(Call& call, const db::UserJob& job) {
  if (KindOf(job) != JobKind::HeroSkillBoost) {
    return;
  }
  for (auto& [talentId, times] : call.Own<db::UserInfo>().active_talent) {
    // Only the job is cleared. active_time stays, so the cool-down goes on after the effect has
    // ended.
    times.job_id = times.job_id == job.job_id ? 0 : times.job_id;
  }
  SumUpRunningSkills(call);
}

void GiveFirstTalents(Call& call, Account account) {
  // Must come before the talents are learned, since LearnTalent writes this scheme into their
  // rows.
  call.Own<db::UserInfo>().current_talent_group_id = FirstScheme;
  if (account != Account::Seasoned || IsNeighbour(call, call.uid)) {
    return;
  }
  for (const auto& talent : Rows<table::LordTalentMain>()) {
    const auto* first = FindRow<table::FirstTalent>(
        [&](const table::FirstTalent& row) { return row.Id == std::to_string(talent.GroupId); });
    // A first level of 3 gives levels 1, 2 and 3. The table has to list lower levels and required
    // talents first, and the points must be there already, or LearnTalent refuses.
    if (first != nullptr && talent.Level <= first->Level) {
      LearnTalent(call, talent);
    }
  }
  SumUpTalents(call);
}

/// Each scheme has all the lord's points to spend.
void ChangeScheme(Call& call, int64_t scheme) {
  auto& user = call.Own<db::UserInfo>();
  user.talent_points += std::ssize(LearnedTalents(call));
  user.current_talent_group_id = scheme;
  // The second call counts the new scheme, because the line above has switched it. With 3 points
  // left, 7 talents in the old scheme and 4 in the new one, he gets 3 + 7 - 4 = 6.
  user.talent_points -= std::ssize(LearnedTalents(call));
  SumUpTalents(call);
}

/// The second scheme is a right of VIPs.
void ReturnToFirstScheme(Call& call, const db::UserJob&) {
  if (call.Get<db::UserInfo>(call.uid).current_talent_group_id != FirstScheme) {
    ChangeScheme(call, FirstScheme);
  }
}

const OnItemUse resetTalents("lord_talent_reset", &ResetTalents);
const OnJobGone endSkillEffect(&EndSkillEffect);
const OnJobEnd returnToFirstScheme(JobKind::Vip, &ReturnToFirstScheme);
const OnNewPlayer giveFirstTalents(&GiveFirstTalents);

}  // namespace

OPERATION(Talent, GetTalent) {
  for (const db::UserTalent* row : call.All<db::UserTalent>(call.uid)) {
    call.Show(*row);
  }
}

OPERATION(Talent, ActiveTalent) {
  RequireCount(std::ssize(in.talents));
  // Each talent is checked against those learned just before it, so one call can climb several
  // levels if they come in ascending order. The sums are needed only once, at the end.
  for (const int64_t talentId : in.talents) {
    LearnTalent(call, Row<table::LordTalentMain>(talentId));
  }
  SumUpTalents(call);
}

OPERATION(Talent, ChangeTalentGroup) {
  Require(in.group_id >= 1 && in.group_id <= SchemeCount, refusal::BadArgument);
  // Asked for whichever scheme is chosen. When VIP time ends, ReturnToFirstScheme switches without
  // asking.
  Require(ActiveVipLevel(call) >= WholeConstant("double_talent_vip_level"), refusal::Locked);
  ChangeScheme(call, in.group_id);
}

OPERATION(Talent, PlaySkill) {
  const auto& talent = Row<table::LordTalentMain>(in.i_talent);
  Require(talent.Type != 0, refusal::NotAllowed);
  Require(HasTalent(call, in.i_talent), refusal::Locked);
  ActiveTalentInfo& times = call.Own<db::UserInfo>().active_talent[in.i_talent];
  // Both must be over, the cool-down and the effect, since an effect may outlast its cool-down.
  Require(times.active_time <= call.Now() && times.job_id == 0, refusal::NotReady);
  // The cool-down runs from the use, not from the end of the effect: with 3600 and an ActiveTime
  // of 600, it has 3000 left when the effect ends.
  times.active_time = call.Now() + talent.CdTime;
  if (talent.ActiveTime > 0) {
    // The job has to be noted before the sum, which skips entries without one. A skill with no
    // ActiveTime gives only its gains.
    times.job_id = StartJob(call, JobKind::HeroSkillBoost, talent.ActiveTime);
    SumUpRunningSkills(call);
  }
  const Amounts& gains = Row<table::TalentSkill>(talent.ActiveValue).Gains;
  Grant(call, gains);
  call.payload.Set("talent_data", ToJson(gains));
  ++call.Own<db::UserProfile>().use_talent_skill;
}

}  // namespace server
