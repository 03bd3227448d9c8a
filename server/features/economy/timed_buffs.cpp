/*
 * Turns a player's timed buffs into benefits for as long as they last. Starting one sets its end
 * time and sums up its source's buffs into a stored benefit; when the end is due, the row is
 * removed and what remains of the source is summed up again. The king's buffs are also read
 * straight from their rows whenever a benefit is asked for, which is why their end needs no new
 * sum.
 */
#include "server/features/economy/timed_buffs.h"

#include "server/features/economy/benefits.h"
#include "server/rules/operation.h"
#include "server/table/buff.h"

namespace server {
namespace {

double BenefitOfKingsBuffs(Call& call, int64_t benefit) {
  double sum = 0;
  for (const db::UserTimerBuff* buff : call.All<db::UserTimerBuff>(call.uid)) {
    const auto* row = buff->buff_trace == KingSkillBuff ? FindRow<table::Buff>(buff->i_buff) : nullptr;
    // Checks the time itself, so a buff stops counting at its end even if its row is still there.
    sum += row && row->Benefit == benefit && call.Now() < buff->end_time ? row->Value : 0;
  }
  return sum;
}

void SumUpBuffs(Call& call, const std::string& source) {
  std::vector<Benefit> benefits;
  for (const db::UserTimerBuff* buff : call.All<db::UserTimerBuff>(call.uid)) {
    if (buff->buff_trace == source) {
      const auto& row = Row<table::Buff>(buff->i_buff);
      benefits.push_back({row.Benefit, row.Value});
    }
  }
  SetBenefits(call, source, benefits);
}

void EndBuff(Call& call, db::UserTimerBuff& row) {
  // A copy, since the fields are needed after the row is removed. The removal has to come before
  // the sum, or the ended buff would count again.
  const db::UserTimerBuff buff = row;
  call.Push("kingdom_buff_end", Json::Object({{"i_buff", buff.i_buff}, {"buff_trace", buff.buff_trace}}));
  call.Remove(row);
  if (buff.buff_trace != KingSkillBuff) {
    SumUpBuffs(call, buff.buff_trace);
  }
}

const OnBenefit kingsBuffs(&BenefitOfKingsBuffs);
const OnDue<db::UserTimerBuff> endBuff(&db::UserTimerBuff::end_time, &EndBuff);

}  // namespace

void StartBuff(Call& call, int64_t buff, const std::string& source, int64_t seconds) {
  auto& row = call.Own<db::UserTimerBuff>(buff, source);
  row.start_time = call.Now();
  // With 100 seconds left, 3,600 more end in 3,700. A new or expired buff counts from now.
  row.end_time = std::max(row.end_time, call.Now()) + seconds;
  SumUpBuffs(call, source);
}

}  // namespace server
