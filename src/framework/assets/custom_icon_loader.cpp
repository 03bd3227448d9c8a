// Loading, keeping and sharing uploaded portraits.
#include "framework/assets/custom_icon_loader.h"

#include <cerrno>
#include <cstring>
#include <filesystem>

#include "engine/assets/asset_path.h"
#include "engine/log.h"
#include "engine/render/picture_file.h"
#include "engine/system/files.h"
#include "engine/time.h"
#include "engine/ui/image.h"
#include "engine/web/web_client.h"
#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "util/sprites/sprite_manager.h"
#include "util/sprites/sprite_reference.h"

namespace Brimwork {

namespace {

// Puts uploaded portraits on images, taking each picture from memory, the cache folder or the
// content server. RequestCustomIcon only shows a default and queues a request; Tick then serves
// what it can and hands the rest to BeginDownloads. Download writes the answer into the folder
// before it serves its own request, so that others waiting for the same icon find it there. Shown
// pictures are shared and counted in _allSprite, with one count for each entry of
// _allCompleteRequest, and Tick gives the count back once the image shows something else.
std::string CacheFolder() {
  return IOUtils::PersistentDataPath() + "/IconCache";
}

// Tells about the latest call only if the caller has set errno to 0 before it, since successful
// calls may leave an old value standing.
std::string LastSystemError() {
  return errno != 0 ? std::strerror(errno) : "unkonw error";
}

/// How often the sprite manager was asked to show something there.
int ChangesOf(const engine::Image& image) {
  const auto* reference = image.Get<SpriteReference>();
  return reference ? reference->changes : 0;
}

/// Another player has made it: clients send far smaller ones.
std::shared_ptr<engine::Texture> Decode(const std::string& bytes, const std::string& name) {
  constexpr uint32_t LargestSide = 1024;
  // The size is measured before decoding, so a small file that unfolds into a huge picture is
  // turned away before memory is spent on its pixels.
  const auto size = engine::MeasurePicture(bytes);
  if (!size || !size->IsWithin(LargestSide)) {
    return nullptr;
  }
  return engine::Texture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, name);
}

}  // namespace

// The name becomes part of a path, so anything but a plain file name gets the empty path, which
// IsIconCached reports as not cached and DoCache refuses to write.
std::string CustomIconCache::GetIconPath(const std::string& icon) {
  return engine::IsPlainFileName(icon) ? CacheFolder() + "/" + icon : "";
}

bool CustomIconCache::IsIconCached(const std::string& icon) {
  // With an error code, a missing file or an empty path yields false instead of an exception.
  std::error_code problem;
  return std::filesystem::is_regular_file(GetIconPath(icon), problem);
}

// Decodes only to check the bytes. The texture is dropped, and TryGet decodes once more from the
// file.
bool CustomIconCache::DoCache(const std::string& icon, const std::string& bytes) {
  if (!Decode(bytes, icon)) {
    return false;  // a page that says what went wrong, for instance
  }
  const std::string path = GetIconPath(icon);
  errno = 0;
  if (path.empty() || !engine::ReplaceFile(path, bytes)) {
    NLogger::Error("cache icon failed: {0}", LastSystemError());
    return false;
  }
  NLogger::Log("<color=yellow>icon cached {0}</color>", icon);
  return true;
}

std::shared_ptr<engine::Sprite> CustomIconCache::TryGet(const std::string& icon) {
  if (!IsIconCached(icon)) {
    return nullptr;
  }
  errno = 0;
  const std::optional<std::string> bytes = engine::ReadWholeFile(GetIconPath(icon));
  const auto texture = bytes ? Decode(*bytes, icon) : nullptr;
  if (!texture) {
    NLogger::Error("load cached icon failed: {0}", bytes ? icon + " is no picture" : LastSystemError());
    std::error_code problem;
    // A file that can't be used is removed, so the icon counts as not cached and the waiting
    // request goes on to a download.
    std::filesystem::remove(GetIconPath(icon), problem);
    return nullptr;
  }
  NLogger::Log("<color=yellow>load from cache, icon {0}</color>", icon);
  return std::make_shared<engine::Sprite>(texture);
}

void CustomIconCache::TryClearCache() {
  std::error_code problem;
  std::filesystem::create_directories(CacheFolder(), problem);
  // The paths are gathered first, because removing files while the folder is being walked leaves
  // it open which entries the iterator still visits.
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(CacheFolder(), problem)) {
    files.push_back(entry.path());
  }
  // All or nothing: 600 entries stay untouched, with 601 every file goes. This runs in Initialize,
  // before any request of this session is served.
  if (files.size() > static_cast<size_t>(MAX_CACHE_COUNT)) {
    for (const std::filesystem::path& file : files) {
      engine::Log(engine::LogKind::Message, "delete + " + file.string());
      std::filesystem::remove(file, problem);
    }
  }
}

// Goes by two different signs. Until the picture is shown, the image's change count has to be the
// one noted with the request: noted at 3, it is void at 4. Once _sprite is set, the image must
// still show that very sprite.
bool CustomIconLoader::CustomIconLoadRequest::IsRequestValid() const {
  return !RequestCanceled && _targetImage &&
         (_sprite ? _targetImage->GetSprite() == _sprite : ChangesOf(*_targetImage) == _changes);
}

void CustomIconLoader::RequestCustomIcon(engine::Image* targetImage, const std::string& localPath,
                                         const std::string& remoteIcon, bool logRequestInfo) {
  if (targetImage == nullptr) {
    if (logRequestInfo) {
      engine::Log(engine::LogKind::Message, "");
    }
    return;
  }
  // A picture on the device needs no default, as the next Tick can show it. Until then the image
  // keeps what it had.
  if (!CustomIconCache::IsIconCached(remoteIcon)) {
    SpriteManager::Instance().LoadSprite(localPath, targetImage, "sp_icon_missing");
  }
  if (logRequestInfo) {
    engine::Log(engine::LogKind::Message,
                Format("<color=yellow>{0},{1},{2},{3}</color>", targetImage->Object().Id(), localPath,
                       remoteIcon, engine::Time::FrameCount()));
  }
  // Only marks the requests. A queued one is dropped by the next Tick; a download goes on and
  // still fills the cache, but no longer touches the image.
  const auto cancel = [targetImage](const Request& request) {
    if (request->_targetImage == targetImage) {
      request->RequestCanceled = true;
    }
  };
  // Or a row that is used again would get the face of its previous player.
  std::ranges::for_each(_allLoadRequest, cancel);
  // Completed requests need no mark: they become invalid by themselves when the image gets another
  // sprite.
  std::ranges::for_each(_loading, cancel);
  if (engine::IsPlainFileName(remoteIcon)) {
    const auto request = std::make_shared<CustomIconLoadRequest>();
    request->_targetImage = targetImage;
    request->_remoteIcon = remoteIcon;
    // Read after LoadSprite above, because the default is itself a change, and an earlier count
    // would make the request invalid from the start.
    request->_changes = ChangesOf(*targetImage);
    _allLoadRequest.push_back(request);
  }
}

std::shared_ptr<engine::Sprite> CustomIconLoader::TryGetSprite(const std::string& url) const {
  const auto found = _allSprite.find(url);
  return found == _allSprite.end() ? nullptr : found->second.sprite;
}

void CustomIconLoader::AddSpriteRef(const std::string& url, const std::shared_ptr<engine::Sprite>& sprite) {
  // The first use creates the entry with a count of 0. Two images with one icon bring it to 2, and
  // the entry goes when both have been given back.
  SharedSprite& shared = _allSprite[url];
  shared.sprite = shared.sprite ? shared.sprite : sprite;
  ++shared.count;
  LogSpriteCount();
}

void CustomIconLoader::RemoveSpriteRef(const std::string& url) {
  const auto found = _allSprite.find(url);
  if (found != _allSprite.end() && --found->second.count < 1) {
    NLogger::Log("<color=yellow>CustomIcon:{0} Release for NoRef</color>", url);
    _allSprite.erase(found);
  }
  LogSpriteCount();
}

void CustomIconLoader::LogSpriteCount() const {
  NLogger::Log("<color=yellow>CustomIcon Total Count In Memory:{0}</color>", _allSprite.size());
}

void CustomIconLoader::Initialize(const std::shared_ptr<BrimObject>& config) {
  TimeUtils::UpdateRecord("CustomIconLoader Initialize");
  CustomIconCache::TryClearCache();
  // Without a config of the right type the default one stays, so _config is not null when
  // SetIconServerUrl or Download uses it.
  if (const auto given = std::dynamic_pointer_cast<CustomIconLoaderConfig>(config)) {
    _config = given;
  }
  GameFacade::Instance().AddTicker(this);
}

void CustomIconLoader::Reset() {
  TimeUtils::UpdateRecord("CustomIconLoader Reset");
}

void CustomIconLoader::Release() {
  TimeUtils::UpdateRecord("CustomIconLoader Release");
  GameFacade::Instance().RemoveTicker(this);
}

// The caller must have checked IsRequestValid, since the target image is used here without another
// look. False means that the picture has to be downloaded first.
bool CustomIconLoader::Serve(const Request& request) {
  std::shared_ptr<engine::Sprite> sprite = TryGetSprite(request->_remoteIcon);
  if (!sprite) {
    sprite = CustomIconCache::TryGet(request->_remoteIcon);
  }
  if (!sprite) {
    return false;
  }
  // A default that is still on its way comes too late.
  SpriteManager::Instance().UnLoadSprite(request->_targetImage);
  // From here on IsRequestValid compares sprites instead of change counts.
  request->_sprite = sprite;
  request->_targetImage->SetSprite(sprite);
  // Belongs together with the entry in _allCompleteRequest: Tick calls RemoveSpriteRef once for
  // each entry that it drops there.
  AddSpriteRef(request->_remoteIcon, sprite);
  _allCompleteRequest.push_back(request);
  return true;
}

bool CustomIconLoader::ServeOrSkip(const Request& request) {
  if (request->IsRequestValid()) {
    return Serve(request);
  }
  engine::Log(engine::LogKind::Message,
              Format("<color=yellow>LoadRequest {0} skiped </color>", request->_remoteIcon));
  return true;
}

void CustomIconLoader::Tick(float) {
  // Serving comes before the release below. If one image leaves a portrait in the frame in which
  // another asks for it, the count goes from 1 to 2 and back to 1, and the picture isn't read
  // again.
  std::erase_if(_allLoadRequest, [this](const Request& request) { return ServeOrSkip(request); });
  BeginDownloads();
  std::erase_if(_allCompleteRequest, [this](const Request& request) {
    if (request->IsRequestValid()) {
      return false;
    }
    RemoveSpriteRef(request->_remoteIcon);
    return true;
  });
}

void CustomIconLoader::BeginDownloads() {
  // A second request for an icon that is being downloaded stays in the queue. It is served from
  // the cache afterwards or, if the download failed, starts one of its own.
  const auto isNew = [this](const Request& request) {
    return std::ranges::find(_loading, request->_remoteIcon, &CustomIconLoadRequest::_remoteIcon) ==
           _loading.end();
  };
  // The limit and the test for duplicates count on Download having entered its request in _loading
  // by the time Start returns.
  while (_loading.size() < MAX_DOWNLOADS) {
    const auto next = std::ranges::find_if(_allLoadRequest, isNew);
    if (next == _allLoadRequest.end()) {
      return;
    }
    const Request request = *next;
    _allLoadRequest.erase(next);
    CoroutineManager::Start(Download(request));
  }
}

// The request is taken by value, so that the routine itself keeps it alive across frames after
// BeginDownloads has let go of its own pointer.
engine::Routine CustomIconLoader::Download(Request request) {
  struct Busy {  // also ends when the routine is stopped
    std::vector<Request>& loading;
    const Request& request;
    Busy(std::vector<Request>& all, const Request& one) : loading(all), request(one) { all.push_back(one); }
    ~Busy() { std::erase(loading, request); }
  } busy(_loading, request);
  const std::string& icon = request->_remoteIcon;
  const auto exchange = engine::WebClient::Instance().Send(
      {.url = Format("{0}/assets/icon/{1}", _config->CustomIconServerUrl, EscapeUrl(icon)),
       .timeoutSeconds = LONGEST_DOWNLOAD});
  double lastArrival = engine::Time::RealSinceStartup();
  for (int64_t received = 0;
       !exchange->IsDone() && engine::Time::RealSinceStartup() - lastArrival <= TIME_OUT_TIME;) {
    // Compares with the count of the previous frame and stores the new one. A slow transfer that
    // gains a few bytes every 20 seconds goes on until the overall limit of 300; one that gains
    // nothing for more than 30 ends here.
    if (exchange->Received() > std::exchange(received, exchange->Received())) {
      lastArrival = engine::Time::RealSinceStartup();
    }
    co_await engine::NextFrame();
  }
  const bool isAnswered =
      exchange->IsDone() && exchange->Response().status >= 200 && exchange->Response().status < 300;
  // The body is looked at only after a finished answer with a 2xx status. It is stored even if the
  // request was cancelled meanwhile, for the next image that wants it.
  if (!isAnswered || !CustomIconCache::DoCache(icon, exchange->Response().body)) {
    exchange->Cancel();
    NLogger::Log("<color=yellow>LoadRequest {0} download error </color>", icon);
    // The request is not queued again: the image keeps its default until someone calls
    // RequestCustomIcon anew.
    co_return;
  }
  NLogger::Log("<color=yellow>LoadRequest {0} download success </color>", icon);
  // Frames have passed, so the image may be gone or in other use. Serve reads the picture back
  // from the file just written, unless it is in memory already.
  if (request->IsRequestValid() && Serve(request)) {
    NLogger::Log("<color=yellow>LoadRequest {0} set to target</color>", icon);
  } else {
    NLogger::Log("<color=yellow>LoadRequest {0} skiped set to target</color>", icon);
  }
}

}  // namespace Brimwork
