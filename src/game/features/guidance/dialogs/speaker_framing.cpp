// SpeakerFraming: gives all speakers' heads the same size and place, whatever they hold over them. It belongs
// on the ModelView that shows the speaker.
#include "engine/camera/camera.h"
#include "engine/model/preview_stage.h"
#include "engine/scene/component_type.h"
#include "game/ui/preview/model_preview.h"
#include "util/ui/brim_gui_utils.h"

class SpeakerFraming : public engine::Component {
 public:
  float body = 480;  // from the feet to the head
  float top = 110;   // from the upper edge to the head

  void OnLateFrame() override {
    const auto* preview = Object().GetInChildren<ModelPreview>();
    engine::Transform* model = preview ? preview->GetRoot() : nullptr;
    auto* stage = preview ? preview->Get<engine::PreviewStage>() : nullptr;
    if (stage != nullptr) {
      stage->OnLateFrame();  // aims its camera at a new model, which is drawn in this frame
    }
    const engine::Transform* eye = preview ? preview->Place().Find("PreviewCamera") : nullptr;
    const auto* camera = eye ? eye->Get<engine::Camera>() : nullptr;
    const engine::SceneObject* head =
        model ? BrimGUIUtils::FindChild(&model->Object(), "point_head") : nullptr;
    if (camera == nullptr || head == nullptr || _framed == model) {
      return;
    }
    const float feet = camera->WorldToViewport(model->Position()).y;
    const float height = camera->WorldToViewport(head->Place().Position()).y;
    if (!(height > feet)) {
      return;
    }
    auto& view = *Get<engine::RectTransform>();
    const engine::Vector2 size = view.GetRect().Size();
    const float scale = body / ((height - feet) * size.y);
    view.SetSize(size * scale);
    view.SetAnchoredPosition({view.AnchoredPosition().x, (1 - height) * size.y * scale - top});
    _framed = model;
  }

  static void Describe(engine::ComponentDescription<SpeakerFraming>& type) {
    type.Field("body", &SpeakerFraming::body);
    type.Field("top", &SpeakerFraming::top);
  }

 private:
  Ref<engine::Transform> _framed;
};

REGISTER_COMPONENT(SpeakerFraming);
