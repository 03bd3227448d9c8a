// States of collected pieces.
#include "game/features/inventory/collections/collecting_module.h"

#include <algorithm>

#include "data/config/collection.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

REGISTER_MODULE(CollectingModule);

CollectingModule::CollectState CollectingModule::GetStateByID(const CollectMainConfigCell* config) const {
  if (!config) {
    return CollectState::Lock;
  }
  const auto user = DBRefer::UserCollectDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  if (const int32_t* state = user ? user->CollectStatus().Find(config->Id) : nullptr) {
    return static_cast<CollectState>(*state);
  }
  return config->UnlockType == 1 ? CollectState::UnCollect : CollectState::Lock;
}

CollectingModule::CollectState CollectingModule::GetStateByID(const std::string& s_collecting) const {
  return GetStateByID(ConfigRefer::CollectMainConfig().Find(s_collecting));
}

CollectingModule::CollectState CollectingModule::GetStateByID(int32_t i_collecting) const {
  return GetStateByID(ConfigRefer::CollectMainConfig().Find(i_collecting));
}

bool CollectingModule::IsEnoughUnLock(const CollectMainConfigCell& piece) const {
  const auto isMet = [this](int32_t precondition) {
    const auto* other = ConfigRefer::CollectMainConfig().Find(std::to_string(precondition));
    return other == nullptr || GetStateByID(other) == CollectState::Collect;
  };
  const auto user = DBRefer::UserCollectDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  const auto* given = user ? user->CollectDonate.Find(piece.Id) : nullptr;
  const auto isDonated = [given](const auto& need) {
    return (given ? given->Get(need.first) : 0) >= need.second;
  };
  return GetStateByID(&piece) == CollectState::Lock && std::ranges::all_of(piece.Precondition, isMet) &&
         (piece.UnlockType != 2 || std::all_of(piece.NeedDonate.begin(), piece.NeedDonate.end(), isDonated));
}

bool CollectingModule::IsEnoughCollect(const CollectMainConfigCell& piece) const {
  return GetStateByID(&piece) == CollectState::UnCollect && !piece.CollectCost.empty() &&
         DBRefer::PackageDatabase().GetUserItemCount(piece.ItemID()) >= piece.CollectCost.begin()->second;
}

bool CollectingModule::IsEnoughExchange(const CollectCombineConfigCell& combination) const {
  return std::all_of(combination.CombineCost.begin(), combination.CombineCost.end(),
                     [this](const auto& cost) {
                       return DBRefer::PackageDatabase().GetUserItemCount(cost.first) >= cost.second &&
                              GetStateByID(std::to_string(cost.first)) == CollectState::Collect;
                     });
}

CollectingModule::Notification CollectingModule::GetCollectingMainNotification(int32_t i_type) const {
  const auto canExchange = [this](int32_t i_combine) {
    const auto* combination = ConfigRefer::CollectCombineConfig().Find(i_combine);
    return combination != nullptr && IsEnoughExchange(*combination);
  };
  Notification counts;
  for (const auto* group :
       ConfigRefer::CollectGroupConfig().All([=](const auto& row) { return row.CollectType == i_type; })) {
    const auto pieces = ConfigRefer::CollectMainConfig().All(
        [group](const auto& row) { return row.CollectGroup == group->InternalId; });
    counts.red += std::ranges::any_of(pieces, [this](const auto* piece) { return IsEnoughUnLock(*piece); });
    counts.red += std::ranges::any_of(pieces, [this](const auto* piece) { return IsEnoughCollect(*piece); });
    counts.yellow += std::ranges::any_of(pieces, [&](const auto* piece) {
      return std::ranges::any_of(piece->BelongCollectCombine, canExchange);
    });
  }
  return counts;
}
