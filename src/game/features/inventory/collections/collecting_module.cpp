// The states of pieces, and what can be done with them. The module keeps nothing: it reads the player's rows.
#include "game/features/inventory/collections/collecting_module.h"

#include <algorithm>

#include "data/config/collection.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "game/base/common_constant.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/ui/amount_format.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Works out the state of a piece and whether it can be unlocked, collected or exchanged now, from
// the config tables, the player's collection and the bag. Checks on a single piece or combination
// rest on GetStateByID. Group checks ask them for each member until one passes, and the filters
// and red points are built on the group checks. Costs, preconditions and donations name items, so
// PieceOfItem leads from them back to a piece.
REGISTER_MODULE(CollectingModule);

namespace {

// A piece of this UnlockType skips the locked state: with no stored state it is already UnCollect.
constexpr int32_t UnlockedAtFirst = 1;
// Only for this UnlockType does NeedDonate count in IsEnoughUnLock.
constexpr int32_t NeedsDonations = 2;
constexpr const char* LackingColor = ColorConstant::TEXT_RED;
constexpr const char* EnoughColor = ColorConstant::TEXT_GREEN;

// Null while the player has no collection row, so callers test it. They also hold the pointer in a
// local while they read from the row's maps.
std::shared_ptr<UserCollectDatabaseCell> OwnCollection() {
  return DBRefer::UserCollectDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

std::vector<CollectGroupConfigCell*> GroupsOfType(int32_t i_type) {
  return ConfigRefer::CollectGroupConfig().All(
      [=](const auto& group) { return group.CollectType == i_type; });
}

}  // namespace

// ---- States ----

CollectingModule::CollectState CollectingModule::GetStateByID(const CollectMainConfigCell* config) const {
  // Callers pass the result of a lookup straight in, so a missing piece has to have a state. Lock
  // keeps it from counting as collected or collectable.
  if (!config) {
    return CollectState::Lock;
  }
  const auto user = OwnCollection();
  // A stored state wins over the config. It is keyed by the piece's Id, and its number is cast
  // directly, so it has to agree with the values of CollectState.
  if (const int32_t* state = user ? user->CollectStatus().Find(config->Id) : nullptr) {
    return static_cast<CollectState>(*state);
  }
  return config->UnlockType == UnlockedAtFirst ? CollectState::UnCollect : CollectState::Lock;
}

CollectingModule::CollectState CollectingModule::GetStateByID(const std::string& s_collecting) const {
  return GetStateByID(ConfigRefer::CollectMainConfig().Find(s_collecting));
}

// Takes an InternalId. An item's id is a number too, but would be looked up as the wrong key here;
// it goes through PieceOfItem.
CollectingModule::CollectState CollectingModule::GetStateByID(int32_t i_collecting) const {
  return GetStateByID(ConfigRefer::CollectMainConfig().Find(i_collecting));
}

const CollectMainConfigCell* CollectingModule::PieceOfItem(int32_t i_item) {
  // Item 5012 is looked up as the piece with the Id "5012".
  return ConfigRefer::CollectMainConfig().Find(std::to_string(i_item));
}

// Donations are kept for each piece to be unlocked, and then by item. Without a collection row or
// an entry for the piece, nothing was given.
int32_t CollectingModule::GetCollectDonateCount(const std::string& s_collcting, int32_t i_item) const {
  const auto user = OwnCollection();
  const auto* given = user ? user->CollectDonate.Find(s_collcting) : nullptr;
  return given ? given->Get(i_item) : 0;
}

bool CollectingModule::WasExchanged(int32_t i_combine) const {
  const auto user = OwnCollection();
  // An entry is enough; its value isn't read.
  return user && user->CollectCombine().Find(i_combine) != nullptr;
}

// ---- Lists ----

std::vector<CollectMainConfigCell*> CollectingModule::GetItemsByGroup(
    const CollectGroupConfigCell& group) const {
  return ConfigRefer::CollectMainConfig().All(
      [&](const auto& piece) { return piece.CollectGroup == group.InternalId; });
}

std::vector<CollectCombineConfigCell*> CollectingModule::GetCombineByGroup(
    const CollectGroupConfigCell& group) const {
  std::vector<CollectCombineConfigCell*> combinations;
  for (const auto* piece : GetItemsByGroup(group)) {
    for (const int32_t i_combine : piece->BelongCollectCombine) {
      auto* combination = ConfigRefer::CollectCombineConfig().Find(i_combine);
      // A combination is named by each piece that belongs to it, so it turns up repeatedly. Pieces
      // with {7, 8} and {8, 9} give 7, 8, 9. Ids without a config row are dropped.
      if (combination != nullptr && std::ranges::count(combinations, combination) == 0) {
        combinations.push_back(combination);
      }
    }
  }
  return combinations;
}

std::vector<CollectGroupConfigCell*> CollectingModule::GetGroupByMuen(int32_t i_type, Muen type) const {
  const auto passes = [this, type](const CollectGroupConfigCell& group) {
    switch (type) {
      case Muen::UnCollect:
        // Keeps a group with at least one piece not collected, locked ones included. A group
        // without pieces counts as whole and drops out.
        return !IsWholeGroup(group);
      case Muen::CanLock:
        return IsHaveEnoughUnLockByGroup(group);
      case Muen::CanCollect:
        return IsHaveEnoughCollectByGroup(group);
      case Muen::CanConvert:
        return HasEnoughExchangeByGroup(group);
      // All, and any number outside the enum, filters nothing.
      default:
        return true;
    }
  };
  auto groups = GroupsOfType(i_type);
  std::erase_if(groups, [&](const auto* group) { return !passes(*group); });
  return groups;
}

CollectingModule::Progress CollectingModule::GetGroupColletedByType(int32_t i_type) const {
  Progress progress;
  // Without a collection row the progress stays 0/0, and the pieces aren't counted.
  if (!OwnCollection()) {
    return progress;
  }
  for (const auto* group : GroupsOfType(i_type)) {
    for (const auto* piece : GetItemsByGroup(*group)) {
      ++progress.max;
      progress.collected += GetStateByID(piece) == CollectState::Collect;
    }
  }
  return progress;
}

// ---- Checks ----

bool CollectingModule::IsEnoughUnLock(int32_t i_collecting) const {
  const auto* piece = ConfigRefer::CollectMainConfig().Find(i_collecting);
  // Only a locked piece can be unlocked, so one that is open or collected already gives false.
  if (piece == nullptr || GetStateByID(piece) != CollectState::Lock) {
    return false;
  }
  const auto isMet = [this](int32_t precondition) {
    const auto* other = PieceOfItem(precondition);
    // A precondition that is no piece can't be collected, so it counts as met and doesn't block
    // the unlocking.
    return other == nullptr || GetStateByID(other) == CollectState::Collect;
  };
  const auto isDonated = [&](const auto& need) {
    // Each item needs its full count: with 3 needed and 2 given, the piece stays locked. Items
    // that are no pieces are passed over, as above.
    return PieceOfItem(need.first) == nullptr || GetCollectDonateCount(piece->Id, need.first) >= need.second;
  };
  // An empty list passes all_of, so a locked piece with no preconditions and no donations to make
  // can be unlocked at once.
  return std::ranges::all_of(piece->Precondition, isMet) &&
         (piece->UnlockType != NeedsDonations ||
          std::all_of(piece->NeedDonate.begin(), piece->NeedDonate.end(), isDonated));
}

bool CollectingModule::IsEnoughCollect(int32_t i_collecting) const {
  const auto* piece = ConfigRefer::CollectMainConfig().Find(i_collecting);
  // The order matters: a missing piece has the state Lock, which ends the test before the pointer
  // is used, and begin() is reached only when there is a cost.
  return GetStateByID(piece) == CollectState::UnCollect && !piece->CollectCost.empty() &&
         DBRefer::PackageDatabase().GetUserItemCount(piece->ItemID()) >= piece->CollectCost.begin()->second;
}

bool CollectingModule::IsEnoughExchange(int32_t i_combine) const {
  const auto* combination = ConfigRefer::CollectCombineConfig().Find(i_combine);
  const auto isThere = [this](const auto& cost) {
    // Owning the items isn't enough, as each must also be a collected piece. With costs {5012: 2,
    // 5013: 1} all in the bag but 5013 not collected, the answer is false. An item that is no
    // piece fails too.
    return DBRefer::PackageDatabase().GetUserItemCount(cost.first) >= cost.second &&
           GetStateByID(PieceOfItem(cost.first)) == CollectState::Collect;
  };
  return combination != nullptr &&
         std::all_of(combination->CombineCost.begin(), combination->CombineCost.end(), isThere);
}

bool CollectingModule::IsHaveEnoughUnLockByGroup(const CollectGroupConfigCell& group) const {
  return std::ranges::any_of(GetItemsByGroup(group),
                             [this](const auto* piece) { return IsEnoughUnLock(piece->InternalId); });
}

bool CollectingModule::IsHaveEnoughCollectByGroup(const CollectGroupConfigCell& group) const {
  return std::ranges::any_of(GetItemsByGroup(group),
                             [this](const auto* piece) { return IsEnoughCollect(piece->InternalId); });
}

bool CollectingModule::HasEnoughExchangeByGroup(const CollectGroupConfigCell& group) const {
  return std::ranges::any_of(GetCombineByGroup(group),
                             [this](const auto* one) { return IsEnoughExchange(one->InternalId); });
}

bool CollectingModule::IsWholeGroup(const CollectGroupConfigCell& group) const {
  // True for a group without pieces.
  return std::ranges::all_of(GetItemsByGroup(group), [this](const auto* piece) {
    return GetStateByID(piece) == CollectState::Collect;
  });
}

CollectingModule::Notification CollectingModule::GetCollectingMainNotification(int32_t i_type) const {
  Notification counts;
  for (const auto* group : GroupsOfType(i_type)) {
    // Each check adds 0 or 1, so a group adds at most 2 to red however many pieces are ready.
    // Three pieces to unlock and one to collect in the same group give 2.
    counts.red += IsHaveEnoughUnLockByGroup(*group) + IsHaveEnoughCollectByGroup(*group);
    counts.yellow += HasEnoughExchangeByGroup(*group);
  }
  return counts;
}

// ---- Texts ----

std::string CollectingModule::Progress::Text() const {
  return AmountFormat::Whole(collected) + "/" + AmountFormat::Whole(max);
}

std::string CollectingModule::GetNumberString(int64_t cur, int64_t max, CollectState state,
                                              bool useCustomStr) {
  // The state's word replaces the numbers, so cur and max play no part here.
  if (useCustomStr && (state == CollectState::UnCollect || state == CollectState::Lock)) {
    return GetStateString(state);
  }
  const std::string owned = AmountFormat::Whole(cur);
  const std::string needed = "/" + AmountFormat::Whole(max);
  // 5/5 is green as a whole, while 3/5 has a red 3 and a white "/5".
  if (cur >= max) {
    return BrimGUIUtils::GetColoredText(EnoughColor, owned + needed);
  }
  return BrimGUIUtils::GetColoredText(LackingColor, owned) +
         BrimGUIUtils::GetColoredText(ColorConstant::TEXT_WHITE, needed);
}

std::string CollectingModule::GetStateString(CollectState state) {
  switch (state) {
    case CollectState::Collect:
      return BrimGUIUtils::GetColoredText(EnoughColor, Utils::I18N("treasure_egg_gathered"));
    case CollectState::UnCollect:
      return BrimGUIUtils::GetColoredText(LackingColor, Utils::I18N("treasure_egg_not_gathered"));
    case CollectState::Lock:
      return BrimGUIUtils::GetColoredText(LackingColor, Utils::I18N("id_locked"));
  }
  // Reached by a number outside the enum, which a cast from a stored state can produce.
  return "";
}
