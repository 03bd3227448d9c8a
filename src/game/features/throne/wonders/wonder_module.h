// WonderModule: the throne of each kingdom.
#pragma once

#include "framework/core/module_manager.h"
#include "game/features/kingdom/tiles/peace_shield_handler.h"
#include "util/format/number_pair.h"

class UserInfoDatabaseCell;

class WonderModule : public BaseModule, public IMapTileAssetPeaceShieldHandler {
 public:
  /// Whether the player is the king, and may still give that subject a gift.
  bool IsHaveKingAssignButton(const UserInfoDatabaseCell& user) const;

  /// The attacks on the throne's monsters that the player has left, and how many he has in all.
  Number2I GetAttackTimesInfo() const;

  // The shield on the map, while the wonder is protected.
  bool CanShow(const MapTile& tile) const override;
  std::string GetPath() const override { return "vfx_scene_citybuff_2"; }
  float GetScale() const override { return 1.5f; }
  engine::Vector3 GetOffset() const override { return engine::Vector3(0); }
};
