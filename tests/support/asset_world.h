// A device with a package, a writable folder and a content server, for everything that loads assets.
#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/assets/asset_path.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "framework/assets/asset_manager.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/game_facade.h"
#include "support/bundle_file.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"
#include "util/format/md5_utils.h"

/// Answers downloads from a map, in the next tick, as the service layer does.
class ContentServer : public IDownLoader {
 public:
  void DownloadAsset(const std::string& url, const std::string& savePath, Callback callback, bool) override {
    requests.push_back(url);
    _waiting.push_back({url, savePath, std::move(callback)});
  }

  void Answer() {
    for (const Waiting& waiting : std::exchange(_waiting, {})) {
      const auto file = files.find(waiting.url);
      if (file != files.end()) {
        std::filesystem::create_directories(std::filesystem::path(waiting.savePath).parent_path());
        std::ofstream(waiting.savePath, std::ios::binary) << file->second;
      }
      waiting.callback(file != files.end(), nullptr);
    }
  }

  std::map<std::string, std::string> files;
  std::vector<std::string> requests;

 private:
  struct Waiting {
    std::string url;
    std::string savePath;
    Callback callback;
  };
  std::vector<Waiting> _waiting;
};

class AssetWorld {
 public:
  AssetWorld() : server(std::make_shared<ContentServer>()) {
    engine::Application::SetPersistentDataPath(device.path);
    engine::Application::SetPackagePath(package.path);
    engine::Preferences::Reload();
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
  void AddResource(const std::string& path, std::string_view content) { package.Write("Resources/" + path, content); }

  /// Puts a bundle into the package and into its tables; call Start afterwards.
  void AddBundle(const std::string& name, const std::map<std::string, std::string>& assets,
                 std::vector<std::string> dependences = {}) {
    AddPackageFile("AssetBundle/R/Android/" + name, Bundle(name, assets));
    _list.Set(name, Md5Utils::GetMd5(Bundle(name, assets)));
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
    const auto types = std::make_shared<AssetBundleSynchroConfig>();
    types->AllBundleType = {"R"};
    AssetBundleSynchro::Instance().Initialize(types);
    const auto config = std::make_shared<AssetManagerConfig>();
    config->downLoader = server;
    AssetManager::Instance().Initialize(config);
    AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
    synchro.RemoteCDN = "http://cdn";
    synchro.SetRemoteVersion("R", remoteVersion);
    synchro.RequestCheckUpdate = true;
    Frames(8);
  }

  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      server->Answer();
      GameFacade::Instance().Tick(0.02f);
      engine::Step(0.02f);
    }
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
