// InfiniteScroll: turns a scroll view with a fixed set of children into a carousel without an end.
#pragma once

#include <vector>

#include "engine/scene/transform.h"
#include "engine/ui/widgets_fwd.h"

namespace Brimwork {

/// Stands on the scroll view's object. Children that leave on one side come in again on the other.
class InfiniteScroll : public engine::Component {
 public:
  void OnAwake() override;

 private:
  void OnScroll(engine::Vector2 position);
  void DisableGridComponents();
  void Wrap(engine::RectTransform& item, int axis, float margin, float pitch);

  Ref<engine::ScrollView> _scrollRect;
  bool _isVertical = false;
  bool _isHorizontal = false;
  std::vector<Ref<engine::RectTransform>> _items;
  int _itemCount = 0;
  float _recordOffsetX = 0;  // from one item to the next
  float _recordOffsetY = 0;
  float _disableMarginX = 0;  // half of the whole round
  float _disableMarginY = 0;
  float _treshold = 100;
  bool _hasDisabledGridComponents = false;
};

}  // namespace Brimwork
