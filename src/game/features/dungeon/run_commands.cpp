// The commands of a run through the dungeon, and what follows their answers.
#include "data/config/dungeon.h"
#include "data/db/beast_dungeon.h"
#include "data/db/user_info_ext.h"
#include "framework/core/data_utils.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/service/quiet_request.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/beast_dungeon_scene.h"
#include "game/features/dungeon/exploration/dungeon_cruise_controller.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon_run/guide/beast_dungeon_tutorial_module.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/squad/dungeon_battle_controller.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "game/startup/restart_error_popup_module.h"
#include "net/requests/beast_dungeon.h"
#include "util/format/player_prefs_ex.h"

// The id of the open blocker, or 0 when there is none. It is static and so shared by the whole
// program.
int32_t BeastDungeonModule::_transparentBlockerRuntimeId = 0;

void DungeonRankRewardInfo::ReadJson(const Json& token) {
  rank = token["rank"].AsLong();
  score = token["score"].AsLong();
  reward = token["reward"].AsBool();
}

void DungeonEntryInfoPayload::ReadJson(const Json& token) {
  rank = token["rank"].AsLong();
  score = token["score"].AsLong();
  expire_time = token["expire_time"].AsLong();
  // OnInfo copies this part into `rankRewardInfo`, which OnSummary later replaces on its own.
  rank_reward.ReadJson(token["rank_reward"]);
}

void DungeonSummaryPayload::ReadJson(const Json& token) {
  score = token["score"].AsLong();
  rank = token["rank"].AsInt();
  rank_reward.ReadJson(token["rank_reward"]);
  stats = DataUtils::ToObject<decltype(stats)>(token["stats"]);
  // Uses the same keys as `stats`: OnSummary goes through these scores and looks up the matching
  // figure there.
  stats_score = DataUtils::ToObject<decltype(stats_score)>(token["stats_score"]);
}

SentRequest BeastDungeonModule::GetDungeonInfo() {
  return SendRequest(BeastDungeonGetInfoParameter());
}

SentRequest BeastDungeonModule::GetSecretDungeonInfo() {
  return SendRequest(BeastDungeonGetSecretParameter());
}

// A payload that isn't an object counts as an empty answer: rank and reward go back to their
// defaults instead of keeping what an earlier answer said.
void BeastDungeonModule::OnInfo(const BaseServiceResponse& response) {
  InitBackpack(0);
  const DungeonEntryInfoPayload info = response.payload.IsObject()
                                           ? DataUtils::ToObject<DungeonEntryInfoPayload>(response.payload)
                                           : DungeonEntryInfoPayload();
  entryInfo = info;
  rankRewardInfo = info.rank_reward;
}

// The data is prepared before the request goes out, so it is in place when the answer arrives. The
// argument 0 means the normal dungeon, 1 the secret one.
SentRequest BeastDungeonModule::EnterDungeon(int64_t difficulty) {
  PrepareDungeonData(0);
  return SendRequest(BeastDungeonEnterParameter(difficulty), Lockable::Screen());
}

SentRequest BeastDungeonModule::EnterSecretDungeon() {
  PrepareDungeonData(1);
  return SendRequest(BeastDungeonEnterSecretParameter(), Lockable::Screen());
}

// Addresses the run the player is in, by IsSecret() at the time of the call.
SentRequest BeastDungeonModule::OpenChest(int64_t room) {
  return SendRequest(BeastDungeonOpenChestParameter(room, IsSecret()));
}

SentRequest BeastDungeonModule::UnlockGear(int64_t room) {
  return SendRequest(BeastDungeonUnlockTreasureParameter(room, IsSecret()));
}

// The two dungeons have separate commands for this step, rather than one with a flag as OpenChest
// has.
SentRequest BeastDungeonModule::GotoNext() {
  return IsSecret() == 1 ? SendRequest(BeastDungeonEnterNextSecretParameter(), Lockable::Screen())
                         : SendRequest(BeastDungeonEnterNextParameter(), Lockable::Screen());
}

// The caller names the dungeon here, so this doesn't depend on which run is open.
SentRequest BeastDungeonModule::AssigenBeast(int64_t i_beast, int64_t slot, int32_t secret) {
  return SendRequest(BeastDungeonAssignBeastParameter(i_beast, slot, secret), Lockable::Screen());
}

void BeastDungeonModule::RemoveBeast(int64_t slot, int32_t secret) {
  SendRequest(BeastDungeonCancelAssignBeastParameter(slot, secret), Lockable::Screen());
}

namespace {

/// The result of the last fight, until the server has it. The game may start again before.
constexpr const char* UntoldFight = "dungeon_untold_fight";

// There is one slot for each player, so a new fight overwrites the one before. The run's `ctime`
// is stored as the mark of the floor, by which ReportUntoldFight sees whether the result still
// belongs there. Without a run nothing is written.
void KeepFight(int64_t room, const Json& result, int32_t secret) {
  if (const auto run = DBRefer::DungeonDatabase().GetMyDungeon(secret)) {
    PlayerPrefsEx::SetStringByUid(
        UntoldFight,
        Json::Object({{"floor", run->ctime}, {"room", room}, {"result", result}, {"secret", secret}})
            .Write());
  }
}

}  // namespace

// Sends a kept result again if the run still has the same `ctime`; otherwise the floor is gone and
// the result is dropped.
void BeastDungeonModule::ReportUntoldFight() {
  const auto text = PlayerPrefsEx::GetStringByUid(UntoldFight);
  if (!text) {
    return;
  }
  const Json fight = DataUtils::FromJson<Json>(*text);
  const int32_t secret = fight["secret"].AsInt();
  const auto run = DBRefer::DungeonDatabase().GetMyDungeon(secret);
  if (run && run->ctime == fight["floor"].AsLong()) {
    // The entry isn't deleted here: if this attempt gets lost too, the next one still finds it.
    // OnBattleAnswered removes it.
    SendQuietly(BeastDungeonBattleParameter(fight["room"].AsLong(), fight["result"], secret));
  } else {
    PlayerPrefsEx::DeleteKeyByUid(UntoldFight);
  }
}

void BeastDungeonModule::RequestBattleEnd(int64_t room, const Json& result) {
  // Kept before the wait for a free line, so that the result survives if the game closes before
  // the request is sent.
  KeepFight(room, result, IsSecret());
  ServiceManager::Instance().SendWhenFree(
      {}, Weakly<>(this, [this, room, result] {
        if (GetDungeonState(IsSecret()) ==
            DungeonState::Playing) {  // the command before may have ended the run
          // Shown only when a request really follows, since it is the answer that takes the
          // blocker away again.
          ShowTransparentBlocker();
          SendRequest(BeastDungeonBattleParameter(room, result, IsSecret()));
        }
      }));
}

// Deals with the answer to a fight, whether it was sent by RequestBattleEnd or again by
// ReportUntoldFight. The blocker goes first, so that none of the returns below can leave it
// standing.
void BeastDungeonModule::OnBattleAnswered(bool result, const BaseServiceResponse& response) {
  HideTransparentBlocker();
  // A plain refusal also clears the entry, because the server has then given its answer; only a
  // lost connection keeps it for another try.
  if (result || !RestartErrorPopupModule::IsAnyNew()) {  // otherwise the connection was lost
    PlayerPrefsEx::DeleteKeyByUid(UntoldFight);
  }
  if (!GameFacade::Instance().GameStateMachine().IsIn<BeastDungeonState>()) {
    return;  // it was reported after a new start: the gate shows how the run goes on
  }
  auto& fight = DungeonBattleController::Instance();
  if (result) {
    // Comes before the callback: if this fight ended the run, the squad is halted and the summary
    // opened first.
    CheckState(IsSecret(), response.payload);
    fight.OnBattleEndCallback();
  } else {
    fight.OnBattleEndFailed();
  }
}

SentRequest BeastDungeonModule::TakeBattleRewards(int32_t secret, const std::vector<int32_t>& selectRewards) {
  return SendRequest(BeastDungeonTakeItemParameter(DataUtils::FromObject(selectRewards), secret),
                     Lockable::Screen());
}

SentRequest BeastDungeonModule::ResetDungeon() {
  return SendRequest(BeastDungeonResetParameter(), Lockable::Screen());
}

void BeastDungeonModule::OnReset(const BaseServiceResponse& response) {
  // A reset may come back without a summary. The check keeps that case out of OnSummary, which
  // would log it as an error.
  if (!response.payload.IsNull()) {
    OnSummary(response.payload, GetDungeonState(0));
  }
}

void BeastDungeonModule::RequestPlunder(int64_t difficulty, const Lockable& lockable) {
  SendRequest(BeastDungeonPlunderParameter(difficulty), lockable);
}

// Only Victory and Defeat count as the end of a run and open a summary; in any other state
// `action` runs, if there is one. The payload matters for the normal dungeon alone, so a secret
// run that ends in Defeat goes to OnSecretSummary without it.
void BeastDungeonModule::CheckState(int32_t secret, const Json& payload, const Delegate<void()>& action) {
  const DungeonState state = GetDungeonState(secret);
  if (state != DungeonState::Victory && state != DungeonState::Defeat) {
    if (action) {
      action();
    }
  } else if (secret == 1) {
    OnSecretSummary();
  } else {
    OnSummary(payload, state);
  }
}

/// The run has ended: whoever walked or fought on would be refused.
static void HaltSquad() {
  // The fight is stopped without regard to the scene, while walking can only be stopped if the
  // scene and its mediator exist.
  DungeonBattleController::Instance().BreakOff();
  const BeastDungeonScene* scene = SceneRefer::BeastDungeonScene();
  if (scene && scene->Mediator()) {
    scene->Mediator()->DungeonCruiseController().StopMove();
  }
}

/// A sweep takes the place of the run in which the squad is.
void BeastDungeonModule::OnSweepBegun() {
  // A squad in the secret dungeon isn't affected, as the sweep replaces only the normal run.
  if (GameFacade::Instance().GameStateMachine().IsIn<BeastDungeonState>() && IsSecret() == 0) {
    HaltSquad();
    CloseWindow<BeastDungeonSettingsUIMediator>();
    GotoUtils::GotoCity();
  }
}

// Checks the payload before it changes anything: with a bad one the squad isn't halted and no
// window opens.
void BeastDungeonModule::OnSummary(const Json& payload, DungeonState state) {
  if (payload.IsNull()) {
    NLogger::Error("BeastDungeon Summary ERROR: playload is null.");
    return;
  }
  if (!payload.IsObject()) {
    NLogger::Error("BeastDungeon Summary ERROR: SummaryPayload is null.");
    return;
  }
  HaltSquad();
  const auto summary = DataUtils::ToObject<DungeonSummaryPayload>(payload);
  rankRewardInfo = summary.rank_reward;
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(0);
  // The new energy is capped at the maximum but doesn't fall below the old. With a maximum of 100,
  // 95 plus 10 gives 100, while a player who already has 120 stays at 120. Without a database row
  // the gain is 0.
  BeastDungeonSummaryParameter parameter{
      .isWin = state == DungeonState::Victory || state == DungeonState::PlunderDone,
      .ratio = GetScoreRatio(Difficulty()),
      .rank = summary.rank,
      .score = summary.score,
      .coin = GetCoins(0),
      .oldEnergy = SecretEnergyCount(),
      .newEnergy = std::max(
          SecretEnergyCount(),
          std::min(SecretEnergyCount() + (progress ? progress->secret_energy : 0), SecretEnergyMax()))};
  for (const auto& [key, score] : summary.stats_score) {
    parameter.details.push_back({key, score, summary.stats.Get(key)});
  }
  Open<BeastDungeonSummaryUIMediator>(std::move(parameter));
}

// Needs no payload: the state and the coins are read locally, and the fields not named here keep
// their defaults.
void BeastDungeonModule::OnSecretSummary() {
  HaltSquad();
  Open<BeastDungeonSummaryUIMediator>(
      {.isWin = GetDungeonState(1) == DungeonState::Victory, .coin = GetCoins(1), .secret = 1});
}

// The backpack is emptied before the way to the city begins; the check for the store guide is
// handed over as a callback.
void BeastDungeonModule::EndDungeon() {
  ClearBackpack();
  GotoUtils::GotoCity([] { ModuleRefer::BeastDungeonTutorialModule().CheckStoreGuide(); });
}

// A second call while a blocker is open does nothing, so one HideTransparentBlocker is enough.
void BeastDungeonModule::ShowTransparentBlocker() {
  if (_transparentBlockerRuntimeId == 0) {
    _transparentBlockerRuntimeId = Open<DungeonCutSceneUIMediator>();
  }
}

void BeastDungeonModule::HideTransparentBlocker() {
  // The id is set to 0 before the window is closed, so a repeated call, even one made during
  // Close, finds nothing left to close.
  if (const int id = std::exchange(_transparentBlockerRuntimeId, 0); id != 0) {
    UIManager::Instance().Close(id);
  }
}
