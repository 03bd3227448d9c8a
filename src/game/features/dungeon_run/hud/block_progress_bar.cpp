// Fills blocks from the left.
#include "game/features/dungeon_run/hud/block_progress_bar.h"

// Draws a value as a row of dots, rebuilt from nothing on each SetValue, with the filled ones
// first.
REGISTER_PART(BlockProgressBarSlot);
REGISTER_PART(BlockProgressBar);

void BlockProgressBarSlot::Describe(WindowDescription<Self>& part) {
  Pane dot = part.Size(18, 18).Stack().Grow();
  dot.Cover({}, "sp_dungeon_dot");
  dot.Cover(BIND(_slotFill, "p_progress_slot_fill"), "sp_dungeon_dot_on");
}

void BlockProgressBar::Describe(WindowDescription<Self>& part) {
  part.Repeat<BlockProgressBarSlot>(BIND(_blocks, "p_progress_slot")).Sideways().Spacing(4);
}

void BlockProgressBar::SetValue(int32_t current, int32_t max) {
  Bind();
  _blocks->Clear();
  // For 3 of 5, blocks 0 to 2 are filled. A max of 0 still gives one block, and a current above
  // max fills them all.
  for (int32_t block = 0; block < std::max(max, 1); ++block) {
    _blocks->Add<BlockProgressBarSlot>().SetFilled(block < current);
  }
}
