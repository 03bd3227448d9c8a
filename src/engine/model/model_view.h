// ModelView: a widget that shows the models below its first child, which becomes a PreviewStage.
//
// The picture is an ordinary part of its window: it is masked, faded and covered like any other. It stays the
// same when that child is scaled or moved, also to another parent.
#pragma once

#include <memory>

#include "engine/model/preview_stage.h"
#include "engine/ui/graphic.h"

namespace engine {

class ModelView final : public Graphic {
 public:
  /// None while nothing is drawn: the view or its stage is hidden, it has no model, or there is no renderer.
  std::shared_ptr<Texture> MainTexture() const override { return _picture; }

  void OnAwake() override;
  void OnLateFrame() override;
  void OnDisable() override;
  /// The stage goes with its view, wherever it is.
  void OnDestroy() override { Destroy(_stage ? &_stage->Object() : nullptr); }

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  bool IsSeen() const;
  void SetPicture(std::shared_ptr<TargetTexture> picture);

  Ref<PreviewStage> _stage;
  std::shared_ptr<TargetTexture> _picture;
  glm::ivec2 _wantedSize{0};  // a new picture takes long, so it waits until the widget has stopped growing
};

}  // namespace engine
