// The first phase of bundle synchronisation: the lists of every bundle type are fetched and read.
#pragma once

#include <optional>
#include <string>
#include <unordered_map>

#include "engine/scene/routine.h"
#include "framework/assets/sync/synchro_states.h"

namespace Brimwork::BundleSync {

class UpdateVersionListState : public BaseBundleSynchroState {
 public:
  using BaseBundleSynchroState::BaseBundleSynchroState;

  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  using BundleMd5s = AssetBundleSynchro::BundleMd5s;

  /// Where one type's lists are.
  struct Lists {
    std::string packagePath;
    std::string remotePath;  // the package's when that is as new as the server
    std::string remoteUrl;
  };

  /// A type whose check fails stays among the running ones: only a restart gets on from there.
  engine::Routine CheckType(std::string type);
  void Fail(const std::string& type);
  /// Nothing when the type has no version.
  std::optional<Lists> FindLists(const std::string& type) const;
  std::string ReadPackageList(const std::string& type, const Lists& lists) const;
  void TakeLists(const std::string& type, const BundleMd5s& remote, const BundleMd5s& package);

  Json _packageVersions;
  std::unordered_map<std::string, engine::RoutineId> _allCoroutine;
};

}  // namespace Brimwork::BundleSync
