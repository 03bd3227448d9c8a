// ImageImporter: lets the player choose a picture or take one, for the portrait.
#pragma once

#include <memory>
#include <string>

#include "base/delegate.h"
#include "engine/scene/component.h"

class ImageImporter;

class IPlatformImageImporter {
 public:
  virtual ~IPlatformImageImporter() = default;
  virtual void init(ImageImporter& imageImporter) = 0;
  /// `url` and `token` are for the device's own side.
  virtual void requestPickImage(int requestWidth, int requestHeight, const std::string& url,
                                const std::string& token) = 0;
  virtual void requestCaptureImage(int requestWidth, int requestHeight, const std::string& url,
                                   const std::string& token) = 0;
};

class ImageImporter : public engine::Component {
 public:
  /// Whether there is a picture, and the path of its file.
  Signal<bool, std::string> ImportCallback;

  /// The one importer, on an object that survives scene changes.
  static ImageImporter& Instance();

  void requestPickImage(int requestWidth, int requestHeight, const std::string& url,
                        const std::string& token);
  void requestCaptureImage(int requestWidth, int requestHeight, const std::string& url,
                           const std::string& token);
  void nofityImageImportedResult(bool result, const std::string& imagePath) {
    ImportCallback(result, imagePath);
  }

  void OnAwake() override;

 private:
  bool checkPlatformSupport();

  std::shared_ptr<IPlatformImageImporter> m_importer;
};

/// Asks the device's own dialog, which answers later with the message "OnImageImported" to this behaviour's
/// object.
class AndroidImageImporter : public engine::Component, public IPlatformImageImporter {
 public:
  void init(ImageImporter& imageImporter) override { m_imageImporter = &imageImporter; }
  void requestPickImage(int requestWidth, int requestHeight, const std::string& url,
                        const std::string& token) override;
  void requestCaptureImage(int requestWidth, int requestHeight, const std::string& url,
                           const std::string& token) override;

  /// The path of the chosen picture; empty when there is none.
  void OnImageImported(std::string imagePath);
  static void Describe(engine::ComponentDescription<AndroidImageImporter>& type);

 private:
  Ref<ImageImporter> m_imageImporter;
};
