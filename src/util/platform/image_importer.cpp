// Choosing a picture for the portrait.
#include "util/platform/image_importer.h"

#include "engine/scene/component_type.h"
#include "engine/system/image_picker.h"
#include "framework/core/n_logger.h"
#include "util/localization/localization.h"

// Passes requests for a picture to the engine's picker and brings the answer back to the game.
// ImageImporter is the entrance, and AndroidImageImporter, on the same object, talks to the
// picker. The answer comes later as a message to that object, is handed to ImageImporter and
// leaves through ImportCallback. Callers should therefore subscribe before they ask.
REGISTER_COMPONENT(ImageImporter);
REGISTER_COMPONENT(AndroidImageImporter);

namespace {

Ref<ImageImporter> ms_instance;

// The picker gets no pointer, only the names of an object and a message. The function name must
// match the one registered in AndroidImageImporter::Describe, or the answer finds no receiver.
// Texts are looked up for each request.
void Open(const engine::Component& receiver, engine::ImagePickerRequest::Type type, int width, int height,
          const std::string& url, const std::string& token) {
  const Localization& texts = Localization::Instance();
  engine::OpenImagePicker(
      {.type = type,
       .width = width,
       .height = height,
       .gameobject = receiver.Object().Name(),
       .function = "OnImageImported",
       .url = url,
       .token = token,
       .language_permission_desc = texts.Get("account_permissions_camera_confirm"),
       .language_permission_failed = texts.Get("account_permissions_camera_previous_deny_confirm"),
       .language_confirm = texts.Get("id_uppercase_confirm")});
}

}  // namespace

// Creates the object on the first call, and again should the reference be empty.
ImageImporter& ImageImporter::Instance() {
  if (!ms_instance) {
    engine::SceneObject& object = engine::SceneObject::Create("ImageImporter_Instance");
    object.KeepAcrossScenes();
    ms_instance = &object.Add<ImageImporter>();
  }
  return *ms_instance;
}

void ImageImporter::OnAwake() {
  auto& importer = Object().Add<AndroidImageImporter>();
  // The back reference is needed before any answer comes, since OnImageImported drops answers
  // without it.
  importer.init(*this);
  m_importer = Shared(&importer);
}

void ImageImporter::requestPickImage(int requestWidth, int requestHeight, const std::string& url,
                                     const std::string& token) {
  if (checkPlatformSupport()) {
    m_importer->requestPickImage(requestWidth, requestHeight, url, token);
  }
}

void ImageImporter::requestCaptureImage(int requestWidth, int requestHeight, const std::string& url,
                                        const std::string& token) {
  if (checkPlatformSupport()) {
    m_importer->requestCaptureImage(requestWidth, requestHeight, url, token);
  }
}

// Without an importer, the failure is reported through ImportCallback at once, before the request
// returns.
bool ImageImporter::checkPlatformSupport() {
  if (m_importer) {
    return true;
  }
  NLogger::Log("curretn platform do not support this feature");
  ImportCallback(false, "");
  return false;
}

void AndroidImageImporter::Describe(engine::ComponentDescription<AndroidImageImporter>& type) {
  type.Message("OnImageImported", &AndroidImageImporter::OnImageImported);
}

void AndroidImageImporter::requestPickImage(int requestWidth, int requestHeight, const std::string& url,
                                            const std::string& token) {
  Open(*this, engine::ImagePickerRequest::Type::Pick, requestWidth, requestHeight, url, token);
}

void AndroidImageImporter::requestCaptureImage(int requestWidth, int requestHeight, const std::string& url,
                                               const std::string& token) {
  Open(*this, engine::ImagePickerRequest::Type::Capture, requestWidth, requestHeight, url, token);
}

// An empty path becomes a result of false, so listeners hear of a request that brought no picture.
void AndroidImageImporter::OnImageImported(std::string imagePath) {
  if (m_imageImporter) {
    m_imageImporter->nofityImageImportedResult(!imagePath.empty(), imagePath);
  }
}
