// HeroPositionsComponent: a hero's seat in the council and his post in the mine, with the skills that he has
// there.
#pragma once

#include "game/ui/kit.h"

class HeroConfigCell;

class HeroPositionsComponent : public Part<HeroConfigCell> {
 public:
  using Self = HeroPositionsComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const HeroConfigCell& hero) override;

  Ref<engine::Image> _iconPositionParliament;
  Ref<engine::Text> _valuePositionParliament;
  Ref<engine::Text> _textSkillParliament;
  Ref<engine::Image> _iconPositionMine;
  Ref<engine::Text> _valuePositionMine;
  Ref<engine::Text> _textSkillMine;
};
