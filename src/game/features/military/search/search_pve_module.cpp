/*
 * Sends the request for nearby monsters; the caller attaches its handler to the returned
 * SentRequest.
 */
#include "game/features/military/search/search_pve_module.h"

#include "game/base/module_catalogue.h"
#include "net/requests/map.h"

REGISTER_MODULE(SearchPVEModule);

SentRequest SearchPVEModule::FindNearbyMonster() const {
  return SendRequest(MapFindNearbyMonsterParameter());
}
