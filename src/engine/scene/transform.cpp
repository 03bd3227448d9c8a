// Placement in the scene, worked out from the parents when it is read.
#include "engine/scene/transform.h"

#include "engine/scene/component_type.h"
#include "engine/scene/world.h"

namespace engine {

// Keeps the placement of objects and works out world matrices and rectangles only when they are
// read. Setters store a local value and mark the place and everything below it dirty; a read then
// updates the parents first and this place after them. A rectangle derives the x and y of its
// local position from its anchors and the parent's rectangle, and a position set directly is
// turned back into an anchored one. Changes of parent or order raise a revision shared by the
// whole scene, by which loops over children notice that their list has changed.
REGISTER_COMPONENT(Transform);
REGISTER_COMPONENT(RectTransform);

void Transform::Describe(ComponentDescription<Transform>& type) {
  type.Property("position", &Transform::LocalPosition, &Transform::SetLocalPosition);
  // Read and written as Euler angles in degrees, though a quaternion is stored.
  type.Property("rotation", &Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles);
  type.Property("scale", &Transform::LocalScale, &Transform::SetLocalScale);
}

void Transform::MarkDirty() {
  // Both flags must be set to stop here. Reading just the rectangle clears only one, and the next
  // change must still reach the children and components.
  if (_isDirty && _isRectDirty) {
    return;
  }
  _isDirty = _isRectDirty = true;
  ++_revision;
  for (const auto& child : _children) {
    child->Place().MarkDirty();
  }
  // Only objects with a rectangle tell their components of the change.
  if (RectOf(Object()) == nullptr) {
    return;  // an army on the move is spared a look at all its components
  }
  for (const auto& component : Object().Components()) {
    component->OnRectChanged();
  }
}

void Transform::Update() const {
  if (!_isDirty) {
    return;
  }
  if (_parent != nullptr) {
    // The parent's matrix is used below, so it has to be current. This also means that a clean
    // place has clean parents.
    _parent->Update();
  }
  // A poser overrides the stored local values at each update.
  if (_poser != nullptr) {
    const Pose pose = _poser->PoseOf(_bone);
    _position = pose.position;
    _rotation = pose.rotation;
    _scale = pose.scale;
  }
  // Must run before the matrix is built, since it may write x and y of the position.
  UpdateRect();
  _isDirty = false;
  const glm::mat3 turn = glm::mat3_cast(_rotation);
  // The columns are the turned and scaled axes, then the position. Unrotated, with scale 2 and
  // position x = 1, a point at x = 3 lands at 2 * 3 + 1 = 7.
  const Matrix local(Vector4(turn[0] * _scale.x, 0), Vector4(turn[1] * _scale.y, 0),
                     Vector4(turn[2] * _scale.z, 0), Vector4(_position, 1));
  _localToWorld = _parent ? _parent->_localToWorld * local : local;
}

void Transform::MarkStructureChanged() {
  // Stops at the first place already marked, relying on those above it being marked too.
  for (Transform* place = this; place != nullptr && !place->_hasNewStructure; place = place->_parent) {
    place->_hasNewStructure = true;
  }
}

void Transform::SetPoser(const Poser* poser, size_t bone) {
  // Takes in the last pose of the old poser, so a place that loses its poser stays where it was.
  Update();
  _poser = poser;
  _bone = bone;
  MarkDirty();
}

const Quaternion& Transform::LocalRotation() const {
  if (_poser != nullptr) {
    Update();
  }
  return _rotation;
}

const Vector3& Transform::LocalScale() const {
  if (_poser != nullptr) {
    Update();
  }
  return _scale;
}

const Vector3& Transform::LocalPosition() const {
  if (_poser != nullptr) {
    Update();
  } else {
    // Without a poser only the rectangle can change the position, so the matrices of the parents
    // need not be worked out.
    UpdateRect();
  }
  return _position;
}

void Transform::SetLocalPosition(const Vector3& position) {
  if (LocalPosition() != position) {
    _position = position;
    // For a rectangle, the anchored position must follow, or the next UpdateRect would put the old
    // x and y back.
    TakeLocalPosition();
    MarkDirty();
  }
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
  if (_rotation != rotation) {
    // Leaves the place clean, so that MarkDirty below does not stop early and the revision rises.
    Update();
    _rotation = rotation;
    MarkDirty();
  }
}

void Transform::SetLocalScale(const Vector3& scale) {
  if (_scale != scale) {
    Update();
    _scale = scale;
    MarkDirty();
  }
}

Vector3 Transform::LocalEulerAngles() const {
  return EulerAngles(LocalRotation());
}
void Transform::SetLocalEulerAngles(const Vector3& degrees) {
  SetLocalRotation(Euler(degrees));
}

const Matrix& Transform::LocalToWorld() const {
  Update();
  return _localToWorld;
}

Matrix Transform::WorldToLocal() const {
  // Worked out anew at each call; keep the result when converting many points.
  return glm::inverse(LocalToWorld());
}
Vector3 Transform::ToWorld(const Vector3& point) const {
  // The fourth component of 1 makes the translation count, as a point needs.
  return Vector3(LocalToWorld() * Vector4(point, 1));
}
Vector3 Transform::ToLocal(const Vector3& point) const {
  return Vector3(WorldToLocal() * Vector4(point, 1));
}

Vector3 Transform::Position() const {
  return Vector3(LocalToWorld()[3]);
}
void Transform::SetPosition(const Vector3& position) {
  // The local position is relative to the parent, so a world position is first brought into its
  // space.
  SetLocalPosition(_parent ? _parent->ToLocal(position) : position);
}

Quaternion Transform::Rotation() const {
  return _parent ? _parent->Rotation() * LocalRotation() : LocalRotation();
}
void Transform::SetRotation(const Quaternion& rotation) {
  // Takes the parent's turn off: below a parent turned by 90 degrees, a world turn of 90 about the
  // same axis leaves no local turn.
  SetLocalRotation(_parent ? glm::inverse(_parent->Rotation()) * rotation : rotation);
}

Vector3 Transform::LossyScale() const {
  // Multiplies axis by axis and ignores rotations in between, so it is approximate when a turned
  // child sits below an unevenly scaled parent.
  return _parent ? _parent->LossyScale() * LocalScale() : LocalScale();
}

Transform& Transform::Child(size_t index) const {
  // An index out of range throws, as `at` checks it.
  return _children.at(index)->Place();
}

std::vector<std::shared_ptr<SceneObject>>& Transform::Siblings() const {
  return _parent ? _parent->_children : World::Get().roots;
}

void Transform::SetParent(Transform* parent, bool keepWorld) {
  // IsChildOf counts the object itself, so neither itself nor anything below it can become its
  // parent.
  if (parent == _parent || (parent && parent->IsChildOf(*this))) {
    return;
  }
  // World values must be read while the old parent is still linked.
  const Vector3 position = keepWorld ? Position() : Vector3(0);
  const Quaternion rotation = keepWorld ? Rotation() : Quaternion(1, 0, 0, 0);
  const Vector3 scale = keepWorld ? LossyScale() : Vector3(1);
  auto& siblings = Siblings();
  // The list of siblings holds the object, so this keeps it alive between leaving one list and
  // joining the other.
  const auto self = Shared(&Object());
  siblings.erase(std::find(siblings.begin(), siblings.end(), self));
  if (_parent != nullptr) {
    _parent->MarkStructureChanged();
  }
  _parent = parent;
  if (_parent != nullptr) {
    _parent->MarkStructureChanged();
  }
  // Siblings now means the new parent's list, or the roots; the object goes to its end.
  Siblings().push_back(self);
  ++World::Get().hierarchyRevision;
  MarkDirty();
  if (keepWorld) {
    const Vector3 outer = parent ? parent->LossyScale() : Vector3(1);
    // Divides by the size of the outer scale and puts its sign back: a world scale of 3 below -2
    // gives -1.5. The lower bound prevents division by zero, and an outer scale of 0 gives 0.
    SetLocalScale(scale / glm::max(glm::abs(outer), Vector3(1e-12f)) * glm::sign(outer));
    SetRotation(rotation);
    SetPosition(position);
  }
  // The new parent may be active where the old one was not, or the reverse.
  Object().RefreshActive();
  // Inactive objects are told as well.
  Object().VisitTree(true, [](const SceneObject& object) {
    for (size_t i = 0; i < object.Components().size(); ++i) {  // one may add or remove others
      object.Components()[i]->OnParentChanged();
    }
    return false;
  });
}

bool Transform::IsChildOf(const Transform& ancestor) const {
  const Transform* at = this;
  while (at != nullptr && at != &ancestor) {
    at = at->_parent;
  }
  return at != nullptr;
}

Transform* Transform::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  // Only the first child of that name is followed. If the rest of the path fails below it, a later
  // child of the same name is not tried.
  for (const auto& child : _children) {
    if (child->Name() == name) {
      return slash == std::string_view::npos ? &child->Place() : child->Place().Find(path.substr(slash + 1));
    }
  }
  return nullptr;
}

void Transform::DetachChildren() {
  // Each call takes the front child out of the list, which ends the loop and keeps the children's
  // order at the top of the scene.
  while (!_children.empty()) {
    _children.front()->Place().SetParent(nullptr);
  }
}

int Transform::SiblingIndex() const {
  const auto& siblings = Siblings();
  const auto found = std::find_if(siblings.begin(), siblings.end(),
                                  [this](const auto& sibling) { return &sibling->Place() == this; });
  return static_cast<int>(found - siblings.begin());
}

uint32_t Transform::HierarchyRevision() {
  return World::Get().hierarchyRevision;
}

void Transform::SetSiblingIndex(int index) {
  ++World::Get().hierarchyRevision;
  if (_parent != nullptr) {
    _parent->MarkStructureChanged();
  }
  auto& siblings = Siblings();
  const auto from = siblings.begin() + SiblingIndex();
  // The object is in the list itself, so there is at least one valid index to clamp to.
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  // Rotating shifts only those in between. Of A B C D, moving A to index 2 gives B C A D, and
  // moving D to 1 gives A D B C.
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
}

void RectTransform::Describe(ComponentDescription<RectTransform>& type) {
  // Each anchor is set with the other one kept, since SetAnchors takes both.
  type.Property("anchorMin", &RectTransform::AnchorMin,
                [](RectTransform& rect, const Vector2& min) { rect.SetAnchors(min, rect.AnchorMax()); });
  type.Property("anchorMax", &RectTransform::AnchorMax,
                [](RectTransform& rect, const Vector2& max) { rect.SetAnchors(rect.AnchorMin(), max); });
  type.Property("pivot", &RectTransform::Pivot, &RectTransform::SetPivot);
  type.Property("size", &RectTransform::SizeDelta, &RectTransform::SetSizeDelta);
  // Here "position" is relative to the anchors, unlike that of a plain transform.
  type.Property("position", &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition);
  type.Property(
      "offsets", [](const RectTransform& rect) { return Vector4(rect.OffsetMin(), rect.OffsetMax()); },
      [](RectTransform& rect, const Vector4& offsets) {
        rect.SetOffsets({offsets.x, offsets.y}, {offsets.z, offsets.w});
      });
  type.Property("rotation", &Transform::LocalEulerAngles, &Transform::SetLocalEulerAngles);
  type.Property("scale", &Transform::LocalScale, &Transform::SetLocalScale);
  type.Property(
      "depth", [](const RectTransform& rect) { return rect.LocalPosition().z; },
      [](RectTransform& rect, float depth) {
        // Changes z alone; x and y are handed back as they were worked out.
        const Vector3 position = rect.LocalPosition();
        rect.SetLocalPosition({position.x, position.y, depth});
      });
}

Rect RectTransform::ParentRect() const {
  const RectTransform* parent = Parent() ? RectOf(Parent()->Object()) : nullptr;
  // Without a parent, or below a plain transform, a default rectangle stands in.
  return parent ? parent->GetRect() : Rect();
}

Vector2 RectTransform::AnchorPoint(const Rect& parent) const {
  // The pivot picks a point between the anchors: with a parent from 0 to 100, anchors 0.2 and 0.6
  // and pivot 0.5, it is at 40.
  return parent.Min() + parent.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

void RectTransform::UpdateRect() const {
  if (!_isRectDirty) {
    return;
  }
  _isRectDirty = false;
  const Rect parent = ParentRect();
  // The size is the anchors' share of the parent plus the delta: a parent 100 wide, anchors 0 and
  // 1 and a delta of -20 give 80.
  const Vector2 size = parent.Size() * (_anchorMax - _anchorMin) + _sizeDelta;
  // The rectangle is in its own space, with the pivot at the origin: 80 wide with pivot 0.5, it
  // starts at -40.
  const Vector2 min = -size * _pivot;
  _rect = {min.x, min.y, size.x, size.y};
  const Vector2 position = AnchorPoint(parent) + _anchoredPosition;
  _position.x = position.x;
  _position.y = position.y;
}

void RectTransform::TakeLocalPosition() {
  // Reverses the last step of UpdateRect: a local x of 50 with the anchor point at 40 is an
  // anchored 10.
  _anchoredPosition = Vector2(_position) - AnchorPoint(ParentRect());
}

const Rect& RectTransform::GetRect() const {
  UpdateRect();
  return _rect;
}

void RectTransform::SetAnchors(const Vector2& min, const Vector2& max) {
  if (_anchorMin != min || _anchorMax != max) {
    _anchorMin = min;
    _anchorMax = max;
    MarkDirty();
  }
}

void RectTransform::SetPivot(const Vector2& pivot) {
  if (_pivot != pivot) {
    _pivot = pivot;
    MarkDirty();
  }
}

void RectTransform::SetAnchoredPosition(const Vector2& position) {
  if (_anchoredPosition != position) {
    _anchoredPosition = position;
    MarkDirty();
  }
}

void RectTransform::SetSizeDelta(const Vector2& size) {
  if (_sizeDelta != size) {
    _sizeDelta = size;
    MarkDirty();
  }
}

// Offsets are the distances of the corners from their anchors. With 10 and -10 and pivot 0.5, the
// delta is -20 and the anchored position 10 - 20 * 0.5 = 0.
void RectTransform::SetOffsets(const Vector2& min, const Vector2& max) {
  SetSizeDelta(max - min);
  SetAnchoredPosition(min + (max - min) * _pivot);
}

// Puts both anchors at one point, so the parent's size adds nothing and `size` is the full extent
// along the axis.
void RectTransform::SetAlong(int axis, float anchor, float position, float size) {
  bool isChanged = false;
  for (const auto& [setting, value] : {std::pair(&_anchorMin[axis], anchor),
                                       {&_anchorMax[axis], anchor},
                                       {&_anchoredPosition[axis], position},
                                       {&_sizeDelta[axis], size}}) {
    // Every value is stored, changed or not, and the place is marked at most once for all four.
    isChanged |= std::exchange(*setting, value) != value;
  }
  if (isChanged) {
    MarkDirty();
  }
}

void RectTransform::Stretch(float margin) {
  SetAnchors({0, 0}, {1, 1});
  // The upper offset is negative because it has to point inwards.
  SetOffsets(Vector2(margin), Vector2(-margin));
}

void RectTransform::SetSize(const Vector2& size) {
  // Subtracts what the anchors contribute: for 80 in a parent of 100 with anchors half of it
  // apart, the delta is 30. If the parent is resized later, the size follows it unless the anchors
  // coincide.
  SetSizeDelta(size - ParentRect().Size() * (_anchorMax - _anchorMin));
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
  const Rect& rect = GetRect();
  // The corners go round the edge from minimum x and y, by way of maximum y, to maximum x with
  // minimum y.
  return {ToWorld({rect.XMin(), rect.YMin(), 0}), ToWorld({rect.XMin(), rect.YMax(), 0}),
          ToWorld({rect.XMax(), rect.YMax(), 0}), ToWorld({rect.XMax(), rect.YMin(), 0})};
}

RectTransform* RectOf(const SceneObject& object) {
  // Comparing the addresses of the types proves the class, so the static cast below is valid.
  const bool isRect = &object.Place().Type() == &ComponentType::Of<RectTransform>();
  return isRect ? static_cast<RectTransform*>(&object.Place()) : nullptr;
}

}  // namespace engine
