// Opens the window that asks.
#include "game/ui/costs/ask_for_diamonds.h"

#include "game/features/city/window_parameters.h"
#include "util/localization/i18n.h"

// Both questions open the same DiamondConsumeUIMediator with onYes as its callback; they differ in
// whether the amount comes as a fixed price or by way of a job.
void AskForDiamonds(std::string_view titleKey, std::string content, int64_t price, Delegate<void()> onYes) {
  Open<DiamondConsumeUIMediator>({.title = Utils::I18N(titleKey),
                                  .content = std::move(content),
                                  .price = price,
                                  .callback = std::move(onYes)});
}

// Only jobId is passed and .price keeps its default, because a price taken here would go stale
// while the player thinks.
void AskToFinishJob(int64_t jobId, Delegate<void()> onYes) {
  Open<DiamondConsumeUIMediator>({.title = Utils::I18N("id_uppercase_confirm"),
                                  .content = Utils::I18N("confirm_gold_spend_cooldown_instant_description"),
                                  .jobId = jobId,
                                  .callback = std::move(onYes)});
}
