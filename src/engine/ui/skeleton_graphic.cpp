// The triangles of a figure in its present pose.
#include "engine/ui/skeleton_graphic.h"

#include "engine/animation/animator.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace engine {

// Rebuilds a figure's triangles from the present places of its bones, late in each frame while it
// isn't frozen. Freezing stops both the animator, by its speed, and these refills, so the last
// mesh stays. Slots are added in their order, one texture for all.
REGISTER_COMPONENT(SkeletonGraphic);

void SkeletonGraphic::Describe(ComponentDescription<SkeletonGraphic>& type) {
  type.Base<Graphic>();
  type.Field("slots", &SkeletonGraphic::slots);
}

void SkeletonGraphic::SetFrozen(bool isFrozen) {
  Animator* animator = Get<Animator>();
  // The flag is stored even without an animator. A repeated call must end here: a second freeze
  // would save the speed 0, and thawing would bring back that.
  if (std::exchange(_isFrozen, isFrozen) == isFrozen || animator == nullptr) {
    return;
  }
  if (isFrozen) {
    _speedWhenThawed = std::exchange(animator->speed, 0);
  } else {
    animator->speed = _speedWhenThawed;
  }
}

std::shared_ptr<Texture> SkeletonGraphic::MainTexture() const {
  return !slots.empty() && slots.front().sprite ? slots.front().sprite->GetTexture() : Graphic::MainTexture();
}

void SkeletonGraphic::OnLateFrame() {
  if (!_isFrozen) {
    SetVerticesDirty();
  }
}

void SkeletonGraphic::FillMesh(MeshBuilder& mesh) {
  const Matrix toOwnSpace = Place().WorldToLocal();
  for (const auto& [bone, sprite] : slots) {
    if (!bone || !sprite || !bone->Object().ActiveInHierarchy()) {
      continue;
    }
    const Matrix pose = toOwnSpace * bone->LocalToWorld();
    // A sprite's triangles count from its own first vertex, so they are shifted by what earlier
    // slots have added.
    const int first = mesh.VertexCount();
    for (size_t i = 0; i < sprite->Vertices().size(); ++i) {
      const Vector4 corner(sprite->Vertices()[i] * sprite->PixelsPerUnit(), 0, 1);
      mesh.AddVertex(Vector3(pose * corner), GetColor(), sprite->Uvs()[i]);
    }
    const auto& corners = sprite->Triangles();
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
      mesh.AddTriangle(first + corners[i], first + corners[i + 1], first + corners[i + 2]);
    }
  }
}

}  // namespace engine
