// Load states that say one thing all the time.
#pragma once

#include "game/startup/base_load_state.h"
#include "util/localization/i18n.h"

template <LoadingSteps Step>
class PlainLoadState : public BaseLoadState {
 public:
  explicit PlainLoadState(const char* text) : _text(text) {}
  std::string Description() const override { return Utils::I18N(_text); }
  int StateNumber() const override { return static_cast<int>(Step); }

 private:
  const char* _text;
};
