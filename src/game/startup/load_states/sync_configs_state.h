// Brings the configuration tables on the device to the version that the manifest names.
//
// The package carries one set. Files that differ on the server are downloaded into the writable folder, where
// tables are looked for first; a list there says which files those are.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "game/startup/load_states/plain_load_state.h"

/// Downloads one configuration file and tells when it is there and is what the list says.
class ConfigLoader : public BrimObject {
 public:
  ConfigLoader(std::string fileName, std::string md5, Delegate<void(const std::string& fileName)> onLoaded);
  void Load(const std::string& remoteConfigPath);
  /// Where the file waits until all have arrived.
  static std::string TemporaryPath(const std::string& fileName);

 private:
  std::string _fileName;
  std::string _md5;
  Delegate<void(const std::string&)> _onLoaded;
};

class SyncConfigsState : public PlainLoadState<LoadingSteps::SyncConfigsState> {
 public:
  /// Base address of the content server; from the manifest.
  static inline std::string RemoteConfigUrl;

  SyncConfigsState() : PlainLoadState("loading_config_data") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;
  float Progress() const override;
  std::string Description() const override;

 private:
  using Versions = OrderedMap<std::string, std::string>;  // file name -> MD5

  std::string RemoteConfigPath() const;
  void ReadLocalVersions();
  void DownloadVersionList();
  void OnVersionList();
  void Compare();
  /// Moves the files to the tables and notes those that have got there. False when one has not.
  bool TakeDownloads();

  Versions _localVersionDict;     // of the copies that the client has
  Versions _remoteVersionDict;    // on the server
  Versions _externalVersionDict;  // of what was downloaded, now and earlier
  std::optional<std::vector<std::string>> _willDownloadList;
  std::vector<std::string> _downloadedList;
};
