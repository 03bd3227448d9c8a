// The layout pass.
#include "engine/ui/layout.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "engine/log.h"
#include "engine/ui/layout_wishes.h"

namespace engine {
namespace Layout {
namespace {

// Collects rectangles whose layout is out of date and works them out in passes. MarkForRebuild
// climbs to the topmost group that a change can concern and puts it in marked; RebuildMarked takes
// these roots, outer ones first, and has RebuildNow measure and place them, widths before heights.
// Size watchers note themselves in resized when their rectangle changes, and CheckSizes turns real
// differences into new marks. The wishes in measured hold for one axis of one pass, so that list
// is emptied between the axes.
std::vector<Ref<RectTransform>> marked;
std::vector<Ref<SizeWatcher>> resized;
/// What rectangles want along the axis of this pass: each is asked when it is measured and when it is placed.
std::vector<std::pair<const RectTransform*, Wishes>> measured;
const Transform* rebuilding = nullptr;  // what this rectangle's own pass changes needs no further pass

/// Rectangles that the next pass covers already. Every component of a new window marks its own, and looking
/// for the one that the layout starts from takes much longer than this.
class Covered {
 public:
  // An entry counts only if both the address and the time match. Two rectangles that share a slot
  // push each other out, which just costs another climb.
  bool Has(const RectTransform& rect) const { return PlaceOf(rect) == Entry{&rect, Now()}; }
  void Add(const RectTransform& rect) { PlaceOf(rect) = {&rect, Now()}; }
  // Moving the time on makes the old entries stale at once, without clearing the table.
  void Forget() { ++_passes; }

 private:
  struct Entry {
    const RectTransform* rect = nullptr;
    uint32_t time = 0;
    bool operator==(const Entry&) const = default;
  };

  /// What has moved to another parent has to be looked at again.
  uint32_t Now() const { return _passes + Transform::HierarchyRevision(); }
  Entry& PlaceOf(const RectTransform& rect) const {
    // The shift leaves the top 10 bits of the 64-bit product, 0 to 1023, which fits the size of
    // the table; the two have to change together.
    return _entries[reinterpret_cast<uintptr_t>(&rect) * 0x9E3779B97F4A7C15 >> 54];
  }

  mutable std::array<Entry, 1024> _entries;
  uint32_t _passes = 1;
} covered;

template <class T, class F>
void ForEach(const SceneObject& object, F&& call) {
  for (const auto& component : object.Components()) {
    if (T* part = component->IsActiveAndEnabled() ? As<T>(*component) : nullptr) {
      call(*part);
    }
  }
}

template <class T>
bool Has(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const auto& component) {
    return component->IsActiveAndEnabled() && As<T>(*component) != nullptr;
  });
}

void CheckSizes() {
  // The list is taken out first, so that a watcher noted during the loop lands in the new list and
  // not in the one being walked.
  for (const Ref<SizeWatcher>& watcher : std::exchange(resized, {})) {
    if (watcher) {
      watcher->CheckSize();
    }
  }
}

// Children come first, because a group adds up what its children want.
void Measure(Transform& place, int axis) {
  if (!place.Object().ActiveInHierarchy()) {
    return;
  }
  for (const auto& child : place.Children()) {
    Measure(child->Place(), axis);
  }
  ForEach<ILayoutElement>(place.Object(), [axis](ILayoutElement& element) { element.MeasureLayout(axis); });
}

// The other way round from Measure: a parent gives its children their sizes before they share
// these out among their own.
void Control(Transform& place, int axis) {
  if (!place.Object().ActiveInHierarchy()) {
    return;
  }
  // Whoever sets the rectangle's own size goes before those who share it out.
  for (const bool isOwn : {true, false}) {
    for (const auto& component : place.Object().Components()) {
      auto* controller = component->IsActiveAndEnabled() ? As<ILayoutController>(*component) : nullptr;
      if (controller != nullptr && (As<ILayoutSelfController>(*component) != nullptr) == isOwn) {
        axis == 0 ? controller->SetLayoutHorizontal() : controller->SetLayoutVertical();
      }
    }
  }
  for (size_t i = 0; i < place.ChildCount(); ++i) {
    Control(place.Child(i), axis);
  }
}

/// The size by the component with the highest priority that has an opinion; the largest among equals.
struct Size {
  // If priority 0 asks for 50, then priority 1 for 30 and another 1 for 40, the result goes 50,
  // 30, 40. A negative value changes nothing, so a component can have a say in one size and leave
  // the others alone.
  void Hear(float value, int from) {
    if (value >= 0 && from >= priority) {
      result = from > priority ? value : std::max(result, value);
      priority = from;
    }
  }

  float result = 0;
  int priority = std::numeric_limits<int>::min();
};

float SizeOf(const RectTransform& rect, float (ILayoutElement::*size)(int) const, int axis) {
  Size found;
  ForEach<ILayoutElement>(rect.Object(), [&](const ILayoutElement& element) {
    found.Hear((element.*size)(axis), element.LayoutPriority());
  });
  return found.result;
}

}  // namespace

void MarkForRebuild(RectTransform& rect) {
  if (rebuilding != nullptr && rect.IsChildOf(*rebuilding)) {
    return;
  }
  RectTransform* root = &rect;
  // Climbs while the parent holds a layout group, whose own size may depend on this one. For a
  // label in a row in a column on a plain panel, the column becomes the root.
  while (!covered.Has(*root)) {
    RectTransform* parent = root->Parent() ? RectOf(root->Parent()->Object()) : nullptr;
    if (parent == nullptr || !Has<ILayoutGroup>(parent->Object())) {
      break;
    }
    root = parent;
  }
  if (covered.Has(*root)) {
    covered.Add(rect);
    return;
  }
  // Not noted as covered, so that a later mark looks again, when there may be a controller.
  if (root == &rect && !Has<ILayoutController>(rect.Object())) {
    return;  // nobody cares
  }
  const auto isRoot = [root](const Ref<RectTransform>& other) { return other == root; };
  // Covered alone can't rule out duplicates: it loses entries to others in the same slot and when
  // the hierarchy changes.
  if (std::none_of(marked.begin(), marked.end(), isRoot)) {
    marked.emplace_back(root);
  }
  covered.Add(*root);
  covered.Add(rect);
}

}  // namespace Layout

void SizeWatcher::OnRectChanged() {
  if (!_isNoted && IsActiveAndEnabled()) {
    _isNoted = true;
    Layout::resized.emplace_back(this);
  }
}

void SizeWatcher::CheckSize() {
  // Cleared even if the component is off, or it could not be noted again later.
  _isNoted = false;
  auto& rect = static_cast<RectTransform&>(Place());
  // Only the size at the time of the check counts: from 100 to 120 and back in between marks
  // nothing.
  if (IsActiveAndEnabled() && rect.Size() != _knownSize) {
    _knownSize = rect.Size();
    Layout::MarkForRebuild(rect);
  }
}

namespace Layout {

void RebuildNow(RectTransform& rect) {
  // Kept so that a call from inside another pass can hand back the state of that one.
  const Transform* outer = std::exchange(rebuilding, &rect);
  Guarded("Layout.RebuildNow", [&rect] {
    for (const int axis : {0, 1}) {
      // WishesOf finds entries by rectangle, without regard to the axis, so widths left here would
      // be taken for heights.
      measured.clear();
      Measure(rect, axis);
      Control(rect, axis);
    }
  });
  measured.clear();
  // Runs while rebuilding is still set: sizes that this pass has changed below the rectangle
  // become known without marking it again.
  CheckSizes();
  rebuilding = outer;
}

void RebuildMarked() {
  CheckSizes();
  // A size that changed can concern a group further up, which is then marked in turn.
  for (int round = 0; round < 8 && !marked.empty(); ++round) {
    std::vector<Ref<RectTransform>> roots = std::exchange(marked, {});
    // Marks count again from here on. What is marked during a round goes into the next one, and
    // after the eighth it waits for the next call.
    covered.Forget();
    std::erase_if(
        roots, [](const Ref<RectTransform>& root) { return !root || !root->Object().ActiveInHierarchy(); });
    const auto depth = [](const Ref<RectTransform>& root) {
      int count = 0;
      for (const Transform* place = root.Get(); place != nullptr; place = place->Parent()) {
        ++count;
      }
      return count;
    };
    // Outer roots come first, so that an inner one can be skipped once something above it is done.
    std::stable_sort(roots.begin(), roots.end(),
                     [&](const auto& a, const auto& b) { return depth(a) < depth(b); });
    std::vector<const Transform*> done;
    for (const Ref<RectTransform>& root : roots) {
      const auto includesRoot = [&root](const Transform* outer) { return root->IsChildOf(*outer); };
      // The Ref is tested again before includesRoot uses it, since laying out an earlier root may
      // have removed this one.
      if (root && std::ranges::none_of(done, includesRoot)) {
        done.push_back(root.Get());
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

Wishes WishesOf(const RectTransform& rect, int axis) {
  // The place may date from an earlier pass, so it counts only if the entry there names this
  // rectangle.
  if (rect.listPlace < measured.size() && measured[rect.listPlace].first == &rect) {
    return measured[rect.listPlace].second;
  }
  Size min;
  Size preferred;
  Size flexible;
  ForEach<ILayoutElement>(rect.Object(), [&](const ILayoutElement& element) {
    const int priority = element.LayoutPriority();
    min.Hear(element.MinSize(axis), priority);
    preferred.Hear(element.PreferredSize(axis), priority);
    flexible.Hear(element.FlexibleSize(axis), priority);
  });
  const Wishes wishes{min.result, std::max(min.result, preferred.result), flexible.result};
  if (rebuilding == nullptr) {
    return wishes;
  }
  rect.listPlace = static_cast<uint32_t>(measured.size());
  return measured.emplace_back(&rect, wishes).second;
}

void Place(RectTransform& child, int axis, float position, float size) {
  const float edge = axis == 0 ? 0 : 1;  // the left or the upper one
  const float pivot = child.Pivot()[axis];
  // Upwards is positive, while positions count down from the upper edge, hence the signs. With
  // position 10, size 40 and pivot 0.25, the pivot lands at 20 along axis 0 and at -40 along axis
  // 1.
  child.SetAlong(axis, edge, axis == 0 ? position + size * pivot : -position - size * (1 - pivot), size);
}

void Place(RectTransform& child, int axis, float position) {
  Place(child, axis, position, child.Size()[axis]);
}

}  // namespace Layout
}  // namespace engine
