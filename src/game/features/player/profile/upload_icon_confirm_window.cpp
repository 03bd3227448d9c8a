// UploadCustomIconConfirmUIMediator: shows a picture as others will see it, before it is sent.
#include "engine/assets/background_work.h"
#include "engine/render/sprite.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/upload_custom_icon_helper.h"
#include "game/ui/kit.h"

class UploadCustomIconConfirmUIMediator : public Window<UploadCustomIconConfirmParameter> {
 public:
  using Self = UploadCustomIconConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static UploadCustomIconConfirmParameter WithSamplePicture();
  void OnOpen(const UploadCustomIconConfirmParameter& given) override;
  engine::Routine ShowPicture(std::string path);
  void OnConfirmClicked();

  Ref<engine::Image> _image;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _confirmBtn;
};

REGISTER_WINDOW(UploadCustomIconConfirmUIMediator);

void UploadCustomIconConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_upload_portrait").Sample(&WithSamplePicture);
  Pane row = window.Row();
  row.Stage().On("sp_card").Size(190, 190).Image(BIND(_image));
  row.Paragraph("avatar_upload_preview_description");
  window.Foot().Button(BIND(_cancelBtn), "id_uppercase_cancel", &Self::CloseSelf);
  window.Foot().Button(BIND(_confirmBtn), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

UploadCustomIconConfirmParameter UploadCustomIconConfirmUIMediator::WithSamplePicture() {
  return {.path = engine::Application::PackagePath() + "/Resources/sp_screen_loading.png"};
}

void UploadCustomIconConfirmUIMediator::OnOpen(const UploadCustomIconConfirmParameter& given) {
  SetVisible(_image, false);
  StartRoutine(ShowPicture(given.path));
}

/// Photos are large: another thread reads them and makes them small.
engine::Routine UploadCustomIconConfirmUIMediator::ShowPicture(std::string path) {
  auto reading = engine::BackgroundWork::Start([path] { return UploadCustomIconHelper::ReadIcon(path); });
  co_await engine::Until(
      [&reading] { return reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
  const std::optional<std::string> icon = reading.get();
  if (const auto picture = icon ? UploadCustomIconHelper::Decode(*icon) : nullptr) {
    _image->SetSprite(std::make_shared<engine::Sprite>(picture));
    SetVisible(_image, true);
  } else {
    Toast("toast_avatar_upload_fail");
    CloseSelf();
  }
}

void UploadCustomIconConfirmUIMediator::OnConfirmClicked() {
  if (Given().onConfirm) {
    Given().onConfirm();
  }
  CloseSelf();
}
