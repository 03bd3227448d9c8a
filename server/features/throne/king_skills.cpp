// What the king does with the kingdom's coin.
#include <array>
#include <ctime>

#include "server/db/city.h"
#include "server/db/king_skill_log.h"
#include "server/db/user_info.h"
#include "server/features/buildings/walls.h"
#include "server/features/economy/goods.h"
#include "server/features/economy/timed_buffs.h"
#include "server/features/kingdom/kingdoms.h"
#include "server/features/login/players.h"
#include "server/features/march/peace_shield.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/throne/replacements.h"
#include "server/features/throne/throne.h"
#include "server/op/kingdom_war.h"
#include "server/table/kingdom_war_king_skill.h"

namespace server {
namespace {

using Skill = table::KingdomWarKingSkill;

// Gives the UTC date. strftime returns the number of characters written, which becomes the
// string's length.
std::string DayOf(int64_t time) {
  const std::time_t seconds = time;
  std::tm day{};
  std::array<char, 16> text{};
  return {text.data(), std::strftime(text.data(), text.size(), "%Y-%m-%d", gmtime_r(&seconds, &day))};
}

// Checks cooldown, limit and coin before it takes the price or counts the use. Exchange relies on
// the use being counted here.
void SpendUse(Call& call, db::Wonder& throne, const Skill& skill) {
  constexpr int64_t Daily = 1;
  KingSkillUse& use = throne.king_skill_info[skill.InternalId];
  const std::string day = DayOf(call.Now());
  // Today's count is read before the assignment replaces the whole map, and the reference below
  // must be taken after it.
  use.daily_use_times = {{day, use.daily_use_times.Get(day)}};  // no other day counts any more
  int64_t& today = use.daily_use_times[day];
  Require(use.cd <= call.Now(), refusal::NotReady);
  // With a DailyMaxUse of 3, the counts 0, 1 and 2 pass and the day's fourth use is refused. Other
  // skills go by use_times, which a new day doesn't reset.
  Require(skill.TimesType == Daily ? today < skill.DailyMaxUse : use.use_times < skill.MaxUse,
          refusal::TooMany);
  Require(throne.kingdom_coin >= skill.Cost, refusal::LackOfResources);
  throne.kingdom_coin -= skill.Cost;
  ++today;
  ++use.use_times;
  use.cd = call.Now() + WholeConstant("kingdom_war_skill_cooldown");
}

// EndOfBlessing works out from these entries how long a blessing lasts, so their time and skill id
// matter beyond the display.
void Record(Call& call, const db::Wonder& throne, const Skill& skill, std::vector<std::string> param) {
  auto& entry = AddToLog<db::KingSkillLog>(call, "king_skill", throne.kid);
  entry.time = call.Now();
  entry.i_skill_id = skill.InternalId;
  entry.param = std::move(param);
  entry.king_name = call.Get<db::UserInfo>(call.uid).name;
}

/// Each exchange of a day brings less than the one before.
void Exchange(Call& call, db::Wonder& throne, const Skill& skill) {
  // SpendUse has already counted this use, hence the minus one. With parameters of 100 and 10, the
  // day's exchanges bring 100, 90 and 80 diamonds.
  const int64_t earlier = throne.king_skill_info[skill.InternalId].daily_use_times[DayOf(call.Now())] - 1;
  const int64_t diamonds = skill.SkillParam_1 - earlier * skill.SkillParam_2;
  Grant(call, DiamondId(), diamonds);
  Record(call, throne, skill, {std::to_string(skill.Cost), std::to_string(diamonds)});
}

/// Each call for a blessing makes the one before last longer.
int64_t EndOfBlessing(Call& call, int64_t kid, const Skill& skill) {
  int64_t end = 0;
  for (const db::KingSkillLog* entry : call.All<db::KingSkillLog>(kid)) {
    if (entry->i_skill_id == skill.InternalId) {
      // A call during the blessing adds to its end, a later one starts from its own time: with a
      // length of 100, calls at 1000, 1050 and 1300 give 1100, 1200 and 1400. This needs the
      // oldest entry first. Without entries the end stays 0.
      end = std::max(end, entry->time) + skill.SkillParam_1;
    }
  }
  return end;
}

void Bless(Call& call, const Skill& skill, int64_t end) {
  auto& buff = call.Own<db::UserTimerBuff>(skill.Buff, KingSkillBuff);
  buff.start_time = call.Now();
  buff.end_time = end;
  call.Push("kingdom_buff_start", Json::Object({{"i_buff", skill.Buff},
                                                {"buff_trace", KingSkillBuff},
                                                {"start_time", buff.start_time},
                                                {"end_time", buff.end_time}}));
}

void BlessKingdom(Call& call, db::Wonder& throne, const Skill& skill) {
  if (skill.SkillType == "train_quickly") {
    CallForReplacements(call, throne);
  }
  // The call must be in the log before the end is worked out, or its own length would be missing.
  Record(call, throne, skill, {});
  const int64_t end = EndOfBlessing(call, throne.kid, skill);
  for (const db::UserInfo* subject : call.All<db::UserInfo>()) {
    if (subject->kid == throne.kid) {
      // Bless writes to the call's own player, so each subject needs a call of his own.
      Call player = call.As(subject->uid);
      Bless(player, skill, end);
    }
  }
}

/// Who comes to the kingdom while a blessing lasts has it, too. What another kingdom has given him stays there.
void BlessNewcomer(Call& call, const Deed& settled) {
  for (const Skill& skill : Rows<Skill>()) {
    if (skill.TargetType != "kingdom_buff") {
      continue;
    }
    const int64_t end = EndOfBlessing(call, settled.subject, skill);
    const auto* buff = call.Find<db::UserTimerBuff>(call.uid, skill.Buff, KingSkillBuff);
    // An equal end means that he has this blessing already, so it isn't announced again.
    if (end > call.Now() && (buff == nullptr || buff->end_time != end)) {
      Bless(call, skill, end);
    } else if (end <= call.Now() && buff != nullptr) {
      // The new kingdom has no such blessing now, so the one he brought along ends at once.
      call.Edit(*buff).end_time = call.Now();
    }
  }
}

/// The answer tells where the player lives.
void Hunt(Call& call, db::Wonder& throne, const Skill& skill, const std::string& name) {
  const db::UserInfo& target = SubjectOf(call, throne, PlayerMeant(call, name));
  Require(target.uid != call.uid, refusal::NotAllowed);
  Call prey = call.As(target.uid);
  BreakPeaceShield(prey);
  const auto& city = call.Get<db::City>(target.uid);
  // This replaces the empty answer from UseSkill, and the client's view turns to the prey's city.
  call.payload = Json::Object({{"kid", city.kid}, {"map_x", city.map_x}, {"map_y", city.map_y}});
  Record(call, throne, skill, {target.name});
}

void Burn(Call& call, db::Wonder& throne, const Skill& skill, int64_t uid) {
  const db::UserInfo& target = SubjectOf(call, throne, uid);
  Require(target.uid != call.uid, refusal::NotAllowed);
  Call victim = call.As(target.uid);
  SetWallOnFire(victim);
  Record(call, throne, skill, {target.name});
}

/// Now and then a neighbour who is king does something for his people, as far as his coin goes.
void ServePeople(Call& neighbour) {
  const int64_t king = neighbour.Get<db::Wonder>(KingdomOf(neighbour)).king_uid;
  if (king != 0 && IsNeighbour(neighbour, king)) {
    const char* service = neighbour.Random(2) == 0 ? "skill_blessing" : "skill_ranks";
    // The king runs the same operation as a player would, so SpendUse holds him to his coin, the
    // cooldown and the limits.
    neighbour.As(king).Run(op::KingdomWarUseSkill{.i_king_skill = IdOf<Skill>(service)});
  }
}

const OnDeed blessNewcomer(deed::SettledInKingdom, &BlessNewcomer);
const Habit servePeople("serve_people", 8 * Hour, &ServePeople);

}  // namespace

OPERATION(KingdomWar, UseSkill) {
  db::Wonder& throne = RequireKing(call);
  const auto& skill = Row<Skill>(in.i_king_skill);
  SpendUse(call, throne, skill);
  call.payload = Json();  // a place would turn the client's view to it
  if (skill.TargetType == "self") {
    Exchange(call, throne, skill);
  } else if (skill.TargetType == "kingdom_buff") {
    BlessKingdom(call, throne, skill);
  } else if (skill.TargetType == "select_player") {
    Hunt(call, throne, skill, in.target_name);
  } else {
    // Any other target type ends up here, with the target given by uid and not by name.
    Burn(call, throne, skill, in.target_uid);
  }
}

OPERATION(KingdomWar, GetSkillLog) {
  TellLog<db::KingSkillLog>(call);
}

}  // namespace server
