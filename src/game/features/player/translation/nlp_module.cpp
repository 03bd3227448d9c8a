/*
 * Hands each translation to the shared NLPUtils, with the player's numeric id turned into text,
 * and keeps no state of its own.
 */
#include "game/features/player/translation/nlp_module.h"

#include "game/base/module_catalogue.h"

REGISTER_MODULE(NLPModule);

void NLPModule::TranslateAsyc(int64_t uid, const std::string& sourceMsg, const std::string& targetLanguage,
                              const std::string& sourceLanguage, OnResult onResult) {
  NLPTrans::NLPUtils::Instance().TranslateAsyc(sourceMsg, targetLanguage, sourceLanguage, std::to_string(uid),
                                               std::move(onResult));
}
