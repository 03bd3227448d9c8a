// What the windows of the beast dungeon are opened with.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "base/ordered_map.h"
#include "data/config/records.h"
#include "engine/scene/transform.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/features/dungeon_run/ranks/rank_data.h"

class BeastDungeonBackpack;
class BeastDungeonMinimapSystem;
class DungeonMediator;
class IBeastDungeonItemTip;

DECLARE_WINDOW(BeastDungeonEntryUIMediator, void);
DECLARE_WINDOW(BeastDungeonSettingsUIMediator, void);
DECLARE_WINDOW(BeastDungeonScoreBoardUIMediator, void);
DECLARE_WINDOW(BeastDungeonSweepUIMediator, void);
DECLARE_WINDOW(BeastDungeonCannotSweepUIMediator, void);
DECLARE_WINDOW(BeastDungeonHiddenActiveUIMediator, void);
DECLARE_WINDOW(BeastDungeonHiddenDeactiveUIMediator, void);

struct BeastDungeonHudParameter {
  std::shared_ptr<DungeonMediator> dungeonMediator;
};
DECLARE_WINDOW(BeastDungeonHudUIMediator, BeastDungeonHudParameter);

struct DungeonMiniMapParameter {
  std::shared_ptr<DungeonMediator> mediator;
  Ref<BeastDungeonMinimapSystem> minimapSystem;
};
DECLARE_WINDOW(BeastDungeonMinimapUIMeidator, DungeonMiniMapParameter);

struct BeastDungeonAssignParameter {
  int32_t slot = -1;  // the place to fill; -1 only shows the squad
  std::string title;
  int32_t secret = 0;
};
DECLARE_WINDOW(BeastDungeonAssignUIMediator, BeastDungeonAssignParameter);

struct BeastDungeonChestParameter {
  OrderedMap<int32_t, int32_t> treasures;  // counts by item
};
DECLARE_WINDOW(BeastDungeonOpenChestUIMediator, std::optional<BeastDungeonChestParameter>);

/// A text over the maze, already in the player's language.
struct DungeonPromptParameter {
  std::string message;
};
/// Keeps touches away from the maze during a cut scene.
DECLARE_WINDOW(DungeonCutSceneUIMediator, std::optional<DungeonPromptParameter>);
/// Asks where an exploration skill is to work.
DECLARE_WINDOW(DungeonSkillUIMediator, std::optional<DungeonPromptParameter>);

struct BeastDungeonSummaryScore {
  std::string key;     // the score type
  int32_t score = 0;   // of a single one
  int32_t number = 0;  // how many the run has won
};

struct BeastDungeonSummaryParameter {
  bool isWin = false;
  double ratio = 0;  // the difficulty's factor
  int32_t rank = 0;
  int64_t score = 0;
  int64_t coin = 0;
  std::vector<BeastDungeonSummaryScore> details;
  int32_t secret = 0;
  int32_t oldEnergy = 0;  // for the secret dungeon
  int32_t newEnergy = 0;
};
DECLARE_WINDOW(BeastDungeonSummaryUIMediator, BeastDungeonSummaryParameter);

struct BeastDungeonRankParameter {
  std::shared_ptr<const BeastDungeonRankData> rankData;  // may be missing
};
DECLARE_WINDOW(BeastDungeonRankUIMediator, BeastDungeonRankParameter);

struct BeastDungeonRankRewardParameter {
  enum class RewardPage { BeastDungeon = 0, ResistanceDonation = 1 };

  int64_t rank = 0;
  std::string desc;
  std::optional<std::vector<Reward>> rewards;
  std::vector<RandomReward> randomRewards;
  Delegate<void(int64_t rank)> OnClaimClick;
  RewardPage page = RewardPage::BeastDungeon;
};
DECLARE_WINDOW(BeastDungeonRankRewardUIMediator, BeastDungeonRankRewardParameter);

struct BeastDungeonBackpackParameter {
  std::shared_ptr<BeastDungeonBackpack> data;
  int64_t score = 0;  // the coins of the run
};
DECLARE_WINDOW(BeastDungeonBackpackUIMediator, BeastDungeonBackpackParameter);

struct BeastDungeonBackpackTipParameter {
  Ref<engine::Transform> target;  // where the tips are shown
  int64_t key = 0;                // an entry of the backpack, or 0
  int32_t id = 0;
  std::shared_ptr<IBeastDungeonItemTip> handler;
  Delegate<void()> onClose;
};
DECLARE_WINDOW(BeastDungeonBackpackTipUIMediator, BeastDungeonBackpackTipParameter);
