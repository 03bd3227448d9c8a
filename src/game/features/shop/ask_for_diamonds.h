// Asks before diamonds are spent. A player who has too few is led to the shop instead.
#pragma once

#include "game/features/city/window_parameters.h"
#include "util/localization/i18n.h"

inline void AskForDiamonds(std::string_view titleKey, std::string content, int64_t price,
                           Delegate<void()> onYes) {
  DiamondConsumeParameter question;
  question.title = Utils::I18N(titleKey);
  question.content = std::move(content);
  question.price = price;
  question.callback = std::move(onYes);
  Open<DiamondConsumeUIMediator>(std::move(question));
}
