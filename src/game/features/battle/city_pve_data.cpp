// Reads the look of one level's enemy.
#include "game/features/battle/city_pve_data.h"

void CityPVEDataEle::ReadJson(const Json& token) {
  READ_MEMBER(id);
  READ_MEMBER(prefab);
  READ_MEMBER(cloth);
  READ_MEMBER(body);
  READ_MEMBER(metal);
  READ_MEMBER(dummy0);
  READ_MEMBER(dummy1);
  READ_MEMBER(scale);
  READ_MEMBER(offset);
  READ_MEMBER(effect);
}
