// Asks a player who has something to lose to bind the account to a social one.
#pragma once

namespace Utils {

/// Does nothing for a bound account, while the guide is open already, or during the tutorial.
void ShowAccountBindingGuide();

}  // namespace Utils
