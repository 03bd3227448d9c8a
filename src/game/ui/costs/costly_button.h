// Which buttons take something from the player that he can't have back.
#pragma once

namespace engine {
class SceneObject;
}

/// A button with a price, also in real money, a red one, the green one of a part that ShowsNeeds, and what
/// confirms a question; with a mouse also SEND, the plus and minus of a count, and the place beside the news of
/// a purchase, which closes them. Who has clicked on while it came under his pointer doesn't mean it
/// (QuickTaps).
bool IsCostlyButton(const engine::SceneObject& control);
/// Its caption is, or ends with, a price in real money.
bool IsPaidWithMoney(const engine::SceneObject& control);
