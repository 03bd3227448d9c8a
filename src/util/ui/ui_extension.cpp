// Helpers for widgets.
#include "util/ui/ui_extension.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/time.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"
#include "framework/core/coroutine_manager.h"
#include "framework/ui/after_layout.h"
#include "framework/ui/attribute_helper.h"
#include "util/ui/brim_gui_utils.h"

namespace UIExtension {

using engine::RectTransform;
using engine::Transform;

namespace {

// A plain function: what it works on may be gone when it goes on.
engine::Routine RebuildLater(Ref<RectTransform> transform, Delegate<void()> callBack) {
  // Waiting a frame lets the changes made during this one go into the rebuild together.
  co_await engine::NextFrame();
  // The object may have been destroyed or hidden meanwhile. Then the callback is skipped along
  // with the rebuild, so a caller can't count on it to run.
  if (transform && transform->Object().ActiveInHierarchy()) {
    engine::Layout::RebuildNow(*transform);
    callBack();
  }
}

}  // namespace

void DestroyChilds(Transform& root, const std::vector<std::string>& excludeNames) {
  // Kept in a variable of its own, because detaching a child below alters the root's children
  // while the loop is running.
  const auto children = root.Children();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if (std::ranges::find(excludeNames, (*child)->Name()) != excludeNames.end()) {
      continue;
    }
    // A window part is released while it still hangs in its place, before it is detached and
    // destroyed.
    if (auto* part = (*child)->Get<AttributeHelper>()) {
      part->Release();
    }
    (*child)->Place().SetParent(nullptr);
    // The child is detached by now, so the root no longer counts it, whenever the destruction
    // itself takes effect.
    engine::Destroy(Ref<engine::SceneObject>(child->get()));
  }
}

// Scale and position are relative to the parent, so they are set after the move. The rotation
// isn't set here.
void SetParentEx(Transform& root, Transform* parent) {
  root.SetParent(parent);
  root.SetLocalScale(engine::Vector3(1));
  root.SetLocalPosition(engine::Vector3(0));
}

// Depth first: the lookup on the root is tried before its children are entered in order. A match
// deep inside an earlier child therefore wins over a shallower one inside a later child.
Transform* FindEx(Transform& root, std::string_view name) {
  if (Transform* found = root.Find(name)) {
    return found;
  }
  for (const auto& child : root.Children()) {
    if (Transform* found = FindEx(child->Place(), name)) {
      return found;
    }
  }
  return nullptr;
}

// Appends to the list without clearing it. Each visited object adds at most the one match that its
// own lookup returns.
void FindAllEx(Transform& root, std::vector<Transform*>& list, std::string_view name) {
  if (Transform* found = root.Find(name)) {
    list.push_back(found);
  }
  for (const auto& child : root.Children()) {
    FindAllEx(child->Place(), list, name);
  }
}

Transform* FindParent(Transform& root, std::string_view name) {
  Transform* place = &root;
  while (place && place->Object().Name() != name) {
    place = place->Parent();
  }
  return place;
}

void SetDisable(engine::Selectable& button, bool disable) {
  button.colors.disabled = button.colors.normal;  // the grey says it
  button.SetInteractable(!disable);
  disable ? BrimGUIUtils::SetGray(button.Object()) : BrimGUIUtils::ResetGray(button.Object());
  // Without this the greyed control would still catch touches meant for what lies behind it.
  // Switching on sets the flag for all these graphics, also for one that had it off before.
  for (auto* graphic : button.Object().GetAll<engine::Graphic>()) {
    graphic->raycastTarget = !disable;
  }
}

float GetClipLength(const engine::Animator* animator, std::string_view clip_name) {
  if (animator && animator->GetController()) {
    for (const auto& state : animator->GetController()->states) {
      // Compares the name of the clip, not that of the state, and skips states without a clip. The
      // first match decides.
      if (state.clip && state.clip->Name() == clip_name) {
        return state.clip->length;
      }
    }
  }
  return 0;
}

void CenterOnImmediate(engine::ScrollView& scroll, const RectTransform& target_item, int axis) {
  // Without a viewport of its own, the scroll view's own rectangle serves as the window.
  const RectTransform* viewport = scroll.viewport ? scroll.viewport.Get() : engine::RectOf(scroll.Object());
  if (!viewport || !scroll.content) {
    return;
  }
  // Both middles are measured in the space of the scroll view, so they can be subtracted although
  // the two rectangles have different parents.
  const auto middle = [&](const RectTransform& rect) {
    return scroll.Place().ToLocal(rect.Position())[axis] + rect.GetRect().Center()[axis];
  };
  engine::Vector2 position = scroll.content->AnchoredPosition();
  // With the item's middle at -300, the viewport's at -100 and the content at 50, the difference
  // is -200 and the content goes to 250. The other axis keeps its value, and nothing is clamped
  // here.
  position[axis] -= middle(target_item) - middle(*viewport);
  scroll.content->SetAnchoredPosition(position);
}

void CenterOn(engine::ScrollView& scroll, const RectTransform& target_item, int axis) {
  const Ref item(const_cast<RectTransform*>(&target_item));
  // The component is shared by all calls for this scroll view, so a new request replaces the
  // handler of an earlier one.
  scroll.Object().GetOrAdd<Brimwork::AfterLayout>().onLaidOut = [&scroll, item, axis,
                                                                 frame = int64_t{-1}]() mutable {
    // The first call notes the frame. Further layout rounds in that frame centre again, and calls
    // in later frames leave the position alone, so the player can scroll.
    frame = frame < 0 ? engine::Time::FrameCount() : frame;
    if (item && frame == engine::Time::FrameCount()) {  // whose layout may take several rounds
      CenterOnImmediate(scroll, *item, axis);
      if (scroll.movementType != engine::ScrollView::MovementType::Unrestricted) {
        // An item near an end can't reach the middle without showing empty space: a normalized
        // position of 1.2 becomes 1.
        scroll.SetNormalizedPosition(axis, std::clamp(scroll.NormalizedPosition()[axis], 0.f, 1.f));
      }
    }
    return false;
  };
}

void Glide(engine::ScrollView& scroll, engine::Vector2 distance, float seconds) {
  // One tween for all scroll views, so a new glide ends the one before, even in another view.
  static engine::Tween glide;
  glide.Stop();
  // Leftover momentum would move the content between two steps, and the check below would take
  // that for the player's hand.
  scroll.StopMovement();
  RectTransform& content = *scroll.content;
  const engine::Vector2 start = content.AnchoredPosition();
  auto move = [&content, start, distance, last = start](float share) mutable {
    // The content isn't where the last step put it, so something else has moved it and the glide
    // gives way.
    if (content.AnchoredPosition() != last) {
      glide.Stop();
      return;
    }
    // Computed from the start each time, so rounding doesn't add up: with a distance of 300 and a
    // share of 0.5 the content stands 150 from its start.
    last = start + distance * share;
    content.SetAnchoredPosition(last);
  };
  glide = engine::TweenValue(&content, 0, 1, seconds, std::move(move));
}

void DelayRebuildLayout(RectTransform& transform, Delegate<void()> callBack) {
  CoroutineManager::Start(RebuildLater(&transform, std::move(callBack)));
}

void SetHeight(RectTransform& transform, float h) {
  transform.SetSizeDelta({transform.SizeDelta().x, h});
}

void SetValueNoneGroup(engine::Toggle& toggle, bool value) {
  const Ref<engine::ToggleGroup> group = toggle.Group();
  // The toggle is outside its group while the value is set, so the group can't switch others in
  // response. The reference taken before is what lets it join again.
  toggle.SetGroup(nullptr);
  toggle.SetIsOn(value);
  toggle.SetGroup(group);
}

}  // namespace UIExtension
