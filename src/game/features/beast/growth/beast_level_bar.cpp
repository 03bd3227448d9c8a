// Shows the experience within the present level.
#include "game/features/beast/growth/beast_level_bar.h"

#include "game/base/module_refer.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"

// Writes the shared beast level and fills a bar with the experience gained since that level began.
// The altar's experience and the table's Exp are running totals, so the start of the present level
// is taken off both ends.
REGISTER_PART(BeastLevelBar);

std::string ProgressText(int64_t part, int64_t whole) {
  return AmountFormat::Whole(part) + "/" + AmountFormat::Whole(whole);
}

void BeastLevelBar::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  Pane disc = row.Stack().Size(52, 52);  // a bone is as pale as the paper
  disc.Cover({}, "sp_round").Tinted({0.42f, 0.27f, 0.16f, 1});
  disc.Image("sp_icon_resource_beast_exp").Size(40, 40).At(Edge::Middle, {0, 0});
  row.Heading(BIND(_beastLevel, "p_text_beast_level")).Size(230, 0);
  row.Bar(BIND(_slider)).Caption(BIND(_progress, "p_text_beast_exp"));
}

void BeastLevelBar::UpdateBeastLevel(const BeastAltarDatabaseCell& altar) {
  _beastLevel->SetText(Utils::I18N("id_beast_level") + ": " + std::to_string(altar.beast_level) + "/" +
                       std::to_string(ModuleRefer::BeastModule().GetBeastMaxLevel()));
  const auto* level = ConfigRefer::BeastLevelConfig().GetByLevel(altar.beast_level);
  const auto* next = ConfigRefer::BeastLevelConfig().GetByLevel(altar.beast_level + 1);
  // The bar is full when either row is missing, and also when the experience already reaches the
  // next level's start but the level has not risen. The pointers are tested first because
  // next->Exp is read last.
  if (!level || !next || altar.xp >= next->Exp) {
    _slider->SetValue(1);
    _progress->SetText(Utils::I18N("id_uppercase_maxed"));
    return;
  }
  // If this level starts at 1,000 and the next at 1,400, an altar with 1,100 shows 100/400.
  _slider->SetValue(Beasts::Share(altar.xp - level->Exp, next->Exp - level->Exp));
  _progress->SetText(ProgressText(altar.xp - level->Exp, next->Exp - level->Exp));
}
