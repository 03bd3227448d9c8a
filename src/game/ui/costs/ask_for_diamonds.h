// Questions before diamonds are spent. Whoever has too few is led to the shop.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/delegate.h"

void AskForDiamonds(std::string_view titleKey, std::string content, int64_t price, Delegate<void()> onYes);

/// Ends a job now. The price falls with the time that is left, also while the player is asked.
void AskToFinishJob(int64_t jobId, Delegate<void()> onYes);
