// The module's council: its seats, what they give together, and the requests that fill and empty them.
#include <algorithm>

#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/config/hero_recruit.h"
#include "data/db/hero_parliament.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parts/cell_data.h"
#include "game/features/player/player_module.h"
#include "net/requests/hero.h"

// Keeps a map of seats in step with the player's parliament row and answers questions about it.
// InitParliament builds one slot per config row and has to run first, because RefreshSlots fills
// positions that are already in the map and adds none. Later changes of the row arrive through
// OnHeroParliamentDatabaseBatchChanged, which refills the same slot objects, so whoever holds a
// slot pointer sees the new state. The request methods at the end send an order and leave the
// slots as they are. Benefits are summed anew at each call from the heroes then seated.
void HeroModule::InitParliament() {
  _parliamentSlots.clear();
  for (const auto* position : ConfigRefer::HeroParliamentTypeConfig().Rows()) {
    _parliamentSlots[position->InternalId] = std::make_shared<HeroicParliamentSlotData>(*position);
  }
  // The temporary shared pointer lives until the call returns, so RefreshSlots may read the raw
  // pointer but must not keep it. Without a row yet, it passes null and the seats stay empty.
  RefreshSlots(DBRefer::HeroParliamentDatabase().FindCell(ModuleRefer::PlayerModule().Uid()).get());
}

void HeroModule::ReleaseParliament() {
  _parliamentBenefits.clear();
  _parliamentSlots.clear();
}

// Rebuilds the state of the seats from the row in place; the slot objects themselves are not
// replaced.
void HeroModule::RefreshSlots(const HeroParliamentDatabaseCell* cell) {
  for (const auto& [position, slot] : _parliamentSlots) {
    // The row's maps name just the positions they have an entry for. Without this reset, a seat
    // that dropped out of them would keep its former hero and cool-down.
    slot->Reset();
  }
  if (!cell) {
    return;
  }
  if (const auto titles = cell->Titles()) {
    for (const auto& [position, heroId] : *titles) {
      // A position that the config doesn't know is logged and passed over, and the remaining
      // entries are still applied.
      if (const auto slot = _parliamentSlots.Get(position)) {
        slot->SetHero(cell->uid, heroId);
      } else {
        NLogger::Error("_parliamentSlots not found title:{0}", position);
      }
    }
  }
  // Cool-downs are read apart from the titles, so a seat can be cooling down while nobody sits in
  // it.
  if (const auto skills = cell->Skills()) {
    for (const auto& [position, endTime] : *skills) {
      if (const auto slot = _parliamentSlots.Get(position)) {
        slot->SetSkillCD(cell->uid, endTime);
      } else {
        NLogger::Error("_parliamentSlots not found skill:{0}", position);
      }
    }
  }
  // Comes last, when the seats already hold the new heroes and cool-downs.
  _backpack->UpdateHeroStatus();
}

void HeroModule::OnHeroParliamentDatabaseBatchChanged(
    const std::vector<std::shared_ptr<HeroParliamentDatabaseCell>>& cells) {
  NLogger::Warn("OnHeroParliamentDatabaseBatchChanged");
  for (const auto& cell : cells) {
    // A batch may hold rows of other players; their councils must not overwrite this one.
    if (cell->uid == ModuleRefer::PlayerModule().Uid()) {
      RefreshSlots(cell.get());
      RefreshExp(cell.get(), true);
    }
  }
}

// Gives 0 both for a type without a slot and for a seat without a hero, so callers can't tell the
// two apart.
int64_t HeroModule::GetParliamentSlotHero(int32_t parliamentType) const {
  const auto slot = _parliamentSlots.Get(parliamentType);
  return slot ? slot->HeroId() : 0;
}

// Wraps the heroes whose config names this seat type. The list includes heroes the player doesn't
// own, since it starts from GetParliamentHeros; heroes without a config row are left out.
std::vector<std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>> HeroModule::CandidatesFor(
    int32_t parliamentType) const {
  std::vector<std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>> candidates;
  for (const auto& hero : GetParliamentHeros()) {
    if (hero->HeroConfigCell && hero->HeroConfigCell->ParliamentType == parliamentType) {
      candidates.push_back(std::make_shared<HeroicParliamentAssignHeroSlotCellData>(hero));
    }
  }
  return candidates;
}

// Owned heroes come first, followed by an entry for each config row that none of them matches.
// With 3 owned heroes and 10 rows that include those 3, the result has 10 entries, the last 7 made
// from the config id alone.
std::vector<std::shared_ptr<HeroicItemData>> HeroModule::GetParliamentHeros() const {
  std::vector<std::shared_ptr<HeroicItemData>> heroes = _backpack->Heros();
  const size_t owned = heroes.size();
  for (const auto* hero : ConfigRefer::HeroConfig().Rows()) {
    // Worked out anew in each round, because push_back may reallocate and invalidate iterators.
    // The search stops at the owned heroes, as the entries added here can't match a later row with
    // another id.
    const auto end = heroes.begin() + static_cast<std::ptrdiff_t>(owned);
    if (std::none_of(heroes.begin(), end,
                     [&](const auto& own) { return own->HeroConfigId() == hero->InternalId; })) {
      heroes.push_back(std::make_shared<HeroicItemData>(hero->InternalId));
    }
  }
  return heroes;
}

bool HeroModule::HasAssignableHero(int32_t parliamentType) const {
  return std::ranges::any_of(_backpack->Heros(), [&](const auto& hero) {
    return hero->Status == HeroicStatus::Default && hero->HeroConfigCell &&
           hero->HeroConfigCell->ParliamentType == parliamentType;
  });
}

// True as soon as one seat is unlocked, vacant and has a fitting hero with the Default status. The
// cheap checks of the seat come before the search through the heroes.
bool HeroModule::HasAssignableEmptyParliamentSlot() const {
  return std::ranges::any_of(_parliamentSlots, [this](const auto& entry) {
    const auto& [position, slot] = entry;
    return !slot->IsLocked() && !slot->IsAssignedHero() && HasAssignableHero(position);
  });
}

// Reads the player's row directly, not the slots. A hero fits one seat type, so it is enough to
// compare the id stored under that type.
bool HeroModule::IsHeroInParliament(const HeroicItemData& hero) const {
  const auto council = DBRefer::HeroParliamentDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  const auto titles = council ? council->Titles() : nullptr;
  if (!titles || !hero.HeroConfigCell || !hero.DBCell) {
    return false;
  }
  const int64_t* seated = titles->Find(hero.HeroConfigCell->ParliamentType);
  return seated && *seated == hero.HeroId();
}

// Returns a reference to a member that the next call clears and refills; copy it to keep the
// values.
const std::vector<Benefit>& HeroModule::GetParliamentBenefits() {
  _parliamentBenefits.clear();
  for (const auto& [position, slot] : _parliamentSlots) {
    // Null for a vacant seat, which then adds nothing to the sum.
    if (const auto* level = slot->HeroMainCongfigCell()) {
      MergeBenefits(level->Benefits, _parliamentBenefits);
    }
  }
  return _parliamentBenefits;
}

// Adds values that share a benefit_id and appends ids not met before. If one seat gives id 5 with
// 10 and another gives id 5 with 15, the result has a single entry with 25. Entries are copied, so
// the config rows stay unchanged.
void HeroModule::MergeBenefits(const std::vector<Benefit>& from, std::vector<Benefit>& to) {
  for (const Benefit& benefit : from) {
    const auto same = std::ranges::find(to, benefit.benefit_id, &Benefit::benefit_id);
    if (same == to.end()) {
      to.push_back(benefit);
    } else {
      same->benefit_value += benefit.benefit_value;
    }
  }
}

// Sends the hero alone, without a seat; ReplaceParliamentSlot is the request that names both.
SentRequest HeroModule::SetParliamentSlot(int64_t heroId, Lockable locker) const {
  return SendRequest(HeroParliamentTitleSetParameter(heroId), locker);
}

SentRequest HeroModule::CancelParliamentSlot(int64_t parliamentType, Lockable locker) const {
  return SendRequest(HeroParliamentTitleCancelParameter(parliamentType), locker);
}

SentRequest HeroModule::ReplaceParliamentSlot(int32_t parliamentType, int64_t heroId, Lockable locker) const {
  return SendRequest(HeroParliamentTitleReplaceParameter(parliamentType, heroId), locker);
}

// Returns nothing, unlike the other requests, so a caller can't chain work on the answer.
void HeroModule::CancelAllTitles(int64_t heroId, Lockable locker) const {
  SendRequest(HeroCancelAllTitleParameter(heroId), locker);
}

SentRequest HeroModule::UseParliamentSkill(int32_t parliamentType, Lockable locker) const {
  return SendRequest(HeroUseSkillParameter(parliamentType), locker);
}
