// Asks the game server for the manifest, which says where everything else is and in which version.
#pragma once

#include "framework/service/service_response.h"
#include "game/startup/load_states/plain_load_state.h"

class InitManifestState : public PlainLoadState<LoadingSteps::InitManifestState> {
 public:
  InitManifestState() : PlainLoadState("loading_version_info") {}
  void Enter() override;
  void Exit() override;

 private:
  static constexpr int MaxRedirects = 5;

  void SetDefaultLoggerParam();
  void CallManifest();
  void OnCallManifestCallback(bool result, const BaseServiceResponse& response);
  /// False, and nothing is stored, when something is missing without which the game can't go on.
  bool Apply(const Json& manifest);
  void ApplyServers(const Json& manifest);
  void ApplyVersions(const Json& manifest);
  bool ApplyRealTimeService(const Json& lyr);
  void ApplyDownloads(const Json& manifest);
  void InitSDK(const Json& settings, bool isDefault);
  void Fail();

  int _redirects = 0;
};
