// What unfolding a group of members costs. One of 100 should cost at most twelve times one of 10. Run it in
// the build folder.
#include "benchmarks/in_game.h"
#include "engine/frame.h"
#include "framework/service/database_manager.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/members/member_groups.h"
#include "game/features/alliance/parameters.h"

namespace {

constexpr int32_t Vassal = AllianceModule::AllianceTitle::VASSAL;

Driver* player = nullptr;

void AddAlliance(int64_t id, int64_t members) {
  Json roster = Json::Array(), users = Json::Array();
  for (int64_t uid = id * 1000; uid < id * 1000 + members; ++uid) {
    roster.Add(Json::Object({{"alliance_id", id}, {"uid", uid}, {"title", Vassal}}));
    users.Add(
        Json::Object({{"uid", uid}, {"name", Format("Lord {0}", uid)}, {"portrait", "lord_portrait_1"}}));
  }
  const Json rows = Json::Object({{"alliance", Json::Array({Json::Object({{"alliance_id", id}})})},
                                  {"alliance_roster", roster},
                                  {"user_info", users}});
  DatabaseManager::Instance().ReceiveData(Json::Object({{"set", rows}}),
                                          ServerTime::Instance().ServerTimestampInMilliseconds());
}

/// For the first time, when the rows have to be made, and with the frame that lays them out.
void UnfoldMembers(benchmark::State& state) {
  const int64_t id = 1000 + state.range();
  AddAlliance(id, state.range());
  for ([[maybe_unused]] const auto _ : state) {
    state.PauseTiming();
    player->CloseWindows();
    const int window = Open<OtherAllianceMemberUIMediator>({.allianceid = id});
    player->Sees("p_group_header");
    auto* groups =
        UIManager::Instance().GetUIMediator(window)->GetWithUniqueName<PartList>("p_title_member_container");
    state.ResumeTiming();
    GroupOfTitle(*groups, Vassal)->SetData(id, Vassal, true);
    engine::Step(1.0F / 60);
  }
}
BENCHMARK(UnfoldMembers)->Arg(10)->Arg(100)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace

int main(int count, char** arguments) {
  return RunBenchmarksInGame(count, arguments, player);
}
