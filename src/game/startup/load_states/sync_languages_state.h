// Makes sure that the player's language has its two files of texts in the versions that the manifest names.
#pragma once

#include "game/startup/load_states/plain_load_state.h"

class SyncLanguagesState : public PlainLoadState<LoadingSteps::SyncLanguagesState> {
 public:
  // From the manifest.
  static inline std::string RemoteUrlPrefix;
  static inline std::string RemoteLoadingLanguageVersion;
  static inline std::string RemoteIngameLanguageVersion;

  SyncLanguagesState() : PlainLoadState("loading_language_update") {}
  void Enter() override;
  void Tick(float delta) override;
  void Exit() override;

 private:
  struct LanguageFile;

  void Check(const LanguageFile& file);
  void OnDownloaded(const LanguageFile& file, bool success);
  void Done(const LanguageFile& file);

  bool _loadingLanguageCheckOk = false;
  bool _languageCheckOk = false;
};
