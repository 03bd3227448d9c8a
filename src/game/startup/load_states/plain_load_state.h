// PlainLoadState: a load state with its number, and the key of what the loading screen says meanwhile.
#pragma once

#include "game/startup/load_states/base_load_state.h"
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
