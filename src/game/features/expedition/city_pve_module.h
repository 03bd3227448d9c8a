// CityPVEModule: the state of the city's expedition, which its windows and the replays of its battles share.
#pragma once

#include <cstdint>
#include <optional>

#include "base/ordered_map.h"
#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "game/features/march/troops.h"

class CityPVEModule : public BaseModule {
 public:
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
  };

  struct RuntimeInfo {
    std::optional<ChapterData> currentData;  // none before the server's first answer
    int32_t selectedChapter = 0;
    int32_t curChapterNum = 0;
    int32_t curLevel = 0;
    int32_t battleInternalId = 0;    // the level whose battle was started last
    bool isWatchTowerGoing = false;  // the player was warned of that battle
    bool needDisplayGuide = false;
    bool isFirstKill = false;
    int32_t lastChapter = 0;
  };

  RuntimeInfo& CurrentInfo() { return _currentData; }

  /// Comes back with the answer to AttackLevel.
  struct AttackUserData {
    int32_t levelId = 0;
  };

  // The server chooses the troops itself; only the beast is sent.
  SentRequest AttackLevel(int32_t levelInternalId, Lockable btn, const Troops& troops, int32_t beastId);
  SentRequest AttackSpecialLevel(Lockable btn, const Troops& troops, int32_t beastId);

 private:
  RuntimeInfo _currentData;
};
