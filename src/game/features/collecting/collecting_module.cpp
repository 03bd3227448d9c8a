// States of collected pieces.
#include "game/features/collecting/collecting_module.h"

#include "data/config/collection.h"
#include "data/db/lord.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"

// Tells the state of a collected piece for the current player. The overloads for a name and a
// number find the config row and pass it to the overload that decides, where a stored state goes
// before the default from the config.
REGISTER_MODULE(CollectingModule);

CollectingModule::CollectState CollectingModule::GetStateByID(const CollectMainConfigCell* config) const {
  // An unknown name or number arrives here as null and counts as locked.
  if (!config) {
    return CollectState::Lock;
  }
  const auto user = DBRefer::UserCollectDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  // The pointer is null both when the player has no record and when the record lacks this piece;
  // either way the default below applies.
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
