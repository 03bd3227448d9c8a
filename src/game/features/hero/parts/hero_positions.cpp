// Reads both positions from the hero's row.
#include "game/features/hero/parts/hero_positions.h"

#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"

// Fills two blocks of the same make, the council above the mine, from one hero's row. Describe
// binds a label, an icon with a name and a paragraph for each; OnFeed then writes all six fields
// at each feeding, so nothing of an earlier hero stays.
REGISTER_PART(HeroPositionsComponent);

void HeroPositionsComponent::Describe(WindowDescription<Self>& part) {
  Pane lines = part.Column().Light().Spacing(4);
  const auto describe = [&](const char* label, Binding icon, Binding name, Binding skill) {
    lines.Text(label).Small();
    Pane head = lines.Row().Spacing(6);
    head.Image(std::move(icon)).Size(30, 30);
    head.Text(std::move(name)).Bold();
    lines.Paragraph(std::move(skill)).Small();
  };
  describe("hero_position_council", BIND(_iconPositionParliament), BIND(_valuePositionParliament),
           BIND(_textSkillParliament));
  lines.Line();
  describe("hero_position_mine", BIND(_iconPositionMine), BIND(_valuePositionMine), BIND(_textSkillMine));
}

void HeroPositionsComponent::OnFeed(const HeroConfigCell& hero) {
  // Null when the row names no seat. The name and the sprite's name then become empty, while the
  // skill's text is set regardless, as it comes from the hero himself.
  const auto* seat = hero.ParliamentType2Cell();
  _valuePositionParliament->SetText(seat ? seat->LocName() : "");
  ShowOrHideSprite(_iconPositionParliament, seat ? seat->ImageChip : "");
  _textSkillParliament->SetText(hero.LocParliamentSkill());
  const auto* post = hero.MineType2Cell();
  _valuePositionMine->SetText(post ? post->LocName() : "");
  ShowOrHideSprite(_iconPositionMine, post ? post->Image : "");
  _textSkillMine->SetText(hero.LocMineSkill());
}
