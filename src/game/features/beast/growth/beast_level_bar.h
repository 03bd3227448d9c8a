// BeastLevelBar: the level that all beasts share, out of the highest one allowed, and the way to the next
// one.
#pragma once

#include "game/ui/kit.h"

class BeastLevelBar : public BaseComponent {
 public:
  using Self = BeastLevelBar;

  void UpdateBeastLevel(const class BeastAltarDatabaseCell& altar);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _beastLevel;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _progress;
};

/// "1,200/4,400", for the caption of a bar.
std::string ProgressText(int64_t part, int64_t whole);
