// What the gate shows, and where it leads.
#include "game/features/dungeon/entrance/beast_dungeon_entry.h"

#include "data/config/city_buff.h"
#include "data/db/beast_dungeon.h"
#include "framework/core/sound_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon/exploration/dungeon_utils.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/fly_in.h"
#include "game/features/shop/goods/parameters.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/kit.h"
#include "game/ui/scene/touch_circle_window.h"
#include "game/ui/whereabouts.h"
#include "net/requests/beast_dungeon.h"

REGISTER_PART(BeastDungeonEntry);

namespace {

BeastDungeonModule& Dungeon() {
  return ModuleRefer::BeastDungeonModule();
}

/// A new run begins without what the device knows of the last one.
void ForgetLastRun(int32_t secret) {
  // Call this once the dungeon's information has come, as the state is read from the player's
  // rows. Any state other than NotStart keeps the fog and the saved state, which a run under way
  // still needs.
  if (Dungeon().GetDungeonState(secret) == DungeonState::NotStart) {
    DungeonUtils::DeleteFogOfWar(secret);
    DungeonUtils::DeleteDungeonState(secret);
  }
}

}  // namespace

void BeastDungeonEntry::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_vfx), "p_glow_2");
  part.Bind(FIELD(_bubble), "p_bubble");
  part.Bind(FIELD(_trigger), "p_response");
  part.Bind(FIELD(_plunderBubble), "p_plunder_bubble");
}

bool BeastDungeonEntry::IsBeastDungeonActive() {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::DUNGEON);
}

engine::Vector3 BeastDungeonEntry::MountPosition() const {
  return _trigger ? _trigger->Place().Position() : engine::Vector3(0);
}

void BeastDungeonEntry::OnBegin() {
  // All three share this entry as receiver, and OnClick tells them apart by the object that was
  // hit. A trigger that isn't bound is skipped.
  for (const auto& trigger : {_trigger, _bubble, _plunderBubble}) {
    if (trigger) {
      trigger->SetReceiver(*this);
    }
  }
  UpdateVfx();
  UpdateHeadIcon();
  Listen().Event(EventConstant::BEAST_DUNGEON_RANK_REWARD_TAKEN, &BeastDungeonEntry::UpdateHeadIcon);
  // The module has handled the answer before this runs, so the icon is drawn from the new ranking.
  Listen().Success<BeastDungeonGetInfoParameter>(&BeastDungeonEntry::UpdateHeadIcon);  // knows of the reward
  Listen().EverySecond([this] {
    UpdateVfx();
    AskForRanking();
  });
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged,
              [this](const std::shared_ptr<BeastDungeonDatabaseCell>& row) {
                // Rows of other players and of the secret dungeon are passed over, because the
                // icon depends on the player's normal dungeon alone.
                if (row->uid == ModuleRefer::PlayerModule().Uid() && row->is_secret == 0) UpdateHeadIcon();
              });
}

void BeastDungeonEntry::Release() {
  Listen().End();
}

/// Nobody else tells of the week's reward, which waits only until the next week ends.
void BeastDungeonEntry::AskForRanking() {
  constexpr int64_t Patience = 60;
  const int64_t now = ServerTime::Now();
  const bool isInCity = dynamic_cast<CityScene*>(SceneManager::Instance().CurrentScene().get()) != nullptr;
  // Asks only in the city, with the dungeon open, and once the ranking that is known has expired.
  // The second time limit spaces the questions: after one at 1000 the next goes out at 1060 at the
  // earliest, even if no answer has come, though this check runs every second.
  if (isInCity && IsBeastDungeonActive() && now >= Dungeon().entryInfo.expire_time && now >= _nextQuestion) {
    _nextQuestion = now + Patience;
    Dungeon().GetDungeonInfo();
  }
}

void BeastDungeonEntry::UpdateVfx() {
  SetVisible(_vfx, IsBeastDungeonActive() && Dungeon().GetDungeonState(0) == DungeonState::NotStart);
}

void BeastDungeonEntry::UpdateHeadIcon() {
  const bool hasReward = Dungeon().HasRankReward();
  SetVisible(_bubble, hasReward);
  // The reward takes precedence, so the two bubbles are never shown together. The finished sweep's
  // bubble appears after the reward has been taken.
  SetVisible(_plunderBubble, !hasReward && Dungeon().GetDungeonState(0) == DungeonState::PlunderDone);
}

void BeastDungeonEntry::OnClick(engine::SceneObject& go) {
  // This comes first, so while the dungeon is locked a click on a bubble gives the hint as well.
  // Below, whatever is not one of the two bubbles opens the menu.
  if (!IsBeastDungeonActive()) {
    Toast("toast_stronghold_level_unlock", "1",
          ModuleRefer::FeatureOpenModule().GetFeatureLevel(FeatureNameConstant::DUNGEON));
  } else if (_bubble && &go == &_bubble->Object()) {
    OpenRankReward();
  } else if (_plunderBubble && &go == &_plunderBubble->Object()) {
    Open<BeastDungeonSweepUIMediator>();
  } else {
    SoundManager::Instance().Create(PrefabPathConstant::SFX_CITY_DUNGEON_CLICK, nullptr);
    OpenMenu();
  }
}

void BeastDungeonEntry::OpenMenu() {
  const auto parameter = std::make_shared<CityTouchCircleParameter>();
  parameter->mountPoint = MountPosition();
  parameter->title = Utils::I18N("dungeon_uppercase_title");
  parameter->Add(CircleButtonNameConst::CITY_DUNGEDON_STORE,
                 Weakly<const std::any&>(this, &Self::OnStoreClick));
  parameter->Add(CircleButtonNameConst::CITY_DUNGEDON_EXPLORE,
                 Weakly<const std::any&>(this, &Self::OnEnterClick));
  parameter->Add(CircleButtonNameConst::CITY_DUNGEDON_HIDE_CHALLENGE,
                 Weakly<const std::any&>(this, &Self::OnEnterHiddenClick));
  TouchCircleUtils::OpenCityTouchCircle(parameter);
}

Delegate<bool()> BeastDungeonEntry::Choose() {
  // The test holds the number of this choice and the place where it was made. If a second tap
  // raises _choice from 1 to 2, the answer to the first finds 1 != 2 and opens nothing; the same
  // happens if the player has moved elsewhere.
  return [this, here = Whereabouts(), choice = ++_choice] { return choice == _choice && here.IsSame(); };
}

void BeastDungeonEntry::OnStoreClick() {
  // Choose runs when the handler is made, at the tap, so the test compares that moment with the
  // arrival of the answer.
  Dungeon().GetDungeonInfo().Then(this, [isAwaited = Choose()] {
    if (isAwaited()) {
      Open<CommonStoreMediator>({.shopGroup = ShopGroupName::DUNGEON_SHOP});
    }
  });
}

void BeastDungeonEntry::OnEnterClick() {
  Dungeon().GetDungeonInfo().Then(this, [this, isAwaited = Choose()](const BaseServiceResponse& response) {
    // Done before the test below, because old data of a finished run must go even if the player no
    // longer waits for the menu.
    ForgetLastRun(0);
    if (!isAwaited()) {
      return;  // he has gone on to something else
    }
    // A waiting reward opens in place of the dungeon's window, so the player has to choose to
    // explore again afterwards.
    if (Dungeon().HasRankReward()) {
      OpenRankReward();
    } else {
      Dungeon().CheckState(0, response.payload, [] { Open<BeastDungeonEntryUIMediator>(); });
    }
  });
}

void BeastDungeonEntry::OnEnterHiddenClick() {
  Dungeon().GetSecretDungeonInfo().Then(
      this, [this, isAwaited = Choose()](const BaseServiceResponse& response) {
        if (isAwaited()) {
          // The window for the secret dungeon opens through EnterHidden only if CheckState finds
          // no finished run to sum up.
          Dungeon().CheckState(1, response.payload, Weakly(this, &BeastDungeonEntry::EnterHidden));
        }
      });
}

void BeastDungeonEntry::EnterHidden() {
  const BeastDungeonModule& dungeon = Dungeon();
  // Checked before anything is forgotten: a player below the needed difficulty gets the inactive
  // window and keeps the local data.
  if (dungeon.SecretDifficulty() < dungeon.UnlockHiddenLevelDifficulty()) {
    Open<BeastDungeonHiddenDeactiveUIMediator>();
    return;
  }
  ForgetLastRun(1);
  // Energy matters only for a new run. With a cost of 3 and 2 left, a player who hasn't started
  // gets the inactive window, while one with a run under way can go on.
  if (dungeon.GetDungeonState(1) == DungeonState::NotStart &&
      dungeon.SecretEnergyCount() < dungeon.SecretEnergyCost()) {
    Open<BeastDungeonHiddenDeactiveUIMediator>();
  } else {
    Open<BeastDungeonHiddenActiveUIMediator>();
  }
}

void BeastDungeonEntry::OpenRankReward() {
  const int64_t rank = Dungeon().rankRewardInfo.rank;
  const auto* rewards = Dungeon().GetWeeklyRankRewards(rank);
  Open<BeastDungeonRankRewardUIMediator>(
      {.rank = rank,
       .desc = Utils::I18N("dungeon_rewards_claim_tip", "0", rank),
       .rewards = rewards ? std::optional(*rewards) : std::nullopt,
       .OnClaimClick = Weakly<int64_t>(this, &BeastDungeonEntry::OnBeastDungeonRankRewardClick)});
}

void BeastDungeonEntry::OnBeastDungeonRankRewardClick(int64_t rank) {
  // Shared by both outcomes: the window closes whether the request succeeds or fails, but only
  // success brings the rewards and the event.
  const auto close = [] { CloseWindow<BeastDungeonRankRewardUIMediator>(); };
  Dungeon()
      .TakeRankRewards()
      .Then(this,
            [close, rank] {
              close();
              // Uses the rank that the window was opened with, since rankRewardInfo may have been
              // filled anew while the request was under way.
              if (const auto* rewards = Dungeon().GetWeeklyRankRewards(rank)) {
                FlyIn(*rewards);
              }
              // Cleared before the event, because UpdateHeadIcon listens to it and asks
              // HasRankReward again at once.
              Dungeon().rankRewardInfo.reward = false;
              RaiseEvent(EventConstant::BEAST_DUNGEON_RANK_REWARD_TAKEN);
            })
      .Else(this, close);
}
