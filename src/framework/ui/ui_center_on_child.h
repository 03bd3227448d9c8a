// UICenterOnChild: a scroll view that always comes to rest with one child in its middle, and may move on by
// itself.
#pragma once

#include <vector>

#include "base/delegate.h"
#include "engine/animation/tween.h"
#include "engine/scene/routine.h"
#include "engine/scene/transform.h"
#include "engine/ui/pointer_event.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/core/brim_behaviour.h"

namespace Brimwork {

class UICenterOnChild : public BrimBehaviour,
                        public engine::IBeginDragHandler,
                        public engine::IEndDragHandler {
 public:
  using OnCenterCallback = Delegate<void(engine::SceneObject&)>;

  /// Learns which child is in the middle.
  OnCenterCallback OnCenter;
  float CooldownTime = 3;    // seconds without a touch before it moves on by itself
  float IntervalTime = 4;    // seconds between such moves
  float DragGainOffset = 0;  // a push at the end of a drag, in its direction

  void Init();
  /// To be called when the content has other children.
  void Reset();
  /// Jumps to a child: 1 is the first, 0 the last.
  void CenterToItem(int index);
  void SetAutoScroll(bool isOn);
  void StartAutoScroll();
  void StopAutoScroll();
  void SmoothCenterTo(int index);

  void Release() override { StopAutoScroll(); }
  void OnBegin() override;
  void OnFrame() override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  static void Describe(engine::ComponentDescription<UICenterOnChild>& type);

 private:
  int AxisOf() const { return _isVertical ? 1 : 0; }
  void OnWheelTurned(int cells);
  /// Takes the child that is nearest to the middle there.
  void Settle();
  void ResetDistance();
  int FindNearestIndex() const;
  /// Where the content lies when that child is in the middle.
  engine::Vector2 CenteredPosition(const engine::RectTransform& child) const;
  engine::Routine JumpTo(Ref<engine::RectTransform> child);
  static engine::Routine Advance(Ref<UICenterOnChild> self, float seconds);

  Ref<engine::ScrollView> _scrollRect;
  Ref<engine::RectTransform> _content;
  Ref<engine::RectTransform> _refContentCenter;
  std::vector<Ref<engine::RectTransform>> _items;
  std::vector<float> _distance;  // of each item from the middle
  bool _centering = false;
  bool _isVertical = false;
  bool _isHorizontal = false;
  float _snapSpeed = 12;
  bool _enbaleAutoScroll = false;
  float lastStopTime = -1;
  int _currentIndex = 0;
  engine::RoutineId _autoScrollCoroutine = 0;
  engine::Tween _glide;  // of SmoothCenterTo
  float _waitForSeconds = 4;
};

}  // namespace Brimwork
