// TileType: what stands on a tile of the kingdom map.
#pragma once

#include <cstdint>

enum class TileType : int32_t {
  None = 0,
  Terrain = 1,
  Water = 2,
  Mountain = 3,
  City = 4,
  Camp = 5,
  Monster = 6,
  Mine = 7,
  GveCamp = 10,
  TradeHub = 11,
  Wonder = 12,
  WonderTower = 13,
  MiniWonder = 14,
  BlackEarth = 15,
  AllianceFortress = 16,
  AllianceTower = 17,
  AlliancePortal = 18,
  AllianceHospital = 19,
  SuperMine = 1000,
  DigMonsterAim = 10001,
  DigMonster = 10002,
};
