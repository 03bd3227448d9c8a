// CustomIconLoader: shows the portraits that players have uploaded. An image gets a default portrait at once,
// then the picture: from memory, from a folder on the device, or from the content server, each one once.
//
//   CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), row->portraitImage, row->icon);
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/scene/routine.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace engine {
class Image;
}

namespace Brimwork {

class CustomIconLoaderConfig : public BrimObject {
 public:
  std::string CustomIconServerUrl;
};

/// The pictures on the device, each in a file with the icon's name.
class CustomIconCache {
 public:
  static constexpr int MAX_CACHE_COUNT = 600;

  /// Empty for a name that is no plain file name.
  static std::string GetIconPath(const std::string& icon);
  static bool IsIconCached(const std::string& icon);
  /// Keeps downloaded bytes. False when they are no picture or can't be written.
  static bool DoCache(const std::string& icon, const std::string& bytes);
  static std::shared_ptr<engine::Sprite> TryGet(const std::string& icon);
  /// Empties the folder once it holds too much.
  static void TryClearCache();
};

class CustomIconLoader : public Singleton<CustomIconLoader>, public IManager, public ITicker {
 public:
  /// `localPath` names the sprite of the default portrait. Whatever the same image is to show later replaces
  /// this one.
  void RequestCustomIcon(engine::Image* targetImage, const std::string& localPath,
                         const std::string& remoteIcon, bool logRequestInfo = false);
  /// The picture, if some image shows it now.
  std::shared_ptr<engine::Sprite> TryGetSprite(const std::string& url) const;
  void SetIconServerUrl(const std::string& url) { _config->CustomIconServerUrl = url; }

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;
  void Tick(float delta) override;

 private:
  /// One portrait for one image.
  struct CustomIconLoadRequest {
    Ref<engine::Image> _targetImage;
    std::string _remoteIcon;
    std::shared_ptr<engine::Sprite> _sprite;  // once it is shown
    int _changes = 0;                         // of the image's sprite, before it was asked for
    bool RequestCanceled = false;

    /// False once the image is gone, shows something else or was asked to.
    bool IsRequestValid() const;
  };
  using Request = std::shared_ptr<CustomIconLoadRequest>;

  struct SharedSprite {
    std::shared_ptr<engine::Sprite> sprite;
    int count = 0;
  };

  static constexpr double TIME_OUT_TIME = 30;   // seconds in which nothing arrives
  static constexpr int LONGEST_DOWNLOAD = 300;  // seconds in all
  static constexpr size_t MAX_DOWNLOADS = 4;    // a slow one doesn't hold up all others

  /// Shows the picture if it is in memory or on the device.
  bool Serve(const Request& request);
  /// True when the request has left the queue.
  bool ServeOrSkip(const Request& request);
  void BeginDownloads();
  void LogSpriteCount() const;
  engine::Routine Download(Request request);
  void AddSpriteRef(const std::string& url, const std::shared_ptr<engine::Sprite>& sprite);
  void RemoveSpriteRef(const std::string& url);

  std::shared_ptr<CustomIconLoaderConfig> _config = std::make_shared<CustomIconLoaderConfig>();
  std::deque<Request> _allLoadRequest;
  std::vector<Request> _allCompleteRequest;
  std::unordered_map<std::string, SharedSprite> _allSprite;
  std::vector<Request> _loading;  // those whose pictures are being downloaded
};

}  // namespace Brimwork
