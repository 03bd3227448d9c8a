#include "game/features/expedition/city_pve_module.h"

#include "game/base/module_catalogue.h"
#include "net/requests/expedition.h"

REGISTER_MODULE(CityPVEModule);

SentRequest CityPVEModule::AttackLevel(int32_t levelInternalId, Lockable btn, const Troops&,
                                       int32_t beastId) {
  return SendRequest(ExpeditionChallengeParameter(levelInternalId, beastId), btn,
                     AttackUserData{levelInternalId});
}

SentRequest CityPVEModule::AttackSpecialLevel(Lockable btn, const Troops&, int32_t beastId) {
  return SendRequest(ExpeditionChallengeSpecialParameter(beastId), btn);
}
