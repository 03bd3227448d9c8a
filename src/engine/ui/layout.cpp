// The layout pass.
#include "engine/ui/layout.h"

#include <algorithm>
#include <limits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/log.h"

namespace engine::Layout {
namespace {

std::vector<Ref<RectTransform>> marked;
const Transform* rebuilding = nullptr;  // what this rectangle's own pass changes needs no further pass

/// Whether the component's class has the interface. A large window asks thousands of times, and a cast that fails
/// searches all base classes.
template <class T>
bool Is(const Component& component) {
  static std::unordered_map<const std::type_info*, bool> known;
  const auto [answer, isNew] = known.try_emplace(&typeid(component));
  if (isNew) {
    answer->second = dynamic_cast<const T*>(&component) != nullptr;
  }
  return answer->second;
}

template <class T, class F>
void ForEach(const SceneObject& object, F&& call) {
  for (const auto& component : object.Components()) {
    if (Is<T>(*component) && component->IsActiveAndEnabled()) {
      call(dynamic_cast<T&>(*component));
    }
  }
}

template <class T>
bool Has(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const auto& component) {
    return Is<T>(*component) && component->IsActiveAndEnabled();
  });
}

void Measure(Transform& place, int axis) {
  if (!place.Object().ActiveInHierarchy()) {
    return;
  }
  for (const auto& child : place.Children()) {
    Measure(child->Place(), axis);
  }
  ForEach<ILayoutElement>(place.Object(), [axis](ILayoutElement& element) { element.MeasureLayout(axis); });
}

void Control(Transform& place, int axis) {
  if (!place.Object().ActiveInHierarchy()) {
    return;
  }
  const auto set = [axis](ILayoutController& controller) {
    axis == 0 ? controller.SetLayoutHorizontal() : controller.SetLayoutVertical();
  };
  // Whoever sets the rectangle's own size goes before those who share it out.
  ForEach<ILayoutSelfController>(place.Object(), set);
  ForEach<ILayoutController>(place.Object(), [&set](ILayoutController& controller) {
    if (dynamic_cast<ILayoutSelfController*>(&controller) == nullptr) {
      set(controller);
    }
  });
  for (const auto& child : std::vector(place.Children())) {
    Control(child->Place(), axis);
  }
}

/// The size by the component with the highest priority that has an opinion; the largest among equals.
float SizeOf(const RectTransform& rect, float (ILayoutElement::*size)(int) const, int axis) {
  float result = 0;
  int priority = std::numeric_limits<int>::min();
  ForEach<ILayoutElement>(rect.Object(), [&](const ILayoutElement& element) {
    const float value = (element.*size)(axis);
    if (value < 0 || element.LayoutPriority() < priority) {
      return;
    }
    result = element.LayoutPriority() > priority ? value : std::max(result, value);
    priority = element.LayoutPriority();
  });
  return result;
}

}  // namespace

void MarkForRebuild(RectTransform& rect) {
  if (rebuilding != nullptr && rect.IsChildOf(*rebuilding)) {
    return;
  }
  RectTransform* root = &rect;
  while (auto* parent = dynamic_cast<RectTransform*>(root->Parent())) {
    if (!Has<ILayoutGroup>(parent->Object())) {
      break;
    }
    root = parent;
  }
  if (root == &rect && !Has<ILayoutController>(rect.Object())) {
    return;  // nobody cares
  }
  const auto isRoot = [root](const Ref<RectTransform>& other) { return other == root; };
  if (std::none_of(marked.begin(), marked.end(), isRoot)) {
    marked.emplace_back(root);
  }
}

void RebuildNow(RectTransform& rect) {
  const Transform* outer = std::exchange(rebuilding, &rect);
  Guarded("Layout.RebuildNow", [&rect] {
    for (const int axis : {0, 1}) {
      Measure(rect, axis);
      Control(rect, axis);
    }
  });
  rebuilding = outer;
}

void RebuildMarked() {
  // A size that changed can concern a group further up, which is then marked in turn.
  for (int round = 0; round < 8 && !marked.empty(); ++round) {
    std::vector<Ref<RectTransform>> roots = std::exchange(marked, {});
    std::erase_if(
        roots, [](const Ref<RectTransform>& root) { return !root || !root->Object().ActiveInHierarchy(); });
    const auto depth = [](const Ref<RectTransform>& root) {
      int count = 0;
      for (const Transform* place = root.Get(); place != nullptr; place = place->Parent()) {
        ++count;
      }
      return count;
    };
    std::stable_sort(roots.begin(), roots.end(),
                     [&](const auto& a, const auto& b) { return depth(a) < depth(b); });
    for (const Ref<RectTransform>& root : roots) {
      if (root) {
        RebuildNow(*root);
      }
    }
  }
}

float MinSize(const RectTransform& rect, int axis) {
  return SizeOf(rect, &ILayoutElement::MinSize, axis);
}

float PreferredSize(const RectTransform& rect, int axis) {
  return std::max(MinSize(rect, axis), SizeOf(rect, &ILayoutElement::PreferredSize, axis));
}

float FlexibleSize(const RectTransform& rect, int axis) {
  return SizeOf(rect, &ILayoutElement::FlexibleSize, axis);
}

void Place(RectTransform& child, int axis, float position, float size) {
  Vector2 min = child.AnchorMin();
  Vector2 max = child.AnchorMax();
  min[axis] = max[axis] = static_cast<float>(axis);  // the left or the upper edge
  Vector2 delta = child.SizeDelta();
  delta[axis] = size;
  Vector2 anchored = child.AnchoredPosition();
  const float pivot = child.Pivot()[axis];
  anchored[axis] = axis == 0 ? position + size * pivot : -position - size * (1 - pivot);
  child.SetAnchors(min, max);
  child.SetSizeDelta(delta);
  child.SetAnchoredPosition(anchored);
}

void Place(RectTransform& child, int axis, float position) {
  Place(child, axis, position, child.Size()[axis]);
}

}  // namespace engine::Layout
