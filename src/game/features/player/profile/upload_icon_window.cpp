// UploadCustomIconUIMediator: takes a picture from the gallery or the camera and sends it to the server.
#include <filesystem>

#include "engine/system/image_picker.h"
#include "framework/core/n_logger.h"
#include "game/base/io_constant.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/upload_custom_icon_helper.h"
#include "game/ui/kit.h"
#include "net/requests/upload_icon_parameter.h"
#include "util/platform/image_importer.h"

// A click goes through CanChoose to ImageImporter, which answers later through ImportCallback.
// OnImageImported then opens the confirm window, whose consent leads to Upload, and OnUploaded
// closes this window. It therefore has to stay open from the click until the server has answered.
class UploadCustomIconUIMediator : public Window<> {
 public:
  using Self = UploadCustomIconUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr int IconSize = UploadCustomIconHelper::IconSize;

  void OnOpen() override;
  static bool CanChoose();
  void OnButtonSelectImageClicked();
  void OnButtonTakeImageClicked();
  void OnImageImported(bool isSuccess, const std::string& path);
  void Upload(const std::string& icon);
  void OnUploaded(bool isSuccess);

  Ref<engine::Button> _buttonSelectImage;
  Ref<engine::Button> _buttonTakeImage;
};

REGISTER_WINDOW(UploadCustomIconUIMediator);

void UploadCustomIconUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_upload_portrait");
  window.Paragraph("avatar_upload_description");
  Pane sources = window.Grid(2);
  sources.IconButton(BIND(_buttonSelectImage), "sp_icon_gallery", &Self::OnButtonSelectImageClicked)
      .Caption("avatar_upload_from_gallery");
  sources.IconButton(BIND(_buttonTakeImage), "sp_icon_camera", &Self::OnButtonTakeImageClicked)
      .Caption("avatar_upload_from_camera");
}

void UploadCustomIconUIMediator::OnOpen() {
  // Both buttons share this one callback. Listening starts on opening, before a button can be
  // clicked, so that no answer of the importer is missed.
  Listen().On(ImageImporter::Instance().ImportCallback, &Self::OnImageImported);
}

void UploadCustomIconUIMediator::OnButtonSelectImageClicked() {
  NLogger::Log("OnButtonSelectImageClicked");
  if (CanChoose()) {
    // Nothing comes back from this call; the picture reaches OnImageImported later. Width and
    // height are both IconSize, so a square is asked for.
    ImageImporter::Instance().requestPickImage(IconSize, IconSize, IOConstant::SERVER_URL(),
                                               ServiceManager::Instance().Token);
  }
}

void UploadCustomIconUIMediator::OnButtonTakeImageClicked() {
  NLogger::Log("OnButtonTakeImageClicked");
  if (CanChoose()) {
    ImageImporter::Instance().requestCaptureImage(IconSize, IconSize, IOConstant::SERVER_URL(),
                                                  ServiceManager::Instance().Token);
  }
}

/// If not, the player reads why.
bool UploadCustomIconUIMediator::CanChoose() {
  // Tested first, so that a click while a picker is still up gets its own message and starts no
  // second pick.
  if (engine::IsImagePickerOpen()) {
    Toast("toast_avatar_dialog_open");
    return false;
  }
  const bool hasDialog = engine::HasImagePicker();
  if (!hasDialog) {
    Toast("toast_avatar_no_dialog");
  }
  return hasDialog;
}

void UploadCustomIconUIMediator::OnImageImported(bool isSuccess, const std::string& path) {
  // The error_code overload keeps exists from throwing: a path that can't be examined counts as
  // missing. In that case, or when the import failed, nothing opens and this window stays, so the
  // player can choose again.
  if (std::error_code error; isSuccess && std::filesystem::exists(path, error)) {
    // Upload gets the string that the confirm window hands to onConfirm, which needn't be this
    // path.
    Open<UploadCustomIconConfirmUIMediator>(
        {.path = path, .onConfirm = Weakly<const std::string&>(this, &Self::Upload)});
  }
}

void UploadCustomIconUIMediator::Upload(const std::string& icon) {
  SendRequest(UploadIconParameter(icon), Lockable::Screen())
      .Then(this, [this] { OnUploaded(true); })
      .Else(this, [this] { OnUploaded(false); });
}

// Closes the window after a failure as well, so another attempt begins with opening it again.
void UploadCustomIconUIMediator::OnUploaded(bool isSuccess) {
  if (isSuccess) {
    ShowMessage("avatar_upload_check_title", "avatar_upload_check_description");
  } else {
    Toast("toast_avatar_upload_fail");
  }
  CloseSelf();
}
