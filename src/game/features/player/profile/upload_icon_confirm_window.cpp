// UploadCustomIconConfirmUIMediator: shows a picture as others will see it, before it is sent.
#include "engine/assets/background_work.h"
#include "engine/render/sprite.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/upload_custom_icon_helper.h"
#include "game/ui/kit.h"

// Previews a chosen picture as a portrait and hands the result over on confirmation. OnOpen resets
// the window and starts ShowPicture, which has a background thread make the portrait and waits for
// it without blocking. Success stores the bytes in _icon, shows them and enables the confirm
// button, while failure shows a toast and closes. OnConfirmClicked relies on that order, as it
// passes on _icon unchecked.
class UploadCustomIconConfirmUIMediator : public Window<UploadCustomIconConfirmParameter> {
 public:
  using Self = UploadCustomIconConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static UploadCustomIconConfirmParameter WithSamplePicture();
  void OnOpen(const UploadCustomIconConfirmParameter& given) override;
  // Takes the path by value: the routine outlives the call that starts it, and a reference could
  // dangle by then.
  engine::Routine ShowPicture(std::string path);
  static std::shared_ptr<engine::Texture> PictureIn(const std::string& icon);
  void OnConfirmClicked();

  std::string _icon;  // the portrait's file, once it is made
  Ref<engine::Image> _image;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _confirmBtn;
};

REGISTER_WINDOW(UploadCustomIconConfirmUIMediator);

void UploadCustomIconConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_upload_portrait").Sample(&WithSamplePicture);
  Pane row = window.Row();
  row.Stage().Size(190, 190).Image(BIND(_image)).Grow();
  row.Paragraph("avatar_upload_preview_description");
  window.Foot().Button(BIND(_cancelBtn), "id_uppercase_cancel", &Self::CloseSelf);
  window.Foot().Button(BIND(_confirmBtn), "id_uppercase_confirm", &Self::OnConfirmClicked);
}

UploadCustomIconConfirmParameter UploadCustomIconConfirmUIMediator::WithSamplePicture() {
  return {.path = engine::Application::PackagePath() + "/Resources/sp_screen_loading.png"};
}

void UploadCustomIconConfirmUIMediator::OnOpen(const UploadCustomIconConfirmParameter& given) {
  // Clears what an earlier opening left, so that neither an old picture nor an old portrait can be
  // confirmed.
  _icon.clear();
  SetVisible(_image, false);
  BrimGUIUtils::ButtonEnable(*_confirmBtn, false);
  StartRoutine(ShowPicture(given.path));
}

/// Photos are large: another thread reads them and makes them small.
engine::Routine UploadCustomIconConfirmUIMediator::ShowPicture(std::string path) {
  // The path is copied into the task, so the other thread shares nothing with the window.
  auto reading = engine::BackgroundWork::Start([path] { return UploadCustomIconHelper::ReadIcon(path); });
  // Asks with a wait of zero seconds, so each check returns at once and the game keeps running.
  co_await engine::Until(
      [&reading] { return reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
  // A picture that couldn't be read becomes an empty string, for which PictureIn gives null.
  _icon = reading.get().value_or("");
  // Decodes the finished portrait and not the original file, so the preview has the same scaling
  // and compression as what is sent.
  if (const auto picture = PictureIn(_icon)) {
    _image->SetSprite(std::make_shared<engine::Sprite>(picture));
    SetVisible(_image, true);
    BrimGUIUtils::ButtonEnable(*_confirmBtn, true);
  } else {
    Toast("toast_avatar_upload_fail");
    CloseSelf();
  }
}

std::shared_ptr<engine::Texture> UploadCustomIconConfirmUIMediator::PictureIn(const std::string& icon) {
  const auto* bytes = reinterpret_cast<const uint8_t*>(icon.data());
  return icon.empty() ? nullptr : engine::Texture::Decode({bytes, icon.size()}, "portrait");
}

void UploadCustomIconConfirmUIMediator::OnConfirmClicked() {
  // The handler is optional. It receives the bytes of the portrait, not a path.
  if (Given().onConfirm) {
    Given().onConfirm(_icon);
  }
  CloseSelf();
}
