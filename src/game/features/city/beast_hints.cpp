/*
 * Picks the one thing about beasts that the player should be pointed to next. Now() takes a
 * snapshot of what is possible, Next() goes through it in a fixed order and skips what has been
 * followed, and Follow() stores the mark that Next() looks for before it opens the window. The
 * flags aren't kept up to date, so a caller takes a new snapshot after a change.
 */
#include "game/features/city/beast_hints.h"

#include <algorithm>
#include <array>
#include <utility>

#include "data/db/beast.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "util/format/player_prefs_ex.h"

namespace {

// Next() hands out pointers to these four, which stay valid because they live as long as the
// program.
constexpr BeastHint Summon{BeastModule::SHOW_CAN_ANY_UNLOCK, "sp_icon_building_hint_beast_summon",
                           UINameConstant::BeastMainPageUIMediator};
constexpr BeastHint Enhance{BeastModule::SHOW_CAN_ANY_UPGRADE_STAR, "sp_icon_building_hint_beast_enhance",
                            UINameConstant::BeastMainPageUIMediator};
constexpr BeastHint Equip{BeastModule::SHOW_CAN_ANY_UPGRADE_RANK, "sp_icon_building_hint_beast_plugin",
                          UINameConstant::BeastMainPageUIMediator};
constexpr BeastHint Study{BeastModule::SHOW_HAS_ANY_JOIN_SQUAD, "sp_icon_scene_city_building_beast_study",
                          UINameConstant::BeastPotentialSquadUIMediator};

}  // namespace

void BeastHint::Follow() const {
  PlayerPrefsEx::SetIntByUid(key, 1);
  UIManager::Instance().Open(window);
}

BeastHints BeastHints::Now() {
  const BeastDatabase& beasts = DBRefer::BeastDatabase();
  // The values go to the fields by position, in the order of their declaration. They are all
  // flags, so a swapped pair might well compile unnoticed.
  return {beasts.CanAnyUnlock(), beasts.CanAnyEquip(), beasts.CanAnyUpgradeRank(), beasts.CanAnyUpgradeStar(),
          ModuleRefer::BeastStudyModule().HasBeastStudyCanEquipOrUpgrade()};
}

const BeastHint* BeastHints::Next() const {
  // The order is the priority. If a beast can be unlocked and another can gain a star, Summon
  // wins; once its key holds 1, Enhance is next. Equip answers for two flags, so following it once
  // silences both.
  const std::array<std::pair<bool, const BeastHint*>, 4> hints{{{canAnyUnlock, &Summon},
                                                                {canAnyUpgradeStar, &Enhance},
                                                                {canAnyEquip || canAnyUpgradeRank, &Equip},
                                                                {hasAnyCanJoinSquad, &Study}}};
  const auto* found = std::ranges::find_if(hints, [](const auto& hint) {
    return hint.first && PlayerPrefsEx::GetIntByUid(hint.second->key, 0) != 1;
  });
  return found == hints.end() ? nullptr : found->second;
}
