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

  /// How one type of troops stands.
  struct Style {
    int width = 3;  // of a block
    int height = 3;
    int factor = 100;  // troops that a full block stands for
    float scale = 0.7f;
    int maxRow = 4;
    int maxColumn = 4;

    static constexpr auto Fields() {
      return std::tuple(
          engine::RecordField("width", &Style::width), engine::RecordField("height", &Style::height),
          engine::RecordField("factor", &Style::factor), engine::RecordField("scale", &Style::scale),
          engine::RecordField("maxRow", &Style::maxRow), engine::RecordField("maxColumn", &Style::maxColumn));
    }
  };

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
  const Style& StyleOf(size_t type) const;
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
  Style _infantry;
  Style _cavalry{.width = 2, .height = 2, .maxRow = 2, .maxColumn = 2};
  Style _ranged;

  std::vector<Ref<engine::Transform>> _allFormationRoot;  // the spots, by their numbers
  engine::Vector3 ColumnDirection{0};
  engine::Vector3 RowDirection{0};
  std::vector<Ref<engine::SceneObject>> _allCreatedFromPool;
  std::vector<std::shared_ptr<GameObjectRequest>> _requests;  // soldiers that are still to come
  bool _dirty = false;
};
