// ChooseAnimaitonItem: a place that circles round the altar and shows one pick, or a plus.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;
class ChooseChestMainConfigCell;

namespace engine {
class Animator;
}

struct ChooseAnimationData {
  int32_t group_id = 0;
  float bengin_offset = 0;  // where on the circle it starts, from 0 to 1
  const ChooseChestMainConfigCell* configCell = nullptr;
  // Before the altar, and behind it.
  Ref<engine::Transform> left_root;
  Ref<engine::Transform> right_root;
};

class ChooseAnimaitonItem : public Part<ChooseAnimationData> {
 public:
  using Self = ChooseAnimaitonItem;
  static void Describe(WindowDescription<Self>& part);

  void SetBaseActive(bool isActive);

 private:
  /// The quarters of the circle, from the nearest point on.
  enum class animCycle { Front = 0, Right = 1, Back = 2, Left = 3, _NUM = 4 };

  void OnFeed(const ChooseAnimationData& data) override;
  void FollowCircle();
  void ChangeQuarter(float share);
  void OnButtonClick();

  Ref<engine::SceneObject> slot_unequipped;
  Ref<engine::SceneObject> icon_plus;
  Ref<BaseIcon> baseicon;

  Ref<engine::Animator> animator;  // moves the place on the circle
  animCycle current_cycle = animCycle::_NUM;
};
