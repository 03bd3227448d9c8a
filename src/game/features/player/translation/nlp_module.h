// NLPModule: translates what other players write.
#pragma once

#include <cstdint>
#include <string>

#include "framework/core/module_manager.h"
#include "game/features/player/translation/nlp_utils.h"

class NLPModule : public BaseModule {
 public:
  using OnResult = NLPTrans::NLPUtils::OnResult;

  /// Calls back once, on the main thread. An empty source language leaves it to the service.
  void TranslateAsyc(int64_t uid, const std::string& sourceMsg, const std::string& targetLanguage,
                     const std::string& sourceLanguage, OnResult onResult);

  void OnRegister() override {}
  void OnRemove() override {}
};
