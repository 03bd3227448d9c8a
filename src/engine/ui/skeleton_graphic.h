// SkeletonGraphic: a figure in a window, made of pictures that hang on bones. The bones are objects below it,
// moved by the Animator beside it.
#pragma once

#include <tuple>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/scene/field.h"
#include "engine/ui/graphic.h"

namespace engine {

class SkeletonGraphic : public Graphic {
 public:
  struct Slot {
    Ref<Transform> bone;
    std::shared_ptr<Sprite> sprite;  // in its own pixels, with its pivot on the bone

    static auto Fields() {
      return std::tuple(RecordField("bone", &Slot::bone), RecordField("sprite", &Slot::sprite));
    }
  };

  std::vector<Slot> slots;  // back to front, all of one atlas

  /// A frozen figure holds its pose, and goes on from there.
  bool IsFrozen() const { return _isFrozen; }
  void SetFrozen(bool isFrozen);

  std::shared_ptr<Texture> MainTexture() const override;
  void OnLateFrame() override;
  static void Describe(ComponentDescription<SkeletonGraphic>& type);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  bool _isFrozen = false;
  float _speedWhenThawed = 1;
};

}  // namespace engine
