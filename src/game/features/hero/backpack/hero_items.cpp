// Reads heroes and chips from their rows. A missing row shows as nothing.
#include "game/features/hero/backpack/hero_items.h"

#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/db/package.h"
#include "data/db/research.h"
#include "game/ui/amount_format.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/ui_utils.h"

// Turns database and config rows into the heroes, chips and handbook entries that windows show.
// Init finds the hero's config row and his seat; an owned hero gets there from his database row, a
// chip through its item row. Level, amount and experience are then worked out from those rows on
// each call.
void BaseHeroicItemData::Init(int32_t i_hero) {
  _heroConfigId = i_hero;
  HeroConfigCell = ConfigRefer::HeroConfig().Find(i_hero);
  const auto* seat = HeroConfigCell ? HeroConfigCell->ParliamentType2Cell() : nullptr;
  if (seat) {
    Category = seat->CategoryType();
  }
  IsShowName = false;
}

HeroicItemData::HeroicItemData(std::shared_ptr<HeroDatabaseCell> row) : DBCell(std::move(row)) {
  // The row is read at once, so it must not be null; a hero whom the player doesn't own is made
  // from his config id instead.
  Init(DBCell->i_hero);
}

const HeroMainConfigCell* HeroicItemData::HeroMainCongfigCell() const {
  // An owned hero stands at the level in his row, any other at the default level of his kind.
  if (DBCell) {
    return ConfigRefer::HeroMainConfig().Find(DBCell->i_hero_main);
  }
  return HeroConfigCell ? HeroConfigCell->DefaultHero2Cell() : nullptr;
}

int64_t HeroicItemData::DecomposeValue() const {
  // Asks for the row first, since HeroMainCongfigCell would give a default level, and with it a
  // value, for a hero who isn't owned.
  const auto* level = DBCell ? HeroMainCongfigCell() : nullptr;
  return level ? level->Exp : 0;
}

bool HeroicItemData::IsMaxLevel() const {
  const auto* level = HeroMainCongfigCell();
  // A missing level row counts as the highest level, so no level-up is offered for it.
  return !level || level->IsMaxLevel();
}

int64_t HeroicItemData::HeroId() const {
  return DBCell ? DBCell->hero_id : 0;
}

HeroicChipItemData::HeroicChipItemData() {
  Type = HeroicItemType::Chip;
}

HeroicChipItemData::HeroicChipItemData(std::shared_ptr<PackageDatabaseCell> row) : DBCell(std::move(row)) {
  Type = HeroicItemType::Chip;
  if (DBCell) {
    InitItem(DBCell->i_item);
  }
}

// Also serves chips without a package row. If the item isn't found, Init doesn't run and the
// hero's row stays null.
void HeroicChipItemData::InitItem(int32_t i_item) {
  ItemConfigCell = ConfigRefer::ItemlistConfig().Find(i_item);
  if (ItemConfigCell) {
    Init(ConfigRefer::HeroConfig().s2i(ItemConfigCell->Para1));
  }
}

const HeroMainConfigCell* HeroicChipItemData::HeroMainCongfigCell() const {
  return HeroConfigCell ? HeroConfigCell->DefaultHero2Cell() : nullptr;
}

int64_t HeroicChipItemData::Quantity() const {
  return DBCell ? DBCell->quantity : 0;
}

int64_t HeroicChipItemData::DecomposeValue() const {
  return ItemConfigCell ? static_cast<int64_t>(ItemConfigCell->Value) : 0;
}

bool HeroicChipItemData::CanCompose() const {
  // Quantity is virtual, so summoned chips are measured by their own count. At a cost of 40, 40
  // chips are enough and 39 are not.
  return HeroConfigCell && Quantity() >= HeroConfigCell->ActiveCost;
}

std::string HeroicChipItemData::GetQuantityDisplayText() const {
  const int32_t needed = HeroConfigCell ? HeroConfigCell->ActiveCost : 0;
  if (CanCompose()) {
    return UIUtils::GetSimpleDisplayText(Quantity(), needed);
  }
  // Only the amount owned is colored; the amount needed follows in the plain color.
  return BrimGUIUtils::GetColoredText(engine::Color(1, 0, 0), AmountFormat::Whole(Quantity())) + "/" +
         AmountFormat::Whole(needed);
}

HeroicHandbookItemData::HeroicHandbookItemData(int32_t i_hero)
    : HeroConfigCell(ConfigRefer::HeroConfig().Find(i_hero)), _heroConfigId(i_hero) {
  // Both levels stay null without a hero row, and the handbook's panel then shows no benefits.
  if (HeroConfigCell) {
    MinMainConfigCell = HeroConfigCell->DefaultHero2Cell();
    MaxMainConfigCell = HeroConfigCell->MaxMainCell();
  }
}

bool HeroicHandbookItemData::IsGained() const {
  // Compares kinds, not single heroes: one owned hero of this kind is enough.
  return DBRefer::HeroDatabase().Any(
      [this](const HeroDatabaseCell& row) { return row.i_hero == _heroConfigId; });
}
