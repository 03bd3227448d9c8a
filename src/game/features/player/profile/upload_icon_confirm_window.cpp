// UploadCustomIconConfirmUIMediator: shows a picture as others will see it, before it is sent.
#include <filesystem>

#include "engine/render/sprite.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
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
  void OnConfirmClicked();

  Ref<engine::Image> _image;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _confirmBtn;
};

REGISTER_WINDOW(UploadCustomIconConfirmUIMediator);

void UploadCustomIconConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_upload_portrait").Sample(&WithSamplePicture);
  Pane row = window.Row();
  row.Stage().Size(190, 190).Image(BIND(_image));
  row.Paragraph("avatar_upload_preview_description");
  window.Foot().Button(BIND(_cancelBtn), "id_uppercase_cancel", &Self::CloseSelf);
  window.Foot().Button(BIND(_confirmBtn), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

UploadCustomIconConfirmParameter UploadCustomIconConfirmUIMediator::WithSamplePicture() {
  const std::string path = engine::Application::PersistentDataPath() + "/sample_portrait.png";
  if (!std::filesystem::exists(path)) {
    const std::vector<uint8_t> png = engine::Texture::Missing()->EncodePng();
    engine::ReplaceFile(path, std::string(png.begin(), png.end()));
  }
  return {.path = path};
}

void UploadCustomIconConfirmUIMediator::OnOpen(const UploadCustomIconConfirmParameter& given) {
  const auto icon = UploadCustomIconHelper::ReadIcon(given.path);
  if (const auto picture = icon ? UploadCustomIconHelper::Decode(*icon) : nullptr) {
    _image->SetSprite(std::make_shared<engine::Sprite>(picture));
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
