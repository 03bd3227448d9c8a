// The gold event: in each stage other deeds bring points, and steps and ranks bring rewards.
#include <algorithm>

#include "server/db/alliance.h"
#include "server/db/gold_champion.h"
#include "server/db/gold_score.h"
#include "server/db/gold_stage.h"
#include "server/db/user_info.h"
#include "server/features/activity/events.h"
#include "server/features/activity/rewards.h"
#include "server/features/buildings/buildings.h"
#include "server/features/neighbours/neighbours.h"
#include "server/op/activity.h"
#include "server/rules/ranking.h"
#include "server/table/activity_score_group.h"
#include "server/table/activity_score_main.h"
#include "server/table/activity_score_rank_reward.h"
#include "server/table/activity_score_req.h"
#include "server/table/activity_score_step.h"

namespace server {
namespace {

// Players and neighbours collect points in GoldScore rows, one per run, stage and player.
// PlanStages lays out the stages when the run is planned; MoveStageOn then opens and closes each
// by its own times. While a stage runs, CountDeed turns deeds into points through SetScore, which
// also sets aside the rewards for steps. The end of a stage rewards its ranking, and Crown rewards
// that of the whole event and keeps its first three.
constexpr std::string_view GoldEvent = "GoldEvent";
constexpr size_t PlacesTold = 10;

struct Place {
  int64_t uid;
  int64_t score;
};

/// Of a stage, or of the whole event for number 0. Who has no points has no place.
std::vector<Place> RankingOf(Call& call, int64_t run, int64_t number) {
  std::vector<Place> places;
  for (const db::GoldScore* score : call.All<db::GoldScore>(run)) {
    // Number 0 lets the rows of every stage through, and the lines below add them up: 50 points in
    // one stage and 30 in another make one place with 80.
    if (score->score == 0 || (number != 0 && score->number != number)) {
      continue;
    }
    const auto known = std::ranges::find(places, score->uid, &Place::uid);
    known == places.end() ? void(places.push_back({score->uid, score->score}))
                          : void(known->score += score->score);
  }
  // Stable, so equal scores keep the order of their rows. A rank is the index plus 1, and equal
  // scores therefore get different ranks.
  std::ranges::stable_sort(places, std::greater(), &Place::score);
  return places;
}

std::string TagOf(Call& call, int64_t uid) {
  const auto* alliance = call.Find<db::Alliance>(call.Get<db::UserInfo>(uid).alliance_id);
  return alliance ? alliance->acronym : "";
}

Json TellRanking(Call& call, const std::vector<Place>& places) {
  Json ranks = Json::Array();
  for (const Place& place : places) {
    if (ranks.Size() < PlacesTold) {
      ranks.Add(Json::Object({{"rank", ranks.Size() + 1},
                              {"name", call.Get<db::UserInfo>(place.uid).name},
                              {"acronym", TagOf(call, place.uid)}}));
    }
  }
  return ranks;
}

const db::GoldStage* RunningStage(Call& call, int64_t run) {
  for (const db::GoldStage* stage : call.All<db::GoldStage>(run)) {
    if (stage->phase == event_phase::Running) {
      return stage;
    }
  }
  return nullptr;
}

Json TellOfRun(Call& call, const db::EventRun& run) {
  Json stages = Json::Array();
  for (const db::GoldStage* stage : call.All<db::GoldStage>(run.run_id)) {
    stages.Add(Json::Object({{"i_activity", stage->i_activity},
                             {"start_time", stage->start_time},
                             {"end_time", stage->end_time}}));
  }
  const db::GoldStage* current = RunningStage(call, run.run_id);
  // Looked up and not made, so that merely asking leaves no empty score row behind. Without a
  // running stage, score and rank are told as 0.
  const auto* own = current ? call.Find<db::GoldScore>(run.run_id, current->number, call.uid) : nullptr;
  return Json::Object(
      {{"start_time", run.start_time},
       {"end_time", run.end_time},
       {"i_activity_group", run.i_group},
       {"event_name", run.event_name},
       {"score", own ? own->score : 0},
       {"rank", current ? RankIn(RankingOf(call, run.run_id, current->number), call.uid, &Place::uid) : 0},
       {"tot_rank", RankIn(RankingOf(call, run.run_id, 0), call.uid, &Place::uid)},
       {"stronghold_level", own && own->level > 0 ? own->level : StrongholdLevel(call)},
       {"stages", stages}});
}

void PlanStages(Call& call, db::EventRun& run) {
  // Replaces the end that Plan took from the schedule. The end time serves as a cursor, so the
  // stages follow each other without gaps: lasting 1 and 2 days, they take day 0 to 1 and day 1 to
  // 3, and the run ends on day 3.
  run.end_time = run.start_time;
  int64_t number = 0;
  for (const int64_t activity : Row<table::ActivityScoreGroup>(run.i_group).ActivityConfig) {
    db::GoldStage& stage = call.Make<db::GoldStage>(run.run_id, ++number);
    stage.i_activity = activity;
    stage.start_time = run.end_time;
    run.end_time += static_cast<int64_t>(Row<table::ActivityScoreMain>(activity).Duration);
    stage.end_time = run.end_time;
  }
}

void SetScore(Call& player, const db::GoldStage& stage, db::GoldScore& own, int64_t score) {
  own.score = score;
  // Neighbours' points count for the rankings but earn them no step rewards.
  if (score == 0 || IsNeighbour(player, player.uid)) {
    return;
  }
  // Fixed with the first points of the stage: a stronghold that grows meanwhile doesn't change the
  // steps to reach.
  if (own.level == 0) {
    own.level = StrongholdLevel(player);
  }
  const auto* steps = FindRow<table::ActivityScoreStep>([&](const table::ActivityScoreStep& row) {
    return row.ActivityId == stage.i_activity && row.StrongholdLv == own.level;
  });
  if (steps == nullptr) {
    return;
  }
  const std::pair<int64_t, const Amounts&> rewards[] = {{steps->StepReqValue_1, steps->StepReward_1},
                                                        {steps->StepReqValue_2, steps->StepReward_2},
                                                        {steps->StepReqValue_3, steps->StepReward_3}};
  // own.steps counts the steps already paid, so each is paid once, and one big deed can pay
  // several. With steps at 100, 300 and 900, going from 50 to 350 pays the first two and leaves
  // own.steps at 2.
  while (own.steps < std::ssize(rewards) && score >= rewards[own.steps].first) {
    PutAside(player, "gold_event_step", rewards[own.steps].second,
             {std::to_string(rewards[own.steps].first)});
    ++own.steps;
  }
}

void CountDeed(Call& call, const Deed& deed) {
  const db::EventRun* run = RunningEvent(call, GoldEvent);
  const db::GoldStage* stage = run ? RunningStage(call, run->run_id) : nullptr;
  if (stage == nullptr || call.Find<db::UserInfo>(call.uid) == nullptr) {
    return;
  }
  for (const auto& way : Rows<table::ActivityScoreReq>()) {
    if (way.ActivityId != stage->i_activity || way.Requirement != deed.kind.name) {
      continue;
    }
    // Relies on Make giving back the row that is there, since counts and points go on from it. As
    // the stage is part of the key, each stage begins anew.
    auto& own = call.Make<db::GoldScore>(run->run_id, stage->number, call.uid);
    // At least 1, so the divisions below can't be by zero.
    const int64_t needed = way.ReqParam.empty() ? 1 : std::max<int64_t>(1, way.ReqParam.front());
    int64_t& count = own.counts[way.InternalId];
    // Points are due for each full multiple reached; the rest stays in the count. With 10 needed,
    // a count of 7 and a deed of 5, the count becomes 12, and 12 / 10 - 7 / 10 gives one reward,
    // with 2 left towards the next.
    const int64_t before = count / needed;
    count += deed.count;
    SetScore(call, *stage, own, own.score + (count / needed - before) * way.RewardScore);
  }
}

/// What neighbours do isn't only what the server plays: they earn points all the time.
void WorkAsNeighbour(Call& neighbour) {
  const db::EventRun* run = RunningEvent(neighbour, GoldEvent);
  const db::GoldStage* stage = run ? RunningStage(neighbour, run->run_id) : nullptr;
  if (stage != nullptr) {
    neighbour.Make<db::GoldScore>(run->run_id, stage->number, neighbour.uid).score +=
        10 + neighbour.Random(90);
  }
}

void RewardRanks(Call& call, const std::vector<Place>& places, int64_t number, auto isMeant) {
  for (size_t rank = 1; rank <= places.size(); ++rank) {
    const int64_t uid = places[rank - 1].uid;
    // Rank 2 suits bands with a RankMin of 3 and of 10 alike, so which of them is won depends on
    // the order of the table's rows.
    const auto* band =
        FindRow<table::ActivityScoreRankReward>([&](const table::ActivityScoreRankReward& row) {
          return isMeant(row) && static_cast<int64_t>(rank) <= row.RankMin;
        });
    // Neighbours keep their places in the ranking, so the players behind them don't move up.
    if (band != nullptr && !IsNeighbour(call, uid)) {
      Call player = call.As(uid);
      PutAside(player, number == 0 ? "gold_event_victory" : "gold_event_rank", AmountsOf(band->RankReward),
               {std::to_string(rank), std::to_string(number)});
    }
  }
}

void EndStage(Call& call, const db::GoldStage& stage) {
  RewardRanks(call, RankingOf(call, stage.run_id, stage.number), stage.number,
              [&](const table::ActivityScoreRankReward& row) { return row.ActivityId == stage.i_activity; });
}

/// At its start the strangers among the neighbours are ahead already.
void MoveStageOn(Call& call, db::GoldStage& stage) {
  // The phase moves on in either case. A stage that was running ends here; one that was announced
  // goes on below as the running one.
  if (stage.phase++ == event_phase::Running) {
    return EndStage(call, stage);
  }
  for (const int64_t uid : Neighbours(call)) {
    call.Make<db::GoldScore>(stage.run_id, stage.number, uid).score = 20 + call.Random(400);
  }
}

void Crown(Call& call, db::EventRun& run) {
  const auto places = RankingOf(call, run.run_id, 0);
  RewardRanks(call, places, 0,
              [&](const table::ActivityScoreRankReward& row) { return row.ActivityGroupId == run.i_group; });
  for (int64_t rank = 1; rank <= std::min<int64_t>(3, std::ssize(places)); ++rank) {
    const int64_t uid = places[static_cast<size_t>(rank - 1)].uid;
    // Champions are kept with name and tag, because the scores are removed some time after the
    // run. Neighbours can be among them.
    auto& champion = call.Make<db::GoldChampion>(run.end_time, rank);
    champion.name = call.Get<db::UserInfo>(uid).name;
    champion.acronym = TagOf(call, uid);
  }
}

const EventKind goldEvent({.name = GoldEvent, .tell = &TellOfRun, .plan = &PlanStages, .end = &Crown});
const OnDue<db::GoldStage> moveStageOn(
    [](const db::GoldStage& stage) {
      // A stage that is over doesn't come due again; its row stays until the run itself has been
      // removed.
      return stage.phase == event_phase::Announced ? stage.start_time
             : stage.phase == event_phase::Running ? stage.end_time
                                                   : Never;
    },
    &MoveStageOn);
const OnDeed countDeeds(&CountDeed);
const Habit work("earn_gold_points", 20 * Minute, &WorkAsNeighbour);

}  // namespace

OPERATION(Activity, GetGoldEvent) {
  const auto* run = FindRunOf(call, GoldEvent, in.i_activity_group);
  Require(run != nullptr, refusal::NotFound);
  call.payload = TellOfRun(call, *run);
}

OPERATION(Activity, GetGoldEventRank) {
  if (const db::EventRun* run = RunningEvent(call, GoldEvent)) {
    for (const db::GoldStage* stage : call.All<db::GoldStage>(run->run_id)) {
      if (stage->phase != event_phase::Announced) {
        call.payload.Set(std::to_string(stage->number),
                         TellRanking(call, RankingOf(call, run->run_id, stage->number)));
      }
    }
  }
}

OPERATION(Activity, GetGoldEventTotRank) {
  for (const db::GoldChampion* champion : call.All<db::GoldChampion>()) {
    const std::string time = std::to_string(champion->time);
    // The first champion of an event opens its list; the others are added to it.
    if (!call.payload.Has(time)) {
      call.payload.Set(time, Json::Array());
    }
    call.payload.Find(time)->Add(
        Json::Object({{"rank", champion->rank}, {"name", champion->name}, {"acronym", champion->acronym}}));
  }
}

}  // namespace server
