// Keeps a texture of the widget's size for as long as the widget is seen.
#include "engine/model/model_view.h"

#include "engine/render/renderer.h"

namespace engine {

REGISTER_COMPONENT(ModelView);

namespace {

/// OpenGL ES 2 doesn't smooth edges in a texture, so four of its pixels are blended into one of the screen.
constexpr float Oversampling = 2;
constexpr float LargestPictureSide = 2048;

}  // namespace

void ModelView::OnAwake() {
  if (Place().ChildCount() == 0) {
    SceneObject::Create("stage").Place().SetParent(&Place(), false);
  }
  _stage = &Place().Child(0).Object().GetOrAdd<PreviewStage>();
}

bool ModelView::IsSeen() const {
  const Canvas* canvas = GetCanvas();
  if (Renderer::Current() == nullptr || canvas == nullptr || !_stage || !_stage->IsActiveAndEnabled() ||
      !_stage->HasModel()) {
    return false;
  }
  const Ref<Camera>& camera = canvas->Root().camera;
  return !camera || camera->Draws(Object());
}

void ModelView::OnLateFrame() {
  const Vector2 wanted = Rectangle().Size() * PixelsPerUnit() * Oversampling;
  if (!IsSeen() || !(wanted.x >= 1 && wanted.y >= 1)) {
    SetPicture(nullptr);
    return;
  }
  const glm::ivec2 size(glm::ceil(wanted * std::min(1.f, LargestPictureSide / std::max(wanted.x, wanted.y))));
  const bool isAtRest = std::exchange(_wantedSize, size) == size;
  if (!_picture || (isAtRest && size != glm::ivec2(_picture->Width(), _picture->Height()))) {
    SetPicture(std::make_shared<TargetTexture>(size.x, size.y));
  }
}

void ModelView::OnDisable() {
  SetPicture(nullptr);
  Graphic::OnDisable();
}

void ModelView::SetPicture(std::shared_ptr<TargetTexture> picture) {
  if (picture == _picture) {
    return;
  }
  _picture = std::move(picture);
  SetVerticesDirty();
  if (_stage) {
    _stage->SetTarget(_picture);
  }
}

void ModelView::FillMesh(MeshBuilder& mesh) {
  if (_picture) {
    const Rect& rect = Rectangle().GetRect();
    mesh.AddQuad(rect.Min(), rect.Max(), GetColor(), {0, 0}, {1, 1});
  }
}

}  // namespace engine
