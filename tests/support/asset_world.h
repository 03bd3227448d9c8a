// A device with a package, a writable folder and a content server, for everything that loads assets.
#pragma once

#include <map>
#include <set>
#include <string>
#include <thread>

#include "engine/assets/asset_path.h"
#include "engine/assets/background_work.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/asset_utils.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/game_facade.h"
#include "support/bundle_file.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"
#include "util/format/md5_utils.h"

/// Answers downloads from a map, in the next tick. Wishes for one file are joined, as in the service layer.
class ContentServer : public IDownLoader {
 public:
  void DownloadAsset(const std::string& url, const std::string& savePath, Callback callback, bool) override {
    if (!_waiting.contains(url)) {
      requests.push_back(url);
    }
    _waiting[url].savePath = savePath;
    _waiting[url].callbacks.push_back(std::move(callback));
  }

  void Answer() {
    for (const auto& [url, waiting] : std::exchange(_waiting, {})) {
      const auto file = files.find(url);
      const bool isThere = file != files.end() && engine::ReplaceFile(waiting.savePath, file->second);
      for (const Callback& callback : waiting.callbacks) {
        callback(isThere, nullptr);
      }
    }
  }

  /// Forgets what waits without an answer, as a restart does.
  void Drop() { _waiting.clear(); }

  std::map<std::string, std::string> files;
  std::vector<std::string> requests;

 private:
  struct Waiting {
    std::string savePath;
    std::vector<Callback> callbacks;
  };
  OrderedMap<std::string, Waiting> _waiting;
};

class AssetWorld {
 public:
  AssetWorld() : server(std::make_shared<ContentServer>()) {
    engine::Application::SetPersistentDataPath(device.path);
    engine::Application::SetPackagePath(package.path);
    engine::Preferences::Reload();
    AssetUtils::UseAssetManager();
  }

  ~AssetWorld() {
    AssetManager::Instance().ClearAll();
    AssetBundleSynchro::Instance().Release();
    AssetBundleSynchro::DestroyInstance();
    AssetManager::DestroyInstance();
    AssetLoaderManager::DestroyInstance();
    AssetManagerEvent::OnAfterClearEvent.Clear();
    AssetManagerEvent::OnBeforeClearEvent.Clear();
    GameFacade::Instance().Release();
    engine::UnloadScene();
  }

  void AddPackageFile(const std::string& path, std::string_view content) {
    package.Write("GameAssets/" + path, content);
  }
  void AddResource(const std::string& path, std::string_view content) {
    package.Write("Resources/" + path, content);
  }

  /// Puts a bundle into the package and into its tables; call Start afterwards.
  void AddBundle(const std::string& name, const std::map<std::string, std::string>& assets,
                 std::vector<std::string> dependences = {}) {
    const std::string bundle = Bundle(name, assets);
    AddPackageFile("AssetBundle/R/Android/" + name, bundle);
    _list.Set(name, Md5Utils::GetMd5(bundle));
    for (const auto& [file, content] : assets) {
      _assets.Set(engine::Lower(std::filesystem::path(file).stem().string()), name);
    }
    if (!dependences.empty()) {
      _dependences.Set(name, DataUtils::FromObject(dependences));
    }
  }

  /// The file of a bundle.
  std::string Bundle(const std::string& name, const std::map<std::string, std::string>& assets) {
    WriteBundle(device.path + "/bundle", name, assets);
    std::string content = device.Read("bundle");
    std::filesystem::remove(device.path + "/bundle");
    return content;
  }

  /// Starts the managers on a package that is as new as the server, and goes through the check.
  void Start(const std::string& remoteVersion = "1") {
    engine::Resources::SetFolder(package.path + "/Resources");
    AddPackageFile("AssetBundle/bundle_version.json", R"({"R": "1"})");
    AddPackageFile("AssetBundle/R/Android/bundle_list.json", _list.Write());
    AddPackageFile("AssetBundle/R/Android/bundle_assets_R.json", _assets.Write());
    AddPackageFile("AssetBundle/R/Android/bundle_dependences_R.json", _dependences.Write());
    Restart(remoteVersion);
  }

  /// The same with the package and the device as they are.
  void Restart(const std::string& remoteVersion = "1") {
    AssetManager::Instance().ClearAll();
    AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
    if (synchro.AllBundleType().empty()) {
      const auto types = std::make_shared<AssetBundleSynchroConfig>();
      types->AllBundleType = {"R"};
      synchro.Initialize(types);
    }
    synchro.Reset();
    const auto config = std::make_shared<AssetManagerConfig>();
    config->downLoader = server;
    AssetManager::Instance().Initialize(config);
    synchro.RemoteCDN = "http://cdn";
    synchro.SetRemoteVersion("R", remoteVersion);
    synchro.RequestCheckUpdate = true;
    Frames(12);
  }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      server->Answer();
      GameFacade::Instance().Tick(0.02f);
      engine::Step(0.02f);
      while (engine::BackgroundWork::IsUnderWay()) {  // empty frames would be over long before it
        std::this_thread::yield();
      }
    }
  }

  /// Loads share a frame's real time, so a slow machine needs more frames for them.
  template <class Condition>
  bool FramesUntil(Condition condition) {
    for (int i = 0; i < 500 && !condition(); ++i) {
      Frames(1);
    }
    return condition();
  }

  TemporaryFolder device;
  TemporaryFolder package;
  std::shared_ptr<ContentServer> server;
  LogCapture log;

 private:
  Json _list = Json::Object();
  Json _assets = Json::Object();
  Json _dependences = Json::Object();
};
