// Transform: where an object stands, below which parent. RectTransform: the same with a rectangle, for
// widgets.
#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"
#include "engine/rect.h"
#include "engine/scene/component.h"

namespace engine {

class RectTransform;

/// A placement relative to a parent.
struct Pose {
  Vector3 position{0};
  Quaternion rotation{1, 0, 0, 0};
  Vector3 scale{1};
};

/// Moves bones. It is asked only when somebody wants to know where a bone is, so a figure that nobody sees
/// costs nothing, and its attach points are right all the same.
class Poser {
 public:
  virtual Pose PoseOf(size_t bone) const = 0;

 protected:
  ~Poser() = default;
};

class Transform : public Component {
 public:
  // Placement relative to the parent.
  const Vector3& LocalPosition() const;
  void SetLocalPosition(const Vector3& position);
  const Quaternion& LocalRotation() const;
  void SetLocalRotation(const Quaternion& rotation);
  const Vector3& LocalScale() const;
  void SetLocalScale(const Vector3& scale);
  /// Degrees around x, y and z.
  Vector3 LocalEulerAngles() const;
  void SetLocalEulerAngles(const Vector3& degrees);

  // Placement in the scene.
  Vector3 Position() const;
  void SetPosition(const Vector3& position);
  Quaternion Rotation() const;
  void SetRotation(const Quaternion& rotation);
  Vector3 LossyScale() const;
  const Matrix& LocalToWorld() const;
  Matrix WorldToLocal() const;
  Vector3 ToWorld(const Vector3& point) const;  // a point of this object's space
  Vector3 ToLocal(const Vector3& point) const;

  Transform* Parent() const { return _parent; }
  /// Keeps the placement in the scene, or the one relative to the parent. The object becomes the last child.
  void SetParent(Transform* parent, bool keepWorld = true);
  bool IsChildOf(const Transform& ancestor) const;  // also of itself

  size_t ChildCount() const { return _children.size(); }
  Transform& Child(size_t index) const;
  const std::vector<std::shared_ptr<SceneObject>>& Children() const { return _children; }
  /// A child by name, or further down by a path such as "content/title"; null when there is none.
  Transform* Find(std::string_view path) const;
  void DetachChildren();
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

  /// Makes this one of a poser's bones. With null it keeps the pose that it has.
  void SetPoser(const Poser* poser, size_t bone = 0);
  /// Tells a bone that its poser has moved on.
  void MarkPoseChanged() { MarkDirty(); }

  /// Changes whenever the placement in the scene may have changed since it was last read.
  uint32_t Revision() const { return _revision; }
  /// Grows whenever any object gets another parent or another place among its siblings.
  static uint32_t HierarchyRevision();

  /// Tells the canvases around this place that what they draw has changed.
  void MarkStructureChanged();
  /// Whether that has happened here or below since the canvas last went through its widgets.
  bool HasNewStructure() const { return _hasNewStructure; }
  void TakeNewStructure() const { _hasNewStructure = false; }

  static void Describe(ComponentDescription<Transform>& type);

 protected:
  /// Works out what follows from the parent: a rectangle's size and position, and the matrix.
  void Update() const;
  /// Only the size and the position, which layouts ask for between all their changes.
  virtual void UpdateRect() const {}
  virtual void TakeLocalPosition() {}
  void MarkDirty();

  mutable Vector3 _position{0};
  mutable bool _isRectDirty = true;  // then what lies below has a dirty one, too

 private:
  friend class SceneObject;
  friend class World;

  std::vector<std::shared_ptr<SceneObject>>& Siblings() const;

  Transform* _parent = nullptr;
  std::vector<std::shared_ptr<SceneObject>> _children;
  const Poser* _poser = nullptr;
  size_t _bone = 0;
  mutable Quaternion _rotation{1, 0, 0, 0};
  mutable Vector3 _scale{1};
  mutable Matrix _localToWorld{1};
  mutable bool _isDirty = true;  // the matrix; the same holds for it
  mutable bool _hasNewStructure = false;  // then the parents have, too, up to their canvas
  uint32_t _revision = 0;
};

/// A rectangle that follows its parent's: anchors are places in the parent (0..1), offsets are distances from
/// them.
class RectTransform final : public Transform {
 public:
  const Vector2& AnchorMin() const { return _anchorMin; }
  const Vector2& AnchorMax() const { return _anchorMax; }
  void SetAnchors(const Vector2& min, const Vector2& max);
  const Vector2& Pivot() const { return _pivot; }
  void SetPivot(const Vector2& pivot);
  /// The pivot's distance from its place between the anchors.
  const Vector2& AnchoredPosition() const { return _anchoredPosition; }
  void SetAnchoredPosition(const Vector2& position);
  /// How much larger the rectangle is than the part of the parent between the anchors.
  const Vector2& SizeDelta() const { return _sizeDelta; }
  void SetSizeDelta(const Vector2& size);
  /// Distances of the lower left and of the upper right corner from their anchors.
  Vector2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
  Vector2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vector2(1) - _pivot); }
  void SetOffsets(const Vector2& min, const Vector2& max);
  /// Everything about one axis at once: both anchors, the distance of the pivot and the size.
  void SetAlong(int axis, float anchor, float position, float size);
  /// Fills the parent but for a margin.
  void Stretch(float margin = 0);
  /// Gives the rectangle this size, whatever its anchors are.
  void SetSize(const Vector2& size);
  Vector2 Size() const { return GetRect().Size(); }

  /// The rectangle in its own space, whose origin is the pivot.
  const Rect& GetRect() const;
  /// Lower left, upper left, upper right and lower right corner, in the scene.
  std::array<Vector3, 4> WorldCorners() const;

  static void Describe(ComponentDescription<RectTransform>& type);

 protected:
  void UpdateRect() const override;
  void TakeLocalPosition() override;

 private:
  Rect ParentRect() const;
  Vector2 AnchorPoint(const Rect& parent) const;

  Vector2 _anchorMin{0.5f};
  Vector2 _anchorMax{0.5f};
  Vector2 _pivot{0.5f};
  Vector2 _anchoredPosition{0};
  Vector2 _sizeDelta{100};
  mutable Rect _rect;
};

/// The rectangle of an object that has one, otherwise null.
RectTransform* RectOf(const SceneObject& object);

}  // namespace engine
