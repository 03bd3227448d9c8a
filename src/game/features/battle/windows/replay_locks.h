// In the expedition's replays, hurrying and skipping are for those who have come far enough or are VIPs.
#pragma once

namespace ReplayLocks {

// With `displayToast`, a refusal says what it takes.
bool CheckSpeedupCanUse(bool displayToast);
bool CheckSkipCanUse(bool displayToast);

}  // namespace ReplayLocks
