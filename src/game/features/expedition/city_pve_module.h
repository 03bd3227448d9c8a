// CityPVEModule: the city's expedition. It keeps the server's record of the campaign, the special level and
// its time, the last battle, and the way to a level on the map.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "data/db/beast.h"
#include "engine/math/vector.h"
#include "engine/scene/routine.h"
#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/send_request.h"
#include "framework/ui/ui_mediator.h"
#include "game/features/march/troops.h"
#include "game/ui/icons/unit_info.h"

class CityPveMainConfigCell;

class CityPVEModule : public BaseModule, public ISecondTicker {
 public:
  static constexpr int32_t LevelsInChapter = 15;

  /// The server's record.
  struct ChapterData {
    int32_t i_chapter = 0;
    OrderedMap<int32_t, int32_t> chest_list;
    int32_t is_finish = 0;  // not 0: the current level is cleared, too
    int32_t i_main = 0;     // the next level to fight
    int32_t special_beast = 0;
    int64_t special_expire_time = 0;
    int32_t i_special = 0;
    OrderedMap<int32_t, int32_t> chapter_chest_list;  // by chapter: 0 earned, 1 claimed

    void ReadJson(const Json& token);
  };

  struct RuntimeInfo {
    std::optional<ChapterData> currentData;  // none before the server's first answer
    int32_t selectedChapter = 0;
    int32_t curChapterNum = 0;
    int32_t curLevel = 0;
    int32_t battleInternalId = 0;    // the level whose battle was started last
    bool isWatchTowerGoing = false;  // the player was warned of that battle
    bool needDisplayGuide = false;   // a special level came up while he was here
    bool isFirstKill = false;        // the level under attack had not been cleared before
    int32_t lastChapter = 0;         // the highest one that the player has looked at

    /// Works out the current chapter and level. A level without a row leaves them.
    void Synchornize();
  };

  struct AttackResult {
    int64_t battleTime = 0;
    bool isWin = false;
    int32_t attackLevel = 0;
    int32_t specialLevel = 0;
    bool needDisplay = false;  // waits for the player to be back on the map
    Json token;                // the report's sections
    OrderedMap<int32_t, int64_t> rewards;

    void Reset();
  };

  enum class LevelStatus { Locked = 0, Cleared = 1, Current = 2 };
  using LevelAction = Delegate<void(int32_t levelId)>;
  using Soldiers = std::vector<std::shared_ptr<SoldierInfo>>;

  /// Comes back with the answer to AttackLevel.
  struct AttackUserData {
    int32_t levelId = 0;
  };

  /// Whether leaving the map destroys its scene. It outlives a battle.
  bool NeedDestroyScene = false;

  RuntimeInfo& CurrentInfo() { return _currentData; }
  AttackResult& ResultData() { return _attackResult; }
  /// Raises "citypveReady" once the record is there: at once, or with the server's answer. Also asks for what
  /// is new.
  void GetCityPVEData();

  // ---- Levels ----
  void SetData(std::vector<engine::Vector3> levelPoints, std::vector<engine::Vector3> boxPoints);
  // Counted from 1; zero for a place that isn't there.
  engine::Vector3 GetLevelPoint(int32_t level) const { return PointAt(_levelPoints, level); }
  engine::Vector3 GetBoxPoint(int32_t box) const { return PointAt(_boxPoints, box); }
  LevelStatus GetStatus(const CityPveMainConfigCell& cell) const;
  bool IsCurrentLevel(const CityPveMainConfigCell& cell) const;
  bool IsFirstKill(const CityPveMainConfigCell& cell) const {
    return GetStatus(cell) != LevelStatus::Cleared;
  }
  int32_t GetMaxChapterNum();
  /// The number of its chapter; 0 when that has no row.
  static int32_t ChapterOf(const CityPveMainConfigCell& level);

  // ---- The special level ----
  /// 0 or less: there is none.
  int64_t GetSpecialLeftTime() const;
  /// The level whose place it takes.
  const CityPveMainConfigCell* GetSpecialPriorityCell() const;
  /// Takes the player there, from wherever he is.
  void GotoSpecialLevel();

  // ---- The way to a level; the map's window does the moving ----
  void SetPVEGotoFunc(LevelAction action) { _cityPVEGotoFunc = std::move(action); }
  void SetDisplayHintFunc(LevelAction action) { _displayHintFunc = std::move(action); }
  /// The current level in place of a locked one.
  int32_t LevelShownFor(const CityPveMainConfigCell& cell) const;
  /// To the level shown for this one. False while the map isn't ready.
  bool GotoLevel(const CityPveMainConfigCell& cell);

  // ---- Battles ----
  // The server chooses the troops itself; only the beast is sent.
  SentRequest AttackLevel(int32_t levelInternalId, Lockable btn, const Troops& troops, int32_t beastId);
  SentRequest AttackSpecialLevel(Lockable btn, const Troops& troops, int32_t beastId);
  SentRequest SendOpenChest(int32_t chapterId, Lockable btn);
  /// The name of the window that tells of the last battle, and its parameter.
  std::pair<std::string, std::shared_ptr<UIMediator::UIParameter>> ResultWindow() const;
  /// Whether the game has started again before the player saw how his battle went. It is the last one then.
  bool RecallMissedBattle();

  /// The troops that fight a level, for a march of that size.
  Soldiers GetAllPVESoldiers(int32_t i_level, bool special, int64_t maxCount) const;
  /// Those that can join, the strongest first.
  std::vector<std::shared_ptr<BeastDatabaseCell>> GetPVEBeasts() const;
  int64_t CalculateMaxTroopCount(int64_t i_beast) const;
  int64_t GetPVETroopPower(int32_t levelId, bool special) const;
  bool IsMilitaryOrdersEnough(int64_t cost) const;

  void OnRegister() override;
  void OnRemove() override;
  /// Ends a special level whose time is up.
  void Tick(float delta) override;

 private:
  static bool IsOnMap();
  static engine::Vector3 PointAt(const std::vector<engine::Vector3>& points, int32_t place);
  /// Waits until the map is ready.
  static engine::Routine GogoSpecialLevel(int32_t levelId);
  /// Treasures come and go, and the news of them can be lost.
  void AskForNews();
  void AnnounceSpecial();
  void OfferSpecial();
  void OnGetPVEInfo(const BaseServiceResponse& response);
  void OnCityPVESpecial(const Json& payload);
  void OnAttackResponse(const BaseServiceResponse& response);
  void OnAttackSpecialResponse(const BaseServiceResponse& response);
  void OnGetOpenChestRet(bool success, const BaseServiceResponse& response);
  void TakeProgress(const Json& info);
  void TakeBattle(const Json& payload, int32_t level, int32_t specialLevel);
  void TakeResult(const Json& payload, int32_t level, int32_t specialLevel);
  engine::Routine ShowBattle();

  std::vector<engine::Vector3> _levelPoints;
  std::vector<engine::Vector3> _boxPoints;
  RuntimeInfo _currentData;
  AttackResult _attackResult;
  int32_t _maxChapterNum = -1;
  bool _dataPrepared = false;
  bool _hasAskedForSpecial = false;
  LevelAction _cityPVEGotoFunc;
  LevelAction _displayHintFunc;
  int32_t _cacheChestId = 0;
};
