// Makes sure that the player's language has its two files of texts in the versions that the manifest names.
#pragma once

#include "game/startup/load_text.h"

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
  /// The texts of the loading screen, or those of the game.
  void Check(bool isLoadingLanguage);
  void Done(bool isLoadingLanguage);

  bool _loadingLanguageCheckOk = false;
  bool _languageCheckOk = false;
};
