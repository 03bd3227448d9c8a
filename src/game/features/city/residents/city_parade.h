// CityParade: the parade ground. The player's troops stand on it in blocks, and new ones march to its gate.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "base/ordered_map.h"
#include "engine/scene/component_type.h"
#include "framework/assets/game_object_pool.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/scene_contracts.h"

class CityParade : public BrimBehaviour, public IDisplayable {
 public:
  using Troops = OrderedMap<int32_t, int64_t>;  // number by unit
  using Blocks = std::array<int64_t, 3>;        // of infantry, cavalry and ranged troops

  // How each type of troops stands: the sides of a block, how many troops a full one stands for, and the
  // soldiers in it.
  int FORMATION_WIDTH_INFANTRY = 3, FORMATION_WIDTH_CAVALRY = 2, FORMATION_WIDTH_RANGED = 3;
  int FORMATION_HEIGHT_INFANTRY = 3, FORMATION_HEIGHT_CAVALRY = 2, FORMATION_HEIGHT_RANGED = 3;
  int FACTOR_INFANTRY = 100, FACTOR_CAVALRY = 100, FACTOR_RANGED = 100;
  float SCALE_INFANTRY = 0.7f, SCALE_CAVALRY = 0.7f, SCALE_RANGED = 0.7f;
  int MAX_ROW_INFANTRY = 4, MAX_ROW_CAVALRY = 2, MAX_ROW_RANGED = 4;
  int MAX_COLUMN_INFANTRY = 4, MAX_COLUMN_CAVALRY = 2, MAX_COLUMN_RANGED = 4;

  void Release() override {}
  void Show() override {}
  void Hide() override { CancelRequests(); }

  /// The blocks are set up anew in the next frame.
  void UpdateParade() { _dirty = true; }
  /// `callback` runs once, when the troops are at the gate; at once when their march can't be shown.
  void PlayGotoParadeGroundAnimation(int32_t slotId, const Troops& troops,
                                     Delegate<void(const Troops&)> callback);
  /// Shrinks the numbers alike until their sum is at most `totalMax`.
  static Blocks Rerange(Blocks blocks, int64_t totalMax);

  void OnAwake() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<CityParade>& type);

 private:
  struct Style {
    int width, height, factor;
    float scale;
    int maxRow, maxColumn;
  };
  Style StyleOf(size_t type) const;
  void Rebuild();
  void CancelRequests();
  /// One block, of which `troopCount` may fill only a part.
  void GenerateFormation(size_t type, engine::Transform& spot, int64_t troopCount);
  void OnSoldierArrived(engine::SceneObject& soldier, float scale, engine::Vector3 place);

  // From the template.
  Ref<engine::Transform> _origionTag;
  Ref<engine::Transform> _rowDirectionTag;
  Ref<engine::Transform> _columnDirectionTag;
  Ref<engine::Transform> _gatePosition;

  std::vector<Ref<engine::Transform>> _allFormationRoot;  // the spots, by their numbers
  engine::Vector3 ColumnDirection{0};
  engine::Vector3 RowDirection{0};
  std::vector<Ref<engine::SceneObject>> _allCreatedFromPool;
  std::vector<std::shared_ptr<GameObjectRequest>> _requests;  // soldiers that are still to come
  bool _dirty = false;
};
