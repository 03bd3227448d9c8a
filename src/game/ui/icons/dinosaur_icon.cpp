// The parts of the beast icon.
#include "game/ui/icons/dinosaur_icon.h"

#include <algorithm>

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/ui/sprite_helper.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(DinosaurIcon);

void DinosaurIcon::Describe(WindowDescription<Self>& part) {
  part.Size(120, 120);
  part.Bind(FIELD(dinoAvatar), "p_beast_avatar");
  part.Bind(FIELD(dinoGreenFrame), "p_beast_green_frame");
  part.Bind(FIELD(lvText), "p_text_beast_level");
  part.Bind(FIELD(startContainer), "p_stars");
}

void DinosaurIcon::SetLevel(int level) {
  lvText->SetText("Lv. " + std::to_string(level));
}

void DinosaurIcon::SetUseGreenFrame(bool isGreen) {
  BrimUtils::SetVisible(dinoGreenFrame, isGreen);
}

void DinosaurIcon::SetDinosaurIcon(const std::string& icon) {
  ShowSprite(dinoAvatar, icon);
}

// With max 3, open 2 and five places, the first three stars are active, two of them lit and one
// dark, and the last two are switched off.
void DinosaurIcon::SetStarInfo(int max, int open) {
  const auto& stars = startContainer->Place().Children();
  const int slots = static_cast<int>(stars.size());
  // `slots >= max` doesn't change during the loop. If the template has too few places, no star is
  // switched on or off here.
  for (int i = 0; slots >= max && i < slots; ++i) {
    stars[i]->SetActive(i < max);
  }
  // Bounded by both numbers, so that a `max` of 6 with five places paints five and doesn't read
  // past the children.
  for (int i = 0; i < std::min(max, slots); ++i) {
    ShowSprite(stars[i]->Get<engine::Image>(), i < open ? "sp_dino_star_on" : "sp_dino_star_off");
  }
}
