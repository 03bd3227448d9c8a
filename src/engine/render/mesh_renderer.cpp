// Drawing meshes.
#include "engine/render/mesh_renderer.h"

#include "engine/animation/pose_memory.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Draws meshes, rigid ones by the matrix of their own object and bent ones by the matrices of
// their bones. Draw puts one item for the shown mesh on the list; joints are asked for separately,
// through JointToWorld or PlaceJoints. A skinned mesh looks for an Animator above its first bone.
// While that one shows a single moment of a clip, the joints are kept in PoseMemory in the
// figure's space, and the figure's own place is multiplied on top. Otherwise each joint comes from
// its bone's present transform.
REGISTER_COMPONENT(MeshFilter);
REGISTER_COMPONENT(MeshRenderer);
REGISTER_COMPONENT(SkinnedMeshRenderer);

namespace {

// Scales first, then turns, then moves: with scale 2 and position (1, 0, 0), the point (1, 0, 0)
// lands at (3, 0, 0).
Matrix ToParent(const Transform& place) {
  return glm::translate(Matrix(1), place.LocalPosition()) * glm::mat4_cast(place.LocalRotation()) *
         glm::scale(Matrix(1), place.LocalScale());
}

}  // namespace

void MeshFilter::Describe(ComponentDescription<MeshFilter>& type) {
  type.Field("mesh", &MeshFilter::mesh);
}

void MeshRenderer::Describe(ComponentDescription<MeshRenderer>& type) {
  type.Base<SceneRenderer>();
}

void SkinnedMeshRenderer::Describe(ComponentDescription<SkinnedMeshRenderer>& type) {
  type.Base<MeshRenderer>();
  type.Field("mesh", &SkinnedMeshRenderer::mesh);
  type.Field("bones", &SkinnedMeshRenderer::bones);
  type.Field("rootBone", &SkinnedMeshRenderer::rootBone);
}

const Mesh* MeshRenderer::ShownMesh() const {
  const MeshFilter* filter = _filter.Get();
  // Looked for again at each call while there is none, so a filter that is added later is found.
  if (filter == nullptr) {
    _filter = Get<MeshFilter>();
    filter = _filter.Get();
  }
  return filter ? filter->mesh.get() : nullptr;
}

void MeshRenderer::Draw(DrawList& list) {
  if (const Mesh* mesh = ShownMesh()) {
    DrawItem item = MakeItem();
    item.vertices = mesh->DrawVertices();
    item.indices = mesh->DrawIndices();
    // A set `solid` sends the item to the solid painter in Renderer::Draw; without it the item
    // goes to the flat one.
    item.solid = mesh->IsSolid() ? this : nullptr;
    list.Add(item);
  }
}

Matrix MeshRenderer::JointToWorld(size_t) const {
  return Place().LocalToWorld();
}

void MeshRenderer::PlaceJoints(const Matrix& fromWorld, std::span<Matrix> joints) const {
  for (size_t joint = 0; joint < joints.size(); ++joint) {
    // JointToWorld is virtual, so a skinned mesh that falls back to this loop still gets its
    // bones' matrices.
    joints[joint] = fromWorld * JointToWorld(joint);
  }
}

Bounds MeshRenderer::WorldBounds() const {
  const Mesh* mesh = ShownMesh();
  return Transformed(mesh ? mesh->GetBounds() : Bounds(), Place().LocalToWorld());
}

std::vector<Vector3> MeshRenderer::WorldVertices() const {
  const Mesh* mesh = ShownMesh();
  if (!mesh) {
    return {};
  }
  const Skin& skin = mesh->GetSkin();
  std::vector<Matrix> joints;
  // At least one matrix, as a mesh without joints takes joints[0] below.
  for (size_t joint = 0; joint < std::max<size_t>(skin.joints.size(), 1); ++joint) {
    joints.push_back(JointToWorld(joint));
  }
  std::vector<Vector3> vertices = mesh->Vertices();
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Vector4 vertex(vertices[i], 1);
    if (!mesh->IsSkinned()) {
      vertices[i] = joints[0] * vertex;
      continue;
    }
    const Skin::Influence& influence = skin.influences[i];
    Vector4 sum(0);
    for (int n = 0; n < 4; ++n) {
      if (influence.weights[n] > 0) {  // most vertices hang on one or two
        // The weights are not divided by their sum. With 0.75 on a joint that takes the vertex to
        // x = 4 and 0.25 on one that takes it to x = 8, it ends at x = 5.
        sum += joints[influence.joints[n]] * vertex * influence.weights[n];
      }
    }
    vertices[i] = sum;
  }
  return vertices;
}

/// A part that was put on a figure has the figure's bones.
void SkinnedMeshRenderer::FindFigure() const {
  // Needs a mesh and at least one bone, which JointsInFigure has checked.
  _bone = bones.front();
  _figure = _bone ? _bone->Object().GetInParents<Animator>(true) : nullptr;
  const auto isOfFigure = [this](const Skin::Joint& joint) {
    const Transform* place = joint.bone < bones.size() ? bones[joint.bone].Get() : nullptr;
    return place && place->IsChildOf(_figure->Place());
  };
  const auto isMoved = [this](const Ref<Transform>& bone) { return bone && _figure->Moves(*bone); };
  // PlaceJoints walks up from each bone until it meets the figure, so one joint outside the figure
  // is enough to give it up. So is a figure that moves none of the bones.
  if (_figure && (!std::ranges::all_of(mesh->GetSkin().joints, isOfFigure) ||
                  std::ranges::none_of(bones, isMoved))) {
    _figure = nullptr;
  }
}

std::vector<Matrix>* SkinnedMeshRenderer::JointsInFigure() const {
  if (!mesh || !mesh->IsSkinned() || bones.empty()) {
    return nullptr;
  }
  if (_bone != bones.front()) {
    FindFigure();
  }
  const Animator::Moment moment = _figure ? _figure->PresentMoment() : Animator::Moment();
  // Kept by mesh and moment, not by renderer, so nothing of this renderer's own place may go into
  // it.
  return moment.clip ? &PoseMemory::Shared().At(*mesh, moment) : nullptr;
}

void SkinnedMeshRenderer::PlaceJoints(const Matrix& fromWorld, std::span<Matrix> joints) const {
  std::vector<Matrix>* known = JointsInFigure();
  if (known == nullptr) {
    return MeshRenderer::PlaceJoints(fromWorld, joints);
  }
  if (known->empty()) {
    for (const auto& [bone, inverseBind] : mesh->GetSkin().joints) {
      // Each step up multiplies from the left and stops below the figure. For a hand on an arm:
      // ToParent(arm) * ToParent(hand) * inverseBind.
      Matrix& joint = known->emplace_back(inverseBind);
      for (const Transform* at = bones[bone].Get(); at != &_figure->Place(); at = at->Parent()) {
        joint = ToParent(*at) * joint;
      }
    }
  }
  const Matrix fromFigure = fromWorld * _figure->Place().LocalToWorld();
  // `joints` may be shorter than the mesh's list but not longer, since first() needs that many
  // entries.
  std::ranges::transform(std::span(*known).first(joints.size()), joints.begin(),
                         [&](const Matrix& joint) { return fromFigure * joint; });
}

Matrix SkinnedMeshRenderer::JointToWorld(size_t joint) const {
  // Only reads what PlaceJoints has filled in; while that is empty, the single bone below answers
  // without posing the others.
  if (const std::vector<Matrix>* known = JointsInFigure(); known && joint < known->size()) {
    return _figure->Place().LocalToWorld() * (*known)[joint];
  }
  if (mesh && joint < mesh->GetSkin().joints.size()) {
    const auto& [bone, inverseBind] = mesh->GetSkin().joints[joint];
    if (const Transform* place = bone < bones.size() ? bones[bone].Get() : nullptr) {
      return place->LocalToWorld() * inverseBind;
    }
  }
  return (rootBone ? *rootBone : Place()).LocalToWorld();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  constexpr float reach = 1.5f;  // of limbs in motion, against the mesh at rest
  const Bounds atRest = mesh ? mesh->GetBounds() : Bounds();
  // The same reach on each axis, because bones may turn the mesh any way: extents (3, 4, 0) have
  // length 5 and give 7.5.
  return Transformed({atRest.center, Vector3(glm::length(atRest.extents) * reach)}, JointToWorld(0));
}

}  // namespace engine
