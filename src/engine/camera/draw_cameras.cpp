// Lets every camera draw what the frame shows.
#include "engine/camera/camera.h"
#include "engine/camera/stage.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/render/renderer.h"
#include "engine/screen.h"

namespace engine {

namespace {

// Collects the frame's items once and hands the same list to the renderer for each enabled camera,
// from the lowest depth to the highest. A CameraView carries the camera's matrices, layers, stage
// and target, so the list itself needn't change between cameras. onRendered is called right after
// its camera's drawing. Without a renderer nothing is collected or drawn.
void DrawCameras() {
  Renderer* renderer = Renderer::Current();
  if (renderer == nullptr) {
    return;
  }
  static DrawList list;  // it keeps its memory
  list.Clear();
  Drawable::DrawAll(list);
  renderer->SetWindowSize(Screen::Width(), Screen::Height());
  renderer->BeginFrame(Color::Black());
  for (Camera* camera : Camera::All()) {
    CameraView view;
    view.view = camera->ViewMatrix();
    view.projection = camera->ProjectionMatrix();
    view.layers = camera->DrawnLayers();
    view.stage = Stage::Of(camera->Place());
    view.lighting = camera->lighting;
    view.viewport = camera->viewport;
    view.target = camera->target.get();
    if (camera->clear == Camera::Clear::Color) {
      view.clearColor = camera->background;
    }
    renderer->Draw(view, list);
    Guarded("camera", [camera] { camera->onRendered(); });
  }
}

const FrameTask drawing(Phase::Draw, &DrawCameras);

}  // namespace

}  // namespace engine
